// Makes the hub's pages from their numbers. The table in PageFactory.cpp is the map of the client: a new page is a new
// row there.
#pragma once

#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"

class PageFactory {
public:
	/// Makes a page and gives it what it needs before its `init`, which the hub calls. The parameters may be null.
	using Make = Ref<FooterSceneMainLayerBase> (*)(WithFooterScene& hub, Dictionary* param);

	/// Null, with a log line, for a number without a page.
	static Ref<FooterSceneMainLayerBase> create(int pageID, WithFooterScene& hub, Dictionary* param);

	/// The numbers of all pages that exist, in order.
	static std::vector<int> getPageIDs();

	/// In tests: another page for a number, or none (null). Answers the one before.
	static Make replace(int pageID, Make make);
};
