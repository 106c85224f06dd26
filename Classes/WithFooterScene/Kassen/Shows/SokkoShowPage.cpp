/*
 * Starts its show once the page's transition is over and leaves for the guild war's top when the
 * show reports its end. The show hangs in the scene's popup container, not in the page, so the
 * page must remove it itself.
 */
#include "Classes/WithFooterScene/Kassen/Shows/SokkoShowPage.h"

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/Kassen/Shows/SokkoAnimeLayerBase.h"
#include "Classes/WithFooterScene/WithFooterScene.h"

void SokkoShowPage::onEnterTransitionDidFinish()
{
	FooterSceneMainLayerBase::onEnterTransitionDidFinish();
	exec();
}

void SokkoShowPage::play(const Ref<SokkoAnimeLayerBase>& show)
{
	show->setEndCallbackFunc({this, &SokkoShowPage::onShowEnd});
	getWithFooterScene()->getPopupContainer()->addChild(show);
	// Held weakly, because a show that ends by a tap removes itself.
	show_ = show.get();
}

void SokkoShowPage::onExit()
{
	if (show_)
		show_->removeFromParent();
	FooterSceneMainLayerBase::onExit();
}

void SokkoShowPage::onShowEnd()
{
	// While the scene fades, this asks again every 0.1 seconds.
	if (getWithFooterScene()->isFading()) // the hub would ignore it, and leave this empty page
		scheduleOnce({this, &SokkoShowPage::onShowEnd}, 0.1f);
	else
		setFooterPage(FooterPageID::guildWarTop);
}
