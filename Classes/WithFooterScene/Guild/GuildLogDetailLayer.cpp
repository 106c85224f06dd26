/*
 * Shows the guild's log as a table and lets the player open a member's profile, cheer or bless
 * from its rows. The entries are read from the data pool once, when the page has opened, and stay
 * in place from then on, so an entry's index can serve as the tag of its widgets and of the
 * blessing request. Each row has two plates, one for ordinary entries and one for drawn cards, and
 * the entry's type decides which is filled. A tap sends a request, and only its success callback
 * opens the profile or dialog or changes the row.
 */
#include "Classes/WithFooterScene/Guild/GuildLogDetailLayer.h"

#include "Classes/WithFooterScene/Common/Chat/ChatAPIManager.h"
#include "Classes/WithFooterScene/Common/Chat/ChatInputBox.h"
#include "Classes/WithFooterScene/Common/Chat/ChatLayer.h"
#include "Classes/WithFooterScene/Common/Profile/GuildUserDetailLayer.h"
#include "Classes/WithFooterScene/Common/SocialWidgets.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/kamostudioUtil/UiText.h"
#include "Classes/layer/DialogLayer.h"
#include "model/MyUserData.h"
#include "model/Records.h"
#include "model/StCardData.h"
#include "net/QVAPIHelper.h"
#include "net/ZKNetConnection.h"
#include "util/comController.h"

// A row's frameHeight is added on top of rowHeight only at the ends of the list.
static constexpr float width = 640, rowHeight = 134, frameHeight = 24;
/// Of an entry's "type".
static constexpr int drawReport = 11, firstCheerable = 21, lastCheerable = 23;

static int getInt(const Dictionary* entry, const char* key)
{
	return intOf(entry->get(key));
}

void GuildLogDetailLayer::onEnterTransitionDidFinish()
{
	SocialPage::onEnterTransitionDidFinish();
	// Must come before the table is loaded, as the row count and the row heights are taken from
	// entries_.
	entries_ = Records::at("guild.log_details");
	addLayout("2_4_guildlog");
	UIWidgetUtil::setVisible(group_, "txt_empty", entries_.empty());
	rowPattern_ = ui::load("2_4_guildlog/2_4_guildlog_parts");
	table_ = addTable(this, "Scroll_layer");
	table_->reload();
	// The frame is as tall as the table's content, so it is made after the reload. Its order of -1
	// puts it behind the rows. An empty log has no frame, only the text.
	if (!entries_.empty())
		table_->getContent()->addChild(social::createFrameLayer(table_->getContentHeight()), -1);
	showHeader(HeaderPanel::guildLog, FooterPageID::guildTop);
	scheduleUpdate();
}

void GuildLogDetailLayer::update(float seconds)
{
	ChatAPIManager::getInstance().drive(seconds);
}

// --- rows ------------------------------------------------------------------------------------------------------------

/// The first and the last one make room for the frame.
Size GuildLogDetailLayer::tableCellSizeForIndex(TableView*, int index)
{
	// With three entries the heights are 158, 134 and 158. A single entry is both first and last
	// and gets 134 + 24 + 24 = 182.
	return {width, rowHeight + (index == 0 ? frameHeight : 0) + (index == int(entries_.size()) - 1 ? frameHeight : 0)};
}

Ref<TableCell> GuildLogDetailLayer::tableCellAtIndex(TableView* table, int index)
{
	const auto [cell, row] = ui::takeCell(*table, *rowPattern_, {});
	// The first row sits 24 below the top of its cell, which leaves the upper part of the frame
	// free: 158 - 24 = 134. The last one sits at the full 158, so its spare 24 are at the bottom.
	row->setPosition(width / 2, tableCellSizeForIndex(table, index).height - (index == 0 ? frameHeight : 0));

	const bool isReport = getInt(getEntry(index), "type") == drawReport;
	// A report whose card has no id shows neither plate, yet its row keeps its height. Both plates
	// are set for every entry, so the result does not depend on what the row showed before.
	const bool hasCard = comController::getDictParamInt(getEntry(index), "card", "id") != 0;
	UIWidgetUtil::setVisible(row, "img_message_1", !isReport);
	UIWidgetUtil::setVisible(row, "img_message_2", isReport && hasCard);
	if (isReport)
		showReport(row->getByName("img_message_2"), index);
	else
		showEntry(row->getByName("img_message_1"), index);
	return cell;
}

// The label's tag is the entry's index, from which onName finds the player. Both kinds of plate
// use this, each with its own label.
void GuildLogDetailLayer::showName(Widget* plate, const char* label, int index)
{
	ui::setLine(plate, label, Records::getText(getEntry(index), "pc_name"));
	UIWidgetUtil::setLabelLinkUnderBar(plate, label);
	ui::setTap(plate, label, {this, &Self::onName}, index);
}

