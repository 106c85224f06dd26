/*
 * Shows one skill effect on the battlefield as a set of pieces, one for each target or a single
 * one. After creation come setPositionStart, which places the pieces and sets their waits, the
 * optional shuffles that rework both, and setViewStart; then frameUpdate steps them. The pieces
 * are children of the field image and not of the cover, so setViewStop has to take them off. Piece
 * 0 is given the longest wait, because its end stands for the end of the whole.
 */
#include "Classes/battle/Skill/unitEffect_FieldCover.h"

#include "Classes/battle/BattleFiles.h"
#include "Classes/battle/Hud/battleUI_Image.h"
#include "Classes/battle/Models/battleDataController.h"
#include "Classes/battle/Skill/BuffNumber.h"
#include "Classes/battle/Sprite/BattleEffect.h"
#include "Classes/battle/Unit/ZKUnitBase.h"
#include "Classes/battle/fieldImage.h"
#include "Classes/battle/screenBattle.h"
#include "engine/base/Notices.h"
#include "engine/base/Random.h"

namespace {

using Spot = UnitEffectRecord::Spot;

constexpr int piecesZ = 5490;
constexpr Point fieldCentre{320, 480};
/// A buff's number has settled, and the HUD's window makes way.
constexpr int windowCloses = 24;

// A name of its own keeps one cover's end from stopping another. The numbers run from 0 to 99 and
// start over, so covers alive together must stay within a hundred.
std::string makeFinishName()
{
	static int counter = 0;
	return format("unitEffect_FieldCoverOneFinishEvent%d", std::exchange(counter, (counter + 1) % 100));
}

float getMapShift()
{
	return battleDataController::sharedInstance()->getMapShift();
}

/// None for a piece that stays off the field.
std::optional<Point> findPlace(Spot place, const Units& targets, const ZKUnitBase* target)
{
	switch (place) {
	case Spot::onTarget:
		return target ? std::optional(target->getPosition()) : std::nullopt;
	case Spot::wholeField:
		return Point{0, getMapShift()};
	case Spot::inLane: {
		const ZKUnitBase* const user = screenBattle::sharedInstance()->getSkillUseUnit();
		return Point{user ? user->getPositionX() : fieldCentre.x, fieldCentre.y + getMapShift()};
	}
	case Spot::onLowestTarget: {
		const ZKUnitBase* const lowest = findLowest(targets, 9999.f, &Node::getPositionY);
		// Without a target the piece goes far above the visible field.
		return lowest ? lowest->getPosition() : Point{0, 9999};
	}
	}
	return std::nullopt;
}

} // namespace

Ref<unitEffect_FieldCover> unitEffect_FieldCover::create(int effectID, int targets)
{
	const Ref<unitEffect_FieldCover> cover(new unitEffect_FieldCover);
	return cover->initWithEffectID(effectID, targets) ? cover : nullptr;
}

unitEffect_FieldCover::unitEffect_FieldCover() = default;

unitEffect_FieldCover::~unitEffect_FieldCover()
{
	setViewStop();
}

bool unitEffect_FieldCover::initWithEffectID(int id, int targets)
{
	unitEffectBase::initWithEffectID(id);
	setViewStop();
	record_ = UnitEffectRecord(id);
	// An unknown effect still makes a valid cover, just one without pieces.
	if (!record_.exists)
		return true;

	const std::optional<std::string> text = record_.getTextPicture();
	for (int i = 0; i < (record_.isOnePiece ? 1 : targets); ++i) {
		const Ref<BattleEffect> image = record_.createPiece();
		image->setVisible(false);
		if (text)
			image->chageTextureForBoneData(record_.graphic == UnitEffectRecord::buffGraphic ? "buff_text"
			                                                                                : "debuff_text",
			                               0, createPlacedSprite(*text, {}));
		pieces_.push_back({image, nullptr});
	}

	// The end of piece 0 stops the cover and removes the other pieces with it. A staggered cover
	// gets no finish name here; setFinishName can give it one.
	if (!record_.isStaggered) {
		const std::string name = makeFinishName();
		setFinishName(name);
		notices::observe(name, {this, &unitEffect_FieldCover::setViewStop});
	}
	return true;
}

BattleEffect* unitEffect_FieldCover::getPiece(int index) const
{
	// A negative index becomes a huge unsigned number and so gives null as well.
	return std::size_t(index) < pieces_.size() ? pieces_[std::size_t(index)].image.get() : nullptr;
}

void unitEffect_FieldCover::setFinishName(const std::string& name)
{
	if (BattleEffect* const last = getPiece(0))
		last->setFinishEventName(name);
}

// --- laying it out ---------------------------------------------------------------------------------------------------

void unitEffect_FieldCover::setPositionStart(const Units& targets)
{
	if (pieces_.empty())
		return;
	const std::size_t count = std::max<std::size_t>(targets.size(), 1);
	// Piece 0 takes the last target, whose block in the loop below comes out one short for it.
	// With 5 pieces and 3 targets, pieces 1 and 2 go to the first, 3 and 4 to the second and 0 to
	// the third.
	shufflePositionStartOne(0, targets, record_.isOnePiece ? 0 : count - 1);

	// The others go to the targets in blocks, the longer blocks first.
	std::size_t index = 1;
	for (std::size_t target = 0; target < count; ++target) {
		const std::size_t block = pieces_.size() / count + (target < pieces_.size() % count);
		for (const std::size_t end = std::min(index + block, pieces_.size()); index < end; ++index)
			shufflePositionStartOne(index, targets, target);
	}
}

