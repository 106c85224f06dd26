/*
 * Asks whether to reset the box, sends the request and, once the player has acknowledged the
 * result, returns to the choice of boxes. Each step is started by the callback of the one before,
 * so No or a failed request ends the chain with no further action here.
 */
#include "Classes/WithFooterScene/Gatya/BoxGacha/BoxGachaResetDialog.h"

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/Gatya/Cell/GachaCellUtil.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/layer/DialogLayer.h"
#include "net/QVAPIHelper.h"

void BoxGachaResetDialog::ask(std::string_view title, std::initializer_list<const char*> opening)
{
	const Ref<Array> lines = Array::create();
	// The caller's opening lines come first in white, then the warning in red, then the question
	// in white. Each string is one line of the dialog, so sentences are broken by hand, and the
	// empty strings make a gap.
	for (const char* const line : opening)
		lines->append(DialogLayer::makeMessageListLineWhite(line));
	for (const char* const line :
	     {"リセットすると、これまでの取得情報が初期", "化されます。リセットは取り消すことはでき",
	      "ません。リセット後に箱ガチャの再設定がお", "こなえます。"})
		lines->append(DialogLayer::makeMessageListLineRed(line));
	for (const char* const line : {"", "", "箱のリセットをしますか？"})
		lines->append(DialogLayer::makeMessageListLineWhite(line));
	DialogLayer::createYesNoMiddleMessageList(title, lines, {this, &BoxGachaResetDialog::callReset}, {})->show();
}

void BoxGachaResetDialog::callReset()
{
	QVAPIHelper::callBoxGachaResetBox(GachaCellUtil::getInt("box_gacha_id"),
	                                  {this, &BoxGachaResetDialog::resetDialogSuccess}, {}, -1);
}

void BoxGachaResetDialog::resetDialogSuccess()
{
	DialogLayer::createOK("箱ガチャをリセットしました",
	                      "箱ガチャのリセットをおこないました。\n箱ガチャトップに戻ります。",
	                      {this, &BoxGachaResetDialog::resetDialogSuccessOK})
	    ->show();
}

void BoxGachaResetDialog::resetDialogSuccessOK()
{
	// The hub is looked up only when OK is tapped, and without one nothing happens. The footer is
	// refreshed before the page changes.
	if (WithFooterScene* const hub = WithFooterScene::getInstance()) {
		hub->updateFooter();
		hub->setPage(FooterPageID::boxGachaChoice);
	}
}
