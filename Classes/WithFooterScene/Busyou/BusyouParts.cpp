/*
 * Small helpers that the warlord screens share: they look up widgets by name to set text, look or
 * taps, wrap layouts in groups, and turn card lists into warnings or request arrays. They keep no
 * state of their own, so each call stands alone and none has to come before another.
 */
#include "Classes/WithFooterScene/Busyou/BusyouParts.h"

#include "Classes/WithFooterScene/Busyou/BusyouUtil.h"
#include "Classes/WithFooterScene/Common/PageSetup.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "engine/scene/Action.h"
#include "engine/scene/Stage.h"
#include "model/EngoDeck.h"
#include "sound/SoundManager.h"

namespace busyou {

void playSE(SoundID effect)
{
	SoundManager::sharedInstance()->playSE(effect);
}

void playBGM(SoundID music)
{
	SoundManager::sharedInstance()->playBGM(music);
}

Node* getPopupLayer()
{
	const WithFooterScene* const hub = WithFooterScene::getInstance();
	return hub ? hub->getPopupContainer() : Stage::get().getRunningScene();
}

Ref<Widget> loadLayout(std::string_view name)
{
	return UIWidgetUtil::widgetFromJsonFile(getLayoutFile(name));
}

Ref<LayoutGroup> createGroup(Ref<Widget> widget)
{
	// A null widget gives an empty group, never a null one, so the result of loadLayout can be
	// passed straight in.
	Ref<LayoutGroup> group = LayoutGroup::create();
	if (widget)
		group->addWidget(std::move(widget));
	return group;
}

// --- children of a layout --------------------------------------------------------------------------------------------

void setTap(WidgetTree tree, std::string_view child, Callback<Widget*> tap, std::optional<int> tag)
{
	PageSetup::setTap(tree, child, std::move(tap));
	// An absent tag differs from 0: 0 is written to the widget, while without a tag it keeps the
	// one it has.
	if (Widget* const widget = tag ? tree.find(child) : nullptr)
		widget->setTag(*tag);
}

void setTapOfAll(WidgetTree tree, std::string_view name, Callback<Widget*> tap)
{
	if (const Widget* const start = tree.getStart())
		for (Widget* const button : start->getAllByName(name))
			button->setTap(tap);
}

void setChosen(WidgetTree tree, std::string_view button, bool isChosen)
{
	// Not chosen means enabled, so this also wakes a button that was disabled for some other
	// reason.
	if (isChosen)
		UIWidgetUtil::selected(tree.find<Button>(button));
	else
		UIWidgetUtil::enable(tree.find<Button>(button));
}

void remove(WidgetTree tree, std::string_view child)
{
	if (Widget* const widget = tree.find(child))
		widget->removeFromParent();
}

void setNumber(WidgetTree tree, std::string_view child, int number)
{
	UIWidgetUtil::setLabelWithComma(tree, child, number, true);
}

void setParagraph(WidgetTree tree, std::string_view child, std::string_view text)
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
	// Keeps a second call from laying two pulses over each other. It also ends whatever other
	// action the node was running.
	node->stopAllActions();
	node->runAction(repeatForever(sequence(fadeTo(seconds, faint), fadeTo(seconds, 255))));
}

// --- cards and decks -------------------------------------------------------------------------------------------------

void showPlus(WidgetTree tree, int rank)
{
	// Ranks without a picture hide the widget, so a plus left by a card shown earlier disappears.
	const std::optional<std::string> plus = FileResource::getPlus(rank);
	UIWidgetUtil::setVisible(tree, "img_plus", plus.has_value());
	if (plus)
		UIWidgetUtil::setImage(tree, "img_plus", *plus);
}

void showDeckTotals(WidgetTree tree, const PowerTotals& power, int cost, int costMax)
{
	static constexpr Color tooMuch{230, 18, 18};
	setNumber(tree, "txt_total_atk1", power.total);
	int type = 0;
	// The order of the list is that of the blocks, from "img_heika_0" for infantry to
	// "img_heika_3" for special. All four name their label "txt_heika", so each search must start
	// in its own block.
	for (const int ofType : {power.infantry, power.cavalry, power.archers, power.special})
		setNumber(tree.find(format("img_heika_%d", type++)), "txt_heika", ofType);

	UIWidgetUtil::setLabel(tree, "txt_total_cost_in", cost);
	UIWidgetUtil::setLabel(tree, "txt_total_cost_all", format("/%d", costMax));
	// A cost equal to the limit is still allowed: 20 of 20 stays yellow, 21 of 20 turns both
	// labels red.
	for (const char* label : {"txt_total_cost_in", "txt_total_cost_all"})
		UIWidgetUtil::setLabelColor(tree, label, cost > costMax ? tooMuch : yellow);
}

Warnings getWarnings(const std::vector<int>& cardIndices, bool warlordsOnly)
{
	const EngoDeck rearGuard(-1);
	Warnings warnings;
	for (const int index : cardIndices) {
		const CardData card(index);
		// Leaves other card types out of the first two warnings only; the rear guard is checked
		// for every card. One hit is enough to set a warning for the whole list, and an empty list
		// gives none.
		const bool counts = !warlordsOnly || card.getCardType() == CardData::warlord;
		warnings.isRare |= counts && card.isWarningRarity();
		warnings.isEvolved |= counts && card.isWarningRank();
		warnings.isRearGuard |= rearGuard.isEngoCard(index);
	}
	return warnings;
}

Ref<Array> toArray(const std::vector<int>& numbers)
{
	// Order and duplicates are kept, and no numbers give an empty array, not null.
	Ref<Array> array = Array::create();
	for (const int number : numbers)
		array->append(Integer::create(number));
	return array;
}

} // namespace busyou
