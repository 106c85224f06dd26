/*
 * Sends requests through a connection and compares what reached the test server, what the
 * callbacks heard, which dialogs appeared and whether the busy overlay went away. A test sets the
 * reply first, starts a request, waits for it and then takes the notes. Taking them empties them,
 * so each check sees what came since the last one. Buttons are pressed by hand on the noted
 * dialogs, and what follows from a press needs another wait.
 */
#include "Road.h"

#include "engine/scene/Scheduler.h"

namespace {

class ZKNetConnectionTest : public RoadTest {
protected:
	// Nobody listens at the address given here. A request arrives because the connection puts its
	// own base URL in place of everything up to "protocol/", so "x" reaches the server as
	// "/game/x".
	void call(const std::string& path, int tag, std::initializer_list<const char*> options = {})
	{
		const Ref<Dictionary> chosen = Dictionary::create();
		for (const char* option : options)
			chosen->set(option, true);
		connection.call("http://127.0.0.1:1/", "protocol/" + path, nullptr, success, error, chosen, tag);
	}
	std::string takeHeard() { return std::exchange(caller->heard, ""); }

	static constexpr const char* noDialog = ZKNetConnection::noErrorDialogKey;
	static constexpr const char* noProgress = ZKNetConnection::hideProgressKey;
};

const std::string retryDialog = "yesno 通信エラー|通信エラーが発生いたしました。\nリトライいたしますか？\n\n"
                                "※電波の良いところで再度お試し下さい。\nデータが破損する可能性がございます。";

} // namespace

TEST_F(ZKNetConnectionTest, ARequestIsAFormWithTheCommonParameters)
{
	const Ref<Dictionary> parameters = Dictionary::create();
	parameters->set("a", 1);
	parameters->set("b", "x&y=ü");
	parameters->set("c", Array::create({Text::create("x"), Integer::create(2), Array::create()}));
	parameters->set("nothing", Array::create());
	parameters->set("d", 1.5);
	parameters->set("e", true);
	// The ü becomes its two UTF-8 bytes, in small hex digits. Two arrays are empty, one inside c
	// and one by itself, yet together they leave a single empty piece, seen as the double
	// ampersand.
	EXPECT_EQ(ZKNetConnection::createParams(parameters, true), "a=1&b=x%26y%3d%c3%bc&c[]=x&c[]=2&&d=1.500000&e=true");

	connection.call("", "protocol/dataPool/all", parameters, success, error, nullptr, 7);
	wait();
	EXPECT_EQ(takeRequests(), std::vector<std::string>{"/game/dataPool/all a=1&b=x&y=ü&c[]=x&c[]=2&&d=1.500000&e=true"
	                                                   "&_appver=1.5.7&is_ios=0"});
	EXPECT_EQ(takeHeard(), "success 7;");

	// A login names the player in all requests that follow. Numbers are not sent back.
	setReply(R"({"error_code":0,"cookie":{"user_id":"u1","token":"t1"}})");
	connection.dataVersion = "12";
	// The cookie comes with the first reply, so the second login is the first request that can
	// carry u1 and t1.
	for (int i = 0; i < 2; ++i) {
		call("top/login", 0);
		wait();
	}
	EXPECT_EQ(takeRequests().back(), "/game/top/login _user_id=u1&_token=t1&_appver=1.5.7&_dataver=12&is_ios=0");

	// Until the version file names the server, the address is used as it stands.
	connection.protocolBaseUrl = "";
	EXPECT_EQ(connection.replaceBaseURL("http://a/protocol/b/protocol/c"), "http://a/protocol/b/protocol/c");
	connection.protocolBaseUrl = "http://game/";
	// Everything up to the first "protocol/" gives way to the base URL; a second one further on
	// stays. An address without it is left alone.
	EXPECT_EQ(connection.replaceBaseURL("http://a/protocol/b/protocol/c"), "http://game/b/protocol/c");
	EXPECT_EQ(connection.replaceBaseURL("http://a/b"), "http://a/b");
}

