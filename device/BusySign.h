// A small turning sign in the middle of the screen: something is being waited for.
#pragma once

#include "device/Overlay.h"

namespace device {

class BusySign final : public Overlay {
public:
	BusySign() : Overlay(busySign) {}

private:
	void draw(engine::Canvas& canvas) override;
};

} // namespace device
