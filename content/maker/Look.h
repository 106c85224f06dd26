// The shared look: colours by name and drawn parts that every SVG source can use (content/look/).
#pragma once

#include "content/maker/Picture.h"
#include "content/maker/Plan.h"
#include "content/maker/warlords/Person.h"

namespace content {

/// The fonts of pictures: those that the program brings, and the system's. Throws a Failure when one is missing.
void openFonts(const fs::path& folder);

/// How an <image> names a warlord.
inline constexpr const char* figureSign = "warlord:";

class Look {
public:
	/// Reads "colors.txt" (a name and a value a line) and all ".svg" files of the folder, whose insides are shared.
	/// `people` are those whose figures pictures may show.
	explicit Look(const fs::path& folder, std::vector<Person> people = {});

	/// "#c33a26" for "vermilion". Throws a Failure for an unknown name.
	const std::string& getColor(const std::string& name) const;

	/// Puts the values of colours in the places of "$name". `path` is for messages; `line` is that of the text's start.
	std::string fillColors(std::string_view text, const std::string& path, int line = 1) const;

	/// Draws an SVG source in its own size, times `scale`. An <image> of "warlord:101" shows that one's figure. Throws
	/// a Failure when it uses a part that is neither shared nor its own.
	Picture draw(std::string_view svg, const std::string& path, double scale = 1) const;

private:
	std::string fillFigures(std::string svg, const std::string& path) const;
	void checkUses(std::string_view svg, const std::string& path) const;

	std::map<std::string, std::string, std::less<>> colors_;
	std::string parts_;
	std::set<std::string, std::less<>> partNames_;
	std::vector<Person> people_;
};

} // namespace content
