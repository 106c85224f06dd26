/*
 * Keeps buses and labels in two tables shared by the whole program, fills them from a text line by
 * line and builds such a text again on demand. Each label remembers the bus it was read under, so
 * that both volumes can be multiplied. Initialize has to come before Load, since capacities start
 * at 0 and let no bus or label in. Only the end line marks the tables as loaded, and until then no
 * text is given back.
 */
#include "sound/config/VolumeConfigSystem.h"

#include "sound/config/TextReader.h"

#include <charconv>
#include <cstring>
#include <string>
#include <vector>

namespace ZORV {

namespace {

constexpr std::size_t longestBus = 11, longestLabel = 49;

struct Bus {
	std::string name;
	float volume;
};
struct Label {
	// An index, since `buses` may move its elements as it grows.
	std::size_t bus;
	std::string name;
	float volume;
};

float masterVolume = 1;
std::vector<Bus> buses;
std::vector<Label> labels;
int busCapacity = 0, labelCapacity = 0;
bool isLoaded = false;

/// "NAME value". The name may hold blanks: it ends one character before the value.
struct Entry {
	std::string_view name, word, value;

	explicit Entry(TextReader& line)
	{
		name = line.peek();
		word = line.readWord();
		value = line.peek();
		// In "BGM 0.5" the value begins 4 characters in, so the name is cut to 3.
		if (!value.empty())
			name = name.substr(0, std::size_t(value.data() - name.data()) - 1);
	}
};

float toFloat(std::string_view text)
{
	if (text.starts_with('+'))
		text.remove_prefix(1);
	// Stays 0 when the text doesn't begin with a number.
	float value = 0;
	std::from_chars(text.data(), text.data() + text.size(), value);
	return value;
}

bool isFull(std::size_t count, int capacity)
{
	// A capacity of 4 holds 3 entries; 0, 1 or a negative one holds none.
	return std::int64_t(count) + 1 >= capacity;
}

bool loadBus(TextReader& line)
{
	const Entry entry(line);
	if (entry.word.empty())
		return false;
	if (isSame(entry.word, "MASTER")) {
		masterVolume = toFloat(entry.value);
		return !entry.value.empty();
	}
	if (isFull(buses.size(), busCapacity))
		return false;
	// Only the newest bus is compared, and the volume in a repeated line is ignored.
	if (!buses.empty() && startsWith(buses.back().name, entry.name))
		return true; // the current bus once more
	if (entry.value.empty())
		return false;
	buses.push_back({std::string(entry.name.substr(0, longestBus)), toFloat(entry.value)});
	return true;
}

bool loadLabel(TextReader& line)
{
	const Entry entry(line);
	if (isFull(labels.size(), labelCapacity) || entry.value.empty() || buses.empty())
		return false;
	labels.push_back({buses.size() - 1, std::string(entry.name.substr(0, longestLabel)), toFloat(entry.value)});
	return true;
}

template <class Entries>
auto find(Entries& entries, std::string_view name) -> decltype(entries.data())
{
	// The first match in load order wins: with BGM before BOSS, "B" gives BGM.
	for (auto& entry : entries)
		if (startsWith(entry.name, name))
			return &entry;
	return nullptr;
}

std::string toText(float value)
{
	char digits[64];
	// The largest float has 39 digits before the point; with sign, point and 6 decimals that makes
	// 47 of the 64 characters.
	const auto end = std::to_chars(std::begin(digits), std::end(digits), double(value), std::chars_format::fixed, 6);
	return {digits, end.ptr};
}

std::string write()
{
	std::string text = ";BUS MASTER " + toText(masterVolume) + "\n";
	const Bus* current = nullptr;
	// Labels of one bus stand together, as each was added under the newest bus, so its heading is
	// written once. A bus without labels gets no line.
	for (const Label& label : labels) {
		const Bus& bus = buses[label.bus];
		if (&bus != current)
			text += "\n;BUS " + bus.name + " " + toText(bus.volume) + "\n";
		current = &bus;
		text += label.name + " " + toText(label.volume) + "\n";
	}
	return text + "\n;END";
}

} // namespace

int VolumeConfigSystem::Initialize(int busCount, int labelCount)
{
	Release();
	busCapacity = busCount;
	labelCapacity = labelCount;
	return busCount >= 0 && labelCount >= 0 ? 0 : -1;
}

void VolumeConfigSystem::Release()
{
	buses.clear();
	labels.clear();
	busCapacity = labelCapacity = 0;
	masterVolume = 1;
	isLoaded = false;
}

int VolumeConfigSystem::Load(std::string_view text)
{
	buses.clear();
	labels.clear();
	isLoaded = false;
	TextReader reader(text), line("");
	while (reader.readLine(line)) {
		if (line.peek().empty())
			continue;
		// A copy, because loadLabel needs the line from its first word, while loadBus goes on
		// after the keyword.
		TextReader rest = line;
		const std::string_view keyword = rest.readWord();
		if (isSame(keyword, ";END")) {
			isLoaded = true;
			return 0;
		}
		if (isSame(keyword, ";BUS") ? !loadBus(rest) : !loadLabel(line))
			return -1;
	}
	return -1; // a text without its end has been cut
}

std::size_t VolumeConfigSystem::GetDataSize()
{
	// Counts the final zero and one byte more. Ask again after a setter: a volume going from 9 to
	// 10 makes the text a character longer.
	return isLoaded ? write().size() + 2 : 0;
}

int VolumeConfigSystem::GetData(char* text)
{
	if (!isLoaded)
		return -1;
	std::strcpy(text, write().c_str());
	return 0;
}

float VolumeConfigSystem::GetMasterVolume()
{
	return masterVolume;
}

void VolumeConfigSystem::SetMasterVolume(float volume)
{
	masterVolume = volume;
}

float VolumeConfigSystem::GetBusVolume(std::string_view name)
{
	const Bus* bus = find(buses, name);
	return bus ? bus->volume : 1;
}

int VolumeConfigSystem::SetBusVolume(std::string_view name, float volume)
{
	Bus* bus = find(buses, name);
	if (!bus)
		return -1;
	bus->volume = volume;
	return 0;
}

float VolumeConfigSystem::GetLabelVolume(std::string_view name)
{
	const Label* label = find(labels, name);
	return label ? label->volume : 1;
}

int VolumeConfigSystem::SetLabelVolume(std::string_view name, float volume)
{
	Label* label = find(labels, name);
	if (!label)
		return -1;
	label->volume = volume;
	return 0;
}

float VolumeConfigSystem::GetVolume(std::string_view name)
{
	// The master volume isn't part of the product.
	const Label* label = find(labels, name);
	return label ? label->volume * buses[label->bus].volume : 1;
}

} // namespace ZORV
