// A player without a plan: he taps, drags, holds, types, presses the back key and minimises the window. Whatever he
// does, the game must not crash, and he must be able to get home.
#pragma once

#include "tour/Walk.h"

#include <random>

class RandomPlayer {
public:
	RandomPlayer(Walk& walk, unsigned seed) : walk_(walk), random_(seed) {}

	/// Lets the server be late or go wrong now and then, until `goHome`.
	bool hasBadServer = false;
	/// Prints each step with its place and with what the game logs, so that a crash has a story.
	bool keepsDiary = false;

	/// A few acts or some hundred, at most so many. Answers their number.
	int roam(int mostActs);
	/// Answers what is asked, sits battles out and leaves page after page, until he is on the home page and the footer
	/// obeys him. In the tutorial he goes on to its next step instead. Ends the walk when that leads nowhere.
	void goHome();

private:
	/// Something that takes taps.
	struct Target {
		std::string name;
		Point place;
	};

	int draw(int count) { return std::uniform_int_distribution(0, count - 1)(random_); }
	Point drawPlace() { return {float(draw(640)), float(draw(960))}; }
	/// Mostly of what lies on top; the less he has tapped one, the more he likes it.
	Target drawTarget();
	void scrollTo(const Node& node);

	void act();
	void tap(const Target& target) { press("tap", target, target.place, 1); }
	void press(const char* how, const Target& from, Point to, int frames);
	void pressBackKey();
	void type();
	void minimise();
	void causeTrouble();
	void wait(int frames);

	bool isHome() const;
	bool takesFooterTo(const char* button, int pageID);
	void reachNextTutorialStep();
	void stepHomeward();

	void note(const std::string& what);

	Walk& walk_;
	std::mt19937 random_;
	std::map<std::string, int> taps_; // by name
	bool isServerLate_ = false, isGoingHome_ = false;
	std::optional<LogCatcher> log_; // since the diary's last line
};
