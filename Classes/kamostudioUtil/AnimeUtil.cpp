/*
 * Static helpers without any state of their own. Those for single bones find the bone through
 * `getArmatureToDisplayManager` and then read or change one of its displays, while the questions
 * about movements go to the loaded armature data by name. `changeTextureBySpriteFrameCache`
 * differs from both: it replaces an entry in the shared frame table.
 */
#include "Classes/kamostudioUtil/AnimeUtil.h"

#include "engine/armature/ArmatureData.h"
#include "engine/graphics/Frame.h"
#include "engine/scene/Sprite.h"

bool AnimeUtil::changeTextureBySpriteFrameCache(std::string_view frame, std::string_view picture, bool usePictureSize)
{
	const Ref<Texture> texture = textures::load(picture);
	const Frame old = frames::find(frame);
	// Both are looked up before anything is set, so a failure leaves the old frame in place.
	if (!texture || !old)
		return false;
	// For a frame of 64 by 32 and a picture of 128 by 128, the new frame covers the picture's
	// upper left 64 by 32, or all of it with `usePictureSize`.
	const Size size = usePictureSize ? texture->getSize() : old.getSize();
	frames::set(frame, {texture, {0, 0, size.width, size.height}});
	return true;
}

Bone* AnimeUtil::getArmatureToDisplayManager(const Armature* armature, std::string_view bone)
{
	return armature ? armature->getBone(bone) : nullptr;
}

Sprite* AnimeUtil::getArmatureToSkin(const Armature* armature, std::string_view bone, int display)
{
	Bone* const found = getArmatureToDisplayManager(armature, bone);
	// A display that is no `Sprite` gives null too.
	return found ? as<Sprite>(found->getDisplay(display)) : nullptr;
}

void AnimeUtil::replaceTexture(const Armature* armature, const std::string& bone, int display, const std::string& frame)
{
	if (Bone* const found = getArmatureToDisplayManager(armature, bone)) {
		LOG_DEBUG("AnimeUtil::replaceTexture boneName:%s filename:%s", bone.c_str(), frame.c_str());
		found->setDisplayFrame(display, frame);
	}
}

void AnimeUtil::replaceTextureWithFile(const Armature* armature, std::string_view bone, int display,
                                       std::string_view picture)
{
	if (Bone* const found = getArmatureToDisplayManager(armature, bone))
		found->setDisplayFile(display, picture);
}

void AnimeUtil::setVisibleTexture(const Armature* armature, std::string_view bone, int display, bool visible)
{
	if (Bone* const found = getArmatureToDisplayManager(armature, bone))
		found->setDisplayVisible(display, visible);
}

Ref<Dictionary> AnimeUtil::getFrameEvent(const std::string& dataName, const std::string& movement)
{
	Ref<Dictionary> events = Dictionary::create();
	for (const armatures::FrameEvent& event : armatures::getFrameEvents(dataName, movement))
		events->set(std::to_string(event.frame), event.text);
	return events;
}

Ref<Dictionary> AnimeUtil::getFrameEventList(const std::string& dataName, const std::string& movement,
                                             const std::optional<std::string>& event)
{
	LOG_DEBUG("getFrameEventList start %s %s %s", dataName.c_str(), movement.c_str(), event ? event->c_str() : "");
	Ref<Dictionary> events = Dictionary::create();
	for (const armatures::FrameEvent& found : armatures::getFrameEvents(dataName, movement)) {
		LOG_DEBUG("evt = %s", found.text.c_str());
		// The filter comes before the entry is set, so other texts can't displace the wanted one.
		// If frame 12 has "a" and then "b", asking for "a" finds it, though the unfiltered list
		// shows "b".
		if (event && *event != found.text)
			continue;
		const std::string frame = std::to_string(found.frame);
		LOG_DEBUG("EVENT %s frame:%s event:%s", movement.c_str(), frame.c_str(), found.text.c_str());
		events->set(frame, found.text);
	}
	// Counts the entries, thus frames: two events on one frame are one.
	LOG_DEBUG("event%d", events->size());
	return events;
}

int AnimeUtil::getLastFrame(const std::string& dataName, const std::string& movement)
{
	return armatures::getMovementLength(dataName, movement);
}

void AnimeUtil::playLastFrame(Armature* armature, const std::string& dataName, const std::string& movement)
{
	// The movement is looked up under `dataName`, not in the armature itself, so the caller has to
	// pass the name the armature was made from.
	if (!armature || !armatures::hasMovement(dataName, movement))
		return;
	// Starting the movement comes first, because the jump is to a frame within it.
	armature->play(movement);
	armature->goToFrameAndPlay(getLastFrame(dataName, movement));
}
