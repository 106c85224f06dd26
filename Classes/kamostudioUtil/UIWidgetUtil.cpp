// The setters by name, and what goes with them. Long texts are in UIWidgetText.cpp, the shared nodes in
// UIWidgetNodes.cpp.
#include "Classes/kamostudioUtil/UIWidgetUtil.h"

#include "engine/base/Clock.h"
#include "engine/graphics/Texture.h"
#include "engine/scene/Action.h"
#include "engine/scene/Stage.h"
#include "engine/ui/Layouts.h"
#include "sound/SoundManager.h"
#include "util/AppUtil.h"

// --- loading and finding ---------------------------------------------------------------------------------------------

Ref<Widget> UIWidgetUtil::widgetFromJsonFile(std::string_view path)
{
	Ref<Widget> root = layouts::load(path);
	// With no child, or with several, the root goes back exactly as it was loaded.
	if (root)
		if (const auto children = root->getWidgets(); children.size() == 1)
			children.front()->setContentSize(0, 0);
	return root;
}

Button* UIWidgetUtil::getButtonWidget(WidgetTree tree, std::string_view name)
{
	return tree.find<Button>(name);
}

void UIWidgetUtil::getWidgetByNameAll(std::string_view name, WidgetTree tree, std::vector<Ref<Widget>>& found)
{
	// Adds behind what `found` already holds and never clears it, so one list can gather from
	// several trees; a caller that reuses a list has to empty it first.
	if (const Widget* const start = tree.getStart())
		for (Widget* const widget : start->getAllByName(name))
			found.push_back(widget);
}

Node* UIWidgetUtil::getTopNode(Node* node)
{
	while (node && node->getParent())
		node = node->getParent();
	return node;
}

// --- setters by name -------------------------------------------------------------------------------------------------

/// A text field is none.
static TextWidget* findLabel(WidgetTree tree, std::string_view name)
{
	// A text field counts as a TextWidget too, so `find` may return one. It then becomes null
	// here, and setLabel, setFont and setLabelColor leave the field alone. The search isn't
	// repeated, so a real label of the same name behind the field isn't reached.
	auto* const label = tree.find<TextWidget>(name);
	return is<TextField>(label) ? nullptr : label;
}

void UIWidgetUtil::setLabel(WidgetTree tree, std::string_view name, std::optional<std::string_view> text)
{
	// Without a text the tree isn't even searched. An empty text is still a text and empties the
	// label.
	auto* const label = text ? findLabel(tree, name) : nullptr;
	if (!label)
		return;
	label->setBoxKept(false);
	label->setText(*text);
}

void UIWidgetUtil::setLabel(WidgetTree tree, std::string_view name, int number)
{
	setLabelWithComma(tree, name, number, false);
}

static std::string toText(int number, bool comma)
{
	// The converters write into a string they are handed; this turns that into a return value.
	// 1234567 gives "1,234,567" with the comma and "1234567" without.
	std::string text;
	if (comma)
		UIWidgetUtil::intToStringComma(number, text);
	else
		UIWidgetUtil::intToString(number, text);
	return text;
}

void UIWidgetUtil::setLabelWithComma(WidgetTree tree, std::string_view name, int number, bool comma)
{
	setLabel(tree, name, toText(number, comma));
}

void UIWidgetUtil::setLabelEpochToYmd(WidgetTree tree, std::string_view name, std::int64_t unixSeconds, int type)
{
	// An unknown `type` arrives as an empty text, not as a missing one, so the label is emptied
	// and doesn't keep its old date.
	setLabel(tree, name, convEpochToYmd(unixSeconds, type));
}

void UIWidgetUtil::setAtlasLabel(WidgetTree tree, std::string_view name, std::string_view text)
{
	setText(tree.find<DigitWidget>(name), text);
}

void UIWidgetUtil::setFont(WidgetTree tree, std::string_view name, FONTTYPE font)
{
	auto* const label = findLabel(tree, name);
	// Without the test for 0 and 1, any other number would end up as the default font. Mind that
	// createMultilineLabelList and createMultilineLabelEx read 0 differently, as the font of the
	// talks.
	if (label && (font == 0 || font == 1))
		label->setFont(font == 0 ? "微软雅黑" : "");
}

void UIWidgetUtil::setLabelColor(WidgetTree tree, std::string_view name, Color color)
{
	if (auto* const label = findLabel(tree, name))
		label->setColor(color);
}

