/*
 * Builds a map with a name label, a hidden flashing name and a view position for each region, and
 * moves one shared circle to whichever region is selected. init fills areas_ in order of region
 * number, and the later calls look their region up there through find. The end of an animation
 * drives the next change: the flash hides itself, and the circle goes from opening to looping.
 */
#include "Classes/Tutorial/Steps/TutorialAreaMap.h"

#include "Classes/kamostudioUtil/LayoutFile.h"
#include "engine/scene/Sprite.h"
#include "net/KamoronExt.h"

enum Depth { nameZ = 1, flashZ = 2, circleZ = 100 };

bool TutorialAreaMap::init()
{
	AreaMap::init();
	setContainsPos(0, 0, 640, 960);
	setCenterPos(0.5f, 0.6041667f);
	loadTextureMap(downloadWritablePath() + "/systemscenes/13-1_choice_area/map_japan_L.jpg");
	// Has to exist before the loop, because addArea takes both the marker positions and the
	// flashes from it.
	file_ = AnimeLoader::create(getLayoutFile("13-1_choice_area/13-1_choice_area_map"));
	for (int area = 1; area <= areaCount; ++area)
		addArea(area);
	circle_ = file_->createArmature();
	circle_->setVisible(false);
	getMapLayer()->addNode(circle_, circleZ);
	return true;
}

void TutorialAreaMap::addArea(int area)
{
	const Size size = getTextureMapSize();
	// Key positions count from the middle of the map, so half its size is added to count from a
	// corner.
	const Point marker =
	    armatures::getFirstKeyPosition(file_->getArmatureName(), "01_point", format("marker_%02d", area)) +
	    Point{size.width / 2, size.height / 2};
	// At the ends of the country the view turns inland.
	const Point aside = area == 1 ? Point{-20, 0} : area == areaCount ? Point{177, -120} : Point{};
	// The focus counts y from the opposite edge: on a map 1000 high, a marker at y 300 gives 700
	// before center_ and aside are added.
	const Point focus = Point{marker.x, size.height - marker.y} + center_ + aside;

	if (const Ref<Sprite> name = Sprite::createWithFrameName(format("name_area_%02dg.png", area))) {
		name->setPosition(marker);
		getMapLayer()->addNode(name, nameZ);
	}
	const Ref<Armature> flash = file_->createArmature();
	if (Bone* const bone = flash->getBone("name_01"))
		bone->setDisplayFrame(0, format("name_area_%02d.png", area));
	flash->setPosition(marker);
	flash->setVisible(false);
	flash->setMovementEvent({this, &TutorialAreaMap::onAnimFinishAreaNameSelect});
	getMapLayer()->addNode(flash, flashZ, area);
	// One entry is added per region even if its label picture is missing, because find takes
	// region 5 from index 4. The focus is stored as a fraction of the map's size, and the lower
	// limit of 1 prevents a division by zero.
	areas_.push_back({marker, {focus.x / std::max(size.width, 1.f), focus.y / std::max(size.height, 1.f)}, flash});
}

const TutorialAreaMap::AreaData* TutorialAreaMap::find(int area) const
{
	return area >= 1 && area <= areaCount ? &areas_[std::size_t(area - 1)] : nullptr;
}

void TutorialAreaMap::moveMapPos(int area)
{
	if (const AreaData* const data = find(area))
		moveMapPos(data->focus.x, data->focus.y);
}

void TutorialAreaMap::setAreaSelectAnim(int area)
{
	if (const AreaData* const data = find(area)) {
		data->name->setVisible(true);
		data->name->play("03_finish_name_places");
		setAreaSelectCircle(*data);
	}
}

void TutorialAreaMap::onAnimFinishAreaNameSelect(Armature* name, MovementEvent event)
{
	if (event != MovementEvent::start)
		name->setVisible(false);
}

void TutorialAreaMap::setAreaSelectCircle(const AreaData& area)
{
	circle_->setVisible(true);
	circle_->setPosition(area.marker);
	circle_->setMovementEvent({this, &TutorialAreaMap::onAnimFinishAreaCircle});
	circle_->play("04_open_area");
}

void TutorialAreaMap::onAnimFinishAreaCircle(Armature* circle, MovementEvent event)
{
	if (event != MovementEvent::complete)
		return;
	// Cleared before the loop starts, so that no event of the loop comes back here and restarts
	// it. This is why setAreaSelectCircle sets the handler anew each time.
	circle->setMovementEvent({});
	circle->play("05_loop_area");
}
