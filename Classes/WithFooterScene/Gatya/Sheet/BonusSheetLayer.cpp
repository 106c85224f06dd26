/*
 * Builds the popup of a reward sheet and fills it from the offer, or from the result of the last
 * draw. setParam chooses the data, setHead writes the title and texts, and setSheet goes through
 * the nine cells. While it fills them, setSheet also notes the newly stamped reward and the
 * completion rewards, which BonusSheetAnimLayer later plays. The layout is loaded in init, so
 * setParam must come after it.
 */
#include "Classes/WithFooterScene/Gatya/Sheet/BonusSheetLayer.h"

#include "Classes/WithFooterScene/Common/BackKeyBlock.h"
#include "Classes/WithFooterScene/Common/Cards/CardWidgets.h"
#include "Classes/WithFooterScene/Common/Goods/Goods.h"
#include "Classes/WithFooterScene/Gatya/GachaShow.h"
#include "Classes/WithFooterScene/Gatya/GachaUtil.h"
#include "Classes/kamostudioUtil/AnimeLoader.h"
#include "Classes/kamostudioUtil/KiraIcon.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/kamostudioUtil/WidgetTree.h"
#include "Classes/layer/DialogLayer.h"
#include "Classes/layer/TouchOrder.h"
#include "engine/armature/Armature.h"
#include "engine/ui/Widgets.h"
#include "model/CardData.h"
#include "model/ItemData.h"
#include "net/KamoronExt.h"
#include "net/QVDataPool.h"
#include "util/FileResource.h"
#include "util/comController.h"

// Defined here because the header only declares AnimeLoader, while the handling of petals_ needs
// the whole type.
BonusSheetLayer::BonusSheetLayer() = default;
BonusSheetLayer::~BonusSheetLayer() = default;

Ref<BonusSheetLayer> BonusSheetLayer::create(int gachaID)
{
	const Ref<BonusSheetLayer> layer = make<BonusSheetLayer>();
	layer->setParam(gachaID, fromList);
	return layer;
}

bool BonusSheetLayer::init()
{
	addChild(BackKeyBlock::create());
	setBackKeyEnabled(true);
	group_ = ui::addLayout(*this, "4_6_1_bonus_sheet", 1);
	group_->setTouchPriority(touchOrder::behindPopup);
	UIWidgetUtil::setButtonSelector(group_, "btn_close1", {this, &BonusSheetLayer::button_close});
	UIWidgetUtil::setButtonSelector(group_, "btn_close2", {this, &BonusSheetLayer::button_close});
	petals_ = AnimeLoader::create(getLayoutFile("1_4_1_bonus_anm"));
	return true;
}

void BonusSheetLayer::show()
{
	ui::addToScene(this);
}

int BonusSheetLayer::getStampIndex()
{
	// Counted from 0, as setSheet compares it with its cell number.
	return dataPool().getInt("pc.sheet_gacha_result.now.new_index");
}

void BonusSheetLayer::setParam(int gachaID, DISP_TYPE type)
{
	const Dictionary* const offer = GachaUtil::getOffer(gachaID);
	const Dictionary* sheet = comController::getDictParamDict(offer, "sheet_info");
	// The offer decides whether there is a sheet at all; after a draw its contents come from the
	// draw's result.
	if (sheet && type == afterDraw)
		sheet = dataPool().getDictionary("pc.sheet_gacha_result.now");
	setHead(offer);
	setSheet(group_->getByName("img_item_list"), sheet, type);
}

void BonusSheetLayer::setHead(const Dictionary* offer)
{
	static constexpr int petalsZ = 10;

	UIWidgetUtil::setImage(group_, "img_title",
	                       downloadWritablePath() + "/systemscenes/4_6_1_bonus_sheet/461_title1.jpg");
	if (Widget* const title = group_->getByName("img_title")) {
		const Ref<Armature> petals = petals_->createArmature();
		// The screen's centre is turned into the title's own coordinates, so the petals stay
		// centred wherever the layout puts the title.
		petals->setPosition(title->toNode(GachaShow::screenCenter));
		petals->play("loop");
		title->addNode(petals, petalsZ);
	}
	UIWidgetUtil::setLabel(
	    group_, "txt_date",
	    "有効期限：" +
	        UIWidgetUtil::convEpochToYmd(comController::getDictParamLongLongInt(offer, "begin"), epochMonthDayWeekday) +
	        "~" +
	        UIWidgetUtil::convEpochToYmd(comController::getDictParamLongLongInt(offer, "end"), epochMonthDayWeekTime) +
	        "まで");
	UIWidgetUtil::setLabel(
	    group_, "txt_attention",
	    comController::getDictParamString(offer, "attention")
	        .value_or("ガチャ1回につき、いずれかの枠に宝印が\n1個押され、お宝が報酬一覧に送られます。"));
}

