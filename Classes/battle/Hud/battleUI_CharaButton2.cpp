/*
 * Draws one unit's panel and follows the unit's state. initWithUnit builds the parts once; after
 * that viewUpdate decides what is visible, and frameUpdate moves the ready frame's opacity while
 * it shows. The boon badge runs by itself on actions, as startExtra1 and startExtra2 call each
 * other. An empty panel has just its background, and the updates leave it alone.
 */
#include "Classes/battle/Hud/battleUI_CharaButton2.h"

#include "Classes/battle/BattleFiles.h"
#include "Classes/battle/Shows/DigitRow.h"
#include "Classes/battle/Unit/ZKUnit.h"
#include "Classes/battle/screenBattle.h"
#include "engine/scene/Action.h"
#include "engine/scene/Label.h"
#include "util/FileResource.h"

namespace {

constexpr Point corner{0, 0};
constexpr int faceZ = 1, frameZ = 2, shadeZ = 3, badgeZ = 4;
constexpr int legendRarity = 5;

void showInTurn(Node& shown, Node& hidden, Callback<Node*> next)
{
	shown.setVisible(true);
	hidden.setVisible(false);
	// The next turn starts when this one has faded out, so a face takes 1.66 seconds and the two
	// never overlap.
	shown.runAction(sequence(fadeIn(0.33f), wait(1), fadeOut(0.33f), call(std::move(next))));
}

} // namespace

void battleUI_CharaButton2::initWithUnit(const ZKUnit* unit, Node& strip)
{
	addChild(createBattleSprite("chara_bg.png", {}, corner));
	unit_ = unit;
	if (!unit)
		return;

	if (unit->getFaceGraID() > 0)
		addChild(createPlacedSprite(FileResource::getFace(unit->getFaceGraID()), {8, 28}, corner), faceZ);
	attributeFrame_ = createPlacedSprite(getAttributeFrame(unit->getAtrr()), {4, 24}, corner);
	addChild(attributeFrame_, frameZ);
	addChild(createPlacedSprite(FileResource::getAttributeIconS(unit->getAtrr()), {4, 90}, corner), frameZ);

	shade_ = ColorLayer::create({0, 0, 0}, 128, {94, 94});
	shade_->setPosition(4, 24);
	shade_->setVisible(false);
	addChild(shade_, shadeZ);

	// As a child of the strip it doesn't move with the panel, and so has to be placed by
	// updateSkillUseEffectPosition.
	readyFrame_ = createBattleSprite("img_waku_bule.png", {}, corner);
	readyFrame_->setVisible(false);
	strip.addChild(readyFrame_, frameZ);

	// A long name is set narrower, clear of its neighbours'.
	constexpr float nameWidth = 90;
	const Ref<Label> name = Label::create(unit->getName(), {.size = 20});
	// A name 120 wide is scaled to 0.75; one of 60 keeps its scale of 1, since the divisor is
	// never below 90.
	name->setScaleX(nameWidth / std::max(nameWidth, name->getContentSize().width));
	name->setPosition(51, 13);
	addChild(name, shadeZ);

	if (screenBattle::sharedInstance()->isBoonActive(unit->getBoon().type))
		createBadge();
}

void battleUI_CharaButton2::createBadge()
{
	static constexpr const char* kinds[] = {"boon", "chiun", "tenun", "saiun"};
	const ZKUnit::Boon& boon = unit_->getBoon();
	// The type must be 1 to 4 here. Type 2, new and of rarity 5, gives "ico_chiun_font_newLE.png".
	const char* const kind = kinds[boon.type - 1];
	const char* const era = boon.isNew ? "new" : "old";
	const auto addFace = [&](const char* face) {
		const std::string file =
		    format("ico_%s_%s_%s%s.png", kind, face, era, boon.rarity == legendRarity ? "LE" : "SSR");
		const Ref<Sprite> picture = createBattleSprite(file, {8, 26}, corner);
		// Lets the digits, which are children of the percent picture, fade along with it. Both
		// faces start transparent for the first fade-in.
		picture->setCascadeOpacity(true);
		picture->setOpacity(0);
		addChild(picture, badgeZ);
		return picture;
	};
	boonName_ = addFace("font");
	boonPercent_ = addFace("percent");

	const Ref<DigitRow> digits =
	    DigitRow::create({format("battle_number_%s_%s.png", kind, era), {18, 22}}, {51, 34, 17, 0});
	digits->setNumber(boon.percent);
	digits->setPositionY(18);
	boonPercent_->addChild(digits);
	startExtra1();
}

void battleUI_CharaButton2::startExtra1()
{
	showInTurn(*boonName_, *boonPercent_, {this, &battleUI_CharaButton2::startExtra2});
}

void battleUI_CharaButton2::startExtra2()
{
	showInTurn(*boonPercent_, *boonName_, {this, &battleUI_CharaButton2::startExtra1});
}

void battleUI_CharaButton2::updateSkillUseEffectPosition()
{
	if (readyFrame_)
		readyFrame_->setPosition(getPosition() + Point{-16, 1});
}

void battleUI_CharaButton2::frameUpdate()
{
	if (!unit_ || !readyFrame_->isVisible())
		return;
	// Reckoned as an int, so that it can pass either limit and be caught. From 200 it sinks by 4 a
	// frame; at -4 it is set to 10 and rises by 8, reaching 200 again after 24 frames.
	int opacity = readyFrame_->getOpacity() + pulse_;
	if (opacity < 0) {
		opacity = 10;
		pulse_ = 8;
	} else if (opacity > 200) {
		opacity = 200;
		pulse_ = -4;
	}
	readyFrame_->setOpacity(opacity);
}

void battleUI_CharaButton2::viewUpdate()
{
	if (!unit_)
		return;
	readyFrame_->setVisible(screenBattle::sharedInstance()->canUseSkill(unit_));
	// Nothing here takes the shade away again: a fallen unit's panel stays dark.
	if (unit_->isDie()) {
		shade_->setVisible(true);
		attributeFrame_->setVisible(false);
	}
}
