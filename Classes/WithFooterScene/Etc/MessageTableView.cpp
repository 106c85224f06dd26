/*
 * Draws a list of messages as table rows and answers taps on them. Rows and taps both look into
 * messages_, so the index of a cell leads back to its message. A new cell gets both kinds of plate
 * and all parts of the frame; when it is used, one plate is shown and filled and the frame parts
 * that its place needs are switched on. The type of a message decides over the plate and over the
 * tap: a dialog, or a request whose success opens a profile or a guild page.
 */
#include "Classes/WithFooterScene/Etc/MessageTableView.h"

#include "Classes/WithFooterScene/Common/Profile/GuildUserDetailLayer.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/KiraIcon.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/DialogLayer.h"
#include "engine/base/Clock.h"
#include "engine/scene/Label.h"
#include "engine/scene/Sprite.h"
#include "model/Records.h"
#include "model/StCardData.h"
#include "net/QVAPIHelper.h"
#include "util/FileResource.h"
#include "util/comController.h"

// A row is 10 higher than its plate, which makes the gap between two plates.
static constexpr float width = 640, plateHeight = 122, rowHeight = 132, frameHeight = 24;

/// In a row: the group with its two plates, one for notices and one for all others.
enum PlateTag { groupTag = 100, noticePlate = 300, playerPlate = 301 };
/// On a plate, below its texts, and the frame around the whole list.
enum PartTag {
	// 400 to 402, one for each text, in the order of the table below.
	firstUnderline = 400,
	footLine = 500,
	leftLine,
	rightLine,
	footLeft,
	footRight,
	headLeft,
	headRight,
	headLine = 510
};

// The order binds: fillPlate matches its lines and the underline tags to these by index.
static constexpr const char* texts[] = {"txt_user_name", "txt_comment_1", "txt_comment_2"};

bool MessageTableView::init(float height)
{
	parts_ = ui::tryLoad("2_3_message/2_3_message_parts");
	table_ = TableView::create(this, {width, height});
	addChild(table_);
	return true;
}

void MessageTableView::setMessageList(const Array* messages)
{
	// The list must not be null; an empty one is fine.
	messages_ = messages->copy();
	table_->reload();
}

int MessageTableView::numberOfCellsInTableView(TableView*)
{
	// Without the layout of the parts there are no rows, and so makeCell never runs with parts_
	// empty.
	return parts_ ? messages_->size() : 0;
}

Size MessageTableView::cellSizeForTable(TableView*)
{
	return {620, plateHeight};
}

Size MessageTableView::tableCellSizeForIndex(TableView*, int index)
{
	// With a frame, three messages give 156, 132 and 156. A single one is first and last at once
	// and gets 180.
	float height = rowHeight;
	if (framed_ && index == 0)
		height += frameHeight;
	if (framed_ && index == messages_->size() - 1)
		height += frameHeight;
	return {width, height};
}

// --- rows ------------------------------------------------------------------------------------------------------------

/// Of a line's picture: without its rim, which would fade out when it is stretched.
static constexpr float lineCore = 22;

static void addLine(Widget& plate, const char* picture, int tag, Point middle, float stretchX = 1)
{
	Frame frame = frames::find(picture);
	// Moves in by 1 on both axes and takes a square of 22; callers divide the wanted length by
	// that 22 to get the scale.
	frame.rect = {frame.rect.x + 1, frame.rect.y + 1, lineCore, lineCore};
	const Ref<Sprite> line = Sprite::create(frame);
	if (!line)
		return;
	line->setPosition(middle);
	line->setScaleX(stretchX);
	plate.addNode(line, 0, tag);
}

static void addCorner(Widget& plate, int tag, Point place, float turn)
{
	// One picture serves all four corners, turned by the angle given.
	const Ref<Sprite> corner = Sprite::createWithFrameName("22_img_line_c.png");
	if (!corner)
		return;
	corner->setPosition(place);
	corner->setRotation(turn);
	plate.addNode(corner, 0, tag);
}

