// Makes the hub's pages from their numbers. The table in PageFactory.cpp is the map of the client: a new page is a new
// row there.
#pragma once

#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"

class PageFactory {
public:
	/// A page with what it needs before its `init`, which the hub calls. Null, with a log line, for a number without
	/// a page.
	static Ref<FooterSceneMainLayerBase> create(int pageID, WithFooterScene& hub);

	/// The numbers of all pages, in order.
	static std::vector<int> getPageIDs();
};
