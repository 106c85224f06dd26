/*
 * Fills the panels that each show one card or one item a quest has brought, and lets them flash
 * up. An init looks its record up in the data pool, loads the layout and writes name and picture;
 * counts and marks are set afterwards by the caller. The content is hidden by setFlashDelay or
 * setAnimeStart, and once the delay has run flashmaxfunc reveals it under a fading light. An item
 * panel adds a jingle to that moment.
 */
#include "Classes/battle/Result/ResultPanelParts.h"

#include "Classes/WithFooterScene/Common/Cards/CardWidgets.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "engine/scene/Action.h"
#include "model/CardDataZukan.h"
#include "model/Records.h"
#include "net/KamoronExt.h"
#include "net/QVDataPool.h"
#include "sound/SoundID.h"
#include "sound/SoundManager.h"
#include "util/FileResource.h"
#include "util/comController.h"

void ResultPanelParts::load(const char* panel, const char* content)
{
	addChild(ui::loadPart(format("7_2_1_quest_result/%s", panel), panel));
	// Keeps the pointer and not a copy, so the name must outlive the panel; the string literals
	// that both init methods pass do.
	content_ = content;
}

void ResultPanelParts::setFlashDelay(float seconds)
{
	flashDelay_ = seconds;
	UIWidgetUtil::setVisible(this, content_, false);
}

void ResultPanelParts::setAnimeStart()
{
	// Hides the content here too, so the flash works without an earlier setFlashDelay; the delay
	// is then 0.
	UIWidgetUtil::setVisible(this, content_, false);
	// A pointer to a virtual method still reaches the override, so an item panel runs its own
	// flashmaxfunc here.
	runAction(sequence(wait(flashDelay_), call({this, &ResultPanelParts::flashmaxfunc})));
}

void ResultPanelParts::flashmaxfunc()
{
	UIWidgetUtil::setVisible(this, content_, true);
	if (Widget* const light = getByName("img_light")) {
		// The fade ends at opacity 0, so a second flash would stay dark without this.
		light->setOpacity(255);
		light->runAction(fadeOut(0.4f));
	}
}

// --- a card ----------------------------------------------------------------------------------------------------------

bool battleResultCardPanelParts::init(int card)
{
	Dictionary* const record = dataPool().getDictionary(format("st.card_data.%d", card));
	if (!record)
		return false;
	load("card_pnl1", "img_pnl2");
	setViewBase(record);
	// A level below 1 is shown as 1.
	UIWidgetUtil::setLabel(this, "txt_busho_lv", std::max(1, comController::getDictParamInt(record, "lvl")));
	return true;
}

void battleResultCardPanelParts::setViewBase(Dictionary* record)
{
	UIWidgetUtil::setLabel(this, "txt_name", comController::getDictParamString(record, "name"));
	UIWidgetUtil::setImage(this, "img_card_thumb",
	                       FileResource::getFace(comController::getDictParamInt(record, "face_gra_id")));
	const Ref<CardDataZukan> kind = CardDataZukan::create(record);
	CardWidgets::setMarks(this, *kind);
}

void battleResultCardPanelParts::setGetNum(int count)
{
	UIWidgetUtil::setLabel(this, "txt_busho_num", format("×%d", count));
}

void battleResultCardPanelParts::setNewFlag(bool isNew)
{
	UIWidgetUtil::setVisible(this, "img_new", isNew);
}

// --- an item ---------------------------------------------------------------------------------------------------------

bool battleResultItemPanelParts::init(int item)
{
	const Dictionary* const record = dataPool().getDictionary(format("st.item_data.%d", item));
	if (!record)
		return false;
	load("item_pnl1", "img_item_all");
	setViewBase(record);
	return true;
}

std::string battleResultItemPanelParts::getItemName(const Dictionary* record)
{
	return comController::replaceKaiGyouString(Records::getText(record, "paragraph_name"));
}

void battleResultItemPanelParts::setViewBase(const Dictionary* record)
{
	UIWidgetUtil::setLabel(this, "txt_name", getItemName(record));
	UIWidgetUtil::setImage(this, "img_item",
	                       FileResource::getItemIcon(comController::getDictParamInt(record, "gra_id")));
	UIWidgetUtil::setVisible(this, "img_icon_saiun1", false);
}

void battleResultItemPanelParts::setItemVolume(int count)
{
	UIWidgetUtil::setLabel(this, "txt_number", "×" + comController::addComma(count));
}

void battleResultItemPanelParts::setExtraFlag(bool hasExtra)
{
	// The picture lies among the downloaded files, so it is set just for panels that show it.
	if (hasExtra)
		UIWidgetUtil::setImage(this, "img_icon_saiun2",
		                       downloadWritablePath() + "/publicimg/icon/icon_saiun_result.png");
	UIWidgetUtil::setVisible(this, "img_icon_saiun2", hasExtra);
}

void battleResultItemPanelParts::flashmaxfunc()
{
	ResultPanelParts::flashmaxfunc();
	SoundManager::sharedInstance()->playJINGLEforSE(jingle::record);
}