void unitEffect_FieldCover::shufflePositionStartOne(std::size_t index, const Units& targets, std::size_t target)
{
	Piece& piece = pieces_[index];
	ZKUnitBase* const unit = target < targets.size() ? targets[target].get() : nullptr;
	if (unit)
		showBuffNumber(piece, *unit, target);
	piece.image->setTarget(unit);
	// Piece 0 waits the full sum and the others a random part of it: with 1 and 5 it waits 6
	// frames, and no other waits longer.
	piece.image->setBoundedWait(index == 0 ? sum(record_.randomWait, record_.leastWait) : drawWait(record_.leastWait));

	if (const std::optional<Point> place = findPlace(record_.place, targets, unit)) {
		piece.image->setPosition(*place + record_.shift);
		screenBattle::sharedInstance()->getFieldImage()->addChild(piece.image, piecesZ);
	}
}

void unitEffect_FieldCover::showBuffNumber(Piece& piece, const ZKUnitBase& unit, std::size_t target)
{
	const bool isBuff = record_.graphic == UnitEffectRecord::buffGraphic;
	if (!isBuff && record_.graphic != UnitEffectRecord::debuffGraphic)
		return;
	// The changes are matched to the targets by index, so they must be there, in the same order,
	// before setPositionStart.
	if (isBuff && target < changes_.size())
		piece.number = BuffNumber::create(record_.buffType, unit, changes_[target]);
	const Ref<Node> holder = Node::create();
	if (piece.number)
		holder->addChild(piece.number);
	piece.image->chageTextureForBoneData("number", 0, holder);
}

int unitEffect_FieldCover::drawWait(int least) const
{
	return toInt(least + drawFraction() * record_.randomWait);
}

// Replaces the waits of setPositionStart, so it has to follow it. With start 10, spread 40, four
// pieces and a random wait of 5, pieces 1 to 3 begin from 10, 20 and 30, up to 5 later, and piece
// 0 at 10 + 30 + 5 + 1 = 46, after them.
void unitEffect_FieldCover::shuffleWaitFrameOne(int start, int spread)
{
	if (!record_.isStaggered)
		return;
	const int count = getPieceCount();
	for (int i = 0; i < count; ++i)
		getPiece(i)->setBoundedWait(i == 0 ? sum(start, scale(spread, count - 1, count), record_.randomWait, 1)
		                                   : drawWait(sum(start, scale(spread, i - 1, count))));
}

void unitEffect_FieldCover::shufflePosFrameOne()
{
	if (!record_.isStaggered || record_.isOnePiece)
		return;
	const auto draw = [] { return float(2 * Random::get().nextFraction() - 1); };
	const Point lift{0, record_.place == Spot::wholeField ? getMapShift() : 0};
	// Adds to the present position, so a second call would scatter the pieces further. By default
	// they move up to 120 sideways and 30 up or down.
	for (const Piece& piece : pieces_)
		piece.image->setPosition(piece.image->getPosition() + lift +
		                         Point{draw() * record_.scatter.x, draw() * record_.scatter.y});
}

// --- running ---------------------------------------------------------------------------------------------------------

void unitEffect_FieldCover::setViewStart()
{
	restart();
	setViewVisible(true);
}

void unitEffect_FieldCover::setViewStop()
{
	setViewVisible(false);
	quakeFrame_ = 0;
	for (const auto pieces = std::exchange(pieces_, {}); const Piece& piece : pieces)
		piece.image->removeFromParent();
}

void unitEffect_FieldCover::frameUpdate()
{
	if (!getViewFlag())
		return;
	// A finish notice during the step may drop the last outside reference to the cover.
	const Ref<unitEffect_FieldCover> alive(this);
	stepQuake();
	// Backwards, so that piece 0, whose end can stop the cover, is stepped last. A stop empties
	// the list in mid-loop, hence the second check of i and the copy, which keeps the image alive
	// through its own step.
	for (std::size_t i = pieces_.size(); i-- > 0 && i < pieces_.size();)
		stepPiece(Piece(pieces_[i]));
	unitEffectBase::frameUpdate();
}

void unitEffect_FieldCover::stepQuake()
{
	if (record_.quakeFrames <= 0)
		return;
	// The counter is raised before it is compared, so a pause of 0 has to count as 1. With a pause
	// of 10 and a quake of 20 the shaking runs from frame 10 to 30, and the cycle begins again.
	const int start = std::max(1, record_.quakePause);
	if (++quakeFrame_ == start)
		screenBattle::sharedInstance()->quakeStart(10, -1);
	if (quakeFrame_ >= sum(start, record_.quakeFrames)) {
		screenBattle::sharedInstance()->quakeStop();
		quakeFrame_ = 0;
	}
}

void unitEffect_FieldCover::stepPiece(const Piece& piece)
{
	BattleEffect& image = *piece.image;
	const int before = image.getAnimeFrameIndex();
	image.frameUpdate();
	const int frame = image.getAnimeFrameIndex();
	if (piece.number) {
		piece.number->step(frame, !image.isChangedAnimation());
		// The comparison with the frame before closes the window on arrival at frame 24, not again
		// while the animation stands there.
		if (frame == windowCloses && before != frame)
			screenBattle::sharedInstance()->getUIImage()->releasaeOugiWindow();
	}
	if (record_.isStaggered)
		image.playFrameEvents(true);
}

void unitEffect_FieldCover::viewUpdate()
{
	if (!getViewFlag())
		return;
	for (const Piece& piece : pieces_)
		piece.image->viewUpdate();
	unitEffectBase::viewUpdate();
}
