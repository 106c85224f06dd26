// What the fusion page's three panels show.
#include "Classes/WithFooterScene/Busyou/Gousei/BusyouGouseiLayer.h"
#include "Classes/WithFooterScene/Busyou/Gousei/GouseiParts.h"
#include "Classes/WithFooterScene/Busyou/Gousei/MixResult.h"
#include "Classes/WithFooterScene/Common/Cards/BusyouParts.h"
#include "Classes/WithFooterScene/Common/Cards/BusyouUtil.h"
#include "Classes/WithFooterScene/Common/Cards/CardWidgets.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "model/CardDataZukan.h"
#include "model/MyUserData.h"
#include "util/comController.h"

using namespace busyou;

namespace {

// The pieces of the page that differ by mode. The table below is indexed with `int(mode)`, so its
// rows must stay in the order of MODE: `keishou` is 2 and takes the third row. A new mode needs
// its row at the matching place.
struct Look {
	const char *panel, *tab, *tabOn, *tabOff, *title, *ooban;
};
/// By mode.
constexpr Look looks[] = {
    {"img_kyouka", "btn_tab_kyouka", "651_tab_kyouka_on.png", "651_tab_kyouka_def.png", "656_header_title.png",
     "txt_oban_kyouka2"},
    {"img_sinka", "btn_tab_sinka", "651_tab_sinka_on.png", "651_tab_sinka_def.png", "666_header_title.png",
     "txt_oban_sinka2"},
    {"img_keishou", "btn_tab_skill", "651_tab_skill_on.png", "651_tab_skill_def.png", "676_header_title.png",
     "txt_oban_keishou2"},
};

} // namespace

Widget* BusyouGouseiLayer::getPanel(MODE mode) const
{
	return group_->getByName(looks[int(mode)].panel);
}

Widget* BusyouGouseiLayer::getPanel() const
{
	return getPanel(mode_);
}

void BusyouGouseiLayer::showTabs()
{
	// The open row is found by its address, so the loop must go by reference; a copied Look would
	// never equal an element of `looks`, and no panel would open.
	for (const Look& look : looks) {
		const bool isOpen = &look == &looks[int(mode_)];
		UIWidgetUtil::setVisible(group_, look.panel, isOpen);
		if (auto* const tab = group_->getByName<Button>(look.tab))
			tab->setNormalPicture(isOpen ? look.tabOn : look.tabOff, PictureFrom::frame);
	}
}

// --- numbers ---------------------------------------------------------------------------------------------------------

int BusyouGouseiLayer::calcNeedCoin() const
{
	// MixResult is shared and may still hold the plan of an earlier choice, so its price counts
	// only while `hasPlan_` is set. Without a plan the cost is 0.
	return hasPlan_ ? MixResult::getCoin() : 0;
}

int BusyouGouseiLayer::calcGetExp(const Cards& materials) const
{
	// Added up as a double and converted once at the end, so that any fractions of single cards
	// add up instead of being lost card by card.
	double sum = 0;
	for (const int material : materials)
		sum += CardData(material).calcExp(base_);
	return toInt(sum);
}

int BusyouGouseiLayer::calcOobanMix() const
{
	double sum = 0;
	for (const int material : materials_)
		sum += CardData(material).getOobanMix();
	return toInt(sum);
}

// Null only when there is no base to fall back on, which `updateLayer` tests. When the base stands
// in for the plan, both sides of each comparison are equal: nothing turns red and the gain is +0.
Ref<CardData> BusyouGouseiLayer::getAfter() const
{
	Dictionary* const plan = hasPlan_ ? MixResult::getMixResultPlan() : nullptr;
	return plan ? CardData::create(plan) : base_;
}

// --- all panels ------------------------------------------------------------------------------------------------------

