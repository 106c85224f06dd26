// Where the home page's buttons and banners lead.
#include "Classes/WithFooterScene/Common/MedalShops.h"
#include "Classes/WithFooterScene/Etc/InfomationLayer.h"
#include "Classes/WithFooterScene/MyPage/MyPageLayer.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "model/Records.h"
#include "net/DeviceAccess.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "util/comController.h"

// Ties widget names to handlers; a name that the layout lacks is skipped. Two widgets may share a
// handler, as the guild's button and its name do. To add a button, add a row.
void MyPageLayer::initButtons()
{
	static constexpr struct {
		const char* button;
		void (MyPageLayer::*tap)();
	} buttons[] = {{"btn_quest", &Self::onQuest},
	               {"btn_battle", &Self::onBattle},
	               {"btn_gacha", &Self::onGacha},
	               {"btn_menu", &Self::onMenu},
	               {"btn_other", &Self::onMenu},
	               {"btn_guild_name", &Self::onGuild},
	               {"txt_guild_name", &Self::onGuild},
	               {"btn_message", &Self::onMessage},
	               {"btn_column_rank", &Self::onRank},
	               {"btn_guildlog", &Self::onGuildLog},
	               {"btn_chat", &Self::onChat},
	               {"btn_mission", &Self::onMission},
	               {"btn_present_box", &Self::onPresents},
	               {"btn_news", &Self::onNews},
	               {"btn_map", &Self::onMap}};
	for (const auto& row : buttons)
		if (Widget* const button = getRootLayer()->getByName(row.button)) {
			// Needed because not each row is a button: "txt_guild_name" is a text widget.
			button->setTouchable(true);
			button->setTap({this, row.tap});
		}
	// Replaces the normal and the disabled picture only; the cast to Button leaves a widget of
	// another type as it is.
	if (auto* const battle = getRootLayer()->getByName<Button>("btn_battle"); battle && dataPool().isTenka()) {
		battle->setNormalPicture("2_btn_battle_special_def2.png", PictureFrom::frame);
		battle->setDisabledPicture("2_btn_battle_special_no2.png", PictureFrom::frame);
	}
}

// --- buttons ---------------------------------------------------------------------------------------------------------

void MyPageLayer::onQuest()
{
	ui::playTap();
	setFooterPage(FooterPageID::questTop);
}

// Like the other handlers that ask the server, this one opens the page from the callback, once the
// answer has come, and not at the tap. The page's ID is a template argument of open(), so a
// callback without arguments can carry it.
void MyPageLayer::onBattle()
{
	ui::playTap();
	QVAPIHelper::callUnionBattle({this, &Self::open<FooterPageID::guildWarTop>}, {});
}

void MyPageLayer::onGacha()
{
	ui::playTap();
	QVAPIHelper::callGachaInfo({this, &Self::open<FooterPageID::gachaTop>}, {}, -1);
}

void MyPageLayer::onMenu()
{
	ui::playTap();
	setFooterPage(FooterPageID::menu);
}

void MyPageLayer::onGuild()
{
	ui::playTap();
	QVAPIHelper::callGuildTop({this, &Self::open<FooterPageID::guildTop>}, {}, -1);
}

void MyPageLayer::onMessage()
{
	ui::playTap();
	QVAPIHelper::callGetMessageList({this, &Self::open<FooterPageID::inbox>}, {}, 0);
}

// Sends the same request as onGuild(), but goes on to openMembers(), because the list of members
// needs a parameter with its page.
void MyPageLayer::onRank()
{
	ui::playTap();
	QVAPIHelper::callGuildTop({this, &Self::openMembers}, {}, -1);
}

void MyPageLayer::openMembers()
{
	const Ref<Dictionary> param = Dictionary::create();
	param->set("list_type", 0);
	setFooterPage(FooterPageID::guildMembers, param);
}

void MyPageLayer::onMap()
{
	// Checked before the sound, so a tap during the tutorial has no effect at all.
	if (dataPool().getInt("pc.is_tutorial") != 0)
		return;
	ui::playTap();
	setFooterPage(FooterPageID::conquestMap);
}

