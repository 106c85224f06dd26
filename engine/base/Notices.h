// Named notices between parts of the game that don't know each other.
//
// Delivery is synchronous, in order of registration. A post reaches an observer when either side has no object, or both
// have the same; the handler gets the object with which it registered, else the posted one.
// An observer added during a post doesn't hear that post; one that was removed, or whose target has gone, isn't called.
#pragma once

#include "engine/base/Callback.h"

#include <string_view>

namespace engine::notices {

/// One registration for each (target, name): a second one replaces the first.
void observe(std::string_view name, Callback<Object*> handler, Ref<Object> object = nullptr);

/// Harmless when nothing was observed.
void ignore(const Object* target, std::string_view name);
void ignoreAll(const Object* target);

void post(std::string_view name, Ref<Object> object = nullptr);

} // namespace engine::notices
