// The end of a siege: the player's rank, the best ten, and his place among them. It leads to the siege's ranking.
// Header and footer are hidden meanwhile.
#pragma once

#include "Classes/WithFooterScene/Common/FinalRankingPage.h"
#include "Classes/WithFooterScene/FooterPageID.h"

class KiraIcon;

class CastleRankingFixLayer : public FinalRankingPage {
public:
	CastleRankingFixLayer() : FinalRankingPage("10_rankfix_anim") {}
	void update(float seconds) override;

private:
	std::vector<std::string> start(Armature* armature) override;
	void showMember(const Armature* armature, int place, const Dictionary* member);
	/// From a record with "face_gra_id" and "kira_card".
	void showFace(const Armature* armature, std::string_view bone, const Dictionary* card);

	void askRanking() override;
	void onRanking();
	void onCallError() { setFooterPage(FooterPageID::castleTop); }

	std::vector<Weak<KiraIcon>> sparkles_;
};
