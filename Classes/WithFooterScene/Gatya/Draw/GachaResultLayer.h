// What the last draw gave: bonus items, the cards, and below them the way to draw once more.
//
// Parameters: "sppage_id", the special page of a lucky bag; "cost_type", 1 for bought stones.
#pragma once

#include "Classes/WithFooterScene/Common/Cards/CardDetailPopup.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"
#include "engine/ui/LayoutGroup.h"

class GachaDrawFlow;

class GachaResultLayer : public FooterSceneMainLayerBase {
public:
	GachaResultLayer();
	~GachaResultLayer() override;

	/// The entry of "pc.gacha_list" that follows the last draw: the same offer, or its next step. Null when there is
	/// none.
	static Dictionary* getAgainGachaData();

	void onEnterTransitionDidFinish() override;
	void onExit() override;
	void updateMainLayerView() override { displayGacha(); }

private:
	void initLayer();
	void initHeader();
	// These answer the height of what they have shown.
	float displayGetItems();
	float displayCards();
	float displayClosing(float itemsHeight, float cardsHeight);
	/// False when there is nothing to draw again.
	bool displayGacha();
	static void dispFeverPopup();
	void cachePurge();

	void checkGachaPlayable();
	void pushHukubukuro();
	void callSpPageSuccess() { setFooterPage(FooterPageID::specialPage); }
	void pushDetail(Object* payload);

	Ref<LayoutGroup> group_;
	Ref<GachaDrawFlow> draw_;
	CardDetailPopup detail_;
	int againID_ = 0;
	int specialPageID_ = 0, costType_ = 0;
};
