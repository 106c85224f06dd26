/*
 * Draws one soldier at one moment of an action. `getPose` turns the action and `part`, which runs
 * from 0 to 1, into hands, aim and lean; `drawSoldier` sets the puppet's pose and adds the horse
 * or the legs, then the body, which brings the head and the weapon. The order of these calls
 * matters, because each part takes the pose that holds when it is added, while the puppet sorts
 * out what covers what. The shadow goes straight to the brush before the puppet, and the petals of
 * the fallen after it.
 */
#include "content/maker/troops/Soldier.h"

#include "content/maker/troops/Puppet.h"

#include <cmath>
#include <numbers>

namespace content {

namespace {

const Color skin = 0xf0c9a0, steel = 0xdde3e8, wood = 0x6b4630, gold = 0xe3b446, cloth = 0x3a3038;

// One full swing that starts and ends at 0, so an action that repeats joins without a jump: 1 at a
// quarter, -1 at three quarters.
double wave(double part)
{
	return std::sin(part * 2 * std::numbers::pi);
}

/// From one value to the next through a list of them, softly.
double along(double part, std::initializer_list<double> stops)
{
	const auto* values = stops.begin();
	// The stops are evenly spaced and there must be at least two. Six of them lie 0.2 apart, so
	// part 0.1 is halfway between the first two.
	const double at = part * double(stops.size() - 1);
	// At part 1 this stays in the last stretch with `t` at 1, instead of reading past the end.
	const int i = std::min(int(at), int(stops.size()) - 2);
	double t = at - i;
	t = t * t * (3 - 2 * t);
	return values[i] + (values[i + 1] - values[i]) * t;
}

/// How the upper body holds itself.
struct Pose {
	// Degrees forward and to the right, then a rise in height.
	double lean = 0, side = 0, bob = 0;
	// Places before the lean; `addBody` raises them for a rider, whose body sits higher.
	Space right{10, 29, 7}, left{-10, 29, 6}; // hands
	// Only a direction: `addWeapon` brings it to length 1, so it may have any length but zero.
	Space aim{0, 1, 0.12};                    // where the weapon points
	double grip = 0.3;                        // the part of the weapon behind the hand
	double pull = 0;                          // of a bow's string
	// `stride` at 1 puts the right leg in front and at -1 the left; `lift` raises the foot that is
	// behind.
	double stride = 0, lift = 0;              // of the legs
};

// Starts from a stance for the weapon and lets the action change what it needs, so whatever a case
// leaves alone keeps that stance.
Pose getPose(Action action, double part, const std::string& weapon)
{
	Pose pose;
	const bool bow = weapon == "bow", gun = weapon == "gun", spear = weapon == "spear" || weapon == "halberd";
	if (bow || gun) {
		pose.left = bow ? Space{-15, 23, 5} : Space{-7, 30, 11};
		pose.right = {bow ? 11.0 : 7.0, bow ? 26.0 : 28.0, 7};
		pose.aim = bow ? Space{-0.45, 1, 0.15} : Space{-0.5, 0.9, 0.3};
	}
	switch (action) {
	case Action::wait:
		pose.bob = wave(part) * 0.8;
		pose.right.y += wave(part) * 0.6;
		break;
	case Action::walk:
		pose.stride = wave(part);
		// Highest while the legs pass each other and 0 at the widest stride, so the body, which
		// takes its bob from it, rises and sinks twice in one cycle.
		pose.lift = std::abs(std::cos(part * 2 * std::numbers::pi));
		pose.bob = pose.lift * 2.2;
		pose.lean = 7;
		pose.side = wave(part) * 3;
		pose.left.z += wave(part) * -6;
		pose.right.z += wave(part) * 2;
		if (!bow && !gun)
			pose.aim = {0, 1, 0.35};
		break;
	case Action::attack:
		if (bow || gun) {
			// The string is back from 0.4 to 0.6 of the action, and the hand then eases forward
			// until 0.8.
			const double draw = along(part, {0, 0.5, 1, 1, 0, 0});
			pose.aim = bow ? Space{0, 1, 0.02} : Space{0, 0.06, 1};
			pose.left = bow ? Space{-7, 33, 22} : Space{-3, 38, 17};
			pose.right = bow ? Space{1, 33, 17 - draw * 17} : Space{5, 36, part > 0.6 ? 2.0 : 5.0};
			// Falls to 0 at once although `draw` is still near 1: the string snaps straight and
			// the arrow disappears while the hand follows softly.
			pose.pull = part < 0.62 ? draw : 0;
			pose.lean = part > 0.62 && gun ? -9 : -2;
		} else if (spear) { // a thrust
			// The weapon is drawn back by 0.4 and thrust by 0.6: the right hand goes from z -5 to
			// 18 in a fifth of the action.
			const double reach = along(part, {0, -9, -10, 13, 12, 0});
			pose.aim = {0, along(part, {1, 0.15, 0.08, 0.02, 0.05, 1}), along(part, {0.2, 1, 1, 1, 1, 0.2})};
			pose.right = {6, 29, 5 + reach};
			pose.left = {-2, 30, 15 + reach * 0.8};
			pose.lean = along(part, {0, -8, -8, 20, 16, 0});
			pose.stride = along(part, {0, 0, 0, 1, 0.8, 0});
		} else { // a cut from above
			// At 0.4 the weapon points up and backwards with the hand at y 54; at 0.6 it points
			// forward and a little down with the hand at y 24.
			pose.aim = {0, along(part, {1, 0.9, 0.9, -0.35, -0.4, 1}), along(part, {0.2, -0.8, -0.9, 1, 1, 0.2})};
			pose.right = {along(part, {10, 6, 6, 4, 4, 10}), along(part, {29, 52, 54, 24, 23, 29}),
			              along(part, {7, 2, 0, 17, 16, 7})};
			pose.left = pose.right + Space{-4, -4, 0};
			pose.lean = along(part, {0, -12, -14, 24, 20, 0});
			pose.stride = along(part, {0, 0, 0, 1, 0.8, 0});
		}
		break;
	case Action::swing:
		if (bow || gun) { // the shot goes up
			const double draw = along(part, {0, 0.6, 1, 1, 0, 0});
			pose.aim = bow ? Space{0, 0.8, -0.55} : Space{0, 0.35, 1};
			pose.left = bow ? Space{-9, 42, 19} : Space{-3, 44, 15};
			pose.right = bow ? Space{1, 36 - draw * 5, 13 - draw * 14} : Space{5, 38, part > 0.6 ? 1.0 : 4.0};
			pose.pull = part < 0.62 ? draw : 0;
			pose.lean = -12;
		} else { // all the way across
			// Radians around the upright axis. The turn goes from about -1.8 to 1.7, which carries
			// the weapon from the figure's right, slightly behind it, across the front to its
			// left.
			const double turn = along(part, {-0.3, -1.2, -1.3, 1.0, 1.2, 0}) * 1.4;
			pose.aim = {-std::sin(turn), along(part, {0.9, 0.25, 0.2, 0.05, 0.1, 0.9}), std::cos(turn)};
			pose.right = {4 - std::sin(turn) * 9, 31, 6 + std::cos(turn) * 8};
			pose.left = pose.right + Space{-5, -1, -2};
			pose.side = along(part, {0, 10, 12, -12, -10, 0});
			pose.lean = along(part, {0, 0, 0, 12, 8, 0});
			pose.stride = along(part, {0, -0.5, -0.6, 0.8, 0.6, 0});
		}
		break;
	case Action::die:
		pose.right = {17, 38 - part * 8, 2};
		pose.left = {-17, 40 - part * 10, 2};
		pose.aim = {0.8, 0.5 - part, 0.3};
		break;
	case Action::win: {
		// Only the first half of the cycle rises; in the second, the wave is negative and the
		// soldier stands with the arm still up.
		const double up = std::max(0.0, wave(part));
		pose.right = {12, 50 + up * 5, 4};
		pose.aim = {0.12, 1, 0};
		pose.left = {-13, 27 + up * 3, 5};
		pose.bob = up * 2;
		pose.lift = up;
		pose.lean = -5;
		break;
	}
	}
	return pose;
}

void addWeapon(Puppet& puppet, const Troop& troop, const Pose& pose)
{
	const Space hand = pose.right;
	// Weapons are measured in lengths along the aim, so without this a longer aim would stretch
	// them.
	const double length = std::sqrt(pose.aim.x * pose.aim.x + pose.aim.y * pose.aim.y + pose.aim.z * pose.aim.z);
	const Space aim = pose.aim * (1 / length);
	// Distance along the weapon from the right hand: 0 is in the hand, negative is behind it. A
	// spear's shaft from -24 to 42 is thus 66 long.
	auto at = [&](double way) { return hand + aim * way; };
	const std::string& weapon = troop.weapon;
	if (weapon == "spear" || weapon == "halberd") {
		puppet.limb(at(-24), at(42), 1.3, 1.3, Color(0x3a2a28), 1);
		puppet.ball(at(40), 2.6, Color(0xc53a26), 1.2);
		if (weapon == "halberd")
			puppet.limb(at(42), at(60) + Space{0, 1.5, 0}, 2.4, 0.8, steel, 1.4);
		else
			puppet.limb(at(43), at(58), 2.1, 0.5, steel, 1.4);
	} else if (weapon == "katana" || weapon == "blade") {
		puppet.limb(at(-6), at(4), 1.4, 1.4, troop.clan.lacing, 1);
		puppet.ball(at(5), 2.2, gold, 1.1);
		puppet.limb(at(6), at(weapon == "blade" ? 26 : 38), 1.7, 0.8, steel, 1.2);
	} else if (weapon == "club") {
		puppet.limb(at(-8), at(8), 1.5, 1.8, wood, 1);
		puppet.limb(at(9), at(36), 2.8, 4.2, Color(0x4a454a), 1.2);
		// The studs sit in the middle of a thick head, so they need a large `nearer` to show on
		// top of it.
		for (double way : {16.0, 24.0, 32.0})
			puppet.ball(at(way), 1.5, gold, 4);
	} else if (weapon == "axe") {
		puppet.limb(at(-14), at(34), 1.4, 1.4, wood, 1);
		// At right angles to the aim, so the blade turns with the handle through every stroke.
		const Space side = Space{0, aim.z, -aim.y} * 1.0;
		puppet.plate(
		    {at(32) + side * 1.0, at(37) + side * 11, at(27) + side * 13, at(19) + side * 10, at(24) + side * 1.0},
		    steel, 1.5);
	} else if (weapon == "staff") {
		puppet.limb(at(-26), at(34), 1.4, 1.4, wood, 1);
		puppet.add(
		    at(39),
		    [](Brush& brush, Vec p) {
			    brush.ink(Shape::circle(p, 5), 4, Press::even, Color(0x241a18));
			    brush.ink(Shape::circle(p, 5), 2, Press::even, gold);
		    },
		    1.3);
	} else if (weapon == "fan") {
		puppet.limb(at(-6), at(8), 1.2, 1.2, wood, 1);
		const Color paper = troop.clan.second, sun = 0xc53a26;
		puppet.add(
		    at(15),
		    [=](Brush& brush, Vec p) {
			    brush.fill(Shape::circle(p, 9.5), Color(0x241a18));
			    brush.fill(Shape::circle(p, 8), paper);
			    brush.fill(Shape::circle(p, 3.6), sun);
		    },
		    1.3);
	} else if (weapon == "gun") {
		puppet.limb(at(-9), at(6), 2.2, 1.8, wood, 1);
		puppet.limb(at(4), at(32), 1.5, 1.3, Color(0x53535c), 1.2);
	} else if (weapon == "bow") {
		// The left hand holds the bow, and `back` is at right angles to the aim. The upper arm
		// reaches 27 from the grip and the lower only 19.
		const Space grip = pose.left, back{0, pose.aim.z, -pose.aim.y};
		const Space top = grip + aim * 27 + back * 6, bottom = grip - aim * 19 + back * 6;
		// The string is two lines that meet here: at the right hand while it is pulled, otherwise
		// halfway between the tips, which makes it straight.
		const Space middle = pose.pull > 0 ? pose.right : (top + bottom) * 0.5;
		std::vector<Space> arc{top, grip + aim * 17 - back * 1.5, grip, grip - aim * 11 - back * 1.5, bottom};
		for (std::size_t i = 0; i + 1 < arc.size(); ++i)
			puppet.limb(arc[i], arc[i + 1], 1.2, 1.2, Color(0x7a2d1c), 1);
		for (const Space& end : {top, bottom}) {
			// Projected now, because the function runs only in `Puppet::draw`, when the pose may
			// be another.
			const Vec a = puppet.project(end), b = puppet.project(middle);
			puppet.add((end + middle) * 0.5,
			           [=](Brush& brush, Vec) {
				           brush.ink(Shape::of({a, b}, false), 0.9, Press::even, Color(0xf3ead6));
			           },
			           1);
		}
		// The arrow starts at the string hand and goes 0.45 of the draw beyond the grip. In a
		// level shot at full draw, with the hands at z 0 and 22, the point is at z 31.9.
		if (pose.pull > 0)
			puppet.limb(pose.right, grip + (grip - pose.right) * 0.45, 0.7, 0.7, Color(0xf0e3c8), 2);
	}
}

// The first headgear that fits is drawn and the others are skipped: the hat, then the hood, the
// cowl and the hair band, and the helmet for whoever is left. The order decides: attribute 1 wears
// the hat even with a blade or a staff.
void addHead(Puppet& puppet, const Troop& troop, Space center)
{
	const Clan& clan = troop.clan;
	const Color lacquer = clan.main.getBrightness() > 0.6 ? clan.main.shaded(0.1) : clan.main.shaded(0.2);
	puppet.ball(center, 11.5, skin);
	// eyes and blush lie on the ball and vanish when it turns away
	const double front = puppet.getFront(), turned = puppet.getSide();
	for (int s : {-1, 1}) {
		// About 11.5 from the centre, which is the ball's radius, so the eye lies on its surface.
		const Space eye = center + Space{s * 4.6, -1.6, 10.4};
		// An eye must be clearly nearer than the middle of the head. Upright and facing 0, both
		// are about 8.1 nearer and both show; facing 90, one is 3.1 nearer and shows, the other is
		// 4.8 farther and doesn't.
		if (puppet.getDepth(eye) < puppet.getDepth(center) - 2.5)
			puppet.add(
			    eye,
			    [=](Brush& brush, Vec p) {
				    brush.fill(Shape::circle(p, 1.5, 2.3), Color(0x1b1011));
				    brush.ink(Shape::of({p + Vec{-2.6, -4 - s * 0.9}, p + Vec{2.6, -4 + s * 0.9}}, false), 1.3,
				              Press::even, Color(0x1b1011));
			    },
			    12);
	}
	const bool ninja = troop.weapon == "blade", monk = troop.weapon == "staff";
	if (troop.attribute == 1 || troop.weapon == "gun") { // a hat like a shallow cone
		const Space top = center + Space{0, 22, 0}, brim = center + Space{0, 6.5, 0};
		const Color hat = troop.weapon == "gun" ? Color(0x33292b) : lacquer, sign = clan.second;
		const Vec tip = puppet.project(top);
		puppet.add(
		    center + Space{0, 6, 0},
		    [=, rim = puppet.project(brim), mark = puppet.project(center + Space{0, 13, 8})](Brush& brush, Vec) {
			    const Shape disc = Shape::circle(rim, 17.5, 8.2);
			    std::vector<Vec> cone;
			    // Follows the rim's lower half from left to right, then closes over the tip. The
			    // far half of the disc stays visible in a darker shade where the cone doesn't
			    // cover it.
			    for (int i = 0; i <= 16; ++i) {
				    const double a = std::numbers::pi * (1 + i / 16.0);
				    cone.push_back(rim + Vec{std::cos(a) * 17.5, -std::sin(a) * 8.2});
			    }
			    cone.push_back(tip + Vec{2, 0});
			    cone.push_back(tip + Vec{-2, 0});
			    const Shape top = Shape::of(std::move(cone), true);
			    brush.fill(disc.grown(1), Color(0x241a18));
			    brush.ink(top, 2.4, Press::even, Color(0x241a18));
			    brush.fill(disc, hat.shaded(0.3));
			    brush.fillAcross(top, hat.lit(0.3), hat.shaded(0.15));
			    if (front > -0.2)
				    brush.fill(Shape::circle(mark, 3.2, 2.8), sign);
		    },
		    14);
		return;
	}
	if (ninja) {
		const Color hood = 0x2c2a3a;
		// From the front the hood goes behind the face, and the function below paints its edges
		// over brow and chin. From the side or behind it comes forward and covers the head.
		puppet.ball(center + Space{0, 2.6, -1.4}, 12.6, hood, front > 0.3 ? -8 : 8);
		puppet.add(
		    center + Space{0, 5, 0},
		    [=, at = puppet.project(center)](Brush& brush, Vec) {
			    if (front < 0.3)
				    return;
			    // Shifts the middle of the edges to the side that the face is turned to, by up to
			    // 3.
			    const double x = turned * 3;
			    brush.fill(Shape::through({at + Vec{-12, -3}, at + Vec{-9, -11}, at + Vec{0, -14}, at + Vec{9, -11},
			                               at + Vec{12, -3}, at + Vec{x, -5}},
			                              true),
			               hood);
			    brush.fill(Shape::through({at + Vec{-11.5, 3}, at + Vec{x, 4}, at + Vec{11.5, 3}, at + Vec{8, 10},
			                               at + Vec{0, 12}, at + Vec{-8, 10}},
			                              true),
			               hood);
		    },
		    16);
		for (int i : {0, 1})
			puppet.limb(center + Space{3.0 * i, -8, -8}, center + Space{5.0 * i - 4, -12 - i * 4.0, -22}, 3, 1.4,
			            Color(0xc53a26), 2);
		return;
	}
	if (monk) {
		const Color cowl = 0xf3ecdd;
		// Placed by the same rule as the hood: behind the face from the front, over the head from
		// elsewhere.
		puppet.ball(center + Space{0, 2.4, -2.6}, 13, cowl, front > 0.3 ? -8 : 8);
		puppet.add(
		    center + Space{0, 5, 0},
		    [=, at = puppet.project(center)](Brush& brush, Vec) {
			    if (front < 0.3)
				    return;
			    const Shape band =
			        Shape::through({at + Vec{-12.6, 2}, at + Vec{-12, -8}, at + Vec{0, -15}, at + Vec{12, -8},
			                        at + Vec{12.6, 2}, at + Vec{8.6, -6}, at + Vec{0, -8.4}, at + Vec{-8.6, -6}},
			                       true);
			    brush.fill(band, cowl);
			    brush.ink(band, 1.2, Press::even, Color(0x241a18));
		    },
		    16);
		return;
	}
	if (troop.attribute == 3) { // a band around dark hair, tied behind
		puppet.ball(center + Space{0, 3.4, -2.2}, 12, Color(0x2a2123), front > 0.3 ? -8 : 8);
		puppet.add(
		    center + Space{0, 5, 0},
		    [=, at = puppet.project(center)](Brush& brush, Vec) {
			    // Unlike the hood's edges, the band is painted from every side; only the fringe
			    // needs the front. The middle of the band sinks when the face is towards us and
			    // rises when it is away, like a ring seen from above.
			    const double x = turned * 4;
			    if (front > 0.3)
				    brush.fill(
				        Shape::through({at + Vec{-12, -1}, at + Vec{-11, -9}, at + Vec{0, -15}, at + Vec{11, -9},
				                        at + Vec{12, -1}, at + Vec{7 + x, -6}, at + Vec{x, -8}, at + Vec{-7 + x, -6}},
				                       true),
				        Color(0x2a2123));
			    const Shape band =
			        Shape::through({at + Vec{-12.4, -5}, at + Vec{0, -8 + front * 1.5}, at + Vec{12.4, -5},
			                        at + Vec{12, -8.6}, at + Vec{0, -12 + front * 1.5}, at + Vec{-12, -8.6}},
			                       true);
			    brush.fill(band, clan.second);
			    brush.ink(band, 1, Press::even, Color(0x241a18));
		    },
		    16);
		puppet.limb(center + Space{0, 8, -11}, center + Space{0, 2, -19}, 3.6, 1.6, Color(0x2a2123), 1);
		return;
	}
	// a helmet with a neck guard and a gilded crest
	puppet.skirt(center + Space{0, 2, 0}, 12.4, 9, 17, 9, 110, clan.lacing, lacquer);
	puppet.add(
	    center + Space{0, 6, 0},
	    [=, at = puppet.project(center + Space{0, 2.5, 0})](Brush& brush, Vec) {
		    // The outline goes over the top from left to right and returns along the lower edge,
		    // so it closes without crossing itself. That edge curves up over the face from the
		    // front, and down over the back of the head from behind.
		    std::vector<Vec> dome;
		    for (int i = 0; i <= 14; ++i) {
			    const double a = std::numbers::pi * i / 14;
			    dome.push_back(at + Vec{-std::cos(a) * 13.4, -std::sin(a) * 14.6});
		    }
		    for (int i = 14; i >= 0; --i) {
			    const double a = std::numbers::pi * i / 14;
			    dome.push_back(at + Vec{-std::cos(a) * 13.4, std::sin(a) * (front > 0 ? -1.5 : 5.5)});
		    }
		    const Shape bowl = Shape::of(std::move(dome), true);
		    brush.ink(bowl, 2.2, Press::even, Color(0x241a18));
		    brush.fillAcross(bowl, lacquer.lit(0.34), lacquer.shaded(0.2));
		    for (double x : {-0.5, 0.0, 0.5})
			    brush.ink(
			        Shape::through({at + Vec{x * 22, front > 0 ? -2.0 : 4.0}, at + Vec{x * 19, -8}, at + Vec{0, -14}},
			                       false),
			        0.9, Press::even, lacquer.shaded(0.55));
	    },
	    15);
	const Space crest = center + Space{0, 6, 13};
	// Narrows the crest from full width at the front to 0.35 in profile, so it never collapses to
	// nothing.
	const double wide = 0.35 + 0.65 * std::abs(front);
	// From behind, the crest is pushed back so that the helmet covers its foot.
	puppet.add(
	    crest,
	    [=](Brush& brush, Vec p) {
		    for (int s : {-1, 1}) {
			    const Shape horn =
			        Shape("M 0 0 R 6 -3 10 -12 11 -20 L 7 -18 R 6 -9 3 -4 0 -3 Z").scaled(s * wide, 1).moved(p.x, p.y);
			    brush.ink(horn, 2, Press::even, Color(0x241a18));
			    brush.fill(horn, gold.lit(0.3), gold);
		    }
	    },
	    front > 0 ? 18 : -4);
}

/// The upper body, from the hips at y 21 up.
void addBody(Puppet& puppet, const Troop& troop, const Pose& pose, double height)
{
	const Clan& clan = troop.clan;
	const bool robe = troop.weapon == "staff" || troop.weapon == "fan", ninja = troop.weapon == "blade";
	const Color armour = ninja  ? Color(0x3a3550)
	                     : robe ? clan.main
	                            : clan.lacing,
	            sleeve = ninja ? Color(0x2c2a3a) : clan.main.shaded(0.15);
	// `height` is added before the pose, so a rider's raised body still leans about the saddle.
	auto at = [&](Space p) { return p + Space{0, height, 0}; };
	puppet.limb(at({0, 25, 0}), at({0, 36, 0}), 8.6, 9.4, armour);
	// Lies inside the trunk, which is thicker; `nearer` brings it out as a sash.
	puppet.limb(at({-6, 28, 1.5}), at({6, 28, 1.5}), 2.2, 2.2, clan.second, 6);
	if (!ninja)
		puppet.skirt(at({0, 25, 0}), 8, robe ? 17 : 10, robe ? 12 : 13, robe ? 8 : 7, 0, armour,
		             robe ? clan.second : clan.main.shaded(0.4));
	for (int s : {-1, 1}) {
		const Space shoulder = at({s * 9.5, 37, 0}), hand = at(s > 0 ? pose.right : pose.left);
		// The elbow is halfway between shoulder and hand, moved outwards, down and back. Nothing
		// fixes an arm's length: it stretches to wherever the pose puts the hand.
		const Space elbow = (shoulder + hand) * 0.5 + Space{s * 4.0, -3, -2};
		puppet.limb(shoulder, elbow, 4, 3.4, sleeve);
		puppet.limb(elbow, hand, 3.3, 2.6, sleeve.lit(0.1));
		puppet.ball(hand, 2.9, ninja ? sleeve : skin, 1.6);
		if (!ninja && !robe)
			puppet.plate({at({s * 7.5, 41, -5}), at({s * 7.5, 41, 5}), at({s * 16.0, 28, 6}), at({s * 16.0, 28, -6})},
			             clan.lacing, 3);
	}
	if (troop.attribute == 1 || troop.attribute == 2) { // a small flag on the back
		puppet.limb(at({4, 30, -9}), at({4, 82, -13}), 0.9, 0.9, Color(0x2a2224));
		puppet.plate({at({4, 81, -13}), at({-13, 81, -13}), at({-13, 60, -12}), at({4, 60, -12})}, clan.main);
		const Color sign = clan.second;
		// The flag is a plate that turns with the figure, but its sign is a flat circle, so its
		// width shrinks by hand from 4.4 at the front to 1 in profile.
		puppet.add(
		    at({-4.5, 70, -12.5}),
		    [=, wide = std::abs(puppet.getFront())](Brush& brush, Vec p) {
			    brush.fill(Shape::circle(p, 1 + 3.4 * wide, 4.2), sign);
		    },
		    1);
	}
	if (troop.attribute == 3 && troop.weapon == "bow") {
		puppet.limb(at({5, 26, -10}), at({9, 42, -11}), 3.4, 4, wood);
		for (int i = 0; i < 3; ++i)
			puppet.limb(at({8.0 + i * 1.6, 42, -11.0}), at({10.0 + i * 2.6, 53, -12.0}), 1.1, 1.8,
			            i == 1 ? clan.second : colors::white);
	}
	Troop head = troop;
	addHead(puppet, head, at({0, 52, 1}));
	// The weapon needs the hands at the same height as the arms drawn above. The aim is a
	// direction and stays as it is.
	Pose raised = pose;
	raised.right = at(pose.right);
	raised.left = at(pose.left);
	addWeapon(puppet, troop, raised);
}

void addLegs(Puppet& puppet, const Troop& troop, const Pose& pose)
{
	const Color trousers = troop.weapon == "blade"                    ? Color(0x2c2a3a)
	                       : troop.clan.second.getBrightness() > 0.75 ? Color(0xd9cfba)
	                                                                  : troop.clan.second.shaded(0.25);
	for (int s : {-1, 1}) {
		const double swing = pose.stride * s;
		// Only the foot behind is lifted. An eighth into a walk, stride and lift are both about
		// 0.71, so the left foot is 2 above its resting height of 2.5.
		const Space foot{s * 5.0, std::max(0.0, -swing) * pose.lift * 4 + 2.5, swing * 9},
		    hip{s * 4.5, 20 + pose.bob, 0};
		const Space knee = (foot + hip) * 0.5 + Space{s * 1.0, 0, 2.5};
		puppet.limb(hip, knee, 4.6, 4, trousers);
		puppet.limb(knee, foot, 3.7, 3, cloth);
		puppet.limb(foot + Space{0, -0.5, -1}, foot + Space{0, -0.5, 4}, 2.8, 2.4, Color(0xc9a468), 0.5);
	}
}

void addHorse(Puppet& puppet, const Troop& troop, Action action, double part)
{
	const Clan& clan = troop.clan;
	const Color coats[] = {0x6b4428, 0x4a3630, 0xe9e1d2, 0x8a5a32, 0x35302f};
	const Color coat = coats[clan.name.size() ? unsigned(clan.name[2]) % 5 : 0],
	            mane = coat.getBrightness() > 0.6 ? Color(0x9a8f80) : Color(0x1f1817);
	const bool runs = action == Action::walk;
	const double bob = runs ? std::abs(wave(part)) * 3 : action == Action::wait ? wave(part) * 0.5 : 0;
	// Degrees: up to 22 for a win, and up to 12 before a blow, followed by a dip of 5 as it lands.
	const double rear = action == Action::win                                 ? std::max(0.0, wave(part)) * 22
	                    : action == Action::attack || action == Action::swing ? along(part, {0, 10, 12, -5, -3, 0})
	                                                                          : 0;
	// Turns about the hindquarters, and the minus leans backwards, so rearing raises the chest and
	// head. The pose holds until the rider sets the next one.
	puppet.pose({0, 12, -13}, -rear, 0, {0, bob, 0});
	puppet.limb({0, 24, -13}, {0, 25, 12}, 10.5, 9.5, coat);
	puppet.limb({0, 26, 13}, {0, 43, 23}, 7.5, 5.4, coat);
	puppet.limb({0, 44, 22}, {0, 37, 34}, 5.4, 3.8, coat, 1);
	for (int s : {-1, 1}) {
		puppet.limb({s * 2.8, 47, 22}, {s * 3.6, 53, 21}, 2, 0.8, coat, 2);
		puppet.add(
		    {s * 4.6, 44, 27}, [](Brush& brush, Vec p) { brush.fill(Shape::circle(p, 1.3), Color(0x140c0c)); },
		    puppet.getFront() > -0.4 ? 3 : -20);
	}
	for (int i = 0; i < 4; ++i)
		puppet.limb({0, 48.0 - i * 5, 18.0 - i * 2.4}, {0, 43.0 - i * 5, 12.0 - i * 2}, 2.6, 1.6, mane, 0.5);
	puppet.limb({0, 28, -22}, {0, 12 + (runs ? wave(part) * 4 : 0), -32}, 3.4, 1.6, mane);
	// straps and cloth in the clan's colour
	puppet.limb({0, 34, 30}, {0, 41, 26}, 4.7, 5.2, clan.lacing, -0.5);
	for (int s : {-1, 1})
		puppet.plate({{s * 6.0, 35, -9}, {s * 6.0, 35, 8}, {s * 12.5, 20, 8}, {s * 12.5, 20, -9}}, clan.main, 2);
	// The lowest bit picks the side, and 2 and 3 are the forelegs. Forelegs and hind legs are over
	// a third of a cycle apart and left and right only 0.09, which gives a gallop.
	for (int i = 0; i < 4; ++i) {
		const int s = i & 1 ? 1 : -1;
		const bool fore = i >= 2;
		const double phase = part + (fore ? 0.12 : 0.5) + (i & 1 ? 0.09 : 0);
		// A quarter of a cycle ahead of the swing, so a hoof is in the air while it moves forward
		// and on the ground while it moves back. When the horse rears, the forelegs are drawn up
		// instead: 22 degrees give 8.8.
		const double swing = runs ? wave(phase) * 10 : 0, lift = runs ? std::max(0.0, wave(phase + 0.25)) * 7
		                                                         : fore && rear > 0 ? rear * 0.4
		                                                                            : 0;
		const Space hip{s * 5.5, 20, fore ? 10.0 : -13.0}, hoof{s * 5.0, 2 + lift, (fore ? 11.0 : -15.0) + swing};
		// Forelegs bend forwards and hind legs backwards.
		const Space knee = (hip + hoof) * 0.5 + Space{0, 1, fore ? 2.0 : -2.0};
		puppet.limb(hip, knee, 4.6, 3, coat);
		puppet.limb(knee, hoof, 2.8, 2.3, coat);
		puppet.ball(hoof, 2.6, Color(0x2a2224), 0.3);
	}
}

/// They whirl outwards and up as `part` goes from 0 to 1. The game dyes whoever falls red, which suits them.
void drawPetals(Brush& brush, Vec middle, double part)
{
	const Shape petal("M -5 0 C -2 -4.5 3 -4 5 -1.5 L 3 0 L 5 1.5 C 3 4 -2 4.5 -5 0 Z");
	for (int i = 0; i < 9; ++i) {
		// The angle step spreads neighbouring petals all around. The root makes them burst out
		// quickly: at a quarter of the time they have gone half the way.
		const double angle = i * 137.5 + part * 70, way = (14 + (i * 7) % 22) * std::sqrt(part);
		const double size = (1.15 + 0.2 * (i % 3)) * (1 - 0.4 * part * part);
		const Vec at = middle + turn({way, 0}, angle) + Vec{0, -14 * part};
		const Shape shape = petal.scaled(size, size).turned(angle + i * 50 + part * 160).moved(at.x, at.y);
		brush.fill(shape, Color(i % 2 == 0 ? 0xf7c0ca : 0xc890a0));
		brush.ink(shape, 0.9, Press::even);
	}
}

} // namespace

void drawSoldier(Brush& brush, const Troop& troop, Action action, double part, double facing)
{
	Puppet puppet(facing);
	const Pose pose = getPose(action, part, troop.weapon);
	const bool rides = troop.attribute == 2;
	// Who falls is thrown back and scatters like a blossom.
	const bool dies = action == Action::die;
	// The fall reaches its 42 degrees at part 0.59, while the fading starts at 0.2, so the two
	// overlap.
	const double fall = dies ? std::min(1.0, part * 1.7) * 42 : 0,
	             gone = dies ? std::clamp((part - 0.2) / 0.8, 0.0, 1.0) : 0;
	// Only soldiers on foot use it; a rider's horse rears instead. The fallen rise by up to 7 and
	// are down again when the fall is complete.
	const double jump = action == Action::win ? std::max(0.0, wave(part)) * 9
	                    : dies                ? std::sin(std::min(1.0, part * 1.7) * std::numbers::pi) * 7
	                                          : 0;

	const double wide = rides ? 15 + 8 * std::abs(puppet.getSide()) : 15, deep = rides ? 11 : 7;
	brush.fill(Shape::circle({0, 1}, wide, deep), Color(0x120c18, 0.28 * (1 - gone))); // its shadow
	if (rides) {
		addHorse(puppet, troop, action, part);
		// Slightly ahead of the horse's own bounce in the cycle, so the rider doesn't move as one
		// piece with it.
		const double bob = action == Action::walk ? std::abs(wave(part + 0.06)) * 4 : 0;
		puppet.pose({0, 34, 0}, pose.lean - fall * 0.9, pose.side + fall * 0.3, {0, bob, -fall * 0.12});
		for (int s : {-1, 1}) {
			puppet.limb({s * 5.0, 36, 0}, {s * 12.5, 28, 5}, 4.6, 4, cloth, 3);
			puppet.limb({s * 12.5, 28, 5}, {s * 12.0, 17, 3}, 3.6, 3, troop.clan.second.shaded(0.2), 3.5);
		}
		// Puts the hips at y 36, just above the pivot in the saddle.
		addBody(puppet, troop, pose, 15);
	} else {
		// The pivot is at the feet, so that legs and body tip over as one.
		puppet.pose({0, 2, 0}, -fall, fall * 0.15, {0, jump, -fall * 0.2});
		addLegs(puppet, troop, pose);
		// While standing, only the upper body leans, about the hips, and the feet stay put. In a
		// fall, the pose about the feet must go on for the body too, or it would come apart from
		// the legs.
		if (fall == 0)
			puppet.pose({0, 21, 0}, pose.lean, pose.side, {0, pose.bob + jump, 0});
		addBody(puppet, troop, pose, 0);
	}
	if (!dies)
		return puppet.draw(brush);
	// The figure is painted as one picture and then faded. Fading each part alone would let the
	// covered ones show through.
	cairo_push_group(brush.getPen());
	puppet.draw(brush);
	cairo_pop_group_to_source(brush.getPen());
	// Gone at two thirds of `gone`, which is part 0.73; the petals are painted outside the group
	// and don't fade with it.
	cairo_paint_with_alpha(brush.getPen(), std::max(0.0, 1 - gone * 1.5));
	// `project` still uses the last pose, so the petals start from the falling body and not from
	// where it stood.
	if (gone > 0)
		drawPetals(brush, puppet.project({0, 26, 0}), gone);
}

} // namespace content
