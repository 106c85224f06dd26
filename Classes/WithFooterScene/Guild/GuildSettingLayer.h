// A guild's officers change its name, message, mood, times of war and how it takes members. The page edits a copy,
// which is sent as a whole; leaving with changes asks first.
#pragma once

#include "Classes/WithFooterScene/Guild/GuildHabitsPage.h"
#include "engine/ui/EditBox.h"

class GuildSettingLayer : public GuildHabitsPage, public EditBoxOwner {
public:
	void onEnterTransitionDidFinish() override;
	bool touchesFooterButton(int pageID, Dictionary* param) override;
	void editBoxEditingDidEnd(EditBox* box) override;

private:
	using Self = GuildSettingLayer;
	struct Settings {
		std::string name, message;
		int recruitType = 0;

		bool operator==(const Settings&) const = default;
	};

	/// As the server has them.
	static std::pair<Settings, Habits> getCurrent();
	bool isChanged() const { return std::pair(settings_, habits_) != getCurrent(); }
	int getTakenTime(std::size_t changed) const override { return habits_.times[1 - changed]; }

	void reloadView();
	void onRecruit(Widget* button);
	void onEditName();
	void onEditMessage();
	void onComplete();
	void onHttpSuccess();
	void onCancel();
	void onLeave() override;

	Settings settings_;
	Ref<EditBox> nameBox_, messageBox_;
};