TEST_F(ZKNetConnectionTest, TheErrorCodeDecides)
{
	const struct {
		std::string reply;
		// Asks for no error dialog. That silences 604 and the retry dialog, and the callback hears
		// the error at once; 3011 and 9000 to 9003 show theirs all the same.
		bool hasNoDialog;
		std::string shown, heard; // at once
		// What a button leads to: a noted screen, a second sending, or words in the callbacks.
		// Empty means that the button isn't tried.
		std::string afterYes, afterNo;
	} cases[] = {
	    {R"("error_code":0)", false, "", "success 3;", "", ""},
	    {R"("error_code":3011)", true, "yesno T|M", "", "repair", "restart"},
	    {R"("error_code":9000)", true, "ok T|M", "", "restart", ""},
	    {R"("error_code":9001)", true, "maintenance", "", "", ""},
	    {R"("error_code":9002)", true,
	     "ok "
	     "ゲームデータの更新があります|"
	     "ゲームデータの更新があります。\n「OK」ボタンを押して、\nゲームを再起動してください。",
	     "", "restart", ""},
	    {R"("error_code":9003)", true, "version", "", "", ""},
	    {R"("error_code":604)", false, "ok T|M", "", "error 3;", ""},
	    {R"("error_code":604)", true, "", "error 3;", "", ""},
	    {R"("error_code":-7)", false, retryDialog, "", "sent again", "restart"},
	    {R"("error_code":-7)", true, "", "error 3;", "", ""},
	    {R"("other":1)", false, retryDialog, "", "sent again", "restart"},
	};
	for (const auto& wanted : cases)
		for (const auto& [button, after] :
		     {std::pair(&NotedScreens::yes, wanted.afterYes), {&NotedScreens::no, wanted.afterNo}}) {
			SCOPED_TRACE(wanted.reply + (wanted.hasNoDialog ? " without dialog" : ""));
			// Replies leave their values in the pool, so one case would otherwise show in the
			// next.
			dataPool().clear();
			screens = {};
			setReply(R"({"error_title":"T","error_text":"M",)" + wanted.reply + "}");
			if (wanted.hasNoDialog)
				call("x", 3, {noDialog});
			else
				call("x", 3);
			EXPECT_EQ(screens.busy, 1);
			wait();
			EXPECT_EQ(screens.busy, 0);
			EXPECT_EQ(screens.shown.empty() ? "" : screens.shown[0], wanted.shown);
			EXPECT_EQ(takeHeard(), wanted.heard);
			takeRequests();
			if (after.empty())
				continue;

			// The error must still be told with tag 3, so each request has to keep its own tag
			// instead of reading this field when it ends.
			connection.requestTag = 99; // other calls came meanwhile
			screens.press(button);
			wait();
			const std::string heard = takeHeard();
			if (after == "restart" || after == "repair")
				EXPECT_EQ(screens.shown, std::vector{after});
			else if (after == "sent again")
				EXPECT_EQ(takeRequests(), std::vector<std::string>{"/game/x _appver=1.5.7&is_ios=0"});
			else
				EXPECT_EQ(heard, after);
		}
}

TEST_F(ZKNetConnectionTest, AResetAccountIsForgotten)
{
	writeUUID("key");
	settings::setText("transfer_code", "code");
	setReply(R"({"error_code":3011})");
	// "No" has to come first, because "yes" deletes the key and the code that the other round
	// expects to find.
	for (const auto& [button, isKept] : {std::pair(&NotedScreens::no, true), {&NotedScreens::yes, false}}) {
		call("x", 0);
		wait();
		screens.press(button);
		EXPECT_EQ(readUUID().has_value(), isKept);
		EXPECT_EQ(settings::getText("transfer_code").empty(), !isKept);
	}
}

