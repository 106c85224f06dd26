// The base of the pages of guild war, castle siege and their rewards: one layout, a panel of the header, and the few
// roads that all of them have. On leaving, a page gives back the header's back button and stops observing.
#pragma once

#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"
#include "Classes/kamostudioUtil/Shows.h"
#include "Classes/kamostudioUtil/WidgetTree.h"

class FooterSceneHeader;

class ContestPage : public FooterSceneMainLayerBase {
public:
	void onExit() override;

protected:
	/// Room below a list, so that its end can be scrolled clear of the footer.
	static constexpr float footerRoom = 108;

	// --- building ---

	/// By a name as getLayoutFile takes it.
	void loadLayout(std::string_view name);
	/// Null for what the layout lacks.
	Widget* find(std::string_view name) const { return WidgetTree(group_).find(name); }
	/// An armature that loops on a widget.
	void addLoop(std::string_view widget, shows::Folder folder, std::string_view armature, std::string_view movement,
	             int z = 0);
	/// Without a callback the back button opens `backPage`.
	void setHeader(std::string_view panel, int backPage, Callback<FooterSceneHeader*> onBack = {});
	FooterSceneHeader* getHeader() const;

	/// "begin 〜 end" of two times in the pool, as that EpochFormatType; none when either is missing.
	static std::optional<std::string> getPeriod(std::string_view begin, std::string_view end, int form,
	                                            const char* between = " 〜 ");

	// --- roads ---

	/// For the end of a request: `{this, &Page::open<FooterPageID::guildLog>}`.
	template <int pageID>
	void open()
	{
		setFooterPage(pageID);
	}
	/// Fetches a player and opens his profile; `kind` is a GuildUserDetailLayer::Kind.
	void showProfile(const std::string& playerID, int kind);
	/// Fetches another guild and opens its page.
	void showGuild(const std::string& guildID);
	/// The picture book's popup, one at a time.
	void showCard(int cardID);
	/// The same for the notice of a reward row.
	void detail_button_push(Object* notice);

	/// For a back button that sends a request: true once after it has been allowed, and never while the hub is busy.
	bool takeBack();
	void allowBack() { isBackUsable_ = true; }
	void allowBackSoon() { scheduleOnce({this, &ContestPage::allowBack}, 0.1f); }

	Ref<LayoutGroup> group_;

private:
	void onProfile();
	void popupBusyouInfoOK();

	Weak<Node> cardPopup_;
	int profileKind_ = 0;
	bool isBackUsable_ = false;
};
