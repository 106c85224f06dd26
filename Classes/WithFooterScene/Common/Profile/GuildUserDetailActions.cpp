// What the profile's buttons do.
#include "Classes/WithFooterScene/Common/Cards/BusyouInfoLayer.h"
#include "Classes/WithFooterScene/Common/Profile/GuildControlPopupLayer.h"
#include "Classes/WithFooterScene/Common/Profile/GuildUserDetailLayer.h"
#include "Classes/WithFooterScene/Common/Profile/PlayerControlPopupLayer.h"
#include "Classes/WithFooterScene/Common/Profile/UserDirectionPopupLayer.h"
#include "Classes/WithFooterScene/Common/RankingRequest.h"
#include "Classes/WithFooterScene/Common/SocialWidgets.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/DialogLayer.h"
#include "model/GuildData.h"
#include "model/MyUserData.h"
#include "net/QVAPIHelper.h"
#include "net/ZKNetConnection.h"

namespace {

using Api = QVAPIHelper;
using Event = UserDetailLayerEvent;

/// A deed's question and its request carry the same tag.
enum DeedTag {
	// The number sits on the button, then on the question, then on the request, so each callback
	// can find its deed again without the profile remembering what is under way. The numbers must
	// differ from one another, since findDeed takes the first row that matches.
	approve = 3333,
	reject = 4000,
	transfer = 5000,
	appoint = 5100,
	dismiss = 5200,
	expel = 6000,
	addFriend = 30000,
	removeFriend = 30001,
	scout = 40000,
	cancelScout = 40001,
	declinePost = 60000
};

/// What becomes of the profile when a deed is done.
enum class Then { stays, onlyCloses, closesWithDialog };

using Request = void (*)(const std::string& player, const Callback<>& onSuccess, int tag);

// Fixing the endpoint as a template argument turns it into a plain function of the Request shape,
// which a row of the table can hold without any state.
template <const auto& endpoint>
void ask(const std::string& player, const Callback<>& onSuccess, int tag)
{
	endpoint(player, onSuccess, {}, tag);
}

// The role is fixed at compile time for the same reason. Transfer, appoint, dismiss and
// declinePost thus share one endpoint and differ only in the role that they ask for.
template <int role>
void askForRole(const std::string& player, const Callback<>& onSuccess, int tag)
{
	Api::callGuildChangeRole(player, role, onSuccess, {}, tag);
}

// Puts the viewer's own guild ID before the player's. It is read when the request goes out, not
// when the question is asked.
template <const auto& endpoint>
void askAsGuild(const std::string& player, const Callback<>& onSuccess, int tag)
{
	endpoint(MyUserData::getMyData()->guildID(), player, onSuccess, {}, tag);
}

} // namespace

/// Something that one player does to another: a question, a request, a word that it is done. In the texts the first
/// "%s" is the player's name, and the second the guild's.
struct GuildUserDetailLayer::Deed {
	// Must have its own row in `deeds`, because both the question and the reply look the deed up
	// by this number.
	DeedTag tag;
	const char* button;
	// The factory of the dialog that asks. A row may name any DialogLayer factory whose signature
	// matches createYesNo.
	decltype(&DialogLayer::createYesNo) createQuestion;
	const char *title, *question;
	Request request;
	const char *doneTitle, *done;
	// Empty when the opener is told nothing about the deed, as with scout and declinePost.
	std::optional<Event> event;
	Then then;
	const char* nextButton = nullptr; // takes the button's place
};

