// A soldier of the enemy's.
#pragma once

#include "Classes/kamostudioUtil/BattleUnitImage.h"

class BattleUnitEnemyImage : public BattleUnitImage {
public:
	static Ref<BattleUnitEnemyImage> create() { return make<BattleUnitEnemyImage>(); }
};
