/*
 * Measures the processor time of the thread that sets a page, and throws once the allowance is
 * used up. It also makes the page's elements, in a form that calls check() from the library's own
 * steps. start() comes before the work and stop() after it, on the same thread; outside of the two
 * check() returns at once.
 */
#include "device/PageClock.h"

#include "device/PageElements.h"
#include "engine/base/Clock.h"

#include <ctime>
#include <el_anchor.h>
#include <el_base.h>
#include <el_body.h>
#include <el_break.h>
#include <el_div.h>
#include <el_font.h>
#include <el_image.h>
#include <el_link.h>
#include <el_para.h>
#include <el_style.h>
#include <el_table.h>
#include <el_td.h>
#include <el_tr.h>
#include <string_view>

namespace device {

namespace {

double getWork()
{
	timespec now{};
	clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
	return double(now.tv_sec) + double(now.tv_nsec) / 1e9;
}

template <class Tag>
litehtml::element::ptr make(PageClock& clock, const litehtml::document::ptr& document)
{
	return std::make_shared<TimedTag<Tag>>(clock, document);
}

/// Those that the library has classes of their own for.
constexpr struct {
	// Compared by exact text, so names have to come in small letters to be found.
	std::string_view tag;
	litehtml::element::ptr (*make)(PageClock&, const litehtml::document::ptr&);
} tags[] = {{"p", make<litehtml::el_para>},      {"div", make<litehtml::el_div>},     {"a", make<litehtml::el_anchor>},
            {"td", make<litehtml::el_td>},       {"th", make<litehtml::el_td>},       {"tr", make<litehtml::el_tr>},
            {"body", make<litehtml::el_body>},   {"table", make<litehtml::el_table>}, {"font", make<litehtml::el_font>},
            {"br", make<litehtml::el_break>},    {"img", make<litehtml::el_image>},   {"link", make<litehtml::el_link>},
            {"style", make<litehtml::el_style>}, {"base", make<litehtml::el_base>}};

} // namespace

void PageClock::start()
{
	start_ = getWork();
	nextLook_ = 0;
}

double PageClock::stop()
{
	// No time of the steady clock reaches infinity, so check() is quiet from here on.
	nextLook_ = never;
	return getWork() - start_;
}

void PageClock::check()
{
	// The steady clock costs next to nothing to ask, and never runs slower than the work.
	const double now = engine::clock::getSteadySeconds();
	if (now < nextLook_)
		return;
	const double left = mostSeconds - (getWork() - start_);
	if (left <= 0)
		throw TimeIsUp();
	// After 0.3 seconds of work 0.7 are left. They can't be used up in less than 0.7 seconds on
	// the steady clock, so until then the thread's own clock needn't be asked.
	nextLook_ = now + left;
}

litehtml::element::ptr PageClock::createElement(const char* tag, const litehtml::document::ptr& document)
{
	for (const auto& known : tags)
		if (known.tag == tag)
			return known.make(*this, document);
	// Other names get the library's general element, which looks at the clock just the same.
	return make<litehtml::html_tag>(*this, document);
}

} // namespace device
