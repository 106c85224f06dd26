// The details of one card, wherever one can be looked at: picture, level, strength, skills, texts and boon.
//
//     const auto details = BusyouInfoLayer::createZukan(card, {this, &Shop::onDetailsBack});
//     Stage::get().getRunningScene()->addChild(details);
//
// Back and select only call the owner, with the popup; it is he who removes it. An owner with nothing else to do at
// that moment calls `show` on a popup without a back callback:
//
//     BusyouInfoLayer::createZukan(card)->show();
#pragma once

#include "Classes/WithFooterScene/Common/Profile/StreakReset.h"
#include "Classes/kamostudioUtil/kamostudioBasePopup.h"
#include "model/CardData.h"

class CardWidgetZoom;

/// The player wants to leave for a fusion with this card as its base.
enum class BusyouDetailLayerEvent { evolve = 0, powerUp = 1 };

class BusyouInfoLayer : public kamostudioBasePopup {
public:
	/// The buttons at the foot. `ownCard` has back, the two fusions and the favourite switch, if that switch is allowed
	/// and the card is a warlord; otherwise back alone.
	enum BUTTON_TYPE : int { ownCard = 0, backAndSelect = 1, backOnly = 2 };
	/// The member may take the popup as an Object, a Node or a BusyouInfoLayer, or nothing.
	using Answer = Callback<BusyouInfoLayer*>;

	/// A card of the player's by its index, one over an owned-card record, or any view of a card.
	static Ref<BusyouInfoLayer> create_back(int cardIndex, Answer back = {});
	static Ref<BusyouInfoLayer> create_back(Dictionary* record, Answer back = {});
	static Ref<BusyouInfoLayer> create_back(CardData* card, Answer back = {});
	static Ref<BusyouInfoLayer> create_back_battle(Dictionary* record, Answer back = {});
	static Ref<BusyouInfoLayer> create_OKAndBack(int cardIndex, BUTTON_TYPE type, Answer select, Answer back);
	/// A kind of card, at level 1 and at its best; back is the only button.
	static Ref<BusyouInfoLayer> createZukan(int card, Answer back = {});
	static Ref<BusyouInfoLayer> createZukanSpPage(int card, Answer back = {});

	BusyouInfoLayer();
	~BusyouInfoLayer() override;

	/// Puts it into a parent, or the running scene. Without a back callback it then closes by itself.
	void show(Node* parent = nullptr);

	// --- before it enters the stage ----------------------------------------------------------------------------------

	void setButtonType(BUTTON_TYPE type) { buttonType_ = type; }
	void setEnableSelectButton(bool enable) { isSelectEnabled_ = enable; }
	/// Off for cards that aren't the player's.
	void setFavoriteButton(bool allowed) { isFavoriteAllowed_ = allowed; }
	/// In the endless league, leaving for a fusion ends a winning streak, and the player is asked first.
	void setIsMugenSokko(bool isMugen) { isMugenSokko_ = isMugen; }
	void setBackCallbackFunc(Answer back) { back_ = back; }
	/// For an owner that knows it only as a node: comes after the back callback.
	void setCloseCallback(Callback<Node*> close) { close_ = close; }
	void setOKAndBackCallbackFunc(Answer select, Answer back) { select_ = select, back_ = back; }

	/// Hears of the fusion buttons before anything happens, and answers one of these; any other number only closes.
	enum Handling : int { goToFusion = 0, handled = 1 };
	using EventListener = Question<int, BusyouInfoLayer*, BusyouDetailLayerEvent>;
	EventListener eventListener;

	// --- for derived popups: `init`, one of the five, then `setResource` ---------------------------------------------

	void setCardIndex(int cardIndex);
	void setCardIndexBattle(Dictionary* record);
	void setCardZukan(int card);
	void setCardZukanSp(int card);
	void setCardData(CardData* card) { card_ = card; }
	/// Builds the layout that suits the card.
	void setResource();

	// --- while it is open --------------------------------------------------------------------------------------------

	CardData* getCardData() const { return card_; }
	/// The favourite mark has changed: the owner's lists are out of date.
	bool isUpdateLayerClosed() const { return isFavoriteChanged_; }
	/// Calls the back callback, for a listener that has handled an event.
	void onBackWithFormation() { onBack(); }
	/// The hub's page for that fusion.
	static int getFusionPage(BusyouDetailLayerEvent event);

	void onEnter() override;
	void onExit() override;
	void update(float seconds) override;

protected:
	/// Chooses the footer and binds the buttons.
	virtual void initLayer();
	virtual void changeButton();
	/// Writes everything but the large picture.
	virtual void updateStatusDetail();
	void updateStatus();
	void onBack();
	void onSelect();
	void button_push_zoom();
	bool hasCard() const { return card_ && card_->isValid(); }

	BUTTON_TYPE buttonType_ = ownCard;
	bool isSelectEnabled_ = true, isFavoriteAllowed_ = true;

private:
	static Ref<BusyouInfoLayer> create(Ref<CardData> card, Answer back);
	const char* getFooterName() const;
	bool showLargePicture();
	void showStrength();
	void showActiveSkill();
	void showPassiveSkill(int slot);
	void showTexts();
	void showUnit();
	void showBoon();

	void close();
	void closeZoom();
	void onFavorite();
	void onFavoriteSuccess();
	void onFavoriteOK();

	void onKyokaGouseiConfirm() { confirmShortcut(BusyouDetailLayerEvent::powerUp); }
	void onSinkaGouseiConfirm() { confirmShortcut(BusyouDetailLayerEvent::evolve); }
	void confirmShortcut(BusyouDetailLayerEvent shortcut);
	void runShortcut();

	Ref<CardData> card_;
	Weak<CardWidgetZoom> zoom_;
	Answer back_, select_;
	Callback<Node*> close_;
	Ref<Dictionary> unitTexts_;
	std::optional<BusyouDetailLayerEvent> shortcut_;
	const Ref<StreakReset> streakReset_ = new StreakReset;
	std::string shownPicture_; // empty until the large picture is there
	float loadingSeconds_ = 0;
	bool isFavoriteChanged_ = false, isMugenSokko_ = false;
};
