/*
 * Handles the taps on a guild's page: questions to the player, the requests that follow, and the
 * ways to other pages. A dialog carries a tag, onOK turns that tag into a request with a tag of
 * its own, and onHttpSuccess picks the next step by the tag of the request. Joining may thus pass
 * through several dialogs before the page changes. The steps share guild_ and mode_, which
 * reloadGuild sets, so it has to run before any of them.
 */
#include "Classes/WithFooterScene/Guild/GuildTopLayer.h"

#include "Classes/SceneController.h"
#include "Classes/WithFooterScene/Common/Chat/ChatAPIManager.h"
#include "Classes/WithFooterScene/Common/Chat/ChatLayer.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/Guild/GuildMemberLayer.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/kamostudioUtil/UiText.h"
#include "Classes/layer/DialogLayer.h"
#include "model/MyUserData.h"
#include "net/QVAPIHelper.h"
#include "net/QVErrorMessage.h"
#include "net/ZKNetConnection.h"

using Api = QVAPIHelper;

// Tells a join that took effect at once from one that still waits for approval.
static bool isJoinDone()
{
	return dataPool().getInt("is_join_done") == 1;
}

// --- joining and leaving ---------------------------------------------------------------------------------------------

bool GuildTopLayer::isFounding() const
{
	return getWithFooterSceneNowPageID() == FooterPageID::tutorialFounding;
}

void GuildTopLayer::showDialog(DialogLayer* dialog, Tag tag)
{
	// Set before showing, since onOK has nothing but the dialog's tag to know which question was
	// answered.
	dialog->setTag(tag);
	dialog->show();
}

// One handler for the buttons to found, join and request. An invitation goes first, then founding
// in the tutorial, then a plain application. Founding shares the tag join with the application,
// and onOK tells them apart by isFounding again.
void GuildTopLayer::onApplication()
{
	const DialogLayer::Answer yes(this, &Self::onOK);
	const std::string name = guild_->name();
	if (guild_->scoutFlag() == 1)
		showDialog(DialogLayer::createYesNo("加入確認", format("%sの\n勧誘(スカウト)を受けますか？", name.c_str()), yes,
		                                    {this, &Self::onNo}),
		           acceptScout);
	else if (isFounding())
		showDialog(DialogLayer::createYesNoMiddle("ギルド作成", "自分のギルドを作成しますか？", yes, {}), join);
	else
		showDialog(
		    DialogLayer::createYesNoMiddle("加入申請", format("%sに\n加入申請を行いますか？", name.c_str()), yes, {}),
		    join);
}

void GuildTopLayer::onDecline()
{
	const std::string text =
	    format("%sの勧誘(スカウト)を断りますか？\n※断ったことはギルド側には伝えられません。", guild_->name().c_str());
	showDialog(DialogLayer::createYesNo("勧誘(スカウト)削除", text, {this, &Self::onOK}, {this, &Self::onNo}),
	           declineScout);
}

void GuildTopLayer::onLeave()
{
	ui::playTap();
	leftName_ = guild_->name(); // the reply puts the new guild into the same record
	showDialog(
	    DialogLayer::createYesNo("退団確認", format("%sを退団しますか？", leftName_.c_str()), {this, &Self::onOK}, {}),
	    leaveQuestion);
}

