/*
 * Makes message dialogs from a popup layout and leads a press on one of their buttons to the
 * caller's function. The factories all end in create(), which stores the answers and lets build()
 * choose the panel, fill in the texts and listen for the button notices. show() puts the result
 * into the running scene; the window is fitted on entering, so contents should be set before that.
 * A press reaches answer(), which plays a sound, calls the stored function and removes the dialog.
 * Leaving the scene without an answer calls lost_ instead.
 */
#include "Classes/layer/DialogLayer.h"

#include "Classes/kamostudioUtil/LayoutFile.h"
#include "Classes/kamostudioUtil/PopupNotices.h"
#include "Classes/kamostudioUtil/TouchEffect.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "Classes/layer/DialogWindow.h"
#include "Classes/layer/TouchOrder.h"
#include "engine/base/Notices.h"
#include "engine/scene/Label.h"
#include "engine/scene/Stage.h"
#include "engine/storage/Files.h"
#include "engine/ui/ScrollView.h"
#include "model/DataController.h"
#include "model/Records.h"
#include "net/KamoronExt.h"
#include "sound/SoundManager.h"
#include "util/AppUtil.h"
#include "util/comController.h"

static const std::string button1Notice = getButtonNotice(1);
static const std::string button2Notice = getButtonNotice(2);

// The number of item slots in the layout; items beyond the sixth are not read.
static constexpr int mostItems = 6;
static constexpr int effectTag = 2222;
static constexpr SoundID firstSound = se::button, secondSound = se::cancel;

// --- the kinds -------------------------------------------------------------------------------------------------------

/// Which of the layout's buttons a kind has. Each kind has a panel of its own; the others go.
struct DialogLayer::Buttons {
	const char* first;
	const char* second; // may be null
	const char* panel;
	kamostudioBasePopup::Names removed;
};

// Holds views and a bare pointer, so the strings and the array must live until create() returns.
// An `items` that isn't null picks the item view, even when the array is empty.
struct DialogLayer::Contents {
	std::string_view title, message;
	Point offset = {};
	const Array* items = nullptr; // with items the message isn't wrapped
};

// yesNo, okCancel and yesNoSwapped fall to the default and share one set of buttons; build() makes
// the swap later. ok and okClose share the panel btn_type1, but okClose also has btn_x, which
// takes the second answer.
const DialogLayer::Buttons& DialogLayer::getButtons(Kind kind)
{
	static const Buttons one{"btn_ok", nullptr, "btn_type1", {"btn_type2", "btn_type3", "btn_type4", "btn_close"}};
	static const Buttons two{"btn_yes", "btn_no", "btn_type3", {"btn_type1", "btn_type2", "btn_type4", "btn_close"}};
	static const Buttons closing{"btn_close", nullptr, "btn_type4", {"btn_type1", "btn_type2", "btn_type3"}};
	static const Buttons crossed{"btn_ok", "btn_x", "btn_type1", {"btn_type2", "btn_type3", "btn_type4"}};
	switch (kind) {
	case ok:
		return one;
	case close:
		return closing;
	case okClose:
		return crossed;
	default:
		return two;
	}
}

// --- factories -------------------------------------------------------------------------------------------------------

Ref<DialogLayer> DialogLayer::create(Kind kind, Form form, const Contents& contents, Answer first, Answer second)
{
	const Ref<DialogLayer> dialog = make<DialogLayer>();
	// first_ and second_ are looked up only when a button is pressed, so an answer may still be
	// changed after build(), as createEndDialog() does.
	dialog->first_ = first;
	dialog->second_ = second;
	dialog->build(kind, form, contents);
	return dialog;
}

Ref<DialogLayer> DialogLayer::createOK(std::string_view title, std::string_view message, Answer onOK)
{
	return create(ok, Form::large, {title, message}, onOK, {});
}

Ref<DialogLayer> DialogLayer::createOKMiddle(std::string_view title, std::string_view message, Answer onOK)
{
	return create(ok, Form::middle, {title, message}, onOK, {});
}

