// An event or campaign page that the server describes completely: the layout, its texts, pictures and buttons, and
// where each button leads. Whoever opens it asks for the description first:
//
//     QVAPIHelper::callGetSpPage(pageID, {this, &Banner::onHttpSuccess}, {}, tag);   // then page 111400
//
// The description is "sp_page" in the data pool; SpPageData reads it.
#pragma once

#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"
#include "Classes/WithFooterScene/SpPage/SpPageData.h"
#include "Classes/WithFooterScene/SpPageBehavior.h"
#include "engine/ui/LayoutGroup.h"

class SpPageLayer : public FooterSceneMainLayerBase {
public:
	void onEnterTransitionDidFinish() override;
	void onExit() override;

	/// Fills texts, buttons and pictures from the description as it is now.
	void reloadView();

	/// Of the requests of this page.
	enum RequestTag {
		spPage = 2000,
		prizeList = 2002,
		gachaInfo = 2003,
		playAfterInfo = 2004,
		serial = 2005,
		serialForApp = 2006,
		catalog = 2007,
		gachaData = 2008,
		playAfterData = 2009,
		rankingRewards = 2010,
		eventRanking = 2011
	};

private:
	struct Action;
	static const Action actions[];

	static std::string getHeaderName();
	void goHome(const char* reason);
	void loadingError();
	void fillTexts();
	void fillButtons();
	void fillPictures();

	void onButton(Widget* button);

	// --- the page's own actions, with the button's number ---

	void openAddress(int);
	void openCard(int cardID);
	void openWarlords(int) { setFooterPage(FooterPageID::warlordTop); }
	void openQuests(int) { setFooterPage(FooterPageID::questTop); }
	void openMenu(int) { setFooterPage(FooterPageID::menu); }
	void openRankings(int) { setFooterPage(FooterPageID::rankingTop); }
	void askSpPage(int pageID);
	void askCatalog(int gachaID);
	/// The first one for any other number.
	void askShops(int shopID);
	void askRankingRewards(int eventID);
	void askEventRanking(int eventID);
	void askSerial(int serialID);
	void askSerialForApp(int serialID);
	void copyText(int textIndex);
	void askGachaInfo(int gachaID);
	void askGachaData(int gachaID);

	// --- and what they do with the reply ---

	void onSpPage() { setFooterPage(FooterPageID::specialPage); }
	void onCatalog();
	void onShops();
	void onPrizeList();
	void onRankingRewards() { setFooterPage(FooterPageID::eventRankingRewards, getOwnPageParam()); }
	void onEventRanking() { setFooterPage(FooterPageID::eventRanking); }
	void onSerial();
	void onSerialForApp();
	void onGachaInfo();
	void onGachaData();
	/// {"sppage_id": this page}, so that the next one finds back.
	static Ref<Dictionary> getOwnPageParam();

	// --- draws ---

	void confirmDraw(RequestTag tag, Ref<Dictionary> resultParam);
	void playGacha();
	void onDraw() { setFooterPage(FooterPageID::gachaDraw, drawParam_); }
	void playGachahttpError();

	const Ref<SpPageBehavior> behavior_ = SpPageBehavior::create();
	Weak<LayoutGroup> group_;
	int serialID_ = 0; // of the last campaign code that was asked for
	int shopID_ = 0;   // of the exchange that was asked for
	int gachaID_ = 0;  // of the last draw; its request's tag, and what its result page gets
	RequestTag drawTag_ = playAfterInfo;
	Ref<Dictionary> drawParam_;
};
