/*
 * Builds a scene with a single layer that holds a formation editor and plays the formation music.
 * The data pool decides which editor it is.
 */
#include "Classes/WithFooterScene/Busyou/Formation/BusyouFormationHelper.h"

#include "Classes/WithFooterScene/Busyou/Formation/FormationLayerHelperMugen.h"
#include "net/QVDataPool.h"
#include "sound/SoundManager.h"

Ref<Scene> BusyouFormationHelper::scene()
{
	LOG_INFO("BusyouFormationHelper::scene");
	Ref<Scene> scene = Scene::create();
	scene->addChild(make<BusyouFormationHelper>(), 0, 1);
	return scene;
}

bool BusyouFormationHelper::init()
{
	const Ref<FormationLayerHelper> editor = createInstanceFormationLayerHelper();
	// The editor's popups go into this layer, so it needs no footer scene around it.
	editor->setPopupLayer(this);
	addChild(editor);
	SoundManager::sharedInstance()->playBGM(bgm::formation);
	return Layer::init();
}

Ref<FormationLayerHelper> BusyouFormationHelper::createInstanceFormationLayerHelper()
{
	if (dataPool().isMugen())
		return FormationLayerHelperMugen::create();
	return FormationLayerHelper::create();
}
