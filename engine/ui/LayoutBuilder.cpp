/*
 * Builds a tree of widgets from the Json of a layout. For each node, build makes the widget of its
 * kind, has the matching fill read the words for that kind, sets place and flags, and then calls
 * itself for the children. The word getters read from node_ and kind_, which the children
 * overwrite, so a node's own words have to be read before its children are built. LayoutPictures
 * finds the pictures and keeps each name with its result, by which isStillRight can tell later
 * whether the same names still lead to the same frames.
 */
#include "engine/ui/LayoutBuilder.h"

#include "engine/base/Log.h"
#include "engine/storage/Files.h"
#include "engine/ui/ScrollView.h"

namespace engine {

using layouts::Json;
using layouts::Kind;

// --- pictures --------------------------------------------------------------------------------------------------------

std::string LayoutPictures::getPath(std::string_view name) const
{
	// Files lie beside the layout, or in a folder beside its own.
	const std::size_t slash = folder_.rfind('/');
	// Joined from the parent folder, so that a name can lead to a neighbour: "../common/a.png" in
	// "ui/shop" becomes "shop/../common/a.png" below "ui". A folder without a slash has no parent
	// to start from. The result is empty when join gives none.
	if (slash == std::string::npos)
		return files::join(folder_, name).value_or("");
	return files::join(folder_.substr(0, slash), folder_.substr(slash + 1) + "/" + std::string(name)).value_or("");
}

Frame LayoutPictures::look(const std::string& name) const
{
	// A plain name is looked for among the known frames first, and only then as a file; one with a
	// slash is always a file.
	if (name.find('/') == std::string::npos)
		if (Frame frame = frames::find(name))
			return frame;
	const std::string path = getPath(name);
	return path.empty() ? Frame() : Frame::of(textures::load(path));
}

Frame LayoutPictures::find(std::string_view name)
{
	if (name.empty())
		return {};
	// Misses are kept as well, so a missing picture is searched for only once.
	for (const auto& [known, frame] : found_)
		if (known == name)
			return frame;
	const Frame& frame = found_.emplace_back(name, look(std::string(name))).second;
	// The log needs a terminated string, which the view may not be; the stored name is one.
	if (!frame)
		log::writeOnce(LogLevel::warning, "%s: no picture %s", folder_.c_str(), found_.back().first.c_str());
	return frame;
}

bool LayoutPictures::isStillRight() const
{
	// Looks again without found_. Names that were missing count too: if one has turned up since,
	// the answer is false.
	return std::all_of(found_.begin(), found_.end(), [this](const auto& one) { return look(one.first) == one.second; });
}

// --- words -----------------------------------------------------------------------------------------------------------

const Json* LayoutBuilder::find(const char* word) const
{
	const auto found = node_->FindMember(word);
	return found == node_->MemberEnd() ? nullptr : &found->value;
}

float LayoutBuilder::getNumber(const char* word, float otherwise) const
{
	const Json* value = find(word);
	return value ? float(value->GetDouble()) : otherwise;
}

int LayoutBuilder::getWhole(const char* word, int otherwise) const
{
	const Json* value = find(word);
	return value ? value->GetInt() : otherwise;
}

bool LayoutBuilder::isTrue(const char* word, bool otherwise) const
{
	const Json* value = find(word);
	return value ? value->GetBool() : otherwise;
}

std::string_view LayoutBuilder::getText(const char* word) const
{
	// The view points into the Json; a missing word and an empty text look the same.
	const Json* value = find(word);
	return value ? std::string_view(value->GetString(), value->GetStringLength()) : std::string_view();
}

Color LayoutBuilder::getColor(const char* word, Color otherwise) const
{
	const Json* value = find(word);
	return value ? layouts::toColor(value->GetString()) : otherwise;
}

Point LayoutBuilder::getPair(const char* word, Point otherwise) const
{
	const Json* value = find(word);
	// The value has to be an array of at least two numbers, x before y.
	return value ? Point{float((*value)[0].GetDouble()), float((*value)[1].GetDouble())} : otherwise;
}

Size LayoutBuilder::getSize(const char* word) const
{
	const Point pair = getPair(word, {});
	return {pair.x, pair.y};
}

template <class T>
T LayoutBuilder::getChoice(const char* word, T otherwise) const
{
	const Json* value = find(word);
	// The choices depend on the kind of widget too, so findWord has to know the word for kind_.
	// The result is cast as it is and has to agree with the values of T.
	return value ? T(layouts::getChoice(*layouts::findWord(word, kind_), value->GetString())) : otherwise;
}

Picture LayoutBuilder::getPicture(const char* word)
{
	Picture picture;
	// A missing word gives an empty name, for which find returns no frame and no warning.
	picture.frame = pictures_.find(getText(word));
	// Belongs to the node and not to one picture: all three pictures of a button get the same
	// inner part.
	if (const Json* inner = find("nineSlice")) {
		const auto at = [inner](unsigned i) { return float((*inner)[i].GetDouble()); };
		picture.nineSlice = true;
		picture.inner = {at(0), at(1), at(2), at(3)};
	}
	return picture;
}

void LayoutBuilder::setSize(Widget& widget, const Picture& picture, bool* fixed)
{
	// The flag tells the widget whether its size was given. If not, as in an ImageView, a picture
	// set later may change it.
	const bool given = find("size") != nullptr;
	widget.setSize(given ? getSize("size") : picture.frame.getSize());
	if (fixed)
		*fixed = given;
}

// --- widgets ---------------------------------------------------------------------------------------------------------

Ref<Widget> LayoutBuilder::build(const Json& node)
{
	node_ = &node;
	// The kind has to be a known one, as the result is used unchecked.
	kind_ = *layouts::findKind(getText("kind"));
	// The fill happens in here, before place and flags, which therefore have the last word and can
	// take what the widget has by now as their default.
	const Ref<Widget> widget = create(kind_);
	setPlace(*widget);
	setFlags(*widget);

	// Fetched before the loop, since each child's build changes node_ and doesn't put it back. No
	// word of this node may be read after that.
	const Json* children = find("children");
	if (children)
		for (const Json& child : children->GetArray()) {
			// setPlace has already given the child its order, which is passed on to addChild.
			const Ref<Widget> made = build(child);
			widget->addChild(made, made->getZOrder());
		}
	return widget;
}

Ref<Widget> LayoutBuilder::create(Kind kind)
{
	// T is the exact type, by which the right overload of fill is chosen; after the return only a
	// Widget is left.
	const auto make = [this]<class T>(Ref<T> widget) -> Ref<Widget> {
		fill(*widget);
		return widget;
	};
	switch (kind) {
	case Kind::panel:
		return make(Panel::create());
	case Kind::button:
		return make(Button::create());
	case Kind::image:
		return make(ImageView::create());
	case Kind::text:
		return make(TextWidget::create());
	case Kind::digits:
		return make(DigitWidget::create({}, {}, 0, 0, '0'));
	case Kind::bar:
		return make(LoadingBar::create());
	case Kind::check:
		return make(CheckBox::create());
	case Kind::scroll:
		return make(ScrollView::create());
	case Kind::field:
		return make(TextField::create());
	case Kind::slider:
		return make(Slider::create());
	}
	// A kind without a case gets a plain widget with just place and flags.
	return Widget::create();
}

void LayoutBuilder::setPlace(Widget& widget)
{
	widget.setPosition(getPair("at", {}));
	// Without the word, the anchor that the widget was made with stays.
	widget.setAnchorPoint(getPair("anchor", widget.getAnchorPoint()));
	widget.setZOrder(getWhole("z", 0));
	widget.setRotation(getNumber("rotation", 0));
	// One number counts for both directions: 2 gives 2 and 2, while [2, 0.5] gives 2 across and
	// 0.5 upright.
	if (const Json* scale = find("scale")) {
		const bool both = scale->IsNumber();
		const Point factors = both ? Point{float(scale->GetDouble()), float(scale->GetDouble())} : getPair("scale", {});
		widget.Node::setScale(factors.x, factors.y);
	}
}

void LayoutBuilder::setFlags(Widget& widget)
{
	widget.setName(std::string(getText("name")));
	widget.setTag(getWhole("tag", -1));
	widget.setColor(getColor("color", {}));
	widget.setOpacity(getWhole("opacity", 255));
	// One word switches both, opacity and colour.
	widget.setCascadeOpacity(isTrue("cascade", false));
	widget.setCascadeColor(isTrue("cascade", false));
	widget.setVisible(isTrue("visible", true));
	widget.setEnabled(isTrue("enabled", true));
	widget.setBright(isTrue("bright", true));
	// Kinds differ in whether they take touches at the start, so the widget's own state is the
	// default.
	widget.setTouchable(isTrue("touchable", widget.isTouchable()));
}

void LayoutBuilder::fill(Panel& panel)
{
	const Picture picture = getPicture("picture");
	setSize(panel, picture);
	// A ScrollView is filled through here too; without the word, each type keeps its own setting.
	panel.setClipping(isTrue("clip", panel.isClipping()));
	panel.setBackground(picture);
	// Without this word no colour is set, and "fillOpacity" alone has no effect.
	if (find("fill"))
		panel.setBackground(getColor("fill", {}), getWhole("fillOpacity", 255));
}

void LayoutBuilder::fill(Button& button)
{
	button.normal_ = getPicture("normal");
	button.pressed_ = getPicture("pressed");
	button.disabled_ = getPicture("disabled");
	// Only the normal picture counts for the size; the other two have no say in it.
	setSize(button, button.normal_, &button.fixedSize_);
	button.setTitleStyle(getText("font"), getNumber("fontSize", 24), getColor("textColor", {}));
	button.setTitle(getText("text"));
	button.setPressedZoom(isTrue("zoom", true));
}

void LayoutBuilder::fill(ImageView& image)
{
	// Put in directly and not by setPicture, which would size the image before fixedSize_ is
	// known.
	image.picture_ = getPicture("picture");
	setSize(image, image.picture_, &image.fixedSize_);
	image.setFlipX(isTrue("flipX", false));
	image.setFlipY(isTrue("flipY", false));
	image.setBlend(getChoice("blend", Blend::normal));
}

void LayoutBuilder::fill(TextWidget& text)
{
	// Style and text go straight into the fields, so that the one call at the end finds them
	// complete.
	text.style_.font = getText("font");
	text.style_.size = getNumber("fontSize", 20);
	text.style_.align = getChoice("align", Align::left);
	text.style_.verticalAlign = getChoice("verticalAlign", VerticalAlign::top);
	text.text_ = getText("text");
	if (find("size"))
		text.setSize(getSize("size"));
	else
		text.set();
}

void LayoutBuilder::fill(TextField& field)
{
	// The cast picks the overload for TextWidget; without it this function would call itself
	// without end.
	fill(static_cast<TextWidget&>(field));
	field.setPlaceholder(getText("placeholder"));
	field.setLongest(getWhole("longest", 0));
	field.setMasked(isTrue("masked", false));
}

void LayoutBuilder::fill(DigitWidget& digits)
{
	const Size cell = getSize("cell");
	const std::string_view first = getText("first");
	pictures_.find(getText("sheet")); // says so when it is missing
	const std::string path = pictures_.getPath(getText("sheet"));
	// Parts of a pixel are cut off: 12.5 becomes 12. Only the first byte of "first" counts, and
	// '0' is used when it is empty.
	digits.setSheet(path, int(cell.width), int(cell.height), first.empty() ? '0' : first[0]);
	digits.setText(getText("text"));
}

void LayoutBuilder::fill(LoadingBar& bar)
{
	bar.picture_ = getPicture("picture");
	setSize(bar, bar.picture_, &bar.fixedSize_);
	// Full when nothing is said, whereas a slider starts at 0.
	bar.setPercent(getNumber("percent", 100));
	bar.setFromRight(isTrue("fromRight", false));
}

void LayoutBuilder::fill(CheckBox& check)
{
	check.box_ = getPicture("box");
	check.boxPressed_ = getPicture("boxPressed");
	check.boxDisabled_ = getPicture("boxDisabled");
	check.cross_ = getPicture("cross");
	check.crossDisabled_ = getPicture("crossDisabled");
	// The box alone gives the size, also when the cross is larger.
	setSize(check, check.box_);
	check.setSelected(isTrue("selected", false));
}

void LayoutBuilder::fill(Slider& slider)
{
	slider.bar_ = getPicture("bar");
	slider.handle_ = getPicture("handle");
	setSize(slider, slider.bar_);
	slider.setPercent(getNumber("percent", 0));
}

void LayoutBuilder::fill(ScrollView& scroll)
{
	// Size, clipping and background are read as for a panel; the cast keeps this from calling
	// itself.
	fill(static_cast<Panel&>(scroll));
	scroll.setDirection(getChoice("direction", ScrollView::Direction::vertical));
	scroll.setBounce(isTrue("bounce", false));
	scroll.setInnerSize(getSize("inner"));
}

} // namespace engine
