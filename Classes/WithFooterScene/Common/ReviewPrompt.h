// Asks the player for a review in the store. When he agrees, the server is told and the store's page opens.
//
//     const Ref<ReviewPrompt> prompt = ReviewPrompt::create();
//     prompt->onFinished = {this, &BattleResult::checkAndOpenEtcPopup};
//     addChild(prompt, 1, tag);
//
// It opens when it enters the stage, and removes itself when all is done.
#pragma once

#include "Classes/kamostudioUtil/kamostudioBasePopup.h"
#include "engine/scene/Layer.h"
#include "sound/SoundID.h"

class ReviewPrompt : public Layer {
public:
	static constexpr int usualRequestTag = 2020;

	static Ref<ReviewPrompt> create(int requestTag = usualRequestTag) { return make<ReviewPrompt>(requestTag); }
	bool init(int requestTag);

	/// After a draw: in the running scene, with the words about a lucky draw. Only if the draw's reply asks for it, and
	/// never in the tutorial.
	static bool isOpenReviewDialog();
	static void openStoreInductionPopUp();

	/// Either button has been pressed, and the popup closes.
	Callback<> onAnswered;
	/// The end: after No, or after the server's reply, good or bad.
	Callback<> onFinished;

	void onEnter() override;
	void onExit() override;

private:
	void reviewPopUp_ok_button_push(Object* sender);
	void reviewPopUp_ng_button_push(Object* sender);
	/// False for a button of another popup.
	bool takeAnswer(const Object* sender, SoundID sound);
	void onReviewStoreHttpSuccess();
	void finishReviewPopup();

	int requestTag_ = usualRequestTag;
	Ref<kamostudioBasePopup> popup_;
};
