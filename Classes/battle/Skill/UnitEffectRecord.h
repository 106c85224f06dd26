// What "UnitEffectData" says of one skill effect. Times are frames.
#pragma once

#include "util/Game.h"

class BattleEffect;

struct UnitEffectRecord {
	/// The effects of healers and of regeneration.
	static constexpr int healing = 2201, drain = 2301;
	/// The graphics that show a text, and for the second the value rolling up.
	static constexpr int debuffGraphic = 2001, buffGraphic = 2002;

	enum class Spot { onTarget = 0, wholeField = 1, inLane = 2, onLowestTarget = 3 };
	enum class BuffType { attack = 1, defense = 3, hp = 5 };

	UnitEffectRecord() = default;
	/// Of the running battle's table.
	explicit UnitEffectRecord(int id);

	/// Reads its armature and those of the effects that go with it.
	void preload() const;
	/// One piece of it, which plays once; null for an effect that the table lacks.
	Ref<BattleEffect> createPiece() const;
	/// The picture of the text that it shows, if any.
	std::optional<std::string> getTextPicture() const;

	bool exists = false;
	int graphic = 0, lastFrame = 0;
	/// Its pieces sound, shake and start one after the other.
	bool isStaggered = false;
	bool isOnePiece = false;

	/// A piece starts after the first, and up to the second later.
	int leastWait = 1, randomWait = 5;
	/// When the hits of its same-time effect begin.
	int damageFrame = 0;
	/// It shakes the screen for so long after each such pause.
	int quakeFrames = 0, quakePause = 0;

	Spot place = Spot::onTarget;
	Point shift, scatter{120, 30};

	int nextEffect = 0, sameTimeEffect = 0;
	BuffType buffType{};
	int buffValue = 0;
	/// The ellipse of a special skill.
	int rangeFront = 0, rangeSide = 0, rangeBack = 0;
};
