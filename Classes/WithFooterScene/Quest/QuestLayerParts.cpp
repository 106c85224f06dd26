/*
 * Turns the server's section and quest records in the data pool into row objects, and writes each
 * row's texts, pictures and flags into a widget. The list makers copy and sort the pool's records,
 * then wrap each copy in the class that fits it. A row's update picks one of the widget's two
 * faces through showFace and fills in only what its own kind adds. The lists must be made after
 * the pool has the chapter's reply; from then on the rows no longer depend on those records.
 */
#include "Classes/WithFooterScene/Quest/QuestLayerParts.h"

#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "model/EndlessListData.h"
#include "model/Records.h"
#include "net/QVDataPool.h"
#include "net/ZKNetConnection.h"
#include "util/AppUtil.h"
#include "util/FileResource.h"
#include "util/comController.h"

// --- the lists -------------------------------------------------------------------------------------------------------

/// Copies of a table's records, the highest key first.
static AppUtil::Records getRecords(const char* table, const char* key)
{
	AppUtil::Records records;
	// A table that the pool lacks gives an empty list, and so a page without rows.
	if (const Dictionary* const all = dataPool().getDictionary(table))
		for (const auto entry : *all)
			if (const auto* const record = as<Dictionary>(entry.value))
				records.push_back(AppUtil::deepCopy(record));
	AppUtil::sortList(records, 0, key);
	return records;
}

static bool hasMasterRecord(int quest)
{
	// The key carries the plain quest number: quest 1203 is looked up as "st.scenario_data.1203".
	return dataPool().getDictionary(format("st.scenario_data.%d", quest)) != nullptr;
}

/// Only for the log: the row shows all the same.
static void checkFirstQuest(int section)
{
	for (const Ref<Dictionary>& quest : Records::at("pc.quest_list"))
		if (comController::getDictParamInt(quest, "section_id") == section) {
			if (!hasMasterRecord(comController::getDictParamInt(quest, "ID")))
				LOG_WARNING("QuestLayer::makeScenarioList() sectionID:%d failure", section);
			// One quest stands for the whole section, so a section is logged at most once, and one
			// without quests not at all.
			return;
		}
}

QuestLayerPartsBase::List QuestLayerPartsBase::makeScenarioList()
{
	List parts;
	for (const Ref<Dictionary>& record : getRecords("pc.scenario_list", "section_id")) {
		checkFirstQuest(comController::getDictParamInt(record, "section_id"));
		// The kind is settled here once; later code asks for the row's class and not for this
		// flag.
		if (comController::getDictParamInt(record, "is_endless") != 0)
			parts.emplace_back(new QuestLayerPartsEndless(record));
		else
			parts.emplace_back(new QuestLayerPartsScenario(record));
	}
	return parts;
}

QuestLayerPartsBase::List QuestLayerPartsBase::makeQuestList(int sectionID)
{
	List parts;
	for (const Ref<Dictionary>& record : getRecords("pc.quest_list", "ID")) {
		// The records are sorted before they are filtered, so the quests that remain keep their
		// order.
		if (comController::getDictParamInt(record, "section_id") != sectionID)
			continue;
		const int id = comController::getDictParamInt(record, "ID");
		if (!hasMasterRecord(id))
			LOG_WARNING("QuestLayer::makeQuestList() section_id:%d quest_id:%d failure", sectionID, id);
		parts.emplace_back(new QuestLayerPartsQuest(record));
	}
	return parts;
}

// --- the rows --------------------------------------------------------------------------------------------------------

static void setBalloonText(Widget* face, std::string_view text)
{
	// The text is set before the label is measured, since the balloon's width follows it: a label
	// 100 wide gives 120, while one of 20 would give 40 and is raised to 50.
	static constexpr float leastWidth = 50, margin = 20;
	UIWidgetUtil::setVisible(face, "img_info", !text.empty());
	UIWidgetUtil::setLabel(face, "txt_bonus", text);
	Widget* const balloon = WidgetTree(face).find("img_info");
	if (const Widget* const label = WidgetTree(balloon).find("txt_bonus"))
		balloon->setSize(std::max(leastWidth, label->getSize().width + margin), balloon->getSize().height);
}

