/*
 * Builds a simulated player from the master tables and keeps him in the connection's working root,
 * a tree of dictionaries that is changed in place. A change is followed by
 * `writeAlphaSaveDataByDPROOT`, which copies the root into `alphaSaveData_` and writes that to a
 * file; `readAlphaSaveData` goes the other way and replaces the root. The order matters: a player
 * must be in the root before a battle starts, since `startBattle` takes deck and cards from it,
 * and the helper list must be there for a helper to be found.
 */
#include "Classes/Debug/Data/DataPoolTest.h"

#include "engine/storage/Files.h"
#include "engine/storage/PropertyList.h"
#include "model/DataController.h"
#include "net/ZKNetConnection.h"
#include "util/AppUtil.h"
#include "util/FilePath.h"
#include "util/comController.h"

static constexpr int deckSlotCount = 5;

static Dictionary* getRoot()
{
	return ZKNetConnection::getInstance().workingRoot;
}

/// A dictionary inside another one, made when it is missing.
static Ref<Dictionary> getPart(Dictionary* whole, std::string_view key)
{
	// A missing part is hung into the whole before it is returned, so what the caller sets lands
	// in the tree.
	Ref<Dictionary> part = whole->get<Dictionary>(key);
	if (!part) {
		part = Dictionary::create();
		whole->set(key, part);
	}
	return part;
}

using Values = std::initializer_list<std::pair<const char*, const char*>>;

static void setTexts(Dictionary* to, Values values)
{
	for (const auto& [key, value] : values)
		to->set(key, value);
}

static Ref<Dictionary> makeTexts(Values values)
{
	Ref<Dictionary> made = Dictionary::create();
	setTexts(made, values);
	return made;
}

static void copyValues(const Dictionary* from, Dictionary* to, std::initializer_list<const char*> keys)
{
	for (const char* const key : keys)
		if (Object* const value = from->get(key))
			to->set(key, value);
}

DataPoolTest& DataPoolTest::sharedInstance()
{
	static const Ref<DataPoolTest> instance(new DataPoolTest);
	return *instance;
}

// --- the saved player ------------------------------------------------------------------------------------------------

std::string DataPoolTest::getSaveDataPath()
{
	const std::string folder = FilePath::getExternalStorageDirectory();
	LOG_INFO("DataPoolTest::getSaveDataPath() writablepath=(%s)", folder.c_str());
	return folder + "/alphasavedata";
}

bool DataPoolTest::isExistSaveData()
{
	const std::string path = getSaveDataPath();
	// A file that can't be read or has no "pc" counts as no save.
	const Ref<Dictionary> saved = files::exists(path) ? propertyList::read(path) : nullptr;
	return saved && saved->get<Dictionary>("pc");
}

/// All cards of the table, three of each, by the numbers under which the player owns them.
static Ref<Dictionary> makeOwnedCards()
{
	static constexpr int ofEach = 3;
	Ref<Dictionary> owned = Dictionary::create();
	const Ref<Array> cards = getCardFixDataAll();
	for (const Ref<Object>& element : *cards) {
		const Ref<Dictionary> card = as<Dictionary>(element);
		// Pairs of the key a player's card uses and the master key it is read from. "ID" stays in
		// the card too, and `startBattle` reads it there.
		static constexpr std::pair<const char*, const char*> names[] = {{"id", "ID"},
		                                                                {"atk", "attack_power_base_value"},
		                                                                {"def", "defense_power_base_value"},
		                                                                {"hp", "hp_base_value"},
		                                                                {"name", "name_close"}};
		for (const auto& [key, master] : names)
			card->set(key, textOf(card->get(master)));
		setTexts(card, {{"lvl", "1"}, {"exp", "0"}});
		// Numbers run on over all cards: the first card gets 1 to 3, the second 4 to 6. One is
		// added to the size, so they start at 1.
		for (int i = 0; i < ofEach; ++i)
			owned->set(std::to_string(owned->size() + 1), card);
	}
	return owned;
}

