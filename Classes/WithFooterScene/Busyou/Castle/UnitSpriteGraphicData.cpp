/*
 * Reads a JSON table of soldiers' records and works out which frames of a sheet belong to an
 * action in a given direction.
 */
#include "Classes/WithFooterScene/Busyou/Castle/UnitSpriteGraphicData.h"

#include "engine/storage/Files.h"
#include "model/GQJson.h"

void UnitSpriteGraphicData::loadGraphicData(const std::string& path)
{
	table_ = as<Dictionary>(GQJson::JSONObjectWithString(files::read(path).value_or("")));
}

std::optional<UnitSpriteGraphicData::Frames> UnitSpriteGraphicData::getFrame(int unit, int action, int direction) const
{
	static constexpr int lastOfBlock = 3; // the action with which a direction's frames end
	const auto* const record = table_ ? table_->get<Dictionary>(std::to_string(unit)) : nullptr;
	const auto* const starts = record ? record->get<Array>("animation_frame_start") : nullptr;
	const auto* const counts = record ? record->get<Array>("animation_frame_count") : nullptr;
	if (!starts || !counts || action < 0 || action >= std::min(starts->size(), counts->size()))
		return std::nullopt;
	// The record describes direction 0, and each further direction lies one block later, less one
	// frame. If action 3 starts at 30 with 11 frames, the block is 41, so an action starting at 10
	// begins at 10 + 82 - 2 = 90 in direction 2.
	const double step = direction >= 1 ? doubleOf(starts->get(lastOfBlock)) + doubleOf(counts->get(lastOfBlock)) : 0;
	return Frames{toInt(doubleOf(starts->get(action)) + direction * step - direction), intOf(counts->get(action))};
}
