// The balloon over a walking member's head, with the beginning of what he said. Its place is where the tail sits.
#pragma once

#include "engine/scene/Layer.h"
#include "util/Game.h"

class UnitAvatarMessageLayer : public Layer {
public:
	/// It moves aside to stay within `width`, from whose middle its place lies `centerOffset` to the right. The colour
	/// is a ChatTalkData::ColorType.
	static Ref<UnitAvatarMessageLayer> create(std::string_view text, float width, float centerOffset, bool jumps,
	                                          int colorType);
	bool init(std::string_view text, float width, float centerOffset, bool jumps, int colorType);

	/// What it covers, from its place.
	const Rect& getArea() const { return area_; }

private:
	Rect area_;
};
