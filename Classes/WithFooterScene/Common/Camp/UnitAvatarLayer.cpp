/*
 * Moves one armature figure by frames that its owner counts, not by a clock of its own. The figure
 * either stands or walks, told apart by step_, and countdown_ holds the frames until setMoveRandom
 * switches between the two. nextFrame shows the current picture, advances it within the running
 * part of the animation and then moves the figure; reaching the range's edge ends a walk early.
 */
#include "Classes/WithFooterScene/Common/Camp/UnitAvatarLayer.h"

#include "Classes/kamostudioUtil/AnimeLoader.h"
#include "engine/base/Random.h"
#include "engine/scene/Label.h"
#include "engine/scene/Layer.h"
#include "net/KamoronExt.h"
#include "util/AppUtil.h"
#include "util/comController.h"

#include <cmath>

Ref<UnitAvatarLayer> UnitAvatarLayer::create(const Dictionary* graphic)
{
	return make<UnitAvatarLayer>(graphic);
}

bool UnitAvatarLayer::init(const Dictionary* graphic)
{
	const int id = comController::getDictParamInt(graphic, "ID");
	if (id == 0)
		return false;
	const std::string name = format("lobby_unit_%d", id);
	const Ref<AnimeLoader> loader =
	    AnimeLoader::create(downloadWritablePath() + "/lobby_unit/" + name + "/" + name + ".ExportJson");
	if (!loader->isLoaded())
		return false;

	// Both parts lie in one movement: standing takes the frames from 0 on, walking those right
	// after them.
	waitFrames_ = comController::getDictParamInt(graphic, "animation_frame_wait");
	walkFrames_ = comController::getDictParamInt(graphic, "animation_frame_walk");
	figure_ = loader->createArmature();
	figure_->play(0);
	// Paused, since nextFrame picks the frames itself.
	figure_->pause();
	addChild(figure_);
	namePlate_->setPosition(overhead);
	addChild(namePlate_);
	// Needs figure_ and waitFrames_, which are set above.
	setWait();
	return true;
}

void UnitAvatarLayer::setCharacterName(std::string_view name)
{
	static constexpr float margin = 4;
	static constexpr int fontSize = 20, shade = 128, mostCharacters = 12;

	// Kept in full, as the chat compares it with the writer's name; just the plate shows a
	// shortened one.
	name_ = name;
	const Ref<Label> label =
	    Label::create(replaceAll(AppUtil::substringWithPeriod(name, mostCharacters), "\n", " "), "", fontSize);
	const Size size{label->getContentSize().width + margin, label->getContentSize().height + margin};
	const Ref<ColorLayer> ground = ColorLayer::create({0, 0, 0}, shade, size);
	nameArea_ = {-size.width / 2, -size.height / 2, size.width, size.height};
	ground->setPosition(nameArea_.x, nameArea_.y);
	// Lets the name be set again without the old plate staying underneath.
	namePlate_->removeAllChildren();
	namePlate_->addChild(ground);
	namePlate_->addChild(label);
}

void UnitAvatarLayer::setMessage(std::string text, int number)
{
	static constexpr int standingFrames = 240;
	message_ = std::move(text);
	messageNumber_ = number;
	// Replaces what was left of the current walk or rest, so the avatar stands for the full 240
	// frames.
	countdown_ = standingFrames;
	setWait();
}

// --- walking ---------------------------------------------------------------------------------------------------------

void UnitAvatarLayer::setMoveRange(Point center, Size size, Point start)
{
	center_ = center;
	range_ = size;
	// A start outside the range falls back to the centre, from which the avatar can walk.
	offset_ = isInside(start) ? start : Point();
	setPosition(getCharPos());
}

bool UnitAvatarLayer::isInside(Point offset) const
{
	return std::abs(offset.x) <= range_.width / 2 && std::abs(offset.y) <= range_.height / 2;
}

void UnitAvatarLayer::setMoveRandom()
{
	static constexpr float speed = 4;
	static constexpr int leastFrames = 30;

	// Between 30 and 59 frames, for a walk as well as for a rest.
	countdown_ = leastFrames + Random::get().nextBelow(leastFrames);
	if (isWait())
		return setWait();
	float step = Random::get().nextBelow(2) == 0 ? speed : -speed;
	// Asks for two steps of room. In a range 320 wide, at offset 155, a step of 4 would reach 163,
	// beyond 160, so the avatar goes left instead.
	const auto hasRoom = [this](float way) { return isInside({offset_.x + 2 * way, offset_.y}); };
	if (!hasRoom(step))
		step = -step;
	if (hasRoom(step)) // else the range is too narrow
		setMove(step);
}

void UnitAvatarLayer::setWait()
{
	step_ = 0;
	// Standing it faces right, whichever way it came.
	figure_->setScaleX(-1);
	showFrames(0, waitFrames_);
}

void UnitAvatarLayer::setMove(float step)
{
	step_ = step;
	figure_->setScaleX(step > 0 ? -1 : 1); // drawn facing left
	showFrames(waitFrames_, walkFrames_);
}

void UnitAvatarLayer::showFrames(int first, int count)
{
	first_ = current_ = first;
	// One less than the part has, because the repeats leave out its first frame.
	count_ = std::max(count - 1, 0);
}

void UnitAvatarLayer::nextFrame(int frames)
{
	figure_->goToFrameAndHold(current_);
	current_ += frames;
	// A part of 40 frames from 0 runs 0 to 39 and goes on with 1. With one frame or none count_ is
	// 0, and the remainder would divide by zero, so the first frame stays.
	if (current_ > first_ + count_)
		current_ = count_ == 0 ? first_ : first_ + 1 + (current_ - first_ - 1) % count_;
	// Comes last because it may start the other part, whose first frame the next call has to show.
	moveWithFrame(frames);
}

void UnitAvatarLayer::moveWithFrame(int frames)
{
	if (isWait()) {
		const Point next{offset_.x + step_ * float(frames), offset_.y};
		// Stops before the step that would leave the range; setMoveRandom makes a rest of it.
		if (!isInside(next))
			return setMoveRandom();
		offset_ = next;
		setPosition(getCharPos());
	}
	// A countdown of -1, as before the first setMoveRandom, does not run.
	if (countdown_ > 0 && (countdown_ -= frames) <= 0)
		setMoveRandom();
}
