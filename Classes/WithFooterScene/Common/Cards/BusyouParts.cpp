/*
 * Builds the blocks that warlord screens share, from a widget tree and plain values. The functions
 * keep no state between calls; labels and pictures are found by name in the tree they are given.
 * Deck totals and costs arrive already computed, while the warnings are worked out here, from a
 * card built for each index.
 */
#include "Classes/WithFooterScene/Common/Cards/BusyouParts.h"

#include "Classes/WithFooterScene/Common/Cards/BusyouUtil.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "engine/scene/Action.h"
#include "engine/scene/Stage.h"
#include "model/EngoDeck.h"

namespace busyou {

Node* getPopupLayer()
{
	const WithFooterScene* const hub = WithFooterScene::getInstance();
	return hub ? hub->getPopupContainer() : Stage::get().getRunningScene();
}

void setMasterText(WidgetTree tree, std::string_view child, std::string_view text)
{
	if (auto* const label = tree.find<TextWidget>(child))
		label->setText(BusyouUtil::replaceKaiGyouString(text));
}

void startPulse(Node* node)
{
	static constexpr int faint = 76;
	static constexpr float seconds = 0.5f;
	if (!node)
		return;
	// Ends every action on the node, not just an earlier pulse, so that a second call doesn't
	// leave two endless fades running together.
	node->stopAllActions();
	node->runAction(repeatForever(sequence(fadeTo(seconds, faint), fadeTo(seconds, 255))));
}

void showDeckTotals(WidgetTree tree, const PowerTotals& power, int cost, int costMax)
{
	static constexpr Color tooMuch{230, 18, 18};
	UIWidgetUtil::setLabelWithComma(tree, "txt_total_atk1", power.total, true);
	int type = 0;
	// The order matters: infantry goes to img_heika_0, cavalry to 1, archers to 2, special to 3.
	for (const int ofType : {power.infantry, power.cavalry, power.archers, power.special})
		UIWidgetUtil::setLabelWithComma(tree.find(format("img_heika_%d", type++)), "txt_heika", ofType, true);

	UIWidgetUtil::setLabel(tree, "txt_total_cost_in", cost);
	UIWidgetUtil::setLabel(tree, "txt_total_cost_all", format("/%d", costMax));
	for (const char* label : {"txt_total_cost_in", "txt_total_cost_all"})
		UIWidgetUtil::setLabelColor(tree, label, cost > costMax ? tooMuch : yellow);
}

Warnings getWarnings(const std::vector<int>& cardIndices, bool warlordsOnly)
{
	const EngoDeck rearGuard(-1);
	Warnings warnings;
	for (const int index : cardIndices) {
		const CardData card(index);
		const bool counts = !warlordsOnly || card.getCardType() == CardData::warlord;
		warnings.isRare |= counts && card.isWarningRarity();
		warnings.isEvolved |= counts && card.isWarningRank();
		// Rear guard cards count whatever their type, even with `warlordsOnly`. The flags only
		// ever turn on, so one card is enough.
		warnings.isRearGuard |= rearGuard.isEngoCard(index);
	}
	return warnings;
}

Ref<Array> toArray(const std::vector<int>& numbers)
{
	Ref<Array> array = Array::create();
	for (const int number : numbers)
		array->append(Integer::create(number));
	return array;
}

} // namespace busyou
