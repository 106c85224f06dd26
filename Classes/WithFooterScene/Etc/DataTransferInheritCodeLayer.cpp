#include "Classes/WithFooterScene/Etc/DataTransferInheritCodeLayer.h"

#include "Classes/WithFooterScene/Etc/TransferCode.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/LayoutFile.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "Classes/layer/DialogLayer.h"
#include "model/DataController.h"
#include "net/DeviceAccess.h"
#include "util/comController.h"

void DataTransferInheritCodeLayer::onEnterTransitionDidFinish()
{
	FooterSceneMainLayerBase::onEnterTransitionDidFinish();
	const Ref<LayoutGroup> group = LayoutGroup::create();
	group->addWidget(UIWidgetUtil::widgetFromJsonFile(getLayoutFile("11_9_1_data_inherit/11_9_4_inherit_code")));
	addChild(group);

	UIWidgetUtil::setLabel(group, "txt_banner4", "忘れないようにメモやスクリーンショット\nを撮ることをおすすめします");
	UIWidgetUtil::setLabel(group, "txt_confirm3", TransferCode::getCode());
	UIWidgetUtil::setLabel(group, "txt_confirm4", TransferCode::getPassword());
	UIWidgetUtil::setButtonSelector(group, "btn_mail", {this, &DataTransferInheritCodeLayer::onSendMail});

	FooterSceneHeader* const header = getWithFooterScene()->getHeader();
	header->backPageID = FooterPageID::transferPassword;
	header->setHeaderLayer("img_11_9_1");
	header->updateLayer();
}

void DataTransferInheritCodeLayer::onSendMail()
{
	static constexpr int mailMessage = 25;
	const Ref<Dictionary> mail = DataController::getDialogMessageFromID(mailMessage);
	if (mail->isEmpty())
		return;
	std::string text = comController::getDictParamString(mail, "message").value_or("");
	text = DialogLayer::replaceString(text, "<CODE>", TransferCode::getCode());
	text = DialogLayer::replaceString(text, "<PASSWARD>", TransferCode::getPassword());
	text = DialogLayer::replaceString(text, "\\n", "\n");
	KamoronExt::DeviceAccess::onMailButton(comController::getDictParamString(mail, "title").value_or(""), text);
}
