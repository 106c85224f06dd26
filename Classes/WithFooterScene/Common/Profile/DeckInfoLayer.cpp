/*
 * Shows a deck in five fixed slots of one layout. updateCardList stores the cards and sets names
 * and pictures, then lets updateValue write the numbers and show the current view; changeValue
 * only turns to another view and runs updateValue again. Touches look up the slot that was hit and
 * open the details of the card with the same index.
 */
#include "Classes/WithFooterScene/Common/Profile/DeckInfoLayer.h"

#include "Classes/WithFooterScene/Common/Cards/BusyouInfoLayer.h"
#include "Classes/kamostudioUtil/LayoutFile.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "Classes/layer/TouchOrder.h"
#include "engine/storage/Files.h"
#include "engine/ui/Layouts.h"
#include "net/KamoronExt.h"
#include "util/FileResource.h"

Ref<DeckInfoLayer> DeckInfoLayer::createWithCardDataArray(const Array* cards)
{
	Ref<DeckInfoLayer> deck = make<DeckInfoLayer>();
	deck->updateCardList(cards);
	return deck;
}

bool DeckInfoLayer::init()
{
	group_ = LayoutGroup::create();
	// Without the layout the group stays empty but still exists, so that getSlot can be asked; it
	// then finds no slot, and the callers skip it.
	if (const Ref<Widget> layout = layouts::load(getLayoutFile("5_4_2_user_info/deck_base_parts")))
		group_->addWidget(layout);
	addChild(group_, 0, groupTag);
	return true;
}

Widget* DeckInfoLayer::getSlot(int index) const
{
	// Indexes count from 0, the names in the layout from 1: index 0 is "img_card1".
	return group_->getByName(format("img_card%d", index + 1));
}

// --- filling ---------------------------------------------------------------------------------------------------------

void DeckInfoLayer::updateCardList(const Array* cards)
{
	// Must come first, because getCard reads from this array. The layer shares ownership of it, so
	// the cards outlive the caller's reference.
	cards_ = cards;
	for (int i = 0; i < cardCount; ++i) {
		Widget* const slot = getSlot(i);
		const CardData* const card = getCard(i);
		// A slot without a card is hidden, which also keeps touchBegan from opening details for
		// it.
		if (slot)
			slot->setVisible(card);
		if (!slot || !card)
			continue;
		UIWidgetUtil::setLabel(slot, "txt_busho_name", card->getName());
		UIWidgetUtil::setLabel(slot, "txt_busho_lebel", format("Lv. %d", card->getLvl()));
		if (const int picture = card->getGraID(); picture > 0) {
			// The number is padded to four digits: 12 looks for "0012.png". When that file doesn't
			// exist, the picture comes from FileResource instead.
			const std::string upright = downloadWritablePath() + format("/publicimg/c/vartical/%04d.png", picture);
			UIWidgetUtil::setImage(slot, slot->getName(),
			                       files::exists(upright) ? upright : FileResource::getCardRectangle(picture));
		}
	}
	updateValue();
}

void DeckInfoLayer::updateValue()
{
	for (int i = 0; i < cardCount; ++i) {
		const Widget* const slot = getSlot(i);
		const CardData* const card = getCard(i);
		if (!slot || !card)
			continue;
		// The slots' widgets have equal names.
		for (int view = 0; view < viewCount; ++view)
			UIWidgetUtil::setVisible(slot, format("img_parameter_%d", view + 1), view == view_);
		// All eight labels are written whichever view is showing, so changing the view needs no
		// other data. Attack appears twice, as 1 and as 6.
		UIWidgetUtil::setLabel(slot, "txt_parameter_1", card->getAtk());
		UIWidgetUtil::setLabel(slot, "txt_parameter_2", card->getDef());
		UIWidgetUtil::setLabel(slot, "txt_parameter_3", card->getHp());
		UIWidgetUtil::setLabel(slot, "txt_parameter_4", card->getLvl());
		UIWidgetUtil::setLabel(slot, "txt_parameter_5", card->getCost());
		UIWidgetUtil::setLabel(slot, "txt_parameter_6", card->getAtk());
		UIWidgetUtil::setLabel(slot, "txt_parameter_7", card->getAttackSpeedTypeName());
		UIWidgetUtil::setLabel(slot, "txt_parameter_8", card->getSeekRangeTypeName());
	}
}

void DeckInfoLayer::changeValue(int step)
{
	// Meant for single steps: from view 2, +1 gives 3 and wraps to 0; from 0, −1 wraps to 2. A
	// larger step beyond either end also lands on the first or last view, not on a remainder.
	view_ += step;
	if (view_ >= viewCount)
		view_ = 0;
	else if (view_ < 0)
		view_ = viewCount - 1;
	updateValue();
}

// --- details ---------------------------------------------------------------------------------------------------------

void DeckInfoLayer::onEnter()
{
	listenToTouches(touchOrder::popup, false);
	Layer::onEnter();
}

// The first visible slot under the touch wins. The answer is true only if it has opened details.
bool DeckInfoLayer::touchBegan(Touch& touch)
{
	static constexpr Point detailsPlace{0, -750};

	for (int i = 0; i < cardCount; ++i) {
		const Widget* const slot = getSlot(i);
		if (!slot || !slot->isVisible() || !slot->isHit(touch.getLocation()))
			continue;
		const Ref<BusyouInfoLayer> details = BusyouInfoLayer::create_back(getCard(i));
		details->setFavoriteButton(false);
		details->setCloseCallback({this, &DeckInfoLayer::closeDetails});
		details->setPosition(detailsPlace);
		// The tag must be the one that closeDetails removes by.
		addChild(details, 0, detailsTag);
		return true;
	}
	return false;
}
