// A scene that runs a script of the tutorial: backgrounds, talks, answers and a finger. A script has numbered slots,
// each with one action (TutoAct.h). It begins at slot 0; a jump takes effect in the next tick, and a slot that ends
// without one leaves the script idle.
#pragma once

#include "Classes/TargetScenes.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Sprite.h"
#include "engine/ui/LayoutGroup.h"
#include "util/Game.h"

#include <map>

class TutoActBase;
class TutorialArrowLayer;
class TutorialMessage;

class TutorialSequence : public LayoutGroup {
public:
	enum class ARROW_TYPE { none, still, tapping, tappingWithCaption, longPress };
	static constexpr int choiceZ = 20;

	// --- the scripts (TutorialScripts.cpp); each ends by reporting the progress and going on to the target -----------

	/// The opening, the awakening, the way to the first draw, and a first look at siege and guild war.
	static Ref<Scene> scene202(TargetScenes target, int progress);
	static Ref<Scene> scene205(TargetScenes target, int progress);
	static Ref<Scene> scene301(TargetScenes target, int progress);
	static Ref<Scene> scene601_3(TargetScenes target, int progress);
	/// The long lessons on siege (8xx) and guild war (10xx), to which no road leads.
	static Ref<Scene> scene801(TargetScenes target, int progress);
	static Ref<Scene> scene804(TargetScenes target, int progress);
	static Ref<Scene> scene1001(TargetScenes target, int progress);
	static Ref<Scene> scene1003(TargetScenes target, int progress);
	static Ref<Scene> scene1004_a(TargetScenes target, int progress);
	static Ref<Scene> scene1004_c(TargetScenes target, int progress);
	static Ref<Scene> scene1005(TargetScenes target, int progress);
	/// A scene without a script, for whoever fills the slots himself.
	static Ref<Scene> scene(TargetScenes target, int progress);

	// --- slots -------------------------------------------------------------------------------------------------------

	static Ref<TutorialSequence> create() { return make<TutorialSequence>(); }
	TutorialSequence();
	~TutorialSequence() override;
	bool init() override;

	void setAction(int slot, Ref<TutoActBase> action);
	/// From its beginning. An empty slot changes nothing.
	void playAction(int slot);
	void nextAction(int slot) { pendingSlot_ = slot; }
	bool isJumping() const { return pendingSlot_.has_value(); }

	// --- what actions do ---------------------------------------------------------------------------------------------

	void setBGWithFade(const std::string& file, float seconds, Callback<> onEnd);
	void setMessage(int talk, int backView, int kind, bool remains, Callback<> onEnd);
	/// From `resetTouch` on all touches are swallowed, until `isTouch` has told of one.
	void resetTouch() { isTouched_ = false, swallows_ = true; }
	bool isTouch();
	void setArrow(ARROW_TYPE type, const std::string& nodeName, Point tip);
	void setArrowType(ARROW_TYPE type);
	/// The name is only kept: the finger can't follow a node.
	void setArrowNode(const std::string& nodeName);

	void onEnter() override;
	void onExit() override;
	void update(float seconds) override;
	bool touchBegan(Touch& touch) override;
	void touchEnded(Touch& touch) override;

private:
	void onFadeEnd();
	void onMessageEnd() { onMessageEnd_(); }

	std::map<int, Ref<TutoActBase>> slots_;
	std::optional<int> pendingSlot_;
	Weak<TutoActBase> current_;

	Ref<Layer> backgrounds_, top_;
	Ref<Sprite> background_, incoming_;
	Ref<TutorialMessage> window_;
	Ref<TutorialArrowLayer> arrow_;
	std::string arrowNode_;
	Callback<> onFadeEnd_, onMessageEnd_;
	bool isTouched_ = false, swallows_ = false;
};
