/*
 * Measures how the points have changed and shows the change on four panels used in turn.
 * getChangedPoint compares the battle with baseline_ and renews it; createAddPointPanel fills the
 * next panel, slides it in and out, and has it emptied at the end. endAddPointEffect must set the
 * baseline before the first measurement, or changes count from zero.
 */
#include "Classes/battle/Shows/PointPanels.h"

#include "Classes/battle/BattleFiles.h"
#include "Classes/battle/Result/CastleResult.h"
#include "Classes/battle/Result/KassenResult.h"
#include "Classes/battle/Shows/DigitRow.h"
#include "Classes/battle/Unit/castleUnit.h"
#include "Classes/battle/fieldImage.h"
#include "Classes/battle/screenBattle.h"
#include "engine/scene/Action.h"
#include "util/FileResource.h"

namespace {

// A panel that is out rests at -480 + 484 = 4.
constexpr float hiddenX = -480, slide = 484;
constexpr float slideSeconds = 0.1f, staySeconds = 2;
constexpr int mostPoints = 999'999'999;

} // namespace

Ref<PointPanels> PointPanels::create()
{
	const Ref<PointPanels> panels = make<PointPanels>();
	panels->startAddPointEffect();
	return panels;
}

void PointPanels::startAddPointEffect()
{
	for (int index = 0; Ref<Node> & panel : panels_) {
		panel = Node::create();
		panel->setPosition(hiddenX, float(600 - 56 * index));
		// The index is also the tag by which finishAddPointPanel tells which panel is done. The
		// panels stand at y = 600, 544, 488 and 432.
		addChild(panel, 0, index++);
	}
}

// A guild war watches both sides' HP, other battles just the castle's; without a castle that is 0.
PointPanels::Hp PointPanels::measureHp()
{
	const screenBattle* const battle = screenBattle::sharedInstance();
	const fieldImage* const field = battle->getFieldImage();
	if (isGuildWar(battle->getBattleType()))
		return {field->getUnitsNowHP(), field->getEnemysNowHP()};
	return {0, field->getCastleUnit() ? field->getCastleUnit()->getHP() : 0};
}

int PointPanels::measurePoints()
{
	const BattleType type = screenBattle::sharedInstance()->getBattleType();
	if (isGuildWar(type))
		return KassenResult::getPoint_DamageBaseUpdate();
	return type == BattleType::castle ? CastleResult::getPoint_Damage() : 0;
}

int PointPanels::getChangedPoint()
{
	// The baseline stays untouched here, so points that changed without HP are reported together
	// with the next change of HP.
	if (measureHp() == baseline_.hp)
		return 0;
	// Kept aside because the next call overwrites it. 1200 before and 1500 now give 300.
	const int before = baseline_.points;
	endAddPointEffect();
	return toInt(double(baseline_.points) - before);
}

void PointPanels::createAddPointPanel(int face, int points)
{
	Node* const panel = panels_[std::size_t(next_)];
	next_ = (next_ + 1) % int(panels_.size());
	// The limit also keeps the sign within its table. Nine digits and two commas take 11 places
	// and the sign uses index 11; a tenth digit would push it to 13, past the end.
	changeAddPointPanel(panel, face, std::clamp(points, -mostPoints, mostPoints));
	panel->runAction(sequence(moveBy(slideSeconds, {slide, 0}), wait(staySeconds), moveBy(slideSeconds, {-slide, 0}),
	                          call({this, &PointPanels::finishAddPointPanel})));
}

void PointPanels::changeAddPointPanel(Node* panel, int face, int points)
{
	// A panel that is still out begins anew; the end of its old slide would empty it.
	panel->stopAllActions();
	panel->removeAllChildren();
	panel->setPositionX(hiddenX);
	panel->addChild(createPlacedSprite(FileResource::getFaceCircle(face), {25, 25}));
	panel->addChild(createAddPointPanelObject(points));
}

Ref<Node> PointPanels::createAddPointPanelObject(int points)
{
	constexpr int plusCell = 10, minusCell = 11;
	static const DigitRow::Strip strip = {.file = "battle_number_3p.png", .cell = {38, 46}, .commaCell = 12};
	static constexpr float places[] = {220, 200, 180, 165, 150, 130, 110, 95, 80, 50, 30, 15, 0};

	const Ref<DigitRow> number = DigitRow::create(strip, places);
	const std::size_t taken = number->setNumber(std::abs(points));
	const bool isOnCommaPlace = taken % 4 == 3;
	// The sign takes the place after the highest digit, moved by 5 if that would be a comma's. For
	// 300 it stands at 165 - 5 = 160, for 1,500 at 130.
	number->setSign(strip.getCell(points < 0 ? minusCell : plusCell), places[taken] - (isOnCommaPlace ? 5 : 0));
	// Commas don't count for the shift: 1,500 takes 5 places, 4 of them digits, so the row moves
	// to x = 80 - 130 = -50.
	const std::size_t digits = taken - taken / 4;
	number->setPosition(20 * float(digits) - 130, 23);
	return number;
}

void PointPanels::finishAddPointPanel(Node* panel)
{
	panel->removeAllChildren();
	resetIsUsePanel(panel->getTag());
}

void PointPanels::resetIsUsePanel(int index)
{
	// Once an earlier panel is free, filling starts again from the top: if panel 0 ends while 2 is
	// next, 0 becomes the next.
	if (index < next_)
		next_ = 0;
}
