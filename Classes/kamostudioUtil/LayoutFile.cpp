/*
 * Builds full paths in the download folder from short names.
 */
#include "Classes/kamostudioUtil/LayoutFile.h"

#include "net/KamoronExt.h"

std::string getLayoutFile(std::string_view name)
{
	const std::string folder = downloadWritablePath() + "/systemscenes/";
	const std::string file(name);
	// "menu" becomes "menu/menu.ExportJson", while "menu/top" only gets the ending.
	return folder + (file.find('/') == std::string::npos ? file + "/" + file : file) + ".ExportJson";
}

std::string getAnimeFile(std::string_view name)
{
	const std::string file(name);
	return downloadWritablePath() + "/anime/" + file + "/" + file + ".ExportJson";
}
