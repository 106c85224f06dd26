#include "Classes/TitleScene/AgreementDialog.h"

#include "engine/armature/ArmatureData.h"
#include "util/FileResource.h"

bool AgreementDialog::init()
{
	if (!kamostudioBasePopup::init())
		return false;
	armatures::load(FileResource::getAnimetionFileDirectory() + "1_2_1_btn_anim/1_2_1_btn_anim.ExportJson");
	buttonLight_ = Armature::create("1_2_1_btn_anim");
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
