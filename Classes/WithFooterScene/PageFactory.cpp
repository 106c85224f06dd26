/*
 * Turns a page number into a new page for the hub. PageFactory::create looks the number up in one
 * table of small maker functions and calls the one it finds. Most makers are instances of the page
 * template and merely construct a class; the others also set a mode, pass on a value or choose
 * between classes by flags in the shared data pool. Making a page can therefore change state: the
 * guild war and castle makers clear the flag of the show they choose, and the castle maker also
 * switches the header and footer.
 */
#include "Classes/WithFooterScene/PageFactory.h"

#include "Classes/SceneController.h"
#include "Classes/Tutorial/Pages/TutorialBusyouGouseiLayer.h"
#include "Classes/Tutorial/Pages/TutorialFormationLayers.h"
#include "Classes/Tutorial/Pages/TutorialGachaLayers.h"
#include "Classes/Tutorial/Pages/TutorialGuildLayers.h"
#include "Classes/Tutorial/Pages/TutorialMyPageLayer.h"
#include "Classes/Tutorial/Pages/TutorialQuestLayer.h"
#include "Classes/Tutorial/Pages/TutorialQuestSukettoSelectLayer.h"
#include "Classes/WithFooterScene/Busyou/BusyouExtraListLayer.h"
#include "Classes/WithFooterScene/Busyou/BusyouLayer.h"
#include "Classes/WithFooterScene/Busyou/BusyouPresentSelectLayer.h"
#include "Classes/WithFooterScene/Busyou/BusyouSelectLayer2.h"
#include "Classes/WithFooterScene/Busyou/BusyouSelectPictureBookLayer.h"
#include "Classes/WithFooterScene/Busyou/BusyouSellLayer.h"
#include "Classes/WithFooterScene/Busyou/Formation/BusyouFormationLayer.h"
#include "Classes/WithFooterScene/Busyou/Gousei/BusyouGouseiLayer.h"
#include "Classes/WithFooterScene/Castle/CastleDeckDetailLayer.h"
#include "Classes/WithFooterScene/Castle/CastleEnemyInfoLayer.h"
#include "Classes/WithFooterScene/Castle/CastleHistroyLayer.h"
#include "Classes/WithFooterScene/Castle/CastleHowToPlayLayer.h"
#include "Classes/WithFooterScene/Castle/CastleLayer.h"
#include "Classes/WithFooterScene/Castle/CastleMemberListLayer.h"
#include "Classes/WithFooterScene/Castle/CastleRankingFixLayer.h"
#include "Classes/WithFooterScene/Castle/CastleRewardLayer.h"
#include "Classes/WithFooterScene/Castle/CastleStartLayer.h"
#include "Classes/WithFooterScene/Etc/DataTransferInheritCodeLayer.h"
#include "Classes/WithFooterScene/Etc/DataTransferPasswordLayer.h"
#include "Classes/WithFooterScene/Etc/DataTransferTopLayer.h"
#include "Classes/WithFooterScene/Etc/EtcLayer.h"
#include "Classes/WithFooterScene/Etc/GetHelmSkillLayer.h"
#include "Classes/WithFooterScene/Etc/MenuLayer.h"
#include "Classes/WithFooterScene/Etc/MessageListLayer.h"
#include "Classes/WithFooterScene/Etc/OptionLayer.h"
#include "Classes/WithFooterScene/Etc/PlayerInfoLayer.h"
#include "Classes/WithFooterScene/Etc/WebViewLayer.h"
#include "Classes/WithFooterScene/Exchange/ExchangeFeatLayer.h"
#include "Classes/WithFooterScene/Exchange/ExchangePrizeLayer.h"
#include "Classes/WithFooterScene/Exchange/MileExchangePrizeLayer.h"
#include "Classes/WithFooterScene/Exchange/MileLogLayer.h"
#include "Classes/WithFooterScene/Exchange/MileTopLayer.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/Friend/FriendListLayer.h"
#include "Classes/WithFooterScene/Friend/FriendSearchLayer.h"
#include "Classes/WithFooterScene/Friend/InviteCodeLayer.h"
#include "Classes/WithFooterScene/Friend/InviteInfoLayer.h"
#include "Classes/WithFooterScene/Gatya/BoxGacha/BoxGachaChoicePack.h"
#include "Classes/WithFooterScene/Gatya/BoxGacha/BoxGachaCustom.h"
#include "Classes/WithFooterScene/Gatya/BoxGacha/BoxGachaResult.h"
#include "Classes/WithFooterScene/Gatya/BoxGacha/BoxGachaSP.h"
#include "Classes/WithFooterScene/Gatya/Draw/GachaResultLayer.h"
#include "Classes/WithFooterScene/Gatya/Draw/GatyaGetCardLayer.h"
#include "Classes/WithFooterScene/Gatya/GachaCardListLayer.h"
#include "Classes/WithFooterScene/Gatya/GachaTopLayer.h"
#include "Classes/WithFooterScene/Gatya/Pack/CardPackInfoLayer.h"
#include "Classes/WithFooterScene/Gatya/Sheet/BonusSheetPlayLayer.h"
#include "Classes/WithFooterScene/Guild/GuildListLayer.h"
#include "Classes/WithFooterScene/Guild/GuildLogDetailLayer.h"
#include "Classes/WithFooterScene/Guild/GuildMemberLayer.h"
#include "Classes/WithFooterScene/Guild/GuildScoutSearchLayer.h"
#include "Classes/WithFooterScene/Guild/GuildSearchLayer.h"
#include "Classes/WithFooterScene/Guild/GuildSettingLayer.h"
#include "Classes/WithFooterScene/Guild/GuildSokkosenRecordLayer.h"
#include "Classes/WithFooterScene/Guild/GuildTopLayer.h"
#include "Classes/WithFooterScene/Guild/GuildWithSettingLayer.h"
#include "Classes/WithFooterScene/Kassen/KassenBattleLogLayer.h"
#include "Classes/WithFooterScene/Kassen/KassenEnemySelectLayer.h"
#include "Classes/WithFooterScene/Kassen/KassenHowToPlayLayer.h"
#include "Classes/WithFooterScene/Kassen/KassenLayer.h"
#include "Classes/WithFooterScene/Kassen/KassenRewardLayer.h"
#include "Classes/WithFooterScene/Kassen/KassenScheduleLayer.h"
#include "Classes/WithFooterScene/Kassen/Shows/SokkoRankUpLayer.h"
#include "Classes/WithFooterScene/Kassen/Shows/SokkoRankingFixLayer.h"
#include "Classes/WithFooterScene/Kassen/Shows/SokkoStartLayer.h"
#include "Classes/WithFooterScene/Mission/BMissionDetailLayer.h"
#include "Classes/WithFooterScene/Mission/BMissionTopLayer.h"
#include "Classes/WithFooterScene/MyPage/MyPageLayer.h"
#include "Classes/WithFooterScene/Quest/EndlessQuestRewardLayer.h"
#include "Classes/WithFooterScene/Quest/HelperSelectLayer.h"
#include "Classes/WithFooterScene/Quest/QuestLayer.h"
#include "Classes/WithFooterScene/Quest/QuestSukettoSelectLayer.h"
#include "Classes/WithFooterScene/Ranking/RankingEventQuestRewardLayer.h"
#include "Classes/WithFooterScene/Ranking/RankingLayerCastle.h"
#include "Classes/WithFooterScene/Ranking/RankingLayerEndless.h"
#include "Classes/WithFooterScene/Ranking/RankingLayerEventQuest.h"
#include "Classes/WithFooterScene/Ranking/RankingLayerTenka.h"
#include "Classes/WithFooterScene/Ranking/RankingLayerTotalPower.h"
#include "Classes/WithFooterScene/Ranking/RankingLayerZukan.h"
#include "Classes/WithFooterScene/Ranking/RankingTopLayer.h"
#include "Classes/WithFooterScene/RegionMap/RegionMapLayer.h"
#include "Classes/WithFooterScene/RegionMap/SokkoConquerRewardLayer.h"
#include "Classes/WithFooterScene/Rewards/ItemInventoryLayer.h"
#include "Classes/WithFooterScene/Rewards/LoginBonusLayer.h"
#include "Classes/WithFooterScene/Rewards/RewardListLayer.h"
#include "Classes/WithFooterScene/Rewards/RewardLogLayer.h"
#include "Classes/WithFooterScene/Rewards/TotalLoginBonusLayer.h"
#include "Classes/WithFooterScene/SpPage/SpPageLayer.h"
#include "Classes/WithFooterScene/Vote/VoteListPageLayer.h"
#include "Classes/WithFooterScene/Vote/VoteRankingResultLayer.h"
#include "Classes/WithFooterScene/Vote/VoteTopPageLayer.h"
#include "Classes/WithFooterScene/WithFooterScene.h"

