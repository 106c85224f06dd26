/*
 * Builds the menu of rankings from a table and takes the player from a tapped row to its page.
 * Once the page has come in, the layout is loaded, one row per table entry is cloned into it, and
 * the endless quests are collected from the data pool. A tap stores the page to open and sends the
 * request; the page changes only when the request succeeds. The endless ranking needs a quest
 * first, so its row goes through a choice that ends in the same request.
 */
#include "Classes/WithFooterScene/Ranking/RankingTopLayer.h"

#include "Classes/WithFooterScene/Common/RankingRequest.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/WithFooterScene/Ranking/RankingSelectDialogEndlessQuest.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "model/Records.h"
#include "net/QVDataPool.h"
#include "util/comController.h"

using Self = RankingTopLayer;

// The place of the endless entry in `menu`, counted from 0. It must follow when entries are moved
// or added before it.
static constexpr int endlessRow = 3;
// A row's place here is also its button's tag, with which `onButton` finds the page and the
// ranking again.
static constexpr struct {
	const char* text;
	int page;
	RankingRequest::RANKING_LAYER_TYPE ranking;
} menu[] = {
    {"天下戦ランキング", FooterPageID::tenkaRanking, RankingRequest::tenka},
    {"颯鼓戦ランキング", FooterPageID::guildWarRanking, RankingRequest::sokko},
    {"攻城戦ランキング", FooterPageID::castleRanking, RankingRequest::castle},
    {"ほろ記クエストランキング", FooterPageID::endlessRanking, RankingRequest::endless},
    {"イベントランキング", FooterPageID::eventRanking, RankingRequest::eventQuest},
    {"プレイヤーレベルランキング", FooterPageID::experienceRanking, RankingRequest::exp},
    {"武将名鑑ランキング", FooterPageID::pictureBookRanking, RankingRequest::zukan},
    {"総戦力ランキング", FooterPageID::powerRanking, RankingRequest::totalPower},
};

void Self::onEnterTransitionDidFinish()
{
	ContestPage::onEnterTransitionDidFinish();
	loadLayout("11_13_2_1_ranking_top");
	initLayer();
	initEndlessQuestList();
	setHeader(HeaderPanel::rankings, FooterPageID::menu);
}

void Self::initLayer()
{
	static constexpr float step = 130, rowsInView = 5;
	// The layout's first button gives the place of the first row; each later one lies 130 lower.
	const Point first = ui::takePlace(group_, "btn_ranking_1");
	ui::take(group_, "btn_ranking_2");
	const Ref<Widget> model = ui::loadPanel("11_13_2_1_ranking_top/ranking_pnl1", "ranking_pnl1");
	int count = 0;
	for (const auto& entry : menu) {
		const Ref<Widget> row = model->clone();
		UIWidgetUtil::setLabel(row, "txt_ranking1", entry.text);
		UIWidgetUtil::setButtonSelector(row, "btn_ranking1", {this, &Self::onButton}, count);
		ui::add(find("img_all"), row, first - Point{0, step * float(count++)});
	}
	Widget* const view = find("scroll_11_13_2_1");
	// The layout's height has room for five rows. The eight entries of the table add 130 * 3 = 390
	// to it.
	ui::setScrollHeight(view, find("img_all"), ui::getHeight(view) + step * (float(count) - rowsInView));
}

void Self::initEndlessQuestList()
{
	const QVDataPool& pool = dataPool();
	const Array* const ids = pool.getArray("ranking_endless_quests");
	// Runs from the end of the ids, so that the last one comes first in the popup. Without the
	// array there is nothing to do.
	for (int i = ids ? ids->size() : 0; i-- > 0;) {
		Dictionary* const quest =
		    pool.getDictionary(format("st.scenario_data.%d", comController::getArrayParamInt(ids, i)));
		// Only quests marked as endless are kept; the ids may name others.
		if (comController::getDictParamInt(quest, "is_endless") != 0)
			endlessQuests_.push_back(quest);
	}
}

void Self::onButton(Widget* button)
{
	ui::playTap();
	const int row = button->getTag();
	// Kept in a member because the answer comes later, and `onButtonSuccess` takes no argument to
	// tell it the page.
	wantedPage_ = menu[row].page;
	if (row == endlessRow)
		onEndlessQuestRankingButton();
	else
		RankingRequest(menu[row].ranking).callRanking({this, &Self::onButtonSuccess}, {}, row);
}

void Self::onEndlessQuestRankingButton()
{
	// The names keep the order of `endlessQuests_`, so the place that the popup returns is valid
	// there too.
	std::vector<std::string> names;
	for (const Dictionary* const quest : endlessQuests_) {
		names.push_back(Records::getText(quest, "section_name"));
		LOG_INFO("endless quest %s", names.back().c_str());
	}
	// Without a quest the ranking is still asked for, with -1 as the quest. A single quest is
	// taken without asking the player.
	if (names.empty())
		return askEndlessQuest(-1);
	if (names.size() == 1)
		return selectEndlessQuest(0);
	const auto picker = RankingSelectDialogEndlessQuest::create(names, {this, &Self::selectEndlessQuest});
	getWithFooterScene()->getPopupContainer()->addChild(picker);
}

void Self::selectEndlessQuest(int index)
{
	// The cast turns a negative index into a huge one, so this one comparison rejects both ends.
	if (std::size_t(index) < endlessQuests_.size())
		askEndlessQuest(comController::getDictParamInt(endlessQuests_[std::size_t(index)], "ID"));
}

void Self::askEndlessQuest(int questID)
{
	RankingRequest(RankingRequest::endless).callRanking(questID, {this, &Self::onButtonSuccess}, {}, endlessRow);
}
