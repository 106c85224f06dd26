/*
 * Shows the cards of an EngoDeck and their totals as a list in which nothing can be chosen. The
 * base builds the pages and calls the overridden hooks for the cards, the totals and the drawing
 * of tiles. initLayer replaces the base's version without calling it, so the status, ranking,
 * filter and sort buttons aren't connected here. Taps are passed on as long presses, which by
 * default opens the details; real long presses do nothing.
 */
#include "Classes/WithFooterScene/Busyou/Select/BusyouSelectEngoUIWidget.h"

#include "Classes/WithFooterScene/Busyou/Formation/FormationUtil.h"
#include "Classes/WithFooterScene/Common/Camp/GuildTickerLayer.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/DialogLayer.h"
#include "engine/scene/Stage.h"
#include "net/QVDataPool.h"
#include "util/comController.h"

Ref<BusyouSelectEngoUIWidget> BusyouSelectEngoUIWidget::create(const EngoDeck& deck)
{
	Ref<BusyouSelectEngoUIWidget> list = make<BusyouSelectEngoUIWidget>();
	// The deck must be set before the list enters the stage, because the first page is built from
	// it there.
	list->setEngoDeck(deck);
	return list;
}

bool BusyouSelectEngoUIWidget::init()
{
	// The base's init loads the layout by this name, so it has to be set first.
	layoutName = "6_2_4_busho_select/atozonae_busho_select";
	showsBoons_ = false;
	return BusyouSelectUIWidget::init();
}

void BusyouSelectEngoUIWidget::initLayer()
{
	setSceneLayer(Stage::get().getRunningScene());
	isMugenSokko_ = dataPool().isMugen();
	ui::setTap(this, "btn_back", {this, &BusyouSelectEngoUIWidget::onBack});
	ui::setTap(this, "btn_help", {this, &BusyouSelectEngoUIWidget::onHelp});
	for (const char* cover : {"img_header", "img_header_atozonae", "img_atozonae_cost", "img_atozonae_point"})
		ui::setTap(this, cover, {});

	if (Widget* const place = getByName("img_ticker")) {
		const Ref<GuildTickerLayer> ticker = GuildTickerLayer::createWithStringList(Array::create(
		    {Text::create("後備えデッキはデッキの編成コストの余った分の10倍以内で、自動的に編成されます")}));
		ticker->setPosition(-380, -8);
		place->addNode(ticker);
	}
}

Ref<Array> BusyouSelectEngoUIWidget::createCardList() const
{
	return rearGuard_.createArrayEngoCards();
}

void BusyouSelectEngoUIWidget::updateInfo()
{
	UIWidgetUtil::setLabel(this, "txt_busho_num", comController::addComma(rearGuard_.getEngoCardNum()) + "体");
	UIWidgetUtil::setLabelWithComma(this, "txt_total_atk1", rearGuard_.getEngoPoint(), true);
	UIWidgetUtil::setLabelWithComma(this, "txt_total_cost_in", rearGuard_.getEngoCost(), true);
	UIWidgetUtil::setLabel(this, "txt_total_cost_all", "/" + comController::addComma(rearGuard_.getEngoCostMax()));
}

void BusyouSelectEngoUIWidget::updateCardLayers()
{
	// The mode is fixed to power, whatever status mode the other lists are switched to.
	for (const Ref<CardWidget>& tile : tiles_)
		tile->updateTile(FormationUtil::power);
}

void BusyouSelectEngoUIWidget::onHelp()
{
	ui::playTap();
	DialogLayer::createOK("後備えについて",
	                      "後備えとは、部隊に編成された武将以外で構成される補助人員です。\n"
	                      "後備えポイントは登録された武将の総戦力から算出され、颯鼓戦の戦闘リザルトの際、その数値分のボ"
	                      "ーナス得点を入手できます。\n"
	                      "後備えの武将は、後備えポイントが最高値となるようにコスト内で自動編成されます。\n")
	    ->show();
}
