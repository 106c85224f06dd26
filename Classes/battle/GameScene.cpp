/*
 * Adds the prepared battle controller when the layer enters, and releases the shared instance
 * after the layer's own exit.
 */
#include "Classes/battle/GameScene.h"

#include "Classes/battle/screenBattle.h"

Ref<Scene> GameScene::scene()
{
	const Ref<Scene> scene = Scene::create();
	scene->addChild(create());
	return scene;
}

void GameScene::onEnter()
{
	Layer::onEnter();
	addChild(screenBattle::prepare());
}

void GameScene::onExit()
{
	Layer::onExit();
	screenBattle::releaseInstance();
}
