/*
 * Shows one portrait at its place on a base that all slots share, and moves it from one step to
 * the next. The setters keep the former person and lighting beside the new; `start` compares them
 * and builds the animations, `update` plays these tick by tick and drops them when they are over.
 * During a change two sprites may stand there, the new one and the leaving one. The base owns the
 * sprites, the view refers to them weakly. The mask functions at the end cut pictures to a shape.
 */
#include "Classes/Adventure/CharaView.h"

#include "Classes/org/ViewAnimation.h"
#include "net/KamoronExt.h"
#include "net/QVDataPool.h"
#include "util/FileResource.h"
#include "util/comController.h"

static constexpr int firstBalloonTag = 2000, firstPortraitTag = 3000;
static constexpr int dimZ = 10, litZ = 11, arrivingZ = 15, balloonZ = 20;
static constexpr int changeTicks = 5, lightingTicks = 3;
static constexpr int linear = 0, easingIn = 1;
static constexpr float dimShade = 0.6f;

static const Dictionary* getGraphic(int id)
{
	return dataPool().getDictionary(format("st.event_graphic_data.%d", id));
}

Ref<CharaView> CharaView::create(Node* base, int index, const Slot& slot)
{
	Ref<CharaView> view(new CharaView);
	view->initWithBaseView(base, index, slot);
	return view;
}

CharaView::CharaView() = default;
CharaView::~CharaView() = default;

bool CharaView::initWithBaseView(Node* base, int index, const Slot& slot)
{
	base_ = base;
	index_ = index;
	slot_ = slot;
	return true;
}

void CharaView::setCharaId(int id, int lighting)
{
	// An id without a graphic becomes 0. Call this once for each `start`: with 5 shown, setting 7
	// twice gives former 7 and new 7, and no change is seen.
	formerID_ = std::exchange(id_, getGraphic(id) ? id : 0);
	wasLit_ = std::exchange(isLit_, lighting != 0);
}

void CharaView::setEmotion(int number)
{
	if (slot_.isFace || !base_)
		return;
	// The old balloon goes first, so a number without a picture leaves none.
	base_->removeChildByTag(firstBalloonTag + index_);
	if (const Frame picture = frames::find(format("711_balloon_%c_%d.png", slot_.isBalloonLeft ? 'l' : 'r', number))) {
		const Ref<Sprite> balloon = Sprite::create(picture);
		balloon->setPosition(slot_.balloon);
		base_->addChild(balloon, balloonZ, firstBalloonTag + index_);
	}
}

void CharaView::updatePostionWithDic(const Dictionary* place)
{
	const auto get = [&](const char* key) { return float(comController::getDictParamDouble(place, key)); };
	slot_.place = {get("x"), get("y")};
	slot_.scale = get("scale");
}

bool CharaView::checkFaceChangeOnly() const
{
	const auto isGuide = [](int id) { return id >= 901 && id <= 913; };
	return isGuide(formerID_) && isGuide(id_);
}

// --- changes ---------------------------------------------------------------------------------------------------------

void CharaView::start()
{
	if (!base_)
		return;
	// A new portrait is built with its shade already right, so lighting fades only while the
	// person stays.
	if (id_ != formerID_)
		changePortrait();
	else if (isLit_ != wasLit_ && portrait_)
		changeLighting();
	for (const Ref<ViewAnimation>& animation : animations_)
		if (!animation->isRunning())
			animation->start();
	isBusy_ = !animations_.empty();
}

ViewAnimation& CharaView::animate(Node* node)
{
	// The list holds the animation behind a pointer, so the reference stays good when the list
	// grows.
	return *animations_.emplace_back(ViewAnimation::create(node));
}

void CharaView::changeLighting()
{
	portrait_->setZOrder(isLit_ ? litZ : dimZ);
	ViewAnimation& fade = animate(shade_);
	fade.setAnimation(0, linear, 0, 0, 1, 1, 0, wasLit_ ? 0 : dimShade);
	fade.setAnimation(lightingTicks, linear, 0, 0, 1, 1, 0, isLit_ ? 0 : dimShade);
}

