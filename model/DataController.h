// The tables that the client reads beside the data pool: dialog messages, talks, scenarios, princess cards, and the
// battle's files. Nothing fails: what is missing comes as an empty container, 0 or (0, 0).
//
// Most tables are read anew at every call.
#pragma once

#include "util/Game.h"

class DataController : public Object {
public:
	static DataController& sharedController();

	// --- dialogs and talks -------------------------------------------------------------------------------------------

	/// The record with "dialog_type", "title" and "message"; an empty one when there is none.
	static Ref<Dictionary> getDialogMessageFromID(int id);
	/// The steps of a talk in order: of the story, and of the tutorial.
	static Ref<Array> getAdventureDataArrayFromID(int talk);
	static Ref<Array> getTutorialAdventureDataArrayFromID(int talk);
	/// The records ordered by "ID"; equal ones keep their order.
	static Ref<Array> IDSortArray(const Array* records);

	// --- scenarios ---------------------------------------------------------------------------------------------------

	/// All records with the type, chapter and section of this scenario.
	static Ref<Array> getSameScenarioStageList(int scenario);
	/// The same, each "scenario_id" once.
	static Ref<Array> getSameSectionScenarioList(int scenario);
	/// The last quest of the simulated player; 101 at the start.
	static int getLastQuest();

	// --- princess cards ----------------------------------------------------------------------------------------------

	static int getHimeCardID(int card);
	static Point getHimeCardPos(int card);

	// --- JSON tables, one level at a time ----------------------------------------------------------------------------

	/// A file whose members stay JSON text until they are needed: full path, or the name of a packed file.
	static Ref<Dictionary> jsonDataLoad(std::string_view path);
	/// The members of a JSON object as JSON texts, texts with their quotes; ordered by name.
	static Ref<Dictionary> convartPICOJSONSTR2CCDICTIONARY(std::string_view json);
	/// The elements of a JSON array as texts, here without quotes.
	static Ref<Array> convartPICOJSONSTR2CCARRAY(std::string_view json);

	// --- battle tables, packed with the program; read once -----------------------------------------------------------

	enum DataTypes { unit = 1, map = 2, graphicdata_battleunit = 3, unitEffect = 4 };

	/// All entries as JSON texts.
	Ref<Array> getData(DataTypes type);
	Ref<Dictionary> getElementFromID(DataTypes type, int id);
	Ref<Dictionary> getUnitFromID(int id);
	Ref<Dictionary> getMapFromID(int id);
	Ref<Dictionary> getGraphicBattleUnitFromID(int id);
	Ref<Dictionary> getUnitEffectFromID(int id);
	static Ref<Dictionary> getMapObjectData(int number);
	static Ref<Dictionary> getEventGraphicFromID(int id);

	void setSkillInfo(Dictionary* info) { skillInfo_ = info; }
	Dictionary* getSkillInfo() const { return skillInfo_; }

private:
	DataController() = default;
	const Dictionary& getTable(DataTypes type);

	const Ref<Dictionary> tables_ = Dictionary::create(); // by type name
	Weak<Dictionary> skillInfo_;
};
