/*
 * Fills the armature with the results from the pool and answers the names of the movements that
 * suit them, in playing order. start does both at once, because the number of digits in a rank and
 * the presence of three scorers decide which movements fit. askRanking then requests the ranking
 * of the same kind of league; success opens its page, and a failure leads to the guild war's top
 * instead.
 */
#include "Classes/WithFooterScene/Kassen/Shows/SokkoRankingFixLayer.h"

#include "Classes/WithFooterScene/Common/KassenUtil.h"
#include "Classes/WithFooterScene/Common/RankingRequest.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/kamostudioUtil/Shows.h"
#include "model/Records.h"
#include "net/QVDataPool.h"
#include "util/FileResource.h"
#include "util/comController.h"

/// False when the second or the third has no score.
static bool showBestMembers(const Armature* armature)
{
	bool areThree = true;
	for (int place = 1; place <= 3; ++place) {
		const Dictionary* const member =
		    comController::getArrayParamDict(dataPool().getArray("top_members_in_guild"), place - 1);
		const std::int64_t score = comController::getDictParamLongLongInt(member, "score");
		if (score <= 0) {
			// Only a gap at place 2 or 3 makes the answer false. Scores of 500, 0, 0 give false;
			// 0, 300, 200 give true, and the first panel is just left unfilled.
			areThree = areThree && place == 1;
			continue;
		}
		// The place completes the bone's name: "txt_name21" to "txt_name23".
		shows::setText(armature, format("txt_name2%d", place), Records::getText(member, "name"), 60);
		shows::setText(armature, format("rankpnl%d_pts", place), comController::addComma(score), 40);
		shows::setPicture(armature, format("rankpnl%d_face", place),
		                  FileResource::getFace(comController::getDictParamInt(member, "face_gra_id")));
		shows::setPicture(armature, format("rankpnl%d_unit", place),
		                  FileResource::getUnitIcon(comController::getDictParamInt(member, "unit_id")));
	}
	return areThree;
}

std::vector<std::string> SokkoRankingFixLayer::start(Armature* armature)
{
	const auto text = [](const char* path) { return dataPool().getString(path).value_or(""); };
	const int ownRank = dataPool().getInt("pc.ranking_for_prize"),
	          guildRank = dataPool().getInt("union_battle.ally.rank"),
	          rankInGuild = dataPool().getInt("pc.league_ranking_in_guild");
	shows::setText(armature, "txt_name11", text("pc.name"), 60);
	shows::setText(armature, "txt_name12", text("guild.name"), KassenUtil::getGuildNameSize(40));
	shows::setText(armature, "txt_window11", "階級" + text("guild.prev_level_display_name"), 40);
	shows::setText(armature, "txt_window12", format("第%d地域", dataPool().getInt("guild.group_number")), 40);
	shows::setText(armature, "txt_name41", text("pc.name"), 40);
	shows::setText(armature, "own_rank", format("%d位", rankInGuild), 40);
	shows::setPicture(armature, "own_face",
	                  FileResource::getFace(dataPool().getInt("pc.leader_card_info.card.face_gra_id")));

	// The top league is fought over all regions, so its ranks are longer.
	const bool isTenka = dataPool().isTenka();
	std::vector<std::string> stages;
	const auto addRank = [&](int row, int rank, int mostDigits) {
		showRank(armature, row, rank, mostDigits);
		// The name is made of the row, a "t" for the top league, and the digits. A two-digit rank
		// in row 1 gives "anim1_2", or "anim1t_2" in the top league.
		stages.push_back(format("anim%d%s_%d", row, isTenka ? "t" : "", countDigits(rank, mostDigits)));
	};
	// The limit goes to both showRank and countDigits, so the digits shown and the movement chosen
	// agree. Outside the top league the player's rank has up to 3 and the guild's up to 2.
	addRank(1, ownRank, isTenka ? 6 : 3);
	addRank(2, guildRank, isTenka ? 6 : 2);
	// showBestMembers also fills the panels, so it must be called even though only its answer is
	// tested. A rank of 1 to 3 in the guild picks "anim4_1"; 4, or 0, picks "anim4_2". If it
	// answers false, the show ends after the two ranks.
	if (showBestMembers(armature))
		stages.insert(stages.end(), {"anim3", rankInGuild >= 1 && rankInGuild <= 3 ? "anim4_1" : "anim4_2"});
	return stages;
}

void SokkoRankingFixLayer::askRanking()
{
	// If callRanking answers false, the error's way is taken at once, so that the player doesn't
	// stay on this page.
	if (!RankingRequest(dataPool().isTenka() ? RankingRequest::tenka : RankingRequest::sokko)
	         .callRanking({this, &SokkoRankingFixLayer::onRanking}, {this, &SokkoRankingFixLayer::onCallError}, 0))
		onCallError();
}

void SokkoRankingFixLayer::onRanking()
{
	setFooterPage(dataPool().isTenka() ? FooterPageID::tenkaRanking : FooterPageID::guildWarRanking);
}

void SokkoRankingFixLayer::onCallError()
{
	setFooterPage(FooterPageID::guildWarTop);
}