#include <map>

using Make = Ref<FooterSceneMainLayerBase> (*)(WithFooterScene& hub);

/// For pages that need nothing but their number and parameters, and perhaps a constant for their constructor.
template <class Page, auto... arguments>
static Ref<FooterSceneMainLayerBase> page(WithFooterScene&)
{
	// The arguments are template constants, not parameters, so each combination becomes a function
	// of its own that fits Make. page<GuildMemberLayer, GuildMemberLayer::recommended>, for
	// example, calls the constructor with that one value, and page<MyPageLayer> calls it with
	// none.
	return new Page(arguments...);
}

// Needs a function of its own because the value it passes on is known only when the page is made
// and comes from the hub, while the page template can pass constants only.
static Ref<FooterSceneMainLayerBase> questPage(WithFooterScene& hub)
{
	Ref<QuestLayer> page(new QuestLayer);
	// Set before the page is handed out, so whoever receives it finds the choice already made.
	page->setIsStartGaiden(hub.takeStartGaiden());
	return page;
}

// The guild is chosen at compile time because a Make receives nothing but the hub. The table holds
// both versions: true for conquestMap and false for otherConquestMap.
template <bool isMyGuild>
static Ref<FooterSceneMainLayerBase> conquestMapPage(WithFooterScene&)
{
	Ref<RegionMapLayer> page(new RegionMapLayer);
	// RegionMapLayer gets its choice through a setter, not through its constructor, which is why
	// the page template isn't enough here.
	page->setIsMyGuild(isMyGuild);
	return page;
}