/// The frame lies on every plate, hidden: a row is used again wherever it is needed.
static void addFrame(Widget& plate)
{
	// The level lines are 2 * 308 - 24 = 592 long, a scale of about 26.9, and end 12 short of the
	// corners' middles. The foot fits the raised first row: its plate stands at 146, and 146 - 134
	// = 12 is the middle of the extra 24 below.
	static constexpr float side = 308, foot = -134, head = 12, across = 2 * side - frameHeight;
	addLine(plate, "22_img_line_s.png", footLine, {0, foot}, across / lineCore);
	addLine(plate, "22_img_line_s.png", headLine, {0, head}, across / lineCore);
	addLine(plate, "22_img_line_v.png", leftLine, {-side, 0});
	addLine(plate, "22_img_line_v.png", rightLine, {side, 0});
	addCorner(plate, footLeft, {-side, foot}, 0);
	addCorner(plate, footRight, {side, foot}, -90);
	addCorner(plate, headLeft, {-side, head}, 90);
	addCorner(plate, headRight, {side, head}, 180);
}

Ref<TableCell> MessageTableView::makeCell() const
{
	static constexpr Color line{214, 196, 158};
	Ref<TableCell> cell = TableCell::create();
	const Ref<LayoutGroup> group = LayoutGroup::create();
	cell->addChild(group, 0, groupTag);
	// Both plates go into the cell, since it may hold a notice now and a player's message later.
	// If the layout lacks one, the cell does without it.
	for (const auto& [name, tag] : {std::pair("img_message_0", noticePlate), std::pair("img_message_1", playerPlate)}) {
		const Widget* const part = parts_->getByName(name);
		if (!part)
			continue;
		const Ref<Widget> plate = part->clone();
		plate->setTag(tag);
		// The one under the name is fully transparent. They have no size until fillPlate has
		// measured the texts.
		for (int i = 0; i < int(std::size(texts)); ++i)
			plate->addNode(ColorLayer::create(line, i == 0 ? 0 : 255, {}), 0, firstUnderline + i);
		addFrame(*plate);
		group->addWidget(plate);
	}
	return cell;
}

Ref<TableCell> MessageTableView::tableCellAtIndex(TableView* table, int index)
{
	// A spare cell still shows its former message, so all that depends on the message or the index
	// is set again below.
	Ref<TableCell> cell = table->takeSpareCell();
	if (!cell)
		cell = makeCell();
	auto* const message = messages_->get<Dictionary>(index);
	const bool isNotice = comController::getDictParamInt(message, "type") == messageNotice;
	const bool isRaised = framed_ && index == 0;
	for (const Ref<Widget>& plate : cell->getChildByTag<LayoutGroup>(groupTag)->getRoot()->getWidgets()) {
		// Row 0 lifts its plate from 122 to 146 to make room for the foot of the frame.
		plate->setPosition(width / 2, plateHeight + (isRaised ? frameHeight : 0));
		// Compares two truths: a notice shows on the notice plate, any other type on the other
		// one.
		plate->setVisible(isNotice == (plate->getTag() == noticePlate));
		if (!plate->isVisible())
			continue;
		fillPlate(*plate, message);
		showFrame(*plate, index);
	}
	return cell;
}

void MessageTableView::fillPlate(Widget& plate, Dictionary* message)
{
	static constexpr float lineWidth = 400;
	std::string lines[] = {Records::getText(message, "from_pcname"), "", ""};
	// The label lends its font size and colour for the wrapping; of the labels that come back just
	// the text is used.
	if (const auto* const label = plate.getByName<TextWidget>(texts[1])) {
		const auto wrapped = UIWidgetUtil::createMultilineLabelList(Records::getText(message, "message"), lineWidth,
		                                                            label->getFontSize(), 1, label->getColor());
		// Room for two lines: the rest of a longer message is dropped here. A shorter one leaves
		// empty strings, which wipe the old text of a used cell.
		for (std::size_t i = 0; i < wrapped.size() && i + 1 < std::size(lines); ++i)
			lines[i + 1] = wrapped[i]->getText();
	}
	for (int i = 0; i < int(std::size(texts)); ++i) {
		// The text has to be set before its box is measured, or the underline would get the length
		// of the former one.
		UIWidgetUtil::setLabel(&plate, texts[i], lines[i]);
		Widget* const label = plate.getByName(texts[i]);
		Node* const underline = plate.getNodeByTag(firstUnderline + i);
		if (!label || !underline)
			continue;
		label->setUserObject(message);
		const Rect box = UIWidgetUtil::getBoundingBox(label, false);
		underline->setContentSize(box.width, 2);
		underline->setPosition(box.x, box.y - 2);
		underline->setVisible(!lines[i].empty());
	}

	const clock::Date date = clock::toDate(comController::getDictParamLongLongInt(message, "time"));
	// Day without leading zeros, time with them: "3/7" and "09:05".
	UIWidgetUtil::setLabel(&plate, "txt_day", format("%d/%d", date.month, date.day));
	UIWidgetUtil::setLabel(&plate, "txt_time", format("%02d:%02d", date.hour, date.minute));

	if (Widget* const face = plate.getByName("img_user_busho")) {
		// An id without a card hides the face. Picture and icon are set even then, because the
		// plate may still carry those of another sender.
		const Ref<StCardData> card = StCardData::createWithID(comController::getDictParamInt(message, "card_id"));
		face->setUserObject(message);
		face->setVisible(card != nullptr);
		UIWidgetUtil::setImage(&plate, "img_user_busho", card ? FileResource::getFace(card->face_gra_id()) : "");
		KiraIcon::addKiraIcon(card ? card->kira_card() : 0, KiraIcon::forFaces, face);
	}
}

