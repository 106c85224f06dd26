// Profiles, and the player's skills.
#include "Classes/WithFooterScene/Common/Camp/UnitAvatarLayer.h"
#include "Classes/WithFooterScene/Common/Cards/BusyouInfoLayer.h"
#include "Classes/WithFooterScene/Common/Profile/UserDirectionPopupLayer.h"
#include "tour/SocialSteps.h"

// Expects the home page, where the name can be tapped; walks that call it twice go through
// btn_mypage in between. The fresh player bears the same name as the sample one, so it serves
// both.
static void openOwnProfile(Walk& walk)
{
	walk.tapText("信太郎");
	walk.see("btn_guild_list");
	walk.settle();
}

WALK(Profile, OwnWithMessage)
{
	beginAtHome();
	openOwnProfile(*this);
	picture("own");
	EXPECT_FALSE(shows("btn_friend_add") || shows("btn_present"));
	EXPECT_EQ(textOf("txt_atozonae"), "15") << "as his formation shows it";
	// The percent sign with its s would be eaten if the text were ever taken for a format, and the
	// blossom needs four bytes in UTF-8. Both must reach the server unchanged; the value read back
	// is JSON, hence the quotes in the expected text.
	typeInto(*this, "img_input_player_message", "天下布武 100%s 🌸");
	tap("btn_complete");
	seeText("設定を変更しました。");
	tap("btn_ok");
	EXPECT_EQ(getPlayer("pc.free_message"), R"("天下布武 100%s 🌸")");
	scrollTo(*this, "img_record_endless");
	picture("records");
	scrollTo(*this, "img_deck");
	tap("img_card_dummy_2");
	see<BusyouInfoLayer>();
	tap("btn_back");
	until([this] { return !find<BusyouInfoLayer>(); });
	back(); // nothing, over a profile
	see("btn_guild_list");
	// On the home page the back key brings a question with btn_yes, so its absence shows that the
	// key didn't reach the page below.
	EXPECT_FALSE(shows("btn_yes"));
}

WALK(Profile, OfABeginner)
{
	makePlayer("fresh");
	beginAtHome();
	openOwnProfile(*this);
	picture("own");
	scrollTo(*this, "img_record_total");
	EXPECT_EQ(textOf("txt_battles_total"), "0 戦");
	EXPECT_EQ(textOf("txt_best_record"), "−");
	picture("no records");
}

WALK(Profile, LeadsElsewhere)
{
	beginAtHome();
	openOwnProfile(*this);
	tap("btn_thigh_skill");
	picture("menu");
	tap("btn_wish_guild");
	seePage(FooterPageID::guildWishes);
	tap("btn_mypage");
	openOwnProfile(*this);
	tap("btn_guild_list");
	seePage(FooterPageID::guildInvitations);
	tap("btn_mypage");
	openOwnProfile(*this);
	tap("txt_user_guild");
	seePage(FooterPageID::otherGuildTop);
	see("btn_guildlog"); // it is his own

	scrollTo(*this, "btn_member_join");
	tap("btn_member_join");
	seePage(FooterPageID::guildMembers);
	tap("btn_mypage");
	openOwnProfile(*this);
	tap("txt_user_guild");
	scrollTo(*this, "btn_quit");
	tap("btn_quit");
	confirm(*this, "千本桜を退団し、");
	scrollTo(*this, "txt_member");
	EXPECT_EQ(textOf("txt_member"), "1/20");
	seconds(2);
	EXPECT_EQ(std::ranges::count_if(getNodes(), [](const Ref<Node>& node) { return is<UnitAvatarLayer>(node); }), 1)
	    << "the others stay in their camp";
}

WALK(Profile, LeadsToTheRankings)
{
	beginAtHome();
	for (const auto& [panel, page] : {std::pair("img_record_recently", FooterPageID::guildWarRanking),
	                                  std::pair("img_record_recently_tenka", FooterPageID::tenkaRanking)}) {
		openOwnProfile(*this);
		scrollTo(*this, panel);
		// The button is looked up inside its panel and tapped by place, because the name
		// btn_ranking alone doesn't tell which of the panels is meant.
		tap(see(panel).getByName("btn_ranking")->toWorld({}));
		seePage(page);
		EXPECT_FALSE(shows("btn_guild_list"));
		tap("btn_mypage");
	}
}

WALK(Profile, LearnsSkills)
{
	beginAtHome();
	tap("btn_saihai");
	picture("quests");
	EXPECT_FALSE(see("btn_get").isTouchable()) << "at its highest level";
	// Index 1 is the second row, since counting starts at 0 and the first row has nothing left to
	// learn.
	tap("btn_get", 1);
	seeText("攻めの采配Lv.3を習得しました。");
	tap("btn_ok");
	EXPECT_EQ(textOf("txt_player_point"), "19 P");
	tap("btn_get", 1);
	seeText("あと1レベル上がると");
	back(); // waits for the dialog
	tap("btn_ok");
	tap("btn_kojo");
	picture("sieges");
	tap("btn_get", 1);
	seeText("まだ習得できません");
	tap("btn_ok");
	tap("btn_tutorial");
	// Three back keys, one layer each: the first leaves the introduction and shows the skills
	// again, the second closes the skills, and the third reaches the home page.
	back();
	see("btn_kojo");
	back();
	EXPECT_FALSE(find<UserDirectionPopupLayer>());
	back();
	see("btn_yes"); // the home page has its back key again
}

WALK(Profile, SkillsUnlockAtLevelTwelve)
{
	makePlayer("fresh");
	beginAtHome();
	// The page to expect is still the menu, for what opens lies over it, be it the refusal now or
	// the skills later.
	openFromMenu(*this, "btn_skillup", FooterPageID::menu);
	seeText("プレイヤーレベル12以上から");
	tap("btn_ok");
	// Twelve is the lowest level let in, so this tries the limit itself.
	changePlayer("pc.level", "12");
	tap("btn_mypage");
	openFromMenu(*this, "btn_skillup", FooterPageID::menu);
	see("btn_111352_tab");
	picture("introduction");
	tap("btn_close");
	see<UserDirectionPopupLayer>();
	EXPECT_EQ(getPlayer("pc.direct_tutorial_status"), "2");
}

WALK(Profile, AnotherPlayersSkillsAndPresent)
{
	beginAtHome();
	openMembers(*this);
	tapText("三日月");
	tap("btn_thigh_skill");
	tap("btn_player_ginou");
	seeText("三日月 Lv.35");
	EXPECT_FALSE(see("btn_get").isTouchable() || shows("btn_tutorial"));
	picture("his skills");
	// One key is enough to stand among the members again, where his name can be tapped for the
	// second visit.
	back();
	tapText("三日月");
	tap("btn_present");
	seePage(FooterPageID::warlordPresent);
}
