// The program's log. A line that is switched off costs one comparison: its arguments are not evaluated.
//
//     LOG_INFO("AnimeEditerImage::imageloaded %p", this);
//
// Lines go to standard error, control codes as "\x1B"; tests read them as they are, with a LogCatcher. Secrets and
// request bodies are never logged.
#pragma once

#include <atomic>
#include <string>
#include <vector>

namespace engine {

enum class LogLevel { debug, info, warning, error, off };

namespace log {
extern std::atomic<LogLevel> level; // lines below it are off; warning at the start

/// Safe from any thread. A null text prints as "(null)".
[[gnu::format(printf, 2, 3)]] void write(LogLevel level, const char* pattern, ...);

/// The same line once in the life of the program, for things that would be said every frame. A LogCatcher hears each of
/// them once anew.
[[gnu::format(printf, 2, 3)]] void writeOnce(LogLevel level, const char* pattern, ...);
} // namespace log

#define ENGINE_LOG(LEVEL, ...) \
	do { \
		if (::engine::log::level.load(std::memory_order_relaxed) <= (LEVEL)) \
			::engine::log::write((LEVEL), __VA_ARGS__); \
	} while (false)
#define LOG_DEBUG(...) ENGINE_LOG(::engine::LogLevel::debug, __VA_ARGS__)
#define LOG_INFO(...) ENGINE_LOG(::engine::LogLevel::info, __VA_ARGS__)
#define LOG_WARNING(...) ENGINE_LOG(::engine::LogLevel::warning, __VA_ARGS__)
#define LOG_ERROR(...) ENGINE_LOG(::engine::LogLevel::error, __VA_ARGS__)

/// Keeps all lines from its making to its end, at every level, and hides them from standard error. Several may stand at
/// a time, the last one made ends first.
class LogCatcher {
public:
	LogCatcher();
	~LogCatcher();
	LogCatcher(const LogCatcher&) = delete;
	LogCatcher& operator=(const LogCatcher&) = delete;

	/// Those of a level, and of all above it.
	std::vector<std::string> getLines(LogLevel least = LogLevel::debug) const;
	/// How many lines contain the text.
	int count(const std::string& part) const;
	bool has(const std::string& part) const { return count(part) > 0; }
	std::vector<std::string> getWarnings() const { return getLines(LogLevel::warning); }

private:
	friend struct LogOutput;
	struct Line {
		LogLevel level;
		std::string text;
	};

	LogLevel before_;
	LogCatcher* outer_;
	std::vector<Line> lines_;
	std::vector<std::string> once_;
};

} // namespace engine
