/*
 * Slides a strip of banners sideways in an endless round, moved by a timer, swipes, arrows and
 * page buttons. Copies of the last and the first banner stand at the two ends, and moveend jumps
 * from a copy to its original, which looks the same. initWithBannerList comes first: without its
 * list, loading, page buttons and touches do nothing. rotationStart then sets the timer going and
 * lets touches in. After each move moveend schedules the next, so the round keeps itself running.
 */
#include "Classes/layer/kamostudioRotationBanner.h"

#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/TouchOrder.h"
#include "engine/scene/Action.h"
#include "engine/scene/Sprite.h"
#include "engine/scene/Stage.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/ScrollView.h"

static constexpr int pictureTag = 100000; // of the first one in the wrapped list
static constexpr float moveSeconds = 0.5f;

kamostudioRotationBanner::~kamostudioRotationBanner() = default;

// --- setting up ------------------------------------------------------------------------------------------------------

bool kamostudioRotationBanner::initWithBannerList(Widget* root, const Array* banners)
{
	root_ = root;
	// Without a root there is no list either, and the other methods check for that; it doesn't
	// count as a failure.
	if (!root)
		return true;
	const Ref<Array> all = Array::create();
	if (banners)
		for (const Ref<Object>& banner : *banners)
			all->append(takeBanner(banner));
	if (all->isEmpty()) {
		root->setVisible(false);
		return true;
	}
	strip_ = root->getByName("img_banner_dummy");
	const Widget* const center = root->getByName("img_banner_center");
	const Widget* const right = root->getByName("img_banner_right");
	origin_ = strip_ ? strip_->getPosition() : Point();
	// The way from one banner to the next is measured in the layout, between the center and the
	// right placeholder.
	step_ = center && right ? right->getPosition() - center->getPosition() : Point();
	touchArea_ = UIWidgetUtil::getBoundingBox(root->getByName("scroll_banner"), false);
	UIWidgetUtil::setButtonSelector(root, "btn_banner_left", {this, &kamostudioRotationBanner::previous});
	UIWidgetUtil::setButtonSelector(root, "btn_banner_right", {this, &kamostudioRotationBanner::next});
	listenToTouches(touchOrder::behindPopup, false);

	// Banners A, B, C become C, A, B, C, A. The originals thus have the indices 1 to 3, which are
	// also their page numbers, and 0 and 4 are the copies.
	list_ = Array::create();
	list_->append(all->getLast());
	list_->append(*all);
	list_->append(all->getFirst());

	for (int i = 0; strip_ && i < list_->size(); ++i) {
		const bool isCopy = i == 0 || i == list_->size() - 1;
		const Ref<Sprite> picture = Sprite::create();
		picture->setPosition(step_ * float(i));
		strip_->addNode(picture, isCopy ? 0 : 1, pictureTag + i);
	}
	return true;
}

Ref<Object> kamostudioRotationBanner::takeBanner(Object* entry) const
{
	return as<Text>(entry);
}

std::string kamostudioRotationBanner::getFile(const Object* banner) const
{
	return textOf(banner);
}

void kamostudioRotationBanner::loadStartBannerList()
{
	if (!list_)
		return;
	loader_ = TextureLoadAsync::create();
	// The copies are loaded as well, since each has a sprite of its own. The tag ties a file to
	// its sprite, so pictures may arrive in any order.
	for (int i = 0; i < list_->size(); ++i)
		loader_->addTextureFile(getFile(list_->get(i)), pictureTag + i,
		                        {this, &kamostudioRotationBanner::pictureLoaded});
	loader_->loadStart();
}

void kamostudioRotationBanner::pictureLoaded(TextureLoadAsync::FileData* file)
{
	auto* const picture = strip_ ? as<Sprite>(strip_->getNodeByTag(file->getTag())) : nullptr;
	if (!picture)
		return;
	if (file->getTexture())
		picture->setTexture(file->getTexture());
	else
		LOG_WARNING("バナー画像作成失敗%s", file->getFile().c_str());
}

