/*
 * Runs a sortie's animation as a chain of modes. start begins the frame updates and "anim2";
 * finishAnim moves on from appearing to striking to struck as the animations complete, while
 * update shakes the hub, counts down the gauge and fades in the white. The end is reported from
 * update, once both the fade and "anim3" are done.
 */
#include "Classes/WithFooterScene/Common/SortieShow.h"

#include "Classes/Adventure/CharaView.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/Shows.h"
#include "Classes/layer/TouchOrder.h"
#include "engine/scene/Sprite.h"
#include "net/KamoronExt.h"
#include "util/FilePath.h"
#include "util/FileResource.h"

static constexpr int gaugeSteps = 15, quakeFrames = 3, whiteFrames = 10;

bool SortieShow::init(Armature* armature)
{
	static constexpr int aboveThePage = 2;
	setZOrder(aboveThePage);
	armature_ = armature;
	armature_->play("anim1", Armature::Loop::yes);
	armature_->setMovementEvent({this, &SortieShow::finishAnim});
	return true;
}

void SortieShow::setFace(std::string_view bone, int picture)
{
	const std::string file = FileResource::getCardLWithoutBG(picture);
	if (!FilePath::existsFile(file))
		return;
	const Ref<Sprite> mask = Sprite::create(downloadWritablePath() + "/publicimg/ui/union/821_busho_mask.png");
	shows::setNode(armature_, bone, CharaView::maskedSpriteWithSprite3(Sprite::create(file), mask, picture, 0, 0));
}

void SortieShow::start(int gaugeFrom, int gaugeTo, Listeners listeners)
{
	gaugeFrom_ = gaugeFrom;
	gaugeTo_ = gaugeTo;
	listeners_ = std::move(listeners);
	mode_ = appearing;
	armature_->play("anim2");
	listenToTouches(touchOrder::behindPopup);
	scheduleUpdate();
}

void SortieShow::finishAnim(Armature*, MovementEvent event)
{
	if (event != MovementEvent::complete)
		return;
	if (mode_ == striking) {
		mode_ = struck;
	} else if (mode_ == appearing) {
		mode_ = striking;
		armature_->play("anim3");
		white_ = ColorLayer::create({255, 255, 255}, 0);
		addChild(white_);
		listeners_.onStrike();
	}
}

void SortieShow::update(float)
{
	quakefunc();
	++frame_;
	// Runs linearly over 15 frames in whole numbers: from 30 to 0, frame 5 gives 30 * 10 / 15 =
	// 20. std::min holds the value at gaugeTo_ from frame 15 on.
	if (gaugeFrom_ != gaugeTo_)
		listeners_.onGauge(gaugeTo_ +
		                   (gaugeFrom_ - gaugeTo_) * (gaugeSteps - std::min(frame_, gaugeSteps)) / gaugeSteps);
	if (!white_)
		return;
	white_->setOpacity(std::min(255, whiteFrame_ * 255 / whiteFrames));
	// Opacity reaches 255 at whiteFrame_ 10, and the end comes at 11 at the earliest, or later if
	// the strike is still playing. The mode ended keeps it from being reported again.
	if (whiteFrame_++ > whiteFrames && mode_ == struck) {
		mode_ = ended;
		listeners_.onEnd();
	}
}

void SortieShow::quakefunc()
{
	static constexpr float amplitude = 10;
	// update calls this before it counts frame_ up, so frames 0 to 2 are offset, the first by (10,
	// 0), and frame 3 puts the hub back.
	const float n = float(frame_), swing = std::sin(45 * n);
	if (frame_ <= quakeFrames)
		shakeHub(frame_ < quakeFrames ? Point{std::cos(90 * n), swing * swing} * amplitude : Point{});
}

void SortieShow::shakeHub(Point offset)
{
	if (WithFooterScene* const hub = WithFooterScene::getInstance())
		hub->setPosition(offset);
}

void SortieShow::onExit()
{
	// Leaving in mid-quake would otherwise keep the hub displaced.
	shakeHub({});
	Node::onExit();
}
