/*
 * Plays the stages of one armature in turn and asks for the ranking after the last. Half a second
 * after the transition the armature is built, and the derived page's start fills it and names the
 * movements. From then on the end of a movement and a tap both lead to nextStage, with begun_ as
 * the shared count.
 */
#include "Classes/WithFooterScene/Common/FinalRankingPage.h"

#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/AnimeUtil.h"
#include "Classes/kamostudioUtil/Shows.h"
#include "Classes/layer/TouchOrder.h"
#include "engine/scene/Sprite.h"
#include "util/comController.h"

bool FinalRankingPage::init()
{
	if (!FooterSceneMainLayerBase::init())
		return false;
	setBackKeyEnabled(false);
	return true;
}

void FinalRankingPage::onEnterTransitionDidFinish()
{
	FooterSceneMainLayerBase::onEnterTransitionDidFinish();
	scheduleOnce({this, &FinalRankingPage::viewCreateStart}, 0.5f);
}

void FinalRankingPage::onExit()
{
	// Null if the page is left before the half second is over. Otherwise it hangs in the popup
	// container, outside the page, and has to be taken out by hand.
	if (armature_)
		armature_->removeFromParent();
	FooterSceneMainLayerBase::onExit();
}

void FinalRankingPage::viewCreateStart()
{
	static constexpr int armatureTag = 10;
	armature_ = shows::create(shows::anime, name_);
	armature_->play("ready");
	armature_->setPosition(comController::getUsableScreenCenter());
	armature_->setMovementEvent({this, &FinalRankingPage::onMovement});
	getWithFooterScene()->getPopupContainer()->addChild(armature_, 0, armatureTag);
	// Not before this point, because touchBegan uses the armature without a check.
	listenToTouches(touchOrder::behindPopup);
	stages_ = start(armature_);
	nextStage();
}

void FinalRankingPage::onMovement(Armature*, MovementEvent event)
{
	if (event == MovementEvent::complete)
		nextStage();
}

void FinalRankingPage::nextStage()
{
	// The old stage's frames must go first, or a tap could jump to a frame that belongs to another
	// movement.
	skipPoints_.clear();
	// With two stages, counts 0 and 1 play them, 2 asks for the ranking, and 3 or more do nothing.
	// Further taps or events therefore don't send the request again.
	const std::size_t stage = begun_++;
	if (stage == stages_.size())
		askRanking();
	if (stage >= stages_.size())
		return;
	// Played once, since its completion is what brings the next stage through onMovement.
	armature_->play(stages_[stage], Armature::Loop::no);
	const Ref<Dictionary> labels = AnimeUtil::getFrameEventList(name_, stages_[stage], "skip_label");
	for (const auto label : *labels)
		skipPoints_.insert(parseInt(label.key));
}

bool FinalRankingPage::touchBegan(Touch&)
{
	// Strictly later than the present frame: with labels at 30 and 60, a tap on frame 30 goes to
	// 60, and a tap after 60 starts the next stage.
	if (const auto next = skipPoints_.upper_bound(armature_->getFrame()); next != skipPoints_.end())
		armature_->goToFrameAndPlay(*next);
	else
		nextStage();
	return true;
}

static std::string getDigits(int rank, int most)
{
	const std::string digits = std::to_string(rank);
	// With at most 3 digits, 57 gives "57", while 0 and 1000 both give "999".
	return rank < 1 || int(digits.size()) > most ? std::string(std::size_t(most), '9') : digits;
}

int FinalRankingPage::countDigits(int rank, int most)
{
	return int(getDigits(rank, most).size());
}

void FinalRankingPage::showRank(const Armature* armature, int row, int rank, int mostDigits)
{
	const std::string digits = getDigits(rank, mostDigits);
	// Digits are read from the left but places count from the units: for 57 in row 1, the 5 goes
	// to "rank_num1_2" and the 7 to "rank_num1_1".
	int place = int(digits.size());
	for (const char digit : digits)
		shows::setNode(armature, format("rank_num%d_%d", row, place--),
		               Sprite::createWithFrameName(format("8_rankfix_num%d.png", digit - '0')));
}