Ref<DialogLayer> DialogLayer::createYesNo(std::string_view title, std::string_view message, Answer onYes, Answer onNo)
{
	return create(yesNo, Form::large, {title, message}, onYes, onNo);
}

Ref<DialogLayer> DialogLayer::createYesNoMiddle(std::string_view title, std::string_view message, Answer onYes,
                                                Answer onNo)
{
	return create(yesNo, Form::middle, {title, message}, onYes, onNo);
}

Ref<DialogLayer> DialogLayer::createYesNoSwapMiddle(std::string_view title, std::string_view message, Answer onYes,
                                                    Answer onNo)
{
	return create(yesNoSwapped, Form::middle, {title, message}, onYes, onNo);
}

Ref<DialogLayer> DialogLayer::createOkCancel(std::string_view title, std::string_view message, Answer onOK,
                                             Answer onCancel)
{
	return create(okCancel, Form::large, {title, message}, onOK, onCancel);
}

Ref<DialogLayer> DialogLayer::createOkCancelMiddle(std::string_view title, std::string_view message, Answer onOK,
                                                   Answer onCancel)
{
	return create(okCancel, Form::middle, {title, message}, onOK, onCancel);
}

Ref<DialogLayer> DialogLayer::createClose(std::string_view title, std::string_view message, Answer onClose)
{
	return create(close, Form::large, {title, message}, onClose, {});
}

Ref<DialogLayer> DialogLayer::createCloseMiddle(std::string_view title, std::string_view message, Answer onClose)
{
	return create(close, Form::middle, {title, message}, onClose, {});
}

Ref<DialogLayer> DialogLayer::createOkClose(std::string_view title, std::string_view message, Answer onOK,
                                            Answer onClose)
{
	return create(okClose, Form::large, {title, message}, onOK, onClose);
}

Ref<DialogLayer> DialogLayer::createOkCloseMiddle(std::string_view title, std::string_view message, Answer onOK,
                                                  Answer onClose)
{
	return create(okClose, Form::middle, {title, message}, onOK, onClose);
}

Ref<DialogLayer> DialogLayer::createEndDialog()
{
	const Ref<DialogLayer> dialog = createYesNoMiddle("アプリ終了", "戦国ほろみたけ-颯鼓伝-を\n終了しますか？", {}, {});
	// The answer's target is the dialog itself, which exists only once the factory has returned;
	// so it is made with an empty answer and gets this one afterwards. No calls nobody, and the
	// dialog just goes.
	dialog->first_ = {dialog, &DialogLayer::endApplication};
	return dialog;
}

void DialogLayer::endApplication()
{
	Stage::get().end();
}

// --- from the table --------------------------------------------------------------------------------------------------

Ref<DialogLayer> DialogLayer::createByDataID(int id, Answer onYes, Answer onNo, const Dictionary* replacements,
                                             Point offset)
{
	return createFromTable(id, Form::middle, onYes, onNo, replacements, offset);
}

Ref<DialogLayer> DialogLayer::createByDataID(int id, Answer onOK, const Dictionary* replacements)
{
	return createFromTable(id, Form::middle, onOK, {}, replacements, {});
}

Ref<DialogLayer> DialogLayer::createByDataID_Large(int id, Answer onYes, Answer onNo, const Dictionary* replacements)
{
	return createFromTable(id, Form::large, onYes, onNo, replacements, {});
}

Ref<DialogLayer> DialogLayer::createByDataID_Large(int id, Answer onOK, const Dictionary* replacements)
{
	return createFromTable(id, Form::large, onOK, {}, replacements, {});
}

