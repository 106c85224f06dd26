#include "Classes/GameScreens.h"

#include "Classes/TitleScene/MaintenancePopupLayer.h"
#include "Classes/TitleScene/MakerLogoScene.h"
#include "Classes/TitleScene/VersionCheckPopupLayer.h"
#include "Classes/layer/DialogLayer.h"
#include "Classes/layer/ProgressLayer.h"
#include "Classes/layer/ProgressLoadingLayer.h"
#include "engine/scene/Stage.h"

void GameScreens::install()
{
	static GameScreens screens;
	Screens::set(&screens);
}

void GameScreens::showBusy(const std::string& text)
{
	ProgressLayer::create(text, ProgressLayer::animation)->show();
}

void GameScreens::hideBusy()
{
	ProgressLayer::removeCurrentProgress();
}

bool GameScreens::isLoadingDoorShown() const
{
	return ProgressLoadingLayer::isShowedProgress();
}

// --- dialogs ---------------------------------------------------------------------------------------------------------

/// What the buttons of a dialog do; goes with the dialog.
struct Answers : Object {
	Screens::Answer first, second;

	static void call(const Screens::Answer& answer)
	{
		if (answer)
			answer();
	}
	void callFirst() { call(first); }
	void callSecond() { call(second); }
};

static Ref<Answers> makeAnswers(Screens::Answer first, Screens::Answer second)
{
	Ref<Answers> answers(new Answers);
	answers->first = std::move(first);
	answers->second = std::move(second);
	return answers;
}

void GameScreens::showOk(const std::string& title, const std::string& message, Answer onOk)
{
	const Ref<Answers> answers = makeAnswers(std::move(onOk), {});
	const Ref<DialogLayer> dialog = DialogLayer::createOKMiddle(title, message, {answers, &Answers::callFirst});
	dialog->setUserObject(answers);
	dialog->show();
}

void GameScreens::showYesNo(const std::string& title, const std::string& message, Answer onYes, Answer onNo)
{
	const Ref<Answers> answers = makeAnswers(std::move(onYes), std::move(onNo));
	const Ref<DialogLayer> dialog =
	    DialogLayer::createYesNoMiddle(title, message, {answers, &Answers::callFirst}, {answers, &Answers::callSecond});
	dialog->setUserObject(answers);
	dialog->show();
}

// --- the boot's ------------------------------------------------------------------------------------------------------

void GameScreens::showMaintenance()
{
	MaintenancePopupLayer::create()->show();
}

void GameScreens::showVersionCheck()
{
	VersionCheckPopupLayer::create()->show();
}

void GameScreens::restart()
{
	Stage::get().replaceScene(MakerLogoScene::scene(MakerLogoScene::launchInit));
}

void GameScreens::repair()
{
	Stage::get().replaceScene(MakerLogoScene::scene(MakerLogoScene::dataReset));
}
