/*
 * Reads the animations of a layout file into tracks of key frames and plays them on the copy of
 * that file that was registered last. The list is read against one tree, and setActors pairs it
 * with the widgets of a copy by their index in the same walk. play finds that pair by file name,
 * so setActors has to come first; otherwise nothing moves and the end is called at the next tick.
 * A single Player moves all runs from one scheduler callback, which takes itself off once no run
 * is left.
 */
#include "engine/ui/LayoutAnimations.h"

#include "engine/base/Ease.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/scene/Scheduler.h"
#include "engine/ui/Layouts.h"

#include <unordered_map>

namespace engine::layouts {

namespace {

// A key at frame 45 is reached after 1.5 seconds.
constexpr float framesASecond = 30;

/// What keys can change.
enum Value { x, y, scaleX, scaleY, rotation, opacity, red, green, blue, visible, valueCount };
using Pose = std::array<float, valueCount>;

// The pose is complete, also in values that no key names; Track::named tells which of them are
// shown.
struct KeyFrame {
	int frame;
	Ease ease; // of the way to the next one
	Pose pose;
};

/// One widget's part of an animation.
struct Track {
	std::size_t actor;
	unsigned named = 0; // a bit for each value that a key names; the others are left alone
	std::vector<KeyFrame> keys;

	bool has(Value value) const { return named & (1u << value); }

	// Holds the first pose before the first key and the last one after the last, so there has to
	// be at least one key. With a linear ease, x = 100 at frame 10 and x = 200 at frame 20 give
	// 150 at frame 15.
	Pose at(float frame) const
	{
		// Strictly later: of several keys on one frame the last one counts, and the division below
		// never gets a distance of 0.
		const auto next =
		    std::find_if(keys.begin(), keys.end(), [&](const KeyFrame& key) { return float(key.frame) > frame; });
		if (next == keys.begin() || next == keys.end())
			return (next == keys.begin() ? keys.front() : keys.back()).pose;
		const KeyFrame& from = next[-1];
		const float way = ease(from.ease, (frame - float(from.frame)) / float(next->frame - from.frame));
		Pose pose = from.pose;
		// Stops before `visible`, which has no in-between and keeps the earlier key's value until
		// the next key is reached. Values that are to be blended have to stand before it in the
		// enum.
		for (int i = 0; i < visible; ++i)
			pose[std::size_t(i)] += (next->pose[std::size_t(i)] - from.pose[std::size_t(i)]) * way;
		return pose;
	}

