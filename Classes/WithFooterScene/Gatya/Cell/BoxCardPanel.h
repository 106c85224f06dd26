// A kind of card in a box, on a panel whose button and name open its details.
#pragma once

#include "Classes/WithFooterScene/Common/Cards/CardDetailPopup.h"
#include "engine/ui/Widget.h"

class CardData;

class BoxCardPanel : public Widget {
public:
	/// Takes the panel as its child, and fills it. Without a card it stays as it is.
	bool init(Widget* panel, int cardID);
	/// For an element of "le" or "ssr" of the box, with the copies that are left.
	bool init(Widget* panel, const std::string& path);

private:
	/// What depends on the panel's size.
	virtual void updateLayerBusyou(const CardData& card);
	void onDetailButton();

	int cardID_ = 0;
	CardDetailPopup detail_;
};
