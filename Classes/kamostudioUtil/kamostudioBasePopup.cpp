/*
 * Builds a popup out of a layout and a dictionary, and turns presses into notices. The static
 * functions only write entries; `setDialogWithViewName` loads the layout under `root_`, applies
 * the view entry, then the others, and starts the opening. `init` has to come first, because it
 * makes `root_`, which all movements scale. Two flags decide in `push` whether a press still
 * counts: one is cleared after a short wait, the other stays set once closing has begun.
 */
#include "Classes/kamostudioUtil/kamostudioBasePopup.h"

#include "Classes/kamostudioUtil/KiraIcon.h"
#include "Classes/kamostudioUtil/PopupNotices.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "Classes/layer/TouchOrder.h"
#include "engine/base/Notices.h"
#include "engine/graphics/Canvas.h"
#include "engine/scene/Action.h"
#include "engine/ui/Layouts.h"
#include "model/DataModelBase.h"
#include "model/Records.h"
#include "util/comController.h"

// Half of the 640 x 960 that `draw` darkens.
static constexpr Point screenCenter{320, 480};

static constexpr std::string_view buttonType = "button";

kamostudioBasePopup::~kamostudioBasePopup()
{
	LOG_DEBUG("~kamostudioBasePopup");
}

bool kamostudioBasePopup::init()
{
	// `root_` is weak: the local reference keeps the sprite alive until the popup holds it as a
	// child.
	const Ref<Sprite> root = Sprite::create();
	root->setPosition(screenCenter);
	addChild(root);
	root_ = root;
	setBackKeyEnabled(true);
	return true;
}

// --- the dictionary --------------------------------------------------------------------------------------------------

static Ref<Dictionary> addEntry(std::string_view widget, std::string_view type, PopupViewSpec* spec)
{
	// The callers add their values after the entry is in the spec, so both must be the same
	// object. Without a spec the entry is only returned.
	Ref<Dictionary> entry = Dictionary::create();
	entry->set("type", type);
	if (spec)
		spec->set(widget, entry);
	return entry;
}

Ref<Dictionary> kamostudioBasePopup::setButton(std::string_view type, std::string_view widget, std::optional<int> tag,
                                               PopupViewSpec* spec)
{
	Ref<Dictionary> entry = addEntry(widget, type, spec);
	if (tag)
		entry->set("settag", std::to_string(*tag));
	return entry;
}

Ref<Dictionary> kamostudioBasePopup::setText(std::string_view widget, std::string_view text, PopupViewSpec* spec)
{
	Ref<Dictionary> entry = addEntry(widget, "settext", spec);
	entry->set("param", text);
	return entry;
}

Ref<Dictionary> kamostudioBasePopup::setImage(std::string_view widget, std::string_view path, std::string_view kiraCard,
                                              PopupViewSpec* spec)
{
	Ref<Dictionary> entry = addEntry(widget, "setimg", spec);
	entry->set("param", path);
	entry->set("kiracard", kiraCard);
	return entry;
}

Ref<Dictionary> kamostudioBasePopup::setView(const Names& removed, const Names& shown, PopupViewSpec* spec)
{
	const auto toArray = [](const Names& names) {
		Ref<Array> array = Array::create();
		for (const std::string& name : names)
			array->append(Text::create(name));
		return array;
	};
	// The key is fixed, so a spec has room for one such entry. `fill` knows no type of this name
	// and passes over it when it meets the entry among the widgets.
	Ref<Dictionary> entry = addEntry("setview", "setview", spec);
	entry->set("removelist", toArray(removed));
	entry->set("activelist", toArray(shown));
	return entry;
}

// --- building --------------------------------------------------------------------------------------------------------

