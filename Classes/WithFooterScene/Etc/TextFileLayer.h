// The base of the popups that show a long text of the download folder: the credits and the terms of use.
#pragma once

#include "Classes/kamostudioUtil/kamostudioBasePopup.h"

class TextFileLayer : public Layer {
public:
	/// Puts it into the running scene.
	void show();

	void onEnter() override;
	void onExit() override;
	bool touchBegan(Touch&) override { return true; }

protected:
	/// A missing file shows an empty text.
	void open(std::string_view title, const std::string& file);
	/// The popup's button.
	virtual void onButton() { removeFromParent(); }

private:
	void onPush(Object* button);

	Ref<kamostudioBasePopup> popup_;
};
