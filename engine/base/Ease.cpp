/*
 * Turns the part of the way that has passed into the eased part.
 */
#include "engine/base/Ease.h"

namespace engine {

float ease(Ease ease, float way)
{
	constexpr float overshoot = 1.70158f;
	const float left = 1 - way;
	switch (ease) {
	case Ease::linear:
		return way;
	case Ease::in:
		return way * way;
	case Ease::out:
		return 1 - left * left;
	case Ease::inOut:
		return way < 0.5f ? 2 * way * way : 1 - 2 * left * left;
	case Ease::backOut:
		// At 0.5 this gives about 1.088, past the end, before it returns to 1.
		return 1 - left * left * ((overshoot + 1) * left - overshoot);
	case Ease::step:
		return way < 1 ? 0.f : 1.f;
	}
	return way;
}

} // namespace engine
