/*
 * Lets the player edit a copy of the guild's settings and compares it with the guild in the data
 * pool to tell whether anything is unsaved. Taps and text editors write into settings_, and
 * reloadView then draws the page from it. Completing sends all values in one request, and a
 * successful reply makes the pool's values the new copy. The footer and the cancel button both
 * come through the same question before changes are dropped.
 */
#include "Classes/WithFooterScene/Guild/GuildSettingLayer.h"

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/kamostudioUtil/UiText.h"
#include "Classes/layer/DialogLayer.h"
#include "model/GuildData.h"
#include "net/QVAPIHelper.h"
#include "net/QVErrorMessage.h"
#include "util/AppUtil.h"

/// By recruit type: none, at once, by approval.
static constexpr const char* recruitButtons[] = {"btn_recruit_2", "btn_recruit_0", "btn_recruit_1"};

std::pair<GuildSettingLayer::Settings, GuildSettingLayer::Habits> GuildSettingLayer::getCurrent()
{
	// Read anew from the pool on each call, so a reply that updates the pool also moves the state
	// that isChanged compares with.
	const Ref<GuildData> guild = GuildData::create(dataPool().getDictionary("guild"), true);
	return {{guild->name(), guild->message(), guild->recruitType()},
	        {guild->mood(), {guild->battleJoin1(), guild->battleJoin2()}}};
}

void GuildSettingLayer::onEnterTransitionDidFinish()
{
	static constexpr int longestName = 20, longestMessage = 63;

	GuildHabitsPage::onEnterTransitionDidFinish();
	addLayout("5_3_1_setting");
	showHeader(HeaderPanel::guildSettings, FooterPageID::guildTop);
	// Copied before the widgets are bound, since reloadView and the editors start from settings_.
	settings_ = getCurrent().first;
	showHabits(getCurrent().second);

	nameBox_ = ui::addEditor(group_, "txt_input_guild_name", longestName);
	messageBox_ = ui::addEditor(group_, "txt_input_guild_message", longestMessage);
	for (EditBox* const box : {nameBox_, messageBox_})
		if (box)
			box->setOwner(this);
	ui::setTap(group_, "img_input_guild_name", {this, &Self::onEditName});
	ui::setTap(group_, "img_input_guild_message", {this, &Self::onEditMessage});
	ui::bindChoices(group_, recruitButtons, {this, &Self::onRecruit});
	ui::setTap(group_, "btn_complete", {this, &Self::onComplete});
	ui::setTap(group_, "btn_cancel", {this, &Self::onCancel});
	reloadView();
}

// Shows both texts again, which undoes the hiding done when an editor was opened. The placeholder
// appears only while the message is empty.
void GuildSettingLayer::reloadView()
{
	ui::setLine(group_, "txt_guild_name", settings_.name);
	ui::setParagraph(group_, "txt_guild_message", settings_.message);
	ui::setVisible(group_, {"txt_guild_name", "txt_guild_message"}, true);
	UIWidgetUtil::setVisible(group_, "txt_placeholder", settings_.message.empty());
	ui::showChoice(group_, recruitButtons, settings_.recruitType);
}

// --- editing ---------------------------------------------------------------------------------------------------------

void GuildSettingLayer::onRecruit(Widget* button)
{
	ui::playTap();
	// The tag is the button's index in recruitButtons, which is also the recruit type: 0 for
	// btn_recruit_2, 1 for btn_recruit_0, 2 for btn_recruit_1.
	settings_.recruitType = button->getTag();
	reloadView();
}

void GuildSettingLayer::onEditName()
{
	// The label gives way to the editor lying in its place; editBoxEditingDidEnd brings it back.
	UIWidgetUtil::setVisible(group_, "txt_guild_name", false);
	ui::openEditor(nameBox_, settings_.name);
}

void GuildSettingLayer::onEditMessage()
{
	ui::setVisible(group_, {"txt_guild_message", "txt_placeholder"}, false);
	ui::openEditor(messageBox_, settings_.message);
}

// Serves both editors: a box that isn't nameBox_ is taken for the message. The text goes only into
// the copy, and nothing is sent until onComplete.
void GuildSettingLayer::editBoxEditingDidEnd(EditBox* box)
{
	(box == nameBox_ ? settings_.name : settings_.message) = box->getText();
	box->setVisible(false);
	reloadView();
}

// --- sending and leaving ---------------------------------------------------------------------------------------------

void GuildSettingLayer::onComplete()
{
	ui::playTap();
	LOG_DEBUG("LEN SJIS=%d,STRLEN=%d", AppUtil::getLengthWithSJISByteLength(settings_.message),
	          AppUtil::getStringLength(settings_.message));
	QVAPIHelper::callGuildSetting(settings_.name, habits_.mood, habits_.times[0], habits_.times[1],
	                              settings_.recruitType, settings_.message, {this, &Self::onHttpSuccess}, {}, -1);
}

void GuildSettingLayer::onHttpSuccess()
{
	// A refusal leaves settings_ and habits_ as edited, so the player can correct them and send
	// again.
	if (const QVDataPool& pool = dataPool(); !pool.isSuccess())
		return DialogLayer::createOKMiddle("エラー", QVErrorMessage::getErrorMessage(pool.getErrorCode()))->show();
	settings_ = getCurrent().first;
	// The mood comes from the pool, but the times stay as chosen on the page.
	showHabits({getCurrent().second.mood, habits_.times});
	reloadView();
	DialogLayer::createOKMiddle(
	    "ギルド設定変更完了",
	    "ギルドの設定を変更しました。\n\n颯鼓戦の参戦時間を変更した場合、\n次回の颯鼓戦から反映されます")
	    ->show();
}

void GuildSettingLayer::onCancel()
{
	ui::playTap();
	onBack();
}

// True lets the footer go on by itself. With changes the wanted page is noted first, then the
// question is asked, and false holds the footer back.
bool GuildSettingLayer::touchesFooterButton(int pageID, Dictionary*)
{
	if (!isChanged())
		return true;
	nextPage_ = pageID;
	onLeave();
	return false;
}

void GuildSettingLayer::onLeave()
{
	if (!isChanged())
		return leave();
	// Only OK leads to leave; the other answer has no callback, so the page stays open with its
	// edits.
	DialogLayer::createOkCancelMiddle("移動確認", "設定が変更されています。\n変更を破棄して前の画面に戻りますか？",
	                                  {this, &Self::leave}, {})
	    ->show();
}
