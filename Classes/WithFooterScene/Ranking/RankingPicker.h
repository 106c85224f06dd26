// The base of the popups that choose what a ranking shows. A choice is posted as a notice with {"select": its tag}, and
// the popup goes.
#pragma once

#include "engine/ui/LayoutGroup.h"
#include "util/Game.h"

class RankingPicker : public Layer {
public:
	/// Puts it into the running scene.
	void show();

protected:
	/// A layout of the pickers' folder, with "btn_close".
	bool build(const std::string& layout, const char* notice);
	void bindChoice(std::string_view button, int tag);

	Ref<LayoutGroup> group_;

private:
	void button_select(Widget* button);
	void button_close() { removeFromParent(); }

	const char* notice_ = nullptr;
};