void BusyouGouseiLayer::updateLayer()
{
	// The steps down to the mode test serve all three panels, which share these widget names; only
	// the label for `ooban` differs and comes from the table. It reads the members as they stand,
	// so call it after changing the base, the materials, the plan or the mode.
	const Look& look = looks[int(mode_)];
	getWithFooterScene()->getHeader()->updateLayerBusyouGousei(look.title);
	const WidgetTree panel = getPanel();
	gousei::showCardBlock(panel.find("img_pnl_status"), base_);
	UIWidgetUtil::setLabelWithComma(panel, "txt_money1", calcNeedCoin(), true);
	// Shown only when the player has less than the price; having exactly enough hides it.
	UIWidgetUtil::setVisible(panel, "txt_money_info", MyUserData::getMyData()->coin() < calcNeedCoin());
	UIWidgetUtil::setLabelWithComma(panel, look.ooban, calcOobanMix(), true);
	UIWidgetUtil::enable(panel.find<Button>("btn_cancel"), !materials_.empty());
	// Inheritance has its own rows and texts, so it leaves before the status values and experience
	// bars are touched.
	if (mode_ == MODE::keishou)
		return updateLayerHiden();

	showMaterials();
	for (const char* const button : {"btn_kyouka_start", "btn_sinka_start"}) // a tap says what is missing
		if (Widget* const start = panel.find(button))
			start->setBright(!materials_.empty());
	UIWidgetUtil::setLabel(panel, "txt_sort1", showsGrowth_ ? "表示：奥義・スキル" : "表示：能力値");
	// The two blocks exclude each other, and without a base both are hidden.
	UIWidgetUtil::setVisible(panel, "img_status1", base_ && !showsGrowth_);
	UIWidgetUtil::setVisible(panel, "img_status2", base_ && showsGrowth_);
	UIWidgetUtil::setVisible(panel, "img_sinka_new", hasPlan_ && MixResult::isNew());
	// The three functions inside read `base_` without testing it, so they must stay behind this
	// condition.
	if (const Ref<CardData> after = getAfter()) {
		setKyoukaStatusParam(*after);
		showGrowth();
		showExperience(*after);
	}
}

// --- strengthening and evolution -------------------------------------------------------------------------------------

void BusyouGouseiLayer::setKyoukaStatusParam(const CardData& after)
{
	static constexpr Color risen{255, 0, 0};
	// A plan may carry no usable level limit. Anything below 1 is replaced by the base's own
	// limit, so that a limit of 60 does not appear to fall to 0.
	const std::pair<int, int> values[] = {
	    {base_->getLvl(), after.getLvl()},
	    {base_->getLevelMax(), after.getLevelMax() < 1 ? base_->getLevelMax() : after.getLevelMax()},
	    {base_->getHp(), after.getHp()},
	    {base_->getAtk(), after.getAtk()},
	    {base_->getDef(), after.getDef()}};
	const WidgetTree panel = getPanel();
	int row = 0;
	for (const auto& [now, then] : values) {
		// Five values fill ten labels: the present ones go to txt_status1 to 5, the later ones to
		// 6 to 10. Hp is third, so it is written to txt_status3 and txt_status8. Adding a value
		// shifts all the later labels.
		const std::string before = format("txt_status%d", ++row),
		                  later = format("txt_status%d", row + int(std::size(values)));
		UIWidgetUtil::setLabelWithComma(panel, before, now, true);
		UIWidgetUtil::setLabelWithComma(panel, later, then, true);
		// White is set explicitly because the label keeps its colour between calls; a value that
		// rose under the last plan would otherwise stay red.
		UIWidgetUtil::setLabelColor(panel, later, then > now ? risen : white);
	}
	UIWidgetUtil::setLabel(panel, "txt_name2",
	                       hasPlan_ ? CardDataZukan(after.getCardID()).getName() : base_->getName());
}

void BusyouGouseiLayer::showGrowth()
{
	// The rates are read even without a plan, but `show` then drops them and writes "-". A skill
	// that the base lacks gets "-" too.
	const Dictionary* const plan = MixResult::getMixResultPlan();
	const auto show = [&](int row, bool applies, int hundredths) {
		// Rates come in hundredths of a percent: 1250 is divided by 100 and shown as "12.5%".
		UIWidgetUtil::setLabel(getPanel(), format("txt_up%d", row),
		                       hasPlan_ && applies ? format("%2.1f%%", hundredths / 100.) : "-");
	};
	show(1, base_->getActiveID() > 0, BusyouUtil::getInt(plan, "rate_active_skill_up"));
	// Row 1 belongs to the active skill, so passive slot 0 goes to txt_up2. Passive IDs 0 and 1
	// are no skill, hence the test for more than 1.
	for (int slot = 0; slot < CardData::passiveSlots; ++slot)
		show(slot + 2, base_->getPassiveID(slot) > 1, BusyouUtil::getArrayInt(plan, "rate_passive_skill_up", slot));
}

