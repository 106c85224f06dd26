/*
 * Builds the small window from a layout file and hands its parts to the player's views: the face
 * widget carries the characters, the text widgets go to the message view. Each part is looked up
 * by name and skipped if the layout lacks it.
 */
#include "Classes/Tutorial/Guide/TutorialTalkController.h"

#include "Classes/Adventure/CharaView.h"
#include "Classes/Adventure/MessageView.h"
#include "Classes/kamostudioUtil/Ui.h"

void TutorialTalkController::initEx()
{
	static constexpr float crestScale = 0.671875f;

	const Ref<LayoutGroup> layout = ui::addLayout(*this, "13_4_tutorial_window_talk/13_4_tutorial_talk");

	if (auto* const face = layout->getByName<ImageView>("img_face")) {
		face->addNode(charaBase_);
		if (const std::string crest = getCrest(); crest.empty()) {
			// Only the picture turns transparent. Hiding the widget would also hide the faces,
			// which hang below it.
			face->setOpacity(0);
		} else {
			face->setPicture(crest);
			face->setScale(crestScale);
		}
	}
	for (Ref<CharaView>& chara : charaViews_)
		chara = CharaView::create(charaBase_, 0, {.isFace = true});

	messageView_ = MessageView::create();
	auto* const name = layout->getByName<TextWidget>("txt_name");
	auto* const text = layout->getByName<TextWidget>("txt_message");
	if (name && text) {
		baseFontSize_ = text->getFontSize();
		messageView_->initByKamostudioParts(*name, *text);
		messageView_->setViewStartPos(text->getPosition() + textOffset_);
		// The message gets room for three times the height of the text widget: 30 becomes 90.
		messageView_->setViewMessageWakuSize({text->getSize().width, 3 * text->getSize().height});
	}
	if (const Widget* const marker = layout->getByName("position_marker"))
		messageView_->setTouchIconPos(marker->getPosition());
}
