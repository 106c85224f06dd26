/*
 * Runs a talk from its first step to the notice that ends it. Building copies the steps and makes
 * three portraits and a message view from the layout; `start` then shows step 1 and lets time run.
 * `update` cuts frame time into fixed ticks, and each tick moves all parts and checks whether the
 * talk is over. A tap either hurries the parts to their end or calls `nextStep`, which sets up the
 * parts before starting them. Leaving the scene drops steps and parts, so the talk must be built
 * again before it can run again.
 */
#include "Classes/Adventure/AdventureController.h"

#include "Classes/Adventure/CharaView.h"
#include "Classes/Adventure/MessageView.h"
#include "Classes/kamostudioUtil/TouchEffect.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/TouchOrder.h"
#include "engine/base/Notices.h"
#include "engine/base/Utf8.h"
#include "model/DataController.h"
#include "model/Records.h"
#include "net/QVDataPool.h"
#include "util/comController.h"

// Twenty ticks make a second, so a message line of 20 ticks takes one second to uncover.
static constexpr float tickSeconds = 0.05f;
static constexpr int layoutTag = 1000, rippleTag = 4000;

Ref<AdventureController> AdventureController::create()
{
	return make<AdventureController>();
}

AdventureController::AdventureController() = default;
AdventureController::~AdventureController() = default;

// --- building --------------------------------------------------------------------------------------------------------

bool AdventureController::isTutorialTalk(int id) const
{
	static constexpr int ids[] = {300, 310, 320, 330, 340, 370, 375, 380, 390, 420, 430,
	                              440, 450, 490, 500, 510, 520, 610, 620, 790, 860};
	return std::ranges::find(ids, id) != std::end(ids);
}

bool AdventureController::initWithID(int id)
{
	talkID_ = id;
	return initWithStepData(isTutorialTalk(id) ? DataController::getTutorialAdventureDataArrayFromID(id)
	                                           : DataController::getAdventureDataArrayFromID(id));
}

bool AdventureController::initWithStepData(Array* steps)
{
	// Null becomes an empty list: `start` then goes to step 1, finds nothing, and 1 > 0 ends the
	// talk in `tick`.
	steps_ = steps ? steps->copy() : Array::create();
	step_ = 0;
	charaBase_ = Node::create();
	// Needs `charaBase_` from the line above and must leave `messageView_` and all three portraits
	// set, also in an override: the next line and `showStep` use them unchecked.
	initEx();
	addChild(messageView_->getViewNode(), 1);
	listenToTouches(touchOrder::talk);
	return true;
}

/// A widget that only marks a place; it is hidden.
static const Widget* takeMark(const LayoutGroup& layout, const std::string& name)
{
	UIWidgetUtil::setVisible(&layout, name, false);
	return layout.getByName(name);
}

