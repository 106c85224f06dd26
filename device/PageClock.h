// Ends the setting of a page that takes too long. The library that sets pages can't be told to stop, and there is no
// end to the pages that keep it busy for minutes; so its elements look at the clock at each step, and throw when time
// is up.
#pragma once

#include <limits>
#include <litehtml.h>

namespace device {

class PageClock {
public:
	/// The longest honest one takes a quarter of it.
	static constexpr double mostSeconds = 1;
	struct TimeIsUp {};

	/// From now on.
	void start();
	/// Answers the seconds that the page has taken. Only this thread's work counts: others may keep the machine busy.
	double stop();
	/// Throws when time is up, between the two.
	void check();

	/// An element that checks.
	litehtml::element::ptr createElement(const char* tag, const litehtml::document::ptr& document);

private:
	static constexpr double never = std::numeric_limits<double>::infinity();

	double start_ = 0;
	double nextLook_ = never; // on the steady clock; time can't be up before
};

} // namespace device
