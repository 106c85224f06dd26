/*
 * Collects the player's choice of cards by category, has it confirmed in a popup and sends it to
 * the server. categories_ links each category that the server offers to the frame cell holding its
 * chosen cards; check, preview and request all read the choice from there. The popup's buttons
 * report through notices, which are observed from the moment it is shown until comfirmDialogClose
 * or onExit.
 */
#include "Classes/WithFooterScene/Gatya/BoxGacha/BoxGachaCustom.h"

#include "Classes/WithFooterScene/Common/Cards/CardWidgets.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/Gatya/Cell/BoxCustomCells.h"
#include "Classes/WithFooterScene/Gatya/Cell/BoxGachaCustomFrame.h"
#include "Classes/WithFooterScene/Gatya/Cell/GachaCellUtil.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/PopupNotices.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/kamostudioUtil/kamostudioBasePopup.h"
#include "Classes/layer/DialogLayer.h"
#include "engine/base/Notices.h"
#include "model/CardDataZukan.h"
#include "net/QVAPIHelper.h"
#include "util/comController.h"

#include <algorithm>
#include <utility>

using Self = BoxGachaCustom;

void BoxGachaCustom::initLayer()
{
	BoxGachaBase::initLayer();
	// Has to follow the base's initLayer, which has just pointed the back button at the draw menu.
	setHeader(toPageBefore, FooterPageID::boxGachaChoice);
}

void BoxGachaCustom::setCellOrder()
{
	static constexpr std::pair<const char*, const char*> all[] = {
	    {"le_hime", "img_hime"}, {"le", "img_le"}, {"ssr", "img_ssr"}};

	// Emptied first, so that building the cells again does not list a category twice.
	categories_.clear();
	addCell(GachaCellUtil::customTitle);
	const Dictionary* const offer = GachaCellUtil::getBoxGachaSelectList();
	for (const auto& [name, picture] : all) {
		const std::string key = name;
		Dictionary* const list = comController::getDictParamDict(offer, key);
		// A category without a list in the offer gets neither a frame nor an entry, so nothing
		// later asks the player for its cards.
		if (!list)
			continue;
		const Ref<Dictionary> param = Dictionary::create();
		param->set("list", list);
		// The other keys are made from the category's name: "ssr" leads to "ssr_category_text" and
		// "ssr_select_num". The middle text is one dictionary shared by all categories.
		param->set("text", offer->get<Text>(key + "_category_text"));
		param->set("select_max", intOf(offer->get(key + "_select_num")));
		param->set("text_middle", offer->get<Dictionary>("category_type_text"));
		categories_.push_back({key, picture, as<BoxGachaCustomFrame>(addCell(GachaCellUtil::customFrame, 0, param))});
	}
	UIWidgetUtil::setButtonSelector(addCell(GachaCellUtil::customOK), "btn_custom_ok", {this, &Self::onOK});
}

void BoxGachaCustom::onExit()
{
	// The notices hold callbacks into this page, so they are dropped before it leaves, even if the
	// popup is still open.
	notices::ignoreAll(this);
	BoxGachaBase::onExit();
}

void BoxGachaCustom::onOK()
{
	ui::playTap();
	// One category that still lacks cards is enough to refuse; the confirmation opens only when no
	// frame has any left to choose.
	if (std::ranges::any_of(categories_, [](const Category& category) { return category.frame->getLeft() > 0; }))
		noChoiceErrorDialog();
	else
		comfirmDialog();
}

void BoxGachaCustom::noChoiceErrorDialog()
{
	DialogLayer::createOKMiddle("武将を選択してください",
	                            "選択していない項目があります。\n全ての項目で必要な枚数を選択してください。")
	    ->show();
}

void BoxGachaCustom::comfirmDialog()
{
	static constexpr int popupTag = 160215;

	const Ref<PopupViewSpec> buttons = PopupViewSpec::create();
	kamostudioBasePopup::setButton("button1", "btn_yes", {}, buttons);
	kamostudioBasePopup::setButton("button2", "btn_no", {}, buttons);
	kamostudioBasePopup::setButton("button3", "btn_close", {}, buttons);
	const Ref<kamostudioBasePopup> popup = kamostudioBasePopup::create();
	popup->setDialogWithViewName(getLayoutFile("4_8_13_2_custom_dialog"), buttons);
	// Nothing has been switched or observed up to here, so giving up without the button leaves the
	// page usable, with its back key on.
	if (!popup->getDialogPartsWidget("btn_no"))
		return;
	updateComfirmDialog(*popup);
	setParentBackkeyEnable(false);
	getWithFooterScene()->getPopupContainer()->addChild(popup, 1, popupTag);
	popup_ = popup;
	notices::observe(getButtonNotice(1), {this, &Self::comfirmDialogYes});
	notices::observe(getButtonNotice(2), {this, &Self::comfirmDialogNo});
	// Closing the popup counts as No.
	notices::observe(getButtonNotice(3), {this, &Self::comfirmDialogNo});
}

void BoxGachaCustom::updateComfirmDialog(kamostudioBasePopup& popup) const
{
	for (const Category& category : categories_) {
		// The count starts anew in each category, so the second card of "ssr" goes to "img_ssr2".
		int number = 0;
		for (const Ref<BoxGachaCustomBusyou>& card : category.frame->getCustomBusyouList())
			CardWidgets::setFace(popup.getLayoutGroup(), category.picture + std::to_string(++number),
			                     CardDataZukan(card->getCardID()));
	}
}

void BoxGachaCustom::comfirmDialogYes(Object* sender)
{
	// A notice is known by its button number alone, so the sender is checked to make sure that the
	// button belongs to this popup. popup_ is weak and empties once the popup is gone.
	if (!popup_ || !popup_->isOwnButton(sender))
		return;
	ui::playTap();
	// The popup stays open during the request; success and error both close it.
	comfirmDialogYesSend();
}

Ref<Dictionary> BoxGachaCustom::getCheckCardsData() const
{
	const Ref<Dictionary> choice = Dictionary::create();
	for (const Category& category : categories_) {
		const Ref<Array> ids = Array::create();
		// The server gets the unique id, whereas the faces in the popup are looked up by card id.
		// The list for "ssr" is sent as "ssr_ids", in the order of the frame's list.
		for (const Ref<BoxGachaCustomBusyou>& card : category.frame->getCustomBusyouList())
			ids->append(Integer::create(card->getUniqueID()));
		choice->set(category.key + "_ids", ids);
	}
	return choice;
}

void BoxGachaCustom::comfirmDialogYesSend()
{
	QVAPIHelper::callBoxGachaSelectCard(GachaCellUtil::getInt("box_gacha_id"), GachaCellUtil::customBox,
	                                    getCheckCardsData(), {this, &Self::comfirmDialogYesSuccess},
	                                    {this, &Self::comfirmDialogClose}, -1);
}

void BoxGachaCustom::comfirmDialogYesSuccess()
{
	// Closing comes first, so that the notices are dropped and the back key is on before the page
	// changes.
	comfirmDialogClose();
	setFooterPage(FooterPageID::boxGacha);
}

void BoxGachaCustom::comfirmDialogNo(Object* sender)
{
	if (!popup_ || !popup_->isOwnButton(sender))
		return;
	ui::playTap();
	comfirmDialogClose();
}

void BoxGachaCustom::comfirmDialogClose()
{
	// The common end for No, success and error. The observers go before the popup closes, and the
	// back key is switched on even if the popup has already gone.
	notices::ignoreAll(this);
	if (popup_)
		popup_->closePopup(-1);
	setParentBackkeyEnable(true);
}
