/*
 * Plays what follows a draw as a chain of modes: setMode starts the work of a mode, endMode closes
 * it, and nextMode picks the one after. A mode ends by a timed action, by the end of the stamp's
 * animation or by a tap, and each of these ways leads to endMode. The rewards come from the base
 * class, whose setSheet leaves them in stamped_ and completionRewards_. The back key stays off
 * until the last mode, done.
 */
#include "Classes/WithFooterScene/Gatya/Sheet/BonusSheetAnimLayer.h"

#include "Classes/WithFooterScene/Gatya/GachaShow.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/kamostudioUtil/WidgetTree.h"
#include "Classes/layer/TouchOrder.h"
#include "engine/scene/Action.h"
#include "engine/scene/Node.h"
#include "net/QVDataPool.h"
#include "util/comController.h"

#include <cmath>

using Self = BonusSheetAnimLayer;

static constexpr float slideSeconds = 0.3f;

Ref<BonusSheetAnimLayer> BonusSheetAnimLayer::create(int gachaID)
{
	const Ref<BonusSheetAnimLayer> layer = make<BonusSheetAnimLayer>();
	// Needs group_, so init must have run. The opening mode has already begun by then, but it
	// reads stamped_ only when it ends, a second later.
	layer->setParam(gachaID, afterDraw);
	return layer;
}

bool BonusSheetAnimLayer::init()
{
	static constexpr int promptZ = 10;
	static constexpr Point promptOffset{0, 20};

	BonusSheetLayer::init();
	isBackKeyAllowed_ = false;
	resultSample_ = ui::load("4_6_1_bonus_sheet/4_6_1_get_item");
	resultSample_->setTouchable(false);
	const Widget* const sheet = group_->getByName("img_item_list");
	// Copied before setParam fills the sheet. setSheet hides empty cells without showing them
	// again and adds marks to the pictures, so a later copy would carry the old sheet's state.
	nextSheet_ = sheet ? sheet->clone() : nullptr;

	stampFile_ = GachaShow::load("stamp_sumi");
	promptFile_ = GachaShow::load(GachaShow::promptArmature);
	prompt_ = promptFile_->createArmature();
	prompt_->setPosition(GachaShow::screenCenter + promptOffset);
	addChild(prompt_, promptZ);
	// touchBegan claims touches in each mode but done, so the close button can be reached only at
	// the end.
	listenToTouches(touchOrder::popup);
	setMode(opening);
	return true;
}

// --- the course ------------------------------------------------------------------------------------------------------

void BonusSheetAnimLayer::setMode(Mode mode)
{
	static constexpr float openingSeconds = 1, quakeSeconds = 0.5f;

	mode_ = mode;
	prompt_->play(isWaiting() ? "01_action" : "03_null");
	switch (mode) {
	case opening:
		UIWidgetUtil::setVisible(group_, "btn_close2", false);
		return endModeAfter(*this, wait(openingSeconds));
	case stamping:
		return makeStampAnim();
	case quaking:
		quakeStart();
		return endModeAfter(*this, wait(quakeSeconds));
	case rewardComes:
		return makeResultLayer(*stamped_);
	case completionRewardComes:
		return makeResultLayer(completionRewards_[completionIndex_]);
	case rewardGoes:
	case completionRewardGoes:
		return removeResultLayer();
	case sheetChanges:
		return makeNextSheet();
	case done:
		UIWidgetUtil::setVisible(group_, "btn_close2", true);
		isBackKeyAllowed_ = true;
		return;
	default:
		// The modes that wait start nothing here; touchEnded ends them.
		return;
	}
}

// The call is the last step of the sequence, so the mode changes only when the action is over.
// Start one such sequence per mode, or a mode would be skipped.
void BonusSheetAnimLayer::endModeAfter(Node& node, Ref<Action> action)
{
	node.runAction(sequence(std::move(action), call({this, &Self::endMode})));
}

void BonusSheetAnimLayer::endMode()
{
	// The panel goes only after it has slid out. Its own action may be running this call, and
	// result_ still holds it after the removal.
	if (mode_ == rewardGoes || mode_ == completionRewardGoes)
		result_->removeFromParent();
	setMode(nextMode());
}

// Moves completionIndex_ on, so it must be called just once for each mode that ends. With a next
// sheet and two completion rewards, rewardGoes leads to completionRewardComes at index 0; the
// first completionRewardGoes makes it 1 and shows the second, the next makes it 2 and leads to
// waitsForNextSheet. Without a next sheet, rewardGoes leads straight to done.
BonusSheetAnimLayer::Mode BonusSheetAnimLayer::nextMode()
{
	// Without a cell to stamp there is no reward to show either.
	if (mode_ == rewardGoes || (mode_ == opening && !stamped_)) {
		if (!isNextSheet())
			return done;
	} else if (mode_ == completionRewardGoes) {
		++completionIndex_;
	} else {
		// Relies on the order of the enum: a new mode must stand where it is to be played.
		return Mode(mode_ + 1);
	}
	return completionIndex_ < completionRewards_.size() ? completionRewardComes : waitsForNextSheet;
}

