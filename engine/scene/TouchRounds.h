// Who hears touches and the back key, and in which order. Nodes and layers register themselves; the stage feeds it.
#pragma once

#include "engine/base/WalkList.h"
#include "engine/scene/Touch.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

namespace engine {

class Layer;

class TouchRounds {
public:
	static TouchRounds& get();

	// --- handlers; the node holds priority and swallowing ------------------------------------------------------------

	/// Counts as new also when it was registered before.
	void listen(Node* node);
	/// Drops what runs for it, too.
	void ignore(Node* node);
	/// After a change of priority.
	void sort();

	/// The touches that one has taken go on to another.
	void handOver(const Node* from, Node* to);

	/// For a handler that passes touches on to parts of its own, such as the widgets of a layout or the rows of a list,
	/// before each part that it asks. False for the second half of a double tap, when the first half didn't find the
	/// part at its place; then nobody gets this touch.
	bool mayAsk(const Touch& touch, Node* part, const std::function<bool(Point)>& isPartAt);
	/// The touch scrolls: it isn't a tap, however short its way is.
	void setDrag(const Touch& touch);

	/// Whether a press there would be the second half of a double tap.
	bool isSecondTap(Point world) const;
	/// A tap that something above the game has taken, such as a web page: its second half is for nobody below.
	void noteTapAbove(Point world);

	struct Listener {
		Ref<Node> node;
		bool swallows;
	};
	/// In the order in which they are asked.
	std::vector<Listener> getListeners() const;

	/// Layers that hear what nobody swallowed.
	void listenLast(Layer* layer);
	void ignoreLast(Layer* layer);

	void listenToBackKey(Layer* layer);
	void ignoreBackKey(Layer* layer);

	/// The node has left the stage.
	void leave(Node* node);

	// --- input -------------------------------------------------------------------------------------------------------

	void setMost(int count) { most_ = count; }
	void guardDoubleTaps(bool on) { guardsDoubleTaps_ = on; }
	/// The stage closes.
	void reset();

	/// True when the press was taken up, by whomever.
	bool press(int id, Point world);
	/// Reported at once, or with `startFrame` when the touch has moved in this frame already.
	void move(int id, Point world);
	/// Keeps the place for `flush`, however many come.
	void moveLater(int id, Point world);
	void flush();
	void release(int id, Point world);
	void cancelAll();
	void pressBackKey();

	/// `seconds` is the stage's time.
	void startFrame(double seconds);

	/// A scene comes in: no touches, no back key, and nodes that enter wait for the end of it.
	void setFading(bool fading);
	bool isFading() const { return fading_; }

private:
	struct Handler {
		Node* node;
		std::uint64_t age;
	};
	/// One who took the start of a touch; null once it has left.
	struct Claim {
		Node* node;
		Layer* last; // the same node, when it heard `touchesBegan`
	};
	struct Running {
		Ref<Touch> touch;
		std::vector<Claim> claims;
		Point next;
		bool hasNext = false, hasMoved = false, isOver = false, isStray = false, isDrag = false;
		std::uint64_t newest = 0;           // who had registered last when it began, by age
		std::uint64_t taker = 0;            // who claimed it last, by age
		std::vector<Weak<Node>> parts = {}; // that were asked
	};
	/// The last tap, with what is known of its touch.
	struct Tap {
		Point at;
		double seconds;
		std::uint64_t taker, newest;
		std::vector<Weak<Node>> parts;
	};
	using Phase = void (Node::*)(Touch&);
	using LastPhase = void (Layer::*)(Touch&);

	Handler* find(const Node* node);
	std::shared_ptr<Running> find(int id) const;
	std::shared_ptr<Running> find(const Touch& touch) const;
	void drop(const Node* node, bool last);
	void ask(const std::shared_ptr<Running>& running);
	void report(const std::shared_ptr<Running>& running, Phase phase, LastPhase lastPhase);
	void reportMove(const std::shared_ptr<Running>& running);
	void end(const std::shared_ptr<Running>& running, Phase phase, LastPhase lastPhase);

	std::vector<Handler> handlers_; // in the order in which they are asked
	std::vector<Layer*> last_;
	WalkList<Layer*> backKey_;
	std::vector<std::shared_ptr<Running>> running_;
	std::uint64_t registrations_ = 0;
	std::optional<Tap> lastTap_;
	/// Of this frame, and of the one before it, whose picture the finger has met: this one may have taken long.
	double seconds_ = 0, shownSeconds_ = 0;
	int most_ = 1;
	bool guardsDoubleTaps_ = false;
	bool fading_ = false;
};

} // namespace engine
