// A band that a moving node leaves behind and that fades by itself. Moving the node draws it on.
#pragma once

#include "engine/graphics/Texture.h"
#include "engine/scene/Node.h"

#include <deque>

namespace engine {

class Trail : public Node {
public:
	/// `fadeSeconds` until a place has faded, `leastStep` points between two places, `width` of the band. The texture
	/// lies along it; none fills it with the colour.
	static Ref<Trail> create(float fadeSeconds, float leastStep, float width, Color color,
	                         Ref<Texture> texture = nullptr);
	bool init(float fadeSeconds, float leastStep, float width, Color color, Ref<Texture> texture);

	void setPosition(Point position) override;
	using Node::setPosition;
	/// Takes back the band.
	void reset();

	void update(float seconds) override;
	void draw(Canvas& canvas) override;

private:
	struct Place {
		Point at;
		float age;
	};
	std::deque<Place> places_;
	float fadeSeconds_ = 0, leastStep_ = 0, width_ = 0;
	Ref<Texture> texture_;
};

} // namespace engine
