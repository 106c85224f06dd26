// The long texts of UIWidgetUtil, and the lines under and through labels.
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "Classes/org/WidgetRect.h"
#include "engine/base/Utf8.h"
#include "engine/scene/Label.h"
#include "engine/scene/Layer.h"
#include "util/AppUtil.h"
#include "util/utf8_string.h"

static constexpr const char* talkFont = "copy/fonts/FOT-TelopMinPro-E.ttf";

static Size measure(std::string_view text, const TextStyle& style)
{
	return Typeset::create(text, style)->getSize();
}

Ref<Label> UIWidgetUtil::createMultilineLabelTTF(std::string_view text, float width, float fontSize, FONTTYPE font)
{
	return Label::create(text, {.font = font == 0 ? "微软雅黑" : talkFont, .size = fontSize, .box = {width, 0}});
}

Size UIWidgetUtil::getTextSize(const TextWidget* label, std::string_view text, float width)
{
	if (!label)
		return {};
	return measure(text, {.font = label->getFont(),
	                      .size = label->getFontSize(),
	                      .box = {width, 0},
	                      .align = label->getAlign(),
	                      .verticalAlign = label->getVerticalAlign()});
}

/// May not begin a line.
static bool isMark(std::string_view character)
{
	return std::string_view("。、！？!?」』）").find(character) != std::string_view::npos;
}

/// Whether a character begins the next line. It takes the marks behind it along, unless they fill a line themselves.
/// Where `canHang`, the blank half of a full stop or comma may pass the line's end; a label would break such a line
/// again.
static bool mustWrap(const utf8_string& characters, int i, float x, float advance, float width, const TextStyle& style,
                     bool canHang)
{
	float whole = advance, last = advance;
	if (!isMark(characters[i]))
		for (; i + 1 < characters.size() && isMark(characters[i + 1]); ++i)
			whole += last = measure(characters[i + 1], style).width;
	if (canHang && (characters[i] == "。" || characters[i] == "、"))
		whole -= last / 2;
	return x + (whole < width ? whole : advance) >= width;
}

std::vector<Ref<Label>> UIWidgetUtil::createMultilineLabelList(std::string_view text, float width, float fontSize,
                                                               FONTTYPE font, Color color, float)
{
	const TextStyle style{.font = font == 0 ? talkFont : "", .size = fontSize};
	std::vector<Ref<Label>> lines;
	const auto add = [&](std::string& line) {
		const Ref<Label> label = Label::create(line, style);
		label->setColor(color);
		lines.push_back(label);
		line.clear();
	};

	const utf8_string characters(text);
	std::string line;
	float x = 0;
	for (int i = 0; i < characters.size(); ++i) {
		const std::string_view character = characters[i];
		if (character == "\n") {
			add(line);
			x = 0;
			continue;
		}
		const float advance = measure(character, style).width;
		if (mustWrap(characters, i, x, advance, width, style, false)) {
			add(line);
			x = 0;
		}
		line += character;
		x += advance;
	}
	if (!line.empty())
		add(line);
	return lines;
}

/// The character at `i`, with those that belong to it; `i` moves to the last one.
static std::string takeCharacter(const utf8_string& characters, int& i, bool& isEmoji)
{
	static constexpr std::uint16_t pictureMark = 0xFE0F; // asks for the character as an emoji; keyboards put it in
	std::string character(characters[i]);
	if (character == "\n") // nothing belongs to a line break
		return character;
	if (utf8::decode(characters[i + 1]) == pictureMark)
		character += characters[++i];

	const std::string_view next = characters[i + 1];
	if (AppUtil::isCombining(next)) {
		LOG_DEBUG("囲み文字なのでとばす %s", character.c_str());
	} else if (AppUtil::isRegionalIndicator(character, next)) {
		LOG_DEBUG("国旗? %s %s", character.c_str(), std::string(next).c_str());
	} else {
		isEmoji = AppUtil::isEmoji(character, next);
		return character;
	}
	isEmoji = true;
	++i;
	return character.append(next);
}

Ref<Node> UIWidgetUtil::createMultilineLabelEx(std::string_view text, float width, float fontSize, FONTTYPE font,
                                               Color color, float lineSpacing)
{
	const TextStyle style{.font = font == 0 ? talkFont : "", .size = fontSize};
	const float lineHeight = lineSpacing + getLineHeight(style.font, style.size);
	Ref<Node> node = Node::create();
	const Ref<Layer> layer = Layer::create();
	node->addChild(layer);

	const utf8_string characters(text);
	Point at;
	float widest = 0;
	for (int i = 0; i < characters.size(); ++i) {
		bool isEmoji = false;
		const std::string character = takeCharacter(characters, i, isEmoji);
		if (character == "\n") {
			at = {0, at.y - lineHeight};
			continue;
		}
		const Ref<Label> label = Label::create(character, style);
		label->setAnchorPoint(0, 1);
		label->setColor(isEmoji ? Color() : color);
		const float advance = label->getContentSize().width;
		if (mustWrap(characters, i, at.x, advance, width, style, true))
			at = {0, at.y - lineHeight};
		else
			widest = std::max(widest, at.x + advance);
		label->setPosition(at);
		layer->addChild(label);
		at.x += advance;
	}

	const float height = lineHeight - at.y;
	node->setContentSize(widest, height);
	layer->setPosition(0, height); // the first line hangs from the node's top
	return node;
}

// --- lines -----------------------------------------------------------------------------------------------------------

static constexpr float barHeight = 2;

/// Puts a rectangle over the label, `up` from its lower edge, in place of an earlier one of that name: rows of lists
/// are filled again and again.
static WidgetRect* addRect(TextWidget& label, const char* name, Size size, float up)
{
	for (const Ref<Widget>& child : label.getWidgets())
		if (child->getName() == name)
			child->removeFromParent();
	const Ref<WidgetRect> rect = WidgetRect::spriteWithSize(size);
	rect->setName(name);
	rect->setPosition(label.getOwnRect().x, label.getOwnRect().y + up);
	label.addChild(rect);
	return rect;
}

static void addBar(TextWidget* label, const char* name, float up)
{
	if (!label)
		return;
	const Color color = label->getColor();
	addRect(*label, name, {label->getSize().width, barHeight}, up)
	    ->setColor4f(float(color.r) / 255, float(color.g) / 255, float(color.b) / 255, 1);
}

void UIWidgetUtil::setTextLinkUnderBar(TextWidget* label)
{
	addBar(label, "link_under_bar", 0);
}

void UIWidgetUtil::setTextStrikeBar(TextWidget* label)
{
	static constexpr float apart = 3; // from the middle
	const float middle = label ? label->getSize().height / 2 : 0;
	addBar(label, "strike_bar_upper", middle + apart);
	addBar(label, "strike_bar_lower", middle - apart);
}

void UIWidgetUtil::setLabelLinkUnderBar(WidgetTree tree, std::string_view name)
{
	setTextLinkUnderBar(tree.find<TextWidget>(name));
}

void UIWidgetUtil::setLabelLinkButton(WidgetTree tree, std::string_view name, Callback<Widget*> selector, int tag)
{
	auto* const label = tree.find<TextWidget>(name);
	if (!label)
		return;
	setTextLinkUnderBar(label);
	WidgetRect* const area = addRect(*label, "link_button", label->getSize(), 0);
	area->setColor4f(0, 0, 0, 0);
	area->setTag(tag);
	area->setTap(std::move(selector));
	area->setTouchable(true);
}
