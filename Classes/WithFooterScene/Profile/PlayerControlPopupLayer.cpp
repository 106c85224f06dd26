/*
 * Shows a popup with two entry buttons and hands the tapped one to the listener given at creation,
 * as the enum value that the button carries in its tag. `init` finds both buttons and keeps them
 * for the two setButtonSetting methods, which set their badges for the player's own profile or for
 * another user's.
 */
#include "Classes/WithFooterScene/Profile/PlayerControlPopupLayer.h"

#include "Classes/WithFooterScene/Common/SocialWidgets.h"
#include "net/QVDataPool.h"

Ref<PlayerControlPopupLayer> PlayerControlPopupLayer::create(Callback<PlayerControlButton> listener)
{
	return make<PlayerControlPopupLayer>(listener);
}

bool PlayerControlPopupLayer::init(Callback<PlayerControlButton> listener)
{
	static constexpr float middle = 320;
	using Self = PlayerControlPopupLayer;

	listener_ = listener;
	const Ref<LayoutGroup> group = social::addPopup(*this, "5_4_2_user_info/player_control_dialog");
	social::bind(group, "btn_close", {this, &Self::onClose});
	social::bind(group, "btn_player_ginou", {this, &Self::onEntry}, int(PlayerControlButton::skills));
	social::bind(group, "btn_wish_guild", {this, &Self::onEntry}, int(PlayerControlButton::guildWishes));
	skills_ = group->getByName<Button>("btn_player_ginou");
	wishes_ = group->getByName<Button>("btn_wish_guild");
	// The skills button takes the middle only when the other one is hidden; if either is missing,
	// both stay as the layout has them.
	if (skills_ && wishes_ && !QVDataPool::getInstance().isRecommendedActive()) {
		wishes_->setVisible(false);
		skills_->setPositionX(middle);
	}
	return true;
}

void PlayerControlPopupLayer::setButtonSettingMyUser()
{
	const QVDataPool& pool = QVDataPool::getInstance();
	social::setBlinking(skills_, "img_badge_mini", pool.getInt("direct_skill.can_levelup") == 1);
	// This badge blinks on 0, until the value is set, while the one above blinks on 1.
	social::setBlinking(wishes_, "img_badge_mini", pool.getInt("guild_cond.is_watched") == 0);
}

void PlayerControlPopupLayer::setButtonSettingOtherUser()
{
	social::setBlinking(skills_, "img_badge_mini", false);
	social::setBlinking(wishes_, "img_badge_mini", false);
	UIWidgetUtil::disable(wishes_);
}

void PlayerControlPopupLayer::show()
{
	social::addToScene(this);
}

void PlayerControlPopupLayer::onEntry(Widget* button)
{
	// The listener runs while the popup is still up.
	listener_(PlayerControlButton(button->getTag()));
	onClose();
}
