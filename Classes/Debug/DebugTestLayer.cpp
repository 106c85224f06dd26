/*
 * Lists developer tests in a table and runs the one whose row is tapped. The static entries array
 * drives this: its size gives the number of rows, its texts fill the cells, and the index of a
 * tapped cell finds the method to call. Apart from the rows, update rewrites the status line to
 * show which of six pictures exist.
 */
#include "Classes/Debug/DebugTestLayer.h"

#include "Classes/kamostudioUtil/LocalNotificationManager.h"
#include "Classes/layer/TouchOrder.h"
#include "engine/base/Clock.h"
#include "engine/scene/Action.h"
#include "net/ImageDownloadManager.h"
#include "net/KamoronExt.h"
#include "net/QVAPIHelper.h"

struct DebugTestLayer::Entry {
	const char* text;
	void (DebugTestLayer::*run)();
};

const DebugTestLayer::Entry DebugTestLayer::entries[] = {
    {"戻る", &DebugTestLayer::close},
    {"セッション取得", &DebugTestLayer::createSession},
    {"画像ダウンロード1", &DebugTestLayer::loadPictures<0>},
    {"画像ダウンロード2", &DebugTestLayer::loadPictures<1>},
    {"画像ダウンロード3", &DebugTestLayer::loadPictures<2>},
    {"ローカル通知テスト", &DebugTestLayer::notify},
};

static constexpr Size cellSize{640, 106};
// Finds the label inside a cell again, both to fill a reused cell and to tint a tapped one.
static constexpr int textTag = 100;

bool DebugTestLayer::init()
{
	addChild(ColorLayer::create({0, 0, 0}, 190));
	const Ref<TableView> table = TableView::create(this, {640, 860});
	table->setTopDown(true);
	table->setPosition(0, 100);
	// One less than the order the layer itself listens with in onEnter, so the two do not share a
	// place.
	table->setTouchPriority(touchOrder::beforePopup - 1);
	addChild(table);

	status_ = Label::create("-", {.size = 26, .box = {640, 200}, .align = Align::center});
	status_->setPosition(320, 0);
	addChild(status_);
	scheduleUpdate();
	return true;
}

// --- the tests -------------------------------------------------------------------------------------------------------

void DebugTestLayer::createSession()
{
	QVAPIHelper::callCreateSession(readUUID(), {}, {}, 0);
}

// The variant is a template argument so that each row can hold a pointer to a method without
// parameters.
template <int variant>
void DebugTestLayer::loadPictures()
{
	QVAPIHelper::callLoadingTest(variant, {}, {}, 0);
}

void DebugTestLayer::notify()
{
	static constexpr int delay = 10;
	// Passes a moment, not a delay: at second 1000 it hands over 1010.
	LocalNotificationManager::addNotification("ローカル通知てすと", int(clock::getUnixSeconds()) + delay);
}

void DebugTestLayer::update(float)
{
	static constexpr int pictureCount = 6;
	std::string text;
	for (int i = 1; i <= pictureCount; ++i) {
		const bool isThere = ImageDownloadManager::getInstance().isImageExist(format("img/c/adv/%d.png", i));
		// With only picture 1 present, the line begins "1=○2=☓".
		text += std::to_string(i) + (isThere ? "=○" : "=☓");
	}
	status_->setText(text);
}

// --- rows ------------------------------------------------------------------------------------------------------------

int DebugTestLayer::numberOfCellsInTableView(TableView*)
{
	return int(std::size(entries));
}

Size DebugTestLayer::cellSizeForTable(TableView*)
{
	return cellSize;
}

Ref<TableCell> DebugTestLayer::tableCellAtIndex(TableView* table, int row)
{
	Ref<TableCell> cell = table->takeSpareCell();
	if (!cell) {
		cell = TableCell::create();
		const Ref<Label> label = Label::create("", "", 36);
		label->setAnchorPoint(0, 0);
		label->setPosition(0, 50);
		cell->addChild(label, 0, textTag);
	}
	// Set for new and reused cells alike, as a reused one may still carry the text of another row.
	cell->getChildByTag<Label>(textTag)->setText(entries[row].text);
	return cell;
}

void DebugTestLayer::tableCellTouched(TableView*, TableCell* cell, const RowTouch&)
{
	const Entry& entry = entries[cell->getIndex()];
	LOG_INFO("%s", entry.text);
	auto* const label = cell->getChildByTag<Label>(textTag);
	// A second tap within 0.3 seconds would otherwise leave two tints working on the same label.
	label->stopAllActions();
	label->setColor({0, 0, 255});
	label->runAction(tintTo(0.3f, {255, 255, 255}));
	(this->*entry.run)();
}

void DebugTestLayer::onEnter()
{
	listenToTouches(touchOrder::beforePopup);
	Layer::onEnter();
}
