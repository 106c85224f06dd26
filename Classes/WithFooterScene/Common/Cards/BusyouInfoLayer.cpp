/*
 * Shows one card in a popup: its large picture, values, skills, texts and boon, with buttons that
 * depend on why it was opened. The factories set the card and the callbacks and choose the layout;
 * onEnter then asks for the picture, wires the buttons and fills the widgets. If the picture is
 * not on the disk yet, update tries again until it can be shown. From here the player can zoom,
 * change the favourite mark or go on to a fusion with this card as its base.
 */
#include "Classes/WithFooterScene/Common/Cards/BusyouInfoLayer.h"

#include "Classes/SceneController.h"
#include "Classes/WithFooterScene/Common/Cards/BusyouParts.h"
#include "Classes/WithFooterScene/Common/Cards/BusyouUtil.h"
#include "Classes/WithFooterScene/Common/Cards/CardWidgetZoom.h"
#include "Classes/WithFooterScene/Common/Cards/CardWidgets.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/kamostudioUtil/KiraIcon.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/DialogLayer.h"
#include "engine/scene/Stage.h"
#include "engine/storage/Files.h"
#include "model/CardDataBattle.h"
#include "model/CardDataZukanSp.h"
#include "model/DataController.h"
#include "model/Records.h"
#include "net/ImageDownloadManager.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "sound/SoundManager.h"
#include "util/comController.h"

using namespace busyou;

// --- making ----------------------------------------------------------------------------------------------------------

BusyouInfoLayer::BusyouInfoLayer() = default;
BusyouInfoLayer::~BusyouInfoLayer() = default;

Ref<BusyouInfoLayer> BusyouInfoLayer::create(Ref<CardData> card, Answer back)
{
	// The card comes first, since setResource looks at its boon to choose the layout. The popup is
	// not on stage yet; show puts it there.
	Ref<BusyouInfoLayer> popup = make<BusyouInfoLayer>();
	popup->setCardData(card);
	popup->setBackCallbackFunc(back);
	popup->setResource();
	return popup;
}

Ref<BusyouInfoLayer> BusyouInfoLayer::create_back(int cardIndex, Answer back)
{
	return create(CardData::create(cardIndex), back);
}

Ref<BusyouInfoLayer> BusyouInfoLayer::create_back(Dictionary* record, Answer back)
{
	return create(CardData::create(record), back);
}

Ref<BusyouInfoLayer> BusyouInfoLayer::create_back(CardData* card, Answer back)
{
	return create(card, back);
}

Ref<BusyouInfoLayer> BusyouInfoLayer::create_back_battle(Dictionary* record, Answer back)
{
	return create(CardDataBattle::create(record), back);
}

Ref<BusyouInfoLayer> BusyouInfoLayer::create_OKAndBack(int cardIndex, BUTTON_TYPE type, Answer select, Answer back)
{
	Ref<BusyouInfoLayer> popup = create_back(cardIndex);
	// The type may still change here, because the footer is chosen in onEnter. The second call
	// sets both answers, the one for going back included.
	popup->setButtonType(type);
	popup->setOKAndBackCallbackFunc(select, back);
	return popup;
}

Ref<BusyouInfoLayer> BusyouInfoLayer::createZukan(int card, Answer back)
{
	Ref<BusyouInfoLayer> popup = create(CardDataZukan::create(card), back);
	// Without the favourite button, getFooterName also falls back to the plain footer for a card
	// of one's own.
	popup->setFavoriteButton(false);
	return popup;
}

Ref<BusyouInfoLayer> BusyouInfoLayer::createZukanSpPage(int card, Answer back)
{
	Ref<BusyouInfoLayer> popup = create(CardDataZukanSp::create(card), back);
	popup->setFavoriteButton(false);
	return popup;
}

void BusyouInfoLayer::setCardIndex(int cardIndex)
{
	// Exchanges the card alone: the layout stays the one setResource chose, and the widgets keep
	// the old values until updateStatus runs.
	card_ = CardData::create(cardIndex);
}

void BusyouInfoLayer::setCardIndexBattle(Dictionary* record)
{
	card_ = CardDataBattle::create(record);
}

void BusyouInfoLayer::setCardZukan(int card)
{
	card_ = CardDataZukan::create(card);
}

void BusyouInfoLayer::setCardZukanSp(int card)
{
	card_ = CardDataZukanSp::create(card);
}

