// The request road for tests: a game server on this machine that answers as the test says, and screens that only note
// what they are asked to show.
#pragma once

#include "device/Cipher.h"
#include "device/Folders.h"
#include "device/Options.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/net/Http.h"
#include "engine/storage/Settings.h"
#include "net/KamoronExt.h"
#include "net/QVDataPool.h"
#include "net/Screens.h"
#include "net/ZKNetConnection.h"
#include "tests/device/DeviceTest.h"
#include "tests/engine/base/Patience.h"
#include "tests/engine/net/LoopbackServer.h"

#include <gtest/gtest.h>

#include <mutex>

/// Notes dialogs as "title|text" and all else by its name; a test presses the buttons.
class NotedScreens : public Screens {
public:
	void showBusy(const std::string& text) override
	{
		EXPECT_EQ(text, "通信中");
		++busy;
	}
	void hideBusy() override { busy = std::max(busy - 1, 0); }
	bool isLoadingDoorShown() const override { return hasDoor; }
	void showOk(const std::string& title, const std::string& message, Answer onOk) override
	{
		shown.push_back("ok " + title + "|" + message);
		yes.push_back(std::move(onOk));
		no.push_back(nullptr);
	}
	void showYesNo(const std::string& title, const std::string& message, Answer onYes, Answer onNo) override
	{
		shown.push_back("yesno " + title + "|" + message);
		yes.push_back(std::move(onYes));
		no.push_back(std::move(onNo));
	}
	void showMaintenance() override { shown.push_back("maintenance"); }
	void showVersionCheck() override { shown.push_back("version"); }
	void restart() override { shown.push_back("restart"); }
	void repair() override { shown.push_back("repair"); }

	/// Presses a button of the oldest dialog, which closes with it.
	void press(std::vector<Answer> NotedScreens::*button)
	{
		ASSERT_FALSE((this->*button).empty());
		const Answer answer = (this->*button).front();
		yes.erase(yes.begin());
		no.erase(no.begin());
		shown.clear();
		answer();
	}

	int busy = 0;
	bool hasDoor = false;
	std::vector<std::string> shown;
	std::vector<Answer> yes, no;
};

/// Notes which of its functions ran, with the tag found then.
class Caller : public Object {
public:
	void onSuccess() { heard += "success " + std::to_string(ZKNetConnection::getInstance().requestTag) + ";"; }
	void onError() { heard += "error " + std::to_string(ZKNetConnection::getInstance().requestTag) + ";"; }
	std::string heard;
};

class RoadTest : public device::DeviceTest {
protected:
	RoadTest()
	{
		for (const char* proxy : {"http_proxy", "HTTP_PROXY", "all_proxy", "ALL_PROXY"})
			unsetenv(proxy);
		device::folders::open();
		settings::reload();
		dataPool().clear();
		Screens::set(&screens);
		connection.protocolBaseUrl = server.getUrl("/game/");
		connection.dataVersion = "";
	}
	~RoadTest() override
	{
		http::stop();
		Screens::set(nullptr);
		clock::setUnixSeconds(std::nullopt);
	}

	static std::string makeHttp(const std::string& body, const std::string& status = "200 OK")
	{
		return "HTTP/1.1 " + status + "\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
	}
	static std::string seal(const std::string& json)
	{
		return device::cipher::seal(json, device::options::bodyCipherKey.get());
	}

	/// Runs frames until all requests are answered.
	static void wait()
	{
		const Patience patience;
		do {
			mainThread::run();
			std::this_thread::sleep_for(std::chrono::milliseconds(1));
		} while (http::getRunningCount() > 0 && patience);
		mainThread::run();
		ASSERT_EQ(http::getRunningCount(), 0);
	}

	/// The opened requests, "path body", the oldest first.
	std::vector<std::string> takeRequests()
	{
		const std::scoped_lock lock(mutex_);
		return std::exchange(requests_, {});
	}
	/// What the server answers from now on: from the path to a whole HTTP reply.
	void setReply(std::function<std::string(const std::string& path)> reply)
	{
		const std::scoped_lock lock(mutex_);
		reply_ = std::move(reply);
	}
	void setReply(const std::string& json)
	{
		setReply([http = makeHttp(seal(json))](const std::string&) { return http; });
	}

	NotedScreens screens;
	ZKNetConnection& connection = ZKNetConnection::getInstance();
	Ref<Caller> caller{new Caller};
	const Callback<> success{caller, &Caller::onSuccess}, error{caller, &Caller::onError};

private:
	std::string answer(const std::string& request)
	{
		const std::size_t start = request.find(' ') + 1;
		const std::string path = request.substr(start, request.find(' ', start) - start);
		const std::string body = request.substr(request.find("\r\n\r\n") + 4);
		std::function<std::string(const std::string&)> reply;
		{
			const std::scoped_lock lock(mutex_);
			requests_.push_back(path + " " + device::cipher::open(body, device::options::bodyCipherKey.get()));
			reply = reply_;
		}
		return reply ? reply(path) : makeHttp(seal(R"({"error_code":0})"));
	}

	std::mutex mutex_;
	std::vector<std::string> requests_;
	std::function<std::string(const std::string&)> reply_;

protected:
	LoopbackServer server{[this](const std::string& request) { return answer(request); }};
};
