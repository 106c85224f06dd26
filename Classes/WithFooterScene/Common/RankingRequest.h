// What the server is asked for one of its rankings. A new request has the settings that the player chose last. Whoever
// opens a ranking sends one, and opens the page when the reply has come:
//
//     RankingRequest(RankingRequest::sokko).callRanking({this, &KassenLayer::openRanking}, {}, 0);
//
// The object may go as soon as it has sent its request.
#pragma once

#include "util/Game.h"

class RankingRequest {
public:
	enum class RANKING_LAYER_TYPE { sokko, castle, exp, zukan, endless, tenka, totalPower, eventQuest };
	using enum RANKING_LAYER_TYPE;
	/// "Best" counts the points of one battle.
	enum class RANKING_TYPE { guild, personal, best, previousGuild, previousPersonal, previousBest };
	enum class OUTPUT_RANGE { top, aroundPlayer };
	enum class FILTER_CLASS { B, A, S, SS, own, all };
	/// The kind of the rows.
	enum class PARTS_TYPE { personal, guild, level, zukan, endless, castle, totalPower, eventPersonal, eventGuild };
	/// Any other number is that of a region.
	static constexpr int allAreas = -2, ownArea = -1;

	/// What the player can choose.
	struct Settings {
		RANKING_TYPE type = RANKING_TYPE::personal;
		OUTPUT_RANGE range = OUTPUT_RANGE::top;
		FILTER_CLASS filterClass = FILTER_CLASS::all;
		int area = allAreas;

		bool operator==(const Settings&) const = default;
	};

	explicit RankingRequest(RANKING_LAYER_TYPE kind);

	/// False, and nothing is sent, when the settings make no sense.
	bool callRanking(Callback<> onSuccess, Callback<> onError, int tag);
	/// For the endless quests: chooses the quest, then asks.
	bool callRanking(int questID, Callback<> onSuccess, Callback<> onError, int tag);

	/// The choice lasts until the application ends. 0 or less leaves it to the server.
	static void setQuestID(int questID);
	static int getQuestID();
	/// For the events' ranking; 0 is the current event.
	void setEventID(int eventID) { eventID_ = eventID; }

	const Settings& getSettings() const { return settings_; }
	/// The rows follow the type.
	void setRankingType(RANKING_TYPE type);
	void setRankingTypeEventQuest(RANKING_TYPE type);
	/// Into the data pool, for the next request of this kind.
	void keepLastRequestParam() const;
	/// The range around the player is offered only where the player is among those shown; else it becomes the top.
	bool checkRangeButtonState();

protected:
	/// From the row of the player, or of his guild, that the last reply has brought; 0 without one.
	int readOwnClass() const;

	const RANKING_LAYER_TYPE layerType_;
	PARTS_TYPE partsType_;
	Settings settings_;
	int ownClass_ = 0; // as the server counts them; 0 when it isn't known

private:
	void initLastRequestParam();
	bool varidateOutputRange() const;
	bool varidateRankingType() const;
	bool varidateFilterClass() const;

	// The settings as the server spells them.
	/// 1 to 4, −1 for the own class, −2 for all.
	int getRankingRequestParamClass() const;
	const char* getRankingRequestParamType() const;
	const char* getParamPeriod() const;
	const char* getParamOutputRange() const;

	int eventID_ = 0;
};
