/*
 * Shows an animated finger: create puts the layer at the given point, init loads the armature and
 * starts its loop. The setters need the finger that init has made.
 */
#include "Classes/Tutorial/Guide/TutorialArrowLayer.h"

#include "Classes/kamostudioUtil/AnimeLoader.h"
#include "Classes/kamostudioUtil/LayoutFile.h"
#include "engine/armature/Armature.h"

Ref<TutorialArrowLayer> TutorialArrowLayer::create(Point tip)
{
	Ref<TutorialArrowLayer> marker = make<TutorialArrowLayer>();
	marker->setPosition(tip);
	return marker;
}

// Defined here because the header only declares the types that the two Refs hold.
TutorialArrowLayer::TutorialArrowLayer() = default;
TutorialArrowLayer::~TutorialArrowLayer() = default;

bool TutorialArrowLayer::init()
{
	file_ = AnimeLoader::create(getAnimeFile("marker_finger"));
	finger_ = file_->createArmature();
	addChild(finger_);
	setAnim("loop");
	return true;
}

void TutorialArrowLayer::setAnim(const char* name)
{
	if (name)
		finger_->play(name);
}

void TutorialArrowLayer::setTurned(bool turned)
{
	finger_->setScaleY(turned ? -1.f : 1.f);
}
