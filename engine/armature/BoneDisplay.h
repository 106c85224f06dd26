// One of a bone's displays. For the files beside this one.
#pragma once

#include "engine/armature/Armature.h"

namespace engine {

struct Bone::Display {
	/// A picture, drawn straight from here until somebody asks for its node.
	Frame frame;
	Point anchor{0.5f, 0.5f};
	float scaleX = 1, scaleY = 1;
	bool isHidden = false;

	/// What was put in; the sprite that was made of the picture; or an armature that the file names.
	Ref<Node> node;
	/// The node, if it is one: then it gets time.
	Armature* armature = nullptr;
	bool isPicture = false; // of the file, even if it is missing; then the node is that sprite
	bool isNested = false;  // the node is the file's own armature: it takes colour and time from the one around it
	/// What the file's own armature plays whenever it is shown; none for all others.
	const std::string* movement = nullptr;
};

} // namespace engine