void UIWidgetUtil::setImage(WidgetTree tree, std::string_view name, std::string_view picture, PictureFrom from)
{
	if (auto* const view = tree.find<ImageView>(name))
		view->setPicture(picture, from);
}

void UIWidgetUtil::setVisible(WidgetTree tree, std::string_view name, bool visible)
{
	Widget* const widget = tree.find(name);
	if (!widget)
		return;
	widget->setVisible(visible);
	// For a widget that isn't a button the cast gives null, which `enable` ignores. Showing a
	// button also undoes an earlier `disable` or `selected`, so call those after this one.
	enable(as<Button>(widget), visible);
}

void UIWidgetUtil::setColor(WidgetTree tree, std::string_view name, Color color)
{
	if (Widget* const widget = tree.find(name))
		widget->setColor(color);
}

void UIWidgetUtil::setColor(WidgetTree tree, std::string_view name, int rrggbb)
{
	setColor(tree, name, Color::fromHex(std::uint32_t(rrggbb)));
}

void UIWidgetUtil::setOpacity(WidgetTree tree, std::string_view name, int opacity)
{
	// Keeps the low byte only, without clamping: 255 stays 255, 256 becomes 0 and -1 becomes 255.
	if (Widget* const widget = tree.find(name))
		widget->setOpacity(opacity & 0xFF);
}

void UIWidgetUtil::setBar(WidgetTree tree, std::string_view name, float ratio)
{
	// The bar moves in whole percents, because the product passes through an int: 0.5 sets 50. The
	// ratio isn't limited here.
	if (auto* const bar = tree.find<LoadingBar>(name))
		bar->setPercent(float(toInt(ratio * 100)));
}

void UIWidgetUtil::setBlinkAction(WidgetTree tree, std::string_view name)
{
	// Actions that already run on the widget aren't stopped; ui::setBlinking stops them first and
	// can also switch the blinking off.
	if (Widget* const widget = tree.find(name))
		widget->runAction(createBlinkAction());
}

void UIWidgetUtil::setButtonSelector(WidgetTree tree, std::string_view name, Callback<Widget*> selector,
                                     std::optional<int> tag)
{
	// Only a Button will do, and whether it can be touched stays as it is; ui::setTap takes other
	// widgets too and makes them touchable.
	Button* const button = getButtonWidget(tree, name);
	if (!button)
		return;
	button->setTap(std::move(selector));
	if (tag)
		button->setTag(*tag);
}

// --- buttons ---------------------------------------------------------------------------------------------------------

void UIWidgetUtil::enable(Button* button, bool on)
{
	if (!button)
		return;
	// Bright and touchable change together. The focus is only cleared when switching on, which
	// takes away the pressed look that `selected` gave; switching off leaves it.
	button->setBright(on);
	button->setTouchable(on);
	if (on)
		button->setFocused(false);
}

void UIWidgetUtil::disable(Button* button)
{
	enable(button, false);
}

void UIWidgetUtil::selected(Button* button)
{
	if (!button)
		return;
	// The button may have been greyed by `disable` before, and would stay grey without this.
	// `enable` undoes all three settings.
	button->setBright(true);
	button->setFocused(true);
	button->setTouchable(false);
}

void UIWidgetUtil::setEnableButton(Node* node, bool on, bool)
{
	if (!node)
		return;
	// The start may be a button itself, so it is handled apart from the nodes below it. Switching
	// a tree on also resets tabs that `selected` had marked; mark the open one again afterwards.
	enable(as<Button>(node), on);
	for (const Ref<Node>& below : node->getAllBelow())
		enable(as<Button>(below), on);
}

// --- numbers and dates as texts --------------------------------------------------------------------------------------

int UIWidgetUtil::longlongToStringComma(std::int64_t number, std::string& text, char separator)
{
	// The smallest number has no positive counterpart.
	std::uint64_t rest = number < 0 ? 0 - std::uint64_t(number) : std::uint64_t(number);
	int digits = 0;
	text.clear();
	// Digits come out last to first and are turned round at the end. The body runs once even for
	// 0, which therefore gives "0" and not an empty text.
	do {
		// The separator goes in just before the fourth, seventh and further digits, so it can't
		// end up in front of the number. 1234567 grows as "765,432,1" and is reversed to
		// "1,234,567".
		if (digits > 0 && digits % 3 == 0)
			text += separator;
		text += char('0' + rest % 10);
		rest /= 10;
		++digits;
	} while (rest > 0);
	// Added last, so that the reversal brings it to the front.
	if (number < 0)
		text += '-';
	std::reverse(text.begin(), text.end());
	// This equals the number of separators only when the digits don't divide by three: "1,234,567"
	// gives 2, but "123,456" gives 2 as well.
	return digits / 3;
}

