// The bar at the top of the hub: one panel for each kind of page, with the player's points, counts and times, the back
// button, and buttons that lead elsewhere. A page chooses its panel and the way back when it is shown:
//
//     FooterSceneHeader* const header = getWithFooterScene()->getHeader();
//     header->backPageID = FooterPageID::menu;
//     header->setHeaderLayer(HeaderPanel::options);
//     header->updateLayer();
//
// What it sets stays until another page sets something else.
#pragma once

#include "engine/ui/LayoutGroup.h"
#include "util/Game.h"

#include <map>

class DeckListLayer;
class SpPageBehavior;
class WithFooterScene;

class FooterSceneHeader : public LayoutGroup {
public:
	static Ref<FooterSceneHeader> create() { return make<FooterSceneHeader>(); }
	FooterSceneHeader();
	~FooterSceneHeader() override;
	bool init() override;
	void setWithFooterScene(WithFooterScene* hub);

	// --- the panel ---------------------------------------------------------------------------------------------------

	/// Shows one of HeaderPanel.h; none, with a log line, when the layout has no such panel.
	void setHeaderLayer(std::string_view name);
	/// Fills the shown panel from the player's data. Panels whose numbers the page knows have operations of their own
	/// below.
	void updateLayer();
	/// A hidden header has no live buttons.
	void setVisibleHeader(bool visible);
	/// Of the shown panel: pages begin below it.
	Size getHeaderSize() const;
	/// Any panel, shown or not, for pages that change something in theirs; null when the layout lacks it.
	Widget* getHeaderPanel(std::string_view name) const;

	// --- the way back ------------------------------------------------------------------------------------------------

	/// The page that the back button opens; −1 for none.
	int backPageID;
	/// Handed to that page, once.
	Ref<Dictionary> backParam;
	/// Above 0: the special page that it opens instead, and the page that has set this.
	int backSpPageID = -1;
	Weak<Node> backSpPageLayer;
	/// Takes the back button's place. A page gives it back with `resetBackButtonCallback` when it leaves.
	Callback<FooterSceneHeader*> backButtonCallback;

	/// The back button: the callback above, or else `runBackButton`.
	void back_button_push();
	/// What the shown panel's back button does, for the back key: some panels have a way of their own.
	void pressBack();
	/// Does nothing while pages change.
	void runBackButton();
	void back_menu_button_push();
	/// Forgets the special page, unless another page than this one has set it.
	void resetBackSpPageID(const Node* page = nullptr);

	// --- panels that their pages fill --------------------------------------------------------------------------------

	/// HeaderPanel::quests: action points, of how many, seconds to the next one; below 0 stands for the player's own.
	/// The titles are pictures; with `withTitles` an empty one is hidden.
	void updateLayerQuest(std::string_view title = {}, std::string_view subtitle = {}, bool withTitles = false,
	                      int value = -1, int max = -1, int seconds = -1);
	/// Action points on a panel of the castle siege; below 0 the player's own.
	void updateLayer_forAP(int value, std::string_view panel);
	/// The points for the guild war alone, wherever the shown panel has them.
	void updateBattlePoints();
	/// HeaderPanel::formation: what the formation's luck adds, in percent.
	void updateLayerBusyouFormation(int boon, int chiun, int saiun);
	/// HeaderPanel::fusion; an empty title leaves the old one.
	void updateLayerBusyouGousei(std::string_view title = {});

	// Points that are spent leave the gauge little by little, in red: Start once, then Update in every frame of the
	// page's animation. A `max` below 0 is the player's own.

	void updateLayerQuest_ForGaugeDown_Start(int value, int max, int to, std::string_view panel);
	void updateLayerQuest_ForGaugeDown_Update(int value, int max, std::string_view panel);
	void updateLayerQuest_ForGaugeDown_End(std::string_view panel);
	void updateLayerCastle_ForGaugeDown_Start(int value, int max, int to, std::string_view panel);
	void updateLayerCastle_ForGaugeDown_Update(int value, int max, std::string_view panel);
	void updateLayerKassen_ForGaugeDown_Start(int value, int max, int to, std::string_view panel);
	void updateLayerKassen_ForGaugeDown_Update(int value, int max, std::string_view panel);

	// --- popups that pages open too ----------------------------------------------------------------------------------

