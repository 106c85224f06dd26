// The base of the battle's two dialogs: a layout that grows in over the dimmed screen, and shrinks out.
#pragma once

#include "engine/ui/LayoutGroup.h"
#include "util/Game.h"

class battleUI_DialogBase : public Node {
public:
	/// Shows it; it is hidden until then.
	void setDialog();
	virtual void close_button_push();

	void draw(Canvas& canvas) override;
	void onExit() override;

protected:
	/// Never null; an empty group when the file is missing.
	LayoutGroup* loadLayout(std::string_view name);
	LayoutGroup* getLayout() const { return layout_; }

	void setFadeIn();
	/// A dialog that is leaving takes no more touches, and leaves once.
	void setFadeOut();
	virtual void fadeinend() {}
	virtual void fadeoutend() { setVisible(false); }

private:
	Ref<LayoutGroup> layout_;
	bool isLeaving_ = false;
};
