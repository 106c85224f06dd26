// A moving decoration of the map: a flag, a fire, a tree in the wind.
#pragma once

#include "engine/scene/Sprite.h"
#include "util/Game.h"

class EffectImage;

class MapObjectRoop : public Sprite {
public:
	static Ref<MapObjectRoop> create(int folder, int part, int action, Point mapPoint);
	~MapObjectRoop() override;
	/// Loads "map_obj_<folder>_<part>" with its movement "loop<action>", or else "onetime<action>", and places itself.
	/// The point counts from the top of the tallest map.
	bool initByObjectIDAndPosition(int folder, int part, int action, Point mapPoint);

	void setFrameIndexEnd(int frame);
	/// What stands lower on the map lies in front.
	int getTempZOrder() const { return tempZOrder_; }

	void frameUpdate();
	void viewUpdate();

	static std::vector<Frame> getanimeFrame(const std::string& baseName, int count);

private:
	MapObjectRoop();

	Ref<EffectImage> effect_;
	int tempZOrder_ = 0;
};
