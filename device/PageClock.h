// Ends the setting of a page that takes too long. The library that sets pages can't be told to stop, and there is no
// end to the pages that keep it busy for minutes; so its elements look at the clock at each step, and throw when time
// is up.
#pragma once

#include <litehtml.h>

namespace device {

class PageClock {
public:
	/// A long page takes a tenth of it.
	static constexpr double mostSeconds = 1;
	struct TimeIsUp {};

	/// From now on.
	void start();
	/// What the page has taken so far. Only this thread's work counts: others may keep the machine busy.
	double getSeconds() const;
	/// Throws when time is up.
	void check();

	/// An element that checks; null for those that have nothing to set.
	litehtml::element::ptr createElement(const char* tag, const litehtml::document::ptr& document);

private:
	double start_ = 0;
	int checks_ = 0;
};

} // namespace device
