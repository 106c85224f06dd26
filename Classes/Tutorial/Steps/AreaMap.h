// A picture larger than its frame, which slides one of its points under a fixed focus. It takes no touches.
//
// Points of the map are fractions of its size, y from the top; the focus is a fraction of the frame, y from the bottom.
#pragma once

#include "engine/ui/Widgets.h"
#include "util/Game.h"

class AreaMap : public Widget {
public:
	bool init() override;

	void setContainsPos(float x, float y, float width, float height);
	void setCenterPos(float x, float y) { center_ = {x, y}; }
	void loadTextureMap(const std::string& file);
	Size getTextureMapSize() const { return map_->getSize(); }
	/// Its children count from the map's lower left corner.
	ImageView* getMapLayer() const { return map_; }

	/// At once; a new scale shows the middle of the map.
	void setScaleMap(float scale);
	void setMapPos(float x, float y);
	/// The same in a short movement.
	void moveScaleMap(float scale);
	void moveMapPos(float x, float y);

protected:
	Point center_{0.5f, 0.5f};

private:
	/// Here y counts from the bottom.
	void setInnerPos(float scale, float x, float y, float centerX, float centerY);

	Ref<Widget> container_;
	Ref<ImageView> map_;
	Point shown_{0.5f, 0.5f};
	float scale_ = 1;
};
