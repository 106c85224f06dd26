/*
 * Turns JSON text into a tree of nodes linked by first child and next sibling. The reader reports
 * values, keys and brackets to the builder, which keeps a stack of the open containers; a level
 * remembers the pointer where its next child is to be hung, so nodes join in the order of the text
 * without a search for the last sibling. A failed parse drops the partial tree and returns null.
 */
#include "engine/storage/JsonTree.h"

#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/base/Values.h"
#include "engine/storage/JsonReader.h"

namespace engine {

namespace {

constexpr std::size_t deepest = 512;

/// Hangs each value that the reader meets into the tree.
class Builder {
public:
	using Kind = JsonTree::Kind;

	std::unique_ptr<JsonTree> root;

	bool Null() { return add(Kind::null) != nullptr; }
	bool Bool(bool truth) { return addNumber(Kind::truth, truth); }
	// Integers take the way of the doubles and end in single precision.
	bool Int64(std::int64_t number) { return Double(double(number)); }
	bool Uint64(std::uint64_t number) { return Double(double(number)); }
	bool Double(double number) { return addNumber(Kind::number, number); }
	bool String(const char* text, rapidjson::SizeType length, bool)
	{
		add(Kind::text)->text.assign(text, length);
		return true;
	}
	bool Key(const char* text, rapidjson::SizeType length, bool)
	{
		name_.assign(text, length);
		return true;
	}
	bool StartObject() { return open(Kind::object); }
	bool EndObject(rapidjson::SizeType) { return close(); }
	bool StartArray() { return open(Kind::array); }
	bool EndArray(rapidjson::SizeType) { return close(); }

private:
	struct Level {
		JsonTree* container;
		std::unique_ptr<JsonTree>* next; // where its next child goes
	};

	JsonTree* add(Kind kind)
	{
		// A reference to the owning pointer itself, so that one assignment below hangs the node as
		// the root or behind its last sibling.
		std::unique_ptr<JsonTree>& place = levels_.empty() ? root : *levels_.back().next;
		place = std::make_unique<JsonTree>();
		place->kind = kind;
		if (!levels_.empty()) {
			// The key came just before its value. It is moved out here, before keys inside that
			// value overwrite it.
			if (levels_.back().container->kind == Kind::object)
				place->name = std::move(name_);
			// The pointer lies in the node on the heap, so it stays valid when levels_ grows.
			levels_.back().next = &place->nextSibling;
		}
		return place.get();
	}
	bool addNumber(Kind kind, double number)
	{
		JsonTree* node = add(kind);
		node->number = float(number);
		// Taken from the narrowed float, not from the double: 16777217 has become 16777216 before
		// it is converted.
		node->integer = toInt(node->number);
		return true;
	}
	bool open(Kind kind)
	{
		// False stops the reader. The 512th open container is still taken, the 513th is not, which
		// also bounds how deep the destructors call each other through firstChild.
		if (levels_.size() == deepest)
			return false;
		JsonTree* node = add(kind);
		levels_.push_back({node, &node->firstChild});
		return true;
	}
	bool close()
	{
		levels_.pop_back();
		return true;
	}

	std::vector<Level> levels_;
	std::string name_;
};

} // namespace

JsonTree::~JsonTree()
{
	// One after the other: thousands of siblings would otherwise destroy each other in ever deeper calls.
	while (nextSibling)
		nextSibling = std::move(nextSibling->nextSibling);
}

std::unique_ptr<JsonTree> JsonTree::parse(std::string_view json)
{
	Builder builder;
	rapidjson::MemoryStream bytes(json.data(), json.size());
	// The iterative flag makes the reader keep its own stack instead of calling itself for nested
	// values.
	const auto result = json::read<rapidjson::kParseIterativeFlag>(bytes, builder);
	if (result)
		return std::move(builder.root);
	LOG_WARNING("a JSON text is broken at byte %zu: %s", result.Offset(), rapidjson::GetParseError_En(result.Code()));
	return nullptr;
}

} // namespace engine
