/*
 * Shows one card's details as a timed sequence that needs no input. When the page has faded in, a
 * marker goes around the skills; after a pause the page scrolls and the talk begins, and the end
 * of the talk calls onBack. That reaches the callback given to create_back.
 */
#include "Classes/Tutorial/Pages/TutorialBusyouInfoLayer.h"

#include "Classes/Tutorial/Guide/TutorialUtil.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "engine/ui/ScrollView.h"

static constexpr char scrollName[] = "scroll_busho_detail";

Ref<TutorialBusyouInfoLayer> TutorialBusyouInfoLayer::create_back(int cardIndex, Answer back)
{
	Ref<TutorialBusyouInfoLayer> popup = make<TutorialBusyouInfoLayer>();
	popup->setCardIndex(cardIndex);
	popup->setButtonType(ownCard);
	popup->setBackCallbackFunc(back);
	popup->setResource();
	return popup;
}

void TutorialBusyouInfoLayer::onEnter()
{
	BusyouInfoLayer::onEnter();
	TutorialUtil::setButtonEnable(TutorialUtil::getActiveButton(this), false);
}

void TutorialBusyouInfoLayer::fadeinend()
{
	static constexpr float lookSeconds = 1.5f;
	BusyouInfoLayer::fadeinend();
	if (LayoutGroup* const group = getLayoutGroup())
		group->setTouchEnabled(false);
	initMarker();
	scheduleOnce({this, &TutorialBusyouInfoLayer::startMessage}, lookSeconds);
}

// The marker takes the size of the skill panel and its middle. If either widget is missing, the
// sequence goes on without a marker.
void TutorialBusyouInfoLayer::initMarker()
{
	static constexpr int markerZ = 10;
	Widget* const view = getDialogPartsWidget(scrollName);
	const Widget* const skills = getDialogPartsWidget("img_pnl_passive");
	if (!view || !skills)
		return;
	if (const Ref<Widget> marker = UIWidgetUtil::createMarkerArea(skills->getSize().width, skills->getSize().height))
		UIWidgetUtil::addNodeAgency(marker, view, skills, skills->getOwnRect().getCenter(), markerZ, -1);
}

void TutorialBusyouInfoLayer::startMessage()
{
	static constexpr float way = 1000, scrollSeconds = 1;
	// The way is turned into a share of the inner height: at a height of 2000 it is 1000 / 2000 *
	// 100 = 50 percent.
	if (auto* const view = as<ScrollView>(getDialogPartsWidget(scrollName)))
		view->scrollToPercent(way / view->getInnerSize().height * 100, scrollSeconds);
	stopListeningToTouches(); // the talk takes them all from here on
	TutorialUtil::talk(*this, 560, {this, &TutorialBusyouInfoLayer::endMessage}, 1);
}

void TutorialBusyouInfoLayer::endMessage(TutorialMessage* window)
{
	// The window goes first, because onBack can lead the owner to remove this popup, as
	// Tutorial502FormationLayer does. Nothing that uses the popup should follow onBack.
	window->removeFromParent();
	onBack();
}
