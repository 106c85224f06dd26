/*
 * Draws the castle's HP as four stacked bars. setRate and fillTowards both split a rate into its
 * topmost quarter and the length left in that quarter, and show turns the pair into visibility and
 * scale. Only fillTowards keeps state: the length that it has filled so far.
 */
#include "Classes/battle/Field/CastleHpBar.h"

#include "Classes/battle/BattleFiles.h"
#include "engine/scene/Label.h"

namespace {

// Anchored at the left end, a bar keeps that end in place while its scale changes.
constexpr Point leftMiddle{0, 0.5f};

/// Also for a rate that is no number.
float limit(float rate)
{
	return rate > 0 ? std::min(rate, 1.f) : 0;
}

int getQuarter(float rate)
{
	// 0.6 gives 2.4 and so quarter 2; a full rate gives 4 and is held at 3, the last bar.
	return std::min(int(rate * 4), 3);
}

} // namespace

Ref<CastleHpBar> CastleHpBar::create(const std::string& name, int level, int attribute)
{
	const Ref<CastleHpBar> bar = make<CastleHpBar>();
	bar->addChild(createBattleSprite("board_castle.png", {20, 930}, leftMiddle));
	bar->addChild(createBattleSprite("hp_bar_frame_castle.png", {20, 880}, leftMiddle));

	const Ref<Label> title = Label::create(format("%s Lv.%d", name.c_str(), level), {.size = 24});
	title->setAnchorPoint(leftMiddle);
	title->setPosition(62, 922);
	bar->addChild(title);
	const std::string icon = format("/publicimg/icon/img_heika_icon_35_%d.png", attribute);
	bar->addChild(createPlacedSprite(downloadWritablePath() + icon, {22, 928}, leftMiddle));

	for (std::size_t index = 0; const char* color : {"red", "yellow", "blue", "green"}) {
		const Ref<Sprite> layer = createBattleSprite(format("hp_bar_castle_%s.png", color), {22, 878}, leftMiddle);
		layer->setScaleX(0);
		bar->addChild(layer);
		bar->bars_[index++] = layer;
	}
	return bar;
}

void CastleHpBar::setRate(float rate)
{
	rate = limit(rate);
	show(getQuarter(rate), rate - float(getQuarter(rate)) * quarter);
}

bool CastleHpBar::fillTowards(float rate)
{
	constexpr float fullStep = 0.0025f;
	rate = limit(rate);
	// At a rate of 0.6 the topmost bar has 0.1 to fill, about 40 full steps. A shorter step closes
	// the rest and reports the end.
	const float step = std::min(rate - float(getQuarter(rate)) * quarter - filled_, fullStep);
	filled_ += step;
	show(getQuarter(rate), filled_);
	return step < fullStep;
}

void CastleHpBar::show(int topQuarter, float length)
{
	for (int index = 0; const Ref<Node>& bar : bars_) {
		bar->setVisible(index <= topQuarter);
		// A length of 0.1 is 0.4 of a bar. The index moves on here, after its use in the line
		// above.
		bar->setScaleX(index++ == topQuarter ? length / quarter : 1);
	}
}
