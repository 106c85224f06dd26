/*
 * Switches between a menu of nine warlords and a card that shows one of them with a talk.
 * setVisiblePickup keeps the two exclusive, while setVisibleLayer shows or hides the whole and
 * switches its touch with it. The first back button reports to the owner and the second only
 * closes the card.
 */
#include "Classes/Tutorial/Steps/TutorialBusyouIntro.h"

#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/TouchOrder.h"
#include "engine/ui/Layouts.h"
#include "util/FileResource.h"

using Self = TutorialBusyouIntro;

// Button number 3 takes the third entry, 833, and talk 243. A tenth entry would need talk 250,
// which Tutorial209 already uses for its last answer.
static constexpr int pictures[] = {201, 213, 833, 443, 6033, 6013, 463, 333, 841};

bool TutorialBusyouIntro::init()
{
	group_ = ui::addLayout(*this, "13_6_choice_busho/13_6_1_choice_bysho");
	group_->addWidget(pickup_ = ui::load("13_6_choice_busho/13_6_pickup_busho"));
	UIWidgetUtil::setButtonSelector(group_, "btn_back_1", {this, &Self::onEndBusyouIntro});
	UIWidgetUtil::setButtonSelector(group_, "btn_back_2", {this, &Self::onBusyouBack});
	for (int number = 1; number <= int(std::size(pictures)); ++number)
		UIWidgetUtil::setButtonSelector(group_, format("btn_%02d", number), {this, &Self::onBusyouButton}, number);
	setVisiblePickup(false);
	setVisibleLayer(false);
	return true;
}

void TutorialBusyouIntro::setVisibleLayer(bool isShown)
{
	setVisible(isShown);
	group_->setTouchEnabled(isShown);
}

void TutorialBusyouIntro::setVisibleMenu(bool isShown)
{
	for (const char* part : {"361_oten_window", "13_6_choice_busho"})
		UIWidgetUtil::setVisible(group_, part, isShown);
}

void TutorialBusyouIntro::setVisiblePickup(bool isShown)
{
	setVisibleMenu(!isShown);
	pickup_->setEnabled(isShown);
	// The menu and the card share group_, so its touch order has to change with whichever is
	// showing.
	group_->setTouchPriority(isShown ? touchOrder::beforeTalk : touchOrder::page);
}

void TutorialBusyouIntro::popupBusyou(int number)
{
	static constexpr int firstTalk = 241;
	static constexpr Point windowPlace{0, 56};

	setVisiblePickup(true);
	// The number is used as an index directly, so it must be from 1 to 9.
	UIWidgetUtil::setImage(pickup_, "139_dummy_card", FileResource::getCardLWithoutBG(pictures[number - 1]));
	layouts::play("13_6_pickup_busho.ExportJson", "Animation0");
	if (Widget* const holder = pickup_->getByName("361_dummy_window_2")) {
		const Ref<TutorialMessage> window = TutorialMessage::createWithID(firstTalk + number - 1);
		UIWidgetUtil::addNodeAgency(window, holder, this, windowPlace, 0, -1);
		window->start();
		// window_ is a weak reference and does not keep the talk alive, so onBusyouBack tests it
		// before removing the window.
		window_ = window;
	}
}

void TutorialBusyouIntro::onBusyouButton(Widget* button)
{
	ui::playTap();
	popupBusyou(button->getTag());
}

void TutorialBusyouIntro::onBusyouBack()
{
	ui::playTap();
	if (window_)
		window_->removeFromParent();
	setVisiblePickup(false);
}

void TutorialBusyouIntro::onEndBusyouIntro()
{
	ui::playTap();
	// The book does not hide itself here; the owner does that in its callback, as Tutorial209
	// does.
	onEnd_(this);
}