// Maps the answered dialog to its next step. Questions send a request, while joinAnswer and
// scoutAccepted are closing notices that only change the page.
void GuildTopLayer::onOK(Node* dialog)
{
	const Callback<> done(this, &Self::onHttpSuccess);
	const std::string id = guild_->guildID();
	const Ref<MyUserData> me = MyUserData::getMyData();
	switch (dialog->getTag()) {
	// The dialog's tag and the request's differ here: leaveQuestion is 2324, and the reply arrives
	// under leave, 10000.
	case leaveQuestion:
		return Api::callGuildLeave(done, {}, leave);
	case join:
		// Founding takes one more notice. Its OK comes back here as foundingNotice, and the
		// request then goes out under founding, so that its reply leads to the next tutorial scene
		// and not to onJoinAnswered.
		if (isFounding())
			return showDialog(DialogLayer::createOKMiddle("ギルドを作成します",
			                                              format("%sギルドを\n作成します。", me->playerName().c_str()),
			                                              {this, &Self::onOK}),
			                  foundingNotice);
		// The two tutorial modes fall through to the recommended join.
		if (mode_ == GuildTopMode::own || mode_ == GuildTopMode::other)
			return Api::callGuildJoin(id, done, {}, join);
		return Api::callGuildRecommendedJoin(id, done, {}, join);
	case acceptScout:
		return Api::callGuildSubmitScout(id, done, {}, acceptScout);
	case declineScout:
		return Api::callGuildRemoveScout(id, me->playerID(), done, {}, declineScout);
	case foundingNotice:
		return Api::callGuildRecommendedJoin(id, done, {}, founding);
	case joinAnswer:
		// After a mere application there is no new guild to show, so the page stays as it is.
		if (isJoinDone())
			setFooterPage(FooterPageID::guildTop);
		return;
	case scoutAccepted:
		return setFooterPage(FooterPageID::guildTop);
	}
}

// Both outcomes end in a dialog tagged joinAnswer, whose OK asks isJoinDone once more. Only a
// completed join closes the chat.
void GuildTopLayer::onJoinAnswered()
{
	const DialogLayer::Answer ok(this, &Self::onOK);
	const std::string name = guild_->name();
	if (!isJoinDone())
		return showDialog(DialogLayer::createOKMiddle("加入申請しました",
		                                              format("%sに加入申請を行いました。\n\n加入にはギルド長の承認が\n"
		                                                     "必要になりますので、\nしばらくお待ちください。",
		                                                     name.c_str()),
		                                              ok),
		                  joinAnswer);

	showDialog(DialogLayer::createOKMiddle("加入受諾しました", format("%sに加入しました。", name.c_str()), ok),
	           joinAnswer);
	ChatAPIManager::getInstance().closeChat();
	const Ref<GuildData> joined = GuildData::getCurrent();
	// During the tutorial's join the page still shows guild_, so the member count is taken from
	// the guild just joined.
	if (joined && dataPool().getInt("tutorial.is_joined") == 1)
		ui::setLine(group_, "txt_member", joined->memberCountText());
}

// Shared reply handler for the requests sent with a tag. The tag is read from the connection, not
// passed in, and an error ends here with a message before any step is taken.
void GuildTopLayer::onHttpSuccess()
{
	const int tag = ZKNetConnection::getInstance().requestTag;
	LOG_DEBUG("success %d", tag);
	if (const QVDataPool& pool = dataPool(); !pool.isSuccess())
		return DialogLayer::createOK("エラー", QVErrorMessage::getErrorMessage(pool.getErrorCode()))->show();

	switch (tag) {
	case join:
		return onJoinAnswered();
	case acceptScout:
		// The open chat belongs to the guild the player is moving away from.
		ChatAPIManager::getInstance().closeChat();
		return showDialog(
		    DialogLayer::createOK("加入受諾しました",
		                          format("%sの\n勧誘(スカウト)を受諾しました。\n移籍完了処理まで少しお待ちください。",
		                                 guild_->name().c_str()),
		                          {this, &Self::onOK}),
		    scoutAccepted);
	case declineScout:
		// With the invitation gone, the buttons to accept or decline it give way to the one for a
		// normal application.
		ui::setVisible(group_, {"btn_pass", "btn_pass2", "btn_join", "btn_join2"}, false);
		return ui::setVisible(group_, {"btn_request", "btn_request2"}, true);
	case founding:
		LOG_INFO("自ギルド作成OK");
		return SceneController::sharedController().setNextTutorialScene(TargetScenes::tutorialOwnGuild, -1);
	case leave:
		// leftName_ was stored before the request, because guild_ may by now name the new guild.
		DialogLayer::createOK("退団しました", format("%sを退団し、\n独立ギルドになりました。", leftName_.c_str()))
		    ->show();
		ChatAPIManager::getInstance().closeChat();
		// Has to come before the camp and the texts, which are both drawn from guild_.
		reloadGuild();
		addLobby();
		return reloadView();
	case applicants:
		return openMembers(GuildMemberLayer::applicants);
	case scouting:
		return setFooterPage(FooterPageID::guildScouted);
	case schedule:
		return setFooterPage(mode_ == GuildTopMode::other ? FooterPageID::otherGuildWarSchedule
		                                                  : FooterPageID::guildWarSchedule);
	}
}

