#include "Classes/WithFooterScene/Etc/CreditTextViewWindow.h"

#include "Classes/layer/TouchOrder.h"
#include "engine/graphics/Canvas.h"

#include <cmath>

static constexpr int linesAWindow = 40;
static constexpr float fontSize = 22;

static float getLineHeight()
{
	return engine::getLineHeight("", fontSize);
}

Ref<CreditTextViewWindow> CreditTextViewWindow::create(Size room)
{
	return make<CreditTextViewWindow>(room);
}

bool CreditTextViewWindow::init(Size room)
{
	room_ = {room.width, room.height - std::fmod(room.height, getLineHeight())}; // so that no line is cut at first
	content_ = Node::create();
	addChild(content_);
	scheduleUpdate();
	return true;
}

// --- windows ---------------------------------------------------------------------------------------------------------

void CreditTextViewWindow::setTextNew(std::string text)
{
	text_ = std::move(text);
	lines_ = {0};
	for (std::size_t end = text_.find('\n'); end != std::string::npos; end = text_.find('\n', end + 1))
		lines_.push_back(end + 1);
	furthest_.reset();
	setTextChg(0, Kind::first);
}

void CreditTextViewWindow::setTextChgUp()
{
	setTextChg(std::max(start_ - linesAWindow, 0), Kind::before);
}

void CreditTextViewWindow::setTextChgDown()
{
	setTextChg(startAfter_, Kind::after);
}

void CreditTextViewWindow::setTextChg(int start, Kind kind)
{
	const int end = std::min(start + linesAWindow, int(lines_.size()));
	const bool isLast = end == int(lines_.size());
	// Without the line break at its end: the next window begins right below.
	const std::size_t from = lines_[std::size_t(start)], to = isLast ? text_.size() : lines_[std::size_t(end)] - 1;
	const Ref<Label> label =
	    Label::create(std::string_view(text_).substr(from, to - from), {.size = fontSize, .box = {room_.width, 0}});
	label->setAnchorPoint(0, 1);

	const float height = label->getContentSize().height;
	float top = 0;
	if (kind == Kind::first) {
		content_->removeAllChildren();
	} else {
		if (previous_)
			previous_->removeFromParent();
		previous_ = window_;
		top = previous_->getPositionY() + (kind == Kind::before ? height : -previous_->getContentSize().height);
	}
	label->setPosition(0, top);
	content_->addChild(label);
	window_ = label;
	start_ = start;
	startAfter_ = end;

	// A window below another is needed until its top has sunk below the room; one above another from when its top comes
	// into sight until its bottom has gone. A line more on the far side, so that a trembling finger changes nothing.
	const float line = getLineHeight();
	lower_ = kind == Kind::before ? -top : -top - room_.height - line;
	upper_ = kind == Kind::before ? -top + height + line : -top - room_.height + height;
	if (isLast) // a text lower than the room stays where it is
		furthest_ = upper_ = std::max(upper_, 0.f);
}

// --- moving ----------------------------------------------------------------------------------------------------------

void CreditTextViewWindow::move()
{
	float y = content_->getPositionY() + speed_;
	if (y < 0)
		y = 0;
	else if (furthest_ && y > *furthest_)
		y = *furthest_;

	content_->setPositionY(std::clamp(y, lower_, std::max(lower_, upper_)));
	isFrozen_ = y < lower_ || y > upper_;
	if (y < lower_)
		setTextChgUp();
	else if (y > upper_)
		setTextChgDown();
}

void CreditTextViewWindow::update(float)
{
	static constexpr float slowing = 0.85f;
	if (isFrozen_ || isTouching_)
		return;
	move();
	speed_ *= slowing;
}

void CreditTextViewWindow::onEnter()
{
	listenToTouches(touchOrder::beforePopup, false); // the popup that it is part of still gets its touches
	listenToWheel();
	Sprite::onEnter();
}

bool CreditTextViewWindow::touchBegan(Touch& touch)
{
	speed_ = 0;
	lastTouch_ = touch.getLocation();
	isTouching_ = true;
	isFrozen_ = false;
	return true;
}

void CreditTextViewWindow::touchMoved(Touch& touch)
{
	if (isFrozen_)
		return;
	speed_ = touch.getLocation().y - lastTouch_.y;
	lastTouch_ = touch.getLocation();
	move();
}

bool CreditTextViewWindow::turnWheel(Point, float steps)
{
	static constexpr float speedAStep = 12; // glides about three lines
	speed_ = (isFrozen_ ? 0 : speed_) - steps * speedAStep;
	isFrozen_ = false;
	return true;
}

void CreditTextViewWindow::visit(Canvas& canvas)
{
	canvas.pushClip(getWorldTransform().apply(Rect{0, -room_.height, room_.width, room_.height}));
	Sprite::visit(canvas);
	canvas.popClip();
}
