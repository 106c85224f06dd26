// The developers' title: starts the game without the downloads, and can delete this device's account and its downloads,
// so that the next start is like the first.
#pragma once

#include "Classes/layer/DialogLayer.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Scene.h"
#include "engine/ui/LayoutGroup.h"
#include "util/Game.h"

class TitleScene : public Layer {
public:
	static Ref<Scene> scene();

	bool init() override;

private:
	void showStartButton();
	void addTestButton(Point place, Callback<Widget*> tap);

	void onStart();
	void onNewGame();
	void onTransferGame();
	void onHttpSuccess();
	void onHttpSuccessNewGame();

	void onDelete();
	void onDebugLogin();
	void onTestDownload();
	void onTestMovie();
	void onYes(DialogLayer* dialog);

	Ref<LayoutGroup> group_;
};
