/*
 * Builds a scrolling row of page buttons by copying the layout's sample button, and reports the
 * page that is tapped through onPage_. setPageButton is to be called once after create, as it adds
 * buttons without removing earlier ones. After that current_ follows the taps and the scroll
 * events drive the arrows.
 */
#include "Classes/WithFooterScene/Exchange/ExchangePageBar.h"

#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/TouchOrder.h"
#include "engine/ui/Widget.h"

static constexpr int pageTag = 11810; // plus the page's number

Ref<ExchangePageBar> ExchangePageBar::create(std::string_view layout, Callback<int> onPage)
{
	const Ref<ExchangePageBar> bar = make<ExchangePageBar>();
	const Ref<Widget> root = ui::load(layout);
	root->setTouchable(false);
	bar->addWidget(root);
	bar->setTouchPriority(touchOrder::onPage - 1);
	bar->onPage_ = std::move(onPage);
	return bar;
}

void ExchangePageBar::setPageButton(int current, int count)
{
	static constexpr int samples = 6;

	auto* const scroll = getByName<ScrollView>("Scroll_layer");
	const Button* const sample = getByName<Button>("btn_page_0");
	const Widget* const second = getByName("btn_page_1");
	// A layout that lacks one of these three is left as it is.
	if (!scroll || !sample || !second)
		return;
	// The gap between the first two samples sets the spacing: with samples at 40 and 120, page 3
	// lands at 200.
	const float step = second->getPositionX() - sample->getPositionX();
	for (int page = 1; page <= count; ++page) {
		const Ref<Button> button = as<Button>(sample->clone());
		// A name without a number, so that hiding the samples by name below doesn't hit the
		// copies.
		button->setName("btn_page");
		button->setPositionX(sample->getPositionX() + step * float(page - 1));
		button->setTap({this, &ExchangePageBar::pushPageButton});
		UIWidgetUtil::setLabel(button, "txt_btn_page", page);
		scroll->addChild(button, 0, pageTag + page);
		if (page == current)
			current_ = button;
	}
	UIWidgetUtil::selected(current_);
	for (int i = 0; i < samples; ++i)
		UIWidgetUtil::setVisible(this, format("btn_page_%d", i), false);

	// Up to five pages need neither scrolling nor arrows.
	if (count < samples)
		return showArrows(false, false);
	// With a step of 80 and 8 pages the inside is 640 wide, and page 2 starts at 25 percent.
	scroll->setInnerSize({step * float(count), scroll->getInnerSize().height});
	scroll->jumpToPercent(100 * float(current) / float(count));
	showArrows(current != samples, current == samples || current + samples != count);
	scroll->setEvent({this, &ExchangePageBar::scrollEvent});
}

void ExchangePageBar::showArrows(bool left, bool right)
{
	UIWidgetUtil::setVisible(this, "img_arrow_L", left);
	UIWidgetUtil::setVisible(this, "img_arrow_R", right);
}

void ExchangePageBar::scrollEvent(ScrollView*, ScrollView::Event event)
{
	using enum ScrollView::Event;
	// At either end the arrow on that side goes out; while scrolling between them both are shown.
	if (event == left || event == right || event == scrolling)
		showArrows(event != left, event != right);
	else
		LOG_DEBUG("scrollEvent type %d", int(event));
}

void ExchangePageBar::pushPageButton(Widget* button)
{
	// The old button is released before current_ moves on, since afterwards nothing here would
	// point to it.
	ui::setChosen(current_, false);
	current_ = as<Button>(button);
	ui::setChosen(current_, true);
	// Tag 11813 answers page 3.
	onPage_(button->getTag() - pageTag);
}
