/*
 * Makes the row object for a kind of ranking and fills what rows have in common: the rank, the
 * score and a name that answers a tap. A caller sets the suffix first and then hands a panel and a
 * row to `setParam`, which keeps both, draws the rank and leaves the rest to the derived
 * `setView`. The show helpers read `panel_`, `row_` and `suffix_`, so they belong into `setView`
 * or later. A tap ends in a notice that carries the row's id.
 */
#include "Classes/WithFooterScene/Ranking/RankingPartsBase.h"

#include "Classes/WithFooterScene/Ranking/RankingGuildParts.h"
#include "Classes/WithFooterScene/Ranking/RankingPersonalParts.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/kamostudioUtil/UiText.h"
#include "engine/base/Notices.h"
#include "util/comController.h"

Ref<RankingPartsBase> RankingPartsBase::createRankingPartsFactory(RankingLayerBase::PARTS_TYPE kind)
{
	using enum RankingLayerBase::PARTS_TYPE;
	switch (kind) {
	case personal:
		return make<RankingPersonalParts>();
	case guild:
		return make<RankingGuildParts>();
	case level:
		return make<RankingExpParts>();
	case zukan:
		return make<RankingZukanParts>();
	case endless:
		return make<RankingEndlessParts>();
	case castle:
		return make<RankingCastleParts>();
	case totalPower:
		return make<RankingTotalPowerParts>();
	case eventPersonal:
		return make<RankingEvPlayerParts>();
	case eventGuild:
		return make<RankingEvGuildParts>();
	}
	// Reached only by a value outside the cases above, so callers have to check for null.
	return nullptr;
}

// Layout 4 of "pnl_personal" gives "11_13_2_2_personal_ranking/pnl_personal4".
std::string RankingPartsBase::getResourceFileName(int layout) const
{
	return format("11_13_2_2_personal_ranking/%s%d", layout_, layout);
}

void RankingPartsBase::setParam(Widget* panel, Array* row)
{
	// Both must be set before the calls below, which read them.
	panel_ = panel;
	row_ = row;
	addChild(panel);
	updateLayerRank(getRanking(comController::getArrayParamInt(row, getRankIndex())));
	setView();
}

std::string RankingPartsBase::getScoreText(std::int64_t score, const std::string& suffix)
{
	// Only a negative score counts as none: with "P", 0 gives "0P" and -1 gives "- P".
	return (score < 0 ? "- " : comController::addComma(score)) + suffix;
}

std::string RankingPartsBase::getClassAndAreaString(const Array* row, int classIndex, int areaIndex)
{
	const int area = comController::getArrayParamInt(row, areaIndex);
	const std::string areaText = format("第%d地域", area);
	if (const Text* const name = row ? row->get<Text>(classIndex) : nullptr)
		return "階級:" + textOf(name) + " " + (area > 0 ? areaText : "");
	return area != 0 ? areaText : "";
}

std::string RankingPartsBase::getArrayString(int index) const
{
	return comController::getArrayParamString(row_, index).value_or("");
}

void RankingPartsBase::updateLayerRank(int rank)
{
	// The last rank that is written plainly into the large digits. 1000, and the 999999 that
	// `getRanking` gives to a row without a rank, take the other branch with separators.
	static constexpr int mostInLargeDigits = 999;
	const bool isLarge = rank <= mostInLargeDigits;
	UIWidgetUtil::setVisible(panel_, "dgtxt_num40", isLarge);
	UIWidgetUtil::setVisible(panel_, "dgtxt_num20", false);
	if (isLarge)
		return UIWidgetUtil::setAtlasLabel(panel_, "dgtxt_num40", std::to_string(rank));

	const Ref<Dictionary> widths = Dictionary::create();
	widths->set("default", "12");
	widths->set("/", "10");
	UIWidgetUtil::packingLabelAtlas(panel_->getByName<DigitWidget>("dgtxt_num20"),
	                                comController::addCommaForDgFont(rank), widths);
}

void RankingPartsBase::showScore(int index)
{
	UIWidgetUtil::setLabel(panel_, "txt_status1",
	                       getScoreText(comController::getArrayParamLongLongInt(row_, index), suffix_));
}

void RankingPartsBase::showName(std::string_view label, const char* notice, const char* key)
{
	// Only the pointers are kept until the tap, so both strings must outlive the row, as literals
	// and static arrays do.
	notice_ = notice;
	noticeKey_ = key;
	ui::setLine(panel_, label, getArrayString(nameIndex));
	UIWidgetUtil::setLabelLinkUnderBar(panel_, label);
	ui::setTap(panel_, "img_pnl_prof1", {this, &RankingPartsBase::pushInfo});
}

void RankingPartsBase::pushInfo()
{
	const Ref<Dictionary> who = Dictionary::create();
	who->set(noticeKey_, getArrayString(idIndex));
	notices::post(notice_, who);
}

void RankingPartsBase::setFlashAnimation()
{
	const Ref<Armature> flash = shows::create(shows::systemScenes, "11_13_2_2_ranking_anim");
	flash->play("anim1");
	panel_->addNode(flash, 1);
}
