/*
 * Takes the addresses of pages apart as plain text: tells their scheme, joins a relative name to
 * its base, and finds the file path or the place that one asks for. A part that is missing counts
 * as lying at the end of the text, which keeps the cuts in range.
 */
#include "device/PageAddress.h"

#include "engine/storage/Files.h"

#include <filesystem>

namespace device::pageAddress {

namespace {

constexpr std::string_view fileScheme = "file://";

int toDigit(char c)
{
	if (c >= '0' && c <= '9')
		return c - '0';
	// Setting this bit makes small letters of capitals: 'F' (0x46) becomes 'f' (0x66) and so 15.
	c = char(c | 0x20);
	return c >= 'a' && c <= 'f' ? c - 'a' + 10 : -1;
}

} // namespace

bool isWeb(std::string_view address)
{
	return address.starts_with("http://") || address.starts_with("https://");
}

bool isFile(std::string_view address)
{
	return address.starts_with(fileScheme);
}

std::string resolve(const std::string& base, const std::string& named)
{
	// A ":" before any other parting sign ends a scheme.
	if (const std::size_t sign = named.find_first_of(":/?#"); sign != named.npos && named[sign] == ':')
		return named;
	const std::string page = base.substr(0, base.find_first_of("?#"));
	const std::size_t host = std::min(page.find("//"), page.size());
	const std::size_t path = std::min(page.find('/', host + 2), page.size());
	if (named.starts_with("//"))
		return page.substr(0, host) + named;
	if (named.starts_with('/'))
		return page.substr(0, path) + named;
	if (named.starts_with('?'))
		return page + named;
	// Unlike above, the query of the base stays here; only its fragment gives way.
	if (named.empty() || named.starts_with('#'))
		return base.substr(0, base.find('#')) + named;
	const std::size_t folder = path < page.size() ? page.rfind('/') : path;
	return page.substr(0, folder) + '/' + named;
}

std::string toPath(std::string_view address)
{
	if (!isFile(address))
		return {};
	address.remove_prefix(fileScheme.size());
	const std::string path(address.substr(0, address.find_first_of("?#")));
	// The plain path goes first, since a file's own name may hold something like "%41".
	return engine::files::exists(path) ? path : decode(path);
}

std::string getPlace(std::string_view address)
{
	constexpr std::string_view key = "show_detail=";
	const std::size_t hash = std::min(address.find('#'), address.size()), question = address.find('?');
	if (question < hash) {
		const std::string_view query = address.substr(question + 1, hash - question - 1);
		// Steps from one "&" to the next; behind the last part `at` is past the end and the loop
		// stops.
		for (std::size_t at = 0; at < query.size(); at = std::min(query.find('&', at), query.size()) + 1)
			if (query.substr(at).starts_with(key))
				return decode(query.substr(at + key.size(), query.find('&', at) - at - key.size()));
	}
	return hash < address.size() ? decode(address.substr(hash + 1)) : "";
}

std::string decode(std::string_view text)
{
	std::string plain;
	// "%41" gives 4 * 16 + 1 = 65, an "A". A "%" without two such digits behind it stays as it is.
	for (std::size_t i = 0; i < text.size(); ++i)
		if (text[i] == '%' && i + 2 < text.size() && toDigit(text[i + 1]) >= 0 && toDigit(text[i + 2]) >= 0) {
			plain += char(toDigit(text[i + 1]) * 16 + toDigit(text[i + 2]));
			i += 2;
		} else {
			plain += text[i];
		}
	return plain;
}

bool isBelow(const std::string& path, const std::string& folder)
{
	// Folds ".." before comparing: "/a/b/../c" becomes "/a/c", which isn't below "/a/b". The added
	// "/" keeps "/a/bc" out as well.
	const std::string whole = std::filesystem::path(path).lexically_normal();
	return !folder.empty() && whole.starts_with(folder + '/');
}

} // namespace device::pageAddress
