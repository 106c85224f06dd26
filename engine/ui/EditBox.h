// A field in which the player types. Only one is open at a time; input methods work.
//
// Every edit closes with `editBoxEditingDidEnd` and then `editBoxReturn`, however it is closed; what an input method
// hasn't finished by then counts as typed. Escape closes it and does nothing else; a press elsewhere closes it and then
// counts for what it hits; Tab goes on to the next box of the layer, with Shift to the one before.
// "VELMORA_KEYBOARD_EXCLUSION_EVENT_OPEN" is posted before the edit begins, "VELMORA_KEYBOARD_EXCLUSION_EVENT_CLOSE"
// after it has returned, also when the box leaves the stage while open.
#pragma once

#include "engine/graphics/Typeset.h"
#include "engine/scene/Node.h"
#include "engine/ui/Widgets.h"

#include <memory>

namespace engine {

class EditBox;
struct TextInput;

/// Who hears of the typing; an Object too, followed weakly.
class EditBoxOwner {
public:
	virtual ~EditBoxOwner() = default;

	virtual void editBoxEditingDidBegin(EditBox*) {}
	/// At each change; the owner may write a shorter text back.
	virtual void editBoxTextChanged(EditBox*, const std::string&) {}
	virtual void editBoxEditingDidEnd(EditBox*) {}
	virtual void editBoxReturn(EditBox*) {}
};

class EditBox : public Node {
public:
	/// The last is for addresses, codes and passwords: no blanks, and "１２" from an input method counts as "12".
	enum class Input { any = 0, oneLine = 1, url = 2 };

	/// The picture lies behind the text.
	static Ref<EditBox> create(Size size, Picture background = {});
	EditBox();
	~EditBox() override;
	bool init() override { return true; }
	bool init(Size size, Picture background);

	void setOwner(EditBoxOwner* owner);

	/// At any time, also while typing.
	void setText(std::string_view text);
	const std::string& getText() const { return text_; }
	void setPlaceholder(std::string_view text);

	void setFont(std::string_view name, float size);
	void setFontColor(Color color);
	/// A text that is longer than the box shows its beginning; while typing, the part around the caret.
	void setAlign(Align align);
	/// In characters; 0 = no limit.
	void setLongest(int characters) { longest_ = characters; }
	void setInput(Input input) { input_ = input; }
	/// Shows the text in as many lines as it takes, from the top, in place of one.
	void setWrapping(bool on) { wraps_ = on; }
	void setMasked(bool on);
	/// The keyboard's return key: 1 = done. Kept for the phone's keyboard.
	void setReturnKey(int kind) { returnKey_ = kind; }

	/// 0 at the start.
	void setTouchPriority(int priority);
	void setTouchEnabled(bool on);
	bool isTouchEnabled() const { return touchEnabled_; }

	/// From code, in place of a press on it. The box has to be on stage.
	void open();
	void close();
	bool isOpen() const;
	/// The one that is open, or null.
	static EditBox* getOpen();

	bool touchBegan(Touch& touch) override;
	void touchEnded(Touch& touch) override;
	void onEnter() override;
	void onExit() override;
	void draw(Canvas& canvas) override;

private:
	struct Typing;
	struct Lines;

	EditBoxOwner* getOwner() const { return ownerObject_ ? owner_ : nullptr; }

	// While open.
	bool hearPress(Point world);
	bool hearText(const TextInput& input);
	void hearKey(int key, int modifiers);
	void insert(std::string_view typed);
	/// From top to bottom, or back, round and round; itself when it is the only one.
	EditBox* findNext(bool backwards);
	/// The selection, or what lies between the caret and `to`.
	void erase(std::size_t to);
	void moveCaret(std::size_t to, bool selects);
	void changed();
	void showCaret();

	/// As it is drawn: masked or not.
	std::string mask(std::string_view text) const;
	float getWidth(std::string_view text) const;
	/// Where the text lies.
	Rect getTextRect() const;
	Lines layOutLines() const;
	/// The place in the text, between two letters, that lies nearest.
	std::size_t findGap(Point at) const;
	/// Of a part of the text, as far as it lies in that line.
	Rect getPartRect(const Lines& lines, std::size_t line, std::size_t from, std::size_t to) const;
	Rect getCaretRect(const Lines& lines) const;
	void drawText(Canvas& canvas, const Typeset& typeset, Point corner, Color color);

	std::unique_ptr<Typing> typing_; // while open
	Weak<Object> ownerObject_;
	EditBoxOwner* owner_ = nullptr;
	Picture background_;
	std::string text_, placeholder_;
	TextStyle style_, placeholderStyle_;
	Color color_, placeholderColor_{150, 150, 150};
	int longest_ = 0, returnKey_ = 1, touchPriority_ = 0;
	Input input_ = Input::any;
	Align align_ = Align::left;
	bool masked_ = false, wraps_ = false, touchEnabled_ = true;
};

} // namespace engine
