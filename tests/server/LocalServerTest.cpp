// The server as a client meets it: over HTTP, with a small world of its own.
#include "server/LocalServer.h"

#include "tests/engine/storage/TemporaryFolder.h"
#include "tests/server/Client.h"

#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/storage/Archive.h"
#include "engine/storage/Files.h"
#include "server/HttpServer.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <arpa/inet.h>
#include <climits>
#include <csignal>
#include <ctime>
#include <fstream>
#include <ranges>
#include <sys/resource.h>
#include <sys/stat.h>
#include <thread>
#include <unistd.h>

using namespace server;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
namespace files = engine::files;

namespace {

/// Sends what no good client would.
class RawConnection {
public:
	// Takes only the port from the address, the part after the last colon, and connects to this
	// machine. A failure is only noted, as ASSERT can't be used in a constructor.
	explicit RawConnection(const std::string& address) : socket_(::socket(AF_INET, SOCK_STREAM, 0))
	{
		sockaddr_in to{};
		to.sin_family = AF_INET;
		to.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
		to.sin_port = htons(std::uint16_t(engine::parseInt(address.substr(address.rfind(':') + 1))));
		EXPECT_EQ(::connect(socket_, reinterpret_cast<sockaddr*>(&to), sizeof to), 0);
	}
	~RawConnection() { ::close(socket_); }
	// A copy would close the same socket a second time.
	RawConnection(const RawConnection&) = delete;
	RawConnection& operator=(const RawConnection&) = delete;

	bool send(std::string_view bytes) const
	{
		// Without MSG_NOSIGNAL, writing to a connection that the server has closed would end the
		// whole test program with SIGPIPE. Here it just returns false, as it does when only a part
		// was sent.
		return ::send(socket_, bytes.data(), bytes.size(), MSG_NOSIGNAL) == ssize_t(bytes.size());
	}
	/// What has come; waits for the first of it. "" when the server has ended the connection.
	std::string receive() const
	{
		std::string bytes(10000, ' ');
		// An error gives -1, which becomes 0, so a connection that was reset reads as "" too. One
		// call returns at most 10000 bytes, and the rest stays unread.
		bytes.resize(std::size_t(std::max<ssize_t>(::recv(socket_, bytes.data(), bytes.size(), 0), 0)));
		return bytes;
	}

private:
	const int socket_;
};

class LocalServerTest : public testing::Test {
protected:
	LocalServerTest()
	{
		put("served/jsondata/init_datapool.json", "{}");
		put("server/players.json", R"({"all": {"pc": {"coin": 5}}})");
	}
	// `log` is declared after `server` and so is destroyed before it. Stopping here, ahead of
	// both, means that the server no longer runs when its log goes.
	~LocalServerTest() override { server.stop(); }

	void put(const std::string& path, std::string_view bytes)
	{
		ASSERT_TRUE(files::write(content + "/" + path, bytes));
	}

	// May be called while the server runs: the tests do so to make it look at the changed content
	// again, with the same memory.
	void start(bool hasArchives = true)
	{
		ASSERT_TRUE(server.start({.content = content, .memory = folder / "memory", .hasArchives = hasArchives}));
	}

	std::optional<Answer> get(const std::string& path) { return fetch(server.getAddress() + path); }
	/// "" for anything but a whole file.
	std::string getBody(const std::string& path)
	{
		const auto answer = get(path);
		return answer && answer->status == 200 ? answer->body : "";
	}

	/// The lines of "dllist.txt" without numbers, and the numbers by path.
	std::vector<std::string> readList()
	{
		std::vector<std::string> lines;
		numbers.clear();
		int last = 0;
		for (const std::string& line : engine::split(getBody("/download/dllist.txt"), "\n")) {
			if (line.empty() || line[0] == '#')
				continue;
			const std::vector<std::string> fields = engine::split(line, ",");
			EXPECT_EQ(fields.size(), 4u) << line;
			// `last` begins at 0, so this also demands that the first number is at least 1.
			EXPECT_GT(engine::parseInt(fields[0]), last) << "numbers ascend";
			last = numbers[fields[2]] = engine::parseInt(fields[0]);
			lines.push_back(fields[2] + " " + fields[3]);
		}
		return lines;
	}

