/*
 * Sends the text of one of two fields to the server and turns the answer into another page or a
 * dialog. Both searches share one error handler. The name search also inspects its successful
 * answer, because that can still be an empty list, while the code search goes straight to its
 * result page.
 */
#include "Classes/WithFooterScene/Friend/FriendSearchLayer.h"

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/kamostudioUtil/UiText.h"
#include "Classes/layer/RefusedRequest.h"
#include "model/Records.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"

using Self = FriendSearchLayer;

static void showNotFound()
{
	static constexpr int notFoundDialog = 8;
	if (const Ref<DialogLayer> dialog = DialogLayer::createByDataID(notFoundDialog))
		dialog->show();
}

void FriendSearchLayer::onEnterTransitionDidFinish()
{
	FriendBaseLayer::onEnterTransitionDidFinish();
	ui::take(group_, "img_friend_list");
	ui::setParagraph(group_->getByName("img_banner_info1"), "txt_info1",
	                 "検索したいプレイヤー名を入力してください。戦友と共に、一緒のギルドで戦いましょう!");
	ui::setParagraph(group_->getByName("img_banner_info2"), "txt_info1",
	                 "検索したいプレイヤーの招待コードを入力してください。戦友と共に、一緒のギルドで戦いましょう!");
	UIWidgetUtil::setLabel(group_, "txt_attention1", "・検索名は、全角７文字以下でご入力ください。");
	UIWidgetUtil::setLabel(group_, "txt_attention2", "・表示件数は最大２０件まで表示されます。");
	UIWidgetUtil::setVisible(group_, "btn_invitation", dataPool().isReview() == 0);
	showHeader(HeaderPanel::friends, FooterPageID::menu);

	nameBox_ = ui::replaceField(group_, "TextField_name", "こちらからプレイヤー名を入力", "img_input_pnl1");
	codeBox_ = ui::replaceField(group_, "TextField_code", "こちらから招待コードを入力", "img_input_pnl2");
	// The search buttons are connected only after this check, so the two start handlers can use
	// their fields without testing them. If either field is missing, neither button gets a
	// handler.
	if (!nameBox_ || !codeBox_)
		return;
	codeBox_->setInput(EditBox::Input::url);
	ui::setTap(group_, "btn_search1", {this, &Self::onFriendNameSearchStart});
	ui::setTap(group_, "btn_search2", {this, &Self::onFriendCodeSearchStart});
}

void FriendSearchLayer::onFriendNameSearchStart()
{
	QVAPIHelper::callSearchPc(nameBox_->getText(), {this, &Self::onFriendNameSearchSuccess},
	                          {this, &Self::onFriendSearchError}, -1);
}

void FriendSearchLayer::onFriendNameSearchSuccess()
{
	// A name that matches nobody arrives here as a success with an empty pc_list, not through
	// onFriendSearchError.
	if (Records::at("pc_list").empty())
		showNotFound();
	else
		setFooterPage(FooterPageID::friendsByName);
}

void FriendSearchLayer::onFriendCodeSearchStart()
{
	QVAPIHelper::callFriendInviteCode(codeBox_->getText(), {this, &Self::onFriendCodeSearchSuccess},
	                                  {this, &Self::onFriendSearchError}, -1);
}

void FriendSearchLayer::onFriendCodeSearchSuccess()
{
	setFooterPage(FooterPageID::friendByCode);
}

void FriendSearchLayer::onFriendSearchError()
{
	static constexpr int noSuchPlayer = 2;
	// Code 2 gets the page's own dialog; any other code from 0 up shows the text that the server
	// sent. A negative code shows nothing here.
	if (const int code = dataPool().getErrorCode(); code == noSuchPlayer)
		showNotFound();
	else if (code >= 0)
		RefusedRequest::showServerText();
}
