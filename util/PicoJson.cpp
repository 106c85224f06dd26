#include "util/PicoJson.h"

#include "engine/storage/JsonReader.h"

#include <picojson.h>

#include <stdexcept>

namespace {

/// What the library would choke on, or "": it goes down level by level, and counts only those of arrays.
const char* findExcess(std::string_view json)
{
	constexpr int deepest = 512;
	int depth = 0;
	std::size_t values = 1;
	bool isInText = false;
	for (std::size_t i = 0; i < json.size() && depth <= deepest; ++i) {
		const char c = json[i];
		if (c == '"')
			isInText = !isInText;
		else if (isInText)
			i += c == '\\';
		else if (c == '{' || c == '[')
			++depth, ++values;
		else if (c == '}' || c == ']')
			--depth;
		else
			values += c == ',';
	}
	return depth > deepest ? "nested too deep" : values > engine::json::mostValues ? "too many values" : "";
}

template <class Container>
Ref<Container> parseRoot(std::string_view json)
{
	picojson::value root;
	if (const std::string problem = PicoJson::parse(json, root); !problem.empty()) {
		LOG_WARNING("json parse error %s", problem.c_str());
		return nullptr;
	}
	return as<Container>(PicoJson::toObject(root));
}

} // namespace

Ref<Dictionary> PicoJson::parseObject(std::string_view json)
{
	return parseRoot<Dictionary>(json);
}

Ref<Array> PicoJson::parseArray(std::string_view json)
{
	return parseRoot<Array>(json);
}

Ref<Object> PicoJson::toObject(const picojson::value& value)
{
	if (value.is<picojson::object>()) {
		Ref<Dictionary> dictionary = Dictionary::create();
		for (const auto& [name, member] : value.get<picojson::object>())
			dictionary->set(name, toObject(member));
		return dictionary;
	}
	if (value.is<picojson::array>()) {
		Ref<Array> array = Array::create();
		for (const picojson::value& element : value.get<picojson::array>())
			array->append(toObject(element));
		return array;
	}
	if (value.is<std::string>())
		return Text::create(value.get<std::string>());
	if (value.is<double>())
		return Double::create(value.get<double>());
	if (value.is<bool>())
		return Boolean::create(value.get<bool>());
	return Null::create();
}

std::string PicoJson::parse(std::string_view json, picojson::value& value)
{
	std::string problem = findExcess(json);
	if (!problem.empty())
		return problem;
	try {
		picojson::parse(value, json.begin(), json.end(), &problem);
	} catch (const std::overflow_error&) {
		return "a number is too large"; // the library's one way to say so
	}
	return problem.substr(0, problem.find(" near:"));
}
