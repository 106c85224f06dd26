#include "engine/base/Notices.h"

#include "engine/base/WalkList.h"

#include <string>
#include <unordered_map>

namespace engine::notices {

namespace {

struct Observer {
	Callback<Object*> handler;
	Ref<Object> object;
};

struct Hash {
	using is_transparent = void;
	std::size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
};

using Names = std::unordered_map<std::string, WalkList<Observer>, Hash, std::equal_to<>>;

Names& getNames()
{
	static auto* names = new Names; // never destroyed: objects may stop observing after main has returned
	return *names;
}

int postsUnderWay = 0;

/// Removes a name's observers for which `test` is true. Their objects go to `dropped`: a destructor may observe, ignore
/// and post, so it must not run before all lists are whole again.
template <class Test>
void removeIf(WalkList<Observer>& observers, std::vector<Ref<Object>>& dropped, Test test)
{
	observers.removeIf([&](const Observer& observer) {
		if (!test(observer))
			return false;
		dropped.push_back(observer.object);
		return true;
	});
}

/// Targets that have gone leave their registrations behind. Those are swept out each time as many new ones have come as
/// there were left by the last sweep.
void sweepSometimes()
{
	constexpr std::size_t least = 64;
	static std::size_t sinceLast = 0, due = least;
	if (postsUnderWay > 0 || ++sinceLast < due)
		return;

	std::vector<Ref<Object>> dropped;
	std::size_t left = 0;
	for (auto& [name, observers] : getNames())
		removeIf(observers, dropped, [&](const Observer& observer) {
			left += bool(observer.handler);
			return !observer.handler;
		});
	std::erase_if(getNames(), [](const auto& entry) { return entry.second.isEmpty(); });
	sinceLast = 0;
	due = std::max(least, left);
}

} // namespace

void observe(std::string_view name, Callback<Object*> handler, Ref<Object> object)
{
	if (!handler)
		return;
	sweepSometimes();
	auto entry = getNames().find(name);
	if (entry == getNames().end())
		entry = getNames().try_emplace(std::string(name)).first;

	const Object* target = handler.getTarget();
	if (Observer* former =
	        entry->second.find([&](const Observer& each) { return each.handler.getTarget() == target; })) {
		former->handler = std::move(handler);
		std::swap(former->object, object);
	} else {
		entry->second.add({std::move(handler), std::move(object)});
	}
}

void ignore(const Object* target, std::string_view name)
{
	const auto entry = getNames().find(name);
	if (!target || entry == getNames().end())
		return;
	std::vector<Ref<Object>> dropped;
	removeIf(entry->second, dropped, [&](const Observer& each) { return each.handler.getTarget() == target; });
}

void ignoreAll(const Object* target)
{
	if (!target)
		return;
	std::vector<Ref<Object>> dropped;
	for (auto& [name, observers] : getNames())
		removeIf(observers, dropped, [&](const Observer& each) { return each.handler.getTarget() == target; });
}

void post(std::string_view name, Ref<Object> object)
{
	const auto entry = getNames().find(name);
	if (entry == getNames().end())
		return;
	++postsUnderWay;
	entry->second.walk([&](Observer& observer) {
		if (observer.object && object && observer.object != object)
			return;
		// The handler may replace or remove its own registration.
		const Callback<Object*> handler = observer.handler;
		const Ref<Object> own = observer.object;
		handler(own ? own : object);
	});
	--postsUnderWay;
}

} // namespace engine::notices
