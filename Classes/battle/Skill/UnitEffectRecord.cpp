/*
 * Copies one row of the battle's effect table into plain fields, and from these loads and makes
 * the armature pieces that a cover plays. A row that is missing or empty leaves exists false and
 * the other fields at their defaults, and preload and createPiece check that flag before they
 * touch a graphic. Both hold a FullColor while they load.
 */
#include "Classes/battle/Skill/UnitEffectRecord.h"

#include "Classes/battle/BattleFiles.h"
#include "Classes/battle/Models/battleDataController.h"
#include "Classes/battle/Skill/BuffNumber.h"
#include "Classes/battle/Sprite/BattleEffect.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "util/comController.h"

namespace {

/// For as long as it lives, pictures load in 32 bits: glows would show steps in the battle's usual 16.
struct FullColor {
	FullColor() { UIWidgetUtil::setDefaultPixelFormat(0, 2); }
	// Sets the fixed usual format and not the one found before, so two of these must not nest: the
	// end of the inner one would also end the outer one's effect.
	~FullColor() { UIWidgetUtil::setDefaultPixelFormat(6, 2); }
};

} // namespace

UnitEffectRecord::UnitEffectRecord(int id)
{
	const Dictionary* const record = battleDataController::sharedInstance()->getUnitEffectDataForNum(id);
	exists = record && !record->isEmpty();
	if (!exists)
		return;
	const auto read = [&](const char* key) { return comController::getDictParamInt(record, key); };
	const auto readReal = [&](const char* key) { return float(comController::getDictParamDouble(record, key)); };

	graphic = read("field_effect_graid");
	lastFrame = read("effect_frame_num");
	isStaggered = read("field_effect_count") != 0;
	isOnePiece = read("is_effect_one") != 0;
	// Without the advanced setting the waits and the scatter keep the header's defaults.
	if (read("is_advanced_setting") != 0) {
		leastWait = read("effect_wait_all");
		randomWait = read("effect_wait_one");
		scatter = {readReal("random_pos_x"), readReal("random_pos_y")};
	}
	damageFrame = read("damage_count");
	quakeFrames = read("keep_unique_frame");
	quakePause = read("wait_unique_frame");
	place = Spot(read("effect_position_id"));
	shift = {float(read("add_x")), float(read("add_y"))};
	nextEffect = read("nexteffect");
	sameTimeEffect = read("same_time_effect");
	buffType = BuffType(read("effect_buff_type"));
	buffValue = read("effect_impact_value");
	rangeFront = read("effect_range_f");
	rangeSide = read("effect_range_s");
	rangeBack = read("effect_range_b");
}

void UnitEffectRecord::preload() const
{
	const FullColor fullColor;
	// Goes one step along the links: the next effect's own next effect is not loaded here.
	for (const UnitEffectRecord& effect : {*this, UnitEffectRecord(nextEffect), UnitEffectRecord(sameTimeEffect)}) {
		if (!effect.exists)
			continue;
		BattleArmature::skillEffect(effect.graphic)->preload();
		if (const auto picture = effect.getTextPicture())
			textures::load(*picture);
		if (effect.graphic == buffGraphic)
			BuffNumber::preload();
	}
}

Ref<BattleEffect> UnitEffectRecord::createPiece() const
{
	if (!exists)
		return nullptr;
	const FullColor fullColor;
	return BattleEffect::create(BattleArmature::skillEffect(graphic), 0, lastFrame);
}

std::optional<std::string> UnitEffectRecord::getTextPicture() const
{
	if (int(buffType) == 0 || buffValue == 0 || (graphic != debuffGraphic && graphic != buffGraphic))
		return std::nullopt;
	// A buff with type 1 and value 20 reads last_1_1_20.png when staggered and last_1_1,20.png
	// when not.
	return downloadWritablePath() + format("/battle/last/last_%d_%d%c%d.png", graphic == buffGraphic ? 1 : 2,
	                                       int(buffType), isStaggered ? '_' : ',', buffValue);
}
