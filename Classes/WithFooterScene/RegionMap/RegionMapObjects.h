// What stands on the conquest map. The map's layout has a placeholder for each object; the page tells all of them when
// it zooms, which area is in view, and how far their area is governed.
#pragma once

#include "Classes/WithFooterScene/RegionMap/CastleTable.h"
#include "engine/armature/Armature.h"
#include "engine/ui/Widget.h"

class AnimeLoader;

/// What the objects may ask their page.
class RegionMapObjectBaseInterface {
public:
	virtual bool isPlayEvent() const = 0;
	virtual int getCurrentMapNumber() const = 0;

protected:
	~RegionMapObjectBaseInterface() = default;
};

class RegionMapObjectBase {
public:
	enum AreaStatus { untouched = 1, inProgress, complete };

	virtual ~RegionMapObjectBase() = default;
	/// −1 for one that belongs to no area.
	int getAreaID() const { return area_; }

	/// Shows what its state asks for.
	virtual void onEnterMap() {}
	// The beginning and the end of the zoom to an area ("large"), and of the way back.
	virtual void startLarge() {}
	virtual void endLarge(int area) { enterArea(area); }
	virtual void startSmall() { leaveArea(); }
	virtual void endSmall() {}
	/// Another area has come to the middle of the view.
	virtual void leaveArea() {}
	virtual void enterArea(int) {}
	virtual void setAreaStatus(AreaStatus status) { status_ = status; }

protected:
	int area_ = -1;
	AreaStatus status_ = untouched;
};

/// An area's colour: one while it is fought for, one when it is governed, and a light that pulses while it is in view.
class RegionMapObjectArea : public RegionMapObjectBase {
public:
	RegionMapObjectArea(const Widget* map, int area);

	void onEnterMap() override;
	void leaveArea() override { enterArea(-1); }
	void enterArea(int area) override;
	void setAreaStatus(AreaStatus status) override;

private:
	Ref<Widget> contested_, governed_, highlight_;
	bool isEntered_ = false;
};

/// An area's name on the whole map.
class RegionMapObjectAreaName : public RegionMapObjectBase {
public:
	explicit RegionMapObjectAreaName(Widget* name) : name_(name) {}

	void startLarge() override { name_->setVisible(false); }
	void endSmall() override { name_->setVisible(true); }

private:
	const Ref<Widget> name_;
};

/// An armature that is seen from near. Its placeholder is named "<word>_<area>_<the rest>".
class RegionMapObjectLargeBase : public RegionMapObjectBase {
public:
	/// Where such objects go, and what they are made of.
	struct Setting {
		Widget* layer;
		AnimeLoader* loader;
	};

	Armature* getArmature() const { return armature_; }
	Point getMapPosition() const { return armature_->getPosition(); }

	void onEnterMap() override { leaveArea(); }
	void setAreaStatus(AreaStatus status) override;

protected:
	RegionMapObjectLargeBase(const Widget& placeholder, const Setting& setting);
	void play(const std::string& movement);

	Ref<Armature> armature_;
	std::string restOfName_;
};

/// Life in the area in view: war while it is fought for, peace once it is governed. The rest of its placeholder's name,
/// without the number at the end, is its movement.
class RegionMapObjectScenery : public RegionMapObjectLargeBase {
public:
	RegionMapObjectScenery(const Widget& placeholder, const Setting& setting, AreaStatus shownWhile);

	void leaveArea() override { armature_->setVisible(false); }
	void enterArea(int area) override { armature_->setVisible(area == area_ && status_ == shownWhile_); }

private:
	const AreaStatus shownWhile_;
};

struct RegionMapObjectBattle : RegionMapObjectScenery {
	RegionMapObjectBattle(const Widget& placeholder, const Setting& setting)
	    : RegionMapObjectScenery(placeholder, setting, inProgress)
	{}
};

struct RegionMapObjectPeace : RegionMapObjectScenery {
	RegionMapObjectPeace(const Widget& placeholder, const Setting& setting)
	    : RegionMapObjectScenery(placeholder, setting, complete)
	{}
};

/// The rest of its placeholder's name is its number. In the area in view it has its name, and a bar with its points.
class RegionMapObjectCastle : public RegionMapObjectLargeBase {
public:
	RegionMapObjectCastle(const Widget& placeholder, const Setting& setting, const RegionMapObjectBaseInterface& page);

	int getCastleID() const { return castle_; }
	void setPoint(CastleTable::Points points);

	void onEnterMap() override;
	void endLarge(int area) override;
	void startSmall() override;
	void leaveArea() override { showPlates(false, false); }
	void enterArea(int area) override;

private:
	void setCastleName();
	void updateBar();
	void showPlates(bool name, bool bar);

	const RegionMapObjectBaseInterface& page_;
	const int castle_;
	CastleTable::Points points_;
};
