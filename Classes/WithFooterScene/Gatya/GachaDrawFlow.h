// The way of a page from its draw button to the draw's show: the check of the card box, the question, the request.
// One draw is under way at a time.
#pragma once

#include "Classes/layer/DialogLayer.h"
#include "engine/scene/Node.h"

class FooterSceneMainLayerBase;

class GachaDrawFlow : public Object {
public:
	static Ref<GachaDrawFlow> create(FooterSceneMainLayerBase* page) { return make<GachaDrawFlow>(page); }

	bool init(FooterSceneMainLayerBase* page);

	void checkGachaPlayable(int gachaID);
	/// From the question until No, or an error.
	bool isBusy() const { return isBusy_; }

	/// Tells why the last request has drawn nothing.
	static void showError(int gachaID, DialogLayer::Answer retry);
	static void showEnded(const std::string& offerName);

	/// The server's error codes.
	static constexpr int offerEnded = 600, tooFewStones = 604;

private:
	void gachaPlayYesNoDialog(int gachaID);
	void onGachaDialogOk(Node* choice);
	void onGachaDialogCancel() { isBusy_ = false; }
	void send();
	void onSuccess();
	void onError();

	Weak<FooterSceneMainLayerBase> page_;
	int gachaID_ = 0, count_ = 1;
	bool isBusy_ = false;
};
