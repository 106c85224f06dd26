// The pages of the hub, by the ids that the client, the server's links and the news use. Which class stands behind an
// id says PageFactory.cpp.
#pragma once

namespace FooterPageID {
enum : int {
	home = 0,

	// Quests
	questTop = 10000,
	questHelpers = 10020,
	testHelpers = 10021,
	endlessRewards = 11400,
	missionTop = 111800,
	missionDetail = 111810,

	// Card draws
	gachaTop = 20000,
	gachaCardList = 20432,
	gachaDraw = 20510,
	gachaResult = 20520,
	bonusSheet = 20610,
	boxGachaChoice = 20700,
	boxGacha = 20710,
	boxGachaResult = 20720,
	boxGachaCustom = 20730,
	cardPackInfo = 40201,

	// Warlords. The fusions "withBase" begin with the card that scene control holds
	warlordTop = 30000,
	formation = 30010,
	warlordList = 30030,
	strengthen = 30040,
	strengthenWithBase = 30041,
	evolve = 30050,
	evolveWithBase = 30051,
	inherit = 30060,
	inheritWithBase = 30061,
	warlordSale = 30070,
	pictureBook = 30080,
	warlordPresent = 120317,
	boonWarlords = 132000,

	// Castle siege
	castleTop = 60000,
	castleEnemy = 60100,
	castleDetail = 60200,
	castleHistory = 60300,
	castleRewards = 60400,
	castleRules = 60500,
	castleMembers = 60600,

	// Guild
	guildTop = 70000,
	otherGuildTop = 70010,
	guildMembers = 70020,
	guildSettings = 70030,
	guildUnused = 70040, // admitted by the hub, but without a page
	guildWarRecord = 70050,
	guildList = 70060,
	guildSearch = 70070,
	recommendedPlayers = 70080,
	guildDetailSearch = 70090,
	guildScoutSearch = 70100,
	guildScouted = 70101,
	guildScoutRecommended = 70102,
	guildLog = 24000,
	guildInvitations = 111315,
	guildWishes = 111502,

	// Guild war and the conquest map
	leagueStart = 80000,
	guildWarTop = 80110,
	guildWarOpponent = 80210,
	guildWarLog = 80610,
	guildWarRewards = 80620,
	guildWarSchedule = 80650,
	otherGuildWarSchedule = 80651,
	guildWarRules = 80660,
	conquestMap = 111500,
	otherConquestMap = 111501,
	conquestRewards = 111600,

	// Comrades
	friendList = 110510,
	friendRecommended = 110511,
	friendsByName = 110512,
	friendByCode = 110513,
	friendSearch = 110560,
	inviteCode = 110590,
	inviteInfo = 115110,

	// Rankings and the vote
	rankingTop = 111321,
	guildWarRanking = 111322,
	castleRanking = 111323,
	experienceRanking = 111324,
	pictureBookRanking = 111325,
	endlessRanking = 111326,
	tenkaRanking = 111327,
	powerRanking = 111328,
	eventRanking = 111329,
	eventRankingRewards = 111330,
	voteTop = 131201,
	voteList = 131301,
	voteFinalResult = 131401,
	voteMiddleResult = 13140102,

	// Presents and exchanges
	presentBox = 110210,
	presentLog = 110260,
	loginBonus = 110710,
	totalLoginBonus = 110720,
	medalExchange = 110810,
	featExchange = 110820,
	mileTop = 111601,
	mileExchange = 111602,
	mileLog = 11160102,
	items = 111700,

	// The menu and what lies behind it
	menu = 110100,
	inbox = 23000,
	options = 111200,
	transferTop = 110910,
	transferPassword = 110920,
	transferCode = 110940,
	specialPage = 111400,

	// For developers
	testMenu = 50000,
	testPlayerInfo = 50100,
	testSkillTree = 50110,
	testWebPage = 110410,
	testWebPage2 = 111110,

	// The tutorial's forms of pages; the first digits are its chapter
	tutorialFirstGacha = 1030200,
	tutorialFirstDraw = 1030210,
	tutorialFirstResult = 1030220,
	tutorialFirstQuest = 1040200,
	tutorialSecondGacha = 1040300,
	tutorialSecondDraw = 1040310,
	tutorialSecondResult = 1040320,
	tutorialFirstFormation = 1040400,
	tutorialExtraQuest = 1040500,
	tutorialSecondQuest = 1040700,
	tutorialFirstHelpers = 1040710,
	tutorialThirdGacha = 1050100,
	tutorialThirdDraw = 1050110,
	tutorialThirdResult = 1050120,
	tutorialSecondFormation = 1050200,
	tutorialStrengthen = 1050300,
	tutorialEvolve = 1050500,
	tutorialThirdQuest = 1050700,
	tutorialSecondHelpers = 1050710,
	tutorialWelcomeHome = 1060100,
	tutorialGuildList = 1060220,
	tutorialGuildTop = 1060240,
	tutorialFounding = 1060241,
	tutorialOwnGuild = 1060270,
	tutorialPresentHome = 1060320,
};
} // namespace FooterPageID
