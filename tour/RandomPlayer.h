// A player without a plan: he taps, drags, holds, types, presses the back key and minimises the window. Whatever he does,
// the game must not crash, and he must be able to get home.
#pragma once

#include "tour/Walk.h"

#include <random>

class RandomPlayer {
public:
	RandomPlayer(Walk& walk, unsigned seed) : walk_(walk), random_(seed) {}

	/// Lets the server go wrong now and then, until `goHome`.
	bool hasBadServer = false;

	void act();
	/// Answers what is asked, sits battles out and leaves page after page; ends the walk when that leads nowhere.
	void goHome();

private:
	int draw(int count) { return std::uniform_int_distribution(0, count - 1)(random_); }
	Point drawPlace() { return {float(draw(640)), float(draw(960))}; }
	/// The middle of something that takes taps; rarely tapped ones are preferred.
	Point drawTarget();
	void press(Point from, Point to, int frames);
	void type();
	void minimise();
	void causeTrouble();
	bool isHome() const;
	void stepHomeward();

	Walk& walk_;
	std::mt19937 random_;
	std::map<std::string, int> taps_; // by widget name
};
