/*
 * Fills the page's banner and explanations and lets the player go on to the password page. The tap
 * only sends a request; onHttpSuccess calls TransferCode::keep and then turns the page, so without
 * a successful reply the player stays here.
 */
#include "Classes/WithFooterScene/Etc/DataTransferTopLayer.h"

#include "Classes/WithFooterScene/Etc/TransferCode.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "net/QVAPIHelper.h"
#include "util/FileResource.h"

// Pairs of a label's name in the layout and its text, set in one loop below; a further label needs
// only a further row.
static constexpr const char* texts[][2] = {
    {"txt_banner2",
     "データの引き継ぎをしておくことで、端末\nを変更した後も同じデータでゲームをプレ\nイする事ができます"},
    {"txt_info21", "データ引き継ぎに使用する「パス\nワード」を設定してください。"},
    {"txt_info22", "画面上に表示されている「引き継\nぎコード」と「設定したパスワー\nド」を、メモやスクリーンショッ\n"
                   "トを撮影したりメールで送信する\nなど、パスワードを忘れないよう\nご注意ください。"},
    {"txt_info23",
     "新しい端末にて「引き継ぎコード」と「パスワード」を\n入力する事で、新しい端末でも同じデータで引き続き\n"
     "プレイすることが可能になります。"},
};

void DataTransferTopLayer::onEnterTransitionDidFinish()
{
	static constexpr int banner = 16;
	FooterSceneMainLayerBase::onEnterTransitionDidFinish();
	const Ref<LayoutGroup> group = ui::addLayout(*this, "11_9_1_data_inherit");

	UIWidgetUtil::setImage(group, "img_banner1", FileResource::getBanner(banner));
	UIWidgetUtil::setButtonSelector(group, "btn_inherit", {this, &DataTransferTopLayer::onPassSetPageButton});
	for (const auto& [name, text] : texts)
		UIWidgetUtil::setLabel(group, name, text);

	showHeader(HeaderPanel::transfer, FooterPageID::menu);
}

void DataTransferTopLayer::onPassSetPageButton()
{
	QVAPIHelper::callTransferIndex({this, &DataTransferTopLayer::onHttpSuccess}, {}, 0);
}

void DataTransferTopLayer::onHttpSuccess()
{
	TransferCode::keep();
	setFooterPage(FooterPageID::transferPassword);
}