// clang-format off
const GuildUserDetailLayer::Deed GuildUserDetailLayer::deeds[] = {
	{approve, "btn_approve", DialogLayer::createYesNo, "承認確認", "%sさんの\nギルド加入希望を承認しますか？",
	 ask<Api::callGuildSubmitRequest>, "承認完了", "%sさんの\nギルド加入希望を承認しました。",
	 Event::applicantAnswered, Then::closesWithDialog},
	{reject, "btn_reject", DialogLayer::createOkCancelMiddle, "削除確認", "%sさんの\nギルド加入希望を削除しますか？",
	 ask<Api::callGuildRemoveRequest>, "削除完了", "%sさんの\nギルド加入希望を削除しました。",
	 Event::applicantAnswered, Then::closesWithDialog},
	{transfer, "btn_transfer_lesder", DialogLayer::createYesNo, "移譲確認", "%sさんに\nギルド長権限を移譲しますか？",
	 askForRole<GuildUserData::leader>, "移譲完了", "%sさんに\nギルド長権限を移譲しました。",
	 Event::leaderChanged, Then::onlyCloses},
	{appoint, "btn_entrust_subleader", DialogLayer::createYesNo, "任命確認", "%sさんを\nギルド副長に任命しますか？",
	 askForRole<GuildUserData::subLeader>, "任命完了", "%sさんを\nギルド副長に任命しました。",
	 Event::subLeaderAppointed, Then::stays, "btn_expulsion_sub"},
	{dismiss, "btn_expulsion_sub", DialogLayer::createYesNo, "解除確認", "%sさんを\nギルド副長から外しますか？",
	 askForRole<GuildUserData::member>, "解除完了", "%sさんの\nギルド副長権限を解除しました。",
	 Event::subLeaderDismissed, Then::stays, "btn_entrust_subleader"},
	{declinePost, "btn_refusal_subleader", DialogLayer::createOkCancelMiddle, "辞退確認", "%sのギルド副長を辞退しますか？",
	 askForRole<GuildUserData::member>, "辞退完了", "%sのギルド副長を辞退しました。",
	 {}, Then::stays},
	{expel, "btn_expulsion", DialogLayer::createYesNo, "除名確認", "%sさんを\nこのギルドから除名しますか？",
	 ask<Api::callGuildRemoveMember>, "除名完了", "%sさんを\nこのギルドから除名しました。",
	 Event::expelled, Then::onlyCloses},
	{addFriend, "btn_friend_add", DialogLayer::createYesNo, "登録確認", "%sさんを\nフレンドに登録しますか？",
	 ask<Api::callFriendAdd>, "登録完了", "%sさんを\nフレンドに登録しました。",
	 Event::friendAdded, Then::closesWithDialog},
	{removeFriend, "btn_friend_cancel", DialogLayer::createYesNo, "削除確認", "%sさんを\nフレンドから削除しますか？",
	 ask<Api::callFriendDelete>, "削除完了", "%sさんを\nフレンドから削除しました。",
	 Event::friendRemoved, Then::closesWithDialog},
	{scout, "btn_solicit", DialogLayer::createYesNo, "勧誘(スカウト)確認", "%sさんを\n%sに勧誘(スカウト)しますか？",
	 askAsGuild<Api::callGuildScout>, "勧誘(スカウト)完了", "%sさんを\n%sに勧誘(スカウト)しました。",
	 {}, Then::stays, "btn_542_btn_invite_off"},
	{cancelScout, "btn_542_btn_invite_off", DialogLayer::createYesNoMiddle, "勧誘(スカウト)解除確認", "%sさんの、\n勧誘(スカウト)を解除しますか？",
	 askAsGuild<Api::callGuildRemoveScout>, "勧誘(スカウト)解除完了", "%sさんの、\n勧誘(スカウト)を解除しました。",
	 Event::scoutCancelled, Then::stays, "btn_solicit"},
};
// clang-format on

const GuildUserDetailLayer::Deed* GuildUserDetailLayer::findDeed(int tag)
{
	// An unknown tag yields a pointer one past the table, and the callers dereference the result
	// without a check. Whatever passes a tag to confirm(), or sends a request that ends in
	// onHttpSuccess(), therefore needs a row for it.
	return std::ranges::find(deeds, tag, &Deed::tag);
}

void GuildUserDetailLayer::bindButtons()
{
	// The tag given here is what onAction reads back from the tapped button, so a new row in the
	// table gets its tap handler without further code.
	for (const Deed& deed : deeds)
		ui::setTap(group_, deed.button, {this, &Self::onAction}, deed.tag);
	// A second button for the same deed. A row names only one button, so this one is bound by
	// hand.
	ui::setTap(group_, "btn_solicit_2", {this, &Self::onAction}, scout);
	ui::setTap(group_, "btn_guild_info", {this, &Self::onGuildInfo});
	ui::setTap(group_, "btn_back", {this, &Self::onBack});
	ui::setTap(group_, "btn_close", {this, &Self::onBack});
	ui::setTap(group_, "btn_thigh_skill", {this, &Self::onPlayerControl});
	ui::setTap(group_, "btn_guild_list", {this, &Self::onGuildList});
	ui::setTap(group_, "btn_guild_control", {this, &Self::onGuildMenu});
	ui::setTap(group_, "btn_present", {this, &Self::onPresent});
}

// --- deeds -----------------------------------------------------------------------------------------------------------

