/*
 * Checks the HTTP client against small servers on this machine. A test builds a request, sends it
 * and runs frames until nothing is under way; replies reach the `Receiver` on the main thread,
 * while transfers and the work on bodies go on elsewhere. `answer` picks the reply by path,
 * including cut, endless and silent ones. Queues, limits, reused connections, redirects and
 * proxies each have a test, and many of these use servers of their own. The client's state is
 * global, so the fixture stops it after each test.
 */
#include "LoopbackServer.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/base/Strings.h"
#include "engine/net/Http.h"
#include "tests/engine/base/Patience.h"

#include <gtest/gtest.h>

#include <chrono>

using namespace engine;

namespace {

std::string makeReply(const std::string& body, const std::string& status = "200 OK", const std::string& lines = "")
{
	// The length is counted from the body, and the blank line ends the head. Each entry in `lines`
	// therefore has to bring its own line break.
	return "HTTP/1.1 " + status + "\r\nContent-Length: " + std::to_string(body.size()) + "\r\n" + lines + "\r\n" + body;
}

std::string answer(const LoopbackServer& server, const std::string& request)
{
	// Cuts out what stands between the first blank and " HTTP": "GET /moved HTTP/1.1" gives
	// "/moved".
	const std::string path = request.substr(request.find(' ') + 1, request.find(" HTTP") - request.find(' ') - 1);
	if (path == "/echo")
		return makeReply(request);
	// Promises 100 bytes and sends 9, so the client has to notice that the rest is missing.
	if (path == "/cut")
		return "HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nonly this";
	if (path == "/missing")
		return makeReply("an error page", "404 Not Found");
	if (path == "/moved")
		return makeReply("look there", "302 Found", "Location: /path\r\n");
	if (path == "/loop")
		return makeReply("", "302 Found", "Location: /loop\r\n");
	// A redirect that leaves HTTP must not make the client read a local file.
	if (path == "/file")
		return makeReply("", "302 Found", "Location: file:///etc/hostname\r\n");
	if (path == "/nothing")
		return "";
	if (path == "/endless")
		return "HTTP/1.1 200 OK\r\nContent-Length: 99999999999\r\n\r\nx";
	// Never answers, but has to watch `isEnding`, or the server could not finish while a request
	// hangs here.
	if (path == "/silent") {
		while (!server.isEnding)
			std::this_thread::sleep_for(std::chrono::milliseconds(10));
		return "";
	}
	return makeReply("body of " + path);
}

class Receiver : public Object {
public:
	void receive(HttpRequest* request, HttpReply* reply)
	{
		EXPECT_TRUE(mainThread::isHere());
		EXPECT_EQ(reply->request, request);
		// Stored before `react` is called, because that may send further requests and a test may
		// look at the replies from there. The reference keeps the reply alive after the call.
		replies.emplace_back(reply);
		if (react)
			react(request);
	}
	std::vector<Ref<HttpReply>> replies;
	std::function<void(HttpRequest*)> react;
};

class HttpTest : public testing::Test {
protected:
	HttpTest()
	{
		// A proxy from the tester's environment would catch the requests meant for the local
		// servers.
		for (const char* proxy : {"http_proxy", "HTTP_PROXY", "all_proxy", "ALL_PROXY"})
			unsetenv(proxy);
		http::setPatience(10, 1'000'000); // a silent server would hold a request up for ever
	}
	// Runs before the members go, so the client has ended while the receiver and the server still
	// exist.
	~HttpTest() override { http::stop(); }

