// A player who is well on his way, in the shipped world, who asks as the client does. Needs the built content beside
// this program.
#pragma once

#include "tests/engine/base/TimeZone.h"

#include "server/LocalServer.h"
#include "server/World.h"

#include "engine/base/Clock.h"

#include <filesystem>
#include <gtest/gtest.h>

namespace server {

class SeasonedPlayerTest : public testing::Test {
protected:
	/// By the machine's clock, unless a time is given, and in Japan.
	explicit SeasonedPlayerTest(std::optional<std::int64_t> time = {})
	{
		engine::clock::setUnixSeconds(time);
		const std::filesystem::path program = std::filesystem::read_symlink("/proc/self/exe");
		if (!server_.start({.content = program.parent_path() / "content"}))
			throw std::runtime_error("build the target 'content' first");
		become("seasoned");
	}

	~SeasonedPlayerTest() override { engine::clock::setUnixSeconds({}); }

	/// Another player of content/server/players.json asks from now on.
	void become(const std::string& sample)
	{
		const Json reply = Json::parse(server_.ask("login/createSessionForDebug", "name=" + sample));
		session_ = "_user_id=" + getText(reply, "cookie.user_id") + "&_token=" + getText(reply, "cookie.token");
		ask("top/login");
	}

	Json call(const std::string& path, const std::string& form = "")
	{
		return Json::parse(server_.ask(path, session_ + "&" + form));
	}
	Json ask(const std::string& path, const std::string& form = "")
	{
		Json reply = call(path, form);
		EXPECT_EQ(reply["error_code"], 0) << path << " " << form << ": " << reply.dump().substr(0, 200);
		return reply;
	}
	Json getPlayer(const std::string& path) { return Json::parse(server_.getPlayer(path)); }
	void setPlayer(const std::string& path, const Json& value) { server_.changePlayers(path, value.dump()); }

	/// The presents that came for this reason, which is a part of theirs.
	int countPresents(const std::string& reason)
	{
		int count = 0;
		for (const Json& present : getPlayer("present.present_list"))
			count += getText(present, "cause_text").find(reason) != std::string::npos;
		return count;
	}

	const TimeZone zone_{"Asia/Tokyo"};
	LocalServer server_;
	std::string session_;
};

} // namespace server
