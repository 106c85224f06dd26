// The base of all popups that are drawn from a layout file and filled from a dictionary in place of code.
//
//     Ref<PopupViewSpec> spec = PopupViewSpec::create();
//     kamostudioBasePopup::setView({"img_new"}, {"btn_type1"}, spec);        // removed, shown
//     kamostudioBasePopup::setButton("button1", "btn_ok", {}, spec);
//     kamostudioBasePopup::setText("txt_title", "確認", spec);
//     popup->setDialogWithViewName(path, spec);
//     scene->addChild(popup);
//
// The popup darkens the screen, grows in, and from then on only its own widgets and what lies above take touches.
//
// It never calls its owner. A pressed button is told as a notice with the button as its object: "button1" posts
// "EVENT_KAMOSTUDIOBASEPOPUP_PUSHBTN1", and so on to 6. All popups post the same names, so an owner observes them only
// while its popup is open; if a message dialog may open over it, it asks `isOwnButton` first.
#pragma once

#include "engine/scene/Layer.h"
#include "engine/scene/Sprite.h"
#include "engine/ui/LayoutGroup.h"
#include "util/Game.h"

/// What a popup does with its layout, widget by widget; described below.
using PopupViewSpec = Dictionary;

class kamostudioBasePopup : public Layer {
public:
	static constexpr int buttonCount = 6;

	static Ref<kamostudioBasePopup> create() { return make<kamostudioBasePopup>(); }
	~kamostudioBasePopup() override;
	bool init() override;

	// --- what the dictionary says ------------------------------------------------------------------------------------
	// Each key is the name of a widget, each value a dictionary with a "type"; what the layout lacks is skipped.
	//
	//     "button1" … "button6"   the widget is that button; "settag": its tag, as text
	//     "settext"               "param" is the label's text. With "width" and "height" above 0 the text is wrapped at
	//                             that width, and moved by "ofsx", "ofsy"
	//     "setimg"                "param" is the path of the picture; "kiracard" above "0" lets it sparkle
	//     "setview"               under the key "setview": "removelist" and "activelist" name widgets that go, and that
	//                             are shown
	// The functions below add an entry and answer it. A button without a tag keeps its own.

	static Ref<Dictionary> setButton(std::string_view type, std::string_view widget, std::optional<int> tag,
	                                 PopupViewSpec* spec);
	static Ref<Dictionary> setText(std::string_view widget, std::string_view text, PopupViewSpec* spec);
	static Ref<Dictionary> setImage(std::string_view widget, std::string_view path, std::string_view kiraCard,
	                                PopupViewSpec* spec);
	using Names = std::vector<std::string>;
	static Ref<Dictionary> setView(const Names& removed, const Names& shown, PopupViewSpec* spec);

	// --- opening -----------------------------------------------------------------------------------------------------

	/// Builds the popup from the full path of a layout, and opens it. Without a dictionary the layout stays as it is.
	void setDialogWithViewName(const std::string& path, const PopupViewSpec* spec = nullptr);

	/// Null before the layout is there. Everything in it can be changed at any time.
	LayoutGroup* getLayoutGroup() const { return group_; }
	Widget* getDialogPartsWidget(std::string_view name) const;

	/// Does the sender of a button's notice lie in this popup? A notice without one counts as its own.
	bool isOwnButton(const Object* sender) const;

	// --- opening and closing movements; each ends in the function below it -------------------------------------------

	/// Until it is open no touch reaches anything, the popup's own buttons included.
	virtual void setFadeIn();
	virtual void fadeinend();
	/// Hides the popup, which stays where it hangs. Once it begins to close, it ignores its buttons for good.
	virtual void setFadeOut();
	virtual void fadeoutend();
	/// Removes it. Below 0 means the usual 0.1 s.
	virtual void closePopup(float seconds);
	virtual void closePopupEnd();

	// --- presses -----------------------------------------------------------------------------------------------------

	/// What the buttons call when they are released. After one press the popup ignores all for 0.5 s.
	void button1_push(Widget* sender) { push(1, sender); }
	void button2_push(Widget* sender) { push(2, sender); }
	void button3_push(Widget* sender) { push(3, sender); }
	void button4_push(Widget* sender) { push(4, sender); }
	void button5_push(Widget* sender) { push(5, sender); }
	void button6_push(Widget* sender) { push(6, sender); }

	void onEnter() override;
	void onExit() override;
	void draw(Canvas& canvas) override;
	bool touchBegan(Touch&) override { return true; }
	void keyBackClicked() override;

private:
	void fill(std::string_view widget, Dictionary* entry);
	void bindButton(int number, std::string_view widget, const Dictionary* entry);
	void fillText(std::string_view widget, Dictionary* entry);
	void push(int number, Widget* sender);
	void pushbtnwaitoff() { isWaiting_ = false; }

	Weak<Sprite> root_; // in the middle of the screen; grows and shrinks
	Weak<LayoutGroup> group_;
	bool isWaiting_ = false, isClosing_ = false;
};
