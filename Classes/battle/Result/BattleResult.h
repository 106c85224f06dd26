// What the four result screens share: the layout and its stages, the experience bar with the level-up behind it, the
// popups that follow, and the buttons to the hub.
//
//     addChild(QuestResult::create(), z, tag);
//
// A screen builds itself when it enters, from the battle that has just ended and the reply to its result request.
#pragma once

#include "Classes/battle/Result/BattlePoints.h"
#include "Classes/battle/Result/CountUp.h"
#include "Classes/battle/Result/PlayerLevels.h"
#include "engine/scene/Layer.h"
#include "engine/ui/LayoutGroup.h"
#include "util/comController.h"

namespace engine {
class Bone;
}
class PlayerLevelUpEffect;

class BattleResult : public Layer {
public:
	/// Its show is over, and nothing lies over its buttons.
	bool isBaseButtonUsable() const;

	/// Plays the sound that a frame event of a result's armature names.
	void FrameEvent(Bone*, const std::string& event);

	void onEnterTransitionDidFinish() override;
	void onExit() override;
	bool touchBegan(Touch& touch) override;
	void keyBackClicked() override;

protected:
	// --- what each screen decides ------------------------------------------------------------------------------------

	virtual void settingResultView() = 0;
	virtual void goNextScene() = 0;
	/// A tap or the back key, while nothing holds the screen: hurries the stage that runs.
	virtual void skip() = 0;
	/// All has been shown: the back key leads on.
	virtual bool isDone() const = 0;
	/// Opens the next popup that waits; each calls it again when it closes.
	virtual void checkAndOpenEtcPopup();
	virtual void button_push_mypage();

	// --- the battle --------------------------------------------------------------------------------------------------

	static Dictionary* getBattleData();
	template <PathKey... Keys>
	static int getBattleInt(const Keys&... path)
	{
		return comController::getDictParamInt(getBattleData(), path...);
	}
	static std::string getBattleTitle();
	static Tuning getTuning();
	static bool isWon();
	static bool isTutorial();
	static int getTutorialId();
	static Array* getRewardItemsAll();
	static int getRewardExp();
	static int getClearGetExp();

	// --- the layout --------------------------------------------------------------------------------------------------

	using Names = std::initializer_list<std::string_view>;

	/// Adds "folder/file" of the layouts and plays its "ready".
	void loadLayout(const std::string& name);
	/// In place of the action before it, whose end then never comes.
	void playAction(const char* action, Callback<> finish = {});
	/// While that one runs on to its end.
	void addAction(const char* action, Callback<> finish = {});
	void setShown(Names widgets, bool shown = true);
	void setText(std::string_view label, std::string_view text);
	void setNumber(std::string_view label, std::int64_t number);
	/// Grey when it can't be touched.
	void setButton(std::string_view button, Callback<Widget*> push, bool isTouchable = true);
	/// Both pictures of a button, by what their names share before "_def.png" and "_no.png".
	void setButtonPictures(std::string_view button, const std::string& name);
	/// Makes "img_line" long enough to strike out a label.
	void fitLineTo(std::string_view label);

	/// Puts the result effect into those of the placeholders that the layout has.
	void addEffects(Names placeholders);
	void playEffect(std::string_view placeholder, const char* movement);

	static void playJingle(SoundID jingle);
	void playJingleAfter(SoundID jingle, float seconds);
	/// One step of a count, into its label. True at its end.
	bool count(CountUp& number, std::string_view label);
	/// Listens to taps and to the back key.
	void startListening(int touchPriority);

	// --- experience --------------------------------------------------------------------------------------------------

	void settingResultViewCommon();
	void showExpBar() { setShown({"img_exp_bar", "txt_exp4", "txt_exp3"}); }
	/// One frame of the bar, of the wait for the level-up, of that and of the talks after it. True when all are over.
	bool updateExp();
	void hurryExp() { expCount_.hurry(); }

	void checkNeedOpenLevelUpAfterTutorial();
	void tutorialAdventurePlay(int talk);

