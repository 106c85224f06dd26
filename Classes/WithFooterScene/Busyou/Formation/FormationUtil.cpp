/*
 * Turns a card into three pairs of caption and value for the chosen mode, and writes them into
 * numbered labels.
 */
#include "Classes/WithFooterScene/Busyou/Formation/FormationUtil.h"

#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "model/CardRules.h"
#include "util/comController.h"

std::optional<FormationUtil::Lines> FormationUtil::getStatusLines(int mode, const CardData& card, bool isDead)
{
	// Only warlords have values of their own here. For other cards numbers become 0, words a dash,
	// and the level 1.
	const bool fights = card.getCardType() == CardData::warlord;
	const auto number = [&](int value, int ofMaterials = 0) {
		return comController::addComma(fights ? value : ofMaterials);
	};
	const auto word = [&](const std::string& value) { return fights ? value : "-"; };
	switch (mode) {
	case strength:
		return Lines{
		    {{"攻撃", number(card.getAtk())}, {"防衛", number(card.getDef())}, {"兵力", number(card.getHp())}}};
	case power:
		// The number sits in the second line, below its heading. The empty strings still get
		// written, which clears what another mode left there.
		return Lines{{{"武将戦力", ""}, {"", number(isDead ? 0 : CardRules::calculatePower(card))}, {}}};
	case manner:
		return Lines{{{"攻撃", number(card.getAtk())},
		              {"攻速度", word(card.getAttackSpeedTypeName())},
		              {"索敵", word(card.getSeekRangeTypeName())}}};
	case growth:
		return Lines{{{"レベル", number(card.getLvl(), 1)}, {"コスト", number(card.getCost())}, {}}};
	default:
		return std::nullopt;
	}
}

void FormationUtil::showStatusLines(WidgetTree tree, const std::optional<Lines>& lines, const std::string& captions,
                                    const std::string& values)
{
	// An unknown mode leaves the labels as they are.
	if (!lines)
		return;
	// A character, so that it can be appended: "txt_parameter_" becomes "txt_parameter_1" to
	// "txt_parameter_3". This way of counting holds for single digits only.
	char number = '1';
	for (const Line& line : *lines) {
		UIWidgetUtil::setLabel(tree, captions + number, line.caption);
		UIWidgetUtil::setLabel(tree, values + number, line.value);
		++number;
	}
}

void FormationUtil::updateSelectBusyouStatusParam(WidgetTree tile, int mode, const CardData& card)
{
	showStatusLines(tile, getStatusLines(mode, card), "txt_parameter_index_", "txt_parameter_");
}