std::string GuildUserDetailLayer::fillIn(const Deed& deed, std::string_view text) const
{
	const std::string guild = MyUserData::getMyData()->guildName();
	// The text is cut before any name goes in, so a name that itself contains "%s" is left as it
	// is. For scout the pieces are an empty one, "さんを\n" and the rest: i = 1 puts the player's
	// name between the first two, and i = 2 the guild's before the last.
	const std::vector<std::string> pieces = split(text, "%s");
	std::string filled = pieces[0];
	// With declinePost the first gap takes the guild's name instead, since that text speaks of the
	// guild whose post is given up and names no player.
	for (std::size_t i = 1; i < pieces.size(); ++i)
		filled += (i == 1 && deed.tag != declinePost ? user_->playerName() : guild) + pieces[i];
	return filled;
}

void GuildUserDetailLayer::onAction(Widget* button)
{
	confirm(button->getTag());
}

// Both the profile's own buttons and the guild menu come through here. Nothing is requested until
// the question is answered with yes.
void GuildUserDetailLayer::confirm(int tag)
{
	const QVDataPool& pool = dataPool();
	// A full friend list is reported before the question, so with 50 friends of 50 no request goes
	// out. The other deeds skip this test.
	if (tag == addFriend && pool.getInt("pc.friend_num") == pool.getInt("pc.friend_num_max"))
		return DialogLayer::createOKMiddle(
		           "フレンド上限", "フレンド人数が上限に達しています。\nフレンドを整理してから登録してください。")
		    ->show();

	const Deed& deed = *findDeed(tag);
	const Ref<DialogLayer> dialog =
	    deed.createQuestion(deed.title, fillIn(deed, deed.question), {this, &Self::onYes}, {});
	// Has to be set before the answer can come, because onYes knows the deed only by the dialog's
	// tag.
	dialog->setTag(tag);
	dialog->show();
}

// Sends the request under the dialog's tag. The profile changes only when onHttpSuccess is called.
void GuildUserDetailLayer::onYes(Node* dialog)
{
	findDeed(dialog->getTag())->request(user_->playerID(), {this, &Self::onHttpSuccess}, dialog->getTag());
}

void GuildUserDetailLayer::onHttpSuccess()
{
	// One handler serves all the deeds, and the tag of the finished request tells which of them it
	// was.
	const Deed& deed = *findDeed(ZKNetConnection::getInstance().requestTag);
	const auto createDialog = deed.tag == cancelScout ? DialogLayer::createOKMiddle : DialogLayer::createOK;
	// Only closesWithDialog ties the profile's end to the OK button: onBack then removes the
	// profile. For the other deeds the dialog closes alone.
	const auto onOK = deed.then == Then::closesWithDialog ? DialogLayer::Answer(this, &Self::onBack) : nullptr;
	createDialog(deed.doneTitle, fillIn(deed, deed.done), onOK)->show();
	finish(deed);
}

// Brings the profile in line with what was done, then tells the opener. The event goes last, so a
// listener finds the buttons already changed.
void GuildUserDetailLayer::finish(const Deed& deed)
{
	// Holds for onlyCloses and closesWithDialog alike. With the deed buttons hidden, the same deed
	// can't be started again from them.
	if (deed.then != Then::stays)
		setCloseButtonOnly();
	// Swaps a deed for its opposite. After appoint, "btn_entrust_subleader" goes and
	// "btn_expulsion_sub" appears, and after dismiss the other way round, without asking for the
	// player's data again.
	if (deed.nextButton) {
		setButtonEnabled(deed.button, false);
		setButtonEnabled(deed.nextButton, true);
	}
	if (deed.event)
		sendEvent(*deed.event);
}

void GuildUserDetailLayer::onGuildMenu()
{
	// Roles are compared as numbers, so a higher office needs the greater one. A leader looking at
	// a plain member gets transfer, appoint and expel; looking at a sub-leader he gets dismiss in
	// place of appoint. Someone who isn't the leader can get expel at most, and only for a lower
	// role.
	const int role = getRole(), myRole = getMyRole();
	const bool isLeader = myRole == GuildUserData::leader;
	const Ref<GuildControlPopupLayer> menu = GuildControlPopupLayer::create({this, &Self::onGuildMenuPush});
	menu->setButtonVisible(GuildControlButton::transfer, isLeader);
	menu->setButtonVisible(GuildControlButton::appoint, isLeader && role == GuildUserData::member);
	menu->setButtonVisible(GuildControlButton::dismiss, isLeader && role == GuildUserData::subLeader);
	menu->setButtonVisible(GuildControlButton::expel, role < myRole);
	menu->show();
}

void GuildUserDetailLayer::onGuildMenuPush(GuildControlButton entry)
{
	// Must stand in the order of GuildControlButton, whose values start at 1: transfer (1) reads
	// index 0, and expel (4) index 3.
	static constexpr DeedTag tags[] = {transfer, appoint, dismiss, expel};
	confirm(tags[int(entry) - 1]);
}