static Ref<Dictionary> makeDecks()
{
	const Ref<Array> decks = Array::create();
	for (const char* const name : {"バトル", "デッキ00"}) {
		const Ref<Dictionary> deck = makeTexts({{"deck_name", name}});
		// Slot 0 holds the owned card number 1 at position 0; slots 1 to 5 are empty, marked by -1
		// in both fields. `startBattle` reads slots 0 to 4.
		deck->set("0", makeTexts({{"card_id", "1"}, {"pos", "0"}, {"suketto", "0"}}));
		for (int slot = 1; slot <= deckSlotCount; ++slot)
			deck->set(std::to_string(slot), makeTexts({{"card_id", "-1"}, {"pos", "-1"}, {"suketto", "0"}}));
		decks->append(deck);
	}
	// An index from 0 into the decks, so 1 means the second.
	Ref<Dictionary> formation = makeTexts({{"use", "1"}});
	formation->set("decks", decks);
	return formation;
}

void DataPoolTest::initAlphaSaveData()
{
	LOG_INFO("DataPoolTest::initAlphaSaveData()");
	const Ref<Dictionary> beginning = getDummyInitData(1), cards = makeOwnedCards();
	const std::string actionPoints = textOf(beginning->get("nowAP")), cardCount = std::to_string(cards->size());

	const Ref<Dictionary> player = makeTexts({{"ap_max", "150"},
	                                          {"bp", "100"},
	                                          {"bp_max", "100"},
	                                          {"name", "α版テストユーザー"},
	                                          {"coin", "234"},
	                                          {"exp", "10000"},
	                                          {"level", "60"},
	                                          {"real_money_point", "567"},
	                                          {"last_quest_id", "0"},
	                                          {"card_num_max", "300"}});
	player->set("ap", actionPoints);
	player->set("helm_point", actionPoints);
	player->set("cards", cards);
	player->set("card_all_num", cardCount);
	player->set("card_num", cardCount);
	player->set("formation", makeDecks());

	static constexpr int firstScenario = 101;
	const Ref<Dictionary> battle =
	    makeTexts({{"map_id", "1"}, {"banner_gra_id", "1"}, {"battle_result_id", "1"}, {"battle_type", "1"}});
	battle->set("scenario", getScenarioFixBattleData(firstScenario));

	// Only `alphaSaveData_` is filled here; the root changes when the data is read back. There is
	// no helper or quest list in it, these come from `getSukettoListTest` and `getQuestListTest`.
	alphaSaveData_ = Dictionary::create();
	alphaSaveData_->set("pc", player);
	alphaSaveData_->set("battle", battle);
	alphaSaveData_->set("helmskill", getinitHelmSKillData());
	alphaSaveData_->set("raidbattle", getInitCastleBattleData());
}

void DataPoolTest::writeAlphaSaveData()
{
	LOG_INFO("DataPoolTest::writeAlphaSaveData()");
	// Without data nothing is written, and a failed write leaves only a warning; the caller isn't
	// told.
	if (alphaSaveData_ && !propertyList::write(*alphaSaveData_, getSaveDataPath()))
		LOG_WARNING("the simulated player can't be saved");
}

void DataPoolTest::readAlphaSaveData()
{
	LOG_INFO("DataPoolTest::readAlphaSaveData()");
	// When the file can't be read this becomes null, and the root is left untouched.
	alphaSaveData_ = propertyList::read(getSaveDataPath());
	if (!alphaSaveData_)
		return;
	// Emptied first, so that parts missing from the save don't survive from the former player.
	getRoot()->clear();
	// The root gets its own copy; otherwise later changes to it would also alter `alphaSaveData_`.
	const Ref<Dictionary> saved = AppUtil::deepCopy(alphaSaveData_.get());
	for (const auto entry : *saved)
		getRoot()->set(entry.id, entry.value);
}

void DataPoolTest::writeAlphaSaveDataByDPROOT()
{
	LOG_INFO("DataPoolTest::writeAlphaSaveDataByDPROOT()");
	// A snapshot of the whole root, so every part is saved and not only the one just changed.
	alphaSaveData_ = AppUtil::deepCopy(getRoot());
	writeAlphaSaveData();
}

void DataPoolTest::resetAlphaSaveData()
{
	LOG_INFO("DataPoolTest::resetAlphaSaveData()");
	// The three calls depend on their order: build in memory, write the file, then load the file
	// into the root.
	initAlphaSaveData();
	writeAlphaSaveData();
	readAlphaSaveData();
}

// --- battles ---------------------------------------------------------------------------------------------------------

void DataPoolTest::getSukettoListTest()
{
	const Ref<Array> profiles = Array::create();
	for (int id = 1, count = getDummyHelpersDataCount(); id <= count; ++id)
		profiles->append(getDummyHelpersData(id));
	const Ref<Dictionary> helper = getPart(getRoot(), "helper");
	helper->set("create_date", "0");
	helper->set("helperProfile", profiles);
	writeAlphaSaveDataByDPROOT();
}

