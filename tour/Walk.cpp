/*
 * Runs the game in this process against a local server and plays it through the stage's input. The
 * constructor prepares the time zone, folders, stage and server before it makes the application;
 * the destructor takes them down in an order of its own. In between, game time passes in `frames`:
 * `until` repeats it while a test fails, and `settle`, `see` and the taps are built on `until`.
 * Tests look the nodes up anew each time, since a frame may replace them. A wait that fails ends
 * in `giveUp`, which throws `Stuck`.
 */
#include "tour/Walk.h"

#include "Classes/GameApplication.h"
#include "Classes/GameScreens.h"
#include "Classes/WithFooterScene/Etc/InfomationLayer.h"
#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/layer/ProgressLoadingLayer.h"
#include "device/Desktop.h"
#include "device/Folders.h"
#include "device/Movie.h"
#include "engine/base/Clock.h"
#include "engine/net/Http.h"
#include "engine/scene/Label.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "engine/ui/EditBox.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/TableView.h"
#include "engine/ui/Widgets.h"
#include "net/ImageDownloadManager.h"
#include "net/KamoronExt.h"
#include "net/QVDownloadManager.h"
#include "sound/SoundManager.h"
#include "util/PicoJson.h"
#include "util/comController.h"

#include <filesystem>
#include <ranges>
#include <set>
#include <thread>
#include <unistd.h>

namespace fs = std::filesystem;
using namespace std::chrono_literals;

namespace {

// In the same world coordinates as taps.
constexpr Rect screen{0, 0, 640, 960};

std::string getProgramFolder()
{
	// The link names the running executable, so content and players are found from any working
	// directory.
	return fs::read_symlink("/proc/self/exe").parent_path();
}

// Processor time of the calling thread: sleeping and waiting for other threads don't count.
double getThreadSeconds()
{
	timespec time{};
	clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
	return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
}

/// In a window a tap is handled inside the frame that follows; its time counts for that one.
double inputSeconds = 0;

void measureInput(const auto& give)
{
	const double start = getThreadSeconds();
	give();
	inputSeconds += getThreadSeconds() - start;
}

Point getMiddle(const Node& node)
{
	return node.toWorld(node.getOwnRect().getCenter());
}

// The middle decides, since that is where a tap would land. A button half scrolled out of a
// clipping list still counts while its middle is inside; one whose middle is at x = 650 doesn't.
// Being covered by another node isn't noticed here.
bool isShown(const Node& node)
{
	const Point middle = getMiddle(node);
	for (const Node* each = &node; each; each = each->getParent()) {
		const auto* const widget = as<const Widget>(each);
		if (!each->isVisible() || (widget && !widget->isEnabled()))
			return false;
		if (widget && widget->isClipping() && !widget->isHit(middle))
			return false;
	}
	return screen.contains(middle);
}

// Null means that the node can't bear text, as distinct from an empty text.
const std::string* getText(const Node* node)
{
	if (const auto* const text = as<const TextWidget>(node))
		return &text->getText();
	if (const auto* const digits = as<const DigitWidget>(node))
		return &digits->getText();
	if (const auto* const label = as<const Label>(node))
		return &label->getText();
	if (const auto* const digits = as<const DigitLabel>(node))
		return &digits->getText();
	return nullptr;
}

/// The messages of dialogs are a plain layer with one label for each letter. Answers the first of them.
Node* findInLetters(const Node& node, std::string_view text)
{
	if (!isExactly<Layer>(&node))
		return nullptr;
	std::string letters;
	const std::vector<Ref<Node>> children = node.getChildren();
	for (const Ref<Node>& child : children)
		if (const auto* const letter = as<Label>(child))
			letters += letter->getText();
	// Answers the layer's first child, wherever in the message the text was found, so a tap on it
	// lands at the beginning of the message.
	return !letters.empty() && letters.find(text) != letters.npos ? children.front().get() : nullptr;
}

bool isReadEarlier(const Node* a, const Node* b)
{
	const Point first = getMiddle(*a), second = getMiddle(*b);
	return std::pair(-std::lround(first.y), first.x) < std::pair(-std::lround(second.y), second.x);
}

/// What a widget lies on: the outermost layout around it, so that the rows of a list count as one.
const Node* getSurface(const Node* node)
{
	const Node* surface = node;
	// Goes on to the root instead of stopping at the first match, which is what makes the result
	// the outermost. Without any match it is the node itself.
	for (; node; node = node->getParent())
		if (is<Widget>(node) || is<LayoutGroup>(node) || is<TableView>(node))
			surface = node;
	return surface;
}

/// The time zone in which it is noon: no walk meets a midnight that it doesn't expect.
std::string findNoon()
{
	constexpr int hour = 3600, noon = 12;
	// In TZ a positive offset lies west of Greenwich and is subtracted. At 15 h UTC this gives
	// NOON+3 and 15 - 3 = 12; at 3 h it gives NOON-9 and 3 + 9 = 12. The minutes stay as they are.
	return format("NOON%+d", int(clock::getUnixSeconds() / hour % 24) - noon);
}

} // namespace

