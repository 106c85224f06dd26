/*
 * Gives a stacked cell its tag, its data, its page and its content, and passes back key changes on
 * to the page.
 */
#include "Classes/WithFooterScene/Common/PageCell.h"

#include "Classes/kamostudioUtil/Ui.h"

bool PageCell::setUp(int tag, Dictionary* param, ParentLayerBackkeyInterface* page)
{
	// All three are set before `init`, so that an override of it can already read them.
	setTag(tag);
	setParam(param);
	setParentLayerBackkeyInterface(page);
	return init();
}

void PageCell::setParentLayerBackkeyInterface(ParentLayerBackkeyInterface* page)
{
	// Kept as an Object because the weak reference needs one; the getter casts back and gives null
	// once the page is gone.
	page_ = dynamic_cast<Object*>(page);
}

ParentLayerBackkeyInterface* PageCell::getParentLayerBackkeyInterface() const
{
	return dynamic_cast<ParentLayerBackkeyInterface*>(page_.get());
}

void PageCell::setParentBackkeyEnable(bool enable)
{
	if (ParentLayerBackkeyInterface* const page = getParentLayerBackkeyInterface())
		page->setParentBackkeyEnable(enable);
}

void PageCell::updateLayerWithCellBase(const UIWidgetCell::Cells& cells)
{
	for (std::size_t i = cells.size(); i-- > 0;)
		if (auto* const cell = as<PageCell>(cells[i]->getNode()))
			cell->updateLayer();
}

bool PageCell::setContent(Ref<Widget> layout)
{
	// `content_` is weak: adding the widget as a child is what keeps it alive.
	content_ = WidgetTree(layout).find("img_size");
	if (content_)
		addChild(content_.get());
	return bool(content_);
}

bool PageCell::loadContent(std::string_view layout)
{
	return setContent(ui::tryLoad(layout));
}
