/*
 * Splits a body at '&', and each pair at its first '=', into lists of values by key, which the
 * getters read back as text or numbers.
 */
#include "server/Form.h"

#include "engine/base/Strings.h"

namespace server {

namespace {
constexpr std::size_t most = 1000, longest = 4000; // bytes
}

Form::Form(std::string_view body)
{
	while (!body.empty()) {
		const std::string_view pair = body.substr(0, body.find('&'));
		// The 1 is for the '&'. The last pair has none, and min keeps the cut inside the text.
		body.remove_prefix(std::min(body.size(), pair.size() + 1));
		const std::size_t equals = pair.find('=');
		if (equals == std::string_view::npos || pair.size() > longest || values_.size() > most)
			continue;
		std::vector<std::string>& values = values_[std::string(pair.substr(0, equals))];
		if (values.size() < most)
			values.emplace_back(pair.substr(equals + 1));
	}
}

std::string Form::getText(const std::string& key) const
{
	const auto found = values_.find(key);
	// A key is made together with its first value, so back() has something to return.
	return found == values_.end() ? "" : found->second.back();
}

int Form::getInt(const std::string& key, int otherwise) const
{
	return has(key) ? engine::parseInt(getText(key)) : otherwise;
}

std::vector<std::string> Form::getTexts(const std::string& key) const
{
	const auto found = values_.find(key + "[]");
	return found == values_.end() ? std::vector<std::string>() : found->second;
}

std::vector<int> Form::getList(const std::string& key) const
{
	std::vector<int> numbers;
	for (const std::string& text : getTexts(key))
		numbers.push_back(engine::parseInt(text));
	return numbers;
}

} // namespace server
