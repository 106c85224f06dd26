/*
 * Lays out the result page of the last draw from the pool. On entering, the page reads its
 * parameters and initLayer stacks bonus items, cards and a closing part; each step answers its
 * height, by which the next is placed and the scroll area is sized. The closing part offers
 * another draw when getAgainGachaData finds a matching offer, and otherwise a lucky bag button, a
 * notice or nothing. displayGacha notes the offer in againID_, which the draw button later passes
 * to the draw flow.
 */
#include "Classes/WithFooterScene/Gatya/Draw/GachaResultLayer.h"

#include "Classes/WithFooterScene/Common/Goods/Goods.h"
#include "Classes/WithFooterScene/Common/ReviewPrompt.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/Gatya/GachaDrawFlow.h"
#include "Classes/WithFooterScene/Gatya/GachaNotices.h"
#include "Classes/WithFooterScene/Gatya/GachaOfferView.h"
#include "Classes/WithFooterScene/Gatya/GachaPrice.h"
#include "Classes/WithFooterScene/Gatya/GachaShow.h"
#include "Classes/WithFooterScene/Gatya/GachaUtil.h"
#include "Classes/WithFooterScene/Gatya/Parts/GachaOmakeItemParts.h"
#include "Classes/WithFooterScene/Gatya/Parts/GachaResultCardParts.h"
#include "Classes/WithFooterScene/Gatya/Popups/GachaFeverPopupLayer.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "engine/armature/ArmatureData.h"
#include "engine/base/Notices.h"
#include "engine/graphics/Texture.h"
#include "engine/scene/Sprite.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Widgets.h"
#include "model/CardData.h"
#include "model/GachaData.h"
#include "model/Records.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "sound/SoundID.h"
#include "sound/SoundManager.h"
#include "util/FileResource.h"
#include "util/comController.h"

#include <cmath>
#include <vector>

using Self = GachaResultLayer;

static const std::string folder = "4_5_1_list_gacha/";
static constexpr char cardsName[] = "img_list_rare_gacha_1", againName[] = "img_column_onemore";

// Both are defined here because the header only declares GachaDrawFlow, and draw_ needs the whole
// type to release it.
GachaResultLayer::GachaResultLayer() = default;
GachaResultLayer::~GachaResultLayer() = default;

Dictionary* GachaResultLayer::getAgainGachaData()
{
	const Dictionary* const drawn = dataPool().getDictionary("pc.gacha_result.gacha_data");
	if (!drawn || !drawn->has("ID") || !drawn->has("relation_id"))
		return nullptr;
	const int id = intOf(drawn->get("ID")), relation = intOf(drawn->get("relation_id"));
	for (const Ref<Dictionary>& entry : Records::at("pc.gacha_list")) {
		const Ref<GachaData> offer = GachaData::create(entry);
		LOG_DEBUG("gacha_id:%d,list_gacha_id:%d,relation_id:%d,list_relation_id:%d", id, offer->ID(), relation,
		          offer->relation_id());
		// The first match in the list wins. A relation of 0 joins nothing; without that check a
		// draw with relation 0 would match any other offer that has none.
		if (offer->ID() == id || (relation != 0 && offer->relation_id() == relation))
			return entry;
	}
	return nullptr;
}

void GachaResultLayer::onEnterTransitionDidFinish()
{
	static constexpr float purgeDelay = 0.1f;

	FooterSceneMainLayerBase::onEnterTransitionDidFinish();
	SoundManager::sharedInstance()->playBGM(bgm::title);
	// Read before initLayer and initHeader, which both branch on these two values.
	specialPageID_ = comController::getDictParamInt(getParam(), "sppage_id");
	costType_ = comController::getDictParamInt(getParam(), "cost_type");
	draw_ = GachaDrawFlow::create(this);
	initLayer();
	// Depth -1 puts the picture behind the layout, although it is added later.
	if (const Ref<Sprite> background = Sprite::create(FileResource::getBackGround())) {
		background->setPosition(GachaShow::screenCenter);
		addChild(background, -1);
	}
	notices::observe(GachaNotices::cardDetail, {this, &Self::pushDetail});
	initHeader();
	scheduleOnce({this, &Self::cachePurge}, purgeDelay);
	if (ReviewPrompt::isOpenReviewDialog())
		ReviewPrompt::openStoreInductionPopUp();
}

void GachaResultLayer::onExit()
{
	// The back button and the notices are bound to methods of this layer, so both ties are cut as
	// it leaves.
	resetBackButtonCallback();
	notices::ignoreAll(this);
	FooterSceneMainLayerBase::onExit();
}