// Fills the given widget, but sets the background on group_, so the next sheet's background
// replaces the old one at once. Without an array of stamps all nine cells are hidden. Hidden cells
// are not shown again, so a widget that is to take another sheet must be an unfilled copy.
void BonusSheetLayer::setSheet(const Widget* widget, const Dictionary* sheet, DISP_TYPE type)
{
	static constexpr int cells = 9, completionStatus = 2;

	// The offer and the draw's result keep the stamps under different keys.
	const Array* const stamps = comController::getDictParamArray(sheet, type == fromList ? "sheet_stamp" : "stamp");
	if (sheet)
		UIWidgetUtil::setImage(group_, "img_all",
		                       FileResource::getSheetGachaBG(comController::getDictParamInt(sheet, "data", "gra_id")));
	for (int cell = 0; cell < cells; ++cell) {
		// The rewards lie in parallel arrays, one for each property: cell 3 takes element 3 of
		// reward_type, reward_id, reward_vol and reward_status.
		const auto get = [&](const char* key) {
			return comController::getArrayParamInt(comController::getDictParamArray(sheet, "data", key), cell);
		};
		if (!stamps || cell >= stamps->size() || get("reward_id") == 0) {
			UIWidgetUtil::setVisible(widget, format("img_frame_%d", cell), false);
			continue;
		}
		const ItemWinInfo reward = getItemData(get("reward_type"), get("reward_id"), get("reward_vol"));
		reward.showIcon(WidgetTree(widget).find(format("img_item_%d", cell)));
		// The tens give the cell and the units the line: cell 0 uses txt_item_01 and txt_item_02,
		// cell 3 uses 31 and 32.
		UIWidgetUtil::setLabel(widget, format("txt_item_%02d", 10 * cell + 1), reward.name);
		UIWidgetUtil::setLabel(widget, format("txt_item_%02d", 10 * cell + 2),
		                       "×" + comController::addComma(reward.amount));

		const std::string marker = format("img_marker_%d", cell);
		// The marker of the new stamp stays hidden, because BonusSheetAnimLayer drops an animated
		// stamp on that cell.
		const bool isNew = type == afterDraw && cell == getStampIndex();
		if (isNew)
			stamped_ = reward;
		if (get("reward_status") == completionStatus) {
			UIWidgetUtil::setImage(widget, marker, "461_marker2.png", PictureFrom::frame);
			// Collected in the order of the cells, which is the order in which they are shown
			// later. These markers change their picture and stay visible whatever the stamps say.
			completionRewards_.push_back(reward);
		} else {
			UIWidgetUtil::setVisible(widget, marker, intOf(stamps->get(cell)) != 0 && !isNew);
		}
	}
}

// Goods that are no card must have an item, which is read unchecked. An item keeps the defaults
// for rarity, rank and sparkle; the rarity of -1 keeps addCardRarityAndRank from drawing a rarity
// mark.
BonusSheetLayer::ItemWinInfo BonusSheetLayer::getItemData(int type, int id, int amount)
{
	const Goods goods(type, id, amount);
	if (const CardData* const card = goods.card)
		return {card->getName(),
		        goods.getPicture(),
		        ItemData::createHaveItemData(Goods::cardType)->count_name(),
		        amount,
		        card->getRarity(),
		        card->getRank(),
		        card->getKiraCard()};
	const std::string shortest = goods.item->shortshort_name();
	return {shortest.empty() ? goods.item->short_name() : shortest, goods.getPicture(), goods.getUnit(), amount};
}

void BonusSheetLayer::ItemWinInfo::showIcon(Widget* picture) const
{
	auto* const view = as<ImageView>(picture);
	if (!view)
		return;
	// Replaces the picture, while the marks below are added as children. A second call on the same
	// view would pile them up.
	view->setPicture(icon);
	KiraIcon::addKiraIcon(sparkle, KiraIcon::forFaces, view);
	addCardRarityAndRank(view);
}

void BonusSheetLayer::ItemWinInfo::addCardRarityAndRank(Widget* view) const
{
	static constexpr Point rarityPlace{-15, -30}, plusPlace{22, -30};

	const auto addMark = [view](const std::string& file, Point place) {
		const Ref<ImageView> mark = ImageView::create(file);
		mark->setPosition(place);
		view->addChild(mark, 1);
	};
	if (rarity > 0)
		addMark(FileResource::getRarity(rarity), rarityPlace);
	if (const auto plus = FileResource::getPlus(rank))
		addMark(*plus, plusPlace);
}

void BonusSheetLayer::button_close()
{
	LOG_INFO("BonusSheetLayer::button_close");
	ui::playTap();
	// The callback runs while the layer is still in the scene. The removal comes last, as it may
	// free the layer.
	onClose_();
	removeFromParent();
}

void BonusSheetLayer::keyBackClicked()
{
	// BonusSheetAnimLayer clears the flag until its course is over. An open dialog also keeps the
	// key from closing the sheet beneath it.
	if (isBackKeyAllowed_ && !DialogLayer::isShowedPopup())
		button_close();
}
