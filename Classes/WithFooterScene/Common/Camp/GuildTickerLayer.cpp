/*
 * Runs texts over a belt as a chain of one-shot steps: initTicker starts it after a short delay,
 * showNextTicker asks takeText for a text, moves its label and, at the end of that movement, is
 * called again. The chain ends when takeText has nothing to give. A fixed message goes before the
 * list as long as it is set, and an interruption takes the running label away and starts the chain
 * anew.
 */
#include "Classes/WithFooterScene/Common/Camp/GuildTickerLayer.h"

#include "engine/base/Random.h"
#include "engine/scene/Action.h"
#include "engine/scene/Sprite.h"
#include "net/KamoronExt.h"
#include "util/comController.h"

static constexpr float secondsBetween = 0.1f;

Ref<GuildTickerLayer> GuildTickerLayer::createWithLogList(Array* records)
{
	return create(records, logList);
}

Ref<GuildTickerLayer> GuildTickerLayer::createWithStringList(Array* texts)
{
	return create(texts, inOrder);
}

Ref<GuildTickerLayer> GuildTickerLayer::createRandomModeWithStringList(Array* texts)
{
	return create(texts, inAnyOrder);
}

Ref<GuildTickerLayer> GuildTickerLayer::create(Array* list, GuildTickerMode mode)
{
	Ref<GuildTickerLayer> ticker = make<GuildTickerLayer>();
	ticker->list_ = list;
	ticker->mode_ = mode;
	if (list)
		ticker->initTicker();
	return ticker;
}

void GuildTickerLayer::initTicker()
{
	static constexpr Point middle{320, 14};
	if (const Ref<Sprite> belt =
	        Sprite::create(downloadWritablePath() + "/systemscenes/5_1_1_lobby_common/511_belt_ticker.png")) {
		belt->setPosition(middle);
		addChild(belt);
	}
	if (mode_ == inAnyOrder)
		next_ = Random::get().nextBelow(list_->size());
	scheduleOnce({this, &GuildTickerLayer::showNextTicker}, secondsBetween);
}

std::optional<std::string> GuildTickerLayer::takeText()
{
	if (fixed_)
		return fixed_;
	// An empty list, or one that has become shorter than next_, ends the chain.
	if (!list_ || next_ >= list_->size())
		return std::nullopt;
	const int index = next_;
	// The next index is chosen ahead. In order it wraps, with three texts 0, 1, 2, 0; at random
	// the same text may come twice running.
	next_ = mode_ == inAnyOrder ? Random::get().nextBelow(list_->size()) : (index + 1) % list_->size();
	return mode_ == logList
	           ? comController::getDictParamString(comController::getArrayParamDict(list_, index), "message")
	           : comController::getArrayParamString(list_, index);
}

void GuildTickerLayer::showNextTicker()
{
	static constexpr Point start{640, 12};
	static constexpr float rest = 78, arrivesIn = 0.8f, restsFor = 1.3f, secondsAPoint = 0.0065f;

	const std::optional<std::string> text = takeText();
	if (!text)
		return;
	const Ref<Label> label = Label::create(*text, "", 26);
	label->setAnchorPoint(0, 0.5f);
	label->setPosition(start);
	addChild(label);
	shown_ = label;

	// The left edge rests at x = 78, so a way of width + 78 takes the right edge to x = 0. A label
	// 200 wide goes 278 points in about 1.8 s.
	const float way = label->getContentSize().width + rest;
	label->runAction(sequence(moveBy(arrivesIn, {rest - start.x, 0}), wait(restsFor),
	                          moveBy(way * secondsAPoint, {-way, 0}), call({this, &GuildTickerLayer::showNextTicker}),
	                          removeNode()));
}

void GuildTickerLayer::setFixMessage(bool on, std::string_view text, bool interrupt)
{
	fixed_ = on ? std::optional<std::string>(text) : std::nullopt;
	if (interrupt)
		interruptTickerText();
}

void GuildTickerLayer::interruptTickerText()
{
	if (shown_)
		shown_->removeFromParent();
	// The removed label no longer leads on to the next text, so the chain is started again here.
	shown_ = nullptr;
	scheduleOnce({this, &GuildTickerLayer::showNextTicker}, secondsBetween);
}
