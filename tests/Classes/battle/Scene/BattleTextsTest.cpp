/*
 * Checks the texts made from a battle: JSON strings for the skill log and the state of the cards,
 * and the ticker's lines for a given situation. Strings are compared whole, so order, quotes and
 * spacing matter.
 */
#include "Classes/battle/Scene/BattleReport.h"
#include "Classes/battle/Shows/BattleTicker.h"
#include "net/QVJsonParser.h"

#include <gtest/gtest.h>

TEST(BattleReport, SkillLog)
{
	const Ref<Array> log = Array::create();
	// Without entries the text is empty, not a pair of brackets.
	EXPECT_EQ(battleReport::writeSkillLog(*log), "");
	log->append(QVJsonParser::parse(R"({"card_index": 7, "active_id": 105})"));
	log->append(QVJsonParser::parse(R"({"card_index": 12, "passive_id": 31})"));
	EXPECT_EQ(battleReport::writeSkillLog(*log),
	          R"([{"card_index": "7","active_id": "105"},{"card_index": "12","passive_id": "31"}])");
}

TEST(BattleReport, Inherit)
{
	const battleReport::CardState cards[] = {{1203, 850, 1200}, {1207, 0, 900}};
	EXPECT_EQ(
	    battleReport::writeInherit(cards, 4500),
	    R"({"1203": {"hp_remain": 850,"hp": 1200},"1207": {"hp_remain": 0,"hp": 900},"active_id_base_value": 4500})");
	EXPECT_EQ(battleReport::writeInherit({}, 0), R"({"active_id_base_value": 0})") << "a helper alone";
}

TEST(BattleTicker, TellsTheSituation)
{
	const Ref<Dictionary> war = QVJsonParser::parse(R"({"enemy_name": "%s", "attack_type": 1})");
	const Ref<Dictionary> siege =
	    QVJsonParser::parse(R"({"number_of_participants": 4, "combo_count": 2, "combo_attack_rate": 10})");
	// The "%s" in the enemy's name must come out as it stands. A streak or combo of 1 gives no
	// line, and the 59 odd seconds after two hours are dropped. The castle takes its combo from
	// the dictionary, not from the 9s.
	const std::pair<BattleTicker::Situation, std::vector<std::string>> cases[] = {
	    {{BattleType::guildWar, war, 2, 3, 65 * 60},
	     {"%s部隊と戦闘中！", "現在2連勝中！", "3連ギルドコンボ発生中", "終戦まで1時間5分", "全力攻撃中"}},
	    {{BattleType::guildWar, nullptr, 1, 1, 2 * 3600 + 59}, {"終戦まで2時間"}},
	    {{BattleType::endlessGuildWar, nullptr, 1, 1, 4 * 60}, {"終戦まで4分", "残り時間わずか"}},
	    {{BattleType::castle, siege, 9, 9, 30}, {"4人参加中！", "2コンボ発生中！攻撃力10％上昇！", "残り時間わずか"}},
	    {{BattleType::quest, siege, 9, 9, 30}, {}}};
	for (const auto& [situation, texts] : cases)
		EXPECT_EQ(BattleTicker::composeTexts(situation), texts);
}
