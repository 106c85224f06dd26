/*
 * Checks which pictures of a set are fetched, in what order, and what becomes of the previous set.
 * A test puts pictures on the local server, hands the manager a block with base address, version
 * and list, and runs frames until the state is 1. It then compares the requests the server noted
 * with the files in the download folder and the saved version. The manager is one shared instance,
 * so its memory of files is reset before each test and its work is awaited after it.
 */
#include "Downloads.h"

#include "net/ImageDownloadManager.h"
#include "util/PicoJson.h"

using testing::ElementsAre;

namespace {

class ImageDownloadManagerTest : public DownloadTest {
protected:
	ImageDownloadManagerTest() { images.forgetFiles(); }
	// Runs before the base destructor stops the transfers, so a test that ends early still lets
	// its pictures finish.
	~ImageDownloadManagerTest() override { waitForAll(); }

	void add(const std::string& version, const std::string& list)
	{
		// The list is raw JSON with its brackets, so a test can also put in elements that aren't
		// paths.
		const Ref<Dictionary> block =
		    PicoJson::parseObject(R"({"base_url":")" + server.getAddress() + R"(","version":")" + version +
		                          R"(","image_list":)" + list + "}");
		images.addLoadingData(block);
	}
	void waitForAll()
	{
		waitFor([&] {
			// The manager needs scheduler steps besides the main thread's work that waitFor runs.
			Scheduler::get().run(1);
			return images.getDownloadState() == 1;
		});
	}

	ImageDownloadManager& images = ImageDownloadManager::getInstance();
};

} // namespace

TEST_F(ImageDownloadManagerTest, FetchesWhatIsMissingOnce)
{
	const LogCatcher log;
	server.setFile("/publicimg/a.png", "a");
	server.setFile("/publicimg/b.png", "b");
	files::write(downloadWritablePath() + "/publicimg/there.png", "there");
	EXPECT_FALSE(images.isImageExist("/publicimg/a.png"));

	// A picture already there, a path that leaves the folder and a number cause no request. The
	// missing one is tried three times and doesn't stop the one behind it.
	add("1",
	    R"(["/publicimg/there.png","/publicimg/a.png","/publicimg/missing.png","/../../out.png",5,"/publicimg/b.png"])");
	EXPECT_EQ(images.getDownloadState(), 0);
	waitForAll();
	const std::string missing = "/publicimg/missing.png";
	EXPECT_THAT(server.takeRequests(), ElementsAre("/publicimg/a.png", missing, missing, missing, "/publicimg/b.png"));
	EXPECT_TRUE(images.isImageExist("/publicimg/a.png"));
	EXPECT_TRUE(images.isImageExist("/publicimg/b.png"));
	EXPECT_FALSE(images.isImageExist(""));
	EXPECT_FALSE(images.isImageExist("/../../out.png"));
	// The version is saved although one picture never came.
	EXPECT_EQ(settings::getText("DL_IMAGE_VERSION"), "1");

	images.addLoadingData(nullptr);
	images.addLoadingData(Dictionary::create());
	EXPECT_TRUE(log.has("loadinglist NULL"));
	EXPECT_EQ(images.getDownloadState(), 1);
}

TEST_F(ImageDownloadManagerTest, ANewSetReplacesTheOldOne)
{
	for (const char* path : {"/publicimg/a.png", "/publicimg/b.png"})
		server.setFile(path, "old");
	// The manager didn't fetch this one, so the change of sets must neither remove nor replace it.
	files::write(downloadWritablePath() + "/publicimg/other.png", "from the list of files");
	add("1", R"(["/publicimg/a.png","/publicimg/b.png"])");
	waitForAll();
	ASSERT_TRUE(images.isImageExist("/publicimg/b.png"));

	server.setFile("/publicimg/a.png", "new");
	// The new version fetches a.png again although it is there, and b.png, which it no longer
	// lists, goes away.
	add("2", R"(["/publicimg/a.png","/publicimg/other.png"])");
	waitForAll();
	EXPECT_EQ(files::read(downloadWritablePath() + "/publicimg/a.png"), "new");
	EXPECT_EQ(files::read(downloadWritablePath() + "/publicimg/other.png"), "from the list of files");
	EXPECT_FALSE(images.isImageExist("/publicimg/b.png"));
	EXPECT_EQ(settings::getText("DL_IMAGE_VERSION"), "2");
}

TEST_F(ImageDownloadManagerTest, ACardCutsInAndTheBackgroundRests)
{
	for (const char* path : {"/1.png", "/2.png", "/publicimg/c/l/l_7.png", "/publicimg/c/win/cu_8.png"})
		server.setFile(path, path);
	// The card's number replaces %d, so card 7 becomes l_7.png.
	const Ref<Dictionary> reply =
	    PicoJson::parseObject(R"({"loading":{"base_url":")" + server.getAddress() + R"(","card_img_url":")" +
	                          server.getAddress() + R"(/publicimg/c/l/l_%d.png"}})");
	dataPool().assign(reply);
	images.applicationDidEnterBackground();
	add("1", R"(["/1.png","/2.png"])");
	images.addBusyouImageL(7);
	images.addBusyouImageWin(8);
	for (int i = 0; i < 20; ++i) {
		mainThread::run();
		std::this_thread::sleep_for(std::chrono::milliseconds(1));
	}
	EXPECT_TRUE(server.takeRequests().empty());

	images.applicationWillEnterForeground();
	waitForAll();
	// The L card passes /2.png but not /1.png, which was at the front; the win card takes its
	// place at the end.
	EXPECT_THAT(server.takeRequests(),
	            ElementsAre("/1.png", "/publicimg/c/l/l_7.png", "/2.png", "/publicimg/c/win/cu_8.png"));

	// An address that is shorter than the base names nothing.
	reply->get<Dictionary>("loading")->set("card_img_url", "x%d");
	// The pool keeps copies, so a change to the reply needs another assign to be seen.
	dataPool().assign(reply);
	images.addBusyouImageL(9);
	EXPECT_EQ(images.getDownloadState(), 1);
}
