// A page set at a certain width. Setting it costs; drawing it is a walk along a list of what there is to see, however
// long the page.
#pragma once

#include "device/PageShapes.h"
#include "engine/graphics/Typeset.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace device {

class PageLayout {
public:
	/// What the page asks for from outside, by the address as it stands there and the page's or sheet's own base (which
	/// may be empty). What isn't there yet is none; set the page anew when it has come.
	struct Sources {
		std::function<engine::Ref<engine::Texture>(const std::string& address, const std::string& base)> findPicture;
		/// May change the base to the sheet's own address.
		std::function<std::string(const std::string& address, std::string& base)> findStyle;
	};

	/// The page has been through PageCleaner. Width and height of the view are in points.
	PageLayout(const std::string& html, int width, int height, Sources sources);
	~PageLayout();

	/// It takes too long to set (see PageClock): there is nothing of it to see.
	bool isGivenUp() const { return isGivenUp_; }
	/// What the setting took.
	double getSeconds() const { return seconds_; }

	float getHeight() const { return height_; }

	/// With the view's rectangle in the world; `scroll` is how far the page has moved up.
	void draw(engine::Canvas& canvas, const engine::Rect& view, float scroll) const;

	/// A link of the page: its address as it stands there, its text, and where it is seen, from the page's top left.
	struct Link {
		std::string address, text;
		std::vector<engine::Rect> places;
	};
	/// None where there is no link.
	std::optional<Link> findLink(engine::Point at) const;
	std::vector<Link> getLinks() const;

	/// How far down the element with that id, or anchor of that name, stands.
	std::optional<float> findPlace(std::string_view id) const;

	std::string getText() const;

	// What there is to see, in the page's order; places have y up, with the page's top at 0.
	struct Fill {
		PageShapes::Corners corners;
	};
	struct Words {
		engine::Ref<engine::Typeset> set;
		engine::Point at; // lower left corner
		engine::Color color;
		std::uint8_t opacity;
		bool isBold, isSlanted;
	};
	struct Picture {
		engine::Ref<engine::Texture> texture;
		engine::Rect to;
	};
	struct Clip {
		engine::Rect rect;
	};
	struct Unclip {};
	struct Item {
		float low, high; // what it covers, downward
		float width;
		std::variant<Fill, Words, Picture, Clip, Unclip> what;
	};

private:
	class Setter; // the library's side
	void writeDown();

	std::unique_ptr<Setter> setter_;
	std::vector<Item> items_;
	std::optional<engine::ColorF> background_;
	float height_ = 0;
	bool isGivenUp_ = false;
	double seconds_ = 0;
};

} // namespace device
