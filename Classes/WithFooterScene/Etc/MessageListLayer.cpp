/*
 * Puts two lists of the data pool into one table, one for each tab. The layout and the table are
 * built on entering, and showTab then fills them; it needs both, so it runs last of these. Nothing
 * is fetched here, so a tab shows what the pool holds at that moment.
 */
#include "Classes/WithFooterScene/Etc/MessageListLayer.h"

#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "net/QVDataPool.h"

void MessageListLayer::onEnterTransitionDidFinish()
{
	static constexpr float tableHeight = 742;
	static constexpr Point tablePlace{0, 98};
	FooterSceneMainLayerBase::onEnterTransitionDidFinish();

	const Ref<LayoutGroup> group = ui::addLayout(*this, "2_3_message");
	group_ = group.get();
	const Ref<MessageTableView> table = MessageTableView::createWithHeight(tableHeight);
	table->setPosition(tablePlace);
	group->addChild(table);
	table_ = table.get();

	UIWidgetUtil::setButtonSelector(group, "btn_tab_message", {this, &MessageListLayer::onTabNormal});
	UIWidgetUtil::setButtonSelector(group, "btn_tab_private", {this, &MessageListLayer::onTabPersonal});
	showTab(messages);

	showHeader(HeaderPanel::messages, getWithFooterSceneBeforePageID());
}

void MessageListLayer::showTab(Tab tab)
{
	Button* const buttons[] = {UIWidgetUtil::getButtonWidget(group_, "btn_tab_message"),
	                           UIWidgetUtil::getButtonWidget(group_, "btn_tab_private")};
	UIWidgetUtil::selected(buttons[tab]);
	// Both buttons are set at each change, as the one left behind would otherwise stay selected.
	UIWidgetUtil::enable(buttons[tab == messages ? notices : messages]);

	const Array* const list = dataPool().getArray(tab == messages ? "message_list" : "system_message_list");
	// The table counts its rows from the foot, so reversing puts the pool's first entry at the
	// top. A missing list becomes an empty one, because setMessageList reads through the pointer.
	table_->setMessageList(list ? list->reversed() : Array::create());
	UIWidgetUtil::setVisible(group_, "txt_empty", !list || list->isEmpty());
}