void AdventureController::initEx()
{
	static constexpr float usualX[slotCount] = {106, 320, 533}, usualY = 596, usualBalloonY = 796;

	const Ref<LayoutGroup> layout = ui::addLayout(*this, "7_1_1_quest_talk", 0, layoutTag);
	layout->setTouchPriority(touchOrder::talk + 1); // the skip button, before whatever lies behind the talk
	layout_ = layout;
	UIWidgetUtil::setButtonSelector(layout, "btn_skip", {this, &AdventureController::skip_button_push});
	UIWidgetUtil::setVisible(layout, "btn_log", false);
	UIWidgetUtil::setVisible(layout, "btn_next", false);

	if (Widget* const ground = layout->getByName("img_bg")) {
		// Cancels the ground's own position, so that places read from the layout hold for the
		// portraits too: with the ground at (320, 480) the base lies at (-320, -480).
		charaBase_->setPosition(-ground->getPosition());
		ground->addNode(charaBase_);
	}
	for (int i = 0; i < slotCount; ++i) {
		const Widget* const place = takeMark(*layout, format("img_chara%d", i + 1));
		const Widget* const balloon = takeMark(*layout, format("img_balloon_%d", i + 1));
		// Marks are named from 1, slots count from 0. A missing mark falls back to the usual
		// place, and the last slot alone takes the left balloon.
		charaViews_[i] =
		    CharaView::create(charaBase_, i,
		                      {.place = place ? place->getPosition() : Point{usualX[i], usualY},
		                       .balloon = balloon ? balloon->getPosition() : Point{usualX[i], usualBalloonY},
		                       .scale = place ? place->getScale() : 1,
		                       .isBalloonLeft = i == slotCount - 1});
	}

	messageView_ = MessageView::create();
	auto* const name = layout->getByName<TextWidget>("txt_name");
	auto* const text = layout->getByName<TextWidget>("txt_dialog");
	if (name && text) {
		name->setText("");
		text->setText("　");
		messageView_->takeNameLook(*name, name->getParent()->toWorld(name->getPosition()));

		const Point at = text->getParent()->toWorld(text->getPosition());
		const float height = text->getSize().height;
		baseFontSize_ = text->getFontSize();
		messageView_->getLabel().setTextColor(text->getColor());
		// Comes before the font size, because only `setFontSize` works the least height into the
		// line height.
		messageView_->getLabel().setLeastLineHeight(height);
		messageView_->getLabel().setFontSize(0, baseFontSize_);
		// Raised by half the height to the top of the first line: y 200 and height 40 give 220.
		// The width below keeps the same margin on both sides, 640 - 2 * 40 = 560.
		messageView_->setViewStartPos({at.x, at.y + height / 2});
		messageView_->setViewMessageWakuSize({comController::getUsableScreenSize().width - 2 * at.x, 3 * height});
	}

	const QVDataPool& pool = dataPool();
	if (!pool.getDictionary("pc") || pool.getInt("pc.is_tutorial") != 0)
		setVisibleSkipBtn(false);
}

void AdventureController::setVisibleSkipBtn(bool visible)
{
	UIWidgetUtil::setVisible(layout_, "btn_skip", visible);
}

void AdventureController::setVisibleChara(bool visible)
{
	if (charaBase_)
		charaBase_->setVisible(visible);
}

void AdventureController::setTutorialFlag(bool isTutorial)
{
	UIWidgetUtil::setOpacity(layout_, "img_bg", isTutorial ? 100 : 191);
}

void AdventureController::onExit()
{
	// Taps and ticks stop first, so that neither meets parts that are already gone.
	stopListeningToTouches();
	unscheduleUpdate();
	releaseCharaViews();
	messageView_ = nullptr;
	steps_ = nullptr;
	TouchEffect::remove(rippleTag);
	Layer::onExit();
}

void AdventureController::releaseCharaViews()
{
	charaViews_ = {};
	if (charaBase_)
		charaBase_->removeFromParent();
	charaBase_ = nullptr;
}

// --- steps -----------------------------------------------------------------------------------------------------------

std::vector<Ref<AdventureParts>> AdventureController::getParts() const
{
	// After `onExit` there are no parts: loops over them do nothing and `checkSceneEnd` is true.
	if (!messageView_)
		return {};
	return {charaViews_[0], charaViews_[1], charaViews_[2], messageView_};
}

void AdventureController::start()
{
	step_ = 0;
	scheduleUpdate();
	nextStep();
}

const AdventureStep* AdventureController::findStep(int number) const
{
	// Looks for the number and not the position, so the records may come in any order. A gap would
	// stall the talk: with 1, 2 and 4, step 3 clears the portraits, but 3 > 3 doesn't end it.
	for (const auto step : *steps_)
		if (comController::getDictParamInt(as<Dictionary>(step), "ID") == number)
			return as<Dictionary>(step);
	return nullptr;
}

void AdventureController::nextStep()
{
	if (!steps_)
		return;
	if (const AdventureStep* const step = findStep(++step_)) {
		showStep(*step);
	} else if (remains_) {
		// Starting the portraits would play their last change again.
		messageView_->setAbsTalkIconVisible(false);
		setVisibleSkipBtn(false);
		// Makes the message busy for one more tick; its words are whole already, so that tick ends
		// the talk.
		messageView_->start();
		return;
	} else {
		for (const Ref<CharaView>& chara : charaViews_) {
			chara->setCharaId(0, 0);
			chara->setEmotion(0);
		}
	}
	for (const Ref<AdventureParts>& part : getParts())
		part->start();
}

