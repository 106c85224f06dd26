/*
 * Talks to a chat server over HTTP, one request at a time, and keeps the messages, the queue of
 * posts and the last number read. drive runs onUpdate, which picks the next step: look up the
 * user, post the head of the queue, or poll. Each request's tag names its kind;
 * callbackHttpRequest passes a good reply to endConnect by that tag and a failed one to onFailure.
 * userGet must come first, since it brings the end point and room id from which the chat requests
 * are built.
 */
#include "Classes/WithFooterScene/Common/Chat/ChatAPIManager.h"

#include "engine/base/Clock.h"
#include "engine/net/Http.h"
#include "engine/scene/Stage.h"
#include "engine/storage/Archive.h"
#include "engine/storage/Settings.h"
#include "model/Records.h"
#include "net/KamoronExt.h"
#include "net/QVDataPool.h"
#include "util/AppUtil.h"
#include "util/PicoJson.h"
#include "util/comController.h"

// The kinds of request, which are their tags.
static constexpr char userKind[] = "uc.user.get", roomKind[] = "cc.chat.get", messagesKind[] = "cc.chat.message.get",
                      postKind[] = "cc.chat.message.create", readKind[] = "uc.user.chat.update";
static constexpr char lastReadKey[] = "DEFAULTS_KEY_LAST_READ_NUMBER";

// In seconds.
static constexpr float pollInterval = 10, failurePause = 10, postInterval = 4, longestOutage = 60;

static Ref<Dictionary> getCredentials()
{
	return dataPool().getJsonDictionary("pc.chatapi_token_json");
}

static std::string getGuildID()
{
	return textOf(dataPool().get("guild.id"));
}

ChatAPIManager& ChatAPIManager::getInstance()
{
	// The Ref lives on the heap and is not deleted, so the manager outlasts the destruction of
	// statics at exit.
	static const auto* const instance = new Ref<ChatAPIManager>(new ChatAPIManager);
	return **instance;
}

ChatAPIManager::ChatAPIManager() : lastReadNumber_(settings::getInt(lastReadKey))
{
	LOG_DEBUG("loadLastReadNumber num=%d", lastReadNumber_);
}

// --- running ---------------------------------------------------------------------------------------------------------

bool ChatAPIManager::checkRequiredParameter()
{
	const Ref<Dictionary> credentials = getCredentials();
	return credentials && credentials->has("userToken") && credentials->has("userEndPointUrl");
}

// Sends nothing itself: the first request leaves from a later onUpdate. Without token and address
// it returns false and leaves isStarted_ as it was.
bool ChatAPIManager::startChat()
{
	if (!checkRequiredParameter())
		return false;
	isStarted_ = true;
	return true;
}

// Forgets the room, the messages and the queued posts, so that onUpdate begins again with userGet.
// Token and addresses are emptied because their getters read the credentials again only then. The
// read number falls to 0 together with highestNumber_, or the new room's first messages could pass
// for read.
void ChatAPIManager::restartChat()
{
	isReady_ = isRestartRequested_ = hasFirstMessages_ = false;
	for (std::string* const text : {&userToken_, &userEndPoint_, &chatEndPoint_, &chatID_})
		text->clear();
	messageStore_.clear();
	messageList_.clear();
	highestNumber_ = 0;
	guild_.reset();
	++restartCount_;
	saveLastReadNumber(0);
	clearMessageAll();
	startChat();
}

void ChatAPIManager::drive(float seconds)
{
	const double now = Stage::get().getSeconds();
	// Several callers may drive the manager in one frame. The stage's time lets just the first
	// through, so the timers don't run at double speed.
	if (std::exchange(drivenAt_, now) != now)
		onUpdate(seconds);
}

