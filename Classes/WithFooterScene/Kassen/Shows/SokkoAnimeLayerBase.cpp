/*
 * Plays an armature and passes each completed movement to finishAnim, where the derived show
 * starts the next one or calls waitForTap. The tap after that calls the page back and removes the
 * show.
 */
#include "Classes/WithFooterScene/Kassen/Shows/SokkoAnimeLayerBase.h"

#include "Classes/layer/TouchOrder.h"
#include "util/comController.h"

bool SokkoAnimeLayerBase::begin(Ref<Armature> armature)
{
	static constexpr int armatureTag = 30051, widgetsZ = 100;
	if (!LayoutGroup::init())
		return false;
	setTouchPriority(touchOrder::show);
	// The widgets lie at 100 and the armature at 1, so buttons stay in front of it.
	getRoot()->setZOrder(widgetsZ);
	armature_ = std::move(armature);
	armature_->setPosition(comController::getUsableScreenCenter());
	armature_->setMovementEvent({this, &SokkoAnimeLayerBase::onMovement});
	armature_->play("anim1");
	addChild(armature_, 1, armatureTag);
	return true;
}

void SokkoAnimeLayerBase::onMovement(Armature*, MovementEvent event, const std::string& movement)
{
	if (event == MovementEvent::complete)
		finishAnim(movement);
}

bool SokkoAnimeLayerBase::touchBegan(Touch& touch)
{
	LayoutGroup::touchBegan(touch);
	// Always true, whatever the group answers, so nothing below gets the touch.
	return true;
}

void SokkoAnimeLayerBase::touchEnded(Touch& touch)
{
	// The flag is cleared as it is read, so a second tap can't end the show twice.
	if (std::exchange(waitsForTap_, false))
		onOk();
	else
		LayoutGroup::touchEnded(touch);
}

void SokkoAnimeLayerBase::onOk()
{
	// The callback comes first: the removal may release the last reference to this object.
	onEnd_(this);
	removeFromParent();
}
