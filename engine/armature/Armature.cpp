/*
 * Plays skeletal animations: bones take their poses from key frames and show pictures, nodes or
 * further armatures. init finds the figure's data and build makes the bones; play and the
 * goToFrame calls set the frame, and tick moves it on through Player::advance, which tells
 * listeners and marks the pose stale. pose works out the bones when draw or getBounds needs them,
 * or at once when nodes hang on bones. Listeners may start another movement, change bones or drop
 * the armature, so Refs and copies are taken before such calls and plays is compared after them.
 */
#include "engine/armature/Armature.h"

#include "engine/armature/ArmatureFile.h"
#include "engine/armature/BoneDisplay.h"
#include "engine/base/FrameEnd.h"
#include "engine/base/Log.h"
#include "engine/scene/Scheduler.h"
#include "engine/scene/Stage.h"
#include "engine/storage/Files.h"

#include <limits>

namespace engine {
namespace {

/// A file may name armatures as displays that name others in turn, or themselves.
constexpr int mostNested = 256;
constexpr std::size_t mostNestedDisplays = 100000;

const std::string noText;
const std::vector<MovementData> noMovements;

/// Without a stage no two times are the same.
double getFrameTime()
{
	return Stage::isOpen() ? Stage::get().getSeconds() : std::numeric_limits<double>::quiet_NaN();
}

} // namespace

// The state of one armature. isRunning without isUnknown implies that movement is set; advance and
// tellEvents rely on it. movement points into figure, which keeps it alive.
struct Armature::Player {
	std::string name;
	std::shared_ptr<const FigureData> figure; // null for an empty armature
	std::vector<Ref<Bone>> bones;             // parents before their children
	std::vector<Bone*> inDrawingOrder;
	bool hasNodes = false, hasArmatures = false; // among the displays

	const MovementData* movement = nullptr; // whose pose shows
	std::string unknown;                    // the movement asked for last, when there is none of that name
	bool isUnknown = false;
	bool isLooping = false, isRunning = false, isPaused = false;
	float frame = 0;
	int nextEvents = 0; // frames before this one have told their events
	unsigned plays = 0; // tells whether a listener has started something else
	double startedAt = std::numeric_limits<double>::quiet_NaN();
	bool isStale = true;
	bool hasTicks = false;

	Callback<Armature*, MovementEvent, const std::string&> onMovement;
	Callback<Bone*, const std::string&, int, int> onFrame;