	/// Recovery of action points, of battle points.
	void recover_popup_dialog();
	void recover_bp2_popup_dialog();
	/// Offers more room for warlords. After a purchase the callback runs.
	void cardMaxUpDialog();
	Callback<FooterSceneHeader*> cardMaxUpCallback;
	/// Asks for a review in the store.
	void openStoreInductionPopUp();
	/// The player has too few gems.
	static void noMoneyDialogGacha();

	// --- what those popups call when they are done -------------------------------------------------------------------

	void recover_button_push_ok() { updateLayerQuest(); }
	void recover_bp2_button_push_ok() { updateBattlePoints(); }
	/// The player has closed the deck list, or chosen a deck in it.
	void onDeckListOk();
	void onDeckChange(DeckListLayer* list);

private:
	using Self = FooterSceneHeader;
	struct Tap;
	struct Panel;
	struct Gauge;
	static const Tap taps[];
	static const Panel panels[];

	Widget* getShownPanel() const;

	// --- filling the shown panel (FooterSceneHeaderPanels.cpp) ---

	void updateLayerMypage();
	void updateLayerUnionBattle();
	void updateLayerExchangePrize();
	void updateLayerBusyouInfo();
	void updateLayerBusyouSelect();
	void updateLayerBusyouSell() { updateLayerBusyouSelect(); }
	void updateLayerBusyouZukan();
	void updateLayerQuestHelper();
	void updateLayerRanking();
	void updateLayerFriend();
	void updateLayerFriendInvite() { updateLayerFriend(); }
	void updateLayerLoginBonus();
	void updateLayerGacha();
	void updateLayerHukubukuro() { updateLayerGacha(); }
	void updateLayerVoteTop() { updateLayerGacha(); }
	void updateLayerCardPack() { updateLayerGacha(); }
	void updateLayerKisekiGacha() { updateLayerGacha(); }
	void updateLayerGachaResult();
	void updateLayerGuild();
	void updateLayerCastle();
	void updateLayerRankingTop();
	void updateLayerPresentSelect();
	void updateLayerVoteList();
	void updateLayerMileExchange();

	void updateUnionBattleTime();
	static std::string convBatteTimeString(std::int64_t seconds);
	static void startGaugeDown(Widget* panel, const Gauge& gauge, int value, int max, int to);
	static void updateGaugeDown(Widget* panel, const Gauge& gauge, int value, int max);

	// --- buttons (FooterSceneHeaderActions.cpp) ---

	void open(int pageID);
	void leaveFor(int pageID, bool withParam);
	void onSpHttpSuccess();

	void onRankingBattleButton();
	void onRankingBattleHttpSuccess();
	void onRankingCastleButton();
	void onRankingCastleHttpSuccess();
	void onRankingQuestButton();
	void onRankingMeikanButton();
	void onRankingQuestGaidenButton();
	void onRankingDispChange();
	void onHeaderRankingButton();
	void onSokkoButton();
	void onGuildTop();
	void onGuildHttpSuccess();
	void onDirection();
	void onDirectionSuccess();
	void onUserNameTap();
	void onPlayerInfoSuccess();
	void zorv_button_push();
	void googleplay_button_push();
	void onGooglePlaySignIn();
	void onVoteMiddleResult();
	void onVoteTop();
	void onMileGacha();
	void onMileExchange();
	void onMileExchangeHttpSuccess();
	void btn_rewardlist_button_push();
	void recover_button_push();
	void recover_bp2_button_push();

	void card_max_up_button_push();
	void onCardMaxUpYes();
	void onCardMaxUpYesSuccess();
	void onCardMaxUpYesError();

	void deck_change_button_push();
	void deckListDialog();
	void callDeckChangeOK() { onDeckListOk(); }

	void review_button_push();
	void finishReviewPopup();

	Weak<WithFooterScene> withFooterScene_;
	std::map<std::string, Ref<Widget>, std::less<>> headerLayers_; // all panels of the layout
	Weak<Widget> headerRoot_;                                      // holds the shown one
	std::string headerLayerName_;
	std::int64_t unionBattleTime_ = -1; // when the guild war begins or ends, by the server's clock

	int cardMaxBefore_ = 0; // the purchase that is under way
	Weak<DeckListLayer> deckListLayer_;
	bool isReviewPopupEnabled_ = true;
	const Ref<SpPageBehavior> spPageBehavior_;
};
