#include "tour/RandomPlayer.h"

#include "Classes/GameApplication.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "engine/ui/EditBox.h"
#include "engine/ui/TableView.h"

using server::Trouble;

namespace {

Point getMiddle(const Node& node)
{
	return node.toWorld(node.getOwnRect().getCenter());
}

} // namespace

void RandomPlayer::act()
{
	if (hasBadServer && draw(40) == 0)
		causeTrouble();
	const int choice = draw(100);
	if (choice < 68) {
		const Point target = drawTarget();
		press(target, target, 1);
	} else if (choice < 78) {
		const Point place = drawPlace();
		press(place, place, 1);
	} else if (choice < 81) {
		const Point target = drawTarget();
		press(target, target, 25);
	} else if (choice < 92) {
		const Point from = draw(2) ? drawTarget() : drawPlace();
		press(from, drawPlace(), 2 + draw(8));
	} else if (choice < 94) {
		type();
	} else if (choice < 99) {
		walk_.getStage().pressBackKey();
	} else {
		minimise();
	}
	// Often the next act falls into whatever this one has begun.
	static constexpr int pauses[] = {1, 1, 2, 4, 8, 15, 15, 30};
	walk_.frames(pauses[draw(std::size(pauses))]);
}

Point RandomPlayer::drawTarget()
{
	static constexpr Rect screen{0, 0, 640, 960};
	std::vector<std::pair<std::string, Point>> targets;
	for (const Ref<Node>& node : walk_.getNodes()) {
		const auto* const widget = as<Widget>(node);
		if (!(widget ? widget->isTouchable() : is<EditBox>(node) || is<TableCell>(node)))
			continue;
		const Point middle = getMiddle(*node);
		if (screen.contains(middle) && (!widget || widget->isShownAt(middle)))
			targets.emplace_back(widget ? widget->getName() : "", middle);
	}
	if (targets.empty())
		return drawPlace();
	// Of a few, the one that was tapped least; and what was added last, a popup's buttons, more often.
	const int count = int(targets.size()), from = draw(2) ? std::max(0, count - 6) : 0;
	const auto* best = &targets[from + draw(count - from)];
	for (int i = draw(3); i > 0; --i)
		if (const auto* other = &targets[from + draw(count - from)]; taps_[other->first] < taps_[best->first])
			best = other;
	++taps_[best->first];
	return best->second;
}

void RandomPlayer::press(Point from, Point to, int frames)
{
	Stage& stage = walk_.getStage();
	stage.press(0, from);
	for (int i = 1; i <= frames; ++i) {
		stage.move(0, from + (to - from) * (float(i) / float(frames)));
		walk_.frames();
	}
	stage.release(0, to);
}

void RandomPlayer::type()
{
	static constexpr const char* texts[] = {"織田信長", "a", "%s%n%d", "😀🇯🇵", "12345678", "  ", "<b>&\"'",
	                                        "いろはにほへとちりぬるをわかよたれそつねならむうゐのおくやまけふこえて"};
	if (const EditBox* const box = walk_.find<EditBox>(); box && draw(2))
		press(getMiddle(*box), getMiddle(*box), 1);
	walk_.getRobot().type(texts[draw(std::size(texts))]);
	walk_.getRobot().pressReturn();
}

void RandomPlayer::minimise()
{
	walk_.getStage().cancelTouches();
	walk_.getApplication().applicationDidEnterBackground();
	walk_.frames(2);
	walk_.getApplication().applicationWillEnterForeground();
}

void RandomPlayer::causeTrouble()
{
	using enum Trouble::Kind;
	static constexpr Trouble::Kind kinds[] = {cutOff, cutOff, badStatus, garbage, empty, maintenance, fatal};
	if (const int choice = draw(20); choice < 10)
		walk_.refuseNext("/protocol/");
	else if (choice < 13)
		walk_.answerNext("/protocol/", R"({"error_code": 0})"); // a success that brings nothing
	else
		walk_.getServer().cause({kinds[choice - 13], draw(8) ? "/protocol/" : "/chatapi/", 1});
}

bool RandomPlayer::isHome() const
{
	return walk_.getPageID() == FooterPageID::home && WithFooterScene::getBackKeyEnable() && !walk_.shows("txt_dialog");
}

void RandomPlayer::goHome()
{
	static constexpr int mostSteps = 3000; // enough for the longest battle
	walk_.getServer().cure();
	for (int step = 0; !isHome(); ++step) {
		if (step == mostSteps)
			walk_.giveUp("a way home");
		stepHomeward();
		walk_.frames(10);
	}
}

void RandomPlayer::stepHomeward()
{
	static constexpr const char* onward[] = {"btn_ok",   "btn_yes",    "btn_no",   "btn_close", "btn_close2",
	                                         "btn_skip", "btn_mypage", "btn_next", "btn_start", "btn_back"};
	std::vector<Point> buttons;
	for (const char* const name : onward)
		if (const std::vector<Widget*> all = walk_.findAll(name); !all.empty())
			buttons.push_back(getMiddle(*all.front()));
	const int choice = draw(10);
	if (choice == 0)
		return walk_.getStage().pressBackKey();
	if (choice == 1 && walk_.find<EditBox>())
		return type();
	const Point target = choice > 3 && !buttons.empty() ? buttons[draw(int(buttons.size()))] : drawTarget();
	press(target, target, 1);
}
