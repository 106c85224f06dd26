// A player who is simulated on this device, for developers: kept in ZKNetConnection::workingRoot and saved in a file of
// his own. He has cards, a deck, helpers and command skills, and can start battles without a server.
//
// The real game keeps two choices here, for whoever starts a battle: the quest and the helper.
//
// All values of the simulated player are texts.
#pragma once

#include "Classes/Debug/Data/FixData.h"

class DataPoolTest : public Object {
public:
	/// Never destroyed.
	static DataPoolTest& sharedInstance();

	/// The chosen quest, and the player id of the chosen helper; 0 and none until somebody chooses.
	int selectQuestID = 0;
	std::optional<std::string> selectSukettoID;

	// --- the saved player --------------------------------------------------------------------------------------------

	static std::string getSaveDataPath();
	static bool isExistSaveData();
	/// Builds a fresh player.
	void initAlphaSaveData();
	void writeAlphaSaveData();
	/// Loads the file and makes it the working root. Without a good file the working root stays.
	void readAlphaSaveData();
	/// Saves the working root as it is now.
	void writeAlphaSaveDataByDPROOT();
	/// A fresh player, saved and loaded.
	void resetAlphaSaveData();
	/// As last built, loaded or saved; null after a failed load.
	Dictionary* getAlphaSaveData() const { return alphaSaveData_.get(); }

	// --- battles -----------------------------------------------------------------------------------------------------

	/// Makes the list of helpers.
	void getSukettoListTest();
	/// The helper with this player id, or null.
	static Dictionary* searchHelpers(std::string_view playerId);
	/// Put all that a battle starts with into "battle" of the working root.
	void setQuestBattleStartDataTest(int quest, const std::string& helper);
	void setCastleBattleStartDataTest(int boss, const std::string& helper);
	/// Does nothing.
	void setKassenBattleStartDataTest(int, const std::string&) {}

	// --- quests ------------------------------------------------------------------------------------------------------

	/// The lists of the quest page, around the player's last quest; and its stages alone, of another scenario.
	void getQuestListTest();
	void updateQuestListTest(int scenario);
	static Ref<Dictionary> getScenarioMapDataALL();

	// --- command skills ----------------------------------------------------------------------------------------------

	static Ref<Dictionary> getHelmSkillFixDataOne(int id);
	/// Ordered by "ID".
	static Ref<Array> getHelmSkillFixDataALL();
	/// The state of a fresh player: "helm_point", and "clearIDList" with the skills he has.
	static Ref<Dictionary> getinitHelmSKillData();
	void addOpenHelmSKillDataID(int id);
	void setHelmSKillPoint(int points);
	void addHelmSKillPoint(int points);

	// --- the castle's boss -------------------------------------------------------------------------------------------

	static Ref<Dictionary> getInitCastleBattleData();
	void setCastleBattleData(int hp);
	void addCastleBattleData(int hp);

	// --- single entries ----------------------------------------------------------------------------------------------

	static Ref<Dictionary> getCardFixBattleData(int id);
	static Ref<Dictionary> getCastleBossFixBattleData(int id);

	// --- without a use -----------------------------------------------------------------------------------------------

	void setup() {}
	void reset() {}
	void mergeData(Dictionary*, std::string_view) {}
	Dictionary* data() const { return nullptr; }
	Dictionary* fixedData() const { return nullptr; }
	Dictionary* all() const { return nullptr; }
	bool isTutorial() const { return false; }
	int getOffsetTime() const { return 0; }
	std::string overrideLocation(std::string location) const { return location; }

private:
	DataPoolTest() = default;
	void startBattle(Dictionary* place, const char* type, const std::string& helper);

	Ref<Dictionary> alphaSaveData_ = Dictionary::create();
};
