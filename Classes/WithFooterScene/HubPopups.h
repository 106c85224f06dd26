// The popups of other features that the hub's header and pages open, in one place. While a feature doesn't exist, its
// popup leaves the player where he is, with a log line; when it comes, it gets its row in HubPopups.cpp.
#pragma once

#include "engine/scene/Node.h"
#include "util/Game.h"

class FooterSceneHeader;

class HubPopups {
public:
	/// `profile` is that of the player whom the last reply described.
	enum Kind { ownProfile, profile, skillTree, skillTips, apRecovery, bpRecovery, deckList };

	/// Makes a popup that is ready to be hung up. Recovery and the deck list answer to the header (see "what those
	/// popups call" there); for the others it may be null.
	using Make = Ref<Node> (*)(FooterSceneHeader* header);

	/// Null, with a log line, for a popup that doesn't exist.
	static Ref<Node> create(Kind kind, FooterSceneHeader* header = nullptr);
	/// The same, and puts it into the running scene.
	static Ref<Node> show(Kind kind, FooterSceneHeader* header = nullptr);

	/// Says from which level on there are skills.
	static void showSkillLock();

	/// In tests: another popup, or none (null).
	static void replace(Kind kind, Make make);
};
