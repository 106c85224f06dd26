#include "Classes/SceneTable.h"

#include "Classes/SceneController.h"
#include "Classes/TitleScene/LoadingScene.h"
#include "Classes/TitleScene/MovieScene.h"
#include "Classes/TitleScene/NewGameScene.h"
#include "Classes/TitleScene/TitleScene.h"
#include "net/QVDownloadManager.h"

#include "Classes/WithFooterScene/WithFooterScene.h"

namespace {

using Build = std::function<Ref<Scene>()>;

Build hubAt(int page)
{
	return [page] {
		SceneController::sharedController().setWithFooterSceneFirstPage(page);
		return WithFooterScene::scene();
	};
}

// --- in place of the tutorial, until it is built: a new player names himself and starts again as a returning one -----

Ref<Scene> startTutorial()
{
	if (!QVDownloadManager::getInstance().isRunning())
		QVDownloadManager::getInstance().startDownloadFile(true);
	return NewGameScene::scene();
}

class TutorialSkip : public Layer {
public:
	void onEnterTransitionDidFinish() override
	{
		Layer::onEnterTransitionDidFinish();
		SceneController::sharedController().setNextTutorialSkipEndScene();
	}
};

Ref<Scene> skipTutorial()
{
	const Ref<Scene> scene = Scene::create();
	scene->addChild(make<TutorialSkip>());
	return scene;
}

// ---------------------------------------------------------------------------------------------------------------------

struct Row {
	int target;
	Build build;
};

const std::vector<Row>& getRows()
{
	static const std::vector<Row> rows = {
	    {1, MovieScene::scene},
	    {2, TitleScene::scene},
	    {3, NewGameScene::scene},
	    {4, WithFooterScene::scene},
	    {7, LoadingScene::scene},
	    {8, startTutorial},
	    {9, skipTutorial},

	    // Pages of the tutorial.
	    {17, hubAt(1030210)},
	    {22, hubAt(1040200)},
	    {23, hubAt(1040300)},
	    {24, hubAt(1040400)},
	    {25, hubAt(1040700)},
	    {26, hubAt(1040700)},
	    {27, hubAt(1040710)},
	    {30, hubAt(1050100)},
	    {31, hubAt(1050200)},
	    {32, hubAt(1050300)},
	    {35, hubAt(1050700)},
	    {36, hubAt(1050710)},
	    {39, hubAt(1060100)},
	    {43, hubAt(1060220)},
	    {48, hubAt(1060270)},
	    {51, hubAt(1060320)},

	    {61, hubAt(0)},
	};
	return rows;
}

const Row* find(TargetScenes target)
{
	const auto row = std::ranges::find(getRows(), int(target), &Row::target);
	return row != getRows().end() ? &*row : nullptr;
}

} // namespace

bool sceneTable::has(TargetScenes target)
{
	return find(target) != nullptr;
}

Ref<Scene> sceneTable::build(TargetScenes target)
{
	const Row* const row = find(target);
	return row ? row->build() : nullptr;
}