// A record whose dialog_type is neither 1 nor 2 gives null, so a caller that chains show() relies
// on the record having one of them.
Ref<DialogLayer> DialogLayer::createFromTable(int id, Form form, Answer first, Answer second,
                                              const Dictionary* replacements, Point offset)
{
	enum Type { justOk = 1, question = 2 };

	Ref<Dictionary> record = DataController::getDialogMessageFromID(id);
	if (!record || record->isEmpty())
		record = DataController::getDialogMessageFromID(0);
	const int type = comController::getDictParamInt(record, "dialog_type");
	if (type != justOk && type != question)
		return nullptr;

	const std::string title = Records::getText(record, "title");
	std::string message = Records::getText(record, "message");
	// The pairs are applied one after another to the same text, so a value put in by one pair can
	// be changed by a later one. The title is left as the table has it.
	if (replacements)
		for (const auto entry : *replacements)
			message = replaceString(std::move(message), entry.key, textOf(entry.value));
	// Comes after the replacements, so it works on the values put in as well.
	message = comController::replaceKaiGyouString(std::move(message));
	// An OK record has one button, so a second answer is dropped even when the caller gave one.
	// The local strings outlive the views made of them here.
	return create(type == justOk ? ok : yesNo, form, {title, message, offset}, first,
	              type == justOk ? Answer() : second);
}

std::string DialogLayer::replaceString(std::string text, std::string_view what, std::string_view with)
{
	// The :: picks the free function; without it the call would find this method again and never
	// end.
	return ::replaceString(std::move(text), what, with);
}

// --- lines and items -------------------------------------------------------------------------------------------------

Ref<DialogLayer> DialogLayer::createOKMessageList(std::string_view title, const Array* lines, Answer onOK)
{
	return createList(ok, Form::large, title, lines, onOK, {});
}

Ref<DialogLayer> DialogLayer::createYesNoMessageList(std::string_view title, const Array* lines, Answer onYes,
                                                     Answer onNo)
{
	return createList(yesNo, Form::large, title, lines, onYes, onNo);
}

Ref<DialogLayer> DialogLayer::createYesNoMiddleMessageList(std::string_view title, const Array* lines, Answer onYes,
                                                           Answer onNo)
{
	return createList(yesNo, Form::middle, title, lines, onYes, onNo);
}

Ref<DialogLayer> DialogLayer::createList(Kind kind, Form form, std::string_view title, const Array* lines, Answer first,
                                         Answer second)
{
	// The dialog is built with an empty message; setLines() then hangs the lines into its
	// txt_dialog.
	Ref<DialogLayer> dialog = create(kind, form, {title, {}}, first, second);
	dialog->setLines(lines);
	return dialog;
}

// Adds one label per line as a child of the text widget instead of setting a single text, since
// colour and size can differ from line to line. With null, an empty array or no txt_dialog, the
// message stays empty.
void DialogLayer::setLines(const Array* lines)
{
	auto* const place = as<TextWidget>(popup_->getDialogPartsWidget("txt_dialog"));
	if (!lines || lines->isEmpty() || !place)
		return;
	place->setVisible(true);
	place->setText("");
	int row = 0;
	for (const Ref<Object>& element : *lines) {
		const auto* const line = as<Dictionary>(element);
		const int size = comController::getDictParamInt(line, "size");
		const Ref<Label> label = Label::create(Records::getText(line, "message"), place->getFont(),
		                                       size == 0 ? place->getFontSize() : float(size));
		// Without the clamp, 256 would wrap round to 0 in the 8 bits of a channel.
		const auto getChannel = [line](const char* key) {
			return std::uint8_t(std::clamp(comController::getDictParamInt(line, key), 0, 255));
		};
		const Color color{getChannel("c1"), getChannel("c2"), getChannel("c3")};
		// Black means "no colour given" here and is turned into the default colour, so a line
		// can't be pure black.
		label->setColor(color == Color{0, 0, 0} ? Color() : color);
		label->setAnchorPoint(place->getAnchorPoint());
		// Rows go down by the height of the text widget, whatever the size of the line's letters:
		// with a height of 30 they stand at 0, -30 and -60.
		label->setPosition(0, -float(row++) * place->getSize().height);
		place->addChild(label);
	}
}

