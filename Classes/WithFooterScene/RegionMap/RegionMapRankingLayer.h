// Who has completed a map, and with how many points: the rows arrive one by one, from the last rank up to the first.
// Then the list can be scrolled, and OK ends it.
#pragma once

#include "engine/armature/Armature.h"
#include "engine/ui/ScrollView.h"
#include "util/Game.h"

class RegionMapRankingLayer : public Widget {
public:
	/// `onFinish` is called once.
	static Ref<RegionMapRankingLayer> create(Callback<> onFinish) { return make<RegionMapRankingLayer>(onFinish); }
	bool init(Callback<> onFinish);
	using Widget::init;

	/// Records with "rank", "player_name", "card_id" and "map_used_point", the best first.
	void setCompleteMembers(const Array* members);
	void start() { scheduleOnce({this, &Self::endScrollDelay}, 1); }

private:
	using Self = RegionMapRankingLayer;

	void endScrollDelay();
	void onNextCell();
	Ref<Armature> createPlayerAnime(const Dictionary* member, int rank);
	void onAnimationEvent(Armature* row, MovementEvent event, const std::string& movement);
	void finishAll();
	void onScrollEvent();
	void onOK() { std::exchange(onFinish_, {})(); }

	Ref<ScrollView> scroll_;
	Ref<Armature> moreBelow_, moreAbove_;
	Ref<Array> members_; // the last first
	std::vector<Ref<Armature>> rows_;
	Callback<> onFinish_;
};
