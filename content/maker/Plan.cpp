/*
 * Makes the files of all jobs, but only where the key of a job has changed since the last build.
 * run() compares keys with the saved state, lets threads take the rest from the store or make it,
 * then links copies and removes what no job claims. Jobs and copies have to be added before run(),
 * and finish() comes after it, since it saves the state that run() leaves behind.
 */
#include "content/maker/Plan.h"

#include "engine/base/Strings.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <cstdio>
#include <fstream>
#include <sodium.h>
#include <sstream>
#include <thread>

namespace content {

namespace {

const char* const stateFile = ".made";
const char* const wholeLine = "whole";

/// Tells changed files apart.
std::string hashOf(std::string_view bytes)
{
	[[maybe_unused]] static const int ready = sodium_init(); // finds this machine's quickest way
	std::array<unsigned char, crypto_generichash_BYTES_MIN> hash;
	crypto_generichash(hash.data(), hash.size(), reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size(),
	                   nullptr, 0);
	// Two hex digits for each byte and the closing zero.
	std::array<char, 2 * hash.size() + 1> text;
	return sodium_bin2hex(text.data(), text.size(), hash.data(), hash.size());
}

} // namespace

std::string read(const fs::path& path)
{
	std::ifstream file(path, std::ios::binary);
	std::ostringstream bytes;
	// Inserting an empty buffer would count as a failure of the stream, so an empty file skips it
	// and gives an empty string.
	if (file.peek() != std::ifstream::traits_type::eof())
		bytes << file.rdbuf();
	if (!file.is_open() || file.bad())
		throw Failure(path.string() + ": can't be read");
	return std::move(bytes).str();
}

void failAt(const std::string& path, std::string_view source, std::string_view wrong, const std::string& message)
{
	const std::string_view before = source.substr(0, source.find(wrong));
	throw Failure(path + ":" + std::to_string(1 + std::ranges::count(before, '\n')) + ": " + message);
}

void Output::write(const std::string& path, std::string_view bytes)
{
	// The bytes go to a file beside the target, which then takes its name. So a failed write never
	// leaves half a file under the final name, and another name for the old file keeps its old
	// bytes.
	const fs::path to = folder_ / path, beside = to.string() + ".new";
	fs::create_directories(to.parent_path());
	std::ofstream file(beside, std::ios::binary);
	file.write(bytes.data(), std::streamsize(bytes.size()));
	// Closing writes out what is buffered, so only the check after it sees a full disk.
	file.close();
	if (!file)
		throw Failure(to.string() + ": can't be written");
	fs::rename(beside, to);
	paths_.push_back(path);
}

void Plan::fail(const std::string& message)
{
	std::lock_guard lock(mutex_);
	failures_.push_back(message);
}

std::string Plan::getHash(const std::string& input)
{
	// hashes_ has no lock: keys are worked out in run() before its threads start.
	if (auto known = hashes_.find(input); known != hashes_.end())
		return known->second;
	const fs::path path = sources_ / input;
	std::string hash;
	if (fs::is_directory(path)) {
		// Sorted, because folders are listed in no fixed order. Paths go into the hash too, so a
		// renamed file changes it.
		std::set<std::string> files;
		for (const auto& entry : fs::recursive_directory_iterator(path))
			if (entry.is_regular_file())
				files.insert(entry.path().lexically_relative(sources_).string());
		for (const std::string& file : files)
			hash += file + getHash(file);
		hash = hashOf(hash);
	} else if (fs::exists(path)) { // whoever needs one that is missing says so
		hash = hashOf(read(path));
	}
	return hashes_[input] = hash;
}

std::string Plan::getKey(const Job& job)
{
	std::string all = job.name + job.words;
	for (const std::string& input : job.inputs)
		all += input + getHash(input);
	return hashOf(all);
}

bool Plan::isMade(const Made& made) const
{
	for (const std::string& path : made.paths)
		if (!fs::exists(output_ / path))
			return false;
	return true;
}

void Plan::readState()
{
	// A job a line: its key, its name and its files, with tabs between. A last line says that nothing failed.
	std::ifstream file(output_ / stateFile);
	for (std::string line; std::getline(file, line);) {
		std::vector<std::string> words = engine::split(line, "\t");
		// Set anew on each line, so only the last one counts. The closing line has no tab and is
		// therefore not taken for a job. Without a state file wasWhole_ stays false.
		wasWhole_ = line == wholeLine;
		if (words.size() >= 2)
			state_[words[1]] = {words[0], {words.begin() + 2, words.end()}};
	}
}

void Plan::run()
{
	readState();
	// Only jobs that are up to date or succeed get in, so a failed one is tried again in the next
	// build.
	std::map<std::string, Made> now;
	struct Task {
		// Points into jobs_, which must not grow while the threads run.
		const Job* job;
		std::string key;
	};
	std::vector<Task> tasks;
	for (const Job& job : jobs_) {
		const std::string key = getKey(job);
		auto old = state_.find(job.name);
		if (old != state_.end() && old->second.key == key && isMade(old->second))
			now[job.name] = old->second;
		else
			tasks.push_back({&job, key});
	}

	std::atomic<std::size_t> next = 0;
	auto work = [&] {
		// The atomic counter gives each task to exactly one thread; a thread ends when its number
		// is past the last task.
		for (std::size_t i; (i = next++) < tasks.size();) {
			Output output(output_);
			try {
				if (auto paths = store_.take(tasks[i].key, output_)) {
					output.paths_ = std::move(*paths);
				} else {
					tasks[i].job->make(output);
					// Reached only if make() didn't throw, so the store gets no files of a failed
					// job.
					store_.keep(tasks[i].key, output_, output.paths_);
				}
				// This lock ends with the try block; otherwise fail() in the handler would wait
				// for the same mutex forever.
				std::lock_guard lock(mutex_);
				now[tasks[i].job->name] = {tasks[i].key, output.paths_};
				++made_;
			} catch (const std::exception& error) {
				fail(error.what());
			}
		}
	};
	std::vector<std::thread> threads;
	// hardware_concurrency() may return 0 when the number is unknown.
	for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
		threads.emplace_back(work);
	for (std::thread& thread : threads)
		thread.join();

	state_ = std::move(now);
	for (const Job& job : jobs_)
		for (const std::string& path : state_[job.name].paths)
			if (!files_.emplace(path, job.inputs.empty() ? job.name : job.inputs.front()).second)
				fail(job.name + ": " + path + " is made twice");
	// Copies must be in files_ before the removal, or their files would be deleted as unclaimed.
	// After a failure nothing is removed, because the files of failed jobs are missing from
	// files_.
	makeCopies();
	if (failures_.empty())
		removeOthers();
}

void Plan::makeCopies()
{
	std::map<std::string, std::string> copies;
	for (const Copy& copy : copies_) {
		bool found = false;
		// Also used as the number 1 or 0, to cut off the star. From "served/a*" to "packed/b*",
		// "served/a1/x.png" becomes "packed/b1/x.png".
		const bool isBeginning = copy.from.ends_with('*');
		const std::string from = copy.from.substr(0, copy.from.size() - isBeginning);
		for (const auto& [path, source] : files_) {
			// Without a star only whole names match: "served/a" takes "served/a/x.png" but not
			// "served/ab.png".
			if (!path.starts_with(from) || (!isBeginning && path != from && path[from.size()] != '/'))
				continue;
			found = true;
			const std::string twin = copy.to.substr(0, copy.to.size() - isBeginning) + path.substr(from.size());
			// Kept apart until the end, since files_ is being walked through; so a copy can't be
			// the source of another copy.
			copies.emplace(twin, source);
			// With an error code, a twin that doesn't exist yet counts as different instead of
			// throwing.
			std::error_code missing;
			if (!fs::equivalent(output_ / path, output_ / twin, missing))
				link(output_ / path, output_ / twin);
		}
		if (!found)
			fail(copy.place + ": nothing is made there: " + copy.from);
	}
	files_.merge(copies);
}

void Plan::removeOthers()
{
	// Collected first, because removing files while the iterator walks the folders could disturb
	// it.
	std::vector<fs::path> others;
	for (const char* folder : {"served", "packed", "server"})
		if (fs::exists(output_ / folder))
			for (const auto& entry : fs::recursive_directory_iterator(output_ / folder))
				if (entry.is_regular_file() && !files_.count(entry.path().lexically_relative(output_).string()))
					others.push_back(entry.path());
	for (const fs::path& path : others) {
		fs::remove(path);
		std::error_code full; // folders go with their last file
		// remove() refuses a folder that isn't empty, which ends the climb.
		for (fs::path folder = path.parent_path(); fs::remove(folder, full); folder = folder.parent_path())
			;
	}
	removed_ = int(others.size());
	if (made_ > 0)
		store_.removeUnused();
}

bool Plan::finish()
{
	std::ofstream file(output_ / stateFile);
	for (const auto& [name, made] : state_) {
		// Looking up a failed job in run() left an empty entry under its name; it must not be
		// saved as made.
		if (made.key.empty())
			continue;
		file << made.key << '\t' << name;
		for (const std::string& path : made.paths)
			file << '\t' << path;
		file << '\n';
	}
	if (failures_.empty())
		file << wholeLine << '\n';
	for (const std::string& failure : failures_)
		std::fprintf(stderr, "%s\n", failure.c_str());
	if (hasChanged() || !failures_.empty())
		std::fprintf(stderr, "content: %d made, %zu files, %d removed, %zu failures\n", made_, files_.size(), removed_,
		             failures_.size());
	return failures_.empty();
}

} // namespace content