	Ref<HttpRequest> makeRequest(const std::string& url)
	{
		Ref<HttpRequest> request = HttpRequest::create();
		// A path is completed with the address of the fixture's server; anything else, valid or
		// not, is passed on as it stands.
		request->setUrl(url.starts_with('/') ? server.getUrl(url) : url);
		request->setReply({receiver, &Receiver::receive});
		return request;
	}
	/// Runs frames until nothing is under way.
	void wait()
	{
		for (const Patience patience; patience && http::getRunningCount() > 0;) {
			mainThread::run();
			std::this_thread::sleep_for(std::chrono::milliseconds(1));
		}
		// Reached with requests still open only if patience ran out. The check turns a hang into a
		// failure.
		ASSERT_EQ(http::getRunningCount(), 0);
	}
	Ref<HttpReply> fetch(const Ref<HttpRequest>& request)
	{
		// Leaves only the replies to this request, so that the count below can demand exactly one.
		receiver->replies.clear();
		http::send(request);
		EXPECT_TRUE(receiver->replies.empty()); // never inside `send`
		wait();
		// One more frame after the end would bring out a second reply.
		mainThread::run();
		EXPECT_EQ(receiver->replies.size(), 1u);
		return receiver->replies.empty() ? Ref<HttpReply>(nullptr) : receiver->replies[0];
	}

	// The callback refers to the very member being built, which works because it runs only once
	// requests come in. Being declared first, the server also outlives the receiver.
	LoopbackServer server{[this](const std::string& request) { return answer(server, request); }};
	Ref<Receiver> receiver{new Receiver};
};

} // namespace

TEST_F(HttpTest, SuccessIsAWholeBodyAndAGoodStatus)
{
	const struct {
		const char* url;
		bool success;
		int status;
		const char* body;
	} cases[] = {
	    {"/path", true, 200, "body of /path"},
	    {"/with blank/日本?q=a b", true, 200, "body of /with%20blank/%e6%97%a5%e6%9c%ac?q=a+b"},
	    {"/moved", true, 200, "body of /path"},
	    {"/missing", false, 404, "an error page"},
	    {"/cut", false, 200, "only this"},
	    {"/endless", false, 200, ""},
	    {"/nothing", false, 0, ""},
	    {"/loop", false, 302, ""},
	    {"/file", false, 302, ""},
	    {"file:///etc/hostname", false, 0, ""},
	    {"ftp://127.0.0.1/", false, 0, ""},
	    {"127.0.0.1", false, 0, ""},
	    {"", false, 0, ""},
	    {"http://127.0.0.1:1/", false, 0, ""},
	    {"http://a.invalid/", false, 0, ""},
	    {"http://127.0.0.1/\r\nX: y", false, 0, ""},
	};
	// Success needs both a complete body and a good status: "/missing" has the body and "/cut" the
	// status, and both fail. A refused redirect keeps the 302 that was heard last, and a status of
	// 0 means that no reply came at all. "/endless" is given up on account of its announced
	// length, before its one byte is taken. The address with a line break must be refused, as the
	// rest would become a header line.
	for (const auto& each : cases) {
		SCOPED_TRACE(each.url);
		const Ref<HttpReply> reply = fetch(makeRequest(each.url));
		ASSERT_TRUE(reply);
		EXPECT_EQ(reply->success, each.success);
		EXPECT_EQ(reply->status, each.status);
		EXPECT_STRCASEEQ(reply->body.c_str(), each.body); // escapes may have small letters or capitals
		// The error text is there exactly when the request failed.
		EXPECT_EQ(reply->error.empty(), each.success);
	}
}

TEST_F(HttpTest, ALongerReplyThanAllowedFails)
{
	const std::string body = "body of /path";
	// The fixture's server announces the length, so too long a reply is known from its head. The
	// plain one doesn't, and the client has to count while it reads.
	for (const std::string& path : {std::string("/path"), std::string("/path without a length")}) {
		const LoopbackServer plain([&](const std::string&) { return "HTTP/1.0 200 OK\r\n\r\n" + body; });
		const Ref<HttpRequest> request = makeRequest(path == "/path" ? path : plain.getUrl("/"));
		request->setMostBytes(body.size());
		EXPECT_EQ(fetch(request)->body, body);
		// The body has 13 bytes: a limit of 13 lets it through, and 12 must fail it.
		request->setMostBytes(body.size() - 1);
		EXPECT_FALSE(fetch(request)->success) << path;
	}
}

