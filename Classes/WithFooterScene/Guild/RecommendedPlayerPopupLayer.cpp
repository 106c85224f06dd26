/*
 * Shows a popup that recommends a player and leads on to his profile or to a list of others. init
 * loads the frame, setUserData fills the parts in it, and show puts the popup into the scene. Each
 * of the two requests goes on only in its success callback, so a refused one leaves the popup
 * open. The button handlers are virtual and initParts takes a layout name, so that a derived popup
 * can reuse the frame.
 */
#include "Classes/WithFooterScene/Guild/RecommendedPlayerPopupLayer.h"

#include "Classes/WithFooterScene/Common/PlayerRows.h"
#include "Classes/WithFooterScene/Common/Profile/GuildUserDetailLayer.h"
#include "Classes/WithFooterScene/Common/SocialWidgets.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/kamostudioUtil/UiText.h"
#include "net/QVAPIHelper.h"
#include "net/ZKNetConnection.h"

using Self = RecommendedPlayerPopupLayer;

bool RecommendedPlayerPopupLayer::init()
{
	group_ = ui::addPopup(*this, "1_4_7_reccomend_player");
	ui::setTap(group_, "btn_close", {this, &Self::onClose});
	ui::setTap(group_, "btn_detail", {this, &Self::onDetail});
	ui::setTap(group_, "btn_other", {this, &Self::onOther});
	return true;
}

Widget* RecommendedPlayerPopupLayer::initParts(std::string_view layout)
{
	static constexpr int partsTag = 838348;
	// Once parts_ is set, later calls return the same parts and ignore their layout name. The
	// placeholder lends its position and parent and is then hidden.
	if (Widget* const mark = group_->getByName("img_reccomend"); mark && !parts_) {
		const Ref<Widget> parts = ui::load("1_4_7_reccomend_player/" + std::string(layout));
		parts->setPosition(mark->getPosition());
		mark->getParent()->addChild(parts, 1, partsTag);
		mark->setVisible(false);
		parts_ = parts;
	}
	return parts_;
}

void RecommendedPlayerPopupLayer::setUserData(GuildUserData* user)
{
	user_ = user;
	Widget* const parts = initParts("1_4_7_reccomend_player_parts");
	PlayerRows::fill(parts, *user);
	UIWidgetUtil::setLabelWithComma(parts, "txt_parameter_0", user->mainTotalPower(), true);
	ui::setParagraph(parts, "txt_message", user->freeMessage());
}

void RecommendedPlayerPopupLayer::show()
{
	ui::addToScene(this);
}

void RecommendedPlayerPopupLayer::onExit()
{
	// The listener is told here and not in onClose, so it also hears of it when the popup leaves
	// the scene in another way.
	listener(this, RecommendedPopupLayerEvent::closed);
	Layer::onExit();
}

void RecommendedPlayerPopupLayer::onDetail()
{
	if (user_)
		QVAPIHelper::callfriendProfile(user_->playerID(), {this, &Self::onHttpSuccessUser}, {}, 0);
}

void RecommendedPlayerPopupLayer::onHttpSuccessUser()
{
	GuildUserDetailLayer::show(GuildUserDetailLayer::other, {this, &Self::onUserDetailLayerEvent});
}

void RecommendedPlayerPopupLayer::onUserDetailLayerEvent(Node*, UserDetailLayerEvent event)
{
	LOG_DEBUG("onUserDetailLayerEvent event=%d", int(event));
	// After any other event the popup stays open beneath the profile.
	if (event == UserDetailLayerEvent::ledElsewhere)
		onClose();
}

void RecommendedPlayerPopupLayer::onOther()
{
	QVAPIHelper::callGuildRecommendedPlayerSearch({this, &Self::onHttpSuccessPage}, {},
	                                              FooterPageID::guildScoutRecommended);
}

void RecommendedPlayerPopupLayer::onHttpSuccessPage()
{
	social::openPage(ZKNetConnection::getInstance().requestTag);
	onClose();
}
