// The quest page: the windows that it lays over the whole scene, and the advice for beginners, which is one of them.
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/Quest/QuestLayer.h"
#include "Classes/kamostudioUtil/PopupNotices.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/kamostudioUtil/kamostudioBasePopup.h"
#include "engine/base/Notices.h"
#include "engine/scene/Stage.h"
#include "engine/ui/Widget.h"
#include "net/QVAPIHelper.h"
#include "sound/SoundManager.h"

// A button's place in the list is its number, which becomes its tag, chooses its notice and is
// what onButton receives. Changing the order of the names therefore changes what the buttons do.
// The list must not be longer than kamostudioBasePopup::buttonCount, or closeWindow would leave
// notices observed.
bool QuestLayer::openWindow(int tag, const char* layout, std::initializer_list<const char*> buttons,
                            Callback<int> onButton)
{
	static constexpr int aboveAll = 999999;
	Scene& scene = *Stage::get().getRunningScene();
	// Tested before anything is touched, so asking again for the same window keeps it and its
	// callback. A window with another tag is replaced.
	if (scene.getChildByTag(tag))
		return false;
	// Also drops the old window's notices, before those of the new one are observed under the same
	// numbers.
	closeWindow();
	SoundManager::sharedInstance()->playSE(se::window);

	const Ref<PopupViewSpec> spec = PopupViewSpec::create();
	int number = 0;
	for (const char* button : buttons) {
		++number;
		kamostudioBasePopup::setButton(format("button%d", number), button, number, spec);
		notices::observe(getButtonNotice(number), {this, &QuestLayer::onWindowButton});
	}
	const Ref<kamostudioBasePopup> window = kamostudioBasePopup::create();
	window->setDialogWithViewName(getLayoutFile(layout), spec);
	scene.addChild(window, aboveAll, tag);
	// Only a weak hold: the scene owns the window, and window_ empties itself if the scene lets it
	// go.
	window_ = window;
	onWindowButton_ = onButton;
	return true;
}

void QuestLayer::onWindowButton(Object* button)
{
	// A notice is known by its number alone, so a press in another popup can arrive here too. Only
	// buttons of this page's window count.
	if (!window_ || !is<Widget>(button) || !window_->isOwnButton(button))
		return;
	ui::playTap();
	// Every button closes the window, not just the close button; the callback then runs with no
	// window open.
	closeWindow();
	onWindowButton_(as<Widget>(button)->getTag());
}

void QuestLayer::closeWindow()
{
	// Goes through every possible number, since the count of the open window's buttons is not
	// kept. With no window open the call does no more than this.
	for (int button = 1; button <= kamostudioBasePopup::buttonCount; ++button)
		notices::ignore(this, getButtonNotice(button));
	if (Node* const window = std::exchange(window_, nullptr))
		window->removeFromParent();
}

// --- advice ----------------------------------------------------------------------------------------------------------

void QuestLayer::button_push_beginner()
{
	openBeginnerPopUp();
}

// The first four buttons follow the order of the pages in onAdvice; the two close buttons come
// after them.
void QuestLayer::openBeginnerPopUp()
{
	static constexpr int adviceTag = 484848;
	openWindow(adviceTag, "7_5_relief_dialogue",
	           {"btn_75_01", "btn_75_02", "btn_75_03", "btn_75_04", "btn_close", "btn_75_close"},
	           {this, &QuestLayer::onAdvice});
}

void QuestLayer::onAdvice(int button)
{
	static constexpr int pages[] = {FooterPageID::presentBox, FooterPageID::gachaTop, FooterPageID::formation,
	                                FooterPageID::strengthen};
	static constexpr float pause = 0.1f;
	// Buttons 5 and 6 only close the window. Button 2 leads to pages[1], the gacha.
	if (button > std::ssize(pages))
		return;
	advisedPage_ = pages[button - 1];
	// Stays off through the pause and the request; only a failed request switches it on again.
	setTransitionTouch(false);
	scheduleOnce({this, &QuestLayer::followAdvice}, pause);
}

void QuestLayer::followAdvice()
{
	const Callback<> open(this, &QuestLayer::openAdvisedPage), error(this, &QuestLayer::onRequestError);
	// The present box and the gacha need their data in place before they open, so the page changes
	// when the reply has come. The other two open at once.
	if (advisedPage_ == FooterPageID::presentBox)
		QVAPIHelper::callPresentList(open, error, -1);
	else if (advisedPage_ == FooterPageID::gachaTop)
		QVAPIHelper::callGachaInfo(open, error, -1);
	else
		openAdvisedPage();
}

void QuestLayer::openAdvisedPage()
{
	// Stays null for the pages other than the present box.
	Ref<Dictionary> param;
	if (advisedPage_ == FooterPageID::presentBox) {
		param = Dictionary::create();
		param->set("page_id", std::to_string(FooterPageID::questTop)); // its way back
	}
	setFooterPage(advisedPage_, param);
}
