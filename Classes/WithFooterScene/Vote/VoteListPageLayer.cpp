/*
 * Lays out the candidates from the data pool as panels in a scrolling frame and tells taps from
 * long presses on them. Each panel carries its card number, which the press handlers read back to
 * open the vote dialog or the details. Touches are only passed on to LongPressHelper, and it
 * answers through shortPressedLP or longPressedLP. After a vote started by a tap, the list is
 * rebuilt from the pool.
 */
#include "Classes/WithFooterScene/Vote/VoteListPageLayer.h"

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/WithFooterScene/Vote/VoteBusyouDetailLayer.h"
#include "Classes/WithFooterScene/Vote/VoteConfirmDialogLayer.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/kamostudioUtil/UiText.h"
#include "Classes/layer/TouchOrder.h"
#include "engine/ui/ScrollView.h"
#include "model/CardDataZukan.h"
#include "net/QVDataPool.h"
#include "util/FileResource.h"
#include "util/comController.h"

using Self = VoteListPageLayer;

void Self::onEnterTransitionDidFinish()
{
	ContestPage::onEnterTransitionDidFinish();
	loadLayout("13_13_1_vote_page");
	addList();
	// Drives update(), through which the long press helper gets its time.
	scheduleUpdate();
	listenToTouches(touchOrder::popup, false);
	setHeader(HeaderPanel::voteList, FooterPageID::home);
}

void Self::reloadList()
{
	clearListAll();
	addList();
}

void Self::clearListAll()
{
	// The exchange empties panels_ before the first panel is removed; the old list lives until the
	// loop ends.
	for (const Ref<Widget>& old : std::exchange(panels_, {}))
		old->removeFromParent();
}

void Self::addList()
{
	static constexpr int columns = 3;
	static constexpr Size cell{190, 200};
	Widget* const frame = find("img_flame1");
	const Point first = ui::getPlace(find("img_dummy1"));
	// Loaded once and cloned for each candidate.
	const Ref<Widget> model = ui::loadPanel("13_13_1_vote_page/13_13_1_vote_pnl", "img_vote_pnl");
	const Array* const candidates = dataPool().getArray("event_election_list");
	float bottom = first.y;
	for (int i = 0; candidates && i < candidates->size(); ++i) {
		const Dictionary* const candidate = candidates->get<Dictionary>(i);
		// The place follows from the index in the reply, so a skipped entry leaves its cell empty.
		// Index 4 gives row 1, column 1: 190 to the right of the first place and 200 below it.
		const int cardID = comController::getDictParamInt(candidate, "card_id"), row = i / columns;
		if (cardID <= 0)
			continue;
		const CardDataZukan card(cardID);
		const Ref<Widget> panel = model->clone();
		panel->setUserInt(cardID);
		ui::setLine(panel, "txt_name", card.getName());
		UIWidgetUtil::setImage(panel, "img_card_thumb", FileResource::getFace(card.getFaceGraID()));
		UIWidgetUtil::setLabelWithComma(panel, "txt_num1", comController::getDictParamInt(candidate, "vote_num"), true);
		ui::add(frame, panel, first + Point{cell.width * float(i % columns), -cell.height * float(row)});
		panels_.push_back(panel);
		// Half a cell below the last panel placed. With the first place at y -100, a last panel in
		// row 1 lies at -300 and bottom becomes -400, so the scroll height is footerRoom + 400.
		bottom = panel->getPositionY() - cell.height / 2;
	}
	if (frame)
		ui::setScrollHeight(frame->getScrollView(), frame, footerRoom - bottom);
}

// --- presses ---------------------------------------------------------------------------------------------------------

bool Self::touchBegan(Touch& touch)
{
	static constexpr float aboveFooter = 98, belowHeader = 900;
	const Point at = touch.getLocation();
	// The page hears touches before what lies over it does.
	if (at.y <= aboveFooter || at.y >= belowHeader || WithFooterScene::isWaiting() ||
	    UIWidgetUtil::isShowedKamoStudioBasePopup())
		return false;
	// The hit test uses the panel's btn_busho, but the rectangle given to the helper is that of
	// the whole panel.
	for (const Ref<Widget>& panel : panels_)
		if (const Widget* const area = panel->getByName("btn_busho"); area && area->isHit(at)) {
			const Rect rect = UIWidgetUtil::getBoundingBox(panel, true);
			LOG_INFO("card=%d", panel->getUserInt());
			setPressDataLP(at, rect, panel);
			return true;
		}
	return false;
}

void Self::touchMoved(Touch& touch)
{
	touchMovedLP(touch.getLocation());
}

void Self::touchEnded(Touch& touch)
{
	touchEndedLP(touch.getLocation());
}

void Self::shortPressedLP(Object* panel)
{
	ui::playTap();
	const Ref<VoteConfirmDialogLayer> dialog = VoteConfirmDialogLayer::create(as<Widget>(panel)->getUserInt());
	dialog->onVoted = {this, &Self::reloadList};
	dialog->show();
}

void Self::longPressedLP(Object* panel)
{
	ui::playTap();
	// Kept because the popup's answers receive only the popup, not the card.
	cardID_ = as<Widget>(panel)->getUserInt();
	getWithFooterScene()->getPopupContainer()->addChild(
	    VoteBusyouDetailLayer::create(cardID_, {this, &Self::onDetailBack}, {this, &Self::onDetailVote}));
}

void Self::onDetailBack(Node* popup)
{
	ui::playTap();
	popup->removeFromParent();
}

void Self::onDetailVote(Node* popup)
{
	// Plays the tap and removes the details, so that the vote dialog doesn't open on top of them.
	onDetailBack(popup);
	VoteConfirmDialogLayer::create(cardID_)->show();
}