// Numbers the given values from c1 on and sets no key for the rest. {255} sets only c1, which
// makes red as long as the missing c2 and c3 are read as 0; an empty list relies on the black case
// in setLines().
static Ref<Dictionary> makeLine(std::string_view text, std::initializer_list<int> color)
{
	Ref<Dictionary> line = Dictionary::create();
	line->set("message", text);
	int channel = 0;
	for (const int value : color)
		line->set("c" + std::to_string(++channel), value);
	return line;
}

Ref<Dictionary> DialogLayer::makeMessageListLineWhite(std::string_view text)
{
	return makeLine(text, {});
}

Ref<Dictionary> DialogLayer::makeMessageListLineRed(std::string_view text)
{
	return makeLine(text, {255});
}

Ref<Dictionary> DialogLayer::makeMessageListLineYellow(std::string_view text)
{
	return makeLine(text, {255, 255, 0});
}

Ref<DialogLayer> DialogLayer::createOKItems(std::string_view title, std::string_view message, const Array* items,
                                            Answer onOK)
{
	// An empty array takes the place of null, so that build() still uses the item view and clears
	// all six slots. The local reference keeps it alive while create() works with the bare
	// pointer.
	const Ref<Array> none = Array::create();
	return create(ok, Form::large, {title, message, {}, items ? items : none.get()}, onOK, {});
}

Ref<DialogLayer> DialogLayer::createCloseItems(std::string_view title, std::string_view message, const Array* items,
                                               Answer onClose)
{
	const Ref<Array> none = Array::create();
	return create(close, Form::large, {title, message, {}, items ? items : none.get()}, onClose, {});
}

/// Fills the slots that have an item, and names what goes from the others.
static void addItems(const Array* items, PopupViewSpec* spec, kamostudioBasePopup::Names& removed)
{
	// Slots count from 1, items from 0. With two items, slots 3 to 6 go; for slot 3 these are
	// img_base3, txt_item3, txt_item31 and txt_item32.
	for (int slot = 1; slot <= mostItems; ++slot) {
		const std::string number = std::to_string(slot), text = "txt_item" + number;
		if (slot > items->size()) {
			removed.insert(removed.end(), {"img_base" + number, text, text + "1", text + "2"});
			continue;
		}
		const auto* const item = items->get<Dictionary>(slot - 1);
		const auto get = [item](const char* key) { return Records::getText(item, key); };
		kamostudioBasePopup::setImage("img_item" + number, get("filename"), get("kiracard"), spec);
		kamostudioBasePopup::setText(text, get("text"), spec);
		kamostudioBasePopup::setText(text + "1", get("text2"), spec);
		kamostudioBasePopup::setText(text + "2", get("text3"), spec);
	}
}

// --- building --------------------------------------------------------------------------------------------------------

/// Before the first start has copied it, and when a full disk keeps it from that, the layout still lies with the
/// program.
static std::string findLayout(std::string_view name)
{
	const std::string path = getLayoutFile(name);
	// Cuts off as many characters as the writable path has and puts "copy" in their place, so the
	// layout's path must begin with the writable path.
	return files::exists(path) ? path : files::getFullPath("copy" + path.substr(downloadWritablePath().size()));
}

