/*
 * Tries out what the desktop does in a phone's place: keeping keys and folders, opening addresses,
 * starting programs, reminding, and showing the busy sign. The tests call the same functions as
 * the game and then look at the result in the Desktop object, in the data folder or in the log.
 * Programs run beside the test, so their effects are waited for with Patience, and their failures
 * are heard only when the main thread's queue is run. DeviceTest gives each test an empty data
 * folder and resets the one shared Desktop afterwards.
 */
#include "tests/device/DeviceTest.h"

#include "device/AdTracking.h"
#include "device/Options.h"
#include "device/Programs.h"
#include "device/Secrets.h"
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/scene/Stage.h"
#include "engine/storage/Files.h"
#include "tests/engine/base/Patience.h"

#include <sys/stat.h>

#include <set>

namespace device {

using engine::LogCatcher;

class DesktopTest : public DeviceTest {
protected:
	Desktop& desktop = Desktop::get();
};

// --- folders and keys ------------------------------------------------------------------------------------------------

TEST_F(DesktopTest, KeepsTheAccountKeyForTheUserAlone)
{
	EXPECT_EQ(manager::readUUID(), std::nullopt);
	manager::writeUUID("key-1");
	manager::writeUUID("key-2");
	EXPECT_EQ(manager::readUUID(), "key-2");

	const std::vector<std::string> files = engine::files::listBelow(folder);
	// One file after two writes: the second key replaced the first and left nothing beside it.
	ASSERT_EQ(files.size(), 1u);
	struct stat facts;
	ASSERT_EQ(::stat(files[0].c_str(), &facts), 0);
	// The mask drops the bits for the kind of file. What stays is reading and writing for the
	// owner and nothing for others.
	EXPECT_EQ(facts.st_mode & 0777, 0600u);

	// A file that is there but empty reads as an empty key, while no file reads as nullopt.
	// Callers can tell the two apart, so keep both answers.
	engine::files::write(files[0], "");
	EXPECT_EQ(manager::readUUID(), "") << "the player is lost, which isn't the same as none";
	manager::clearUUID();
	EXPECT_EQ(manager::readUUID(), std::nullopt);
	// Writing an empty key leaves no key, unlike the emptied file above.
	manager::writeUUID("");
	EXPECT_EQ(manager::readUUID(), std::nullopt);
	// A name that leads out of the folder is refused.
	EXPECT_FALSE(secrets::write("../outside", "x"));
}

TEST_F(DesktopTest, KeepsTheDownloadFolderUntilItIsForgotten)
{
	// This first question fixes the answer. The new path set next is not seen, on another thread
	// either, until forgetDownload, and then it comes without its slash at the end.
	EXPECT_EQ(folders::getDownload(), folder + "/download");
	manager::downloadWritablePath.set([] { return std::string("/elsewhere/"); });
	EXPECT_EQ(folders::getDownload(), folder + "/download");
	std::jthread([&] { EXPECT_EQ(folders::getDownload(), folder + "/download"); }).join();
	folders::forgetDownload();
	EXPECT_EQ(folders::getDownload(), "/elsewhere");
}

/// Sets a variable of the environment until the end of its block; null removes it.
class Variable {
public:
	Variable(const char* name, const char* value) : name_(name)
	{
		// Copied, because the text getenv points to may change once the variable is set.
		if (const char* const before = std::getenv(name))
			before_ = before;
		set(value);
	}
	// A variable that wasn't there before is removed again, which is not the same as leaving it
	// empty.
	~Variable() { set(before_ ? before_->c_str() : nullptr); }

private:
	void set(const char* value) const { value ? ::setenv(name_, value, 1) : ::unsetenv(name_); }

