/*
 * Draws twelve bars in a ring around the middle of the stage, fading behind the brightest, which
 * moves on with the stage's clock.
 */
#include "device/BusySign.h"

#include "engine/scene/Stage.h"

#include <numbers>

namespace device {

void BusySign::draw(engine::Canvas& canvas)
{
	constexpr int bars = 12;
	constexpr float inner = 16, outer = 32, halfWidth = 2.5f, turnsASecond = 1;

	const engine::Stage& stage = engine::Stage::get();
	const engine::Size size = stage.getDesignSize();
	const engine::Point middle{size.width / 2, size.height / 2};
	// One turn a second: at 0.25 s bar 3 is the brightest.
	const int brightest = int(stage.getSeconds() * turnsASecond * bars) % bars;
	for (int bar = 0; bar < bars; ++bar) {
		const float angle = float(bar) * 2 * std::numbers::pi_v<float> / bars;
		const engine::Point along{std::sin(angle), std::cos(angle)}, across{along.y, -along.x};
		const engine::Point corners[] = {
		    middle + along * inner - across * halfWidth, middle + along * inner + across * halfWidth,
		    middle + along * outer + across * halfWidth, middle + along * outer - across * halfWidth};
		// Adding `bars` keeps the remainder from going negative: with bar 1 brightest, bar 2 has
		// age 11 and opacity 1/12.
		const int age = (brightest - bar + bars) % bars;
		canvas.fillPolygon(corners, {1, 1, 1, 1 - float(age) / bars});
	}
}

} // namespace device
