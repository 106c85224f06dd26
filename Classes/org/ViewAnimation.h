// Moves, scales, turns and fades one sprite along key frames, a step at each logic frame.
//
//     animation->setAnimation(0, 0, 100, 0, 1, 1, 0, 0);    // where it begins
//     animation->setAnimation(10, 2, 320, 0, 1, 1, 0, 1);   // there after 10 steps
//     animation->start();
//     while (animation->update()) …
#pragma once

#include "engine/scene/Sprite.h"
#include "util/Game.h"

class ViewAnimation : public Object {
public:
	struct KeyFrame {
		int frames = 0; // on the way here
		int easing = 0; // 0 even, 1 starts slowly, 2 ends slowly
		float x = 0, y = 0, scaleX = 0, scaleY = 0;
		float rotation = 0; // degrees
		float opacity = 0;  // 0 to 1
	};

	static Ref<ViewAnimation> create(Node* sprite);
	/// Forgets all key frames; the sprite is invisible until `start`.
	bool initWithView(Node* sprite);
	bool init(Node* sprite) { return initWithView(sprite); }

	void setAnimation(int frames, int easing, float x, float y, float scaleX, float scaleY, float rotation,
	                  float opacity);
	void setAnimation(const KeyFrame& keyFrame) { keyFrames_.push_back(keyFrame); }
	/// Null outside.
	const KeyFrame* getAnimation(int index) const;

	/// Shows the first key frame.
	void start();
	/// One step; false once it has ended.
	bool update();
	/// To the last key frame at once.
	void allSkip();
	bool isRunning() const { return isRunning_; }

private:
	void apply(const KeyFrame& state);
	void applyStep();

	Weak<Node> sprite_;
	std::vector<KeyFrame> keyFrames_;
	std::size_t next_ = 0;
	int step_ = 0;
	KeyFrame previous_, current_;
	bool isRunning_ = false;
};
