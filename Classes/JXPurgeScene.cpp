/*
 * Empties the engine's stores over a few frames and then calls for the next scene. Armatures go in
 * frame 0, pictures and layouts in frame 2, and the change comes in frame 3; purge does the
 * emptying in one go, without a scene.
 */
#include "Classes/JXPurgeScene.h"

#include "Classes/SceneController.h"
#include "Classes/TitleScene/MakerLogoScene.h"
#include "engine/armature/ArmatureData.h"
#include "engine/graphics/Frame.h"
#include "engine/scene/Stage.h"
#include "engine/ui/Layouts.h"

Ref<Scene> JXPurgeScene::scene()
{
	const Ref<Scene> scene = Scene::create();
	scene->addChild(make<JXPurgeScene>());
	return scene;
}

void JXPurgeScene::onEnterTransitionDidFinish()
{
	Layer::onEnterTransitionDidFinish();
	scheduleUpdate();
}

void JXPurgeScene::update(float)
{
	switch (frame_++) {
	case 0:
		purgeArmatures();
		break;
	case 1:
		break;
	case 2:
		purgePictures();
		break;
	default:
		// Stops the count first, so that the change is asked for once. If the controller can't
		// build its target, the boot scene is the way out of the black screen.
		unscheduleUpdate();
		if (!SceneController::sharedController().nextScene())
			Stage::get().replaceScene(MakerLogoScene::scene(MakerLogoScene::launchInit));
	}
}

void JXPurgeScene::purge()
{
	purgeArmatures();
	purgePictures();
}

void JXPurgeScene::purgeArmatures()
{
	armatures::dropAll();
}

void JXPurgeScene::purgePictures()
{
	textures::dropAll();
	frames::dropAll();
	layouts::purgeAnimations();
	layouts::purge();
}
