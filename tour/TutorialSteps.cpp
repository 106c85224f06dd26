/*
 * Plays the tutorial without a script of its steps, by looking at the scene and responding to
 * whatever is in front. `followUntil` calls `Novice::act` until its test holds; an act picks one
 * response in a fixed order, from dialogs down to a tap on empty ground. Between acts the novice
 * remembers the last sight and the last talk, so that an unchanged scene isn't pictured at each
 * act. Frames, taps and giving up all go through `Walk`.
 */
#include "tour/TutorialSteps.h"

#include "Classes/Adventure/AdventureController.h"
#include "Classes/SceneController.h"
#include "Classes/Tutorial/Steps/Tutorial209.h"
#include "Classes/layer/DialogLayer.h"
#include "device/Movie.h"
#include "engine/armature/Armature.h"
#include "engine/base/Clock.h"
#include "tour/Walk.h"
#include "tour/WarlordSteps.h"

namespace {

/// Where there is neither a unit nor a button.
constexpr Point emptyGround{320, 640};

// One hidden ancestor is enough for false. Null counts as seen, which ends the climb above the
// root.
bool isSeen(const Node* node)
{
	return !node || (node->isVisible() && isSeen(node->getParent()));
}

class Novice {
public:
	Novice(Walk& walk, bool takesPictures) : walk_(walk), takesPictures_(takesPictures) {}

	void act()
	{
		// The order decides when several things show at once: with a dialog over a talk, this act
		// answers the dialog and leaves the talk for a later one.
		if (walk_.find<DialogLayer>())
			pressAny({"btn_yes", "btn_ok", "btn_close"});
		else if (walk_.shows("btn_choice1"))
			answer();
		else if (const auto* const talk = walk_.find<AdventureController>())
			read(*talk);
		else if (const Node* const finger = findFinger())
			follow(*finger);
		else if (walk_.shows("txt_name_title"))
			giveName();
		else if (!pressAny({"btn_enter", "btn_request", "btn_make", "btn_select", "btn_next", "btn_ok"}))
			watch();
	}

private:
	/// One picture of each sight, however long it lasts.
	void look(const std::string& sight)
	{
		const std::string name =
		    format("scene %d %s", int(SceneController::sharedController().getTargetScene()), sight.c_str());
		// The name is remembered even when no pictures are taken. It is compared with the last
		// sight alone, so a, b, a gives three pictures.
		if (std::exchange(lastSight_, name) != name && takesPictures_)
			walk_.picture(name);
	}

	bool pressAny(std::initializer_list<const char*> names)
	{
		for (const char* const name : names)
			if (const std::vector<Widget*> all = walk_.findAll(name); !all.empty() && all.front()->isTouchable()) {
				// Taken before `look`, which may run a frame in which the button moves or goes.
				const Point place = all.front()->toWorld(all.front()->getOwnRect().getCenter());
				look(name);
				walk_.tap(place);
				return true;
			}
		// With nothing to press a frame still passes, so that the next act can find a changed
		// scene.
		walk_.frames();
		return false;
	}

	void answer()
	{
		if (!walk_.find<Tutorial209>()) {
			pressAny({"btn_choice2", "btn_choice1"});
			return;
		}
		look("questions");
		// A dialog ends the wait too. If the button isn't there then, `pressAny` just runs a
		// frame, and the next act answers the dialog.
		walk_.until([&] { return walk_.shows("btn_choice0") || walk_.find<DialogLayer>(); }, "the download", 600);
		pressAny({"btn_choice0"});
	}

	void read(const AdventureController& talk)
	{
		if (talk.checkSceneEnd() && talk_.get() != &talk) {
			talk_ = const_cast<AdventureController*>(&talk);
			// Forgotten so that a second talk in the same scene, which has the same name, gets its
			// own picture.
			lastSight_.clear();
			look("talk");
		}
		walk_.tap(emptyGround);
	}

	const Node* findFinger() const
	{
		const Node* topmost = nullptr;
		for (const Ref<Node>& node : walk_.getNodes())
			if (const auto* const armature = as<Armature>(node); armature &&
			                                                     armature->getArmatureName() == "marker_finger" &&
			                                                     isSeen(armature) && armature->toWorld({}) != Point{})
				topmost = armature;
		return topmost;
	}

	void follow(const Node& finger)
	{
		const Point tip = finger.toWorld({});
		if (finger.getParent()->getActionCount() > 0) {
			look("drag");
			walk_.drag(warlords::getCell(walk_, 9), warlords::getCell(walk_, 0));
		} else {
			// Rounded, so that a finger that sways from 100.2 to 100.4 stays one sight.
			look(format("finger %.0f %.0f", tip.x, tip.y));
			walk_.tap(tip);
		}
	}

	void giveName()
	{
		walk_.type("信太郎");
		walk_.type("", 1); // no invitation, whatever somebody has typed here
		pressAny({"btn_ok"});
	}

	void watch()
	{
		static constexpr int tapsForALook = 4;
		// Pictures the 4th, 8th, 12th idle tap and so on; acts of other kinds in between don't
		// reset the count.
		if (++idleTaps_ % tapsForALook == 0)
			look("goes by");
		walk_.tap(emptyGround);
	}

	Walk& walk_;
	const bool takesPictures_;
	std::string lastSight_;
	Weak<AdventureController> talk_;
	int idleTaps_ = 0;
};

} // namespace

void playTutorial(Walk& walk, bool takesPictures)
{
	tutorial::begin(walk);
	tutorial::followToTheEnd(walk, takesPictures);
}

void tutorial::begin(Walk& walk)
{
	walk.beginFresh();
	walk.see("btn_transfer");
	resume(walk);
	walk.until(
	    [&] {
		    device::Movie::skip();
		    return walk.find<AdventureController>() != nullptr;
	    },
	    "the first talk", 120);
}

void tutorial::resume(Walk& walk)
{
	walk.tap("btn_start");
	if (walk.shows("btn_article")) // the terms of use
		walk.tap("btn_ok");
	walk.until([&] { return !walk.shows("btn_start"); }, "the end of the title");
}

void tutorial::followUntil(Walk& walk, const std::function<bool()>& isThere, bool takesPictures)
{
	static constexpr int mostActsInAScene = 500;
	Novice novice(walk, takesPictures);
	TargetScenes scene = TargetScenes::none;
	double realEnd = 0;
	for (int acts = 0; !isThere(); novice.act(), ++acts) {
		const TargetScenes now = SceneController::sharedController().getTargetScene();
		// A new scene gets a new allowance of acts and of real time, so the length of the whole
		// tutorial isn't limited here.
		if (std::exchange(scene, now) != now) {
			acts = 0;
			realEnd = clock::getSteadySeconds() + Walk::leastRealSeconds;
		}
		// Both limits must be passed: a fast machine can spend 500 acts while a file is still
		// being read.
		if (acts > mostActsInAScene && clock::getSteadySeconds() > realEnd)
			walk.giveUp(format("the end of scene %d", int(scene)));
	}
}

void tutorial::followToTheEnd(Walk& walk, bool takesPictures)
{
	followUntil(
	    walk, [&] { return walk.shows("1_4_1_login_bonus"); }, takesPictures);
	// A second wait, since its test would also hold on a home page where the bonus hasn't come up
	// yet.
	followUntil(
	    walk, [&] { return walk.getPageID() == FooterPageID::home && !walk.shows("1_4_1_login_bonus"); },
	    takesPictures);
	walk.closeDialogs();
}
