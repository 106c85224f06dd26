/*
 * Opens the terms of use in the text popup and lets the back key close it like the button, except
 * while a ProgressLayer is in the running scene.
 */
#include "Classes/WithFooterScene/Etc/UserAgreementLayer.h"

#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/ProgressLayer.h"
#include "engine/scene/Stage.h"
#include "util/FileResource.h"

bool UserAgreementLayer::init()
{
	open("ユーザー規約", FileResource::getUserAgreement());
	setBackKeyEnabled(true);
	return true;
}

void UserAgreementLayer::onButton()
{
	ui::playTap();
	TextFileLayer::onButton();
}

void UserAgreementLayer::keyBackClicked()
{
	if (!UIWidgetUtil::isExistNode<ProgressLayer>(Stage::get().getRunningScene()))
		onButton();
}
