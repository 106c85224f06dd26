/*
 * Rebuilds a parsed JsonTree from Dictionaries, Arrays and Texts. parseValue chooses the
 * conversion by the node's kind; for containers it calls parseObject or parseArray, which call it
 * again for their children, so the recursion goes as deep as the JSON is nested.
 */
#include "model/GQJson.h"

#include "engine/storage/Files.h"

namespace {

std::string printNumber(const JsonTree& node)
{
	return node.integer != 0 ? std::to_string(node.integer) : format("%f", double(node.number));
}

} // namespace

Ref<Object> GQJson::JSONObjectWithString(std::string_view json)
{
	return dictionaryWithJson(JsonTree::parse(json).get());
}

Ref<Dictionary> GQJson::readTable(const std::string& path)
{
	const std::optional<std::string> json = files::read(path);
	// A root that isn't a dictionary, such as an array, is treated like a missing file.
	Ref<Dictionary> table = json ? as<Dictionary>(JSONObjectWithString(*json)) : nullptr;
	return table ? table : Dictionary::create();
}

Ref<Object> GQJson::dictionaryWithJson(const JsonTree* node)
{
	// Without a node parseValue gives null, and an unnamed node needs no wrapping.
	if (!node || node->name.empty())
		return parseValue(node);
	Ref<Dictionary> dictionary = Dictionary::create();
	dictionary->set(node->name, parseValue(node));
	return dictionary;
}

Ref<Object> GQJson::parseValue(const JsonTree* node)
{
	if (!node)
		return nullptr;
	switch (node->kind) {
	case JsonTree::Kind::null:
		return nullptr;
	case JsonTree::Kind::truth:
		return Text::create(node->integer ? "1" : "0");
	case JsonTree::Kind::number:
		return Text::create(printNumber(*node));
	case JsonTree::Kind::text:
		return Text::create(node->text);
	case JsonTree::Kind::array:
		return parseArray(node);
	case JsonTree::Kind::object:
		// Objects hand on their first member, arrays the node itself. An empty object thus passes
		// null and becomes an empty dictionary.
		return parseObject(node->firstChild.get());
	}
	return nullptr;
}

Ref<Dictionary> GQJson::parseObject(const JsonTree* firstMember)
{
	Ref<Dictionary> dictionary = Dictionary::create();
	// A null value is skipped before it reaches the dictionary; parseArray makes no such test and
	// hands it to append.
	for (const JsonTree* member = firstMember; member; member = member->nextSibling.get())
		if (Ref<Object> value = parseValue(member))
			dictionary->set(member->name, std::move(value));
	return dictionary;
}

Ref<Array> GQJson::parseArray(const JsonTree* array)
{
	Ref<Array> elements = Array::create();
	for (const JsonTree* element = array ? array->firstChild.get() : nullptr; element;
	     element = element->nextSibling.get())
		elements->append(parseValue(element));
	return elements;
}
