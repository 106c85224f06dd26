/*
 * Offers a choice between skipping the tutorial and starting it, and can also page through a list
 * of step names. One layout serves both modes, and setLayer decides which of its parts are
 * visible. In question mode the two answers leave for other scenes; in step mode each tap on the
 * next button advances step_ until the list runs out.
 */
#include "Classes/Tutorial/Steps/TutorialScene.h"

#include "Classes/SceneController.h"
#include "Classes/Tutorial/Guide/TutorialUtil.h"
#include "Classes/kamostudioUtil/Ui.h"

/// Each with the progress that it reports.
static constexpr const char* steps[] = {
    "204 導入シナリオ２",
    "205 会話選択１",
    "206 導入シナリオ３",
    "207 地方選択",
    "208 導入シナリオ４",
    "209 会話選択2",
    "210 導入シナリオ5",
    "301 初期チュートリアルの開始",
    "302 ガチャ１回目",
    "303 イベント戦闘",
    "304 タイトル表示演出",
    "401 クエストへの誘導",
    "402 練習クエスト１回目",
    "403 ガチャ２回目",
    "404 部隊編成１回目",
    "405 練習クエスト２回目",
    "406 プレイヤー技能の習得",
    "407 練習クエスト３回目",
    "501 レアガチャ",
    "502 部隊編成２回目",
    "503 強化合成",
    "504 練習用クエスト・最終回",
    "601 颯鼓戦・攻城戦の紹介",
    "602 ギルドへの参加",
    "603 初期チュートリアルの終了",
};

Ref<Scene> TutorialScene::scene()
{
	return TutorialUtil::createScene(make<TutorialScene>());
}

void TutorialScene::onEnterTransitionDidFinish()
{
	// The layout is loaded only now, so group_ is empty before this point and setLayer must not be
	// called earlier. asks is read here too and has to be set before the transition ends.
	Layer::onEnterTransitionDidFinish();
	initLayer();
	if (asks)
		setLayer(MODE::question);
	else
		startTutorial();
}

void TutorialScene::initLayer()
{
	addChild(group_ = ui::loadGroup("dummy_tutorial"));
	UIWidgetUtil::setButtonSelector(group_, "btn_yes", {this, &TutorialScene::onYes});
	UIWidgetUtil::setButtonSelector(group_, "btn_no", {this, &TutorialScene::onNo});
	UIWidgetUtil::setButtonSelector(group_, "btn_next", {this, &TutorialScene::onNext});
}

void TutorialScene::setLayer(MODE mode, int index)
{
	const bool isStep = mode == MODE::step;
	UIWidgetUtil::setVisible(group_, "btn_01", isStep);
	UIWidgetUtil::setVisible(group_, "btn_next", isStep);
	UIWidgetUtil::setVisible(group_, "btn_02", !isStep);
	// The index counts only in step mode, where it must lie within steps.
	UIWidgetUtil::setLabel(group_, "txt_dialog", isStep ? steps[index] : "チュートリアルをスキップしますか？");
}

void TutorialScene::startTutorial()
{
	SceneController::sharedController().setNextTutorialScene(TargetScenes::tutorialStory, 204);
}

void TutorialScene::endTutorial()
{
	SceneController::sharedController().setNextTutorialEndScene();
}

void TutorialScene::onYes()
{
	ui::playTap();
	// Skipping has its own exit, separate from the one endTutorial takes after the last step.
	SceneController::sharedController().setNextTutorialSkipEndScene();
}

void TutorialScene::onNo()
{
	ui::playTap();
	startTutorial();
}

void TutorialScene::onNext()
{
	ui::playTap();
	// step_ goes up before it is used, so the first tap shows entry 1, taking entry 0 as already
	// seen. With 25 entries, the tap after index 24 ends the tutorial.
	if (++step_ < int(std::size(steps)))
		setLayer(MODE::step, step_);
	else
		endTutorial();
}
