// The course on the screen: the road and its walls scroll with the mileage, and their look changes behind a cloud.
#pragma once

#include "Classes/TitleScene/SpeedRace/SpeedRaceCourse.h"
#include "engine/scene/Sprite.h"
#include "engine/ui/LayoutGroup.h"
#include "util/Game.h"

class SpeedRace_Map : public Sprite {
public:
	enum class Wall { none = 0, left = 1, right = 2 };

	bool init() override;
	/// Back to the start; a cloud on its way is gone.
	void setInitialize();
	void setMileage(int mileage);

	Wall checkHitWall(const Rect& rect) const;
	int getLeftWall_PosX() const { return course_.getLeftWall_PosX(); }
	int getRightWall_PosX() const { return course_.getRightWall_PosX(); }
	/// 0 the village, 1 the sea.
	int getMapMode() const { return mapMode_; }
	/// True from a change's row until its cloud has passed.
	bool getMapChangeStatus() const { return isChanging_; }
	/// For the cars and the controls.
	LayoutGroup& getOnLoadLayer() const { return *cars_; }

private:
	void scrollTo(float y);
	void showMode(int mode);
	void startMapChnage(int x, int steps);
	void mapModeChange() { showMode((mapMode_ + 1) % 2); }
	void endMapChnage() { isChanging_ = false; }

	SpeedRaceCourse course_;
	int mapMode_ = 0;
	bool isChanging_ = false;
	Ref<LayoutGroup> road_, leftWall_, rightWall_, cars_, cloud_;
	std::vector<Ref<Widget>> looks_[2]; // by mode
};
