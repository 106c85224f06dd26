// A window onto a larger panel that a finger or the wheel moves. It clips.
//
// The inner container takes whatever is added. Its y is 0 when its bottom shows, and view height − inner height when
// its top shows; its x is 0 at the left end and negative further on. Both may be read and written directly. A
// background, as panels have it, stands still behind the content.
#pragma once

#include "engine/ui/ScrollAxis.h"
#include "engine/ui/Scroller.h"
#include "engine/ui/Widgets.h"

namespace engine {

class ScrollView : public Panel, public Scroller {
public:
	enum class Direction { vertical, horizontal, both };
	enum class Event {
		top = 0,
		bottom = 1,
		left = 2,
		right = 3, // reached
		scrolling = 4,
		bounceTop = 5,
		bounceBottom = 6,
		bounceLeft = 7,
		bounceRight = 8 // drawn beyond
	};
	/// Points along the direction that turn a press into a drag.
	static constexpr float dragStart = ScrollAxis::dragStart;

	static Ref<ScrollView> create(Size size = {}, Direction direction = Direction::vertical);
	ScrollView();

	void setSize(Size size) override;
	using Widget::setSize;

	Panel* getInner() const { return inner_.get(); }
	/// Never smaller than the view. The children keep their places, measured from its lower left corner; the distance
	/// from the top stays, clamped, so that a list at its top stays there.
	void setInnerSize(Size size);
	const Size& getInnerSize() const { return inner_->getSize(); }

	/// These go to the inner container.
	void addChild(Ref<Node> child, int z, int tag) override;
	using Widget::addChild;
	void removeChild(Node* child, bool cleanUp = true) override;
	void removeAllChildren(bool cleanUp = true) override;
	Widget* getHolder() const override { return inner_.get(); }
	/// And these ask it.
	std::vector<Ref<Node>> getChildren() const { return inner_->getChildren(); }
	int getChildrenCount() const { return inner_->getChildrenCount(); }
	Node* getChildByTag(int tag) const { return inner_->getChildByTag(tag); }
	template <class T>
	T* getChildByTag(int tag) const
	{
		return as<T>(getChildByTag(tag));
	}
	void removeChildByTag(int tag, bool cleanUp = true) { inner_->removeChildByTag(tag, cleanUp); }

	void setDirection(Direction direction) { direction_ = direction; }
	Direction getDirection() const { return direction_; }
	void setBounce(bool on) { bounce_ = on; }
	bool isBounce() const { return bounce_; }

	void jumpToTop();
	void jumpToBottom();
	/// 0 = top or left, 100 = bottom or right, clamped.
	void jumpToPercent(float percent);
	/// Slows down toward the end.
	void scrollToPercent(float percent, float seconds);
	/// Ends glides and slides. A content that was drawn beyond its end still comes back.
	void stopMotion();

	void setEvent(Callback<ScrollView*, Event> event) { event_ = std::move(event); }

	bool touchBegan(Touch& touch) override;
	void touchMoved(Touch& touch) override;
	void touchEnded(Touch& touch) override;
	void touchCancelled(Touch& touch) override;
	/// A press on a widget inside is watched too, and taken over when it becomes a drag.
	void watchTouch(Touch& touch, TouchPhase phase) override;
	/// The mouse wheel, up positive. False when there is nothing to scroll.
	bool scrollByWheel(float steps);
	Rect getWindow() const override { return getOwnRect(); }

	void onEnter() override;
	void update(float seconds) override;

protected:
	Ref<Widget> createSame() const override;
	void copyFrom(const Widget& other) override;

private:
	ScrollAxis::Range getRangeX() const;
	ScrollAxis::Range getRangeY() const;
	Point getPlace(float percent) const;
	void fit(Size view, Size inner);
	void jump(Point to);
	/// Tells the events of the way.
	void moveInner(Point to);
	bool isDrag(const Touch& touch) const;
	void startDrag(Touch& touch);
	void drag(const Touch& touch);
	void letGo();

	Ref<Panel> inner_;
	Direction direction_ = Direction::vertical;
	bool bounce_ = false, dragging_ = false;
	Point finger_; // in the world, when it was last heard of
	ScrollAxis x_, y_;
	Callback<ScrollView*, Event> event_;
};

} // namespace engine