bool BonusSheetAnimLayer::isWaiting() const
{
	return mode_ == waitsAfterStamp || mode_ == waitsAtReward || mode_ == waitsAtCompletionReward ||
	       mode_ == waitsForNextSheet;
}

bool BonusSheetAnimLayer::isNextSheet()
{
	return dataPool().getInt("pc.sheet_gacha_result.next_sheet_flag") > 0;
}

void BonusSheetAnimLayer::touchEnded(Touch&)
{
	if (!isWaiting())
		return;
	ui::playTap();
	endMode();
}

// --- its steps -------------------------------------------------------------------------------------------------------

void BonusSheetAnimLayer::makeStampAnim()
{
	static constexpr int stampZ = 3;

	Widget* const sheet = group_->getByName("img_item_list");
	if (!sheet)
		return endMode();
	const Ref<Armature> stamp = stampFile_->createArmatureWithDefaultFrameEvent();
	stamp->setPosition(ui::getPlace(sheet, format("img_frame_%d", getStampIndex())));
	stamp->setMovementEvent({this, &Self::onAnimFinish});
	stamp->play("01_action");
	// A child of the sheet, so the stamp leaves with it in makeNextSheet.
	sheet->addNode(stamp, stampZ);
}

void BonusSheetAnimLayer::onAnimFinish(Armature*, MovementEvent event)
{
	// Other movement events, and an end that comes outside the stamping mode, must not push the
	// course on.
	if (event == MovementEvent::complete && mode_ == stamping)
		endMode();
}

void BonusSheetAnimLayer::quakeStart()
{
	quakeFrame_ = 0;
	schedule({this, &Self::updateQuake}, 1.f / 30);
}

void BonusSheetAnimLayer::updateQuake()
{
	static constexpr float amplitude = 10;
	static constexpr int frames = 6;

	// Six steps at 30 a second take 0.2 seconds, well within the mode's 0.5. The height is a
	// square and so never negative: step 0 gives {10, 0}, step 1 about {-4.5, 7.2}.
	const float t = float(quakeFrame_++), up = std::sin(45 * t);
	setPosition(Point{std::cos(90 * t), up * up} * amplitude);
	if (quakeFrame_ >= frames)
		quakeStop();
}

void BonusSheetAnimLayer::quakeStop()
{
	unschedule({this, &Self::updateQuake});
	setPosition(Point());
}

void BonusSheetAnimLayer::makeResultLayer(const ItemWinInfo& reward)
{
	// A fresh copy for each reward, since showIcon adds marks to the picture and does not take old
	// ones away.
	result_ = resultSample_->clone();
	group_->addWidget(result_);
	reward.showIcon(result_->getByName("img_get_item"));
	UIWidgetUtil::setLabel(result_, "img_get_txt2", reward.name);
	UIWidgetUtil::setLabel(result_, "img_get_txt3", comController::addComma(reward.amount) + reward.unit);
	// Shifts the whole panel so that img_get_pnl stands at the first dummy; the slide to the
	// origin then brings it to its own place. With the dummy at x = 900 and img_get_pnl at 300, it
	// starts at 600.
	result_->setPosition(ui::getPlace(result_, "img_get_dummy1") - ui::getPlace(result_, "img_get_pnl"));
	endModeAfter(*result_, engine::moveTo(slideSeconds, {}));
}

void BonusSheetAnimLayer::removeResultLayer()
{
	endModeAfter(*result_, engine::moveTo(slideSeconds, ui::getPlace(result_, "img_get_dummy2") -
	                                                        ui::getPlace(result_, "img_get_pnl")));
}

void BonusSheetAnimLayer::makeNextSheet()
{
	static constexpr float rate = 2, leavesAfter = 0.6f, comesAfter = 0.8f, flashIn = 0.1f, flashOut = 0.4f;

	Widget* const old = group_->getByName("img_item_list");
	Widget* const ground = group_->getByName("img_all");
	if (!old || !ground)
		return endMode();
	// The sheet's distance from its marker, added to both dummies so that old and new sheet move
	// along the same line.
	const Point home = old->getPosition(), shift = home - ui::getPlace(group_, "scroll_4_6_1");
	setSheet(nextSheet_, dataPool().getDictionary("pc.sheet_gacha_result.next"), nextSheet);
	nextSheet_->setPosition(ui::getPlace(group_, "scroll_dummy1") + shift);
	ground->addChild(nextSheet_);

	if (Widget* const white = old->getByName("img_white"))
		white->runAction(sequence(easeIn(fadeTo(flashIn, 255), rate), easeOut(fadeTo(flashOut, 0), rate)));
	old->runAction(sequence(wait(leavesAfter),
	                        easeIn(engine::moveTo(slideSeconds, ui::getPlace(group_, "scroll_dummy2") + shift), rate)));
	// The old sheet slides from 0.6 to 0.9 seconds and the new one from 0.8 to 1.1. The new one
	// finishes last, so its action ends the mode.
	endModeAfter(*nextSheet_, sequence(wait(comesAfter), easeOut(engine::moveTo(slideSeconds, home), rate)));
}
