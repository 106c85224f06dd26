// How screens fill their layouts: by the names of the widgets, not by holding pointers to them.
//
//     UIWidgetUtil::setLabel(group, "txt_name", card->getName());
//     UIWidgetUtil::setLabelWithComma(group, "txt_price", price, true);
//     UIWidgetUtil::setButtonSelector(group, "btn_ok", {this, &Shop::pushOK});
//
// Each setter takes a layout group or a widget to look in. When there is no widget of that name, or when it is of
// another kind, it does nothing: layouts differ, and screens fill what is there.
#pragma once

#include "Classes/kamostudioUtil/WidgetTree.h"
#include "engine/ui/Widgets.h"
#include "util/Game.h"

namespace engine {
class Action;
class Armature;
class EditBox;
class Label;
} // namespace engine

/// Chooses a font; which number means which is said at each function.
using FONTTYPE = int;

/// How `convEpochToYmd` writes a date.
enum EpochFormatType {
	epochDate = 0,             // 2016/01/09
	epochDateTime = 1,         // 2016/01/09 08:05
	epochDateTimeSeconds = 2,  // 2016/01/09 08:05:30
	epochMonthDayWeekday = 3,  // 1月9日(土)
	epochTime = 4,             // 08:05
	epochMonthDayWeekTime = 5, // 1月9日(土)08:05
	epochPeriodMonth = 6,      // 1月, on the first of a month before 05:00 the month before
	epochMonthDayTime = 7      // 1月9日 08:05
};

class UIWidgetUtil {
public:
	// --- loading and finding -----------------------------------------------------------------------------------------

	/// The root of a layout file, or null. A root's only child gets the content size 0 × 0: what hangs on it counts
	/// from its anchor.
	static Ref<Widget> widgetFromJsonFile(std::string_view path);

	static Button* getButtonWidget(WidgetTree tree, std::string_view name);
	/// Appends all widgets of that name, depth first.
	static void getWidgetByNameAll(std::string_view name, WidgetTree tree, std::vector<Ref<Widget>>& found);
	/// The node itself when it has no parent.
	static Node* getTopNode(Node* node);

	/// The first node of exactly that class, the start included; null when there is none.
	template <class T>
	static T* searchNodeType(Node* node)
	{
		if (isExactly<T>(node))
			return static_cast<T*>(node);
		if (node)
			for (const Ref<Node>& below : node->getAllBelow())
				if (isExactly<T>(below.get()))
					return static_cast<T*>(below.get());
		return nullptr;
	}
	template <class T>
	static bool isExistNode(Node* node)
	{
		return searchNodeType<T>(node) != nullptr;
	}

	// --- setters by name ---------------------------------------------------------------------------------------------

	/// The label's size follows its text from now on. No text (nullopt) changes nothing.
	static void setLabel(WidgetTree tree, std::string_view name, std::optional<std::string_view> text);
	static void setLabel(WidgetTree tree, std::string_view name, int number);
	static void setLabelWithComma(WidgetTree tree, std::string_view name, int number, bool comma);
	/// `type` as in convEpochToYmd.
	static void setLabelEpochToYmd(WidgetTree tree, std::string_view name, std::int64_t unixSeconds, int type);
	/// For labels of digit pictures.
	static void setAtlasLabel(WidgetTree tree, std::string_view name, std::string_view text);
	/// 0 is "微软雅黑", 1 the default font; others change nothing.
	static void setFont(WidgetTree tree, std::string_view name, FONTTYPE font);
	static void setLabelColor(WidgetTree tree, std::string_view name, Color color);

	static void setImage(WidgetTree tree, std::string_view name, std::string_view picture,
	                     PictureFrom from = PictureFrom::file);
	/// A button becomes live when it is shown, and dead when it is hidden.
	static void setVisible(WidgetTree tree, std::string_view name, bool visible);
	static void setColor(WidgetTree tree, std::string_view name, Color color);
	static void setColor(WidgetTree tree, std::string_view name, int rrggbb);
	static void setOpacity(WidgetTree tree, std::string_view name, int opacity);
	/// From 0 to 1.
	static void setBar(WidgetTree tree, std::string_view name, float ratio);
	static void setBlinkAction(WidgetTree tree, std::string_view name);

	/// A release on the button calls back with it. A tag, if given, replaces the button's own.
	static void setButtonSelector(WidgetTree tree, std::string_view name, Callback<Widget*> selector,
	                              std::optional<int> tag = {});

	/// Makes a label look like a link.
	static void setLabelLinkUnderBar(WidgetTree tree, std::string_view name);
	/// The same, and a touch on it calls back. The sender is the invisible rectangle over the text, which has the tag.
	static void setLabelLinkButton(WidgetTree tree, std::string_view name, Callback<Widget*> selector, int tag);

	// --- buttons; null is ignored ------------------------------------------------------------------------------------

	/// Bright and touchable, or what `disable` does.
	static void enable(Button* button, bool on = true);
	/// Grey and not touchable; still to be seen.
	static void disable(Button* button);
	/// Looks pressed and isn't touchable, as the tab of the open page.
	static void selected(Button* button);
	/// `enable` for every button of a tree. The second flag has no effect.
	static void setEnableButton(Node* node, bool on, bool second = false);

