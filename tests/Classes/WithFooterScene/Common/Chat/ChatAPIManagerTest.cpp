// The chat client against a service that answers as the test says.
#include "Classes/WithFooterScene/Common/Chat/ChatAPIManager.h"

#include "Classes/WithFooterScene/Common/Chat/ChatTalkData.h"
#include "tests/net/Road.h"

#include <gmock/gmock.h>

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using testing::StartsWith;

namespace {

// The client talks to a loopback server, and serve() plays the service. Tests move the time with
// pass() and compare the requests it returns. What serve() shares with the test is kept behind the
// mutex.
class ChatAPIManagerTest : public RoadTest {
protected:
	ChatAPIManagerTest()
	{
		clock::setUnixSeconds(now);
		const Ref<Dictionary> player = Dictionary::create();
		// The player's data names this server as the address, so the client's first request
		// already arrives at serve().
		player->set("chatapi_token_json",
		            R"({"userToken": "secret", "tagName": "me", "userEndPointUrl": " )" + service.getUrl("") + R"("})");
		dataPool().getPoolDictionary()->set("pc", player);
		enterGuild("1001");
		chat = new ChatAPIManager;
		chat->startChat();
	}
	// Stops the traffic before the members go, as a late request would reach a server and a mutex
	// that no longer exist.
	~ChatAPIManagerTest() override { http::stop(); }

	// Puts a whole new guild record into the pool; an empty id stands for no guild.
	static void enterGuild(const char* id)
	{
		const Ref<Dictionary> guild = Dictionary::create();
		guild->set("id", id);
		dataPool().getPoolDictionary()->set("guild", guild);
	}

	/// Answers the requests that were made meanwhile, without their headers.
	std::vector<std::string> pass(int seconds)
	{
		// Clock and client move together, one second at a time, and each step waits for the
		// network before the next.
		for (int i = 0; i < seconds; ++i) {
			clock::setUnixSeconds(++now);
			chat->onUpdate(1);
			wait();
		}
		const std::scoped_lock lock(mutex);
		// Hands the list over and leaves an empty one, so a request appears in one pass() only.
		return std::exchange(heard, {});
	}
	/// A whole HTTP reply to every request; "" is none at all.
	void setTrouble(std::optional<std::string> reply)
	{
		const std::scoped_lock lock(mutex);
		trouble = std::move(reply);
	}

	std::string serve(const std::string& request)
	{
		const std::scoped_lock lock(mutex);
		EXPECT_THAT(request, HasSubstr("X-HTTP-USER-TOKEN: secret\r\n"));
		// Joins the request line, without its HTTP version, and the body, as in PUT
		// /user/chat/7{"chatReadMessageNumber":"10"}.
		heard.push_back(request.substr(0, request.find(" HTTP/")) + request.substr(request.find("\r\n\r\n") + 4));
		// Asked after the request was noted, so that failed attempts are counted too.
		if (trouble)
			return *trouble;
		if (request.starts_with("GET /user?"))
			return makeHttp(R"({"chatEntry": [{"chatId": "7", "chatEndPointUrl": ")" + service.getUrl("") + R"("}]})");
		// The bare 3 is no message and must be skipped. The numbers are texts: compared as such,
		// "9" would come after "10".
		return makeHttp(R"({"entry": [{"messageNumber": "9"}, 3, {"messageNumber": "10"}]})");
	}

