/*
 * Runs the quest page, whose rows slide in and out along an arc as the player moves between a
 * chapter's sections and a section's quests. `setScenario` records what is wanted, sends the old
 * rows out and requests a chapter that is not yet held. `update` starts the new rows only when the
 * slide is over and the wanted chapter is held, so either may finish first. `parts_` holds the
 * data and `rows_` the widgets under the same index, and both are replaced together in
 * `actionCircleInBegin`. Touches stay off during the change.
 */
#include "Classes/WithFooterScene/Quest/QuestLayer.h"

#include "Classes/SceneController.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/WithFooterScene/Quest/QuestCircle.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/InputBlockLayer.h"
#include "engine/scene/Action.h"
#include "engine/scene/Sprite.h"
#include "model/ChapterListData.h"
#include "model/MyUserData.h"
#include "net/KamoronExt.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "net/ZKNetConnection.h"
#include "sound/SoundManager.h"
#include "util/comController.h"

using namespace questCircle;

/// Rows come from the left and go there.
static constexpr float offScreen = -640;

// --- building --------------------------------------------------------------------------------------------------------

bool QuestLayer::init()
{
	if (!FooterSceneMainLayerBase::init())
		return false;
	if (const Ref<Sprite> ground = Sprite::create(downloadWritablePath() + "/publicimg/ui/questbg/BG_quest_02.jpg")) {
		ground->setPosition(comController::getUsableScreenCenter());
		ground->setColor({204, 204, 204});
		addChild(ground);
	}
	layout_ = ui::addLayout(*this, "3_1_1_scenario_select");
	// Order matters: `setInitScenario` starts a change of list at once, which already uses `list_`
	// and `retsuden_`.
	initLayer();
	setInitScenario();
	UIWidgetUtil::setVisible(layout_, "btn_beginner", false);
	return true;
}

void QuestLayer::initLayer()
{
	static constexpr const char* files[] = {"3_1_1", "endless", "3_2_1"}; // by kind
	for (std::size_t kind = 0; kind < templates_.size(); ++kind) {
		templates_[kind] = ui::tryLoad(format("3_1_1_scenario_select/%s_scenario_select_parts", files[kind]));
		if (!templates_[kind])
			templates_[kind] = Widget::create();
	}
	for (const char* name : {"btn_scenario_new", "btn_scenario"}) {
		// Set on the template, so each quest row cloned from it carries the captions.
		const Widget* const face = templates_[QuestLayerPartsBase::quest]->getByName(name);
		UIWidgetUtil::setLabel(face, "txt_index_enemy", "敵武将");
		UIWidgetUtil::setLabel(face, "txt_index_ap", "行動P");
	}

	const auto getY = [this](const char* name) {
		const Widget* const mark = layout_->getByName(name);
		return mark ? mark->toWorld({}).y : 0;
	};
	// Measured before the list is emptied below, as a mark inside it would be gone and count as 0.
	// Marks at 400 and 250 give a step of -150.
	rowStep_ = int(getY("btn_scenario_3") - getY("btn_scenario_2"));
	arcCenterY_ = getY("img_scenario_top");
	list_ = layout_->getByName<ScrollView>("Scroll_scenario");
	if (!list_)
		list_ = ScrollView::create();
	list_->setBounce(true);
	list_->removeAllChildren();

	if (Widget* const spare = layout_->getByName("btn_special2"))
		spare->removeFromParent();
	retsuden_.init(layout_, {this, &QuestLayer::onButtonHen});
}

void QuestLayer::setInitScenario()
{
	const SceneController& scenes = SceneController::sharedController();
	const int before = getWithFooterSceneBeforePageID();
	// Coming from the endless pages or with `isStartGaiden_` set, the side stories open, or
	// chapter 1 while they are not enabled.
	if (before == FooterPageID::endlessRanking || before == FooterPageID::endlessRewards || isStartGaiden_)
		return setScenario(ChapterListData::isChapterEnable(Retsuden::sideStories) ? Retsuden::sideStories : 1,
		                   sectionList);
	if (before == FooterPageID::questHelpers && scenes.getBattleMode() == BattleModeCode::quest)
		return setScenario(parseInt(scenes.getSelectChapterID().value_or("1")),
		                   scenes.getIsQuestTopCircle() ? sectionList
		                                                : parseInt(scenes.getSelectSectionID().value_or("-1")));

	const QVDataPool& pool = dataPool();
	int section = sectionList;
	if (const Dictionary* const quests = pool.getDictionary("pc.quest_list"))
		for (const auto entry : *quests)
			if (const auto quest = QuestListData::create(as<Dictionary>(entry.value));
			    quest->getID() == pool.getInt("pc.disp_quest_id"))
				section = quest->getSectionID();
	if (const auto data = ScenarioListData::createWithSectionID(section); data && data->getIsEndless() != 0)
		section = sectionList;
	const int chapter = pool.getInt("pc.chapter_id");
	setScenario(chapter < 0 ? 1 : chapter, section);
}