TEST_F(HttpTest, SendsBodiesAndHeaders)
{
	const Ref<HttpRequest> request = makeRequest("/echo");
	// The length is given because the text holds a zero byte, which would end it after two
	// characters.
	std::string body("a=\0\xFF&", 5);
	body.append(2'000'000, 'x');
	request->setBody(body);
	const LogCatcher log;
	// A line break inside a header would start another one. The third entry has to be dropped
	// whole, and the one line about it in the log must not show its value.
	request->setHeaders({"Content-Type: text/plain", "X-Empty:", "X-Broken: secret\r\nX-Other: 1"});
	EXPECT_EQ(log.getLines().size(), 1u);
	EXPECT_FALSE(log.has("secret"));
	for (const auto& [method, name] :
	     {std::pair(HttpRequest::Method::post, "POST"), {HttpRequest::Method::put, "PUT"}}) {
		request->setMethod(method);
		const Ref<HttpReply> reply = fetch(request);
		ASSERT_TRUE(reply->success) << reply->error;
		EXPECT_TRUE(reply->body.starts_with(std::string(name) + " /echo HTTP/1.1\r\n"));
		EXPECT_TRUE(reply->body.ends_with("\r\n\r\n" + body));
		EXPECT_NE(reply->body.find("\r\nContent-Type: text/plain\r\n"), std::string::npos);
		EXPECT_NE(reply->body.find("\r\nX-Empty:\r\n"), std::string::npos);
		EXPECT_EQ(reply->body.find("X-Broken"), std::string::npos);
		EXPECT_EQ(reply->body.find("X-Other"), std::string::npos);
		// A client may announce a large body with "Expect: 100-continue" and wait for the server's
		// leave. This one has to send its two million bytes straight away.
		EXPECT_EQ(reply->body.find("Expect"), std::string::npos);
	}
}

TEST_F(HttpTest, LimitsEndARequest)
{
	const auto measure = [&](const Ref<HttpRequest>& request) {
		const double start = clock::getSteadySeconds();
		EXPECT_FALSE(fetch(request)->success);
		return clock::getSteadySeconds() - start;
	};
	const Ref<HttpRequest> request = makeRequest("/silent");
	request->setTimeLimits(0, 0.2);
	// The limit is 0.2 seconds; the lower bound leaves some slack for the clocks.
	EXPECT_GE(measure(request), 0.15);
	// Zero lifts the request's own limits, so that the general patience set next is what ends it.
	request->setTimeLimits(0, 0);
	http::setPatience(10, 1);
	EXPECT_GE(measure(request), 0.5);
}

TEST_F(HttpTest, ManyAtOnceEachWithOneReply)
{
	constexpr int count = 60;
	int left = 20;
	// Twenty of the sixty replies, or of those that follow, send their request again from inside
	// the callback.
	receiver->react = [&](HttpRequest* request) { // a reply may send the next request, the same one too
		if (left-- > 0)
			http::send(request);
	};
	for (int i = 0; i < count; ++i) {
		const Ref<HttpRequest> request = makeRequest(format("/%d", i));
		request->setTag(std::to_string(i));
		http::send(request);
	}
	// No frame has run yet, so no reply can have been delivered and the count is exact. It
	// includes requests that still wait for a connection.
	EXPECT_EQ(http::getRunningCount(), count);
	wait();
	EXPECT_EQ(int(receiver->replies.size()), count + 20);
	std::vector<int> answered(count);
	for (const Ref<HttpReply>& reply : receiver->replies) {
		// The tag equals the number in the path, so a reply handed to the wrong request shows up
		// here.
		EXPECT_EQ(reply->body, "body of /" + reply->request->getTag());
		++answered[std::size_t(std::stoi(reply->request->getTag()))];
	}
	// Requests that were sent again are counted more than once, so the check is just that none
	// went without an answer.
	EXPECT_EQ(std::count(answered.begin(), answered.end(), 0), 0);
}

