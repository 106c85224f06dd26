// The credits: who holds which rights.
#pragma once

#include "Classes/WithFooterScene/Etc/TextFileLayer.h"

class CreditLayer : public TextFileLayer {
public:
	static Ref<CreditLayer> create() { return make<CreditLayer>(); }
	bool init() override;
};