// The order matters: the spec first collects what to remove, show and fill in, then the popup is
// made from it, and only then can its widgets be found and moved. Meant to run once per dialog, as
// each call adds a popup.
void DialogLayer::build(Kind kind, Form form, const Contents& contents)
{
	static constexpr int messageWidth = 500, messageHeight = 600;
	static constexpr int popupZ = 10000;

	const Buttons& buttons = getButtons(kind);
	kamostudioBasePopup::Names removed = buttons.removed, shown{buttons.panel};
	const Ref<PopupViewSpec> spec = PopupViewSpec::create();
	if (contents.items) {
		shown.push_back("img_item");
		// Has to come before setView(), which gets the names of the empty slots in `removed`.
		addItems(contents.items, spec, removed);
	} else {
		removed.push_back("img_item");
	}
	kamostudioBasePopup::setView(removed, shown, spec);
	kamostudioBasePopup::setButton("button1", buttons.first, {}, spec);
	if (buttons.second)
		kamostudioBasePopup::setButton("button2", buttons.second, {}, spec);
	kamostudioBasePopup::setText("txt_title", contents.title, spec);
	std::string message = contents.message.empty() ? "" : std::string(contents.message) + "\n";
	// Such a message keeps room for the pictures with a run of line breaks, which is shortened
	// when one row of items is enough.
	if (contents.items)
		message = dialogWindow::closeGap(std::move(message), contents.items->size());
	const Ref<Dictionary> text = kamostudioBasePopup::setText("txt_dialog", message, spec);
	// With items these keys are not set, so an offset has no effect there. The conversion to int
	// cuts fractions: 10.7 moves the text by 10.
	if (!contents.items) {
		text->set("width", messageWidth);
		text->set("height", messageHeight);
		text->set("ofsx", int(contents.offset.x));
		text->set("ofsy", int(contents.offset.y));
	}

	popup_ = kamostudioBasePopup::create();
	popup_->setDialogWithViewName(findLayout(form == Form::large ? "12_1_1_dialog" : "12_1_1_dialog/middle"), spec);
	addChild(popup_, popupZ, popupTag);
	if (auto* const text = as<TextWidget>(popup_->getDialogPartsWidget("txt_dialog")); text && contents.items) {
		text->setAlign(Align::center);
		// The count is held to the six slots, since centerItems() looks up the widgets by number.
		dialogWindow::centerItems(*popup_, std::min(contents.items->size(), mostItems));
	} else if (text) {
		// Passes the message without the line break added above, because the number of its lines
		// decides how they are set. The text's parent has to be a Widget, as the wrapped
		// characters are found through its nodes.
		for (const Ref<Node>& wrapped : as<Widget>(text->getParent())->getNodes())
			dialogWindow::setLines(*wrapped, contents.message);
	}

	// A kind with one button doesn't listen for the second notice, so no press calls its second_,
	// even if one was given.
	notices::observe(button1Notice, {this, &DialogLayer::button1});
	if (buttons.second)
		notices::observe(button2Notice, {this, &DialogLayer::button2});

	Widget* const first = popup_->getDialogPartsWidget(buttons.first);
	Widget* const second = buttons.second ? popup_->getDialogPartsWidget(buttons.second) : nullptr;
	// Only the places change. btn_yes still posts the first notice and calls first_, so callers
	// pass the Yes answer first, as for the other kinds.
	if (kind == yesNoSwapped && first && second) {
		const Point place = first->getPosition();
		first->setPosition(second->getPosition());
		second->setPosition(place);
	}
	// The back key ends in keyBackClicked(), which only logs, so it neither answers the dialog nor
	// removes it.
	setBackKeyEnabled(true);
	// Empties the line, so that no text of the layout shows there until a caller sets one.
	setAttentionText("");
}

void DialogLayer::setAttentionText(std::string_view text)
{
	auto* const label = as<TextWidget>(popup_->getDialogPartsWidget("txt_attention"));
	if (!label)
		return;
	label->setVisible(true);
	label->setVerticalAlign(VerticalAlign::bottom);
	label->setAlign(Align::center);
	label->setSize(500, 100);
	label->setText(text);
}

// Takes the font size and colour from txt_dialog. Each call adds another label and leaves earlier
// ones in place, so call it once per dialog.
void DialogLayer::setScrollText(std::string_view text, float)
{
	static constexpr float width = 530;
	auto* const scroll = as<ScrollView>(popup_->getDialogPartsWidget("scroll_contents"));
	const auto* const model = as<TextWidget>(popup_->getDialogPartsWidget("txt_dialog"));
	if (!scroll || !model)
		return;
	const Ref<Node> label =
	    UIWidgetUtil::createMultilineLabelEx(text, width, model->getFontSize(), 0, model->getColor());
	const float height = label->getContentSize().height;
	// y grows upwards. If the view and its inner area are 400 high, a text of 700 makes the inner
	// area 700 high, while a text of 300 is moved to 400 - 300 = 100, so that it starts at the
	// top.
	if (height > scroll->getInnerSize().height)
		scroll->setInnerSize({width, height});
	else
		label->setPosition(0, scroll->getSize().height - height);
	scroll->setTouchable(true); // a layout may keep it quiet while it is empty
	scroll->addNode(label);
}

