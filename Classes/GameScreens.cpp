#include "Classes/GameScreens.h"

#include "Classes/JXPurgeScene.h"
#include "Classes/TitleScene/MaintenancePopupLayer.h"
#include "Classes/TitleScene/MakerLogoScene.h"
#include "Classes/TitleScene/VersionCheckPopupLayer.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "Classes/layer/DialogLayer.h"
#include "Classes/layer/ProgressLayer.h"
#include "Classes/layer/ProgressLoadingLayer.h"
#include "engine/scene/Scheduler.h"
#include "engine/scene/Stage.h"

#include <optional>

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

namespace {

/// A question that belongs to no scene and stays until it is answered: when one goes with its dialog, the next shows it
/// anew. The boot scene ends it, since all that it was about begins anew there.
class OpenQuestion : public Object {
public:
	using Answer = Screens::Answer;

	OpenQuestion(std::string title, std::string message, Answer first, std::optional<Answer> second)
	    : title_(std::move(title)), message_(std::move(message)), first_(std::move(first)), second_(std::move(second))
	{}

	void show()
	{
		const DialogLayer::Answer first(this, &OpenQuestion::callFirst), second(this, &OpenQuestion::callSecond);
		const Ref<DialogLayer> dialog = second_ ? DialogLayer::createYesNoMiddle(title_, message_, first, second)
		                                        : DialogLayer::createOKMiddle(title_, message_, first);
		dialog->setUserObject(this); // which keeps the question
		dialog->setLostCallback({this, &OpenQuestion::onLost});
		dialog->setVisible(!isOnStage<JXPurgeScene>()); // it would flash over the black moment between two scenes
		dialog->show();
	}

private:
	template <class T>
	static bool isOnStage()
	{
		return Stage::isOpen() && UIWidgetUtil::isExistNode<T>(Stage::get().getRunningScene());
	}
	static void call(const Answer& answer)
	{
		if (answer)
			answer();
	}
	void callFirst() { call(first_); }
	void callSecond() { call(*second_); }

	/// The old scene lives until the frame ends, and the next one has entered before this frame's calls.
	void onLost() { Scheduler::get().once({this, &OpenQuestion::showAgain}, 0); }
	void showAgain()
	{
		if (!isOnStage<MakerLogoScene>())
			show();
	}

	const std::string title_, message_;
	const Answer first_;
	const std::optional<Answer> second_; // none: there is one button only
};

} // namespace

void GameScreens::showOk(const std::string& title, const std::string& message, Answer onOk)
{
	Ref<OpenQuestion>(new OpenQuestion(title, message, std::move(onOk), {}))->show();
}

void GameScreens::showYesNo(const std::string& title, const std::string& message, Answer onYes, Answer onNo)
{
	Ref<OpenQuestion>(new OpenQuestion(title, message, std::move(onYes), std::move(onNo)))->show();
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
