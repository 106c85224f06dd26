// Asks which endless quest's ranking the player wants to see.
#pragma once

#include "Classes/kamostudioUtil/kamostudioBasePopup.h"

class RankingSelectDialogEndlessQuest : public kamostudioBasePopup {
public:
	/// `onChoice` gets the place of the chosen name.
	static Ref<RankingSelectDialogEndlessQuest> create(const std::vector<std::string>& names, Callback<int> onChoice);

	void keyBackClicked() override;

private:
	void setQuestButtonList(const std::vector<std::string>& names);
	void onSelect(Widget* button);
	void onClose() { removeFromParent(); }

	Callback<int> onChoice_;
};
