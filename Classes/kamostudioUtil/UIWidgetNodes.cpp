// The small shared nodes of UIWidgetUtil.
#include "Classes/kamostudioUtil/KiraIcon.h"
#include "Classes/kamostudioUtil/LayoutFile.h"
#include "Classes/kamostudioUtil/Shows.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "Classes/org/GQPackingLabelAtlas.h"
#include "engine/armature/Armature.h"
#include "engine/scene/Action.h"
#include "engine/ui/EditBox.h"
#include "engine/ui/Layouts.h"
#include "model/StCardData.h"
#include "net/KamoronExt.h"
#include "net/QVDataPool.h"
#include "util/FileResource.h"
#include "util/comController.h"

// Builds an edit box that matches a layout's text field in place, font, colour, alignment and
// texts. The factor changes the height only: a field 40 high with 1.5 gives a box 60 high. The
// caller has to add the box and deal with the field, which is left as it is.
Ref<EditBox> UIWidgetUtil::createEditBox(const TextField* field, float heightFactor)
{
	if (!field)
		return nullptr;
	Picture background = Picture::find(downloadWritablePath() + "/publicimg/ui/common/test9sp3.png");
	// Cut in nine, the picture stretches in its inner part and keeps its border undistorted at any
	// box size.
	background.nineSlice = true;
	background.inner = {4, 4, 22, 22};
	Ref<EditBox> box = EditBox::create({field->getSize().width, field->getSize().height * heightFactor}, background);
	box->setPosition(field->getPosition());
	box->setAnchorPoint(field->getAnchorPoint());
	box->setFont(field->getFont(), field->getFontSize());
	box->setFontColor(field->getColor());
	box->setAlign(field->getAlign());
	box->setText(field->getText());
	box->setPlaceholder(field->getPlaceholder());
	static constexpr int done = 1;
	box->setReturnKey(done);
	return box;
}

Ref<Widget> UIWidgetUtil::createMarkerArea(float width, float height)
{
	static constexpr int areaTag = 6614;
	const Ref<Widget> root = layouts::load(getAnimeFile("marker_area"));
	const auto* const area = root ? root->getChildByTag<Widget>(areaTag) : nullptr;
	if (!area)
		return nullptr;
	Ref<Widget> marker = area->clone();
	// A size of 0 or less becomes 1, so -5 by 30 gives a marker of 1 by 30.
	marker->setSize(width > 0 ? width : 1, height > 0 ? height : 1);
	return marker;
}

Ref<Armature> UIWidgetUtil::createTouchEffect()
{
	return shows::createPlain("touch_effect");
}

Ref<Armature> UIWidgetUtil::createTapScreen()
{
	Ref<Armature> prompt = shows::createPlain("tap_screen");
	prompt->play("01_action");
	return prompt;
}

Ref<Action> UIWidgetUtil::createBlinkAction()
{
	return repeatForever(blink(1, 1));
}

// Fills a card's icon from two sources: the level comes from the given dictionary, everything else
// from the record found by its "card_id". An unknown id still gives a record, so nothing below has
// to check for null.
void UIWidgetUtil::settingBusyouInfoIcon(WidgetTree icon, const Dictionary* card)
{
	static constexpr int evolutions = 3;

	Ref<StCardData> kind = StCardData::createWithID(comController::getDictParamInt(card, "card_id"));
	if (!kind)
		kind = StCardData::create(nullptr); // reads as empty
	setLabel(icon, "txt_busho_lv", comController::getDictParamInt(card, "card_level"));
	// With face 0, picture and sparkle are left untouched.
	if (const int face = kind->face_gra_id()) {
		setImage(icon, "img_card", FileResource::getFace(face));
		KiraIcon::addKiraIcon(kind->kira_card(), KiraIcon::forFaces, icon.getStart(), "img_card");
	}
	setLabel(icon, "txt_busho_name", kind->name());
	setImage(icon, "img_heika", FileResource::getAttributeIcon(kind->attribute()));
	setImage(icon, "img_rarity", FileResource::getRarity(kind->rarity()));
	if (const auto plus = FileResource::getPlus(kind->rank()))
		setImage(icon, "img_plus", *plus);
	// Rank 2 shows img_evo_0 and img_evo_1 and hides img_evo_2. Each mark is set either way, so an
	// icon that is used again loses the marks of its earlier card.
	for (int i = 0; i < evolutions; ++i)
		setVisible(icon, "img_evo_" + std::to_string(i), i < kind->rank());
	setImage(icon, "img_unit", FileResource::getUnitIcon(kind->unit_id()));
}

void UIWidgetUtil::setGuildLogBlink(WidgetTree tree)
{
	const Button* const button = getButtonWidget(tree, "btn_guildlog");
	Widget* const tip = button ? button->getByName("img_tip") : nullptr;
	if (!tip)
		return;
	tip->stopAllActions(); // of an earlier call
	const bool isNew = dataPool().getInt("has_new_guild_log") == 1;
	tip->setVisible(isNew);
	if (isNew)
		tip->runAction(createBlinkAction());
}

// Puts a label with a width for each digit in the place of a plain one. The plain label stays as
// the hidden model for position, sheet and cell size. The replacement carries it as user object,
// by which the next call finds and removes the old replacement.
void UIWidgetUtil::packingLabelAtlas(DigitWidget* label, std::string_view text, Dictionary* widths, int slots)
{
	auto* const parent = label ? as<Widget>(label->getParent()) : nullptr;
	if (!parent)
		return;
	for (const Ref<Node>& node : parent->getNodes())
		if (is<GQPackingLabelAtlas>(node) && node->getUserObject() == label)
			parent->removeNode(node);

	const Ref<Dictionary> allWidths = widths ? Ref<Dictionary>(widths) : Dictionary::create();
	// The caller's own dictionary is filled in, not a copy, so it keeps this entry after the call.
	// A "default" that is there already wins over the cell width.
	if (!allWidths->has("default"))
		allWidths->set("default", std::to_string(label->getCellWidth()));
	const Ref<GQPackingLabelAtlas> packing = GQPackingLabelAtlas::create();
	packing->setUserObject(label);
	packing->setAnchorPoint(label->getAnchorPoint());
	packing->setPosition(label->getPosition());
	const Ref<Dictionary> sheet = GQPackingLabelAtlas::getSetPropertyDict(
	    label->getSheet(), label->getCellWidth(), label->getCellHeight(), std::string(1, label->getFirstCharacter()));
	if (slots > 0)
		packing->setData(text, sheet, allWidths, slots);
	else
		packing->setData(text, sheet, allWidths);
	// Hidden, not removed, because a later call needs its parent and reads its measures again.
	label->setVisible(false);
	parent->addNode(packing, label->getZOrder(), label->getTag());
}
