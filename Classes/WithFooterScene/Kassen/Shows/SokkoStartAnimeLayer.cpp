/*
 * Plays "anim1" with the armies' picture for the league's type, then "anim2", over which the
 * league's name and its period rise. The tap is allowed by the arrival of the second text, not by
 * the end of a movement.
 */
#include "Classes/WithFooterScene/Kassen/Shows/SokkoStartAnimeLayer.h"

#include "Classes/WithFooterScene/Common/KassenUtil.h"
#include "Classes/kamostudioUtil/AnimeLoader.h"
#include "Classes/kamostudioUtil/AnimeUtil.h"
#include "Classes/kamostudioUtil/LayoutFile.h"
#include "Classes/kamostudioUtil/Shows.h"
#include "engine/scene/Action.h"
#include "engine/ui/Widgets.h"
#include "net/QVDataPool.h"
#include "util/FileResource.h"

static constexpr char armatureName[] = "8_sokko_start";
static constexpr float riseSeconds = 0.2f;

bool SokkoStartAnimeLayer::init(int graphicType)
{
	static constexpr int tenka = 1, mugen = 2;
	LOG_INFO("graphic_type=%d", graphicType);
	// The frame is there once the file is, and has to be changed before the armature is made.
	const Ref<AnimeLoader> file = AnimeLoader::create(getAnimeFile(armatureName));
	// The type tenka keeps the picture that the file brings along. mugen takes image 2, and any
	// other number, 0 too, takes image 1.
	if (graphicType != tenka)
		AnimeUtil::changeTextureBySpriteFrameCache("8_characters.png",
		                                           FileResource::getSokkoImg(graphicType == mugen ? 2 : 1), true);
	return begin(shows::create(shows::anime, armatureName));
}

void SokkoStartAnimeLayer::finishAnim(const std::string& movement)
{
	// The end of "anim2" comes here as well and must not raise the texts again.
	if (movement != "anim1")
		return;
	armature_->play("anim2");
	// The name rises at once and has no callback. The period waits 0.2 seconds and rises for 0.2,
	// so a tap counts after about 0.4.
	raiseText(dataPool().getString("current_league_name").value_or(""), 56, 220, 0, {});
	raiseText(KassenUtil::getPeriodText("current_period"), 36, 160, riseSeconds,
	          {this, &SokkoStartAnimeLayer::waitForTap});
}

void SokkoStartAnimeLayer::raiseText(const std::string& text, float size, float y, float delay,
                                     Callback<Node*> onArrival)
{
	static constexpr float middle = 320, way = 20;
	const Ref<TextWidget> label = TextWidget::create(text, "微软雅黑", size);
	// The text starts transparent and 20 below its goal: for y = 220 it goes from 200 to 220 while
	// it fades in.
	label->setPosition(middle, y - way);
	label->setOpacity(0);
	// Moving and fading run together; onArrival follows in the sequence, when both are done.
	label->runAction(sequence(wait(delay), together(easeOut(moveBy(riseSeconds, {0, way}), 2), fadeIn(riseSeconds)),
	                          call(std::move(onArrival))));
	addWidget(label);
}
