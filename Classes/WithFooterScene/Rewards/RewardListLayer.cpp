/*
 * Lists the presents that wait for the player and takes them, singly by a tap on a row or together
 * by a button. presents_ is the state behind it: the table's count, its cells and the touches all
 * read it, so it is replaced together with a reload of the table. Taking all holds a lock,
 * isReceivingAll_ and the back key, from the request until the closing dialog is answered or the
 * request fails.
 */
#include "Classes/WithFooterScene/Rewards/RewardListLayer.h"

#include "Classes/WithFooterScene/Common/KeptPlace.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "Classes/layer/DialogLayer.h"
#include "engine/graphics/Typeset.h"
#include "engine/scene/Label.h"
#include "model/PresentData.h"
#include "model/Records.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "sound/SoundID.h"
#include "sound/SoundManager.h"
#include "util/comController.h"

#include <algorithm>

using Self = RewardListLayer;

// Marks the note in its cell, so that it can be found and removed when the cell is used again.
static constexpr int cautionTag = 1;

void RewardListLayer::onEnterTransitionDidFinish()
{
	RewardLayerBase::onEnterTransitionDidFinish();
	SoundManager::sharedInstance()->playBGM(bgm::title);
	initLayout("btn_reward_list", "btn_receive_log", FooterPageID::presentLog);
	UIWidgetUtil::setButtonSelector(group_, "btn_receive_all", {this, &Self::onPresentGetMulti});
	UIWidgetUtil::setLabel(group_, "txt_receive_info", "受け取れる報酬はありません");
	initRewardList();
	initTable();
	// A "page_id" below that of the home page, such as 0, leads back to home.
	showHeader(HeaderPanel::presentBox,
	           std::max<int>(comController::getDictParamInt(getParam(), "page_id"), FooterPageID::home));
}

void RewardListLayer::initRewardList()
{
	presents_ = Records::at("present.present_list");
	UIWidgetUtil::setVisible(group_, "txt_receive_info", presents_.empty());
	UIWidgetUtil::enable(UIWidgetUtil::getButtonWidget(group_, "btn_receive_all"), !presents_.empty());
}

void RewardListLayer::reloadTable()
{
	initRewardList();
	if (table_)
		table_->reload();
}

Ref<TableCell> RewardListLayer::tableCellAtIndex(TableView* table, int index)
{
	// The cell after the last present holds the note: with 3 presents, 0 to 2 are presents and 3
	// is the note.
	if (index == int(presents_.size()))
		return addCoutionMsg(*table);
	const Ref<PresentData> present = PresentData::create(convListPartsElementData(presents_[std::size_t(index)]));
	const auto [cell, row] = createRow(*table, *present, present->createTime());
	// The cell may have served for the note before, which left the label in it and its row hidden.
	// Both are undone here.
	cell->removeChildByTag(cautionTag);
	row->setVisible(true);
	// A message code other than 0 means the present is held back, so its button is off.
	UIWidgetUtil::enable(UIWidgetUtil::getButtonWidget(row, "btn_receive"), present->messageCode() == 0);
	return cell;
}

Ref<TableCell> RewardListLayer::addCoutionMsg(TableView& table) const
{
	static constexpr Point place{40, 66};
	static constexpr float fontSize = 20;

	// Over a hidden row, so that every cell of the table can serve for a present afterwards.
	const Ref<PresentData> none = PresentData::create(nullptr);
	const auto [cell, row] = createRow(table, *none, 0);
	row->setVisible(false);
	const int limit = dataPool().getInt("present_storage_num_limit");
	const Ref<Label> caution = Label::create(format("・報酬は最大%d件を超えると、\n"
	                                                "　古いものから順番に削除されます。\n"
	                                                "・また、報酬到着から２週間経過すると、削除されます。",
	                                                limit),
	                                         "微软雅黑", fontSize);
	caution->setAlign(Align::left);
	caution->setAnchorPoint(0, 0.5f);
	caution->setPosition(place);
	// A reused cell may already hold the note; without this a second one would lie over it.
	cell->removeChildByTag(cautionTag);
	cell->addChild(caution, 0, cautionTag);
	return cell;
}

void RewardListLayer::tableCellTouched(TableView*, TableCell* cell, const RowTouch&)
{
	// The note's index equals the number of presents, so a touch on it ends here.
	if (std::size_t(cell->getIndex()) >= presents_.size())
		return;
	if (const Ref<PresentData> present = PresentData::create(presents_[std::size_t(cell->getIndex())]);
	    present->messageCode() == 0)
		QVAPIHelper::callPresentGet(present->presentID(), {this, &Self::getPresentSuccess}, {}, -1);
}

void RewardListLayer::getPresentSuccess()
{
	// Has to be made before the reload and to live until after it, hence the named local.
	const KeptPlace place(table_.get());
	reloadTable();
}

void RewardListLayer::onPresentGetMulti()
{
	// Stops a second tap while the first request is still open.
	if (isReceivingAll_ || presents_.empty())
		return;
	isReceivingAll_ = true;
	allowBackKey(false);
	const Ref<Array> ids = Array::create();
	// Goes from the end of the list to its start: presents A, B, C are sent as C, B, A.
	for (auto present = presents_.rbegin(); present != presents_.rend(); ++present)
		ids->append(Text::create(PresentData::create(*present)->presentID()));
	QVAPIHelper::callPresentGetMulti(ids, {this, &Self::getPresentMultiSuccess}, {this, &Self::getPresentError}, -1);
}

void RewardListLayer::getPresentMultiSuccess()
{
	// Both callbacks are the same, so the lock is released whichever of them the dialog calls.
	DialogLayer::createOkCloseMiddle("受け取り完了",
	                                 "受け取り可能なアイテムを全て受け取りました。\n\n"
	                                 "武将などの所持枠数を超えていたり、\n"
	                                 "受け取り期限が過ぎている物は\n受け取りませんでした。",
	                                 {this, &Self::onDialogOk}, {this, &Self::onDialogOk})
	    ->show();
}

void RewardListLayer::onDialogOk()
{
	// The list is renewed before the lock opens, so that a new tap works on the new presents.
	reloadTable();
	isReceivingAll_ = false;
	allowBackKey(true);
}

void RewardListLayer::getPresentError()
{
	// Opens the lock without a reload; the presents stay listed and the button can be tried again.
	isReceivingAll_ = false;
	allowBackKey(true);
}
