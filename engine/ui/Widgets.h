// The kinds of widget that show something. Lists are in ScrollView.h and TableView.h.
#pragma once

#include "engine/graphics/Canvas.h"
#include "engine/graphics/Frame.h"
#include "engine/graphics/Typeset.h"
#include "engine/ui/Widget.h"

namespace engine {

/// Where a picture's name is looked up.
enum class PictureFrom { file = 0, frame = 1 };

/// A picture that a widget shows. A nine-slice one is stretched freely; `inner` is its part that stretches.
struct Picture {
	Frame frame;
	bool nineSlice = false;
	Rect inner;

	/// A bare name is looked for among the frames first, then as a file. Empty when there is neither.
	static Picture find(std::string_view name, PictureFrom from = PictureFrom::file);
	void draw(Canvas& canvas, const Rect& to, Color color, int opacity, bool flipX = false, bool flipY = false,
	          Blend blend = Blend::normal) const;
	/// The same picture without colours and paler, for the disabled look. Made once for each texture.
	Picture getGrey() const;
};

/// A holder for other widgets. Clips only if its layout says so.
class Panel : public Widget {
public:
	static Ref<Panel> create();
	Panel();

	void setSize(Size size) override;
	using Widget::setSize;

	void setClipping(bool on) { clipping_ = on; }
	bool isClipping() const override { return clipping_; }
	/// Fills the panel; opacity 0, the start, shows nothing.
	void setBackground(Color color, int opacity);
	void setBackground(Picture picture);

	void draw(Canvas& canvas) override;
	void visit(Canvas& canvas) override;

protected:
	Ref<Widget> createSame() const override;
	void copyFrom(const Widget& other) override;

private:
	bool clipping_ = false;
	Color backgroundColor_;
	int backgroundOpacity_ = 0;
	Picture background_;
};

class Button : public Widget {
public:
	static Ref<Button> create();
	static Ref<Button> create(std::string_view normal, std::string_view pressed = {}, std::string_view disabled = {},
	                          PictureFrom from = PictureFrom::file);
	Button();

	/// Each alone or together. A missing one leaves the old; an empty name shows nothing of its own: then the normal
	/// picture serves, lit or greyed.
	void setPictures(std::string_view normal, std::string_view pressed, std::string_view disabled,
	                 PictureFrom from = PictureFrom::file);
	void setNormalPicture(std::string_view name, PictureFrom from = PictureFrom::file);
	void setPressedPicture(std::string_view name, PictureFrom from = PictureFrom::file);
	void setDisabledPicture(std::string_view name, PictureFrom from = PictureFrom::file);

	void setTitle(std::string_view text);
	const std::string& getTitle() const { return title_; }
	void setTitleStyle(std::string_view font, float size, Color color);

	/// Grows a little while held; on at the start.
	void setPressedZoom(bool on) { zoom_ = on; }

	void draw(Canvas& canvas) override;
	void visit(Canvas& canvas) override;

protected:
	Ref<Widget> createSame() const override;
	void copyFrom(const Widget& other) override;

private:
	friend class LayoutBuilder;
	static void change(Picture& picture, std::string_view name, PictureFrom from);

	Picture normal_, pressed_, disabled_;
	std::string title_, titleFont_;
	float titleSize_ = 24;
	Color titleColor_;
	Ref<Typeset> titleSet_;
	float grown_ = 1; // toward the pressed zoom
	bool zoom_ = true, fixedSize_ = false;
};

class ImageView : public Widget {
public:
	static Ref<ImageView> create(std::string_view name = {}, PictureFrom from = PictureFrom::file);
	ImageView();

	/// Takes the picture's size at once, unless the layout fixed it. A missing picture leaves the old one, an empty
	/// name shows nothing.
	void setPicture(std::string_view name, PictureFrom from = PictureFrom::file);
	void setPicture(Frame frame);
	const Frame& getFrame() const { return picture_.frame; }
	/// Off: the size follows the picture.
	void setSizeFixed(bool fixed) { fixedSize_ = fixed; }
	void setFlipX(bool flip) { flipX_ = flip; }
	void setFlipY(bool flip) { flipY_ = flip; }
	void setBlend(Blend blend) { blend_ = blend; }

	void draw(Canvas& canvas) override;

protected:
	Ref<Widget> createSame() const override;
	void copyFrom(const Widget& other) override;

private:
	friend class LayoutBuilder;
	Picture picture_;
	Blend blend_ = Blend::normal;
	bool fixedSize_ = false, flipX_ = false, flipY_ = false;
};

/// A text. From a layout it keeps its box and wraps in it, until `setBoxKept(false)` lets the size follow the text.
class TextWidget : public Widget {
public:
	static Ref<TextWidget> create(std::string_view text = {}, std::string_view font = {}, float size = 20);
	TextWidget();

