/*
 * Holds the displays of one bone, decides which of them shows, and draws it in the bone's place.
 * Each new pose arrives through take, which sets the transform, the shown display and the opacity
 * that drawDisplay uses later. Methods that depend on the current pose first call the armature's
 * pose. A picture is drawn as a bare frame until getDisplay makes a sprite of it; from then on the
 * node is what counts. After leave the bone has no armature, and what needs one does nothing.
 */
#include "engine/armature/ArmatureFile.h"
#include "engine/armature/BoneDisplay.h"
#include "engine/base/FrameEnd.h"
#include "engine/graphics/Canvas.h"
#include "engine/scene/Sprite.h"

namespace engine {
namespace {

constexpr int mostDisplays = 10000;

std::uint8_t multiply(float a, int b)
{
	// Rounds to the nearest: 128 with 128 gives 64.25, so 64. A factor of 255 changes nothing.
	return std::uint8_t(std::lround(a * float(b) / 255));
}

} // namespace

Bone::Bone(Armature* armature, std::string name, Bone* parent, int index, int order)
    : name_(std::move(name)), armature_(armature), parent_(parent), index_(index), order_(order),
      pose_(std::make_unique<BonePose>())
{}

// Defined here because a unique_ptr needs the complete BonePose to delete it.
Bone::~Bone() = default;

// Null for -1, which shows none, and for an index past the end. The pointer holds until displays_
// is resized or cleared.
Bone::Display* Bone::find(int index)
{
	return index >= 0 && index < int(displays_.size()) ? &displays_[std::size_t(index)] : nullptr;
}

// --- which one shows -------------------------------------------------------------------------------------------------

int Bone::getDisplayIndex() const
{
	if (armature_)
		armature_->pose();
	return shown_;
}

int Bone::getDisplayCount() const
{
	return int(displays_.size());
}

void Bone::showDisplay(int index)
{
	// Brings keyNow_ and playNow_ up to date before they are noted. Otherwise a key that was
	// already due would arrive later, look new and undo the choice.
	if (armature_)
		armature_->pose();
	isByHand_ = true;
	chosen_ = std::max(index, -1);
	keyWhenChosen_ = keyNow_;
	playWhenChosen_ = playNow_;
	show(chosen_);
}

void Bone::show(int index)
{
	// take comes here with every pose. Without this early return a nested armature would start its
	// movement anew each time.
	if (std::exchange(shown_, index) == index)
		return;
	const Display* display = find(index);
	if (display && display->movement)
		display->armature->play(*display->movement);
}

// --- what they show --------------------------------------------------------------------------------------------------

void Bone::setDisplay(int index, Ref<Node> node)
{
	if (index < 0 || index >= mostDisplays || !armature_)
		return;
	// A gap is filled with empty displays: index 4 on a bone with two gives five, of which 2 and 3
	// show nothing.
	if (index >= getDisplayCount())
		displays_.resize(std::size_t(index) + 1);
	// Putting in the node that is already there changes nothing. A null node goes on, since it
	// empties the place.
	if (displays_[std::size_t(index)].node.get() == node && node)
		return;
	armature_->removeChild(displays_[std::size_t(index)].node);
	if (node) {
		if (node->getParent() == armature_) // it was another display
			armature_->removeChild(node, false);
		armature_->hang(node, &transform_);
		if (node->getParent() != armature_) // the armature hangs on it
			return;
	}
	Display& display = displays_[std::size_t(index)];
	// Starting afresh drops the file's frame, movement and flags. The node now counts as put in by
	// hand: tint leaves it alone, and fadeDisplays sets its opacity.
	display = Display();
	display.armature = as<Armature>(node);
	display.node = std::move(node);
	armature_->bonesChanged();
	fadeDisplays();
}

Node* Bone::getDisplay(int index)
{
	Display* display = find(index);
	if (!display)
		return nullptr;
	// The sprite is made on first demand and takes over anchor, scale and visibility, which were
	// kept in the display until now.
	if (!display->node && display->frame && armature_) {
		const Ref<Sprite> sprite = Sprite::create(display->frame);
		sprite->setAnchorPoint(display->anchor);
		sprite->setScale(display->scaleX, display->scaleY);
		sprite->setVisible(!display->isHidden);
		display->node = sprite;
		armature_->hang(sprite, &transform_);
		armature_->bonesChanged();
	}
	return display->node;
}

bool Bone::setPicture(int index, Frame frame)
{
	Display* display = find(index);
	if (!display || !frame)
		return false;
	// Once there is a node the frame belongs to it, and a node that is no sprite can't take one.
	if (display->node) {
		Sprite* sprite = as<Sprite>(display->node);
		if (sprite)
			sprite->setFrame(std::move(frame));
		return sprite != nullptr;
	}
	// An empty place isn't filled this way, but a picture of the file that was missing can be
	// given one.
	if (!display->isPicture)
		return false;
	display->frame = std::move(frame);
	return true;
}

bool Bone::setDisplayFrame(int index, std::string_view frameName)
{
	return setPicture(index, frames::find(frameName));
}

bool Bone::setDisplayFile(int index, std::string_view file)
{
	// Looks for the display first, so that no file is loaded for an index that doesn't exist.
	return find(index) && setPicture(index, Frame::of(textures::load(file)));
}

void Bone::setDisplayVisible(int index, bool visible)
{
	if (Display* display = find(index)) {
		// Kept in the display as well, for drawing the bare frame and for a sprite made later.
		display->isHidden = !visible;
		if (display->node)
			display->node->setVisible(visible);
	}
}

void Bone::setDisplayScale(int index, float x, float y)
{
	if (Display* display = find(index)) {
		display->scaleX = x, display->scaleY = y;
		if (display->node)
			display->node->setScale(x, y);
	}
}

void Bone::setCascadeOpacity(bool on)
{
	cascadeOpacity_ = on;
	if (armature_)
		armature_->pose();
	fadeDisplays();
}

void Bone::fadeDisplays()
{
	if (!cascadeOpacity_)
		return;
	const int opacity = int(std::lround(pose_->opacity));
	// Only nodes put in by hand are faded here. Pictures and nested armatures get their opacity
	// from tint.
	for (Display& display : displays_)
		if (display.node && !display.isPicture && !display.isNested && display.node->getOpacity() != opacity)
			display.node->setOpacity(opacity);
}

// --- place and look --------------------------------------------------------------------------------------------------

const Transform& Bone::getTransform() const
{
	if (armature_)
		armature_->pose();
	return transform_;
}

int Bone::getOpacity() const
{
	if (armature_)
		armature_->pose();
	return int(std::lround(pose_->opacity));
}

void Bone::setZOrder(int z)
{
	// Only a bone with a negative index that still belongs to an armature can be moved by hand;
	// setPosition keeps the same rule.
	if (index_ >= 0 || !armature_)
		return;
	pose_->z = z;
	armature_->bonesChanged();
}

void Bone::setPosition(Point position)
{
	if (index_ >= 0 || !armature_)
		return;
	pose_->at = position;
	armature_->bonesChanged();
}

void Bone::take(const BonePose& pose, int displayKey, unsigned play)
{
	*pose_ = pose;
	// Reads the parent's transform as it stands, so parents must take their pose before their
	// children.
	transform_ = parent_ ? parent_->transform_ * pose.getTransform() : pose.getTransform();
	// A display chosen by hand lasts until the file names one again. Chosen at key 0, it survives
	// further poses of key 0, but ends at key 3, or at key 0 of another play. A displayKey of -1
	// names nothing and never ends it.
	if (isByHand_ && displayKey >= 0 && (displayKey != keyWhenChosen_ || play != playWhenChosen_))
		isByHand_ = false;
	keyNow_ = displayKey;
	playNow_ = play;
	show(isByHand_ ? chosen_ : pose.display);
	fadeDisplays();
}

void Bone::drawDisplay(Canvas& canvas, const Transform& armature)
{
	Display* display = find(shown_);
	if (!display)
		return;
	if (display->node) {
		// A node put in by hand keeps its own colour; only what came from the file is coloured by
		// the pose.
		if (display->isPicture || display->isNested)
			tint(*display->node);
		if (display->node->isVisible() || display->node->isVisitedWhenHidden()) {
			canvas.setTransform(armature * transform_);
			display->node->visit(canvas);
		}
	} else if (display->frame && !display->isHidden) {
		const Canvas::Paint paint = getPaint(armature_->getShownColor(), armature_->getShownOpacity());
		if (paint.opacity == 0)
			return;
		canvas.setTransform(armature * transform_);
		canvas.drawFrame(display->frame, getShownRect(), paint);
	}
}

Canvas::Paint Bone::getPaint(Color color, int opacity) const
{
	const BonePose& pose = *pose_;
	return {.color = {multiply(pose.red, color.r), multiply(pose.green, color.g), multiply(pose.blue, color.b)},
	        .opacity = multiply(pose.opacity, opacity),
	        .blend = pose.additive ? Blend::add : Blend::normal};
}

// Runs at every drawing, so a colour or opacity set on such a node from outside lasts only until
// the next one.
void Bone::tint(Node& node) const
{
	// What the armature hands down anyway isn't given twice.
	const Canvas::Paint paint = getPaint(armature_->isCascadeColor() ? Color() : armature_->getShownColor(),
	                                     armature_->isCascadeOpacity() ? 255 : armature_->getShownOpacity());
	if (auto* const sprite = as<Sprite>(&node))
		sprite->setBlend(paint.blend);
	if (node.getColor() != paint.color)
		node.setColor(paint.color);
	if (node.getOpacity() != paint.opacity)
		node.setOpacity(paint.opacity);
}

// The rectangle is in the bone's own space, before transform_. Nothing shown, or something hidden,
// gives an empty one.
Rect Bone::getShownRect()
{
	const Display* display = find(shown_);
	if (!display)
		return {};
	if (const Node* node = display->node) {
		const Rect own = display->armature ? display->armature->getBounds() : node->getOwnRect();
		return node->isVisible() ? node->getTransform().apply(own) : Rect();
	}
	if (!display->frame || display->isHidden)
		return {};
	// A frame of 100 by 50 at scale 2 with its anchor in the middle gives -100, -50, 200, 100.
	const float width = display->frame.rect.width * display->scaleX;
	const float height = display->frame.rect.height * display->scaleY;
	return {-display->anchor.x * width, -display->anchor.y * height, width, height};
}

void Bone::leave()
{
	for (Display& display : displays_)
		if (display.node) {
			// The node was hung with a pointer to this bone's transform_, which is withdrawn
			// before the node is moved away.
			armature_->hang(display.node, nullptr);
			frameEnd::keep(std::move(display.node));
		}
	displays_.clear();
	armature_ = nullptr;
	parent_ = nullptr;
}

} // namespace engine
