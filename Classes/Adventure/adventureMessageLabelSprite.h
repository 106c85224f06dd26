// Three lines of a talk, uncovered one after the other from left to right. They are laid out once; only a clip moves.
#pragma once

#include "engine/scene/Label.h"
#include "util/Game.h"

#include <array>

class adventureMessageLabelSprite : public Node {
public:
	static constexpr const char* font = "copy/fonts/FOT-TelopMinPro-E.ttf";

	bool init() override;

	/// Kind 1 is half as large again as the base, kind 2 three times; any other the base itself.
	void setFontSize(int kind, float base);
	/// Lines stand at least so far apart, from the next size on.
	void setLeastLineHeight(float height) { leastLineHeight_ = height; }
	void setTextColor(Color color);
	void setViewStartPos(Point topLeft);
	/// A line is uncovered over this width.
	void setViewMessageWakuSize(Size size) { viewSize_ = size; }

	/// Begins anew. A backslash and "n" part the lines; those after the third are dropped.
	void setString(std::string_view text);
	/// One tick; false once all is uncovered.
	bool advance();
	void skip() { ticks_ = allTicks; }
	bool isFinished() const { return ticks_ >= allTicks; }

	/// In characters, without a byte-order mark.
	static int getMojiLength(std::string_view text);

	void visit(Canvas& canvas) override;

private:
	static constexpr int mostLines = 3, ticksALine = 20, allTicks = mostLines * ticksALine;

	void placeLines();

	std::array<Ref<Label>, mostLines> lines_;
	int lineCount_ = 0, ticks_ = 0;
	Point start_;
	Size viewSize_;
	float lineHeight_ = 0, leastLineHeight_ = 0;
};

/// Every `from` becomes `to`. The count grows by the pieces between them: one more than were found.
std::string replaceStringWithCountFind(std::string text, std::string_view from, std::string_view to, int& count);
/// The lines of a text in which a backslash and "n" part them. The count grows by their number.
std::vector<std::string> replaceKaiGyouStringArray(std::string text, int& count);
/// "<PLAYERNAME>" and "<AREANAME>" become the player's name and home region; a blank while there is no player.
std::string replaceDataBaseString(std::string text);
