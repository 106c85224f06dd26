/*
 * Surrounds a picture with copies at whole multiples of its size.
 */
#include "Classes/battle/Shows/MirroredCopies.h"

using namespace engine;

void addMirroredCopies(Sprite& picture, std::initializer_list<CopyPlace> places)
{
	if (!picture.getTexture())
		return;
	picture.setCascadeColor(true);
	picture.setCascadeOpacity(true);
	const Size size = picture.getContentSize();
	for (const auto [right, up] : places) {
		const Ref<Sprite> copy = Sprite::create(picture.getFrame());
		copy->setAnchorPoint(0, 0);
		copy->setPosition(float(right) * size.width, float(up) * size.height);
		// Odd steps are mirrored and even ones upright, so touching edges match. The remainder of
		// -1 is -1, hence the test against 0.
		copy->setFlipX(right % 2 != 0);
		copy->setFlipY(up % 2 != 0);
		picture.addChild(copy);
	}
}
