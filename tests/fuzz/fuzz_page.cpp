/*
 * Cleans arbitrary bytes into a page, lays it out with callbacks that supply nothing, and asks for
 * its text, links and a place; only a crash fails.
 */
#include "device/PageCleaner.h"
#include "device/PageLayout.h"

#include <cstdint>

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size)
{
	const std::string page = device::PageCleaner::clean({reinterpret_cast<const char*>(data), size});
	const device::PageLayout layout(
	    page, 640, 800, {[](const auto&, const auto&) { return nullptr; }, [](const auto&, auto&) { return ""; }});
	layout.getText();
	layout.getLinks();
	layout.findPlace("id");
	return 0;
}
