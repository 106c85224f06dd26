/*
 * Shows how full one of the player's two boxes is, and sells more room for warlords. Both boxes
 * share this layer and differ in the layout and in where the count comes from. A purchase goes
 * from the question, through a check of the player's gems, to the server's reply, which refreshes
 * the popup and the hub. Once the player confirms the result, the layer goes and the hub checks
 * the limit afresh. He can also close the layer or leave for the warlord page.
 */
#include "Classes/WithFooterScene/Common/Recovery/ExpandBusyouLayer.h"

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/kamostudioUtil/kamostudioBasePopup.h"
#include "Classes/layer/DialogLayer.h"
#include "Classes/layer/TouchOrder.h"
#include "engine/scene/Stage.h"
#include "model/CardData.h"
#include "model/MyUserData.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "sound/SoundManager.h"
#include "util/comController.h"

static constexpr int slots = 10, price = 100, largestBox = 500;
static constexpr int popupTag = 1932, questionTag = 32310;

bool ExpandBusyouLayer::init(Box box)
{
	box_ = box;
	const Ref<kamostudioBasePopup> popup = kamostudioBasePopup::create();
	popup->setDialogWithViewName(
	    getLayoutFile(box == Box::warlords ? "3_2_3_expand_busho" : "3_2_3_expand_busho/3_2_3_2_material_busho_over"));
	// The list of children keeps the popup alive; popup_ is weak and merely finds it again for
	// updateLayer.
	addChild(popup, 0, popupTag);
	popup_ = popup;

	const WidgetTree layout = popup->getLayoutGroup();
	// The same four buttons are wired for either box, as UIWidgetUtil passes over a name that the
	// layout lacks.
	UIWidgetUtil::setButtonSelector(layout, "btn_close", {this, &ExpandBusyouLayer::onClose});
	UIWidgetUtil::setButtonSelector(layout, "btn_no", {this, &ExpandBusyouLayer::onClose});
	UIWidgetUtil::setButtonSelector(layout, "btn_busho_menu", {this, &ExpandBusyouLayer::onMenu});
	UIWidgetUtil::setButtonSelector(layout, "btn_expand", {this, &ExpandBusyouLayer::onExpand});
	return true;
}

ExpandBusyouLayer* ExpandBusyouLayer::getCurrentExpandLayer()
{
	return Stage::isOpen() ? UIWidgetUtil::searchNodeType<ExpandBusyouLayer>(Stage::get().getRunningScene()) : nullptr;
}

void ExpandBusyouLayer::onEnter()
{
	listenToTouches(touchOrder::beforeHub);
	Layer::onEnter();
	updateLayer();
}

void ExpandBusyouLayer::updateLayer()
{
	const QVDataPool& pool = dataPool();
	const WidgetTree layout = popup_->getLayoutGroup();
	UIWidgetUtil::setLabel(layout, "txt_num_0",
	                       box_ == Box::warlords
	                           ? format("%d/%d", CardData::getCardDataCount(), CardData::getCardDataCountMax())
	                           : format("%d/%d", pool.getInt("pc.card_mix_num"), pool.getInt("pc.card_mix_num_max")));
	UIWidgetUtil::setLabelWithComma(layout, "txt_num_1", MyUserData::getMyData()->money(), true);
}

void ExpandBusyouLayer::onClose()
{
	if (box_ == Box::warlords)
		SoundManager::sharedInstance()->playSE(se::cancel);
	removeFromParent();
}

void ExpandBusyouLayer::onMenu()
{
	if (box_ == Box::warlords)
		ui::playTap();
	openWarlordMenu();
}

void ExpandBusyouLayer::openWarlordMenu()
{
	// Removal may free this layer, so the lines after it use no member and get the hub from its
	// static getter. Without a hub the layer just goes.
	removeFromParent();
	if (WithFooterScene* const hub = WithFooterScene::getInstance())
		hub->setPage(FooterPageID::warlordTop);
}

// --- buying room -----------------------------------------------------------------------------------------------------

void ExpandBusyouLayer::onExpand()
{
	ui::playTap();
	const int limit = CardData::getCardDataCountMax();
	// At 500 nothing more is sold, and OK leads to the warlord page instead. A limit of 490 still
	// gets the question, with "490 → 500" in it.
	if (limit >= largestBox) {
		DialogLayer::createOKMiddle("武将枠最大",
		                            "武将枠が最大上限に達しています。\n\nこれ以上拡大することはできません。\n"
		                            "武将を合成、または売却してください。",
		                            {this, &ExpandBusyouLayer::openWarlordMenu})
		    ->show();
	} else if (!DialogLayer::isShowedPopupByTag(questionTag)) {
		// The question appears whether or not the player can pay; onExpandYes checks that. Its tag
		// keeps a second tap from stacking another question on this one.
		const Ref<DialogLayer> question = DialogLayer::createYesNo(
		    "武将枠購入確認",
		    format("%d輝石で、\n武将枠を%d拡張することができます。\n拡張しますか?\n\n所持輝石個数 %s\n消費輝石個数 %d\n"
		           "武将枠 %d → %d",
		           price, slots, comController::addComma(MyUserData::getMyData()->money()).c_str(), price, limit,
		           limit + slots),
		    {this, &ExpandBusyouLayer::onExpandYes}, {});
		question->setTag(questionTag);
		question->show();
	}
}

void ExpandBusyouLayer::onExpandYes()
{
	if (MyUserData::getMyData()->money() >= price)
		QVAPIHelper::callBuyCardLimit({this, &ExpandBusyouLayer::onExpanded}, {}, -1, nullptr);
	else
		FooterSceneHeader::noMoneyDialogGacha();
}

void ExpandBusyouLayer::onExpanded()
{
	// The limit is read after the reply and taken to include the new room, so the old one is found
	// by subtraction: 110 now gives "100 → 110".
	const int limit = CardData::getCardDataCountMax();
	DialogLayer::createOKMiddle("購入完了",
	                            format("武将枠を拡大しました。\n  武将所持数  %d → %d\n\n", limit - slots, limit),
	                            {this, &ExpandBusyouLayer::checkAgain})
	    ->show();
	updateLayer();
	if (WithFooterScene* const hub = WithFooterScene::getInstance()) {
		hub->updateMainLayerBaseView();
		hub->getHeader()->updateLayer();
	}
}

void ExpandBusyouLayer::checkAgain()
{
	// One purchase may not be enough room. The check starts anew after this layer has gone, and
	// can put up a fresh one.
	removeFromParent();
	if (WithFooterScene* const hub = WithFooterScene::getInstance())
		hub->startCardLimitCheck();
}
