/*
 * Shows a small popup with two entries and passes the chosen one to its listener. After create(),
 * the opener calls one of the two setButtonSetting functions to fit it to the own or another
 * profile, and then show().
 */
#include "Classes/WithFooterScene/Common/Profile/PlayerControlPopupLayer.h"

#include "Classes/kamostudioUtil/Ui.h"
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
	const Ref<LayoutGroup> group = ui::addPopup(*this, "5_4_2_user_info/player_control_dialog");
	ui::setTap(group, "btn_close", {this, &Self::onClose});
	ui::setTap(group, "btn_player_ginou", {this, &Self::onPlayerSkill});
	ui::setTap(group, "btn_wish_guild", {this, &Self::onGuildSetting});
	skills_ = group->getByName<Button>("btn_player_ginou");
	wishes_ = group->getByName<Button>("btn_wish_guild");
	// Without the recommendation feature the wish entry is hidden, and the skill button moves to
	// the middle to fill the gap.
	if (skills_ && wishes_ && !dataPool().isRecommendedActive()) {
		wishes_->setVisible(false);
		skills_->setPositionX(middle);
	}
	return true;
}

void PlayerControlPopupLayer::setButtonSettingMyUser()
{
	const QVDataPool& pool = dataPool();
	ui::setBlinking(skills_, "img_badge_mini", pool.getInt("direct_skill.can_levelup") == 1);
	ui::setBlinking(wishes_, "img_badge_mini", pool.getInt("guild_cond.is_watched") == 0);
}

void PlayerControlPopupLayer::setButtonSettingOtherUser()
{
	ui::setBlinking(skills_, "img_badge_mini", false);
	ui::setBlinking(wishes_, "img_badge_mini", false);
	// Another player's wishes can't be opened from here, so the button stays in view but is
	// disabled.
	UIWidgetUtil::disable(wishes_);
}

void PlayerControlPopupLayer::show()
{
	ui::addToScene(this);
}

void PlayerControlPopupLayer::choose(PlayerControlButton entry)
{
	// The listener runs while the popup is still in the scene.
	listener_(entry);
	onClose();
}
