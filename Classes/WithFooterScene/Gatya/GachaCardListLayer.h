// The cards that a draw or a box can give, by rarity, with their rates and the server's notes. Only the rows in view
// exist, so that the list may be of any length.
//
// Parameters: "gacha_id"; "sppage_id", the special page that it was opened from; "boxtype", not 0 for a box.
#pragma once

#include "Classes/WithFooterScene/Common/Cards/CardDetailPopup.h"
#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/ScrollView.h"

#include <optional>
#include <vector>

class GachaCardListLayer : public FooterSceneMainLayerBase {
public:
	/// The rate of a rarity as it is shown, from a text or a number.
	static std::string getRateText(const Object* rate);

	void onEnterTransitionDidFinish() override;
	void onExit() override;

private:
	struct Row {
		Ref<Dictionary> card, entry; // the master record, and what the list says of it
		int rarity, cardID;
		float y = 0;
		Ref<Widget> shown = nullptr;
	};

	void initList();
	void readRows();
	/// False when the rates aren't shown.
	bool showRarityRates(const Array* notes);
	/// Null for an empty text.
	static Ref<Widget> createNote(const Widget* sample, const std::string& text);
	/// From `top` downwards.
	void placeRows(const Widget& titleSample, float top);
	std::optional<int> getRemaining(int rarity) const;
	void showRowsInView();
	Ref<Widget> createRow(const Row& row) const;
	void pushDetail(Object* payload);

	Ref<LayoutGroup> group_;
	Weak<ScrollView> scroll_;
	Ref<Widget> rowSample_;
	std::vector<Row> rows_; // from the top
	CardDetailPopup detail_;
	int gachaID_ = 0;
	bool isBox_ = false, showsRates_ = false;
};