	// --- popups ------------------------------------------------------------------------------------------------------

	bool isPopupOpen() const;
	/// Taps don't reach the stages.
	bool isHeld() const;
	/// Opens a layout's popup, whose buttons count from 1 in the order of the list.
	void openPopup(std::string_view layout, Dictionary* spec, Names buttons, Callback<int> onButton);
	void closePopup();
	/// Thanks, or the offer of friendship.
	void openHelperDialog();
	/// True when it has opened, because a raid boss was waiting to be shown.
	bool openCastleBattleOccerPopUp();

	static int isCastleBattleGo();
	static bool isCastleBattleOccer();
	/// The player's very first castle, of which he knows nothing yet.
	static bool isFirstCastleFound() { return isCastleBattleOccer() && isCastleBattleGo() == 1; }
	static bool isOpenReviewDialog();
	static bool isBeginnerDialog();

	// --- buttons -----------------------------------------------------------------------------------------------------

	void button_push_next();
	void button_push_banner();
	void button_push_castle();
	void button_push_kyouka();
	void button_push_ranking();
	void button_push_gotoquest();
	void button_push_castlehelp1();
	void button_push_kassenhelp1();
	void button_push_kassenhelp2();

	static void playSE(SoundID sound);
	static void openPage(int page);
	void goHome();
	void goToCastle();
	void onHttpError() { leaving_ = false; }

	Ref<LayoutGroup> layout_;
	Weak<Node> popup_;
	bool buttonsEnabled_ = true, leaving_ = false;
	bool needOpenCastleBattlePopUp = false, needOpenReviewPopUp_ = false, needOpenAdvicePopUp_ = false;

private:
	enum Tag { popupTag = 100, discoveryTag = 200, effectTag = 1234, levelUpTag = 2000, touchEffectTag = 5555 };
	enum RequestTag { noTag = -1, friendRequest = 1010, gachaInfo = 1100, helperThanks = 3000 };

	void onJingleDue(Object* jingle) { playJingle(comController::getDictObjectInt(jingle)); }
	PlayerLevelUpEffect* getLevelUp() const;
	/// False when the level-up has taken the tap, or the screen is held.
	bool takesInput();

	void drawExpBar();
	bool updateExpBar();
	bool updateLevelUp();
	bool updateLevelUpTutorialCheck(bool isDone);
	bool isNeedOpenLevelUpAfterTutorial() const { return castleTalk_ != 0 || guildWarTalk_ != 0; }
	void tutorialAdventureFinish();

	void onPopupButton(Object* button);
	void openHelperSupportDialog(bool isListFull);
	void openHelperFriendInviteConfirmDialog();
	static Ref<Dictionary> getHelperDataForBattleResult();
	void addHelperRow(class DialogLayer& dialog, const std::string& name, const std::string& level);
	void thankHelper();
	void askForFriendship();
	void onFriendshipAsked();
	void openStoreInductionPopUp();
	void openBeginnerPopUp();
	void onAdvice(int button);
	void onDiscoveryJoin();
	void onDiscoveryClose();
	void removeDiscovery();
	void guideToNextButton();

	/// The first steps of all buttons that give way to a raid boss. False when the press ends there.
	bool acceptsPush();
	bool beginLeaving();
	void showHelp(int message);
	void goToGacha();
	void onLoggedIn();
	void onGachaInfo();
	void onRaidIndex();
	void onRanking();
	void onPresentList();

	std::string actionSet_, playingAction_;

	PlayerLevels::Progress progress_;
	CountUp expCount_{se::experienceCount, 20};
	int startLevel_ = 1, levelUpDelay_ = 12;
	bool isLevelUpShown_ = false;

	int castleTalk_ = 0, guildWarTalk_ = 0; // that wait for a level-up
	bool isTalkPlaying_ = false, isTalkCheckPending_ = false;

	std::vector<Weak<Widget>> popupButtons_;
	Callback<int> onPopupButton_;
	Ref<Object> helperRow_; // answers the taps on the helper's row
};