// --- ways out --------------------------------------------------------------------------------------------------------

void GuildUserDetailLayer::leave()
{
	// Set before the removal, because onExit reads it to choose between ledElsewhere and closed.
	isChanged_ = true;
	removeFromParent();
}

void GuildUserDetailLayer::onHttpSuccessPage()
{
	// Shared by the requests whose tag is a FooterPageID. The page opens only once its data has
	// arrived, and then the profile goes.
	social::openPage(ZKNetConnection::getInstance().requestTag);
	leave();
}

void GuildUserDetailLayer::onPresent()
{
	Api::callCanPlayerPresent(user_->playerID(), {this, &Self::onHttpSuccessPage}, {}, FooterPageID::warlordPresent);
}

void GuildUserDetailLayer::onGuildInfo()
{
	// Asks for the guild of the player on show, not the viewer's. Reached from the button and from
	// the guild's name, which showPlayer makes a link.
	Api::callShowGuild(user_->guildID(), {this, &Self::onHttpSuccessPage}, {}, FooterPageID::otherGuildTop);
}

void GuildUserDetailLayer::onGuildList()
{
	Api::callGuildScoutingGuilds({this, &Self::onHttpSuccessPage}, {}, FooterPageID::guildInvitations);
}

void GuildUserDetailLayer::onRanking(Widget* button)
{
	// showRecords gave the button the tag 1 in the top league's panel and 0 in the other.
	const bool isTopLeague = button->getTag() != 0;
	RankingRequest(isTopLeague ? RankingRequest::tenka : RankingRequest::sokko)
	    .callRanking({this, &Self::onHttpSuccessPage}, {},
	                 isTopLeague ? FooterPageID::tenkaRanking : FooterPageID::guildWarRanking);
}

void GuildUserDetailLayer::onPlayerControl()
{
	const Ref<PlayerControlPopupLayer> menu = PlayerControlPopupLayer::create({this, &Self::onPlayerSettingPush});
	// The menu must be told whose profile it stands on before it is shown, since its badges and
	// its second entry depend on that.
	if (isOwn_)
		menu->setButtonSettingMyUser();
	else
		menu->setButtonSettingOtherUser();
	menu->show();
}

void GuildUserDetailLayer::onPlayerSettingPush(PlayerControlButton entry)
{
	ui::playTap();
	if (entry == PlayerControlButton::skills)
		onThighSkill();
	else
		Api::callGetGuildCond({this, &Self::onHttpSuccessPage}, {}, FooterPageID::guildWishes);
}

void GuildUserDetailLayer::onThighSkill()
{
	static constexpr int tag = 70000;
	// Another player's skills are requested by his ID. For the viewer's own, the lock is tested
	// first, so a locked menu costs no request.
	if (!isOwn_)
		Api::callDirectIndex(user_->playerID(), {this, &Self::onHttpSuccessSkill}, {}, tag);
	else if (UserDirectionPopupLayer::isLocked())
		UserDirectionPopupLayer::showLockDialog();
	else
		Api::callDirectIndex({this, &Self::onHttpSuccessSkill}, {}, tag);
}

void GuildUserDetailLayer::onHttpSuccessSkill()
{
	leave(); // first, so that what closes with it has given the back key back
	if (isOwn_)
		UserDirectionPopupLayer::showOwn();
	else
		UserDirectionPopupLayer::createWithUserData(user_)->show();
}

void GuildUserDetailLayer::onTouchCard(Widget* slot)
{
	// The slot's tag is the card's index in the deck, set in reloadDeck. An empty slot has no
	// card, and a tap on it does nothing.
	auto* const card = cards_->get<CardData>(slot->getTag());
	if (!card)
		return;
	Ref<BusyouInfoLayer> details;
	if (isOwn_) {
		details = BusyouInfoLayer::create_back(card->getID()); // the profile's copy doesn't hear of changes
		// Heard only on the own profile, where the details can lead on to fusion.
		details->eventListener = {this, &Self::onBusyouEvent};
	} else {
		// Another player's card is handed over as it is, and can't be marked as a favourite.
		details = BusyouInfoLayer::create_back(card);
		details->setFavoriteButton(false);
	}
	details->show();
}

/// The player is off to a fusion.
int GuildUserDetailLayer::onBusyouEvent()
{
	// Closes the profile too, so that the opener hears ledElsewhere.
	leave();
	return BusyouInfoLayer::goToFusion;
}
