/*
 * Keeps one tree of what the server has told and answers questions about it by path. A reply
 * enters through assign(): merge() walks it key by key, getPlace() and getTarget() find where each
 * value belongs, and fill() renews the arrays. Owner counts decide what may be moved over and what
 * must be copied. Reading starts at get(), which follows a path from the root; the typed getters
 * convert what it finds. commitLocalDP() sets the master tables as a branch of the same root
 * without merging them.
 */
#include "net/QVDataPool.h"

#include "device/Folders.h"
#include "engine/base/Clock.h"
#include "engine/storage/Files.h"
#include "engine/storage/PropertyList.h"
#include "net/GQNull.h"
#include "net/QVJsonParser.h"
#include "util/AppUtil.h"
#include "util/PicoJson.h"

namespace {

// --- merging ---------------------------------------------------------------------------------------------------------

/// Where a reply's key puts its value.
struct Place {
	Key key;
	bool isFresh; // replaces what is there in place of growing into it
};

// Only the part after the last "." names the place; merge() is already in the right dictionary
// through the reply's nesting. "pc.level" gives the key "level", "pc.#cards" gives "cards" and
// isFresh. The id of a plain word is moved out, so the caller must pass an entry of its own.
Place getPlace(Dictionary::Entry& entry)
{
	if (entry.id.isWord())
		return {std::move(entry.id), false};
	std::string_view last(entry.key);
	last.remove_prefix(last.rfind('.') + 1); // all of it when there is no "."
	const bool isFresh = last.starts_with('#');
	return {Key(last.substr(isFresh ? 1 : 0)), isFresh};
}

/// The container that the value is merged into: the one that is there, else a new one in its place.
template <class Container>
Ref<Container> getTarget(Dictionary& into, const Place& place)
{
	// A value of another kind counts as missing: where an array stood and a dictionary comes, a
	// new dictionary takes the key.
	Ref<Container> target = place.isFresh ? nullptr : into.get<Container>(place.key);
	if (!target)
		into.set(place.key, target = Container::create());
	return target;
}

/// Is a reply's value what merging would make of it, and held by its container alone (and by `value`)? Then the pool
/// takes it as it is.
bool isReady(const Ref<Object>& value)
{
	// The container is one owner, the caller's reference the other. A third could still see the
	// value, and later merges would change it under its eyes.
	constexpr int owners = 2;
	if (auto* dictionary = as<Dictionary>(value)) {
		// merge() and fill() leave out empty dictionaries, so one can't be taken over as it is.
		if (dictionary->isEmpty() || value->getOwnerCount() > owners)
			return false;
		// One key with a path or "#", one null or one unready part is enough to refuse the whole.
		// An array's element {"a":{"b":null}} is therefore copied by merge(), which makes {"a":{}}
		// of it.
		for (const auto& entry : *dictionary)
			if (!entry.id.isWord() || is<GQNull>(entry.value) || !isReady(entry.value))
				return false;
	} else if (auto* array = as<Array>(value)) {
		if (value->getOwnerCount() > owners)
			return false;
		for (const auto& element : *array)
			if (!isReady(element))
				return false;
	}
	return true;
}

/// `mayTake`: nobody but the merge will ever see `from` again.
void merge(Dictionary& into, const Dictionary& from, bool mayTake, bool isRoot = false);

// Appends only; a caller that wants the elements replaced clears `into` first, as merge() does.
// Plain values go in as the same objects, containers only when they may be taken and are ready.
void fill(Array& into, const Array& from, bool mayTake)
{
	into.reserve(into.size() + from.size());
	for (auto element : from) {
		auto* const dictionary = as<Dictionary>(element);
		auto* const array = as<Array>(element);
		// An empty dictionary takes up no index: of [{"a":1},{},{"a":2}] the last element is read
		// with [1].
		if (dictionary && dictionary->isEmpty())
			continue;
		if ((!dictionary && !array) || (mayTake && isReady(element))) {
			into.append(std::move(element));
		} else if (dictionary) {
			const Ref<Dictionary> copy = Dictionary::create();
			copy->reserve(dictionary->size());
			merge(*copy, *dictionary, false);
			into.append(copy);
		} else {
			const Ref<Array> copy = Array::create();
			fill(*copy, *array, false);
			into.append(copy);
		}
	}
}

void merge(Dictionary& into, const Dictionary& from, bool mayTake, bool isRoot)
{
	// Each entry is a copy, so its key and value can be moved out while `from` stays whole.
	for (auto entry : from) {
		Place place = getPlace(entry);
		const bool mayTakeParts = mayTake && entry.value->getOwnerCount() == 2; // its dictionary and the entry
		if (auto* dictionary = as<Dictionary>(entry.value)) {
			// {"":{"a":1}} sets "a" in the root itself. Deeper down an empty key is a key like
			// others.
			if (isRoot && entry.key.empty()) { // its path is the root's own
				merge(into, *dictionary, mayTakeParts, true);
			} else if (!dictionary->isEmpty()) {
				const Ref<Dictionary> target = getTarget<Dictionary>(into, place);
				merge(*target, *dictionary, mayTakeParts);
			}
			if (mayTakeParts)
				dictionary->clear(); // costs less now, while it is at hand, than later with the whole reply
		} else if (auto* array = as<Array>(entry.value)) {
			const Ref<Array> target = getTarget<Array>(into, place);
			// Emptied, not exchanged, so whoever holds the array sees the new elements. A reply's
			// [] leaves an empty array.
			target->clear();
			fill(*target, *array, mayTakeParts);
		} else if (is<GQNull>(entry.value)) {
			into.remove(place.key);
		} else {
			into.set(std::move(place.key), std::move(entry.value));
		}
	}
}

// --- paths -----------------------------------------------------------------------------------------------------------

/// "cards[2]": a key and an index.
struct Step {
	std::string_view key;
	std::optional<int> index;
};

// In "cards[2]" the brackets stand at 5 and 7, which gives the key "cards" and the index 2.
// Without both brackets in this order the whole segment is the key.
Step toStep(std::string_view segment)
{
	const std::size_t open = segment.find('['), close = segment.find(']');
	if (open == std::string_view::npos || close == std::string_view::npos || close < open)
		return {segment, std::nullopt};
	return {segment.substr(0, open), parseInt(segment.substr(open + 1, close - open - 1))};
}

std::string getMasterTablesPath()
{
	return device::folders::getDownload() + "/jsondata/init_datapool.json";
}

/// None when the file is missing, empty or broken.
Ref<Dictionary> readMasterTables()
{
	const std::optional<std::string> json = files::read(getMasterTablesPath());
	return json && !json->empty() ? QVJsonParser::parse(*json) : nullptr;
}

} // namespace

