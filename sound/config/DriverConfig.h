// What the library is told at its start: how many categories there are, and how many sounds each may play at once.
//
//     CATEGORY 1 4
//     CATEGORY 2 8
//     END
//
// Categories are numbered by the order of their lines, from 1 on, whatever number a line gives.
#pragma once

#include <array>
#include <string_view>

namespace ZORV {

class DriverConfig {
public:
	static constexpr int mostCategories = 8;

	/// Always 0: a text ends at the first line that it doesn't know.
	int Analyse(std::string_view text);

	int getCategoryCount() const { return count_; }
	/// How many sounds it may play at once; the first category has number 0 here.
	int GetCategoryParam(int number) const;

private:
	std::array<int, mostCategories> mostSounds_{};
	int count_ = 0;
};

} // namespace ZORV
