/*
 * Hands touches to the nodes that claim them and the back key to layers. A press makes a Running
 * touch, ask() goes through the handlers and then the last layers, and those who take it are kept
 * as claims, to whom moves and the end are reported. Callbacks may register, leave or cancel at
 * any moment, so rounds run over copies and a claim is set to null instead of erased. Each
 * registration has an age, which tells the takers of a first tap from handlers that have come
 * since. The stage calls startFrame before a frame's events and flush after them.
 */
#include "engine/scene/TouchRounds.h"

#include "engine/base/Log.h"
#include "engine/scene/Layer.h"

namespace engine {

namespace {
/// From a release to the next press, and between their places: what a finger makes of a double tap.
constexpr double quickSeconds = 0.25;
// Both how far a press may lie from the last tap, and how far a touch may end from its start and
// still be a tap.
constexpr float samePlace = 32;
/// The taker, by age, of a tap that no handler has heard.
constexpr std::uint64_t nobody = UINT64_MAX;
} // namespace

TouchRounds& TouchRounds::get()
{
	static auto* rounds = new TouchRounds; // never destroyed: nodes may go after main has returned
	return *rounds;
}

// --- handlers --------------------------------------------------------------------------------------------------------

void TouchRounds::listen(Node* node)
{
	// Registering again gives a new age, but unlike ignore() it leaves the claims on running
	// touches alone.
	std::erase_if(handlers_, [node](const Handler& handler) { return handler.node == node; });
	handlers_.push_back({node, ++registrations_});
	sort();
}

void TouchRounds::sort()
{
	// With equal priority the newest is asked first: priority and age of (0, 5), (0, 7) and (-1,
	// 2) are asked as 2, 7, 5.
	std::sort(handlers_.begin(), handlers_.end(), [](const Handler& a, const Handler& b) {
		const int first = a.node->touchPriority_, second = b.node->touchPriority_;
		return first != second ? first < second : a.age > b.age;
	});
}

void TouchRounds::ignore(Node* node)
{
	std::erase_if(handlers_, [node](const Handler& handler) { return handler.node == node; });
	// Only what it claimed as a handler; a layer that also listens last still hears its touches
	// there.
	drop(node, false);
}

void TouchRounds::handOver(const Node* from, Node* to)
{
	// Claims of the last layers stay where they are.
	for (const std::shared_ptr<Running>& running : running_)
		for (Claim& claim : running->claims)
			if (claim.node == from && !claim.last)
				claim.node = to;
}

std::vector<TouchRounds::Listener> TouchRounds::getListeners() const
{
	std::vector<Listener> listeners;
	for (const Handler& handler : handlers_)
		listeners.push_back({Ref<Node>(handler.node), handler.node->touchSwallow_});
	return listeners;
}

void TouchRounds::listenLast(Layer* layer)
{
	// Keeps the layer in the list once, and also drops the running touches that it heard as a last
	// layer. It then goes to the front, so the newest hears first.
	ignoreLast(layer);
	last_.insert(last_.begin(), layer);
}

void TouchRounds::ignoreLast(Layer* layer)
{
	std::erase(last_, layer);
	drop(layer, true);
}

void TouchRounds::listenToBackKey(Layer* layer)
{
	// A layer that is there already keeps its place.
	if (!backKey_.find([layer](const Layer* other) { return other == layer; }))
		backKey_.add(layer);
}

void TouchRounds::ignoreBackKey(Layer* layer)
{
	backKey_.removeIf([layer](const Layer* other) { return other == layer; });
}

void TouchRounds::leave(Node* node)
{
	ignore(node);
	drop(node, true);
	std::erase_if(last_, [node](const Layer* layer) { return layer == node; });
	backKey_.removeIf([node](const Layer* layer) { return layer == node; });
}

void TouchRounds::drop(const Node* node, bool last)
{
	// Claims are set to null, not erased, because report() may be walking through them by index.
	for (const std::shared_ptr<Running>& running : running_)
		for (Claim& claim : running->claims)
			if (claim.node == node && (claim.last != nullptr) == last)
				claim.node = nullptr;
}

TouchRounds::Handler* TouchRounds::find(const Node* node)
{
	const auto at =
	    std::find_if(handlers_.begin(), handlers_.end(), [node](const Handler& h) { return h.node == node; });
	return at != handlers_.end() ? &*at : nullptr;
}

// --- one touch -------------------------------------------------------------------------------------------------------

std::shared_ptr<TouchRounds::Running> TouchRounds::find(int id) const
{
	// A touch whose end is being reported no longer counts, so its id is free for a new press.
	for (const std::shared_ptr<Running>& running : running_)
		if (running->touch->getId() == id && !running->isOver)
			return running;
	return nullptr;
}

/// None for a touch that somebody has made by hand.
std::shared_ptr<TouchRounds::Running> TouchRounds::find(const Touch& touch) const
{
	const auto running = find(touch.getId());
	return running && running->touch.get() == &touch ? running : nullptr;
}

bool TouchRounds::press(int id, Point world)
{
	if (const auto lost = find(id)) // its release never came
		end(lost, &Node::touchCancelled, &Layer::touchesCancelled);
	const auto isUnderWay = [](const std::shared_ptr<Running>& running) { return !running->isOver; };
	// With one touch allowed, a second finger is refused while the first is down, and its later
	// moves and release find nothing.
	if (fading_ || std::count_if(running_.begin(), running_.end(), isUnderWay) >= most_)
		return false;
	const auto running = std::make_shared<Running>(Running{Ref<Touch>(new Touch(id, world)), {}, world});
	// Whoever registers from now on is older than this number in none of the cases: a higher age
	// means that it came after the press.
	running->newest = registrations_;
	// Listed before anybody is asked, so that mayAsk, setDrag and cancelAll find the touch from
	// within touchBegan.
	running_.push_back(running);
	ask(running);
	if (running->isStray)
		LOG_INFO("touch at %.0f, %.0f: the second half of a double tap, for nobody", double(world.x), double(world.y));
	return true;
}

bool TouchRounds::isSecondTap(Point world) const
{
	// Measured from the picture that the finger met. If a tap ends in the frame at 10.0 s and the
	// next frame comes at 10.3, a press heard there counts as 0 s later, not 0.3, and is a second
	// half.
	return guardsDoubleTaps_ && lastTap_ && shownSeconds_ - lastTap_->seconds < quickSeconds &&
	       lastTap_->at.getDistance(world) < samePlace;
}

void TouchRounds::noteTapAbove(Point world)
{
	// No handler has the age `nobody`, so ask() doesn't find the taker and gives the second half
	// to no one.
	lastTap_ = {world, seconds_, nobody, registrations_, {}};
}

bool TouchRounds::mayAsk(const Touch& touch, Node* part, const std::function<bool(Point)>& isPartAt)
{
	const auto running = find(touch);
	if (!running)
		return true;
	const auto isPart = [part](const Weak<Node>& other) { return other.get() == part; };
	// isSecondTap comes first because it makes sure that lastTap_ holds something. The part is
	// refused if it covers the first tap's place but wasn't asked then, as with a button that the
	// first tap has uncovered.
	running->isStray = isSecondTap(touch.getStart()) && isPartAt(lastTap_->at) &&
	                   std::none_of(lastTap_->parts.begin(), lastTap_->parts.end(), isPart);
	// Remembered for the tap that may follow this one.
	running->parts.emplace_back(part);
	return !running->isStray;
}

void TouchRounds::setDrag(const Touch& touch)
{
	if (const auto running = find(touch))
		running->isDrag = true;
}

void TouchRounds::ask(const std::shared_ptr<Running>& running)
{
	Touch& touch = *running->touch;
	// Copies, because touchBegan may add or remove handlers and layers.
	const std::vector<Handler> round = handlers_;
	const std::vector<Layer*> lastRound = last_;

	// The second half of a double tap is for nobody when the taker of the first has gone, and never for somebody new.
	const bool isSecond = isSecondTap(touch.getStart());
	// Ages begin at 1, so a taker of 0 means that there is nobody to look for, and the greatest
	// number as `newest` lets every handler pass.
	const std::uint64_t taker = isSecond ? lastTap_->taker : 0, newest = isSecond ? lastTap_->newest : UINT64_MAX;
	const auto isTaker = [taker](const Handler& handler) { return handler.age == taker; };
	running->isStray = taker && std::none_of(round.begin(), round.end(), isTaker);
	if (running->isStray)
		return;

	for (const Handler& asked : round) {
		// If the newest age at the first press was 7 and that tap opened a popup of age 8, the
		// second half stops at the popup: nobody behind it is asked either, nor the last layers.
		running->isStray = asked.age > newest;
		if (running->isStray)
			return;
		// The copied pointer is only compared, not followed, until the same registration is found
		// again.
		const Handler* now = find(asked.node);
		if (!now || now->age != asked.age) // gone, or registered anew, since the round began
			continue;
		const bool claims = asked.node->touchBegan(touch);
		// The handler may have cancelled the touch, or mayAsk may have refused it; either way no
		// claim is noted.
		if (running->isOver || running->isStray)
			return;
		if (!claims)
			continue;
		LOG_INFO("touch at %.0f, %.0f: %s takes it%s", double(touch.getStart().x), double(touch.getStart().y),
		         asked.node->getClassName().c_str(), asked.node->touchSwallow_ ? "" : " and passes it on");
		// When one handler passes the touch on and another claims it too, the later one counts as
		// the taker.
		running->taker = asked.age;
		if (find(asked.node))
			running->claims.push_back({asked.node, nullptr});
		if (asked.node->touchSwallow_)
			return;
	}
	for (Layer* layer : lastRound) {
		if (std::find(last_.begin(), last_.end(), layer) == last_.end())
			continue;
		LOG_INFO("touch at %.0f, %.0f: %s hears it", double(touch.getStart().x), double(touch.getStart().y),
		         layer->getClassName().c_str());
		// Noted before the call, so that a layer that cancels touches in touchesBegan hears of the
		// end as well. No layer here can swallow the touch.
		running->claims.push_back({layer, layer});
		layer->touchesBegan(touch);
		if (running->isOver)
			return;
	}
}

void TouchRounds::report(const std::shared_ptr<Running>& running, Phase phase, LastPhase lastPhase)
{
	const bool wasOver = running->isOver;
	// A move stops being reported once a handler has ended the touch, since the claimers have then
	// heard the end. For the end itself isOver is true from the start, so the walk goes through
	// all claims.
	for (std::size_t i = 0; i < running->claims.size() && running->isOver == wasOver; ++i) {
		const Claim claim = running->claims[i];
		if (!claim.node)
			continue;
		if (claim.last)
			(claim.last->*lastPhase)(*running->touch);
		else
			(claim.node->*phase)(*running->touch);
	}
}

void TouchRounds::reportMove(const std::shared_ptr<Running>& running)
{
	// Set before anybody hears the move, so that a handler that moves the touch again leaves it
	// for the next frame instead of coming back in here.
	running->hasNext = false;
	running->hasMoved = true;
	if (running->next == running->touch->getLocation())
		return;
	running->touch->moveTo(running->next);
	report(running, &Node::touchMoved, &Layer::touchesMoved);
}

void TouchRounds::end(const std::shared_ptr<Running>& running, Phase phase, LastPhase lastPhase)
{
	// Marked first, so that a handler that cancels while it hears the end doesn't start a second
	// one. Callers hold a pointer of their own, because the touch is erased from running_ at the
	// end.
	if (std::exchange(running->isOver, true))
		return;
	report(running, phase, lastPhase);
	std::erase(running_, running);
}

void TouchRounds::move(int id, Point world)
{
	moveLater(id, world);
	// The first move in a frame is reported at once; a second one waits until startFrame has
	// cleared hasMoved and flush comes round.
	if (const auto running = find(id); running && !running->hasMoved)
		reportMove(running);
}

void TouchRounds::moveLater(int id, Point world)
{
	if (const auto running = find(id))
		running->next = world, running->hasNext = true;
}

void TouchRounds::flush()
{
	// Walks by index with a copied pointer, because touchMoved may end touches and so shrink the
	// list.
	for (std::size_t i = 0; i < running_.size(); ++i)
		if (const std::shared_ptr<Running> running = running_[i]; running->hasNext && !running->hasMoved)
			reportMove(running);
}

void TouchRounds::release(int id, Point world)
{
	const auto running = find(id);
	if (!running)
		return;
	// A place that still waits is reported before the end, unless the touch has had its move in
	// this frame.
	if (running->hasNext && !running->hasMoved)
		reportMove(running);
	// The last stretch isn't reported as a move; the claimers find it in the touch when they hear
	// the end.
	if (world != running->touch->getLocation())
		running->touch->moveTo(world);
	end(running, &Node::touchEnded, &Layer::touchesEnded);
	// A refused touch leaves the first tap in place, so the next press is still measured from that
	// one's release.
	if (running->isStray)
		return;
	// A drag or a long way leaves no tap behind, so the press after it is never a second half.
	lastTap_.reset();
	if (!running->isDrag && running->touch->getStart().getDistance(world) < samePlace)
		lastTap_ = {world, seconds_, running->taker, running->newest, std::move(running->parts)};
}

void TouchRounds::cancelAll()
{
	// Walks over a copy, since end() erases from running_.
	for (const auto& running : std::vector(running_))
		end(running, &Node::touchCancelled, &Layer::touchesCancelled);
}

void TouchRounds::reset()
{
	// Handlers stay registered; only settings and the last tap are forgotten, so that the next
	// stage begins with one touch and no guard.
	most_ = 1;
	guardsDoubleTaps_ = false;
	lastTap_.reset();
}

void TouchRounds::startFrame(double seconds)
{
	// The time of the frame before moves to shownSeconds_, which isSecondTap measures with.
	shownSeconds_ = std::exchange(seconds_, seconds);
	for (const auto& running : running_)
		running->hasMoved = false;
}

void TouchRounds::setFading(bool fading)
{
	// Set before the cancelling, so that a handler that presses anew while it hears the cancel is
	// refused.
	fading_ = fading;
	if (fading)
		cancelAll();
}

void TouchRounds::pressBackKey()
{
	cancelAll(); // or a button that is held would act on whatever the key has left
	if (!fading_)
		backKey_.walk([](Layer* layer) { layer->keyBackClicked(); });
}

} // namespace engine
