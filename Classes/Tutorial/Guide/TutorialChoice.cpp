/*
 * Offers the answers of a talk on the numbered buttons of one layout. The texts and colours are
 * set first; start spreads them over the buttons and switches the layer on, which init has left
 * off. A tap stores the answer's index and then calls the owner.
 */
#include "Classes/Tutorial/Guide/TutorialChoice.h"

#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/TouchOrder.h"

Ref<TutorialChoice> TutorialChoice::create(Callback<TutorialChoice*> onAnswer, Texts answers)
{
	Ref<TutorialChoice> choice = make<TutorialChoice>();
	choice->setChoiceCallback(onAnswer);
	choice->setChoiceText(std::move(answers));
	return choice;
}

bool TutorialChoice::init()
{
	// A talk is asked before, but lets all touches pass once it has ended.
	layout_ = ui::loadGroup("7_1_1_choices");
	layout_->setTouchPriority(touchOrder::talk + 2);
	addChild(layout_);
	setEnabled(false);
	return true;
}

void TutorialChoice::setChoiceText(Texts answers, const Texts& more)
{
	answers_ = std::move(answers);
	answers_.insert(answers_.end(), more.begin(), more.end());
}

void TutorialChoice::start()
{
	// Buttons count upward. Four answers stand on 4 to 1, fewer on the lower ones; a fifth goes below them all, on 0.
	static constexpr int stacked = 4;
	const int count = int(answers_.size());
	for (int button = 0; button <= stacked; ++button) {
		// With two answers, button 2 gets answer 0 and button 1 answer 1; buttons 3 and 4 come out
		// negative and button 0 gets 4, so all three are hidden. With five, buttons 4 to 1 get 0
		// to 3 and button 0 gets 4.
		const int answer = button == 0 ? stacked : std::min(count, stacked) - button;
		const bool isShown = answer >= 0 && answer < count;
		const std::string name = format("btn_choice%d", button);
		UIWidgetUtil::setVisible(layout_, name, isShown);
		if (!isShown)
			continue;
		UIWidgetUtil::setLabel(layout_, format("txt_choice%d", button), answers_[answer]);
		// The answer goes along as the button's tag, where onChoiceButton reads it.
		UIWidgetUtil::setButtonSelector(layout_, name, {this, &TutorialChoice::onChoiceButton}, answer);
		if (answer < int(colors_.size()))
			UIWidgetUtil::setColor(layout_, name, colors_[answer]);
	}
	setEnabled(true);
}

void TutorialChoice::setEnabled(bool enabled)
{
	layout_->getRoot()->setEnabled(enabled);
	layout_->setTouchEnabled(enabled);
}

std::string TutorialChoice::getChoiceText() const
{
	return chosen_ >= 0 && chosen_ < int(answers_.size()) ? answers_[chosen_] : "";
}

void TutorialChoice::onChoiceButton(Widget* button)
{
	ui::playTap();
	// Stored before the call, so that the owner can already ask for the number and the text.
	chosen_ = button->getTag();
	onAnswer_(this);
}