void GachaResultLayer::initHeader()
{
	// Paid stones come before the special page: with both set, the header is given the home page.
	if (costType_ == GachaUtil::paidStones) {
		showHeader(HeaderPanel::gachaResult, FooterPageID::home);
	} else if (specialPageID_ != 0) {
		// No page is given here; the back button calls pushHukubukuro, which first asks the server
		// for the special page.
		showHeader(HeaderPanel::boxGachaResult);
		getWithFooterScene()->getHeader()->backButtonCallback = {this, &Self::pushHukubukuro};
	} else {
		showHeader(HeaderPanel::gachaResult, FooterPageID::gachaTop);
	}
}

void GachaResultLayer::initLayer()
{
	static constexpr float footerHeight = 98;

	group_ = ui::addLayout(*this, "4_5_1_list_gacha");
	UIWidgetUtil::setLabel(group_, "txt_title", "入手武将");
	const float items = displayGetItems(), cards = displayCards();
	// Down is negative, so this pushes the card list below the bonus items.
	ui::moveBy(group_, cardsName, {0, -items});
	// Ten cards without bonus items but with another draw on offer need 0 + 2000 + 278 + 98 =
	// 2376.
	const float needed = std::floor(items + cards + displayClosing(items, cards) + footerHeight);
	if (auto* const scroll = group_->getByName<ScrollView>("Scroll_friend");
	    scroll && scroll->getSize().height < needed) {
		// The content is raised by as much as the inner area exceeds the visible one: with 900
		// visible and 2376 needed, it goes up by 1476.
		scroll->setInnerSize({scroll->getSize().width, needed});
		ui::moveBy(group_, "451_parent", {0, needed - scroll->getSize().height});
	}
	dispFeverPopup();
}

float GachaResultLayer::displayGetItems()
{
	static constexpr float gap = 12;

	std::vector<GachaOmakeItemParts::Line> lines;
	// Entries whose item_id is 0 give no line.
	for (const Ref<Dictionary>& bonus : Records::at("pc.gacha_presents"))
		if (const int id = intOf(bonus->get("item_id"))) {
			const Goods goods(intOf(bonus->get("type")), id, intOf(bonus->get("num")));
			lines.push_back(
			    {goods.getName(), comController::addComma(goods.number) + "　" + goods.getUnit(), goods.getItemIcon()});
		}
	Widget* const holder = group_->getByName("451_column_omake_1");
	// With no lines, or no place for them, the column is hidden, and the height of 0 leaves the
	// card list where the layout has it.
	if (!holder || lines.empty()) {
		UIWidgetUtil::setVisible(group_, "451_column_omake_1", false);
		return 0;
	}
	const Ref<Widget> block = ui::loadPart(folder + "4_5_1_omake_parts", "451_column_omake");
	const Ref<GachaOmakeItemParts> parts = make<GachaOmakeItemParts>();
	parts->setParam(block, lines);
	holder->addChild(parts);
	// The gap counts as part of the block, so the cards begin 12 below it.
	return block->getSize().height + gap;
}

float GachaResultLayer::displayCards()
{
	static constexpr float rowHeight = 200;

	Widget* const holder = group_->getByName(cardsName);
	if (!holder)
		return 0;
	holder->setOpacity(0);
	const Ref<Widget> sample = ui::loadPart(folder + "4_5_1_list_gacha_parts", "img_list_rare_gacha_0_0");
	float height = 0;
	for (const Ref<Dictionary>& drawn : GachaUtil::getDrawnCards()) {
		const CardData card(intOf(drawn->get("id")));
		// Skipped before the height grows, so an unknown card leaves no empty row.
		if (!card.getPcCard())
			continue;
		const Ref<Widget> row = sample->clone();
		// The third row, for example, stands at -400.
		row->setPosition(0, -height);
		const Ref<GachaResultCardParts> parts = make<GachaResultCardParts>();
		parts->setParam(row, card, intOf(drawn->get("new_flag")) != 0);
		holder->addChild(parts);
		height += rowHeight;
	}
	return height;
}

