// The base of all pages of the hub.
//
//     class OptionLayer : public FooterSceneMainLayerBase {
//     public:
//         bool init() override;   // first FooterSceneMainLayerBase::init()
//     };
//
// PageFactory.cpp has a table of all pages; it makes them with their default constructor. `init` finds the hub and the
// page's numbers in place, `onEnter` also the parameters. A page enters before the old one has left: what it does to
// the header in `onEnter` is done after the old page's `onEnter`, but before its `onExit`.
#pragma once

#include "engine/scene/Layer.h"
#include "engine/ui/Widget.h"
#include "util/Game.h"

class WithFooterScene;

class FooterSceneMainLayerBase : public TintLayer {
public:
	bool init() override;

	// --- what pages override -----------------------------------------------------------------------------------------

	virtual void setParam(Dictionary* param) { param_ = param; }
	/// A button of the footer wants to go to that page; false stays.
	virtual bool touchesFooterButton(int, Dictionary*) { return true; }
	/// The hub asks the page to refresh itself.
	virtual void updateMainLayerView() {}
	/// There is news in the chat, or no longer.
	virtual void setChatBlink(bool) {}

	// --- what they find ----------------------------------------------------------------------------------------------

	void setWithFooterScene(WithFooterScene* hub);
	WithFooterScene* getWithFooterScene() const;
	/// What the page was opened with, or null.
	Dictionary* getParam() const { return param_.get(); }
	void setWithFooterSceneNowPageID(int pageID) { nowPageID_ = pageID; }
	int getWithFooterSceneNowPageID() const { return nowPageID_; }
	/// The page before this one; 0 when the footer opened this one.
	void setWithFooterSceneBeforePageID(int pageID) { beforePageID_ = pageID; }
	int getWithFooterSceneBeforePageID() const { return beforePageID_; }

	// --- what they do ------------------------------------------------------------------------------------------------

	/// Shows another page.
	void setFooterPage(int pageID, Dictionary* param = nullptr);
	/// Shows and fills a panel of the header, and answers it. Without a page the way back stays as it is.
	Widget* showHeader(std::string_view panel, std::optional<int> backPageID = {});

	/// A busy overlay that belongs to the page.
	void showProgress(std::string_view text);
	void removeProgress();

	/// Give the header's back button and its refresh after a purchase back, on leaving. What another page has set there
	/// stays.
	void resetBackButtonCallback();
	void resetCardMaxUpCallback();
	/// Is that the page itself, or something that hangs on it?
	bool isOwn(const Object* target) const;

	/// False while the page itself is busy, with a request or a show: it hears the back key and does nothing. Popups
	/// need no word from the page, they hold a BackKeyBlock.
	void allowBackKey(bool allowed) { backKeyEnable_ = allowed; }
	/// Does what a tap on the header's back button does; at home it asks whether to end the application.
	void keyBackClicked() override;

private:
	static constexpr int progressTag = 918273;

	Weak<WithFooterScene> withFooterScene_;
	Ref<Dictionary> param_;
	int nowPageID_ = -1, beforePageID_ = -1;
	bool backKeyEnable_ = true;
};
