/*
 * Lets the player type a password, sends it to the server and shows the result. The layout's text
 * field is swapped for a masked edit box, which onSetPasswordButton reads; a successful reply
 * leads to setPasswardHttpSuccess, which shows code and password and calls TransferCode::keep. A
 * second button goes to the code page without sending anything.
 */
#include "Classes/WithFooterScene/Etc/DataTransferPasswordLayer.h"

#include "Classes/WithFooterScene/Etc/TransferCode.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/DialogLayer.h"
#include "net/QVAPIHelper.h"

void DataTransferPasswordLayer::onEnterTransitionDidFinish()
{
	FooterSceneMainLayerBase::onEnterTransitionDidFinish();
	const Ref<LayoutGroup> group = ui::addLayout(*this, "11_9_1_data_inherit/11_9_2_password_set");

	if (auto* const field = group->getByName<TextField>("TextField_password")) {
		static constexpr float heightFactor = 1.5f;
		const Ref<EditBox> box = UIWidgetUtil::createEditBox(field, heightFactor);
		box->setText("");
		box->setInput(EditBox::Input::url); // as where it is asked for
		box->setMasked(true);
		// The box goes under the same parent as the field, so it must be added before the field is
		// removed and loses that parent.
		field->getParent()->addChild(box);
		field->removeFromParent();
		password_ = box.get();
	}
	UIWidgetUtil::setButtonSelector(group, "btn_set", {this, &DataTransferPasswordLayer::onSetPasswordButton});
	UIWidgetUtil::setButtonSelector(group, "btn_code", {this, &DataTransferPasswordLayer::onConfirmCode});
	UIWidgetUtil::setLabel(group, "txt_possword1",
	                       "・パスワードは5文字以上15文字以内の英数字で設定して\nください。\n"
	                       "・登録したパスワードは他の人やプレイヤーに絶対に教え\nないようご注意下さい。");
	UIWidgetUtil::setLabel(group, "txt_code1",
	                       "パスワードを設定後、下記「引き継ぎコードを確認する」\n"
	                       "ボタンをタップし、引き継ぎコードを確認してください。");

	showHeader(HeaderPanel::transfer, FooterPageID::transferTop);
}

void DataTransferPasswordLayer::onSetPasswordButton()
{
	// Without a text field in the layout there is no box, and the tap ends in the same message as
	// an empty entry.
	const std::string password = password_ ? password_->getText() : "";
	if (password.empty())
		DialogLayer::createOK("エラー", "パスワードを入力してください")->show();
	else
		QVAPIHelper::callSetPassword(password, {this, &DataTransferPasswordLayer::setPasswardHttpSuccess}, {}, -1);
}

void DataTransferPasswordLayer::setPasswardHttpSuccess()
{
	LOG_INFO("setPasswardHttpSuccess");
	DialogLayer::createOK("設定完了",
	                      "引き継ぎコード  " + TransferCode::getCode() + "\nパスワード  " + TransferCode::getPassword())
	    ->show();
	TransferCode::keep();
}
