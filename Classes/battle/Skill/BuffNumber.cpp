/*
 * Shows a buffed parameter's old value rolling over into the new one, beside its icon. init builds
 * both numbers, a roll for each digit and the icon, with the units at x = 0. step then takes the
 * frame from outside: the old number shows through frame 9, neither from 10 to 15, and the new one
 * from 16 on.
 */
#include "Classes/battle/Skill/BuffNumber.h"

#include "Classes/battle/BattleFiles.h"
#include "Classes/battle/Sprite/BattleEffect.h"
#include "Classes/battle/Unit/ZKUnitBase.h"

namespace {

using BuffType = UnitEffectRecord::BuffType;

// The member pointer lets init read whichever parameter the type names. A further row would also
// need its icon added in preload, which lists three by index.
struct Kind {
	BuffType type;
	Layered<int> UnitParameters::*value;
	const char* icon;
};
constexpr Kind kinds[] = {{BuffType::hp, &UnitParameters::maxHP, "buff_up_heiryoku.png"},
                          {BuffType::attack, &UnitParameters::attack, "buff_up_kougeki.png"},
                          {BuffType::defense, &UnitParameters::defense, "buff_up_bougyo.png"}};

constexpr const char *stripBefore = "num_buff_up.png", *stripAfter = "num_buff_up2.png";
constexpr Size cell{20, 28};
constexpr float digitStep = 18, iconWidth = 35;
constexpr int beforeGoes = 10, afterComes = 16, lastRollFrame = 24;

BattleArmature* getRoll()
{
	return BattleArmature::systemScene("buff_count_up");
}

} // namespace

Ref<BuffNumber> BuffNumber::create(BuffType type, const ZKUnitBase& unit, int change)
{
	return make<BuffNumber>(type, unit, change);
}

BuffNumber::BuffNumber() = default;
BuffNumber::~BuffNumber() = default;

void BuffNumber::preload()
{
	getRoll()->preload();
	for (const char* picture : {stripBefore, stripAfter, kinds[0].icon, kinds[1].icon, kinds[2].icon})
		textures::load(getBattlePicture(picture));
}

bool BuffNumber::init(BuffType type, const ZKUnitBase& unit, int change)
{
	const auto kind = std::ranges::find(kinds, type, &Kind::type);
	// A type without a row in the table is refused before anything is built.
	if (kind == std::end(kinds))
		return false;
	// The unit's value is taken as already changed, so the old one is found by subtraction: 1200
	// with a change of 200 began at 1000.
	const std::int64_t value = (unit.getParameters().*kind->value).get();
	// The signs are dropped because addDigits turns characters into cells, and a minus has none.
	const std::string before = std::to_string(std::abs(value - change)), after = std::to_string(std::abs(value));
	before_ = addDigits(before, stripBefore);
	after_ = addDigits(after, stripAfter);
	after_->setVisible(false);

	// The longer number decides, so going from 950 to 1050 gets four rolls.
	const auto digits = int(std::max(before.size(), after.size()));
	for (int i = 0; i < digits; ++i) {
		rolls_.push_back(BattleEffect::create(getRoll(), 0, lastRollFrame, "Animation1"));
		rolls_.back()->setPositionX(-digitStep * float(i));
		addChild(rolls_.back());
	}
	const Ref<Sprite> icon = createBattleSprite(kind->icon, {});
	// Sets the icon against the highest digit: with four digits, x = -54 - 27.5 = -81.5.
	icon->setPositionX(-digitStep * float(digits - 1) - (cell.width + iconWidth) / 2);
	addChild(icon);

	const int places = digits + 1;
	// Moves the whole to the right as it grows. The halving drops the remainder: four digits make
	// 5 places and x = 20 + 25 = 45.
	setPositionX(float((places / 2 - 1) * 20 + 5 * places));
	return true;
}

Ref<Node> BuffNumber::addDigits(const std::string& digits, const char* strip)
{
	const Ref<Node> number = Node::create();
	addChild(number);
	const Ref<Texture> texture = textures::load(getBattlePicture(strip));
	for (std::size_t i = 0; texture && i < digits.size(); ++i) {
		// The strip holds the digits from 0 in order, so a 7 starts at x = 140. Without a texture
		// the number stays an empty node.
		const Ref<Sprite> digit =
		    Sprite::create(texture, {cell.width * float(digits[i] - '0'), 0, cell.width, cell.height});
		digit->setPositionX(-digitStep * float(digits.size() - 1 - i));
		number->addChild(digit);
	}
	return number;
}

void BuffNumber::step(int frame, bool isRolling)
{
	before_->setVisible(frame < beforeGoes);
	after_->setVisible(frame >= afterComes);
	if (frame < 1 || !isRolling)
		return;
	// The rolls advance by one frame per call, whatever `frame` says, so step should be called
	// once for each frame.
	for (BattleEffect* roll : rolls_) {
		LOG_DEBUG("effeimg fcount %d, _one fcount %d", frame, roll->getAnimeFrameIndex());
		roll->frameUpdate();
		roll->viewUpdate();
	}
}
