/*
 * Turns one reward record into a finished block: it loads a layout's panel, describes the goods in
 * a dictionary and gives both to the base class. Ranking records choose among four layouts by
 * their ranks; point records use a single one and compare their points with those reached.
 */
#include "Classes/WithFooterScene/Quest/EndlessQuestRewardParts.h"

#include "Classes/kamostudioUtil/Ui.h"
#include "util/comController.h"

/// The panel of one of the reward pages' layouts; an empty one when the file is missing.
static Ref<Widget> loadPanel(const std::string& layout)
{
	const Ref<Widget> root = ui::tryLoad("8_6_2_sokko_reward/" + layout);
	if (!root || root->getWidgets().empty())
		return Widget::create();
	// The Ref keeps the panel alive when `root` goes at the end of the function.
	Ref<Widget> panel = root->getWidgets().front();
	panel->setPosition(0, 0);
	return panel;
}

static Ref<Dictionary> describe(const std::vector<Goods>& rewards)
{
	Ref<Dictionary> input = Dictionary::create();
	input->set("rewards", Goods::describe(rewards, Goods::presentName));
	return input;
}

// A single rank goes by its size, 99 to reward_pnl12 and 100 to reward_pnl13. A range goes by its
// larger end, so 1 to 999 gives reward_pnl11 and 500 to 1000 gives reward_pnl14.
const char* EndlessQuestRewardParts::getRankingLayout(int first, int last)
{
	if (first == last)
		return last < 100 ? "reward_pnl12" : "reward_pnl13";
	return std::max(first, last) > 999 ? "reward_pnl14" : "reward_pnl11";
}

Ref<EndlessQuestRewardParts> EndlessQuestRewardParts::createWithRankingDic(const Dictionary* record)
{
	const auto count = [&](const char* key) {
		const Array* const list = comController::getDictParamArray(record, key);
		return list ? list->size() : -1;
	};
	LOG_DEBUG("ほろ記ランキング報酬");
	LOG_DEBUG("numarray=%d,idary=%d,typearray=%d", count("item_num"), count("item"), count("item_type"));
	// The three lists belong together entry by entry, so they must be equally long. With three
	// items but two amounts, `Goods::listOf` gets null instead of the record. A missing list
	// counts as -1, which differs from an empty one.
	const bool isWhole = count("item") == count("item_num") && count("item") == count("item_type");
	const int first = comController::getDictParamInt(record, "rank_min"),
	          last = comController::getDictParamInt(record, "rank_max");

	const Ref<Dictionary> input = describe(Goods::listOf(isWhole ? record : nullptr));
	input->set("rank_min", first);
	input->set("rank_max", last);
	Ref<EndlessQuestRewardParts> block = make<EndlessQuestRewardParts>();
	block->setParam(loadPanel(getRankingLayout(first, last)), input, true);
	return block;
}

Ref<EndlessQuestRewardParts> EndlessQuestRewardParts::createWithPointDic(const Dictionary* record, int reached)
{
	static constexpr int lines = 2;
	const int points = comController::getDictParamInt(record, "rank");
	const Ref<Widget> panel = loadPanel("reward_pnl_endless");
	UIWidgetUtil::setLabelWithComma(panel, "txt_pts_endless", points, true);
	if (Widget* const amount = panel->getByName("txt_reward21"))
		amount->setName("txt_reward12"); // as all other rows of rewards call it
	UIWidgetUtil::setVisible(panel, "img_sumi", reached >= points);

	std::vector<Goods> rewards = Goods::listOf(record);
	// Entries with id 0 go before the description is made, so they don't reach the panel.
	std::erase_if(rewards, [](const Goods& reward) { return reward.id == 0; });
	Ref<EndlessQuestRewardParts> block = make<EndlessQuestRewardParts>();
	block->setPanel(panel, describe(rewards), lines);
	return block;
}