	void show(Widget& widget, float frame) const
	{
		const Pose pose = at(frame);
		// Position and scale are set in pairs; the half that no key names is taken from the widget
		// as it is now, so other code can go on moving it.
		const auto pick = [&](Value value, float own) { return has(value) ? pose[value] : own; };
		// Clamped before the cast, which would wrap: 260 would become 4.
		const auto channel = [&](Value value) { return std::uint8_t(std::clamp(std::lround(pose[value]), 0l, 255l)); };
		if (has(x) || has(y))
			widget.setPosition(Point{pick(x, widget.getPositionX()), pick(y, widget.getPositionY())});
		if (has(scaleX) || has(scaleY))
			widget.Node::setScale(pick(scaleX, widget.getScaleX()), pick(scaleY, widget.getScaleY()));
		if (has(rotation))
			widget.setRotation(pose[rotation]);
		if (has(opacity))
			widget.setOpacity(channel(opacity));
		// Red stands for all three, since readTrack names them together.
		if (has(red))
			widget.setColor({channel(red), channel(green), channel(blue)});
		if (has(visible))
			widget.setVisible(pose[visible] != 0);
	}
};

// In the order of the enum Value, by which the array is indexed.
Pose getPose(const Widget& widget)
{
	const Color color = widget.getColor();
	return {widget.getPositionX(), widget.getPositionY(),      widget.getScaleX(), widget.getScaleY(),
	        widget.getRotation(),  float(widget.getOpacity()), float(color.r),     float(color.g),
	        float(color.b),        float(widget.isVisible())};
}

/// The root and all below it, in the same order for each copy of a tree.
std::vector<Widget*> getActors(const Widget& root)
{
	// A node that is no widget keeps its place as null, so that the indices stay the same as in
	// getAllBelow.
	std::vector<Widget*> actors{const_cast<Widget*>(&root)};
	for (const Ref<Node>& node : root.getAllBelow())
		actors.push_back(as<Widget>(node));
	return actors;
}

// The view points into the Json and is good only as long as that lives.
std::string_view getText(const Json& value)
{
	return {value.GetString(), value.GetStringLength()};
}

/// "img_star#2" is the second widget of the name "img_star". -1 when there is none.
std::ptrdiff_t findActor(const std::vector<Widget*>& actors, std::string_view name)
{
	// Counts down at matches only, so a count of 0 or less finds nothing.
	const auto find = [&](std::string_view name, int count) -> std::ptrdiff_t {
		for (std::size_t i = 0; i < actors.size(); ++i)
			if (actors[i] && actors[i]->getName() == name && --count == 0)
				return std::ptrdiff_t(i);
		return -1;
	};
	// The whole name goes first: a widget really called "img_star#2" wins over the second
	// "img_star".
	if (const std::ptrdiff_t found = find(name, 1); found >= 0)
		return found;
	const std::size_t mark = name.rfind('#');
	return mark == std::string_view::npos ? -1 : find(name.substr(0, mark), parseInt(name.substr(mark + 1)));
}

} // namespace

struct Animations::Animation {
	std::string name;
	bool loop = false;
	int length = 0; // in frames
	std::vector<Track> tracks;
};

namespace {

/// Reads a widget's keys. Each one keeps what the keys before it have named.
Track readTrack(const Json& keys, std::size_t actor, const Pose& start)
{
	Track track{actor, 0, {}};
	// Sorted by pointer, as the Json itself is const. The sort is stable, so keys on the same
	// frame stay in the order of the file and the last one wins.
	std::vector<const Json*> inOrder;
	for (const Json& key : keys.GetArray())
		inOrder.push_back(&key);
	const auto getFrame = [](const Json& key) { return key["frame"].GetInt(); };
	std::stable_sort(inOrder.begin(), inOrder.end(),
	                 [&](const Json* a, const Json* b) { return getFrame(*a) < getFrame(*b); });

	// A value that only a later key names starts from the widget's own. With x at 40, a key at
	// frame 0 that names only y and one at frame 10 with x = 80, x still moves from 40 to 80.
	Pose pose = start;
	for (const Json* key : inOrder) {
		const auto set = [&](Value value, float number) {
			pose[value] = number;
			track.named |= 1u << value;
		};
		// Not carried over from the key before: one without the word is linear.
		Ease ease = Ease::linear;
		for (const auto& member : key->GetObject()) {
			const std::string_view word = getText(member.name);
			const Json& value = member.value;
			if (word == "x" || word == "y")
				set(word == "x" ? x : y, value.GetFloat());
			else if (word == "scale")
				set(scaleX, value.GetFloat()), set(scaleY, value.GetFloat());
			else if (word == "scaleX" || word == "scaleY")
				set(word == "scaleX" ? scaleX : scaleY, value.GetFloat());
			else if (word == "rotation" || word == "opacity")
				set(word == "rotation" ? rotation : opacity, value.GetFloat());
			else if (word == "visible")
				set(visible, value.GetBool());
			else if (word == "ease")
				ease = Ease(getChoice(*findKeyWord(word), getText(value)));
			else if (word == "color") {
				const Color color = toColor(getText(value));
				set(red, color.r), set(green, color.g), set(blue, color.b);
			}
		}
		track.keys.push_back({getFrame(*key), ease, pose});
	}
	return track;
}

} // namespace

Animations::Animations(const Json& list, const Widget& root)
{
	const std::vector<Widget*> actors = getActors(root);
	for (const Json& entry : list.GetArray()) {
		Animation animation;
		animation.name = getText(entry["name"]);
		animation.loop = entry.HasMember("loop") && entry["loop"].GetBool();
		if (entry.HasMember("keys"))
			for (const auto& keys : entry["keys"].GetObject()) {
				const std::ptrdiff_t actor = findActor(actors, getText(keys.name));
				if (actor < 0)
					LOG_WARNING("animation %s: no widget %s", animation.name.c_str(), keys.name.GetString());
				// A track without keys would leave Track::at and the length below with no last key
				// to read.
				if (actor < 0 || keys.value.Empty())
					continue;
				animation.tracks.push_back(
				    readTrack(keys.value, std::size_t(actor), getPose(*actors[std::size_t(actor)])));
				// The keys are sorted, so the last has the highest frame. The longest track sets
				// the length; shorter ones hold their last pose until then.
				animation.length = std::max(animation.length, animation.tracks.back().keys.back().frame);
			}
		animations_.push_back(std::move(animation));
	}
}

Animations::~Animations() = default;

// The pointer goes into the vector, which doesn't change after the constructor, and is good as
// long as this object lives.
const Animations::Animation* Animations::find(std::string_view name) const
{
	const auto found =
	    std::find_if(animations_.begin(), animations_.end(), [&](const Animation& one) { return one.name == name; });
	return found == animations_.end() ? nullptr : &*found;
}

// --- playing ---------------------------------------------------------------------------------------------------------

namespace {

/// The copy of a file that was loaded last. Its widgets are followed one by one: screens take them out of their tree
/// and let the rest go.
struct Cast {
	std::shared_ptr<const Animations> animations;
	std::vector<Weak<Widget>> actors;

