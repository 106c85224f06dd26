/*
 * Runs the slicing game as a small state machine: showMode switches panels and music, touches move
 * from mode to mode, and the timer's update matters only during play. There each update throws new
 * objects, drops those that have hidden themselves, and counts the time down to initResult.
 * Strokes go from the touch handlers to cutAlong, which tests them against the same list of
 * objects and changes the score. The panels must be loaded before the first mode is shown, since
 * every mode sets their visibility.
 */
#include "Classes/TitleScene/MiniGame/MiniGameScene.h"

#include "Classes/TitleScene/MiniGame/FallObject.h"
#include "Classes/TitleScene/MiniGame/GameFolder.h"
#include "Classes/kamostudioUtil/TouchEffect.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "Classes/org/GQPackingLabelAtlas.h"
#include "engine/base/Notices.h"
#include "engine/scene/Action.h"
#include "engine/scene/Trail.h"
#include "sound/SoundManager.h"

namespace {

constexpr int trailTag = 101, resultShowTag = 1519, touchEffectTag = 9999;
constexpr Color yellow{255, 255, 0};

// The label hangs by its right edge, so longer numbers grow to the left. It is returned even when
// the bone is missing, so initResult can set its text either way.
Ref<Label> putLabel(Armature& armature, std::string_view boneName, float size)
{
	Ref<Label> label = Label::create("", "微软雅黑", size);
	label->setColor(yellow);
	label->setFillColor(yellow);
	label->setAnchorPoint(1, 0.5f);
	if (Bone* const bone = armature.getBone(boneName)) {
		bone->setDisplay(0, label);
		bone->showDisplay(0);
	}
	return label;
}

} // namespace

// The header only declares the classes that its references hold; here they are complete, as
// destroying the members may require.
MiniGameScene::MiniGameScene() = default;
MiniGameScene::~MiniGameScene() = default;

void MiniGameScene::setTouchIgnoreRect(const Rect& rect)
{
	LOG_DEBUG("%f %f %f %f", rect.x, rect.y, rect.width, rect.height);
	ignored_ = rect;
}

void MiniGameScene::onEnterTransitionDidFinish()
{
	Layer::onEnterTransitionDidFinish();
	setTouchOneByOne(true);
	setTouchEnabled(true);
	schedule({this, &MiniGameScene::update}, 1.f / 30);

	// The order matters: loadResult needs result_, replaceDigits looks in playUI_, and initStart
	// shows and hides all groups. An update before that does nothing, as the mode is still none.
	loadPanels();
	loadResult();
	scoreLabel_ = replaceDigits("AtlasLabel_score", 28);
	recordLabel_ = replaceDigits("AtlasLabel_record", 25);
	initStart();
}

void MiniGameScene::onExit()
{
	releaseTouchEffect();
	objects_.clear();
	unscheduleAll();
	Layer::onExit();
	removeAllChildren();
}

void MiniGameScene::loadPanels()
{
	base_ = addLayoutGroup(*this, 10, 1234);
	field_ = addLayoutGroup(*this, 100, 201);
	playUI_ = addLayoutGroup(*this, 110, 2234);
	start_ = addLayoutGroup(*this, 210, 5234);
	result_ = addLayoutGroup(*this, 210, 4234);
	help_ = addLayoutGroup(*this, 210, 3234);
	base_->setTouchPriority(help_->getTouchPriority() - 1);

	const auto add = [this](LayoutGroup& group, std::string_view layout, std::string_view name) {
		if (Widget* const panel = GameFolder::slicing().addPanel(group, layout, name))
			panel->setSize(getContentSize());
	};
	add(*base_, "1_2_1_minigame/1_2_1_mnigame", "1_2_1_mnigame");
	add(*playUI_, "1_2_1_minigame_UI/1_2_1_minigame", "1_2_1_minigame");
	add(*start_, "1_2_1_2_start_minigame/1_2_1_2_start_minigame", "1_2_1_2_start_minigame");
	add(*help_, "1_2_1_3_minigame_play/1_2_1_3_mnigame_play", "1_2_1_3_mnigame_play");
	UIWidgetUtil::setButtonSelector(base_, "btn_back", {this, &MiniGameScene::onExitMinigame});
}

void MiniGameScene::loadResult()
{
	resultShow_ = GameFolder::slicing().createArmature("1-2-1-1_result_minigame_anime");
	result_->addChild(resultShow_, 0, resultShowTag);
	resultShow_->play("01_ready");
	resultScore_ = putLabel(*resultShow_, "text_number_60px", 60);
	resultBest_ = putLabel(*resultShow_, "text_number_44px", 44);
}