int UIWidgetUtil::longToStringComma(long number, std::string& text, char separator)
{
	return longlongToStringComma(number, text, separator);
}

int UIWidgetUtil::intToStringComma(int number, std::string& text, char separator)
{
	return longlongToStringComma(number, text, separator);
}

void UIWidgetUtil::intToString(int number, std::string& text)
{
	text = std::to_string(number);
}

void UIWidgetUtil::setText(TextWidget* label, std::string_view text)
{
	// Unlike setLabel, this also writes into a text field and leaves the label's box setting
	// alone.
	if (label)
		label->setText(text);
}

void UIWidgetUtil::setText(DigitWidget* label, std::string_view text)
{
	if (label)
		label->setText(text);
}

void UIWidgetUtil::setText(TextWidget* label, int number, bool comma)
{
	setText(label, toText(number, comma));
}

void UIWidgetUtil::setText(DigitWidget* label, int number, bool comma)
{
	setText(label, toText(number, comma));
}

void UIWidgetUtil::setText(DigitWidget* label, int number, char separator)
{
	// A character as the last argument chooses this overload, `true` or `false` the one with
	// `comma`.
	std::string text;
	intToStringComma(number, text, separator);
	setText(label, text);
}

std::string UIWidgetUtil::convEpochToYmd(std::int64_t unixSeconds, int type)
{
	const clock::Date date = clock::toDate(unixSeconds);
	const char* const weekday = AppUtil::getWeekdayName(date.weekday);
	switch (type) {
	case epochDate:
		return format("%04d/%02d/%02d", date.year, date.month, date.day);
	case epochDateTime:
		return format("%04d/%02d/%02d %02d:%02d", date.year, date.month, date.day, date.hour, date.minute);
	case epochDateTimeSeconds:
		return format("%04d/%02d/%02d %02d:%02d:%02d", date.year, date.month, date.day, date.hour, date.minute,
		              date.second);
	case epochMonthDayWeekday:
		return format("%d月%d日(%s)", date.month, date.day, weekday);
	case epochTime:
		return format("%02d:%02d", date.hour, date.minute);
	case epochMonthDayWeekTime:
		return format("%d月%d日(%s)%02d:%02d", date.month, date.day, weekday, date.hour, date.minute);
	case epochPeriodMonth: {
		static constexpr int periodStart = 5; // o'clock
		// The day counts from 05:00, so 04:59 on the first still belongs to the old month and
		// 05:00 to the new one.
		const bool isBefore = date.day == 1 && date.hour < periodStart;
		// Steps back one month within 1 to 12: March gives (3 + 10) % 12 + 1 = 2, and January
		// gives 11 % 12 + 1 = 12, where a plain subtraction would give 0.
		return format("%d月", isBefore ? (date.month + 10) % 12 + 1 : date.month);
	}
	case epochMonthDayTime:
		return format("%d月%d日 %02d:%02d", date.month, date.day, date.hour, date.minute);
	default:
		return {};
	}
}

// --- sounds of animations --------------------------------------------------------------------------------------------

static void playFrameEvent(const std::string& event, void (SoundManager::*playJingle)(SoundID))
{
	SoundManager& sound = *SoundManager::sharedInstance();
	const auto has = [](const std::string& piece, const char* part) { return piece.find(part) != std::string::npos; };
	// The first piece with ".akb" and one of the three letters decides, and the function returns
	// after that one sound. The letters count anywhere in the piece and are tried in the order S,
	// J, V, so a piece with both S and J is an effect. The index is looked up with the whole event
	// text, not with the piece.
	for (const std::string& piece : AppUtil::stringSplit(event, ",")) {
		if (!has(piece, ".akb"))
			continue;
		if (has(piece, "S"))
			return sound.playSE(sound.getIndexSE(event));
		if (has(piece, "J"))
			return (sound.*playJingle)(sound.getIndexJINGLE(event));
		if (has(piece, "V"))
			return sound.playVOICE(sound.getIndexVOICE(event));
	}
}

