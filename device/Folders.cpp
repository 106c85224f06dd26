/*
 * Derives the folders from one data folder, which setData or else the environment names; the
 * download folder is the bridge's answer instead. One mutex guards the set data folder and the
 * kept download answer, and the other paths are put together anew at each call.
 */
#include "device/Folders.h"

#include "device/Bridge.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"

#include <cstdlib>
#include <mutex>

namespace device::folders {

namespace {

struct State {
	std::mutex mutex;
	std::string data;     // as set; empty for the user's own
	std::string download; // the answer that is kept
};

State& getState()
{
	static auto* state = new State; // never destroyed: other threads may ask until the very end
	return *state;
}

std::string withoutSlash(std::string folder)
{
	// "/data//" becomes "/data", while "/" alone stays.
	while (folder.size() > 1 && folder.ends_with('/'))
		folder.pop_back();
	return folder;
}

/// A folder named by the environment; relative ones don't count.
std::string fromEnvironment(const char* variable)
{
	const char* const value = std::getenv(variable);
	return value && *value == '/' ? withoutSlash(value) : "";
}

std::string getUsersOwn()
{
	if (std::string folder = fromEnvironment("VELMORA_DATA"); !folder.empty())
		return folder;
	if (const std::string shared = fromEnvironment("XDG_DATA_HOME"); !shared.empty())
		return shared + "/velmora";
	return fromEnvironment("HOME") + "/.local/share/velmora";
}

} // namespace

std::string getDownload()
{
	State& state = getState();
	{
		// Held only for the look: the mutex isn't recursive, so a bridge answer that calls getData
		// would otherwise wait for itself.
		const std::lock_guard lock(state.mutex);
		if (!state.download.empty())
			return state.download;
	}
	const std::string answer = withoutSlash(manager::downloadWritablePath());

	const std::lock_guard lock(state.mutex);
	// Another thread may have stored its answer meanwhile, and the first one stands. An empty
	// answer isn't kept, so the next call asks again.
	if (state.download.empty() && !answer.empty()) {
		state.download = answer;
		engine::files::allowRemovalBelow(answer);
	}
	return state.download;
}

void forgetDownload()
{
	State& state = getState();
	const std::lock_guard lock(state.mutex);
	state.download.clear();
}

std::string open()
{
	// The first folder with a problem ends this before the engine's writable folder changes.
	for (const std::string& folder : {getSettings(), getDownload(), getPrivate(), getTemporary()})
		if (std::string problem = engine::files::prepareFolder(folder); !problem.empty())
			return problem;
	engine::files::setWritableFolder(getSettings());
	engine::settings::reload();
	return "";
}

std::string getData()
{
	State& state = getState();
	const std::lock_guard lock(state.mutex);
	return state.data.empty() ? getUsersOwn() : state.data;
}

void setData(std::string folder)
{
	State& state = getState();
	const std::lock_guard lock(state.mutex);
	state.data = withoutSlash(std::move(folder));
	// The kept answer may lie below the old data folder, so the next getDownload has to ask the
	// bridge again.
	state.download.clear();
}

std::string getSettings()
{
	return getData() + "/settings";
}

std::string getExternal()
{
	return getData() + "/external";
}

std::string getPrivate()
{
	return getData() + "/private";
}

std::string getTemporary()
{
	return getData() + "/temporary";
}

} // namespace device::folders