Widget* QuestLayerPartsBase::showFace(Widget& row, bool isFresh, std::string_view title, bool hasNewMark,
                                      std::string_view balloon)
{
	// Both faces are set each time, so a widget that showed the other face before comes out right.
	// The mark "new" needs the fresh face as well as the flag.
	UIWidgetUtil::setVisible(&row, "btn_scenario_new", isFresh);
	UIWidgetUtil::setVisible(&row, "btn_scenario", !isFresh);
	Widget* const face = row.getByName(isFresh ? "btn_scenario_new" : "btn_scenario");
	UIWidgetUtil::setLabel(face, "txt_title", title);
	UIWidgetUtil::setVisible(face, "img_bonus", false);
	UIWidgetUtil::setVisible(face, "img_icon", isFresh && hasNewMark);
	setBalloonText(face, balloon);
	return face;
}

void QuestLayerPartsScenario::update(Widget& row, bool isNumbered) const
{
	// A section counts as fresh until it is cleared. Number 12 is written as "0012章"; without
	// numbering the label is emptied, so that no text of the layout stays.
	Widget* const face = showFace(row, data_->getClearFg() == 0, data_->getSectionName(), data_->getNewFg() != 0,
	                              data_->getBalloonText());
	UIWidgetUtil::setLabel(face, "txt_num", isNumbered ? format("%04d章", data_->getDispID()) : "");
}

// The base class is built first, so getData() can be used here. The answer is kept: a period that
// ends while the list is shown changes nothing until the list is made again.
QuestLayerPartsEndless::QuestLayerPartsEndless(Dictionary* record)
    : QuestLayerPartsScenario(record), isOpen_(getData().isOpenEndlessQuest(ZKNetConnection::getCurrentTime()))
{}

void QuestLayerPartsEndless::update(Widget& row, bool) const
{
	const ScenarioListData& data = getData();
	const bool isNew = data.getNewFg() != 0;
	// Here the fresh face means that the quest is open, not that it is uncleared as with a plain
	// section.
	Widget* const face = showFace(row, isOpen_, data.getSectionName(), isNew, data.getBalloonText());
	UIWidgetUtil::setLabel(face, "txt_num", "");

	const Ref<EndlessListData> best = EndlessListData::create(data.getScenarioID());
	const int rank = best->getMaxRank(), defeats = best->getMaxDefeat();
	// The limits differ: a rank starts at 1, so 0 means none, but 0 defeats is a real result and
	// is shown as "0体". While the quest is new both show a dash, whatever the record holds.
	UIWidgetUtil::setLabel(face, "txt_rank", rank < 1 || isNew ? "- 位" : comController::addComma(rank) + "位");
	UIWidgetUtil::setLabel(face, "txt_defeat", defeats < 0 || isNew ? "- 体" : comController::addComma(defeats) + "体");
}

std::string QuestLayerPartsQuest::getBalloonText() const
{
	const std::string own = data_->getBalloonText();
	const Ref<ScenarioListData> above = ScenarioListData::createWithSectionID(data_->getSectionID());
	// The quest's own text wins. The section's text steps in only when the quest has none and the
	// section allows inheritance; otherwise the empty text hides the balloon.
	return own.empty() && above && above->getBalloonInheritance() != 0 ? above->getBalloonText() : own;
}

void QuestLayerPartsQuest::update(Widget& row, bool isNumbered) const
{
	static constexpr int mostStars = 3;
	// Fresh means not yet won, while the mark means not yet played: a quest that was tried and
	// lost keeps the fresh face but loses its mark.
	Widget* const face =
	    showFace(row, data_->getWinCnt() < 1, data_->getStageName(), data_->getPlayCnt() == 0, getBalloonText());
	const int id = data_->getID();
	// The last two digits are the quest's number, the rest comes before the dash: 1203 becomes
	// "0012-03".
	UIWidgetUtil::setLabel(face, "txt_num", isNumbered ? format("%04d-%02d", id / 100, id % 100) : "");
	UIWidgetUtil::setLabel(face, "txt_enemy", data_->getBossName());
	UIWidgetUtil::setImage(face, "img_heika", FileResource::getAttributeIconS(data_->getBossAttribute()));
	UIWidgetUtil::setLabel(face, "txt_ap", data_->getRequestAp());
	// A score of 2 lights stars 0 and 1 and leaves star 2 dark; a score above 3 lights no more
	// than three.
	for (int i = 0; i < mostStars; ++i)
		UIWidgetUtil::setImage(face, format("img_star_%d", i), i < data_->getScore() ? "star_1.png" : "star_2.png",
		                       PictureFrom::frame);
}

bool QuestLayerPartsQuest::isEnable() const
{
	// This can differ from canSetOut, which also counts the points that have grown back since the
	// server's last reply.
	return dataPool().getInt("pc.ap") >= data_->getRequestAp();
}
