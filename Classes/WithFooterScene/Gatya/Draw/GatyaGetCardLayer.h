// The page that is open while a draw is shown. It has nothing to show itself: the show lies over the hub, and its end
// leads to the result.
#pragma once

#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"

#include <optional>

class GatyaGetCardLayer : public FooterSceneMainLayerBase {
public:
	void onEnterTransitionDidFinish() override;

private:
	/// The result page of one of the tutorial's draws; none outside the tutorial.
	std::optional<int> getTutorialResultPage() const;
	void beginGachaPlay();
	void endGachaPlay();
	/// To the plain result.
	void onReturnGacha();
	static bool isBoxGacha();
	static bool isBonusSheet();
};