void BusyouInfoLayer::setResource()
{
	// Cards with a boon have a layout of their own, with the plates and headings that showBoon
	// fills.
	const bool hasBoon = hasCard() && card_->getExtraEffect();
	setDialogWithViewName(getLayoutFile(hasBoon ? "12_2_1_busho_detail/12_2_1_busho_detail_2" : "12_2_1_busho_detail"));
}

void BusyouInfoLayer::show(Node* parent)
{
	// Without an answer from the caller, going back closes the popup. It is set here, so an answer
	// given after the factory but before show still counts.
	if (!back_)
		back_ = {this, &BusyouInfoLayer::close};
	(parent ? parent : Stage::get().getRunningScene())->addChild(this);
}

void BusyouInfoLayer::close()
{
	SoundManager::sharedInstance()->playSE(se::cancel);
	removeFromParent();
}

// --- on stage --------------------------------------------------------------------------------------------------------

void BusyouInfoLayer::onEnter()
{
	// Scheduled in any case; the first update ends it again if updateStatus below has found the
	// picture.
	scheduleUpdate();
	// Asked for before the widgets are filled, so that a picture that is missing now can be found
	// by update later.
	if (hasCard())
		ImageDownloadManager::getInstance().addBusyouImageL(card_->getGraID());
	initLayer();
	updateStatus();
	changeButton();
	kamostudioBasePopup::onEnter();
}

void BusyouInfoLayer::onExit()
{
	kamostudioBasePopup::onExit();
	// Drops the texture this popup loaded. shownPicture_ is empty if none was shown, and then
	// there is nothing to drop.
	if (!shownPicture_.empty())
		textures::drop(shownPicture_);
}

void BusyouInfoLayer::update(float seconds)
{
	static constexpr float mostDots = 4;
	// Ends with the picture shown, or at once without a card. Otherwise showLargePicture is tried
	// at every update, and a failure just means waiting on.
	if (!shownPicture_.empty() || !hasCard() || showLargePicture()) {
		unscheduleUpdate();
		return;
	}
	// Runs from 0 to just under 4, and its whole part is the number of dots: 2.5 s give two, 3.9 s
	// three, and after 4 s it starts with none.
	loadingSeconds_ = std::fmod(loadingSeconds_ + seconds, mostDots);
	UIWidgetUtil::setLabel(getLayoutGroup(), "txt_loading",
	                       "読み込み中" + std::string(std::size_t(loadingSeconds_), '.'));
}

const char* BusyouInfoLayer::getFooterName() const
{
	switch (buttonType_) {
	case ownCard:
		// The third footer is for a warlord of one's own that may be marked as favourite; other
		// cards of one's own get the first.
		return isFavoriteAllowed_ && hasCard() && card_->getCardType() == CardData::warlord ? "img_footer3"
		                                                                                    : "img_footer1";
	case backAndSelect:
		return "img_footer2";
	case backOnly:
		return "img_footer1";
	}
	LOG_ERROR("BusyouInfoLayer::initLayer unknown button type %d", int(buttonType_));
	// Matches none of the three names, so initLayer hides all footers.
	return "";
}

void BusyouInfoLayer::initLayer()
{
	const WidgetTree tree = getLayoutGroup();
	const std::string_view shown = getFooterName();
	// Compares the characters, not the pointers, because shown is a string_view.
	for (const char* footer : {"img_footer1", "img_footer2", "img_footer3"})
		UIWidgetUtil::setVisible(tree, footer, footer == shown);

	ui::setTapOfAll(tree, "btn_back", {this, &BusyouInfoLayer::onBack});
	ui::setTapOfAll(tree, "btn_select", {this, &BusyouInfoLayer::onSelect});
	ui::setTapOfAll(tree, "btn_evolution", {this, &BusyouInfoLayer::onSinkaGouseiConfirm});
	ui::setTapOfAll(tree, "btn_powerup", {this, &BusyouInfoLayer::onKyokaGouseiConfirm});
	ui::setTapOfAll(tree, "btn_favorite", {this, &BusyouInfoLayer::onFavorite});
	// Both buttons open the same zoom, which gets the hime card's ID along with the picture.
	for (const char* zoom : {"btn_loupe", "btn_hime"})
		ui::setTapOfAll(tree, zoom, {this, &BusyouInfoLayer::button_push_zoom});

	// An ID up to 1 counts as no hime card. Just one of the two zoom buttons shows, and the loupe
	// stays if the layout has no "btn_hime".
	const bool moves = hasCard() && DataController::getHimeCardID(card_->getCardID()) > 1 && tree.find("btn_hime");
	UIWidgetUtil::setVisible(tree, "btn_hime", moves);
	UIWidgetUtil::setVisible(tree, "btn_loupe", !moves);
}

