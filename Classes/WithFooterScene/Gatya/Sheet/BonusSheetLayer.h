// The sheet of nine rewards that some offers have: each draw stamps one of them. This is the plain popup, with the
// sheet as it stands.
#pragma once

#include "engine/scene/Layer.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Widget.h"
#include "util/Game.h"

#include <optional>
#include <vector>

class AnimeLoader;

class BonusSheetLayer : public Layer {
public:
	static Ref<BonusSheetLayer> create(int gachaID);
	BonusSheetLayer();
	~BonusSheetLayer() override;
	bool init() override;

	/// Called when the player closes it.
	void setCallbackFunc(Callback<> onClose) { onClose_ = std::move(onClose); }
	/// Puts it into the running scene.
	void show();

	void keyBackClicked() override;

protected:
	enum DISP_TYPE { fromList, afterDraw, nextSheet };

	/// A reward as it is shown.
	struct ItemWinInfo {
		std::string name, icon, unit;
		int amount = 0;
		int rarity = -1, rank = 0, sparkle = 0; // of cards

		void showIcon(Widget* picture) const;
		void addCardRarityAndRank(Widget* picture) const;
	};

	void setParam(int gachaID, DISP_TYPE type);
	void setSheet(const Widget* widget, const Dictionary* sheet, DISP_TYPE type);
	/// The cell that the last draw has stamped.
	static int getStampIndex();
	void button_close();

	Ref<LayoutGroup> group_;
	std::optional<ItemWinInfo> stamped_;
	std::vector<ItemWinInfo> completionRewards_;
	bool isBackKeyAllowed_ = true;

private:
	void setHead(const Dictionary* offer);
	static ItemWinInfo getItemData(int type, int id, int amount);

	Ref<AnimeLoader> petals_;
	Callback<> onClose_;
};
