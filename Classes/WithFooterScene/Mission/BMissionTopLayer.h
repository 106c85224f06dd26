// The groups of missions, a banner each.
#pragma once

#include "Classes/WithFooterScene/Mission/BMissionLayerBase.h"

class BMissionTopLayer : public BMissionLayerBase {
public:
	/// Opens that group. On the way back the list stands where it stands now.
	void setDecidePanel(int index);

	void onEnter() override;

private:
	void initLayer() override;
	void setCellOrder() override;

	static inline float m_scrollHeight = 0;
};
