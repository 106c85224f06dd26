// Where the battle's pictures lie in the download folder.
#pragma once

#include "engine/scene/Sprite.h"
#include "net/KamoronExt.h"
#include "util/Game.h"

/// The font that the battle's labels name.
inline constexpr const char* battleFont = "微软雅黑";

/// The full path of one of the battle's own pictures, "battle_ticker.png".
inline std::string getBattlePicture(std::string_view name)
{
	return downloadWritablePath() + "/battle/ui/" + std::string(name);
}

/// A sprite of a file, placed; an empty one when the file is missing, so that a battle goes on without it.
inline Ref<Sprite> createPlacedSprite(std::string_view file, Point place, Point anchor = {0.5f, 0.5f})
{
	Ref<Sprite> sprite = Sprite::create(file);
	if (!sprite)
		sprite = Sprite::create();
	sprite->setAnchorPoint(anchor);
	sprite->setPosition(place);
	return sprite;
}

inline Ref<Sprite> createBattleSprite(std::string_view name, Point place, Point anchor = {0.5f, 0.5f})
{
	return createPlacedSprite(getBattlePicture(name), place, anchor);
}

/// The frame around a face, in the colour of its attribute.
inline std::string getAttributeFrame(int attribute)
{
	static constexpr const char* colors[] = {"gray", "red", "yellow", "green", "violet"};
	return getBattlePicture(format("img_waku_%s.png", colors[attribute >= 1 && attribute <= 4 ? attribute : 0]));
}