void kamostudioRotationBanner::setPageBtns(const std::string& layout, float spacing)
{
	Widget* const model = root_ ? root_->getByName("btn_page_dummy") : nullptr;
	auto* const parent = model ? as<Widget>(model->getParent()) : nullptr;
	if (!parent || !list_)
		return;
	model->setVisible(false);

	const int count = getBannerCount();
	// Centers the row on the model. With a spacing of 40, three buttons stand at -40, 0 and 40; an
	// even number moves a quarter of the spacing further left, so four stand at -70, -30, 10 and
	// 50.
	const float offset = -float(count - 1) * spacing / 2 - (count % 2 == 0 ? spacing / 4 : 0);
	for (int i = 0; i < count; ++i) {
		// The layout is loaded anew for each button, because the button is taken out of it. Its
		// tag is the page number, which updatePageButtons and pushPage rely on.
		const Ref<Widget> file = layouts::load(layout);
		const Ref<Button> button = file ? file->getByName<Button>("btn_page") : nullptr;
		if (!button)
			return;
		button->removeFromParent();
		button->setAnchorPoint(model->getAnchorPoint());
		button->setPosition(model->getPosition() + Point{float(i) * spacing + offset, 0});
		button->setTap({this, &kamostudioRotationBanner::pushPage});
		parent->addChild(button, model->getZOrder() + 1, i + 1);
		pageButtons_.emplace_back(button);
	}
	updatePageButtons();
}

void kamostudioRotationBanner::updatePageButtons()
{
	for (const Weak<Button>& button : pageButtons_)
		if (button)
			UIWidgetUtil::enable(button, button->getTag() != page_);
}

// --- moving ----------------------------------------------------------------------------------------------------------

void kamostudioRotationBanner::rotationStart()
{
	static constexpr float usualWait = 2;
	if (strip_)
		strip_->setPosition(getPlace(target_));
	rotationStart(usualWait);
}

void kamostudioRotationBanner::rotationStart(float seconds)
{
	// Kept for the automatic moves that follow, not just for this one.
	wait_ = seconds;
	if (getBannerCount() > 1)
		setBannerPage(target_ + 1);
	isTouchable_ = true;
}

void kamostudioRotationBanner::setBannerPage(int page)
{
	static constexpr float pause = 0.1f; // between the decision and the move
	if (!strip_)
		return;
	state_ = State::scheduled;
	// Drops whatever was waiting or moving, so the strip has one sequence at a time and the newest
	// target wins.
	strip_->stopAllActions();
	target_ = page;
	strip_->runAction(sequence(wait(wait_), call({this, &kamostudioRotationBanner::delayend}), wait(pause),
	                           engine::moveTo(moveSeconds, getPlace(page)),
	                           call({this, &kamostudioRotationBanner::moveend})));
}

void kamostudioRotationBanner::moveAtOnce(int page)
{
	// setBannerPage reads the wait while it builds the sequence, so the usual value can return
	// right after. Only the short pause is left before this move.
	const float usual = std::exchange(wait_, 0);
	setBannerPage(page);
	wait_ = usual;
}

void kamostudioRotationBanner::delayend()
{
	state_ = State::moving;
	// The wait ran out under a finger: the move is called off, and the strip stays where the
	// player holds it.
	if (isFingerDown_) {
		strip_->stopAllActions();
		state_ = State::settled;
		target_ = page_;
	}
}

void kamostudioRotationBanner::moveend()
{
	const int count = getBannerCount();
	if (count == 0)
		return;
	// With three banners, page 4 is the copy of the first and becomes 1, and page 0 is the copy of
	// the last and becomes 3.
	if (target_ == 0 || target_ > count) { // from a copy to the banner itself
		target_ = target_ == 0 ? count : 1;
		strip_->setPosition(getPlace(target_));
	}
	page_ = target_;
	setBannerPage(target_ + 1);
	if (isFingerDown_)
		strip_->stopAllActions();
	updatePageButtons();
	// Has to come last, since setBannerPage has just set `scheduled`. Touches and arrows are
	// accepted only in `fresh` or `settled`, so they work during the wait for the next move.
	state_ = State::settled;
}

// --- touches ---------------------------------------------------------------------------------------------------------
// While the next move waits, the target is one ahead of the banner that shows. A touch makes page and target equal, so
// from then on the banner that shows is page - 1.

