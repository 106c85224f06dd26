// This version is too old to play on: the only way leads to the store.
#pragma once

#include "Classes/kamostudioUtil/kamostudioBasePopup.h"

class VersionCheckPopupLayer : public Layer {
public:
	static Ref<VersionCheckPopupLayer> create() { return make<VersionCheckPopupLayer>(); }
	void show();

	bool init() override;

private:
	void onAppStore();
};
