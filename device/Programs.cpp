#include "device/Programs.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/base/Strings.h"

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstring>
#include <thread>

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

} // namespace

void start(const std::string& name, const std::vector<std::string>& arguments, std::function<void()> onFailure)
{
	std::vector<char*> words{const_cast<char*>(name.c_str())};
	for (const std::string& argument : arguments)
		words.push_back(const_cast<char*>(argument.c_str()));
	words.push_back(nullptr);

	// What it inherited would stay open as long as it runs: a page of the local server would go on waiting for a game
	// that has ended.
	posix_spawn_file_actions_t actions;
	::posix_spawn_file_actions_init(&actions);
	::posix_spawn_file_actions_addclosefrom_np(&actions, STDERR_FILENO + 1);
	pid_t id = 0;
	const int error = ::posix_spawnp(&id, name.c_str(), &actions, nullptr, words.data(), environ);
	::posix_spawn_file_actions_destroy(&actions);
	if (error) {
		LOG_WARNING("%s can't be started: %s", name.c_str(), std::strerror(error));
		return engine::mainThread::post(std::move(onFailure));
	}
	// A program that has ended stays in the system's list until somebody asks for it.
	std::thread([id, name, onFailure = std::move(onFailure), start = engine::clock::getSteadySeconds()] {
		constexpr double atOnce = 5; // what ends later has been seen
		int status = 0;
		::waitpid(id, &status, 0);
		if (status == 0 || engine::clock::getSteadySeconds() > start + atOnce)
			return;
		LOG_WARNING("%s has failed: %d", name.c_str(), WEXITSTATUS(status));
		engine::mainThread::post(onFailure);
	}).detach();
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