QVDataPool& QVDataPool::getInstance()
{
	static auto* pool = new QVDataPool; // never destroyed: it lives as long as the program
	return *pool;
}

QVDataPool::QVDataPool() : root_(Dictionary::create()) {}

bool QVDataPool::assign(Ref<Dictionary> reply)
{
	if (reply)
		merge(*root_, *reply, reply->getOwnerCount() == 1, true);
	return bool(reply);
}

Object* QVDataPool::get(std::string_view path, bool split) const
{
	if (!split || path.find('.') == std::string_view::npos) {
		const Step step = toStep(path);
		if (!step.index)
			return root_->get(path);
		const auto* array = root_->get<Array>(step.key);
		return array ? array->get(*step.index) : nullptr;
	}
	const Dictionary* dictionary = root_;
	for (std::size_t at = 0; dictionary;) {
		// "pc.cards.1042" is cut at 2, at 8 and at its end, 13. A segment that ends where the path
		// ends gives the result; until then `end` is a dot, so `end + 1` is never beyond the path.
		const std::size_t end = std::min(path.find('.', at), path.size());
		const Step step = toStep(path.substr(at, end - at));
		Object* value = dictionary->get(step.key);
		if (step.index && *step.index >= 0) {
			const auto* array = as<Array>(value);
			value = array ? array->get(*step.index) : nullptr;
		}
		if (end == path.size())
			return value;
		// Anything but a dictionary gives null here, which ends the loop with path still left
		// over.
		dictionary = as<Dictionary>(value);
		at = end + 1;
	}
	return nullptr;
}

Dictionary* QVDataPool::getDictionary(std::string_view path) const
{
	return as<Dictionary>(get(path));
}

Array* QVDataPool::getArray(std::string_view path) const
{
	return as<Array>(get(path));
}

std::optional<std::string> QVDataPool::getString(std::string_view path) const
{
	const auto* text = as<Text>(get(path));
	return text ? std::optional(text->get()) : std::nullopt;
}

int QVDataPool::getInt(std::string_view path) const
{
	const Object* value = get(path);
	// A Boolean reads 0 even when it is true, so isTenka() and the like need a real 1.
	return is<Boolean>(value) ? 0 : intOf(value);
}

double QVDataPool::getDouble(std::string_view path) const
{
	const Object* value = get(path);
	return is<Boolean>(value) ? 0 : doubleOf(value);
}

std::int64_t QVDataPool::getLongLong(std::string_view path) const
{
	const Object* value = get(path);
	return is<Boolean>(value) ? 0 : int64Of(value);
}

Ref<Dictionary> QVDataPool::getJsonDictionary(std::string_view path) const
{
	const auto* text = as<Text>(get(path));
	return text ? PicoJson::parseObject(text->get()) : nullptr;
}

