// The popup with all that happened in one attack of the war's log.
#pragma once

#include "engine/ui/LayoutGroup.h"
#include "util/Game.h"

class SokkoBattleLogDetail : public Layer {
public:
	static Ref<SokkoBattleLogDetail> create() { return make<SokkoBattleLogDetail>(); }
	bool init() override;
	void setParam(const Array* entry);

private:
	void button_close() { removeFromParent(); }

	Ref<LayoutGroup> group_;
};