	// --- numbers and dates as texts ----------------------------------------------------------------------------------

	/// "1,234,567". Answers a third of the number of digits, rounded down.
	static int intToStringComma(int number, std::string& text, char separator = ',');
	static int longToStringComma(long number, std::string& text, char separator = ',');
	static int longlongToStringComma(std::int64_t number, std::string& text, char separator = ',');
	static void intToString(int number, std::string& text);

	static void setText(TextWidget* label, std::string_view text);
	static void setText(DigitWidget* label, std::string_view text);
	static void setText(TextWidget* label, int number, bool comma);
	static void setText(DigitWidget* label, int number, bool comma);
	static void setText(DigitWidget* label, int number, char separator);

	/// In local time; `type` is an EpochFormatType, any other gives "".
	static std::string convEpochToYmd(std::int64_t unixSeconds, int type);

	// --- long texts --------------------------------------------------------------------------------------------------

	/// One label that wraps at the width. Font 0 is "微软雅黑", any other the font of the talks.
	static Ref<Label> createMultilineLabelTTF(std::string_view text, float width, float fontSize, FONTTYPE font);
	/// The size that a text would take in the label's font, wrapped at the width.
	static Size getTextSize(const TextWidget* label, std::string_view text, float width);

	// The next two wrap character by character: one that would end on the width or beyond it begins the next line, but
	// a mark such as "。" never alone. Font 0 is the font of the talks, any other the default font.

	/// One label a line, in order, not placed.
	static std::vector<Ref<Label>> createMultilineLabelList(std::string_view text, float width, float fontSize,
	                                                        FONTTYPE font, Color color, float lineSpacing = 0);
	/// All lines in one node, whose content size is theirs. Emoji keep their colours.
	static Ref<Node> createMultilineLabelEx(std::string_view text, float width, float fontSize, FONTTYPE font,
	                                        Color color, float lineSpacing = 0);

	/// A line under the label in its colour, as wide as the text is now; called again, it follows a new text.
	static void setTextLinkUnderBar(TextWidget* label);
	/// Two lines through the label.
	static void setTextStrikeBar(TextWidget* label);

	// --- sounds of animations ----------------------------------------------------------------------------------------

	/// Plays the sound bank that a frame event names: "S…" is an effect, "J…" a jingle, "V…" a voice. A text that isn't
	/// the name of one bank plays nothing.
	static void playSoundAnimeEditerFrameEvent(const std::string& event);
	/// The same; jingles are heard together with the music.
	static void playSoundAnimeEditerFrameEventForBattleResult(const std::string& event);

	// --- small shared nodes ------------------------------------------------------------------------------------------

	/// An edit box in the place and with the look of a layout's text field, `heightFactor` times as high. The caller
	/// adds it, and removes the field.
	static Ref<EditBox> createEditBox(const TextField* field, float heightFactor);
	/// The frame with which the tutorial marks a place; null while its layout is missing.
	static Ref<Widget> createMarkerArea(float width, float height);
	/// The ripple of a touch, not playing. See TouchEffect.h for one that comes and goes by itself.
	static Ref<Armature> createTouchEffect();
	/// The prompt to tap the screen, playing.
	static Ref<Armature> createTapScreen();
	/// Once a second, for ever.
	static Ref<Action> createBlinkAction();

	/// Fills a warlord's icon from a record with "card_id" and "card_level".
	static void settingBusyouInfoIcon(WidgetTree icon, const Dictionary* card);
	/// The tip on the guild log's button blinks while there is something new.
	static void setGuildLogBlink(WidgetTree tree);

	// --- changing trees ----------------------------------------------------------------------------------------------

	/// Empties all text labels.
	static void clearTextChildren(Widget* widget);
	/// Puts a widget, or a copy of it, in another one's place, with its name.
	static void replaceUIWidget(Widget* old, Widget* replacement, int z, bool clone);
	/// Attaches the layer to the widget, over a point that is given in the space of `reference`.
	static void addNodeAgency(Node* layer, Widget* widget, const Node* reference, Point point, int z, int tag);
	/// Shows the text in place of a digit label that sits in a widget, each character as wide as `widths` says (see
	/// GQPackingLabelAtlas.h); without a "default" the sheet's cells are. Called again, it replaces its own.
	static void packingLabelAtlas(DigitWidget* label, std::string_view text, Dictionary* widths = nullptr,
	                              int slots = 0);

	/// What a widget or a layer covers, in its parent's space or in the world. Other nodes have no size.
	static Rect getBoundingBox(const Node* node, bool world);

	/// The preferred formats of pictures that are loaded from now on; they are kept and change nothing to be seen.
	static void setDefaultPixelFormat(int withAlpha, int withoutAlpha);

	// --- popups and taps ---------------------------------------------------------------------------------------------

	/// Popups tell when they come and go.
	static void addKamoStudioBasePopupDialog();
	static void removeKamoStudioBasePopupDialog();
	static bool isShowedKamoStudioBasePopup();

	/// True when the last call is less than 0.15 s ago.
	static bool checkDoubleTap();
};
