// One attack in the log of a guild war. The server sends it as an array whose places have the meanings below.
#pragma once

#include "Classes/kamostudioUtil/WidgetTree.h"

struct GuildWarLogEntry {
	struct LogDetailLine {
		std::string text;
		bool isSkill = false;
	};
	enum Result { lost = 0, won = 1, retreated = 2 };

	explicit GuildWarLogEntry(const Array* entry);

	/// What the row and the detail popup show alike: names, time, face, result. `sparkle` is a KiraIcon's kind.
	void show(WidgetTree panel, int sparkle) const;
	static void showLine(WidgetTree panel, const std::string& icon, const std::string& label,
	                     const LogDetailLine& line);

	std::string playerID, playerName, rivalID, rivalName;
	std::int64_t time = 0;
	int points = 0, result = lost, cardID = 0, usedBp = 0;
	bool isFullAttack = false, isCommander = false;
	std::vector<LogDetailLine> lines;
	/// Several lines, and not as one encoded text.
	bool needsTallRow = false;
};
