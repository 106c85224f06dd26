/*
 * Checks the loader of the main pictures: it fetches a JSON list of addresses, then the pictures,
 * and announces each of the two steps with a notice. The fixture first runs the version step,
 * which tells the client where the list is. Each run then makes a new loader, waits for the second
 * notice and returns the requests it caused. The listener saves the list at the end, and that
 * saved list decides whether the next run fetches anything.
 */
#include "Downloads.h"

#include "engine/base/Notices.h"
#include "net/JWMainVisualDownLoader.h"

using testing::ElementsAre;
using testing::UnorderedElementsAre;

namespace {

/// Waits for the end as the boot scene does.
class Boot : public Object {
public:
	void onInfo() { heard += "info;"; }
	void onImages(Object* loader)
	{
		heard += "images;";
		// The loader leaves saving to whoever hears the notice. Without this call a later run
		// would have no list to compare with and would fetch everything again.
		as<JWMainVisualDownLoader>(loader)->saveVersionFile();
	}
	std::string heard;
};

class JWMainVisualDownLoaderTest : public DownloadTest {
protected:
	JWMainVisualDownLoaderTest()
	{
		// Replaces the version file of the base class before the version step reads it. The base
		// address ends at the root here, so the list of files lies at "/dllist.txt".
		server.setFile(versionPath, R"({"image_json_url":")" + server.getAddress() +
		                                R"(/list.json","download_base_url":")" + server.getAddress() + "/\"}");
		server.setFile("/dllist.txt", "");
		doVersionStep();
		// Drops the requests of the version step, so that run() answers with its own.
		server.takeRequests();
	}

	// Paths become full addresses in a JSON array; a comma goes before each but the first.
	void setList(const std::vector<std::string>& paths)
	{
		std::string json;
		for (const std::string& path : paths)
			json += (json.empty() ? "\"" : ",\"") + server.getAddress() + path + "\"";
		server.setFile("/list.json", "[" + json + "]");
	}

	/// A whole run; answers what was fetched besides the list.
	std::vector<std::string> run()
	{
		const Ref<Boot> boot(new Boot);
		// Both notices are observed before the start, so neither can be missed.
		notices::observe(JWMainVisualDownLoader::infoFinished, {boot, &Boot::onInfo});
		notices::observe(JWMainVisualDownLoader::imagesFinished, {boot, &Boot::onImages});
		const Ref<JWMainVisualDownLoader> loader = JWMainVisualDownLoader::create();
		loader->downloadInfo();
		// The pictures' notice comes last, also when the list itself couldn't be fetched.
		waitFor([&] { return boot->heard.ends_with("images;"); });
		EXPECT_EQ(http::getRunningCount(), 0);
		heard = boot->heard;
		imageCount = loader->getMainVisualImageList()->size();
		std::vector<std::string> paths = server.takeRequests();
		std::erase(paths, "/list.json");
		return paths;
	}

	/// Names of the pictures there, and whether the list was saved.
	static std::string getFolder()
	{
		std::string names;
		// Each name is followed by a space. A saved list shows up as "image.json" among the
		// pictures.
		for (const std::string& path : files::list(JWMainVisualDownLoader::getMainVisualDirectoryPath()))
			names += path.substr(path.rfind('/') + 1) + " ";
		return names;
	}

	std::string heard;
	int imageCount = 0;
};

} // namespace

TEST_F(JWMainVisualDownLoaderTest, FetchesAllWhenTheListDiffers)
{
	const LogCatcher log;
	for (const char* path : {"/a.png", "/x/b.png", "/c.png"})
		server.setFile(path, path);
	setList({"/a.png", "/x/b.png"});
	EXPECT_THAT(run(), UnorderedElementsAre("/a.png", "/x/b.png"));
	EXPECT_EQ(heard, "info;images;");
	EXPECT_EQ(getFolder(), "a.png b.png image.json ");

	EXPECT_TRUE(run().empty()); // the same list
	EXPECT_EQ(heard, "info;images;");
	EXPECT_EQ(imageCount, 2);

	setList({"/a.png", "/c.png"});
	// A changed list fetches the whole set again, a.png included, and b.png disappears.
	EXPECT_THAT(run(), UnorderedElementsAre("/a.png", "/c.png"));
	EXPECT_EQ(getFolder(), "a.png c.png image.json ");

	// Text that isn't a list leaves the old pictures and the saved list as they were.
	server.setFile("/list.json", "no list");
	EXPECT_TRUE(run().empty());
	EXPECT_EQ(getFolder(), "a.png c.png image.json ");
	// An empty text closes the connection without a reply. The first notice then stays out, but
	// the second still comes, so the boot can go on.
	server.setTrouble([](const std::string&) { return ""; });
	EXPECT_THAT(run(), ElementsAre());
	EXPECT_EQ(heard, "images;");
	EXPECT_EQ(getFolder(), "a.png c.png image.json ");
}

TEST_F(JWMainVisualDownLoaderTest, AnIncompleteSetIsFetchedAgain)
{
	const LogCatcher log;
	server.setFile("/a.png", "a");
	server.setFile("/..", "bad name");
	for (const char* failing : {"/missing.png", "/x/.."}) {
		setList({"/a.png", failing});
		// One request for each picture, so a failed one isn't tried again within the run. The good
		// picture stays and counts, but no image.json is saved for the next run to match.
		EXPECT_EQ(run().size(), 2u);
		EXPECT_EQ(heard, "info;images;");
		EXPECT_EQ(imageCount, 1);
		EXPECT_EQ(getFolder(), "a.png ");
	}
	// Nor does one that couldn't be written count.
	const std::string tooLong = "/" + std::string(300, 'a');
	// The name has 300 characters, more than the 255 bytes that common file systems allow, so the
	// transfer works and the writing fails.
	server.setFile(tooLong, "a");
	setList({tooLong});
	run();
	EXPECT_EQ(imageCount, 0);
	EXPECT_FALSE(files::exists(JWMainVisualDownLoader::getMainVisualVersionFilePath()));
}

TEST_F(JWMainVisualDownLoaderTest, FetchesFiftyPicturesAtMost)
{
	std::vector<std::string> paths;
	for (int i = 0; i < 60; ++i) {
		paths.push_back(format("/%d.png", i));
		server.setFile(paths.back(), "picture");
	}
	setList(paths);
	// The first fifty of the list, /0.png to /49.png, in whatever order they are asked for.
	EXPECT_THAT(run(), testing::UnorderedElementsAreArray(paths.begin(), paths.begin() + 50));
	EXPECT_EQ(imageCount, 50);
}
