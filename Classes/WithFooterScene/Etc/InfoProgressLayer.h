// Black over the whole screen while a page of the news or the help loads.
#pragma once

#include "engine/scene/Label.h"
#include "engine/scene/Layer.h"
#include "util/Game.h"

class InfoProgressLayer : public Layer {
public:
	/// The text with dots that come and go, or the loading animation.
	enum Style { dots = 0, animation = 1 };

	static Ref<InfoProgressLayer> create(std::string_view text, int style);
	bool init(std::string_view text, int style);

	/// Puts it into the running scene.
	void show();
	/// Removes the one that was shown first; harmless when there is none.
	static void removeCurrentProgress();

private:
	void addDot(float);

	std::string text_;
	Weak<Label> label_;
	int dotCount_ = 0;
};
