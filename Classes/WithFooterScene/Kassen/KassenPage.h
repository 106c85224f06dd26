// The base of the guild war's pages: the way back to its top, and the answers to the rows of its log.
#pragma once

#include "Classes/WithFooterScene/Common/ContestPage.h"
#include "Classes/WithFooterScene/FooterPageID.h"

class KassenPage : public ContestPage {
protected:
	/// The header's panel of the pages below the top, in the colours of the league.
	static const char* getWarPanel();
	/// Fetches the war as it stands now, and opens its top page.
	void backToTop();
	void changeSceneSokkosenTop() { setFooterPage(FooterPageID::guildWarTop); }

	/// Stacks the first entries of the war's log in a panel, from its "img_log_dummy1" on. The panel grows by their
	/// height, which is answered.
	static float addLogRows(Widget* panel, int most);
	static int countLogEntries();
	/// The inner height that a scroll view needs for such a panel.
	static float getLogHeight(const Widget* panel);
	/// From now on the rows' names, cheers and details answer.
	void observeLogRows();

private:
	void button_push_player(Object* notice);
	void button_push_detail(Object* notice);
	void button_push_cheer(Object* notice);
	void onCheerSuccess();
	void checkDialogBeginnerCheer();

	std::string cheeredName_;
};
