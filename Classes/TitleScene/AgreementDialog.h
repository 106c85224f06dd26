// Asks for agreement to the terms of use, once for each installation.
#pragma once

#include "Classes/kamostudioUtil/kamostudioBasePopup.h"
#include "engine/armature/Armature.h"

class AgreementDialog : public kamostudioBasePopup {
public:
	static constexpr int dialogTag = 300;

	static Ref<AgreementDialog> create() { return make<AgreementDialog>(); }

	bool init() override;
	void fadeinend() override;
	void onExit() override;

private:
	Ref<Armature> buttonLight_;
};
