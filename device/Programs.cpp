#include "device/Programs.h"

#include "engine/base/Log.h"
#include "engine/base/Strings.h"

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstring>
#include <mutex>

namespace device::programs {

namespace {

constexpr std::string_view plain = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-._~";
constexpr std::string_view parting = ":/?#[]@!$&'()*+,;=%";

std::string encodeExcept(std::string_view text, std::string_view kept)
{
	std::string encoded;
	for (const char c : text)
		if (plain.find(c) != plain.npos || kept.find(c) != kept.npos)
			encoded += c;
		else
			encoded += engine::format("%%%02X", unsigned(static_cast<unsigned char>(c)));
	return encoded;
}

/// Programs that have ended stay in the system's list until somebody asks for them.
void forgetEnded(std::vector<pid_t>& running)
{
	std::erase_if(running, [](pid_t id) { return ::waitpid(id, nullptr, WNOHANG) != 0; });
}

} // namespace

bool start(const std::string& name, const std::vector<std::string>& arguments)
{
	static std::mutex mutex;
	static auto& running = *new std::vector<pid_t>;

	std::vector<char*> words{const_cast<char*>(name.c_str())};
	for (const std::string& argument : arguments)
		words.push_back(const_cast<char*>(argument.c_str()));
	words.push_back(nullptr);

	const std::lock_guard lock(mutex);
	forgetEnded(running);
	pid_t id = 0;
	if (const int error = ::posix_spawnp(&id, name.c_str(), nullptr, nullptr, words.data(), environ)) {
		LOG_WARNING("%s can't be started: %s", name.c_str(), std::strerror(error));
		return false;
	}
	running.push_back(id);
	return true;
}

std::string toWebAddress(std::string_view outside)
{
	const std::string_view address = engine::trim(outside);
	const auto startsWith = [&](std::string_view scheme) {
		return address.size() > scheme.size() &&
		       std::equal(scheme.begin(), scheme.end(), address.begin(),
		                  [](char wanted, char c) { return wanted == std::tolower(static_cast<unsigned char>(c)); });
	};
	return startsWith("http://") || startsWith("https://") ? encodeExcept(address, parting) : "";
}

std::string encode(std::string_view text)
{
	return encodeExcept(text, {});
}

} // namespace device::programs
