/*
 * Lets the player edit a deck's name and sends it to the server if it has changed. init swaps the
 * layout's text field for an edit box that holds the present name, and the change button compares,
 * checks and then sends. Giving up and saving both end in the callback given to init.
 */
#include "Classes/WithFooterScene/Common/Cards/DeckRenameLayer.h"

#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/DialogLayer.h"
#include "Classes/layer/TouchOrder.h"
#include "model/DeckData.h"
#include "net/QVAPIHelper.h"

bool DeckRenameLayer::init(int deck, Callback<> done)
{
	static constexpr int boxZ = 50;
	if (!LayoutGroup::init())
		return false;
	deck_ = deck;
	done_ = done;
	setTouchPriority(touchOrder::behindPopup);
	setBackKeyEnabled(true);
	if (const Ref<Widget> layout = ui::tryLoad("6_2_1_2_deckname_change"))
		addWidget(layout);
	UIWidgetUtil::setButtonSelector(this, "btn_change", {this, &DeckRenameLayer::onDeckNameChange});
	UIWidgetUtil::setButtonSelector(this, "btn_close", {this, &DeckRenameLayer::onClose});
	UIWidgetUtil::setLabel(this, "txt_number_deck", deck + 1);

	auto* const field = getByName<TextField>("txt_box_dack_name");
	if (auto* const parent = field ? as<Widget>(field->getParent()) : nullptr) {
		editBox_ = UIWidgetUtil::createEditBox(field, 1.5f);
		editBox_->setTouchPriority(touchOrder::behindPopup);
		editBox_->setText(DeckData(deck).getName());
		parent->addNode(editBox_, boxZ);
		// The field goes last, as the edit box is made from it and put under its parent. Without
		// the field editBox_ stays null, and onDeckNameChange takes the name as empty.
		field->removeFromParent();
	}
	return true;
}

void DeckRenameLayer::onDeckNameChange()
{
	static constexpr int deckType = 1;
	const std::string name = editBox_ ? editBox_->getText() : "";
	LOG_INFO("DeckRenameLayer::onDeckNameChange() text:%s", name.c_str());
	// This comes before the check for an empty name, so a deck that has no name yet can be left
	// that way without the dialog.
	if (name == DeckData(deck_).getName())
		onClose();
	else if (checkDeckName(name))
		DialogLayer::createOKMiddle("文字が未入力です", "部隊名が未入力です。\n再度、部隊名を入力してください。")
		    ->show();
	else
		QVAPIHelper::callSetDeckName(deck_, name, deckType, {this, &DeckRenameLayer::onClose}, {}, -1);
}

void DeckRenameLayer::keyBackClicked()
{
	LOG_INFO("DeckRenameLayer::keyBackClicked()");
	if (DialogLayer::isShowedPopup())
		LOG_INFO("DeckRenameLayer::keyBackClicked() dialoglayer open");
	else if (!WithFooterScene::isWaiting())
		onClose();
}
