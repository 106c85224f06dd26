/*
 * Plays the announcements one by one and offers the buttons that suit the moment. index_ names the
 * announcement and nextMovement_ the movement to be played next; loadAnnouncement resets the
 * latter for each new armature. Movements advance when one completes or on a tap, and
 * updateButtons derives the buttons from both counters. The layer leaves by a button, or after the
 * last announcement in the mode myPage, and then calls end_.
 */
#include "Classes/WithFooterScene/Gatya/Popups/GachaNewCardAnimeLayer.h"

#include "Classes/WithFooterScene/Common/BackKeyBlock.h"
#include "Classes/WithFooterScene/Gatya/GachaShow.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/TouchOrder.h"
#include "engine/armature/ArmatureData.h"
#include "engine/scene/Action.h"
#include "engine/ui/Widget.h"
#include "model/Records.h"
#include "util/FileResource.h"

#include <algorithm>

using Self = GachaNewCardAnimeLayer;

// Defined here because the header only declares AnimeLoader, while destroying its Ref needs the
// full type.
GachaNewCardAnimeLayer::GachaNewCardAnimeLayer() = default;
GachaNewCardAnimeLayer::~GachaNewCardAnimeLayer() = default;

bool GachaNewCardAnimeLayer::isNewAnime()
{
	return !Records::at("ad").empty();
}

bool GachaNewCardAnimeLayer::init(Mode mode)
{
	static constexpr int groupTag = 1234;

	mode_ = mode;
	announcements_ = Records::at("ad");
	group_ = LayoutGroup::create();
	if (const Ref<Widget> layout = UIWidgetUtil::widgetFromJsonFile(FileResource::getAnimetionFileDirectory() +
	                                                                "4_new_card_ui/4_new_card_ui_all.ExportJson"))
		group_->addWidget(layout);
	else
		runAction(removeNode()); // nobody could close it
	group_->setTouchPriority(touchOrder::openingPopup);
	addChild(group_, 1, groupTag);
	ui::setTap(group_, "4_new_card_ui_all", {this, &Self::onScreen});
	UIWidgetUtil::setButtonSelector(group_, "btn_skip", {this, &Self::onSkip});
	UIWidgetUtil::setButtonSelector(group_, "btn_gacha", {this, &Self::onGacha});
	UIWidgetUtil::setButtonSelector(group_, "btn_mypage", {this, &Self::onMyPage});

	prompt_ = UIWidgetUtil::createTapScreen();
	prompt_->setPosition(GachaShow::screenCenter);
	addChild(prompt_, 2);
	addChild(BackKeyBlock::create());
	// Has to come last, as it ends in updateButtons, which uses both group_ and prompt_.
	loadAnnouncement();
	return true;
}

void GachaNewCardAnimeLayer::onExit()
{
	// end_ is called here and not in the button handlers, so it runs whichever way the layer is
	// closed.
	Layer::onExit();
	end_();
}

void GachaNewCardAnimeLayer::loadAnnouncement()
{
	removeChild(armature_);
	// With an empty list nothing may be indexed, so an empty name is passed instead.
	loader_ = GachaShow::load(
	    announcements_.empty() ? "" : Records::getText(announcements_[std::size_t(index_)], "anim_name"));
	armature_ = loader_->createArmatureWithDefaultFrameEvent();
	armature_->setPosition(GachaShow::screenCenter);
	armature_->setMovementEvent({this, &Self::onMovementEvent});
	addChild(armature_);
	// Movement 0 is never played from here, since the count starts at 1.
	nextMovement_ = 1;
	playNextMovement();
	updateButtons();
}

void GachaNewCardAnimeLayer::nextAnnouncement()
{
	if (!isLastAnnouncement()) {
		++index_;
		loadAnnouncement();
	} else if (mode_ == Mode::myPage) {
		removeFromParent();
	}
}

void GachaNewCardAnimeLayer::playNextMovement()
{
	// Once the last movement has begun, nextMovement_ equals the count and further calls do
	// nothing, which leaves it looping.
	if (nextMovement_ < armature_->getMovementCount())
		armature_->play(nextMovement_++);
}

void GachaNewCardAnimeLayer::updateButtons()
{
	// True from the last movement but one. With 4 movements, 2 is playing when nextMovement_ is 3,
	// and 4 − 3 = 1.
	const bool isEnding = armature_->getMovementCount() - nextMovement_ <= 1;
	const bool leadsToDraws = isEnding && isLastAnnouncement() && mode_ == Mode::gacha;
	UIWidgetUtil::setVisible(group_, "btn_mypage", false);
	UIWidgetUtil::setVisible(group_, "btn_skip", !isEnding || !isLastAnnouncement());
	UIWidgetUtil::setVisible(group_, "btn_gacha", leadsToDraws);
	// The prompt shows where a tap leads on or closes the layer. At the end of the mode gacha
	// "btn_gacha" takes its place, because a tap on the screen does nothing there.
	prompt_->setVisible(isEnding && !leadsToDraws);
}

void GachaNewCardAnimeLayer::onMovementEvent(Armature*, MovementEvent event)
{
	if (event != MovementEvent::complete)
		return;
	playNextMovement();
	updateButtons();
}

/// A tap jumps to the earliest event of a movement "anim0" to "anim19".
static int getSkipFrame(const Armature& armature)
{
	if (!armature.getMovement().starts_with("anim"))
		return 0;
	const auto events = armatures::getFrameEvents(armature.getArmatureName(), armature.getMovement());
	// With events at frames 30 and 12 the answer is 12. Without events it is 0, which no frame
	// lies below, so the tap moves on instead of jumping.
	return events.empty() ? 0 : std::ranges::min(events, {}, &armatures::FrameEvent::frame).frame;
}

void GachaNewCardAnimeLayer::onScreen()
{
	// A tap first jumps to the event, if that is still ahead. Otherwise it goes to the next
	// announcement when at most the last movement remains, or else to the next movement.
	if (const int frame = getSkipFrame(*armature_); armature_->getFrame() < frame) {
		LOG_INFO("SKIP %d", frame);
		armature_->goToFrameAndPlay(frame);
	} else if (nextMovement_ >= armature_->getMovementCount() - 1) {
		nextAnnouncement();
	} else {
		playNextMovement();
	}
}

void GachaNewCardAnimeLayer::onSkip()
{
	const int last = armature_->getMovementCount() - 1;
	// With 6 movements, last is 5: the first skip jumps to movement 5, and a second one finds
	// nextMovement_ at 5 and goes to the next announcement.
	if (nextMovement_ >= last)
		return nextAnnouncement();
	nextMovement_ = last;
	armature_->play(last);
	updateButtons();
}

void GachaNewCardAnimeLayer::leaveFor(int pageID)
{
	// The parent may hold the last reference, so no member is used after this. pageID is a
	// parameter and stays valid.
	removeFromParent();
	if (WithFooterScene* const hub = WithFooterScene::getInstance())
		hub->setPage(pageID);
}