void BusyouGouseiLayer::showExperience(const CardData& after)
{
	const WidgetTree panel = getPanel();
	// With 200 needed, 50 already earned and a gain of 100, the labels read 150 and "+100" and the
	// bars stand at 0.25 and 0.75.
	const int needed = base_->getNextLevelExp(), gain = after.getTotalExp() - base_->getTotalExp();
	// Guards the division: when no experience is needed for a next level, both bars stay empty.
	// Above the need the bar stops at 1.
	const auto fraction = [&](int exp) { return needed < 1 ? 0 : std::min(1.f, float(exp) / float(needed)); };
	UIWidgetUtil::setLabelWithComma(panel, "txt_exp1", needed - base_->getExp(), true);
	UIWidgetUtil::setLabel(panel, "txt_exp2", "+" + comController::addComma(gain));
	UIWidgetUtil::setBar(panel, "bar_exp1", fraction(base_->getExp()));
	// After a level has risen, the gain no longer fits this level's scale, so the bar is simply
	// drawn full.
	UIWidgetUtil::setBar(panel, "bar_exp2",
	                     fraction(after.getLvl() > base_->getLvl() ? needed : base_->getExp() + gain));
}

void BusyouGouseiLayer::showMaterials()
{
	const WidgetTree panel = getPanel();
	// The layout decides how many slots there are: the loop ends at the first missing tile, so the
	// tiles must be numbered from 1 without gaps. Slot 0 is parts1.
	for (int slot = 0; Widget* const tile = panel.find(format("parts%d", slot + 1)); ++slot) {
		const bool isFilled = slot < int(materials_.size());
		UIWidgetUtil::setVisible(panel, format("img_sozai%d", slot + 1), !isFilled);
		tile->setVisible(isFilled);
		if (!isFilled)
			continue;
		const CardData material(materials_[std::size_t(slot)]);
		CardWidgets::setFace(tile, "img_card", material);
		CardWidgets::setMarks(tile, material);
		UIWidgetUtil::setLabel(tile, "txt_busho_lv", material.getLvl());
	}
}

// --- inheritance -----------------------------------------------------------------------------------------------------

void BusyouGouseiLayer::updateLayerHiden()
{
	static constexpr char cannotInherit[] = "この武将にスキル継承は行えません";
	const WidgetTree panel = getPanel(), block = panel.find("img_pnl_status");
	// Inheritance uses one material only, the first; any others would be ignored here.
	const Ref<CardData> material = materials_.empty() ? nullptr : CardData::create(materials_.front());
	for (const char* comparison : {"img_name_arrow", "txt_name2"})
		UIWidgetUtil::setVisible(block, comparison, false);
	const bool canInherit = base_ && base_->canHidenBase();
	// Off without a base, and off while a base that can inherit still waits for its material. A
	// base that cannot inherit keeps the button on even without a material.
	UIWidgetUtil::enable(panel.find<Button>("btn_keishou_start"), base_ && (material || !canInherit));
	UIWidgetUtil::setVisible(panel, "img_sozai1", !material);
	UIWidgetUtil::setVisible(panel, "img_sozai2", material != nullptr);
	if (!base_)
		return;

	for (int slot = 0; slot < CardData::passiveSlots; ++slot)
		gousei::showSkillRow(block, *base_, slot, material);
	// Three cases: a negative slot means that nothing can be inherited, ID 1 is a free slot, and a
	// higher ID is a skill that must be released first. The sign is tested before the slot is used
	// as an index.
	const int slot = base_->getPassiveEmptySlotIndex();
	const bool isTaken = slot >= 0 && base_->getPassiveID(slot) > 1;
	UIWidgetUtil::setLabel(panel, "txt_alert1",
	                       slot < 0  ? cannotInherit
	                       : isTaken ? "スキルを継承するためには"
	                                 : "空きスロットにスキルが一つ継承されます");
	// In the taken case the three labels form one sentence with the skill's name in the middle.
	// Otherwise the last two are emptied, or they would keep the name from an earlier base.
	UIWidgetUtil::setLabel(panel, "txt_alert2", isTaken ? base_->getPassiveSkillName(slot) : "");
	UIWidgetUtil::setLabel(panel, "txt_alert3", isTaken ? "を解除する必要があります" : "");

	// Both blocks have a txt_sozai1, so the text is looked up inside the visible one and not in
	// the whole panel.
	const WidgetTree offer = panel.find(material ? "img_sozai2" : "img_sozai1");
	UIWidgetUtil::setLabel(offer, "txt_sozai1",
	                       !canInherit ? cannotInherit
	                       : material  ? "素材武将はスキルを継承すると消滅します"
	                                   : "素材武将を選択してください");
	if (!material)
		return;
	gousei::showCardBlock(offer, material);
	// A negative index means that the material has no skill to pass on, so there is no name to
	// show.
	if (const int offered = material->getHidenMaterialIndex(); offered >= 0) {
		UIWidgetUtil::setLabel(offer, "txt_status1", material->getPassiveSkillName(offered));
		setMasterText(offer, "txt_status2", material->getPassiveSkillDescription2(offered));
	} else {
		LOG_ERROR("継承可能なスキルがないだと？");
	}
}
