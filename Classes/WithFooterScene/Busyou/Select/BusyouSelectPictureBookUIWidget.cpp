/*
 * Lists kinds of cards, narrowed by rarity, in place of the player's own cards. The base's sort
 * popup is reused to pick the rarity, which createCardList reads when the page is built. Two
 * banners scroll with the tiles: the base reserves getBannerHeight for them and hands their upper
 * edge to setPositionBanner.
 */
#include "Classes/WithFooterScene/Busyou/Select/BusyouSelectPictureBookUIWidget.h"

#include "Classes/WithFooterScene/Common/SortDialog2.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "model/Records.h"

static constexpr const char* banners[] = {"img_fixedbanner1", "img_base_btn"}; // from the top

bool BusyouSelectPictureBookUIWidget::init()
{
	layoutName = "6_2_4_busho_select/11_3_1_busho_directory";
	tileLayoutName = "6_2_4_busho_select/11_3_1_busho_directory_parts";
	isZukan_ = true;
	showsBoons_ = false;
	return BusyouSelectUIWidget::init();
}

Ref<Array> BusyouSelectPictureBookUIWidget::setSortNames() const
{
	Ref<Array> items = Array::create();
	// An item's index is its place in the list, so the first has 0 and the last 5; popup_sort_ok
	// takes it over as the rarity.
	for (const char* rarity : {"全部", "N〜N++", "R〜R++", "SR〜SR++", "SSR〜SSR++", "LE〜LE++"})
		items->append(SortDialog2::createItem(rarity, items->size()));
	return items;
}

void BusyouSelectPictureBookUIWidget::popup_sort_ok(Dictionary* choice)
{
	if (choice) {
		UIWidgetUtil::setLabel(this, "txt_sort", Records::getText(choice, "name"));
		rarity_ = intOf(choice->get("index"));
		// The page number is kept; getPageCardList lowers it if the new rarity has fewer pages.
		showPage(page_);
	}
	if (sortDialog_)
		sortDialog_->removeFromParent();
	sortDialog_ = nullptr;
}

Ref<Array> BusyouSelectPictureBookUIWidget::createCardList() const
{
	return CardList().createCardList(choice_.filter, CardList::pictureBook, rarity_, CardList::zukanNoUpAgain,
	                                 CardList::cardKinds);
}

CardWidget::DispType BusyouSelectPictureBookUIWidget::getCardDispType(const CardData& card) const
{
	return card.isDispZukanWithFace() ? CardWidget::DispType::card : CardWidget::DispType::unknown;
}

void BusyouSelectPictureBookUIWidget::setPositionBanner(float top)
{
	for (const char* name : banners)
		if (Widget* const banner = getByName(name)) {
			// From a top of 1000, banners 120 and 80 high are put at 880 and 800.
			top -= banner->getSize().height;
			banner->setPositionY(top);
		}
}

float BusyouSelectPictureBookUIWidget::getBannerHeight() const
{
	float height = 0;
	for (const char* name : banners)
		if (const Widget* const banner = getByName(name))
			height += banner->getSize().height;
	return height;
}