	void build(Armature& armature);
	Frame findPicture(const std::string& picture) const;
	const BoneKey* findKey(const std::vector<BoneKey>& track) const;
	void start(Armature& armature, const MovementData* next, std::string_view name, Loop loop);
	void goTo(Armature& armature, int to);
	void advance(Armature& armature, float seconds);
	void tickDisplays(float seconds);
	/// After a jump: the file's own armatures stand where they would after playing up to here.
	void placeNested();
	/// Those that are due; false when a listener has started something else.
	bool tellEvents(Armature& armature);
	void tell(Armature& armature, MovementEvent event);
};

// --- building --------------------------------------------------------------------------------------------------------

Ref<Armature> Armature::create(std::string_view name)
{
	return make<Armature>(name);
}

Armature::Armature() : player_(std::make_unique<Player>())
{
	setAnchorIgnoredWhenPlaced(true);
}

Armature::~Armature()
{
	for (const Ref<Bone>& bone : player_->bones)
		bone->leave();
}

bool Armature::init(std::string_view name)
{
	Player& player = *player_;
	player.name = name;
	player.figure = armatures::find(name);
	if (player.figure)
		player.build(*this);
	else if (!name.empty())
		log::writeOnce(LogLevel::warning, "no armature is called %s", player.name.c_str());
	// An unknown name isn't a failure: the armature stays empty, and bones can still be added.
	return true;
}

void Armature::Player::build(Armature& armature)
{
	// Armatures nested in this one are built from within this call, by way of create and init. The
	// statics let them all count against the same two limits, and only the outermost call sets the
	// counts back to 0.
	static int depth = 0, nested = 0;
	static std::size_t displays = 0;
	if (depth++ == 0)
		nested = 0, displays = 0;
	for (const BoneData& data : figure->bones)
		displays += data.displays.size() + 1;
	for (const BoneData& data : figure->bones) {
		Bone* parent = data.parent >= 0 ? bones[std::size_t(data.parent)].get() : nullptr;
		// The bone's index is its place in figure->bones and in a movement's tracks. It stays the
		// same when other bones are removed later.
		const Ref<Bone> bone(new Bone(&armature, data.name, parent, int(bones.size()), data.order));
		bones.push_back(bone);
		bone->displays_.resize(data.displays.size());
		for (std::size_t i = 0; i < data.displays.size(); ++i) {
			const DisplayData& from = data.displays[i];
			Bone::Display& display = bone->displays_[i];
			display.anchor = data.anchor;
			if (from.armature.empty()) {
				display.frame = findPicture(from.picture);
				display.isPicture = true;
			} else if (++nested <= mostNested && displays <= mostNestedDisplays) {
				const Ref<Armature> other = Armature::create(from.armature);
				const auto& movements = other->player_->figure ? other->player_->figure->movements : noMovements;
				// The file's own choice comes first, else the other armature's first movement.
				// Both names lie in figure data that the two armatures keep alive.
				if (!from.movement.empty())
					display.movement = &from.movement;
				else if (!movements.empty())
					display.movement = &movements.front().name;
				display.armature = other;
				display.isNested = true;
				display.node = other;
				armature.hang(other, &bone->transform_);
			} else
				log::writeOnce(LogLevel::warning, "armature %s holds too many others", name.c_str());
		}
	}
	--depth;
	armature.bonesChanged();
}

Frame Armature::Player::findPicture(const std::string& picture) const
{
	// Looked for among the known frames first, then as a picture file in the figure's folder. The
	// answer is an empty frame when both fail.
	Frame frame = frames::find(picture);
	if (!frame)
		if (const auto path = files::join(figure->folder, picture))
			frame = Frame::of(textures::load(*path));
	if (!frame)
		log::writeOnce(LogLevel::warning, "armature %s: no picture %s", name.c_str(), picture.c_str());
	return frame;
}

const std::string& Armature::getArmatureName() const
{
	return player_->name;
}

void Armature::onEnter()
{
	// Not one of the node's own calls: those end when it is removed, and some screens take an armature off and put it
	// back in every frame.
	if (!std::exchange(player_->hasTicks, true))
		Scheduler::get().everyLate({this, &Armature::tickOnStage});
	Node::onEnter();
}

// --- playing ---------------------------------------------------------------------------------------------------------

void Armature::play(std::string_view movement, Loop loop)
{
	const Player& player = *player_;
	const bool isSame = player.movement && player.movement->name == movement;
	const MovementData* next = isSame          ? player.movement
	                           : player.figure ? player.figure->findMovement(movement)
	                                           : nullptr;
	player_->start(*this, next, movement, loop);
}

void Armature::play(int index, Loop loop)
{
	const bool isThere = index >= 0 && index < getMovementCount();
	const MovementData* next = isThere ? &player_->figure->movements[std::size_t(index)] : nullptr;
	player_->start(*this, next, next ? std::string_view(next->name) : "", loop);
}

void Armature::Player::start(Armature& armature, const MovementData* next, std::string_view asked, Loop loop)
{
	if (next) {
		movement = next;
		isLooping = loop == Loop::fromData ? next->loop : loop == Loop::yes;
		frame = 0;
		isStale = true;
	} else if (!isUnknown || unknown != asked) {
		// The pose and the frame stay as they were. The armature still counts as running, so that
		// advance can tell complete and a listener doesn't wait for it in vain.
		unknown = asked;
		if (figure)
			log::writeOnce(LogLevel::warning, "armature %s has no movement %s", name.c_str(), unknown.c_str());
	}
	isUnknown = !next;
	isRunning = true;
	isPaused = false;
	nextEvents = 0;
	startedAt = getFrameTime();
	++plays;
	// Nodes on bones take their transform from them and can't wait for draw.
	if (hasNodes)
		armature.pose();
	tell(armature, MovementEvent::start);
}

void Armature::pause()
{
	player_->isPaused = true;
}

void Armature::goOn()
{
	player_->isPaused = false;
}

void Armature::stop()
{
	player_->isRunning = false;
	++player_->plays;
}

void Armature::Player::goTo(Armature& armature, int to)
{
	++plays;
	if (!movement || isUnknown)
		return;
	frame = float(std::clamp(to, 0, movement->length));
	// Events before the frame are passed over, those on it are still to be told: after a jump to
	// 12 that includes 12, but not 5.
	nextEvents = int(frame);
	startedAt = getFrameTime();
	isRunning = true;
	isStale = true;
	if (hasNodes)
		armature.pose();
	if (hasArmatures)
		placeNested();
}

void Armature::Player::placeNested()
{
	for (const Ref<Bone>& bone : bones) {
		const Bone::Display* const display = bone->find(bone->shown_);
		if (!display || !display->isNested || !display->armature->player_->movement)
			continue;
		// The frame at which the bone last switched to the display it now shows. If that was 10, a
		// jump to 25 gives 15 frames: a looping movement of length 6 then stands at 15 % 6 = 3,
		// while one that doesn't loop is held at 6 by the clamp in goTo.
		int since = 0;
		int shown = figure->bones[std::size_t(bone->index_)].pose.display;
		for (const BoneKey& key : movement->tracks[std::size_t(bone->index_)])
			if (float(key.frame) <= frame && std::exchange(shown, key.pose.display) != key.pose.display)
				since = key.frame;
		Player& nested = *display->armature->player_;
		const int passed = int(frame) - since, length = nested.movement->length;
		nested.goTo(*display->armature, nested.isLooping && length > 0 ? passed % length : passed);
	}
}

void Armature::goToFrameAndHold(int frame)
{
	player_->isPaused = true;
	player_->goTo(*this, frame);
}

void Armature::goToFrameAndPlay(int frame)
{
	player_->isPaused = false;
	player_->goTo(*this, frame);
}

void Armature::advance(float seconds)
{
	const Ref<Armature> alive(this);
	player_->advance(*this, std::max(seconds, 0.f));
	player_->tickDisplays(seconds);
}

void Armature::tickOnStage(float seconds)
{
	if (isOnStage())
		tick(seconds);
}

void Armature::tick(float seconds)
{
	const Ref<Armature> alive(this);
	// What was started in this frame shows where it starts.
	player_->advance(*this, player_->startedAt == getFrameTime() ? 0 : seconds);
	player_->tickDisplays(seconds);
}

void Armature::Player::tickDisplays(float seconds)
{
	if (!hasArmatures)
		return;
	// Walked by index, as a listener may change the lists meanwhile.
	for (std::size_t i = 0; i < bones.size(); ++i) {
		const Ref<Bone> bone = bones[i]; // a listener may remove it
		for (std::size_t j = 0; j < bone->displays_.size(); ++j) {
			const Bone::Display& display = bone->displays_[j];
			// The file's own armatures run only while they are shown and this one isn't paused;
			// others on a bone run on regardless.
			const bool rests = display.isNested && (isPaused || int(j) != bone->shown_);
			if (const Ref<Armature> other = display.armature; other && !rests)
				other->tick(seconds);
		}
	}
}

void Armature::Player::advance(Armature& armature, float seconds)
{
	if (!isRunning || isPaused)
		return;
	// No time has passed: the events of the present frame are told, and an unknown movement
	// completes only in a later tick.
	if (seconds == 0) {
		if (!isUnknown)
			tellEvents(armature);
		return;
	}
	if (isUnknown) {
		isRunning = false;
		tell(armature, MovementEvent::complete);
		return;
	}

	const float length = float(movement->length), to = frame + seconds * figure->framesASecond;
	// Held at the end first, so that events on the last frames are told before the loop starts
	// over.
	frame = std::min(to, length);
	isStale = true;
	if (hasNodes)
		armature.pose();
	if (!tellEvents(armature) || to < length)
		return;
	if (!isLooping) {
		// Cleared before the telling, so that a movement started by the listener stays running.
		isRunning = false;
		tell(armature, MovementEvent::complete);
		return;
	}
	// With length 20, a step from 18 to 21 goes on at 1. A step over several lengths still tells
	// loopComplete once. Length 0 is kept from fmod, which would give NaN.
	frame = length > 0 ? std::fmod(to, length) : 0;
	isStale = true;
	if (hasNodes)
		armature.pose();
	nextEvents = 0;
	const unsigned play = plays;
	tell(armature, MovementEvent::loopComplete);
	if (play == plays && !isPaused)
		tellEvents(armature);
}

bool Armature::Player::tellEvents(Armature& armature)
{
	// Moved on before a listener is called, so that a call from within doesn't tell the same
	// events again. When the last round ended at frame 3 and this is 7, events on 4 to 7 are told
	// and the next round begins at 8. Without a listener they are passed over.
	const int now = int(frame), from = std::exchange(nextEvents, now + 1);
	const std::vector<MovementData::Event>& events = movement->events;
	if (events.empty() || !onFrame)
		return true;
	const auto alive = figure;
	const unsigned play = plays;
	const bool wasOnStage = armature.isOnStage();
	// The search needs the events sorted by frame.
	for (auto event = std::lower_bound(events.begin(), events.end(), from,
	                                   [](const MovementData::Event&event, int frame) { return event.frame < frame; });
	     event != events.end() && event->frame <= now; ++event) {
		// Found by name, as removed bones shift the places in the list.
		const Ref<Bone> bone = armature.getBone(figure->bones[std::size_t(event->bone)].name);
		if (!bone) // the game has removed it
			continue;
		const auto listener = onFrame; // it may set another one
		listener(bone, event->text, event->frame, now);
		// A pause, or being put on or taken off the stage, ends the round as well.
		if (play != plays || isPaused || wasOnStage != armature.isOnStage())
			return false;
	}
	return true;
}

void Armature::Player::tell(Armature& armature, MovementEvent event)
{
	if (!onMovement)
		return;
	const Ref<Armature> alive(&armature);
	const auto listener = onMovement; // it may set another one
	// A copy, because getMovement may refer to unknown, which a play within the listener can
	// overwrite.
	const std::string asked = armature.getMovement();
	listener(&armature, event, asked);
}

const std::string& Armature::getMovement() const
{
	const Player& player = *player_;
	return player.isUnknown ? player.unknown : player.movement ? player.movement->name : noText;
}

int Armature::getFrame() const
{
	return int(player_->frame);
}

bool Armature::isComplete() const
{
	return !player_->isRunning;
}

bool Armature::isPaused() const
{
	return player_->isPaused;
}

int Armature::getMovementCount() const
{
	return player_->figure ? int(player_->figure->movements.size()) : 0;
}

std::vector<std::string> Armature::getMovementNames() const
{
	std::vector<std::string> names;
	if (player_->figure)
		for (const MovementData& movement : player_->figure->movements)
			names.push_back(movement.name);
	return names;
}

void Armature::setMovementEvent(Callback<Armature*, MovementEvent, const std::string&> listener)
{
	player_->onMovement = std::move(listener);
}

void Armature::setFrameEvent(Callback<Bone*, const std::string&, int, int> listener)
{
	player_->onFrame = std::move(listener);
}

// --- the pose --------------------------------------------------------------------------------------------------------

const BoneKey* Armature::Player::findKey(const std::vector<BoneKey>& track) const
{
	// Pictures that change in every frame have a key for each.
	const std::size_t guess = std::min(std::size_t(frame), track.size() - 1);
	// With a key for each frame, key 7 stands at frame 7 and no search is needed. The track must
	// not be empty, or size() - 1 wraps; pose sees to that.
	if (track[guess].frame == int(frame))
		return &track[guess];
	const auto next = std::upper_bound(track.begin(), track.end(), frame,
	                                   [](float frame, const BoneKey& key) { return frame < float(key.frame); });
	// The last key at or before the frame, or the first one when the frame lies before them all.
	return next == track.begin() ? &*next : &*(next - 1);
}

void Armature::pose() const
{
	Player& player = *player_;
	if (!std::exchange(player.isStale, false))
		return;
	for (const Ref<Bone>& bone : player.bones) {
		// Bones the game has added have no data; their own pose is applied again, as a parent may
		// have moved.
		if (bone->index_ < 0) {
			bone->take(*bone->pose_, -1, player.plays);
			continue;
		}
		const auto index = std::size_t(bone->index_);
		const std::vector<BoneKey>* track = player.movement ? &player.movement->tracks[index] : nullptr;
		if (!track || track->empty()) {
			bone->take(player.figure->bones[index].pose, -1, player.plays);
			continue;
		}
		const BoneKey* key = player.findKey(*track);
		const BoneKey* next = key + 1;
		if (next == track->data() + track->size() || player.frame <= float(key->frame))
			bone->take(key->pose, key->displayKey, player.plays);
		else {
			// Between keys at 10 and 20, frame 12.5 gives 0.25, which the key's easing then bends.
			// The display isn't blended; it stays the earlier key's until the next one is reached.
			const float way = (player.frame - float(key->frame)) / float(next->frame - key->frame);
			bone->take(key->pose.towards(next->pose, ease(key->ease, way)), key->displayKey, player.plays);
		}
	}

	// Nearly always in order already.
	const auto isBehind = [](const Bone* a, const Bone* b) {
		return a->pose_->z != b->pose_->z ? a->pose_->z < b->pose_->z : a->order_ < b->order_;
	};
	// An insertion sort: a list already in order costs one comparison a bone. At equal z the order
	// number decides.
	std::vector<Bone*>& all = player.inDrawingOrder;
	for (auto bone = all.begin(); bone != all.end(); ++bone)
		for (auto at = bone; at != all.begin() && isBehind(*at, *(at - 1)); --at)
			std::iter_swap(at, at - 1);
}

void Armature::draw(Canvas& canvas)
{
	pose();
	const Transform here = canvas.getTransform();
	for (Bone* bone : player_->inDrawingOrder)
		bone->drawDisplay(canvas, here);
	canvas.setTransform(here);
}

Rect Armature::getBounds() const
{
	pose();
	Rect all;
	for (Bone* bone : player_->inDrawingOrder) {
		const Rect own = bone->getShownRect();
		if (own.width <= 0 || own.height <= 0)
			continue;
		const Rect rect = bone->transform_.apply(own);
		// An empty rectangle stands for none so far; merging with it would draw the origin into
		// the bounds.
		if (all == Rect())
			all = rect;
		const float left = std::min(all.x, rect.x), low = std::min(all.y, rect.y);
		all = {left, low, std::max(all.getMaxX(), rect.getMaxX()) - left,
		       std::max(all.getMaxY(), rect.getMaxY()) - low};
	}
	return all;
}

// --- bones -----------------------------------------------------------------------------------------------------------

Bone* Armature::getBone(std::string_view name) const
{
	for (const Ref<Bone>& bone : player_->bones)
		if (bone->name_ == name)
			return bone;
	return nullptr;
}

Bone* Armature::addBone(std::string name, std::string_view parentName, int z)
{
	if (Bone* there = getBone(name))
		return there;
	Bone* parent = getBone(parentName);
	if (!parent && !parentName.empty())
		return nullptr;
	// One past the last bone's, which puts the new one over that bone at equal z. Appending also
	// keeps parents before their children.
	const int order = player_->bones.empty() ? 0 : player_->bones.back()->order_ + 1;
	const Ref<Bone> bone(new Bone(this, std::move(name), parent, -1, order));
	bone->pose_->z = z;
	player_->bones.push_back(bone);
	bonesChanged();
	return bone;
}

void Armature::removeBone(std::string_view name)
{
	const Bone* removed = getBone(name);
	if (!removed)
		return;
	std::vector<const Bone*> leaving{removed};
	std::vector<Ref<Bone>> staying;
	for (const Ref<Bone>& bone : player_->bones) {
		// One pass finds all descendants, because parents stand before their children.
		if (bone != removed && std::find(leaving.begin(), leaving.end(), bone->parent_) == leaving.end()) {
			staying.push_back(bone);
			continue;
		}
		leaving.push_back(bone);
		frameEnd::keep(bone);
	}
	player_->bones.swap(staying);
	// After the swap staying holds the former list. Bones leave only when the armature's own list
	// no longer has them.
	for (const Ref<Bone>& bone : staying)
		if (std::find(leaving.begin(), leaving.end(), bone.get()) != leaving.end())
			bone->leave();
	bonesChanged();
}

void Armature::removeChild(Node* child, bool cleanUp)
{
	if (child && child->getParent() == this && player_->hasNodes)
		for (const Ref<Bone>& bone : player_->bones)
			for (Bone::Display& display : bone->displays_)
				if (display.node == child) {
					// Kept, since this may be the last Ref to the child, which is still used
					// below.
					frameEnd::keep(std::move(display.node));
					// The slot stays, empty, so the indices of the bone's other displays don't
					// shift.
					display = {};
					hang(child, nullptr);
					bonesChanged();
					return;
				}
	Node::removeChild(child, cleanUp);
}

void Armature::bonesChanged()
{
	Player& player = *player_;
	// What is derived from the bones is rebuilt here, so a change of bones or displays has to end
	// with this call. The drawing order starts out as the order of the list; pose sorts it.
	player.hasNodes = player.hasArmatures = false;
	player.inDrawingOrder.clear();
	for (const Ref<Bone>& bone : player.bones) {
		player.inDrawingOrder.push_back(bone);
		for (const Bone::Display& display : bone->displays_) {
			player.hasNodes |= bool(display.node);
			player.hasArmatures |= display.armature != nullptr;
		}
	}
	player.isStale = true;
	if (player.hasNodes)
		pose();
}

} // namespace engine
