// One card of a new pack at its best: picture, strength, skills, boon, and the forms into which it evolves.
#pragma once

#include "Classes/WithFooterScene/Common/Cards/CardDetailPopup.h"
#include "engine/ui/Widget.h"

#include <array>

class CardDataZukanSp;

class CardPackDetailCellLayer : public Widget {
public:
	/// Card ids; 0 for none.
	using Evolutions = std::array<int, 3>;

	static Ref<CardPackDetailCellLayer> create(int cardID, const Evolutions& evolutions)
	{
		return make<CardPackDetailCellLayer>(cardID, evolutions);
	}
	bool init(int cardID, const Evolutions& evolutions);

private:
	void showSkills(const CardDataZukanSp& card);
	void showBoon(const CardDataZukanSp& card, bool isLegend);
	void onDetail() { detail_.openZukanSpPage(cardID_); }
	void onGacha();
	void onGachaSuccess();

	int cardID_ = 0;
	CardDetailPopup detail_;
};
