// The rows of the quest page: a section, an endless section, a quest. Each keeps its own copy of the server's record,
// since the next chapter's reply may come while it is still on the screen.
//
// A row's widget has two faces, "btn_scenario_new" and "btn_scenario", of which one shows.
#pragma once

#include "engine/ui/Widget.h"
#include "model/QuestListData.h"
#include "model/ScenarioListData.h"

class QuestLayerPartsBase : public Object {
public:
	enum Kind { section, endless, quest, kindCount };
	using List = std::vector<Ref<QuestLayerPartsBase>>;

	/// The sections that the pool holds, and the quests of one of them; the newest first.
	static List makeScenarioList();
	static List makeQuestList(int sectionID);

	virtual Kind getKind() const = 0;
	/// Side stories have no numbers.
	virtual void update(Widget& row, bool isNumbered) const = 0;
	/// By the points that the server told last.
	virtual bool isEnable() const { return true; }

protected:
	/// Shows one face, with its title, its mark "new" and its balloon, and answers it.
	static Widget* showFace(Widget& row, bool isFresh, std::string_view title, bool hasNewMark,
	                        std::string_view balloon);
};

class QuestLayerPartsScenario : public QuestLayerPartsBase {
public:
	explicit QuestLayerPartsScenario(Dictionary* record) : data_(ScenarioListData::create(record)) {}

	const ScenarioListData& getData() const { return *data_; }
	Kind getKind() const override { return section; }
	void update(Widget& row, bool isNumbered) const override;

private:
	Ref<ScenarioListData> data_;
};

class QuestLayerPartsEndless : public QuestLayerPartsScenario {
public:
	explicit QuestLayerPartsEndless(Dictionary* record);

	/// Its period ran when the list was made.
	bool isOpen() const { return isOpen_; }
	Kind getKind() const override { return endless; }
	void update(Widget& row, bool isNumbered) const override;

private:
	bool isOpen_;
};

class QuestLayerPartsQuest : public QuestLayerPartsBase {
public:
	explicit QuestLayerPartsQuest(Dictionary* record) : data_(QuestListData::create(record)) {}

	const QuestListData& getData() const { return *data_; }
	Kind getKind() const override { return quest; }
	void update(Widget& row, bool isNumbered) const override;
	bool isEnable() const override;

private:
	std::string getBalloonText() const;

	Ref<QuestListData> data_;
};
