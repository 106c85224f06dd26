/*
 * Puts the portrait together from back to front, each part over those before it, so the order of
 * the calls is the order of depth. Parts go through one of two frames, body or head, which take
 * turns because the collar lies over the face but under beard and helmet.
 */
#include "content/maker/warlords/Portrait.h"

#include "content/maker/warlords/Armour.h"
#include "content/maker/warlords/Face.h"
#include "content/maker/warlords/Friend.h"
#include "content/maker/warlords/Hair.h"
#include "content/maker/warlords/Helmet.h"
#include "content/maker/warlords/Weapon.h"

namespace content {

void drawPortrait(Brush& brush, const Person& person)
{
	const Outfit outfit(person);
	// Nobody stands like a ruler: the shoulders slant a little, the head leans the other way.
	const double lean = (person.id * 7 % 5 - 2) * 0.6 - 1.5;
	// Shrinks the body alone; a child's head keeps its full size.
	const double size = person.parts.has("child") ? 0.8 : 1;
	auto body = [&](const std::function<void()>& draw) {
		brush.inside([&] {
			brush.move(0, 130);
			brush.scale(size, size);
			brush.move(0, 20);
			brush.slant(0.055);
			brush.move(0, -150);
			draw();
		});
	};
	// Turns around (0, 130), the point that the body is scaled around too, so both stay joined
	// there.
	auto head = [&](const std::function<void()>& draw) {
		brush.inside([&] {
			brush.move(0, 130);
			brush.turn(lean);
			brush.move(0, -130);
			draw();
		});
	};
	body([&] { drawBackpack(brush, person, outfit); });
	head([&] {
		drawHairBack(brush, person);
		drawHelmetBack(brush, person, outfit);
	});
	body([&] { drawBody(brush, person, outfit); });
	head([&] { drawFace(brush, person); });
	body([&] { drawCollar(brush, person, outfit); });
	head([&] {
		drawHairFront(brush, person);
		drawBeard(brush, person);
		drawMask(brush, person, outfit.lacquer, outfit.metal);
		drawHelmet(brush, person, outfit);
	});
	body([&] { drawFriend(brush, person); });
	body([&] { drawWeapon(brush, person, outfit); });
}

} // namespace content
