// Who may see the player's castle? The dialog offers what the current range can be changed to. A choice is told as the
// notice "EVENT_CASTLE_DISCLOSURE_RANGE" with a dictionary that holds it as "range".
#pragma once

#include "Classes/kamostudioUtil/kamostudioBasePopup.h"

class CastleRangeDialogLayer : public Layer {
public:
	enum Range { notChosen = -1, onlyMe = 0, guild = 1, everyone = 2 };

	static Ref<CastleRangeDialogLayer> create(int currentRange);
	bool init(int currentRange);
	/// Puts it into the running scene.
	void show();

private:
	struct Choices;
	static const Choices* getChoices(int currentRange);
	void choose(Widget* button);
};