// --- on stage --------------------------------------------------------------------------------------------------------

FooterSceneHeader& QuestLayer::getHeader() const
{
	return *getWithFooterScene()->getHeader();
}

void QuestLayer::onEnter()
{
	FooterSceneMainLayerBase::onEnter();
	getHeader().backPageID = FooterPageID::home;
	getHeader().setHeaderLayer(HeaderPanel::quests);
	SoundManager::sharedInstance()->playBGM(bgm::title);
	enableTouch(transitionTouch_ && circleTouch_);
	updateLayer();
	scheduleUpdate();
	// Runs one step right away, so the change of list begun in `init` goes on without waiting for
	// the next frame.
	update(0);
}

void QuestLayer::onEnterTransitionDidFinish()
{
	FooterSceneMainLayerBase::onEnterTransitionDidFinish();
	scheduleOnce({this, &QuestLayer::applySelectMode}, 0);
}

void QuestLayer::onExit()
{
	// The header belongs to the scene around this layer and would otherwise keep a callback into
	// it.
	resetBackButtonCallback();
	if (getWithFooterScene() && getWithFooterScene()->getHeader())
		getHeader().updateLayerQuest_ForGaugeDown_End(HeaderPanel::quests);
	unscheduleUpdate();
	closeWindow();
	// The block was added to the scene rather than to this layer, so it would outlive the page.
	// The two flags stay as they are, and `onEnter` applies them anew.
	enableTouch(true);
	FooterSceneMainLayerBase::onExit();
}

std::string QuestLayer::getHeaderChapterTextureName(int chapter)
{
	if (chapter < 0)
		return "";
	return chapter == Retsuden::sideStories ? "321_header_title_gaiden.png" : "321_header_title_retsuden.png";
}

void QuestLayer::updateLayer()
{
	updateParts();
	if (Button* const back =
	        UIWidgetUtil::getButtonWidget(getHeader().getHeaderPanel(HeaderPanel::quests), "btn_back")) {
		// The quest list goes back to the sections, the section list to the home page, and the
		// picture tells which.
		const std::string name = mode_ == MODE_SELECT::quests ? "6_btn_back_header" : "6_btn_mypage_header";
		back->setPictures(name + "_def.png", name + "_off.png", "", PictureFrom::frame);
	}
	getHeader().updateLayerQuest(getHeaderChapterTextureName(chapter_), {}, true);
	retsuden_.updateButtonHen(chapter_);
	applySelectMode();
}

void QuestLayer::updateParts()
{
	for (std::size_t i = 0; i < rows_.size(); ++i)
		parts_[i]->update(*rows_[i], chapter_ != Retsuden::sideStories);
	dimRows();
}

/// A quest that costs too much can still be pressed: that leads to the recovery.
void QuestLayer::dimRows()
{
	for (std::size_t i = 0; i < rows_.size(); ++i)
		for (const Ref<Widget>& face : rows_[i]->getWidgets())
			face->setColor(parts_[i]->isEnable() ? Color{} : Color{190, 190, 190});
}

void QuestLayer::applySelectMode()
{
	if (mode_ == MODE_SELECT::quests)
		getHeader().backButtonCallback = {this, &QuestLayer::onBack};
	else
		resetBackButtonCallback();
}

void QuestLayer::update(float)
{
	static constexpr float highestRow = 750, lowestRow = 180;
	// While rows slide, their actions own the x position, so the arc is only applied when idle;
	// there it keeps them on the curve as the list scrolls.
	if (circle_ == Circle::waiting && heldChapter_ == chapter_)
		actionCircleInBegin();
	else if (circle_ == Circle::idle)
		placeOnArc(0);
	UIWidgetUtil::setVisible(layout_, "img_top", !rows_.empty() && rows_.front()->toWorld({}).y > highestRow);
	UIWidgetUtil::setVisible(layout_, "img_bottom", !rows_.empty() && rows_.back()->toWorld({}).y < lowestRow);
	updateGauge();
}

// --- the header's gauge ----------------------------------------------------------------------------------------------

int QuestLayer::getNowAP()
{
	return MyUserData::getMyData()->calcApNow();
}

int QuestLayer::getNowAPTimeSec()
{
	static constexpr int secondsAPoint = MyUserData::secondsForPoint;
	const Ref<MyUserData> player = MyUserData::getMyData();
	const std::int64_t passed = ZKNetConnection::getCurrentTime() - player->apTime();
	// Counts down to the next point: at 60 seconds a point, 130 passed seconds would leave 60 - 10
	// = 50. Once enough time has passed to fill the gauge, the result is -1.
	return passed / secondsAPoint < player->apMax() ? secondsAPoint - int(passed % secondsAPoint) : -1;
}

