#include "Classes/WithFooterScene/PageFactory.h"

#include "Classes/WithFooterScene/Etc/DataTransferInheritCodeLayer.h"
#include "Classes/WithFooterScene/Etc/DataTransferPasswordLayer.h"
#include "Classes/WithFooterScene/Etc/DataTransferTopLayer.h"
#include "Classes/WithFooterScene/Etc/EtcLayer.h"
#include "Classes/WithFooterScene/Etc/GetHelmSkillLayer.h"
#include "Classes/WithFooterScene/Etc/MenuLayer.h"
#include "Classes/WithFooterScene/Etc/MessageListLayer.h"
#include "Classes/WithFooterScene/Etc/OptionLayer.h"
#include "Classes/WithFooterScene/Etc/PlayerInfoLayer.h"
#include "Classes/WithFooterScene/Etc/WebViewLayer.h"
#include "Classes/WithFooterScene/MyPage/MyPageLayer.h"
#include "Classes/WithFooterScene/MyPage/TutorialMyPageLayer.h"
#include "Classes/WithFooterScene/SpPage/SpPageLayer.h"

#include <map>

/// For pages that need nothing but their number and parameters.
template <class Page>
static Ref<FooterSceneMainLayerBase> page(WithFooterScene&, Dictionary*)
{
	return new Page;
}

/// Where everything is. Pages that need more have a function of their own.
static std::map<int, PageFactory::Make>& getPages()
{
	static std::map<int, PageFactory::Make> pages{
	    {0, page<MyPageLayer>},
	    {23000, page<MessageListLayer>},
	    {50000, page<EtcLayer>},
	    {50100, page<PlayerInfoLayer>},
	    {50110, page<GetHelmSkillLayer>},
	    {110100, page<MenuLayer>},
	    {110410, page<WebViewLayer>},
	    {110910, page<DataTransferTopLayer>},
	    {110920, page<DataTransferPasswordLayer>},
	    {110940, page<DataTransferInheritCodeLayer>},
	    {111110, page<WebViewLayer>},
	    {111200, page<OptionLayer>},
	    {111400, page<SpPageLayer>},

	    {1060100, page<TutorialMyPageLayer>},
	    {1060320, page<TutorialMyPageLayer>},
	};
	return pages;
}

Ref<FooterSceneMainLayerBase> PageFactory::create(int pageID, WithFooterScene& hub, Dictionary* param)
{
	const auto found = getPages().find(pageID);
	if (found == getPages().end() || !found->second) {
		LOG_WARNING("page notfound %d", pageID);
		return nullptr;
	}
	return found->second(hub, param);
}

std::vector<int> PageFactory::getPageIDs()
{
	std::vector<int> ids;
	for (const auto& [id, make] : getPages())
		if (make)
			ids.push_back(id);
	return ids;
}

PageFactory::Make PageFactory::replace(int pageID, Make make)
{
	return std::exchange(getPages()[pageID], make);
}
