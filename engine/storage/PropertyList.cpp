/*
 * Converts dictionaries to property-list XML and back. Reading loads the text with pugixml and
 * walks it recursively: toObject chooses by the element's name, and toDictionary and toArray call
 * it again for what they hold. A null from one broken element travels up to the top, so the caller
 * gets a whole dictionary or none. Writing walks the objects in the same way with append and has
 * the full text in memory before it touches the file.
 */
#include "engine/storage/PropertyList.h"

#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/base/Values.h"
#include "engine/storage/Files.h"

#include <pugixml.hpp>

namespace engine::propertyList {

namespace {

constexpr int deepest = 256;

Ref<Object> toObject(const pugi::xml_node& node, int depth);

/// The first element of a container. White space that stands alone in it is none.
pugi::xml_node getFirst(const pugi::xml_node& container)
{
	const pugi::xml_node first = container.first_child();
	// The parser keeps white space only where it is the sole child, so an empty container with a
	// line break in it has one blank text node. Stepping over that gives a null node, and the
	// callers' loops end at once.
	return first.type() == pugi::node_pcdata && trim(first.value()).empty() ? first.next_sibling() : first;
}

Ref<Dictionary> toDictionary(const pugi::xml_node& node, int depth)
{
	Ref<Dictionary> dictionary = Dictionary::create();
	// Elements come in pairs. The body moves key on to the value, and the loop's own step then
	// goes to the next key.
	for (pugi::xml_node key = getFirst(node); key; key = key.next_sibling()) {
		const pugi::xml_node value = key.next_sibling();
		// After a last key without a value this node is null and has no name, which toObject
		// refuses, so the dictionary fails as a whole.
		const Ref<Object> object = key.name() == std::string_view("key") ? toObject(value, depth) : nullptr;
		if (!object)
			return nullptr;
		dictionary->set(key.text().get(), object);
		key = value;
	}
	return dictionary;
}

Ref<Array> toArray(const pugi::xml_node& node, int depth)
{
	Ref<Array> array = Array::create();
	for (pugi::xml_node each = getFirst(node); each; each = each.next_sibling()) {
		const Ref<Object> object = toObject(each, depth);
		if (!object)
			return nullptr;
		array->append(object);
	}
	return array;
}

/// Null when anything in it is broken.
Ref<Object> toObject(const pugi::xml_node& node, int depth)
{
	const std::string_view kind = node.name();
	// Null nodes and stray text both have an empty name. A value directly in the root has depth 0
	// here but 1 in append, so nothing that append accepts is too deep to be read again.
	if (kind.empty() || depth > deepest)
		return nullptr;
	if (kind == "dict")
		return toDictionary(node, depth + 1);
	if (kind == "array")
		return toArray(node, depth + 1);
	// The same texts that append writes for a Boolean.
	if (kind == "true" || kind == "false")
		return Text::create(kind == "true" ? "1" : "0");
	// Any other element is a leaf, whatever its name: an integer 12 becomes the text "12", and an
	// empty element an empty text.
	return Text::create(node.text().get());
}

Ref<Dictionary> parse(std::string_view text, const std::string& name)
{
	pugi::xml_document document;
	// White space is a value's text where it stands alone, and nothing between elements.
	const auto result = document.load_buffer(text.data(), text.size(),
	                                         pugi::parse_default | pugi::parse_ws_pcdata_single, pugi::encoding_utf8);
	// pugixml answers a missing child with a null node, so the calls can be chained and one test
	// of root is enough.
	const pugi::xml_node root = document.child("plist").child("dict");
	Ref<Dictionary> dictionary = result && root ? toDictionary(root, 0) : nullptr;
	if (!dictionary)
		LOG_WARNING("%s is no property list: %s", name.c_str(),
		            result ? "its elements don't fit" : result.description());
	return dictionary;
}

void appendEscaped(std::string& xml, std::string_view text)
{
	// Control characters become numeric references, a carriage return for example "&#13;", since a
	// parser would turn a bare one into a line break. The cast to unsigned keeps the bytes of
	// UTF-8 letters, negative in a signed char, from being taken for control characters.
	for (const char c : text) {
		if (c == '&')
			xml += "&amp;";
		else if (c == '<')
			xml += "&lt;";
		else if (c == '>')
			xml += "&gt;";
		else if (c == '\0')
			return; // no text goes on after it
		else if (static_cast<unsigned char>(c) < 0x20 && c != '\n' && c != '\t')
			xml.append("&#").append(std::to_string(int(c))).append(";");
		else
			xml += c;
	}
}

/// False for a tree that is too deep, such as one that contains itself.
bool append(std::string& xml, const Object* value, int depth)
{
	if (depth > deepest)
		return false;
	const std::string indent(std::size_t(depth), '\t');
	if (auto* dictionary = as<const Dictionary>(value)) {
		xml += indent + "<dict>\n";
		for (const auto entry : *dictionary) {
			xml += indent + "\t<key>";
			// A key can only be text in XML, so a number 7 is written as "7".
			appendEscaped(xml, dictionary->hasIntKeys() ? std::to_string(entry.number) : entry.key);
			xml += "</key>\n";
			// The text is left half built here; write throws it away.
			if (!append(xml, entry.value, depth + 1))
				return false;
		}
		xml += indent + "</dict>\n";
	} else if (auto* array = as<const Array>(value)) {
		xml += indent + "<array>\n";
		for (const Ref<Object> element : *array)
			if (!append(xml, element, depth + 1))
				return false;
		xml += indent + "</array>\n";
	} else {
		// Readers take numbers from the text, so truth is a number too.
		auto* truth = as<const Boolean>(value);
		xml += indent + "<string>";
		appendEscaped(xml, truth ? truth->get() ? "1" : "0" : textOf(value));
		xml += "</string>\n";
	}
	return true;
}

} // namespace

Ref<Dictionary> read(std::string_view path)
{
	const std::optional<std::string> text = files::read(path);
	// The path goes along only as the name for the warning.
	return text ? parse(*text, std::string(path)) : nullptr;
}

Ref<Dictionary> parse(std::string_view text)
{
	return parse(text, "a text");
}

bool write(const Dictionary& dictionary, std::string_view path)
{
	std::string xml = "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n<plist version=\"1.0\">\n";
	// A dictionary that is too deep ends here, before the file is opened, so an older file keeps
	// its content.
	if (!append(xml, &dictionary, 0)) {
		LOG_WARNING("%s is not written: the dictionary is nested too deep", std::string(path).c_str());
		return false;
	}
	return files::write(path, xml + "</plist>\n");
}

} // namespace engine::propertyList
