// Moves an account from another device to this one, with the code and the password that were made there.
#pragma once

#include "engine/scene/Layer.h"
#include "engine/scene/Scene.h"
#include "engine/ui/EditBox.h"
#include "engine/ui/LayoutGroup.h"
#include "util/Game.h"

class TakeOverCodeScene : public Layer {
public:
	static Ref<Scene> scene();

	void onEnterTransitionDidFinish() override;
	void keyBackClicked() override;

private:
	Ref<EditBox> makeEditBox(std::string_view panel, int tag, std::string_view placeholder);
	void onReturn();
	void onBack();
	void onTop();
	void onHttpSuccess();

	Ref<LayoutGroup> group_;
	Ref<EditBox> codeBox_, passwordBox_;
};
