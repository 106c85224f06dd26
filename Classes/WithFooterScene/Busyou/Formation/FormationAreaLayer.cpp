/*
 * Draws one cell of the grid in one of three ways: the unit's values, its skills, or a preview of
 * what a dragged card's skills would reach. The setters only store what the editor hands over;
 * nothing shows until updateLayer is called. Skills and preview read their results from the
 * editor's CheckPassiveArea, so the matching check must have run before the redraw. The cell holds
 * its own UnitData and goes on showing it until setUnitData is called again.
 */
#include "Classes/WithFooterScene/Busyou/Formation/FormationAreaLayer.h"

#include "Classes/WithFooterScene/Busyou/Formation/FormationLayerBase.h"
#include "Classes/WithFooterScene/Busyou/Formation/FormationUtil.h"
#include "Classes/WithFooterScene/Common/Cards/BusyouParts.h"
#include "Classes/WithFooterScene/Common/Cards/CardWidgets.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "util/FileResource.h"

// Defined here, where FormationLayerBase is a complete type; the header only declares it.
FormationAreaLayer::FormationAreaLayer() = default;
FormationAreaLayer::~FormationAreaLayer() = default;

Ref<FormationAreaLayer> FormationAreaLayer::create(FormationLayerBase* editor, const Widget& cellTemplate, int area)
{
	Ref<FormationAreaLayer> cell = make<FormationAreaLayer>();
	cell->editor_ = editor;
	cell->area_ = area;
	// Each cell gets its own copy of the template, because texts, pictures and visibility are
	// changed per cell.
	cell->addChild(cellTemplate.clone());
	for (const char* link : {"txt_name", "img_skill"})
		ui::setTap(cell, link, {cell, &FormationAreaLayer::onDetail});
	return cell;
}

void FormationAreaLayer::setUnitData(const UnitData* unit)
{
	// Copied rather than pointed to: the pointer leads into the formation's vector, whose elements
	// move when units are added or deleted.
	unit_ = unit ? std::optional(*unit) : std::nullopt;
}

Rect FormationAreaLayer::getHitRectWorld() const
{
	// For a corner at (100, 500) the rectangle starts at (116, 340), is 176 wide and 112 high, and
	// has its middle at (204, 396).
	const Point corner = getTouchCenterWorld();
	return {corner.x + 16, corner.y - 160, 176, 112};
}

void FormationAreaLayer::onDetail()
{
	if (editor_ && takesTaps_)
		editor_->popup_busyou_info_withAreaIndex(area_);
}

void FormationAreaLayer::updateLayer(DISPTYPE type, int unitIndex)
{
	const bool inDrag = type == DISPTYPE::dragPreview;
	// An empty cell is hidden, except in the preview, where it may have to show that a skill
	// reaches it.
	setVisible(unit_ || inDrag);
	// Clears the dimming of an earlier preview; showReach below may set it again.
	setDimmed(false);
	if (emptyPicture_)
		emptyPicture_->setVisible(!unit_ || inDrag);
	UIWidgetUtil::setVisible(this, "img_mask1", isDead());
	UIWidgetUtil::setVisible(this, "img_parameter", !inDrag);
	if (Widget* const skills = getByName("img_skill")) {
		skills->setVisible(type != DISPTYPE::parameters);
		// Outside the skill view the block must not take taps, or it would open the details from
		// where the values are shown.
		skills->setTouchable(type == DISPTYPE::skills);
		// Transparent instead of hidden in the preview, as hiding the block would hide the icons
		// in its rows too.
		skills->setOpacity(inDrag ? 0 : 255);
	}

	if (unit_ && !inDrag)
		updateLayerBusyou();
	for (int slot = 0; slot < CardData::passiveSlots; ++slot)
		if (inDrag)
			showReach(slot);
		else if (unit_ && type == DISPTYPE::skills)
			showSkill(slot, unitIndex);
}

