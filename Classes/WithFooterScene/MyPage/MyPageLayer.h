// The home page: where the player stands, and the way to everything else.
//
// The day begins here. When the server has granted login bonuses, the page hands over to LoginBonusScene, which comes
// back to a new home page. Otherwise it shows the day's notices one after another (MyPageNotices.cpp), and all touches
// wait until the last of them has been closed.
#pragma once

#include "Classes/WithFooterScene/FooterSceneInfomationEventObserver.h"
#include "Classes/kamostudioUtil/kamostudioBasePopup.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Widgets.h"
#include "util/Game.h"

class GuildData;

class MyPageLayer : public FooterSceneInfomationEventObserver {
public:
	void onEnterTransitionDidFinish() override;
	void onExit() override;

	/// The layout; null before the page is built.
	LayoutGroup* getRootLayer() const { return getChildByTag<LayoutGroup>(rootTag); }

	/// Whether the sign of the chat's button shows.
	void setChatBlink(bool blink) override;
	/// Looks anew whether the other menu has something to tell.
	void updateMainLayerView() override;
	/// Touches of the page, the header and the footer.
	void setTouchSceneEnabled(bool enable);

	/// Once a second, for ever: how signs and badges blink.
	static Ref<Action> createBlinkAction();

	/// Shows the next of the day's notices, or frees the touches after the last. What closes a notice calls it again.
	void checkDialog();

private:
	using Self = MyPageLayer;
	static constexpr int rootTag = 94839;

	// --- building the page -------------------------------------------------------------------------------------------

	/// How much room the banners need beyond the layout's.
	float initTopBanner();
	/// The height that the banner takes.
	float fillBanner(Widget& banner, Dictionary* entry, bool isLast);
	/// The size of the new text; none for an empty one.
	static Size replaceBannerText(const Widget& banner, const std::string& text);
	void makeRoom(float growth);
	void initButtons();
	void initDeck();
	void initGuild();
	void initLobby(const GuildData* guild);
	void initBalloons();
	void initTips();
	void updateIcons();
	void start();
	void startLoginBonus();

	void setBalloonText(std::string_view buttonName, const std::string& text, const std::string& date);
	/// Side by side, black, red and black.
	static Ref<Node> createColorBalloonText(std::string_view before, std::string_view red, std::string_view after);
	/// A picture on a button, or null.
	Widget* getSign(std::string_view button, std::string_view sign) const;
	static bool hasMenuNews();

	// --- ways to other pages (MyPageButtons.cpp) ---------------------------------------------------------------------

	template <int page>
	void open()
	{
		setFooterPage(page);
	}
	void onQuest();
	void onBattle();
	void onGacha();
	void onMenu();
	void onGuild();
	void onMessage();
	void onRank();
	void openMembers();
	void onMap();
	void onGuildLog();
	void onChat();
	void onMission();
	void onPresents();
	void onNews();
	void showNewsPage();
	void onDeck();

	void onBanner(Widget* button);
	void onCastle();
	void onInvite();
	void onExchange();
	void onExchangeShops();

	// --- the day's notices (MyPageNotices.cpp) -----------------------------------------------------------------------

	using Notice = bool (MyPageLayer::*)();
	static const Notice dayNotices[];

	bool showBeginnerCampaign();
	bool showBeginnerCheer();
	bool showNewCard();
	bool showMile();
	bool showFriendship();
	bool showGachaAdvertise();
	bool showSystemMessage();
	bool showCollaboReward();
	bool showNews();
	bool showGuildChange();
	bool showRecommended();
	void openRecommended();
	bool showMugenReturn();

	/// Whatever the notices had left to show is dropped.
	void endNotices();
	void onFollowLink() override { endNotices(); }

	bool openPopup(std::string_view layout, Callback<Object*> onClose);
	void closePopup(const Object* sender);
	void onCloseBeginnerCheerCampaignDialog(Object* sender) { closePopup(sender); }
	void onCloseGachaAdvertiseDialog(Object* sender) { closePopup(sender); }

	void callCheckInfoError();
	void endInfomationCheckDialog();

	void onMugenReturnYes();
	void onMugenReturnSuccess();
	void onMugenReturnError();
	void onMugenReturnNo();
	void onMugenReset();

	int startupStep_ = 0;
	Ref<kamostudioBasePopup> popup_;
};
