/*
 * Runs an effect through a range of frames on top of the base's counting. Each `frameUpdate` first
 * uses up the wait, then steps, and at the end either returns to the start or stops and posts the
 * finish notice. The range has to be set after the data, because a load resets it.
 */
#include "Classes/kamostudioUtil/EffectImage.h"

#include "engine/armature/ArmatureData.h"
#include "engine/base/Notices.h"
#include "engine/graphics/Frame.h"

static constexpr int framesABlock = 30;

Ref<EffectImage> EffectImage::create()
{
	return make<EffectImage>();
}

void EffectImage::setAnimStartAndEnd(int start, int end)
{
	start_ = current_ = start;
	end_ = end;
}

void EffectImage::imageloaded()
{
	// After a background load this happens only at the answer, so a loop flag set before then is
	// lost.
	isLooping_ = false;
	setArmature(false);
}

void EffectImage::frameUpdate()
{
	// A wait of 3 goes to 2 and 1, which return, then to 0, which plays. It is counted down while
	// the file loads, too.
	--wait_;
	if (wait_ > 0) {
		setVisible(showsWhileWaiting_);
		return;
	}
	setVisible(true);
	AnimeEditerImage::frameUpdate();
	if (Armature* const armature = getArmature())
		hold(*armature);
	if (!isCounting() || !isChangedAnimation())
		return;

	// Reaching the end is enough here, so a loop from 0 to 3 shows 0, 1, 2 and then 0 again.
	if (isLooping_) {
		current_ = start_;
		wait_ = repeatWait;
		return;
	}
	current_ = end_;
	if (!staysAtEnd_) {
		setVisible(false);
		stop();
	}
	if (const std::string name = std::exchange(finishName_, {}); !name.empty())
		notices::post(name);
}

void EffectImage::viewUpdate()
{
	if (wait_ <= 0)
		AnimeEditerImage::viewUpdate();
}

void EffectImage::play()
{
	if (Armature* const armature = getArmature())
		armature->play(movement_);
}

void EffectImage::pause()
{
	if (Armature* const armature = getArmature())
		armature->pause();
}

void EffectImage::stop()
{
	if (Armature* const armature = getArmature())
		armature->stop();
}

int EffectImage::addAnimIndex()
{
	const int block = current_ / framesABlock;
	current_ += step_;
	// With a step of 5, frame 58 would become 63 in block 2; it is set to 59 and block 1 is
	// answered.
	if (const int newBlock = current_ / framesABlock; newBlock != block)
		current_ = newBlock * framesABlock - 1;
	return block;
}

bool EffectImage::isContainArmatureName(const std::string& file, const std::string& dataName,
                                        const std::string& movement)
{
	armatures::load(file);
	return armatures::hasMovement(dataName, movement);
}

void EffectImage::changeTexture(const std::string& picture, const std::string& frame)
{
	const std::string name = frame + ".png";
	const Ref<Texture> texture = textures::load(picture + ".png");
	if (const Frame old = frames::find(name); old && texture)
		frames::set(name, {texture, {0, 0, old.rect.width, old.rect.height}});
}
