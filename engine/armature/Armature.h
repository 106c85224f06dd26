// A figure of bones that moves by the movements of its file (docs/armatures.md).
//
// Each bone shows one of its numbered displays: pictures of the file, or any node that was put there. The armature's
// pictures are its own drawing: they take its colour and opacity without any switch.
#pragma once

#include "engine/armature/ArmatureData.h"
#include "engine/graphics/Frame.h"
#include "engine/scene/Node.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Armature;

enum class MovementEvent { start = 0, complete = 1, loopComplete = 2 };

class Bone : public Object {
public:
	const std::string& getName() const { return name_; }
	Armature* getArmature() const { return armature_; }

	/// The display that shows, or -1 for none; by hand, until the movement changes it.
	int getDisplayIndex() const { return shown_; }
	void showDisplay(int index);
	int getDisplayCount() const;

	/// Any node becomes display `index`: a label, a sprite, another armature, a tree. It stays over changes of movement,
	/// follows the bone's place, scale, rotation and z, and keeps its own anchor. An armature put here runs and sends
	/// events like any other; whatever hangs deeper is drawn, but is not on stage.
	void setDisplay(int index, Ref<Node> node);
	/// The node of a display, or null when there is none; a picture of the file is none until it is asked for.
	Node* getDisplay(int index) const;
	/// Of the display that shows.
	Node* getShownDisplay() const { return getDisplay(shown_); }

	/// Other pictures for a display; false when it has none or the picture is missing.
	bool setDisplayFrame(int index, std::string_view frameName);
	bool setDisplayFile(int index, std::string_view file);
	void setDisplayVisible(int index, bool visible);
	void setDisplayScale(int index, float x, float y);

	/// On: a node put in takes the bone's opacity as its own, so movements fade it. Off at the start.
	void setCascadeOpacity(bool on) { cascadeOpacity_ = on; }

	/// The bone's place in the armature as it stands now.
	const Transform& getTransform() const { return transform_; }
	int getOpacity() const { return opacity_; }

	/// Left alone by the movements; for bones added by the game.
	void setZOrder(int z);
	void setPosition(Point position);

private:
	friend class Armature;
	Bone(Armature* armature, std::string name) : name_(std::move(name)), armature_(armature) {}

	struct Display;
	std::vector<Display> displays_;
	std::string name_;
	Armature* armature_; // holds the bone; null once it has gone
	Transform transform_;
	int shown_ = -1, opacity_ = 255, z_ = 0;
	bool cascadeOpacity_ = false;
};

class Armature : public Node {
public:
	/// By the armature's name. An unknown one gives an empty armature: it shows nothing, has no bones, and ends whatever it
	/// is told to play in the next frame. Whoever must know asks armatures::has first.
	static Ref<Armature> create(std::string_view name = {});
	Armature();
	~Armature() override;
	bool init(std::string_view name);

	const std::string& getArmatureName() const;

	// --- playing -------------------------------------------------------------------------------------------------------

	enum class Loop { fromData = -1, no = 0, yes = 1 };

	/// Always from the first frame, also the movement that runs. "Start" comes inside the call. An unknown movement keeps
	/// the pose, logs once, and completes in the next frame.
	void play(std::string_view movement, Loop loop = Loop::fromData);
	void play(int index, Loop loop = Loop::fromData);
	void pause();
	void goOn();
	/// Ends the movement without an event; the pose stays.
	void stop();

	/// The pose is right at once; frames beyond the end show the last one. No event fires. Cheap: battle pictures are moved
	/// this way in every frame.
	void goToFrameAndHold(int frame);
	void goToFrameAndPlay(int frame);

	/// By hand, for armatures that are not on stage.
	void advance(float seconds);

	/// Of the movement that runs or ran last; empty before the first.
	const std::string& getMovement() const;
	int getFrame() const;
	/// The movement has ended and doesn't loop, or none was ever started.
	bool isComplete() const;
	bool isPaused() const;
	/// 1 at the start.
	void setSpeed(float factor);

	int getMovementCount() const;
	std::vector<std::string> getMovementNames() const;

	// --- events ----------------------------------------------------------------------------------------------------------

	/// Start comes inside `play`; complete and loop complete in a later frame. The handler may play the next movement, set
	/// another listener or remove the armature. Can be set, changed and dropped (none) at any time.
	void setMovementEvent(Callback<Armature*, MovementEvent, const std::string&> listener);
	/// Once a pass: the bone, the event's text, its frame, and the frame that is reached now.
	void setFrameEvent(Callback<Bone*, const std::string&, int, int> listener);

	// --- bones -----------------------------------------------------------------------------------------------------------

	Bone* getBone(std::string_view name) const;
	std::vector<Ref<Bone>> getBones() const;
	/// A new bone under another ("" = under the armature), left alone by the movements. Put its display in with setDisplay.
	Bone* addBone(std::string name, std::string_view parent = {}, int z = 0);
	void removeBone(std::string_view name);

	/// Around everything that shows, in the armature's space.
	Rect getBounds() const;

	void onEnter() override;
	void onExit() override;
	void draw(Canvas& canvas) override;

private:
	struct Player;
	std::unique_ptr<Player> player_;
};

} // namespace engine
