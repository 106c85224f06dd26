// The value that a buff has raised, over its target: the old number rolls and becomes the new one.
#pragma once

#include "Classes/battle/Skill/UnitEffectRecord.h"
#include "engine/scene/Node.h"

class BattleEffect;
class ZKUnitBase;

class BuffNumber final : public Node {
public:
	/// The unit has been changed by so much already. Null for a type without a number.
	static Ref<BuffNumber> create(UnitEffectRecord::BuffType type, const ZKUnitBase& unit, int change);
	BuffNumber();
	~BuffNumber() override;
	using Node::init;
	bool init(UnitEffectRecord::BuffType type, const ZKUnitBase& unit, int change);
	static void preload();

	/// One step, at that frame of the effect that carries it.
	void step(int frame, bool isRolling);

private:
	Ref<Node> addDigits(const std::string& digits, const char* strip);

	Ref<Node> before_, after_;
	std::vector<Ref<BattleEffect>> rolls_;
};
