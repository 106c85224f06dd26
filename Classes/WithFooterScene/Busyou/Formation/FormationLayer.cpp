/*
 * Redraws the editor, then hands the deck's three boon percentages to the hub's header if there is
 * one; tenun is counted together with buun.
 */
#include "Classes/WithFooterScene/Busyou/Formation/FormationLayer.h"

#include "Classes/WithFooterScene/FooterSceneHeader.h"

void FormationLayer::updateLayer()
{
	FormationLayerBase::updateLayer();
	if (header_)
		header_->updateLayerBusyouFormation(formation_.getExtraEffectPercent(CardData::tenun, true),
		                                    formation_.getExtraEffectPercent(CardData::chiun, false),
		                                    formation_.getExtraEffectPercent(CardData::saiun, false));
}
