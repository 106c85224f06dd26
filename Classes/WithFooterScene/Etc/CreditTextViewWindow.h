// A long text to be read by dragging it up. Only 40 of its lines are laid out at a time, the *window*, and those that
// were shown before it. Where a window ends the text stops, until the next drag.
#pragma once

#include "engine/scene/Label.h"
#include "engine/scene/Sprite.h"
#include "engine/ui/Wheel.h"
#include "util/Game.h"

class CreditTextViewWindow : public Sprite, public WheelListener {
public:
	/// Room for the text below the view's place; what lies outside is cut off.
	static Ref<CreditTextViewWindow> create(Size room);
	bool init(Size room);

	/// Shows its beginning.
	void setTextNew(std::string text);
	/// The window before, and the one after.
	void setTextChgUp();
	void setTextChgDown();

	/// The line with which the window begins, from 0.
	int getStartLine() const { return start_; }
	/// How far the text has been moved up, in points.
	float getTextPosition() const { return content_->getPositionY(); }

	void onEnter() override;
	/// Lets the text glide on.
	void update(float) override;
	void visit(Canvas& canvas) override;

	bool touchBegan(Touch& touch) override;
	void touchMoved(Touch& touch) override;
	void touchEnded(Touch&) override { isTouching_ = false; }
	void touchCancelled(Touch&) override { isTouching_ = false; }
	bool turnWheel(Point, float steps) override;

private:
	enum class Kind { first, before, after };
	void setTextChg(int start, Kind kind);
	void move();

	std::string text_;
	std::vector<std::size_t> lines_; // where each begins
	Size room_;

	Ref<Node> content_;
	Weak<Label> window_, previous_;
	int start_ = 0, startAfter_ = 0;
	float lower_ = 0, upper_ = 0; // the text's positions between which the window is enough
	std::optional<float> furthest_;

	Point lastTouch_;
	float speed_ = 0; // points a frame
	bool isTouching_ = false, isFrozen_ = false;
};
