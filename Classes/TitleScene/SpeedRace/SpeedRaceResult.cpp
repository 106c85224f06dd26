/*
 * Builds the result panel of a race and reveals it in timed stages. reveal takes back what an
 * earlier result has shown, fills in the scores and runs the six stages as one action sequence, so
 * that releaseResultScore can cancel those still to come by stopping all actions. The armatures of
 * the stages sit in named holders of the layout, which releaseResultScore empties again.
 */
#include "Classes/TitleScene/SpeedRace/SpeedRaceResult.h"

#include "Classes/TitleScene/MiniGame/GameFolder.h"
#include "Classes/TitleScene/SpeedRace/SpeedRaceRules.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "engine/scene/Action.h"
#include "engine/ui/Layouts.h"

namespace {

constexpr char columnFile[] = "column.ExportJson", columnAnimation[] = "Animation0";
const std::initializer_list<const char*> numbers = {"Label_now_0", "Label_highest_0"};
const std::initializer_list<const char*> buttons = {"Button_result_1", "Button_result_2", "Button_result_3"};

} // namespace

bool SpeedRaceResult::init()
{
	LayoutGroup::init();
	const GameFolder folder = GameFolder::racing();
	folder.addPanel(*this, "sr_result/column", "Panel_1"); // the board, behind the rest
	folder.addPanel(*this, "sr_result/sr_result", "Panel_3");
	folder.addPanel(*this, "sr_result/button", "Panel_5");
	folder.addPanel(*this, "sr_result/retry", "Panel_4");
	folder.addPanel(*this, "sr_result/twitter", "Panel_2");
	return true;
}

void SpeedRaceResult::reveal(int score, int highScore, bool isRecord)
{
	using Self = SpeedRaceResult;

	releaseResultScore();
	isRecord_ = isRecord;
	UIWidgetUtil::setAtlasLabel(this, "Label_now_0", std::to_string(score));
	// The current score arrives already limited by convertMilageToScore; the high score can come
	// from storage, so it is limited here.
	UIWidgetUtil::setAtlasLabel(this, "Label_highest_0", std::to_string(std::min(highScore, speedRace::mostScore)));
	layouts::play(columnFile, columnAnimation);
	// Stopped as soon as it is started: the board's animation is to run only from viewResultScore2
	// on.
	layouts::stop(columnFile, columnAnimation);

	viewResultScore1();
	// After the heading, the stages come at 0.8, 1.6, 1.9, 2.6 and 4.0 seconds. The wait after the
	// record mark passes without a record too, so the buttons appear at the same time either way.
	runAction(sequence(wait(0.8f), call({this, &Self::viewResultScore2}), wait(0.8f),
	                   call({this, &Self::viewResultScore3}), wait(0.3f), call({this, &Self::viewResultScore4}),
	                   wait(0.7f), call({this, &Self::viewResultScore5}), wait(1.4f),
	                   call({this, &Self::viewResultScore6})));
}

void SpeedRaceResult::releaseResultScore()
{
	// Without this, a stage that is still waiting would show its part after everything has been
	// hidden.
	stopAllActions();
	show(numbers, false);
	show(buttons, false);
	for (const char* const name : {"result_0", "highest_txt_0", "now_txt_0", "now_0", "highest_0", "new_0"})
		if (Widget* const holder = getByName(name))
			holder->removeAllNodes();
}

void SpeedRaceResult::viewResultScore1()
{
	play("result_0", "02_anime_result");
}

void SpeedRaceResult::viewResultScore2()
{
	layouts::play(columnFile, columnAnimation);
}

void SpeedRaceResult::viewResultScore3()
{
	play("now_txt_0", "06_anime_now");
	play("highest_txt_0", "07_anime_highest");
	play("now_0", "04_anime_flash");
	play("highest_0", "04_anime_flash");
}

void SpeedRaceResult::viewResultScore4()
{
	show(numbers, true);
}

void SpeedRaceResult::viewResultScore5()
{
	if (isRecord_)
		play("new_0", "05_anime_new");
}

void SpeedRaceResult::viewResultScore6()
{
	show(buttons, true);
}

void SpeedRaceResult::play(std::string_view holderName, std::string_view movement)
{
	if (Widget* const holder = getByName(holderName)) {
		// Each call adds one more armature to the holder, which is why the holders are emptied
		// before a new result.
		const Ref<Armature> armature = GameFolder::racing().createArmature("sr_result_anime");
		holder->addNode(armature, 9999);
		armature->play(movement);
	}
}

void SpeedRaceResult::show(std::initializer_list<const char*> names, bool visible)
{
	for (const char* const name : names)
		UIWidgetUtil::setVisible(this, name, visible);
}