int QVDataPool::getErrorCode() const
{
	constexpr int missing = -2;
	const Object* code = root_->get("error_code");
	// A text "0" isn't a number and gives −2, so it is no success. Since replies are merged, one
	// without the key leaves the former code standing.
	return hasNumber(code) ? intOf(code) : missing;
}

std::int64_t QVDataPool::getGameTime() const
{
	return getLongLong("current_time");
}

int QVDataPool::getServerTimeDiff() const
{
	return int(getGameTime() - clock::getUnixSeconds());
}

bool QVDataPool::isTenka() const
{
	return getInt("league_type") == 1;
}

bool QVDataPool::isMugen() const
{
	return getInt("league_type") == 2;
}

bool QVDataPool::isRecommendedActive() const
{
	return getInt("enable_recommend_guild") == 1;
}

int QVDataPool::isReview() const
{
	return getInt("is_review");
}

bool QVDataPool::firstView()
{
	constexpr char key[] = "is_infomation_dialog_view";
	if (getInt(key) != 0)
		return false;
	root_->set(key, 1);
	return true;
}

bool QVDataPool::checkSokkoBattleConfirm(std::int64_t now)
{
	constexpr char key[] = "check_sokkobattle_confirm_time";
	constexpr int pause = 180;
	// With 1000 stored, 1180 is refused and 1181 passes. A refusal stores nothing, so asking often
	// doesn't lengthen the pause. The sum is made in 64 bits and can't overflow an int.
	if (now <= std::int64_t(getInt(key)) + pause)
		return false;
	root_->set(key, double(now));
	return true;
}

void QVDataPool::commitLocalDP()
{
	if (files::getSize(getMasterTablesPath()) <= 0)
		return;
	AppUtil::testTimeDiff();
	const Ref<Dictionary> tables = readMasterTables();
	if (!tables)
		return;
	// The branch becomes another object: a pointer kept from the old "st" doesn't follow, unlike
	// with merged replies.
	root_->set("st", tables);
	LOG_INFO("DICCOUNT=%d", tables->size());
	AppUtil::testTimeDiff("COMMIT_DP");
}

void QVDataPool::clear()
{
	// The root stays the same object, so pointers from getPoolDictionary() remain good.
	root_->clear();
}

void QVDataPool::write() const
{
	propertyList::write(*root_, files::getWritableFolder() + "/test.plist");
}

void QVDataPool::log() const {}

void QVDataPool::loadDummyStatic()
{
	constexpr char name[] = "CardData";
	const auto json = files::read(files::getFullPath(format("jsondata/%s.json", name)));
	const Ref<Dictionary> cards = json ? PicoJson::parseObject(*json) : nullptr;
	if (!cards)
		return;
	// "st" then holds this one table; others that were there are gone.
	const Ref<Dictionary> tables = Dictionary::create();
	tables->set(name, cards);
	root_->set("st", tables);
}

void QVDataPool::testDP()
{
	const Ref<Dictionary> tables = readMasterTables();
	if (!tables)
		return;
	const Ref<Dictionary> reply = Dictionary::create();
	reply->set("#st", tables);
	// `reply` is still held here, so assign() sees two owners and copies the tables.
	assign(reply);
}

void QVDataPool::testArrayFix()
{
	LOG_DEBUG("TEST ARRAY");
	// The last reply empties "test", which then adds nothing to the count.
	for (const char* reply : {R"({"test":[1,2,3]})", R"({"test":[{"a":1},{"a":2}]})", R"({"test":[]})"})
		assign(QVJsonParser::parse(reply));
	LOG_DEBUG("COUNT %d", countObject(root_));
}

// {"a":1,"b":[2,3],"c":{}} counts 3: containers add only what is in them. Null is allowed here,
// but not in the two functions below.
int QVDataPool::countObject(const Object* object)
{
	if (auto* dictionary = as<const Dictionary>(object))
		return countDictionary(dictionary);
	if (auto* array = as<const Array>(object))
		return countArray(array);
	return object ? 1 : 0;
}

int QVDataPool::countDictionary(const Dictionary* dictionary)
{
	int count = 0;
	for (const auto entry : *dictionary)
		count += countObject(entry.value);
	return count;
}

int QVDataPool::countArray(const Array* array)
{
	int count = 0;
	for (const auto element : *array)
		count += countObject(element);
	return count;
}

Array* QVDataPool::getDummyCastleList() const
{
	return getArray("list");
}

int QVDataPool::getDummyCastleHP() const
{
	return getInt("castle_hp");
}

std::string QVDataPool::parseDirectory(std::string_view path)
{
	const std::size_t dot = path.rfind('.');
	return std::string(path.substr(0, dot == std::string_view::npos ? 0 : dot));
}

bool QVDataPool::hasNumber(const Object* object)
{
	return is<Integer>(object) || is<Double>(object) || is<Float>(object);
}
