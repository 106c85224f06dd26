// A framed list of message plates: sender, two lines of text, day and time. A tap shows the notice, the sender's
// profile or the guild page that the message is about.
//
//     Ref<MessageTableView> list = MessageTableView::createWithHeight(742);
//     list->setMessageList(messages);
//
// A message is a dictionary: "type" (MessageTypeCode), "title", "message", "from_pcname", "from_pcid", "card_id" (whose
// face stands for the sender) and "time" in Unix seconds. The first one stands at the foot of the list.
#pragma once

#include "engine/ui/LayoutGroup.h"
#include "engine/ui/TableView.h"
#include "util/Game.h"

enum MessageTypeCode {
	messageNotice = 1,
	messageFromPlayer = 2,
	messageJoinRequest = 3,
	messageScout = 4,
	messageFromPlayer5 = 5,
	messageFromPlayer6 = 6
};

class MessageTableView : public Layer, public TableOwner {
public:
	static Ref<MessageTableView> createWithHeight(float height) { return make<MessageTableView>(height); }
	bool init(float height);

	/// Takes the messages over as they are now.
	void setMessageList(const Array* messages);

	int numberOfCellsInTableView(TableView* table) override;
	/// Of a plate; rows are a little higher.
	Size cellSizeForTable(TableView* table) override;
	Size tableCellSizeForIndex(TableView* table, int index) override;
	Ref<TableCell> tableCellAtIndex(TableView* table, int index) override;
	void tableCellTouched(TableView* table, TableCell* cell, const RowTouch& touch) override;

private:
	Ref<TableCell> makeCell() const;
	static void fillPlate(Widget& plate, Dictionary* message);
	void showFrame(Widget& plate, int index) const;

	void onTapCell(const Dictionary* message);
	void onProfile();
	void onJoinRequests();
	void onScouts();

	Ref<Array> messages_ = Array::create();
	Ref<TableView> table_;
	Ref<Widget> parts_; // the two plates, to be copied
	bool framed_ = true;
};
