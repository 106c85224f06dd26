// litehtml 0.9 for PageElements.h.
#pragma once

#include "device/PageClock.h"
#include "device/PageStyle.h"

#include <litehtml/render_inline.h>
#include <string>

#ifdef __SANITIZE_ADDRESS__
/// This version deletes parts of its lines as what they derive from, for which the checker would end the program.
extern "C" [[gnu::used]] inline const char* __asan_default_options()
{
	return "new_delete_type_mismatch=0";
}
#endif

namespace device {

using PageContainer = litehtml::document_container;

/// A box within a line. For each block in its midst the library copies it and all that follows, and for each float it
/// sets the line anew.
class TimedInline final : public litehtml::render_item_inline {
public:
	TimedInline(PageClock& clock, const litehtml::element::ptr& element) : render_item_inline(element), clock_(clock) {}

	std::shared_ptr<render_item> clone() override
	{
		clock_.check();
		return std::make_shared<TimedInline>(clock_, src_el());
	}
	void add_inline_box(const litehtml::position& box) override
	{
		clock_.check();
		render_item_inline::add_inline_box(box);
	}

private:
	PageClock& clock_;
};

template <class Tag>
class TimedTag final : public Tag {
public:
	TimedTag(PageClock& clock, const litehtml::document::ptr& document) : Tag(document), clock_(clock) {}

	void apply_stylesheet(const litehtml::css& sheet) override
	{
		clock_.check();
		Tag::apply_stylesheet(sheet);
	}

	void compute_styles(bool isDeep) override
	{
		Tag::compute_styles(isDeep);
		partBlocks();
		litehtml::css_properties& look = this->css_w();
		if (this->is_root())
			look.set_display(litehtml::display_block); // without a box for it, the library ends the game
		if (this->is_inline() && look.get_clear() != litehtml::clear_none) { // it would never place a float behind it
			if (this->is_break()) {
				look.set_display(litehtml::display_block);
				for (const auto& line : this->children())
					line->css_w().set_display(litehtml::display_none);
			} else {
				look.set_clear(litehtml::clear_none);
			}
		}
		// The words below have theirs by now, and with this one the library asks is_white_space of all that it sets.
		if (look.get_white_space() == litehtml::white_space_pre)
			look.set_white_space(litehtml::white_space_nowrap);
		else if (look.get_white_space() == litehtml::white_space_pre_wrap)
			look.set_white_space(litehtml::white_space_pre_line);
	}

	std::shared_ptr<litehtml::render_item>
	create_render_item(const std::shared_ptr<litehtml::render_item>& parent) override
	{
		if (this->css().get_display() != litehtml::display_inline)
			return Tag::create_render_item(parent);
		const auto box = std::make_shared<TimedInline>(clock_, this->shared_from_this());
		box->parent(parent);
		for (const auto& child : this->children())
			if (const auto made = child->create_render_item(box))
				box->add_child(made);
		return box;
	}

	// What the library asks of each element again and again: before it styles and numbers it, and before it sets it in
	// a line or among blocks.
	const char* get_attr(const char* name, const char* otherwise) const override
	{
		clock_.check();
		return Tag::get_attr(name, otherwise);
	}
	bool is_white_space() const override
	{
		clock_.check();
		return Tag::is_white_space();
	}
	bool is_replaced() const override
	{
		clock_.check();
		return Tag::is_replaced();
	}

	void draw_background(litehtml::uint_ptr target, int x, int y, const litehtml::position* clip,
	                     const std::shared_ptr<litehtml::render_item>& box) override
	{
		if (this->css().get_display() == litehtml::display_table_row)
			box->pos().y = 0; // a caption has moved it as well as its cells, which getPlace adds up
		Tag::draw_background(target, x, y, clip, box);
	}

private:
	/// Behind a block with a frame this version lets its margin and the next one's lie in each other; 0.6 doesn't.
	void partBlocks()
	{
		float above = 0;
		for (const auto& child : this->children()) {
			if (child->is_white_space())
				continue;
			litehtml::css_properties& look = child->css_w();
			const bool isBlock = child->is_block_box() && !child->is_float();
			litehtml::css_margins margins = look.get_margins();
			if (isBlock && above > 0 && margins.top.val() > 0) {
				margins.top.set_value(margins.top.val() + above, litehtml::css_units_px);
				look.set_margins(margins);
			}
			const bool hasFrame = look.get_padding().bottom.val() > 0 || look.get_borders().bottom.width.val() > 0;
			above = isBlock && hasFrame ? margins.bottom.val() : 0;
		}
	}

	PageClock& clock_;
};

inline const auto& getChildren(const litehtml::element::ptr& element)
{
	return element->children();
}

inline litehtml::style_display getDisplay(const litehtml::element::ptr& element)
{
	return element->css().get_display();
}

inline litehtml::position getPlace(const litehtml::element::ptr& element)
{
	const auto parent = element->parent();
	const auto add = [width = parent ? parent->get_placement().width : 0](const auto& padding, const auto& border) {
		return padding.calc_percent(width) + border.width.calc_percent(width);
	};
	const auto& padding = element->css().get_padding();
	const auto& borders = element->css().get_borders();
	litehtml::margins frame;
	frame.left = add(padding.left, borders.left);
	frame.right = add(padding.right, borders.right);
	frame.top = add(padding.top, borders.top);
	frame.bottom = add(padding.bottom, borders.bottom);
	litehtml::position place = element->get_placement();
	place += frame;
	return place;
}

inline litehtml::document::ptr parsePage(const std::string& html, PageContainer& container)
{
	// Where breaks follow each other, this version's own leave no line empty.
	static const std::string look =
	    std::string(pageStyle) + "br { display: inline } br:before { content: '\n'; white-space: pre }";
	return litehtml::document::createFromString(html.c_str(), &container, look.c_str());
}

} // namespace device
