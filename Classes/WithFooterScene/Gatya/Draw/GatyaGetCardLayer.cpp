/*
 * Starts the show of a draw once the page has been entered, and chooses the page that follows when
 * the show ends. A tutorial draw goes to its own result, a box offer to the box result and an
 * offer with a bonus sheet to that sheet. The others go to the plain result, which receives the
 * special page and cost type from this page's parameters.
 */
#include "Classes/WithFooterScene/Gatya/Draw/GatyaGetCardLayer.h"

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/Gatya/Draw/GatyaPlayLayer.h"
#include "Classes/WithFooterScene/Gatya/GachaUtil.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "model/GachaData.h"
#include "util/comController.h"

#include <vector>

void GatyaGetCardLayer::onEnterTransitionDidFinish()
{
	FooterSceneMainLayerBase::onEnterTransitionDidFinish();
	beginGachaPlay();
}

std::optional<int> GatyaGetCardLayer::getTutorialResultPage() const
{
	switch (getWithFooterSceneNowPageID()) {
	case FooterPageID::tutorialFirstDraw:
		return FooterPageID::tutorialFirstResult;
	case FooterPageID::tutorialSecondDraw:
		return FooterPageID::tutorialSecondResult;
	case FooterPageID::tutorialThirdDraw:
		return FooterPageID::tutorialThirdResult;
	default:
		return {};
	}
}

void GatyaGetCardLayer::beginGachaPlay()
{
	const std::vector<Ref<Dictionary>> cards = GachaUtil::getDrawnCards();
	// An empty draw is logged and nothing more; the show still runs, without cards, and leads on
	// to a result.
	if (cards.empty())
		LOG_WARNING("pc.gacha_result.nosort_cards = 0");
	// The show is told the page of the draw, not that of its result; 0 stands for no tutorial.
	const int tutorialPageID = getTutorialResultPage() ? getWithFooterSceneNowPageID() : 0;
	if (tutorialPageID != 0)
		LOG_INFO("tutorial prog:%d", tutorialPageID);

	const Ref<GatyaPlayLayer> show = GatyaPlayLayer::create(cards, tutorialPageID);
	show->setEndCallbackFunc({this, &GatyaGetCardLayer::endGachaPlay});
	getWithFooterScene()->getPopupContainer()->addChild(show);
}

void GatyaGetCardLayer::endGachaPlay()
{
	// The tutorial is checked before the kind of offer, so a tutorial draw from a box still gets
	// its tutorial result.
	const bool isTutorial = getTutorialResultPage().has_value();
	if (!isTutorial && isBoxGacha())
		setFooterPage(FooterPageID::boxGachaResult);
	else if (!isTutorial && isBonusSheet())
		setFooterPage(FooterPageID::bonusSheet);
	else
		onReturnGacha();
}

void GatyaGetCardLayer::onReturnGacha()
{
	if (const std::optional<int> result = getTutorialResultPage())
		return setFooterPage(*result);

	const Ref<Dictionary> param = Dictionary::create();
	// 0 means no special page and is not handed on.
	if (const int specialPageID = comController::getDictParamInt(getParam(), "sppage_id"))
		param->set("sppage_id", specialPageID);
	if (getParam())
		param->set("cost_type", intOf(getParam()->get("cost_type")));
	setFooterPage(FooterPageID::gachaResult, param);
}

bool GatyaGetCardLayer::isBoxGacha()
{
	return GachaData::create(GachaUtil::getOffer(GachaUtil::getDrawnID()))->is_box() > 0;
}

bool GatyaGetCardLayer::isBonusSheet()
{
	return GachaData::create(GachaUtil::getOffer(GachaUtil::getDrawnID()))->sheet_relation_id() > 0;
}
