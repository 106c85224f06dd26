// The help: a page of the download folder, shown like the news.
//
//     const Ref<HelpLayer> help = HelpLayer::create();
//     help->setDetail("CARD_SKILL");      // opens at that heading
//     help->show();
#pragma once

#include "Classes/WithFooterScene/Etc/InfomationLayer.h"

class HelpLayer : public InfomationLayer {
public:
	static Ref<HelpLayer> create() { return make<HelpLayer>(); }
	HelpLayer() : InfomationLayer(Mode::help) {}

	void setDetail(std::string key) { detail_ = std::move(key); }

protected:
	std::string createURL() const override;

private:
	std::string detail_;
};
