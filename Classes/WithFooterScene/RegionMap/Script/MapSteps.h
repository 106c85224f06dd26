// The steps of the conquest map's scripts. The page owns its script, so it outlives them; what they need of it they
// look up when they start, since earlier steps may have changed the map.
#pragma once

#include "Classes/WithFooterScene/RegionMap/Script/ActionSteps.h"

class RegionMapLayer;

/// A movement of a castle.
class ActionAnimeEndWithCastle : public ActionAnimeEnd {
public:
	ActionAnimeEndWithCastle(const RegionMapLayer* page, std::string movement, int area, int castle)
	    : ActionAnimeEnd(nullptr, std::move(movement)), page_(page), area_(area), castle_(castle)
	{}

private:
	void start() override;

	const RegionMapLayer* const page_;
	const int area_, castle_;
};

/// An announcement with an area's name in it.
class ActionAnimeEndWithInfoArea : public ActionAnimeEnd {
public:
	enum Type { begun, complete };
	ActionAnimeEndWithInfoArea(Armature* info, std::string movement, int area, Type type)
	    : ActionAnimeEnd(info, std::move(movement)), area_(area), type_(type)
	{}

private:
	void start() override;

	const int area_;
	const Type type_;
};

/// An announcement with an area's percentage in it: one movement for a whole number, one for a number with a decimal.
class ActionAnimeEndWithMapComlete : public ActionAnimeEnd {
public:
	ActionAnimeEndWithMapComlete(Armature* info, std::string whole, std::string withDecimal, const RegionMapLayer* page,
	                             int area)
	    : ActionAnimeEnd(info, std::move(whole)), withDecimal_(std::move(withDecimal)), page_(page), area_(area)
	{}

private:
	void start() override;

	const std::string withDecimal_;
	const RegionMapLayer* const page_;
	const int area_;
};

/// Moves the map until a place on it is in the view's middle.
class ActionMapMoveTo : public ActionBase {
public:
	ActionMapMoveTo(const RegionMapLayer* page, Point goal, float seconds) : page_(page), goal_(goal), seconds_(seconds)
	{}

protected:
	void start() override;

	const RegionMapLayer* const page_;
	Point goal_;

private:
	const float seconds_;
};

/// Moves the map towards a castle, unless that is well in view.
class ActionMapMoveToUseCastleWatch : public ActionMapMoveTo {
public:
	ActionMapMoveToUseCastleWatch(const RegionMapLayer* page, int area, int castle, float seconds)
	    : ActionMapMoveTo(page, {}, seconds), area_(area), castle_(castle)
	{}

private:
	void start() override;

	const int area_, castle_;
};

/// Zooms to an area, or to the whole map for 0.
class ActionScaleMap : public ActionBase {
public:
	static Ref<ActionBase> createWorldMapWithoutAnim(RegionMapLayer* page)
	{
		return new ActionScaleMap(page, worldAtOnce);
	}
	ActionScaleMap(RegionMapLayer* page, std::optional<int> area) : page_(page), area_(area) {}
	void update(float seconds) override;

private:
	static constexpr std::nullopt_t worldAtOnce = std::nullopt;

	void start() override;

	RegionMapLayer* const page_;
	const std::optional<int> area_;
};

class ActionSetBGM : public ActionBase {
public:
	explicit ActionSetBGM(int music) : music_(music) {}

private:
	void start() override;

	const int music_;
};
