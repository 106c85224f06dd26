// The z of what the controller puts on itself, and on the field.
#pragma once

namespace depth {

constexpr int field = 0, skillRange = 5, pointPanels = 2000, startOrb = 2000;
constexpr int hud = 4000, ticker = 4000, countdown = 4000, outcome = 4010, stars = 4015;
constexpr int cutin = 4500, start = 4500, boss = 4500;
constexpr int startTalk = 4999, endTalk = 5000, choiceMessage = 5001, choice = 5002, result = 5002;
constexpr int tutorialTalk = 7000, marker = 9999;

// On the field.
constexpr int raidShade = 2000, skillShade = 4500, skillTarget = 4501, skillUser = 4502;

} // namespace depth
