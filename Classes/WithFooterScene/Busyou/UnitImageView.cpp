/*
 * Plays a soldier's animation by counting ticks of about a thirtieth of a second. planCycle draws
 * the times of one rest and one blow; anime_update steps through them, starts and ends the blow,
 * and draws the frame. The scheduled ticking runs only between onEnter and onExit, and later goes
 * on from the same tick_. An effect is only stored when set, and reaches the picture at the next
 * tick.
 */
#include "Classes/WithFooterScene/Busyou/UnitImageView.h"

#include "Classes/WithFooterScene/Common/Cards/BusyouUtil.h"
#include "Classes/kamostudioUtil/BattleUnitImage.h"
#include "engine/base/Random.h"
#include "net/KamoronExt.h"

UnitImageView::UnitImageView() = default;
UnitImageView::~UnitImageView() = default;

Ref<UnitImageView> UnitImageView::create(int unit, bool facesUp)
{
	Ref<UnitImageView> view = make<UnitImageView>();
	view->setUnitImage(unit, facesUp);
	return view;
}

Ref<Dictionary> UnitImageView::getGraphicData_BattleUnitOne(int unit)
{
	Ref<Dictionary> record = BusyouUtil::getJsonDataByID("GraphicData_battleUnit.json", unit);
	if (record->isEmpty())
		LOG_WARNING("getGraphicData_BattleUnitOne() ERROR!!! ret is NULL id=%d", unit);
	return record;
}

void UnitImageView::setUnitImage(int unit, bool facesUp)
{
	static constexpr int up = 7, down = 3;
	const std::string name = format("unit_%d", unit);
	removeAllNodes();
	image_ = BattleUnitImage::create();
	image_->setAnimeEditerDataAsync(downloadWritablePath() + "/ViewerData/unit/" + name + "/" + name + ".ExportJson",
	                                name, name);
	// The frame counts must be in place before planCycle, which reads the length of the blow from
	// them.
	image_->setActionFrameCountData(getGraphicData_BattleUnitOne(unit));
	play(BattleUnitImage::wait, true);
	image_->setVector(facesUp ? up : down);
	image_->setCascadeColor(true);
	image_->setCascadeOpacity(true);
	addNode(image_);
	planCycle();
	// The first frame is drawn now instead of at the first scheduled tick.
	anime_update();
}

void UnitImageView::onEnter()
{
	ImageView::onEnter();
	schedule({this, &UnitImageView::anime_update}, 1.f / 30);
}

void UnitImageView::onExit()
{
	unschedule({this, &UnitImageView::anime_update});
	ImageView::onExit();
}

void UnitImageView::planCycle()
{
	static constexpr int shortestRest = 90, restSpread = 120, startSpread = 15;
	Random& random = Random::get();
	attack_ = random.nextBelow(2) ? BattleUnitImage::secondAttack : BattleUnitImage::attack;
	const int rest = shortestRest + random.nextBelow(restSpread), frames = image_->getActionFrameCount(attack_);
	tick_ = 0;
	// With a rest of 100, an offset of 5 and a blow of 40 frames he strikes at 105, waits again
	// from 145 and begins anew at 155. The offset stays below startSpread, so the blow ends before
	// the cycle does.
	attackStart_ = rest + random.nextBelow(startSpread);
	attackEnd_ = attackStart_ + frames;
	cycleEnd_ = rest + frames + startSpread;
}

void UnitImageView::play(int action, bool loops)
{
	image_->setLoopFlag(loops);
	image_->setAction(action);
}

void UnitImageView::anime_update()
{
	if (!image_)
		return;
	// The end is tested before the start, so a blow of 0 frames, where both fall on one tick,
	// isn't played at all.
	if (++tick_ >= cycleEnd_)
		planCycle();
	else if (tick_ == attackEnd_)
		play(BattleUnitImage::wait, true);
	else if (tick_ == attackStart_)
		play(attack_, false);
	image_->frameUpdate();
	image_->viewUpdate();
	applyEffect();
}

void UnitImageView::applyEffect()
{
	static constexpr int half = 128;
	// Each effect sets just its own part: after shadow the opacity stays at 128 under normal,
	// until opaque has had a tick.
	switch (effect_) {
	case EFFECT::normal:
	case EFFECT::lifted:
		return image_->setColor({255, 255, 255});
	case EFFECT::grey:
		return image_->setColor({144, 144, 144});
	case EFFECT::shadow:
		image_->setColor({96, 96, 96});
		return image_->setOpacity(half);
	case EFFECT::opaque:
		return image_->setOpacity(255);
	case EFFECT::faint:
		return image_->setOpacity(half);
	}
}
