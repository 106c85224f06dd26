/*
 * Adds searches by name, by id and by recommendation to the page that searches by conditions. Each
 * sends its own request, and all of them lead to the same list of guilds.
 */
#include "Classes/WithFooterScene/Guild/GuildSearchLayer.h"

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/kamostudioUtil/UiText.h"
#include "net/QVAPIHelper.h"

// Static, so it outlasts the page; each new page is handed this same object.
static GuildSearchConditions keptConditions;

GuildSearchLayer::GuildSearchLayer() : GuildDetailSearchLayer(keptConditions, true) {}

void GuildSearchLayer::onEnterTransitionDidFinish()
{
	// Comes first, because the fields and buttons below are looked up in the group_ that it
	// builds.
	build("11_14_1_guild_search");
	nameBox_ = ui::replaceField(group_, "TextField_name", "こちらからギルド名を入力", "img_input_pnl1");
	idBox_ = ui::replaceField(group_, "TextField_id", "こちらからギルドIDを入力", "img_input_pnl2");
	if (idBox_)
		idBox_->setInput(EditBox::Input::url);
	ui::setTap(group_, "btn_recommend", {this, &GuildSearchLayer::onRecommend});
	ui::setTap(group_, "btn_search1", {this, &GuildSearchLayer::onNameSearch});
	ui::setTap(group_, "btn_search_id", {this, &GuildSearchLayer::onIDSearch});
}

void GuildSearchLayer::onRecommend()
{
	QVAPIHelper::callGuildRecommendedSearch(thenOpenPage(), {}, FooterPageID::guildList);
}

void GuildSearchLayer::onNameSearch()
{
	// The box is null if the layout lacks the field. Then, as with an empty text, no request goes
	// out.
	if (nameBox_ && !nameBox_->getText().empty())
		QVAPIHelper::callGuildNameSearch(nameBox_->getText(), thenOpenPage(), {}, FooterPageID::guildList);
}

void GuildSearchLayer::onIDSearch()
{
	if (idBox_ && !idBox_->getText().empty())
		QVAPIHelper::callGuildSearchId(idBox_->getText(), thenOpenPage(), {}, FooterPageID::guildList);
}