TEST_F(ZKNetConnectionTest, ALostRequestIsOfferedAgain)
{
	const std::string good = makeHttp(seal(R"({"error_code":0})"));
	// Each reply breaks at another stage. The last one is well-formed and even says error_code 0,
	// so the HTTP status must count before the content.
	const std::string replies[] = {
	    "",                                 // the server went away
	    makeHttp(""),                       // no body
	    makeHttp("<html>"),                 // not enciphered
	    makeHttp(seal("{\"error_code\":")), // cut
	    makeHttp(seal("[1]")),              // no object
	    good.substr(0, good.size() - 5),    // cut on the way
	    makeHttp(seal("{\"error_code\":0}"), "500 Internal Server Error"),
	};
	for (const std::string& reply : replies) {
		SCOPED_TRACE(reply);
		screens = {};
		setReply([&](const std::string&) { return reply; });
		const Ref<Dictionary> parameters = Dictionary::create();
		parameters->set("draws", 10);
		connection.call("", "protocol/draw", parameters, success, error, nullptr, 5);
		wait();
		ASSERT_EQ(screens.shown, std::vector<std::string>{retryDialog});
		EXPECT_EQ(takeHeard(), "");

		// Another request doesn't change what is sent again, nor whom it is for.
		setReply(R"({"error_code":0,"cookie":{"token":"new"}})");
		call("other", 6);
		wait();
		EXPECT_EQ(takeHeard(), "success 6;");
		takeRequests();
		screens.press(&NotedScreens::yes);
		wait();
		// The request is put together anew: draws and the tag are its own, while the token is the
		// one that the other reply brought in between.
		EXPECT_EQ(takeRequests(), std::vector<std::string>{"/game/draw draws=10&_token=new&_appver=1.5.7&is_ios=0"});
		EXPECT_EQ(takeHeard(), "success 5;");
		dataPool().clear();
	}

	connection.protocolBaseUrl = "http://127.0.0.1:1/"; // nobody there
	screens = {};
	// The option doesn't silence this dialog: with no server at all the player is asked, whereas
	// error -7 with the same option goes straight to the callback.
	call("x", 0, {noDialog});
	wait();
	EXPECT_EQ(screens.shown, std::vector<std::string>{retryDialog});
}

TEST_F(ZKNetConnectionTest, RequestsAtOnceDontMix)
{
	std::atomic<bool> isSecondAnswered = false;
	setReply([&](const std::string& path) {
		// Holds the first reply back until the second request has arrived. The server must
		// therefore handle both at once, or this loop would not end; the flag is atomic because
		// the handlers run beside each other.
		while (path == "/game/first" && !isSecondAnswered)
			std::this_thread::sleep_for(std::chrono::milliseconds(1));
		isSecondAnswered = true;
		return makeHttp(seal(path == "/game/first" ? R"({"error_code":604})" : R"({"error_code":0})"));
	});
	const Ref<Caller> second(new Caller);
	call("first", 1, {noProgress, noDialog});
	EXPECT_EQ(screens.busy, 0);
	connection.call("", "protocol/second", nullptr, {second, &Caller::onSuccess}, {second, &Caller::onError}, nullptr,
	                2);
	EXPECT_EQ(connection.requestTag, 2);
	// The first request hid its progress and added nothing, so the one overlay belongs to the
	// second. The first may not take it away when it ends.
	EXPECT_EQ(screens.busy, 1);
	wait();
	EXPECT_EQ(second->heard, "success 2;");
	EXPECT_EQ(takeHeard(), "error 1;");
	EXPECT_EQ(screens.busy, 0);
	EXPECT_TRUE(screens.shown.empty());

	// Behind a loading door no overlay is added, and none of somebody else's is taken away.
	screens.hasDoor = true;
	screens.busy = 1;
	call("third", 3);
	wait();
	EXPECT_EQ(screens.busy, 1);
}

TEST_F(ZKNetConnectionTest, ACallerMayGo)
{
	setReply(R"({"error_code":0,"pc":{"level":7}})");
	call("x", 0);
	// Lets the caller go while the request is under way; the reply must still reach the data pool.
	caller = nullptr;
	wait();
	EXPECT_EQ(dataPool().getInt("pc.level"), 7);

	setReply(R"({"error_code":604,"error_title":"T"})");
	connection.call("", "protocol/x", nullptr, {}, {}, nullptr, 0);
	wait();
	ASSERT_EQ(screens.shown, std::vector<std::string>{"ok T|"});
	// "OK" leads on to the error callback, which is empty here, so the press must simply do
	// nothing.
	screens.press(&NotedScreens::yes);
}

TEST_F(ZKNetConnectionTest, KnowsTheServersTime)
{
	clock::setUnixSeconds(1'000'000);
	setReply(R"({"error_code":604,"current_time":1000100})"); // errors tell the time too
	call("x", 0);
	wait();
	EXPECT_EQ(ZKNetConnection::getCurrentTime(), 1'000'100);
	clock::setUnixSeconds(1'000'050);
	// The connection keeps the distance between the clocks: 1,000,100 - 1,000,000 = 100 seconds,
	// added to the new local time of 1,000,050.
	EXPECT_EQ(ZKNetConnection::getCurrentTime(), 1'000'150);
}

