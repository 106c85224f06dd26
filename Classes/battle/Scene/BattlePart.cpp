/*
 * Fetches the field and the HUD anew at each call; both must exist by then.
 */
#include "Classes/battle/Scene/BattlePart.h"

#include "Classes/battle/fieldImage.h"
#include "Classes/battle/screenBattle.h"

fieldImage& BattlePart::getField() const
{
	return *battle_.getFieldImage();
}

battleUI_Image& BattlePart::getHud() const
{
	return *battle_.getUIImage();
}