Walk::Walk(std::string pictureFolder)
    : content_(getProgramFolder() + "/content"), data_(format("%s/players/%d", getProgramFolder().c_str(), getpid())),
      pictureFolder_(std::move(pictureFolder))
{
	setenv("SDL_AUDIODRIVER", "dummy", 1);
	moveTo(findNoon().c_str());
	// The folder is named after the process ID, which the system uses again, so an earlier process
	// may have left one.
	fs::remove_all(data_);
	if (!pictureFolder_.empty())
		fs::remove_all(pictureFolder_);
	files::setPackedFolder(content_ + "/packed");
	device::folders::setData(data_);
	Screen::Options options = Stage::hidden();
	options.software = true;
	stage_ = Stage::open(options);
	robot_ = std::make_unique<Robot>(*stage_);
	if (const std::string problem = device::folders::open(); !problem.empty())
		throw Stuck(problem);
	// Before the application is made, so that the server's address is already set for it.
	startServer();
	application_ = std::make_unique<GameApplication>();
}

Walk::~Walk()
{
	QVDownloadManager::getInstance().stop();
	// The old scene is exchanged for an empty one, and a frame is run for it, while sound, network
	// and application still exist.
	stage_->replaceScene(Scene::create());
	stage_->start();
	stage_->runFrame();
	SoundManager::sharedInstance()->release();
	device::Desktop::get().reset();
	http::stop();
	application_ = nullptr;
	stage_ = nullptr;
	server_.stop();
	clock::setUnixSeconds({});
	std::error_code ignored;
	// The form with an error code doesn't throw; an exception that leaves a destructor would end
	// the process.
	fs::remove_all(data_, ignored);
}

// --- the beginning ---------------------------------------------------------------------------------------------------

void Walk::startServer()
{
	// Read before the stop, so that a restarted server comes back on the same port: an address
	// that ends in ":5000" gives 5000. The first start has no address and asks for port 0.
	const std::string before = server_.getAddress();
	const int port = before.empty() ? 0 : parseInt(before.substr(before.rfind(':') + 1));
	server_.stop();
	if (!server_.start({.content = content_, .memory = serverMemory_, .port = port, .notesRequests = true}))
		throw Stuck("no server");
	GameApplication::setServer(server_.getAddress());
}

void Walk::moveTo(const char* timeZone)
{
	setenv("TZ", timeZone, 1);
	// Makes the C library take up the changed variable.
	tzset();
}

void Walk::keepServerOnDisk()
{
	serverMemory_ = data_ + "/server";
	// The constructor has already started a server without this folder, so it must be started
	// again. The folder lies in the walk's data and is deleted with it.
	startServer();
}

void Walk::makePlayer(const std::string& sample)
{
	const Ref<Dictionary> reply = PicoJson::parseObject(server_.ask("login/createSessionForDebug", "name=" + sample));
	const auto get = [&](const char* key) {
		return comController::getDictParamString(as<Dictionary>(reply->get("cookie")), key).value_or("");
	};
	// Not empty from here on, even if the reply lacked both values. The beginnings take that as
	// the sign that a player exists.
	session_ = "_user_id=" + get("user_id") + "&_token=" + get("token");
	// The value is a JSON text, so the quotes belong to it.
	changePlayer("pc.name", R"("信太郎")");
	writeUUID(sample);
}