// `apCost_` has to be set before. The AP is frozen in `gaugeStart_`, so points recovered during
// the animation do not disturb it.
void QuestLayer::useGauge()
{
	const Ref<MyUserData> player = MyUserData::getMyData();
	gauge_ = Gauge::running;
	gaugeStart_ = getNowAP();
	gaugeFrame_ = 0;
	getHeader().updateLayerQuest_ForGaugeDown_Start(gaugeStart_, player->apMax(), gaugeStart_ - apCost_,
	                                                HeaderPanel::quests);
}

void QuestLayer::updateGauge()
{
	static constexpr int refreshFrames = 15, gaugeFrames = 15;
	static constexpr float afterGauge = 0.1f;
	static int sinceRefresh = 0;

	// Refreshing stops while the gauge runs, or it would draw the real AP over the falling one.
	// Rows are dimmed anew because recovered AP can make a quest affordable.
	if (gauge_ == Gauge::idle && ++sinceRefresh >= refreshFrames) {
		sinceRefresh = 0;
		getHeader().updateLayerQuest({}, {}, false, getNowAP(), -1, getNowAPTimeSec());
		dimRows();
	}
	if (gauge_ != Gauge::running)
		return;
	if (++gaugeFrame_ >= gaugeFrames) {
		gauge_ = Gauge::done;
		scheduleOnce({this, &QuestLayer::nextScene}, afterGauge);
	}
	// From 40 AP and a cost of 10, frame 6 shows 30 + 10 * 9 / 15 = 36 and frame 15 shows 30.
	const int shown = gaugeStart_ - apCost_ + apCost_ * (gaugeFrames - gaugeFrame_) / gaugeFrames;
	getHeader().updateLayerQuest_ForGaugeDown_Update(shown, -1, HeaderPanel::quests);
}

// --- touches ---------------------------------------------------------------------------------------------------------

void QuestLayer::setTransitionTouch(bool on)
{
	transitionTouch_ = on;
	// Off stage the block is lifted whatever the flags say; `onEnter` looks at them again.
	enableTouch(!isOnStage() || (transitionTouch_ && circleTouch_));
}

void QuestLayer::setCircleTouch(bool on)
{
	circleTouch_ = on;
	list_->setTouchable(on);
	enableTouch(!isOnStage() || (transitionTouch_ && circleTouch_));
}

void QuestLayer::enableTouch(bool enable)
{
	if (enable && inputBlock_) {
		std::exchange(inputBlock_, nullptr)->removeFromParent();
	} else if (!enable && !inputBlock_) {
		inputBlock_ = InputBlockLayer::create();
		ui::addToScene(inputBlock_);
	}
}

void QuestLayer::keyBackClicked()
{
	// The block is there for touches and the key arrives separately, so it must be ignored here
	// while the page is blocked.
	if (inputBlock_)
		return;
	if (window_)
		closeWindow();
	else
		FooterSceneMainLayerBase::keyBackClicked();
}

// --- changing the list -----------------------------------------------------------------------------------------------

void QuestLayer::onButtonHen(Widget* button)
{
	ui::playTap();
	setScenario(retsuden_.choose(button->getTag()), sectionList);
	retsuden_.updateButtonHen(chapter_);
}

void QuestLayer::onBack()
{
	ui::playTap();
	if (mode_ == MODE_SELECT::quests)
		setScenario(chapter_, sectionList);
}

void QuestLayer::setScenario(int chapter, int section)
{
	if (heldChapter_ < 0) // the hub has fetched the first one
		heldChapter_ = std::max(chapter, 0);
	chapter_ = std::max(chapter, 0);
	requestedSection_ = section;
	retsuden_.setMode(chapter_);
	actionCircleOut();
	if (chapter_ != heldChapter_)
		callGetQuestList(chapter_);
}

void QuestLayer::callGetQuestList(int chapter)
{
	QVAPIHelper::callGetQuestList("", std::to_string(chapter), {this, &QuestLayer::onQuestListSuccess},
	                              {this, &QuestLayer::onQuestListError}, -1);
}

void QuestLayer::onQuestListSuccess()
{
	heldChapter_ = chapter_;
}

void QuestLayer::onQuestListError()
{
	// Going back to the held chapter also ends the wait in `update`; otherwise the page would stay
	// empty and blocked.
	chapter_ = heldChapter_;
	retsuden_.setMode(chapter_);
}