void AdventureController::showStep(const AdventureStep& step)
{
	for (int i = 0; i < slotCount; ++i) {
		const auto get = [&](const char* key) { return comController::getArrayParamInt(step.get<Array>(key), i); };
		// Called for every slot on every step, changed or not, since it also moves the present
		// portrait to the former one that `start` compares.
		charaViews_[i]->setCharaId(get("chara_id"), get("lighting"));
		charaViews_[i]->setEmotion(get("emotion"));
	}

	std::string message = Records::getText(&step, "message");
	// Drops the first and last character of a quoted message: 7 characters with quotes leave 5. A
	// lone quote leaves nothing, as the length is kept from going below 0.
	if (message.starts_with('"'))
		message = utf8::cut(message, 1, std::max(utf8::count(message) - 2, 0));
	LOG_DEBUG("%s::nextStep() message=%s", getClassName().c_str(), message.c_str());
	messageView_->getLabel().setFontSize(comController::getDictParamInt(&step, "font_size"), baseFontSize_);
	const std::string speaker = Records::getText(&step, "name");
	messageView_->setMessage(message, speaker);
	UIWidgetUtil::setVisible(layout_, "img_name", !speaker.empty()); // the narrator has no plate

	// Without the key no notice goes out and the host's background stays as it is.
	if (step.has("background"))
		notices::post(comController::getDictParamInt(&step, "background") != 0 ? backgroundOn : backgroundOff, this);
}

int AdventureController::calcCharaMax(const AdventureStep* step)
{
	const Array* const ids = comController::getDictParamArray(step, "chara_id");
	int count = 0;
	for (int i = 0; i < slotCount; ++i)
		count += comController::getArrayParamInt(ids, i) >= 0;
	return count;
}

bool AdventureController::checkSceneEnd() const
{
	return std::ranges::none_of(getParts(), [](const Ref<AdventureParts>& part) { return part->isBusy(); });
}

// --- time and taps ---------------------------------------------------------------------------------------------------

void AdventureController::update(float seconds)
{
	// A tick is longer than a frame and shorter than two: what is left over counts for the next.
	for (sinceTick_ += seconds; sinceTick_ >= tickSeconds && steps_ && !isEnded_; sinceTick_ -= tickSeconds)
		tick();
}

void AdventureController::tick()
{
	bool isBusy = false;
	// `|=` lets every part have its tick even when an earlier one is busy.
	for (const Ref<AdventureParts>& part : getParts())
		isBusy |= part->update();
	if (!isBusy && step_ > steps_->size())
		finish();
}

void AdventureController::finish()
{
	// The flag is set before the notice goes out, so an observer that skips or finishes again
	// causes no second one.
	if (!std::exchange(isEnded_, true))
		notices::post(getFinishEvent(), this);
}

void AdventureController::skip_button_push()
{
	ui::playTap();
	LOG_INFO("%s::skip_button_push", getClassName().c_str());
	finish();
}

bool AdventureController::isOtherViewTouch(Point world) const
{
	const Widget* const skip = WidgetTree(layout_).find("btn_skip");
	return skip && skip->isShownAt(world);
}

bool AdventureController::touchBegan(Touch& touch)
{
	TouchEffect::show(touch.getLocation(), rippleTag);
	if (isEnded_) {
		LOG_INFO("%s::touchBegan endAdventureFlag=true", getClassName().c_str());
		return false;
	}
	if (isOtherViewTouch(touch.getLocation()))
		return false;

	ui::playTap();
	// `skip` doesn't clear the busy state, the next tick does; a second tap before it only skips
	// again.
	if (checkSceneEnd())
		nextStep();
	else
		for (const Ref<AdventureParts>& part : getParts())
			part->skip();
	return true;
}
