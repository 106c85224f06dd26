// The home page, the menu and the small pages behind it.
#include "Classes/SceneController.h"
#include "Classes/WithFooterScene/Common/Profile/GuildUserDetailLayer.h"
#include "Classes/WithFooterScene/Common/Profile/UserDirectionPopupLayer.h"
#include "Classes/WithFooterScene/Etc/InfomationLayer.h"
#include "device/Desktop.h"
#include "model/CardData.h"
#include "tour/SocialSteps.h"

namespace {

/// The shows that come before the draws, the guild war, its map and the siege have been seen.
void beginWithoutShows(Walk& walk)
{
	// These belong to the world and are set before home opens. The flag for the draws belongs to
	// the player, so it has to wait until there is one.
	walk.changeWorld("war.shows.league_initiation_flg", "0");
	walk.changeWorld("siege.shows", "{}");
	walk.changeWorld("territory.last", "{}");
	walk.beginAtHome();
	walk.changePlayer("notes.draws.announced", "1");
}

} // namespace

WALK(Hub, InboxAndMenu)
{
	beginAtHome();
	picture("home");
	tap("btn_other");
	seePage(FooterPageID::menu);
	picture("menu");
	tap("btn_message");
	seePage(FooterPageID::inbox);
	picture("inbox");
	tapText("勧誘が届いています");
	seePage(FooterPageID::guildInvitations);
	tap("btn_mypage");
	scrollTo(*this, "btn_message");
	picture("the foot of home");
	tap("btn_message");
	tap("btn_tab_private");
	picture("notices");
	tap("txt_comment_1");
	picture("a notice");
	tap("btn_ok");
	back();
	seePage(FooterPageID::home);

	// Set before the inbox opens, because the prepared reply goes to the next request for the
	// list. An empty list must bring up the page's own text.
	answerNext("getMessageList", R"({"#message_list": []})");
	openFromMenu(*this, "btn_message", FooterPageID::inbox);
	see("txt_empty");
	picture("no messages");
	back();
	seePage(FooterPageID::menu);
	tap("btn_copylight");
	picture("credits");
	tap("btn_ok");
	tap("btn_googleplay");
	picture("achievements");
	tap("btn_no");
	tap("btn_zorv");
	// The address is noted by the desktop layer, so the walk can count it: one tap, one address.
	EXPECT_EQ(device::Desktop::get().getOpenedAddresses().size(), 1u);
	tap("btn_mypage");
	back();
	picture("the question before the end");
}

WALK(Hub, EveryButtonOfHomeAndMenuLeadsThereAndBack)
{
	namespace page = FooterPageID;
	using Roads = std::vector<std::pair<const char*, int>>;
	// A show over one of these pages could catch the taps meant for the footer.
	beginWithoutShows(*this);
	for (const auto& [button, id] : Roads{{"btn_quest", page::questTop},
	                                      {"btn_battle", page::guildWarTop},
	                                      {"btn_gacha", page::gachaTop},
	                                      {"btn_map", page::conquestMap},
	                                      {"btn_guild_name", page::guildTop},
	                                      {"btn_column_rank", page::guildMembers},
	                                      {"img_card_dummy_1", page::warlordTop},
	                                      {"btn_present_box", page::presentBox},
	                                      {"btn_mission", page::missionTop},
	                                      {"btn_guildlog", page::guildLog}}) {
		// The last match is the button in the page itself: with two of the same name, the index is
		// 1. A button that occurs once gets 0.
		tap(button, int(findAll(button).size()) - 1); // the footer has some of the same name
		seePage(id);
		closeDialogs();
		tap("btn_mypage");
		seePage(page::home);
	}

	// Back leads to the menu, but for these.
	const std::map<int, int> elsewhere{
	    {page::guildMembers, page::guildTop}, {page::loginBonus, page::home}, {page::pictureBook, page::warlordTop}};
	tap("btn_other");
	for (const auto& [button, id] : Roads{{"btn_candidate", page::guildMembers},
	                                      {"btn_invitedguild", page::guildInvitations},
	                                      {"btn_guildsearch", page::guildSearch},
	                                      {"btn_hopeguild", page::guildWishes},
	                                      {"btn_friend", page::friendList},
	                                      {"btn_invitation", page::inviteCode},
	                                      {"btn_rewardlist", page::presentBox},
	                                      {"btn_loginbonus", page::loginBonus},
	                                      {"btn_exchange", page::medalExchange},
	                                      {"btn_mile", page::mileTop},
	                                      {"btn_item", page::items},
	                                      {"btn_mission", page::missionTop},
	                                      {"btn_ranking", page::rankingTop},
	                                      {"btn_reference", page::pictureBook},
	                                      {"btn_guildmenu", page::guildTop}}) {
		seconds(1); // the tiles spring up
		tap(button);
		seePage(id);
		// Pages with a back button of their own are left by it, the others by the key.
		shows("btn_back") ? tap("btn_back") : back();
		seePage(elsewhere.contains(id) ? elsewhere.at(id) : page::menu);
		// These pages don't return to the menu, so the next button would be missing. The member
		// list, for example, goes back to the guild, from there to home, and then to the menu
		// again.
		if (elsewhere.contains(id)) {
			tap("btn_mypage");
			tap("btn_other");
		}
	}
}

WALK(Hub, TheHeaderOpensSkillsAndProfile)
{
	beginAtHome();
	tap("btn_saihai");
	see<UserDirectionPopupLayer>();
	back();
	EXPECT_FALSE(find<UserDirectionPopupLayer>());
	EXPECT_FALSE(showsText("アプリ終了")) << "the key that closes a popup does nothing more";
	tap("txt_name");
	see<GuildUserDetailLayer>();
}

WALK(Hub, LinksOfTheNewsLeadToTheirPages)
{
	namespace page = FooterPageID;
	beginWithoutShows(*this);
	for (const auto& [link, id] : std::vector<std::pair<std::string, int>>{{"gacha", page::gachaTop},
	                                                                       {"quest", page::questTop},
	                                                                       {"quest_gaiden", page::questTop},
	                                                                       {"union", page::guildWarTop},
	                                                                       {"union_reward", page::guildWarRewards},
	                                                                       {"castle_reward", page::castleRewards},
	                                                                       {"castle", page::castleTop},
	                                                                       {"exchange", page::medalExchange},
	                                                                       {"tokusetu/1", page::specialPage},
	                                                                       {"horomik_reward/901", page::endlessRewards},
	                                                                       {"MILE_TOP", page::mileTop},
	                                                                       {"MISSION_TOP", page::missionTop},
	                                                                       {"pushOption", page::options},
	                                                                       {"dataTransfer", page::transferTop}}) {
		// The links share the same lines, so a failure has to say which one was open.
		SCOPED_TRACE(link);
		tap("btn_news");
		// Calls what the news page's script would call, without a web view. The page's name
		// follows the first slash, and some names carry a number after another one, such as
		// tokusetu/1.
		see<InfomationLayer>().callbackFromJS(nullptr, "showPage/" + link);
		seePage(id);
		closeDialogs();
		tap("btn_mypage");
		seePage(page::home);
	}
}

WALK(Hub, ASpecialPageGivesACode)
{
	beginAtHome();
	tapBanner(*this, "SP_PAGE");
	seePage(FooterPageID::specialPage);
	tap("btn_OK_03");
	picture("the code");
	tap("btn_ok");
	// Once the code has been given, the text about the button for it must be gone.
	EXPECT_FALSE(showsText("発行ボタン"));
	picture("the page");
	tap("btn_OK_02");
	seePage(FooterPageID::medalExchange);
	picture("the feast's goods");
	EXPECT_FALSE(see("btn_exchange_2").isTouchable()) << "the tab that is open";
}

WALK(Hub, OptionsHelpAndTransfer)
{
	beginAtHome();
	tap("btn_news");
	seconds(2);
	picture("news");
	back();
	tap("btn_other");
	tap("btn_option");
	seePage(FooterPageID::options);
	picture("options");
	tap("btn_off_1");
	back();
	// Read after leaving the page, when the choice must have reached the stored data.
	EXPECT_EQ(getPlayer("pc.can_dorvel_notification"), "0");
	seconds(1);
	tap("btn_help");
	seconds(2);
	picture("help");
	back();
	tap("btn_datainherit");
	seePage(FooterPageID::transferTop);
	picture("transfer");
	tap("btn_inherit");
	seePage(FooterPageID::transferPassword);
	type("sakura15sakura1");
	picture("password");
	tap("btn_set");
	seeText("パスワード  sakura15sakura1");
	picture("password set");
	tap("btn_ok");
	tap("btn_code");
	seePage(FooterPageID::transferCode);
	// The code page must repeat the password set on the page before it, without asking again.
	EXPECT_EQ(textOf("txt_confirm4"), "sakura15sakura1");
	picture("code");
}

WALK(Hub, TheItemDialogHoldsSixItems)
{
	beginWithoutShows(*this);
	// The three arrays run side by side, so the third entry is item 3, five times, of type 2. All
	// six fit into one dialog, whose text is then at its longest.
	changePlayer("notes.siege_rewards", R"([{"rank": 1000000, "item": [1, 11, 3, 5, 9, 101],
		"item_num": [3000000, 3, 5, 1, 2, 1], "item_type": [1, 2, 2, 2, 2, 21]}])");
	tap("btn_etc");
	seeText("1,000,000pt達成！");
	settle();
	picture("six items");
	const Widget& text = see("txt_dialog");
	// Measured up from the label's lower edge in lines of 30: one for the empty line, one for the
	// last line itself. With the edge at 200, that line's top is at 260, and it must lie below the
	// item's label.
	const float lastLineTop = text.toWorld(text.getOwnRect().getOrigin()).y + 2 * 30; // an empty line follows it
	EXPECT_LT(lastLineTop, placeOf("txt_item62").y);
}

WALK(Hub, InheritanceOpensWithItsBase) // no road leads there
{
	beginAtHome();
	// The page takes its base from the shared controller, so this has to be set before it opens.
	SceneController::sharedController().baseCardID = 1;
	openPage(FooterPageID::inheritWithBase);
	seconds(1);
	picture("the base");
	// The expected name comes from the same card data, so the walk still holds if the card is
	// renamed.
	seeText(CardData::create(1)->getName());
}

WALK(Hub, DevelopersPages)
{
	beginAtHome();
	openPage(FooterPageID::testMenu);
	picture("menu");
	tapText("データプールチェック");
	picture("the pool");
	tapText("閉じる");
	tap("btn_player_info");
	seePage(FooterPageID::testPlayerInfo);
	picture("personal data");
	tap("btn_saihai");
	seePage(FooterPageID::testSkillTree);
	picture("skills");
	tap("btn_get");
	picture("a skill");
	tap("btn_cancel");
	// Opened and replaced at once by the next page, which must still come up properly.
	openPage(FooterPageID::testWebPage2);
	openPage(FooterPageID::testWebPage);
	picture("web page");
}
