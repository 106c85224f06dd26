#include "sound/config/DriverConfig.h"

#include "sound/config/TextReader.h"
#include "sound/runtime/Log.h"

namespace ZORV {

int DriverConfig::Analyse(std::string_view text)
{
	count_ = 0;
	TextReader reader(text), line("");
	while (reader.readLine(line)) {
		const std::string_view keyword = line.readWord();
		if (keyword.empty() || isSame(keyword, "MAX_AT9")) // that is a number of decoders which don't exist here
			continue;
		if (!isSame(keyword, "CATEGORY"))
			break; // "END", or whatever else it is
		if (count_ == mostCategories) {
			SD_WARNING("too much Categories Appended!!!");
			break;
		}
		line.readWord();
		mostSounds_[std::size_t(count_++)] = toInt(line.readWord());
	}
	return 0;
}

int DriverConfig::GetCategoryParam(int number) const
{
	if (number >= 0 && number < count_)
		return mostSounds_[std::size_t(number)];
	SD_WARNING("INVALID CATEGORY NUMBER [%d]", number);
	return 0;
}

} // namespace ZORV
