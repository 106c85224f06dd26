// The client of the chat service, which is not the game server. It finds the guild's room, fetches the newest messages,
// polls for more every ten seconds and sends the player's posts, one request at a time.
//
// It has no clock of its own: it moves on only while a screen that shows chat drives it.
//
//     ChatAPIManager::getInstance().startChat();
//     ChatAPIManager::getInstance().drive(seconds);   // in every frame
#pragma once

#include "util/Game.h"

#include <deque>
#include <map>

namespace engine {
class HttpReply;
class HttpRequest;
} // namespace engine

class ChatAPIManager : public Object {
public:
	/// The game's client, which is never destroyed.
	static ChatAPIManager& getInstance();
	ChatAPIManager();

	// --- running -----------------------------------------------------------------------------------------------------

	/// Has the game server handed over what the chat service asks for?
	static bool checkRequiredParameter();
	/// False, and nothing else, without those credentials.
	bool startChat();
	/// The player has changed guilds: the next update starts anew.
	void closeChat() { isRestartRequested_ = true; }
	/// Forgets room, messages and waiting posts, and reads the credentials again. Comes by itself when the player is in
	/// another guild than before.
	void restartChat();

	/// What screens call in every frame. Several may show chat together; the first call of a frame counts.
	void drive(float seconds);
	/// One step, of so many seconds.
	void onUpdate(float seconds);

	// --- writing -----------------------------------------------------------------------------------------------------

	/// Queues a post for the player's guild; an empty one, or one without a guild, is ignored.
	void requestSendMessage(const std::string& text);
	void onCheerSuccess(const std::string& name);
	void onAppealSuccess();
	void onRookieRecovery(int warPoints);
	/// A post waits or is under way. Screens take no further one meanwhile.
	bool isSending() const { return sendStep_ != SendStep::polling; }

	// --- reading -----------------------------------------------------------------------------------------------------

	/// The records, newest first; ChatTalkData makes them fit to be shown.
	const std::vector<Ref<Dictionary>>& getMessageList() const { return messageList_; }
	int getMessageCount() const { return int(messageList_.size()); }
	/// The room is known, and its messages have been asked for.
	bool isReady() const { return isReady_; }
	int getHighestMessageNumber() const { return highestNumber_; }
	/// Falls by one with each notice of an outage that the client puts among the messages.
	int getNextLocalNumber() const { return nextLocalNumber_; }
	/// Rises with each restart: whoever keeps messages begins anew.
	int getRestartCount() const { return restartCount_; }

	/// Is something unread? While somebody reads, nothing is.
	bool isNewMessage();
	/// A view that counts as reading comes (true) or goes.
	void setPaulingState(bool isReading);

	/// The "tagName" of the player's own messages.
	const std::string& getMyChatTag();
	/// The plain text of one in which the service has written "&amp;" and its kin.
	static std::string escapeMessage(std::string text);

private:
	enum class SendStep { polling = 0, waiting = 10, onTheWire = 20 };

	// --- requests ---
	const std::string& getUserToken();
	const std::string& getUserEndPoint();
	void userGet();
	void chatGet();
	void chatGetMessage();
	void chatGetMessageDiff();
	void chatCreateMessage(const std::string& text);
	void chatUpdate();
	void send(std::string_view kind, const std::string& url, const Dictionary* body = nullptr);

	// --- replies ---
	void callbackHttpRequest(HttpRequest* request, HttpReply* reply);
	void endConnect(const std::string& kind, const Dictionary* reply);
	void onFailure(bool isRefused);
	void onMessages(const Array* entries);
	void onPosted();

	Ref<Dictionary> createSystemErrorData(const std::string& text, int originalNumber);
	bool updateMessageList();
	/// Drops the oldest post.
	void clearMessage();
	void clearMessageAll();
	void saveLastReadNumber(int number);

	std::string userToken_, userEndPoint_, myTag_;
	std::string chatEndPoint_, chatID_;
	bool isStarted_ = false, isReady_ = false, isInFlight_ = false, isRestartRequested_ = false;
	bool hasFirstMessages_ = false;
	float timer_ = 0;                 // toward the next poll
	float pause_ = 0, postPause_ = 0; // left to wait after a failure, and between two posts
	double drivenAt_ = -1;

	std::map<int, Ref<Dictionary>> messageStore_; // by number; the client's own have negative ones
	std::vector<Ref<Dictionary>> messageList_;
	int highestNumber_ = 0, nextLocalNumber_ = -2, lastReadNumber_ = 0, viewerCount_ = 0, restartCount_ = 0;

	std::optional<std::string> guild_; // whose room and posts these are
	std::deque<std::string> sendQueue_;
	SendStep sendStep_ = SendStep::polling;

	std::optional<float> outage_; // how long the service has failed
	int errorMark_ = -1;          // the highest number when the last outage was noted
};
