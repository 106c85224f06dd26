/*
 * Plays scenes frame by frame: a paced loop turns SDL events into touches, keys and text, moves
 * time on and draws the scene with its fades. In runFrame a waiting scene comes on first, then
 * input is heard, posted work, schedules and actions run, and the picture is drawn. The stage's
 * state sits in Parts, while touches and the fading flag sit in TouchRounds, which outlives the
 * stage. Presses and keys are offered to the hooks of an open text entry before TouchRounds gets
 * them. One stage can be open at a time, and openStage points to it.
 */
#include "engine/scene/Stage.h"

#include "engine/base/FrameEnd.h"
#include "engine/base/Heap.h"
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/scene/RunningActions.h"
#include "engine/scene/Scheduler.h"
#include "engine/scene/TouchRounds.h"

#include <SDL.h>

#include <chrono>
#include <cstdlib>
#include <thread>

namespace engine {

namespace {

using Steady = std::chrono::steady_clock;

// Whole nanoseconds, 33,333,333 of them: a little shorter than leastStep (33.4 ms), so a frame
// that comes on time still hands on leastStep.
constexpr auto frameLength = std::chrono::nanoseconds(std::chrono::seconds(1)) / Stage::framesASecond;
/// How long a stopped loop sleeps when nothing wakes it; work for the window waits no longer than this.
constexpr int stoppedWaitMilliseconds = 100;

// Two ids, so that the mouse and the key can each hold a touch when two are allowed.
constexpr int mouseFinger = 0, keyFinger = 1;
constexpr int fingerKey = SDLK_SPACE;
// The header gives the key as a plain number; this stops the build if it ever differs from SDL's.
static_assert(Stage::backKey == SDLK_ESCAPE);

Stage* openStage = nullptr;

} // namespace

struct Stage::Parts {
	std::unique_ptr<Screen> screen;
	// `next` waits here until changeScene makes it the scene at the start of a frame.
	Ref<Scene> scene, next;
	float nextFade = 0;

	/// While a scene comes in: the last picture of the one before, until it is black.
	Ref<Texture> before;
	// A fade is under way while fadeSeconds is above 0; `faded` climbs from 0 towards it.
	float fadeSeconds = 0, faded = 0;

	double seconds = 0;
	// `minimised` is kept apart from `stopped`, because onShown may decide not to stop, and stop()
	// can be called with the window in view.
	bool ended = false, stopped = false, minimised = false, isDrawing = true;
	bool timeIsNew = true; // the pause before this frame doesn't count
	Steady::time_point lastFrame;

	// Weak, because the node may go while it is still named; users check for null.
	Weak<Node> secondFinger;

	/// What the input method hasn't finished, and what has counted as typed before it had: some hand that on once more,
	/// even minutes later, to whatever opens next: a password to the chat.
	std::string composed, cutShort;

	bool takeCutShort(std::string_view text);

