// The strip of six unit panels along the foot of the screen, in the order of the deck; the helper has the last.
#pragma once

#include "engine/scene/Node.h"
#include "util/Game.h"

#include <vector>

class ZKUnit;
class battleUI_CharaButton2;

class battleUI_CharaManager2 final : public Node {
public:
	static constexpr int placeCount = 6;

	battleUI_CharaManager2();
	~battleUI_CharaManager2() override;
	bool init() override;

	void frameUpdate();
	void viewUpdate();

private:
	void addPanel(const ZKUnit* unit, int place);

	std::vector<Ref<battleUI_CharaButton2>> panels_;
};
