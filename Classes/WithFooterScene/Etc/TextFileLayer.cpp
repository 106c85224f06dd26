/*
 * Shows the text of a file in the common dialog layout, with a text view laid over the dialog's
 * own label. A subclass calls open to build popup_ before the layer enters the scene. From onEnter
 * to onExit the layer listens for the button notice, and onPush hands a press to the virtual
 * onButton.
 */
#include "Classes/WithFooterScene/Etc/TextFileLayer.h"

#include "Classes/WithFooterScene/Common/BackKeyBlock.h"
#include "Classes/WithFooterScene/Etc/CreditTextViewWindow.h"
#include "Classes/kamostudioUtil/PopupNotices.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/TouchOrder.h"
#include "engine/base/Notices.h"
#include "engine/storage/Files.h"
#include "engine/ui/Widgets.h"
#include "util/AppUtil.h"

static const std::string pushNotice = getButtonNotice(1);

/// With blanks in the empty lines, which keep their height so.
static std::string readText(const std::string& file)
{
	// The lines "a", "" and "b" come out as "a\n  \nb\n  ": each gets its line break, the empty
	// one two blanks, and two more blanks close the text. A file that can't be read counts as
	// empty text.
	LOG_INFO("creaditlayer fileread start");
	LOG_INFO("filename:%s", file.c_str());
	const std::vector<std::string> lines = AppUtil::stringSplit(files::read(file).value_or(""), "\n");
	std::string text;
	for (const std::string& line : lines)
		text += (line.empty() ? "  " : line) + "\n";
	LOG_INFO("creaditlayer fileread end");
	LOG_INFO("listnum:%d", int(lines.size()));
	return text + "  ";
}

void TextFileLayer::open(std::string_view title, const std::string& file)
{
	static constexpr int popupTag = 222;
	static constexpr float fontSize = 24;

	LOG_INFO("creaditlayer::init start");
	const Ref<PopupViewSpec> spec = PopupViewSpec::create();
	kamostudioBasePopup::setView({"img_item", "btn_type2", "btn_type3", "btn_type4", "btn_close"}, {"btn_type1"}, spec);
	kamostudioBasePopup::setButton("button1", "btn_ok", {}, spec);
	kamostudioBasePopup::setText("txt_title", title, spec);
	popup_ = kamostudioBasePopup::create();
	popup_->setDialogWithViewName(getLayoutFile("12_1_1_dialog"), spec);
	if (Widget* const attention = popup_->getDialogPartsWidget("txt_attention"))
		attention->setVisible(false);

	if (auto* const place = as<TextWidget>(popup_->getDialogPartsWidget("txt_dialog"))) {
		static constexpr Size usualRoom{640, 708};
		// The view takes the size of the layout's scroll area, or 640 by 708 if the layout has
		// none.
		const Widget* const room = popup_->getDialogPartsWidget("scroll_contents");
		const Ref<CreditTextViewWindow> view = CreditTextViewWindow::create(room ? room->getSize() : usualRoom);
		place->setFontSize(fontSize);
		view->setTextNew(readText(file));
		// The label is emptied but stays, because it is the parent that places the view.
		place->setText("");
		place->addNode(view);
	}
	addChild(popup_, 0, popupTag);
	addChild(BackKeyBlock::create());
	LOG_INFO("creaditlayer init end");
}

void TextFileLayer::show()
{
	ui::addToScene(this);
}

void TextFileLayer::onPush(Object* button)
{
	// The notice isn't bound to one popup, so presses on buttons of others are passed over.
	if (popup_->isOwnButton(button))
		onButton();
}

void TextFileLayer::onEnter()
{
	listenToTouches(touchOrder::behindPopup);
	notices::observe(pushNotice, {this, &TextFileLayer::onPush});
	Layer::onEnter();
}

void TextFileLayer::onExit()
{
	Layer::onExit();
	// The counterpart of observe in onEnter; without it the notice would still reach a layer that
	// has left the scene.
	notices::ignore(this, pushNotice);
}
