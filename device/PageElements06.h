// litehtml 0.6, of Debian 12 and 13, for PageElements.h.
#pragma once

#include "device/PageClock.h"
#include "device/PageStyle.h"

#include <string>
#include <string_view>
#include <vector>

namespace device {

// Brings the calls of 0.6 into the form of 0.9: the library calls the private overloads, which
// hand on to the public ones that a container has to define.
class PageContainer : public litehtml::document_container {
public:
	virtual void draw_background(litehtml::uint_ptr, const std::vector<litehtml::background_paint>& layers) = 0;
	virtual void set_clip(const litehtml::position& place, const litehtml::border_radiuses& radii) = 0;

protected:
	~PageContainer() = default;

private:
	void draw_background(litehtml::uint_ptr target, const litehtml::background_paint& layer) final
	{
		draw_background(target, std::vector{layer});
	}
	void set_clip(const litehtml::position& place, const litehtml::border_radiuses& radii, bool validX,
	              bool validY) final
	{
		// An axis that isn't valid gets a span from -1000000 to 1000000, so that only the other
		// one cuts.
		constexpr int endless = 1000000;
		litehtml::position clip = place;
		if (!validX)
			clip.x = -endless, clip.width = 2 * endless;
		if (!validY)
			clip.y = -endless, clip.height = 2 * endless;
		set_clip(clip, radii);
	}
};

// Stands in for one of the library's element classes. Styling, setting and placing look at the
// clock first and then leave the work to Tag; TimeIsUp passes from there through the library to
// whoever began the work.
template <class Tag>
class TimedTag final : public Tag {
public:
	TimedTag(PageClock& clock, const litehtml::document::ptr& document) : Tag(document), clock_(clock) {}

	void apply_stylesheet(const litehtml::css& sheet) override
	{
		clock_.check();
		Tag::apply_stylesheet(sheet);
	}
	void parse_styles(bool isAgain) override
	{
		clock_.check();
		Tag::parse_styles(isAgain);
	}
	int render(int x, int y, int width, bool isSecond) override
	{
		clock_.check();
		return Tag::render(x, y, width, isSecond);
	}
	int place_element(const litehtml::element::ptr& element, int width) override
	{
		clock_.check();
		return Tag::place_element(element, width);
	}
	void draw_background(litehtml::uint_ptr target, int x, int y, const litehtml::position* clip) override
	{
		if (this->get_display() == litehtml::display_table_row)
			this->m_pos.y = 0; // a caption has moved it as well as its cells, which getPlace adds up
		Tag::draw_background(target, x, y, clip);
	}

private:
	// Not owned: the clock has to be there for as long as the element is styled or set.
	PageClock& clock_;
};

inline std::vector<litehtml::element::ptr> getChildren(const litehtml::element::ptr& element)
{
	std::vector<litehtml::element::ptr> children(element->get_children_count());
	for (std::size_t i = 0; i < children.size(); ++i)
		children[i] = element->get_child(int(i));
	return children;
}

inline litehtml::style_display getDisplay(const litehtml::element::ptr& element)
{
	return element->get_display();
}

inline litehtml::position getPlace(const litehtml::element::ptr& element)
{
	// The placement is that of the content alone. With 100 of width, a padding of 5 and a border
	// of 1 on both sides, the place is 112 wide.
	litehtml::position place = element->get_placement();
	place += element->get_paddings();
	place += element->get_borders();
	return place;
}

/// This version leaves the items of numbered lists without their numbers.
inline void numberItems(const litehtml::element::ptr& element)
{
	// Only direct "li" children are counted, and a list within an item counts for itself in the
	// call below: start="3" gives 3, 4, 5.
	const bool isNumbered = std::string_view(element->get_tagName()) == "ol";
	int number = std::atoi(element->get_attr("start", "1"));
	for (const auto& child : getChildren(element)) {
		if (isNumbered && std::string_view(child->get_tagName()) == "li")
			child->set_attr("list_index", std::to_string(number++).c_str());
		numberItems(child);
	}
}

inline litehtml::document::ptr parsePage(const std::string& html, PageContainer& container)
{
	// Read at the first page, then shared by the later ones and kept until the program ends.
	static auto* look = [] {
		auto* made = new litehtml::context;
		made->load_master_stylesheet(pageStyle);
		return made;
	}();
	// The document keeps pointing to the container and gives its fonts back through it, so the
	// container has to outlive it.
	auto document = litehtml::document::createFromUTF8(html.c_str(), &container, look);
	if (const auto root = document->root())
		numberItems(root);
	return document;
}

} // namespace device