	// The order matters: `content` is built from `folder`, and the folder must outlive the server
	// that works in it.
	const TemporaryFolder folder;
	const std::string content = folder / "content";
	LocalServer server;
	std::map<std::string, int> numbers;
	engine::LogCatcher log;
};

TEST_F(LocalServerTest, ServesEveryFileUnderANumberThatRisesWithIt)
{
	put("served/a.txt", "one");
	put("served/b.txt", "two");
	start(false);
	const Json version = Json::parse(getBody("/version/1.5.7/version.json"));
	EXPECT_EQ(version["download_base_url"], server.getAddress() + "/download/");
	EXPECT_EQ(version["protocol_base_url"], server.getAddress() + "/protocol/");
	// The number behind each path is its size in bytes: "one" and "two" have 3, "{}" has 2.
	EXPECT_THAT(readList(), testing::UnorderedElementsAre("/a.txt 3", "/b.txt 3", "/jsondata/init_datapool.json 2"));
	const auto before = numbers;
	EXPECT_EQ(getBody("/download/a.txt." + std::to_string(before.at("/a.txt"))), "one");

	put("served/a.txt", "changed");
	start(false);
	readList();
	// The changed file must rise above all that were there, not only above its own old number; the
	// untouched one keeps what it had.
	EXPECT_GT(numbers.at("/a.txt"), before.at("/b.txt"));
	EXPECT_EQ(numbers.at("/b.txt"), before.at("/b.txt"));
	EXPECT_EQ(get("/download/a.txt." + std::to_string(before.at("/a.txt")))->status, 404) << "the old one is gone";
	EXPECT_NE(Json::parse(getBody("/version/1.5.7/version.json"))["version"], version["version"]);
}

TEST_F(LocalServerTest, NumbersOfFilesRiseWhateverTheMemorySays)
{
	put("served/a.txt", "one");
	start(false);
	const std::string memory = folder / "memory/resources.json";
	// The second step goes beyond the greatest int, 2147483647. After either, readList() must
	// again find numbers that are above 0 and ascend.
	for (const std::int64_t ahead : {-1'700'000'000L, 2'400'000'000L}) { // where a wrong clock once led
		Json known = Json::parse(files::read(memory).value());
		// The first field of each remembered line is the file's number.
		for (Json& line : known)
			line[0] = line[0].get<std::int64_t>() + ahead;
		files::write(memory, known.dump());
		start(false);
		EXPECT_EQ(readList().size(), 2u) << ahead;
	}

	// With the memory removed, only `newestFile` decides where numbers begin: after 1000 comes
	// 1001. Below zero they begin at 1, and so they do after INT_MAX, above which no int is left.
	for (const auto& [newest, first] : std::map<int, int>{{-1000, 1}, {1000, 1001}, {INT_MAX, 1}}) {
		server.stop();
		files::remove(memory);
		ASSERT_TRUE(server.start({.content = content, .memory = folder / "memory", .newestFile = newest}));
		readList();
		EXPECT_EQ(std::ranges::min(numbers | std::views::values), first) << "the game fetches them anew";
	}

	const int last = std::ranges::max(numbers | std::views::values);
	files::remove(content + "/served/a.txt");
	// This start lets the server see that a.txt has gone before b.txt changes. Otherwise the
	// highest number would still be in use when the new one is given.
	start(false);
	put("served/b.txt", "new");
	start(false);
	readList();
	EXPECT_GT(numbers.at("/b.txt"), last) << "and none gets the number of one that has gone";
	put("served/a.txt", "one");
	start(false);
	readList();
	EXPECT_GT(numbers.at("/a.txt"), numbers.at("/b.txt")) << "nor its own again: an archive may have replaced the file";
}

TEST_F(LocalServerTest, SendsSmallFilesTogether)
{
	put("served/unit/unit_1/a.json", "{}");
	// More than 65535 bytes, so a size kept in only 16 bits would show as 4464 below.
	put("served/unit/unit_1/a.png", std::string(70000, 'x'));
	put("served/unit/unit_2/b.json", "[]");
	put("served/unit/empty.txt", "");
	put("served/publicimg/c/l/l_1.png", "late");
	start();
	const std::vector<std::string> list = readList();
	// The archive and init_datapool.json. The files under "unit" are no longer listed one by one,
	// and the picture under "publicimg" isn't listed at all but is fetched by its own path further
	// down.
	ASSERT_EQ(list.size(), 2u);
	ASSERT_TRUE(numbers.contains("/unit/files.zip"));
	const std::string bytes = getBody("/download/unit/files.zip." + std::to_string(numbers["/unit/files.zip"]));
	EXPECT_THAT(list, Contains("/unit/files.zip " + std::to_string(bytes.size())));

	// Written to a file because the archive is opened by its path.
	put("test.zip", bytes);
	const auto archive = engine::Archive::open(content + "/test.zip");
	ASSERT_TRUE(archive);
	std::vector<std::string> members;
	for (std::size_t i = 0; i < archive->getMembers().size(); ++i) {
		const auto& member = archive->getMembers()[i];
		members.push_back(member.name + " " + std::to_string(member.size));
		// One byte more than the stated size, so that a member longer than it claims would be
		// noticed.
		std::string read(member.size + 1, ' ');
		if (!member.isFolder) {
			ASSERT_TRUE(archive->start(i));
			EXPECT_EQ(archive->read(read.data(), read.size()), std::int64_t(member.size));
		}
	}
	// The order counts here: folders come first, then the files by name. The empty file is left
	// out, and the log must name it.
	EXPECT_THAT(members,
	            ElementsAre("unit_1/ 0", "unit_2/ 0", "unit_1/a.json 2", "unit_1/a.png 70000", "unit_2/b.json 2"));
	EXPECT_EQ(getBody("/pictures/publicimg/c/l/l_1.png"), "late");
	EXPECT_TRUE(log.has("empty.txt"));
}

TEST_F(LocalServerTest, NothingLeadsOutOfItsFolders)
{
	put("server/web/news.html", "news");
	put("secret.txt", "secret");
	start();
	EXPECT_EQ(getBody("/news.html"), "news");
	// The ways up are written plainly and with percent signs, at the root and behind known
	// folders. A refusal gives "" and passes; only contents of a file outside would fail.
	for (const char* path :
	     {"/../secret.txt", "/..%2fplayers.json", "/../players.json", "/pictures/publicimg/../../secret.txt",
	      "/download/../secret.txt", "/download/players.json", "/%2e%2e/%2e%2e/secret.txt", "//etc/passwd", "/"})
		EXPECT_THAT(getBody(path),
		            testing::Not(testing::AnyOf(HasSubstr("secret"), HasSubstr("fresh"), HasSubstr("root"))))
		    << path;
}

TEST_F(LocalServerTest, KnowsItsPlayersAgainAfterAStart)
{
	start();
	Client first(server.getAddress());
	// The name itself holds a "=", so only the first one in a field may part it from its value.
	// The name is read back whole after the restart below.
	first.ask("login/createUser", "key1=abc&name=Sato=1&invite_code=");
	// The 5 coins come from the "all" entry that the fixture wrote to players.json.
	EXPECT_EQ(getInt(first.ask("dataPool/all"), "#pc.coin"), 5);

	Client second(server.getAddress());
	// The key given as `key1` when the user was made is the `uuid` by which he is known later. A
	// new session for it ends the one before.
	second.ask("login/createSession", "uuid=abc");
	EXPECT_EQ(first.call("dataPool/all")["error_code"], 9000) << "the old session has ended";
	start();
	Client third(server.getAddress());
	EXPECT_EQ(third.call("dataPool/all")["error_code"], 9000) << "without a session";
	EXPECT_EQ(third.call("login/createSession", "uuid=unknown")["error_code"], 3011);
	third.ask("login/createSession", "uuid=abc");
	EXPECT_EQ(getText(third.ask("dataPool/all"), "#pc.name"), "Sato=1");
	EXPECT_EQ(third.call("dataPool/all", "_dataver=0")["error_code"], 9002) << "has older files";
	EXPECT_FALSE(log.has("abc")) << "keys stay out of the log";
}

TEST_F(LocalServerTest, KnowsRequestsInAnyLettersAndNamesTheOthers)
{
	// The entry has capitals and a slash at its end, the request below neither; they must still
	// meet. The unknown request is logged in small letters.
	put("server/replies.json", R"({"Some/Thing/": {"reply": {"st": 7}}})");
	start();
	Client client(server.getAddress());
	client.ask("login/createUser", "key1=abc&name=Aoi2&invite_code=");
	EXPECT_EQ(client.ask("some/thing")["st"], 7);
	EXPECT_EQ(client.call("No/Such")["error_code"], 1);
	EXPECT_TRUE(log.has("no/such"));
}

/// For as long as it stands, no file grows beyond so many bytes: as good as a full disk.
class FullDisk {
public:
	// A write beyond the limit raises SIGXFSZ, which by default ends the program; ignored, the
	// write fails with an error instead. The limit holds for the whole process, test and server
	// alike.
	explicit FullDisk(rlim_t bytes)
	{
		std::signal(SIGXFSZ, SIG_IGN);
		getrlimit(RLIMIT_FSIZE, &before_);
		// Only the soft limit is lowered. The hard one stays, or the destructor could not raise
		// the limit again without special rights.
		const rlimit now{bytes, before_.rlim_max};
		setrlimit(RLIMIT_FSIZE, &now);
	}
	~FullDisk() { setrlimit(RLIMIT_FSIZE, &before_); }

private:
	rlimit before_{};
};

TEST_F(LocalServerTest, OnAFullDiskNothingHappens)
{
	start();
	Client client(server.getAddress()), newcomer(server.getAddress());
	client.ask("login/createUser", "key1=abc&name=Before&invite_code=");
	{
		// Holds until the end of this block; the requests after it can write again.
		const FullDisk full(100);
		for (const auto& [path, form] : std::map<std::string, std::string>{
		         {"login/createUser", "key1=new&name=Newly&invite_code="}, {"login/createSession", "uuid=abc"}}) {
			const Json reply = newcomer.call(path, form);
			EXPECT_EQ(reply["error_code"], 9000) << path;
			EXPECT_EQ(reply["error_title"], "容量が不足しています") << path;
		}
		// The same key as an existing player, so this would rename him. The name must stay
		// "Before", both in the running server and in what it has saved.
		EXPECT_EQ(client.call("login/createUser", "key1=abc&name=After&invite_code=")["error_code"], 9000);
	}
	EXPECT_EQ(getText(client.ask("dataPool/all"), "#pc.name"), "Before") << "and his session holds";
	// The refused newcomer must not be half known: his key gives the same error as one never seen.
	EXPECT_EQ(newcomer.call("login/createSession", "uuid=new")["error_code"], 3011);
	start();
	// After a new start the name can only come from the saved file. getPlayer() answers in JSON,
	// hence the quotes.
	EXPECT_EQ(server.getPlayer("pc.name"), R"("Before")");
}

TEST_F(LocalServerTest, KeepsItsPlayersForTheUserAlone)
{
	start();
	Client(server.getAddress()).ask("login/createUser", "key1=abc&name=Aoi2&invite_code=");
	const std::string memory = folder / "memory/players.json";
	struct stat facts {};
	// Keeps only the permission bits. If the file is missing the result is 0, which fails the
	// comparison as well.
	const auto getRights = [&] { return ::stat(memory.c_str(), &facts) == 0 ? facts.st_mode & 0777 : 0; };
	EXPECT_EQ(getRights(), 0600u);
	// Stopped while the rights are loosened, so it's the next start that must set them back to
	// 0600 on a file that already exists.
	server.stop();
	::chmod(memory.c_str(), 0644);
	start();
	EXPECT_EQ(getRights(), 0600u);
}

TEST_F(LocalServerTest, BoundsWhatItIsGiven)
{
	put("server/people.json", R"({"chat": {"1": []}})");
	start();
	const std::string deep(60000, '[');
	Client client(server.getAddress());
	// Eight kana are too many, while the seven used below will do; one is too few, as are three
	// Latin letters, while the four of "Aoi2" are enough.
	for (const std::string name : {"あいうえおかきく", "あ", "abc"})
		EXPECT_EQ(client.call("login/createUser", "key1=a&invite_code=&name=" + name)["error_code"], 3001) << name;
	for (int i = 0; i < 100; ++i)
		server.ask("login/createUser", "key1=" + std::to_string(i) + "&name=あいうえおかき");
	// The hundred players above fill the server, so one more key is refused although the name is
	// good. Key 5 is already known and can still be used.
	EXPECT_EQ(client.call("login/createUser", "key1=a&name=Aoi2&invite_code=")["error_code"], 1);
	client.ask("login/createUser", "key1=5&name=Aoi2&invite_code=");

	// Nesting this deep must be refused as a whole, not followed down to the end of the stack.
	EXPECT_TRUE(parse(deep + std::string(60000, ']')).is_discarded());
	// Brackets within a string are no nesting. The string ends with an escaped backslash, an
	// escaped quote and one more bracket, so whoever takes that quote for the end would count
	// wrongly.
	EXPECT_TRUE(parse(R"({"a": ")" + deep + R"(\\\"[", "b": [[[1]]]})").is_object());
}

TEST_F(LocalServerTest, RefusesTheWebPagesOfOthers)
{
	start();
	// Includes the colon, so it can be put straight behind a host.
	const std::string port = server.getAddress().substr(server.getAddress().rfind(':'));
	// The fourth host begins like the server's own address, so comparing only the beginning would
	// let it in. Browsers send "null" as the origin of pages that have none to tell.
	const std::tuple<const char*, std::string, int> cases[] = {
	    {"Host", "localhost" + port, 200},           {"Host", "127.0.0.1" + port, 200},
	    {"Host", "elsewhere.example" + port, 403},   {"Host", "127.0.0.1.elsewhere.example", 403},
	    {"Origin", "http://elsewhere.example", 403}, {"Origin", "null", 403}};
	for (const auto& [header, value, status] : cases) {
		const std::string line = std::string(header) + ": " + value;
		const auto answer = fetch(server.getAddress() + "/download/dllist.txt", {line});
		// No answer at all counts as 0 and so fails, without reading an empty optional.
		EXPECT_EQ(answer ? answer->status : 0, status) << line;
	}
}

TEST_F(LocalServerTest, WhatFollowsARefusedRequestIsNoOther)
{
	start();
	const std::string login = "POST /protocol/top/login HTTP/1.1\r\n", length = "Content-Length: 50\r\n",
	                  tooLong = "Content-Length: 100000\r\n", version = "/version/1.5.7/version.json HTTP/1.1\r\n";
	// Most of these announce a body or leave its length open, and none sends one. The order of the
	// checks shows too: a foreign origin gives 403 even when the body would be too long, which
	// alone gives 413. Two lengths that differ give 400.
	const std::pair<std::string, int> cases[] = {
	    {login + length + "Origin: http://elsewhere.example\r\n", 403},
	    {login + tooLong + "Origin: http://elsewhere.example\r\n", 403},
	    {login + tooLong, 413},
	    {login + "Transfer-Encoding: chunked\r\n", 411},
	    {login, 411},
	    {login + length + "Content-Length: 5\r\n", 400},
	    {"POST /" + std::string(40000, 'a') + " HTTP/1.1\r\n" + length, 400},
	    {"OPTIONS " + version + length, 405},
	    {"GET http://127.0.0.1" + version + length, 400},
	    {"GET /missing HTTP/1.1\r\n" + length, 404},
	    {"nonsense\r\n", 400},
	};
	for (const auto& [request, status] : cases) {
		const RawConnection connection(server.getAddress());
		ASSERT_TRUE(connection.send(request + "\r\n"));
		EXPECT_THAT(connection.receive(), testing::StartsWith("HTTP/1.1 " + std::to_string(status))) << request;
		// The result is ignored, as the server may have closed the connection already. What
		// arrives after a refusal could be the rest of a body, so this well-formed request must
		// get no answer.
		connection.send("GET " + version + "\r\n");
		EXPECT_EQ(connection.receive(), "") << request;
	}
}

TEST_F(LocalServerTest, AllReadersOfAFileShareIt)
{
	// A copy for each reader would take 400 MB. The limit below allows growth by half of that, 200
	// MB, which leaves room for buffers but not for copies.
	constexpr std::size_t size = 10'000'000, readers = 40;
	put("server/web/long.txt", std::string(size, 'x'));
	start();
	const auto getMemory = [] {
		std::size_t addresses = 0, pages = 0;
		// The second number in statm is the memory really in use, in pages, hence the
		// multiplication by the page size.
		std::ifstream("/proc/self/statm") >> addresses >> pages;
		return pages * std::size_t(::getpagesize());
	};
	const std::size_t before = getMemory();
	std::vector<std::unique_ptr<RawConnection>> slow;
	for (std::size_t i = 0; i < readers; ++i) {
		// Held by pointers, since a connection can be neither copied nor moved, and kept to the
		// end so that all of the answers are still pending when memory is measured.
		const RawConnection& reader = *slow.emplace_back(std::make_unique<RawConnection>(server.getAddress()));
		reader.send("GET /long.txt HTTP/1.1\r\n\r\n");
		EXPECT_THAT(reader.receive(), testing::StartsWith("HTTP/1.1 200")) << "and leaves the rest";
	}
	EXPECT_LT(getMemory(), before + readers / 2 * size);
}

TEST(HttpServerTest, AFloodKeepsNobodyWaiting)
{
	const auto handler = [](const HttpRequest& request) -> HttpReply {
		return {.body = std::make_shared<std::string>(request.path == "/long" ? std::string(10'000'000, 'x') : "here")};
	};
	std::vector<std::unique_ptr<RawConnection>> flood; // the server ends before it, and doesn't wait for it
	HttpServer server(handler, std::chrono::hours(1)); // so that nothing ends by itself
	// Port 0 lets the system choose a free one; the returned address tells which.
	const std::string address = server.bind(0);
	server.start();
	// Ten clients ask for a long answer and never read it; the other 290 send the beginning of a
	// request and then nothing. With a limit of an hour, none of them makes room by running out of
	// time.
	for (int i = 0; i < 300; ++i)
		flood.emplace_back(std::make_unique<RawConnection>(address))
		    ->send(i < 10 ? "GET /long HTTP/1.1\r\n\r\n" : "GET /");
	const auto answer = fetch(address);
	EXPECT_EQ(answer ? answer->body : "", "here");
}

TEST(HttpServerTest, WaitsInPeaceForAFile)
{
	HttpServer server([](const HttpRequest&) { return HttpReply(); });
	// Connects before the server has started, so the connection already waits when it does.
	const RawConnection connection(server.bind(0));
	connection.send("GET / HTTP/1.1\r\n\r\n");
	rlimit before{};
	::getrlimit(RLIMIT_NOFILE, &before);
	// dup() returns the lowest free descriptor, which is closed again at once. With the limit set
	// to that number, the process can't open another one, so the waiting connection can't be
	// accepted.
	const int next = ::dup(0);
	::close(next);
	const rlimit none{rlim_t(next), before.rlim_max};
	::setrlimit(RLIMIT_NOFILE, &none);
	server.start();
	// Counts the processor's time of the whole process, not that of the clock on the wall, so the
	// sleep itself costs nearly nothing. A server that tried again without pause would use far
	// more than the tenth of a second allowed.
	const std::clock_t start = std::clock();
	std::this_thread::sleep_for(std::chrono::milliseconds(500));
	EXPECT_LT(std::clock() - start, CLOCKS_PER_SEC / 10) << "of the processor's time";
	::setrlimit(RLIMIT_NOFILE, &before);
	// With the limit lifted, the connection that was waiting all along must still get its answer.
	EXPECT_THAT(connection.receive(), testing::StartsWith("HTTP/1.1 200"));
}

TEST_F(LocalServerTest, MisbehavesOnRequest)
{
	put("served/a.txt", std::string(100000, 'a'));
	start(false);
	readList();
	const std::string path = "/download/a.txt." + std::to_string(numbers.at("/a.txt"));
	using enum Trouble::Kind;

	// A trouble has a kind, a part of the path it applies to, and how often it comes. With 1 it is
	// used up by the next matching request, so each step here starts clean.
	server.cause({cutOff, "a.txt", 1});
	EXPECT_FALSE(get(path));
	server.cause({silent, "a.txt", 1});
	EXPECT_FALSE(fetch(server.getAddress() + path, {}, {}, 1));
	server.cure(); // who gives up so soon may not have been heard yet
	server.cause({badStatus, "a.txt", 1});
	EXPECT_EQ(get(path)->status, 503);
	server.cause({empty, "a.txt", 1});
	EXPECT_EQ(get(path)->body, "");
	server.cause({garbage, "a.txt", 1});
	EXPECT_NE(get(path)->body, std::string(100000, 'a'));
	EXPECT_EQ(get(path)->body, std::string(100000, 'a')) << "each trouble came once";

	Client client(server.getAddress());
	// Without a count it lasts until cure(), and it applies to every path that contains
	// "/protocol/".
	server.cause({maintenance, "/protocol/"});
	EXPECT_EQ(client.call("login/createSession")["error_code"], 9001);
	server.cure();
	EXPECT_EQ(client.call("login/createSession")["error_code"], 3011);
	EXPECT_EQ(Trouble::parse("cutOff:dllist.txt:2")->times, 2);
	EXPECT_FALSE(Trouble::parse("nonsense"));
	// The answer is made for another key than this client's, so it can't be read as JSON.
	EXPECT_TRUE(Client(server.getAddress(), "otherkey").call("login/createSession").is_discarded());
}

TEST_F(LocalServerTest, ARepeatedRequestWhoseAnswerWasLostHappensOnce)
{
	start();
	put("server/players.json", "{}");
	Client client(server.getAddress());
	// Only the answer is lost: the server has already handled the request when the connection
	// breaks.
	server.cause({Trouble::Kind::cutOff, "createUser", 1});
	const std::string form = "key1=abc&name=Aoi2&invite_code=";
	EXPECT_TRUE(client.call("login/createUser", form).is_discarded());
	// The same form again gets the answer that was lost. Only after that has arrived does an equal
	// request count as a new one, which shows in a different token.
	const std::string token = getText(client.ask("login/createUser", form), "cookie.token");
	EXPECT_NE(getText(client.ask("login/createUser", form), "cookie.token"), token) << "a third time is a new request";
}

TEST_F(LocalServerTest, TakesNoPortThatIsTakenAndNoBodyOfUnknownLength)
{
	start();
	const std::string address = server.getAddress();
	const engine::LogCatcher log;
	const int taken = engine::parseInt(address.substr(address.rfind(':') + 1));
	// One port is in use by the running server, the other lies above 65535, the highest there is.
	// Both must make start() return false.
	for (const int port : {taken, 99999})
		EXPECT_FALSE(LocalServer().start({.content = content, .port = port})) << port;
	for (const char* line : {"Content-Encoding: gzip", "Transfer-Encoding: chunked"}) {
		const auto answer = fetch(address + "/protocol/top/login", {line}, "x");
		EXPECT_EQ(answer ? answer->status : 0, 411) << line;
	}
}

} // namespace
