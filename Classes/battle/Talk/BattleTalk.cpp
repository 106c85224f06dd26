/*
 * Puts a talk player, and a background if there is one, under this node and passes the player's
 * end on under the notice name of the derived talk. The numbers of talk and background must be set
 * before setUp(), which reads them, and getPlayer() finds the player by its tag only after that.
 * The observers are dropped when the talk ends and again when the node leaves the scene.
 */
#include "Classes/battle/Talk/BattleTalk.h"

#include "Classes/Adventure/AdventureController.h"
#include "engine/base/Notices.h"
#include "engine/scene/Sprite.h"
#include "net/QVDataPool.h"
#include "util/FileResource.h"
#include "util/comController.h"

static constexpr int backgroundZ = 3000, backgroundTag = 2000, playerZ = 4000, playerTag = 3000;

Ref<Node> BattleTalk::createBackground(int id)
{
	const Ref<Sprite> picture = id > 0 ? Sprite::create(FileResource::getTutorialBG(id)) : nullptr;
	if (picture)
		picture->setPosition(comController::getUsableScreenCenter());
	return picture;
}

void BattleTalk::setUp(Ref<AdventureController> player, const char* playerEvent, const char* endEvent)
{
	endEvent_ = endEvent;
	notices::observe(playerEvent, {this, &BattleTalk::adventureEnd});
	// The background's notices are observed only when there is one, because setVisibleBG() uses
	// the child without a null check.
	if (const Ref<Node> background = createBackground(backgroundId_)) {
		addChild(background, backgroundZ, backgroundTag);
		notices::observe(AdventureController::backgroundOn, {this, &BattleTalk::bgon});
		notices::observe(AdventureController::backgroundOff, {this, &BattleTalk::bgoff});
	}
	// The player gets its talk before the next line moves the reference away.
	player->initWithID(talk_);
	addChild(std::move(player), playerZ, playerTag);
}

AdventureController* BattleTalk::getPlayer() const
{
	return getChildByTag<AdventureController>(playerTag);
}

void BattleTalk::keepLastStep()
{
	getPlayer()->setRemainViewFlag(true);
}

void BattleTalk::skipButtonSet(const char* count)
{
	const Dictionary* const pool = dataPool().getPoolDictionary();
	const int quest = comController::getDictParamInt(pool, "battle", "scenario_id");
	// Without a quest number the button stays hidden, whatever the counts say.
	getPlayer()->setVisibleSkipBtn(
	    quest != 0 && comController::getDictParamInt(pool, "pc", "quest_list", std::to_string(quest), count) >= 1);
}

void BattleTalk::adventureEnd()
{
	// The observers go first and the post comes last, so that a receiver may remove this talk
	// without anything here touching it afterwards.
	notices::ignoreAll(this);
	notices::post(endEvent_, this);
}

void BattleTalk::setVisibleBG(bool visible)
{
	getChildByTag(backgroundTag)->setVisible(visible);
}

void BattleTalk::onExit()
{
	notices::ignoreAll(this);
	Node::onExit();
}
