/*
 * Adds an animated light to the popup's button: it stands ready while the dialog fades in, plays
 * afterwards and is set back on leaving.
 */
#include "Classes/TitleScene/AgreementDialog.h"

#include "Classes/kamostudioUtil/Shows.h"

bool AgreementDialog::init()
{
	if (!kamostudioBasePopup::init())
		return false;
	buttonLight_ = shows::createPlain("1_2_1_btn_anim");
	buttonLight_->setPosition(320, 78);
	addChild(buttonLight_, 1);
	buttonLight_->play("ready");
	return true;
}

void AgreementDialog::fadeinend()
{
	kamostudioBasePopup::fadeinend();
	buttonLight_->play("anim1");
}

void AgreementDialog::onExit()
{
	buttonLight_->play("ready");
	kamostudioBasePopup::onExit();
}
