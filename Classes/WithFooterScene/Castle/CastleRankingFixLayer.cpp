/*
 * Fills the closing show from the data pool and names the animations that belong to the player's
 * rank. The faces get sparkles, which update() moves on with each frame. When the ranking is asked
 * for, its reply brings header and footer back and opens the ranking page, while an error leads to
 * the siege's top.
 */
#include "Classes/WithFooterScene/Castle/CastleRankingFixLayer.h"

#include "Classes/WithFooterScene/Common/Cards/CardWidgets.h"
#include "Classes/WithFooterScene/Common/RankingRequest.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/KiraIcon.h"
#include "Classes/kamostudioUtil/Shows.h"
#include "engine/scene/Sprite.h"
#include "model/Records.h"
#include "net/QVDataPool.h"
#include "util/FileResource.h"
#include "util/comController.h"

using Self = CastleRankingFixLayer;

static constexpr int medals = 3;

std::vector<std::string> Self::start(Armature* armature)
{
	static constexpr int best = 10, mostDigits = 6;
	const QVDataPool& pool = dataPool();
	const std::string name = pool.getString("pc.name").value_or("");
	const int rank = pool.getInt("pc.raid_ranking");
	shows::setText(armature, "txt_name11", name, 60);
	shows::setText(armature, "txt_name41", name, 40, shows::fromLeft);
	shows::setText(armature, "own_rank", comController::addComma(rank), 36, shows::fromLeft);
	showFace(armature, "own_face", pool.getDictionary("pc.leader_card_info.card"));

	const Array* const members = pool.getArray("top_members");
	// A short list is only logged. The loop below still visits all ten places, and showMember
	// copes with a place that has no record: it sets no face and no unit icon.
	if (const int count = members ? members->size() : 0; count < best)
		LOG_INFO("ランキングが10に満たない top10_ary_count%d,top10_ary_countmax%d", count, best);
	for (int place = 1; place <= best; ++place)
		showMember(armature, place, comController::getArrayParamDict(members, place - 1));

	showRank(armature, 1, rank, mostDigits);
	scheduleUpdate();
	// The first name depends on how many digits the rank has, the last on whether it earns a
	// medal: rank 2 ends with "anim4_1", rank 27 with "anim4_2". The lower bound sends a rank of 0
	// to "anim4_2" too.
	return {format("anim1_%d", countDigits(rank, mostDigits)), "anim2", "anim3",
	        rank >= 1 && rank <= medals ? "anim4_1" : "anim4_2"};
}

void Self::showMember(const Armature* armature, int place, const Dictionary* member)
{
	const std::string panel = format("rankpnl%d_", place), name = Records::getText(member, "name"),
	                  score = comController::addComma(comController::getDictParamLongLongInt(member, "score"));
	showFace(armature, panel + "face", member);
	// Places 4 to 10 have name and points side by side in small type, both in bones of their own
	// panel, and end here. The first three have the name in a separate bone, "txt_name21" to
	// "txt_name23", larger type, points set from the right, and a unit icon.
	if (place > medals) {
		shows::setText(armature, panel + "name", name, 28, shows::fromLeft);
		shows::setText(armature, panel + "pts", score, 28, shows::fromLeft);
		return;
	}
	shows::setText(armature, format("txt_name2%d", place), name, 60);
	shows::setText(armature, panel + "pts", score, 40, shows::fromRight);
	if (member)
		shows::setPicture(armature, panel + "unit",
		                  FileResource::getUnitIcon(comController::getDictParamInt(member, "unit_id")));
}

void Self::showFace(const Armature* armature, std::string_view bone, const Dictionary* card)
{
	if (!card)
		return;
	// A sparkle is added only if the bone took the picture, since it is attached to that sprite.
	if (Sprite* const face = shows::setPicture(
	        armature, bone, FileResource::getFace(comController::getDictParamInt(card, "face_gra_id"))))
		sparkles_.push_back(
		    KiraIcon::addKiraIconLayer(comController::getDictParamInt(card, "kira_card"), KiraIcon::forFaces, face));
}

void Self::update(float seconds)
{
	// The references are weak, so a sparkle that has gone with its face is passed over.
	for (const Weak<KiraIcon>& sparkle : sparkles_)
		if (sparkle)
			sparkle->updateArmature(seconds);
}

void Self::askRanking()
{
	// A false answer takes the same way out as a failed call, so the page is left in either case.
	if (!RankingRequest(RankingRequest::castle).callRanking({this, &Self::onRanking}, {this, &Self::onCallError}, -1))
		onCallError();
}

void Self::onRanking()
{
	getWithFooterScene()->footerSetVisible(true);
	getWithFooterScene()->getHeader()->setVisibleHeader(true);
	setFooterPage(FooterPageID::castleRanking);
}
