// The loading door. It closes over the screen, shows a tip or a ranking, and tells its owner to go to work; when the
// owner has finished, it opens and goes.
//
//     auto door = ProgressLoadingLayer::create();
//     door->setOwner({this, &Hub::onDoorLoadingEvent});
//     addChild(door, 1000000);
//
//     void Hub::onDoorLoadingEvent(Node* door, ProgressLoadingEvent event)
//     {
//         if (event == ProgressLoadingEvent::closed)
//             …                              // work, then finishLoading(), now or later
//     }
#pragma once

#include "engine/armature/Armature.h"
#include "engine/scene/Layer.h"
#include "engine/ui/LayoutGroup.h"
#include "util/Game.h"

/// `closed`: the door is closed and the tip is up, the work may begin. `opened`: it is open again, the overlay is gone.
enum class ProgressLoadingEvent { closed = 0, opened = 1 };

class ProgressLoadingLayer : public Layer {
public:
	static constexpr int layerTag = 21345;
	static constexpr int doorTag = 1000, loadingTag = 1001;

	/// Starts open and closes on the screen.
	static Ref<ProgressLoadingLayer> create();
	/// Starts closed, with its tip already up: for a new scene that goes on where the last one closed the door.
	static Ref<ProgressLoadingLayer> createWithClose();
	bool init(bool isClosed);

	void setOwner(Callback<ProgressLoadingLayer*, ProgressLoadingEvent> owner) { owner_ = owner; }
	/// On at the start.
	void setTipsEnabled(bool on) { hasTips_ = on; }

	/// The owner's work is done.
	void finishLoading();

	/// Is a door on the screen? Back keys and busy overlays keep quiet then.
	static bool isShowedProgress() { return shown_ > 0; }
	/// The door in that node, else the one in the running scene, else null.
	static ProgressLoadingLayer* getCurrentProgressLoading(const Node* node = nullptr);

	/// Puts up the tip that the server names ("tips_id"), or a random one, in place of the last.
	void showTips();

	~ProgressLoadingLayer() override;
	void onEnter() override;
	void onEnterTransitionDidFinish() override;
	void onExit() override;
	bool touchBegan(Touch&) override { return true; }

private:
	enum class State { closing, startsClosed, closed, working, opening, gone };

	void startDoor();
	void onMovement(Armature* door, MovementEvent event);
	void delayTipsShowEnd();
	void showLoading();
	void tell(ProgressLoadingEvent event);
	Armature* getDoor() const { return getChildByTag<Armature>(doorTag); }

	void removeTips();
	/// At random, unless the last scene's door stands closed: then the player still reads its tip.
	int choosePictureTip() const;
	/// False, with a log line, when the layout can't be read.
	bool loadTips(const std::string& layout);
	void showPictureTip(int tip);
	void showRanking(int tip, const Array* rows);
	static Ref<Widget> createRankPanel(int tip, int row, const Array* values);

	static inline int shown_ = 0;
	/// The picture tip behind a door that hasn't opened again; 0 for none.
	static inline int closedWith_ = 0;

	State state_ = State::closing;
	bool startsClosed_ = false, hasTips_ = true;
	Callback<ProgressLoadingLayer*, ProgressLoadingEvent> owner_;
	Ref<LayoutGroup> tips_;
};
