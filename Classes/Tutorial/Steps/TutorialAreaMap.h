// The country with the names of its twelve regions, which are numbered from 1, north to south.
#pragma once

#include "Classes/Tutorial/Steps/AreaMap.h"
#include "Classes/kamostudioUtil/AnimeLoader.h"

class TutorialAreaMap : public AreaMap {
public:
	static constexpr int areaCount = 12;

	static Ref<TutorialAreaMap> create() { return make<TutorialAreaMap>(); }
	bool init() override;

	/// Other numbers do nothing.
	using AreaMap::moveMapPos;
	void moveMapPos(int area);
	/// The name flashes, and the circle opens around it.
	void setAreaSelectAnim(int area);

private:
	struct AreaData {
		Point marker, focus;
		Ref<Armature> name;
	};

	void addArea(int area);
	const AreaData* find(int area) const;
	void setAreaSelectCircle(const AreaData& area);
	void onAnimFinishAreaNameSelect(Armature* name, MovementEvent event);
	void onAnimFinishAreaCircle(Armature* circle, MovementEvent event);

	Ref<AnimeLoader> file_;
	std::vector<AreaData> areas_;
	Ref<Armature> circle_;
};
