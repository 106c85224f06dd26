/*
 * Lets the player type into a box on the stage, one box at a time. open creates the Typing state
 * and hooks the stage's presses and text input, which reach hearPress and hearText through
 * openBox; close undoes both. Edits go through insert and erase, then through moveCaret to
 * showCaret, which scrolls and tells the stage where the caret is. No layout is kept: layOutLines
 * makes it from the text, the unfinished input and the scroll position whenever it is needed.
 * Calls to the owner may close the box, so typing_ can be gone after them.
 */
#include "engine/ui/EditBox.h"

#include "engine/base/Notices.h"
#include "engine/base/Utf8.h"
#include "engine/graphics/Canvas.h"
#include "engine/graphics/Letters.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Stage.h"
#include "engine/ui/OpenAt.h"

#include <SDL.h>

namespace engine {
namespace {

constexpr float padding = 10; // at both ends of the text
constexpr float caretWidth = 2;
constexpr double blinkSeconds = 0.5, doublePressSeconds = 0.4;
constexpr ColorF selectionColor{0.35f, 0.6f, 1, 0.4f};
constexpr const char* dot = "●";
constexpr std::uint16_t firstWide = 0xFF01, lastWide = 0xFF5E; // "！" to "～", in the order of "!" to "~"

// The box that has a Typing state, not owned; close and the destructor reset it.
EditBox* openBox = nullptr;
/// While one is closing its owner may open the next: that waits, so that the notices don't cross.
bool isClosing = false;
// Weak, so that a box destroyed while it waits is simply not opened.
Weak<EditBox> nextBox;

/// The place of the letter before `at`.
std::size_t stepBack(std::string_view text, std::size_t at)
{
	// Letters differ in their number of bytes, so the way goes from the front: in "aé" the place 3
	// leads back to 1. At 0 it stays at 0.
	std::size_t before = 0;
	for (std::size_t next = 0; next < at; next += Letters::getLength(text, next))
		before = next;
	return before;
}

std::size_t stepOn(std::string_view text, std::size_t at)
{
	return at < text.size() ? at + Letters::getLength(text, at) : at;
}

ColorF toColorF(Color color, int opacity)
{
	return {float(color.r) / 255, float(color.g) / 255, float(color.b) / 255, float(opacity) / 255};
}

} // namespace

struct EditBox::Typing {
	// Places in the text, in bytes. What lies between the two is selected.
	std::size_t caret = 0, anchor = 0;
	/// What the input method hasn't finished, drawn at the caret.
	std::string composed;
	// Both are lengths in bytes within composed, not places in the text.
	std::size_t composedCaret = 0, clause = 0; // the clause being converted begins at the caret
	// How far the text is shifted, to the left in a single line and upwards when it wraps.
	float scrolled = 0;
	// With -1 the first press can't count as the second of a pair: at 0.2 seconds it comes 1.2
	// seconds later.
	double movedAt = 0, pressedAt = -1; // the caret shows for a while after it has moved

	std::size_t getStart() const { return std::min(caret, anchor); }
	std::size_t getEnd() const { return std::max(caret, anchor); }
	/// The selection, or the clause that is being converted.
	std::pair<std::size_t, std::size_t> getMarked() const
	{
		// With the caret at 4, composedCaret 3 and a clause of 6 bytes, 7 to 13 is marked.
		const std::size_t start = caret + composedCaret;
		return clause > 0 ? std::pair(start, start + clause) : std::pair(getStart(), getEnd());
	}
};

// One layout of the text. Its places count in its own text, which differs from the box's text
// behind the caret while the input method is composing.
struct EditBox::Lines {
	std::string text; // with what the input method hasn't finished
	struct Line {
		std::size_t start, end; // in bytes
		Point place;            // its lower left corner, in the box
	};
	std::vector<Line> all; // never empty