void FormationAreaLayer::updateLayerBusyou()
{
	const CardData& card = *unit_->getCardData();
	UIWidgetUtil::setLabel(this, "txt_name", card.getNameClose());
	UIWidgetUtil::setLabelLinkUnderBar(this, "txt_name");
	UIWidgetUtil::setLabel(this, "txt_lv", format("Lv.%d", card.getLvl()));
	UIWidgetUtil::setImage(this, "img_icon_heika", format("img_heika_icon_%d.png", card.getAttribute()),
	                       PictureFrom::frame);
	// A rarity below 1 takes the picture of rarity 1.
	UIWidgetUtil::setImage(this, "img_icon_rarity", FileResource::getRarity(std::max(1, card.getRarity())));
	CardWidgets::setPlus(this, card.getRank());

	// Leader and helper share one mark widget; the picture below tells them apart, and the
	// leader's wins.
	UIWidgetUtil::setVisible(this, "img_leader_mark_1", isLeader_ || unit_->isHelper());
	UIWidgetUtil::setImage(this, "img_leader_mark_1", isLeader_ ? "6_reader_mark.png" : "6_sket_mark.png",
	                       PictureFrom::frame);

	const auto boon = card.getExtraEffect();
	// With a filter of −1 a positive value is enough; otherwise canExtraType must also agree to
	// the boon's type.
	const bool showsBoon = boon && boon->value > 0 && (boonFilter_ == -1 || CardRules::canExtraType(boon->type));
	UIWidgetUtil::setVisible(this, "img_boon", showsBoon);
	if (showsBoon)
		UIWidgetUtil::setImage(this, "img_boon",
		                       FileResource::getExtraEffectIcon(boon->type, card.getNewFlag() != 0,
		                                                        unit_->isGuildMember(), card.getRarity(),
		                                                        card.getRank(), boon->value));

	FormationUtil::showStatusLines(this, FormationUtil::getStatusLines(statusMode_, card, isDead()), "text_unit_index_",
	                               "text_unit_para_");
}

/// The two icons of a slot; none for a slot without a skill.
static void showIcons(Widget* row, const CardData& card, int slot, Color tint)
{
	const bool hasSkill = card.getPassiveID(slot) > 1;
	UIWidgetUtil::setVisible(row, "img_icon_skill", hasSkill);
	UIWidgetUtil::setVisible(row, "img_icon_skill_kiwami", hasSkill && card.isPassiveKiwami(slot));
	UIWidgetUtil::setImage(row, "img_icon_skill", FileResource::getPassiveIcon(card.getPassiveType(slot)));
	for (const char* icon : {"img_icon_skill", "img_icon_skill_kiwami"})
		UIWidgetUtil::setColor(row, icon, tint);
}

void FormationAreaLayer::showSkill(int slot, int unitIndex)
{
	static constexpr Color idle{127, 127, 127};
	Widget* const row = getByName(format("img_skill_%d", slot));
	if (!row || !editor_)
		return;
	const CardData& card = *unit_->getCardData();
	const int skill = card.getPassiveID(slot);
	row->setVisible(true);
	row->setOpacity(255);
	// White marks a skill that works in the current formation, grey one that does not. unitIndex
	// must be the unit's place in the list given to the passive check.
	showIcons(row, card, slot, editor_->getCheckPassiveArea().getSkillActive(unitIndex, slot) ? busyou::white : idle);
	// ID 0 is an empty slot and gets dashes, 1 an open one that can inherit a skill, and higher
	// IDs show name and level.
	UIWidgetUtil::setLabel(row, "txt_skill_name",
	                       skill > 1    ? card.getPassiveSkillName(slot)
	                       : skill == 1 ? "＜継承可能＞"
	                                    : "−−−−−");
	UIWidgetUtil::setLabel(row, "txt_skill_lv", skill > 1 ? format("Lv%d", card.getPassiveIDLvl(slot)) : "");
}

void FormationAreaLayer::setDimmed(bool isDimmed)
{
	// Opacity is passed on to the children only while dimmed, so that otherwise they keep the
	// values set for them one by one.
	setCascadeOpacity(isDimmed);
	setOpacity(isDimmed ? 127 : 255);
}

void FormationAreaLayer::showReach(int slot)
{
	Widget* const row = getByName(format("img_skill_%d", slot));
	if (!row || !editor_)
		return;
	// The reach is measured from the target cell given to checkActiveArea; area_ is the cell that
	// is asked about, whether or not a unit stands in it.
	row->setVisible(dragged_ && editor_->getCheckPassiveArea().getSkillActiveArea(area_, slot));
	if (dragged_ && dragged_->getPassiveID(slot) != 0)
		setDimmed(!row->isVisible()); // the last slot decides
	if (!row->isVisible())
		return;
	row->setOpacity(0);
	// The icons are those of the dragged card, not of the unit in this cell, and the texts below
	// are emptied because the skill view may have filled them.
	showIcons(row, *dragged_, slot, busyou::white);
	UIWidgetUtil::setLabel(row, "txt_skill_name", "");
	UIWidgetUtil::setLabel(row, "txt_skill_lv", "");
}
