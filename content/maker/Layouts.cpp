/*
 * Turns layout sources into the engine's JSON and later checks the results against the files that
 * the plan has made. Used files are first spliced into one list of lines, each of which remembers
 * where it came from, so that an error in the joined text leads back to its source. The conversion
 * is a job of the plan, while the check reads finished output and so must come after the plan has
 * run.
 */
#include "content/maker/Layouts.h"

#include "engine/base/Strings.h"
#include "engine/ui/Layouts.h"

#include <picojson.h>
#include <sstream>

namespace content {

namespace {

/// The names that layouts may use for the one text font.
const std::set<std::string> fonts{"", "微软雅黑", "Courier New", "copy/fonts/FOT-TelopMinPro-E.ttf"};

// The place is that in the source file, whatever the line's place in the joined text.
struct Line {
	std::string text, file;
	int number;
	std::string getPlace() const { return file + ":" + std::to_string(number); }
};

/// The lines of a source, with those of the files that it uses at their places.
void collect(const Plan& plan, const std::string& source, const std::string& indent, std::vector<Line>& lines,
             std::vector<std::string>& files)
{
	// Without this limit, two files that use each other would recurse until the stack is full.
	if (files.size() > 100)
		throw Failure(source + ":1: files use each other in a circle");
	files.push_back(source);
	std::istringstream text(read(plan.getSources() / source));
	int number = 0;
	for (std::string line; std::getline(text, line);) {
		++number;
		const std::string_view words = engine::trim(line);
		if (words.starts_with("use ")) {
			// The path counts from the folder of the file that has the "use" line.
			const fs::path used = (fs::path(source).parent_path() / engine::trim(words.substr(4))).lexically_normal();
			if (!fs::exists(plan.getSources() / used))
				throw Failure(source + ":" + std::to_string(number) + ": no file " + used.string());
			// The used lines move in as deep as the "use" line stands, and nested uses add up: a
			// tab before each of two nested ones puts two tabs before the innermost lines.
			collect(plan, used.string(), indent + line.substr(0, line.find_first_not_of(" \t")), lines, files);
		} else {
			// Empty lines stay in the list, so that numbers in the engine's messages still fit it.
			lines.push_back({words.empty() ? "" : indent + line, source, number});
		}
	}
}

/// The engine's messages begin with a line's number: "12: unknown kind 'buton'".
std::string getMessage(const std::vector<Line>& lines, const std::string& error)
{
	const std::size_t colon = error.find(':');
	const auto number = std::size_t(std::max(1, engine::parseInt(error)));
	if (colon == std::string::npos || number > lines.size())
		return lines.front().getPlace() + ": " + error;
	return lines[number - 1].getPlace() + error.substr(colon);
}

bool hasFrame(const fs::path& sheet, const std::string& name)
{
	picojson::value json;
	picojson::parse(json, read(sheet));
	return json.is<picojson::object>() && json.get("frames").is<picojson::object>() &&
	       json.get("frames").contains(name);
}

/// Where a source names the thing, for a message that leads there.
std::string findPlace(const Plan& plan, const std::string& source, const std::string& name)
{
	// Other sources aren't made of such lines, so the message can only name the file.
	if (!source.ends_with(".layout"))
		return source + ":1";
	std::vector<Line> lines;
	std::vector<std::string> files;
	collect(plan, source, "", lines, files);
	for (const Line& line : lines)
		if (line.text.find(name) != std::string::npos)
			return line.getPlace();
	return source + ":1";
}

} // namespace

void addLayout(Plan& plan, const Look& look, const std::string& source)
{
	std::vector<Line> lines;
	std::vector<std::string> inputs;
	try {
		collect(plan, source, "", lines, inputs);
	} catch (const Failure& failure) {
		// A source that can't be read together gets a failure and no job; the caller can go on
		// with the others.
		plan.fail(failure.what());
		return;
	}
	inputs.push_back("look/colors.txt");
	inputs.push_back("../engine/ui");
	// The job runs later: it has its own copy of the lines but only a reference to look, which
	// must live until then.
	plan.add({source, inputs, "", [&look, source, lines](Output& output) {
		          std::string text;
		          // Exactly one newline for each entry keeps line n of the text at lines[n - 1],
		          // which getMessage() relies on.
		          for (const Line& line : lines)
			          text += look.fillColors(line.text, line.file, line.number) + "\n";
		          std::vector<std::string> errors;
		          const std::optional<std::string> json = engine::layouts::fromSource(text, errors);
		          std::string messages;
		          for (const std::string& error : errors)
			          messages += (messages.empty() ? "" : "\n") + getMessage(lines, error);
		          if (!json || !errors.empty())
			          throw Failure(messages);
		          output.write(fs::path(source).replace_extension(".ExportJson").string(), *json);
	          }});
}

void checkLayouts(Plan& plan)
{
	const std::map<std::string, std::string> files = plan.getFiles();
	for (const auto& [path, source] : files) {
		if (!path.ends_with(".ExportJson"))
			continue;
		const std::string json = read(plan.getOutput() / path);
		if (json.find("\"armatures\"") != std::string::npos)
			continue;
		std::vector<std::string> errors;
		const auto needs = engine::layouts::getNeeds(json, errors);
		for (const std::string& error : errors)
			plan.fail(source + ":1: " + error);
		if (!needs)
			continue;
		auto getPath = [&](const std::string& name) {
			// Names in a layout count from its own folder.
			return (fs::path(path).parent_path() / name).lexically_normal().string();
		};
		// What comes with the program must find all of it there, before anything has been downloaded.
		const std::string where = path.starts_with("packed/") ? "' among what comes with the program" : "'";
		// Holds only sheets that exist, since hasFrame() reads each of them below. A missing sheet
		// is reported once by itself.
		std::vector<fs::path> sheets;
		for (const std::string& name : needs->sheets)
			if (files.count(getPath(name)))
				sheets.push_back(plan.getOutput() / getPath(name));
			else
				plan.fail(findPlace(plan, source, name) + ": no sheet '" + name + where);
		for (const std::string& name : needs->fonts)
			if (!fonts.count(name))
				plan.fail(findPlace(plan, source, name) + ": no font '" + name + "'");
		// A picture may be a file of its own or a frame in one of the sheets that this layout
		// names.
		for (const std::string& name : needs->pictures)
			if (!files.count(getPath(name)) && std::none_of(sheets.begin(), sheets.end(), [&](const fs::path& sheet) {
				    return hasFrame(sheet, name);
			    }))
				plan.fail(findPlace(plan, source, name) + ": no picture '" + name + where);
	}
}

} // namespace content
