// The cells of the two mission pages; BMissionCellUtil makes them.
#pragma once

#include "Classes/WithFooterScene/Common/PageCell.h"

class BMissionCellBase : public PageCell {
protected:
	/// The content is the copy that the parameters bring as "widget".
	bool takeContent();
	/// Puts a text into a label that wraps, and answers by how much the label has grown.
	float setGrowingText(std::string_view label, std::string_view text);
	void setVariableHeight(std::string_view widget, float growth);
	void setVariableY(std::string_view widget, float way);
};

/// A group of missions: its banner, and below it a row each for progress and period.
class BMissionTopPanel : public BMissionCellBase {
public:
	bool init() override;
	void updateLayer() override;

private:
	void setCellOrder();
	void reload();
	void onPressBanner();

	UIWidgetCell::Cells rows_;
	float contentHeight_ = 0;
};

class BMissionTopPanelSupplement : public BMissionCellBase {
public:
	bool init() override { return loadContent("11_18_beginners_mission/mission_pnl_table_11"); }
	void updateLayer() override;
};

class BMissionTopPanelNothing : public BMissionCellBase {
public:
	bool init() override { return loadContent("11_18_beginners_mission/mission_pnl_12"); }
};

class BMissionDetailBanner : public BMissionCellBase {
public:
	bool init() override { return loadContent("11_18_beginners_mission/11_18_2_mission_top_banner"); }
	void updateLayer() override;
};

class BMissionDetailDesc : public BMissionCellBase {
public:
	bool init() override { return loadContent("11_18_beginners_mission/11_18_2_mission_top_caution"); }
	void updateLayer() override;
};

/// One goal, with the button that takes its reward.
class BMissionDetailPanel : public BMissionCellBase {
public:
	bool init() override;
	void updateLayer() override;

private:
	int getGoalID() const;
	void onRecieveButton();
	void onReceived();
};