Dictionary* DataPoolTest::searchHelpers(std::string_view playerId)
{
	// Answers the entry in the root itself, not a copy, and null when the list or the id is
	// missing. Ids are compared as texts; of two equal ones the first counts.
	const Array* const profiles = comController::getDictParamArray(getRoot(), "helper", "helperProfile");
	for (int i = 0; profiles && i < profiles->size(); ++i)
		if (auto* const helper = profiles->get<Dictionary>(i);
		    helper && textOf(helper->get("player_user_id")) == playerId)
			return helper;
	return nullptr;
}

/// What the battle knows of one of the player's six units.
static Ref<Dictionary> makeUnit(int cardId, const std::string& helper)
{
	Ref<Dictionary> unit = makeTexts({{"id", "0"},
	                                  {"atk", "0"},
	                                  {"def", "0"},
	                                  {"hp", "0"},
	                                  {"lvl", "0"},
	                                  {"exp", "0"},
	                                  {"total_exp", "0"},
	                                  {"favorite", "0"},
	                                  {"skill_lvl", "0"},
	                                  {"skill_exp", "0"},
	                                  {"date", "0"}});
	// `cardId` is the ID in the card table, not the number under which the player owns it. The
	// card in turn names its unit by "unitdata_id".
	const Ref<Dictionary> card = DataPoolTest::getCardFixBattleData(cardId);
	unit->set("card_id", std::to_string(cardId));
	unit->set("helper_id", helper);
	unit->set("card", card);
	unit->set("unit", fixData::readUnitWithSkills(comController::getDictParamInt(card, "unitdata_id")));
	return unit;
}

// Turns the deck in use and a helper into the "battle" part of the root. `place` is a scenario or
// a castle boss and supplies map and wave; `type` goes in as text. Five deck slots come first,
// then the helper as sixth unit.
void DataPoolTest::startBattle(Dictionary* place, const char* type, const std::string& helperId)
{
	Dictionary* const root = getRoot();
	const Dictionary* const formation = comController::getDictParamDict(root, "pc", "formation");
	const Dictionary* const deck = comController::getArrayParamDict(
	    comController::getDictParamArray(formation, "decks"), comController::getDictParamInt(formation, "use"));

	const Ref<Array> units = Array::create(), positions = Array::create();
	// Units and positions are filled side by side, so index i means the same slot in both. With
	// the deck from `makeDecks` the positions become 0, -1, -1, -1, -1 and, for the helper, -1.
	for (int i = 0; i < deckSlotCount; ++i) {
		const Dictionary* const slot = comController::getDictParamDict(deck, std::to_string(i));
		const int position = slot ? comController::getDictParamInt(slot, "pos") : -1;
		positions->append(Text::create(std::to_string(position)));
		if (position == -1) {
			// An empty dictionary keeps the place, or later units would move up against their
			// positions.
			units->append(Dictionary::create());
			continue;
		}
		// The deck names an owned card by its number, and only the entry in "cards" knows the
		// table's ID. With three of each, number 5 is the second card of the table.
		const std::string owned = textOf(slot->get("card_id"));
		const Ref<Dictionary> unit = makeUnit(comController::getDictParamInt(root, "pc", "cards", owned, "ID"), "0");
		LOG_INFO("CHECKUNIT unitID%d spid=%d unitcount%d", comController::getDictParamInt(unit, "unit", "ID"),
		         comController::getDictParamInt(unit, "unit", "active_id"), i);
		units->append(unit);
	}
	const Dictionary* const helper = searchHelpers(helperId);
	// Added even if no helper was found, so there are always six units; only "helper_info" is then
	// left out.
	units->append(makeUnit(comController::getDictParamInt(helper, "card_id"), helperId));
	positions->append(Text::create("-1"));

	const Ref<Dictionary> battle =
	    makeTexts({{"banner_gra_id", "1"}, {"battle_result_id", "1"}, {"battle_type", type}});
	battle->set("map_id", textOf(place->get("map_id")));
	// Quests have had the key removed by their caller and so get 0 here; a castle boss may bring
	// its own rate.
	battle->set("map_change_rate", comController::getDictParamString(place, "map_change_rate").value_or("0"));
	battle->set("scenario", place);
	battle->set("my", units);
	battle->set("formation", positions);
	if (helper) {
		const Ref<Dictionary> info = Dictionary::create();
		info->set("name", textOf(helper->get("player_name")));
		info->set("level", textOf(helper->get("player_level")));
		info->set("social_status", textOf(helper->get("social_status")));
		battle->set("helper_info", info);
	}
	battle->set("wave", getWaveFixBattleData(comController::getDictParamInt(place, "wave_id")));
	root->set("battle", battle);
	writeAlphaSaveDataByDPROOT();
}

