/*
 * Fills a siege panel from a raid's record and keeps its countdown running. create loads the
 * layout and hands it to setParam, which sets the panel and raid_ first, because setView and
 * updateLimitTime read them. showBoss takes the raid as an argument and doesn't touch raid_, so a
 * subclass can use it without a running siege. A tap on the join button only posts a notice with
 * the raid's id.
 */
#include "Classes/WithFooterScene/Castle/CastleBossParts.h"

#include "Classes/WithFooterScene/Castle/CastleUtil.h"
#include "Classes/kamostudioUtil/Shows.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "Classes/kamostudioUtil/UiText.h"
#include "engine/base/Notices.h"
#include "model/Records.h"
#include "net/ZKNetConnection.h"
#include "util/comController.h"

Ref<CastleBossParts> CastleBossParts::create(Dictionary* raid, bool rare)
{
	const Ref<CastleBossParts> parts = make<CastleBossParts>();
	parts->setParam(loadPanel(rare ? "siege_pnl_rare1" : "siege_pnl1", "img_siege_pnl1"), RaidInfoData::create(raid));
	return parts;
}

void CastleBossParts::setParam(Widget* panel, RaidInfoData* raid)
{
	setPanel(panel);
	raid_ = raid;
	if (Button* const join = UIWidgetUtil::getButtonWidget(panel, "btn_join")) {
		join->setTap({this, &CastleBossParts::choose_button_push});
		const Ref<Armature> glow = shows::create(shows::anime, "6_2_1_button_anim");
		glow->play("anim10_1_1");
		join->addNode(glow, 1);
	}
	bindMembers("btn_member_1", raid->id());
	setView();
	updateLimitTime();
	// Five looks a second keep the label close to the clock; updateLimitTime writes it only when
	// the value has changed.
	schedule({this, &CastleBossParts::updateLimitTime}, 0.2f);
}

void CastleBossParts::showBoss(const RaidInfoData& raid)
{
	const Dictionary* const boss = raid.raid_boss_data();
	showCastle(boss, raid.raid_boss_unit());
	ui::setLine(
	    panel_, "txt_castle1",
	    format("%s Lv.%d", Records::getText(boss, "name").c_str(), comController::getDictParamInt(boss, "level")));

	const int most = castle::getMostHp(raid), percent = castle::getHpPercent(raid);
	LOG_INFO("boss hp%d maxhp%d per=%d", raid.hp(), most, percent);
	UIWidgetUtil::setLabelWithComma(panel_, "txt_hp1", raid.hp(), true);
	UIWidgetUtil::setLabelWithComma(panel_, "txt_hp2", most, true);
	// The bar takes a share of one: 45 percent becomes 0.45. The cast keeps the division from
	// dropping the fraction.
	UIWidgetUtil::setBar(panel_, "bar_hp", float(percent) / 100);

	const Ref<Dictionary> players = raid.pc_list();
	ui::setLine(panel_, "txt_name1", raid.pc_name());
	ui::setLine(panel_, "txt_name2", raid.guild_name());
	// A missing list of players counts as 0.
	UIWidgetUtil::setLabel(panel_, "txt_name3", format("%d名", players ? players->size() : 0));
	UIWidgetUtil::setLabel(panel_, "txt_info", castle::getStrRaidDisclosureRange(raid.relief_fg()));
}

void CastleBossParts::setView()
{
	showBoss(*raid_);
	UIWidgetUtil::setVisible(panel_, "img_balloon1", raid_->combo_count() != 0);
	UIWidgetUtil::setLabel(panel_, "txt_info1", format("%dコンボ", raid_->combo_count()));
	UIWidgetUtil::setLabel(panel_, "txt_info3", format("攻撃力%d％", raid_->combo_attack_rate()));
	UIWidgetUtil::setLabel(panel_, "txt_pts", castle::getCost(*raid_));
}

void CastleBossParts::updateLimitTime()
{
	// A siege past its limit shows 0. shownSeconds_ begins at -1, which the clamped value can't
	// be, so the first call writes the label.
	const auto left = std::max<std::int64_t>(raid_->limit_time() - ZKNetConnection::getCurrentTime(), 0);
	if (left != std::exchange(shownSeconds_, left))
		UIWidgetUtil::setLabel(panel_, "txt_time", castle::getTimeText(left));
}

void CastleBossParts::choose_button_push()
{
	const Ref<Dictionary> chosen = Dictionary::create();
	chosen->set("ID", raid_->id());
	notices::post(chooseNotice, chosen);
}