void MyPageLayer::onGuildLog()
{
	ui::playTap();
	QVAPIHelper::callGetLogDetail({this, &Self::open<FooterPageID::guildLog>}, {}, 0);
}

void MyPageLayer::onChat()
{
	// The surrounding scene shows the chat, so the page doesn't change.
	getWithFooterScene()->showChatView();
}

void MyPageLayer::onMission()
{
	ui::playTap();
	QVAPIHelper::callAchievement({this, &Self::open<FooterPageID::missionTop>}, {}, -1);
}

void MyPageLayer::onPresents()
{
	ui::playTap();
	QVAPIHelper::callPresentList({this, &Self::open<FooterPageID::presentBox>}, {}, -1);
}

// Reached from the cards that initDeck() makes touchable and from the banner action "BUSHOU_TOP",
// not from the table of buttons.
void MyPageLayer::onDeck()
{
	ui::playTap();
	setFooterPage(FooterPageID::warlordTop);
}

void MyPageLayer::onNews()
{
	ui::playTap();
	QVAPIHelper::callCheckInfo({this, &Self::showNewsPage}, {this, &Self::callCheckInfoError}, -1);
}

void MyPageLayer::showNewsPage()
{
	// Removed and not just hidden, so a later updateIcons() finds no badge to set blinking again
	// on this layout.
	if (Widget* const badge = getSign("btn_news", "img_badge_mini"))
		badge->removeFromParent();
	InfomationLayer::create()->show();
}

// --- banners ---------------------------------------------------------------------------------------------------------

void MyPageLayer::onBanner(Widget* button)
{
	// fillBanner() has attached the campaign's entry to the button, which lets one handler serve
	// every banner. An entry without "banner_action" makes the tap do nothing.
	const auto* const entry = as<Dictionary>(button->getUserObject());
	const std::optional<std::string> action = comController::getDictParamString(entry, "banner_action");
	if (!action)
		return;
	const int param = comController::getDictParamInt(entry, "banner_param");
	LOG_INFO("action=%s,param=%d", action->c_str(), param);
	ui::playTap();
	// The shared behaviour is asked first, and what it handles ends here. The names below count
	// only when it answers false, so an action that it learns to handle takes precedence over the
	// same name here.
	if (spPageBehavior->onAction(*action, param, "")) {
		LOG_INFO("共通クラスで処理した");
		return;
	}

	if (*action == "SP_PAGE") {
		QVAPIHelper::callGetSpPage(param, {this, &Self::open<FooterPageID::specialPage>}, {}, 0);
		return;
	}
	if (*action == "URL") {
		const std::string address = Records::getText(entry, "android_url");
		if (!address.empty())
			KamoronExt::DeviceAccess::launchUrl(address);
		return;
	}
	static constexpr struct {
		std::string_view name;
		void (MyPageLayer::*run)();
	} actions[] = {{"OTHER_MENU", &Self::onMenu},        {"CASTLE_TOP", &Self::onCastle},
	               {"DORVELE_TOP", &Self::onBattle},     {"FRIEND_INVITE", &Self::onInvite},
	               {"EXCHANGE_SHOP", &Self::onExchange}, {"BUSHOU_TOP", &Self::onDeck},
	               {"LOBI", &Self::changePageLobi2}};
	// The names differ from each other, so at most one handler runs; an unknown action is passed
	// over.
	for (const auto& row : actions)
		if (row.name == *action)
			(this->*row.run)();
}

void MyPageLayer::onCastle()
{
	ui::playTap();
	QVAPIHelper::callCreateRaidIndex({this, &Self::open<FooterPageID::castleTop>}, {}, -1);
}

void MyPageLayer::onInvite()
{
	ui::playTap();
	QVAPIHelper::callInviteInfo({this, &Self::open<FooterPageID::inviteCode>}, {}, -1);
}

void MyPageLayer::onExchange()
{
	ui::playTap();
	QVAPIHelper::callExchangeMedalShopList({this, &Self::onExchangeShops}, {}, -1);
}

// Second step of a chain: the list of shops has arrived, now the prizes of a shop are fetched, and
// only the callback of that request opens the page.
void MyPageLayer::onExchangeShops()
{
	callFirstShopPrizeList({this, &Self::open<FooterPageID::medalExchange>});
}
