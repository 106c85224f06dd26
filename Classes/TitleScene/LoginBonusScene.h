// Presents the login bonuses that the server has granted, one after another: a stamp falls on today's field of the
// sheet, the item slides in, and then what waits tomorrow. The player taps through it. The home page follows.
#pragma once

#include "Classes/kamostudioUtil/AnimeLoader.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Sprite.h"
#include "engine/ui/LayoutGroup.h"
#include "model/LoginBonusData.h"
#include "util/Game.h"

class LoginBonusScene : public Layer {
public:
	static Ref<Scene> scene();
	static Ref<LoginBonusScene> create() { return make<LoginBonusScene>(); }

	void onEnterTransitionDidFinish() override;

private:
	/// What one bonus shows: a sheet of days, or the sum of all logins.
	struct Page {
		Ref<LoginBonusData> data;
		Ref<Widget> widget;
		// These may be missing.
		Ref<Widget> window; // of today's item, later tomorrow's
		Ref<Node> stamp;    // today's, hidden until it has fallen
	};
	// --- building ----------------------------------------------------------------------------------------------------

	void initLayer();
	void initButton();
	void initAnimations();
	static bool hasItem(const LoginBonusData& bonus);
	void fillTotal(Widget& widget, const LoginBonusData& bonus);
	void fillSheet(int page);
	/// Of that day (from 0), or with −1 as an outlook on the next one.
	void setGetItemWindow2(int day, int id, int type, int number, int page);

	// --- the course of a page; `phase_` decides what a tap does ------------------------------------------------------

	enum Phase {
		stamping = 0,
		shaking = 1,
		stamped = 2, // a tap brings the item
		itemComes = 3,
		itemShown = 4, // a tap takes it away
		itemGoes = 5,
		nextComes = 6,
		nextShown = 7, // a tap leads on
		ended = 8
	};

	void changeBonusType(int page);
	void phase1();
	void onAnimFinish(Armature* stamp, MovementEvent event);
	void phase2();
	void phase2_1();
	void phase3();
	void phase4();
	void phase5();
	void phase6();
	void phase7();
	void phaseTotal1();
	void phaseEnd();
	void pushNextButton();

	void waitForTap(Phase phase);
	void slide(Widget* widget, Point to, float rest, Callback<Node*> next);
	static void updateDataPool();

	// --- the shake ---------------------------------------------------------------------------------------------------

	/// No frames (0 or less) means until `quakeStop`. A running one goes on undisturbed.
	void quakeStart(float amplitude, int frames);
	void quakeStop();
	void quakefunc();

	Ref<LayoutGroup> group_;
	std::vector<Page> pages_;
	int page_ = 0;
	int phase_ = stamping;

	Point in_, right_, left_; // where item windows rest, come from and go to
	Ref<AnimeLoader> loaders_[3];
	Ref<Armature> stampFalls_, prompt_;

	float quakeAmplitude_ = 0;
	int quakeFramesLeft_ = 0, quakeFrame_ = 0;
};
