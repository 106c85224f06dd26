// A picture book of nine famous warlords. A tap on one shows him at full size, and the guide tells of him.
#pragma once

#include "Classes/Tutorial/Guide/TutorialUtil.h"
#include "engine/ui/LayoutGroup.h"

class TutorialBusyouIntro : public Layer {
public:
	/// Hidden until `setVisibleLayer`.
	static Ref<TutorialBusyouIntro> create() { return make<TutorialBusyouIntro>(); }
	bool init() override;

	/// The player has seen enough.
	void setEndCallback(Callback<TutorialBusyouIntro*> onEnd) { onEnd_ = onEnd; }
	void setVisibleLayer(bool isShown);
	void setVisibleMenu(bool isShown);
	/// Opens one of the nine, from 1 on.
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