TEST_F(HttpTest, AUsedConnectionMayBeClosing)
{
	constexpr int count = 20; // more than the library tries by itself, in two rounds
	std::atomic<int> awaited = 0;
	LoopbackServer closing([&](const std::string&) {
		// Each request counts itself in and waits for the rest, so twenty connections are open at
		// once. Later requests bring the number below zero and pass straight through.
		for (--awaited; awaited > 0 && !closing.isEnding;) // so that each has a connection
			std::this_thread::sleep_for(std::chrono::milliseconds(1));
		return makeReply("x");
	});
	closing.isClosing = true;
	// Sends the client on to `closing`, so that a used connection is met in the middle of a
	// redirect as well.
	const LoopbackServer leading(
	    [&](const std::string&) { return makeReply("", "302 Found", "Location: " + closing.getUrl("/") + "\r\n"); });
	const Ref<HttpRequest> request = makeRequest(closing.getUrl("/"));
	for (const LoopbackServer* first : {&std::as_const(closing), &leading}) {
		awaited = count;
		for (int i = 0; i < count; ++i)
			http::send(request);
		wait();
		closing.lateCount = 0;
		// The request has to succeed although the connections left from the round before may be
		// closing: the client must try again by itself, more often than there are stale
		// connections.
		EXPECT_TRUE(fetch(makeRequest(first->getUrl("/")))->success);
		EXPECT_GT(closing.lateCount, 0) << "it took none that was there";
	}

	// What changes something could be carried out twice.
	closing.lateCount = 0;
	// For these methods the client can't know whether a lost request was carried out. It must take
	// a fresh connection from the start, which the zero below confirms.
	for (const auto method : {HttpRequest::Method::post, HttpRequest::Method::put}) {
		request->setMethod(method);
		EXPECT_TRUE(fetch(request)->success);
	}
	EXPECT_EQ(closing.lateCount, 0);
}

TEST_F(HttpTest, CountsWhatHasComeSoFar)
{
	std::atomic<bool> goOn = false;
	// The first part is sent by hand, so that the rest can wait.
	LoopbackServer slow([&](const std::string&) {
		// Holds the reply back until the test has seen a count of zero, and gives up when the
		// server ends.
		while (!goOn && !slow.isEnding)
			std::this_thread::sleep_for(std::chrono::milliseconds(1));
		return makeReply(std::string(5000, 'x'));
	});
	const Ref<HttpRequest> request = makeRequest(slow.getUrl("/"));
	EXPECT_EQ(request->getReceived(), 0);
	http::send(request);
	EXPECT_EQ(request->getReceived(), 0);
	goOn = true;
	for (const Patience patience; patience && request->getReceived() < 5000;) // without running a frame: no reply yet
		std::this_thread::sleep_for(std::chrono::milliseconds(1));
	// All bytes are in, but the request stays known by its number until a frame has delivered the
	// reply. Afterwards that number counts as unknown and gives 0, as -1 does.
	EXPECT_EQ(http::getReceived(request->getId()), 5000);
	EXPECT_TRUE(receiver->replies.empty());
	wait();
	EXPECT_EQ(http::getReceived(request->getId()), 0);
	EXPECT_EQ(http::getReceived(-1), 0);
}

TEST_F(HttpTest, GoneTargetsAndStop)
{
	http::send(makeRequest("/path"));
	// Lets go of the receiver while a request is under way. The callback must notice that its
	// target is gone.
	receiver = nullptr; // nobody is called, and the request still ends
	wait();

	receiver = Ref<Receiver>(new Receiver);
	http::send(makeRequest("/path"));
	http::send(makeRequest("/silent"));
	std::this_thread::sleep_for(std::chrono::milliseconds(50)); // the first reply may already be posted
	http::stop();
	EXPECT_EQ(http::getRunningCount(), 0) << "the silent one holds nothing up";
	// A reply posted before the stop must not come out in a later frame.
	mainThread::run();
	EXPECT_TRUE(receiver->replies.empty());
	EXPECT_TRUE(fetch(makeRequest("/path"))->success); // starts anew
}

