// Compiled once for each layer: the standard headers that nearly every file needs.
#pragma once

// Leaves out the standard library's Bessel functions and their like, which every file would compile anew.
#define _GLIBCXX_BITS_SPECFUN_H

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <cstring>
#include <functional>
#include <limits>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>
