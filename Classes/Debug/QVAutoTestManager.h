// Plays the hub by itself, for developers: taps at fixed places, again and again, with a press and a release 0.3 s
// apart. At most one is in use, the last one made.
#pragma once

#include "util/Game.h"

enum class AutoTestType { none = 0, footer = 1, footerWarlords = 2, gacha = 3, sale = 4 };

class QVAutoTestManager : public Object {
public:
	static Ref<QVAutoTestManager> create();
	~QVAutoTestManager() override;

	/// The one in use, or null.
	static QVAutoTestManager* getInstance();

	/// Begins the test anew.
	void setTestType(AutoTestType type);
	/// Taps at a place of the design area, counted from its upper left corner. The press comes with the next update.
	void setTap(float x, float y);
	void update(float seconds);

private:
	enum class Phase { idle, press, release };
	QVAutoTestManager() = default;
	void runStep();
	void testGacha(int page);
	void testSale(int page);

	AutoTestType type_ = AutoTestType::none;
	float elapsed_ = 0;
	Phase phase_ = Phase::idle;
	int touchId_ = 0;
	Point tap_;
	int gachaStep_ = 0, saleStep_ = 0;
};