TEST_F(HttpTest, AQueueGoesOneByOneUpToAFailure)
{
	std::atomic<int> worked = 0;
	const auto send = [&](const std::string& path, bool isWorking = true) {
		const Ref<HttpRequest> request = makeRequest(path);
		request->setQueue("files");
		// The path is copied into the function, since the work runs after `send` has returned. The
		// work gets the body to change and runs off the main thread, and its result decides
		// whether the queue goes on.
		request->setWork([&worked, isWorking, before = path](std::string& body) {
			EXPECT_FALSE(mainThread::isHere());
			EXPECT_EQ(std::exchange(body, "taken"), "body of " + before);
			++worked;
			return isWorking;
		});
		http::send(request);
	};
	const auto takeReplies = [&] {
		std::string text;
		// Two digits for each reply, success and then work: "11" went well, "00" failed on the
		// way, and "10" arrived but its work failed.
		for (const Ref<HttpReply>& reply : std::exchange(receiver->replies, {}))
			text += format("%d%d ", reply->success, reply->isWorkDone);
		return text;
	};

	for (int i = 0; i < 5; ++i)
		send(format("/%d", i));
	// No frame runs here, so the queue must move from one request to the next without the main
	// thread.
	while (worked < 5) // without a frame
		std::this_thread::sleep_for(std::chrono::milliseconds(1));
	wait();
	EXPECT_EQ(takeReplies(), "11 11 11 11 11 ");

	// What is behind a failure is dropped, also when it was sent before the failure was heard.
	for (const bool isWorking : {true, false}) {
		worked = 0;
		send("/first");
		send(isWorking ? "/missing" : "/full", isWorking);
		send("/behind");
		// Gives the second request time to fail. No frame has run, so the sender of "/late" can't
		// have heard of it yet.
		std::this_thread::sleep_for(std::chrono::milliseconds(50));
		send("/late");
		// By the time the failure is heard the queue is open again, so "/anew" goes through.
		receiver->react = [&](HttpRequest* request) {
			if (request->getUrl() == server.getUrl("/missing") || request->getUrl() == server.getUrl("/full"))
				send("/anew");
		};
		wait();
		// Dropped requests get no reply at all: "/behind" and "/late" are absent from both texts.
		EXPECT_EQ(takeReplies(), isWorking ? "11 00 11 " : "11 10 11 ");
		// "/first" and "/anew" always do their work. "/full" counts too although it reports
		// failure, whereas "/missing" never gets that far.
		EXPECT_EQ(worked, isWorking ? 2 : 3);
	}

	worked = 0;
	send("/silent");
	send("/behind");
	std::this_thread::sleep_for(std::chrono::milliseconds(20));
	// Ends the silent request that is running as well as the one behind it, at once and without
	// replies. The queue can be used again right after.
	http::dropQueue("files");
	EXPECT_EQ(http::getRunningCount(), 0);
	send("/path");
	wait();
	EXPECT_EQ(takeReplies(), "11 ");
	EXPECT_EQ(worked, 1);
}

TEST_F(HttpTest, LongWorkHoldsUpItsOwnQueueOnly)
{
	const auto rest = [] { std::this_thread::sleep_for(std::chrono::milliseconds(1)); };
	std::atomic<bool> hasBegun = false, mayEnd = false;
	const Ref<HttpRequest> archive = makeRequest("/archive"), next = makeRequest("/next");
	archive->setQueue("files");
	// The flag at the end marks the work as long. Without room of its own it would hold up
	// "/other", which belongs to no queue.
	archive->setWork(
	    [&](std::string&) {
		    for (hasBegun = true; !mayEnd;)
			    rest();
		    return true;
	    },
	    true);
	next->setQueue("files");

	http::send(archive);
	while (!hasBegun)
		rest();
	http::send(next);
	http::send(makeRequest("/other"));
	for (const Patience patience; patience && receiver->replies.empty(); rest())
		mainThread::run();
	// Set even when patience ran out above, or the work would never end and `wait` would fail as
	// well.
	mayEnd = true;
	wait();
	std::string order;
	for (const Ref<HttpReply>& reply : receiver->replies)
		order += reply->body + ", ";
	// "/other" was sent last and comes first, while "/next" had to wait for the archive's work.
	EXPECT_EQ(order, "body of /other, body of /archive, body of /next, ");
}

