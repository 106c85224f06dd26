/*
 * Gives the bridge its answers on a desktop and does the work behind them with SDL, the system and
 * the other device modules. `answerBridge` sets the functions; those that need state go through
 * `get()` to the one `Desktop`, which records opened addresses, shares and clipboard text whether
 * or not there is a display. What would reach the player's real desktop, such as the browser, the
 * clipboard or the screen saver, asks `hasWindow` first.
 */
#include "device/Desktop.h"

#include "device/Bridge.h"
#include "device/BusySign.h"
#include "device/Cipher.h"
#include "device/Folders.h"
#include "device/Movie.h"
#include "device/Programs.h"
#include "device/Secrets.h"
#include "device/ShortMessage.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/base/Utf8.h"
#include "engine/scene/Stage.h"
#include "engine/storage/Files.h"

#include <SDL.h>
#include <sodium.h>

#include <filesystem>

#include <arpa/inet.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <sys/utsname.h>
#include <unistd.h>

namespace device {

namespace {

constexpr char accountKey[] = "account";

/// Has the game a window on a display? It may be minimised just now.
bool hasWindow()
{
	const char* const driver = engine::Stage::isOpen() ? SDL_GetCurrentVideoDriver() : nullptr;
	return driver && std::strcmp(driver, "offscreen") != 0 && std::strcmp(driver, "dummy") != 0;
}

void sayNotThere(const char* what)
{
	engine::log::writeOnce(engine::LogLevel::info, "%s: not there on a desktop", what);
}

/// The same for what the player has asked for: he is told too.
void tellNotThere(const char* what)
{
	sayNotThere(what);
	ShortMessage::show("この端末では、このサービスはご利用いただけません。");
}

/// A random UUID.
std::string makeId()
{
	unsigned char b[16];
	randombytes_buf(b, sizeof b);
	// The fixed bits mark version 4 and its variant: 0xAB in byte 6 becomes 0x4B, 0xFF in byte 8
	// becomes 0xBF.
	b[6] = (b[6] & 0x0F) | 0x40;
	b[8] = (b[8] & 0x3F) | 0x80;
	return engine::format("%02x%02x%02x%02x-%02x%02x-%02x%02x-%02x%02x-%02x%02x%02x%02x%02x%02x", b[0], b[1], b[2],
	                      b[3], b[4], b[5], b[6], b[7], b[8], b[9], b[10], b[11], b[12], b[13], b[14], b[15]);
}

/// Files that a former run left behind are a day old or more.
void clearTemporary()
{
	std::error_code error;
	for (const std::string& path : engine::files::list(folders::getTemporary()))
		if (std::filesystem::last_write_time(path, error) <
		    std::filesystem::file_time_type::clock::now() - std::chrono::hours(24))
			engine::files::remove(path);
}

std::optional<std::string> makeTemporaryFile()
{
	// A static's initialiser runs once, so old files are cleared before the first file of this run
	// and not again.
	[[maybe_unused]] static const bool cleared = (clearTemporary(), true);
	engine::files::makeFolder(folders::getTemporary());
	std::string path = folders::getTemporary() + "/XXXXXX";
	// Fills in the six X's in place and creates the file, so no other caller can get the same
	// name. Only the path is handed on, hence the `close`.
	const int file = ::mkstemp(path.data());
	if (file < 0) {
		LOG_ERROR("%s can't be written: %s", folders::getTemporary().c_str(), std::strerror(errno));
		return std::nullopt;
	}
	::close(file);
	return path;
}

/// How many files there were, or 0 when one of them could not be copied.
int copyPacked(const std::string& folder, const std::string& to)
{
	const std::string from = engine::files::getFullPath(folder);
	const std::vector<std::string> paths = engine::files::listBelow(from);
	for (const std::string& path : paths) {
		const std::optional<std::string> bytes = engine::files::read(path);
		// The part below `from` is kept: with `from` "/a/pack", "/a/pack/x/1.png" goes to `to` +
		// "/x/1.png", so `to` needs no final "/". The first failure ends the copying, and files
		// already written stay.
		if (!bytes || !engine::files::write(to + path.substr(from.size()), *bytes))
			return 0;
	}
	return int(paths.size());
}

/// The first address of a network that leads out of the machine.
std::string findAddress()
{
	ifaddrs* all = nullptr;
	if (::getifaddrs(&all) != 0)
		return {};
	std::string found;
	// Stops at the first match without returning, because the list has to be freed below.
	// `ifa_addr` can be null for an interface without an address, so it is tested before its
	// family. Only IPv4 counts.
	for (const ifaddrs* each = all; each && found.empty(); each = each->ifa_next) {
		char text[INET_ADDRSTRLEN] = {};
		if (each->ifa_addr && each->ifa_addr->sa_family == AF_INET && (each->ifa_flags & IFF_UP) &&
		    !(each->ifa_flags & IFF_LOOPBACK) &&
		    ::inet_ntop(AF_INET, &reinterpret_cast<const sockaddr_in*>(each->ifa_addr)->sin_addr, text, sizeof text))
			found = text;
	}
	::freeifaddrs(all);
	return found;
}

utsname getSystem()
{
	utsname system{};
	::uname(&system);
	return system;
}

} // namespace

Desktop::Desktop() = default;
Desktop::~Desktop() = default;

Desktop& Desktop::get()
{
	static auto* desktop = new Desktop; // never destroyed: nobody has to end before it
	return *desktop;
}

// Ends what is running and forgets what was recorded. The busy sign and the screen saver go
// through their setters, so the real screen follows too. The functions on the bridge stay set.
void Desktop::reset()
{
	Movie::stop();
	ShortMessage::stop();
	reminders_.stop();
	setBusy(false);
	setAwake(false);
	opened_.clear();
	shares_.clear();
	clipboard_.clear();
	launchQuery_.clear();
}

// --- what is asked of it ---------------------------------------------------------------------------------------------

void Desktop::open(std::string_view outsideAddress)
{
	const std::string address = programs::toWebAddress(outsideAddress);
	if (address.empty()) {
		LOG_WARNING("refused to open an address that is neither http nor https");
		return;
	}
	// Recorded before the window is asked about, so the address is kept without a display too. The
	// failure handler holds its own copy and doesn't depend on this call's variables.
	opened_.push_back(address);
	if (hasWindow())
		programs::start("xdg-open", {address}, [address] {
			get().copy(address);
			ShortMessage::show("ブラウザを開けませんでした。\nアドレスをクリップボードにコピーしました。");
		});
}

void Desktop::copy(std::string text)
{
	clipboard_ = std::move(text);
	if (hasWindow())
		SDL_SetClipboardText(clipboard_.c_str());
	ShortMessage::show("クリップボードにコピーしました。");
}

void Desktop::share(const char* way, const std::string& text)
{
	shares_.push_back({way, text});
	copy(text);
	LOG_INFO("%s: the text is on the clipboard", way);
}

void Desktop::mail(const std::string& subject, const std::string& text)
{
	// The text may hold a password, and an address can be read in the system's list of programs: only the subject goes
	// there.
	share(activity::onMailButton.name, text);
	opened_.push_back("mailto:?subject=" + programs::encode(subject));
	if (hasWindow())
		programs::start("xdg-open", {opened_.back()}, [] {
			ShortMessage::show("メールアプリを開けませんでした。\n文章をクリップボードにコピーしました。");
		});
}

void Desktop::setAwake(bool awake)
{
	awake_ = awake;
	if (hasWindow())
		awake ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
}

void Desktop::setBusy(bool busy)
{
	// Calls aren't counted: after two starts, one stop takes the sign away. A repeated start keeps
	// the sign that is there.
	if (busy != isBusySignShown())
		busySign_ = busy ? std::make_unique<BusySign>() : nullptr;
}

// --- its answers -----------------------------------------------------------------------------------------------------

void Desktop::answerBridge()
{
	using Words = const std::string&;
	using Object = const Foreign&;

	{
		using namespace manager;
		getUUID.set(makeId);
		encryptor2.set([](Words bytes, Words key) { return cipher::seal(bytes, key); });
		decryptor2.set([](Words bytes, Words key) { return cipher::open(bytes, key); });

		writeUUID.set([](Words key) { secrets::write(accountKey, key); });
		readUUID.set([] { return secrets::read(accountKey); });
		clearUUID.set([] { secrets::clear(accountKey); });

		downloadWritablePath.set([] { return folders::getData() + "/download"; });
		mkdirs.set([](Words folder) { engine::files::makeFolder(folder); });
		tempFilePath.set(makeTemporaryFile);
		copyAllFile.set(copyPacked);
		getFreeStorageSize.set([] {
			// Where the space can't be read the answer is 0. Otherwise it is in bytes, rounded by
			// the float to about seven digits.
			std::error_code error;
			const auto space = std::filesystem::space(folders::getData(), error);
			return error ? 0.f : float(space.available);
		});

		playOpeningMovie.set(Movie::play);
		skipOpeningMovie.set(Movie::skip);

		// The window is asked about at each call, since these functions are first set during
		// static initialisation, long before there is one.
		addNotification.set([](Words text, int time, int id) { get().reminders_.add({text, time, id}, hasWindow()); });
		removeAllLocalNotifications.set([] { get().reminders_.removeAll(); });
		removeLocalNotificationOne.set([](Words text, int id) { get().reminders_.remove(text, id); });

		getIPAddress.set(findAddress);
		getStringLength.set([](Words text) { return engine::utf8::count(text); });
		substring.set([](Words text, int first, int count) { return engine::utf8::cut(text, first, count); });

		// One object that isn't null serves as manager and as context. The functions taking an
		// object ignore it, so it carries nothing, and every call gets the same one.
		static const Foreign itself = std::make_shared<const char>();
		sharedInstance.set([] { return itself; });
		getApplicationContext.set([](Object) { return itself; });
		startIndicatorJni.set([](Object) { get().setBusy(true); });
		stopIndicatorJni.set([](Object) { get().setBusy(false); });
		isIndicator.set([](Object) { return get().isBusySignShown(); });
	}

	filePath::getExternalStorageDirectory.set([](Object) {
		const std::string folder = folders::getExternal();
		return engine::files::makeFolder(folder) ? folder : "";
	});

	{
		using namespace activity;
		getGameVersion.set([] { return std::string(version); });
		// `getSystem` returns a temporary whose arrays end with the expression, so the texts are
		// copied into a string at once.
		getDeviceName.set([] { return std::string(getSystem().sysname) + ' ' + getSystem().machine; });
		getOSVersionString.set([] { return std::string(getSystem().release); });
		getOSVersion.set([] { return float(engine::parseDouble(getSystem().release)); });
		getURLSchemeOpenQuery.set([] { return get().launchQuery_; });
		resetURLSchemeOpenQuery.set([] { get().launchQuery_.clear(); });

		getDisplayHeight.set(
		    [] { return engine::Stage::isOpen() ? int(engine::Stage::get().getScreen().getFrameSize().height) : 0; });
		setSleep.set([](int awake) { get().setAwake(awake == 1); });

		launchUrl.set([](Words address) { get().open(address); });
		// Of scheme, web address and package only the address is used, and it goes through the
		// check in `open`.
		onLobiButton.set([](Words, Words address, Words) { get().open(address); });
		onAppStartButton.set([](Words, Words address, Words) { get().open(address); });
		onCodeCopyButton.set([](Words code) { get().copy(code); });
		onMailButton.set([](Words subject, Words text) { get().mail(subject, text); });
		// All three have the same type, so one loop serves them. The name is captured by value
		// because `button` moves on and is gone when the function runs.
		for (const auto* button : {&onLineButton, &onTweetButton, &onFacebookButton})
			button->set([way = button->name](Words text) {
				get().share(way, text);
				ShortMessage::show("この端末には共有先のアプリがありません。\n文章をクリップボードにコピーしました。");
			});

		// Not there. What has an answer gives the empty one by being missing.
		onTweetButton2.set([](Words, Words, Words text, Words) {
			get().shares_.push_back({onTweetButton2.name, text});
			// Only the text has been recorded; token, secret and picture path are dropped.
			tellNotThere("posting");
		});
		registerGCM.set([](Words) { sayNotThere("push messages"); });
		startSmartBeat.set([](Words) { sayNotThere("crash service"); });
		onGooglePlayLogin.set([] {
			tellNotThere("game service");
			// Reports failure, so that a game waiting for the sign-in hears an end to it.
			client::ndkOnSignInFailed();
		});
		// What the player opens himself is told to him; scores and achievements that the game
		// submits only reach the log.
		showGooglePlayAchievement.set([] { tellNotThere("game service"); });
		showGooglePlayLeaderboards.set([](Words) { tellNotThere("game service"); });
		submitGooglePlayAchievement.set([](Words) { sayNotThere("game service"); });
		submitGooglePlayLeaderboards.set([](Words, int) { sayNotThere("game service"); });
	}
}

} // namespace device
