// The picture of a unit in a cell of the formation: his soldier, or his face. It hangs by its upper left corner.
#pragma once

#include "engine/scene/Sprite.h"
#include "engine/ui/Widget.h"
#include "model/UnitData.h"

class UnitImageView;

class UnitIcon : public Widget {
public:
	/// While something is dragged the pictures stand at their second places: the dragged one lit, all others dimmed.
	enum class MODE { soldier = 0, face = 1, soldierInDrag = 2, faceInDrag = 3 };

	static Ref<UnitIcon> create(const UnitData& unit);
	UnitIcon();
	~UnitIcon() override;

	void setUnitData(std::optional<UnitData> unit) { unit_ = std::move(unit); }
	/// Builds the two pictures anew.
	void setUnitImage();

	void setAreaRect(const Rect& area) { setSize(area.getSize()); }
	void setAdjustUnitIconPos(Point rest, Point inDrag) { soldierAt_ = {rest, inDrag}; }
	void setAdjustUnitFacePos(Point rest, Point inDrag) { faceAt_ = {rest, inDrag}; }
	/// This is the one that is dragged.
	void setIsMove(bool isMoving) { isMoving_ = isMoving; }
	bool isMove() const { return isMoving_; }

	void updateLayer(MODE mode);
	void setEffect(bool inDrag);

	Point getCenterWorld() const { return getRectWorld().getCenter(); }
	Rect getRectWorld() const;

private:
	struct Places {
		Point rest, inDrag;
	};

	std::optional<UnitData> unit_;
	Ref<UnitImageView> soldier_;
	Ref<Sprite> face_;
	MODE mode_ = MODE::face;
	Places soldierAt_, faceAt_;
	bool isMoving_ = false;
};
