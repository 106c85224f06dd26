// A guild's home page: its members walking in their camp, chat and news, what it is and what it has won. From here the
// player joins, founds or leaves a guild, and reaches all its other pages.
#pragma once

#include "Classes/WithFooterScene/Common/SocialPage.h"
#include "model/GuildData.h"

class DialogLayer;

class GuildTopLayer : public SocialPage {
public:
	enum class GuildTopMode { own = 0, other = 1, tutorialOwn = 2, tutorialOther = 3 };

	explicit GuildTopLayer(GuildTopMode mode) : mode_(mode) {}
	void onEnterTransitionDidFinish() override;

protected:
	/// Of dialogs, and of the requests that they lead to.
	enum Tag {
		leaveQuestion = 2324,
		join = 2400,
		acceptScout = 2401,
		declineScout = 2402,
		joinAnswer = 3000,
		foundingNotice = 3030,
		founding = 5000,
		leave = 10000,
		applicants = 10001,
		scouting = 10002,
		schedule = 10003,
		scoutAccepted = 24010
	};

	/// Yes or OK of a dialog.
	virtual void onOK(Node* dialog);
	virtual void onNo(Node*) {}
	virtual void onHttpSuccess();

	GuildTopMode mode_;

private:
	using Self = GuildTopLayer;

	// --- building (GuildTopView.cpp) ---
	void reloadGuild();
	void arrange();
	void showButtons();
	void addLobby();
	void reloadView();
	void setRecordHistory();
	void reloadRankView();
	void setGuildMemberRanking();
	void onGuildRank(Widget* button);
	void onTenkaRank(Widget* button);

	// --- joining and leaving ---
	void onApplication();
	void onDecline();
	void onLeave();
	void onJoinAnswered();
	void showDialog(DialogLayer* dialog, Tag tag);
	bool isFounding() const;

	// --- ways on ---
	void onMemberList();
	void openMembers(int listType);
	void onApplicant();
	void onInvitation();
	void onSetting();
	void onSokkosenRecord();
	void onChatMore();
	void onGuildLog();
	void onHttpGuildLogSuccess();
	void onOtherMap();
	void onMap();
	void onTickerTap();
	void onHttpSuccessUnion();

	Ref<GuildData> guild_;
	Weak<Node> camp_;
	std::string leftName_; // of the guild that is being left
	bool isOwnGuild_ = false;
	int sokkoTab_ = 0, tenkaTab_ = 0; // of the awards: SS, S, A, B
};