void DataPoolTest::setQuestBattleStartDataTest(int quest, const std::string& helper)
{
	static constexpr int guildWarMap = 100;
	LOG_INFO("setQuestBattleStartDataTest A");
	const Ref<Dictionary> scenario = getScenarioFixBattleData(quest);
	scenario->remove("map_change_rate"); // only castles change their map
	// Battle type 2 for the guild war's map 100, else 1; the castle passes 3. These differ from
	// `BattleModeCode`, where castle is 4.
	startBattle(scenario, comController::getDictParamInt(scenario, "map_id") == guildWarMap ? "2" : "1", helper);
}

void DataPoolTest::setCastleBattleStartDataTest(int boss, const std::string& helper)
{
	LOG_INFO("setCastleBattleStartDataTest A");
	startBattle(getCastleBossFixBattleData(boss), "3", helper);
}

// --- quests ----------------------------------------------------------------------------------------------------------

static Ref<Dictionary> makeQuestList(int scenario)
{
	Ref<Dictionary> quests = Dictionary::create();
	const Ref<Array> stages = DataController::getSameScenarioStageList(scenario);
	for (const Ref<Object>& element : *stages) {
		const auto* const stage = as<Dictionary>(element);
		const int id = comController::getDictParamInt(stage, "ID");
		LOG_INFO("これらを表示したいステージ%d", id);
		const Ref<Dictionary> quest =
		    makeTexts({{"play_cnt", "0"}, {"win_cnt", "0"}, {"enemy_num", "666"}, {"scenario_cost_bonus", "0"}});
		copyValues(stage, quest, {"ID", "request_ap", "stage_name", "scenario_id", "scenario_map_data_id"});
		quests->set(std::to_string(id), quest);
	}
	return quests;
}

void DataPoolTest::getQuestListTest()
{
	const Ref<Dictionary> chapters = Dictionary::create(), scenarios = Dictionary::create();
	for (const char* const id : {"1", "2", "0"})
		chapters->set(id, makeTexts({{"chapter_id", id},
		                             {"chapter_gra_id", "1"},
		                             {"gerira_flag", "0"},
		                             {"new_fg", "1"},
		                             {"open_fg", "1"}}));

	const int last = DataController::getLastQuest();
	// The same number serves as a scenario here and for the quest list at the end: the section's
	// scenarios are all listed, but stages only for this one.
	const Ref<Array> section = DataController::getSameSectionScenarioList(last);
	for (const Ref<Object>& element : *section) {
		const auto* const master = as<Dictionary>(element);
		LOG_INFO("これらを表示したいシナリオ%d", comController::getDictParamInt(master, "ID"));
		const Ref<Dictionary> scenario = makeTexts({{"camp_id", "0"},
		                                            {"camp_type", "0"},
		                                            {"camp_time_left", "0"},
		                                            {"clear_fg", "0"},
		                                            {"scenario_cost_bonus", "0"},
		                                            {"new_fg", "1"}});
		copyValues(master, scenario,
		           {"scenario_type", "chapter_id", "section_id", "section_name", "scenario_map_data_id"});
		scenario->set("scenario_id", textOf(master->get("ID")));
		// Keyed by a running number from 1, not by the scenario's id, which stands in
		// "scenario_id".
		scenarios->set(std::to_string(scenarios->size() + 1), scenario);
	}

	const Ref<Dictionary> player = getPart(getRoot(), "pc");
	setTexts(player,
	         {{"chapter_id", "1"}, {"raid_open_count", "0"}, {"raid_combo_count", "0"}, {"event_quest_id", "0"}});
	player->set("chapter_list", chapters);
	player->set("scenario_list", scenarios);
	// Comes last because it also saves the root, chapters and scenarios included.
	updateQuestListTest(last);
}

void DataPoolTest::updateQuestListTest(int scenario)
{
	getPart(getRoot(), "pc")->set("quest_list", makeQuestList(scenario));
	writeAlphaSaveDataByDPROOT();
}

