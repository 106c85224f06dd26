/*
 * Works the card list and the formation by touch. To tap a card, its tile is first sought page by
 * page and brought to a height a finger can reach. The helper comes in by a drag between two
 * cells.
 */
#include "tour/WarlordSteps.h"

#include "Classes/WithFooterScene/Busyou/Formation/FormationLayerBase.h"
#include "Classes/WithFooterScene/Busyou/Select/BusyouSelectUIWidget.h"
#include "tour/Walk.h"

void warlords::open(Walk& walk, std::string_view button, int page)
{
	walk.tap("btn_busho");
	walk.seePage(FooterPageID::warlordTop);
	walk.tap(button);
	walk.seePage(page);
}

void warlords::waitForList(Walk& walk)
{
	walk.until([&list = walk.see<BusyouSelectUIWidget>()] { return list.isReady(); }, "the page of cards");
}

Point warlords::findTile(Walk& walk, int cardIndex)
{
	static constexpr float lowest = 300, highest = 690;
	const BusyouSelectUIWidget& list = walk.see<BusyouSelectUIWidget>();
	ScrollView* const view = list.getByName<ScrollView>("Scroll_layer");
	for (int page = 0;; ++page) {
		waitForList(walk);
		for (const Ref<Node>& child : view->getChildren()) {
			const auto* const tile = as<CardWidget>(child);
			if (!tile || tile->getCardID() != cardIndex)
				continue;
			// A tile at y 250 moves the inner node up by 50 and lands on 300; one between 300 and
			// 690 stays.
			const float y = tile->toWorld({}).y;
			view->getInner()->setPositionY(view->getInner()->getPositionY() + std::clamp(y, lowest, highest) - y);
			return tile->toWorld({});
		}
		walk.tap(format("btn_page_%d", page));
	}
}

void warlords::tapTile(Walk& walk, int cardIndex)
{
	walk.tap(findTile(walk, cardIndex));
}

Point warlords::getCell(Walk& walk, int cell)
{
	return walk.see(format("unit_%d", cell)).toWorld({104, -104});
}

void warlords::placeHelper(Walk& walk)
{
	const Formation& formation = walk.see<FormationLayerBase>().getFormation();
	walk.settle();
	int cell = 0;
	// At least one cell has to be free, as the count has no other end.
	while (formation.getUnitIn(cell))
		++cell;
	walk.drag(getCell(walk, FormationAreaIndex::helperCell), getCell(walk, cell));
	walk.see("btn_battlestart");
}