// Puts a label with its own digit spacing in place of a layout's digits, taking over their sheet,
// anchor, position, order and tag; the old widget is only hidden. If the layout lacks it, the
// label comes back unattached, so callers can still write to it.
Ref<GQPackingLabelAtlas> MiniGameScene::replaceDigits(std::string_view name, int advance)
{
	Ref<GQPackingLabelAtlas> label = GQPackingLabelAtlas::create();
	auto* const digits = playUI_->getByName<DigitWidget>(name);
	if (!digits)
		return label;
	const Ref<Dictionary> sheet = GQPackingLabelAtlas::getSetPropertyDict(
	    digits->getSheet(), digits->getCellWidth(), digits->getCellHeight(), {digits->getFirstCharacter()});
	const Ref<Dictionary> widths = Dictionary::create();
	widths->set("default", std::to_string(advance));
	label->setAnchorPoint(digits->getAnchorPoint());
	label->setPosition(digits->getPosition());
	label->setData("0", sheet, widths);
	digits->setVisible(false);
	digits->getParent()->addChild(label, digits->getZOrder(), digits->getTag());
	return label;
}

// --- modes -----------------------------------------------------------------------------------------------------------

void MiniGameScene::showMode(Mode mode)
{
	mode_ = mode;
	// The result starts locked, and isModeChangeOn unlocks it a second later. Every other mode can
	// be left at once.
	mayChangeMode_ = mode != Mode::result;
	start_->setVisible(mode == Mode::start);
	help_->setVisible(mode == Mode::help);
	playUI_->setVisible(mode == Mode::play);
	result_->setVisible(mode == Mode::result);
	UIWidgetUtil::setVisible(base_, "btn_back", mode != Mode::play);
	SoundManager::sharedInstance()->playBGM(mode == Mode::play ? bgm::festival : bgm::title);
}

void MiniGameScene::initStart()
{
	showMode(skipsStart_ ? Mode::help : Mode::start);
}

void MiniGameScene::initHelp()
{
	showMode(Mode::help);
}

void MiniGameScene::initPlay()
{
	showMode(Mode::play);
	// Read anew for each round, since initResult compares the final score with this value.
	best_ = scores_.getHighScore();
	timeLeft_ = slicing::gameSeconds;
	score_ = streakPoints_ = 0;
	scoreLabel_->setString("0");
	recordLabel_->setString(std::to_string(best_));
	showTime();
}

void MiniGameScene::initResult()
{
	showMode(Mode::result);
	// Dropping the list isn't enough: the field still holds the objects and their damage numbers,
	// including those of objects never cut. The group's own root is spared.
	objects_.clear();
	for (const Ref<Node>& child : field_->getChildren())
		if (child.get() != field_->getRoot())
			child->removeFromParent();

	// Equalling the best is no record: 700 against 700 plays the plain animation and saves
	// nothing.
	const bool isRecord = score_ > best_;
	if (isRecord) {
		best_ = score_;
		scores_.saveHighScore(best_);
	}
	resultScore_->setText(std::to_string(score_));
	resultBest_->setText(std::to_string(best_));
	resultShow_->play(isRecord ? "02_anime_newrecord" : "03_anime_norecord");
	runAction(sequence(wait(1), call({this, &MiniGameScene::isModeChangeOn}))); // a last stroke mustn't close it
}

void MiniGameScene::onExitMinigame()
{
	notices::post(exitNotice);
}

// --- playing ---------------------------------------------------------------------------------------------------------

void MiniGameScene::update(float seconds)
{
	if (mode_ != Mode::play)
		return;
	for (int count = slicing::drawObjectCount(timeLeft_, random_); count > 0; --count)
		createObjects();

	// Objects are first taken out of the field and then, having no parent, erased from the list in
	// a second pass, because erasing inside the loop would upset the iteration.
	for (const Ref<FallObject>& object : objects_) {
		object->frameUpdate();
		if (!object->isVisible())
			object->removeFromParent();
	}
	std::erase_if(objects_, [](const Ref<FallObject>& object) { return !object->getParent(); });

	// Stopping at exactly 0 makes the comparison below reliable: 0.02 left minus a step of 0.033
	// gives 0, not -0.013. The result comes last, as it empties the list used above.
	timeLeft_ = std::max(timeLeft_ - seconds, 0.f);
	showTime();
	if (timeLeft_ == 0)
		initResult();
}