Ref<Dictionary> DataPoolTest::getScenarioMapDataALL()
{
	Ref<Dictionary> maps = fixData::readTable("ScenarioMapData.json");
	if (maps->isEmpty())
		LOG_WARNING("getScenarioMapDataALL() ERROR!!! data_all is NULL");
	return maps;
}

// --- command skills --------------------------------------------------------------------------------------------------

Ref<Dictionary> DataPoolTest::getHelmSkillFixDataOne(int id)
{
	return fixData::readEntry("HelmSkillData.json", id, "getHelmSkillFixDataOne");
}

Ref<Array> DataPoolTest::getHelmSkillFixDataALL()
{
	return DataController::IDSortArray(fixData::readTable("HelmSkillData.json")->getValues());
}

Ref<Dictionary> DataPoolTest::getinitHelmSKillData()
{
	Ref<Dictionary> skills = Dictionary::create();
	skills->set("helm_point", textOf(getDummyInitData(1)->get("helm_point")));
	skills->set("clearIDList", Array::create());
	return skills;
}

void DataPoolTest::addOpenHelmSKillDataID(int id)
{
	const Ref<Dictionary> skills = getPart(getRoot(), "helmskill");
	Ref<Array> open = skills->get<Array>("clearIDList");
	if (!open) {
		open = Array::create();
		skills->set("clearIDList", open);
	}
	const std::string text = std::to_string(id);
	int found = -1;
	// Texts are compared, as the ids are stored as texts. An id already in the list ends the
	// method without a second entry and without saving.
	for (int i = 0; i < open->size() && found < 0; ++i)
		if (textOf(open->get(i)) == text)
			found = i;
	LOG_INFO("DataPoolTest::addOpenHelmSKillDataID ADD=%d dpindex=%d", id, found);
	if (found >= 0)
		return;
	open->append(Text::create(text));
	writeAlphaSaveDataByDPROOT();
}

void DataPoolTest::setHelmSKillPoint(int points)
{
	LOG_INFO("setHelmSKillPoint point=%d", points);
	getPart(getRoot(), "helmskill")->set("helm_point", std::to_string(points));
	writeAlphaSaveDataByDPROOT();
}

void DataPoolTest::addHelmSKillPoint(int points)
{
	// Adds to what the root holds; a negative number takes points away, and the sum isn't limited.
	setHelmSKillPoint(comController::getDictParamInt(getRoot(), "helmskill", "helm_point") + points);
}

// --- the castle's boss -----------------------------------------------------------------------------------------------

Ref<Dictionary> DataPoolTest::getCastleBossFixBattleData(int id)
{
	LOG_INFO("getCastleBossFixBattleData start %d", id);
	// Id 0 means no boss and gives an empty dictionary without asking the table.
	return id == 0 ? Dictionary::create() : fixData::readEntry("CastleBossData.json", id, "getCastleBossFixBattleData");
}

Ref<Dictionary> DataPoolTest::getInitCastleBattleData()
{
	const Ref<Dictionary> master = getCastleBossFixBattleData(1);
	const Ref<Dictionary> boss = makeTexts({{"remaintime", "1800"}});
	// Only these fields of boss 1 are taken over; "hp" is the running value that
	// `setCastleBattleData` later overwrites in the root.
	copyValues(master, boss, {"gra_id", "hp", "level", "name", "attribute"});
	Ref<Dictionary> battle = makeTexts({{"raidbattle_id", "00000"}});
	battle->set("raidboss_id", textOf(master->get("ID")));
	battle->set("raidboss_data", boss);
	return battle;
}

void DataPoolTest::setCastleBattleData(int hp)
{
	// Makes both levels if they are missing, so the hit points can be set before there is any
	// castle data.
	getPart(getPart(getRoot(), "raidbattle"), "raidboss_data")->set("hp", std::to_string(hp));
	writeAlphaSaveDataByDPROOT();
}

void DataPoolTest::addCastleBattleData(int hp)
{
	// Damage is passed as a negative number: 500 and -120 leave 380.
	setCastleBattleData(comController::getDictParamInt(getRoot(), "raidbattle", "raidboss_data", "hp") + hp);
}

Ref<Dictionary> DataPoolTest::getCardFixBattleData(int id)
{
	return id == 0 ? Dictionary::create() : fixData::readEntry("CardData.json", id, "getCardFixBattleData");
}
