/*
 * Builds a row that shows a rank, or a range of ranks, with its rewards. create reads the ranks,
 * has the rewards described, and picks a panel by form and ranks. setParam then lets RewardRow
 * fill the slots and writes the ranks itself.
 */
#include "Classes/WithFooterScene/Common/Goods/RankingRewardParts.h"

#include "Classes/kamostudioUtil/Ui.h"
#include "util/comController.h"

static Ref<Widget> loadPanel(int first, int last, RankingRewardParts::Form form)
{
	using enum RankingRewardParts::Form;
	// The wide form differs only from rank 1000 on; below that it gets the same panels as
	// threeSlots.
	if (form == threeSlotsWide && last >= 1000)
		return ui::loadPanel("8_6_2_sokko_reward/reward_pnl14", "reward_pnl14");
	// Ranks 1 to 10 give 1, rank 5 alone gives 2 and rank 10 alone gives 3. One slot with rank 5
	// thus loads "reward_pnl22", while the second name passed depends on the slots only.
	const int shape = first != last ? 1 : first <= 9 ? 2 : 3; // a range, one digit, more
	return ui::loadPanel(format("8_6_2_sokko_reward/reward_pnl%d%d", form == oneSlot ? 2 : 1, shape),
	                     form == oneSlot ? "reward_pnl11" : "reward_pnl13");
}

Ref<RankingRewardParts> RankingRewardParts::create(const Dictionary* entry, const std::vector<Goods>& rewards,
                                                   Form form)
{
	const int first = comController::getDictParamInt(entry, "rank_min"),
	          last = comController::getDictParamInt(entry, "rank_max");
	const Ref<Dictionary> input = Dictionary::create();
	input->set("rank_min", first);
	input->set("rank_max", last);
	input->set("rewards", Goods::describe(rewards, Goods::plainName));
	const Ref<RankingRewardParts> row = make<RankingRewardParts>();
	// The slot count must agree with the form that loadPanel was given, as the slots are found by
	// number in that panel.
	row->setParam(loadPanel(first, last, form), input, form != Form::oneSlot);
	return row;
}

void RankingRewardParts::setParam(Widget* panel, const Dictionary* input, bool hasThreeSlots)
{
	setPanel(panel, input, hasThreeSlots ? 3 : 1);

	// Widths by character: 10 for "/" and 12 for the rest.
	const Ref<Dictionary> widths = Dictionary::create();
	widths->set("default", "12");
	widths->set("/", "10");
	const auto showRank = [&](const char* label, int rank) {
		UIWidgetUtil::packingLabelAtlas(WidgetTree(panel).find<DigitWidget>(label),
		                                comController::addCommaForDgFont(rank), widths);
	};
	const int first = comController::getDictParamInt(input, "rank_min"),
	          last = comController::getDictParamInt(input, "rank_max");
	showRank("dgtxt_rank1", first);
	// The same test by which loadPanel chooses the panel for a range, so a single rank writes one
	// label only.
	if (last != first)
		showRank("dgtxt_rank2", last);
}
