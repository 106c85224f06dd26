/*
 * Finds the armatures of units, swings, weapons, hits and skills by names built from their
 * numbers, and plays what their frames carry. The getters hand a folder and a name to the battle's
 * data controller, and whether the file is there is settled in the constructor. An armature reads
 * its frame events at the first call of playFrameEvents() and keeps them for the later ones. The
 * text of an event decides its way: with ".akb" in it, it goes to the sound manager, otherwise it
 * is tried as a quake command.
 */
#include "Classes/battle/Sprite/BattleArmature.h"

#include "Classes/battle/Models/battleDataController.h"
#include "Classes/battle/Unit/ZKUnitBase.h"
#include "Classes/battle/screenBattle.h"
#include "Classes/kamostudioUtil/loadingCount.h"
#include "engine/armature/ArmatureData.h"
#include "engine/storage/Files.h"
#include "sound/SoundManager.h"

namespace {

constexpr std::string_view attackFolder = "ViewerData/attackEffect/";

constexpr std::pair<std::string_view, int> quakes[] = {
    {"SHAKE1_ON", 10}, {"SHAKE2_ON", 20}, {"SHAKE3_ON", 35}, {"SHAKE4_ON", 50}};
constexpr int untilStopped = -1;

/// The effects after this one belong to skills, and are never dropped for coming too soon after another.
constexpr SoundID lastPlainEffect = 81;

BattleArmature* find(std::string_view folder, const std::string& name)
{
	return battleDataController::sharedInstance()->getArmature(folder, name);
}

void playSound(const std::string& file, bool isCover)
{
	SoundManager* const sounds = SoundManager::sharedInstance();
	// The S is looked for first and anywhere in the name, so a file with both an S and a J is
	// played as an effect. One with neither letter stays silent, and so does a J file without an S
	// when no cover plays it.
	if (file.find('S') != std::string::npos) {
		const SoundID effect = sounds->getIndexSE(file);
		if (isCover && effect > lastPlainEffect)
			sounds->playSEIgnorePlayableCount(effect);
		else
			sounds->playSE(effect);
	} else if (isCover && file.find('J') != std::string::npos) {
		sounds->playJINGLEforSE(sounds->getIndexJINGLE(file));
	}
}

void shake(const std::string& command)
{
	// The text has to match exactly; one that is neither this nor a name in the table does
	// nothing.
	if (command == "SHAKE_OFF")
		screenBattle::sharedInstance()->quakeStop();
	for (const auto& [name, strength] : quakes)
		if (command == name)
			screenBattle::sharedInstance()->quakeStart(strength, untilStopped);
}

} // namespace

BattleArmature* BattleArmature::unit(int unitID)
{
	return find("ViewerData/unit/", format("unit_%d", unitID));
}

BattleArmature* BattleArmature::swing(int attackEffect, bool isSecondMotion)
{
	BattleArmature* const armature = find(attackFolder, format("arm_%d_%d_1", attackEffect, isSecondMotion ? 2 : 1));
	// The call with false can't fall back again, so this goes one step deep at most: from
	// "arm_7_2_1" to "arm_7_1_1", which is returned even when its file is missing too.
	return isSecondMotion && !armature->exists() ? swing(attackEffect, false) : armature;
}

BattleArmature* BattleArmature::weapon(int attackEffect)
{
	return find(attackFolder, format("wep_%d", attackEffect));
}

BattleArmature* BattleArmature::hit(int hitEffect, int attribute, int a, int b)
{
	// With effect 12, a 1, b 2 and attribute 3 it tries "arm_12_1_2_3" and then "arm_12_1_2". An
	// attribute of 0 or less skips the first try.
	if (attribute > 0) {
		BattleArmature* const coloured = find(attackFolder, format("arm_%d_%d_%d_%d", hitEffect, a, b, attribute));
		if (coloured->exists())
			return coloured;
	}
	return find(attackFolder, format("arm_%d_%d_%d", hitEffect, a, b));
}

BattleArmature* BattleArmature::skillEffect(int graphic)
{
	return find("ViewerData/skillEffect/", format("effe_%d", graphic));
}

BattleArmature* BattleArmature::systemScene(const std::string& name)
{
	return find("systemscenes/", name);
}

void BattleArmature::preloadUnit(int unitID, int attribute)
{
	unit(unitID)->preload();
	const UnitGraphic graphic(ZKUnitBase::getGraphicData_BattleUnitOne(unitID));
	// An attack effect of 0 stands for none, so there is no swing or weapon to read.
	if (graphic.attackEffect != 0) {
		swing(graphic.attackEffect, false)->preload();
		swing(graphic.attackEffect, true)->preload();
		weapon(graphic.attackEffect)->preload();
	}
	ZKUnitBase::damageEffectPreLoading(unitID, attribute);
}

BattleArmature::BattleArmature(std::string file, std::string name)
    : file_(std::move(file)), name_(std::move(name)), exists_(files::exists(file_))
{}

void BattleArmature::preload() const
{
	if (exists_)
		loadingCount::loadingData(file_);
}

void BattleArmature::playFrameEvents(int frame, bool isCover)
{
	// An empty optional means not read yet, while an empty list means read and without events, so
	// that an armature without any isn't read again at every frame.
	if (!events_) {
		events_.emplace();
		for (const armatures::FrameEvent& event : armatures::getFrameEvents(name_, name_)) {
			// Of two bones with an event on one frame, the later one counts.
			std::erase_if(*events_, [&](const Event& earlier) { return earlier.frame == event.frame; });
			// One text may hold several items: "a.akb,SHAKE1_ON" on frame 5 becomes two events of
			// frame 5. The erasing has to stay outside this loop, or the items of one text would
			// push each other out.
			for (std::string& item : split(event.text, ","))
				events_->push_back({event.frame, std::move(item)});
		}
	}
	for (const Event& event : *events_) {
		if (event.frame != frame)
			continue;
		if (event.text.find(".akb") != std::string::npos)
			playSound(event.text, isCover);
		else
			shake(event.text);
	}
}