void BusyouInfoLayer::changeButton()
{
	// Looks in the footer that shows, so initLayer and changeButton have to agree on
	// getFooterName.
	const WidgetTree footer = getDialogPartsWidget(getFooterName());
	if (auto* const select = footer.find<Button>("btn_select")) {
		select->setPictures("1221_btn_select_def.png", "", "1221_btn_select_no.png", PictureFrom::frame);
		UIWidgetUtil::enable(select, isSelectEnabled_);
	}

	UIWidgetUtil::setVisible(footer, "btn_favorite", isFavoriteAllowed_);
	if (auto* const favorite = footer.find<Button>("btn_favorite"); favorite && isFavoriteAllowed_) {
		// The picture offers the opposite of the present state: removing for a favourite, adding
		// for others. Called again after a change, this turns the button over.
		if (hasCard() && card_->getFavorite())
			favorite->setPictures("1221_btn_remove_def.png", "", "1221_btn_remove_no.png", PictureFrom::frame);
		else
			favorite->setPictures("1221_btn_favorite_def.png", "", "1221_btn_favorite_no.png", PictureFrom::frame);
	}
}

// --- the card --------------------------------------------------------------------------------------------------------

void BusyouInfoLayer::updateStatus()
{
	if (!hasCard())
		return;
	// The result does not matter here; if the picture is missing, update goes on trying while the
	// rest already shows.
	showLargePicture();
	updateStatusDetail();
}

bool BusyouInfoLayer::showLargePicture()
{
	const std::string file = FileResource::getCardL(card_->getGraID());
	// Not there yet, which is the usual case while the download runs.
	if (!files::exists(file))
		return false;
	LOG_DEBUG("ISSETIMAGE BUSYOU");
	// Loaded before the widget gets it: if that fails, shownPicture_ stays empty and the loading
	// text stays in view.
	if (!textures::load(file)) {
		LOG_DEBUG("ISSETIMAGE BUSYOU SP=NULL");
		return false;
	}
	UIWidgetUtil::setImage(getLayoutGroup(), "img_card", file);
	KiraIcon::addKiraIcon(card_->getKiraCard(), KiraIcon::forLargeCards, getDialogPartsWidget("img_card"));
	UIWidgetUtil::setVisible(getLayoutGroup(), "txt_loading", false);
	// Set last, as the sign of success: it ends the updates and tells onExit which texture to
	// drop.
	shownPicture_ = file;
	return true;
}

void BusyouInfoLayer::updateStatusDetail()
{
	// The methods called below use card_ without asking, so the check for all of them stands here.
	if (!hasCard())
		return;
	showStrength();
	showActiveSkill();
	for (int slot = 0; slot < CardData::passiveSlots; ++slot)
		showPassiveSkill(slot);
	showTexts();
	showUnit();
	showBoon();
}

void BusyouInfoLayer::showStrength()
{
	const WidgetTree tree = getLayoutGroup();
	// Below 1 there is no next level. Then the label shows a dash and the bar stays at 0, which
	// also avoids a division by zero. With 500 needed and 120 gained the label shows 380 and the
	// bar gets 0.24.
	const int needed = card_->getNextLevelExp();
	UIWidgetUtil::setLabelWithComma(tree, "txt_lv1", card_->getLvl(), true);
	UIWidgetUtil::setLabelWithComma(tree, "txt_lv2", card_->getLevelMax(), true);
	// Only cards that somebody owns have a next level.
	UIWidgetUtil::setLabel(tree, "txt_lv3", needed >= 1 ? comController::addComma(needed - card_->getExp()) : "-");
	UIWidgetUtil::setLabelWithComma(tree, "txt_lv4", card_->getCost(), true);
	BusyouUtil::setLoadingBarValue(tree, "bar_lv", needed >= 1 ? float(card_->getExp()) / float(needed) : 0);
	// At the highest level the one picture takes the place of the other; a level above the maximum
	// counts as the highest too.
	const bool isAtTop = card_->getLvl() >= card_->getLevelMax();
	UIWidgetUtil::setVisible(tree, "img_maxlv", isAtTop);
	UIWidgetUtil::setVisible(tree, "img_bar_lvbase", !isAtTop);

	// Cards of other types show 0 for power and for all three values, whatever their record holds.
	const bool fights = card_->getCardType() == CardData::warlord;
	UIWidgetUtil::setLabelWithComma(tree, "txt_bushopower", fights ? BusyouUtil::calculatePower(*card_) : 0, true);
	UIWidgetUtil::setLabelWithComma(tree, "txt_status1", fights ? card_->getAtk() : 0, true);
	UIWidgetUtil::setLabelWithComma(tree, "txt_status2", fights ? card_->getDef() : 0, true);
	UIWidgetUtil::setLabelWithComma(tree, "txt_status3", fights ? card_->getHp() : 0, true);
	UIWidgetUtil::setLabel(tree, "txt_name1", card_->getNameFurigana());
	UIWidgetUtil::setLabel(tree, "txt_name2", card_->getCardTrueName());
}

