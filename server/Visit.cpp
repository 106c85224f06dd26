#include "server/Visit.h"

namespace server {

void Visit::send(std::string_view path)
{
	const bool isWhole = path.starts_with("#");
	if (isWhole)
		path.remove_prefix(1);
	const Json* const value = find(pool, path);
	std::string to(path);
	// An empty object would change nothing at the client.
	const bool isGone = !value || (value->is_object() && value->empty());
	if (isWhole && !isGone)
		to.insert(to.rfind('.') + 1, "#"); // "pc.#cards", and "#guild" at the root
	reach(reply, to) = isGone ? Json() : *value;
}

void Visit::refuse(std::string text, std::string title) const
{
	throw Refusal{1, std::move(title), std::move(text)};
}

} // namespace server