/// As if everything had been downloaded. Pictures and sounds are links, since they are large. The rest is copied: a
/// walk may write into it, and a link would carry that into the build.
void Walk::install()
{
	static const std::set<fs::path> linked{".png", ".jpg", ".akb"};
	const fs::path served = content_ + "/served", download = downloadWritablePath();
	// A folder is visited before what it contains, so each file finds its folder made. Linking and
	// copying both throw if the file exists: this works once for each data folder.
	for (const auto& entry : fs::recursive_directory_iterator(served)) {
		const fs::path own = download / entry.path().lexically_relative(served);
		if (entry.is_directory()) {
			fs::create_directories(own);
		} else if (linked.contains(own.extension())) {
			fs::create_hard_link(entry, own);
		} else {
			fs::copy_file(entry, own);
			// The copy takes over the permissions of its source, which may be read-only.
			fs::permissions(own, fs::perms::owner_write, fs::perm_options::add);
		}
	}
	settings::setInt("DOWNLOAD_UID", 2'000'000'000); // the highest that counts
}

void Walk::beginFresh()
{
	application_->applicationDidFinishLaunching();
	frames();
}

void Walk::beginAtTitle()
{
	if (session_.empty())
		makePlayer();
	// The files must be in place before `beginFresh` launches the application.
	install();
	beginFresh();
	see("txt_transfer_code");
	settle();
}

void Walk::beginAtHome()
{
	if (session_.empty())
		makePlayer();
	// Needs the session, and must come before the game's own login, or the bonus would show up
	// there.
	server_.ask("top/login", session_); // takes the day's bonus
	changeWorld("login.notices", "{}");
	beginAtTitle();
	enterHome();
}

void Walk::restartAtTitle()
{
	// A server that keeps its players in memory is left running, because a restart would lose
	// them.
	if (!serverMemory_.empty())
		startServer();
	Screens::get().restart();
	frames(2);
	until(
	    [this] {
		    device::Movie::skip();
		    return shows("btn_start");
	    },
	    "the title");
	settle();
}

void Walk::restart()
{
	restartAtTitle();
	enterHome();
}

void Walk::enterHome()
{
	tap("btn_start");
	// Can be asked without waiting, since the tap before it has settled.
	if (shows("btn_article")) // the terms of use
		tap("btn_ok");
	seePage(FooterPageID::home);
	closeDialogs();
	// The result is dropped: these are the requests of the way here, not of the walk's own steps.
	server_.takeRequests();
}

// --- what the player does --------------------------------------------------------------------------------------------

Point Walk::placeAtRest(const std::function<Node*()>& find, const std::string& what)
{
	static constexpr int mostMovingFrames = 30; // some buttons never rest
	std::optional<Point> before;
	int moving = 0;
	until(
	    [&] {
		    const Node* const node = find();
		    if (!node)
			    return false;
		    const Point now = getMiddle(*node);
		    // At rest means the same place in two looks, a frame apart. Places 10, 20, 20 end the
		    // wait at the third look. The first look has nothing to compare with and counts as
		    // moving; after 30 such looks the next one is taken as it is.
		    return std::exchange(before, now) == now || ++moving > mostMovingFrames;
	    },
	    what);
	// Set for certain, since the test can't hold before it has stored a place.
	return *before;
}

Point Walk::placeOf(std::string_view name, int index)
{
	return placeAtRest(
	    [&]() -> Node* {
		    const std::vector<Widget*> all = findAll(name);
		    return index < std::ssize(all) ? all[index] : nullptr;
	    },
	    format("\"%s\" %d", std::string(name).c_str(), index));
}

void Walk::tap(std::string_view name, int index)
{
	tap(placeOf(name, index));
}

void Walk::tapBeside(std::string_view name, std::string_view text)
{
	const Point near = placeAtRest([&] { return findText(text); }, std::string(text));
	see(name);
	const auto distance = [&](const Widget* widget) {
		const Point way = getMiddle(*widget) - near;
		// A button 300 to the side and 10 off in height counts 75 + 10 = 85; one of the next row,
		// 100 to the side and 90 off, counts 25 + 90 = 115. So the one in the text's own row wins.
		return std::abs(way.x) / 4 + std::abs(way.y); // rows are wide
	};
	// The minimum needs at least one widget. `see` has just found one, and no frame has run since.
	tap(getMiddle(*std::ranges::min(findAll(name), {}, distance)));
}

void Walk::tapText(std::string_view text)
{
	tap(placeAtRest([&] { return findText(text); }, std::string(text)));
}

void Walk::tap(Point world)
{
	hold(world, 0);
}

void Walk::hold(Point world, double length)
{
	measureInput([&] { stage_->press(0, world); });
	// Lets the game handle the press in a frame before the release comes. With a length of 0 this
	// is the only frame in between.
	frames();
	seconds(length);
	measureInput([&] { stage_->release(0, world); });
	settle();
}

void Walk::drag(Point from, Point to, int frameCount)
{
	measureInput([&] { stage_->press(0, from); });
	frames();
	for (int i = 1; i <= frameCount; ++i) {
		// The last step has the factor 1 and so ends exactly at `to`. From x = 100 to 200 in 10
		// frames the finger goes 110, 120 and so on.
		measureInput([&] { stage_->move(0, from + (to - from) * (float(i) / float(frameCount))); });
		frames();
	}
	measureInput([&] { stage_->release(0, to); });
	settle();
}

void Walk::type(std::string_view text, int box)
{
	std::vector<EditBox*> boxes;
	const Point place = placeAtRest(
	    [&]() -> Node* {
		    // The test runs once a frame, so the list is built anew each time and holds the boxes
		    // of the last look.
		    boxes.clear();
		    for (const Ref<Node>& node : getNodes())
			    if (is<EditBox>(node) && isShown(*node))
				    boxes.push_back(as<EditBox>(node));
		    std::ranges::stable_sort(boxes, isReadEarlier);
		    return box < std::ssize(boxes) ? boxes[box] : nullptr;
	    },
	    "an edit box");
	// The pointers are still good here, as no frame has run since that look. The old text must go
	// before the robot types.
	boxes[box]->setText("");
	tap(place);
	robot_->type(text);
	settle();
}

void Walk::back()
{
	measureInput([&] { stage_->pressBackKey(); });
	settle();
}

void Walk::closeDialogs()
{
	static constexpr int most = 30;
	static constexpr const char* buttons[] = {"btn_ok", "btn_close", "btn_no"};
	for (int i = 0; i < most; ++i) {
		seconds(1); // to the next one, if there is one
		settle();
		// The first name in the list that shows is pressed, but news come before any button and
		// are closed with the back key. The first round that finds neither ends the method.
		const auto button = std::ranges::find_if(buttons, [this](const char* name) { return shows(name); });
		if (find<InfomationLayer>())
			back();
		else if (button != std::end(buttons))
			tap(*button);
		else
			return;
	}
	giveUp("the end of the dialogs");
}

void Walk::openPage(int pageID, Dictionary* param)
{
	settle();
	getHub().setPage(pageID, param);
	seePage(pageID);
}

// --- what he sees ----------------------------------------------------------------------------------------------------

Widget& Walk::see(std::string_view name, int index)
{
	until([&] { return index < std::ssize(findAll(name)); }, format("\"%s\" %d", std::string(name).c_str(), index));
	// The widget belongs to the scene, so the reference shouldn't be kept beyond the next step.
	return *findAll(name)[index];
}

void Walk::seeText(std::string_view text)
{
	until([&] { return showsText(text); }, text);
}

void Walk::seePage(int pageID)
{
	// The page ID is -1 during a fade, so this also waits until the new page has faded in.
	until([&] { return getPageID() == pageID; }, format("page %d", pageID));
	settle();
}

std::string Walk::textOf(std::string_view name, int index)
{
	const std::string* const text = getText(&see(name, index));
	return text ? *text : "";
}

void Walk::picture(std::string_view name)
{
	// With 1 the next frame is drawn whatever the count, even where drawing was switched off with
	// 0.
	const int before = std::exchange(drawsEvery, 1); // also without a folder: the checkers see it drawn
	frames();
	drawsEvery = before;
	if (pictureFolder_.empty())
		return;
	files::makeFolder(pictureFolder_);
	// The third picture, named "the box", becomes 03_the_box.png.
	robot_->save(
	    format("%s/%02d_%s.png", pictureFolder_.c_str(), ++pictures_, replaceAll(std::string(name), " ", "_").c_str()));
}

std::vector<Ref<Node>> Walk::getNodes() const
{
	// The list holds references, so its nodes stay alive while a caller goes through it.
	const Scene* const scene = stage_->getRunningScene();
	return scene ? scene->getAllBelow() : std::vector<Ref<Node>>();
}

std::vector<Widget*> Walk::findAll(std::string_view name) const
{
	std::vector<Widget*> all;
	for (const Ref<Node>& node : getNodes())
		if (auto* const widget = as<Widget>(node); widget && widget->getName() == name && isShown(*widget))
			all.push_back(widget);
	std::ranges::reverse(all); // what is drawn last lies on top
	// Sorts within each run of neighbours on the same surface and leaves the order of the runs.
	// With a "btn_ok" on the page and another in a dialog drawn above it, the dialog's comes first
	// and has index 0.
	for (auto from = all.begin(); from != all.end();) {
		const auto to =
		    std::find_if(from, all.end(), [&](Widget* each) { return getSurface(each) != getSurface(*from); });
		std::stable_sort(from, to, isReadEarlier);
		from = to;
	}
	return all;
}

Node* Walk::findText(std::string_view text) const
{
	Node* topmost = nullptr;
	for (const Ref<Node>& node : getNodes())
		if (const std::string* const shown = getText(node); shown && shown->find(text) != shown->npos && isShown(*node))
			topmost = node;
		else if (Node* const letter = findInLetters(*node, text); letter && isShown(*letter))
			topmost = letter;
	// Nodes come in drawing order, so the last match is the one on top.
	return topmost;
}

int Walk::getPageID() const
{
	const WithFooterScene* const hub = WithFooterScene::getInstance();
	return hub && hub->getPage() && !hub->isFading() ? hub->getPage()->getWithFooterSceneNowPageID() : -1;
}

WithFooterScene& Walk::getHub()
{
	until([] { return WithFooterScene::getInstance() != nullptr; }, "the hub");
	return *WithFooterScene::getInstance();
}

// --- time ------------------------------------------------------------------------------------------------------------

void Walk::frames(int count)
{
	static constexpr double mostWait = 0.25; // of the machine's seconds, in each frame
	for (int i = 0; i < count; ++i) {
		// The flag stays set while the hook runs, so that steps taken inside it can call `frames`
		// without calling the hook again.
		if (onFrame && !std::exchange(isInFrameHook_, true)) {
			onFrame();
			isInFrameHook_ = false;
		}
		const double end = clock::getSteadySeconds() + mostWait;
		// Holds the frame back while requests are at work, for a quarter of a second at most. The
		// naps double from 0.2 ms up to 4 ms: short for quick replies, cheap for slow ones.
		for (auto nap = 200us; http::isWorking() && clock::getSteadySeconds() < end; nap = std::min(nap * 2, 4000us))
			std::this_thread::sleep_for(nap);
		if (ImageDownloadManager::getInstance().getDownloadState() == 0) // between two pictures its thread is at work
			std::this_thread::sleep_for(2ms);
		// With `drawsEvery` at 30 the 30th, 60th and 90th frames are drawn. Those drawn for a
		// measurement or a film aren't counted.
		stage_->setDrawing(onMeasured || device::Movie::isPlaying() || // a film runs as it is drawn
		                   (drawsEvery > 0 && ++frames_ % drawsEvery == 0));
		// Taken after the naps, so that just the frame itself and the input before it are
		// measured.
		const double start = onMeasured ? getThreadSeconds() : 0;
		stage_->runFrame();
		if (onMeasured)
			onMeasured(*this, getThreadSeconds() - start + std::exchange(inputSeconds, 0));
	}
}

void Walk::seconds(double seconds)
{
	// Rounds up: if a step were 0.1, 0.25 seconds would be 3 frames. Zero seconds run none.
	frames(int(std::ceil(seconds / Stage::leastStep)));
}

void Walk::until(const std::function<bool()>& test, std::string_view what, double mostSeconds)
{
	const double realEnd = clock::getSteadySeconds() + leastRealSeconds;
	// The test comes before the first frame, so a condition that already holds costs no time.
	// `continue` still runs the frame in the loop's head.
	for (double left = mostSeconds; !test(); frames()) {
		left -= Stage::leastStep;
		if (left > 0)
			continue;
		if (clock::getSteadySeconds() > realEnd)
			giveUp(std::string(what));
		// The game's time is used up but the machine's isn't. Without this nap the game would race
		// on meanwhile; with it, 60 seconds add about 2000 frames at most.
		std::this_thread::sleep_for(std::chrono::milliseconds(30));
	}
}

void Walk::settle()
{
	static constexpr int restingFrames = 15;
	static constexpr double mostSeconds = 60; // a slow server's pictures come one after the other
	int rested = 0;
	until(
	    [&] {
		    const WithFooterScene* const hub = WithFooterScene::getInstance();
		    // A running download by `QVDownloadManager` doesn't count as busy, or a long one would
		    // hold up every step.
		    const bool isBusy = (http::getRunningCount() > 0 && !QVDownloadManager::getInstance().isRunning()) ||
		                        stage_->isFading() || (hub && (hub->isFading() || find<ProgressLoadingLayer>()));
		    const auto isGliding = [](const Ref<Node>& node) {
			    return is<TableView>(node) && as<TableView>(node)->isMoving();
		    };
		    // Counts idle frames in a row; a busy one starts again from 0. The lists are looked at
		    // once, when 15 have passed: if one still glides, the count starts anew, otherwise it
		    // reaches 16 and the wait ends.
		    rested = isBusy || (rested == restingFrames && std::ranges::any_of(getNodes(), isGliding)) ? 0 : rested + 1;
		    return rested > restingFrames;
	    },
	    "the end of requests and fades", mostSeconds);
}

// --- behind the scenes -----------------------------------------------------------------------------------------------

void Walk::answerNext(const std::string& where, const std::string& reply)
{
	server_.cause({server::Trouble::Kind::answer, where, 1, reply});
}

void Walk::refuseNext(const std::string& where, int code)
{
	answerNext(where, format(R"({"error_code": %d, "error_title": "確認", "error_text": "できません。"})", code));
}

// Each different line once. A line is left out if it contains one of the allowed parts, so an
// empty part would allow all of them.
std::vector<std::string> Walk::getWarnings() const
{
	std::vector<std::string> warnings;
	for (const std::string& line : robot_->log().getWarnings()) {
		const auto isPart = [&](const std::string& part) { return line.find(part) != line.npos; };
		if (std::ranges::none_of(allowed_, isPart) && std::ranges::find(warnings, line) == warnings.end())
			warnings.push_back(line);
	}
	return warnings;
}

void Walk::giveUp(const std::string& what)
{
	static constexpr std::size_t mostLines = 12;
	// The picture below runs a frame, and the hook mustn't interfere with it or wait for something
	// itself.
	onFrame = nullptr;
	std::vector<std::string> last; // the newest first, each once
	// A repeated line keeps its latest place: A, B, A, C is gathered as C, A, B and printed as B,
	// A, C.
	for (const std::string& line : robot_->log().getLines(LogLevel::info) | std::views::reverse)
		if (last.size() < mostLines && std::ranges::find(last, line) == last.end())
			last.push_back(line);
	// Put together before the picture, whose frame could still change the page or add to the log.
	std::string message = format("Waited in vain for %s, on page %d. The log ends:", what.c_str(), getPageID());
	for (const std::string& line : last | std::views::reverse)
		message += "\n    " + line;
	picture("STUCK");
	throw Stuck(message);
}

// --- as a test -------------------------------------------------------------------------------------------------------

static std::string getWalkName()
{
	// Null when no test is running, so a `WalkTest` can be made only within one. WALK(Presents,
	// TakesOne) gives "Presents.TakesOne".
	const testing::TestInfo& walk = *testing::UnitTest::GetInstance()->current_test_info();
	return format("%s.%s", walk.test_suite_name(), walk.name());
}

// Each walk has a folder of its own because the constructor of `Walk` deletes the one it is given.
WalkTest::WalkTest() : Walk(pictures.empty() ? "" : pictures + "/" + getWalkName()) {}

// Runs before the destructor, while the robot and its log still exist. The log is printed first,
// so it's there whether or not the check fails.
void WalkTest::TearDown()
{
	if (printsLog)
		for (const std::string& line : getRobot().log().getLines())
			std::puts(line.c_str());
	std::string lines;
	for (const std::string& line : getWarnings())
		lines += "\n    " + line;
	EXPECT_TRUE(lines.empty()) << "Warnings in the log:" << lines;
}