// --- on the screen ---------------------------------------------------------------------------------------------------

void DialogLayer::show()
{
	// Without an open stage or a running scene the dialog isn't added, and it doesn't start to
	// listen for touches.
	Scene* const scene = Stage::isOpen() ? Stage::get().getRunningScene() : nullptr;
	if (!scene)
		return;
	const int tag = getTag();
	// Tags 0 and -1 count as not set and become 5000. A tag set before, say 42, stays, and
	// isShowedPopupByTag(42) finds the dialog by it.
	scene->addChild(this, 0, tag == 0 || tag == -1 ? usualTag : tag);
	listenToTouches(touchOrder::beforePopup, false); // its own widgets get them all the same
}

bool DialogLayer::isShowedPopupByTag(int tag)
{
	const Scene* const scene = Stage::isOpen() ? Stage::get().getRunningScene() : nullptr;
	const Node* const dialog = scene ? scene->getChildByTag(tag) : nullptr;
	// The tag alone could belong to some other node, so the popup is looked for below it too.
	// CastleRangeDialogLayer gives its popup the same tag, 1234.
	return dialog && dialog->getChildByTag(popupTag);
}

DialogLayer::~DialogLayer()
{
	LOG_DEBUG("~DialogLayer()");
}

void DialogLayer::onEnter()
{
	Layer::onEnter();
	// Measures what is visible at this moment. Texts set later don't change the window until the
	// dialog enters again.
	dialogWindow::fit(*popup_);
}

void DialogLayer::onExit()
{
	LOG_DEBUG("DialogLayer::onExit()");
	Layer::onExit();
	stopListeningToTouches();
	TouchEffect::remove(effectTag);
	// Runs on each exit, but answer() has emptied lost_ by then, so somebody is called only when
	// the dialog goes unanswered.
	lost_();
}

// Only shows the effect; with false the dialog doesn't claim the touch. onExit() removes the
// effect by the same tag.
bool DialogLayer::touchBegan(Touch& touch)
{
	LOG_DEBUG("DialogLayer::touchBegan");
	TouchEffect::show(touch.getLocation(), effectTag);
	return false;
}

void DialogLayer::keyBackClicked()
{
	LOG_INFO("back");
}

// --- answers ---------------------------------------------------------------------------------------------------------

void DialogLayer::button1(Object* sender)
{
	answer(sender, firstSound, first_);
}

void DialogLayer::button2(Object* sender)
{
	answer(sender, secondSound, second_);
}

void DialogLayer::answer(Object* sender, int sound, const Answer& owner)
{
	if (!popup_->isOwnButton(sender)) // all popups post the same notices
		return;
	SoundManager::sharedInstance()->playSE(sound);
	// Emptied before the owner is called: the owner may change the scene, and onExit() would then
	// report an answered dialog as lost.
	lost_ = {};
	// The dialog is still in its scene here, so the owner can read its tag or its popup, and
	// isShowedPopupByTag() may still find it.
	owner(this); // may show the next dialog, which doesn't hear this press
	// From here on a further press can't call the owner again. The removal comes last because it
	// may release the dialog.
	notices::ignoreAll(this);
	removeFromParent();
}

// Looks at direct children only and gives the first dialog among them, whatever its tag; null if
// there is none or no node.
DialogLayer* AppUtil::searchPopup(Node* node)
{
	if (node)
		for (const Ref<Node>& child : node->getChildren())
			if (auto* const dialog = as<DialogLayer>(child))
				return dialog;
	return nullptr;
}
