/*
 * Gives the cells their shared ways to show a picture that the server names and to switch the hub
 * to another page; openCardList wraps the box type in a parameter and goes through openPage.
 */
#include "Classes/WithFooterScene/Gatya/Cell/GachaCellBase.h"

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/Gatya/Cell/GachaCellUtil.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"

void GachaCellBase::showPicture(std::string_view widget, std::string_view name)
{
	UIWidgetUtil::setImage(this, widget, GachaCellUtil::getBannerResource(name));
}

void GachaCellBase::openPage(int pageID, Dictionary* param)
{
	// Without a hub the request is dropped.
	if (WithFooterScene* const hub = WithFooterScene::getInstance())
		hub->setPage(pageID, param);
}

void GachaCellBase::openCardList(int boxType)
{
	const Ref<Dictionary> param = Dictionary::create();
	param->set("boxtype", boxType);
	openPage(FooterPageID::gachaCardList, param);
}
