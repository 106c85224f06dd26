/*
 * Shows one unit's row in the pause menu: face, name, level and the state of its passive skills.
 * setParam() hangs the cloned view under this node, and setView() then fills its widgets by name.
 * A press on the name opens the card's details on the controller, under a tag that also serves to
 * close them.
 */
#include "Classes/battle/Hud/battleUI_ScoreDialogParts.h"

#include "Classes/WithFooterScene/Common/Cards/BusyouInfoLayer.h"
#include "Classes/battle/Skill/PassiveUnitOne.h"
#include "Classes/battle/Unit/ZKUnit.h"
#include "Classes/battle/screenBattle.h"
#include "Classes/kamostudioUtil/KiraIcon.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "net/KamoronExt.h"
#include "util/FileResource.h"
#include "util/comController.h"

namespace {

constexpr int detailZ = 9'999'999;

std::string getStateIcon(const PassiveUnitOne* passive)
{
	using enum PassiveUnitOne::State;
	// An empty slot counts as unfired, so it gets the "before" icon, as does any state other than
	// the two named below.
	const auto state = passive ? passive->getState() : unfired;
	const char* const word = state == changedValues ? "on" : state == healedOrDamaged ? "after" : "before";
	return downloadWritablePath() + format("/publicimg/icon/icon_skill_%s.png", word);
}

} // namespace

void battleUI_ScoreDialogParts::setParam(Ref<Widget> view, const ZKUnit& unit)
{
	// setView() needs both steps: it reads card_ and looks for its widgets below this node. The
	// card is also kept for the details, which open later.
	card_ = unit.getUnitDic();
	addChild(std::move(view));
	setView(unit);
}

void battleUI_ScoreDialogParts::setView(const ZKUnit& unit)
{
	// A face id of 0 leaves the layout's own picture and adds no effect over it.
	if (unit.getFaceGraID() != 0) {
		UIWidgetUtil::setImage(this, "img_card_thumb", FileResource::getFace(unit.getFaceGraID()));
		KiraIcon::addKiraIcon(comController::getDictParamInt(card_, "kira_card"), KiraIcon::forFaces, this,
		                      "img_card_thumb");
	}
	UIWidgetUtil::setLabel(this, "txt_card1", unit.getName());
	UIWidgetUtil::setLabelLinkButton(this, "txt_card1", {this, &battleUI_ScoreDialogParts::createBusyouDetail}, 0);
	UIWidgetUtil::setLabel(this, "txt_card2", format("Lv.%d", unit.getNowLevel()));

	const std::vector<PassiveUnitOne*> passives = screenBattle::sharedInstance()->getPassiveSkillOne(&unit);
	for (int slot = 0; slot < ZKUnit::passiveSlots; ++slot) {
		// The list may be shorter than the number of slots; a slot without a skill is written as
		// "なし" with a blank level. The same index is used for the unit's passive level, so both
		// must be in the same order. Slot 0 fills txt_skill1, txt_lv1 and img_icon1.
		const PassiveUnitOne* const passive = slot < std::ssize(passives) ? passives[std::size_t(slot)] : nullptr;
		const std::string number = std::to_string(slot + 1);
		UIWidgetUtil::setLabel(this, "txt_skill" + number, passive ? passive->getName() : "なし");
		UIWidgetUtil::setLabel(this, "txt_lv" + number, passive ? format("Lv.%d", unit.getPassiveLevel(slot)) : " ");
		UIWidgetUtil::setImage(this, "img_icon" + number, getStateIcon(passive));
	}
}

void battleUI_ScoreDialogParts::createBusyouDetail()
{
	screenBattle* const battle = screenBattle::sharedInstance();
	// One set of details at a time, whichever row asks.
	if (battle->getChildByTag(screenBattle::unitDetailTag))
		return;
	if (const Ref<BusyouInfoLayer> detail =
	        BusyouInfoLayer::create_back_battle(card_, {this, &battleUI_ScoreDialogParts::closeBusyouDetail})) {
		detail->setFavoriteButton(false);
		battle->addChild(detail, detailZ, screenBattle::unitDetailTag);
	}
}

void battleUI_ScoreDialogParts::closeBusyouDetail()
{
	screenBattle::sharedInstance()->removeChildByTag(screenBattle::unitDetailTag);
}
