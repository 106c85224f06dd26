#include "device/PageClock.h"

#include <ctime>
#include <el_anchor.h>
#include <el_body.h>
#include <el_div.h>
#include <el_font.h>
#include <el_para.h>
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
class Timed final : public Tag {
public:
	Timed(PageClock& clock, const litehtml::document::ptr& document) : Tag(document), clock_(clock) {}

	void apply_stylesheet(const litehtml::css& sheet) override
	{
		clock_.check();
		Tag::apply_stylesheet(sheet);
	}
	void parse_styles(bool isAgain) override
	{
		clock_.check();
		Tag::parse_styles(isAgain);
	}
	int render(int x, int y, int width, bool isSecond) override
	{
		clock_.check();
		return Tag::render(x, y, width, isSecond);
	}
	int place_element(const litehtml::element::ptr& element, int width) override
	{
		clock_.check();
		return Tag::place_element(element, width);
	}

private:
	PageClock& clock_;
};

template <class Tag>
litehtml::element::ptr make(PageClock& clock, const litehtml::document::ptr& document)
{
	return std::make_shared<Timed<Tag>>(clock, document);
}

/// Those that the library has classes of their own for; null where it may make them itself.
constexpr struct {
	std::string_view tag;
	litehtml::element::ptr (*make)(PageClock&, const litehtml::document::ptr&);
} tags[] = {{"p", make<litehtml::el_para>},
            {"div", make<litehtml::el_div>},
            {"a", make<litehtml::el_anchor>},
            {"td", make<litehtml::el_td>},
            {"th", make<litehtml::el_td>},
            {"tr", make<litehtml::el_tr>},
            {"body", make<litehtml::el_body>},
            {"table", make<litehtml::el_table>},
            {"font", make<litehtml::el_font>},
            {"br", nullptr},
            {"img", nullptr},
            {"link", nullptr},
            {"style", nullptr},
            {"base", nullptr}};

} // namespace

void PageClock::start()
{
	start_ = getWork();
}

double PageClock::getSeconds() const
{
	return getWork() - start_;
}

void PageClock::check()
{
	constexpr int pause = 16; // asking costs about as much as a short step
	if (++checks_ % pause == 0 && getSeconds() > mostSeconds)
		throw TimeIsUp();
}

litehtml::element::ptr PageClock::createElement(const char* tag, const litehtml::document::ptr& document)
{
	for (const auto& known : tags)
		if (known.tag == tag)
			return known.make ? known.make(*this, document) : nullptr;
	return make<litehtml::html_tag>(*this, document);
}

} // namespace device