/// The league's shows that are due come first, each once. All of them end by asking for this page again.
static Ref<FooterSceneMainLayerBase> guildWarPage(WithFooterScene&)
{
	// The reference is const, yet the flags can be changed, because the writing goes through the
	// dictionary that the pool hands out.
	const QVDataPool& pool = dataPool();
	// Clears the flag of the chosen show and passes the page through. The page is constructed as
	// an argument, that is, before the flag is cleared, so its constructor still finds the flag
	// set.
	const auto show = [&](const char* flag, FooterSceneMainLayerBase* page) {
		// Without this the same show would be chosen again each time the page is asked for, and
		// KassenLayer would never be reached.
		pool.getPoolDictionary()->set(flag, 0.0);
		return page;
	};
	// The order of these tests is the order of the shows. With all three flags at 1, the first
	// call gives the final ranking, the second the rise in rank, the third the start of the league
	// and the fourth KassenLayer. Each call clears only the flag it acts on, so the others wait
	// for their turn.
	if (pool.getInt("display_ranking") != 0)
		return show("display_ranking", new SokkoRankingFixLayer);
	// Only the value 1 counts here, while the other two flags count with anything but 0. Another
	// value is passed over and stays in the pool.
	if (pool.getInt("display_rankup_animation") == 1)
		return show("display_rankup_animation", new SokkoRankUpLayer);
	if (pool.getInt("league_initiation_flg") != 0)
		return show("league_initiation_flg", new SokkoStartLayer);
	// The ordinary page, once no show is due.
	return new KassenLayer;
}