TEST_F(ZKNetConnectionTest, HandsPicturesAndAchievementsOn)
{
	class Loader : public Object {
	public:
		void load(Dictionary* loading) { versions += loading ? textOf(loading->get("version")) + ";" : "none;"; }
		std::string versions;
	};
	const Ref<Loader> loader(new Loader);
	connection.onLoading = {loader, &Loader::load};
	std::string submitted;
	device::activity::submitGooglePlayAchievement.set([&](const std::string& ids) { submitted += ids + ";"; });
	for (const char* reply : {R"({"error_code":0})", R"({"error_code":0,"gpgs":["a","b"],"loading":{"version":"1"}})",
	                          R"({"error_code":604,"error_title":""})", R"({"error_code":0,"gpgs":[]})"}) {
		setReply(reply);
		call("x", 0, {noDialog});
		wait();
	}
	// The replies without the list and with an empty one submit nothing.
	EXPECT_EQ(submitted, "a,b;");
	// Three entries for four replies: the one with error 604 doesn't reach the loader. The last
	// reply has no block of its own and hands on the one from the second.
	EXPECT_EQ(loader->versions, "none;1;1;"); // the pool keeps the block
}

TEST_F(ZKNetConnectionTest, NoSecretReachesTheLog)
{
	LogCatcher log;
	const Ref<Dictionary> parameters = Dictionary::create();
	parameters->set("password", "SECRET-1");
	for (const char* json : {R"({"error_code":0,"cookie":{"token":"SECRET-2"}})", R"({"token":"SECRET-3",)"}) {
		setReply(json);
		connection.call("", "protocol/login/transfer", parameters, success, error, nullptr, 0);
		wait();
	}
	setReply([](const std::string&) { return makeHttp(R"({"token":"SECRET-4"})"); });
	connection.call("", "protocol/login/transfer", parameters, success, error, nullptr, 0);
	wait();
	// The cut JSON and the reply that isn't enciphered are both logged. Without this count the
	// next check would also pass if nothing had been written.
	EXPECT_EQ(log.count("errorjson"), 2);
	EXPECT_FALSE(log.has("SECRET"));
}

TEST_F(ZKNetConnectionTest, CannedRepliesComeAfterASecond)
{
	connection.requestTag = 4;
	// Error 604 still ends in success: a canned reply isn't judged by its code, and the error
	// callback is left for text that can't be parsed.
	connection.callDummyResponse(R"({"error_code":604,"pc":{"level":3}})", success, error);
	connection.callDummyResponse("no JSON", success, error);
	EXPECT_EQ(screens.busy, 2);
	Scheduler::get().run(0.9f);
	EXPECT_EQ(takeHeard(), "");
	Scheduler::get().run(0.2f);
	EXPECT_EQ(takeHeard(), "success 4;error 4;");
	EXPECT_EQ(screens.busy, 0);
	EXPECT_EQ(dataPool().getInt("pc.level"), 3);
}

TEST(ZKNetConnectionTexts, ArePercentEncodedAndBack)
{
	EXPECT_EQ(ZKNetConnection::urlEncode("aZ9-._~ /\n\xe3"), "aZ9-._~%20%2f%0a%e3");
	// Both cases of hex digits count, and a CR, an LF or the pair becomes one line break. A
	// percent sign without two hex digits stays, but a plus behind it still turns into a space:
	// "%+1" gives "% 1".
	for (const auto& [encoded, decoded] : std::initializer_list<std::pair<std::string, std::string>>{
	         {"a+b%20c%e3%81%82%E3%81%82", "a b cああ"},
	         {"1%0D%0A2%0a3%0d4%0D%0D", "1<br>2<br>3<br>4<br><br>"},
	         {"%zz%4%-1%+1% 1%", "%zz%4%-1% 1% 1%"},
	         {"100%", "100%"},
	         {"%4", "%4"},
	     })
		EXPECT_EQ(ZKNetConnection::urlDecode(encoded), decoded);
}
