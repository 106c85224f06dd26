// Small things of the guild war that its pages share with the guild's and the chat's.
#pragma once

#include "Classes/layer/DialogLayer.h"
#include "util/Game.h"

/// Where the player stands in the league: the pool's "league_entry_status". 11 to 13 are further reasons not to take
/// part.
enum LeagueEntryStatus : int {
	leagueInProgress = 0,
	leagueNotJoined = 1,
	leagueBefore = 2,
	leagueResult = 3,
	leagueWaiting = 4
};

class KassenUtil {
public:
	/// Minutes and seconds from `base` to `end`, "01:01"; whole hours are dropped. A base of −1 is now.
	static std::string calcTimeLimit(std::int64_t end, std::int64_t base);
	/// "-" below 1.
	static std::string getSokksenRankStr(int rank);
	static bool isSokkoNotJoin(int status);
	/// "1月9日(土) 〜 1月12日(火)" by the pool's "<period>_begin" and "<period>_end"; "" when either is missing.
	static std::string getPeriodText(const std::string& period);
	/// That font size, or a smaller one at which the guild's name fits the screen.
	static float getGuildNameSize(float usual);
	/// The own guild's part of both sides' points, in whole percent; half when nobody has any.
	static int getOwnShare(std::int64_t own, std::int64_t rival);

	/// Tells a beginner what the guild's cheers have brought him, once for each notice of the server; null when there
	/// is none. The caller shows it, and then tells the chat (ChatAPIManager::onRookieRecovery with `getBeginnerBp`).
	static Ref<DialogLayer> createBeginnerDialog(DialogLayer::Answer onOK = {});
	/// The war points of that notice.
	static int getBeginnerBp();
};