	void setText(std::string_view text);
	const std::string& getText() const { return text_; }
	void setBoxKept(bool kept);
	bool isBoxKept() const { return boxKept_; }
	void setSize(Size size) override;
	using Widget::setSize;

	void setFont(std::string_view name);
	const std::string& getFont() const { return style_.font; }
	void setFontSize(float size);
	float getFontSize() const { return style_.size; }
	void setAlign(Align align);
	Align getAlign() const { return style_.align; }
	void setVerticalAlign(VerticalAlign align);
	VerticalAlign getVerticalAlign() const { return style_.verticalAlign; }

	void draw(Canvas& canvas) override;

protected:
	Ref<Widget> createSame() const override;
	void copyFrom(const Widget& other) override;

private:
	friend class LayoutBuilder;
	void set();

	std::string text_;
	TextStyle style_;
	bool boxKept_ = false;
	Ref<Typeset> typeset_;
};

/// Digits from a sheet of equal cells (see DigitLabel); the size follows the text.
class DigitWidget : public Widget {
public:
	static Ref<DigitWidget> create(std::string_view text, std::string_view sheet, int cellWidth, int cellHeight,
	                               char firstCharacter);
	DigitWidget();

	void setText(std::string_view text);
	const std::string& getText() const { return text_; }
	void setSheet(std::string_view sheet, int cellWidth, int cellHeight, char firstCharacter);
	const std::string& getSheet() const { return sheet_; }
	int getCellWidth() const { return cellWidth_; }
	int getCellHeight() const { return cellHeight_; }
	char getFirstCharacter() const { return first_; }

	void draw(Canvas& canvas) override;

protected:
	Ref<Widget> createSame() const override;
	void copyFrom(const Widget& other) override;

private:
	std::string text_, sheet_;
	Ref<Texture> texture_;
	int cellWidth_ = 0, cellHeight_ = 0;
	char first_ = '0';
};

class LoadingBar : public Widget {
public:
	static Ref<LoadingBar> create(std::string_view picture = {}, PictureFrom from = PictureFrom::file);
	LoadingBar();

	void setPicture(std::string_view name, PictureFrom from = PictureFrom::file);
	/// 0 to 100; beyond is clamped.
	void setPercent(float percent);
	float getPercent() const { return percent_; }
	/// Shrinks toward the right end in place of the left one.
	void setFromRight(bool on) { fromRight_ = on; }

	void draw(Canvas& canvas) override;

protected:
	Ref<Widget> createSame() const override;
	void copyFrom(const Widget& other) override;

private:
	friend class LayoutBuilder;
	Picture picture_;
	float percent_ = 100;
	bool fromRight_ = false, fixedSize_ = false;
};

class CheckBox : public Widget {
public:
	enum class Event { selected = 0, unselected = 1 };

	static Ref<CheckBox> create();
	CheckBox();

	void setPictures(std::string_view box, std::string_view cross, PictureFrom from = PictureFrom::file);
	/// By code: no event.
	void setSelected(bool selected) { selected_ = selected; }
	bool isSelected() const { return selected_; }
	void setEvent(Callback<CheckBox*, Event> event) { event_ = std::move(event); }

	void touchEnded(Touch& touch) override;
	void draw(Canvas& canvas) override;

protected:
	Ref<Widget> createSame() const override;
	void copyFrom(const Widget& other) override;

private:
	friend class LayoutBuilder;
	Picture box_, boxPressed_, boxDisabled_, cross_, crossDisabled_;
	bool selected_ = false;
	Callback<CheckBox*, Event> event_;
};

/// Lends place, size, anchor, font, colour, text, placeholder and alignment to an EditBox, then goes.
class TextField : public TextWidget {
public:
	static Ref<TextField> create();
	TextField();

	void setPlaceholder(std::string_view text) { placeholder_ = text; }
	const std::string& getPlaceholder() const { return placeholder_; }
	/// In characters; 0 = no limit.
	void setLongest(int characters) { longest_ = characters; }
	int getLongest() const { return longest_; }
	void setMasked(bool masked) { masked_ = masked; }
	bool isMasked() const { return masked_; }

protected:
	Ref<Widget> createSame() const override;
	void copyFrom(const Widget& other) override;

private:
	std::string placeholder_;
	int longest_ = 0;
	bool masked_ = false;
};

/// A bar with a handle that can be dragged.
class Slider : public Widget {
public:
	static Ref<Slider> create();
	Slider();

	void setPictures(std::string_view bar, std::string_view handle, PictureFrom from = PictureFrom::file);
	void setPercent(float percent);
	float getPercent() const { return percent_; }

	bool touchBegan(Touch& touch) override;
	void touchMoved(Touch& touch) override;
	void draw(Canvas& canvas) override;

protected:
	Ref<Widget> createSame() const override;
	void copyFrom(const Widget& other) override;

private:
	friend class LayoutBuilder;
	void follow(const Touch& touch);

	Picture bar_, handle_;
	float percent_ = 0;
};

} // namespace engine
