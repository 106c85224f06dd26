#include "engine/base/Log.h"

#include "engine/base/PlainC.h"

#include <algorithm>
#include <cstdio>
#include <mutex>
#include <unordered_set>

namespace engine {

/// Where all lines pass through, one at a time.
struct LogOutput {
	std::mutex mutex;
	LogCatcher* catcher = nullptr; // the last one made
	std::unordered_set<std::string> once;

	static LogOutput& get()
	{
		static auto* output = new LogOutput; // never destroyed: destructors log until the very end
		return *output;
	}

	void write(LogLevel level, std::string line)
	{
		static constexpr const char* names[] = {"debug", "info", "warning", "error", ""};
		if (!catcher) {
			line.insert(0, std::string(names[int(level)]) + ": ");
			line += '\n';
			std::fwrite(line.data(), 1, line.size(), stderr);
		}
		for (LogCatcher* each = catcher; each; each = each->outer_) {
			each->lines_.push_back(line);
			if (level >= LogLevel::warning)
				each->warnings_.push_back(line);
		}
	}

	/// False when it has been said.
	bool isNew(const std::string& line)
	{
		if (!catcher)
			return once.insert(line).second;
		std::vector<std::string>& said = catcher->once_;
		if (std::find(said.begin(), said.end(), line) != said.end())
			return false;
		said.push_back(line);
		return true;
	}
};

namespace log {

std::atomic<LogLevel> level = LogLevel::warning;

void write(LogLevel lineLevel, const char* pattern, ...)
{
	std::va_list arguments;
	va_start(arguments, pattern);
	std::string line = plainC::print(pattern, arguments);
	va_end(arguments);

	LogOutput& output = LogOutput::get();
	const std::lock_guard lock(output.mutex);
	output.write(lineLevel, std::move(line));
}

void writeOnce(LogLevel lineLevel, const char* pattern, ...)
{
	if (lineLevel < level)
		return;
	std::va_list arguments;
	va_start(arguments, pattern);
	std::string line = plainC::print(pattern, arguments);
	va_end(arguments);

	LogOutput& output = LogOutput::get();
	const std::lock_guard lock(output.mutex);
	if (output.isNew(line))
		output.write(lineLevel, std::move(line));
}

} // namespace log

LogCatcher::LogCatcher()
{
	LogOutput& output = LogOutput::get();
	const std::lock_guard lock(output.mutex);
	before_ = log::level.exchange(LogLevel::debug);
	outer_ = std::exchange(output.catcher, this);
}

LogCatcher::~LogCatcher()
{
	LogOutput& output = LogOutput::get();
	const std::lock_guard lock(output.mutex);
	log::level = before_;
	output.catcher = outer_;
}

std::vector<std::string> LogCatcher::getLines() const
{
	const std::lock_guard lock(LogOutput::get().mutex);
	return lines_;
}

std::vector<std::string> LogCatcher::getWarnings() const
{
	const std::lock_guard lock(LogOutput::get().mutex);
	return warnings_;
}

int LogCatcher::count(const std::string& part) const
{
	const std::lock_guard lock(LogOutput::get().mutex);
	return int(std::count_if(lines_.begin(), lines_.end(),
	                         [&](const std::string& line) { return line.find(part) != std::string::npos; }));
}

} // namespace engine