	// Only the pointer is kept, so the name has to outlive the object, as a literal does.
	const char* const name_;
	std::optional<std::string> before_;
};

TEST_F(DesktopTest, FindsTheDataFolder)
{
	const auto with = [](const char* own, const char* shared) {
		// Both need names to live until the return, when the folder has already been worked out.
		// Unnamed ones would put the old values back at the end of their own statement.
		const Variable first("VELMORA_DATA", own), second("XDG_DATA_HOME", shared);
		return folders::getData();
	};
	// Takes back the folder set by DeviceTest, so that the environment decides.
	folders::setData("");
	EXPECT_EQ(with("/my/own/", "/shared"), "/my/own");
	EXPECT_EQ(with(nullptr, "/shared"), "/shared/velmora");
	// A shared folder that isn't a whole path is passed over for the one below the user's home.
	EXPECT_TRUE(with(nullptr, "not/whole").ends_with("/.local/share/velmora"));
}

TEST_F(DesktopTest, OpensOnlyAFolderThatCanBeUsed)
{
	// An empty answer means success; otherwise it is the message for the player.
	EXPECT_EQ(folders::open(), "");
	EXPECT_EQ(engine::files::getWritableFolder(), folder + "/settings");

	for (const std::string name : {"settings", "download", "private", "temporary"}) {
		// A data folder for each name, so that the obstacle of one round isn't met in the next.
		const std::string data = folder + "/without " + name, place = data + "/" + name;
		// A plain file stands where the folder should be, which the system reports as "Not a
		// directory".
		engine::files::write(place, "in the way");
		folders::setData(data);
		EXPECT_EQ(folders::open(), place + " can't be written: Not a directory");
	}
}

TEST_F(DesktopTest, CopiesAPackedFolderWholeOrNotAtAll)
{
	const std::string packed = folder + "/packed";
	engine::files::write(packed + "/copy/a.txt", "a");
	// The length is given because the text would otherwise end at its zero byte. The copy must
	// keep that byte.
	engine::files::write(packed + "/copy/deep/er/b.txt", std::string("b\0b", 3));
	engine::files::setPackedFolder(packed);

	EXPECT_EQ(manager::copyAllFile("copy", folder + "/download"), 2);
	EXPECT_EQ(engine::files::read(folder + "/download/deep/er/b.txt"), std::string("b\0b", 3));
	EXPECT_EQ(manager::copyAllFile("missing", folder + "/download"), 0);
	// The target is a file, so nothing can be put below it and the count is 0.
	EXPECT_EQ(manager::copyAllFile("copy", packed + "/copy/a.txt"), 0);
}

TEST_F(DesktopTest, MakesIdsAndTemporaryFiles)
{
	// Equal ids would fall together in the set and make it smaller than three.
	const std::set<std::string> ids = {manager::getUUID(), manager::getUUID(), manager::getUUID()};
	EXPECT_EQ(ids.size(), 3u);
	// The written form of a UUID has 32 hexadecimal digits and 4 hyphens.
	EXPECT_EQ(ids.begin()->size(), 36u);

	const std::optional<std::string> first = manager::tempFilePath(), second = manager::tempFilePath();
	ASSERT_TRUE(first && second);
	EXPECT_NE(first, second);
	EXPECT_TRUE(engine::files::write(*first, "x"));
}

// --- what is asked of it ---------------------------------------------------------------------------------------------

TEST_F(DesktopTest, OpensWebAddressesOnly)
{
	// An empty second text means that nothing may be opened. What is already escaped stays as it
	// is, %20 for instance, while the space at the front goes and あ becomes its three UTF-8 bytes,
	// %E3%81%82.
	const std::pair<const char*, const char*> cases[] = {
	    {"https://example.com/a?b=c&d=%20#e", "https://example.com/a?b=c&d=%20#e"},
	    {"HTTP://example.com/", "HTTP://example.com/"},
	    {" https://example.com/あ b\"`", "https://example.com/%E3%81%82%20b%22%60"},
	    {"http://", ""},
	    {"file:///etc/passwd", ""},
	    {"--help", ""},
	    {"javascript:alert(1)", ""},
	    {"", ""},
	};
	std::vector<std::string> opened;
	const LogCatcher log;
	for (const auto& [asked, expected] : cases) {
		activity::launchUrl(asked);
		if (*expected)
			opened.push_back(expected);
		// Compares the whole list, so a refused address must leave it as it was.
		EXPECT_EQ(desktop.getOpenedAddresses(), opened) << asked;
	}
	activity::onLobiButton("scheme://", "https://example.com/lobi", "package");
	// This address is no web address, so only the one from the line before is added.
	activity::onAppStartButton("scheme://", "scheme://x", "package");
	opened.push_back("https://example.com/lobi");
	EXPECT_EQ(desktop.getOpenedAddresses(), opened);
}

TEST_F(DesktopTest, HandsArgumentsOnAsTheyAre)
{
	// A shell would run the part in brackets, end the command at the semicolon and drop the
	// quotes. The file gets exactly this name only if no shell reads it.
	const std::string file = folder + "/$(touch x); 'y' \"z\"";
	engine::files::makeFolder(folder);
	programs::start("touch", {"--", file});
	// The program is not waited for, so the test looks again until the file is there or patience
	// ends. The check after the loop decides.
	for (const Patience patience; patience && !engine::files::exists(file);)
		std::this_thread::sleep_for(std::chrono::milliseconds(10));
	EXPECT_EQ(engine::files::list(folder), std::vector{file});
}

TEST_F(DesktopTest, KeepsItsFilesAndConnectionsToItself)
{
	int ends[2];
	ASSERT_EQ(::pipe(ends), 0);
	engine::files::makeFolder(folder);
	// In the script $0 is the number of the pipe's end and $1 the folder. The test in brackets
	// gives 1 if the program has no such descriptor, and that result becomes the name of the file.
	// An inherited pipe would leave a file named 0.
	programs::start("sh", {"-c", "[ -e /proc/$$/fd/$0 ]; touch \"$1/$?\"", std::to_string(ends[1]), folder});
	for (const Patience patience; patience && engine::files::list(folder).empty();)
		std::this_thread::sleep_for(std::chrono::milliseconds(10));
	EXPECT_EQ(engine::files::list(folder), std::vector{folder + "/1"});
	::close(ends[0]);
	::close(ends[1]);
}

TEST_F(DesktopTest, HearsOfAProgramThatIsMissingOrGivesUp)
{
	const LogCatcher log;
	std::string failed;
	// Only a program that can't be started or ends with an error calls its handler, so "true" must
	// not appear.
	for (const std::string name : {"velmora-no-such-program", "true", "false"})
		programs::start(name, {}, [&failed, name] { failed += name + ';'; });
	for (const Patience patience; patience && !failed.ends_with("false;");) {
		// The handlers are called from the main thread's queue, so waiting alone would never bring
		// them.
		engine::mainThread::run();
		std::this_thread::sleep_for(std::chrono::milliseconds(10));
	}
	EXPECT_EQ(failed, "velmora-no-such-program;false;");
}

TEST_F(DesktopTest, PutsSharedTextsOnTheClipboard)
{
	const LogCatcher log;
	activity::onCodeCopyButton("ABC123");
	EXPECT_EQ(desktop.getClipboard(), "ABC123");
	// Copying a code fills the clipboard but doesn't count as sharing.
	EXPECT_TRUE(desktop.getShares().empty());

	activity::onLineButton("遊ぼう");
	EXPECT_EQ(desktop.getClipboard(), "遊ぼう");
	activity::onMailButton("引き継ぎ & more", "password: secret");
	EXPECT_EQ(desktop.getClipboard(), "password: secret");
	EXPECT_EQ(desktop.getShares(),
	          (std::vector<Desktop::Share>{{"onLineButton", "遊ぼう"}, {"onMailButton", "password: secret"}}));
	// The address carries the subject alone, with its & escaped so that it can't begin a new
	// field. The text goes by the clipboard.
	EXPECT_EQ(desktop.getOpenedAddresses(),
	          std::vector<std::string>{"mailto:?subject=%E5%BC%95%E3%81%8D%E7%B6%99%E3%81%8E%20%26%20more"});
	// Shared texts may hold a password, so they must stay out of the log.
	EXPECT_FALSE(log.has("secret"));
}

TEST_F(DesktopTest, KeepsNotificationsInOrderAndOnceForEachId)
{
	manager::addNotification("later", 2000000000, 3);
	manager::addNotification("sooner", 1900000000, 1);
	// The same id as "later", so it takes that one's place. The list is ordered by time and not by
	// when a notification was added.
	manager::addNotification("replaced", 1950000000, 3);
	using Notifications = std::vector<Desktop::Notification>;
	EXPECT_EQ(desktop.getNotifications(), (Notifications{{"sooner", 1900000000, 1}, {"replaced", 1950000000, 3}}));
	// Text and id must both fit. Here only the id does, so "sooner" stays.
	manager::removeLocalNotificationOne("other text", 1);
	manager::removeLocalNotificationOne("replaced", 3);
	EXPECT_EQ(desktop.getNotifications(), (Notifications{{"sooner", 1900000000, 1}}));
	manager::removeAllLocalNotifications();
	EXPECT_TRUE(desktop.getNotifications().empty());
}

TEST_F(DesktopTest, ShowsANotificationWhenItIsDue)
{
	// A program of that name in front of the real one writes down what it is given.
	const std::string program = folder + "/bin/notify-send", shown = folder + "/shown";
	// Writes a | after each argument, so the result shows where one ends and the next begins.
	engine::files::write(program, "#!/bin/sh\nprintf '%s|' \"$@\" >> '" + shown + "'\n");
	std::filesystem::permissions(program, std::filesystem::perms::owner_all);
	const std::string path = std::getenv("PATH");
	::setenv("PATH", (folder + "/bin:" + path).c_str(), 1);

	Reminders reminders;
	reminders.add({"far", 4000000000, 1}, true);
	// Time 1 is long past, so this one is due at once, while "far" has to stay waiting.
	reminders.add({"--due 'now'", 1, 2}, true);
	for (const Patience patience; patience && engine::files::getSize(shown) <= 0;)
		std::this_thread::sleep_for(std::chrono::milliseconds(10));
	// The -- ends the options, or a text that begins with dashes would be taken for one.
	EXPECT_EQ(engine::files::read(shown), "--app-name=Velmora|--|--due 'now'|");
	EXPECT_EQ(reminders.getWaiting().size(), 1u);
	reminders.stop();
	::setenv("PATH", path.c_str(), 1);
}

TEST_F(DesktopTest, SaysOnceWhatIsNotThere)
{
	bool failed = false, succeeded = false;
	client::ndkOnSignInFailed.set([&] { failed = true; });
	client::ndkOnSignInSucceeded.set([&] { succeeded = true; });
	const LogCatcher log;
	for (int i = 0; i < 2; ++i) {
		activity::onGooglePlayLogin();
		activity::submitGooglePlayLeaderboards("board", 5);
		activity::registerGCM("sender");
		activity::startSmartBeat("key");
		activity::onTweetButton2("token", "secret", "text", "picture.png");
		adTracking::sendConversion("default");
		adTracking::startSession();
		adTracking::endTutorial(1);
	}
	// Sixteen calls leave five lines, so a message isn't said again for each call.
	EXPECT_EQ(log.getLines().size(), 5u);
	EXPECT_EQ(log.count("not there"), 5);
	EXPECT_EQ(activity::isGooglePlaySignIn(), 0);
	EXPECT_EQ(activity::getRegistrationGCMID(), "");
	EXPECT_EQ(desktop.getClipboard(), "");
	// The failed sign-in is told through the main thread's queue, so the flags are looked at only
	// after a run.
	engine::mainThread::run();
	EXPECT_TRUE(failed);
	EXPECT_FALSE(succeeded);
	// The handlers hold references to local flags and must be gone before the test ends.
	client::ndkOnSignInFailed.set(nullptr);
	client::ndkOnSignInSucceeded.set(nullptr);
}

TEST_F(DesktopTest, TellsAboutTheDevice)
{
	EXPECT_EQ(activity::getGameVersion(), "1.5.7");
	EXPECT_NE(activity::getDeviceName(), "");
	EXPECT_NE(activity::getOSVersionString(), "");
	EXPECT_TRUE(manager::getIPAddress().has_value());
	// An address beginning with 127. reaches only the machine itself.
	EXPECT_FALSE(manager::getIPAddress()->starts_with("127."));
	EXPECT_EQ(filePath::getExternalStorageDirectory(manager::getApplicationContext(manager::sharedInstance())),
	          folder + "/external");

	// The query can be read until it is reset; reading doesn't use it up.
	desktop.setLaunchQuery("code=1");
	EXPECT_EQ(activity::getURLSchemeOpenQuery(), "code=1");
	activity::resetURLSchemeOpenQuery();
	EXPECT_EQ(activity::getURLSchemeOpenQuery(), "");

	activity::setSleep(1);
	EXPECT_TRUE(desktop.isKeptAwake());
	activity::setSleep(0);
	EXPECT_FALSE(desktop.isKeptAwake());
}

TEST_F(DesktopTest, ShowsTheBusySign)
{
	const auto stage = engine::Stage::open(engine::Stage::hidden());
	const auto countLit = [&] {
		stage->runFrame();
		const engine::Image picture = stage->capture();
		int lit = 0;
		// A square of 80 by 80 around the middle of the 640 by 960 screen. The sign must light
		// more than 200 of its 6400 pixels.
		for (int y = 440; y < 520; ++y)
			for (int x = 280; x < 360; ++x)
				lit += picture.at(x, y).r > 100;
		return lit;
	};
	const Foreign itself = manager::sharedInstance();
	EXPECT_EQ(countLit(), 0);
	manager::startIndicatorJni(itself);
	// Started twice but stopped once below: the starts aren't counted, so one stop is enough.
	manager::startIndicatorJni(itself);
	EXPECT_TRUE(manager::isIndicator(itself));
	EXPECT_GT(countLit(), 200);
	manager::stopIndicatorJni(itself);
	EXPECT_FALSE(manager::isIndicator(itself));
	EXPECT_EQ(countLit(), 0);
	EXPECT_EQ(activity::getDisplayHeight(), 960);
}

TEST(Options, AreReplacedByTheEnvironment)
{
	EXPECT_EQ(options::bodyCipherKey.get().size(), 8u);
	const std::string usual = options::loginHost.get();
	::setenv(options::loginHost.variable, "https://example.com", 1);
	// The variable is looked up at each get, so a change shows without a new start.
	EXPECT_EQ(options::loginHost.get(), "https://example.com");
	::unsetenv(options::loginHost.variable);
	EXPECT_EQ(options::loginHost.get(), options::loginHost.otherwise);
}

} // namespace device