	std::int64_t now = 1'500'000'000;
	std::mutex mutex;
	std::vector<std::string> heard;
	std::optional<std::string> trouble;
	LogCatcher log;
	// Stands below the members that serve() uses: they are built before the server and destroyed
	// after it.
	LoopbackServer service{[this](const std::string& request) { return serve(request); }};
	Ref<ChatAPIManager> chat;
};

TEST_F(ChatAPIManagerTest, FindsTheRoomAndPolls)
{
	// The first second runs the whole chain: find the room, open it, fetch the newest 30 messages,
	// report 10 as read.
	EXPECT_THAT(pass(1), ElementsAre("GET /user?getChatEntry=1&getFriendEntry=1&getBlockEntry=0&getStampEntry=0",
	                                 "GET /chat/7", "GET /chat/message/7?sortBy=messageNumber&sortOrder=desc&count=30",
	                                 R"(PUT /user/chat/7{"chatReadMessageNumber":"10"})"));
	ASSERT_EQ(chat->getMessageCount(), 2);
	EXPECT_EQ(textOf(chat->getMessageList()[0]->get("sort")), "1000");
	// Polls are ten seconds apart: nine pass in silence, the tenth asks for what follows number
	// 10.
	EXPECT_THAT(pass(9), IsEmpty());
	EXPECT_THAT(pass(1), ElementsAre("GET /chat/message/7?sortBy=messageNumber&sortOrder=asc&startMessageNumber=10"));

	EXPECT_TRUE(chat->isNewMessage());
	// Switching on and off again is enough to count the messages as read and to store 10 as the
	// last one.
	chat->setPaulingState(true);
	chat->setPaulingState(false);
	EXPECT_FALSE(chat->isNewMessage());
	EXPECT_EQ(settings::getInt("DEFAULTS_KEY_LAST_READ_NUMBER"), 10);
	chat->closeChat();
	pass(1);
	EXPECT_TRUE(chat->isNewMessage()) << "after a restart all is unread";
	EXPECT_FALSE(log.has("secret"));
}

TEST_F(ChatAPIManagerTest, PostsKeepTheirDistance)
{
	pass(1);
	// The empty text is never sent, so two posts are left.
	for (const char* const text : {"一", "", "二"})
		chat->requestSendMessage(text);
	// The second post still waits after four seconds.
	EXPECT_THAT(pass(4), ElementsAre(StartsWith(R"(POST /chat/message/7/0{"messageData":"一","userIpAddress":")")));
	EXPECT_TRUE(chat->isSending());
	// The distance between posts must not depend on the clock, or "二" would now wait for another
	// hour.
	now -= 3600; // somebody sets the clock back
	EXPECT_THAT(pass(2), ElementsAre(HasSubstr("二"), HasSubstr("startMessageNumber")));
	EXPECT_FALSE(chat->isSending());
}

TEST_F(ChatAPIManagerTest, PostsStayWithTheirGuild)
{
	pass(1);
	chat->requestSendMessage("一");
	// The post is still waiting when the guild changes, so it is dropped and not sent to the new
	// one.
	enterGuild("1002");
	EXPECT_THAT(pass(6), Not(Contains(StartsWith("POST")))) << "it was for the first one";
	enterGuild("");
	// Without a guild the text isn't kept for the next one either.
	chat->requestSendMessage("二");
	enterGuild("1002");
	EXPECT_THAT(pass(6), Not(Contains(StartsWith("POST"))));
	// Shows that posting works in this guild, so the silence before was no general failure.
	chat->requestSendMessage("三");
	EXPECT_THAT(pass(6), Contains(StartsWith("POST")));
	dataPool().getDictionary("guild")->set("id", 1003); // servers write numbers, too
	pass(1);
	chat->requestSendMessage("四");
	EXPECT_THAT(pass(6), Contains(StartsWith("POST")));
}

TEST_F(ChatAPIManagerTest, SilenceKeepsAPostAndARefusalDropsIt)
{
	pass(1);
	setTrouble("");
	chat->requestSendMessage("一");
	// Without an answer the same post is tried again, here twice in five seconds.
	EXPECT_THAT(pass(5), ElementsAre(HasSubstr("一"), HasSubstr("一")));
	EXPECT_TRUE(chat->isSending());

	setTrouble(makeHttp("<html>", "500 Broken"));
	chat->requestSendMessage("二");
	// The answer 500 ends it: "一" goes out once more and is given up, and "二", waiting behind it,
	// is dropped unsent.
	EXPECT_THAT(pass(12), ElementsAre(HasSubstr("一")));
	EXPECT_FALSE(chat->isSending());
}

TEST_F(ChatAPIManagerTest, AnOutageIsNotedOnceAboveTheNewestMessage)
{
	pass(1);
	setTrouble("");
	// About a minute without answers isn't worth a note yet; after 165 seconds there is exactly
	// one.
	pass(65);
	EXPECT_EQ(chat->getMessageCount(), 2);
	pass(100);
	ASSERT_EQ(chat->getMessageCount(), 3);
	EXPECT_EQ(textOf(chat->getMessageList()[0]->get("messageData")), "<ERROR_CONNECT>");
	// The note comes first in the list but has no part in the numbering, so the next poll still
	// starts at 10.
	EXPECT_EQ(chat->getHighestMessageNumber(), 10);
}

TEST_F(ChatAPIManagerTest, NeverAsksWithoutAPause)
{
	// No answer, two refusals, an error inside a good reply, no room, and a body that isn't JSON.
	// The same client goes through all of them in turn.
	for (const std::string& reply :
	     {std::string(), makeHttp("", "503 Away"), makeHttp(R"({"errorCode": "1017"})", "401 No"),
	      makeHttp(R"({"errorCode": "17"})"), makeHttp(R"({"chatEntry": []})"), makeHttp("\x78\x9c rubbish")}) {
		setTrouble(reply);
		// Two requests in 22 seconds, whatever went wrong.
		EXPECT_EQ(pass(22).size(), 2u) << reply;
		EXPECT_FALSE(chat->isReady());
	}
}

TEST_F(ChatAPIManagerTest, MessagesAsTheyAreShown)
{
	// Entities are resolved until none are left, so "&amp;amp;amp;" ends as "&". Notices such as
	// <E:name> are recognized before that: a player who types one gets it shown as plain text. A
	// notice cut off after the colon has an empty name.
	const struct {
		const char *raw, *shown;
		ChatTalkData::ColorType color = ChatTalkData::member;
	} cases[] = {{"&amp;lt;b&gt; &quot;&#39;&apos; &amp;amp;amp;", "<b> \"'' &"},
	             {"&lt;E:偽&gt;", "<E:偽>"},
	             {"<E:小夜>", "小夜さんがギルドに加入しました"},
	             {"<L:小夜>", "小夜さんがギルドから退団しました"},
	             {"<E:", "さんがギルドに加入しました"},
	             {"<E", ""},
	             {"小夜さんを応援しました！", "小夜さんを応援しました！", ChatTalkData::cheer},
	             {"を応援しました！を応援しました！", "を応援しました！を応援しました！"}};
	const Ref<Dictionary> record = Dictionary::create();
	record->set("tagName", "somebody");
	for (const auto& [raw, shown, color] : cases) {
		record->set("messageData", raw);
		const Ref<ChatTalkData> talk = ChatTalkData::createWithDictionary(record);
		EXPECT_EQ(talk->text, shown);
		EXPECT_EQ(talk->getColorType(), color) << raw;
	}

	record->set("createAt", "2015-02-01 09:05:00");
	const std::int64_t written = clock::toUnixSeconds({2015, 2, 1, 9, 5});
	// Age counts, not the calendar day: 23 hours later it is already the next day, yet the time is
	// shown. From there on it is "昨日", and after two days the date.
	for (const auto& [hours, text] : {std::pair(23, "09:05"), {25, "昨日"}, {49, "02/01"}}) {
		clock::setUnixSeconds(written + hours * 3600);
		EXPECT_EQ(ChatTalkData::createWithDictionary(record)->getTimeText(), text);
	}
}

} // namespace
