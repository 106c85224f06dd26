// The talk player in a small window with one face, which leaves the screen that it explains in sight. It has no
// balloons and can't be skipped.
#pragma once

#include "Classes/Adventure/AdventureController.h"

class TutorialTalkController : public AdventureController {
public:
	static Ref<TutorialTalkController> create() { return make<TutorialTalkController>(); }

	/// Moves the text; before `initWithStepData`.
	void setViewStartPos(Point offset) { textOffset_ = offset; }

protected:
	void initEx() override;
	/// The file of the crest behind the faces; "" for none.
	virtual std::string getCrest() const { return {}; }

private:
	Point textOffset_;
};
