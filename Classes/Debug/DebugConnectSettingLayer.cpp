/*
 * Shows one menu entry at a time over a dark sheet and announces its address when it is tapped.
 * setView swaps the menu for that of the wanted list and remembers the choice in list_, which
 * onButton reads later to find the address, post it and remove the layer.
 */
#include "Classes/Debug/DebugConnectSettingLayer.h"

#include "Classes/layer/TouchOrder.h"
#include "engine/base/Notices.h"
#include "engine/scene/Label.h"
#include "engine/ui/Menu.h"

namespace {

struct Server {
	const char* name;
	const char* address;
};
/// One for each list.
constexpr Server servers[] = {{"閉じる ", ""}, {"閉じる ", ""}};

constexpr int menuTag = 12345;

} // namespace

bool DebugConnectSettingLayer::init()
{
	addChild(ColorLayer::create({0, 0, 0}, 192));
	setView(0);
	return true;
}

void DebugConnectSettingLayer::setView(int list)
{
	removeChildByTag(menuTag);
	// Any value but 0 means list 1, so 5 also shows list 1 and the index stays inside servers.
	list_ = list == 0 ? 0 : 1;
	const Server& server = servers[list_];
	const Ref<MenuEntry> entry = MenuEntry::create(server.name, {this, &DebugConnectSettingLayer::onButton});
	entry->setAnchorPoint(0, 0.5f);
	entry->setPosition(-40, 400);
	const Ref<Label> address = Label::create(server.address, "", 12);
	address->setPosition(-200, -12);
	entry->addChild(address);
	addChild(Menu::create({entry}), 0, menuTag);
}

void DebugConnectSettingLayer::onButton()
{
	const char* const address = servers[list_].address;
	LOG_INFO("DebugConnectSettingLayer::onButton%s", address);
	notices::post("EVENT_DEBUG_CONNECT_SETTEDURL", Text::create(address));
	// Comes last, since the removal may free this layer.
	removeFromParent();
}

void DebugConnectSettingLayer::onEnter()
{
	listenToTouches(touchOrder::behindPopup);
	Layer::onEnter();
}

bool DebugConnectSettingLayer::touchBegan(Touch&)
{
	LOG_INFO("DebugConnectSettingLayer::touchBegan");
	return true;
}
