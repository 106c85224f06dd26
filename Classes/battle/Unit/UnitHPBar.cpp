/*
 * Stacks three pictures into a bar and animates it through their x scales. showHit() and
 * showHealing() move one of the two coloured bars to the new share at once, and follow(), meant to
 * run each frame with the current share, brings the other one after it. init() has to come first,
 * since the other methods work on the pictures it makes.
 */
#include "Classes/battle/Unit/UnitHPBar.h"

#include "Classes/battle/BattleFiles.h"
#include "net/KamoronExt.h"
#include "util/FileResource.h"

namespace {

constexpr float fullLength = 0.75f, smallScale = 0.5625f, lengthAFrame = 0.01f;

enum Tag { gaugeTag = 200, frameTag = 100, trailTag = 300, attributeTag = 20, ringTag = 21 };

// The x scale for a share of HP: 0.5 gives 0.375, and shares outside 0 to 1 are held at the ends.
float getLength(float ratio)
{
	return std::clamp(ratio, 0.f, 1.f) * fullLength;
}

} // namespace

Ref<UnitHPBar> UnitHPBar::create(Style style, int attribute, int face)
{
	return make<UnitHPBar>(style, attribute, face);
}

bool UnitHPBar::init(Style style, int attribute, int face)
{
	const bool isMini = style == Style::soldier;
	const auto getPath = [&](const char* part) {
		return getBattlePicture(format("hp_bar_%s%s.png", part, isMini ? "_mini" : ""));
	};
	const auto add = [&](const std::string& path, Point anchor, float scale, int z, int tag) {
		const Ref<Sprite> sprite = createPlacedSprite(path, {}, anchor);
		sprite->setScale(scale);
		addChild(sprite, z, tag);
		return sprite;
	};

	const float thickness = isMini ? smallScale : fullLength;
	frame_ = add(getPath("frame"), {0, 0.5f}, fullLength, 0, frameTag);
	trail_ = add(getPath("red"), {0, 0.5f}, thickness, 1, trailTag);
	gauge_ = add(getPath(style == Style::cardUnit ? "green" : "orange"), {0, 0.5f}, thickness, 2, gaugeTag);
	for (Sprite* bar : {frame_, trail_, gauge_}) {
		bar->setRotation(-90);
		// Overrides the x part of setScale(), so a soldier's bar is thinner but as long as the
		// others.
		bar->setScaleX(fullLength);
	}
	lossTexture_ = trail_->getTexture();
	gainTexture_ = textures::load(getPath("blue"));
	showBars(false);

	const std::string icon = downloadWritablePath() + format("/publicimg/icon/img_heika_icon_40_%d.png", attribute);
	if (isMini) {
		add(icon, {0.5f, 1}, smallScale, 2, attributeTag);
		return true;
	}
	if (face != 0)
		add(FileResource::getFaceCircle(face), {0.5f, 1}, fullLength, 2, -1);
	if (style == Style::cardUnit) {
		add(getBattlePicture(format("effe_%d_ring.png", attribute)), {0.5f, 1}, fullLength, 3, ringTag)
		    ->setPosition(0, 5.25f);
		showRing(false);
	}
	add(icon, {0.5f, 0.5f}, smallScale, 4, -1)->setPosition(14, -32);
	return true;
}

void UnitHPBar::showBars(bool shown)
{
	frame_->setVisible(shown);
	gauge_->setVisible(shown);
	trail_->setVisible(shown);
}

void UnitHPBar::showAttributeIcon(bool shown)
{
	// Other styles add their icon with tag -1, so nothing is found for them.
	if (Node* const icon = getChildByTag(attributeTag))
		icon->setVisible(shown);
}

void UnitHPBar::showRing(bool shown)
{
	if (Node* const ring = getChildByTag(ringTag))
		ring->setVisible(shown);
}

void UnitHPBar::showHit(float ratio)
{
	// The trail must take the old length before the gauge jumps to the new one.
	trail_->setScaleX(gauge_->getScaleX());
	gauge_->setScaleX(getLength(ratio));
}

void UnitHPBar::showHealing(float ratio)
{
	trail_->setScaleX(getLength(ratio));
}

void UnitHPBar::follow(float ratio)
{
	const float length = getLength(ratio);
	const bool isGaining = gauge_->getScaleX() < length;
	if (const Ref<Texture>& texture = isGaining ? gainTexture_ : lossTexture_; texture.get() != trail_->getTexture())
		trail_->setTexture(texture);
	// After a drop from full to half the gauge stands at 0.375 and the trail at 0.75, which takes
	// 38 frames to shrink behind it.
	trail_->setScaleX(isGaining ? length : std::max(0.f, trail_->getScaleX() - lengthAFrame));
	gauge_->setScaleX(std::min(length, gauge_->getScaleX() + lengthAFrame));
}
