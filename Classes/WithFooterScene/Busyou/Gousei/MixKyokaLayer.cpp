/*
 * Plays a strengthening with a varying number of materials. `init` dresses one numbered frame per
 * material and hands over to `startShow`; from then on the base class asks for one fusion step
 * after another.
 */
#include "Classes/WithFooterScene/Busyou/Gousei/MixKyokaLayer.h"

#include "Classes/SceneController.h"
#include "util/FileResource.h"

bool MixKyokaLayer::init(Dictionary* base, const Array* materials)
{
	if (!initShow(base, "6_5_9_kyouka", "6_5_9_kyouka_ui", "6_5_9_result"))
		return false;
	materialCount_ = materials->size();
	canSkipEntrance_ = SceneController::sharedController().getProgressID() <= 0;

	setCardPicture("659_card1.png", *before_);
	for (int number = 1; number <= materialCount_; ++number) {
		const CardData material(materials->get<Dictionary>(number - 1));
		setCardPicture(format("659_cardm%d.png", number), material);
		setPicture(format("659_type%d.png", number),
		           FileResource::getAnimetionFileDirectory() +
		               format("6_5_9_kyouka/659_icon_%d.png", material.getAttribute()));
	}
	addArmatures();
	addSparkle(*before_, "card1", "kira_1");
	// A second pass over the materials, because sparkles are attached to the main armature, which
	// `addArmatures` has only just made.
	for (int number = 1; number <= materialCount_; ++number)
		addSparkle(CardData(materials->get<Dictionary>(number - 1)), format("m%d", number), format("kira_m%d", number));
	startShow("btn_kyouka ", "659");
	return true;
}

bool MixKyokaLayer::playFusionStep(int step)
{
	enum ANIM { melt, reborn, success };
	// The movement depends on the number of materials: three of them play "anim2_3".
	if (step == melt)
		playStep(format("anim2_%d", materialCount_), "");
	else if (step == reborn)
		playStep("anim3", "");
	else if (step == success)
		playSuccess();
	// Step 3 plays nothing and returns false, which starts the level bar.
	return step <= success;
}
