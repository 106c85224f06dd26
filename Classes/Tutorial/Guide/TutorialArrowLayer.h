// The finger that shows where to tap. Its tip lies at the layer's position.
#pragma once

#include "engine/scene/Layer.h"
#include "util/Game.h"

namespace engine {
class Armature;
}
class AnimeLoader;

class TutorialArrowLayer : public Layer {
public:
	static Ref<TutorialArrowLayer> create(Point tip = {});
	TutorialArrowLayer();
	~TutorialArrowLayer() override;
	bool init() override;

	/// "loop" taps, as it does at the start; "stop" holds still. Null changes nothing.
	void setAnim(const char* name);
	/// From above, for what lies at the screen's foot.
	void setTurned(bool turned);

private:
	Ref<AnimeLoader> file_;
	Ref<Armature> finger_;
};
