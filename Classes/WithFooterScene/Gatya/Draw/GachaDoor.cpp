/*
 * Picks door and blossoms from the offer's type, the number of cards and the best rarity.
 */
#include "Classes/WithFooterScene/Gatya/Draw/GachaDoor.h"

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/Gatya/GachaUtil.h"

GachaDoor GachaDoor::choose(std::optional<int> offerType, int cardCount, int bestRarity, int tutorialPageID)
{
	static constexpr int sr = 3, ssr = 4, modestBlossoms = 2;

	const bool isTutorial = tutorialPageID != 0;
	if (isTutorial ? tutorialPageID == FooterPageID::tutorialFirstDraw
	               : GachaUtil::checkGachaFriendShip(offerType.value_or(0)))
		return {bronze, bestRarity == sr ? modestBlossoms : 0};
	// Outside the tutorial, one card of rarity 5 with a known type gives silver and 5; ten give
	// gold.
	return {isTutorial || (offerType && cardCount == 1) ? silver : gold, bestRarity >= ssr ? bestRarity : 0};
}
