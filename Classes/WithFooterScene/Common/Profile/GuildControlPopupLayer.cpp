/*
 * Offers the actions on a guild member as buttons and reports the chosen one to a listener. The
 * button table, the tags and GuildControlButton must keep the same order.
 */
#include "Classes/WithFooterScene/Common/Profile/GuildControlPopupLayer.h"

#include "Classes/kamostudioUtil/Ui.h"

/// In the order of GuildControlButton.
static constexpr const char* buttons[] = {"btn_transfer_lesder", "btn_entrust_subleader", "btn_expulsion_sub",
                                          "btn_expulsion"};

Ref<GuildControlPopupLayer> GuildControlPopupLayer::create(Callback<GuildControlButton> listener)
{
	return make<GuildControlPopupLayer>(listener);
}

bool GuildControlPopupLayer::init(Callback<GuildControlButton> listener)
{
	listener_ = listener;
	group_ = ui::addPopup(*this, "5_4_2_user_info/guild_control_dialog");
	ui::setTap(group_, "btn_close", {this, &GuildControlPopupLayer::onClose});
	ui::bindChoices(group_, buttons, {this, &GuildControlPopupLayer::onEntry});
	// All start hidden: the caller has to switch on those that apply with setButtonVisible.
	for (const char* const name : buttons)
		UIWidgetUtil::setVisible(group_, name, false);
	return true;
}

void GuildControlPopupLayer::setButtonVisible(GuildControlButton entry, bool visible)
{
	// Entries count from 1 and the table from 0, so entry 1 is buttons[0]; valid entries are 1 to
	// 4.
	UIWidgetUtil::setVisible(group_, buttons[int(entry) - 1], visible);
}

void GuildControlPopupLayer::show()
{
	ui::addToScene(this);
}

void GuildControlPopupLayer::onEntry(Widget* button)
{
	// The tag is the button's place from 0, so tag 2 becomes entry 3. The listener runs before the
	// popup closes.
	listener_(GuildControlButton(button->getTag() + 1));
	onClose();
}