void BusyouInfoLayer::showActiveSkill()
{
	const WidgetTree panel = getDialogPartsWidget("img_pnl_skill");
	// Without a skill the numbers keep what the layout had, but the description and the two panels
	// around them are hidden below.
	const bool hasSkill = card_->getActiveID() > 0;
	if (hasSkill) {
		setMasterText(panel, "txt_ougi12", card_->getActiveSkillDescription());
		UIWidgetUtil::setLabelWithComma(panel, "txt_ougi_pt", card_->getActiveIDUseGauge(), true);
		UIWidgetUtil::setLabelWithComma(panel, "txt_ougi_lv", card_->getActiveIDLvl(), true);
		UIWidgetUtil::setLabelWithComma(panel, "txt_ougi_lvmax", card_->getActiveIDLvlMax(), true);
	}
	const std::string name = card_->getActiveSkillName();
	// An empty name is replaced by words that say there is no such skill.
	UIWidgetUtil::setLabel(panel, "txt_ougi11", name.empty() ? "所持奥義なし" : name);
	for (const char* part : {"txt_ougi12", "img_pnl_ougi_pt", "img_pnl_ougilv"})
		UIWidgetUtil::setVisible(panel, part, hasSkill);
}

void BusyouInfoLayer::showPassiveSkill(int slot)
{
	// A table because the names follow no single pattern: the first lacks the underscore before
	// its number. It has three entries, so slot must lie between 0 and 2.
	static constexpr const char* openFrames[] = {"img_icon_skill_waku1", "img_icon_skill_waku_2",
	                                             "img_icon_skill_waku_3"};
	// One mark at most for a slot. A mastered skill goes before the open slot, and that before an
	// inheritable skill.
	enum { plain, inheritable, open, mastered } kind = plain;
	if (card_->isPassiveKiwami(slot))
		kind = mastered;
	else if (slot == card_->getPassiveEmptySlotIndex())
		kind = open;
	else if (card_->getPassiveMixFlag(slot) >= 1)
		kind = inheritable;

	const WidgetTree tree = getLayoutGroup();
	const int number = slot + 1;
	UIWidgetUtil::setVisible(tree, openFrames[slot], kind == open);
	UIWidgetUtil::setVisible(tree, format("img_icon_skill%d", number), kind == inheritable);
	UIWidgetUtil::setVisible(tree, format("img_icon_kiwami%d", number), kind == mastered);

	// Two labels for the same name, one placed next to a mark and one for a slot without. For slot
	// 0 they are "txt_hiden11" and "txt_hiden12", and the description is "txt_hiden13". The unused
	// one is hidden.
	const std::string besideMark = format("txt_hiden%d1", number), alone = format("txt_hiden%d2", number);
	const std::string name = card_->getPassiveSkillName(slot);
	UIWidgetUtil::setVisible(tree, besideMark, kind != plain);
	UIWidgetUtil::setVisible(tree, alone, kind == plain);
	UIWidgetUtil::setLabel(tree, kind == plain ? alone : besideMark, name.empty() ? "所持スキルなし" : name);

	// Here an ID of 1 still means no skill, while for the active skill 1 is already one.
	const bool hasSkill = card_->getPassiveID(slot) > 1;
	const std::string levels = format("img_pnl_sklv%d", number), description = format("txt_hiden%d3", number);
	UIWidgetUtil::setVisible(tree, levels, hasSkill);
	UIWidgetUtil::setVisible(tree, description, hasSkill);
	UIWidgetUtil::setLabelWithComma(tree.find(levels), "txt_skill_lv", card_->getPassiveIDLvl(slot), true);
	UIWidgetUtil::setLabelWithComma(tree.find(levels), "txt_skill_lvmax", card_->getPassiveIDMaxLvl(slot), true);
	setMasterText(tree, description, card_->getPassiveSkillDescription(slot));
}

