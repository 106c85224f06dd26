// The other side of a siege, with one pool of HP: the castle in the map's picture, or a raid boss of several parts that
// walks in, attacks with special skills, speaks and falls. Card units fight its silent units, which pass on their
// damage.
#pragma once

#include "Classes/battle/Unit/ZKUnitBase.h"

#include <map>

class SpecialSkillOne;

class castleUnit final : public ZKUnitBase {
public:
	enum class Motion { wait = 0, attack1, attack2, attack3, down };

	/// Empty until `setParam` and `init`.
	static castleUnit* sharedInstance();
	/// Null while there is none.
	static castleUnit* findInstance();
	/// Takes it off the field with all that it shows, and forgets it.
	static void releaseInstance();
	~castleUnit() override;

	/// The values with which it attacks.
	void setParam(Dictionary* unit, int number);
	using ZKUnitBase::init;
	/// Reads "raidboss_unit" and "raidboss_data", and puts a boss's parts on the field and its balloons on the scene.
	bool init() override;

	bool isRaid() const { return !parts_.empty(); }
	int getBossLevel() const { return level_; }
	float getHPRate() const;
	int getBattleStartHP() const { return startHP_; }
	int getCastleDamageNowBattle() const { return sum(startHP_, negate(hp_)); }

	using ZKUnitBase::damage;
	/// The last of its HP asks for the end of the battle.
	void damage(int amount);

	// --- its silent units --------------------------------------------------------------------------------------------

	void addSilentUnits(ZKUnitBase* unit);
	/// Takes over what skills did to the first silent unit that differs from it.
	void updateParameterToMainUnit();
	void updateParameterToSilentUnit();

	// --- its attacks -------------------------------------------------------------------------------------------------

	/// Prepares an active skill record, with its "active_skill_level", unless one of that "ID" is prepared.
	void createAtkEffect(Dictionary* record);
	void startAttack(int skillID);
	/// One logic and one view step of all attacks under way.
	void updateFrameAttack();
	void removeBossAttack(SpecialSkillOne* skill);

	// --- the raid boss -----------------------------------------------------------------------------------------------

	void updateFrame() override;
	/// One frame of its parts.
	void updateRaidBoss();
	void changeRaidBossMotion(Motion motion);
	/// One frame of its way in or out. True when it has arrived.
	bool moveRaidBoss(bool wayIn);
	/// One frame of fading.
	void opacityRaidUnit();
	/// Shows or hides its first or its last words; the others go.
	void viewSerif(bool shown, bool enter);
	void startDeadEffect();
	void releaseRaidBoss();

private:
	castleUnit();
	void createRaidBoss(int graphicID);
	void createRaidSerif();
	void clearLists();
	/// True when the motion of any has ended.
	bool stepParts();
	using ZKUnitBase::setTargetPoint;
	void setTargetPoint(bool wayIn);
	const std::vector<Point>& getRoute(bool wayIn) const { return wayIn ? wayIn_ : wayOut_; }

	int startHP_ = 0, level_ = 0;
	Units silentUnits_;
	std::map<int, Ref<SpecialSkillOne>> preparedAttacks_;
	std::vector<Ref<SpecialSkillOne>> runningAttacks_;

	std::vector<Ref<BattleEffect>> parts_;
	Motion motion_ = Motion::wait;
	std::array<int, 5> motionFrames_{};
	std::vector<Point> wayIn_, wayOut_;
	int waypoint_ = 0, framesOnSegment_ = 0;
	Ref<Sprite> enterBalloon_, exitBalloon_;
};