void kamostudioBasePopup::setDialogWithViewName(const std::string& path, const PopupViewSpec* spec)
{
	const Ref<LayoutGroup> group = LayoutGroup::create();
	group_ = group;
	if (const Ref<Widget> layout = layouts::load(path))
		group->addWidget(layout);
	// A widget at x = 100 ends up at 320 - 320 + 100 = 100 when the root's scale is 1. At the
	// opening scale of 0.1 it is at 320 + 0.1 * (100 - 320) = 298, so everything grows out of the
	// middle.
	group->setPosition(-screenCenter); // the layout keeps its place on the screen, and the root is the pivot
	group->setTouchPriority(touchOrder::popup);
	root_->addChild(group);

	// Removal comes first: a widget that is gone is no longer found, so its name in "activelist"
	// or an entry of its own has no effect.
	if (spec) {
		const Dictionary* const view = comController::getDictParamDict(spec, "setview");
		if (const Array* const removed = comController::getDictParamArray(view, "removelist"))
			for (const Ref<Object>& name : *removed)
				if (Widget* const widget = getDialogPartsWidget(textOf(name)))
					widget->removeFromParent();
		if (const Array* const shown = comController::getDictParamArray(view, "activelist"))
			for (const Ref<Object>& name : *shown)
				if (Widget* const widget = getDialogPartsWidget(textOf(name)))
					widget->setVisible(true);
		for (const auto entry : *spec)
			if (auto* const values = as<Dictionary>(entry.value))
				fill(entry.key, values);
	}
	setFadeIn();
}

void kamostudioBasePopup::fill(std::string_view widget, Dictionary* entry)
{
	const std::string type = Records::getText(entry, "type");
	if (type == "settext") {
		fillText(widget, entry);
	} else if (type == "setimg") {
		auto* const image = as<ImageView>(getDialogPartsWidget(widget));
		if (image)
			image->setPicture(Records::getText(entry, "param"));
		static constexpr KiraIcon::IconType faceInList = 4;
		// The card number is stored as text, like the tag of a button, and parsed here.
		KiraIcon::addKiraIcon(parseInt(Records::getText(entry, "kiracard")), faceInList, image);
	} else if (type.size() == buttonType.size() + 1 && type.starts_with(buttonType)) {
		// Exactly one character may follow "button": "button3" gives 3, and "button10" is ignored.
		// A character that is no digit gives a number out of range, as "buttonx" gives 72, which
		// `bindButton` turns away.
		bindButton(type.back() - '0', widget, entry);
	}
}

void kamostudioBasePopup::bindButton(int number, std::string_view name, const Dictionary* entry)
{
	// Place 0 belongs to button 1. When `buttonCount` grows, this table must grow with it, or the
	// added places hold null pointers that pass the range check below.
	static constexpr void (kamostudioBasePopup::*pushes[buttonCount])(Widget*) = {
	    &kamostudioBasePopup::button1_push, &kamostudioBasePopup::button2_push, &kamostudioBasePopup::button3_push,
	    &kamostudioBasePopup::button4_push, &kamostudioBasePopup::button5_push, &kamostudioBasePopup::button6_push};
	if (number < 1 || number > buttonCount)
		return;

	Widget* const button = getDialogPartsWidget(name);
	if (!button) {
		LOG_WARNING("kamostudioBasePopup::setDialogWithViewName　kamostudioのデータからボタンが拾えなかった%s",
		            number > 1 ? std::to_string(number).c_str() : "");
		return;
	}
	if (const Object* const tag = entry->get("settag"))
		button->setTag(parseInt(textOf(tag)));
	button->setTap({this, pushes[number - 1]});
}

void kamostudioBasePopup::fillText(std::string_view name, Dictionary* entry)
{
	auto* const label = as<TextWidget>(getDialogPartsWidget(name));
	if (!label)
		return;
	const std::string text = Records::getText(entry, "param");
	const Ref<DataModelBase> numbers = DataModelBase::create(entry);
	const int width = numbers->getInt("width");
	// Both must be above 0 to turn wrapping on, though only the width is used for it.
	if (width <= 0 || numbers->getInt("height") <= 0) {
		label->setBoxKept(false); // its size follows the text
		label->setText(text);
		return;
	}

	// The label is hidden but stays as the pattern for font size, colour, anchor, place and depth.
	// Looking the widget up by name still gives this label, so a text set on it later doesn't
	// show.
	label->setVisible(false);
	const Ref<Node> wrapped =
	    UIWidgetUtil::createMultilineLabelEx(text, float(width), label->getFontSize(), 0, label->getColor());
	wrapped->setAnchorPoint(label->getAnchorPoint());
	wrapped->setPosition(label->getPosition() + Point{float(numbers->getInt("ofsx")), float(numbers->getInt("ofsy"))});
	if (auto* const parent = as<Widget>(label->getParent()))
		parent->addNode(wrapped, label->getZOrder());
}