	void changeScene();
	void advanceFade(float step);
	void endFade();
	void draw(const std::function<void(Canvas&)>& overlay);
	void leave();
};

Screen::Options Stage::hidden()
{
	Screen::Options options;
	options.hidden = true;
	return options;
}

std::unique_ptr<Stage> Stage::open(const Screen::Options& options)
{
	// A second stage is refused before anything of the first, such as its hints or screen, is
	// touched.
	if (openStage) {
		LOG_ERROR("A stage is open already");
		return nullptr;
	}
	heap::useLargePages();
	// Input methods show their candidates themselves, and hand on unfinished texts of any length.
	SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
	SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
	SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1"); // the click that raises the window is a tap, too
	std::unique_ptr<Screen> screen = Screen::open(options);
	if (!screen)
		return nullptr;
	SDL_StopTextInput(); // on a desktop SDL begins with it, and an input method would take the keys
	std::unique_ptr<Stage> stage(new Stage);
	stage->parts_->screen = std::move(screen);
	return stage;
}

Stage::Stage() : parts_(std::make_unique<Parts>())
{
	// The stage counts as open from here, but has no screen until open() hands it one.
	openStage = this;
}

Stage::~Stage()
{
	// Touches are cancelled while the scene is still there, so that their claimers hear of it. The
	// waiting scene is dropped without ever entering. TouchRounds outlives the stage, so its
	// fading flag and settings are put back for the next one. openStage goes last: code that runs
	// while the scene leaves can still call get().
	cancelTouches();
	parts_->next = nullptr;
	parts_->leave();
	parts_->endFade();
	frameEnd::letGo();
	TouchRounds::get().reset();
	openStage = nullptr;
}

Stage& Stage::get()
{
	if (!openStage) {
		LOG_ERROR("No stage is open");
		std::abort();
	}
	return *openStage;
}

bool Stage::isOpen()
{
	return openStage != nullptr;
}

// --- scenes ----------------------------------------------------------------------------------------------------------

void Stage::replaceScene(Ref<Scene> scene, float fadeSeconds)
{
	if (!scene)
		return;
	// When called twice before a frame starts, the last scene wins. The earlier one never enters,
	// and goes to frameEnd instead of being destroyed under the caller.
	frameEnd::keep(std::exchange(parts_->next, std::move(scene)));
	parts_->nextFade = fadeSeconds;
}

Scene* Stage::getRunningScene() const
{
	return parts_->scene;
}

bool Stage::isFading() const
{
	// True only from the frame in which the scene changes, not from the call of replaceScene.
	return TouchRounds::get().isFading();
}

void Stage::Parts::leave()
{
	if (!scene)
		return;
	// `scene` still points to the leaving scene during these hooks, so getRunningScene answers
	// with it.
	scene->leaveStage();
	scene->cleanUp();
	frameEnd::keep(std::exchange(scene, nullptr));
}

void Stage::Parts::changeScene()
{
	if (!next)
		return;
	// A fade that still runs is cut off here, so that the new one counts from zero.
	endFade();
	if (nextFade > 0) {
		fadeSeconds = nextFade;
		if (scene)
			before = Texture::create(screen->drawAside([this](Canvas& canvas) { scene->show(canvas); }));
		// Comes before leave(), so that the old scene's handlers hear their touches cancelled
		// while they are still on stage.
		TouchRounds::get().setFading(true);
	}
	leave();
	// `scene` is set before onEnter, so getRunningScene finds the new one from the first hook on.
	// The local reference keeps it alive through both hooks. Without a fade it finishes entering
	// at once; with one, advanceFade does that when the fade is over.
	const Ref<Scene> entering = scene = std::exchange(next, nullptr);
	entering->onEnter();
	if (!TouchRounds::get().isFading())
		entering->finishEntering();
	timeIsNew = true; // building the scene may have taken long
}

void Stage::Parts::advanceFade(float step)
{
	if (fadeSeconds <= 0)
		return;
	// The first step counts in the very frame of the change. With a fade of 1 s and steps of
	// 0.0334, the old picture goes at the 15th step (0.501) and the fade ends at the 30th (1.002).
	faded += step;
	if (faded >= fadeSeconds / 2)
		before = nullptr;
	if (faded < fadeSeconds)
		return;
	// The fade ends before finishEntering, so that the scene finds isFading false there and
	// touches are taken again.
	endFade();
	if (const Ref<Scene> entered = scene)
		entered->finishEntering();
}

void Stage::Parts::endFade()
{
	before = nullptr;
	fadeSeconds = faded = 0;
	TouchRounds::get().setFading(false);
}

// --- the loop --------------------------------------------------------------------------------------------------------

void Stage::run()
{
	parts_->timeIsNew = true;
	auto due = Steady::now();
	while (!parts_->ended) {
		if (parts_->stopped) {
			// Given no event to fill, SDL leaves what it finds in the queue, and hearEvents
			// fetches it. Posted work isn't run here, so replies wait.
			SDL_WaitEventTimeout(nullptr, stoppedWaitMilliseconds);
			hearEvents();
			// Starts the pace anew, so that the pause isn't counted as a delay.
			due = Steady::now();
			continue;
		}
		const auto now = Steady::now();
		const float passed = std::chrono::duration<float>(now - parts_->lastFrame).count();
		parts_->lastFrame = now;
		// The frame that changes the scene gets leastStep because `next` is set, and the one after
		// it because changeScene sets the flag again.
		const bool timeIsNew = std::exchange(parts_->timeIsNew, false) || parts_->next;
		runFrame(timeIsNew ? leastStep : std::max(passed, leastStep));

		// If a frame was due at 100 ms and ends at 150, the next isn't put at 133 but starts at
		// 150, and the one after is due about 183.
		due = std::max(due + frameLength, Steady::now()); // a late frame doesn't hurry the next ones
		std::this_thread::sleep_until(due);
	}
}

void Stage::end()
{
	parts_->ended = true;
}

bool Stage::isEnded() const
{
	return parts_->ended;
}

void Stage::runFrame(float seconds)
{
	// The seconds handed in are not counted while stopped.
	if (parts_->stopped) {
		hearEvents();
		return;
	}
	// Comes first, so that the new scene gets the whole frame: its time, its input and its
	// picture.
	parts_->changeScene();
	// Must move on before hearEvents, which gives this time to TouchRounds to measure double taps
	// with.
	parts_->seconds += seconds;
	parts_->advanceFade(seconds);

	Scheduler& scheduler = Scheduler::get();
	scheduler.startFrame();
	hearEvents();
	mainThread::run();
	scheduler.run(seconds);
	RunningActions::stepAll(seconds);
	scheduler.runLate(seconds);
	if (parts_->isDrawing)
		parts_->draw(onOverlay);
	else
		parts_->screen->begin(); // which gives back the room of pictures that have gone
	// Comes last: what was dropped during the frame, such as a scene that has left, may have had
	// code of its own running in the steps above.
	frameEnd::letGo();
}

void Stage::runFrames(int count)
{
	for (int i = 0; i < count; ++i)
		runFrame();
}

void Stage::setDrawing(bool on)
{
	parts_->isDrawing = on;
}

void Stage::stop()
{
	parts_->stopped = true;
}

void Stage::start()
{
	parts_->stopped = false;
	parts_->timeIsNew = true;
}

bool Stage::isStopped() const
{
	return parts_->stopped;
}

double Stage::getSeconds() const
{
	return parts_->seconds;
}

// --- the picture -----------------------------------------------------------------------------------------------------

void Stage::Parts::draw(const std::function<void(Canvas&)>& overlay)
{
	Canvas& canvas = screen->begin();
	const Size size = screen->getDesignSize();
	const Rect all{0, 0, size.width, size.height};
	// In the first half of a fade the new scene isn't drawn, even when there is no old picture to
	// show.
	if (before)
		canvas.drawFrame(Frame::of(before), all, {});
	else if (scene && (fadeSeconds <= 0 || faded >= fadeSeconds / 2))
		scene->show(canvas);
	// The black's opacity rises and falls with the way: 0 at the start, 0.5 at a quarter, 1 at the
	// half where the pictures change, 0.5 at three quarters and 0 at the end.
	if (fadeSeconds > 0) {
		const float way = faded / fadeSeconds; // black in the middle
		canvas.fillRect(all, {0, 0, 0, 1 - std::abs(1 - 2 * way)});
	}
	if (overlay)
		overlay(canvas);
	screen->end();
}

Screen& Stage::getScreen() const
{
	return *parts_->screen;
}

Image Stage::capture()
{
	return getScreen().capture();
}

Image Stage::capture(Node* node)
{
	// Drawn aside, not into the window's picture; a null node draws nothing.
	return getScreen().drawAside([node](Canvas& canvas) {
		if (node)
			node->visit(canvas);
	});
}

// --- input -----------------------------------------------------------------------------------------------------------

/// Long unfinished texts are the hearer's to free.
static void freeText(SDL_Event& event)
{
	if (event.type == SDL_TEXTEDITING_EXT)
		SDL_free(event.editExt.text);
}

void Stage::hearEvents()
{
	TouchRounds& touches = TouchRounds::get();
	// Must come before the events: it lets each touch report one move again.
	touches.startFrame(parts_->seconds);
	SDL_Event event;
	while (SDL_PollEvent(&event)) {
		if (!onEvent || !onEvent(&event))
			hear(&event);
		// Only after both hearers are done, since the text they were given lies in this memory.
		freeText(event);
	}
	// Motions only leave their place behind, so a mouse that goes through 10, 14 and 20 within a
	// frame gives one touchMoved, at 20.
	touches.flush();
}

void Stage::hear(const void* raw)
{
	const SDL_Event& event = *static_cast<const SDL_Event*>(raw);
	// SDL numbers its events by group: keys, text, mouse and the other input devices lie in this
	// range, while quitting, window and render events lie outside it. Input that comes while
	// stopped is thrown away, not kept for later.
	const bool isInput = event.type >= SDL_KEYDOWN && event.type < SDL_CLIPBOARDUPDATE;
	if (isInput && isStopped())
		return;
	const auto toWorld = [this](int x, int y) { return getScreen().toWorld({float(x), float(y)}); };
	switch (event.type) {
	case SDL_QUIT:
		// Without a hook, closing ends the loop; the frame under way still runs to its end.
		if (!onClose || onClose())
			end();
		break;
	case SDL_WINDOWEVENT:
		hearWindow(event.window.event);
		break;
	case SDL_RENDER_TARGETS_RESET:
	case SDL_RENDER_DEVICE_RESET:
		// The screen is restored before the hook is called, so that the hook can already work with
		// it.
		getScreen().restore();
		if (onContextLost)
			onContextLost();
		break;

	case SDL_MOUSEBUTTONDOWN:
		if (event.button.button == SDL_BUTTON_LEFT)
			press(mouseFinger, toWorld(event.button.x, event.button.y));
		else if (event.button.button == SDL_BUTTON_X1)
			pressBackKey();
		break;
	case SDL_MOUSEMOTION:
		// Motion with no button held finds no running touch and is dropped there.
		TouchRounds::get().moveLater(mouseFinger, toWorld(event.motion.x, event.motion.y));
		break;
	case SDL_MOUSEBUTTONUP:
		if (event.button.button == SDL_BUTTON_LEFT)
			release(mouseFinger, toWorld(event.button.x, event.button.y));
		break;
	case SDL_MOUSEWHEEL: {
		int x = 0, y = 0;
		SDL_GetMouseState(&x, &y);
		turnWheel(toWorld(x, y), event.wheel.preciseY);
		break;
	}

	case SDL_KEYDOWN:
		// Space is a finger only while a node is named and no text entry is open; otherwise it is
		// a key like others. Its repeats are swallowed, as the finger is down already.
		if (event.key.keysym.sym == fingerKey && parts_->secondFinger && !onText) {
			if (!event.key.repeat)
				press(keyFinger, getSecondFingerPlace());
		} else if (!event.key.repeat || event.key.keysym.sym != backKey) { // one press closes one popup
			pressKey(event.key.keysym.sym, event.key.keysym.mod);
		}
		break;
	case SDL_KEYUP:
		// Released whatever has changed since the press, such as a text entry that has opened;
		// without a running touch this does nothing.
		if (event.key.keysym.sym == fingerKey)
			release(keyFinger, getSecondFingerPlace());
		break;
	case SDL_TEXTINPUT:
		type(event.text.text);
		break;
	case SDL_TEXTEDITING:
		compose(event.edit.text, event.edit.start, event.edit.length);
		break;
	case SDL_TEXTEDITING_EXT:
		compose(event.editExt.text, event.editExt.start, event.editExt.length);
		break;
	}
}

void Stage::hearWindow(int event)
{
	switch (event) {
	case SDL_WINDOWEVENT_MINIMIZED:
	case SDL_WINDOWEVENT_RESTORED: { // comes after a maximised window has shrunk, too
		const bool shown = event == SDL_WINDOWEVENT_RESTORED;
		// Goes on only when the state really changes. After a maximised window shrinks,
		// `minimised` was false and `shown` is true, so it breaks off; after a real minimising it
		// was true, and the window counts as shown again.
		if (std::exchange(parts_->minimised, !shown) != shown)
			break;
		if (!shown)
			cancelTouches();
		// The hook replaces stop and start: whoever sets it has to call them if the game is to
		// pause.
		if (onShown)
			onShown(shown);
		else if (shown)
			start();
		else
			stop();
		break;
	}
	case SDL_WINDOWEVENT_FOCUS_LOST:
		// The release may go to another window, so the touch is ended here.
		cancelTouches();
		finishComposing();
		break;
	}
}

Point Stage::getSecondFingerPlace() const
{
	const Node* node = parts_->secondFinger;
	// The origin of the world when no node is named or it has gone.
	return node ? node->toWorld(node->getOwnRect().getCenter()) : Point();
}

void Stage::setMostTouches(int count)
{
	TouchRounds::get().setMost(std::clamp(count, 1, 2));
}

void Stage::guardDoubleTaps(bool on)
{
	TouchRounds::get().guardDoubleTaps(on);
}

void Stage::setSecondFinger(Node* node)
{
	parts_->secondFinger = node;
}

void Stage::press(int id, Point world)
{
	// The hook isn't asked during a fade. A press that it takes starts no running touch, so its
	// moves and release find nothing to report to.
	if (!isFading() && (!onPress || !onPress(world)))
		TouchRounds::get().press(id, world);
}

void Stage::move(int id, Point world)
{
	TouchRounds::get().move(id, world);
}

void Stage::release(int id, Point world)
{
	TouchRounds::get().release(id, world);
}

void Stage::cancelTouches()
{
	TouchRounds::get().cancelAll();
}

void Stage::pressKey(int key, int modifiers)
{
	// A key pressed since then means that the text to come is new, even if it reads the same as
	// the one cut short.
	if (onText)
		parts_->cutShort.clear();
	const bool isTaken = onText && onText({.kind = TextInput::Kind::key, .key = key, .modifiers = modifiers});
	if (!isTaken && key == backKey)
		TouchRounds::get().pressBackKey();
}

/// Whether this is what has counted as typed before, or its next piece: SDL hands on long texts in several.
bool Stage::Parts::takeCutShort(std::string_view text)
{
	// SDL's event holds a limited piece, cut between whole characters, and this cuts in the same
	// way. If a buffer has room for 31 letters, a remembered text of 40 matches a piece of 31,
	// which is erased, and then one of 9. The first text that doesn't match forgets the whole
	// rest.
	char piece[SDL_TEXTINPUTEVENT_TEXT_SIZE];
	const std::size_t length = SDL_utf8strlcpy(piece, cutShort.c_str(), sizeof piece);
	const bool isKnown = length > 0 && text == piece;
	cutShort.erase(0, isKnown ? length : std::string::npos);
	return isKnown;
}

void Stage::type(std::string_view text)
{
	parts_->composed.clear();
	// The check comes first, so that a repeated text is used up even while no entry is open, and
	// can't reach the next one.
	if (!parts_->takeCutShort(text) && onText)
		onText({.kind = TextInput::Kind::typed, .text = text});
}

void Stage::compose(std::string_view text, int cursor, int clause)
{
	if (!onText)
		return;
	parts_->composed = text;
	// New unfinished text means that the input method has begun afresh. An empty one only clears
	// what was shown, so the remembered text stays.
	if (!text.empty())
		parts_->cutShort.clear();
	onText({.kind = TextInput::Kind::composed, .text = text, .cursor = cursor, .clause = clause});
}

void Stage::finishComposing()
{
	// In a long frame, what the input method has made of the last keys comes behind the press that ends it.
	SDL_Event late;
	// Fetches the waiting text events, typed ones included, ahead of the others in the queue. It
	// stops when a key press is waiting, since text behind that key must not overtake it.
	while (!SDL_HasEvent(SDL_KEYDOWN) &&
	       SDL_PeepEvents(&late, 1, SDL_GETEVENT, SDL_TEXTEDITING, SDL_TEXTEDITING_EXT) > 0) {
		hear(&late);
		freeText(late);
	}
	if (parts_->composed.empty())
		return;
	// A copy, because type() clears `composed` and would empty the text it is handing on.
	const std::string text = parts_->composed;
	type(text);
	// Set only after type(), which would otherwise take this very text for a repeat and swallow
	// it.
	parts_->cutShort = text;
}

void Stage::turnWheel(Point world, float steps)
{
	if (onWheel && !isFading())
		onWheel(world, steps);
}

void Stage::setTextArea(const Rect* world)
{
	if (!world) {
		// The entry's onText must still be set here, or the unfinished text reaches nobody.
		finishComposing();
		SDL_StopTextInput();
		return;
	}
	// The world's y grows upwards, so the upper edge is the greatest y; SDL wants the upper left
	// corner and the size in pixels.
	const Point upperLeft = getScreen().toPixel({world->x, world->getMaxY()});
	const float scale = getScreen().getScale();
	const SDL_Rect area{int(upperLeft.x), int(upperLeft.y), int(world->width * scale), int(world->height * scale)};
	SDL_SetTextInputRect(&area);
	SDL_StartTextInput();
}

} // namespace engine
