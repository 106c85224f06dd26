// The home page's word that a guild might suit the player, with ways to its home page and to more like it.
#pragma once

#include "Classes/WithFooterScene/Guild/RecommendedPlayerPopupLayer.h"

class GuildData;

class RecommendedGuildPopupLayer : public RecommendedPlayerPopupLayer {
public:
	static Ref<RecommendedGuildPopupLayer> create() { return make<RecommendedGuildPopupLayer>(); }
	bool init() override;
	void setGuildData(const GuildData* guild);

private:
	void onDetail() override;
	void onOther() override;

	std::string guildID_;
};