	// One widget left is enough, even if the root has gone.
	bool isAlive() const
	{
		return std::ranges::any_of(actors, [](const Weak<Widget>& actor) { return bool(actor); });
	}
};

// Holding the cast keeps `animation` valid, also after setActors has put a newer copy in its
// place.
struct Run {
	std::string file, name;
	std::shared_ptr<const Cast> cast; // null when there is nothing to play
	const Animations::Animation* animation;
	Callback<> end;
	float frame = 0;

	void show() const
	{
		// A track whose widget has gone is passed over; the others go on.
		if (animation)
			for (const Track& track : animation->tracks)
				if (const Ref<Widget> actor(cast->actors[track.actor].get()); actor)
					track.show(*actor, frame);
	}
};

class Player : public Object {
public:
	static Player& get()
	{
		static const auto* player = new Ref<Player>(new Player);
		return **player;
	}

	std::unordered_map<std::string, std::shared_ptr<const Cast>> casts; // by file

	void play(std::string_view file, std::string_view name, Callback<> end)
	{
		// Playing the same one again starts it over, and the end of the first is not called.
		stop(file, name);
		const auto cast = casts.find(std::string(file));
		Run run{std::string(file), std::string(name), cast == casts.end() ? nullptr : cast->second, nullptr,
		        std::move(end)};
		if (run.cast)
			run.animation = run.cast->animations->find(name);
		// Only a warning: the run is queued all the same, so that whoever waits for the end still
		// hears of it.
		if (!run.animation)
			log::writeOnce(LogLevel::warning, "%s: no animation %s", run.file.c_str(), run.name.c_str());
		// The first pose shows at once, not just from the next tick.
		run.show();
		if (runs_.empty())
			Scheduler::get().every({this, &Player::tick});
		runs_.push_back(std::make_shared<Run>(std::move(run)));
	}

	// Leaves the widgets as they stand and doesn't call the end. When no copy of the file is
	// known, names alone decide.
	void stop(std::string_view file, std::string_view name)
	{
		// A screen that is still leaving may have a copy of its own in motion.
		const auto last = casts.find(std::string(file));
		std::erase_if(runs_, [&](const std::shared_ptr<Run>& run) {
			return run->file == file && run->name == name && (last == casts.end() || run->cast == last->second);
		});
	}

private:
	void tick(float seconds)
	{
		// Whatever is told of an end may play and stop others.
		for (const std::shared_ptr<Run>& run : std::vector(runs_)) {
			// The loop walks a copy of the list, in which a run that was stopped by an earlier end
			// is still present. Runs started meanwhile wait for the next tick.
			if (std::find(runs_.begin(), runs_.end(), run) == runs_.end())
				continue;
			const float length = run->animation ? float(run->animation->length) : 0;
			run->frame += seconds * framesASecond;
			const bool isSeen = run->animation && run->cast->isAlive();
			// A loop whose widgets have all gone drops to the branches below and ends like any
			// other run. Length 0 is kept out because fmod would give NaN.
			if (run->animation && run->animation->loop && length > 0 && isSeen) {
				// Keeps the surplus: at length 60, frame 60.5 becomes 0.5.
				run->frame = std::fmod(run->frame, length);
				run->show();
			} else if (run->frame < length) {
				run->show();
			} else {
				// A tick rarely hits the last frame exactly; this shows the final pose and not one
				// beyond it.
				run->frame = length;
				run->show();
				// Removed before the call, so that the callback finds it finished and may play it
				// again.
				std::erase(runs_, run);
				run->end();
			}
		}
		if (runs_.empty())
			Scheduler::get().stop({this, &Player::tick});
	}

	std::vector<std::shared_ptr<Run>> runs_;
};

} // namespace

// Runs that are already going keep the cast they began with; only later calls of play get this
// one.
void setActors(std::string_view file, std::shared_ptr<const Animations> animations, const Widget& root)
{
	auto cast = std::make_shared<Cast>();
	cast->animations = std::move(animations);
	for (Widget* actor : getActors(root))
		cast->actors.emplace_back(actor);
	Player::get().casts[std::string(file)] = std::move(cast);
}

void play(std::string_view file, std::string_view animation, Callback<> end)
{
	Player::get().play(file, animation, std::move(end));
}

void stop(std::string_view file, std::string_view animation)
{
	Player::get().stop(file, animation);
}

// Runs hold their cast themselves, so one that is still going can finish. The file can't be played
// again until setActors registers a new copy.
void purgeAnimations()
{
	std::erase_if(Player::get().casts, [](const auto& entry) { return !entry.second->isAlive(); });
}

} // namespace engine::layouts
