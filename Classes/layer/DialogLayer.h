// The message dialog: a title, a message, one or two buttons. A pressed button calls its function with the dialog, and
// the dialog goes.
//
//     DialogLayer::createYesNoMiddle("確認", "削除しますか？", {this, &Mail::onYes}, {})->show();
//     DialogLayer::createByDataID(30, {this, &Shop::onBuy}, {}, replacements)->show();
//
// `{}` is "nobody to call". Factories don't show the dialog yet, so that it can get a tag before: the called function
// may read it back from the dialog. The functions may take the dialog as an Object, a Node or a DialogLayer, or
// nothing.
//
// The "Middle" forms are lower; the others have room for long texts, lists and items.
#pragma once

#include "Classes/kamostudioUtil/kamostudioBasePopup.h"

class DialogLayer : public Layer {
public:
	using Answer = Callback<DialogLayer*>;

	static constexpr int usualTag = 5000;
	static constexpr int popupTag = 1234;

	// --- title and message -------------------------------------------------------------------------------------------

	static Ref<DialogLayer> createOK(std::string_view title, std::string_view message, Answer onOK = {});
	static Ref<DialogLayer> createOKMiddle(std::string_view title, std::string_view message, Answer onOK = {});
	static Ref<DialogLayer> createYesNo(std::string_view title, std::string_view message, Answer onYes, Answer onNo);
	static Ref<DialogLayer> createYesNoMiddle(std::string_view title, std::string_view message, Answer onYes,
	                                          Answer onNo);
	/// Yes stands where No would.
	static Ref<DialogLayer> createYesNoSwapMiddle(std::string_view title, std::string_view message, Answer onYes,
	                                              Answer onNo);
	static Ref<DialogLayer> createOkCancel(std::string_view title, std::string_view message, Answer onOK,
	                                       Answer onCancel);
	static Ref<DialogLayer> createOkCancelMiddle(std::string_view title, std::string_view message, Answer onOK,
	                                             Answer onCancel);
	static Ref<DialogLayer> createClose(std::string_view title, std::string_view message, Answer onClose = {});
	static Ref<DialogLayer> createCloseMiddle(std::string_view title, std::string_view message, Answer onClose = {});
	/// An OK button, and a cross in the corner.
	static Ref<DialogLayer> createOkClose(std::string_view title, std::string_view message, Answer onOK,
	                                      Answer onClose);
	static Ref<DialogLayer> createOkCloseMiddle(std::string_view title, std::string_view message, Answer onOK,
	                                            Answer onClose);

	/// "End the application?"
	static Ref<DialogLayer> createEndDialog();

	// --- from the table of dialog messages ---------------------------------------------------------------------------

	/// The record decides between OK, and Yes and No. An unknown id shows record 0; null when there is none either.
	/// In the message every key of `replacements` becomes its value. The offset moves the message.
	static Ref<DialogLayer> createByDataID(int id, Answer onYes, Answer onNo, const Dictionary* replacements,
	                                       Point offset = {});
	static Ref<DialogLayer> createByDataID(int id, Answer onOK = {}, const Dictionary* replacements = nullptr);
	static Ref<DialogLayer> createByDataID_Large(int id, Answer onYes, Answer onNo, const Dictionary* replacements);
	static Ref<DialogLayer> createByDataID_Large(int id, Answer onOK = {}, const Dictionary* replacements = nullptr);

	// --- a message of coloured lines ---------------------------------------------------------------------------------

	/// A line is a dictionary: "message"; "c1", "c2", "c3", its colour, white when all are 0; "size", of its letters.
	static Ref<DialogLayer> createOKMessageList(std::string_view title, const Array* lines, Answer onOK = {});
	static Ref<DialogLayer> createYesNoMessageList(std::string_view title, const Array* lines, Answer onYes,
	                                               Answer onNo);
	static Ref<DialogLayer> createYesNoMiddleMessageList(std::string_view title, const Array* lines, Answer onYes,
	                                                     Answer onNo);
	static Ref<Dictionary> makeMessageListLineWhite(std::string_view text);
	static Ref<Dictionary> makeMessageListLineRed(std::string_view text);
	static Ref<Dictionary> makeMessageListLineYellow(std::string_view text);

	// --- up to six items with pictures -------------------------------------------------------------------------------

	/// An item is a dictionary: "filename", the path of its picture; "text", "text2", "text3"; "kiracard", its sparkle.
	static Ref<DialogLayer> createOKItems(std::string_view title, std::string_view message, const Array* items,
	                                      Answer onOK = {});
	static Ref<DialogLayer> createCloseItems(std::string_view title, std::string_view message, const Array* items,
	                                         Answer onClose = {});

	// --- what can be done with one -----------------------------------------------------------------------------------

	/// Puts it into the running scene under its own tag, or the usual one.
	void show();
	/// For a question that no scene owns: called when a scene goes with the dialog, before it is answered.
	void setLostCallback(Callback<> onLost) { lost_ = onLost; }

	/// A line above the buttons.
	void setAttentionText(std::string_view text);
	/// A long text that scrolls; in the large layout only. The number is not used.
	void setScrollText(std::string_view text, float = 0);

	kamostudioBasePopup* getPopup() const { return popup_; }

	/// Is a dialog on the screen that was shown under the usual tag, or another one?
	static bool isShowedPopup() { return isShowedPopupByTag(usualTag); }
	static bool isShowedPopupByTag(int tag);

	/// Every `what` becomes `with`; what was put in is not searched again.
	static std::string replaceString(std::string text, std::string_view what, std::string_view with);

	~DialogLayer() override;
	void onEnter() override;
	void onExit() override;
	bool touchBegan(Touch& touch) override;
	void keyBackClicked() override;

private:
	enum Kind { ok, yesNo, okCancel, close, okClose, yesNoSwapped };
	enum class Form { large, middle };
	struct Buttons;
	struct Contents;

	static const Buttons& getButtons(Kind kind);
	static Ref<DialogLayer> create(Kind kind, Form form, const Contents& contents, Answer first, Answer second);
	static Ref<DialogLayer> createFromTable(int id, Form form, Answer first, Answer second,
	                                        const Dictionary* replacements, Point offset);
	static Ref<DialogLayer> createList(Kind kind, Form form, std::string_view title, const Array* lines, Answer first,
	                                   Answer second);

	void build(Kind kind, Form form, const Contents& contents);
	void setLines(const Array* lines);
	void button1(Object* sender);
	void button2(Object* sender);
	void answer(Object* sender, int sound, const Answer& owner);
	void endApplication();

	Ref<kamostudioBasePopup> popup_;
	Answer first_, second_;
	Callback<> lost_;
};
