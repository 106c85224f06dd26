// A figure of bones that moves by the movements of its file (docs/armatures.md).
//
// Each bone shows one of its numbered displays: pictures of the file, or any node that was put there. The armature's
// pictures are its own drawing: they take its colour and opacity without any switch. Its (0, 0) lies at its position,
// whatever its anchor.
#pragma once

#include "engine/armature/ArmatureData.h"
#include "engine/graphics/Canvas.h"
#include "engine/graphics/Frame.h"
#include "engine/scene/Node.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Armature;
class Sprite;
struct BonePose;

enum class MovementEvent { start = 0, complete = 1, loopComplete = 2 };

class Bone : public Object {
public:
	~Bone() override;

	const std::string& getName() const { return name_; }
	/// Null once it has gone, or the bone was removed from it.
	Armature* getArmature() const { return armature_; }

	/// The display that shows, or -1 for none; by hand, until a movement names another one.
	int getDisplayIndex() const;
	void showDisplay(int index);
	int getDisplayCount() const;

	/// Any node becomes display `index`: a label, a sprite, another armature, a tree. It stays over changes of
	/// movement, follows the bone's place, scale, rotation and z, and keeps its own anchor. An armature put here runs
	/// and sends events like any other; whatever hangs deeper is drawn, but is not on stage. None empties the display.
	void setDisplay(int index, Ref<Node> node);
	/// The node of a display, or null when it is empty. A picture of the file becomes a sprite when it is asked for,
	/// which can be scaled, hidden and given another frame; its colour and opacity stay the armature's.
	Node* getDisplay(int index);
	/// Of the display that shows.
	Node* getShownDisplay() { return getDisplay(getDisplayIndex()); }

	/// Other pictures for a display; false when it is no picture or the new one is missing.
	bool setDisplayFrame(int index, std::string_view frameName);
	bool setDisplayFile(int index, std::string_view file);
	void setDisplayVisible(int index, bool visible);
	void setDisplayScale(int index, float x, float y);

	/// On: a node put in takes the bone's opacity as its own, so movements fade it. Off at the start.
	void setCascadeOpacity(bool on);

	/// The bone's place in the armature as it stands now.
	const Transform& getTransform() const;
	int getOpacity() const;

	/// For bones added by the game, which the movements leave alone.
	void setZOrder(int z);
	void setPosition(Point position);

private:
	friend class Armature;
	struct Display;

	Bone(Armature* armature, std::string name, Bone* parent, int index, int order);
	Display* find(int index);
	bool setPicture(int index, Frame frame);
	void take(const BonePose& pose, int displayKey, unsigned play);
	void show(int index);
	void fadeDisplays();
	void drawDisplay(Canvas& canvas, const Transform& armature);
	Canvas::Paint getPaint(Color color, int opacity) const;
	void tint(Node& node) const;
	Rect getShownRect();
	void leave();

	std::string name_;
	Armature* armature_; // holds the bone
	Bone* parent_;
	const int index_; // among the bones of the file, or -1
	const int order_; // decides between bones of the same z
	std::vector<Display> displays_;
	std::unique_ptr<BonePose> pose_; // as its parent sees it
	Transform transform_;
	int shown_ = -1;
	bool cascadeOpacity_ = false;

	// What `showDisplay` chose, and the play and key at that time: it holds until another key names a display.
	bool isByHand_ = false;
	int chosen_ = -1, keyWhenChosen_ = -1, keyNow_ = -1;
	unsigned playWhenChosen_ = 0, playNow_ = 0;
};

class Armature : public Node {
public:
	/// By the armature's name. An unknown one gives an empty armature: it shows nothing, has no bones, and ends
	/// whatever it is told to play in the next frame. Whoever must know asks armatures::has first.
	static Ref<Armature> create(std::string_view name = {});
	Armature();
	~Armature() override;
	bool init() override { return true; }
	bool init(std::string_view name);

	const std::string& getArmatureName() const;

	// --- playing ---------------------------------------------------------------------------------------------------

	enum class Loop { fromData = -1, no = 0, yes = 1 };

	/// Always from the first frame, also the movement that runs. "Start" comes inside the call. An unknown movement
	/// keeps the pose, logs once, and completes in the next frame.
	void play(std::string_view movement, Loop loop = Loop::fromData);
	void play(int index, Loop loop = Loop::fromData);
	void pause();
	void goOn();
	/// Ends the movement without an event; the pose stays.
	void stop();

	/// The pose is right at once; frames beyond the end show the last one. No event fires. Cheap: battle pictures are
	/// moved this way in every frame.
	void goToFrameAndHold(int frame);
	/// Events of that frame and later ones come; those before it don't.
	void goToFrameAndPlay(int frame);

	/// By hand, for armatures that are not on stage.
	void advance(float seconds);

	/// Of the movement that runs or ran last; empty before the first.
	const std::string& getMovement() const;
	int getFrame() const;
	/// The movement has ended and doesn't loop, or none was ever started.
	bool isComplete() const;
	bool isPaused() const;

	int getMovementCount() const;
	std::vector<std::string> getMovementNames() const;

	// --- events ----------------------------------------------------------------------------------------------------

	/// Start comes inside `play`; complete and loop complete in a later frame. The handler may play the next movement,
	/// set another listener or remove the armature. Can be set, changed and dropped (none) at any time.
	void setMovementEvent(Callback<Armature*, MovementEvent, const std::string&> listener);
	/// Once a pass: the bone, the event's text, its frame, and the frame that is reached now.
	void setFrameEvent(Callback<Bone*, const std::string&, int, int> listener);

	// --- bones -----------------------------------------------------------------------------------------------------

	Bone* getBone(std::string_view name) const;
	/// A new bone under another ("" = under the armature), left alone by the movements. Put its display in with
	/// setDisplay. One that is there already is given back; null when the parent is missing.
	Bone* addBone(std::string name, std::string_view parent = {}, int z = 0);
	/// With the bones below it.
	void removeBone(std::string_view name);

	/// Around everything that shows, in the armature's space.
	Rect getBounds() const;

	void removeChild(Node* child, bool cleanUp = true) override;
	void onEnter() override;
	void draw(Canvas& canvas) override;

protected:
	bool actsWhileHung() const override { return true; }

private:
	friend class Bone;
	struct Player;

	/// Brings the bones to where the movement stands; they wait until somebody looks.
	void pose() const;
	/// After a change to the bones or to what they show.
	void bonesChanged();
	void tickOnStage(float seconds);
	void tick(float seconds);

	std::unique_ptr<Player> player_;
};

} // namespace engine
