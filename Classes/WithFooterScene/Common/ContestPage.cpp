/*
 * Holds the steps that contest pages share: loading a layout, looping an armature on it, setting
 * the header, and going on to a profile, a guild or a card. Requests come back through callbacks
 * bound to the page, and what the answer needs meanwhile waits in a member. Leaving undoes what
 * reaches outside the page: the header's callback, the observed notices and the card popup.
 */
#include "Classes/WithFooterScene/Common/ContestPage.h"

#include "Classes/WithFooterScene/Common/Cards/BusyouInfoLayer.h"
#include "Classes/WithFooterScene/Common/Profile/GuildUserDetailLayer.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/ProgressLoadingLayer.h"
#include "engine/base/Notices.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "util/comController.h"

void ContestPage::onExit()
{
	resetBackButtonCallback();
	notices::ignoreAll(this);
	// The popup hangs in the scene's popup container and not below the page, so it wouldn't go
	// with the page by itself.
	popupBusyouInfoOK();
	FooterSceneMainLayerBase::onExit();
}

void ContestPage::loadLayout(std::string_view name)
{
	group_ = ui::addLayout(*this, name);
}

void ContestPage::addLoop(std::string_view widget, shows::Folder folder, std::string_view name,
                          std::string_view movement, int z)
{
	Widget* const holder = find(widget);
	if (!holder)
		return;
	const Ref<Armature> armature = shows::create(folder, name);
	armature->play(movement, Armature::Loop::yes);
	holder->addNode(armature, z);
}

FooterSceneHeader* ContestPage::getHeader() const
{
	return getWithFooterScene()->getHeader();
}

void ContestPage::setHeader(std::string_view panel, int backPage, Callback<FooterSceneHeader*> onBack)
{
	// Assigned even when empty, so that a callback from an earlier call doesn't stay in force.
	getHeader()->backButtonCallback = std::move(onBack);
	showHeader(panel, backPage);
}

std::optional<std::string> ContestPage::getPeriod(std::string_view begin, std::string_view end, int form,
                                                  const char* between)
{
	const std::int64_t from = dataPool().getLongLong(begin), to = dataPool().getLongLong(end);
	// Zero or less counts as missing, and one missing end is enough to give no period.
	if (from <= 0 || to <= 0)
		return std::nullopt;
	return UIWidgetUtil::convEpochToYmd(from, form) + between + UIWidgetUtil::convEpochToYmd(to, form);
}

bool ContestPage::takeBack()
{
	// The exchange must stay last: a tap during loading or fading stops before it and doesn't use
	// up the permission. Once it is reached, the flag is cleared, and a second tap gets false
	// until allowBack.
	return !ProgressLoadingLayer::isShowedProgress() && !getWithFooterScene()->isFading() &&
	       std::exchange(isBackUsable_, false);
}

void ContestPage::showProfile(const std::string& playerID, int kind)
{
	// onProfile takes no argument, so the kind waits here for the answer.
	profileKind_ = kind;
	QVAPIHelper::callfriendProfile(playerID, {this, &ContestPage::onProfile}, {}, -1);
}

void ContestPage::onProfile()
{
	GuildUserDetailLayer::show(profileKind_);
}

void ContestPage::showGuild(const std::string& guildID)
{
	ui::playTap();
	QVAPIHelper::callShowGuild(guildID, {this, &ContestPage::open<FooterPageID::otherGuildTop>}, {}, -1);
}

void ContestPage::showCard(int cardID)
{
	// A popup that has closed may still be alive, so its parent decides whether it is on screen.
	if (cardPopup_ && cardPopup_->getParent())
		return;
	const Ref<BusyouInfoLayer> popup = BusyouInfoLayer::createZukan(cardID, {this, &ContestPage::popupBusyouInfoOK});
	// Only a weak reference is kept; the container holds the popup once it has been added.
	cardPopup_ = popup.get();
	if (popup)
		getWithFooterScene()->getPopupContainer()->addChild(popup);
}

void ContestPage::detail_button_push(Object* notice)
{
	// The notice carries a dictionary with "card_id", as RewardRow posts it.
	showCard(comController::getDictParamInt(as<Dictionary>(notice), "card_id"));
}

void ContestPage::popupBusyouInfoOK()
{
	// Reached both from the popup's own callback and from onExit, when there may be no popup.
	if (cardPopup_)
		cardPopup_->removeFromParent();
}
