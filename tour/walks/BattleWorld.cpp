// The pictures of battles, laid out to be looked at. Loading each shows that its file is sound.
#include "Classes/battle/screenBattle.h"
#include "Classes/kamostudioUtil/AnimeLoader.h"
#include "Classes/kamostudioUtil/AnimeUtil.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Sprite.h"
#include "engine/scene/Stage.h"
#include "net/KamoronExt.h"
#include "tour/Battles.h"
#include "tour/Walk.h"
#include "util/FileResource.h"

#include <filesystem>
#include <set>

namespace {

// Covers the screen with a battle's background; map 2 takes number 102. The high order puts it
// above everything of the home screen, and a later ground above an earlier one. What pose() adds
// hangs on the ground and is covered with it.
Ref<Node> layGround(Walk& walk, int map)
{
	const Ref<Node> ground = Sprite::create(FileResource::getBattleBG(100 + map));
	ground->setAnchorPoint(0, 0);
	walk.getStage().getRunningScene()->addChild(ground, 1000000);
	return ground;
}

/// The armatures of a folder below "ViewerData" whose names begin so.
std::vector<Ref<AnimeLoader>> loadAll(const std::string& folder, std::string_view start)
{
	// A directory is listed in no certain order. The set sorts the paths, so that each armature
	// keeps its place in the pictures.
	std::set<std::string> files;
	for (const auto& file :
	     std::filesystem::recursive_directory_iterator(downloadWritablePath() + "/ViewerData/" + folder))
		if (file.path().extension() == ".ExportJson" && file.path().filename().string().starts_with(start))
			files.insert(file.path());
	std::vector<Ref<AnimeLoader>> loaders;
	for (const std::string& file : files)
		loaders.push_back(AnimeLoader::create(file));
	return loaders;
}

// Puts an armature on the ground and holds it at one frame, so that the picture doesn't depend on
// when it is taken. The movement has to be playing before a frame of it can be chosen.
void pose(Node& ground, const AnimeLoader& loader, const std::string& movement, int frame, Point at, float scale)
{
	const Ref<Armature> armature = loader.createArmature();
	ground.addChild(armature);
	armature->setPosition(at);
	armature->setScale(scale);
	armature->play(movement);
	armature->goToFrameAndHold(frame);
}

} // namespace

WALK(BattleWorld, EffectsAndBosses)
{
	beginAtHome();
	// Loading is the whole test for these two. An empty list would mean that nothing was loaded.
	EXPECT_FALSE(loadAll("battleMap", "map_").empty());
	EXPECT_FALSE(loadAll("attackEffect", "").empty());

	const auto skills = loadAll("skillEffect", "effe_");
	// Two moments of each effect, early and late: of 40 frames these are the 14th and, rounded
	// down, the 28th.
	for (const int percent : {35, 72}) {
		const Ref<Node> ground = layGround(*this, 2);
		int place = 0;
		for (const Ref<AnimeLoader>& skill : skills) {
			const std::string& name = skill->getArmatureName();
			const int length = AnimeUtil::getLastFrame(name, name);
			EXPECT_GT(length, 0) << name;
			// Five in a row, from the top down. Place 7 is column 2 of row 1, at 320 and 726.
			// Effects longer than 40 frames are drawn much smaller.
			pose(*ground, *skill, name, length * percent / 100,
			     {64 + 128 * float(place % 5), 860 - 134 * float(place / 5)}, length > 40 ? 0.14f : 0.55f);
			++place;
		}
		picture("skills");
	}

	const Ref<Node> ground = layGround(*this, 14);
	// Each boss gets a row, waiting on the left and attacking on the right. The rows stand at 660,
	// 350, 40 and so on.
	float y = 660;
	for (const Ref<AnimeLoader>& boss : loadAll("unit", "raid_")) {
		pose(*ground, *boss, "wait", 0, {170, y}, 1);
		pose(*ground, *boss, "atk1", 10, {470, y}, 1);
		y -= 310;
	}
	picture("bosses");
}

/// Lets a battle run by itself, and fires a skill on the way.
static void watch(Walk& walk, int skillUser)
{
	screenBattle& battle = battles::enter(walk);
	walk.until([&] { return battle.getFrameCount() > 270 || battle.isEndRequested(); }, "the fight", 60);
	walk.picture("fight");
	// Fills the gauge, so that the skill can be paid whatever the fight has brought so far.
	battle.addSkillNum(battle.getSkillNumMax());
	battle.charaTapEx(skillUser);
	battle.actionStartSkillInstruct();
	walk.frames(14);
	walk.picture("cut-in");
	walk.frames(28);
	walk.picture("skill");
}

WALK(BattleWorld, AQuest)
{
	beginAtHome();
	battles::startQuest(*this, 203);
	watch(*this, 1);
}

WALK(BattleWorld, AGuildWar)
{
	beginAtHome();
	battles::startGuildWar(*this);
	watch(*this, 2);
}

WALK(BattleWorld, ACastle)
{
	beginAtHome();
	battles::startSiege(*this);
	watch(*this, 4);
}

WALK(BattleWorld, ARaidBoss)
{
	beginAtHome();
	battles::startSiege(*this, 9001);
	watch(*this, 3);
}