/// The siege's shows have the whole screen; its top page gives header and footer back.
static Ref<FooterSceneMainLayerBase> castlePage(WithFooterScene& hub)
{
	// The pool is shared with guildWarPage, which reads the same display_ranking. Whichever of the
	// two pages is made first uses the flag up.
	const QVDataPool& pool = dataPool();
	// Reads a flag and clears it in one go. The value has to be kept first, as it is gone from the
	// pool afterwards.
	const auto take = [&](const char* flag) {
		const bool isSet = pool.getInt(flag) != 0;
		pool.getPoolDictionary()->set(flag, 0.0);
		return isSet;
	};
	// Logged before take runs, since the flag would read 0 from then on.
	LOG_INFO("FOOTERSCENE_PAGE_ID_CASTLE rankingfixed=%d", pool.getInt("display_ranking"));
	// The second take runs only when no ranking is due, and this matters: it would clear the other
	// flag without its show being seen. With both flags at 1, the first call takes display_ranking
	// and gives CastleRankingFixLayer, the second takes raid_initiation_flg and gives
	// CastleStartLayer, and the third finds neither and gives CastleLayer.
	const bool isRanking = take("display_ranking"), isShow = isRanking || take("raid_initiation_flg");
	// Set in both cases, not only for hiding: the header and footer belong to the hub and would
	// otherwise stay hidden after a show.
	hub.getHeader()->setVisibleHeader(!isShow);
	hub.footerSetVisible(!isShow);
	// Has to be tested before isShow, which is true for the ranking as well.
	if (isRanking)
		return new CastleRankingFixLayer;
	// Here isShow can only come from raid_initiation_flg, as the ranking has already returned.
	if (isShow)
		return new CastleStartLayer;
	return new CastleLayer;
}

/// `withBase`: it begins with the card whose details the player has just left.
template <BusyouGouseiLayer::MODE mode, bool withBase, class Page = BusyouGouseiLayer>
static Ref<FooterSceneMainLayerBase> fusionPage(WithFooterScene&)
{
	// Held as the base class whichever Page is made, so the setters below serve the tutorial's
	// version too. Page must therefore derive from BusyouGouseiLayer.
	Ref<BusyouGouseiLayer> page(new Page);
	page->setGouseiMode(mode);
	// The card is read from the scene controller at the moment the page is made, so baseCardID has
	// to be set before a page number "WithBase" is asked for. The versions without a base leave
	// the page's own start value alone.
	if (withBase)
		page->setStartBaseCardID(SceneController::sharedController().baseCardID);
	return page;
}

