/*
 * Gives the inherited web view the help page's address, with the heading, if one is set, as its
 * query.
 */
#include "Classes/WithFooterScene/Etc/HelpLayer.h"

#include "util/FileResource.h"

std::string HelpLayer::createURL() const
{
	const std::string page = FileResource::getHelpTopHtml();
	return detail_.empty() ? page : page + "?show_detail=" + detail_;
}
