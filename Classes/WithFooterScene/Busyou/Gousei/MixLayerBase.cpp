/*
 * Runs the common course of a fusion show: a chain of armature movements, then result lines on a
 * sliding panel. A subclass calls `initShow`, swaps pictures, makes the armatures and plays a
 * step; the end of the awaited movement calls its `onStepEnd`, which plays the next one or calls
 * `setupText1`. From there `mode_` goes from show to sliding and results, back to sliding for a
 * second page, and finally to closed. It decides what a touch or a skip does at that moment.
 */
#include "Classes/WithFooterScene/Busyou/Gousei/MixLayerBase.h"

#include "Classes/WithFooterScene/Busyou/Gousei/MixResult.h"
#include "Classes/WithFooterScene/Common/Cards/BusyouParts.h"
#include "Classes/kamostudioUtil/AnimeUtil.h"
#include "Classes/kamostudioUtil/KiraIconAnim.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/TouchOrder.h"
#include "engine/scene/Action.h"
#include "util/FileResource.h"
#include "util/comController.h"

using namespace busyou;

// Eight frames at 30 a second, about 0.27 seconds for each way of the panel.
static constexpr float slideSeconds = 8.f / 30, slideRate = 2;

Node* MixLayerBase::getParentLayer()
{
	return getPopupLayer();
}

// --- building --------------------------------------------------------------------------------------------------------

bool MixLayerBase::initShow(Dictionary* baseBefore, const char* mainArmature, const char* buttonLayout,
                            const char* resultLayout)
{
	static constexpr int widgetsZ = 100;
	if (!LayoutGroup::init())
		return false;
	before_ = CardData::create(baseBefore);
	// A reply without a result shows no change, rather than a fall to level 0.
	Dictionary* const after = MixResult::getMixResultAfter();
	after_ = after ? CardData::create(after) : before_;
	mainName_ = mainArmature;
	// Called for its effect alone: the loader is in the list before a subclass swaps pictures, and
	// `addArmatures` finds it there.
	getLoader(mainArmature);
	setTouchPriority(touchOrder::show);
	getRoot()->setZOrder(widgetsZ);
	schedule({this, &MixLayerBase::anime_update}, 1.f / 30);

	// A layout that does not load is left out, and the show goes on without its widgets.
	for (const char* name : {resultLayout, buttonLayout})
		if (const Ref<Widget> layout = ui::tryLoad(std::string("6_5_9_kyouka_ui/") + name))
			addWidget(layout);
	UIWidgetUtil::setButtonSelector(this, "btn_skip", {this, &MixLayerBase::onSkip});
	UIWidgetUtil::setVisible(this, "img_lv_bar", false);
	showSkipButton(false);

	// A missing marker gives the origin.
	const auto placeOf = [&](const char* name) { return getByName(name) ? getByName(name)->getPosition() : Point{}; };
	panelStart_ = placeOf("img_pnl_info_start");
	panelPlace_ = placeOf("img_pnl_info");
	panelEnd_ = placeOf("img_pnl_info_end");
	panel_ = getByName("img_pnl_info");
	// An empty widget stands in for a missing panel, so that the slides still run and lead on to
	// the results, and no later use needs a null check.
	if (!panel_)
		addWidget(panel_ = Widget::create());
	panel_->setVisible(false);
	addAnimPushLayer();
	return true;
}

void MixLayerBase::addAnimPushLayer()
{
	static constexpr int promptZ = 100000;
	prompt_ = addArmature("icon_touch_screen", promptZ);
	prompt_->setPosition(320, 24);
	prompt_->setVisible(false);
	prompt_->play("Animation1");
}

AnimeLoader& MixLayerBase::getLoader(const char* name)
{
	// Each name is loaded once for this layer; further armatures of that name come from the same
	// loader.
	const auto loaded = std::ranges::find(loaders_, name, [](const auto& loader) { return loader->getArmatureName(); });
	if (loaded != loaders_.end())
		return **loaded;
	const std::string file = getAnimeFile(name);
	return *loaders_.emplace_back(AnimeLoader::create(file));
}

Ref<Armature> MixLayerBase::createArmature(const char* name)
{
	return getLoader(name).createArmatureWithDefaultFrameEvent();
}

