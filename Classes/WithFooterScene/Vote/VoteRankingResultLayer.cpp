/*
 * Shows the vote's ranking as a column of panels below a head picture. The hub's current page
 * number decides between final and interim, and with it the dates and the list taken from the
 * pool. createPanel picks a layout for each entry or refuses it, and showRanking stacks the
 * accepted ones and sets the scroll height to match.
 */
#include "Classes/WithFooterScene/Vote/VoteRankingResultLayer.h"

#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/WithFooterScene/Vote/VoteTopPageLayer.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/kamostudioUtil/UiText.h"
#include "engine/base/Clock.h"
#include "engine/ui/ScrollView.h"
#include "model/CardDataZukan.h"
#include "net/KamoronExt.h"
#include "net/QVDataPool.h"
#include "util/FileResource.h"
#include "util/comController.h"

// The first 3 entries get a layout of their own rank; the first 10 get a face and the larger step.
static constexpr int medals = 3, withFaces = 10;

/// Null for an entry that gets none.
static Ref<Widget> createPanel(const Dictionary* entry, int index)
{
	const int cardID = comController::getDictParamInt(entry, "card_id"),
	          rank = comController::getDictParamInt(entry, "rank");
	// For the first three entries the rank becomes part of the layout's name, so it has to be 1 to
	// 3. Later entries need only a valid card.
	if (cardID < 1 || (index < medals && (rank < 1 || rank > medals)))
		return nullptr;
	// Two entries sharing rank 1 at the top both use rank_pnl1. An entry at index 3 with rank 3
	// uses rank_pnl4, and one with rank 11 uses rank_pnl5.
	const int layout = index < medals ? rank : rank <= withFaces ? 4 : 5;
	const Ref<Widget> panel = ui::load(format("13_14_1_vote_ranking/rank_pnl%d", layout));
	const CardDataZukan card(cardID);
	UIWidgetUtil::setAtlasLabel(panel, "dgtxt_num40", std::to_string(rank));
	ui::setLine(panel, "txt_name", card.getCardCatchPhrase() + " " + card.getName());
	UIWidgetUtil::setLabel(
	    panel, "txt_num", comController::addComma(comController::getDictParamLongLongInt(entry, "vote_point")) + " pt");
	if (index < withFaces)
		UIWidgetUtil::setImage(panel, "img_card_thumb", FileResource::getFace(card.getFaceGraID()));
	return panel;
}

void VoteRankingResultLayer::onEnterTransitionDidFinish()
{
	ContestPage::onEnterTransitionDidFinish();
	LOG_INFO("voteranking page=%d", getWithFooterSceneNowPageID());
	loadLayout("13_14_1_vote_ranking/13_14_1_vote_ranking1");
	const bool isFinal = getWithFooterSceneNowPageID() == FooterPageID::voteFinalResult;
	if (isFinal)
		showPeriod("voting_begin", "voting_end");
	else
		showPeriod("middle_prepare_begin", "middle_prepare_end");
	showRanking(dataPool().getArray(isFinal ? "event_election_ranking" : "event_election_middle_ranking"));
	ui::setVisible(group_, {"img_pnl_dummy1", "img_pnl_dummy2"}, false);
	if (VoteTopPageLayer::isLastPeriod())
		UIWidgetUtil::setImage(group_, "img_top1",
		                       downloadWritablePath() + "/systemscenes/13_14_1_vote_ranking/13141_top2.jpg");
	setHeader(HeaderPanel::voteResult, FooterPageID::home);
}

void VoteRankingResultLayer::showPeriod(const char* beginKey, const char* endKey)
{
	const std::int64_t begin = VoteTopPageLayer::getElectionValue(beginKey);
	const clock::Date from = clock::toDate(begin), to = clock::toDate(VoteTopPageLayer::getElectionValue(endKey));
	// Without a begin the label keeps the text of the layout.
	if (begin > 0)
		UIWidgetUtil::setLabel(
		    group_, "txt_date1",
		    format("集計期間:%d/%d〜%d/%d %d:%02d", from.month, from.day, to.month, to.day, to.hour, to.minute));
}

void VoteRankingResultLayer::showRanking(const Array* entries)
{
	static constexpr float middle = 320, headerHeight = 60, pictureHeight = 368, footerHeight = 98, largeStep = 160,
	                       smallStep = 72;
	auto* const view = as<ScrollView>(find("scroll_13_14_1"));
	Widget* const head = find("img_all");
	if (!view || !head)
		return;

	// They hang on the picture, so that a short list stays at the top with it.
	float depth = pictureHeight;
	for (int index = 0; entries && index < entries->size(); ++index)
		if (const Ref<Widget> panel = createPanel(entries->get<Dictionary>(index), index)) {
			// Placed relative to the head, so its own x is subtracted to bring the panel to 320.
			// For a head at x 100 that is 220.
			ui::add(head, panel, {middle - head->getPositionX(), -depth});
			// A refused entry takes up no room. Eleven accepted ones from the start give 368 + 10
			// * 160 + 72 = 2040.
			depth += index < withFaces ? largeStep : smallStep;
		}
	// Depth is still exactly its starting value only if no panel was added.
	UIWidgetUtil::setVisible(head, "txt_no_votes", depth == pictureHeight);
	// Two panels make 60 + 688 + 98 = 846.
	ui::setScrollHeight(view, head, headerHeight + depth + footerHeight);
	ui::moveBy(head, {0, -headerHeight});
}
