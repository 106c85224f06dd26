// A page from which the links of news and help pages can be followed. A link comes as a notice, such as
// "EVENT_INFO_SHOWPAGE_GACHA". The page waits a moment for the news to close, fetches what the linked page needs, and
// goes there.
#pragma once

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"
#include "Classes/WithFooterScene/SpPageBehavior.h"

class FooterSceneInfomationEventObserver : public FooterSceneMainLayerBase {
public:
	/// Links are followed from the first call to the second: when the page is shown, and in its `onExit`.
	void setInfomationEvent();
	void removeInfomationEvent();

protected:
	const Ref<SpPageBehavior> spPageBehavior = SpPageBehavior::create();

	/// A link is being followed. Not every one leaves the page.
	virtual void onFollowLink() {}

	/// Goes to the players' community, which has a program of its own, or a web page.
	void changePageLobi2();

private:
	using Self = FooterSceneInfomationEventObserver;
	struct Link;
	static const Link links[];

	// The functions without a number hear the notice. Those with a 2 come a moment later, the others after a reply.

	void changePageGachaTop() { follow("changePageGachaTop", &Self::changePageGachaTop2); }
	void changePageGachaTop2() { changePageGachaTop3(); }
	void changePageGachaTop3() { setFooterPage(FooterPageID::gachaTop); }

	void changePageQuest() { follow("changePageQuest", &Self::changePageQuest2); }
	void changePageQuest2() { setFooterPage(FooterPageID::questTop); }

	void changePageQuestGaiden() { follow("changePageQuestGaiden", &Self::changePageQuestGaiden2); }
	void changePageQuestGaiden2();

	void changePageDataTransTop() { follow("changePageDataTransTop", &Self::changePageDataTransTop2); }
	void changePageDataTransTop2() { openWithDoor(FooterPageID::transferTop); }

	void changePageOption() { follow("changePageOption", &Self::changePageOption2); }
	void changePageOption2() { openWithDoor(FooterPageID::options); }

	void changePageUnionTop() { follow("changePageUnionTop", &Self::changePageUnionTop2); }
	void changePageUnionTop2();
	void changePageUnionTop3() { openWithDoor(FooterPageID::guildWarTop); }

	void changePageCastleTop() { follow("changePageCastleTop", &Self::changePageCastleTop2); }
	void changePageCastleTop2();
	void changePageCastleTop3() { openWithDoor(FooterPageID::castleTop); }

	void changePageCastleReward() { follow("changePageCastleReward", &Self::changePageCastleReward2); }
	void changePageCastleReward2();
	void changePageCastleReward3();

	void changePageSokkoReward() { follow("changePageSokkoReward", &Self::changePageSokkoReward2); }
	void changePageSokkoReward2();
	void changePageSokkoReward3() { openWithDoor(FooterPageID::guildWarRewards); }

	void changePageExchange() { follow("changePageExchange", &Self::changePageExchange2); }
	void changePageExchange2();
	void changePageExchange3();
	void changePageExchange4() { openWithDoor(FooterPageID::medalExchange); }

	void changePageTokusetu(Object* pageID);
	void changePageTokusetu2();
	void onHttpSuccessSpPage() { openWithDoor(FooterPageID::specialPage); }

	void changePageHoromikReward(Object* questID);
	void changePageHoromikReward2();
	void changePageHoromikReward3() { openWithDoor(FooterPageID::endlessRewards); }

	void changePageLobi() { follow("changePageLobi", &Self::changePageLobi2); }

	void changePageMileTop() { followAction("MILE_TOP"); }
	void onMissionTop() { followAction("MISSION_TOP"); }

	using Step = void (Self::*)();
	void follow(const char* handler, Step next);
	void followWithNumber(const char* handler, const Object* number, int& kept, Step next);
	void followAction(const char* action);
	void openWithDoor(int pageID);

	int spPageID_ = 0, endlessQuestID_ = 0; // of the last links that carried one
};