Ref<Armature> MixLayerBase::addArmature(const char* name, int z)
{
	Ref<Armature> armature = createArmature(name);
	armature->setPosition(comController::getUsableScreenCenter());
	addChild(armature, z);
	return armature;
}

void MixLayerBase::addArmatures()
{
	main_ = addArmature(mainName_.c_str(), 1);
	result_ = addArmature("6_5_9_result", 2);
	// Both report to one handler, which tells them apart by `awaited_`.
	for (Armature* const armature : {main_.get(), result_.get()})
		armature->setMovementEvent({this, &MixLayerBase::onAnimFinish});
}

void MixLayerBase::setCardPicture(const std::string& frame, const CardData& card)
{
	if (card.isValid())
		setPicture(frame, FileResource::getCardM(card.getGraID()));
}

void MixLayerBase::setPicture(const std::string& frame, const std::string& file)
{
	// Only swaps that succeeded are noted, since `onExit` drops just what is in this list.
	if (AnimeUtil::changeTextureBySpriteFrameCache(frame, file, true))
		pictures_.emplace_back(frame, file);
}

void MixLayerBase::addSparkle(const CardData& card, const std::string& bone, const std::string& name)
{
	static constexpr int sparkleZ = 100;
	// The sparkle hangs on a bone of `main_`, so `addArmatures` must have run. Names are kept only
	// for sparkles that were really added.
	if (KiraIconAnim::addKiraIconAnim(card.getKiraCard(), KiraIcon::forArmatureCards, main_, bone, name, sparkleZ))
		sparkles_.push_back(name);
}

void MixLayerBase::startSparkles()
{
	for (const std::string& name : sparkles_)
		KiraIconAnim::startKiraIconAnim(main_, name);
}

void MixLayerBase::onExit()
{
	unscheduleAll();
	LayoutGroup::onExit();
	loaders_.clear();
	// The next show gets the sheet's own blank cards back.
	for (const auto& [frame, file] : std::exchange(pictures_, {})) {
		frames::drop(frame);
		textures::drop(file);
	}
}

// --- the show --------------------------------------------------------------------------------------------------------

void MixLayerBase::playStep(const std::string& main, const std::string& result)
{
	// With both names given, the main armature's end counts and the other's is ignored. With an
	// empty `main`, the step ends with the result armature.
	awaited_ = main.empty() ? result_ : main_;
	if (!main.empty())
		main_->play(main);
	if (!result.empty())
		result_->play(result);
}

void MixLayerBase::onAnimFinish(Armature* armature, MovementEvent event)
{
	if (event != MovementEvent::complete || armature != awaited_)
		return;
	// Cleared before the call, because `onStepEnd` usually plays the next step and sets it anew;
	// clearing it afterwards would stall the show.
	awaited_ = nullptr;
	onStepEnd();
}

void MixLayerBase::showLastFrame(Armature* armature, const std::string& movement)
{
	AnimeUtil::playLastFrame(armature, armature->getArmatureName(), movement);
}

void MixLayerBase::showSkipButton(bool isShown)
{
	UIWidgetUtil::setVisible(this, "btn_skip", isShown);
}

void MixLayerBase::onSkip()
{
	// Once the results are asked for, a skip must not build them a second time.
	if (mode_ != MODE::show)
		return;
	awaited_ = nullptr;
	skipLevelUp();
}

void MixLayerBase::anime_update(float seconds)
{
	updateTextAnim(seconds);
}

// --- touches ---------------------------------------------------------------------------------------------------------

bool MixLayerBase::touchBegan(Touch& touch)
{
	// Where the finger went down decides who gets the rest of the touch, even if it ends
	// elsewhere. The layer claims touches beside its buttons too.
	isTouchOnButton_ = LayoutGroup::touchBegan(touch);
	if (!isTouchOnButton_ && mode_ == MODE::show)
		onShowTouch(TouchPhase::began);
	return true;
}

void MixLayerBase::touchEnded(Touch& touch)
{
	if (isTouchOnButton_)
		LayoutGroup::touchEnded(touch);
	else if (mode_ == MODE::show)
		onShowTouch(TouchPhase::ended);
	else if (mode_ == MODE::results)
		turnPage();
}

void MixLayerBase::touchCancelled(Touch& touch)
{
	if (isTouchOnButton_)
		LayoutGroup::touchCancelled(touch);
	else if (mode_ == MODE::show)
		onShowTouch(TouchPhase::cancelled);
}

