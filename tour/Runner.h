// Finds the walks of a program and runs them, each in a process of its own, since the game has one of everything.
#pragma once

#include <functional>
#include <string>
#include <vector>

namespace runner {

/// "Feature.Name" of those that begin with one of these; of all, when there is none.
std::vector<std::string> find(const std::vector<std::string>& beginnings);

/// Prints a line for each, and what went wrong. `after` is called in a walk's own process when it has ended. True when
/// there were some and all have passed.
bool run(const std::vector<std::string>& names, int jobs, const std::function<void(const std::string&)>& after = {});

} // namespace runner