void GuildLogDetailLayer::showEntry(Widget* plate, int index)
{
	static constexpr float lineWidth = 400;
	static constexpr const char* labels[] = {"txt_comment_1", "txt_comment_2"};

	const Dictionary* const entry = getEntry(index);
	showName(plate, "txt_user_name", index);
	social::showFace(plate, "img_user_busho", getInt(entry, "card_id"));
	if (const auto* const first = WidgetTree(plate).find<TextWidget>(labels[0])) {
		// The message is wrapped to the width of 400 in the first label's font, for two labels.
		// The resize makes the count exactly two: a message of one line gives an empty second
		// string, which clears the second label.
		std::vector<std::string> lines = split(
		    ui::wrap(Records::getText(entry, "message"), lineWidth, first->getFontSize(), std::size(labels)), "\n");
		lines.resize(std::size(labels));
		for (std::size_t i = 0; i < lines.size(); ++i) {
			UIWidgetUtil::setLabel(plate, labels[i], lines[i]);
			UIWidgetUtil::setLabelLinkUnderBar(plate, labels[i]);
		}
	}

	const int type = getInt(entry, "type");
	const std::string player = Records::getText(entry, "pc_id");
	ui::setTap(plate, "btn_cheer", {this, &Self::onCheer}, index);
	// Types 21, 22 and 23 can be cheered, 20 and 24 cannot. The player's own entries never show
	// the button.
	UIWidgetUtil::setVisible(plate, "btn_cheer",
	                         type >= firstCheerable && type <= lastCheerable &&
	                             player != MyUserData::getMyData()->playerID());
}

void GuildLogDetailLayer::showReport(Widget* plate, int index)
{
	const Dictionary* const entry = getEntry(index);
	// Can be null for an id without card data; the name is then left empty.
	const Ref<StCardData> card = StCardData::createWithID(getInt(entry, "card_id"));
	showName(plate, "txt_info1", index);
	social::showFace(plate, "img_card_thumb", getInt(entry, "card_id"));
	social::showLeaderCard(plate, getInt(entry, "card_id"), 1);
	ui::setLine(plate, "txt_name1", card ? card->name() : "");

	// The entry's can_bless is not changed after a blessing, so blessed_ remembers the reports
	// blessed since the page opened. Without it, the reloaded row would offer the button again.
	const bool canBless = getInt(entry, "can_bless") == 1 && !blessed_.contains(getInt(entry, "gacha_report_id"));
	ui::setTap(plate, "btn_splendid", {this, &Self::onSplendid}, index);
	UIWidgetUtil::enable(UIWidgetUtil::getButtonWidget(plate, "btn_splendid"), canBless);
	// Markers 1 and 2 exclude each other and follow the button's state; marker 3 is never shown
	// here.
	UIWidgetUtil::setVisible(plate, "img_splendid_marker1", canBless);
	UIWidgetUtil::setVisible(plate, "img_splendid_marker2", !canBless);
	UIWidgetUtil::setVisible(plate, "img_splendid_marker3", false);
}

// --- what the player does --------------------------------------------------------------------------------------------

void GuildLogDetailLayer::onName(Widget* label)
{
	ui::playTap();
	// The profile opens in onProfile, once the player's data has arrived.
	QVAPIHelper::callfriendProfile(Records::getText(getEntry(label->getTag()), "pc_id"), {this, &Self::onProfile}, {},
	                               0);
}

void GuildLogDetailLayer::onProfile()
{
	GuildUserDetailLayer::show(GuildUserDetailLayer::other);
}

void GuildLogDetailLayer::onCheer(Widget* button)
{
	const Dictionary* const entry = getEntry(button->getTag());
	// An entry without the player's id or name is ignored. The double tap is tested last, so it is
	// not consulted for such an entry.
	if (!entry->has("pc_id") || !entry->has("pc_name") || UIWidgetUtil::checkDoubleTap())
		return;
	ui::playTap();
	// Kept in a member because the success callback gets no argument, and both the dialog and the
	// chat need the name.
	cheeredName_ = Records::getText(entry, "pc_name");
	QVAPIHelper::callSupport(Records::getText(entry, "pc_id"), {this, &Self::onHttpSuccessCheer}, {}, 0);
}

void GuildLogDetailLayer::onHttpSuccessCheer()
{
	// The beginner's hint waits for this dialog to close, so the two do not overlap.
	ChatLayer::createCheerSuccessDialog(cheeredName_, {this, &Self::onCheerDialogClosed})->show();
	ChatAPIManager::getInstance().onCheerSuccess(cheeredName_);
}

void GuildLogDetailLayer::onCheerDialogClosed()
{
	ChatInputBox::showBeginnerCheer();
}

void GuildLogDetailLayer::onSplendid(Widget* button)
{
	ui::playTap();
	// A report id below 1 sends nothing, though the tap is still heard. The row's index travels as
	// the request's tag and comes back in onHttpAppareSuccess.
	if (const int report = getInt(getEntry(button->getTag()), "gacha_report_id"); report >= 1)
		QVAPIHelper::callBlessing(report, "", {this, &Self::onHttpAppareSuccess}, {}, button->getTag());
}

void GuildLogDetailLayer::onHttpAppareSuccess()
{
	static constexpr int blessedDialog = 18;

	const int index = ZKNetConnection::getInstance().requestTag;
	LOG_DEBUG("onHttpAppareSuccess idx=%d", index);
	// The report has to be in blessed_ before the cell is reloaded, since showReport reads it to
	// turn the button off. Reloading just this cell leaves the other rows alone.
	blessed_.insert(getInt(getEntry(index), "gacha_report_id"));
	table_->reloadCell(index);

	const QVDataPool& pool = dataPool();
	const Ref<Dictionary> words = Dictionary::create();
	// The keys are the placeholders in the dialog's text. The points for both players are read
	// from the data pool after the blessing has succeeded.
	words->set("<FRIENDSHIPPOINT>", std::to_string(pool.getInt("bless.friendship_point_self")));
	words->set("<OTHERPOINT>", std::to_string(pool.getInt("bless.friendship_point_target")));
	words->set("<OTHERUSER>", Records::getText(getEntry(index), "pc_name"));
	if (const Ref<DialogLayer> dialog = DialogLayer::createByDataID(blessedDialog, {}, words))
		dialog->show();
}
