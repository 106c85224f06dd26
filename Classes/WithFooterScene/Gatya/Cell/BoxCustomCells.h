// The small cells of the page on which the player fills a box of his own.
#pragma once

#include "Classes/WithFooterScene/Gatya/Cell/GachaCellBase.h"

/// The server's words at the top.
class BoxGachaCustomTitle : public GachaCellBase {
public:
	void updateLayer() override;

private:
	void initLayer() override { load("4_8_13_custom_top"); }
};

/// A heading within a category: the parameter "text".
class BoxGachaCustomCategory : public GachaCellBase {
public:
	void updateLayer() override;

private:
	void initLayer() override { load("4_8_13_custom_title"); }
};

/// A card that can be chosen. Parameters: "card_id"; "unique_id", by which the server knows the choice; "resouce", a
/// panel to copy.
class BoxGachaCustomBusyou : public GachaCellBase {
public:
	int getCardID() const;
	int getUniqueID() const;
	bool isCheck() const { return isCheck_; }
	void setCheck(bool chosen);

	/// Its button has been pressed; the category decides.
	Callback<BoxGachaCustomBusyou*> onCheck;

private:
	void initLayer() override;
	void updateLayerCheck();
	void onButton() { onCheck(this); }

	bool isCheck_ = false;
};

/// The button at the foot, "btn_custom_ok", which the page binds.
class BoxGachaCustomOK : public GachaCellBase {
	void initLayer() override { load("4_8_13_btn_ok"); }
};