void QuestLayer::setScrollLayer()
{
	static constexpr int margin = 96;
	const int count = int(parts_.size());
	LOG_INFO("itemcount = %d", count);
	list_->removeAllChildren();
	// Six rows with a step of -150 make the inside 96 + 900 = 996 high. The first row then stands
	// at 873 and the last at 123, so both keep 123 to their edge.
	list_->setInnerSize({list_->getSize().width, float(margin - count * rowStep_)});
	rows_.clear();
	for (int i = 0; i < count; ++i) {
		const Ref<Widget>& row = rows_.emplace_back(templates_[parts_[i]->getKind()]->clone());
		row->setPosition(offScreen, float(getFirstRowY(count, rowStep_) + i * rowStep_));
		for (const char* face : {"btn_scenario_new", "btn_scenario"})
			UIWidgetUtil::setButtonSelector(row, face, {this, &QuestLayer::onButtonCircleButton}, i);
		// Upper rows lie in front of lower ones, and the tag is the index into `parts_`.
		list_->addChild(row, count - i, i);
	}
}

QuestLayerPartsBase* QuestLayer::getParts(int row) const
{
	return row >= 0 && row < int(parts_.size()) ? parts_[row].get() : nullptr;
}

Widget* QuestLayer::getRowWidget(int row) const
{
	return row >= 0 && row < int(rows_.size()) ? rows_[row].get() : nullptr;
}

// --- the arc ---------------------------------------------------------------------------------------------------------

std::vector<Widget*> QuestLayer::getShownRows() const
{
	// Only rows in this band of world heights are moved, so those out of view add no delay to a
	// slide.
	static constexpr float bottom = 90, top = 850;
	std::vector<Widget*> shown;
	for (const Ref<Widget>& row : rows_)
		if (const float y = row->toWorld({}).y; y > bottom && y < top)
			shown.push_back(row);
	return shown;
}

void QuestLayer::placeOnArc(float offset)
{
	// A row level with the centre gets x = -140 + 460 = 320; one 276 above or below it gets -140 +
	// 368 = 228.
	for (Widget* const row : getShownRows())
		row->setPositionX(getX(row->toWorld({}).y - arcCenterY_) + offset);
}

// Returns the time until the last row has stopped, 0 without rows: three rows take 0.2 + 8/30,
// about 0.47 seconds. The move is relative, so arriving rows must first be placed `offScreen` from
// their goal.
float QuestLayer::slideRows(bool out)
{
	float seconds = 0, delay = 0;
	for (Widget* const row : getShownRows()) {
		const Ref<Action> slide = moveBy(slideSeconds, {out ? offScreen : -offScreen, 0});
		row->runAction(sequence(wait(delay), out ? easeIn(slide, easing) : easeOut(slide, easing)));
		seconds = delay + slideSeconds;
		delay += stagger;
	}
	return seconds;
}

void QuestLayer::actionCircleOut()
{
	circle_ = Circle::leaving;
	setCircleTouch(false);
	// A list still rolling would change which rows are in view during the slide.
	list_->stopMotion();
	retsuden_.leave();
	// With nothing to slide, as on the first call from `init`, the wait begins at once.
	if (const float seconds = slideRows(true); seconds > 0)
		scheduleOnce({this, &QuestLayer::actionCircleWait}, seconds);
	else
		actionCircleWait();
}

void QuestLayer::actionCircleWait()
{
	circle_ = Circle::waiting;
}

void QuestLayer::actionCircleInBegin()
{
	// The mode changes only now, so that until here the back button matches the rows that were
	// shown.
	mode_ = requestedSection_ >= 0 ? MODE_SELECT::quests : MODE_SELECT::sections;
	std::string title;
	if (mode_ == MODE_SELECT::quests) {
		parts_ = QuestLayerPartsBase::makeQuestList(requestedSection_);
		if (const auto section = ScenarioListData::createWithSectionID(requestedSection_); section && !parts_.empty())
			title = section->getSectionName();
	} else {
		parts_ = QuestLayerPartsBase::makeScenarioList();
		if (const Ref<ChapterListData> chapter = ChapterListData::createWithChapterID(chapter_))
			title = chapter->getChapterName();
	}
	setScrollLayer();
	updateLayer();
	// The scroll position has to be settled before `actionCircleIn`, which picks and places rows
	// by their world heights.
	list_->jumpToTop();
	retsuden_.setChapter(chapter_, title);
	retsuden_.beginArriving();
	actionCircleIn();
}

void QuestLayer::actionCircleIn()
{
	circle_ = Circle::arriving;
	placeOnArc(offScreen);
	// Without rows this still allows one slide's time before touches return.
	scheduleOnce({this, &QuestLayer::actionCircleInEnd}, std::max(slideRows(false), slideSeconds));
	retsuden_.arrive();
	actionCircleInOneFrame();
}

void QuestLayer::actionCircleInEnd()
{
	// Once idle, the next `update` sets each shown row exactly on the arc, whatever its stopped
	// slide still lacked.
	circle_ = Circle::idle;
	for (const Ref<Widget>& row : rows_)
		row->stopAllActions(); // the last slide may have a moment left
	retsuden_.endArriving();
	setCircleTouch(true);
}