void CharaView::changePortrait()
{
	const bool isSwap = checkFaceChangeOnly();
	const auto key = [&](ViewAnimation& animation, int ticks, int easing, float scale, float opacity) {
		animation.setAnimation(ticks, easing, slot_.place.x, slot_.place.y, scale * slot_.scale, scale * slot_.scale, 0,
		                       opacity);
	};

	// One that is still leaving from an earlier change must go now, as the pointer to it is
	// overwritten below.
	if (leaving_)
		leaving_->removeFromParent();
	leaving_ = std::exchange(portrait_, nullptr);
	if (leaving_) {
		leaving_->setZOrder(std::min(leaving_->getZOrder(), isLit_ ? litZ : dimZ)); // behind whoever comes
		ViewAnimation& fade = animate(leaving_);
		key(fade, 0, linear, 1, 1);
		key(fade, changeTicks, easingIn, isSwap ? 1 : 0.8f, 0);
	}
	if (id_ == 0)
		return;

	const Ref<Sprite> portrait = Sprite::create(), shade = Sprite::create();
	portrait->setFrame(getPicture(id_));
	portrait->setCascadeOpacity(true);
	// The same picture in black darkens the figure alone, not its whole rectangle. At 0.6 its
	// opacity is 153 of 255.
	shade->setFrame(portrait->getFrame());
	shade->setAnchorPoint(0, 0);
	shade->setColor({0, 0, 0});
	shade->setOpacity(isLit_ ? 0 : int(dimShade * 255));
	portrait->addChild(shade);
	base_->addChild(portrait, isLit_ ? arrivingZ : dimZ, firstPortraitTag + index_);
	portrait_ = portrait;
	shade_ = shade;

	ViewAnimation& arrive = animate(portrait);
	// Comes from 1.1 times the size and unseen. If somebody leaves, it first waits 5 ticks for the
	// fade, then arrives in 5 more, 10 in all. The guide's new face is there at once, while the
	// old one fades.
	key(arrive, 0, linear, isSwap ? 1 : 1.1f, isSwap ? 1 : 0);
	if (leaving_ && !isSwap)
		key(arrive, changeTicks, linear, 1.1f, 0);
	key(arrive, changeTicks, linear, 1, 1);
}

Frame CharaView::getPicture(int id)
{
	// The entry is made before the picture is cut, so a failure is kept as an empty frame and not
	// tried again.
	const auto [picture, isNew] = pictures_.try_emplace(id);
	if (isNew) {
		const Ref<Sprite> sprite =
		    slot_.isFace
		        ? Sprite::create(FileResource::getFace(id))
		        : maskedSpriteWithSprite2(
		              Sprite::create(FileResource::getCardLWithoutBG(id)),
		              Sprite::create(downloadWritablePath() + "/systemscenes/7_1_1_quest_talk/711_talk_mask1_368.png"),
		              id);
		if (sprite)
			picture->second = sprite->getFrame();
	}
	return picture->second;
}

bool CharaView::update()
{
	std::erase_if(animations_,
	              [](const Ref<ViewAnimation>& animation) { return !animation->isRunning() || !animation->update(); });
	isBusy_ = !animations_.empty();
	if (!isBusy_ && leaving_)
		std::exchange(leaving_, nullptr)->removeFromParent();
	return isBusy_;
}

void CharaView::skip()
{
	for (const Ref<ViewAnimation>& animation : animations_)
		animation->allSkip();
}

// --- masks -----------------------------------------------------------------------------------------------------------

static Point getMaskOffset(int id)
{
	const Dictionary* const graphic = id >= 1 ? getGraphic(id) : nullptr;
	return {float(comController::getDictParamDouble(graphic, "cutin_mask_pos_x")),
	        float(comController::getDictParamDouble(graphic, "cutin_mask_pos_y"))};
}

Ref<Sprite> CharaView::maskedSpriteWithSprite(const Sprite* picture, const Sprite* mask)
{
	return maskedSpriteWithSprite3(picture, mask, 0, 0, 0);
}

Ref<Sprite> CharaView::maskedSpriteWithSprite2(const Sprite* picture, const Sprite* mask, int id)
{
	// Id 0 keeps the graphic's own offset out of the next call; with the id given, x would count
	// twice and y would come in.
	return maskedSpriteWithSprite3(picture, mask, 0, getMaskOffset(id).x, 0);
}

Ref<Sprite> CharaView::maskedSpriteWithSprite3(const Sprite* picture, const Sprite* mask, int id, float dx, float dy)
{
	return Sprite::createMasked(picture ? picture->getTexture() : nullptr, mask ? mask->getTexture() : nullptr,
	                            getMaskOffset(id) + Point{dx, dy});
}
