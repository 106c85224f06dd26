// What each file of content/served and content/packed becomes, by its ending (content/README.md).
#pragma once

#include "content/maker/Look.h"
#include "content/maker/Plan.h"

namespace content {

/// One copy of a source that stands for several: a template beginning with <?each color=red,blue state=on,off?>.
struct Variant {
	std::string path, text;
};

/// The copies, with every "{color}" of path and text filled; the source itself when it is no template.
std::vector<Variant> getVariants(const std::string& path, std::string text);

/// Adds a job for each source below the folder ("served" or "packed").
void addSources(Plan& plan, const Look& look, const std::string& folder);

/// What "packed/first_start.txt" names comes with the program too.
void addFirstStart(Plan& plan);

} // namespace content
