// An armature that moves with the frames of the game's logic, not with the clock. In each logic frame its owner calls
// `frameUpdate`, then `viewUpdate`: the first pair shows the start frame, each later one the next.
//
//     image->setAnimeEditerData(file, "unit_12", "anim1");
//     …
//     image->frameUpdate();
//     image->viewUpdate();
//
// Loads are counted by `loadingCount`. While one runs the image waits; once it has failed the image counts its frames
// and posts its notices as usual, with nothing drawn, so that nobody waits for it in vain.
#pragma once

#include "Classes/kamostudioUtil/loadingCount.h"
#include "engine/armature/Armature.h"
#include "engine/scene/Sprite.h"
#include "util/Game.h"

class AnimeEditerImage : public Sprite {
public:
	/// The armature is the child with this tag.
	static constexpr int armatureTag = 10001;

	static Ref<AnimeEditerImage> create();
	~AnimeEditerImage() override;

	/// File, armature and movement. The image then starts at frame 0 and counts on without an end, until somebody sets
	/// one.
	void setAnimeEditerData(const std::string& file, const std::string& dataName, const std::string& movement);
	/// The same, read in the background. "EVENT_ANIME_EDITER_IAMGE_LOAD_FINISH" with the image tells when it is there.
	void setAnimeEditerDataAsync(const std::string& file, const std::string& dataName, const std::string& movement);

	/// Builds the armature, when its file is there.
	virtual void imageloaded();
	/// One logic frame.
	virtual void frameUpdate();
	/// Shows the frame that is reached.
	virtual void viewUpdate();

	void changeDataName(const std::string& name) { dataName_ = name; }
	/// The movement that is played from the next start on.
	void changeActionName(const std::string& movement) { movement_ = movement; }
	void setLoopFlag(bool loop) { isLooping_ = loop; }

	/// Puts a node in as one display of a bone.
	void chageTextureForBoneData(std::string_view bone, int display, Ref<Node> node);
	/// What the bone shows now, or null.
	Node* getNodeForBoneData(std::string_view bone) const;

	/// Null until it is loaded.
	Armature* getArmature() const { return getChildByTag<Armature>(armatureTag); }
	bool isLoaded() const { return state_ == State::loaded; }
	int getCurrentFrame() const { return current_; }
	int getStartFrame() const { return start_; }
	int getEndFrame() const { return end_; }

	void draw(Canvas&) override {}

protected:
	enum class State { empty, loading, loaded, failed };

	/// Nothing more to wait for: frames count.
	bool isCounting() const { return state_ == State::loaded || state_ == State::failed; }
	/// Frames are compared as unsigned numbers: the end −1 is never reached.
	bool isPastEnd() const { return unsigned(current_) > unsigned(end_); }
	/// Starts the movement anew and holds it.
	void hold(Armature& armature) const;
	void setArmature(bool logs);

	std::string dataName_, movement_;
	State state_ = State::empty;
	bool isLooping_ = true;
	bool isStepping_ = false; // a frame has been shown, so the next update steps on
	int current_ = 0, start_ = 0, end_ = 0;

private:
	void startLoading(const std::string& dataName, const std::string& movement);
	void backgroundLoaded();
	void imageloadedFinish(Object* image);
	void stopCounting();

	Weak<loadingCount> counter_; // where its load is counted
	int awaited_ = 0;            // background loads whose answer is still to come
};
