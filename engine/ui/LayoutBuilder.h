// Makes widgets of a layout file that has been checked (LayoutWords.h).
#pragma once

#include "engine/ui/LayoutWords.h"
#include "engine/ui/Widgets.h"

namespace engine {

/// Where a layout's pictures come from. It keeps what it has found, so that a later copy of the same file can tell
/// whether it would still find the same.
class LayoutPictures {
public:
	explicit LayoutPictures(std::string folder) : folder_(std::move(folder)) {}

	/// A frame of that name, or else a file beside the layout or in the folder above. Empty, with one log line in the
	/// life of the program, when there is neither.
	Frame find(std::string_view name);
	/// The full path of a file that the layout names; empty for a name that leads anywhere else.
	std::string getPath(std::string_view name) const;

	bool isStillRight() const;

private:
	Frame look(const std::string& name) const;

	std::string folder_;
	std::vector<std::pair<std::string, Frame>> found_;
};

class LayoutBuilder {
public:
	explicit LayoutBuilder(LayoutPictures& pictures) : pictures_(pictures) {}

	Ref<Widget> build(const layouts::Json& node);

private:
	Ref<Widget> create(layouts::Kind kind);
	void setPlace(Widget& widget);
	void setFlags(Widget& widget);
	void fill(Panel& panel);
	void fill(Button& button);
	void fill(ImageView& image);
	void fill(TextWidget& text);
	void fill(TextField& field);
	void fill(DigitWidget& digits);
	void fill(LoadingBar& bar);
	void fill(CheckBox& check);
	void fill(Slider& slider);
	void fill(ScrollView& scroll);

	/// The word's value at the widget that is being made, or null.
	const layouts::Json* find(const char* word) const;
	float getNumber(const char* word, float otherwise) const;
	int getWhole(const char* word, int otherwise) const;
	bool isTrue(const char* word, bool otherwise) const;
	std::string_view getText(const char* word) const;
	Color getColor(const char* word, Color otherwise) const;
	Point getPair(const char* word, Point otherwise) const;
	Size getSize(const char* word) const;
	template <class T>
	T getChoice(const char* word, T otherwise) const;
	Picture getPicture(const char* word);
	/// The widget's own size, or the picture's when the file gives none.
	void setSize(Widget& widget, const Picture& picture, bool* fixed = nullptr);

	LayoutPictures& pictures_;
	const layouts::Json* node_ = nullptr;
	layouts::Kind kind_{};
};

} // namespace engine
