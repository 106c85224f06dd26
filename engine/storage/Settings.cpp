/*
 * Keeps the settings in one dictionary in memory, which is read from a property list at the first
 * use and written back by flush. Access goes through getStore, which loads when nothing is loaded.
 * The typed setters turn their value into text and meet in set; the getters convert that text
 * back, or return the caller's default for a missing key.
 */
#include "engine/storage/Settings.h"

#include "engine/base/Log.h"
#include "engine/base/Values.h"
#include "engine/storage/Files.h"
#include "engine/storage/PropertyList.h"

namespace engine::settings {

namespace {

struct Store {
	Ref<Dictionary> values;
	// Whether memory holds something that the file doesn't; a flush that succeeds and a reload
	// clear it.
	bool isChanged = false;
};

std::string getPath()
{
	return files::getWritableFolder() + "/settings.plist";
}

Store& getStore()
{
	static auto* store = new Store; // never destroyed: settings may be set until the very end
	// True at the first use and again after reload. Without a folder or a readable file an empty
	// dictionary takes the place, so callers needn't check values for null.
	if (!store->values) {
		store->values = files::getWritableFolder().empty() ? nullptr : propertyList::read(getPath());
		if (!store->values)
			store->values = Dictionary::create();
	}
	return *store;
}

void set(std::string_view key, std::string value)
{
	Store& store = getStore();
	// Writing the text that is already there doesn't count as a change and costs no write at the
	// next flush.
	const auto* former = store.values->get<Text>(key);
	if (former && former->get() == value)
		return;
	store.values->set(key, Text::create(std::move(value)));
	store.isChanged = true;
}

} // namespace

bool has(std::string_view key)
{
	return getStore().values->has(key);
}

int getInt(std::string_view key, int otherwise)
{
	const Object* value = getStore().values->get(key);
	return value ? intOf(value) : otherwise;
}

bool getBool(std::string_view key, bool otherwise)
{
	// The default travels as 1 or 0, and any number but 0 counts as true.
	return getInt(key, otherwise) != 0;
}

std::string getText(std::string_view key, std::string_view otherwise)
{
	const Object* value = getStore().values->get(key);
	return value ? textOf(value) : std::string(otherwise);
}

void setInt(std::string_view key, int value)
{
	set(key, std::to_string(value));
}

void setBool(std::string_view key, bool value)
{
	set(key, value ? "1" : "0");
}

void setText(std::string_view key, std::string_view value)
{
	set(key, std::string(value));
}

void remove(std::string_view key)
{
	Store& store = getStore();
	// Asked before the removal, and joined with |= so that removing a missing key doesn't hide an
	// earlier change.
	store.isChanged |= store.values->has(key);
	store.values->remove(key);
}

bool flush()
{
	Store& store = getStore();
	if (!store.isChanged)
		return true;
	if (files::getWritableFolder().empty()) {
		LOG_WARNING("the settings have no folder to lie in");
		return false;
	}
	// After a failed write the mark stays, so the next flush tries again.
	store.isChanged = !propertyList::write(*store.values, getPath());
	return !store.isChanged;
}

void reload()
{
	// Changes that were not flushed are lost. The next getStore reads the file.
	Store& store = getStore();
	store.values = nullptr;
	store.isChanged = false;
}

} // namespace engine::settings
