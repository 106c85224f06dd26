/*
 * Leaving the game reads the reminder list, cancels what is pending and schedules each entry that
 * lies ahead, then the notice for the action points if its switch is on. Starting and returning
 * only cancel. Cancelling reads the list again, because each reminder is named by its text and id.
 */
#include "Classes/kamostudioUtil/LocalNotificationManager.h"

#include "engine/base/Clock.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "model/DataModelBase.h"
#include "net/KamoronExt.h"
#include "net/QVDataPool.h"
#include "net/QVJsonParser.h"
#include "util/comController.h"

static constexpr const char* recoverySwitch = "VELMORA_DEFAULTS_KEY_RECOEVERY";
static constexpr const char* recoveryText = "行動Pが全回復しました！いざ戦場へ！";
// Reminders use their number of days as id, so this number shares one range with them.
static constexpr int recoveryID = 9999;
static constexpr int secondsADay = 86400;

void LocalNotificationManager::applicationDidFinishLaunching()
{
	LOG_INFO("LocalNotificationManager::applicationDidFinishLaunching");
	removeAllNotifications();
}

void LocalNotificationManager::applicationWillEnterForeground()
{
	LOG_INFO("LocalNotificationManager::applicationWillEnterForeground");
	removeAllNotifications();
}

void LocalNotificationManager::applicationDidEnterBackground()
{
	LOG_INFO("LocalNotificationManager::applicationDidEnterBackground");
	const Ref<Array> reminders = createNotificationList();
	removeAllNotifications();

	const std::int64_t now = clock::getUnixSeconds();
	for (const auto reminder : *reminders) {
		const auto* const entry = as<Dictionary>(reminder);
		const int days = comController::getDictParamInt(entry, "d");
		// The days count from this moment, not from midnight: 3 days are 259200 seconds from now.
		// The sum is made in double because the product alone would overflow an int from 24856
		// days on.
		const int time = toInt(double(now) + double(days) * secondsADay);
		if (time >= now) // the device's int ends in 2038, and what lies before now shows at once
			addLocalNotification(comController::getDictObjectString(entry->get("m")), time, days);
	}

	if (!getRecoveryEnable())
		return;
	const int recovered = dataPool().getInt("ap_full_recover_time");
	LOG_INFO("体力回復通知 %d", recovered);
	// Both are Unix seconds. A value of 0, or a moment that has passed, schedules nothing.
	if (recovered >= 1 && recovered > now) {
		LOG_INFO("体力回復通知 %ld秒後", long(recovered - now));
		addLocalNotification(recoveryText, recovered, recoveryID);
	}
}

bool LocalNotificationManager::getRecoveryEnable()
{
	return settings::getBool(recoverySwitch, true);
}

void LocalNotificationManager::setRecoveryEnable(bool on)
{
	settings::setBool(recoverySwitch, on);
	settings::flush();
}

Ref<Array> LocalNotificationManager::createNotificationList()
{
	static constexpr int reminderType = 1;

	Ref<Array> reminders = Array::create();
	const std::string path = downloadWritablePath() + "/jsondata/LocalPushList.json";
	if (!files::exists(path)) {
		LOG_INFO("LocalPushデータなし");
		return reminders;
	}
	std::optional<std::string> json = files::read(path);
	// An empty file counts as a failed read. Every way out gives a list, not null, so callers loop
	// without a check.
	if (!json || json->empty()) {
		LOG_WARNING("LocalPushデータ読み込みエラー");
		return reminders;
	}
	const Ref<Dictionary> table = QVJsonParser::parse(std::move(*json));
	if (!table)
		return reminders;
	for (const auto& entry : *table) {
		const Ref<DataModelBase> record = DataModelBase::create(as<Dictionary>(entry.value));
		// With 0 days or fewer the reminder would be due now or in the past, so such entries are
		// left out here.
		if (!record || record->getInt("type") != reminderType || record->getInt("param") <= 0 ||
		    record->getString("message").empty())
			continue;
		const Ref<Dictionary> reminder = Dictionary::create();
		reminder->set("id", record->getInt("ID"));
		reminder->set("d", record->getInt("param"));
		reminder->set("m", record->getString("message"));
		reminders->append(reminder);
	}
	return reminders;
}

void LocalNotificationManager::removeAllNotifications()
{
	removeAllLocalNotifications();
	const Ref<Array> reminders = createNotificationList();
	for (const auto reminder : *reminders) {
		const auto* const entry = as<Dictionary>(reminder);
		removeLocalNotificationOne(comController::getDictObjectString(entry->get("m")),
		                           comController::getDictParamInt(entry, "d"));
	}
	// Cancelled whatever the switch says, since the player may have turned it off after the notice
	// was scheduled. Text and id must be the ones used for adding.
	removeLocalNotificationOne(recoveryText, recoveryID);
}

void LocalNotificationManager::addNotification(const std::string&, int) {}