// --- the results -----------------------------------------------------------------------------------------------------

void MixLayerBase::setupText1(float delay)
{
	// A movement still playing may finish later; without this, its end would call `onStepEnd`
	// during the results.
	awaited_ = nullptr;
	showSkipButton(false);
	// Both pages are built now, and their lines wait paused. An empty second page means that the
	// first tap closes the layer.
	page_ = makeFirstPage();
	nextPage_ = makeTextSkill();
	slideIn(delay);
}

void MixLayerBase::slideIn(float delay)
{
	// In this mode taps do nothing and no line appears until the panel has arrived.
	mode_ = MODE::sliding;
	panel_->setVisible(true);
	panel_->setPosition(panelStart_);
	panel_->runAction(sequence(engine::wait(delay), easeOut(engine::moveTo(slideSeconds, panelPlace_), slideRate),
	                           call({this, &MixLayerBase::setAnimPageStart})));
}

void MixLayerBase::setAnimPageStart()
{
	mode_ = MODE::results;
	shownLines_ = 0;
	pageSeconds_ = 0;
	prompt_->setVisible(true);
}

void MixLayerBase::updateTextAnim(float seconds)
{
	static constexpr float secondsALine = 0.1f;
	if (mode_ != MODE::results)
		return;
	pageSeconds_ += seconds;
	while (shownLines_ < page_.size() && pageSeconds_ >= float(shownLines_) * secondsALine) {
		// The index is raised here, so the first line goes to "img_dummy1".
		const Ref<Armature>& line = page_[shownLines_++];
		if (Widget* const place = panel_->getByName(format("img_dummy%zu", shownLines_)))
			place->addNode(line);
		// Releases the pause set in `createArmatureLevelUpStatus`.
		line->goOn();
	}
}

void MixLayerBase::turnPage()
{
	ui::playTap();
	prompt_->setVisible(false);
	if (nextPage_.empty())
		return onOk();
	mode_ = MODE::sliding;
	panel_->runAction(
	    sequence(easeIn(engine::moveTo(slideSeconds, panelEnd_), slideRate), call({this, &MixLayerBase::onPageGone})));
}

void MixLayerBase::onPageGone()
{
	// The next page uses the same places, so the old lines have to leave them first.
	for (const Ref<Armature>& line : page_)
		line->removeFromParent();
	// The exchange leaves `nextPage_` empty, so the next tap ends the show.
	page_ = std::exchange(nextPage_, {});
	slideIn(0);
}

void MixLayerBase::onOk()
{
	mode_ = MODE::closed;
	end_(this);
	// Last, since leaving the parent may release this layer.
	removeFromParent();
}

Ref<Armature> MixLayerBase::createArmatureLevelUpStatus(const char* movement)
{
	Ref<Armature> line = createArmature("6_5_9_lvup_status");
	line->play(movement);
	// Playing and pausing at once holds the line at the start of the movement until its turn
	// comes.
	line->pause();
	return line;
}

void MixLayerBase::makeTextOoban(Lines& lines)
{
	// Without a gain there is no line at all, rather than one with a zero.
	if (const int ooban = MixResult::getOoban(); ooban >= 1)
		setLabel(lines.emplace_back(createArmatureLevelUpStatus("anim15")), "txt_dummy9",
		         comController::addComma(ooban), gainSize, yellow, right);
}

Ref<Label> MixLayerBase::createLabel(const std::string& text, float size, Color color, TEXT_ANCHOR anchor)
{
	Ref<Label> label = Label::create(text, "copy/fonts/FOT-TelopMinPro-E.ttf", size);
	label->setFillColor(color);
	// The anchor decides which way the text grows from its bone: a left label starts there and a
	// right one ends there.
	label->setAnchorPoint(anchor == left ? 0 : anchor == right ? 1 : 0.5f, 0.5f);
	return label;
}

void MixLayerBase::setLabel(Armature* armature, std::string_view bone, const std::string& text, float size, Color color,
                            TEXT_ANCHOR anchor)
{
	if (Bone* const place = armature->getBone(bone)) {
		place->setDisplay(0, createLabel(text, size, color, anchor));
		// Lets the label fade together with its bone.
		place->setCascadeOpacity(true);
	}
}
