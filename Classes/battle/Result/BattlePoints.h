// The points of guild wars and sieges. The client works them out and the server takes its word, so every step is exact:
// single precision in the order written, and whole numbers multiplied in 64 bits before they are divided.
#pragma once

#include <array>
#include <string>

/// The server's tuning table, by index.
using Tuning = std::array<int, 100>;

struct GuildWarPoints {
	struct Troops {
		int now = 0, most = 0;
	};

	Tuning tuning{};
	bool isWon = false, isEndless = false, isAllOut = false;
	int power = 0;
	Troops own, enemy;
	int boon = 0; ///< what the cards' boons add to the damage factor
	int streakBefore = 0, endlessStreakPoints = 0, guildCombo = 0;
	bool isFirstBattle = false, isOvermatch = false, isVanguard = false;
	int rearGuard = 0;

	int getPoint_DamageBase() const;
	/// Without the boon, and with it.
	int getPoint_DamageNoTokkou() const;
	int getPoint_Damage() const;
	/// In percent, for the screen only.
	int getShownBoon() const;
	/// "1.50倍" for 50 percent.
	std::string getPoint_TokkouEffectText() const;

	/// The winning streak.
	int get_Rensyou_Count() const;
	int getPoint_Rensyou() const;
	bool isGetRensyouPointMax() const;
	std::string getDetail_Rensyou() const;

	int get_Combo_Count() const;
	int getPoint_Combo() const;
	bool isGetComboPointMax() const;
	/// The count, and the points for each.
	std::string getDetail_Combo() const;

	/// For the first spear of a war, and for a stronger enemy.
	int getPoint_Bonus_1banyari() const;
	int getPoint_Bonus_KyoutekiGekiha() const;

	int getPoint_Get_Private() const;
	int getPoint_Get_Guild() const;
};

struct SiegePoints {
	Tuning tuning{};
	int startHP = 0, endHP = 0, mostHP = 0;
	int damageRate = 0, defeatPoints = 0;
	int boon = 0; ///< in percent

	bool isDefeated() const { return endHP <= 0; }
	int getDealt() const;
	std::string getDetail_Damage() const;

	int getPoint_Damage() const;
	int getPoint_DefeatPoint() const { return isDefeated() ? defeatPoints : 0; }
	/// What the boon adds.
	int getPoint_TokkouEffect() const;
	/// "1.50倍" for 50 percent.
	std::string getBairitu_TokkouEffectText() const;
	int getDamageWithBoon() const;
	int getPoint_Get_All() const;
};
