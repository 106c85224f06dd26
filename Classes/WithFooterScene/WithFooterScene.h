// The hub: the scene behind every screen outside battle. Header above, footer below, and between them one page, named
// by its number.
//
//     WithFooterScene::getInstance()->setPage(FooterPageID::gachaTop);             // a page by itself …
//     getWithFooterScene()->setPage(FooterPageID::otherConquestMap, parameters);   // … or with something to tell it
//
// Some pages need the server's data first. The hub fetches it behind the loading door and then shows the page. If
// anything goes wrong, the player stays where he is.
//
// While pages change, further calls of `setPage` are refused and change nothing.
#pragma once

#include "Classes/WithFooterScene/FooterSceneFade.h"
#include "engine/armature/Armature.h"
#include "engine/scene/Scene.h"
#include "engine/ui/LayoutGroup.h"
#include "util/Game.h"

#include <functional>

class FooterSceneHeader;
class FooterSceneMainLayerBase;
class InputBlockLayer;
class ProgressLoadingLayer;
class StreakReset;
enum class ProgressLoadingEvent;

class WithFooterScene : public Layer {
public:
	/// Makes the page of a number, not yet initialised; null for a number without one. The hub itself knows no page.
	using MakePage = std::function<Ref<FooterSceneMainLayerBase>(int pageID, WithFooterScene& hub)>;

	/// A scene with a new hub. It opens on the page that SceneController names.
	static Ref<Scene> scene(MakePage makePage);
	~WithFooterScene() override;

	/// The hub on stage, or null.
	static WithFooterScene* getInstance();

	// --- pages -------------------------------------------------------------------------------------------------------

	/// Goes to a page. Whether the loading door closes meanwhile depends on the page, or on `tipsLoad`. `firstSet` is
	/// for the hub's first page.
	void setPage(int pageID, Dictionary* param = nullptr, bool firstSet = false);
	void setPage(int pageID, Dictionary* param, bool firstSet, bool tipsLoad);
	/// Does the page have data to fetch?
	static bool isDoorLoadingPage(int pageID);

	/// Goes to one of the top pages as the footer's buttons do: the shown page may refuse to be left.
	void footerpushFunc(int pageID);

	/// The shown page, or null. While pages change it is the new one.
	FooterSceneMainLayerBase* getPage() const;
	bool isExistPrevLayer() const { return getPage() != nullptr; }
	/// The page that was asked for last, and the one before. Numbers without a page count too.
	int getNowPageID() const { return nowPageID_; }
	int getBeforePageID() const { return beforePageID_; }
	/// From the moment in which a change begins until the new page stands.
	bool isFading() const { return isFading_; }

	/// The next quest page opens with the side stories. Whoever makes that page takes the wish.
	void setStartGaiden(bool start) { startGaiden_ = start; }
	bool takeStartGaiden() { return std::exchange(startGaiden_, false); }
	/// Asks the shown page to refresh itself.
	void updateMainLayerBaseView();

	// --- header, footer, popups --------------------------------------------------------------------------------------

	FooterSceneHeader* getHeader() const { return header_.get(); }
	/// Where pages and header put popups that lie over the hub. They go when the page does.
	Node* getPopupContainer() const { return getChildByTag(popupContainer); }

	/// Reads the footer's badges anew.
	void updateFooter();
	void footerSetVisible(bool visible);
	void setFooterAndHeaderTouchEnable(bool enable);
	/// Tells the page whether there is news in the chat.
	void setChatBlink(bool blink);
	/// Is a castle siege under way?
	static bool isRaidTip();

	/// The footer's buttons for the guild war and the castle siege, which other buttons share.
	void kassen_button_push();
	void etc_button_push();

	/// True when the player has more cards than room; then a popup offers more.
	bool startCardLimitCheck();
	void showNormalCardMaxErrorDialog();
	void showMixCardMaxErrorDialog();
	void showChatView();

	// --- touches and the back key ------------------------------------------------------------------------------------

