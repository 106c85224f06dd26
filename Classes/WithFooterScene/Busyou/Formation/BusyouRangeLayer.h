// The deck on the battlefield, each unit with the area in which it looks for enemies. Units can be dragged to other
// cells. The back button posts "EVENT_KAMOSTUDIOBASEPOPUP_PUSHBTN1"; the editor then reads the cells and fades it out.
#pragma once

#include "Classes/WithFooterScene/Busyou/Formation/Formation.h"
#include "Classes/kamostudioUtil/kamostudioBasePopup.h"
#include "engine/ui/Widgets.h"

class UnitImageView;

class BusyouRangeLayer : public kamostudioBasePopup {
public:
	/// Where the cells lie on the screen.
	using RouteData = std::array<Point, FormationAreaIndex::gridCells>;
	/// From a table of routes: each cell is the end of one of the player's lines, or (0, 0).
	static RouteData readRouteData(const Dictionary* routes);

	/// The editor is hidden while the popup covers it.
	static Ref<BusyouRangeLayer> create(const Formation& formation, Node* editor);
	BusyouRangeLayer();
	~BusyouRangeLayer() override;

	const std::vector<int>& getBusyouArea() const { return formation_.getAreas(); }

	void onEnter() override;
	void update(float seconds) override;
	void fadeinend() override;
	void setFadeOut() override;
	void fadeoutend() override;

private:
	enum class TOUCH_MODE { idle, dragging, landing };

	/// One unit on the field.
	struct BusyouInfo {
		Ref<UnitImageView> figure;
		Ref<Widget> range;
		Ref<ImageView> rangePicture;
		Ref<Sprite> cursor; // on its face panel; may be null
		bool isAlive = true;
	};

	static RouteData loadRouteData(int route);
	void initBusyou(int slot);
	void updateLayerFacePanel(int slot, const Widget& panelTemplate);
	void setPriority(int slot, bool isInFront);
	/// False when nothing has changed.
	bool setCursor(int slot);
	void onTouchFacePanel(Widget* panel);

	void onTouchLayer(Widget* field, TouchPhase phase, Touch* touch);
	void pickUp(Point point);
	void drop(int cell);
	int hitArea(Point position) const;
	void moveArea(int slot);
	void onMoveEnd();
	Point getPlace(int slot) const;

	Formation formation_;
	RouteData route_;
	std::vector<BusyouInfo> units_;
	Ref<Widget> field_;
	Weak<Node> editor_;
	int cursor_ = -1, blinkStep_ = 8;
	int dragged_ = -1, target_ = FormationAreaIndex::none;
	TOUCH_MODE touchMode_ = TOUCH_MODE::idle;
	Point dragOffset_;
};
