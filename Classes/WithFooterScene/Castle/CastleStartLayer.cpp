/*
 * Plays the opening show half a second after the page has appeared. "anim1" runs once with the
 * siege's name and dates, then "anim2" loops until a tap. Two flags, one for waiting and one for
 * leaving, see to it that each step is taken only once.
 */
#include "Classes/WithFooterScene/Castle/CastleStartLayer.h"

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "Classes/layer/TouchOrder.h"
#include "net/QVDataPool.h"
#include "util/comController.h"

void CastleStartLayer::onEnterTransitionDidFinish()
{
	ContestPage::onEnterTransitionDidFinish();
	scheduleOnce({this, &CastleStartLayer::viewCreateStart}, 0.5f);
}

void CastleStartLayer::onExit()
{
	// The armature hangs in the scene's popup container, not in this layer, so it has to be
	// removed by hand. It is still null if the page is left before the show was created.
	if (armature_)
		armature_->removeFromParent();
	ContestPage::onExit();
}

void CastleStartLayer::viewCreateStart()
{
	static constexpr int armatureTag = 10;
	LOG_INFO("CastleStartLayer::start()");
	armature_ = shows::create(shows::anime, "7_2_7_1_koujyou_start");
	armature_->setPosition(comController::getUsableScreenCenter());
	shows::setText(armature_, "txt_dummy1", dataPool().getString("current_raid_name").value_or(""), 56);
	shows::setText(armature_, "txt_dummy2",
	               getPeriod("current_raid_begin", "current_raid_end", epochMonthDayWeekday).value_or(""), 36);
	armature_->setMovementEvent({this, &CastleStartLayer::onMovement});
	armature_->play("anim1", Armature::Loop::no);
	getWithFooterScene()->getPopupContainer()->addChild(armature_, 0, armatureTag);
	// Comes last, because a touch leads to waitForTap, which needs the armature.
	listenToTouches(touchOrder::behindPopup, false);
}

void CastleStartLayer::onMovement(Armature*, MovementEvent event)
{
	if (event == MovementEvent::complete)
		waitForTap();
}

void CastleStartLayer::waitForTap()
{
	// Reached from the end of "anim1" and from a tap during it. Whichever comes first starts the
	// loop; the other must not start it again.
	if (!std::exchange(waitsForTap_, true))
		armature_->play("anim2", Armature::Loop::yes);
}

bool CastleStartLayer::touchBegan(Touch&)
{
	// The first tap after the show has settled changes the page. Later ones are still taken but do
	// nothing.
	if (!waitsForTap_)
		waitForTap();
	else if (!std::exchange(isLeaving_, true))
		setFooterPage(FooterPageID::castleTop);
	return true;
}
