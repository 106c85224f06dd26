/*
 * Holds one animated figure, built from fixed file and record names, and advances it by a step in
 * each update(), which onEnter() schedules.
 */
#include "Classes/WithFooterScene/Busyou/Castle/CastleUnitSpriteBase.h"

#include "Classes/kamostudioUtil/LayoutFile.h"

void CastleUnitSpriteBase::setAnimeData(const Dictionary* table, int, int)
{
	// The old figure goes first, so a repeated call doesn't stack two.
	if (image_)
		image_->removeFromParent();
	image_ = BattleUnitMyImage::create();
	image_->setAnimeEditerData(getAnimeFile("unit_0010_2"), "unit_0010_2", "Animation1");
	image_->setActionFrameCountData(table ? table->get<Dictionary>("1101") : nullptr);
	image_->setAnchorPoint(0, 0);
	addNode(image_);
}

void CastleUnitSpriteBase::onEnter()
{
	Widget::onEnter();
	scheduleUpdate();
}

void CastleUnitSpriteBase::update(float)
{
	if (!image_)
		return;
	image_->frameUpdate();
	image_->viewUpdate();
}
