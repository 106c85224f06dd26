// One thing that flies through the slicing game: four quarters of a picture, which part when it is cut. It hides itself
// when it is done with.
#pragma once

#include "Classes/TitleScene/MiniGame/SlicingRules.h"
#include "engine/armature/Armature.h"
#include "engine/scene/Sprite.h"

#include <array>

class FallObject : public Sprite {
public:
	/// To be called once it has a parent, which gets the number that a cut shows. False without a picture.
	bool initWithParam(std::string_view picture, int points, const slicing::Flight& flight);

	int getPoint() const { return points_; }
	bool isCut() const { return isCut_; }
	/// What can be cut, in the parent's space.
	Rect getRect() const;

	/// Only the first one counts.
	void cut(slicing::CutVec direction);
	void frameUpdate();

private:
	void addDamageNumber();
	void setDamageViewStart();
	void onHitEvent() { hit_->setVisible(false); }
	void cutEnd() { setVisible(false); }

	int points_ = 0;
	bool isCut_ = false;
	Size size_;
	std::array<Ref<Sprite>, 4> quarters_; // row by row, from the top left
	Ref<Armature> hit_;
	Weak<Node> number_;
};
