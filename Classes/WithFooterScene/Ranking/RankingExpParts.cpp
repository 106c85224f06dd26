/*
 * Fills a player's row from an array whose fields are found by position, using the indices of the
 * header, and marks guild mates, friends and the player himself. The two tests by id are static,
 * and the guild rows use the first of them too.
 */
#include "Classes/WithFooterScene/Ranking/RankingExpParts.h"

#include "Classes/WithFooterScene/Common/Cards/CardWidgets.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "Classes/kamostudioUtil/UiText.h"
#include "model/CardDataZukan.h"
#include "model/Records.h"
#include "net/QVDataPool.h"
#include "util/comController.h"

#include <algorithm>

bool RankingExpParts::isRankingGuild(const std::string& guildID)
{
	// The empty id is refused first, so that two players without a guild do not pass for guild
	// mates.
	return !guildID.empty() && dataPool().getString("pc.guild_id") == guildID;
}

bool RankingExpParts::isRankingFriend(const std::string& playerID)
{
	return std::ranges::any_of(Records::at("friend.friend_list"), [&](const Ref<Dictionary>& comrade) {
		return comController::getDictParamString(comrade, "player_user_id") == playerID;
	});
}

void RankingExpParts::setView()
{
	const std::string id = getArrayString(idIndex);
	showName("txt_name1", playerNotice, "pc_id");
	UIWidgetUtil::setLabel(panel_, "txt_lv1", format("Lv.%d", comController::getArrayParamInt(row_, levelIndex)));
	showScore(scoreIndex);
	ui::setLine(panel_, "txt_status2", getArrayString(guildNameIndex));

	// The guild goes before friendship: someone who is both gets img_icon_type1 alone.
	const bool isGuildMate = isRankingGuild(getArrayString(guildIndex));
	UIWidgetUtil::setVisible(panel_, "img_icon_type1", isGuildMate);
	UIWidgetUtil::setVisible(panel_, "img_icon_type2", !isGuildMate && isRankingFriend(id));

	const Dictionary* const leader = comController::getArrayParamDict(row_, cardIndex);
	const CardDataZukan card(comController::getDictParamInt(leader, "card_id"));
	// An unknown card leaves the thumbnail and marks as the layout has them; the name and level
	// are still written.
	if (card.isValid()) {
		CardWidgets::setFace(panel_, "img_card_thumb", card);
		CardWidgets::setMarks(panel_, card);
	}
	UIWidgetUtil::setLabel(panel_, "txt_name2", card.getNameClose());
	UIWidgetUtil::setLabel(panel_, "txt_lv2", format("Lv.%d", comController::getDictParamInt(leader, "lvl")));

	if (dataPool().getString("pc.id") == id)
		setFlashAnimation();
}
