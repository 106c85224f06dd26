// The quest page's row of chapters, and the button that changes between them and the side stories (chapter 0).
//
// It moves in step with the page's rows: they leave, and after the new ones are made they arrive in three steps.
#pragma once

#include "engine/ui/LayoutGroup.h"
#include "engine/ui/ScrollView.h"
#include "util/Game.h"

class Retsuden {
public:
	static constexpr int sideStories = 0;

	/// Does the player have it open? In the first tutorial none is.
	static bool isChapter(int chapter);
	/// How many chapters there are, and how many are open; the side stories, chapter 0, count as one.
	static int getChapterNum();
	static int getOpenChapterNum();
	static std::string getChapterButtonName(int chapter);
	static std::string getChapterTextureName(int chapter, bool isSelected);

	/// An event among the side stories has something to say on their button.
	static bool isDispGaidenBalloon();

	/// The buttons call with their chapter as the tag.
	void init(LayoutGroup* layout, Callback<Widget*> onChapter);

	/// Which chapter a press on that chapter's button asks for: the side stories' button leads there and back.
	int choose(int button);
	/// The chapter that is to arrive.
	void setMode(int chapter) { isSide_ = chapter == sideStories; }
	/// The chapter that has arrived.
	void setChapter(int chapter, std::string_view title);
	void updateButtonHen(int currentChapter);

	void leave();
	void beginArriving();
	void arrive();
	void endArriving();

private:
	Widget* getButton(int chapter) const;
	void showChapters(bool visible);
	void setChaptersTouchable(bool touchable);
	void showArrows(bool visible);
	void scrollToChapter();

	Weak<LayoutGroup> layout_;
	Weak<ScrollView> chapters_;
	Point specialPlace_;
	int chapterCount_ = 1;
	int remembered_ = 1; // the last regular chapter
	bool isSide_ = false;
	std::optional<bool> wasSide_; // when the rows last arrived
	bool hasLeft_ = false, keepsScroll_ = false;
};