void ChatAPIManager::onUpdate(float seconds)
{
	// This clock and that of the outage also run while a request is under way; the poll timer and
	// the pause stand still then.
	postPause_ -= seconds;
	if (outage_)
		*outage_ += seconds;
	if (!isStarted_ || isInFlight_)
		return;
	// A change of guild starts the chat anew, and posts queued under the old guild are dropped
	// with it.
	if (isRestartRequested_ || (guild_ && *guild_ != getGuildID()))
		restartChat();
	if (!guild_)
		guild_ = getGuildID();
	if (isReady_ && !isSending())
		timer_ += seconds;
	// A pause holds back lookups, posts and polls alike. The update that uses it up still returns,
	// so a request leaves one update later at the earliest.
	if (pause_ > 0) {
		pause_ -= seconds;
		return;
	}

	if (!isReady_) {
		userGet();
	} else if (sendStep_ == SendStep::waiting) {
		if (postPause_ <= 0)
			chatCreateMessage(sendQueue_.front());
	} else if (timer_ >= pollInterval) {
		// Without the newest messages there is no number to go on from.
		if (hasFirstMessages_)
			chatGetMessageDiff();
		else
			chatGetMessage();
	}
}

// --- writing ---------------------------------------------------------------------------------------------------------

void ChatAPIManager::requestSendMessage(const std::string& text)
{
	const std::string guild = getGuildID();
	if (text.empty() || guild.empty())
		return;
	// With posts already queued, the first may be on the wire, so the step is left alone. Setting
	// the guild here, if there is none yet, ties the post to it: should the guild change before
	// the next update, the chat restarts and the post is dropped instead of reaching the new room.
	if (sendQueue_.empty()) {
		guild_ = guild_.value_or(guild);
		sendStep_ = SendStep::waiting;
		timer_ = 0;
	}
	sendQueue_.push_back(text);
	LOG_DEBUG("requestSendMessage message=%s,count=%d", text.c_str(), int(sendQueue_.size()));
}

void ChatAPIManager::onCheerSuccess(const std::string& name)
{
	requestSendMessage(format("%sさんを応援しました！", name.c_str()));
}

void ChatAPIManager::onAppealSuccess()
{
	requestSendMessage("応援お願いします！");
}

void ChatAPIManager::onRookieRecovery(int warPoints)
{
	requestSendMessage(format("援軍、到着しました！今こそ勝機です！（ギルド員全員の戦Pが%d回復！）", warPoints));
}

// Drops the head of the queue, which is the post that was just confirmed, and goes back to polling
// once none is left.
void ChatAPIManager::clearMessage()
{
	if (!sendQueue_.empty())
		sendQueue_.pop_front();
	sendStep_ = sendQueue_.empty() ? SendStep::polling : SendStep::waiting;
}

void ChatAPIManager::clearMessageAll()
{
	sendQueue_.clear();
	sendStep_ = SendStep::polling;
}

// --- reading ---------------------------------------------------------------------------------------------------------

bool ChatAPIManager::isNewMessage()
{
	// While a view is open all messages count as read, so the answer is then false.
	if (viewerCount_ > 0)
		saveLastReadNumber(highestNumber_);
	return lastReadNumber_ < highestNumber_;
}

void ChatAPIManager::setPaulingState(bool isReading)
{
	// A count and not a flag, since views may overlap: with two open, closing one goes from 2 to
	// 1, and messages still count as read.
	const int before = std::exchange(viewerCount_, viewerCount_ + (isReading ? 1 : -1));
	LOG_DEBUG("setPaulingState count=%d->%d", before, viewerCount_);
	saveLastReadNumber(highestNumber_); // also of what came while the view was open
}

void ChatAPIManager::saveLastReadNumber(int number)
{
	// isNewMessage comes through here at each call while a view is open; an unchanged number must
	// not write the settings every time.
	if (std::exchange(lastReadNumber_, number) == number)
		return;
	LOG_DEBUG("saveLastReadNumber num=%d", number);
	settings::setInt(lastReadKey, number);
	settings::flush();
}

const std::string& ChatAPIManager::getMyChatTag()
{
	if (myTag_.empty())
		myTag_ = Records::getText(getCredentials(), "tagName");
	return myTag_;
}

