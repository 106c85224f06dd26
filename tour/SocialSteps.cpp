/*
 * Shared steps through the menu, guild, banners and chat. Buttons that may lie outside the view
 * are scrolled to before the tap, and each change of page is awaited before the next step begins.
 */
#include "tour/SocialSteps.h"

#include "Classes/WithFooterScene/Common/Chat/ChatAPIManager.h"
#include "engine/ui/EditBox.h"
#include "engine/ui/ScrollView.h"

static Widget* findBelow(Node* node, std::string_view name)
{
	// An invisible node hides all that is below it from the search.
	if (!node->isVisible())
		return nullptr;
	if (auto* const widget = as<Widget>(node); widget && widget->getName() == name)
		return widget;
	const std::vector<Ref<Node>> children = node->getAllBelow();
	// Searched from the end, so that of several with the same name the later one is found.
	for (auto child = children.rbegin(); child != children.rend(); ++child)
		if (Widget* const found = findBelow(*child, name))
			return found;
	return nullptr;
}

void scrollTo(Walk& walk, std::string_view name)
{
	static constexpr float middle = 480;
	const Widget* const widget = findBelow(walk.getStage().getRunningScene(), name);
	ScrollView* const view = widget ? widget->getScrollView() : nullptr;
	// Nothing to scroll is no failure here: the tap that follows finds out whether the widget is
	// there.
	if (!view)
		return;
	const float range = view->getInnerSize().height - view->getSize().height;
	const float y = view->getInner()->getPositionY() + middle - widget->toWorld({}).y;
	// Moves the content directly, without a drag. With content 1500 high in a view of 600, the
	// position stays between -900 and 0; from -700, a widget at 180 takes it to -400. Near the
	// ends of the list the widget therefore stops short of the middle.
	view->getInner()->setPositionY(std::clamp(y, -range, 0.f));
	walk.frames();
}

void openFromMenu(Walk& walk, std::string_view button, int pageID)
{
	walk.tap("btn_other");
	walk.seePage(FooterPageID::menu);
	scrollTo(walk, button);
	walk.tap(button);
	walk.seePage(pageID);
}

void openMembers(Walk& walk)
{
	openFromMenu(walk, "btn_guildmenu", FooterPageID::guildTop);
	scrollTo(walk, "btn_member_list");
	walk.tap("btn_member_list");
	walk.seePage(FooterPageID::guildMembers);
}

void confirm(Walk& walk, std::string_view answer)
{
	walk.tap("btn_yes");
	walk.seeText(answer);
	walk.tap("btn_ok");
}

void typeInto(Walk& walk, std::string_view panel, std::string_view text)
{
	walk.tap(panel);
	walk.until([] { return EditBox::getOpen() != nullptr; }, "an open edit box");
	// Emptied first, so that the typed text doesn't join what the box held.
	EditBox::getOpen()->setText("");
	walk.getRobot().type(text);
	walk.settle();
}

void tapBanner(Walk& walk, std::string_view action)
{
	static constexpr float clearOfFooter = 260;
	for (int tries = 0; tries < 12; ++tries) {
		for (const Widget* const banner : walk.findAll("img_banner"))
			if (const auto* const entry = as<Dictionary>(banner->getUserObject());
			    entry && textOf(entry->get("banner_action")) == action && banner->toWorld({}).y > clearOfFooter)
				return walk.tap(banner->toWorld({0, -banner->getSize().height / 2}));
		walk.drag({320, 250}, {320, 500}, 40);
		// Gives the page time to come to rest before the banners are looked at again.
		walk.seconds(1);
	}
	walk.giveUp("the banner " + std::string(action));
}

void say(Walk& walk, std::string_view text)
{
	typeInto(walk, "img_input_txt_base_c", text);
	walk.tap("btn_send");
	// The tap only begins the sending; the next step mustn't meet a post still under way.
	walk.until([] { return !ChatAPIManager::getInstance().isSending(); }, "the end of the posts");
}
