// The castle's name and its HP, in four bars that lie over each other: each stands for a quarter, and shows the next
// one as it shrinks.
#pragma once

#include "engine/scene/Node.h"
#include "util/Game.h"

#include <array>

class CastleHpBar final : public Node {
public:
	/// All bars are empty.
	static Ref<CastleHpBar> create(const std::string& name, int level, int attribute);

	/// From 0 to 1.
	void setRate(float rate);
	/// One step of filling the topmost bar up to that rate; true once it is there.
	bool fillTowards(float rate);

private:
	static constexpr float quarter = 0.25f;

	/// `length` is the part of the whole that the quarter's own bar shows.
	void show(int topQuarter, float length);

	std::array<Ref<Node>, 4> bars_; // the last quarter of the HP first
	float filled_ = 0;
};
