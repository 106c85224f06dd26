#include "Classes/battle/Hud/NamePlate.h"

#include "Classes/battle/BattleFiles.h"
#include "engine/scene/Label.h"

bool NamePlate::init(const std::string& name, float y)
{
	constexpr float fontSize = 20;
	const Ref<Sprite> plate = createBattleSprite("img_boss_nameback.png", {});
	size_ = plate->getContentSize();
	addChild(plate);

	const Ref<Label> label =
	    Label::create(name, {.font = battleFont, .size = fontSize, .box = size_, .align = Align::center});
	// The text hangs from the top of its box; its line goes to the middle of the plate.
	const float line = Label::create(name, battleFont, fontSize)->getContentSize().height;
	label->setPositionY((line - label->getContentSize().height) / 2);
	addChild(label);

	setPositionY(y);
	scheduleLate({this, &NamePlate::keepClear});
	return true;
}

void NamePlate::keepClear(float)
{
	constexpr float left = 236, right = 506, bottom = 700; // of the room between the HUD's parts
	constexpr float rim = 12; // so much of a plate may still be covered: on this way it slides aside
	const Point place = getParent()->toWorld({0, getPositionY()});
	const float clear = std::clamp(place.x, left + size_.width / 2, right - size_.width / 2);
	const float share = std::clamp((place.y + size_.height / 2 - bottom) / rim, 0.f, 1.f);
	setPositionX((clear - place.x) * share);
}
