// A unit's panel: face, name and attribute; a frame that breathes while its special skill can be fired; a shade once it
// has fallen; and the badge of a boon that counts in this battle. Touches on it are the controller's business.
#pragma once

#include "engine/scene/Node.h"
#include "util/Game.h"

class ZKUnit;

class battleUI_CharaButton2 final : public Node {
public:
	/// Null gives an empty panel. The breathing frame goes onto the strip, above all panels.
	void initWithUnit(const ZKUnit* unit, Node& strip);
	/// After the panel has been placed.
	void updateSkillUseEffectPosition();

	void frameUpdate();
	void viewUpdate();

private:
	void createBadge();
	/// The badge shows the boon's name, then its percentage, in turns.
	void startExtra1();
	void startExtra2();

	Weak<const ZKUnit> unit_;
	Ref<Node> shade_, attributeFrame_, readyFrame_, boonName_, boonPercent_;
	int pulse_ = -8;
};