std::string ChatAPIManager::escapeMessage(std::string text)
{
	// The ampersand first, so that what was escaped twice comes out plain too.
	static constexpr std::pair<std::string_view, char> entities[] = {{"&amp;", '&'},   {"&quot;", '"'}, {"&#39;", '\''},
	                                                                 {"&apos;", '\''}, {"&lt;", '<'},   {"&gt;", '>'}};
	// One pass for each entity in the table's order: "&amp;lt;" becomes "&lt;" in the first pass
	// and "<" in the fifth. A character just put in can begin the next match, so "&amp;amp;"
	// shrinks to "&" within a single pass.
	for (const auto& [entity, character] : entities) {
		std::string plain;
		for (const char next : text) {
			plain += next;
			if (plain.ends_with(entity))
				plain.replace(plain.size() - entity.size(), entity.size(), 1, character);
		}
		text = std::move(plain);
	}
	return text;
}

// --- requests --------------------------------------------------------------------------------------------------------

const std::string& ChatAPIManager::getUserToken()
{
	if (userToken_.empty())
		userToken_ = Records::getText(getCredentials(), "userToken");
	return userToken_;
}

const std::string& ChatAPIManager::getUserEndPoint()
{
	// Blanks are taken out before the address is kept. While the result is empty, each call looks
	// it up again.
	if (userEndPoint_.empty())
		userEndPoint_ = replaceAll(Records::getText(getCredentials(), "userEndPointUrl"), " ", "");
	return userEndPoint_;
}

static std::string getUserIPAddress()
{
	const std::string address = getIPAddress().value_or("");
	return address.empty() ? "0.0.0.0" : address;
}

void ChatAPIManager::userGet()
{
	send(userKind,
	     format("%s/user?getChatEntry=1&getFriendEntry=1&getBlockEntry=0&getStampEntry=0", getUserEndPoint().c_str()));
}

void ChatAPIManager::chatGet()
{
	send(roomKind, format("%s/chat/%s", chatEndPoint_.c_str(), chatID_.c_str()));
}

void ChatAPIManager::chatGetMessage()
{
	// Descending order with a count brings the newest 30; ascending, the same count would bring
	// the oldest.
	static constexpr int newest = 30;
	timer_ = 0;
	send(messagesKind, format("%s/chat/message/%s?sortBy=messageNumber&sortOrder=desc&count=%d", chatEndPoint_.c_str(),
	                          chatID_.c_str(), newest));
}

// Asks from highestNumber_ itself onwards. Should that message come again, it replaces its own
// entry in messageStore_ and isn't doubled.
void ChatAPIManager::chatGetMessageDiff()
{
	timer_ = 0;
	send(messagesKind, format("%s/chat/message/%s?sortBy=messageNumber&sortOrder=asc&startMessageNumber=%d",
	                          chatEndPoint_.c_str(), chatID_.c_str(), highestNumber_));
}

void ChatAPIManager::chatCreateMessage(const std::string& text)
{
	const Ref<Dictionary> body = Dictionary::create();
	body->set("messageData", text);
	body->set("userIpAddress", getUserIPAddress());
	// The text stays at the head of the queue until onPosted, so that onFailure can set the step
	// back to waiting for another try.
	sendStep_ = SendStep::onTheWire;
	send(postKind, format("%s/chat/message/%s/0", chatEndPoint_.c_str(), chatID_.c_str()), body);
}

void ChatAPIManager::chatUpdate()
{
	// With no message there is no number to report as read.
	if (highestNumber_ <= 0)
		return;
	const Ref<Dictionary> body = Dictionary::create();
	body->set("chatReadMessageNumber", std::to_string(highestNumber_));
	send(readKind, format("%s/user/chat/%s", getUserEndPoint().c_str(), chatID_.c_str()), body);
}

