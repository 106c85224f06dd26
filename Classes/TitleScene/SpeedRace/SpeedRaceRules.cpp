/*
 * Works out score, text to post, remaining time and the arrival of rivals. Clock and Traffic keep
 * their state between steps: the clock is given the distance of a single step, the traffic the
 * whole mileage. Within a step, drive has to come before refill, so that seconds just earned can
 * still be paid out.
 */
#include "Classes/TitleScene/SpeedRace/SpeedRaceRules.h"

#include "Classes/TitleScene/SpeedRace/eventGameDataController.h"

namespace speedRace {

static const eventGameDataController& tuning()
{
	return eventGameDataController::sharedInstance();
}

int convertMilageToScore(int mileage)
{
	const int distance = tuning().getPointAddDistance();
	// Only full distances count: at 50 points per 100, a mileage of 250 gives 2 * 50 = 100. A
	// distance of 0 gives no points and avoids the division.
	const std::int64_t score = distance == 0 ? 0 : std::int64_t(tuning().getPointAddValue()) * (mileage / distance);
	return int(std::clamp<std::int64_t>(score, 0, mostScore));
}

std::string getTweetMessage(std::string_view pattern, std::string_view player, int score)
{
	std::string text;
	for (;;) {
		// Without a further "[@" both positions are npos, so the whole rest is added and the loop
		// ends.
		const std::size_t open = pattern.find("[@"), close = pattern.find(']', open);
		text += pattern.substr(0, open);
		if (close == pattern.npos)
			return text;
		const std::string_view token = pattern.substr(open, close + 1 - open);
		if (token == "[@PLAYER]")
			text += player;
		else if (token == "[@POINT]")
			text += std::to_string(std::min(score, mostScore));
		pattern.remove_prefix(close + 1);
	}
}

// --- the clock -------------------------------------------------------------------------------------------------------

Clock::Clock() : toMilestone_(tuning().getExtendDistance(0)) {}

void Clock::drive(int distance)
{
	toMilestone_ -= distance;
	// A call counts one milestone at most. What was driven beyond it is carried over: 30 left and
	// 50 driven take 20 off the next distance.
	if (toMilestone_ <= 0) {
		bank_ += float(tuning().getExtendAddTime(milestone_));
		toMilestone_ += tuning().getExtendDistance(++milestone_);
	}
}

bool Clock::refill()
{
	if (remaining_ <= 0)
		remaining_ = std::min(remaining_ + std::exchange(bank_, 0), full);
	return remaining_ > 0;
}

// --- the traffic -----------------------------------------------------------------------------------------------------

Traffic::Arrivals Traffic::step(int mileage)
{
	Arrivals arrivals;
	const bool hasMoved = mileage > lastMileage_;
	if (hasMoved)
		frontCounter_ -= mileage - lastMileage_; // the whole way since the last rival, in every step
	if (frontCounter_ <= 0) {
		// lastMileage_ moves only here, so the counter falls ever faster: at a speed of 10 it
		// loses 10, then 20, then 30.
		frontCounter_ = drawCounter();
		lastMileage_ = mileage;
		arrivals.ahead = true;
	}
	if (!hasMoved && mileage > 0 && --rearCounter_ <= 0) {
		rearCounter_ = drawCounter();
		arrivals.behind = true;
	}
	LOG_DEBUG("spawnEnemy front=%d rear=%d", frontCounter_, rearCounter_);
	return arrivals;
}

int Traffic::drawCounter()
{
	// With a fraction from 0 to 1, a default of 100 and a spread of 20 give 80 to 120.
	return int(tuning().getEnemyAppearDef() + (2 * random_.nextFraction() - 1) * tuning().getEnemyAppearRand());
}

int Traffic::getSpawnEnemyType()
{
	static constexpr int types[] = {2, 1, 4}; // 3 is the player's
	return types[random_.nextBelow(3)];
}

int Traffic::getSpawnEnemyPosX(int leftWall, int rightWall)
{
	// The right wall is applied last and wins if the walls should cross, a case in which
	// std::clamp would be undefined.
	return std::min(std::max(240 + int(random_.nextFraction() * 160), leftWall), rightWall);
}

int Traffic::getSpawnEnemyVecX()
{
	const int speed = tuning().getEnemyVecXDef() + int(random_.nextFraction() * tuning().getEnemyVecXRand());
	return random_.nextFraction() < 0.5 ? -speed : speed;
}

} // namespace speedRace