float GachaResultLayer::displayClosing(float itemsHeight, float cardsHeight)
{
	static constexpr float againHeight = 278, gap = 10, room = 200, noticeSize = 32;

	const bool canDrawAgain = displayGacha();
	UIWidgetUtil::setVisible(group_, againName, canDrawAgain);
	if (canDrawAgain) {
		// The widget needs no check here, as displayGacha answers true only after finding it.
		group_->getByName(againName)->setPositionY(-(itemsHeight + cardsHeight + gap));
		return againHeight;
	}

	const int pageID = getWithFooterSceneNowPageID();
	Widget* const holder = group_->getByName(cardsName);
	// The tutorial's result pages end with the cards.
	if (!holder || pageID == FooterPageID::tutorialFirstResult || pageID == FooterPageID::tutorialSecondResult ||
	    pageID == FooterPageID::tutorialThirdResult)
		return 0;
	// displayGacha refuses every draw that has a special page, so a lucky bag gets its own button
	// here, provided that the cost type is 0.
	if (specialPageID_ >= 1 && costType_ == 0) {
		const Ref<Widget> bag = ui::load(folder + "4_8_6_onemore_luckybag_parts");
		UIWidgetUtil::setButtonSelector(bag, "btn_onemome", {this, &Self::pushHukubukuro});
		bag->setPosition(0, -cardsHeight);
		holder->addChild(bag);
		const Widget* const button = bag->getByName("btn_onemome");
		// The button's y is negative below the bag's origin, so subtracting it adds the distance:
		// a button 80 high at -100 makes 200 + 180 = 380.
		return room + (button ? button->getSize().height - button->getPositionY() : 0);
	}
	// The type is read from the master record, as an offer that has left the list can reach this
	// point.
	const int drawnType = dataPool().getInt(format("st.gacha_data.%d.type", GachaUtil::getDrawnID()));
	if (specialPageID_ >= 1 || GachaUtil::checkGachaFriendShipFree(drawnType))
		return 0; // such offers go on without being in the list
	const Ref<TextWidget> notice = TextWidget::create("本ガチャの販売は終了しました。", "微软雅黑", noticeSize);
	notice->setAnchorPoint(0.5f, 1);
	notice->setPosition(0, -cardsHeight - gap);
	holder->addChild(notice);
	return room;
}

bool GachaResultLayer::displayGacha()
{
	Widget* const holder = group_->getByName(againName);
	Dictionary* const entry = getAgainGachaData();
	if (!holder || !entry || specialPageID_ != 0)
		return false;
	const Ref<GachaData> offer = GachaPrice::noteHoldings(entry);
	const GachaPrice price = GachaPrice::of(*offer);
	// Kept for checkGachaPlayable, whose callback is not told which offer was tapped.
	againID_ = offer->ID();

	const Ref<Widget> column = ui::loadPart(folder + "4_5_1_onemore_parts", againName);
	UIWidgetUtil::setLabel(column, "txt_03", offer->name());
	UIWidgetUtil::setVisible(column, "txt_02", false);
	UIWidgetUtil::setButtonSelector(column, "btn_onemome", {this, &Self::checkGachaPlayable});
	GachaOfferView::showPrice(column, price, "txt_figure", "txt_01");
	GachaOfferView::invite(column, price, "btn_onemome", "anim4_5_1");
	GachaOfferView::showBalloon(column, *offer, "img_marker", "txt_marker");
	GachaOfferView::showEnd(column, *offer);
	holder->setOpacity(0);
	// updateMainLayerView runs this method again, so the former column has to go before the new
	// one is added.
	holder->removeAllChildren();
	holder->addChild(column);
	return true;
}

void GachaResultLayer::dispFeverPopup()
{
	const Ref<GachaData> offer = GachaData::create(GachaUtil::getOffer(GachaUtil::getDrawnID()));
	// The entry at the offer's current step decides: 1 or more chooses a popup, anything less
	// opens none.
	const int fever = comController::getArrayParamInt(offer->getArray("fever_popup"), offer->getInt("step_up_num"));
	if (const Ref<GachaFeverPopupLayer> popup = fever >= 1 ? GachaFeverPopupLayer::create(fever) : nullptr)
		popup->show();
}

void GachaResultLayer::cachePurge()
{
	// GatyaPlayLayer::putPicture loaded its card pictures from these same getCardM paths; they are
	// dropped along with the armatures once the result page stands.
	for (const Ref<Dictionary>& drawn : GachaUtil::getDrawnCards())
		textures::drop(FileResource::getCardM(CardData(intOf(drawn->get("id"))).getGraID()));
	armatures::dropAll();
}

void GachaResultLayer::checkGachaPlayable()
{
	draw_->checkGachaPlayable(againID_);
}

void GachaResultLayer::pushHukubukuro()
{
	// The page changes in callSpPageSuccess, after the answer has come, not at the tap.
	QVAPIHelper::callGetSpPage(specialPageID_, {this, &Self::callSpPageSuccess}, {}, -1);
}

void GachaResultLayer::pushDetail(Object* payload)
{
	detail_.openZukan(intOf(GachaNotices::read(payload, "card_id")));
}
