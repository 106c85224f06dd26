// The touch layer that holds one widget tree. It may hang anywhere: in a scene, a sprite, a table cell, another widget.
//
// A touch goes to the topmost widget under the finger that is touchable and shown there; that widget has it alone. The
// group claims and swallows what a widget took. When none did, the touch goes on to the next handler.
#pragma once

#include "engine/scene/Layer.h"
#include "engine/ui/Widget.h"

namespace engine {

class LayoutGroup : public Layer {
public:
	static Ref<LayoutGroup> create();
	LayoutGroup();
	bool init() override;

	/// Any number of widgets; most groups hold one, the root of a layout.
	void addWidget(Ref<Widget> widget, int z = 0);

	/// The widget that holds all others, as large as the design area.
	Widget* getRoot() const { return root_.get(); }
	/// Look-up starts at the root.
	Widget* getByName(std::string_view name) const;
	template <class T>
	T* getByName(std::string_view name) const
	{
		return as<T>(getByName(name));
	}

	/// 0 at the start. Can be changed at any time.
	virtual void setTouchPriority(int priority);
	int getTouchPriority() const { return touchPriority_; }
	/// On at the start. Off: no widget of the group takes touches.
	void setTouchEnabled(bool on) override;
	bool isTouchEnabled() const { return widgetsTouchable_; }

	/// Overrides may claim touches beyond the widgets'. Can be fed by hand.
	bool touchBegan(Touch& touch) override;
	void touchMoved(Touch& touch) override;
	void touchEnded(Touch& touch) override;
	void touchCancelled(Touch& touch) override;

	void onEnter() override;
	void onExit() override;

	/// A scroller (see Scroller.h) takes a running touch over, whichever group holds it: the widget below hears
	/// "cancelled", and the rest of the touch goes to `by`. Scrollers call it when a drag begins, also when the press
	/// was their own, so that those around them leave it alone.
	static void takeOver(Touch& touch, Node* by);

private:
	void listen();

	Ref<Widget> root_;
	int touchPriority_ = 0;
	bool widgetsTouchable_ = true;
};

} // namespace engine
