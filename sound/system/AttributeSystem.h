// The rules by which a sound that is about to start gets on with those that play.
//
// A sound's attribute data holds a filter, which finds the playing sounds that matter to it, and rules about them: how
// many there are, how long they have played, how loud and how important they are. The last rule that is met, or the
// default when none is, names one result: what happens to the sounds that met it, and whether the new one plays.
#pragma once

#include <cstddef>
#include <cstdint>

namespace ZORV {

class SoundImpl;

class AttributeSystem {
public:
	/// False when the new sound must not play; the limit on all sounds is asked here too.
	static bool Execute(SoundImpl& sound);
};

/// The high half of a condition code says how the two are compared.
bool attrIntCmp(int code, int left, int right);
bool attrFloatCmp(int code, float left, float right);

/// The twelve bytes that say what comes of a result: 1 is the default, 2 to 5 are the first four rules; null for
/// others.
const std::uint8_t* attrGetResultCommand(const std::uint8_t* attributes, int result);

} // namespace ZORV
