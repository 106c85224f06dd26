// Many small pictures packed into one, with the file that names them (docs/sheets.md).
#pragma once

#include "content/maker/Picture.h"
#include "content/maker/Plan.h"

namespace content {

class Sheet {
public:
	void add(std::string name, Picture picture) { pieces_.emplace(std::move(name), std::move(picture)); }

	/// Writes `path` with ".png" and ".json" behind it.
	void write(Output& output, const std::string& path, Picture::Colors colors = Picture::Colors::all) const;

private:
	std::map<std::string, Picture> pieces_;
};

} // namespace content
