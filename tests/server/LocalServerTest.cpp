// The server as a client meets it: over HTTP, with a small world of its own.
#include "server/LocalServer.h"

#include "tests/engine/storage/TemporaryFolder.h"
#include "tests/server/Client.h"

#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/storage/Archive.h"
#include "engine/storage/Files.h"

#include <gmock/gmock.h>

using namespace server;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
namespace files = engine::files;

namespace {

class LocalServerTest : public testing::Test {
protected:
	LocalServerTest()
	{
		put("served/jsondata/init_datapool.json", "{}");
		put("server/players.json", R"({"all": {"pc": {"coin": 5}}})");
	}
	~LocalServerTest() override { server.stop(); }

	void put(const std::string& path, std::string_view bytes)
	{
		ASSERT_TRUE(files::write(content + "/" + path, bytes));
	}

	void start(bool hasArchives = true)
	{
		ASSERT_TRUE(server.start({.content = content, .memory = folder / "memory", .hasArchives = hasArchives}));
	}

	httplib::Result get(const std::string& path) { return Client(server.getAddress()).get(path); }
	std::string getBody(const std::string& path) { return Client(server.getAddress()).getBody(path); }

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
			EXPECT_GT(engine::parseInt(fields[0]), last) << "numbers ascend";
			last = numbers[fields[2]] = engine::parseInt(fields[0]);
			lines.push_back(fields[2] + " " + fields[3]);
		}
		return lines;
	}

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
	EXPECT_THAT(readList(), testing::UnorderedElementsAre("/a.txt 3", "/b.txt 3", "/jsondata/init_datapool.json 2"));
	const auto before = numbers;
	EXPECT_EQ(getBody("/download/a.txt." + std::to_string(before.at("/a.txt"))), "one");

	put("served/a.txt", "changed");
	start(false);
	readList();
	EXPECT_GT(numbers.at("/a.txt"), before.at("/b.txt"));
	EXPECT_EQ(numbers.at("/b.txt"), before.at("/b.txt"));
	EXPECT_EQ(get("/download/a.txt." + std::to_string(before.at("/a.txt")))->status, 404) << "the old one is gone";
	EXPECT_NE(Json::parse(getBody("/version/1.5.7/version.json"))["version"], version["version"]);
}

TEST_F(LocalServerTest, SendsSmallFilesTogether)
{
	put("served/unit/unit_1/a.json", "{}");
	put("served/unit/unit_1/a.png", std::string(70000, 'x'));
	put("served/unit/unit_2/b.json", "[]");
	put("served/unit/empty.txt", "");
	put("served/publicimg/c/l/l_1.png", "late");
	start();
	const std::vector<std::string> list = readList();
	ASSERT_EQ(list.size(), 2u);
	ASSERT_TRUE(numbers.contains("/unit/files.zip"));
	const std::string bytes = getBody("/download/unit/files.zip." + std::to_string(numbers["/unit/files.zip"]));
	EXPECT_THAT(list, Contains("/unit/files.zip " + std::to_string(bytes.size())));

	put("test.zip", bytes);
	const auto archive = engine::Archive::open(content + "/test.zip");
	ASSERT_TRUE(archive);
	std::vector<std::string> members;
	for (std::size_t i = 0; i < archive->getMembers().size(); ++i) {
		const auto& member = archive->getMembers()[i];
		members.push_back(member.name + " " + std::to_string(member.size));
		std::string read(member.size + 1, ' ');
		if (!member.isFolder) {
			ASSERT_TRUE(archive->start(i));
			EXPECT_EQ(archive->read(read.data(), read.size()), std::int64_t(member.size));
		}
	}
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
	first.ask("login/createUser", "key1=abc&name=Sato=1&invite_code=");
	EXPECT_EQ(getInt(first.ask("dataPool/all"), "#pc.coin"), 5);

	Client second(server.getAddress());
	second.ask("login/createSession", "uuid=abc");
	EXPECT_EQ(first.call("dataPool/all")["error_code"], 9000) << "the old session has ended";
	start();
	Client third(server.getAddress());
	EXPECT_EQ(third.call("dataPool/all")["error_code"], 9000) << "without a session";
	EXPECT_EQ(third.call("login/createSession", "uuid=unknown")["error_code"], 3011);
	third.ask("login/createSession", "uuid=abc");
	EXPECT_EQ(getText(third.ask("dataPool/all"), "#pc.name"), "Sato=1");
	EXPECT_EQ(third.call("dataPool/all", "_dataver=1")["error_code"], 9002) << "has older files";
	EXPECT_FALSE(log.has("abc")) << "keys stay out of the log";
}

TEST_F(LocalServerTest, MisbehavesOnRequest)
{
	put("served/a.txt", std::string(100000, 'a'));
	start(false);
	readList();
	const std::string path = "/download/a.txt." + std::to_string(numbers.at("/a.txt"));
	using enum Trouble::Kind;

	for (const Trouble::Kind kind : {cutOff, silent}) {
		server.cause({kind, "a.txt", 1});
		EXPECT_FALSE(get(path)) << int(kind);
	}
	server.cause({badStatus, "a.txt", 1});
	EXPECT_EQ(get(path)->status, 503);
	server.cause({empty, "a.txt", 1});
	EXPECT_EQ(get(path)->body, "");
	server.cause({garbage, "a.txt", 1});
	EXPECT_NE(get(path)->body, std::string(100000, 'a'));
	EXPECT_EQ(get(path)->body, std::string(100000, 'a')) << "each trouble came once";

	Client client(server.getAddress());
	server.cause({maintenance, "/protocol/"});
	EXPECT_EQ(client.call("login/createSession")["error_code"], 9001);
	server.cure();
	EXPECT_EQ(client.call("login/createSession")["error_code"], 3011);
	EXPECT_EQ(Trouble::parse("cutOff:dllist.txt:2")->times, 2);
	EXPECT_FALSE(Trouble::parse("nonsense"));
	EXPECT_TRUE(Client(server.getAddress(), "otherkey").call("login/createSession").is_discarded());
}

TEST_F(LocalServerTest, ARepeatedRequestWhoseAnswerWasLostHappensOnce)
{
	start();
	put("server/players.json", "{}");
	Client client(server.getAddress());
	server.cause({Trouble::Kind::cutOff, "createUser", 1});
	const std::string form = "key1=abc&name=A&invite_code=";
	EXPECT_TRUE(client.call("login/createUser", form).is_discarded());
	const std::string token = getText(client.ask("login/createUser", form), "cookie.token");
	EXPECT_NE(getText(client.ask("login/createUser", form), "cookie.token"), token) << "a third time is a new request";
}

TEST_F(LocalServerTest, TakesNoPortThatIsTakenAndNoBodyOfUnknownLength)
{
	start();
	const std::string address = server.getAddress();
	const engine::LogCatcher log;
	EXPECT_FALSE(
	    LocalServer().start({.content = content, .port = engine::parseInt(address.substr(address.rfind(':') + 1))}));
	for (const auto& line : httplib::Headers{{"Content-Encoding", "gzip"}, {"Transfer-Encoding", "chunked"}}) {
		const httplib::Result reply = httplib::Client(address).Post("/protocol/top/login", {line}, "x", "text/plain");
		EXPECT_EQ(reply ? reply->status : 0, 411) << line.first;
	}
}

} // namespace
