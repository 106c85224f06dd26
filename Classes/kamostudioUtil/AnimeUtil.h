// Questions to armature files, and changes to the pictures of armatures. Whatever is missing does nothing.
#pragma once

#include "engine/armature/Armature.h"
#include "util/Game.h"

class AnimeUtil {
public:
	// --- pictures ----------------------------------------------------------------------------------------------------

	/// Puts a picture file behind a frame's name, for all armatures that are made afterwards: whole, or at the frame's
	/// size from its upper left corner on. False when either is missing.
	static bool changeTextureBySpriteFrameCache(std::string_view frame, std::string_view picture, bool usePictureSize);

	/// The bone, which holds its displays; null when it is missing.
	static Bone* getArmatureToDisplayManager(const Armature* armature, std::string_view bone);
	/// The picture that is one display of a bone, or null.
	static Sprite* getArmatureToSkin(const Armature* armature, std::string_view bone, int display);
	static void replaceTexture(const Armature* armature, const std::string& bone, int display,
	                           const std::string& frame);
	static void replaceTextureWithFile(const Armature* armature, std::string_view bone, int display,
	                                   std::string_view picture);
	static void setVisibleTexture(const Armature* armature, std::string_view bone, int display, bool visible);

	// --- movements ---------------------------------------------------------------------------------------------------

	/// The texts of a movement's events by frame ("12"), from all its bones; of two on one frame, the later bone's.
	static Ref<Dictionary> getFrameEvent(const std::string& dataName, const std::string& movement);
	/// The same, for one text only if it is given.
	static Ref<Dictionary> getFrameEventList(const std::string& dataName, const std::string& movement,
	                                         const std::optional<std::string>& event = {});
	/// The movement's length in frames; 0 when it is missing.
	static int getLastFrame(const std::string& dataName, const std::string& movement);
	/// Plays from the last frame on: the end of a movement without the way there.
	static void playLastFrame(Armature* armature, const std::string& dataName, const std::string& movement);
};
