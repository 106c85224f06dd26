/*
 * Gives the siege's panels their shared behaviour. A subclass sets its panel first, then fills it
 * and binds names and the member button to it. Both kinds of link work in two steps: the tap sends
 * a request, and the reply's handler opens the profile or the page. What the handler needs
 * meanwhile is kept in fields.
 */
#include "Classes/WithFooterScene/Castle/CastleParts.h"

#include "Classes/WithFooterScene/Common/Profile/GuildUserDetailLayer.h"
#include "Classes/WithFooterScene/Common/SocialWidgets.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/kamostudioUtil/UiText.h"
#include "model/CardData.h"
#include "model/MyUserData.h"
#include "net/QVAPIHelper.h"
#include "util/FileResource.h"
#include "util/comController.h"

Ref<Widget> CastleParts::loadPanel(const std::string& layout, std::string_view child)
{
	return ui::loadPanel("10_1_1_castle_siege/" + layout, child);
}

bool CastleParts::isRare(const Dictionary* record)
{
	return comController::getDictParamInt(record, "rarerity") != 0;
}

int CastleParts::getProfileKind(const std::string& playerID)
{
	return playerID == MyUserData::getMyData()->playerID() ? GuildUserDetailLayer::own : GuildUserDetailLayer::other;
}

// A card without an extra effect, or with one of another type, hides the icon. The presence test
// must stay ahead of the access to the type.
void CastleParts::showBoon(WidgetTree tree, const CardData& card)
{
	const auto boon = card.getExtraEffect();
	const bool helps = boon && boon->type == siegeBoon;
	UIWidgetUtil::setVisible(tree, "img_icon_chiun", helps);
	if (helps)
		UIWidgetUtil::setImage(tree, "img_icon_chiun",
		                       FileResource::getExtraEffectIcon(siegeBoon, card.getNewFlag() != 0, true,
		                                                        card.getRarity(), card.getRank(), boon->value));
}

// Must come before showCastle, showPlayer and bindMembers, which look up their widgets in panel_.
// The panel also becomes a child here, so that it is drawn and leaves with this part.
void CastleParts::setPanel(Widget* panel)
{
	panel_ = panel;
	addChild(panel);
}

void CastleParts::showCastle(const Dictionary* boss, const Dictionary* unit)
{
	// With a picture number of 0 the thumbnail stays as the layout has it.
	if (const int picture = comController::getDictParamInt(boss, "gra_id"))
		UIWidgetUtil::setImage(panel_, "img_castle_thumb", FileResource::getCastleIcon(picture));
	UIWidgetUtil::setImage(panel_, "img_heika",
	                       FileResource::getAttributeIcon(comController::getDictParamInt(unit, "attribute")));
}

// --- profiles --------------------------------------------------------------------------------------------------------

void CastleParts::showPlayer(std::string_view label, const std::string& name, const std::string& playerID)
{
	ui::setLine(panel_, label, name);
	// The tag is the index that the player is about to get, so it has to be taken before the
	// push_back: the first name gets 0, the second 1. pushPlayer finds the ID by that tag, so
	// entries of players_ must not be removed or reordered while links exist.
	UIWidgetUtil::setLabelLinkButton(panel_, label, {this, &CastleParts::pushPlayer}, int(players_.size()));
	players_.push_back(playerID);
}

void CastleParts::pushPlayer(Widget* link)
{
	const std::string& player = players_[std::size_t(link->getTag())];
	// Kept for onProfile, which takes no argument that could tell whose profile was asked for.
	profileKind_ = getProfileKind(player);
	QVAPIHelper::callfriendProfile(player, {this, &CastleParts::onProfile}, {}, 0);
}

void CastleParts::onProfile()
{
	GuildUserDetailLayer::show(profileKind_);
}

// --- members ---------------------------------------------------------------------------------------------------------

void CastleParts::bindMembers(const char* button, std::string raidID)
{
	// Only the pointer is kept, so the name must live as long as this part does, as a string
	// literal does.
	memberButton_ = button;
	raidID_ = std::move(raidID);
	UIWidgetUtil::setButtonSelector(panel_, button, {this, &CastleParts::member_button_push});
}

// Acts on the button named in bindMembers, which therefore has to run first.
void CastleParts::setMemberButtonValid(bool valid)
{
	UIWidgetUtil::setVisible(panel_, memberButton_, valid);
}

void CastleParts::member_button_push()
{
	LOG_INFO("%s::member_button_push", getClassName().c_str());
	ui::playTap();
	QVAPIHelper::callGetRaidDetail(raidID_, {this, &CastleParts::onMembers}, {}, -1);
}

void CastleParts::onMembers()
{
	social::openPage(FooterPageID::castleMembers);
}
