/*
 * Wraps the card list for one cell of the formation. The editor sets save type, callbacks and cell
 * before init, which builds the list; a pick, a back press or the remove entry then ends in one of
 * the three callbacks.
 */
#include "Classes/WithFooterScene/Busyou/Formation/BusyouSelectLayer.h"

#include "Classes/kamostudioUtil/UIWidgetUtil.h"

void BusyouSelectLayer::setSaveType(SaveType type)
{
	// init hands the save type to the list, so a later call is logged and changes only the member,
	// not the list.
	if (list_)
		LOG_ERROR("BusyouSelectLayer::setSaveType after init");
	saveType_ = type;
}

void BusyouSelectLayer::setCallbackFunc(Answer decide, Answer cancel, Answer remove)
{
	decide_ = decide;
	cancel_ = cancel;
	remove_ = remove;
}

bool BusyouSelectLayer::init()
{
	list_ = createInstanceBusyouSelectUIWidget();
	list_->setSaveType(saveType_);
	if (bringsHeader)
		list_->layoutName = "6_2_4_busho_select/7_1_2_3_busho_select";
	if (!LayoutGroup::init() || !list_->init())
		return false;
	addWidget(list_);

	list_->setInfoType(BusyouSelectUIWidget::InfoType::deck);
	list_->setFilterType2(CardList::formation);
	list_->setHasRemoveCard(isRemove_);
	list_->setHasRemoveCardCanSelect(canRemove_);
	list_->setSubTitleText(unitIndex_ == 0 ? "部隊長武将選択" : "武将選択");
	list_->setBusyouInfoButtonType(BusyouInfoLayer::backAndSelect);
	list_->setShortPressedCallbackFunc({this, &BusyouSelectLayer::shortPressedCallback});
	list_->setPopupOkCallbackFunc({this, &BusyouSelectLayer::onDecide});
	UIWidgetUtil::setButtonSelector(list_->getByName("img_header_7_1_2"), "btn_back",
	                                {this, &BusyouSelectLayer::onCancel});
	return true;
}

// The remove entry has an index below 1: card 57 goes to decide_, 0 to remove_.
void BusyouSelectLayer::shortPressedCallback()
{
	(getCardID() > 0 ? decide_ : remove_)(this);
}
