#include "content/maker/warlords/Person.h"

#include <sstream>

namespace content {

Parts::Parts(std::string_view words)
{
	std::istringstream list{std::string(words)};
	for (std::string word; list >> word;) {
		const std::size_t colon = word.find(':');
		words_[word.substr(0, colon)] = colon == std::string::npos ? "" : word.substr(colon + 1);
	}
}

std::string Parts::get(std::string_view kind, std::string_view usual) const
{
	auto word = words_.find(kind);
	return std::string(word == words_.end() ? usual : std::string_view(word->second));
}

} // namespace content