void UIWidgetUtil::playSoundAnimeEditerFrameEvent(const std::string& event)
{
	playFrameEvent(event, &SoundManager::playJINGLE);
}

void UIWidgetUtil::playSoundAnimeEditerFrameEventForBattleResult(const std::string& event)
{
	playFrameEvent(event, &SoundManager::playJINGLEforSE);
}

// --- changing trees --------------------------------------------------------------------------------------------------

void UIWidgetUtil::clearTextChildren(Widget* widget)
{
	if (!widget)
		return;
	// Text fields are text widgets as well and are left out, so what was entered stays.
	const auto clear = [](Node* node) {
		if (auto* const label = as<TextWidget>(node); label && !is<TextField>(label))
			label->setText("");
	};
	clear(widget);
	for (const Ref<Node>& below : widget->getAllBelow())
		clear(below);
}

void UIWidgetUtil::replaceUIWidget(Widget* old, Widget* replacement, int z, bool clone)
{
	// A widget whose parent isn't a widget itself, or that has no parent, isn't replaced.
	const Ref<Widget> parent = old ? as<Widget>(old->getParent()) : nullptr;
	if (!parent || !replacement)
		return;
	// Keeps the old widget alive after it leaves its parent, since its name and position are read
	// after that.
	const Ref<Widget> leaving = old;
	const Ref<Widget> taken = clone ? replacement->clone() : Ref<Widget>(replacement);
	leaving->removeFromParent();
	taken->setName(leaving->getName());
	taken->setPosition(leaving->getPosition());
	// Only name and position are carried over; size, tag and the rest are the replacement's own,
	// and the order comes from `z`, not from the old widget.
	parent->addChild(taken, z);
}

void UIWidgetUtil::addNodeAgency(Node* layer, Widget* widget, const Node* reference, Point point, int z, int tag)
{
	if (!layer || !widget || !reference)
		return;
	const Point world = reference->toWorld(point); // before the layer moves, which may carry it
	widget->addNode(layer, z, tag);
	// The layer's position counts from the node it hangs in, so the world point is converted into
	// the holder's space once the layer is attached.
	layer->setPosition(widget->getHolder()->toNode(world));
}

Rect UIWidgetUtil::getBoundingBox(const Node* node, bool world)
{
	if (!node)
		return {};
	const Transform toOutside = world ? node->getWorldTransform() : node->getTransform();
	if (is<Widget>(node) || is<Layer>(node))
		return toOutside.apply(node->getOwnRect());
	// A position is given in the parent's space, so the parent converts it to the world. Without a
	// parent it is used as it is.
	const Point at = world && node->getParent() ? node->getParent()->toWorld(node->getPosition()) : node->getPosition();
	return {at.x, at.y, 0, 0};
}

void UIWidgetUtil::setDefaultPixelFormat(int withAlpha, int withoutAlpha)
{
	textures::setPreferredFormat(withAlpha, withoutAlpha);
}

// --- popups and taps -------------------------------------------------------------------------------------------------

static int openPopups = 0;

void UIWidgetUtil::addKamoStudioBasePopupDialog()
{
	// A count and not a flag, because popups can overlap: with two open, closing one leaves 1 and
	// a popup still counts as shown. Each call needs exactly one matching removal.
	++openPopups;
}

void UIWidgetUtil::removeKamoStudioBasePopupDialog()
{
	--openPopups;
}

bool UIWidgetUtil::isShowedKamoStudioBasePopup()
{
	return openPopups >= 1;
}

bool UIWidgetUtil::checkDoubleTap()
{
	static constexpr double longest = 0.15;
	static std::optional<double> last;

	// The stage's time is used while there is a stage, the steady clock otherwise, so two calls in
	// a row may read different clocks.
	const double now = Stage::isOpen() ? Stage::get().getSeconds() : clock::getSteadySeconds();
	// After a change of clocks `now` can lie before `last`; without the second test the negative
	// difference would pass as a short one. The very first call is never a double tap.
	const bool isDouble = last && now >= *last && now - *last < longest;
	// Noted for double taps too, and shared by all callers: calls at 0.0, 0.1 and 0.2 s answer
	// false, true, true, even if they come from different buttons.
	last = now;
	return isDouble;
}
