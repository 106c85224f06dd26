/*
 * Plays a range of frames from an armature's movement and fires the sounds tied to those frames.
 * Creation loads the layout and hands over to playFrames, which sets the range and collects the
 * sounds. After that the show moves when it is stepped: stepFrames advances the logic, stepViews
 * the picture. heardFrame_ trails the current frame, and the gap between them tells which sounds
 * are due.
 */
#include "Classes/battle/Shows/BattleShow.h"

#include "Classes/kamostudioUtil/AnimeUtil.h"
#include "Classes/kamostudioUtil/LayoutFile.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "Classes/kamostudioUtil/loadingCount.h"
#include "util/comController.h"

Ref<BattleShow> BattleShow::create(const std::string& armature, const std::string& movement, int lastFrame)
{
	return create(armature, armature, movement, lastFrame);
}

Ref<BattleShow> BattleShow::create(const std::string& file, const std::string& armature, const std::string& movement,
                                   int lastFrame)
{
	const Ref<BattleShow> show = make<BattleShow>();
	show->setAnimeEditerData(getLayoutFile(file), armature, movement);
	show->setLoopFlag(false);
	show->setCascadeOpacity(true);
	show->setPosition(comController::getUsableScreenCenter());
	// Comes after the data is set, because playFrames reads the data's name and the armature.
	show->playFrames(movement, 0, lastFrame);
	return show;
}

void BattleShow::preload(std::string_view file)
{
	loadingCount::loadingData(getLayoutFile(file));
}

void BattleShow::playFrames(const std::string& movement, int firstFrame, int lastFrame)
{
	changeActionName(movement);
	setAnimStartAndEnd(firstFrame,
	                   lastFrame == wholeMovement ? AnimeUtil::getLastFrame(dataName_, movement) : lastFrame);
	setVisible(true);
	// Holding the first frame puts it on the screen at once, before the first step.
	if (Armature* const armature = getArmature()) {
		hold(*armature);
		armature->goToFrameAndHold(firstFrame);
	}

	sounds_.clear();
	// One before the start, so that a sound on the first frame itself still counts as unheard.
	heardFrame_ = firstFrame - 1;
	if (const Ref<Dictionary> events = AnimeUtil::getFrameEvent(dataName_, movement))
		for (const auto event : *events)
			sounds_.emplace_back(parseInt(event.key), textOf(event.value));
}

void BattleShow::setBone(std::string_view bone, Ref<Node> node)
{
	const Armature* const armature = getArmature();
	Bone* const found = armature ? armature->getBone(bone) : nullptr;
	// An unknown bone, or a show without an armature, leaves everything as it was.
	if (!found)
		return;
	found->setCascadeOpacity(true);
	found->showDisplay(node ? 0 : -1);
	found->setDisplay(0, std::move(node));
}

void BattleShow::frameUpdate()
{
	EffectImage::frameUpdate();
	// A step may skip frames: from 4 to 7 it plays the sounds of 5, 6 and 7, and doesn't repeat
	// that of 4.
	for (const auto& [frame, sound] : sounds_)
		if (frame > heardFrame_ && frame <= current_)
			UIWidgetUtil::playSoundAnimeEditerFrameEventForBattleResult(sound);
	heardFrame_ = current_;
}

void removeShow(Ref<BattleShow>& show)
{
	// The caller's reference is empty before the removal begins, while the temporary keeps the
	// show alive until the call is over.
	if (show)
		std::exchange(show, nullptr)->removeFromParent();
}

void stepFrames(std::initializer_list<BattleShow*> shows)
{
	// The copy holds a reference, so a show that is removed during its own step lives until the
	// step returns.
	for (const Ref<BattleShow> show : shows)
		if (show)
			show->frameUpdate();
}

void stepViews(std::initializer_list<BattleShow*> shows)
{
	for (BattleShow* const show : shows)
		if (show)
			show->viewUpdate();
}
