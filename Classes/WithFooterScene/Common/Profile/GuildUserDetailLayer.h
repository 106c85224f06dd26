// Any player's profile, the player's own too, with all that the two may do to each other. It shows the player whom the
// last reply described, so the opener asks first:
//
//     QVAPIHelper::callfriendProfile(playerID, {this, &List::onProfile}, {}, -1);
//     void List::onProfile() { GuildUserDetailLayer::show(GuildUserDetailLayer::comrade, {this, &List::onEvent}); }
#pragma once

#include "engine/scene/Layer.h"
#include "engine/ui/EditBox.h"
#include "util/Game.h"

class GuildUserData;
enum class GuildControlButton;
enum class PlayerControlButton;
namespace engine {
class LayoutGroup;
}

/// What the profile tells its opener.
enum class UserDetailLayerEvent {
	closed = 0,
	friendAdded = 1,
	friendRemoved = 2,
	expelled = 3,
	ledElsewhere = 4, // closed, because it opened another page or the skill tree
	subLeaderAppointed = 5,
	subLeaderDismissed = 6,
	leaderChanged = 7,
	scoutCancelled = 8,
	applicantAnswered = 9 // taken into the guild, or refused
};

class GuildUserDetailLayer : public Layer, public EditBoxOwner {
public:
	/// Who opens it. Only an applicant's profile differs: it can be approved and rejected.
	enum Kind { member = 0, applicant = 1, scouted = 2, comrade = 3, scouting = 4, own = 5, other = 6 };
	using Listener = Callback<GuildUserDetailLayer*, UserDetailLayerEvent>;

	static Ref<GuildUserDetailLayer> create(int kind) { return make<GuildUserDetailLayer>(kind); }
	/// Makes one and puts it into the running scene.
	static Ref<GuildUserDetailLayer> show(int kind, Listener listener = {});
	GuildUserDetailLayer();
	~GuildUserDetailLayer() override;
	bool init(int kind);

	Listener listener;

	void onEnterTransitionDidFinish() override;
	void onExit() override;
	void editBoxEditingDidEnd(EditBox* box) override;

private:
	using Self = GuildUserDetailLayer;
	struct Deed;
	static const Deed deeds[];
	static const Deed* findDeed(int tag);

	// --- what it shows ---
	/// Takes the player whom the last reply described.
	GuildUserData& getOtherUser();
	void showPlayer();
	void showRecords();
	void showButtons();
	/// Leaves no room for lines that another player's message lacks, nor for buttons that aren't shown.
	void closeUp();
	void loadDeck(int index);
	void reloadDeck();
	void updatePlayerMessage(const std::string& message);
	void setButtonEnabled(std::string_view name, bool on);
	void setCloseButtonOnly();
	int getRole() const;
	static int getMyRole();

	// --- what is asked about first, then requested (GuildUserDetailActions.cpp) ---
	void bindButtons();
	void onAction(Widget* button);
	void confirm(int tag);
	void onYes(Node* dialog);
	void onHttpSuccess();
	void finish(const Deed& deed);
	std::string fillIn(const Deed& deed, std::string_view text) const;
	void onGuildMenu();
	void onGuildMenuPush(GuildControlButton entry);

	// --- what leads elsewhere ---
	void onPresent();
	void onGuildInfo();
	void onGuildList();
	void onRanking(Widget* button);
	void onPlayerControl();
	void onPlayerSettingPush(PlayerControlButton entry);
	void onThighSkill();
	void onHttpSuccessSkill();
	/// The request's tag is the page.
	void onHttpSuccessPage();
	void onTouchCard(Widget* slot);
	int onBusyouEvent();
	void leave();

	// --- the player's own message ---
	void onTapEdit();
	void onCommitMessage();
	void onHttpSuccessMessage();

	void onBack() { removeFromParent(); }
	void sendEvent(UserDetailLayerEvent event) { listener(this, event); }

	int kind_ = member;
	Ref<GuildUserData> user_;
	Ref<LayoutGroup> group_;
	Ref<Array> cards_;
	Ref<EditBox> editBox_;
	std::string freeMessage_;
	bool isOwn_ = false, isChanged_ = false;
};
