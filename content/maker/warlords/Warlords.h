// The family of warlords: every picture that the game asks for, from content/warlords.json.
#pragma once

#include "content/maker/Plan.h"
#include "content/maker/warlords/Person.h"

#include <string>

namespace content {

/// Adds a job for each warlord.
void addWarlords(Plan& plan);

/// All pictures of one warlord; `write` gets their paths below "publicimg/c/".
void makeWarlord(const Person& person,
                 const std::function<void(const std::string& path, const std::string& bytes)>& write);

} // namespace content
