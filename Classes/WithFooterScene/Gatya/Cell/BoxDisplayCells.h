// The cells of the box pages that only show something.
#pragma once

#include "Classes/WithFooterScene/Common/Cards/CardDetailPopup.h"
#include "Classes/WithFooterScene/Gatya/Cell/GachaCellBase.h"
#include "engine/ui/Widget.h"
#include "model/CardData.h"

/// The picture that praises the box (tag 0), or the choice of boxes (tag 1).
class BusyouAppealCell : public GachaCellBase {
public:
	enum Tag { ofBox, ofChoice };

	void updateLayer() override;

private:
	void initLayer() override { load("4_8_3_sp_info"); }
};

/// The heading of the LE cards (tag 0), or of the SSR cards.
class BusyouTitleCell : public GachaCellBase {
	void initLayer() override { load(getTag() == 0 ? "4_8_3_card_list_title1" : "4_8_3_card_list_title2"); }
};

/// The LE card whose index is the tag.
class BusyouLECell : public GachaCellBase {
public:
	void updateLayer() override;

private:
	void initLayer() override { updateLayer(); }
};

/// Four SSR cards side by side; the tag counts the rows.
class BusyouSSRCell : public GachaCellBase {
public:
	static constexpr int columns = 4;

	void updateLayer() override;
	Size getCellSize() const override { return empty_->getSize(); }

private:
	void initLayer() override;

	Ref<Widget> full_, empty_, row_;
};

/// One drawn card.
class GachaResultCardCell : public GachaCellBase {
public:
	bool init() override { return true; }
	void addLayer(Widget* panel, const CardData& card, bool isNew);

private:
	void initLayer() override {}
	void onCard();

	int cardID_ = 0;
	CardDetailPopup detail_;
};

/// The bonus items of the draw.
class GachaResultOmakeCell : public GachaCellBase {
public:
	void updateLayer() override;

private:
	void initLayer() override { updateLayer(); }
};

/// The rare draws of other players.
class RareGetPlayerListCell : public GachaCellBase {
	void initLayer() override;
};
