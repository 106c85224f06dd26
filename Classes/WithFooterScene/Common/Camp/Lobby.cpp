/*
 * Sets up a guild page's lobby and its chat. build puts the walking members and the log's ticker
 * into the layout; openChat and closeChat add and remove two nodes that hang in different parents,
 * the strip in the block and the input box on the page. The parents own these nodes, and Lobby
 * keeps weak references to find them again.
 */
#include "Classes/WithFooterScene/Common/Camp/Lobby.h"

#include "Classes/WithFooterScene/Common/Camp/GuildTickerLayer.h"
#include "Classes/WithFooterScene/Common/Camp/UnitAvatarFieldLayer.h"
#include "Classes/WithFooterScene/Common/Chat/ChatInputBox.h"
#include "Classes/WithFooterScene/Common/Chat/ChatLayer.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "util/FileResource.h"

void Lobby::build(WidgetTree layout, int ground)
{
	static constexpr float betweenTheTiles = 424, belowTheHeader = 44; // from the camp's middle

	UIWidgetUtil::setImage(layout, "img_background", FileResource::getBackGround());
	UIWidgetUtil::setGuildLogBlink(layout);
	UIWidgetUtil::setVisible(layout, "img_flag", GuildData::getCurrent() != nullptr);
	Widget* const lobby = layout.find("img_lobby");
	if (!lobby)
		return;

	const Ref<UnitAvatarFieldLayer> camp =
	    UnitAvatarFieldLayer::createWithSize({640, 500}, {160, 90, 320, 110}, true, ground);
	// Comes after createWithSize, whose init sets a wider and higher room.
	camp->setBalloonRoom(betweenTheTiles, belowTheHeader);
	camp->addAvatar(GuildData::getCurrent());
	camp->setPosition(0, -126);
	lobby->addNode(camp);
	const Ref<GuildTickerLayer> ticker = GuildTickerLayer::createWithLogList(dataPool().getArray("guild.log_list"));
	// The belt's middle, (320, 14) in the ticker, comes to (0, -306) here, and texts start at x =
	// 320, the right edge of the 640 points wide camp.
	ticker->setPosition(-320, -320);
	lobby->addNode(ticker);
}

/// Without a guild there is nobody to talk to; the chat over the whole screen has the words for it.
static void inviteToAGuild(Node& strip)
{
	static constexpr Point middle{320, 690};
	const Ref<Widget> layout = ui::load("2_2_chat");
	if (const Ref<Widget> words = ui::take(layout, "txt_no_guild")) {
		words->setPosition(middle);
		words->setVisible(true);
		strip.addChild(words);
	}
}

void Lobby::openChat(Widget* block, Node* page, float top)
{
	// A second opening replaces the first; with a null block the chat is just closed.
	closeChat();
	if (!block)
		return;
	static constexpr float stripHeight = 1010;
	const Ref<Node> strip = ChatLayer::createGuildParts(960, false, true), inputBox = ChatInputBox::create();
	// With top = 100 the strip's origin lies at -1110, which is 1010 below the top.
	strip->setPosition(0, -top - stripHeight);
	block->addNode(strip, 1);
	if (!GuildData::getCurrent())
		inviteToAGuild(*strip);
	inputBox->setPosition(0, 96);
	page->addChild(inputBox);
	strip_ = strip;
	inputBox_ = inputBox;
}

void Lobby::closeChat()
{
	for (Node* const part : {strip_.get(), inputBox_.get()})
		if (part)
			part->removeFromParent();
}
