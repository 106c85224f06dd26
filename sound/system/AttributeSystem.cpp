/*
 * Decides whether a sound may start, and what that does to the sounds already playing. `Execute`
 * finds the sound's attribute data, lets `findResult` mark the playing sounds that pass its filter
 * and meet its rules, and looks up the command for the result. `act` then changes the sounds whose
 * mark equals the result, and `decide` settles the new sound's fate. The marks live in the sounds
 * themselves and hold for one run only, so the steps must follow each other in this order. The
 * limit on all sounds is asked last.
 */
#include "sound/system/AttributeSystem.h"

#include "sound/bank/Akb.h"
#include "sound/runtime/Bytes.h"
#include "sound/system/SoundManager.h"
#include "sound/system/SoundSystem.h"

#include <bit>

namespace ZORV {

namespace {

constexpr std::size_t headerSize = 28, ruleSize = 24;
constexpr std::size_t defaultCommand = 16, ruleCommand = 12;
constexpr int defaultResult = 1, firstRule = 2, lastRule = 5;

enum Filter { sameAttribute = 1, idRange = 2, sameId = 4, sameThousand = 8, sameExternalId = 16 };
enum Subject { always = 0, elapsedTime = 1, volume = 2, count = 4, priority = 5, externalId = 6 };
enum Comparison { notBelow = 0x00, above = 0x10, below = 0x20, notAbove = 0x30, equal = 0x40, different = 0x50 };
enum Action { stopAll = 1, fadeOutAll = 3, stopLeastImportant = 5, lowerAll = 7, stopFirst = 8, stopQuietest = 13 };
enum Decision { fadeIn = 1, refuse = 7, setVolume = 10 };

const auto read16 = readBytes<std::uint16_t>;
const auto read32 = readBytes<std::uint32_t>;

// Only the high half of the code counts here: 0x14 and 0x10 both ask for `left > right`. An
// unknown comparison is never met.
template <class T>
bool compare(int code, T left, T right)
{
	switch (code & 0xF0) {
	case notBelow:
		return left >= right;
	case above:
		return left > right;
	case below:
		return left < right;
	case notAbove:
		return left <= right;
	case equal:
		return left == right;
	case different:
		return left != right;
	default:
		return false;
	}
}

/// Null when the sound has none, or less than its own header says.
const std::uint8_t* getAttributes(const SoundImpl& sound)
{
	const std::uint8_t* data = sound.GetData();
	const std::size_t size = data ? akbSoundGetAttributeDataSize(data) : 0;
	if (size < headerSize)
		return nullptr;
	const std::uint8_t* attributes = akbSoundGetAttributeData(data);
	// Byte 7 is the number of rules. With 3 of them the data must have at least 28 + 3 * 24 = 100
	// bytes, or the rules would be read past its end.
	return headerSize + attributes[7] * ruleSize <= size ? attributes : nullptr;
}

bool haveSameExternalId(const SoundImpl& sound, const SoundImpl& other)
{
	// Two sounds that both lack an external id don't count as the same.
	return sound.getExternalId() && sound.getExternalId() == other.getExternalId();
}

bool passes(const SoundImpl& sound, const std::uint8_t* attributes, const SoundImpl& other)
{
	// Each bit that is set adds a test, and all of them must pass; with no bits set every sound
	// does.
	const int filter = attributes[6];
	const std::uint32_t id = akbSoundGetSoundID(sound.GetData()), otherId = akbSoundGetSoundID(other.GetData());
	if (filter & sameAttribute) {
		// A playing sound without attributes can't be compared and isn't kept out by this test.
		const std::uint8_t* others = getAttributes(other);
		if (others && read16(others, 2) != read16(attributes, 4))
			return false;
	}
	// Both ends belong to the range.
	if ((filter & idRange) && (otherId < read32(attributes, 8) || otherId > read32(attributes, 12)))
		return false;
	if ((filter & sameId) && otherId != id)
		return false;
	// Ids 12034 and 12999 both give 12 and so pass.
	if ((filter & sameThousand) && otherId / 1000 != id / 1000)
		return false;
	return !(filter & sameExternalId) || haveSameExternalId(sound, other);
}

bool isMet(int code, std::uint32_t value, const SoundImpl& sound, const SoundImpl& other, int matching)
{
	// The same four bytes serve as a signed number or, for the volume, as the bits of a float.
	const auto number = std::bit_cast<std::int32_t>(value);
	switch (code & 0x0F) {
	case always:
		return true;
	case elapsedTime:
		return attrIntCmp(code, other.getElapsedTime(), number);
	case volume:
		return attrFloatCmp(code, other.getVolume(), std::bit_cast<float>(value));
	case count:
		return attrIntCmp(code, matching, number);
	case priority:
		return attrIntCmp(code, other.GetPriority(), number);
	case externalId:
		// Compares the two sounds' ids with each other; the rule's own value isn't used.
		return sound.getExternalId() && other.getExternalId() &&
		       attrIntCmp(code, *other.getExternalId(), *sound.getExternalId());
	default:
		return false;
	}
}

bool isMet(const std::uint8_t* rule, const SoundImpl& sound, const SoundImpl& other, int matching)
{
	const int conditions = rule[3];
	// A rule without conditions is never met.
	bool result = conditions > 0;
	for (int j = 0; j < conditions && j < 3; ++j) {
		const bool met = isMet(rule[j], read32(rule, std::size_t(4 + 4 * j)), sound, other, matching);
		result = j > 0 && rule[j + 1] == 0 ? result && met : met;
	}
	return result;
}

/// Marks each playing sound with the last rule that it has met, and answers the last rule that any has.
int findResult(const SoundImpl& sound, const std::uint8_t* attributes)
{
	int matching = 0;
	SoundManager::forEach([&](SoundImpl& other) {
		const bool isMatch =
		    &other != &sound && other.GetLocalState() == SoundImpl::playing && passes(sound, attributes, other);
		// Sets the mark of every listed sound, which clears those of the last run. 1 equals the
		// default result, and each rule met adds one: a sound that meets just the first two rules
		// ends at 3, the result of the second.
		other.matches = isMatch;
		matching += isMatch;
	});
	// Result 0 has no command, so the rules then neither touch other sounds nor hold this one
	// back.
	if (matching == 0)
		return 0;

	int result = defaultResult;
	for (int g = 0; g < attributes[7]; ++g) {
		const std::uint8_t* rule = attributes + headerSize + std::size_t(g) * ruleSize;
		int meeting = 0;
		SoundManager::forEach([&](SoundImpl& other) {
			if (other.matches > 0 && isMet(rule, sound, other, matching)) {
				++other.matches;
				++meeting;
			}
		});
		if (meeting > 0)
			result = firstRule + g;
		// A condition on the count sees how many met the rule before. If 5 sounds pass the filter
		// and 2 meet the first rule, the second rule counts 2. It changes only after the walk, so
		// that all sounds are judged by the same number.
		matching = meeting;
	}
	return result;
}

/// Calls `visit` for each sound that the result is about.
template <class Visit>
void forEachMeeting(int result, Visit visit)
{
	SoundManager::forEach([&](SoundImpl& other) {
		if (other.matches == result)
			visit(other);
	});
}

/// Stops the sound of the lowest value below `limit`; the first one among equals.
template <class Value, class Get>
void stopLowest(int result, Value limit, Get get)
{
	// Stays null when no value is below the limit; then nothing is stopped.
	SoundImpl* lowest = nullptr;
	forEachMeeting(result, [&](SoundImpl& other) {
		if (get(other) < limit) {
			limit = get(other);
			lowest = &other;
		}
	});
	if (lowest)
		lowest->Stop(0);
}

void act(int action, std::int32_t parameter, int result)
{
	switch (action) {
	case stopAll:
		forEachMeeting(result, [](SoundImpl& other) { other.Stop(0); });
		break;
	case fadeOutAll:
		forEachMeeting(result, [=](SoundImpl& other) { other.Stop(parameter); });
		break;
	case stopLeastImportant:
		// Sounds with a priority of 256 or more are never chosen.
		stopLowest(result, 256, [](const SoundImpl& other) { return other.GetPriority(); });
		break;
	case lowerAll:
		// The low byte is the volume in percent and the rest the time: 0x1F432 gives 0.5 over 500.
		forEachMeeting(result,
		               [=](SoundImpl& other) { other.SetAttrVolume(float(parameter & 0xFF) * 0.01f, parameter >> 8); });
		break;
	case stopFirst:
		// All have the same value 0, so the first one in the list's order is taken.
		stopLowest(result, 1, [](const SoundImpl&) { return 0; });
		break;
	case stopQuietest:
		stopLowest(result, 1.1f, [](const SoundImpl& other) { return other.getVolume(); });
		break;
	}
}

bool decide(SoundImpl& sound, int decision, std::uint32_t value)
{
	switch (decision) {
	case refuse:
		return false;
	case setVolume:
		sound.SetAttrVolume(std::bit_cast<float>(value), 0);
		break;
	case fadeIn:
		// Must come first: it silences the sound at once, and the second call then brings it up to
		// 1 over the given time.
		sound.SetAttrVolume(0, 0);
		sound.SetAttrVolume(1, std::bit_cast<std::int32_t>(value));
		break;
	}
	return true;
}

bool isWithinLimit()
{
	const int limit = SoundSystem::GetSoundLimit();
	// A limit below 1 means none. When no more sounds are listed than the limit allows, the active
	// ones can't exceed it and needn't be counted.
	if (limit < 1 || limit >= SoundManager::GetCount())
		return true;
	int active = 0;
	SoundManager::forEach([&](const SoundImpl& sound) {
		const SoundImpl::State state = sound.GetState();
		// Paused and waiting sounds take a place too. With a limit of 8 and nine listed, one of
		// them finished, 8 are active and the answer is true.
		active += state != SoundImpl::notReady && state != SoundImpl::finished;
	});
	return active <= limit;
}

} // namespace

bool attrIntCmp(int code, int left, int right)
{
	return compare(code, left, right);
}

bool attrFloatCmp(int code, float left, float right)
{
	return compare(code, left, right);
}

const std::uint8_t* attrGetResultCommand(const std::uint8_t* attributes, int result)
{
	if (result == defaultResult)
		return attributes + defaultCommand;
	// Null for a rule that the data doesn't hold, or one past the fourth.
	if (result < firstRule || result > lastRule || result - firstRule >= attributes[7])
		return nullptr;
	// The command is the second half of its rule: result 3 is at 28 + 24 + 12 = 64.
	return attributes + headerSize + std::size_t(result - firstRule) * ruleSize + ruleCommand;
}

bool AttributeSystem::Execute(SoundImpl& sound)
{
	bool plays = true;
	if (const std::uint8_t* attributes = getAttributes(sound)) {
		const int result = findResult(sound, attributes);
		if (const std::uint8_t* command = attrGetResultCommand(attributes, result)) {
			// Runs before the decision, so the other sounds are changed even when the new one is
			// refused.
			act(command[1], std::bit_cast<std::int32_t>(read32(command, 8)), result);
			plays = decide(sound, command[0], read32(command, 4));
		}
	}
	return plays && isWithinLimit();
}

} // namespace ZORV
