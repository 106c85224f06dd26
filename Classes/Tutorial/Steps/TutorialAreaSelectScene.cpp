/*
 * Lets the player pick one of twelve regions, with area_ as the single record of the choice. Both
 * the preset region and a tapped button go through setAreaIndex, which moves the map, starts its
 * animation and redraws the buttons. The decide button only opens a question; a yes to it passes
 * area_ on with the next scene and the progress.
 */
#include "Classes/Tutorial/Steps/TutorialAreaSelectScene.h"

#include "Classes/SceneController.h"
#include "Classes/Tutorial/Guide/TutorialUtil.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/DialogLayer.h"

using Self = TutorialAreaSelectScene;

// In order of region number, but indexed from 0: region 5 is names[4], 東海. An entry left out would
// be null, not a compile error.
static constexpr const char* names[TutorialAreaMap::areaCount] = {"蝦夷", "奥州", "関東", "北陸", "東海", "甲信",
                                                                  "近畿", "山陽", "山陰", "四国", "九州", "琉球"};

Ref<Scene> TutorialAreaSelectScene::scene(TargetScenes next, int progress)
{
	const Ref<Self> layer = make<Self>();
	layer->setNextScene(next);
	layer->setProgressID(progress);
	return TutorialUtil::createScene(layer);
}

bool TutorialAreaSelectScene::init()
{
	static constexpr int groupZ = 10;
	addChild(group_ = LayoutGroup::create(), groupZ);
	group_->addWidget(map_ = TutorialAreaMap::create());
	group_->addWidget(ui::load("13-1_choice_area"));
	UIWidgetUtil::setButtonSelector(group_, "btn_enter", {this, &Self::onDecideArea});
	UIWidgetUtil::setFont(group_, "txt_attention", 1);
	UIWidgetUtil::setLabel(group_, "txt_attention",
	                       "※地方選択は獲得武将や難易度などプレイに\n影響することはありません。");
	// The number given last is what onSelectArea reads back as the button's tag.
	for (int area = 1; area <= TutorialAreaMap::areaCount; ++area)
		UIWidgetUtil::setButtonSelector(group_, format("btn_%02d", area), {this, &Self::onSelectArea}, area);
	return true;
}

void TutorialAreaSelectScene::onEnter()
{
	static constexpr int firstArea = 5;
	Layer::onEnter();
	// A region is selected from the start, so the decide button has one to name even if the player
	// taps nothing on the map.
	setAreaIndex(firstArea);
}

void TutorialAreaSelectScene::setAreaIndex(int area)
{
	// The clamp turns 0 into 1 and 13 into 12, which keeps the index into names between 0 and 11.
	area_ = std::clamp(area, 1, TutorialAreaMap::areaCount);
	map_->moveMapPos(area_);
	map_->setAreaSelectAnim(area_);
	updateLayer();
}

void TutorialAreaSelectScene::updateLayer()
{
	// All buttons are redrawn, so the one chosen before loses its mark as the new one gains it.
	for (int area = 1; area <= TutorialAreaMap::areaCount; ++area)
		if (auto* const button = group_->getByName<Button>(format("btn_%02d", area)))
			button->setNormalPicture(format("btn_area_%02d_%s.png", area, area == area_ ? "no" : "def"),
			                         PictureFrom::frame);
}

void TutorialAreaSelectScene::onSelectArea(Widget* button)
{
	ui::playTap();
	setAreaIndex(button->getTag());
}

void TutorialAreaSelectScene::onDecideArea()
{
	ui::playTap();
	DialogLayer::createYesNoMiddle("この地方でいいですか？", format("出身地方：%s", names[getSelectAreaInfoIndex()]),
	                               {this, &Self::onDecideAreaYes}, {})
	    ->show();
}

void TutorialAreaSelectScene::onDecideAreaYes()
{
	SceneController::sharedController().setNextTutorialSceneWithAreaID(next_, progress_, area_);
}
