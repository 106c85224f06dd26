// One offer on the draw menu: its banner, in a frame that grows with it, and below it what each kind of offer adds.
#pragma once

#include "engine/ui/Widget.h"
#include "model/GachaData.h"

class GachaInfoPartsBase : public Widget {
public:
	/// The right kind of panel for an entry of "pc.gacha_list", filled.
	static Ref<GachaInfoPartsBase> createFor(Dictionary* entry);

	/// Takes the panel out of its layout as its child, and fills it.
	virtual void setParam(Widget* view, Dictionary* entry);

	Widget* getBaseWidget() const { return view_; }
	int getDispPos() const { return offer_->disp_pos(); }
	/// The room that it needs in the list.
	float getContextHeight() const { return bannerHeight_ + getHeightBesideBanner(); }
	/// Its y in the list.
	float getHeight() const { return view_->getPositionY(); }

	/// Is it the offer that a banner names, by its own id or that of its series of steps?
	bool compareBanner(int id) const { return compareBanner(offer_->ID(), offer_->relation_id(), id); }
	static bool compareBanner(int offerID, int relationID, int id)
	{
		return (id >= 0 && offerID == id) || (id > 0 && relationID == id);
	}
	/// The tab of the first such offer, from 0 on; −1 for none.
	static int searchBannerTab(int id);

protected:
	virtual float getHeightBesideBanner() const { return 206; }
	/// Price, holdings, balloon and end of an offer that is drawn by "btn_gacha1".
	void showTerms();
	/// Of the sets of buttons "img_btn_type1" to "img_btn_type3" only this one stays. Each has the card list.
	void keepButtonSet(int kept);
	void postOffer(const char* notice) const;
	void postSpecialPage(const char* notice) const;

	Ref<Widget> view_;
	Ref<GachaData> offer_;

private:
	static constexpr float usualBannerHeight = 104;

	void onCardList();

	float bannerHeight_ = usualBannerHeight;
};
