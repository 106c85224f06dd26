// The selector of draws for the tickets of a box, whose numbers the caller knows.
#pragma once

#include "Classes/WithFooterScene/Common/BackKeyBlock.h"
#include "Classes/WithFooterScene/Gatya/Popups/GachaUseItemSelectNumLayer.h"

using GachaUseItemSelectNumLayerForBoxGacha_param = GachaUseItemSelectNumLayer::Tickets;

class GachaUseItemSelectNumLayerForBoxGacha : public GachaUseItemSelectNumLayer {
public:
	static Ref<GachaUseItemSelectNumLayerForBoxGacha> create(const Tickets& tickets, Answer onOK, Answer onCancel)
	{
		const Ref layer(new GachaUseItemSelectNumLayerForBoxGacha(std::move(onOK), std::move(onCancel)));
		layer->addChild(BackKeyBlock::create());
		layer->initSelector(tickets, tickets.mostDraws);
		return layer;
	}

private:
	using GachaUseItemSelectNumLayer::GachaUseItemSelectNumLayer;
};