void ChatAPIManager::send(std::string_view kind, const std::string& url, const Dictionary* body)
{
	static constexpr double connectSeconds = 2, wholeSeconds = 3;
	static constexpr std::size_t mostBytes = 1 << 20;

	const Ref<HttpRequest> request = HttpRequest::create();
	std::vector<std::string> headers{"X-HTTP-USER-TOKEN: " + getUserToken()};
	if (body) {
		headers.emplace_back("Content-Type: application/json");
		// The read mark is a PUT and a post is a POST; requests without a body keep the default
		// method.
		request->setMethod(kind == readKind ? HttpRequest::Method::put : HttpRequest::Method::post);
		request->setBody(AppUtil::createJsonString(body));
	}
	request->setUrl(url);
	request->setHeaders(std::move(headers));
	request->setTag(std::string(kind));
	request->setTimeLimits(connectSeconds, wholeSeconds);
	request->setMostBytes(mostBytes);
	request->setReply({this, &ChatAPIManager::callbackHttpRequest});
	// Raised before the send, so that a reply delivered during the call could still clear it.
	isInFlight_ = true;
	http::send(request);
}

// --- replies ---------------------------------------------------------------------------------------------------------

/// Deflated or plain; null for anything but a JSON object.
static Ref<Dictionary> parseReply(const std::string& body)
{
	// Four MiB for the unpacked text, against the one MiB that send sets on the request.
	static constexpr std::size_t mostBytes = 4 << 20;
	const std::optional<std::string> inflated = inflate(body, mostBytes);
	// If inflating fails or yields nothing, the body is taken as plain text.
	const std::string& text = inflated && !inflated->empty() ? *inflated : body;
	return trim(text).starts_with('{') ? PicoJson::parseObject(text) : nullptr;
}

void ChatAPIManager::callbackHttpRequest(HttpRequest* request, HttpReply* reply)
{
	static constexpr int firstErrorStatus = 400;
	static constexpr char staleToken[] = "17"; // how its codes end

	// Cleared first, because endConnect may send the next request from within this call and raise
	// it again.
	isInFlight_ = false;
	const Ref<Dictionary> answer = parseReply(reply->body);
	const bool isRefused = reply->status >= firstErrorStatus;
	if (isRefused)
		pause_ = failurePause;

	// The code is looked at before the status, so one such as "40117" asks for a restart whatever
	// the status is. The restart itself waits for the next onUpdate, which checks for it ahead of
	// the pause.
	if (Records::getText(answer, "errorCode").ends_with(staleToken)) {
		isRestartRequested_ = true;
		if (!isReady_)
			pause_ = failurePause; // starting anew is what it has just tried
	} else if (isRefused || reply->status == 0) {
		// Status 0 lies below every HTTP status. It counts as a failure but not as a refusal, so a
		// post may be tried again.
		onFailure(isRefused);
	} else {
		outage_.reset();
		endConnect(request->getTag(), answer);
	}
}

// Sorts failures by weight. A refusal, or an outage of more than 60 seconds, drops all queued
// posts; a shorter failure sets the post on the wire back to waiting, to go out again after 4
// seconds. The first failure starts the outage at 0, onUpdate adds to it, and a good reply ends
// it.
void ChatAPIManager::onFailure(bool isRefused)
{
	outage_ = outage_.value_or(0);
	const bool isOutage = *outage_ > longestOutage;
	// errorMark_ keeps the number at which the last error record was made. Further failures at
	// message 120 add no second one; that takes a change of highestNumber_.
	if (isOutage && std::exchange(errorMark_, highestNumber_) != highestNumber_) {
		// Read before createSystemErrorData counts it down, so that the key in the store and the
		// number in the record agree.
		const int number = nextLocalNumber_;
		messageStore_[number] = createSystemErrorData("<ERROR_CONNECT>", highestNumber_);
		updateMessageList();
	}

	if (isRefused || isOutage) {
		clearMessageAll();
	} else if (sendStep_ == SendStep::onTheWire) {
		sendStep_ = SendStep::waiting;
		postPause_ = postInterval;
	}
	// A short failure in a known room needs no pause: a poll has set timer_ back to 0, and a post
	// has its postPause_.
	if (isOutage || !isReady_)
		pause_ = failurePause;
}

