// Where a screen looks up a widget by name: a layout group's whole tree, or a widget and all below it. Both convert by
// themselves, so that one function serves the two.
#pragma once

#include "engine/ui/LayoutGroup.h"
#include "util/Game.h"

class WidgetTree {
public:
	WidgetTree(const LayoutGroup* group) : start_(group ? group->getRoot() : nullptr) {}
	WidgetTree(const Widget* start) : start_(start) {}
	template <class T>
	WidgetTree(const Ref<T>& start) : WidgetTree(start.get())
	{}
	template <class T>
	WidgetTree(const Weak<T>& start) : WidgetTree(start.get())
	{}

	/// Depth first, the start itself first; null when there is none, or when the first of that name is no T.
	template <class T = Widget>
	T* find(std::string_view name) const
	{
		return start_ ? as<T>(start_->getByName(name)) : nullptr;
	}
	/// Null when there was nothing to look in.
	Widget* getStart() const { return const_cast<Widget*>(start_); }

private:
	const Widget* start_;
};
