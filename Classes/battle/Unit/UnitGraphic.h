// How a kind of soldier fights, from its record in "GraphicData_battleUnit".
#pragma once

#include "util/Game.h"

struct UnitGraphic {
	enum class Role { fighter = 0, healer = 1 };

	UnitGraphic() = default;
	explicit UnitGraphic(const Dictionary* record);

	/// Whether something flies to the target.
	bool throws() const { return objectSpeed != 0; }

	Role role = Role::fighter;
	/// Whom a healer heals: a code of FormationCells.h.
	int healPattern = 0;
	/// Of a healer's attack value: what others get, and what he gives himself when there is nobody else.
	float healFactor = 1, selfHealFactor = 1;
	/// 1 to 3 choose one of the target's damage rates.
	int damageType = 0;

	/// The frames of an attack motion on which the object leaves, and on which the blow lands.
	int launchFrame = 0, hitFrame = 0;

	int attackEffect = 0;
	/// Frames for each direction, and before it shows.
	int swingFrames = 0, swingWait = 0;
	/// Points a frame; frames for each direction; how many of them loop in flight.
	int objectSpeed = 0, objectStripFrames = 0, objectLoopFrames = 0;
	int hitEffect = 0, hitEffectFrames = 0;

	/// The ellipse of an area attack.
	int areaSide = 0, areaFront = 0, areaBack = 0;
};
