// The shaking of the battle's picture.
#pragma once

#include "util/Game.h"

class Quake {
public:
	/// Ignored while one runs. With 0 frames or less it lasts until it is stopped.
	void start(int strength, int frames);
	void stop() { *this = {}; }
	bool isActive() const { return framesLeft_ > 0; }
	/// Where the picture lies in the next frame.
	Point step();

private:
	int strength_ = 0, framesLeft_ = 0, step_ = 0;
};