bool kamostudioRotationBanner::touchBegan(Touch& touch)
{
	if (!isTouchable_ || !list_ || !root_) {
		LOG_DEBUG("kamostudioRotationBanner: no banner list");
		return false;
	}
	if (!touchArea_.contains(touch.getLocationIn(root_)))
		return false;
	dragStart_.reset();
	dragged_ = 0;
	// One that moves isn't held, but even there a swipe is no tap on the button that lies over it.
	isFingerDown_ = state_ == State::fresh || state_ == State::settled;
	if (isFingerDown_)
		page_ = target_;
	return true;
}

void kamostudioRotationBanner::touchMoved(Touch& touch)
{
	if (!strip_ || getBannerCount() < 2) // a single banner has nowhere to go
		return;
	if (!dragStart_) {
		const Point way = touch.getLocation() - touch.getStart();
		if (std::abs(way.x) < std::max(ScrollView::dragStart, std::abs(way.y)))
			return; // it may be a tap, by a hand that isn't still, or scrolls the page
		// Measured from here and not from where the finger came down, so the strip doesn't jump by
		// the distance that was needed to recognize the swipe.
		dragStart_ = touch.getLocation();
		LayoutGroup::takeOver(touch, root_); // from the button that lies over the banners
	}
	if (!isFingerDown_)
		return;
	strip_->stopAllActions();
	// Positive when the finger goes left, towards the next banner.
	dragged_ = (dragStart_->x - touch.getLocation().x) * Stage::contentScale;
	strip_->setPosition(getPlace(float(target_ - 1)) - Point{dragged_, 0});
}

void kamostudioRotationBanner::touchEnded(Touch&)
{
	static constexpr float farEnough = 320;

	if (!std::exchange(isFingerDown_, false) || !list_ || !strip_)
		return;
	if (!dragStart_) {
		state_ = State::settled;
		target_ = page_;
		return;
	}
	// The target is one ahead of the banner that shows. With banner 2 showing it is 3: far to the
	// right gives 1, a short drag gives 2 and slides back, far to the left keeps 3. From banner 1
	// the way back leads to 0, the copy of the last, and moveend sorts that out.
	if (dragged_ < -farEnough)
		target_ -= 2;
	else if (dragged_ < farEnough)
		target_ -= 1;
	state_ = State::moving;
	strip_->stopAllActions();
	// There is no wait or pause here, unlike in setBannerPage: the strip follows on from the
	// finger. moveend then starts the timer again.
	strip_->runAction(sequence(call({this, &kamostudioRotationBanner::delayend}),
	                           engine::moveTo(moveSeconds, getPlace(float(target_))),
	                           call({this, &kamostudioRotationBanner::moveend})));
}

// --- buttons ---------------------------------------------------------------------------------------------------------

bool kamostudioRotationBanner::canStep() const
{
	return (state_ == State::fresh || state_ == State::settled) && isSettled() && getBannerCount() > 1;
}

void kamostudioRotationBanner::previous()
{
	// Both arrows count from page_ as touchBegan left it, one ahead of the banner that shows. With
	// banner 2 showing page_ is 3, so this goes to 1 and next() to 3.
	if (canStep())
		moveAtOnce(page_ - 2);
}

void kamostudioRotationBanner::next()
{
	if (canStep())
		moveAtOnce(page_);
}

void kamostudioRotationBanner::pushPage(Widget* button)
{
	ui::playTap();
	// Unlike the arrows, a page button also works during a move and redirects it. Only a press for
	// the page already being approached is ignored, as it would stop the strip and start again.
	if (state_ != State::moving || button->getTag() != target_)
		moveAtOnce(button->getTag());
}

void kamostudioRotationBanner::onExit()
{
	Layer::onExit();
	stopListeningToTouches();
	// The strip hangs in the tree of root_, which isn't removed here, and its actions call back
	// into this object.
	if (strip_)
		strip_->stopAllActions();
	if (loader_)
		loader_->remove();
	loader_ = nullptr;
	// Without the list, a late touch or call for loading or page buttons ends at its first check.
	list_ = nullptr;
	removeAllChildren();
}
