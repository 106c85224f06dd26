/*
 * Shows the transfer code and password on the page and fills them into a mail. Both places read
 * them from TransferCode when needed, so this page keeps no copy of its own. The mail's title and
 * text come from message record 25, whose placeholders onSendMail replaces before handing the mail
 * to the device.
 */
#include "Classes/WithFooterScene/Etc/DataTransferInheritCodeLayer.h"

#include "Classes/WithFooterScene/Etc/TransferCode.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/DialogLayer.h"
#include "model/DataController.h"
#include "model/Records.h"
#include "net/DeviceAccess.h"

void DataTransferInheritCodeLayer::onEnterTransitionDidFinish()
{
	FooterSceneMainLayerBase::onEnterTransitionDidFinish();
	const Ref<LayoutGroup> group = ui::addLayout(*this, "11_9_1_data_inherit/11_9_4_inherit_code");

	UIWidgetUtil::setLabel(group, "txt_banner4", "忘れないようにメモやスクリーンショット\nを撮ることをおすすめします");
	UIWidgetUtil::setLabel(group, "txt_confirm3", TransferCode::getCode());
	UIWidgetUtil::setLabel(group, "txt_confirm4", TransferCode::getPassword());
	UIWidgetUtil::setButtonSelector(group, "btn_mail", {this, &DataTransferInheritCodeLayer::onSendMail});

	showHeader(HeaderPanel::transfer, FooterPageID::transferPassword);
}

void DataTransferInheritCodeLayer::onSendMail()
{
	static constexpr int mailMessage = 25;
	const Ref<Dictionary> mail = DataController::getDialogMessageFromID(mailMessage);
	// Without the record there is no text to fill in, so the tap does nothing.
	if (mail->isEmpty())
		return;
	std::string text = Records::getText(mail, "message");
	text = DialogLayer::replaceString(text, "<CODE>", TransferCode::getCode());
	text = DialogLayer::replaceString(text, "<PASSWARD>", TransferCode::getPassword());
	// Turns a backslash followed by n, as the record may hold it, into a real line break.
	text = DialogLayer::replaceString(text, "\\n", "\n");
	KamoronExt::DeviceAccess::onMailButton(Records::getText(mail, "title"), text);
}
