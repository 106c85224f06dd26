// The part of QVAPIHelper that needs screens: a canned reply, and then a page of the hub.
#include "Classes/Debug/DummyResponseData.h"
#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"
#include "net/QVAPIHelper.h"
#include "net/ZKNetConnection.h"

void QVAPIHelper::callDummyAndSetPage(int reply, FooterSceneMainLayerBase* page, int pageId, Dictionary* parameters)
{
	const Ref<QVAPIHelper> route(new QVAPIHelper);
	// The route holds itself, because the local reference ends with this method while the reply
	// may still be under way. Both handlers must clear alive_, or the route would stay in memory.
	route->alive_ = route;
	route->page_ = page;
	route->pageId_ = pageId;
	route->pageParameters_ = parameters;
	ZKNetConnection::getInstance().callDummyResponse(DummyResponseData::dummyResponse(reply),
	                                                 {route, &QVAPIHelper::dummyHttpSuccess},
	                                                 {route, &QVAPIHelper::dummyHttpError});
}

void QVAPIHelper::dummyHttpSuccess()
{
	// If page_ no longer yields such a page, the reply is dropped. Clearing alive_ comes last,
	// since it may free this object.
	if (auto* const page = as<FooterSceneMainLayerBase>(page_.get()))
		page->setFooterPage(pageId_, pageParameters_);
	alive_ = nullptr;
}

void QVAPIHelper::dummyHttpError()
{
	alive_ = nullptr;
}
