/*
 * Takes a draw through a chain of callbacks: the dialog hands over the count as the tag of a node,
 * send() makes the request from gachaID_ and count_, and its answer either opens the draw's page
 * or explains the error. Both values stay in the object, so a retry repeats the same request
 * without asking again. isBusy_ keeps a second dialog from opening and stays set after a success,
 * when the page changes.
 */
#include "Classes/WithFooterScene/Gatya/GachaDrawFlow.h"

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"
#include "Classes/WithFooterScene/Gatya/GachaShow.h"
#include "Classes/WithFooterScene/Gatya/GachaUtil.h"
#include "Classes/WithFooterScene/Gatya/Popups/GachaUseItemSelectNumLayer.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/layer/RefusedRequest.h"
#include "model/GachaData.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"

bool GachaDrawFlow::init(FooterSceneMainLayerBase* page)
{
	page_ = page;
	return true;
}

void GachaDrawFlow::checkGachaPlayable(int gachaID)
{
	// A true result ends the way here, before isBusy_ is set, so the button can be pressed again.
	if (!page_->getWithFooterScene()->startCardLimitCheck())
		gachaPlayYesNoDialog(gachaID);
}

void GachaDrawFlow::gachaPlayYesNoDialog(int gachaID)
{
	if (isBusy_)
		return;
	isBusy_ = true;
	gachaID_ = gachaID;
	GachaShow::readAhead();
	GachaUseItemSelectNumLayer::create(gachaID, {this, &GachaDrawFlow::onGachaDialogOk},
	                                   {this, &GachaDrawFlow::onGachaDialogCancel})
	    ->show();
}

void GachaDrawFlow::onGachaDialogOk(Node* choice)
{
	count_ = choice->getTag();
	send();
}

// Is also the retry given to showError(). onError() has cleared isBusy_ and freed the back key by
// then, so both are set again here.
void GachaDrawFlow::send()
{
	isBusy_ = true;
	page_->allowBackKey(false);
	QVAPIHelper::callplayGacha(gachaID_, count_, {this, &GachaDrawFlow::onSuccess}, {this, &GachaDrawFlow::onError},
	                           -1);
}

void GachaDrawFlow::onSuccess()
{
	page_->getWithFooterScene()->updateFooter();
	page_->setFooterPage(FooterPageID::gachaDraw);
}

void GachaDrawFlow::onError()
{
	isBusy_ = false;
	page_->allowBackKey(true);
	showError(gachaID_, {this, &GachaDrawFlow::send});
}

// `retry` is used only for the general errors; with too few stones or an ended offer the same
// request would be refused again.
void GachaDrawFlow::showError(int gachaID, DialogLayer::Answer retry)
{
	const int error = dataPool().getErrorCode();
	if (error == tooFewStones)
		FooterSceneHeader::noMoneyDialogGacha();
	else if (error == offerEnded)
		showEnded(GachaData::create(GachaUtil::getOffer(gachaID))->name());
	else
		RefusedRequest::explain(std::move(retry));
}

void GachaDrawFlow::showEnded(const std::string& offerName)
{
	static constexpr int endedMessage = 22;
	const Ref<Dictionary> replacements = Dictionary::create();
	replacements->set("<GACHANAME>", offerName);
	if (const Ref<DialogLayer> dialog = DialogLayer::createByDataID(endedMessage, {}, replacements))
		dialog->show();
}
