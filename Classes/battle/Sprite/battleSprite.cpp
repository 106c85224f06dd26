/*
 * Turns a count of logic frames into a picture number and shows that picture on the display
 * sprite, if one is set. Only frameUpdate() moves the count on; viewUpdate() just reads it, so
 * drawing more or less often doesn't change the speed. Both rest while the view flag is off.
 */
#include "Classes/battle/Sprite/battleSprite.h"

#include "engine/storage/PropertyList.h"
#include "util/comController.h"

static Frame findFrame(const std::string& baseName, int number)
{
	return frames::find(format("%s%04d", baseName.c_str(), number));
}

bool battleSprite::init()
{
	restart();
	frameCount_ = 1;
	display_ = nullptr;
	isHidden_ = false;
	return true;
}

void battleSprite::setViewVisible(bool on)
{
	viewFlag_ = on;
	if (!on)
		setVisible(false);
}

void battleSprite::frameUpdate()
{
	if (!viewFlag_)
		return;
	// With a wait of 3, counts 0 to 2 give index 0 and counts 3 to 5 give index 1. A wait of 0 is
	// taken as 1, which avoids a division by zero.
	frameIndex_ = frameCounter_ / std::max(1, getFrameWait(0));
	if (frameIndex_ < frameCount_)
		++frameCounter_;
	else
		finishFrameFunc();
}

void battleSprite::viewUpdate()
{
	if (!viewFlag_ || !display_)
		return;
	if (!isHidden_)
		setVisible(true);
	// The index counts from 0 and the frame names from 1. After the last picture the index equals
	// the count, and the minimum keeps that picture in place.
	display_->setFrame(findFrame(getAnimationName(), frameCount_ < 1 ? 0 : std::min(frameIndex_ + 1, frameCount_)));
}

int battleSprite::getPListFrameNumByFileName(std::string_view path)
{
	const Ref<Dictionary> list = propertyList::read(path);
	const Dictionary* const listed = comController::getDictParamDict(list, "frames");
	return listed ? listed->size() - 1 : 0;
}

std::vector<Frame> battleSprite::getanimeFrame(const std::string& baseName, int count)
{
	std::vector<Frame> found;
	// Unknown numbers are skipped, so the result may be shorter than the count.
	for (int number = count == 0 ? 0 : 1; number <= count; ++number)
		if (Frame frame = findFrame(baseName, number))
			found.push_back(std::move(frame));
	return found;
}
