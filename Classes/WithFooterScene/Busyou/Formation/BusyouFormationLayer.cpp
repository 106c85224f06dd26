/*
 * Sets a deck editor into a page of the footer scene and leaves header, footer and popups to work
 * with it. init() gets the editor from a virtual factory, so a derived page can bring another one.
 * onEnter() shows the header with the way back, and update() then repeats the editor's own header
 * setup for a number of frames.
 */
#include "Classes/WithFooterScene/Busyou/Formation/BusyouFormationLayer.h"

#include "Classes/WithFooterScene/Busyou/Formation/FormationLayer.h"
#include "Classes/WithFooterScene/Common/BackKeyBlock.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "model/Records.h"
#include "sound/SoundManager.h"

Ref<FormationLayerBase> BusyouFormationLayer::createFormationLayer()
{
	return FormationLayer::create();
}

bool BusyouFormationLayer::init()
{
	if (!FooterSceneMainLayerBase::init())
		return false;
	editor_ = createFormationLayer();
	editor_->setPopupLayer(getWithFooterScene()->getPopupContainer());
	addChild(editor_);
	return true;
}

void BusyouFormationLayer::onEnter()
{
	// Without a parameter, or with another word in it, the way back leads to the warlord menu.
	const std::string back = getParam() ? Records::getText(getParam(), "BACK") : "";
	showHeader(HeaderPanel::formation, back == "Kassen"   ? FooterPageID::guildWarOpponent
	                                   : back == "Castle" ? FooterPageID::castleEnemy
	                                                      : FooterPageID::warlordTop);
	// Comes after showHeader(), so that the editor's setting replaces what that has put into the
	// header.
	setDefaultBackButton();
	FooterSceneMainLayerBase::onEnter();
	scheduleUpdate();
}

void BusyouFormationLayer::onEnterTransitionDidFinish()
{
	FooterSceneMainLayerBase::onEnterTransitionDidFinish();
	addChild(BackKeyBlock::create());
	SoundManager::sharedInstance()->playBGM(bgm::title);
}

void BusyouFormationLayer::update(float)
{
	// Whatever the leaving page does to the header meanwhile, the editor has the last word.
	static constexpr int insistingFrames = 31;
	// Once another page is current, the header is that page's, and this one must leave it alone.
	if (getWithFooterScene()->getPage() == this)
		setDefaultBackButton();
	if (++frames_ >= insistingFrames)
		unscheduleUpdate();
}

void BusyouFormationLayer::setDefaultBackButton()
{
	editor_->setHeaderFooter(getWithFooterScene(), getWithFooterScene()->getHeader());
}

bool BusyouFormationLayer::touchesFooterButton(int pageID, Dictionary* param)
{
	// The editor decides about the tap, and its answer is passed on unchanged.
	return editor_->touchesFooterButton(pageID, param);
}
