// The fusion page, one button at a time. The plan is in the data pool already, and the server fuses when it hears of
// the progress.
#pragma once

#include "Classes/Tutorial/Guide/TutorialArrowLayer.h"
#include "Classes/WithFooterScene/Busyou/Gousei/BusyouGouseiLayer.h"

class TutorialBusyouGouseiLayer : public BusyouGouseiLayer {
public:
	void onEnter() override;

protected:
	Ref<BusyouSelectUIWidget> createInstanceBusyouSelectUIWidget() override;
	Ref<BusyouSelectCardsUIWidget> createInstanceBusyouSelectCardsUIWidget() override;

	// The player has pressed what the finger showed.
	void popup_busyou_base() override;
	void popup_busyou_material(int slot) override;
	void checkAndExec() override;

	// What that press has begun is over: the next step follows.
	void shortPressedCallback() override;
	void onCallPlanHttpSuccess() override;
	void endKyouka() override;
	void endSinka() override;

	void callPlan() override { onCallPlanHttpSuccess(); }
	void callKyouka() override;
	void callSinka() override;

private:
	/// Strengthening and evolution go the same way.
	enum class TUTO_MODE { opening, base, material, start, closing, leaving };

	void setTutoMode(TUTO_MODE step);
	void nextTutoMode() { setTutoMode(TUTO_MODE(int(step_) + 1)); }
	void endTutoMode();
	void pointAt(const char* button);
	void pointAtStart();

	const Ref<TutorialArrowLayer> finger_ = TutorialArrowLayer::create();
	TUTO_MODE step_ = TUTO_MODE::opening;
};