// --- ways on ---------------------------------------------------------------------------------------------------------

void GuildTopLayer::openMembers(int listType)
{
	const Ref<Dictionary> param = Dictionary::create();
	param->set("list_type", listType);
	setFooterPage(FooterPageID::guildMembers, param);
}

void GuildTopLayer::onMemberList()
{
	ui::playTap();
	openMembers(mode_ == GuildTopMode::own ? GuildMemberLayer::ownMembers : GuildMemberLayer::otherMembers);
}

void GuildTopLayer::onApplicant()
{
	ui::playTap();
	// Applicants are asked for only in the mode own; otherwise the tap does nothing but sound.
	if (mode_ == GuildTopMode::own)
		Api::callGuildListRequest({this, &Self::onHttpSuccess}, {}, applicants);
}

void GuildTopLayer::onInvitation()
{
	ui::playTap();
	Api::callGuildListScout({this, &Self::onHttpSuccess}, {}, scouting);
}

void GuildTopLayer::onSetting()
{
	ui::playTap();
	setFooterPage(FooterPageID::guildSettings);
}

void GuildTopLayer::onSokkosenRecord()
{
	ui::playTap();
	// Both requests use the tag schedule. The reply looks at mode_ again to choose between the
	// other guild's page and the own one.
	if (mode_ == GuildTopMode::other)
		Api::callUnionScheduleOther(guild_->guildID(), {this, &Self::onHttpSuccess}, {}, schedule);
	else
		Api::callUnionSchedule(0, 0, {this, &Self::onHttpSuccess}, {}, schedule);
}

void GuildTopLayer::onChatMore()
{
	ui::playTap();
	ChatLayer::openFullScreenChat();
}

void GuildTopLayer::onGuildLog()
{
	ui::playTap();
	// Has its own callback, so tag 0 never reaches the switch in onHttpSuccess.
	Api::callGetLogDetail({this, &Self::onHttpGuildLogSuccess}, {}, 0);
}

void GuildTopLayer::onHttpGuildLogSuccess()
{
	setFooterPage(FooterPageID::guildLog);
}

void GuildTopLayer::onTickerTap()
{
	Api::callUnionBattle({this, &Self::onHttpSuccessUnion}, {});
}

void GuildTopLayer::onHttpSuccessUnion()
{
	setFooterPage(FooterPageID::guildWarTop);
}

void GuildTopLayer::onMap()
{
	LOG_DEBUG("GuildTopLayer::onMap()");
	ui::playTap();
	setFooterPage(FooterPageID::conquestMap);
}

void GuildTopLayer::onOtherMap()
{
	LOG_DEBUG("GuildTopLayer::onOtherMap() guildMode=%d", int(mode_));
	// The own guild needs no parameter and goes to the plain map. For another guild the page has
	// to be told whose map to show.
	if (mode_ != GuildTopMode::other || isOwnGuild_)
		return onMap();
	ui::playTap();
	const Ref<Dictionary> param = Dictionary::create();
	param->set("guild_id", guild_->guildID());
	setFooterPage(FooterPageID::otherConquestMap, param);
}
