// Telling the server how the battle has ended, and the ways out of it: to the result screen, or back to the hub.
#pragma once

#include "Classes/battle/Scene/BattlePart.h"

class BattleExit final : public BattlePart {
public:
	using BattlePart::BattlePart;

	/// Sends the result, once, and goes on to the end talk or the result screen.
	void changeResult();
	/// Gives the battle up, tells the server and leaves for the hub.
	void retreat();
	bool isRetreating() const { return report_ == Report::retreat; }

private:
	enum class Report { none, retreat, sent, accepted };

	void sendResult();
	void sendGuildWarResult(int points, int guildPoints, int outcome, Callback<> success, Callback<> error);
	void onQuestEnded();
	void onRaidCheckSuccess() { onResultAccepted(); }
	void onRaidCheckError() { onHttpQuest(); }
	void onResultAccepted();
	void onGuildWarRefused();
	void createPlayerResult();
	void createPlayerResultEx();

	void onHttpHome();
	void onHttpQuest();
	void onHttpRaid();
	void onHttpUnion();
	void onHttpUnionReset();
	void onKassenHttpSuccess();
	void onKassenHttpFailed();

	Report report_ = Report::none;
	bool isTalkOver_ = false; // the result screen opens once the report is accepted too
};
