// The page that lists the warlords whose boons count in these weeks, for the guild war and for castle sieges.
#pragma once

#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"
#include "Classes/WithFooterScene/SpPageBehavior.h"
#include "engine/ui/LayoutGroup.h"

class BusyouExtraListLayer : public FooterSceneMainLayerBase {
public:
	/// The kind into which a card evolves in the end.
	static int getLastEvolution(int card);

	void onEnter() override;

private:
	enum Tab { buun = 1, chiun = 2 };

	void setTabType(Tab tab);
	/// May be null.
	const Array* getExtraArray() const;
	std::vector<const Dictionary*> getDispCards(int page) const;
	int getMaxPage() const;
	void setPanelPage(int page);
	void setPageButton();
	void setPageButtonEnable(int page);
	Ref<Widget> createBusyouPanel(const Dictionary* entry);
	static void showValues(Widget* panel, const Dictionary* entry, int rarity);
	static void showPeriod(Widget* panel, const Dictionary* entry);

	void onTabBuun() { setTabType(buun); }
	void onTabTiun() { setTabType(chiun); }
	void onTabHelp();
	void onPageButton(Widget* button) { setPanelPage(button->getTag()); }
	void onCellDetail(Widget* button);
	void onBanner() { behavior_->onAction("GACHA_TOP", 0, ""); }

	Tab tab_ = buun;
	Ref<LayoutGroup> group_;
	Ref<Widget> panelTemplate_, pageButtonTemplate_;
	const Ref<SpPageBehavior> behavior_ = SpPageBehavior::create();
};
