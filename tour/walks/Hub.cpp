// The home page, the menu and the small pages behind it.
#include "tour/Walk.h"

WALK(Hub, InboxAndMenu)
{
	beginAtHome();
	picture("home");
	tap("btn_other");
	seePage(FooterPageID::menu);
	picture("menu");
	tap("btn_message");
	seePage(FooterPageID::inbox);
	picture("inbox");
	back();
	seePage(FooterPageID::menu);
}

WALK(Hub, OptionsHelpAndTransfer)
{
	beginAtHome();
	tap("btn_news");
	seconds(2);
	picture("news");
	back();
	tap("btn_other");
	tap("btn_option");
	seePage(FooterPageID::options);
	picture("options");
	back();
	tap("btn_help");
	seconds(2);
	picture("help");
	back();
	tap("btn_datainherit");
	seePage(FooterPageID::transferTop);
	picture("transfer");
}

WALK(Hub, DevelopersPages)
{
	beginAtHome();
	for (const int page : {FooterPageID::testMenu, FooterPageID::testPlayerInfo, FooterPageID::testSkillTree,
	                       FooterPageID::testWebPage, FooterPageID::testWebPage2}) {
		openPage(page);
		picture(format("page %d", page));
	}
}