void ChatAPIManager::endConnect(const std::string& kind, const Dictionary* reply)
{
	if (kind == userKind) {
		const Dictionary* const room =
		    comController::getArrayParamDict(comController::getDictParamArray(reply, "chatEntry"), 0);
		// A user without a chat entry is asked for again after the pause, as isReady_ is still
		// false.
		if (!room) {
			pause_ = failurePause;
			return;
		}
		chatEndPoint_ = Records::getText(room, "chatEndPointUrl");
		chatID_ = Records::getText(room, "chatId");
		chatGet();
	} else if (kind == roomKind) {
		isReady_ = true;
		chatGetMessage();
	} else if (kind == messagesKind) {
		onMessages(comController::getDictParamArray(reply, "entry"));
	} else if (kind == postKind) {
		onPosted();
	}
}

/// Leaves room between two messages for the client's own records.
static std::string getSortKey(int number, int after = 0)
{
	// Message 12 gets 1200 and a client record after it 1201, which lies before message 13 with
	// 1300. The product is taken in 64 bits, as a large int times 100 would overflow.
	return std::to_string(std::int64_t(number) * 100 + after);
}

void ChatAPIManager::onMessages(const Array* entries)
{
	if (!entries)
		return;
	// Set for an empty list too, so a room without messages is polled by chatGetMessageDiff from
	// number 0.
	hasFirstMessages_ = true;
	for (const Ref<Object>& entry : *entries) {
		auto* const record = as<Dictionary>(entry);
		if (!record)
			continue;
		const int number = intOf(record->get("messageNumber"));
		record->set("sort", getSortKey(number));
		messageStore_[number] = record;
	}
	// The read number goes to the server only when the list has grown, so a poll without news
	// causes no further request.
	if (updateMessageList())
		chatUpdate();
}

void ChatAPIManager::onPosted()
{
	clearMessage();
	// Keeps the next queued post at least 4 seconds behind this one.
	postPause_ = postInterval;
	LOG_DEBUG("投稿成功? 残り=%d,step=%d", int(sendQueue_.size()), int(sendStep_));
	if (sendQueue_.empty())
		timer_ = pollInterval; // the player sees his post at once
}

Ref<Dictionary> ChatAPIManager::createSystemErrorData(const std::string& text, int originalNumber)
{
	const clock::Date now = clock::toDate(clock::getUnixSeconds());
	Ref<Dictionary> record = Dictionary::create();
	record->set("createAt",
	            format("%d-%02d-%02d %02d:%02d:%02d", now.year, now.month, now.day, now.hour, now.minute, now.second));
	record->set("messageData", text);
	record->set("messageNumber", std::to_string(nextLocalNumber_--));
	record->set("originalMessageNumber", std::to_string(originalNumber));
	// Sorts the record right after the message that was the highest when it was made.
	record->set("sort", getSortKey(originalNumber, 1));
	record->set("messageStatus", "0");
	for (const char* const key : {"nickName", "tagName", "userEndPointUrl"})
		record->set(key, "");
	return record;
}

bool ChatAPIManager::updateMessageList()
{
	// The list has one entry for each number in the store, so equal sizes mean that no new number
	// came in; a message sent again is no news. Past this line the store can't be empty, which
	// rbegin below relies on.
	if (messageStore_.size() <= messageList_.size())
		return false;
	messageList_.clear();
	for (const auto& [number, record] : messageStore_)
		messageList_.push_back(record);
	// Newest first, compared as numbers: as text, "900" would come before "1000".
	std::ranges::sort(messageList_, std::greater(),
	                  [](const Ref<Dictionary>& record) { return int64Of(record->get("sort")); });
	// The store is ordered by number, so its last key is the highest. The floor of 0 keeps a
	// negative key from becoming the start of the next poll.
	highestNumber_ = std::max(messageStore_.rbegin()->first, 0);
	return true;
}
