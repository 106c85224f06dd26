// A server full of files and a client with an empty folder.
#pragma once

#include "tests/net/FileServer.h"
#include "tests/net/Road.h"

#include "engine/scene/Scheduler.h"
#include "engine/storage/Files.h"
#include "net/ArrivingFile.h"
#include "net/QVDownloadManager.h"

#include <gmock/gmock.h>
#include <zlib.h>

/// A zip archive of members as they are. Names with a final "/" are folders. Each member claims `lie` bytes more than
/// it has.
inline std::string makeArchive(const std::vector<std::pair<std::string, std::string>>& members, int lie = 0)
{
	// Local entries gather in the archive and their directory in the list. The directory goes
	// behind all entries, so both grow side by side and are joined at the end.
	std::string archive, list;
	// Zip numbers are little-endian, so the low byte goes first: 0x21 in two bytes becomes 21 00.
	const auto put = [](std::string& to, std::size_t value, int bytes) {
		for (int i = 0; i < bytes; ++i)
			to += char(value >> 8 * i);
	};
	for (const auto& [name, bytes] : members) {
		std::string facts;
		// Version 1.0, no flags, stored without compression, time zero and the date 1 January
		// 1980, which zip writes as 0x21. The same 26 bytes of facts serve the local header and
		// the directory.
		for (const std::size_t value : {10, 0, 0, 0, 0x21})
			put(facts, value, 2);
		put(facts, crc32_z(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()), 4);
		// Both sizes carry the lie and so agree with each other: five bytes with a lie of 2 claim
		// seven, twice.
		put(facts, bytes.size() + std::size_t(lie), 4);
		put(facts, bytes.size() + std::size_t(lie), 4);
		put(facts, name.size(), 2);
		put(facts, 0, 2);
		// The line feed is the number 10, the low byte of the version that made the archive. The
		// zero on the next line is its high byte.
		list += "PK\1\2\n";
		list += '\0' + facts + std::string(10, '\0');
		// The offset of the local header, so this has to come before the entry itself is appended.
		put(list, archive.size(), 4);
		list += name;
		archive += "PK\3\4" + facts + name + bytes;
	}
	const std::size_t at = archive.size();
	archive += list + "PK\5\6" + std::string(4, '\0');
	put(archive, members.size(), 2);
	put(archive, members.size(), 2);
	put(archive, list.size(), 4);
	put(archive, at, 4);
	return archive + std::string(2, '\0');
}

/// Notes what it hears.
class Listener : public Object {
public:
	void onSuccess() { heard += "success;"; }
	void onError() { heard += "error;"; }
	std::string heard;
};

// The server is new for each test, but the manager is a single instance that outlives it, so what
// a test leaves there has to be undone at the end.
class DownloadTest : public device::DeviceTest {
protected:
	DownloadTest()
	{
		// A proxy from the environment could otherwise stand between the client and the server on
		// this machine.
		for (const char* proxy : {"http_proxy", "HTTP_PROXY", "all_proxy", "ALL_PROXY"})
			unsetenv(proxy);
		setenv("VELMORA_LOGIN_HOST", server.getAddress().c_str(), 1);
		device::folders::open();
		settings::reload();
		dataPool().clear();
		Screens::set(&screens);
		server.setFile(versionPath, R"({"version":"7","movie_file_name":"op.mp4","movie_file_size":"1234",)"
		                            R"("download_base_url":")" +
		                                server.getAddress() + "/files/\"}");
	}
	~DownloadTest() override
	{
		// The downloads end while the server, a member, still exists. The targets are emptied so
		// that the manager holds no listener of a finished test.
		downloads.stop();
		downloads.versionTarget = downloads.fileTarget = {};
		http::stop();
		Screens::set(nullptr);
		unsetenv("VELMORA_LOGIN_HOST");
	}

	/// Puts a file on the server and in its list.
	void publish(int id, const std::string& path, const std::string& bytes)
	{
		// File 3 with the path "/a.zip" is served as "/files/a.zip.3" and listed as
		// "3,/a.zip,/a.zip,size". The list keeps the earlier files, and an empty file is listed
		// with size 1.
		server.setFile("/files" + path + "." + std::to_string(id), bytes);
		list += format("%d,%s,%s,%zu\n", id, path.c_str(), path.c_str(), std::max<std::size_t>(bytes.size(), 1));
		server.setFile("/files/dllist.txt", list);
	}

	/// Runs frames until the condition holds.
	template <class Condition>
	static void waitFor(Condition condition)
	{
		for (const Patience patience; !condition();) {
			// A failed assertion leaves this function but not its caller, so the test goes on
			// after a timeout with the failure noted.
			ASSERT_TRUE(patience);
			mainThread::run();
			std::this_thread::sleep_for(std::chrono::milliseconds(1));
		}
	}

	/// Each answers what the targets heard.
	std::string doVersionStep()
	{
		const Ref<Listener> listener(new Listener);
		downloads.versionTarget = {{listener, &Listener::onSuccess}, {listener, &Listener::onError}};
		downloads.startDownloadJson();
		waitFor([&] { return !downloads.isRunning(); });
		return listener->heard;
	}
	std::string doFileRun()
	{
		const Ref<Listener> listener(new Listener);
		downloads.fileTarget = {{listener, &Listener::onSuccess}, {listener, &Listener::onError}};
		downloads.startDownloadFile();
		waitFor([&] { return !downloads.isRunning(); });
		return listener->heard;
	}

	std::string doBoth()
	{
		// A variable of its own fixes the order; the operands of a plus may be evaluated either
		// way round.
		const std::string heard = doVersionStep();
		return heard + doFileRun();
	}

	/// The files in the download folder, "path=bytes".
	static std::vector<std::string> getFiles()
	{
		std::vector<std::string> found;
		for (const std::string& path : files::listBelow(downloadWritablePath()))
			if (!path.ends_with("/.arriving/mark"))
				found.push_back(path.substr(downloadWritablePath().size()) + "=" + files::read(path).value_or("?"));
		return found;
	}
	// The greater of the saved setting and the mark counts; a setting that was never saved enters
	// as -1.
	static int getStored() { return std::max(settings::getInt("DOWNLOAD_UID", -1), ArrivingFile::readMark()); }

	static constexpr char versionPath[] = "/version/1.5.7/version.json";

	FileServer server;
	std::string list;
	NotedScreens screens;
	QVDownloadManager& downloads = QVDownloadManager::getInstance();
};
