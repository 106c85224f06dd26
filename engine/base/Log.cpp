#include "engine/base/Log.h"

#include "engine/base/PlainC.h"
#include "engine/base/Strings.h"
#include "engine/base/Utf8.h"

#include <algorithm>
#include <cstdio>
#include <mutex>
#include <unordered_set>
#include <utility>

namespace engine {

/// A terminal obeys control codes, and received texts may hold any. So they are written out, as "\x1B"; only tabs and
/// line breaks stay, the latter with a margin, so that none of a line's parts passes for a line of its own.
static std::string toTerminal(std::string_view line)
{
	constexpr char32_t firstPrintable = 0x20, deleted = 0x7F, lastControl = 0x9F, illFormed = 0xFFFD;
	std::string shown;
	for (std::size_t at = 0, length; at < line.size(); at += length) {
		length = utf8::getCharacterLength(line, at);
		const std::string_view bytes = line.substr(at, length);
		const char32_t character = utf8::decodeFull(bytes);
		if (character == '\n')
			shown += "\n  ";
		else if (character != '\t' && (character < firstPrintable || character == illFormed ||
		                               (character >= deleted && character <= lastControl)))
			for (const unsigned char byte : bytes)
				shown += format("\\x%02X", byte);
		else
			shown += bytes;
	}
	return shown;
}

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

	void write(LogLevel level, const std::string& line)
	{
		static constexpr const char* names[] = {"debug", "info", "warning", "error", ""};
		if (!catcher) {
			const std::string shown = std::string(names[int(level)]) + ": " + toTerminal(line) + '\n';
			std::fwrite(shown.data(), 1, shown.size(), stderr);
		}
		for (LogCatcher* each = catcher; each; each = each->outer_)
			each->lines_.push_back({level, line});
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
	output.write(lineLevel, line);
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
		output.write(lineLevel, line);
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

std::vector<std::string> LogCatcher::getLines(LogLevel least) const
{
	const std::lock_guard lock(LogOutput::get().mutex);
	std::vector<std::string> lines;
	for (const Line& line : lines_)
		if (line.level >= least)
			lines.push_back(line.text);
	return lines;
}

int LogCatcher::count(const std::string& part) const
{
	const std::lock_guard lock(LogOutput::get().mutex);
	return int(std::count_if(lines_.begin(), lines_.end(),
	                         [&](const Line& line) { return line.text.find(part) != std::string::npos; }));
}

} // namespace engine
