/*
 * Fills one panel from the record of a past siege and handles the thanks to the last attacker.
 * `create` wraps the record, picks the layout by the castle's rarity, and passes both through
 * `setParam` to `setView`, which fills the whole panel. `updateView` can run again at a later time
 * and touches only the button. A tap sends the request; its success is written into the record and
 * announced by `updateNotice`.
 */
#include "Classes/WithFooterScene/Castle/CastleHistoryParts.h"

#include "Classes/WithFooterScene/Castle/CastleUtil.h"
#include "Classes/kamostudioUtil/KiraIcon.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "Classes/kamostudioUtil/UiText.h"
#include "Classes/layer/DialogLayer.h"
#include "engine/base/Notices.h"
#include "model/CardDataZukan.h"
#include "model/Records.h"
#include "net/QVAPIHelper.h"
#include "util/FileResource.h"
#include "util/comController.h"

Ref<CastleHistoryParts> CastleHistoryParts::create(Dictionary* record)
{
	const Ref<RaidSlayData> siege = RaidSlayData::create(record);
	const Ref<CastleHistoryParts> parts = make<CastleHistoryParts>();
	parts->setParam(loadPanel(isRare(siege->raid_boss_data()) ? "siege_pnl_rare2" : "siege_pnl2", "img_siege_pnl2"),
	                siege);
	return parts;
}

void CastleHistoryParts::setParam(Widget* panel, RaidSlayData* record)
{
	setPanel(panel);
	record_ = record;
	setView();
}

void CastleHistoryParts::setView()
{
	const int status = record_->slay_fg();
	const bool isLost = status == castle::fled || status == castle::withstood;
	// A status outside this range leaves the three icons as the layout has them. Fled and
	// withstood share the lose icon.
	if (status >= castle::running && status <= castle::withstood) {
		UIWidgetUtil::setVisible(panel_, "img_icon_battle", status == castle::running);
		UIWidgetUtil::setVisible(panel_, "img_icon_win", status == castle::slain);
		UIWidgetUtil::setVisible(panel_, "img_icon_lose", isLost);
	}
	UIWidgetUtil::setLabel(panel_, "txt_date", record_->date());
	UIWidgetUtil::setVisible(panel_, "img_icon_chiun", false);
	// A lost siege has nobody to show here, so the labels are blanked; otherwise the layout's own
	// text would remain.
	if (isLost)
		for (const char* label : {"txt_name2", "txt_combo", "txt_pts"})
			UIWidgetUtil::setLabel(panel_, label, "");
	else
		showAttacker();

	const Dictionary* const boss = record_->raid_boss_data();
	showPlayer("txt_name", record_->find_pc_name(), record_->find_pc_id());
	showCastle(boss, record_->raid_boss_unit());
	ui::setLine(panel_, "txt_castle1", Records::getText(boss, "name"));
	UIWidgetUtil::setLabel(panel_, "txt_castle2", format("Lv.%d", comController::getDictParamInt(boss, "level")));
	UIWidgetUtil::setLabelWithComma(panel_, "txt_castle3", record_->hp(), true);

	UIWidgetUtil::setButtonSelector(panel_, "btn_thanks", {this, &CastleHistoryParts::button_push_thanks});
	UIWidgetUtil::setVisible(panel_, "btn_thanks", !isLost);
	updateView();
	bindMembers("btn_member_2", record_->raidbattle_id());
}

void CastleHistoryParts::showAttacker()
{
	const CardDataZukan card(record_->card_id());
	const int face = card.getFaceGraID();
	LOG_DEBUG("CastleHistoryParts::setView() A cardid=%d cardgraid=%d", record_->card_id(), face);
	UIWidgetUtil::setVisible(panel_, "img_card_thumb", face != 0);
	// Face 0 means there is no picture: the thumbnail is hidden and its icon and boon are skipped,
	// but name, combo and points are still shown.
	if (face != 0) {
		UIWidgetUtil::setImage(panel_, "img_card_thumb", FileResource::getFace(face));
		KiraIcon::addKiraIcon(card.getKiraCard(), KiraIcon::forThumbnails, panel_, "img_card_thumb");
		showBoon(panel_, card);
	}
	showPlayer("txt_name2", record_->pc_name(), record_->pc_id());
	// A negative count is shown as 0, so -1 reads as 0.
	UIWidgetUtil::setLabel(panel_, "txt_combo", std::max(record_->combo_count(), 0));
	UIWidgetUtil::setLabelWithComma(panel_, "txt_pts", record_->raid_point(), true);
}

void CastleHistoryParts::updateView()
{
	// This only turns the button off, so it can be called repeatedly. Turning it on again is left
	// to `onThanksError`.
	if (record_->is_thanked() != 0)
		enableThanks(false);
}

void CastleHistoryParts::enableThanks(bool on)
{
	UIWidgetUtil::enable(UIWidgetUtil::getButtonWidget(panel_, "btn_thanks"), on);
}

void CastleHistoryParts::button_push_thanks()
{
	// The button goes off before the request leaves, so a second tap can't send another while the
	// answer is pending. It stays off after success.
	enableThanks(false);
	LOG_INFO("CastleHistoryParts::button_push_thanks battleid%s id%s", record_->raidbattle_id().c_str(),
	         record_->id().c_str());
	QVAPIHelper::callRaidThanks(record_->raidbattle_id(), record_->id(), {this, &CastleHistoryParts::onThanked},
	                            {this, &CastleHistoryParts::onThanksError}, 0);
}

void CastleHistoryParts::onThanked()
{
	static constexpr int thankedMessage = 35;
	// The mark has to be in the record before the notice goes out, because `updateView` reads it
	// to decide on the button.
	record_->getRecord()->set("is_thanked", 1);
	notices::post(updateNotice);
	const Ref<Dictionary> names = Dictionary::create();
	names->set("<OTHERUSER>", record_->pc_name());
	// If no dialog can be made, the thanks still count; just the message is left out.
	if (const Ref<DialogLayer> dialog = DialogLayer::createByDataID(thankedMessage, {}, names))
		dialog->show();
}