void MessageTableView::showFrame(Widget& plate, int index) const
{
	// Rows count upwards from the foot: index 0 carries the lower edge, the last index the upper
	// one, a single row both.
	const bool isFirst = framed_ && index == 0, isLast = framed_ && index == messages_->size() - 1;
	const auto show = [&](int tag, bool shown) {
		if (Node* const part = plate.getNodeByTag(tag))
			part->setVisible(shown);
	};
	for (const int tag : {footLine, footLeft, footRight})
		show(tag, isFirst);
	for (const int tag : {headLine, headLeft, headRight})
		show(tag, isLast);
	// They reach up to the next row.
	const float height = isLast ? plateHeight : rowHeight;
	// At 132 the scale is 6 and the middle 66 - 122 = -56, so the line runs from 122 below the
	// plate's place to 10 above it, over the gap to the next row. The last row has no neighbour
	// above: with 122 the line ends level with the plate's place.
	for (const int tag : {leftLine, rightLine}) {
		show(tag, framed_);
		if (Node* const line = plate.getNodeByTag(tag)) {
			line->setScaleY(height / lineCore);
			line->setPositionY(height / 2 - plateHeight);
		}
	}
}

// --- taps ------------------------------------------------------------------------------------------------------------

void MessageTableView::tableCellTouched(TableView*, TableCell* cell, const RowTouch& touch)
{
	LOG_INFO("touch %d,pos %f,%f", cell->getIndex(), double(touch.world.x), double(touch.world.y));
	if (const auto* const message = messages_->get<Dictionary>(cell->getIndex()))
		onTapCell(message);
	else
		LOG_INFO("NULL");
}

void MessageTableView::onTapCell(const Dictionary* message)
{
	enum RequestTag { profile = 1, joinRequests = 2, scouts = 3 };
	switch (comController::getDictParamInt(message, "type")) {
	case messageNotice:
		DialogLayer::createOK(Records::getText(message, "title"), Records::getText(message, "message"))->show();
		break;
	case messageFromPlayer:
	case messageFromPlayer5:
	case messageFromPlayer6:
		// The profile opens when the answer is there; on failure this class does nothing.
		QVAPIHelper::callfriendProfile(Records::getText(message, "from_pcid"), {this, &MessageTableView::onProfile}, {},
		                               profile);
		break;
	case messageJoinRequest:
		QVAPIHelper::callGuildListRequest({this, &MessageTableView::onJoinRequests}, {}, joinRequests);
		break;
	case messageScout:
		QVAPIHelper::callGuildScoutingGuilds({this, &MessageTableView::onScouts}, {}, scouts);
		break;
	// Other types do appear in the list, on the player's plate, but a tap on them has no effect.
	default:
		break;
	}
}

void MessageTableView::onProfile()
{
	// Is told the kind of profile and not whose it is, so it has to wait for the request that
	// named the player.
	GuildUserDetailLayer::show(GuildUserDetailLayer::other);
}

void MessageTableView::onJoinRequests()
{
	const Ref<Dictionary> param = Dictionary::create();
	param->set("list_type", 1);
	// The answer may come when the scene with the footer is gone; then there is no page to change.
	if (WithFooterScene* const hub = WithFooterScene::getInstance())
		hub->setPage(FooterPageID::guildMembers, param);
}

void MessageTableView::onScouts()
{
	if (WithFooterScene* const hub = WithFooterScene::getInstance())
		hub->setPage(FooterPageID::guildInvitations);
}
