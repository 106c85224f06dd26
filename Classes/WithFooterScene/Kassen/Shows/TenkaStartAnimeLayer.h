// The show with which the top league begins.
#pragma once

#include "Classes/WithFooterScene/Kassen/Shows/SokkoAnimeLayerBase.h"

class TenkaStartAnimeLayer : public SokkoAnimeLayerBase {
public:
	bool init() override;

private:
	void finishAnim(const std::string&) override { waitForTap(); }
};