void BusyouInfoLayer::showTexts()
{
	const WidgetTree panel = getDialogPartsWidget("img_pnl_info1");
	UIWidgetUtil::setLabel(panel, "txt_busho1", card_->getCardCatchPhrase() + " " + card_->getNameClose());
	CardWidgets::setFace(panel, "img_card_thumb", *card_);
	CardWidgets::setMarks(panel, *card_);
	UIWidgetUtil::setImage(panel, "img_heika1", FileResource::getAttributeIcon(card_->getAttribute()));
	setMasterText(panel, "txt_busho2", card_->getCardDescription());
	setMasterText(panel, "txt_busho3", card_->getCardSerif());
}

void BusyouInfoLayer::showUnit()
{
	const int unit = card_->getUnitID();
	// Without a unit the panel stays as the layout has it.
	if (unit <= 0)
		return;
	if (!unitTexts_)
		unitTexts_ = BusyouUtil::getJsonDataByID("UnitTextData.json", unit);
	const WidgetTree panel = getDialogPartsWidget("img_pnl_info2");
	UIWidgetUtil::setLabel(panel, "txt_heika1", Records::getText(unitTexts_, "attribute_name"));
	setMasterText(panel, "txt_heika2", Records::getText(unitTexts_, "description"));
	UIWidgetUtil::setImage(panel, "img_heika2", FileResource::getAttributeIcon(card_->getAttribute()));
	UIWidgetUtil::setImage(panel, "img_unit", FileResource::getUnitIcon(unit));
}

void BusyouInfoLayer::showBoon()
{
	// The index is made of two parts: 1 for a new card and 2 for rarity 4. So a new card of rarity
	// 4 has index 3, with "img_buun_base_4" and "dtxt_buun_4".
	static constexpr const char* plateEndings[] = {"", "_2", "_3", "_4"};
	// In the order of the boon's type, which counts from 1. The loop below walks both tables with
	// one index, so they must stay equally long.
	static constexpr const char* headings[] = {"img_pnl_sp", "img_pnl_ep", "img_pnl_sp2", "img_pnl_ep2"};
	static constexpr int ssr = 4;
	const std::optional<CardData::ExtraEffect> boon = card_->getExtraEffect();
	if (!boon)
		return;

	const WidgetTree tree = getLayoutGroup();
	const bool isNew = card_->getNewFlag() != 0;
	// The value is what comes on top of 100: a boon of 20 is shown as 120 percent.
	const int rarity = card_->getRarity(), percent = boon->value + 100;
	const int shownPlate = (rarity == ssr ? 2 : 0) + (isNew ? 1 : 0);
	for (int i = 0; i < int(std::size(plateEndings)); ++i) {
		const std::string plate = std::string("img_buun_base") + plateEndings[i];
		UIWidgetUtil::setVisible(tree, plate, i == shownPlate);
		UIWidgetUtil::setVisible(tree, headings[i], i + 1 == boon->type);
		// The plates that do not show have been hidden above and need no picture or number.
		if (i != shownPlate)
			continue;
		UIWidgetUtil::setImage(tree, plate,
		                       FileResource::getExtraEffectIconWithBusyouInfoLargeIcon(boon->type, isNew, rarity));
		UIWidgetUtil::setAtlasLabel(tree, std::string("dtxt_buun") + plateEndings[i], std::to_string(percent));
	}
	UIWidgetUtil::setLabel(tree, "txt_sp11",
	                       format("%s %d%%", CardData::getStExtraEffectName(boon->type).c_str(), percent));
	UIWidgetUtil::setColor(tree, "txt_sp11", CardData::getStExtraEffectColor(boon->type));
	UIWidgetUtil::setImage(tree, "img_icon_sp",
	                       FileResource::getExtraEffectIconWithBusyouInfoSmallIcon(boon->type, isNew, rarity));
	setMasterText(tree, "txt_sp12", boon->text);
}

