// The player's possible answers in a talk of the tutorial: one to five buttons.
//
//     const Ref<TutorialChoice> choice = TutorialChoice::create({this, &Step::onAnswer}, {"はい", "いいえ"});
//     addChild(choice);
//     choice->start();
//
// It stays after the answer; its owner hides or removes it.
#pragma once

#include "engine/scene/Layer.h"
#include "engine/ui/LayoutGroup.h"
#include "util/Game.h"

class TutorialChoice : public Layer {
public:
	using Texts = std::vector<std::string>;

	static Ref<TutorialChoice> create(Callback<TutorialChoice*> onAnswer = {}, Texts answers = {});
	bool init() override;

	void setChoiceCallback(Callback<TutorialChoice*> onAnswer) { onAnswer_ = onAnswer; }
	/// The answers of both lists, from top to bottom.
	void setChoiceText(Texts answers, const Texts& more = {});
	/// 0xRRGGBB by answer; there may be fewer.
	void setChoiceColor(std::vector<int> colors) { colors_ = std::move(colors); }

	/// Lays the buttons out.
	void start();
	void setEnabled(bool enabled);

	/// From 0, in the order of the texts; −1 and "" before the answer.
	int getChoiceNum() const { return chosen_; }
	std::string getChoiceText() const;

private:
	void onChoiceButton(Widget* button);

	Ref<LayoutGroup> layout_;
	Texts answers_;
	std::vector<int> colors_;
	int chosen_ = -1;
	Callback<TutorialChoice*> onAnswer_;
};
