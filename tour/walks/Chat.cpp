// The guild's chat, against the local server's chat service.
#include "Classes/WithFooterScene/Common/Camp/UnitAvatarMessageLayer.h"
#include "Classes/WithFooterScene/Common/Chat/ChatAPIManager.h"
#include "Classes/WithFooterScene/Common/Chat/ChatLayer.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "net/QVDataPool.h"
#include "tour/SocialSteps.h"
#include "util/PicoJson.h"
#include "util/comController.h"

WALK(Chat, ReadsWritesAndCheers)
{
	beginAtHome();
	ChatAPIManager& chat = ChatAPIManager::getInstance();
	see<UnitAvatarMessageLayer>();
	seconds(2);
	// The pointer is kept, since the same sign is asked again with the chat open. It is opaque
	// while something is unread and has to be invisible once the chat was opened.
	const Widget* const sign = see("btn_chat").getByName("img_tip");
	EXPECT_EQ(sign->getOpacity(), 255);
	picture("balloons");
	seconds(12);
	picture("names");

	tap("btn_chat");
	seeText("今日の合戦も勝ちましょう！");
	EXPECT_EQ(sign->getOpacity(), 0);
	say(*this,
	    "<b>&amp; 100%s 🌸 いざ出陣！今夜は必ず勝ちましょう。遅れる人は先にひとこと知らせてくださいね。よろしく！");
	// The message holds a tag, an entity, a format sign and an emoji. The entity comes back as a
	// plain &, while <b> and %s stand there as text and have no effect.
	seeText("<b>& 100%s 🌸");
	picture("full screen");

	tap("btn_cheer");
	tap("btn_ok");
	seeText("三日月さんを応援しました！");
	EXPECT_FALSE(chat.isSending());
	tap("img_face_frame", 2);
	tap("txt_user_guild");
	seePage(FooterPageID::otherGuildTop);
	// The guild's page was opened from within the full-screen chat, which has to vanish with the
	// change of page.
	EXPECT_FALSE(getHub().getChildByTag(ChatLayer::fullScreenTag));
	// The value comes as JSON, in quotes. They are removed, or else the search could miss the bare
	// text in the log and pass for nothing.
	EXPECT_FALSE(getRobot().log().has(replaceAll(getPlayer("notes.chat"), "\"", "")));
}

// While something lies over the home page, the back key closes just that. btn_yes stands for the
// question about leaving, which may come only when nothing else is open.
WALK(Chat, GivesTheBackKeyBack)
{
	beginAtHome();
	tap("btn_chat");
	seeText("今日の合戦も勝ちましょう！");
	back();
	EXPECT_FALSE(shows("btn_yes"));
	tap("img_face_frame");
	tap("btn_thigh_skill");
	tap("btn_player_ginou");
	see("btn_kojo");
	back();
	EXPECT_FALSE(shows("btn_kojo") || shows("btn_send") || shows("btn_yes"));
	back();
	see("btn_yes");
}

WALK(Chat, ABeginnersFirstWord)
{
	makePlayer("fresh");
	// The player joins the guild before the start, so the client knows of it from its first data.
	changePlayer("notes.guild", R"("1003")");
	beginAtHome();
	openFromMenu(*this, "btn_guildmenu", FooterPageID::guildTop);
	seeText("お茶が入りましたよ。");
	scrollTo(*this, "btn_send");
	say(*this, "はじめまして！");
	picture("refreshed");
	// The first message is followed by a refresh with a dialog. Behind it both the player's own
	// word and those of the others must be there.
	tap("btn_ok");
	seeText("はじめまして！");
	seeText("援軍、到着しました！");
	picture("strip");
	tap("btn_see");
	tap("txt_title");
	EXPECT_FALSE(getStage().getRunningScene()->getChildByTag(ChatLayer::fullScreenTag));
}

WALK(Chat, TwoClientsReadEachOther)
{
	beginAtHome();
	tap("btn_chat");
	seeText("今日の合戦も勝ちましょう！");

	// A second player of the guild, whose client reads its credentials with its first request.
	const Ref<Dictionary> session = PicoJson::parseObject(getServer().ask("login/createSessionForDebug", "name=fresh"));
	const auto get = [&](const char* key) { return *comController::getDictParamString(session, "cookie", key); };
	changePlayer("notes.guild", R"("1001")");
	const Ref<Dictionary> all = PicoJson::parseObject(
	    getServer().ask("dataPool/all", "_user_id=" + get("user_id") + "&_token=" + get("token")));
	// Both clients share this pool. The first has its messages on screen and so has read its
	// credentials already; the swap therefore concerns only the client made next.
	dataPool().getDictionary("pc")->set("chatapi_token_json",
	                                    comController::getDictParamObject(all, "#pc", "chatapi_token_json"));
	const Ref<ChatAPIManager> other(new ChatAPIManager);
	ASSERT_TRUE(other->startChat());
	// Nothing in the game drives a second manager, so the walk updates it in every frame. The
	// lambda holds a reference of its own.
	onFrame = [other] { other->onUpdate(Stage::leastStep); };

	std::string endless = "長";
	for (int i = 0; i < 600; ++i)
		endless += "い話"; // the service cuts it, between two characters
	// That makes 1 + 600 * 2 = 1201 characters of three bytes each in UTF-8. The "a" moves them by
	// one byte, so a cut at a multiple of three would fall inside a character.
	other->requestSendMessage("a" + endless);
	seeText("a長い話");
	picture("from somebody who isn't in the list");
	say(*this, "聞こえています");
	until([&] { return engine::textOf(other->getMessageList().front()->get("messageData")) == "聞こえています"; });
	// A tag that differs from its own tells the second client that the message is somebody else's.
	EXPECT_NE(engine::textOf(other->getMessageList().front()->get("tagName")), other->getMyChatTag());
	// Ends the updates and lets go of the reference that the lambda holds.
	onFrame = nullptr;
}

WALK(Chat, AnOutageIsToldOnce)
{
	beginAtHome();
	tap("btn_chat");
	seeText("今日の合戦も勝ちましょう！");
	getServer().cause({server::Trouble::Kind::badStatus, "/chatapi/"});
	// Long enough for several failed requests, as one failure alone isn't what the dialog is
	// about.
	seconds(72);
	seeText("しばらくお待ちいただいてから");
	settle();
	picture("dialog");
	tap("btn_ok");
	seeText("チャットシステムは現在メンテナンス中です");
	// The service is still away and requests go on failing, but the dialog has been closed once
	// and mustn't return.
	seconds(25);
	EXPECT_FALSE(shows("btn_ok"));
	getServer().cure();
	say(*this, "もどった");
	// Both are needed: the text on screen and the end of sending, which shows that the service has
	// taken the message.
	until([this] { return !ChatAPIManager::getInstance().isSending() && showsText("もどった"); });
}

WALK(Chat, WithoutAGuildOrAToken)
{
	makePlayer("fresh");
	beginAtHome();
	tap("btn_chat");
	see("txt_no_guild");
	EXPECT_FALSE(shows("btn_send"));
	picture("empty");
	tap("btn_close");
	// The token is taken out while the chat is closed, so that opening it again has to notice the
	// lack.
	dataPool().getDictionary("pc")->remove("chatapi_token_json");
	tap("btn_chat");
	seeText("チャットトークンがありません");
}