	/// May a back key act now? Every screen with a back key of its own asks here, also without a hub. False while a tap
	/// could not act either: pages change, or a busy overlay or the loading door is shown. False too while a popup has
	/// switched the hub's back key off.
	static bool getBackKeyEnable();
	/// Do pages change, or is a busy overlay or the loading door shown? For popups, which have switched the hub's back
	/// key off and have one of their own.
	static bool isWaiting();
	/// The switch of the hub's back key, for BackKeyBlock only. The press that closes a popup switches it on again, and
	/// the hub leaves that press alone.
	void setBackKeyEnableFlag(bool enable);
	bool getBackKeyEnableFlag() const { return backKeyEnableFlag_; }
	static void setBackKeyEnableFlag_Global(bool enable);
	static bool getBackKeyEnableFlag_Global();

	/// Takes all touches that nobody with a lower priority wants, until pages have changed or the keyboard closes.
	/// There is one at most, with the priority that came first.
	void addInputBlockLayer(int priority);

	void onEnter() override;
	void onEnterTransitionDidFinish() override;
	void onExit() override;
	bool touchBegan(Touch& touch) override;

private:
	/// The hub's children, by tag.
	enum HubContainer {
		backContainer = 100,
		pageContainer = 200,
		middleContainer = 300,
		fadeContainer = 400,
		headerContainer = 500,
		footerContainer = 550,
		popupContainer = 600
	};
	/// In the containers.
	static constexpr int pageTag = 100, leavingPageTag = 101, fadeTag = 200;

	void createHeader();
	void createFade();
	void releaseFade();

	// --- a change of pages, in this order (WithFooterScenePages.cpp) ---

	void startDoorLoading();
	void onDoorLoadingEvent(ProgressLoadingLayer* door, ProgressLoadingEvent event);
	void onHttpLoading();
	/// False when the page has nothing to fetch.
	bool fetchForWaitingPage();
	void onHttpLoadingSuccess();
	void onHttpLoadingError();
	void openWaitingPage();
	/// These two answer false when there is no such page.
	bool createBeginPageLayer(int pageID, Dictionary* param);
	bool createPageLayer(int pageID, Dictionary* param);
	void prevFadeEnd();
	void nextFadeEnd();
	void endDoorLoading();
	void onCloseDoor();
	void replaceFirstPage();

	// --- the footer (WithFooterSceneFooter.cpp) ---

	void createFooter();
	void askForRepair();
	void onRepair();
	LayoutGroup* getFooter() const;
	void mypage_button_push();
	void quest_button_push();
	void gacha_button_push();
	void busho_button_push();
	void pushFooterButton(int pageID);
	void openFromFooter(int pageID);
	void callUnionBattleSuccess();
	void onRaidHttpSuccess();
	void onHttpError() { isFooterConnecting_ = false; }
	void button_push_mugensokko_reset_finish();

	// --- touches ---

	void onAnimationEvent(Armature* effect, MovementEvent event);
	void onOpenKeyboard();
	void onCloseKeyboard();

	MakePage makePage_;
	int nowPageID_ = -1, beforePageID_ = -1;
	bool isFading_ = false;
	bool isDoorLoading_ = false;  // the door is closed, and opens when the new page stands
	bool isFooterChange_ = false; // only while the footer calls setPage
	bool isFirstSet_ = false;
	int pendingPageID_ = -1; // what is being opened
	Ref<Dictionary> pendingParam_;
	Weak<ProgressLoadingLayer> door_;
	std::vector<Weak<Node>> leavingPopups_; // they go with the old page

	Weak<FooterSceneHeader> header_;
	Ref<FooterSceneFade> fade_;
	Weak<InputBlockLayer> inputBlockLayer_;

	bool isFooterConnecting_ = false; // a request of the hub's own is under way
	int mugenResetPageID_ = 0;        // where the player was going when he was asked about his streak
	Ref<StreakReset> streakReset_;
	bool startGaiden_ = false;
	bool backKeyEnableFlag_ = true;
	unsigned backKeyFrame_ = 0; // in which the flag came back on
};
