/*
 * Plays an inheritance in two steps and then a single page of results. `init` fills the card
 * frames, makes the armatures and plays the ready movements; their end starts the joint movement,
 * and the results are asked for along with it.
 */
#include "Classes/WithFooterScene/Busyou/Gousei/MixHidenLayer.h"

#include "Classes/WithFooterScene/Common/Cards/BusyouParts.h"

/// The last step plays on while the results are on their way.
static constexpr float resultDelay = 28.f / 30;

bool MixHidenLayer::init(Dictionary* base, Dictionary* materialRecord)
{
	if (!initShow(base, "6_7_8_inherit", "6_7_8_inherit_ui", "6_7_8_result"))
		return false;
	const CardData material(materialRecord);
	setCardPicture("678_card1.png", *before_);
	setCardPicture("678_card2.png", material);
	addArmatures();
	addSparkle(*before_, "card1", "kira_1");
	addSparkle(material, "card2", "kira_2");
	startSparkles();
	showSkipButton(true);
	playStep("anim1", "ready");
	return true;
}

void MixHidenLayer::onStepEnd()
{
	playStep("anim2", "678_inherit");
	// This also clears the awaited armature, so the end of "anim2" does not lead back here.
	setupText1(resultDelay);
}

void MixHidenLayer::skipLevelUp()
{
	showLastFrame(main_, "anim2");
	showLastFrame(result_, "678_inherit");
	setupText1(resultDelay);
}

MixLayerBase::Lines MixHidenLayer::makeFirstPage()
{
	// The slot is looked up in the card before, where it is still empty; the name comes from the
	// card after.
	const std::string skill = after_->getPassiveSkillName(before_->getPassiveEmptySlotIndex());
	Lines lines{createArmatureLevelUpStatus("anim11_5")};
	setLabel(lines.front(), "txt_keisho", skill + " Lv.1 を継承しました！", plainSize, busyou::white, left);
	makeTextOoban(lines);
	return lines;
}
