// One row of a ranking: a copy of a row layout, filled from one of the server's rows. Those are arrays, read by place;
// what is missing or of another kind reads as 0 or "". A row never calls its page: a tap on the name posts a notice.
#pragma once

#include "Classes/WithFooterScene/Ranking/RankingLayerBase.h"

class RankingPartsBase : public Widget {
public:
	/// With {"pc_id"}, and with {"id"}.
	static constexpr char playerNotice[] = "EVENT_RANKING_PLAYER_DETAIL", guildNotice[] = "EVENT_RANKING_GUILD_DETAIL";
	static constexpr int layoutCount = 4;

	/// Null for a kind that there isn't.
	static Ref<RankingPartsBase> createRankingPartsFactory(RankingLayerBase::PARTS_TYPE kind);
	static constexpr float getPartsHeight() { return 166; }

	/// The place of the rank in a row.
	virtual int getRankIndex() const = 0;
	/// The first three ranks have layouts of their own, 1 to 3; all others share the fourth.
	static int getRankFileNameIndex(int rank) { return rank >= 1 && rank < layoutCount ? rank : layoutCount; }
	/// As getLayoutFile takes it.
	std::string getResourceFileName(int layout) const;

	/// What follows the score; before `setParam`.
	void setSuffix(std::string suffix) { suffix_ = std::move(suffix); }
	void setParam(Widget* panel, Array* row);

	// --- texts ---

	/// Who has no rank stands last.
	static int getRanking(int rank) { return rank > 0 ? rank : 999999; }
	/// "1,200P"; "- P" for no score.
	static std::string getScoreText(std::int64_t score, const std::string& suffix);
	/// "階級:A 第4地域", or as much of it as the row has.
	static std::string getClassAndAreaString(const Array* row, int classIndex, int areaIndex);

protected:
	/// The layouts' name without its number.
	explicit RankingPartsBase(const char* layout) : layout_(layout) {}
	virtual void setView() = 0;

	std::string getArrayString(int index) const;
	void showScore(int index);
	/// A name that looks like a link. A tap on its panel posts the notice with the row's id under that key.
	void showName(std::string_view label, const char* notice, const char* key);
	/// The row of the player, or of his guild, shines.
	void setFlashAnimation();

	/// Rows of players and of guilds begin alike.
	static constexpr int nameIndex = 0, idIndex = 1;

	Ref<Widget> panel_;
	Ref<Array> row_;

private:
	void updateLayerRank(int rank);
	void pushInfo();

	const char* const layout_;
	const char *notice_ = nullptr, *noticeKey_ = nullptr;
	std::string suffix_;
};
