// Something in a talk that moves with the player's tick: a portrait, or the message.
#pragma once

#include "engine/scene/Node.h"
#include "util/Game.h"

class AdventureParts : public Object {
public:
	/// Begins the movement for the step that was just set.
	virtual void start() {}
	/// One tick; answers whether it is still busy.
	virtual bool update() { return isBusy_; }
	/// Jumps to the end of the movement.
	virtual void skip() {}

	bool isBusy() const { return isBusy_; }

protected:
	bool isBusy_ = false;
};
