/*
 * Gives pages their layout, a table in place of a marker widget, and ways to move to other pages.
 * A page calls addLayout first, since addTable looks for its marker in group_. The header and the
 * page changes belong to the hub, so these helpers need the page to be inside one.
 */
#include "Classes/WithFooterScene/Common/SocialPage.h"

#include "Classes/WithFooterScene/Common/SocialWidgets.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "engine/ui/TableView.h"
#include "net/ZKNetConnection.h"

void SocialPage::addLayout(std::string_view layout)
{
	group_ = ui::addLayout(*this, layout, 0, social::layoutTag);
}

Ref<TableView> SocialPage::addTable(TableOwner* owner, std::string_view mark)
{
	const Ref<Widget> place = ui::take(group_, mark);
	// Without the marker the table is still made, with no size and at the origin, so the caller
	// always gets one.
	Ref<TableView> table = TableView::create(owner, place ? place->getSize() : Size());
	table->setPosition(place ? place->getPosition() : Point());
	table->setTopDown(true);
	addChild(table);
	return table;
}

FooterSceneHeader& SocialPage::getHeader() const
{
	return *getWithFooterScene()->getHeader();
}

void SocialPage::goBack()
{
	getHeader().runBackButton();
}

void SocialPage::openRequestedPage()
{
	setFooterPage(ZKNetConnection::getInstance().requestTag);
}

void SocialPage::onExit()
{
	// The header outlives the page, so a callback into the page has to be taken back before it
	// goes.
	resetBackButtonCallback();
	FooterSceneMainLayerBase::onExit();
}
