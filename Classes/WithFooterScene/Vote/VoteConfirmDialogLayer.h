// Asks how many of his tickets the player gives a candidate, and casts them.
#pragma once

#include "engine/scene/Layer.h"
#include "engine/ui/LayoutGroup.h"
#include "util/Game.h"

class VoteConfirmDialogLayer : public Layer {
public:
	static Ref<VoteConfirmDialogLayer> create(int cardID) { return make<VoteConfirmDialogLayer>(cardID); }
	bool init(int cardID);
	using Layer::init;

	/// Puts it into the running scene.
	void show();
	/// The votes have been counted.
	Callback<> onVoted;

private:
	using Self = VoteConfirmDialogLayer;

	/// The tag is the step. The count goes round, from all tickets to none.
	void pushArrow(Widget* button);
	void showCount();
	void pushBack();
	void pushVote();
	void onSuccess();
	void close() { removeFromParent(); }

	Ref<LayoutGroup> group_;
	int cardID_ = 0, count_ = 0, most_ = 0;
};
