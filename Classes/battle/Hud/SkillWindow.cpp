/*
 * Fills one layout from two sources: updateInfoOugi shows a unit with its special skill,
 * showPassive a passive skill with its owner. Both go through showWarlord for the portrait and
 * showSkill for the texts, so each overwrites what the other has left. The widgets are looked up
 * by name at every call. Whether the fire button is lit is the battle's decision, asked anew in
 * updateInfoOugiButton.
 */
#include "Classes/battle/Hud/SkillWindow.h"

#include "Classes/battle/BattleFiles.h"
#include "Classes/battle/Skill/PassiveUnitOne.h"
#include "Classes/battle/Skill/SpecialSkillOne.h"
#include "Classes/battle/Unit/ZKUnitBase.h"
#include "Classes/battle/screenBattle.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/TouchOrder.h"
#include "model/CardData.h"
#include "util/FileResource.h"
#include "util/comController.h"

namespace {

constexpr const char* fireButton = "btn_714_ohgi";
constexpr const char* skipButton = "btn_714_skill";

/// With the skill's figures at this level in the places of "<param1>" to "<param3>".
std::string fillIn(std::string description, std::string (*getFigure)(int, int, int), int skill, int level)
{
	// For number 2 the text "<param2>" gives way to the skill's second figure. The getter is
	// passed in because active and passive skills have separate ones with the same signature.
	for (int number = 1; number <= 3; ++number)
		description = replaceAll(description, format("<param%d>", number), getFigure(skill, number, level));
	return comController::replaceKaiGyouString(description);
}

void setEnabled(Widget* widget, bool enabled)
{
	if (widget)
		widget->setEnabled(enabled);
}

} // namespace

Ref<SkillWindow> SkillWindow::create(Callback<Widget*> onFire, Callback<Widget*> onSkip)
{
	const Ref<SkillWindow> window = make<SkillWindow>();
	// If the layout can't be loaded, the window stays empty; that is why the lookups by name in
	// this class check for null.
	if (const Ref<Widget> root = ui::tryLoad(layout)) {
		root->setSize(640, 114);
		window->addWidget(root);
	}
	window->setAnchorPoint(0.5f, 0);
	window->setContentSize(640, 0);
	UIWidgetUtil::setButtonSelector(window, fireButton, onFire);
	UIWidgetUtil::setButtonSelector(window, skipButton, onSkip);
	// There is nothing to skip until showPassive enables it.
	setEnabled(window->getByName(skipButton), false);
	return window;
}

void SkillWindow::updateInfoOugi(const ZKUnitBase* unit)
{
	if (unit)
		showWarlord(*unit);
	// This must give null for a null unit, because the unit is dereferenced once a skill has been
	// found.
	const SpecialSkillOne* const skill = screenBattle::sharedInstance()->getActiveSkillOne(unit);
	if (!skill) {
		showSkill("なし", "Lv.——", "なし");
		UIWidgetUtil::setVisible(this, "txt_714_points", false);
		UIWidgetUtil::setVisible(this, fireButton, false);
		return;
	}
	const int level = unit->getActiveLevel();
	showSkill(skill->getName(), format("Lv.%d", level),
	          fillIn(skill->getDescription(), CardData::getActiveSkillDispParam, skill->getID(), level));
	UIWidgetUtil::setLabel(this, "txt_714_points", format("消費：%d", skill->getUseGauge()));
	updateInfoOugiButton(*unit);
}

void SkillWindow::updateInfoOugiButton(const ZKUnitBase& unit)
{
	Button* const button = getByName<Button>(fireButton);
	if (!button)
		return;
	const screenBattle* const battle = screenBattle::sharedInstance();
	// Also lights the button again after showPassive has disabled it.
	UIWidgetUtil::enable(button, battle->canUseSkill(&unit));

	const SpecialSkillOne* const skill = battle->getActiveSkillOne(&unit);
	// The first reason that holds wins: no skill or one that can't be played any more, then a kind
	// of battle that doesn't allow it, then whatever else holds it back. The picture is set even
	// for a lit button, but shows only while it is disabled.
	const char* const reason = !skill || !skill->isPlaySkill()     ? "714_btn_ohgi_used.png"
	                           : !skill->isPlaySkillToBattleType() ? "714_btn_ohgi_ng.png"
	                                                               : "714_btn_ohgi_no.png";
	button->setDisabledPicture(reason, PictureFrom::frame);
}

void SkillWindow::setTouchOugiButton(bool touchable)
{
	if (Widget* const button = getByName(fireButton))
		button->setTouchable(touchable);
	// Button and window are switched together; when off, the window also drops behind all others
	// in the order of touches.
	setTouchPriority(touchable ? touchOrder::page : touchOrder::behindAll);
	setTouchEnabled(touchable);
}

void SkillWindow::showPassive(const PassiveUnitOne& passive)
{
	setEnabled(getByName(fireButton), false);
	setEnabled(getByName(skipButton), true);

	// Kinds count from 0 and icons from 1, so kind 0 takes icon 1. A negative kind has no icon,
	// and the widget is hidden rather than left with the last skill's picture.
	const int kind = passive.getPassiveType();
	UIWidgetUtil::setVisible(this, "714_img_icon_skill", kind >= 0);
	if (kind >= 0)
		UIWidgetUtil::setImage(this, "714_img_icon_skill", FileResource::getPassiveIcon(kind + 1));
	showSkill(passive.getName(), " ",
	          fillIn(passive.getDescription2(), CardData::getPassiveSkillDispParam, passive.getPassiveDataID(),
	                 passive.getPassiveLv()));
	// Without an owner the portrait and name stay as they were. The points are the gauge cost of a
	// special skill, which a passive doesn't have.
	if (const ZKUnitBase* const owner = passive.getOwner()) {
		showWarlord(*owner);
		UIWidgetUtil::setVisible(this, "txt_714_points", false);
	}
}

void SkillWindow::showWarlord(const ZKUnitBase& unit)
{
	// Without a face the picture shown before stays.
	if (unit.getFaceGraID() > 0)
		UIWidgetUtil::setImage(this, "img_card_dummy", FileResource::getFace(unit.getFaceGraID()));
	UIWidgetUtil::setImage(this, "icon_heika", FileResource::getAttributeIconS(unit.getAtrr()));
	UIWidgetUtil::setImage(this, "img_card_frame", getAttributeFrame(unit.getAtrr()));
	UIWidgetUtil::setLabel(this, "txt_714_busho", unit.getName());
}

void SkillWindow::showSkill(const std::string& name, const std::string& level, const std::string& caption)
{
	UIWidgetUtil::setLabel(this, "txt_714_name_ohgi_skill", name);
	UIWidgetUtil::setLabel(this, "txt_714_lv", level);
	// It keeps the layout's width, so that a long line wraps before the button.
	UIWidgetUtil::setText(getByName<TextWidget>("txt_714_caption_ougi"), caption);
}
