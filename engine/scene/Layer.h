// A node with the size of the design area that can hear touches and the back key. It lies with its lower left corner at
// its position; its anchor, (0.5, 0.5) at the start, is the pivot of scaling and turning only.
#pragma once

#include "engine/scene/Node.h"

namespace engine {

class Layer : public Node {
public:
	static Ref<Layer> create();
	Layer();
	~Layer() override;

	/// The layer's own handling of touches; the widgets on it have switches of their own. `oneByOne` registers it at
	/// priority 0, swallowing, for `touchBegan` and the rest. Otherwise it hears `touchesBegan` and its kin: after all
	/// handlers, and only what nobody swallowed.
	virtual void setTouchEnabled(bool on);
	bool isTouchEnabled() const { return touchEnabled_; }
	void setTouchOneByOne(bool oneByOne);

	virtual void touchesBegan(Touch&) {}
	virtual void touchesMoved(Touch&) {}
	virtual void touchesEnded(Touch&) {}
	virtual void touchesCancelled(Touch&) {}

	/// Every layer whose switch is on hears the back key, the longest-listening first; nobody can swallow it. Set off
	/// stage, it counts from entering.
	void setBackKeyEnabled(bool on);
	virtual void keyBackClicked() {}

	void onEnter() override;

private:
	void startListening();
	void stopListening();

	bool touchEnabled_ = false, touchOneByOne_ = false, backKeyEnabled_ = false;
};

/// The base of pages: a layer whose opacity and colour reach its children.
class TintLayer : public Layer {
public:
	TintLayer();
};

/// A layer filled with its colour and opacity, which stay its own.
class ColorLayer : public Layer {
public:
	/// No size means the whole design area.
	static Ref<ColorLayer> create(Color color, int opacity = 255, Size size = {});
	bool init(Color color, int opacity, Size size);
	bool init() override { return init({0, 0, 0}, 255, {}); }

	void draw(Canvas& canvas) override;
};

} // namespace engine
