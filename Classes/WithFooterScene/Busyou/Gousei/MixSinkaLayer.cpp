/*
 * Plays an evolution with three cards: base, material and the evolved one. `init` also fills in
 * the values before and after, then `startShow` takes over and asks for four fusion steps in turn.
 */
#include "Classes/WithFooterScene/Busyou/Gousei/MixSinkaLayer.h"

#include "Classes/WithFooterScene/Busyou/Gousei/MixResult.h"
#include "Classes/WithFooterScene/Common/Cards/BusyouUtil.h"

bool MixSinkaLayer::init(Dictionary* base, Dictionary* materialRecord)
{
	if (!initShow(base, "6_6_9_sinka", "6_6_9_sinka_ui", "6_5_9_result"))
		return false;
	const CardData material(materialRecord);
	setCardPicture("669_card1.png", *before_);
	setCardPicture("669_card2.png", material);
	// Without a result in the reply, `after_` is the base itself, and its picture appears here
	// again.
	setCardPicture("669_card3.png", *after_);
	addArmatures();
	addSparkle(*before_, "card1", "kira_1");
	addSparkle(material, "card2", "kira_2");
	addSparkle(*after_, "card3", "kira_3");
	newMark_ = addArmature("6_6_9_sinka_new", 2);
	// The mark stays in this pose unless the card turns out to be new.
	newMark_->play("ready");

	BusyouUtil::setTextIntBeforeAfter(this, before_->getHp(), after_->getHp(), "txt_hp_1", "txt_hp_2");
	BusyouUtil::setTextIntBeforeAfter(this, before_->getAtk(), after_->getAtk(), "txt_atk_1", "txt_atk_2");
	BusyouUtil::setTextIntBeforeAfter(this, before_->getDef(), after_->getDef(), "txt_def_1", "txt_def_2");
	startShow("btn_sinka", "669");
	return true;
}

bool MixSinkaLayer::playFusionStep(int step)
{
	enum ANIM { join, reborn, evolution, success };
	if (step == join) {
		playStep("anim2", "");
	} else if (step == reborn) {
		playStep("anim3", "");
		// Takes back the movement begun by `onStart`, so that `playSuccess` plays it afresh after
		// a great success.
		cherry_->play("ready");
		if (MixResult::isNew())
			newMark_->play("anim1");
	} else if (step == evolution) {
		playStep("evolution", "669_evolution");
	} else if (step == success) {
		playSuccess();
	}
	// Step 4 returns false and hands over to the level bar.
	return step <= success;
}
