// What an armature file says, checked and ready to be played: plain values that never change once they are made, shared
// by the store and all living armatures, and free to cross threads.
#pragma once

#include "engine/base/Ease.h"
#include "engine/base/Geometry.h"

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// Where a bone stands and how it looks, as its parent sees it.
struct BonePose {
	Point at;
	float scaleX = 1, scaleY = 1;
	float rotation = 0, skewX = 0, skewY = 0; // degrees, clockwise
	float opacity = 255, red = 255, green = 255, blue = 255;
	int z = 0;
	int display = 0; // -1 shows none
	bool additive = false;

	Transform getTransform() const;
	/// What moves evenly lies between the two poses, the rest is this one's.
	BonePose towards(const BonePose& next, float way) const;
};

struct BoneKey {
	BonePose pose;
	int frame = 0;
	/// The key, counted in its track, that last named a display; -1 for none.
	int displayKey = -1;
	Ease ease = Ease::linear;
};

struct DisplayData {
	std::string picture;            // a frame's name, or a file's beside this one
	std::string armature, movement; // or another armature, and what it plays ("" = its first movement)
};

struct BoneData {
	std::string name;
	int parent = -1; // stands before its children; -1 hangs on the armature
	int order = 0;   // in the file, which decides between bones of the same z
	Point anchor{0.5f, 0.5f};
	BonePose pose;
	std::vector<DisplayData> displays;
};

struct MovementData {
	std::string name;
	int length = 1; // frames; time runs from 0 up to it
	bool loop = false;
	std::vector<std::vector<BoneKey>> tracks; // one for each bone, empty where nothing moves it

	struct Event {
		int bone, frame;
		std::string text;
	};
	std::vector<Event> events; // in order of frames
};

struct FigureData {
	std::string name;
	std::string folder; // of the file, with its final "/"
	float framesASecond = 30;
	std::vector<BoneData> bones;
	std::vector<MovementData> movements;

	const MovementData* findMovement(std::string_view movement) const;
	/// -1 for none.
	int findBone(std::string_view bone) const;
};

struct ArmatureFile {
	std::vector<std::string> sheets; // full paths
	std::vector<std::shared_ptr<const FigureData>> figures;

	/// Null when the text is broken; `problem` then says why and where. Works on any thread.
	static std::shared_ptr<const ArmatureFile> parse(std::string json, std::string_view folder, std::string& problem);
	/// The same from a file.
	static std::shared_ptr<const ArmatureFile> read(const std::string& path, std::string& problem);
};

} // namespace engine