void MiniGameScene::createObjects()
{
	const slicing::Kind kind = slicing::drawKind(random_);
	const Ref<FallObject> object = make<FallObject>();
	// Added before initWithParam, which puts the damage number into the object's parent.
	field_->addChild(object, 100);
	if (object->initWithParam(slicing::getPointPath(kind), slicing::getPointNum(kind), slicing::drawFlight(random_)))
		objects_.push_back(object);
	else
		object->removeFromParent();
}

void MiniGameScene::showTime()
{
	UIWidgetUtil::setBar(playUI_, "Progress_Bar_time", timeLeft_ / slicing::gameSeconds);
}

// Tests two places of a stroke, its middle and its end, so a quick move skips less. From (100,
// 200) to (140, 200) these are (120, 200) and (140, 200). An object hit in the middle is already
// cut when the end is tested and so counts once; one stroke may cut several objects.
void MiniGameScene::cutAlong(Point from, Point to)
{
	int score = score_;
	for (const Ref<FallObject>& object : objects_)
		for (const Point place : {(from + to) * 0.5f, to})
			if (!object->isCut() && object->getRect().contains(place)) {
				score += object->getPoint();
				object->cut(slicing::getCutVec(from, place));
			}
	// The floor applies to the whole stroke, not to each object: 300 with cuts of -500 and 100
	// makes -100 and so 0, in whatever order they are hit.
	score = std::max(score, 0);
	if (std::exchange(score_, score) != score)
		scoreLabel_->setString(std::to_string(score));
}

// --- touches ---------------------------------------------------------------------------------------------------------

bool MiniGameScene::isIgnored(Point place) const
{
	if (ignored_.width == 0 || ignored_.height == 0)
		return false;
	const bool isInside = ignored_.contains(place);
	LOG_DEBUG("%s %f %f %f %f (%f,%f)", isInside ? "hit!" : "nohit!", ignored_.x, ignored_.y, ignored_.width,
	          ignored_.height, place.x, place.y);
	return isInside;
}

bool MiniGameScene::touchBegan(Touch& touch)
{
	LOG_DEBUG("MiniGameScene::touchBegan");
	const Point place = touch.getLocationIn(this);
	if (!field_ || isIgnored(place))
		return false;
	if (mode_ != Mode::play)
		createTouchEffect(touch.getLocation());
	// Below the origin of the title's picture lie the title's own buttons.
	if (place.y < -getPositionY() || !mayChangeMode_)
		return false;

	switch (mode_) {
	case Mode::start:
		initHelp();
		break;
	case Mode::help:
		initPlay();
		break;
	case Mode::result:
		// Start and help move on as soon as a touch begins, but the result waits for touchEnded,
		// which can tell a tap from a stroke.
		mayCloseResult_ = true;
		return true;
	case Mode::play:
		resetMotionStreak();
		addMotionStreakPoint(place);
		cutAlong(touch.getLocation(), touch.getLocation());
		return true;
	case Mode::none:
		break;
	}
	return false;
}

void MiniGameScene::touchMoved(Touch& touch)
{
	if (mode_ != Mode::play)
		return;
	addMotionStreakPoint(touch.getLocationIn(this));
	cutAlong(touch.getPrevious(), touch.getLocation());
}

// A touch that began during play or in the locked second never set mayCloseResult_, so lifting it
// does nothing. Otherwise a finger lifted 20 units from its start closes the result, and one 40
// away doesn't.
void MiniGameScene::touchEnded(Touch& touch)
{
	static constexpr float longestTap = 32; // a stroke of one who still slices leaves the result open
	if (std::exchange(mayCloseResult_, false) && touch.getLocation().getDistance(touch.getStart()) <= longestTap)
		initStart();
}

void MiniGameScene::resetMotionStreak()
{
	// A new trail for each touch keeps this stroke from being joined to the end of the last one.
	removeChildByTag(trailTag);
	const Ref<Texture> texture = textures::load(GameFolder::slicing().getPath("slashEffect.png"));
	addChild(Trail::create(0.2f, 1, 20, yellow, texture), 120, trailTag);
}

void MiniGameScene::addMotionStreakPoint(Point place)
{
	static constexpr int pointsAColor = 10;

	Node* const trail = getChildByTag(trailTag);
	if (!trail)
		return;
	trail->setPosition(place);
	// The count runs on from stroke to stroke, and only initPlay resets it: after a stroke of four
	// points, the next one changes colour at its sixth.
	if (++streakPoints_ >= pointsAColor) {
		streakPoints_ = 0;
		trail->setColor(Color::fromHex(random_.nextUnsigned()));
	}
}

void MiniGameScene::createTouchEffect(Point world)
{
	TouchEffect::show(world, touchEffectTag);
}

void MiniGameScene::releaseTouchEffect()
{
	TouchEffect::remove(touchEffectTag);
}
