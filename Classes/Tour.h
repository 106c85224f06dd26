// Plays from the very first start to the home page and through the hub's pages by itself, as a player would, and can
// save a picture of each screen on the way: for machines without a display, for the README, and for tests.
//
//     Tour tour("pictures");
//     if (!tour.run())
//         std::puts(tour.getPlace().c_str());       // where it got stuck
#pragma once

#include "engine/ui/Robot.h"
#include "util/Game.h"

class Tour {
public:
	/// On the open stage, with the game launched. Without a folder no pictures are saved.
	explicit Tour(std::string folder = {}) : folder_(std::move(folder)) {}

	/// Takes some seconds; false when a screen didn't come.
	bool run();

	/// From the home page through every page of the hub that exists. False when one didn't open.
	bool visitPages();

	/// The stop that is waited for, or was reached last.
	const std::string& getPlace() const { return place_; }

	/// Runs frames until the test is true, without hurry while the server is being waited for; false after a minute.
	bool until(const std::function<bool()>& test);

	Robot& getRobot() { return robot_; }

	/// Called before each frame while a screen is waited for: for whoever wants to disturb, or to answer dialogs.
	std::function<void()> onFrame;

private:
	struct Stop;

	void save();
	void typeName();
	void takeLoginBonus();
	void closeDialogs();

	Robot robot_;
	std::string folder_, place_;
	int pictures_ = 0;
};
