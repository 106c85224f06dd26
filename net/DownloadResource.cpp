/*
 * Cuts the list's text into lines and turns each into a record, leaving out those for which the
 * line parser answers null.
 */
#include "net/DownloadResource.h"

#include "engine/storage/Files.h"

namespace {

/// Null when the line counts for nothing.
Ref<DownloadResource> parseLine(std::string_view line)
{
	Ref<DownloadResource> resource(new DownloadResource);
	if (line.starts_with('#')) {
		resource->comment = line;
		return resource;
	}
	std::vector<std::string> fields = split(line, ",");
	// Done before the places are counted, so "12,,/img/a.png" has its remote path in second place.
	// A blank line ends with no fields and stays as a record with id -1.
	std::erase(fields, "");
	if (fields.size() > 0)
		resource->id = parseInt(fields[0]);
	if (fields.size() > 1)
		resource->remotePath = fields[1];
	if (fields.size() > 2)
		resource->localPath = fields[2];
	if (fields.size() < 4)
		return resource;

	resource->size = parseInt(fields[3]);
	if (resource->size <= 0 || resource->id < 0)
		return nullptr;
	const std::optional<std::string> path = files::join("", resource->localPath);
	if (!path) {
		LOG_ERROR("the list of files names a path outside the download folder: '%s'", resource->localPath.c_str());
		return nullptr;
	}
	resource->localPath = *path;
	return resource;
}

} // namespace

std::vector<Ref<DownloadResource>> DownloadResource::parseList(std::string_view text)
{
	std::vector<Ref<DownloadResource>> resources;
	while (!text.empty()) {
		// The last line may have no line break: find then gives npos, and the text's size is taken
		// instead.
		const std::size_t end = std::min(text.find('\n'), text.size());
		if (Ref<DownloadResource> resource = parseLine(text.substr(0, end)))
			resources.push_back(std::move(resource));
		// Skips the line break too, but never more than is left.
		text.remove_prefix(std::min(end + 1, text.size()));
	}
	return resources;
}

std::string DownloadResource::getDirectory() const
{
	const std::size_t slash = localPath.rfind('/');
	return slash == std::string::npos ? "" : localPath.substr(0, slash);
}
