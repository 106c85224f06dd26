// One cell of the formation: name, marks and values of the unit that stands there, or its skills. It hangs by its upper
// left corner; the editor puts the unit's icon into it.
#pragma once

#include "Classes/WithFooterScene/Busyou/Formation/FormationAreaIndex.h"
#include "engine/ui/Widget.h"
#include "model/UnitData.h"

class FormationLayerBase;

class FormationAreaLayer : public Widget {
public:
	/// `dragPreview`: the icons of those skills of the dragged card that would reach this cell.
	enum class DISPTYPE { parameters = 1, dragPreview = 3, skills = 4 };

	static Ref<FormationAreaLayer> create(FormationLayerBase* editor, const Widget& cellTemplate, int area);
	FormationAreaLayer();
	~FormationAreaLayer() override;

	/// The picture that shows while the cell is empty.
	void setLayer(Widget* emptyPicture) { emptyPicture_ = emptyPicture; }
	/// Null for nobody.
	void setUnitData(const UnitData* unit);
	void setUnitDataDrag(CardData* card) { dragged_ = card; }
	void setLeader(bool isLeader) { isLeader_ = isLeader; }
	void setStatusMode(int mode) { statusMode_ = mode; }
	/// With −1 every boon shows, else only those that are boosted.
	void setExtraEffectType(int type) { boonFilter_ = type; }
	/// Off while something is dragged.
	void setAreaTouchEnabled(bool enable) { takesTaps_ = enable; }

	/// `unitIndex` is the slot of the cell's unit in the editor's passive check.
	void updateLayer(DISPTYPE type, int unitIndex);
	bool isDead() const { return unit_ && unit_->getNowHP() <= 0; }

	/// Where a finger takes the unit, its middle, and the corner by which an icon hangs.
	Rect getHitRectWorld() const;
	Point getHitCenterWorld() const { return getHitRectWorld().getCenter(); }
	Point getTouchCenterWorld() const { return toWorld({}); }

private:
	void updateLayerBusyou();
	void showSkill(int slot, int unitIndex);
	void setDimmed(bool isDimmed);
	void showReach(int slot);
	void onDetail();

	Weak<FormationLayerBase> editor_;
	Weak<Widget> emptyPicture_;
	std::optional<UnitData> unit_;
	Ref<CardData> dragged_;
	int area_ = FormationAreaIndex::none, statusMode_ = 0, boonFilter_ = -1;
	bool isLeader_ = false, takesTaps_ = true;
};
