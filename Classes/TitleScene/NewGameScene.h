// A new player enters his name and, if he has one, the code of whoever has invited him. That makes the account.
#pragma once

#include "engine/scene/Layer.h"
#include "engine/scene/Scene.h"
#include "engine/ui/EditBox.h"
#include "engine/ui/LayoutGroup.h"
#include "util/Game.h"

class NewGameScene : public Layer {
public:
	static Ref<Scene> scene();

	void onEnter() override;

private:
	void initLayer();
	Ref<EditBox> makeEditBox(std::string_view field);
	void showMessages(std::string_view name, std::string_view code);
	/// The code can be entered; not while the application is under review.
	static bool isNeedCodeInput();

	void onReturn();
	void onConfirmOK();
	void send(int request);
	void callNextApi();
	void onHttpSuccess();
	void onHttpError();
	void showRefusal();

	std::string name_, code_, identity_;
	Ref<LayoutGroup> group_;
	Ref<EditBox> nameBox_, codeBox_;
	bool isRequesting_ = false;
	int failed_ = 0; // the request with which Yes goes on; 0 is the first
};
