// The base of the hub's pages that are one card list. They have no back key; the header leads back to the warlord menu.
#pragma once

#include "Classes/WithFooterScene/Busyou/Select/BusyouSelectUIWidget.h"
#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"

class BusyouListPage : public FooterSceneMainLayerBase {
public:
	void onEnter() override;
	void onEnterTransitionDidFinish() override;

protected:
	/// For `init`; false without a list.
	bool initWithList(BusyouSelectUIWidget* list, const char* headerPanel, std::string_view title);
	/// A tap opens a card's details, as a hold does.
	static void openDetailsOnTap(BusyouSelectUIWidget& list);

private:
	const char* headerPanel_ = "";
};
