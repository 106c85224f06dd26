/*
 * Plays the hub with made-up touches, driven by the scheduler from create on. The phases run in a
 * circle: in idle, runStep picks the next step of the chosen test after more than 0.3 s, setTap
 * notes a place and turns to press, and release leads back to idle. The gacha and sale tests
 * remember where they are in a step counter each, while the footer tests need none.
 */
#include "Classes/Debug/QVAutoTestManager.h"

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "engine/scene/Scheduler.h"
#include "engine/scene/Stage.h"

static constexpr float phaseSeconds = 0.3f;

static QVAutoTestManager* current = nullptr;

Ref<QVAutoTestManager> QVAutoTestManager::create()
{
	Ref<QVAutoTestManager> tester(new QVAutoTestManager);
	current = tester;
	Scheduler::get().every({tester, &QVAutoTestManager::update});
	return tester;
}

QVAutoTestManager::~QVAutoTestManager()
{
	// A later tester may have taken the place already; an older one that goes then must not clear
	// it.
	if (current == this)
		current = nullptr;
}

QVAutoTestManager* QVAutoTestManager::getInstance()
{
	return current;
}

void QVAutoTestManager::setTestType(AutoTestType type)
{
	type_ = type;
	// The phase is left alone, so a press under way still gets its release.
	gachaStep_ = saleStep_ = 0;
}

void QVAutoTestManager::setTap(float x, float y)
{
	const Screen& screen = Stage::get().getScreen();
	const Size frame = screen.getFrameSize(), design = screen.getDesignSize();
	const auto scale = double(screen.getScale());
	LOG_INFO("framesize %f,%f", double(frame.width), double(frame.height));
	LOG_INFO("visiblesize %f,%f", double(design.width), double(design.height));
	LOG_INFO("getdesign %f,%f", double(design.width), double(design.height));
	LOG_INFO("scale %f,%f", scale, scale);
	// Press and release of one tap share this number, and the next tap gets a new one.
	++touchId_;
	// The stage counts from the bottom. With a design height of 960, a y of 920 becomes 40.
	tap_ = {x, design.height - y};
	phase_ = Phase::press;
	elapsed_ = 0;
}

void QVAutoTestManager::update(float seconds)
{
	elapsed_ += seconds;
	switch (phase_) {
	case Phase::idle:
		if (elapsed_ > phaseSeconds) {
			// Reset before the step, so that a step without a tap also waits its full time before
			// the next.
			elapsed_ = 0;
			runStep();
		}
		break;
	case Phase::press:
		Stage::get().press(touchId_, tap_);
		elapsed_ = 0;
		phase_ = Phase::release;
		LOG_INFO("touchdown");
		break;
	case Phase::release:
		if (elapsed_ >= phaseSeconds) {
			Stage::get().release(touchId_, tap_);
			elapsed_ = 0;
			phase_ = Phase::idle;
			LOG_INFO("touchup");
		}
		break;
	}
}

// --- the tests -------------------------------------------------------------------------------------------------------

void QVAutoTestManager::runStep()
{
	// Without a hub the test waits, and its step counters stay as they are.
	const WithFooterScene* const hub = WithFooterScene::getInstance();
	if (!hub)
		return;
	const int page = hub->getNowPageID();
	switch (type_) {
	case AutoTestType::none:
		break;
	case AutoTestType::footer:
		if (page == FooterPageID::home)
			setTap(53, 920);
		break;
	case AutoTestType::footerWarlords:
		setTap(400, 920);
		break;
	case AutoTestType::gacha:
		testGacha(page);
		break;
	case AutoTestType::sale:
		testSale(page);
		break;
	}
}

void QVAutoTestManager::testGacha(int page)
{
	switch (gachaStep_) {
	case 0:
	case 1:
	case 2: // the offer, and its questions
	case 3:
	case 4:
		// Steps 0 to 4 wait for the offer's page: three taps in the middle, then two at (480,
		// 910).
		if (page != FooterPageID::gachaTop)
			return;
		if (gachaStep_ < 3)
			setTap(320, 540);
		else
			setTap(480, 910);
		++gachaStep_;
		break;
	case 5: // through the show, to its result
		// Repeats this tap until the result page is seen. The step after it does the same until
		// the offer is back, and then the round begins anew.
		setTap(320, 480);
		if (page == FooterPageID::gachaResult)
			++gachaStep_;
		break;
	default: // back
		setTap(300, 930);
		if (page == FooterPageID::gachaTop)
			gachaStep_ = 0;
	}
}

void QVAutoTestManager::testSale(int page)
{
	// Steps without a tap only let time pass.
	static constexpr int chooseFirst = 1, chooseSecond = 9, last = 25;
	static constexpr struct {
		int step;
		Point at;
	} taps[] = {
	    {chooseFirst, {100, 400}}, {chooseSecond, {550, 200}}, {11, {440, 860}}, {22, {320, 860}}, {23, {320, 860}}};

	// Only the first step looks at the page; from then on the round runs by count alone.
	if (saleStep_ == 0 && page != FooterPageID::warlordSale)
		return;
	for (const auto& tap : taps)
		if (tap.step == saleStep_)
			setTap(tap.at.x, tap.at.y);
	// The steps run 0, 1, 9, 10 and so on to 25, then 0 again: 19 in a round, with taps at 1, 9,
	// 11, 22 and 23.
	saleStep_ = saleStep_ == chooseFirst ? chooseSecond : saleStep_ == last ? 0 : saleStep_ + 1;
}