Widget* kamostudioBasePopup::getDialogPartsWidget(std::string_view name) const
{
	return group_ ? group_->getByName(name) : nullptr;
}

bool kamostudioBasePopup::isOwnButton(const Object* sender) const
{
	if (!sender)
		return true;
	// The climb stops at the nearest popup. A button of a message dialog that hangs in this popup
	// reaches the dialog first, so the answer is false; so it is for a sender that is no node.
	const Node* node = as<const Node>(sender);
	while (node && !is<kamostudioBasePopup>(node)) // a popup may hang in another one
		node = node->getParent();
	return node == this;
}

// --- opening and closing ---------------------------------------------------------------------------------------------

void kamostudioBasePopup::setFadeIn()
{
	static constexpr float seconds = 0.15f, smallest = 0.1f;
	// `touchBegan` takes every touch that arrives at this priority. `fadeinend` ends that, so an
	// override of it has to call this one, or the buttons stay out of reach.
	listenToTouches(touchOrder::openingPopup);
	root_->setAnchorPoint(0.5f, 0.5f);
	root_->setScale(smallest);
	root_->runAction(sequence(scaleTo(seconds, 1), call({this, &kamostudioBasePopup::fadeinend})));
}

void kamostudioBasePopup::fadeinend()
{
	stopListeningToTouches();
}

static constexpr float closingSeconds = 0.1f;

void kamostudioBasePopup::setFadeOut()
{
	// Set before the movement starts, so that a press while the popup shrinks is already ignored.
	// Nothing here resets it.
	isClosing_ = true;
	root_->runAction(sequence(scaleTo(closingSeconds, 0), call({this, &kamostudioBasePopup::fadeoutend})));
}

void kamostudioBasePopup::fadeoutend()
{
	setVisible(false);
}

void kamostudioBasePopup::closePopup(float seconds)
{
	isClosing_ = true;
	// 0 is a time of its own and closes without a visible movement; only negative values get the
	// usual one.
	root_->runAction(sequence(scaleTo(seconds < 0 ? closingSeconds : seconds, 0),
	                          call({this, &kamostudioBasePopup::closePopupEnd})));
}

void kamostudioBasePopup::closePopupEnd()
{
	// This may drop the last reference to the popup, so an override should touch no member after
	// calling it.
	removeFromParent();
}

// --- presses ---------------------------------------------------------------------------------------------------------

void kamostudioBasePopup::push(int number, Widget* sender)
{
	static constexpr float waitSeconds = 0.5f;
	if (isWaiting_ || isClosing_) {
		LOG_INFO("kamostudioBasePopup::button%d_push %s", number, isWaiting_ ? "pushbtnwait" : "fadeouted");
		return;
	}
	// The flag and its timer are set before the notice goes out, because an observer may answer by
	// closing the popup.
	isWaiting_ = true;
	scheduleOnce({this, &kamostudioBasePopup::pushbtnwaitoff}, waitSeconds);
	notices::post(getButtonNotice(number), sender);
}

void kamostudioBasePopup::onEnter()
{
	Layer::onEnter();
	UIWidgetUtil::addKamoStudioBasePopupDialog();
}

void kamostudioBasePopup::onExit()
{
	LOG_DEBUG("kamostudioBasePopup::onExit() Start");
	Layer::onExit();
	// A popup may leave the scene in the middle of a movement. Stopping the actions keeps the end
	// functions from being called later, and the touches taken by `setFadeIn` are given back even
	// if `fadeinend` never ran.
	root_->stopAllActions();
	setVisible(false);
	stopListeningToTouches();
	unscheduleAll();
	LOG_DEBUG("kamostudioBasePopup::onExit() End");
	UIWidgetUtil::removeKamoStudioBasePopupDialog();
}

void kamostudioBasePopup::draw(Canvas& canvas)
{
	static constexpr Rect screen{0, 0, 640, 960};
	// Drawn by the popup and not by `root_`, so the dark area has its full size from the start
	// while the layout grows.
	canvas.fillRect(screen, {0, 0, 0, 0.6f});
}

void kamostudioBasePopup::keyBackClicked()
{
	// The key is only logged, so it doesn't close the popup; a derived class that wants this
	// overrides the function.
	LOG_INFO("kamostudioBasePopup:keyBackClicked");
}
