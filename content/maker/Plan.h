// What the content build has to make, and the making: on all cores, and only what has changed.
//
// A source or a family of pictures adds jobs. A job names the files that decide what comes out, the drawing code's own
// among them, so a changed line of code redraws what it draws and nothing else.
#pragma once

#include "content/maker/Store.h"

#include <filesystem>
#include <functional>
#include <map>
#include <mutex>
#include <set>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace content {

namespace fs = std::filesystem;

/// Ends a job and fails the build. The text begins with the place, as compilers write it: "served/a.svg:12: …".
struct Failure : std::runtime_error {
	using std::runtime_error::runtime_error;
};

/// Where a job puts its files.
class Output {
public:
	/// `path` counts from the build's content folder: "served/publicimg/c/l/l_1.png".
	void write(const std::string& path, std::string_view bytes);

private:
	friend class Plan;
	explicit Output(fs::path folder) : folder_(std::move(folder)) {}
	fs::path folder_;
	std::vector<std::string> paths_;
};

struct Job {
	std::string name;                ///< for messages, and known by it from one build to the next
	std::vector<std::string> inputs; ///< files and folders below content/ that decide what comes out
	std::string words;               ///< what else decides it
	std::function<void(Output&)> make;
};

class Plan {
public:
	/// `store` may be empty.
	Plan(fs::path sources, fs::path output, fs::path store)
	    : sources_(std::move(sources)), output_(std::move(output)), store_(std::move(store))
	{}

	/// The content folder, from which sources are read.
	const fs::path& getSources() const { return sources_; }
	const fs::path& getOutput() const { return output_; }

	void add(Job job) { jobs_.push_back(std::move(job)); }

	/// All that the jobs make below `from` (a file or a folder) lies below `to` as well; with "*" behind both, all
	/// whose path begins so. `place` is for messages.
	void addCopy(std::string from, std::string to, std::string place) { copies_.push_back({from, to, place}); }

	/// Adds a message that fails the build, from any thread.
	void fail(const std::string& message);

	/// Makes what has changed, and removes files that no job makes any more.
	void run();

	/// All files that the jobs have made, by path below the output folder, with the job's first input.
	const std::map<std::string, std::string>& getFiles() const { return files_; }
	/// Whether there is something new, or the last build failed.
	bool hasChanged() const { return made_ + removed_ > 0 || !wasWhole_; }

	/// Keeps the state for the next build and says what happened. True when nothing failed.
	bool finish();

private:
	struct Made {
		std::string key;
		std::vector<std::string> paths;
	};
	std::string getHash(const std::string& input);
	std::string getKey(const Job& job);
	bool isMade(const Made& made) const;
	struct Copy {
		std::string from, to, place;
	};
	void readState();
	void makeCopies();
	void removeOthers();

	fs::path sources_, output_;
	Store store_;
	std::vector<Job> jobs_;
	std::vector<Copy> copies_;
	std::map<std::string, Made> state_; // by name of job
	std::map<std::string, std::string> hashes_, files_;
	std::vector<std::string> failures_;
	std::mutex mutex_;
	int made_ = 0, removed_ = 0;
	bool wasWhole_ = false;
};

/// The whole file. Throws a Failure when it can't be read.
std::string read(const fs::path& path);
/// Fails at the first line of a source that holds the wrong text.
[[noreturn]] void failAt(const std::string& path, std::string_view source, std::string_view wrong,
                         const std::string& message);

} // namespace content
