/*
 * Checks the reminders that the game leaves with the device when it goes to the background and
 * takes back on its return. They come from two places: the time of full recovery in the data pool,
 * under id 9999, and a table of messages due after some days. The clock is held at a fixed second,
 * so the waiting times are exact.
 */
#include "Classes/kamostudioUtil/LocalNotificationManager.h"

#include "engine/base/Clock.h"
#include "engine/storage/Settings.h"
#include "net/QVDataPool.h"
#include "tests/Classes/ToolkitTest.h"

namespace {

constexpr int now = 1'700'000'000;

class LocalNotificationManagerTest : public ToolkitTest {
protected:
	LocalNotificationManagerTest()
	{
		// A folder of its own, read afresh, keeps settings saved elsewhere out of the test.
		files::setWritableFolder(folder + "/settings");
		settings::reload();
		clock::setUnixSeconds(now);
		setRecovery(now + 600);
	}
	~LocalNotificationManagerTest() override
	{
		// The clock and the data pool outlive the fixture, so both are set back for the next test.
		clock::setUnixSeconds({});
		dataPool().clear();
	}
	static void setRecovery(int time)
	{
		const Ref<Dictionary> reply = Dictionary::create();
		reply->set("ap_full_recover_time", double(time));
		dataPool().assign(reply);
	}
	/// What waits after the game has gone to the background: ids and seconds from now.
	static std::string leave()
	{
		LocalNotificationManager::applicationDidEnterBackground();
		std::string waiting;
		for (const auto& notification : device::Desktop::get().getNotifications())
			waiting += format("%d:%d ", notification.id, int(notification.time - now));
		return waiting;
	}
};

TEST_F(LocalNotificationManagerTest, RemindsWhileThePlayerIsAway)
{
	EXPECT_EQ(leave(), "9999:600 ") << "without a table";
	// Only rows 1 and 5 qualify, with type 1, a param above 0 and a message. The param serves as
	// the id and as the number of days: 3 * 86400 = 259200.
	write("jsondata/LocalPushList.json", R"({
		"1": {"ID": 1, "type": 1, "param": 3, "message": "三日"},
		"2": {"ID": 2, "type": 2, "param": 4, "message": "別の種類"},
		"3": {"ID": 3, "type": 1, "param": 0, "message": "今日"},
		"4": {"ID": 4, "type": 1, "param": 5},
		"5": {"ID": 5, "type": 1, "param": 7, "message": "七日"}
	})");
	EXPECT_EQ(leave(), "9999:600 3:259200 7:604800 ");
	LocalNotificationManager::applicationWillEnterForeground();
	EXPECT_TRUE(device::Desktop::get().getNotifications().empty());

	setRecovery(now);
	EXPECT_EQ(leave(), "3:259200 7:604800 ") << "the points are full already";
	setRecovery(now + 600);
	LocalNotificationManager::setRecoveryEnable(false);
	settings::reload();
	EXPECT_FALSE(LocalNotificationManager::getRecoveryEnable()) << "kept over a restart";
	EXPECT_EQ(leave(), "3:259200 7:604800 ");

	const LogCatcher log;
	// Each of the four gives an empty list, but just one of them is logged.
	for (const char* broken : {"", "[1, 2]", "{\"1\": {", "{\"1\": 5}"}) {
		write("jsondata/LocalPushList.json", broken);
		EXPECT_TRUE(LocalNotificationManager::createNotificationList()->isEmpty()) << broken;
	}
	EXPECT_EQ(log.count("LocalPushデータ読み込みエラー"), 1);
}

} // namespace
