/*
 * Shows a unit as face or soldier, built by setUnitImage and switched by updateLayer. setUnitData
 * alone changes nothing on screen; setUnitImage has to follow it. The places and the moving flag
 * are likewise only stored, and count from the next updateLayer on. Without a card there is no
 * face_, and updateLayer and setEffect return early.
 */
#include "Classes/WithFooterScene/Busyou/UnitIcon.h"

#include "Classes/WithFooterScene/Busyou/UnitImageView.h"
#include "Classes/WithFooterScene/Common/Cards/BusyouParts.h"
#include "Classes/kamostudioUtil/KiraIcon.h"
#include "net/KamoronExt.h"
#include "util/FileResource.h"

UnitIcon::UnitIcon() = default;
UnitIcon::~UnitIcon() = default;

Ref<UnitIcon> UnitIcon::create(const UnitData& unit)
{
	Ref<UnitIcon> icon = make<UnitIcon>();
	icon->setAnchorPoint(0, 1);
	icon->setUnitData(unit);
	icon->setUnitImage();
	return icon;
}

void UnitIcon::setUnitImage()
{
	removeAllChildren();
	removeAllNodes();
	// Cleared along with the nodes, so that updateLayer doesn't move pictures that no longer hang
	// here and makes the soldier anew.
	soldier_ = nullptr;
	face_ = nullptr;
	const CardData* const card = unit_ ? unit_->getCardData() : nullptr;
	if (!card)
		return;

	face_ =
	    Sprite::createMasked(textures::load(FileResource::getFace(card->getFaceGraID())),
	                         textures::load(downloadWritablePath() + "/systemscenes/6_2_1_busho_formation/f_mask.png"));
	addNode(face_);
	KiraIcon::addKiraIconLayer(card->getKiraCard(), KiraIcon::forFaces, face_);
	updateLayer(mode_);
}

void UnitIcon::updateLayer(MODE mode)
{
	// Kept even for an empty cell, so that a unit set later appears in the current mode.
	mode_ = mode;
	if (!face_)
		return;
	const bool showsFace = mode == MODE::face || mode == MODE::faceInDrag;
	const bool inDrag = mode == MODE::soldierInDrag || mode == MODE::faceInDrag;
	// His sheet is large, and most players never ask for him.
	if (!soldier_ && !showsFace && unit_) {
		soldier_ = UnitImageView::create(unit_->getCardData()->getUnitID(), false);
		addChild(soldier_);
	}
	if (soldier_) {
		soldier_->setVisible(!showsFace);
		soldier_->setPosition(inDrag ? soldierAt_.inDrag : soldierAt_.rest);
	}
	face_->setVisible(showsFace);
	face_->setPosition(inDrag ? faceAt_.inDrag : faceAt_.rest);
	setEffect(inDrag);
}

void UnitIcon::setEffect(bool inDrag)
{
	using EFFECT = UnitImageView::EFFECT;
	if (!face_)
		return;
	const bool isLit = inDrag && isMoving_, isDimmed = inDrag && !isMoving_;
	if (soldier_)
		soldier_->setEffectMode(isLit ? EFFECT::lifted : isDimmed ? EFFECT::grey : EFFECT::normal);
	// The cascade hands colour and opacity on to what hangs on the face, such as its kira layer.
	face_->setCascadeColor(isDimmed);
	face_->setColor(isDimmed ? Color{144, 144, 144} : busyou::white);
	face_->setCascadeOpacity(isLit);
	face_->setOpacity(isLit ? 192 : 255);
	face_->setBlend(isLit ? Blend::add : Blend::normal);
}

Rect UnitIcon::getRectWorld() const
{
	// The icon hangs by its upper corner while the Rect starts at the lower one: a corner at (100,
	// 300) with a size of 80 by 60 gives {100, 240, 80, 60}.
	const Point corner = toWorld({});
	return {corner.x, corner.y - getSize().height, getSize().width, getSize().height};
}
