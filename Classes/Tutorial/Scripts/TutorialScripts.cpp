// The tutorial's scripts, each a table of slots with their steps.
#include "Classes/Tutorial/Guide/TutorialUtil.h"
#include "Classes/Tutorial/Scripts/TutoAct.h"
#include "net/KamoronExt.h"
#include "util/FileResource.h"

namespace {

using Step = Ref<TutoActBase>;
using MODE = TutoActNextScene::MODE;
using Finger = TutorialSequence::ARROW_TYPE;

// The same number picks the picture behind the script and the back view of a talk.
constexpr int castle = 1, camp = 2; // backgrounds

/// The words in which scripts are written.
class Script {
public:
	// Both values are kept for leave, which builds them into the last step of the script.
	Script(TargetScenes target, int progress) : target_(target), progress_(progress) {}

	// The fade of 0 lets the step finish in the tick that starts it, so a talk behind it begins
	// without delay.
	Step ground(int number) const { return TutoActBG::create(stage_, FileResource::getTutorialBG(number), 0.f); }
	/// Fades in, from the tutorial's folder.
	Step picture(const char* file) const
	{
		// The name is relative to that folder: "kojo/kojo_1.jpg" ends up under
		// publicimg/tutorial/kojo. The steps behind it wait out the half second of the fade.
		return TutoActBG::create(stage_, downloadWritablePath() + "/publicimg/tutorial/" + file, 0.5f);
	}
	/// In the small window.
	Step explain(int talk) const { return TutoActMessage::create(stage_, talk, 0, TutorialMessage::smallWindow); }
	Step tell(int talk, int background) const
	{
		return TutoActMessage::create(stage_, talk, background, TutorialMessage::storyWindow);
	}
	/// Its last words stay for the answer.
	Step ask(int talk) const
	{
		// The true asks the message window to remain, so an answer step can follow while the
		// question is still to be read.
		return TutoActMessage::create(stage_, talk, castle, TutorialMessage::storyWindow, true);
	}
	Step answer(std::vector<TutoActChoice::Answer> answers) const
	{
		return TutoActChoice::create(stage_, std::move(answers));
	}
	// The node name is left empty, so the finger stands at the tip itself.
	Step point(Finger finger, Point tip) const { return TutoActArrow::create(stage_, finger, "", tip); }
	/// At (0, 0) the finger is out of sight.
	Step dropFinger() const { return point(Finger::still, {}); }
	Step awaitTap() const { return TutoActTouch::create(stage_); }
	// Belongs at the end of a slot, as steps behind it are not reached.
	Step jump(int slot) const { return TutoActAction::create(stage_, slot); }
	// The extra number matters only for siegeBattle and warBattle, which write it into the
	// battle's start parameters.
	Step leave(MODE mode = MODE::scene, int extra = 0) const
	{
		return TutoActNextScene::create(stage_, target_, progress_, mode, extra);
	}

	// A slot's number is its place in the table, so inserting or moving a slot means changing the
	// jumps and answers that name it. The steps must come from this same Script, because they act
	// on its stage.
	Ref<Scene> play(std::vector<TutoActSeq::Steps> slots) const
	{
		for (int slot = 0; TutoActSeq::Steps & steps : slots)
			stage_->setAction(slot++, TutoActSeq::create(stage_, std::move(steps)));
		// Makes slot 0 current at once instead of as a pending jump, so its steps start with the
		// stage's first tick.
		stage_->playAction(0);
		return TutorialUtil::createScene(stage_);
	}

private:
	// The steps hold the stage only weakly; this reference keeps it alive until play has made a
	// scene of it.
	const Ref<TutorialSequence> stage_ = TutorialSequence::create();
	TargetScenes target_;
	int progress_;
};

} // namespace

// clang-format off

Ref<Scene> TutorialSequence::scene202(TargetScenes target, int progress)
{
	const Script s(target, progress);
	static constexpr Point firstAnswer{450, 400}; // the other one leads back to the question
	// Slot 1 asks with the finger on the first answer. That answer jumps to slot 2, which has to
	// drop the finger itself because the jump skips the rest of slot 1. The second answer names no
	// slot, so slot 1 goes on: the finger goes, talk 13 plays, and the jump to 1 asks again.
	return s.play({
	    {s.ground(camp), s.tell(10, camp), s.jump(1)},
	    {s.point(Finger::tappingWithCaption, firstAnswer),
	     s.answer({{"なら、行かなければ……！", 2}, {"眠く…なって来た……"}}), s.dropFinger(), s.tell(13, camp), s.jump(1)},
	    {s.dropFinger(), s.tell(12, camp), s.leave()}});
}

