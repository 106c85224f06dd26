// The armatures of the result screens: each lies in a file and a folder of its own name, and rests in "ready".
#pragma once

#include "Classes/kamostudioUtil/Shows.h"
#include "engine/armature/Armature.h"
#include "engine/armature/ArmatureData.h"
#include "util/FileResource.h"

/// Never null: a missing one is empty, and ends whatever it is told to play.
inline Ref<Armature> createResultArmature(const std::string& name, const char* movement = "ready")
{
	Ref<Armature> armature = shows::createPlain(name);
	armature->play(movement);
	return armature;
}
