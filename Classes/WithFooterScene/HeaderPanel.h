// The panels of the hub's header, by their names in its layout.
//
//     showHeader(HeaderPanel::gacha, FooterPageID::home);
#pragma once

namespace HeaderPanel {

// The player
inline constexpr char home[] = "img_2_1";
// Each value has to match a name in the layout letter for letter. The compiler can't check that,
// so a renamed panel must be changed here as well.
inline constexpr char messages[] = "img_2_3";
inline constexpr char menu[] = "img_11_1_1";
inline constexpr char options[] = "img_11_12_1";
inline constexpr char transfer[] = "img_11_9_1";
inline constexpr char loginBonus[] = "img_11_7_1";
inline constexpr char presentBox[] = "img_11_2_1";
inline constexpr char presentLog[] = "img_11_2_6";
inline constexpr char items[] = "img_11_17_1";
inline constexpr char missions[] = "img_11_18_1";
inline constexpr char missionDetail[] = "img_11_18_2";
inline constexpr char friends[] = "img_11_5_1";
inline constexpr char friendsFound[] = "img_11_5_6_1";
inline constexpr char invitation[] = "img_11_5_11";
// Has no page number like its neighbours, so it can't be derived from their pattern.
inline constexpr char commandSkills[] = "img_header6";

// Quests
inline constexpr char quests[] = "img_3_1_1";
inline constexpr char questHelpers[] = "img_3_3_1";
// Ends in evq in place of a number, as eventRanking does.
inline constexpr char eventRankingRewards[] = "img_3_evq";

// Card draws
inline constexpr char gacha[] = "img_4";
// From here to the end of the group each name begins with the whole of gacha's, img_4, so a search
// by prefix would not tell them apart.
inline constexpr char cardPack[] = "img_4_2_1";
inline constexpr char gachaCardList[] = "img_4_3_2";
inline constexpr char gachaResult[] = "img_4_5_1";
inline constexpr char luckyBag[] = "img_4_8_1";
inline constexpr char boxGacha[] = "img_4_8_2";
inline constexpr char boxGachaResult[] = "img_4_8_6";
inline constexpr char miracleGacha[] = "img_4_9";

// Warlords
inline constexpr char warlords[] = "img_6_1_1";
inline constexpr char formation[] = "img_6_2_1";
inline constexpr char warlordSale[] = "img_6_3_1";
inline constexpr char warlordList[] = "img_6_4_1";
inline constexpr char fusion[] = "img_6_5_1";
// Numbered among the 11 pages, like the menu, although it is grouped with the warlords.
inline constexpr char pictureBook[] = "img_11_3_1";
inline constexpr char warlordPresent[] = "img_12_3_1_7";
inline constexpr char boonWarlords[] = "img_13_20";

// Guilds
inline constexpr char guild[] = "img_5_1_1";
inline constexpr char otherGuild[] = "img_5_2_1";
// The name of otherGuild with a suffix: the two differ only after img_5_2_1.
inline constexpr char tutorialGuild[] = "img_5_2_1_tutorial";
inline constexpr char guildMembers[] = "img_5_2_2";
// The suffix _tenka marks the variant of a panel whose plain name exists as well, here
// guildMembers. exchangeTenka and tenkaRanking are built in the same way.
inline constexpr char guildMembersTenka[] = "img_5_2_2_tenka";
inline constexpr char guildSettings[] = "img_5_3_1";
inline constexpr char guildApplicants[] = "img_5_4_1";
inline constexpr char guildScouting[] = "img_5_4_9";
// Carries a number next to that of messages, img_2_3, and not one of the guild pages.
inline constexpr char guildLog[] = "img_2_4";
inline constexpr char guildList[] = "img_11_13_1_5";
inline constexpr char guildSearch[] = "img_11_14_1";
// GuildWithSettingLayer shows this one, and its layout has the same number, 11_15_1.
inline constexpr char guildWishes[] = "img_11_15_1";

// Guild war and top league
inline constexpr char guildWar[] = "img_8_1_1";
inline constexpr char guildWarOpponent[] = "img_8_2_1";
inline constexpr char guildWarSchedule[] = "img_8_6_1";
inline constexpr char guildWarRules[] = "img_8_6_6";
inline constexpr char tenka[] = "img_9_1_1";
inline constexpr char tenkaOpponent[] = "img_9_2_1";
inline constexpr char tenkaSchedule[] = "img_9_6_1";
inline constexpr char conquestMap[] = "img_5_6_1_all";
// This shorter name is the beginning of both conquestMap and conquestRewards.
inline constexpr char conquestArea[] = "img_5_6_1";
inline constexpr char conquestRewards[] = "img_5_6_1_3";

// Castle siege
inline constexpr char castle[] = "img_10_1_1";
inline constexpr char castleMembers[] = "img_10_1_1_5";
inline constexpr char castleRules[] = "img_10_2_1";
inline constexpr char castleEnemy[] = "img_10_3_1";
inline constexpr char castleRewards[] = "img_10_4_1";

// Rankings
inline constexpr char rankings[] = "img_11_13_2_1";
inline constexpr char guildWarRanking[] = "img_11_13_2_2";
inline constexpr char tenkaRanking[] = "img_11_13_2_2_tenka";
// Begins with all of rankings' name, img_11_13_2_1, and so do the names ending in 11, 14, 15 and
// 17. Only a comparison of the whole name is unambiguous.
inline constexpr char castleRanking[] = "img_11_13_2_10";
inline constexpr char powerRanking[] = "img_11_13_2_11";
inline constexpr char experienceRanking[] = "img_11_13_2_14";
inline constexpr char pictureBookRanking[] = "img_11_13_2_15";
inline constexpr char endlessRanking[] = "img_11_13_2_17";
inline constexpr char eventRanking[] = "img_11_13_2_evq";

// Exchanges and votes
inline constexpr char exchange[] = "img_11_8_1";
inline constexpr char exchangeTenka[] = "img_11_8_1_tenka";
inline constexpr char miles[] = "img_11_16_1";
inline constexpr char mileExchange[] = "img_11_16_2";
// Begins with the name of miles, img_11_16_1, though it is number 10 and not a part of 1.
inline constexpr char mileLog[] = "img_11_16_10";
inline constexpr char vote[] = "img_13_12_1";
inline constexpr char voteList[] = "img_13_13_1";
inline constexpr char voteResult[] = "img_13_14_1";

} // namespace HeaderPanel