	/// The line that a place in the text belongs to.
	std::size_t find(std::size_t at) const
	{
		// Searched from the end, so a place where two lines meet belongs to the later one: with
		// lines that start at 0 and 6, place 6 is in the second and 5 in the first.
		std::size_t line = all.size() - 1;
		while (line > 0 && all[line].start > at)
			--line;
		return line;
	}
};

Ref<EditBox> EditBox::create(Size size, Picture background)
{
	return make<EditBox>(size, std::move(background));
}

EditBox::EditBox() = default;

EditBox::~EditBox()
{
	if (openBox == this) // destroyed on stage
		openBox = nullptr;
}

bool EditBox::init(Size size, Picture background)
{
	setContentSize(size);
	background_ = std::move(background);
	return true;
}

void EditBox::setOwner(EditBoxOwner* owner)
{
	owner_ = owner;
	// Null for an owner that is no Object.
	ownerObject_ = dynamic_cast<Object*>(owner);
}

// --- text and look ---------------------------------------------------------------------------------------------------

void EditBox::setText(std::string_view text)
{
	if (text == text_)
		return;
	// Must be asked before the text is replaced. A caret at the end stays at the end of the new
	// text, however long that is.
	const bool wasAtEnd = typing_ && typing_->caret == text_.size();
	text_ = text;
	if (!typing_)
		return;
	// Never inside a letter.
	std::size_t caret = 0;
	// Goes by whole letters until the old place is reached or passed: an old caret at 2 in "aéb"
	// comes to 3.
	while (caret < text_.size() && (wasAtEnd || caret < typing_->caret))
		caret = stepOn(text_, caret);
	// The selection is dropped too, since its places belonged to the old text.
	moveCaret(caret, false);
}

void EditBox::setPlaceholder(std::string_view text)
{
	placeholder_ = text;
}

void EditBox::setFont(std::string_view name, float size)
{
	style_.font = placeholderStyle_.font = name;
	style_.size = placeholderStyle_.size = size;
}

void EditBox::setFontColor(Color color)
{
	color_ = color;
}

void EditBox::setAlign(Align align)
{
	align_ = align;
}

void EditBox::setMasked(bool on)
{
	masked_ = on;
}

// --- opening and closing ---------------------------------------------------------------------------------------------

void EditBox::open()
{
	if (typing_ || !isOnStage())
		return;
	if (isClosing) {
		// There is one place to wait, so a later request replaces an earlier one.
		nextBox = this;
		return;
	}
	const Ref<EditBox> self(this);
	// The other box ends first, so that its owner hears the end before this one's owner hears the
	// beginning.
	if (openBox)
		openBox->close();
	openBox = this;
	typing_ = std::make_unique<Typing>();
	Stage& stage = Stage::get();
	// The handlers look up openBox at each call instead of holding this box, so they can't reach
	// one that is gone.
	stage.onPress = [](Point world) { return openBox && openBox->hearPress(world); };
	stage.onText = [](const TextInput& input) { return openBox && openBox->hearText(input); };
	moveCaret(text_.size(), false);

	notices::post("VELMORA_KEYBOARD_EXCLUSION_EVENT_OPEN");
	// Whoever hears the notice may have closed the box already.
	if (EditBoxOwner* owner = getOwner(); owner && typing_)
		owner->editBoxEditingDidBegin(this);
}

void EditBox::close()
{
	if (!typing_)
		return;
	const Ref<EditBox> self(this);
	if (Stage::isOpen()) {
		Stage& stage = Stage::get();
		stage.setTextArea(nullptr); // an unfinished text is typed now
		if (!typing_)               // the owner has heard it, and closed the box
			return;
		stage.onPress = nullptr;
		stage.onText = nullptr;
	}
	// Reset before the owner is called, so that isOpen is false for it and another close from
	// there returns at once.
	typing_ = nullptr;
	openBox = nullptr;
	isClosing = true;
	if (EditBoxOwner* owner = getOwner())
		owner->editBoxEditingDidEnd(this);
	// Asked again, since the first call may have changed the owner.
	if (EditBoxOwner* owner = getOwner())
		owner->editBoxReturn(this);
	isClosing = false;
	notices::post("VELMORA_KEYBOARD_EXCLUSION_EVENT_CLOSE");
	// The waiting place is emptied first. isClosing is false by now, else open would only wait
	// once more.
	if (const Ref<EditBox> next = std::exchange(nextBox, nullptr).get())
		next->open();
}

bool EditBox::isOpen() const
{
	return typing_ != nullptr;
}

EditBox* EditBox::getOpen()
{
	return openBox;
}

void EditBox::onEnter()
{
	// setTouchEnabled only notes its flag while the box is off the stage; the listening starts
	// here.
	if (touchEnabled_)
		listenToTouches(touchPriority_);
	Node::onEnter();
}

void EditBox::onExit()
{
	close();
	Node::onExit();
}

// --- touches ---------------------------------------------------------------------------------------------------------

void EditBox::setTouchPriority(int priority)
{
	touchPriority_ = priority;
	setTouchHandlerPriority(priority);
}

void EditBox::setTouchEnabled(bool on)
{
	if (std::exchange(touchEnabled_, on) == on)
		return;
	if (!on)
		stopListeningToTouches();
	else if (isOnStage())
		listenToTouches(touchPriority_);
}

bool EditBox::touchBegan(Touch& touch)
{
	return getOwnRect().contains(touch.getLocationIn(this)) && isOpenAt(this, touch.getLocation());
}

void EditBox::touchEnded(Touch& touch)
{
	// A finger that has slid out before it is lifted doesn't open the box.
	if (getOwnRect().contains(touch.getLocationIn(this)))
		open();
}

// --- typing ----------------------------------------------------------------------------------------------------------

bool EditBox::hearPress(Point world)
{
	const Point at = toNode(world);
	if (!getOwnRect().contains(at)) {
		// A press beside the box ends the typing and is reported as not used.
		close();
		return false;
	}
	if (!typing_->composed.empty())
		Stage::get().setTextArea(nullptr); // an unfinished text stays where it was typed
	if (!typing_)                          // the owner has heard it, and closed the box
		return true;
	const double now = Stage::get().getSeconds();
	// Notes this press and compares it with the last one in a single step. Two presses within 0.4
	// seconds select everything, with the anchor at 0 and the caret at the end.
	if (now - std::exchange(typing_->pressedAt, now) < doublePressSeconds) {
		moveCaret(0, false);
		moveCaret(text_.size(), true);
		return true;
	}
	moveCaret(findGap(at), false);
	return true;
}

bool EditBox::hearText(const TextInput& input)
{
	// The owner, called from the edits below, may let go of the box.
	const Ref<EditBox> self(this);
	switch (input.kind) {
	case TextInput::Kind::typed:
		// Cleared before the insertion, else the layout would show the same input twice.
		typing_->composed.clear();
		typing_->composedCaret = typing_->clause = 0;
		insert(input.text);
		break;
	case TextInput::Kind::composed:
		// Unfinished input replaces the selection as soon as it begins. The argument of erase has
		// no effect here, because a selection takes precedence.
		if (!input.text.empty() && typing_->caret != typing_->anchor)
			erase(typing_->caret);
		// erase has told the owner, who may have closed the box.
		if (!typing_)
			break;
		typing_->composed = input.text;
		// Turns the input method's counts into lengths in bytes; negative counts are taken as 0.
		typing_->composedCaret = utf8::cut(input.text, 0, std::max(input.cursor, 0)).size();
		typing_->clause = utf8::cut(input.text, std::max(input.cursor, 0), std::max(input.clause, 0)).size();
		showCaret();
		break;
	case TextInput::Kind::key:
		if (typing_->composed.empty()) // else it is the input method's
			hearKey(input.key, input.modifiers);
		break;
	}
	return true;
}

void EditBox::hearKey(int key, int modifiers)
{
	const bool selects = modifiers & KMOD_SHIFT, commands = modifiers & (KMOD_CTRL | KMOD_GUI);
	// Copied first, because the calls below move the caret and may end typing_.
	const std::size_t start = typing_->getStart(), end = typing_->getEnd(), caret = typing_->caret;
	const bool hasSelection = start != end;
	switch (key) {
	case SDLK_ESCAPE:
	case SDLK_RETURN:
	case SDLK_KP_ENTER:
		return close();
	case SDLK_TAB:
		// findNext can return this very box, for which open does nothing, as it is open already.
		return findNext(selects)->open();
	case SDLK_BACKSPACE:
		return erase(stepBack(text_, caret));
	case SDLK_DELETE:
		return erase(stepOn(text_, caret));
	case SDLK_LEFT:
		// Without shift, an arrow only leaves the selection at its edge: from 2 to 5, left goes to
		// 2 and right to 5.
		return moveCaret(hasSelection && !selects ? start : stepBack(text_, caret), selects);
	case SDLK_RIGHT:
		return moveCaret(hasSelection && !selects ? end : stepOn(text_, caret), selects);
	case SDLK_UP:
	case SDLK_DOWN: {
		const Rect place = getCaretRect(layOutLines());
		// y grows upwards, so up adds the height of a line. findGap keeps to the first and last
		// line, so the caret can't leave the text.
		const float way = key == SDLK_UP ? place.height : -place.height;
		return wraps_ ? moveCaret(findGap(place.getCenter() + Point{0, way}), selects) : void();
	}
	case SDLK_HOME:
		return moveCaret(0, selects);
	case SDLK_END:
		return moveCaret(text_.size(), selects);
	}
	if (!commands)
		return;
	switch (key) {
	case SDLK_a:
		moveCaret(0, false);
		return moveCaret(text_.size(), true);
	case SDLK_c:
	case SDLK_x:
		// Masked text is kept out of the clipboard.
		if (!hasSelection || masked_)
			return;
		SDL_SetClipboardText(text_.substr(start, end - start).c_str());
		if (key == SDLK_x)
			erase(caret);
		return;
	case SDLK_v:
		if (char* text = SDL_GetClipboardText()) {
			insert(text);
			// SDL hands over a copy that the caller has to free.
			SDL_free(text);
		}
		return;
	}
}

// The order for the tab key: the boxes of the same layer that are open to a touch at their middle,
// from top to bottom and round again.
EditBox* EditBox::findNext(bool backwards)
{
	const auto getMiddle = [](const EditBox* box) { return box->toWorld(box->getOwnRect().getCenter()); };
	// The nearest layer, or the topmost node when there is none. Boxes of a layer nested in this
	// one are thereby left out.
	const auto getLayer = [](const Node* node) {
		while (node->getParent() && !is<Layer>(node))
			node = node->getParent();
		return node;
	};
	const Node* const layer = getLayer(this);
	std::vector<EditBox*> boxes;
	for (const Ref<Node>& node : layer->getAllBelow())
		if (auto* const box = as<EditBox>(node);
		    box && getLayer(box) == layer && (box == this || isOpenAt(box, getMiddle(box))))
			boxes.push_back(box);
	// Higher boxes come first; the stable sort leaves boxes of equal height in the order of the
	// tree.
	std::ranges::stable_sort(boxes, std::greater(), [&](const EditBox* box) { return getMiddle(box).y; });
	const std::size_t here = std::ranges::find(boxes, this) - boxes.begin();
	// This box is let in without the touch test, so the list isn't empty. Of three boxes, the
	// first goes backwards to (0 + 2) % 3, the last, and the last goes on to 3 % 3, the first.
	return boxes[(here + (backwards ? boxes.size() - 1 : 1)) % boxes.size()];
}

void EditBox::insert(std::string_view typed)
{
	const std::size_t start = typing_->getStart(), end = typing_->getEnd();
	// The selection is about to be replaced, so its letters count as free: a limit of 10 with 8 in
	// the text and 3 of them selected leaves 5. A limit of 0 or less means none.
	int room = longest_ > 0 ? longest_ - utf8::count(text_) + utf8::count(text_.substr(start, end - start)) : INT_MAX;
	std::string taken;
	for (std::size_t at = 0; at < typed.size();) {
		// Taken letter by letter, so that the limit can't cut one in half.
		const std::string_view letter = typed.substr(at, Letters::getLength(typed, at));
		at += letter.size();
		const bool isControl = letter.size() == 1 && (std::uint8_t(letter[0]) < ' ' || letter[0] == 0x7F);
		const std::uint16_t code = utf8::decode(letter);
		const bool isBlank = isControl || utf8::isWhiteSpace(code);
		// An address loses its blanks altogether, and they use up no room.
		if (isBlank && input_ == Input::url)
			continue;
		room -= utf8::count(letter);
		// The first letter that doesn't fit ends the input; shorter ones behind it are not tried.
		if (room < 0)
			break;
		// In an address, wide forms become plain ones by their distance from the first: 0xFF21 is
		// 0x20 after 0xFF01, and '!' plus 0x20 is 'A'.
		if (isControl) // only what is pasted has line breaks
			taken += ' ';
		else if (input_ == Input::url && code >= firstWide && code <= lastWide)
			taken += char(code - firstWide + '!');
		else
			taken += letter;
	}
	if (taken.empty()) // the clipboard may hold a picture
		return;
	text_.replace(start, end - start, taken);
	// Before changed, since the owner may close the box there and typing_ would be gone.
	moveCaret(start + taken.size(), false);
	changed();
}

void EditBox::erase(std::size_t to)
{
	const bool hasSelection = typing_->caret != typing_->anchor;
	// With the caret at 5, a target of 4 erases the letter before it and a target of 6 the one
	// behind it.
	const std::size_t start = hasSelection ? typing_->getStart() : std::min(typing_->caret, to);
	const std::size_t end = hasSelection ? typing_->getEnd() : std::max(typing_->caret, to);
	// Backspace at the very start or delete at the end: nothing changes, and the owner isn't told.
	if (start == end)
		return;
	text_.erase(start, end - start);
	moveCaret(start, false);
	changed();
}

void EditBox::moveCaret(std::size_t to, bool selects)
{
	typing_->caret = to;
	// When selecting, the anchor stays behind and the selection spans from it to the caret.
	if (!selects)
		typing_->anchor = to;
	showCaret();
}

void EditBox::changed()
{
	const std::string now = text_; // the owner may write another one
	if (EditBoxOwner* owner = getOwner())
		owner->editBoxTextChanged(this, now);
}

void EditBox::showCaret()
{
	Typing& typing = *typing_;
	// Starts the blinking anew, with the caret visible.
	typing.movedAt = Stage::get().getSeconds();
	// This layout still has the old scroll position, so only its lines and widths are used, not
	// its places.
	const Lines lines = layOutLines();
	const std::size_t caret = typing.caret + typing.composedCaret;
	const Rect box = getTextRect();
	if (wraps_) {
		const float height = getLineHeight(style_.font, style_.size), all = height * float(lines.all.size());
		// The caret's line must lie within the box: with lines of 20, a box of 50 and the caret in
		// the fifth line, top is 80 and scrolled ends between 50 and 80. The max keeps the bounds
		// in order when the box is lower than a line.
		const float top = height * float(lines.find(caret));
		typing.scrolled =
		    std::clamp(typing.scrolled, top + height - box.height, std::max(top, top + height - box.height));
		// And no emptiness below the last line: five such lines allow 50 at most.
		typing.scrolled = std::clamp(typing.scrolled, 0.f, std::max(all - box.height, 0.f));
	} else {
		const float before = getWidth(std::string_view(lines.text).substr(0, caret)), room = box.width - caretWidth;
		// The same sideways: with 300 before the caret and room for 200, scrolled lies between 100
		// and 300. The next line then keeps it from going past the end of the text.
		typing.scrolled = std::clamp(typing.scrolled, before - room, before);
		typing.scrolled = std::clamp(typing.scrolled, 0.f, std::max(getWidth(lines.text) - room, 0.f));
	}
	// Laid out again, now with the new scroll position.
	const Rect area = getWorldTransform().apply(getCaretRect(layOutLines()));
	Stage::get().setTextArea(&area);
}

// --- where the text lies ---------------------------------------------------------------------------------------------

std::size_t EditBox::findGap(Point at) const
{
	// Its callers come here with no unfinished input, so places in the layout are also places in
	// text_.
	const Lines lines = layOutLines();
	// Lines run from top to bottom, so the first whose lower edge is not above the point is the
	// one. Points above the text fall to the first line, points below it to the last.
	const auto found = std::ranges::find_if(lines.all, [&](const Lines::Line& line) { return at.y >= line.place.y; });
	const Lines::Line& line = found != lines.all.end() ? *found : lines.all.back();
	std::size_t gap = line.start;
	float x = line.place.x;
	for (std::size_t next = gap; next < line.end;) {
		const std::size_t end = stepOn(lines.text, next);
		const float width = getWidth(std::string_view(lines.text).substr(next, end - next));
		// The middle of a letter decides: for one from 10 to 20, a press at 14 lands before it and
		// at 16 behind it.
		if (at.x > x + width / 2)
			gap = end;
		x += width;
		next = end;
	}
	return gap;
}

EditBox::Lines EditBox::layOutLines() const
{
	// Begins with one empty line, so that even an empty text has a place for the caret.
	Lines lines{.text = text_, .all = {{0, 0, {}}}};
	if (typing_)
		lines.text.insert(typing_->caret, typing_->composed);
	const Rect box = getTextRect();
	const std::string_view text = lines.text;
	std::vector<float> widths{0};
	for (std::size_t at = 0, next = 0; at < text.size(); at = next) {
		next = stepOn(text, at);
		const bool isBreak = wraps_ && text[at] == '\n';
		const float width = isBreak ? 0 : getWidth(text.substr(at, next - at));
		// Wraps between letters, not words: in a width of 100, the third letter of 40 goes down. A
		// line takes at least one letter, so a very narrow box doesn't yield empty lines.
		if (isBreak || (wraps_ && at > lines.all.back().start && widths.back() + width > box.width)) {
			// After a break the new line starts behind it, and the old line's end stays before it,
			// so the break itself is in neither.
			lines.all.push_back({isBreak ? next : at, isBreak ? next : at, {}});
			widths.push_back(0);
		}
		lines.all.back().end = next;
		widths.back() += width;
	}

	const float height = getLineHeight(style_.font, style_.size), scrolled = typing_ ? typing_->scrolled : 0;
	// A second pass, because the alignment needs the finished width of a line.
	for (std::size_t i = 0; i < widths.size(); ++i) {
		const float room = box.width - widths[i];
		// A single line that fills the box ignores the alignment and follows the scroll position.
		// A shorter one is aligned: 80 wide in 200, centered, it is indented by 60.
		const bool isTooLong = !wraps_ && room <= caretWidth;
		const float indent = align_ == Align::left ? 0 : std::round(align_ == Align::center ? room / 2 : room);
		lines.all[i].place = {box.x + (isTooLong ? -scrolled : indent),
		                      wraps_ ? box.getMaxY() - height * float(i + 1) + scrolled : box.y};
	}
	return lines;
}

std::string EditBox::mask(std::string_view text) const
{
	if (!masked_)
		return std::string(text);
	std::string dots;
	// One dot for each letter, not for each byte.
	for (std::size_t at = 0; at < text.size(); at = stepOn(text, at))
		dots += dot;
	return dots;
}

float EditBox::getWidth(std::string_view text) const
{
	float width = 0;
	for (std::size_t at = 0; at < text.size();) {
		const std::size_t end = stepOn(text, at);
		// Masked letters are measured as dots, so that caret and selection fit what is drawn.
		width += Letters::get().find(masked_ ? dot : text.substr(at, end - at), style_.size)->getAdvance();
		at = end;
	}
	return width;
}

Rect EditBox::getTextRect() const
{
	const Size size = getContentSize();
	const float width = std::max(size.width - 2 * padding, 0.f);
	if (wraps_)
		return {padding, padding, width, std::max(size.height - 2 * padding, 0.f)};
	const float height = getLineHeight(style_.font, style_.size);
	// A single line is centered in height: 24 in a box of 60 begins at 18.
	return {padding, std::round((size.height - height) / 2), width, height};
}

Rect EditBox::getPartRect(const Lines& lines, std::size_t line, std::size_t from, std::size_t to) const
{
	const auto& [start, end, place] = lines.all[line];
	const std::string_view text = lines.text;
	// Cut down to the line, so callers can pass a range over several lines and get this line's
	// share: of 3 to 9, a line from 6 to 12 gives 6 to 9. A range outside it gives a width of 0.
	from = std::clamp(from, start, end);
	to = std::clamp(to, from, end);
	return {place.x + getWidth(text.substr(start, from - start)), place.y, getWidth(text.substr(from, to - from)),
	        getLineHeight(style_.font, style_.size)};
}

Rect EditBox::getCaretRect(const Lines& lines) const
{
	const std::size_t caret = typing_->caret + typing_->composedCaret;
	// An empty part gives the caret's place and height; only the width is its own.
	Rect rect = getPartRect(lines, lines.find(caret), caret, caret);
	rect.width = caretWidth;
	return rect;
}

// --- drawing ---------------------------------------------------------------------------------------------------------

void EditBox::draw(Canvas& canvas)
{
	const int opacity = getShownOpacity();
	background_.draw(canvas, getOwnRect(), getShownColor(), opacity);

	const Rect box = getTextRect();
	// Cuts scrolled text off at the padding on both sides, but leaves the full height of the box.
	// popClip at the end must match it.
	canvas.pushClip(canvas.getTransform().apply(Rect{box.x, 0, box.width, getContentSize().height}));
	const Lines lines = layOutLines();
	// The layout's text includes unfinished input, so the placeholder gives way as soon as
	// composing begins.
	if (lines.text.empty()) {
		const Ref<Typeset> placeholder = Typeset::create(placeholder_, placeholderStyle_);
		const Size size = placeholder->getSize();
		const float room = box.width - size.width, above = box.height - size.height;
		// The share of the free room that goes to the left of the placeholder, by alignment. One
		// that is too wide has no room and begins at the left edge.
		const float shares[] = {0, 0.5f, 1};
		drawText(canvas, *placeholder,
		         {box.x + std::round(std::max(room, 0.f) * shares[int(align_)]),
		          box.y + std::round(wraps_ ? above : above / 2)},
		         placeholderColor_);
	}
	const std::string_view text = lines.text;
	for (std::size_t i = 0; i < lines.all.size(); ++i) {
		const auto& [start, end, place] = lines.all[i];
		if (typing_) {
			// Drawn before the letters, so that they lie on top of it.
			const auto [from, to] = typing_->getMarked();
			canvas.fillRect(getPartRect(lines, i, from, to), selectionColor);
		}
		const Ref<Typeset> letters = Typeset::create(mask(text.substr(start, end - start)), style_);
		drawText(canvas, *letters, place, color_);
		if (typing_) {
			// Underlines what the input method hasn't finished; on lines without any of it the
			// width is 0.
			Rect unfinished = getPartRect(lines, i, typing_->caret, typing_->caret + typing_->composed.size());
			unfinished.height = caretWidth;
			canvas.fillRect(unfinished, toColorF(color_, opacity));
		}
	}
	// Shown for half a second after a move, then hidden for as long: after 1.2 seconds the
	// remainder is 0.2 and it shows, after 0.7 it doesn't.
	if (typing_ && std::fmod(Stage::get().getSeconds() - typing_->movedAt, 2 * blinkSeconds) < blinkSeconds)
		canvas.fillRect(getCaretRect(lines), toColorF(color_, opacity));
	canvas.popClip();
}

void EditBox::drawText(Canvas& canvas, const Typeset& typeset, Point corner, Color color)
{
	const Transform here = canvas.getTransform();
	// The typeset is drawn at the origin, so the origin is moved to the corner and put back
	// afterwards.
	canvas.setTransform(here * Transform{1, 0, 0, 1, corner.x, corner.y});
	typeset.draw(canvas, color, std::uint8_t(getShownOpacity()));
	canvas.setTransform(here);
}

} // namespace engine
