// A client of the local server for tests: real HTTP, the real cipher, and the session's own words in every request.
#pragma once

#include "server/Json.h"
#include "server/World.h"

#include "device/Cipher.h"

#include <curl/curl.h>
#include <gtest/gtest.h>

namespace server {

struct Answer {
	long status = 0;
	std::string body;
};

/// A GET, or a POST when there is a body. None when no whole answer comes; without a limit it waits for as long as a
/// busy machine may take.
inline std::optional<Answer> fetch(const std::string& url, const std::vector<std::string>& headers = {},
                                   const std::optional<std::string>& body = {}, long mostSeconds = 0)
{
	const auto keep = +[](char* bytes, std::size_t, std::size_t size, std::string* to) {
		to->append(bytes, size);
		return size;
	};
	const std::unique_ptr<CURL, void (*)(CURL*)> curl(curl_easy_init(), curl_easy_cleanup);
	curl_slist* lines = nullptr;
	for (const std::string& line : headers)
		lines = curl_slist_append(lines, line.c_str());
	Answer answer;
	curl_easy_setopt(curl.get(), CURLOPT_URL, url.c_str());
	curl_easy_setopt(curl.get(), CURLOPT_PATH_AS_IS, 1L);
	curl_easy_setopt(curl.get(), CURLOPT_NOPROXY, "*");
	curl_easy_setopt(curl.get(), CURLOPT_TIMEOUT, mostSeconds);
	curl_easy_setopt(curl.get(), CURLOPT_HTTPHEADER, lines);
	curl_easy_setopt(curl.get(), CURLOPT_WRITEFUNCTION, keep);
	curl_easy_setopt(curl.get(), CURLOPT_WRITEDATA, &answer.body);
	if (body) {
		curl_easy_setopt(curl.get(), CURLOPT_POSTFIELDSIZE, long(body->size()));
		curl_easy_setopt(curl.get(), CURLOPT_POSTFIELDS, body->data());
	}
	const bool isWhole = curl_easy_perform(curl.get()) == CURLE_OK;
	curl_easy_getinfo(curl.get(), CURLINFO_RESPONSE_CODE, &answer.status);
	curl_slist_free_all(lines);
	return isWhole ? std::optional(answer) : std::nullopt;
}

class Client {
public:
	explicit Client(std::string address, std::string key = "hinoki57")
	    : address_(std::move(address)), key_(std::move(key))
	{}

	/// The opened reply; a discarded value when there was none, or none that opens. Keeps the session that it brings.
	Json call(const std::string& path, const std::string& form = "")
	{
		const std::string body = form + (form.empty() ? "" : "&") + session_ + "_appver=1.5.7&is_ios=0";
		const auto answer = fetch(address_ + "/protocol/" + path, {}, device::cipher::seal(body, key_));
		Json reply = Json::parse(answer ? device::cipher::open(answer->body, key_) : "", nullptr, false);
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
	std::string address_, key_, session_;
};

} // namespace server