Ref<Scene> TutorialSequence::scene205(TargetScenes target, int progress)
{
	const Script s(target, progress);
	// The first answer jumps to slot 1, with talk 30 and the way out. The second goes on to talk
	// 40 and then starts slot 0 over, background included, until the first is chosen.
	return s.play({
	    {s.ground(camp), s.answer({{"こんなところで終われない！", 1}, {"身体に…力が入らない……"}}), s.tell(40, camp), s.jump(0)},
	    {s.tell(30, camp), s.leave()}});
}

Ref<Scene> TutorialSequence::scene301(TargetScenes target, int progress)
{
	const Script s(target, progress);
	// The single answer names no slot, so it serves as a button to go on: the script waits for it
	// and then leaves.
	return s.play({{s.ground(castle), s.ask(270), s.answer({{"ガチャる！"}}), s.leave()}});
}

Ref<Scene> TutorialSequence::scene601_3(TargetScenes target, int progress)
{
	const Script s(target, progress);
	// There are no waits for a tap between the pairs, so each picture gives way as soon as the
	// talk over it reports its end.
	return s.play({{
	    s.picture("bg/tutorial_kojoh_1.jpg"), s.explain(650),
	    s.picture("bg/tutorial_kojoh_2.jpg"), s.explain(651),
	    s.picture("bg/sokko_kojoh_1.jpg"), s.explain(660),
	    s.picture("bg/sokko_kojoh_2.jpg"), s.explain(661),
	    s.leave()}});
}

Ref<Scene> TutorialSequence::scene801(TargetScenes target, int progress)
{
	const Script s(target, progress);
	// Each picture stays after its talk until a tap. Leaving then prepares the siege with 802 as
	// the tutorial id and passes on the target as the scene after it.
	return s.play({{
	    s.picture("kojo/kojo_1.jpg"), s.explain(800), s.awaitTap(),
	    s.picture("kojo/kojo_2.jpg"), s.explain(810), s.awaitTap(),
	    s.picture("kojo/kojo_3.jpg"), s.explain(820), s.awaitTap(),
	    s.leave(MODE::siegeBattle, 802)}});
}

Ref<Scene> TutorialSequence::scene804(TargetScenes target, int progress)
{
	const Script s(target, progress);
	// siegeEnd passes on the target alone; the progress is not part of that call.
	return s.play({{s.ground(castle), s.ask(850), s.answer({{"ああ、腕が鳴る！"}}), s.ask(855), s.leave(MODE::siegeEnd)}});
}

Ref<Scene> TutorialSequence::scene1001(TargetScenes target, int progress)
{
	const Script s(target, progress);
	// Talks 870 and 880 share the first picture, so the wait for a tap comes only behind the
	// second of them.
	return s.play({{
	    s.picture("sokko/sokko_1.jpg"), s.explain(870), s.explain(880), s.awaitTap(),
	    s.picture("sokko/sokko_2.jpg"), s.explain(890), s.awaitTap(),
	    s.picture("sokko/sokko_3.jpg"), s.explain(900), s.awaitTap(),
	    s.leave(MODE::warBattle, 1002)}});
}

Ref<Scene> TutorialSequence::scene1003(TargetScenes target, int progress)
{
	const Script s(target, progress);
	// sceneAfter passes on target and progress without touching the battle mode or the start
	// parameters.
	return s.play({{
	    s.picture("sokko/sokko_1.jpg"), s.explain(930), s.explain(940), s.awaitTap(),
	    s.picture("sokko/sokko_2.jpg"), s.explain(970), s.awaitTap(),
	    s.picture("sokko/sokko_3.jpg"), s.explain(980), s.explain(990), s.awaitTap(),
	    s.leave(MODE::sceneAfter)}});
}

Ref<Scene> TutorialSequence::scene1004_a(TargetScenes target, int progress)
{
	const Script s(target, progress);
	// Leads into a battle like scene1001, but with 1004 as the tutorial id.
	return s.play({{
	    s.picture("sokko/sokko_2.jpg"), s.explain(1000), s.awaitTap(),
	    s.picture("sokko/sokko_3.jpg"), s.explain(1010), s.awaitTap(),
	    s.leave(MODE::warBattle, 1004)}});
}

Ref<Scene> TutorialSequence::scene1004_c(TargetScenes target, int progress)
{
	const Script s(target, progress);
	// Without a wait for a tap, the end of talk 1040 leads straight on to the next scene.
	return s.play({{s.picture("sokko/sokko_1.jpg"), s.explain(1040), s.leave(MODE::sceneAfter)}});
}

Ref<Scene> TutorialSequence::scene1005(TargetScenes target, int progress)
{
	const Script s(target, progress);
	// As with siegeEnd, warEnd passes on only the target.
	return s.play({{s.ground(castle), s.ask(1050), s.answer({{"ああ、期待してくれ！"}}), s.ask(1070), s.leave(MODE::warEnd)}});
}