/// Where everything is. Pages that need more have a function of their own.
static const std::map<int, Make>& getPages()
{
	// Built at the first call and kept until the program ends. Several numbers may share a maker:
	// the three tutorial draws all give GatyaGetCardLayer, and the maker isn't told which number
	// was asked for. Where the number has to make a difference at construction, the entry needs
	// constants of its own, as guildTop and otherGuildTop have. Each number may stand here only
	// once: of two entries with the same key std::map keeps the first and drops the other without
	// a word.
	static const std::map<int, Make> pages{
	    {FooterPageID::home, page<MyPageLayer>},
	    {FooterPageID::inbox, page<MessageListLayer>},
	    {FooterPageID::testMenu, page<EtcLayer>},
	    {FooterPageID::testPlayerInfo, page<PlayerInfoLayer>},
	    {FooterPageID::testSkillTree, page<GetHelmSkillLayer>},
	    {FooterPageID::menu, page<MenuLayer>},
	    {FooterPageID::testWebPage, page<WebViewLayer>},
	    {FooterPageID::transferTop, page<DataTransferTopLayer>},
	    {FooterPageID::transferPassword, page<DataTransferPasswordLayer>},
	    {FooterPageID::transferCode, page<DataTransferInheritCodeLayer>},
	    {FooterPageID::testWebPage2, page<WebViewLayer>},
	    {FooterPageID::options, page<OptionLayer>},
	    {FooterPageID::specialPage, page<SpPageLayer>},

	    {FooterPageID::warlordTop, page<BusyouLayer>},
	    {FooterPageID::formation, page<BusyouFormationLayer>},
	    {FooterPageID::warlordList, page<BusyouSelectLayer2>},
	    {FooterPageID::strengthen, fusionPage<BusyouGouseiLayer::MODE::kyouka, false>},
	    {FooterPageID::strengthenWithBase, fusionPage<BusyouGouseiLayer::MODE::kyouka, true>},
	    {FooterPageID::evolve, fusionPage<BusyouGouseiLayer::MODE::sinka, false>},
	    {FooterPageID::evolveWithBase, fusionPage<BusyouGouseiLayer::MODE::sinka, true>},
	    {FooterPageID::inherit, fusionPage<BusyouGouseiLayer::MODE::keishou, false>},
	    {FooterPageID::inheritWithBase, fusionPage<BusyouGouseiLayer::MODE::keishou, true>},
	    {FooterPageID::warlordSale, page<BusyouSellLayer>},
	    {FooterPageID::pictureBook, page<BusyouSelectPictureBookLayer>},
	    {FooterPageID::warlordPresent, page<BusyouPresentSelectLayer>},
	    {FooterPageID::boonWarlords, page<BusyouExtraListLayer>},

	    {FooterPageID::gachaTop, page<GachaTopLayer>},
	    {FooterPageID::gachaCardList, page<GachaCardListLayer>},
	    {FooterPageID::gachaDraw, page<GatyaGetCardLayer>},
	    {FooterPageID::gachaResult, page<GachaResultLayer>},
	    {FooterPageID::bonusSheet, page<BonusSheetPlayLayer>},
	    {FooterPageID::boxGachaChoice, page<BoxGachaSP>},
	    {FooterPageID::boxGacha, page<BoxGachaChoicePack>},
	    {FooterPageID::boxGachaResult, page<BoxGachaResult>},
	    {FooterPageID::boxGachaCustom, page<BoxGachaCustom>},
	    {FooterPageID::cardPackInfo, page<CardPackInfoLayer>},
	    {FooterPageID::tutorialFirstDraw, page<GatyaGetCardLayer>},
	    {FooterPageID::tutorialSecondDraw, page<GatyaGetCardLayer>},
	    {FooterPageID::tutorialThirdDraw, page<GatyaGetCardLayer>},

	    {FooterPageID::presentBox, page<RewardListLayer>},
	    {FooterPageID::presentLog, page<RewardLogLayer>},
	    {FooterPageID::loginBonus, page<LoginBonusLayer>},
	    {FooterPageID::totalLoginBonus, page<TotalLoginBonusLayer>},
	    {FooterPageID::items, page<ItemInventoryLayer>},
	    {FooterPageID::medalExchange, page<ExchangePrizeLayer>},
	    {FooterPageID::featExchange, page<ExchangeFeatLayer>},
	    {FooterPageID::mileTop, page<MileTopLayer>},
	    {FooterPageID::mileExchange, page<MileExchangePrizeLayer>},
	    {FooterPageID::mileLog, page<MileLogLayer>},

	    {FooterPageID::questTop, questPage},
	    {FooterPageID::questHelpers, page<QuestSukettoSelectLayer>},
	    {FooterPageID::testHelpers, page<HelperSelectLayer>},
	    {FooterPageID::endlessRewards, page<EndlessQuestRewardLayer>},
	    {FooterPageID::missionTop, page<BMissionTopLayer>},
	    {FooterPageID::missionDetail, page<BMissionDetailLayer>},

	    {FooterPageID::guildTop, page<GuildTopLayer, GuildTopLayer::GuildTopMode::own>},
	    {FooterPageID::otherGuildTop, page<GuildTopLayer, GuildTopLayer::GuildTopMode::other>},
	    {FooterPageID::guildMembers, page<GuildMemberLayer, GuildMemberLayer::ownMembers>},
	    {FooterPageID::recommendedPlayers, page<GuildMemberLayer, GuildMemberLayer::recommended>},
	    {FooterPageID::guildSettings, page<GuildSettingLayer>},
	    {FooterPageID::guildWarRecord, page<GuildSokkosenRecordLayer>},
	    {FooterPageID::guildList, page<GuildListLayer, GuildListLayer::searchResult>},
	    {FooterPageID::guildInvitations, page<GuildListLayer, GuildListLayer::scoutOffers>},
	    {FooterPageID::guildSearch, page<GuildSearchLayer>},
	    {FooterPageID::guildDetailSearch, page<GuildDetailSearchLayer>},
	    {FooterPageID::guildScoutSearch, page<GuildScoutSearchLayer>},
	    {FooterPageID::guildScouted, page<GuildScoutSearchLayer>},
	    {FooterPageID::guildScoutRecommended, page<GuildScoutSearchLayer>},
	    {FooterPageID::guildLog, page<GuildLogDetailLayer>},
	    {FooterPageID::guildWishes, page<GuildWithSettingLayer>},
	    {FooterPageID::friendList, page<FriendListLayer>},
	    {FooterPageID::friendRecommended, page<FriendListLayer>},
	    {FooterPageID::friendsByName, page<FriendListLayer>},
	    {FooterPageID::friendByCode, page<FriendListLayer>},
	    {FooterPageID::friendSearch, page<FriendSearchLayer>},
	    {FooterPageID::inviteCode, page<InviteCodeLayer>},
	    {FooterPageID::inviteInfo, page<InviteInfoLayer>},

	    {FooterPageID::guildWarTop, guildWarPage},
	    {FooterPageID::leagueStart, page<SokkoStartLayer>},
	    {FooterPageID::guildWarOpponent, page<KassenEnemySelectLayer>},
	    {FooterPageID::guildWarLog, page<KassenBattleLogLayer>},
	    {FooterPageID::guildWarRewards, page<KassenRewardLayer>},
	    {FooterPageID::guildWarSchedule, page<KassenScheduleLayer>},
	    {FooterPageID::otherGuildWarSchedule, page<KassenScheduleLayer>},
	    {FooterPageID::guildWarRules, page<KassenHowToPlayLayer>},
	    {FooterPageID::conquestMap, conquestMapPage<true>},
	    {FooterPageID::otherConquestMap, conquestMapPage<false>},
	    {FooterPageID::conquestRewards, page<SokkoConquerRewardLayer>},

	    {FooterPageID::castleTop, castlePage},
	    {FooterPageID::castleEnemy, page<CastleEnemyInfoLayer>},
	    {FooterPageID::castleDetail, page<CastleDeckDetailLayer>},
	    {FooterPageID::castleHistory, page<CastleHistroyLayer>},
	    {FooterPageID::castleRewards, page<CastleRewardLayer>},
	    {FooterPageID::castleRules, page<CastleHowToPlayLayer>},
	    {FooterPageID::castleMembers, page<CastleMemberListLayer>},

	    {FooterPageID::rankingTop, page<RankingTopLayer>},
	    {FooterPageID::guildWarRanking, page<RankingLayerSokko>},
	    {FooterPageID::castleRanking, page<RankingLayerCastle>},
	    {FooterPageID::experienceRanking, page<RankingLayerExp>},
	    {FooterPageID::pictureBookRanking, page<RankingLayerZukan>},
	    {FooterPageID::endlessRanking, page<RankingLayerEndless>},
	    {FooterPageID::tenkaRanking, page<RankingLayerTenka>},
	    {FooterPageID::powerRanking, page<RankingLayerTotalPower>},
	    {FooterPageID::eventRanking, page<RankingLayerEventQuest>},
	    {FooterPageID::eventRankingRewards, page<RankingEventQuestRewardLayer>},
	    {FooterPageID::voteTop, page<VoteTopPageLayer>},
	    {FooterPageID::voteList, page<VoteListPageLayer>},
	    {FooterPageID::voteFinalResult, page<VoteRankingResultLayer>},
	    {FooterPageID::voteMiddleResult, page<VoteRankingResultLayer>},

	    {FooterPageID::tutorialFirstGacha, page<TutorialGachaTopLayer>},
	    {FooterPageID::tutorialSecondGacha, page<TutorialGachaTopLayer>},
	    {FooterPageID::tutorialThirdGacha, page<TutorialGachaTopLayer>},
	    {FooterPageID::tutorialFirstResult, page<TutorialGachaResultLayer>},
	    {FooterPageID::tutorialSecondResult, page<TutorialGachaResultLayer>},
	    {FooterPageID::tutorialThirdResult, page<TutorialGachaResultLayer>},
	    {FooterPageID::tutorialFirstQuest, page<TutorialQuestLayer>},
	    {FooterPageID::tutorialExtraQuest, page<TutorialQuestLayer>},
	    {FooterPageID::tutorialSecondQuest, page<TutorialQuestLayer>},
	    {FooterPageID::tutorialThirdQuest, page<TutorialQuestLayer>},
	    {FooterPageID::tutorialFirstHelpers, page<TutorialQuestSukettoSelectLayer>},
	    {FooterPageID::tutorialSecondHelpers, page<TutorialQuestSukettoSelectLayer>},
	    {FooterPageID::tutorialFirstFormation, page<Tutorial404BusyouFormationLayer>},
	    {FooterPageID::tutorialSecondFormation, page<Tutorial502BusyouFormationLayer>},
	    {FooterPageID::tutorialStrengthen,
	     fusionPage<BusyouGouseiLayer::MODE::kyouka, false, TutorialBusyouGouseiLayer>},
	    {FooterPageID::tutorialEvolve, fusionPage<BusyouGouseiLayer::MODE::sinka, false, TutorialBusyouGouseiLayer>},
	    {FooterPageID::tutorialGuildList, page<TutorialGuildListLayer>},
	    {FooterPageID::tutorialGuildTop, page<TutorialGuildTopLayer>},
	    {FooterPageID::tutorialFounding, page<TutorialGuildTopLayer>},
	    {FooterPageID::tutorialOwnGuild, page<TutorialGuildTopLayer>},
	    {FooterPageID::tutorialWelcomeHome, page<TutorialMyPageLayer>},
	    {FooterPageID::tutorialPresentHome, page<TutorialMyPageLayer>},
	};
	return pages;
}

// Makes a new page at each call; nothing is kept for reuse. The caller has to reckon with null for
// a number that isn't in the table. It should also ask only when the page will really be shown,
// since some makers use up flags or change the hub's header and footer.
Ref<FooterSceneMainLayerBase> PageFactory::create(int pageID, WithFooterScene& hub)
{
	// Searched with find and not with the index operator, which isn't available on a const map and
	// would add an empty maker for an unknown number.
	const auto found = getPages().find(pageID);
	if (found == getPages().end()) {
		// An unknown number is logged and answered with null, so a wrong link to a page doesn't
		// end the program here.
		LOG_WARNING("page notfound %d", pageID);
		return nullptr;
	}
	// Every maker receives the hub so that all fit one function type, though only questPage and
	// castlePage use it.
	return found->second(hub);
}

// Lists the numbers that create knows, taken from the same table, so a page added there appears
// here by itself. No maker is called, and so no flag is used up.
std::vector<int> PageFactory::getPageIDs()
{
	std::vector<int> ids;
	// std::map goes through its keys in ascending order, so the numbers come out sorted and
	// without duplicates, not in the order of the table's text.
	for (const auto& [id, make] : getPages())
		ids.push_back(id);
	return ids;
}
