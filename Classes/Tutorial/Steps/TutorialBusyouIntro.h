// A picture book of nine famous warlords. A tap on one shows him at full size, and the guide tells of him.
#pragma once

#include "Classes/Tutorial/Guide/TutorialUtil.h"
#include "engine/ui/LayoutGroup.h"

class TutorialBusyouIntro : public Layer {
public:
	/// Hidden.
	static Ref<TutorialBusyouIntro> create() { return make<TutorialBusyouIntro>(); }
	bool init() override;

	/// The player has seen enough.
	void setEndCallback(Callback<TutorialBusyouIntro*> onEnd) { onEnd_ = onEnd; }
	void setVisibleLayer(bool isShown);
	void setVisibleMenu(bool isShown);
	/// 1 to 9.
	void popupBusyou(int number);

private:
	void setVisiblePickup(bool isShown);
	void onBusyouButton(Widget* button);
	void onBusyouBack();
	void onEndBusyouIntro();

	Ref<LayoutGroup> group_;
	Ref<Widget> pickup_;
	Weak<TutorialMessage> window_;
	Callback<TutorialBusyouIntro*> onEnd_;
};
