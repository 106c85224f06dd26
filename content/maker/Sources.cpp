/*
 * Walks a source folder and adds a job for what it finds, chosen by file ending. Adding draws
 * nothing: the work sits in functions that the plan calls later, possibly on several threads.
 * These hold the plan and the look by reference, so both must live until the run is over.
 * addFirstStart() adds no jobs but copies of files that other jobs make.
 */
#include "content/maker/Sources.h"

#include "content/maker/JsonSource.h"
#include "content/maker/Layouts.h"
#include "content/maker/Sheet.h"
#include "content/maker/shows/Shows.h"

#include "engine/base/Strings.h"

#include <sstream>

namespace content {

namespace {

const char* const firstStart = "packed/first_start.txt";

/// A picture under its final name: "a.png" or "a.jpg" from "a.svg", "a.png.svg" or "a.jpg.svg".
struct Drawn {
	std::string path;
	Picture picture;
};

std::vector<Drawn> drawAll(const Plan& plan, const Look& look, const std::string& source)
{
	std::vector<Drawn> drawn;
	for (const Variant& variant : getVariants(source, read(plan.getSources() / source))) {
		// Only the last ending is dropped, and ".png" is appended rather than exchanged: "a.b.svg"
		// becomes "a.b.png".
		fs::path path = fs::path(variant.path).replace_extension();
		if (path.extension() != ".jpg" && path.extension() != ".png")
			path += ".png";
		drawn.push_back({path.string(), look.draw(variant.text, source)});
	}
	return drawn;
}

void addPicture(Plan& plan, const Look& look, const std::string& source)
{
	std::vector<std::string> inputs{source, "look", "maker/Look.cpp", "maker/Picture.cpp"};
	// Only pictures that show a figure depend on the warlords, so a change to those leaves the
	// others alone.
	if (read(plan.getSources() / source).find(figureSign) != std::string::npos)
		inputs.insert(inputs.end(), {"warlords.json", "maker/warlords", "maker/drawing"});
	// `source` is copied into the function, because the parameter is gone by the time the job
	// runs.
	plan.add({source, inputs, "", [&, source](Output& output) {
		          for (const Drawn& drawn : drawAll(plan, look, source))
			          output.write(drawn.path,
			                       drawn.path.ends_with(".jpg") ? drawn.picture.toJpeg() : drawn.picture.toPng());
	          }});
}

void addSheet(Plan& plan, const Look& look, const std::string& folder)
{
	plan.add({folder,
	          {folder, "look", "maker/Look.cpp", "maker/Picture.cpp", "maker/Sheet.cpp"},
	          "",
	          [&, folder](Output& output) {
		          Sheet sheet;
		          // The whole folder is one job: a change to one piece packs the sheet anew.
		          // Frames are named by file name, without subfolders.
		          for (const auto& entry : fs::recursive_directory_iterator(plan.getSources() / folder)) {
			          if (!entry.is_regular_file())
				          continue;
			          const std::string source = entry.path().lexically_relative(plan.getSources()).string();
			          const fs::path ending = entry.path().extension();
			          if (ending == ".svg")
				          for (Drawn& drawn : drawAll(plan, look, source))
					          sheet.add(fs::path(drawn.path).filename().string(), std::move(drawn.picture));
			          else if (ending == ".png")
				          sheet.add(entry.path().filename().string(), Picture::fromPng(read(entry.path()), source));
			          else
				          throw Failure(source + ":1: a sheet is made of .svg and .png files");
		          }
		          // Drops the ending of the folder: "served/gems.sheet" gives "served/gems.png"
		          // and "served/gems.json".
		          sheet.write(output, fs::path(folder).replace_extension().string());
	          }});
}

void addCopy(Plan& plan, const std::string& source)
{
	plan.add({source, {source}, "", [&, source](Output& output) {
		          const std::string bytes = read(plan.getSources() / source);
		          if (source.ends_with(".json"))
			          JsonSource(source, bytes); // says what is wrong in it
		          output.write(source, bytes);
	          }});
}

} // namespace

// Each word of the instruction multiplies the list. "gem_{color}_{size}.svg" with "<?each
// color=red,blue size=s,l?>" gives four variants, with the values filled in in path and text
// alike. A source without the instruction comes back as its only variant.
std::vector<Variant> getVariants(const std::string& path, std::string text)
{
	std::vector<Variant> variants{{path, std::move(text)}};
	const std::string begin = "<?each ", end = "?>";
	const std::size_t from = variants[0].text.find(begin);
	if (from == std::string::npos)
		return variants;
	const std::size_t to = variants[0].text.find(end, from);
	if (to == std::string::npos)
		throw Failure(path + ":1: <?each without its ?>");
	std::istringstream words(variants[0].text.substr(from + begin.size(), to - from - begin.size()));
	// Taken out of the text before variants are made, so that none of them contains it; `words`
	// already has its own copy.
	variants[0].text.erase(from, to + end.size() - from);
	for (std::string word; words >> word;) {
		const std::size_t equals = word.find('=');
		if (equals == std::string::npos)
			throw Failure(path + ":1: <?each wants words like color=red,blue");
		const std::string name = "{" + word.substr(0, equals) + "}";
		std::vector<Variant> more;
		for (const Variant& variant : variants)
			for (const std::string& value : engine::split(word.substr(equals + 1), ","))
				more.push_back(
				    {engine::replaceAll(variant.path, name, value), engine::replaceAll(variant.text, name, value)});
		variants = std::move(more);
	}
	return variants;
}

void addSources(Plan& plan, const Look& look, const std::string& folder)
{
	if (!fs::exists(plan.getSources() / folder))
		return;
	// A loop with a visible iterator, as only that can be told not to enter a folder.
	for (auto i = fs::recursive_directory_iterator(plan.getSources() / folder); i != fs::recursive_directory_iterator();
	     ++i) {
		const std::string source = i->path().lexically_relative(plan.getSources()).string();
		const fs::path ending = i->path().extension();
		if (i->is_directory()) {
			if (ending == ".sheet") {
				addSheet(plan, look, source);
				// Otherwise the pieces of a sheet would also become jobs of their own.
				i.disable_recursion_pending();
			}
		} else if (ending == ".svg") {
			addPicture(plan, look, source);
		} else if (ending == ".layout") {
			addLayout(plan, look, source);
		} else if (ending == ".show") {
			addShow(plan, look, source);
		} else if (ending != ".part" && source != firstStart) {
			addCopy(plan, source);
		}
	}
}

void addFirstStart(Plan& plan)
{
	std::istringstream lines(read(plan.getSources() / firstStart));
	int number = 0;
	for (std::string line; std::getline(lines, line);) {
		// Counts skipped lines too, so that messages name the right line.
		++number;
		const std::string path(engine::trim(line));
		// "img/a.png" copies "served/img/a.png" to "packed/copy/img/a.png". A star at the end of
		// the line ends up behind both, as addCopy() expects. Lines that begin with "-" are passed
		// over.
		if (!path.empty() && path[0] != '-')
			plan.addCopy("served/" + path, "packed/copy/" + path,
			             std::string(firstStart) + ":" + std::to_string(number));
	}
}

} // namespace content
