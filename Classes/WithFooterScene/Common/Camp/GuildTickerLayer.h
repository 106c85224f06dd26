// A belt on which short texts pass by, one at a time: each slides in from the right, rests, and leaves to the left. The
// caller places the layer; the belt lies along its lower edge.
#pragma once

#include "engine/scene/Label.h"
#include "engine/scene/Layer.h"
#include "util/Game.h"

class GuildTickerLayer : public Layer {
public:
	/// A guild's log: the "message" of each record. One without ends the show.
	static Ref<GuildTickerLayer> createWithLogList(Array* records);
	/// Texts in their order, or in any order. Of no list (null) nothing shows, not even the belt.
	static Ref<GuildTickerLayer> createWithStringList(Array* texts);
	static Ref<GuildTickerLayer> createRandomModeWithStringList(Array* texts);

	/// While it is on, every new text is this one. With `interrupt` the one that runs makes room at once.
	void setFixMessage(bool on, std::string_view text, bool interrupt);
	void interruptTickerText();

private:
	enum GuildTickerMode { logList, inOrder, inAnyOrder };

	static Ref<GuildTickerLayer> create(Array* list, GuildTickerMode mode);
	void initTicker();
	void showNextTicker();
	/// None ends the show.
	std::optional<std::string> takeText();

	Ref<Array> list_;
	GuildTickerMode mode_ = logList;
	int next_ = 0;
	std::optional<std::string> fixed_;
	Weak<Label> shown_;
};
