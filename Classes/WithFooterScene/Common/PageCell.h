// The base of what a CellPageLayer stacks. A factory makes one and calls `setUp`.
#pragma once

#include "Classes/WithFooterScene/Common/ParentLayerBackkeyInterface.h"
#include "Classes/org/UIWidgetCell.h"
#include "engine/ui/Widget.h"

class PageCell : public Widget {
public:
	/// Takes all three, and calls `init`, which gives the cell its content.
	bool setUp(int tag, Dictionary* param, ParentLayerBackkeyInterface* page);

	virtual void setParam(Dictionary* param) { param_ = param; }
	/// May be null.
	Dictionary* getParam() const { return param_; }
	/// Fills the content from the data pool; it may change its height.
	virtual void updateLayer() {}
	virtual Size getCellSize() const { return content_ ? content_->getSize() : Size(); }
	virtual void adjustPosition(Widget*) {}

	/// The page is followed weakly.
	void setParentLayerBackkeyInterface(ParentLayerBackkeyInterface* page);
	ParentLayerBackkeyInterface* getParentLayerBackkeyInterface() const;
	void setParentBackkeyEnable(bool enable);

	/// `updateLayer` of all, from the last to the first.
	static void updateLayerWithCellBase(const UIWidgetCell::Cells& cells);

protected:
	/// The widget "img_size" of the layout, or the layout itself when that is it, becomes the cell's content. The cell
	/// is placed by its upper left corner, so the content hangs from there (anchor 0, 1). False when there is none.
	bool setContent(Ref<Widget> layout);
	/// The same for a layout file, named as getLayoutFile takes it.
	bool loadContent(std::string_view layout);
	Widget* getContent() const { return content_; }

private:
	Ref<Dictionary> param_;
	Weak<Widget> content_;
	Weak<Object> page_;
};
