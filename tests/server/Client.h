// A client of the local server for tests: real HTTP, the real cipher, and the session's own words in every request.
#pragma once

#include "server/Json.h"
#include "server/World.h"

#include "device/Cipher.h"

#include <gtest/gtest.h>
#include <httplib.h>

namespace server {

/// Waits for an answer as long as a busy machine may take.
inline httplib::Client connectTo(const std::string& address)
{
	httplib::Client client(address);
	client.set_read_timeout(std::chrono::hours(1));
	return client;
}

class Client {
public:
	explicit Client(const std::string& address, std::string key = "hinoki57")
	    : http_(connectTo(address)), key_(std::move(key))
	{
		http_.set_keep_alive(true);
	}

	httplib::Result get(const std::string& path) { return http_.Get(path); }
	/// "" for anything but a whole file.
	std::string getBody(const std::string& path)
	{
		const httplib::Result result = get(path);
		return result && result->status == 200 ? result->body : "";
	}

	/// The opened reply; a discarded value when there was none, or none that opens. Keeps the session that it brings.
	Json call(const std::string& path, const std::string& form = "")
	{
		const std::string body = form + (form.empty() ? "" : "&") + session_ + "_appver=1.5.7&is_ios=0";
		const auto result = http_.Post("/protocol/" + path, device::cipher::seal(body, key_), "text/plain");
		Json reply = Json::parse(result ? device::cipher::open(result->body, key_) : "", nullptr, false);
		if (reply.is_object() && reply.contains("cookie"))
			session_ =
			    "_user_id=" + getText(reply, "cookie.user_id") + "&_token=" + getText(reply, "cookie.token") + "&";
		return reply;
	}

	/// The same for a request that must succeed.
	Json ask(const std::string& path, const std::string& form = "")
	{
		Json reply = call(path, form);
		EXPECT_TRUE(reply.is_object() && reply["error_code"] == 0)
		    << path << " " << form << ": " << reply.dump().substr(0, 300);
		return reply.is_object() ? reply : Json::object();
	}

private:
	httplib::Client http_;
	std::string key_, session_;
};

} // namespace server
