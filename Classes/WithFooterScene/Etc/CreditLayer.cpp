/*
 * Opens the rights text under its heading as soon as the page is initialised.
 */
#include "Classes/WithFooterScene/Etc/CreditLayer.h"

#include "util/FileResource.h"

bool CreditLayer::init()
{
	open("権利表記", FileResource::getRights());
	return true;
}
