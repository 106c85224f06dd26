// A soldier outside battle. He stands at his place, and every few seconds he strikes a blow for practice.
#pragma once

#include "engine/ui/Widgets.h"
#include "util/Game.h"

class BattleUnitImage;

class UnitImageView : public ImageView {
public:
	/// The first three leave the opacity alone, the last two the colour.
	enum class EFFECT { normal = 1, lifted = 2, grey = 3, shadow = 4, opaque = 5, faint = 6 };

	/// He shows his back when he faces up.
	static Ref<UnitImageView> create(int unit, bool facesUp);
	UnitImageView();
	~UnitImageView() override;

	void setUnitImage(int unit, bool facesUp);
	void setEffectMode(EFFECT effect) { effect_ = effect; }

	/// The frames of a unit's actions; empty for an unknown unit.
	static Ref<Dictionary> getGraphicData_BattleUnitOne(int unit);

	/// His bounds around his own place, and from his place in the parent on.
	Rect getContentRect() const
	{
		return {-getSize().width / 2, -getSize().height / 2, getSize().width, getSize().height};
	}
	Rect getRect() const { return {getPosition().x, getPosition().y, getSize().width, getSize().height}; }
	Point getCenter() const { return getRect().getCenter(); }
	void setWorldPos(Point world) { setPosition(getParent() ? getParent()->toNode(world) : world); }

	void onEnter() override;
	void onExit() override;

private:
	void anime_update();
	void planCycle();
	void play(int action, bool loops);
	void applyEffect();

	Ref<BattleUnitImage> image_;
	EFFECT effect_ = EFFECT::normal;
	// In ticks, from the beginning of the cycle.
	int tick_ = 0, attackStart_ = 0, attackEnd_ = 0, cycleEnd_ = 0;
	int attack_ = 0;
};