// --- buttons ---------------------------------------------------------------------------------------------------------

void BusyouInfoLayer::onBack()
{
	// Runs when the button is tapped and also at the end of runShortcut, so a caller's answers are
	// given either way.
	back_(this);
	close_(this);
}

void BusyouInfoLayer::onSelect()
{
	select_(this);
}

void BusyouInfoLayer::button_push_zoom()
{
	// One zoom at a time: a second tap while it is open does nothing, until closeZoom clears
	// zoom_.
	if (zoom_ || !hasCard())
		return;
	ui::playTap();
	const Ref<CardWidgetZoom> zoom =
	    CardWidgetZoom::create(FileResource::getCardL(card_->getGraID()), {this, &BusyouInfoLayer::closeZoom},
	                           DataController::getHimeCardID(card_->getCardID()));
	zoom->setKiraIcon(card_->getKiraCard());
	addChild(zoom);
	zoom_ = zoom;
}

void BusyouInfoLayer::closeZoom()
{
	if (zoom_)
		zoom_->closePopup(-1);
	// Cleared here so that the button works again.
	zoom_ = nullptr;
}

void BusyouInfoLayer::onFavorite()
{
	ui::playTap();
	// Asks for the opposite of the present state, 0 for a favourite and 1 for others. Nothing
	// changes on the popup until the reply has come.
	if (hasCard())
		QVAPIHelper::callSetCardFavorite(card_->getID(), card_->getFavorite() ? 0 : 1,
		                                 {this, &BusyouInfoLayer::onFavoriteSuccess}, {}, -1);
}

void BusyouInfoLayer::onFavoriteSuccess()
{
	// Reads the card anew, by its index: the reply has replaced its record.
	card_->setID(card_->getID());
	const DialogLayer::Answer ok{this, &BusyouInfoLayer::onFavoriteOK};
	// Reads the new state, so it has to follow the renewal of the card above; otherwise the words
	// would tell of the old one.
	if (card_->getFavorite())
		DialogLayer::createOKMiddle("お気に入り登録完了", "お気に入り武将に登録しました。", ok)->show();
	else
		DialogLayer::createOKMiddle("お気に入り登録解除", "お気に入り登録を解除しました。", ok)->show();
}

void BusyouInfoLayer::onFavoriteOK()
{
	// The button turns over when the player has confirmed the dialog, not already with the reply.
	changeButton();
	isFavoriteChanged_ = true;
}

// --- on to a fusion --------------------------------------------------------------------------------------------------

int BusyouInfoLayer::getFusionPage(BusyouDetailLayerEvent event)
{
	// Every event other than evolving leads to the strengthening page.
	return event == BusyouDetailLayerEvent::evolve ? FooterPageID::evolveWithBase : FooterPageID::strengthenWithBase;
}

void BusyouInfoLayer::confirmShortcut(BusyouDetailLayerEvent shortcut)
{
	// Kept in a member because runShortcut takes no argument and may run later, as the answer to
	// the question below.
	shortcut_ = shortcut;
	// The question is asked only when isMugenSokko_ is set and there is a winning streak to lose;
	// with a streak of 0 the shortcut runs at once.
	if (!isMugenSokko_ || dataPool().getInt("union_win_streak") <= 0)
		return runShortcut();
	ui::playTap();
	streakReset_->ask({this, &BusyouInfoLayer::runShortcut});
}

void BusyouInfoLayer::runShortcut()
{
	// Taken out and cleared in one step, so one confirmation runs the shortcut once; a further
	// call finds nothing and returns.
	const std::optional<BusyouDetailLayerEvent> shortcut = std::exchange(shortcut_, std::nullopt);
	if (!shortcut || !hasCard())
		return;
	ui::playTap();
	// The listener decides how to go on: after "handled" the popup stays as it is, after
	// "goToFusion" the page is opened here, and otherwise the popup just goes back.
	const int handling = eventListener(this, *shortcut);
	SceneController& controller = SceneController::sharedController();
	// Set before the hub opens, as the page it goes to starts with a base card. It is also set
	// when the listener has handled the event itself.
	controller.baseCardID = card_->getID();
	if (handling == handled)
		return;
	if (handling == goToFusion) {
		controller.openHubAt(getFusionPage(*shortcut));
	}
	onBack();
}
