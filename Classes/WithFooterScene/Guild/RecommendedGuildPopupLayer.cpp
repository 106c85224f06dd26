/*
 * Turns the popup that recommends a player into one for a guild: other texts, a guild card in the
 * parts, and other requests behind the two buttons. setGuildData has to come before a tap on the
 * detail button, because onDetail sends the guildID_ it stored.
 */
#include "Classes/WithFooterScene/Guild/RecommendedGuildPopupLayer.h"

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/Guild/GuildListLayer.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "net/QVAPIHelper.h"

using Self = RecommendedGuildPopupLayer;

bool RecommendedGuildPopupLayer::init()
{
	// The base loads the layout into group_, so it comes before the labels.
	RecommendedPlayerPopupLayer::init();
	UIWidgetUtil::setLabel(group_, "txt_title", "おすすめギルド");
	UIWidgetUtil::setLabel(group_, "txt_dialog", "あなたにおすすめのギルドがあります。");
	return true;
}

void RecommendedGuildPopupLayer::setGuildData(const GuildData* guild)
{
	guildID_ = guild->guildID();
	GuildListLayer::fillCard(initParts("1_4_8_reccomend_guild_parts"), *guild, "img_card");
}

void RecommendedGuildPopupLayer::onDetail()
{
	QVAPIHelper::callShowGuild(guildID_, {this, &Self::onHttpSuccessPage}, {}, FooterPageID::otherGuildTop);
}

void RecommendedGuildPopupLayer::onOther()
{
	QVAPIHelper::callGuildRecommendedSearch({this, &Self::onHttpSuccessPage}, {}, FooterPageID::guildList);
}
