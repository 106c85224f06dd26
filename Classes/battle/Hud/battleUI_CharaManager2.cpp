/*
 * Builds the strip, a panel for each unit and empty ones for the places left over, and passes the
 * updates on to them.
 */
#include "Classes/battle/Hud/battleUI_CharaManager2.h"

#include "Classes/battle/Hud/battleUI_CharaButton2.h"
#include "Classes/battle/Unit/ZKUnit.h"
#include "Classes/battle/fieldImage.h"
#include "Classes/battle/screenBattle.h"

battleUI_CharaManager2::battleUI_CharaManager2() = default;
battleUI_CharaManager2::~battleUI_CharaManager2() = default;

bool battleUI_CharaManager2::init()
{
	LOG_INFO("battleUI_CharaManager2::init()");
	const fieldImage::Units& units = screenBattle::sharedInstance()->getFieldImage()->getUnits();
	for (const ZKUnit* const unit : units)
		addPanel(unit, unit->getUnitNumber() - 1);

	// The helper sits in the last place, so the empty panels go before it: three units and a
	// helper leave places 3 and 4 empty, four units without one leave 4 and 5.
	const int helpers = std::ranges::any_of(units, &ZKUnit::getIsHelper) ? 1 : 0;
	for (int place = int(units.size()) - helpers; place < placeCount - helpers; ++place)
		addPanel(nullptr, place);
	return true;
}

void battleUI_CharaManager2::addPanel(const ZKUnit* unit, int place)
{
	const Ref<battleUI_CharaButton2> panel = make<battleUI_CharaButton2>();
	panel->initWithUnit(unit, *this);
	panel->setPosition(float(14 + 102 * place), 0);
	// Has to follow setPosition, since the ready frame takes its place from the panel's.
	panel->updateSkillUseEffectPosition();
	addChild(panel);
	panels_.push_back(panel);
}

void battleUI_CharaManager2::frameUpdate()
{
	for (battleUI_CharaButton2* const panel : panels_)
		panel->frameUpdate();
}

void battleUI_CharaManager2::viewUpdate()
{
	for (battleUI_CharaButton2* const panel : panels_)
		panel->viewUpdate();
}
