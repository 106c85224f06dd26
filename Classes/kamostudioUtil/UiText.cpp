/*
 * Fits text of unknown length into the room a layout gives, and lays edit boxes over its text
 * fields. A single line is set, measured and cut again until it fits, while a paragraph is broken
 * by `wrap` before the label gets it. Both kinds of edit box start in `addBox`; they differ in
 * whether the field stays and in what opens them.
 */
#include "Classes/kamostudioUtil/UiText.h"

#include "Classes/kamostudioUtil/Ui.h"
#include "engine/base/Utf8.h"
#include "engine/scene/Label.h"

namespace ui {

static constexpr char ellipsis[] = "…";

void setLine(WidgetTree tree, std::string_view name, std::string_view text)
{
	static constexpr float smallest = 0.7f;
	static constexpr int mostCharacters = 80;

	auto* const label = tree.find<TextWidget>(name);
	if (!label)
		return;
	// Once the box is let go, the label's size is that of its text, so the layout's width has to
	// be saved first. Later calls skip this and read the saved width.
	if (label->isBoxKept()) {
		label->setUserInt(int(label->getSize().width)); // for the next text too
		label->setBoxKept(false);
	}
	const std::string line = replaceAll(utf8::cut(text, 0, mostCharacters), "\n", " ");
	label->setText(line);
	const auto room = float(label->getUserInt());
	if (room <= 0)
		return;
	// Each round drops at least one character, so the loop ends. Room 140 and 40 characters, each
	// 10 wide: 400 * 0.7 is 280, so 20 are kept; with the ellipsis 210 * 0.7 is 147, so 19; then
	// 200 * 0.7 fits, and the scale becomes 0.7.
	for (int kept = utf8::count(line); label->getSize().width * smallest > room && kept > 0;) {
		kept = std::min(kept - 1, int(float(kept) * room / (label->getSize().width * smallest)));
		label->setText(utf8::cut(line, 0, kept) + ellipsis);
	}
	label->setScale(label->getSize().width > room ? room / label->getSize().width : 1);
}

std::string wrap(std::string_view text, float width, float fontSize, int mostLines)
{
	static constexpr FONTTYPE usualFont = 1;
	static constexpr int mostInALine = 200; // what lies beyond needn't be measured

	const auto lines = UIWidgetUtil::createMultilineLabelList(utf8::cut(text, 0, mostLines * mostInALine), width,
	                                                          fontSize, usualFont, {});
	const int count = std::min(int(lines.size()), mostLines);
	std::string wrapped;
	for (int i = 0; i < count; ++i) {
		const std::string& line = lines[std::size_t(i)]->getText();
		// Only the last line kept can get an ellipsis, and only when more lines follow; two
		// characters make way for it.
		if (i + 1 < count)
			wrapped += line + "\n";
		else if (count < int(lines.size()))
			wrapped += utf8::cut(line, 0, std::max(utf8::count(line) - 2, 0)) + ellipsis;
		else
			wrapped += line;
	}
	return wrapped;
}

void setParagraph(WidgetTree tree, std::string_view name, std::string_view text)
{
	auto* const label = tree.find<TextWidget>(name);
	if (!label)
		return;
	const Size box = label->getSize();
	const float lineHeight = Typeset::create(ellipsis, {.size = label->getFontSize()})->getSize().height;
	// A box 100 high with lines of 30 takes three; one too low for any still gets one.
	label->setText(wrap(text, box.width, label->getFontSize(), std::max(int(box.height / lineHeight), 1)));
}

static Ref<EditBox> addBox(WidgetTree tree, std::string_view name, float heightFactor)
{
	const auto* const field = tree.find<TextField>(name);
	Ref<EditBox> box = UIWidgetUtil::createEditBox(field, heightFactor);
	if (box) {
		box->setText("");
		static_cast<Widget*>(field->getParent())->addNode(box, 1);
	}
	return box;
}

Ref<EditBox> replaceField(WidgetTree tree, std::string_view field, std::string_view placeholder, std::string_view panel)
{
	static constexpr float heightFactor = 1.5f;
	Ref<EditBox> box = addBox(tree, field, heightFactor);
	if (!box)
		return nullptr;
	// Only now, since the box is made from the field and added to the field's parent.
	take(tree, field);
	box->setPlaceholder(placeholder);
	box->setInput(EditBox::Input::oneLine);
	box->setTouchEnabled(false); // the panel's tap gives way to a drag, and ends where the panel is hidden
	setTap(tree, panel, {box, &EditBox::open});
	return box;
}

Ref<EditBox> addEditor(WidgetTree tree, std::string_view field, int longest)
{
	Ref<EditBox> box = addBox(tree, field, 1);
	if (box) {
		const auto* const place = tree.find<TextField>(field);
		box->setWrapping(box->getContentSize().height >= 2 * getLineHeight(place->getFont(), place->getFontSize()));
		box->setLongest(longest);
		box->setTouchEnabled(false);
		box->setVisible(false);
	}
	return box;
}

void openEditor(EditBox* box, std::string_view text)
{
	if (!box)
		return;
	box->setText(text);
	box->setVisible(true);
	box->open();
}

} // namespace ui
