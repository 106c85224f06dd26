// An armature of the battle, named like its folder and its one movement. What has to be asked at every blow, whether
// the file is there and which sounds and quakes its frames carry, is found out once a battle.
#pragma once

#include "util/Game.h"

class BattleArmature final : public Object {
public:
	// None of these is null, whether the file is there or not.
	static BattleArmature* unit(int unitID);
	/// The swing beside a soldier. The second motion falls back on the first.
	static BattleArmature* swing(int attackEffect, bool isSecondMotion);
	static BattleArmature* weapon(int attackEffect);
	/// "arm_<effect>_<a>_<b>", in the attacker's colour where there is such a file.
	static BattleArmature* hit(int hitEffect, int attribute, int a = 1, int b = 2);
	static BattleArmature* skillEffect(int graphic);
	static BattleArmature* systemScene(const std::string& name);

	/// Reads all that a unit shows when it fights, so that its first blow doesn't stall: its sheet, swings, weapon and
	/// hit effect.
	static void preloadUnit(int unitID, int attribute);

	BattleArmature(std::string file, std::string name);

	const std::string& getFile() const { return file_; }
	const std::string& getName() const { return name_; }
	bool exists() const { return exists_; }
	/// Nothing when the file isn't there.
	void preload() const;

	/// Plays the sounds and starts or stops the quakes of one frame. Only covers have jingles, and effects that are
	/// heard even right after another.
	void playFrameEvents(int frame, bool isCover);

private:
	struct Event {
		int frame;
		std::string text;
	};

	std::string file_, name_;
	bool exists_;
	std::optional<std::vector<Event>> events_;
};
