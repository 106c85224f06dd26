// A player's skills: three trees, for quests, the guild war and the castle siege. The player raises his own with skill
// points; those of others he only reads. The opener asks the server first (QVAPIHelper::callDirectIndex).
#pragma once

#include "Classes/WithFooterScene/Common/Profile/SkillPopup.h"

class GuildUserData;
class PlayerSkillData;

class UserDirectionPopupLayer : public SkillPopup {
public:
	static constexpr int sceneTag = 7514;

	/// Null is the player himself.
	static Ref<UserDirectionPopupLayer> createWithUserData(GuildUserData* user);
	static Ref<UserDirectionPopupLayer> create() { return createWithUserData(nullptr); }
	/// Puts it into the running scene.
	void show();
	/// The player's own tree; or the introduction, which leads there, while he hasn't seen it.
	static void showOwn();

	/// Is the player's level still too low for skills?
	static bool isLocked();
	static void showLockDialog();

	UserDirectionPopupLayer();
	~UserDirectionPopupLayer() override;
	bool init(GuildUserData* user);
	void keyBackClicked() override;

private:
	void showOwner(const GuildUserData& user);
	Ref<Array> getSkillList(int tab) const;
	void changeView(int tab);
	Ref<Widget> createSkillListView();
	Ref<Widget> createSkillListCell(PlayerSkillData& skill);
	void showOpenSkill(Widget* cell, const PlayerSkillData& skill) const;
	void updateTabAttention();
	int getFreePoints() const;

	void onTab(Widget* button);
	void onSkillCell(Widget* button);
	void onHttpSuccess();
	void onTipsButton();

	Ref<Dictionary> trees_; // by type
	Ref<Array> skills_;     // of the open tab, from the top
	Weak<Widget> listView_;
	int tab_ = -1;
	bool isOther_ = false;
};
