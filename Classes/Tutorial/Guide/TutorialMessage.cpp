/*
 * Plays a talk by its ID in a player that it adds as a child, over an optional background. start
 * listens for the player's notices and begins; the player's end notice leads to endMessage, which
 * clears up and calls the owner. The player and the background are found again by their tags, so
 * the methods that show or hide them do nothing when there is none.
 */
#include "Classes/Tutorial/Guide/TutorialMessage.h"

#include "Classes/Tutorial/Guide/TutorialTalkController.h"
#include "engine/base/Notices.h"
#include "engine/scene/Sprite.h"
#include "model/DataController.h"
#include "util/FileResource.h"
#include "util/comController.h"

static constexpr int playerTag = 100, backgroundTag = 200;

Ref<TutorialMessage> TutorialMessage::createWithID(int id)
{
	Ref<TutorialMessage> window = create();
	window->setID(id);
	return window;
}

Ref<Array> TutorialMessage::getTutorialAdventureData(int id)
{
	return DataController::getTutorialAdventureDataArrayFromID(id);
}

void TutorialMessage::start()
{
	hasCalledBack_ = false;
	// Listening has to begin before the player starts, or an end that comes at once would be
	// missed.
	notices::observe(AdventureController::finishEvent, {this, &TutorialMessage::endMessage});
	notices::observe(AdventureController::backgroundOn, {this, &TutorialMessage::bgon});
	notices::observe(AdventureController::backgroundOff, {this, &TutorialMessage::bgoff});
	beginMessage();
}

void TutorialMessage::beginMessage()
{
	// With picture 0 nothing is removed either: a background that an earlier talk left standing
	// stays.
	if (backView_ > 0) {
		removeChildByTag(backgroundTag);
		if (const Ref<Sprite> background = Sprite::create(FileResource::getTutorialBG(backView_))) {
			background->setPosition(comController::getUsableScreenCenter());
			addChild(background, 0, backgroundTag);
		}
	}

	const Ref<Array> steps = getTutorialAdventureData(id_);
	if (!steps) // the player ends by itself
		LOG_INFO("TutorialMessage::beginMessage() adv_step_dat is NULL");
	if (kind_ == storyWindow)
		settingAdventure(steps);
	else
		settingTutorialTalk(steps);
}

void TutorialMessage::settingAdventure(Array* steps)
{
	play(AdventureController::create(), steps);
}

void TutorialMessage::settingTutorialTalk(Array* steps)
{
	const Ref<TutorialTalkController> player = TutorialTalkController::create();
	// The offset must be there before play, because initWithStepData already lays out the window.
	player->setViewStartPos(viewStartPos_);
	play(player, steps);
}

void TutorialMessage::play(AdventureController* player, Array* steps)
{
	player->initWithStepData(steps);
	player->setTutorialFlag(true);
	player->setRemainViewFlag(remains_);
	// A player that stayed after the last talk makes room here, so that the tag belongs to one
	// child only.
	removeChildByTag(playerTag);
	addChild(player, 0, playerTag);
	player->start();
}

void TutorialMessage::endMessage()
{
	// Comes before the callback: if the owner starts the next talk from there, its new observers
	// must not be dropped.
	notices::ignoreAll(this);
	if (!remains_) {
		removeChildByTag(playerTag);
		removeChildByTag(backgroundTag);
	}
	// The flag is set before the call, so a second endMessage stays silent. A start within the
	// callback clears it again for the next talk.
	if (!std::exchange(hasCalledBack_, true))
		onEnd_(this);
}

void TutorialMessage::onExit()
{
	// A window that is taken away in the middle of a talk stops listening, and its callback isn't
	// called.
	notices::ignoreAll(this);
	Layer::onExit();
}

void TutorialMessage::setVisibleAdventure(bool visible)
{
	if (Node* const player = getChildByTag(playerTag))
		player->setVisible(visible);
}

void TutorialMessage::setVisibleChara(bool visible)
{
	if (auto* const player = getChildByTag<AdventureController>(playerTag))
		player->setVisibleChara(visible);
}

void TutorialMessage::setVisibleBG(bool visible)
{
	if (Node* const background = getChildByTag(backgroundTag))
		background->setVisible(visible);
}
