// The places in the server's numbered tuning table that the rules of the battle read. Those of the point formulas stand
// with their result screens.
#pragma once

struct TuningParameter {
	enum : int {
		/// Whether defence grows as HP fall, where the quest doesn't say.
		damageDefenseInGuildWar = 75,
		damageDefenseInLeague = 76,
		damageDefenseInCastle = 77,
		/// In frames.
		regenerationInterval = 78,
		/// With no more battle points left than this, a guild-war attack is all-out.
		allOutBattlePoints = 89,
		/// In hundredths of a second.
		pushUpDelay = 93,
		pushUpDuration = 94,
		/// In ten-thousandths: no skill takes an attack interval below its base times 1 + this.
		attackSpeedLimit = 96,
	};
};
