/*
 * Shows the old and the new class in three movements: "anim1" can be skipped, "anim2" follows by
 * itself or by the skip, and "anim3" stays until a tap. onSkip serves both ways into "anim2".
 */
#include "Classes/WithFooterScene/Kassen/Shows/SokkoRankUpAnimeLayer.h"

#include "Classes/WithFooterScene/Common/KassenUtil.h"
#include "Classes/kamostudioUtil/Shows.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "engine/scene/Action.h"
#include "net/QVDataPool.h"

const char* SokkoRankUpAnimeLayer::getRankName(int level)
{
	static constexpr const char* names[] = {"B", "A", "S", "SS"};
	// The level is clamped to 1 to 4 and then used as index: 0 gives "B", 3 gives "S", 7 gives
	// "SS".
	return names[std::clamp(level, 1, int(std::size(names))) - 1];
}

bool SokkoRankUpAnimeLayer::init()
{
	const QVDataPool& pool = dataPool();
	const std::string after = pool.getString("guild.level_display_name").value_or("B");
	LOG_INFO("rankname:%s", after.c_str());
	// armature_ is set only by begin, so the bones can be changed only after it.
	if (!begin(shows::create(shows::anime, "8_1_5_guild_rankup")))
		return false;

	const auto showRank = [&](const char* name, const char* rank) {
		// A missing bone is passed over. The rank is part of the picture's name, as in
		// "815_text_SS.png".
		if (Bone* const bone = armature_->getBone(name))
			bone->setDisplayFrame(0, format("815_text_%s.png", rank));
	};
	showRank("rank_before", getRankName(pool.getInt("guild.before_rankup_level")));
	showRank("rank_after", after.c_str());
	showRank("rank_after_add", after.c_str());
	shows::setText(armature_, "txt_dummy1", pool.getString("guild.name").value_or(""),
	               KassenUtil::getGuildNameSize(32));

	// Of the fusion's layout only the button is wanted.
	const Ref<Widget> layout = ui::tryLoad("6_5_9_kyouka_ui/6_7_8_inherit_ui");
	// Without the button the show simply runs on, since the end of "anim1" calls onSkip too.
	if (Widget* const skip = WidgetTree(layout).find("btn_skip")) {
		const Point aside{skip->getSize().width, 0};
		// The button has to leave its layout, which is held only until init returns.
		skip->moveTo(getRoot());
		// It starts its own width to the right of its place and slides back within 0.3 seconds.
		skip->setPosition(skip->getPosition() + aside);
		skip->runAction(moveBy(0.3f, -aside));
		skip->setTap({this, &SokkoRankUpAnimeLayer::onSkip});
	}
	return true;
}

void SokkoRankUpAnimeLayer::onSkip()
{
	// Hidden first, so that another tap can't start "anim2" again.
	UIWidgetUtil::setVisible(this, "btn_skip", false);
	armature_->play("anim2");
}

void SokkoRankUpAnimeLayer::finishAnim(const std::string& movement)
{
	if (movement == "anim1") {
		onSkip();
	} else if (movement == "anim2") {
		armature_->play("anim3");
		// The tap counts from the start of "anim3"; its end matches neither branch and changes
		// nothing.
		waitForTap();
	}
}