TEST_F(HttpTest, ReadsAServersAddress)
{
	const std::pair<const char*, const char*> cases[] = {
	    {"http://127.0.0.1:8157", "http://127.0.0.1:8157"},
	    {" http://127.0.0.1:8157// ", "http://127.0.0.1:8157"},
	    {"127.0.0.1:8157", "http://127.0.0.1:8157"},
	    {"http:/127.0.0.1:8157", "http://127.0.0.1:8157"},
	    {"localhost", "http://localhost"},
	    {"HTTPS://game.example/world/", "https://game.example/world"},
	    {"[::1]:8157", "http://[::1]:8157"},
	    {"", ""},
	    {"  ", ""},
	    {"8157", ""},
	    {"http://", ""},
	    {"my server", ""},
	    {"ftp://game.example", ""},
	    {"game.example:port", ""},
	    {"game.example:99999", ""},
	    {"game.example/?world=2", ""},
	};
	// Blanks, surplus slashes and capitals in the scheme are put right, and a missing scheme
	// becomes http. What can't be a server, such as a bare number, a port above 65535 or an
	// address with a query, gives no value, shown here as empty text.
	for (const auto& [typed, server] : cases)
		EXPECT_EQ(http::readServer(typed).value_or(""), server) << typed;
}

TEST_F(HttpTest, AsksTheProxyThatTheEnvironmentNames)
{
	const LoopbackServer proxy([](const std::string&) { return makeReply("by proxy"); });
	const std::string address = proxy.getUrl("");
	// An address from a range reserved for documentation. An answer from there can only have come
	// by way of the proxy.
	const char* const elsewhere = "http://192.0.2.1/";
	const struct {
		const char* variable;
		const char* exceptions;
		std::string url, body;
	} cases[] = {
	    {"http_proxy", "NO_PROXY", elsewhere, "by proxy"},
	    {"all_proxy", "no_proxy", elsewhere, "by proxy"},
	    {"ALL_PROXY", "no_proxy", elsewhere, "by proxy"},
	    {"http_proxy", "NO_PROXY", "http://never.invalid/", ""},
	    {"http_proxy", "no_proxy", "http://never.invalid/", ""},
	    {"http_proxy", "no_proxy", "/path", "body of /path"},
	    {"all_proxy", "NO_PROXY", "/path", "body of /path"},
	};
	for (const auto& each : cases) {
		// Names under "invalid" never resolve, so an empty body shows that the exception was
		// heeded and the proxy left out. The local server is reached directly although the
		// exceptions don't name it.
		SCOPED_TRACE(std::string(each.variable) + " " + each.exceptions + " " + each.url);
		// Set after the client may have been used already, so the variables have to be read anew
		// and not just once.
		setenv(each.variable, address.c_str(), 1);
		setenv(each.exceptions, "example.org,never.invalid", 1);
		EXPECT_EQ(fetch(makeRequest(each.url))->body, each.body);
		// Taken back at once, or the next case would see two variables.
		unsetenv(each.variable);
		unsetenv(each.exceptions);
	}
}

TEST_F(HttpTest, WhatARequestCarriesStaysWithItsServer)
{
	std::atomic<int> heard = 0;
	// Counts requests that hold something, so a connection opened without a word doesn't add to
	// it.
	const LoopbackServer other([&](const std::string& asked) { return heard += !asked.empty(), makeReply("other"); });
	const LoopbackServer first([&](const std::string&) {
		// This status asks for the same request again at the new address, headers included.
		return makeReply("", "307 Temporary Redirect", "Location: " + other.getUrl("/") + "\r\n");
	});
	const Ref<HttpRequest> request = makeRequest(first.getUrl("/"));
	request->setHeaders({"X-Token: secret"});
	// With a header of its own the request must stop at the redirect, and the other server hears
	// nothing. A different port is enough to make it another server.
	EXPECT_FALSE(fetch(request)->success);
	EXPECT_EQ(heard, 0);
	// Without such headers the redirect is followed, and the reply names the address it finally
	// came from.
	EXPECT_EQ(fetch(makeRequest(first.getUrl("/")))->url, other.getUrl("/"));
}
