/*
 * Runs the chapter buttons and the side-story button of the quest page: which of them show, their
 * pictures, the scroll position and their moves when the list changes. After init, a change goes
 * through leave, beginArriving, arrive and endArriving, in that order. isSide_ tells which side is
 * wanted and wasSide_ which one last finished arriving; the buttons leave only when the two
 * differ. hasLeft_ carries that decision from leave to arrive. Ordinary chapters count from 1, so
 * most loops start there and pass over the side stories.
 */
#include "Classes/WithFooterScene/Quest/Retsuden.h"

#include "Classes/SceneController.h"
#include "Classes/WithFooterScene/Quest/QuestCircle.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "engine/scene/Action.h"
#include "model/ChapterListData.h"
#include "model/QuestEventStatusData.h"
#include "net/QVDataPool.h"
#include "util/comController.h"

using namespace questCircle;

static constexpr int chaptersInView = 4;
static constexpr float buttonStep = 158, specialWay = 320;

// --- chapters --------------------------------------------------------------------------------------------------------

bool Retsuden::isChapter(int chapter)
{
	// During the tutorial no chapter counts as open, so no chapter button shows.
	return !SceneController::sharedController().isTutorial() && ChapterListData::isChapterEnable(chapter);
}

int Retsuden::getChapterNum()
{
	const Dictionary* const chapters = dataPool().getDictionary("pc.chapter_list");
	// The answer is used as an upper bound: 6 entries let the loops visit chapters 1 to 5, and a
	// missing list gives 1, so that they visit none.
	return chapters ? chapters->size() : 1;
}

int Retsuden::getOpenChapterNum()
{
	int count = 0;
	if (const Dictionary* const chapters = dataPool().getDictionary("pc.chapter_list"))
		for (const auto entry : *chapters)
			count += comController::getDictParamInt(as<Dictionary>(entry.value), "open_fg") >= 1;
	return count;
}

std::string Retsuden::getChapterButtonName(int chapter)
{
	// Buttons count from 0 but chapters from 1, so chapter 3 has the button "btn_2". Its picture
	// keeps the chapter's own number, "btn_311_03_on.png".
	return chapter < 0 ? "" : chapter == sideStories ? "btn_special" : format("btn_%d", chapter - 1);
}

std::string Retsuden::getChapterTextureName(int chapter, bool isSelected)
{
	return chapter == sideStories ? "btn_311_retsuden.png"
	                              : format("btn_311_%02d_%s.png", chapter, isSelected ? "on" : "def");
}

bool Retsuden::isDispGaidenBalloon()
{
	return isChapter(sideStories) && QuestEventStatusData::getBalloonText();
}

// --- the buttons -----------------------------------------------------------------------------------------------------

Widget* Retsuden::getButton(int chapter) const
{
	return WidgetTree(layout_).find(getChapterButtonName(chapter));
}

void Retsuden::init(LayoutGroup* layout, Callback<Widget*> onChapter)
{
	layout_ = layout;
	chapterCount_ = getChapterNum();
	// The name is tried with a trailing space and then without. If neither is found, chapters_
	// stays null and scrollToChapter does nothing.
	chapters_ = layout->getByName<ScrollView>("Scroll_chapter ");
	if (!chapters_)
		chapters_ = layout->getByName<ScrollView>("Scroll_chapter");
	// The resting place is noted before any move, since arrive builds its start from it.
	if (const Widget* const special = getButton(sideStories))
		specialPlace_ = special->getPosition();

	// Ends at the first chapter without a button, so the names in the layout must have no gap. The
	// tag is the chapter that the tap handler reads.
	for (int chapter = 0; Widget* const button = getButton(chapter); ++chapter) {
		button->setTag(chapter);
		button->setTap(onChapter);
		button->setVisible(isChapter(chapter));
		if (chapter == sideStories || !isChapter(chapter))
			continue;
		const Ref<ChapterListData> data = ChapterListData::createWithChapterID(chapter);
		// One icon serves both marks, and "new" wins when both flags are set.
		UIWidgetUtil::setVisible(button, "img_icon", data->getNewFg() >= 1 || data->getClearFg() >= 1);
		UIWidgetUtil::setImage(button, "img_icon", data->getNewFg() >= 1 ? "icon_new.png" : "icon_clear.png",
		                       PictureFrom::frame);
	}
	showArrows(false);
	UIWidgetUtil::setVisible(layout, "img_event", false);
}

int Retsuden::choose(int button)
{
	// A tap on an ordinary chapter leaves the bar where the player scrolled it; the side-story
	// button lets it jump to the remembered chapter.
	keepsScroll_ = button != sideStories;
	// The side-story button works both ways: with chapter 3 remembered, the first tap opens the
	// side stories and the next one answers 3.
	return button == sideStories && isSide_ ? remembered_ : button;
}

void Retsuden::setChapter(int chapter, std::string_view title)
{
	// The side stories are not remembered, or their button would have no chapter to return to.
	if (chapter != sideStories)
		remembered_ = chapter;
	UIWidgetUtil::setLabel(WidgetTree(layout_).find("img_title"), "txt_title", title);
}

void Retsuden::updateButtonHen(int currentChapter)
{
	for (int chapter = 1; chapter < chapterCount_; ++chapter)
		if (auto* const button = as<Button>(getButton(chapter)))
			button->setNormalPicture(getChapterTextureName(chapter, chapter == currentChapter), PictureFrom::frame);
}

void Retsuden::showChapters(bool visible)
{
	// Closed chapters stay hidden even when visible is true; setChaptersTouchable keeps the same
	// rule.
	for (int chapter = 1; chapter < chapterCount_; ++chapter)
		if (Widget* const button = getButton(chapter))
			button->setVisible(visible && isChapter(chapter));
}

void Retsuden::setChaptersTouchable(bool touchable)
{
	for (int chapter = 1; chapter < chapterCount_; ++chapter)
		if (Widget* const button = getButton(chapter))
			button->setTouchable(touchable && isChapter(chapter));
}

void Retsuden::showArrows(bool visible)
{
	UIWidgetUtil::setVisible(layout_, "img_left", visible);
	UIWidgetUtil::setVisible(layout_, "img_right", visible);
}

void Retsuden::scrollToChapter()
{
	// Taken and cleared before the early return, so it holds for one change of the list only.
	const bool keepsScroll = std::exchange(keepsScroll_, false);
	const int open = getOpenChapterNum();
	if (!chapters_ || open <= chaptersInView)
		return;
	const Size view = chapters_->getSize();
	// The width is the view plus one step for each chapter beyond four: 7 chapters add 3 * 158 =
	// 474.
	chapters_->setInnerSize({float(chapterCount_ - chaptersInView) * buttonStep + view.width, view.height});
	// Moving the inner part left brings later chapters into view: an offset of 2 gives -316.
	if (!keepsScroll)
		chapters_->getInner()->setPositionX(-float(getChapterOffset(remembered_, open)) * buttonStep);
}

// --- leaving and arriving --------------------------------------------------------------------------------------------

void Retsuden::leave()
{
	// Going from one chapter to another on the same side moves no buttons. Before the first
	// arrival wasSide_ is empty and equals neither value, so the first list always passes.
	if (wasSide_ == isSide_)
		return;
	hasLeft_ = true;
	setChaptersTouchable(false);
	// The chapters stay visible to fade out only on the way from them to the side stories. On the
	// way back, and the first time, there is nothing to fade.
	showChapters(isSide_ && wasSide_.has_value());
	showArrows(false);
	UIWidgetUtil::setVisible(layout_, "img_event", false);

	float delay = 0;
	for (int chapter = 1; chapter < chapterCount_; ++chapter)
		if (Widget* const button = getButton(chapter); button && isChapter(chapter))
			button->runAction(sequence(wait(std::exchange(delay, delay + stagger)), fadeOut(slideSeconds)));
	if (Widget* const special = getButton(sideStories)) {
		UIWidgetUtil::setVisible(special, "img_icon", false);
		special->runAction(easeIn(moveBy(slideSeconds, {specialWay, 0}), easing));
	}
}

void Retsuden::beginArriving()
{
	if (auto* const special = as<Button>(getButton(sideStories))) {
		// The picture names where the button leads next, so it is changed here, between leaving
		// and arriving.
		const std::string name = isSide_ ? "btn_311_retsuden" : "btn_311_gaiden";
		special->setNormalPicture(name + ".png", PictureFrom::frame);
		special->setDisabledPicture(name + "_no.png", PictureFrom::frame);
	}
	// Touch stays off until endArriving, so a chapter cannot be tapped halfway through a change.
	setChaptersTouchable(false);
	showChapters(!isSide_);
	if (isSide_)
		showArrows(false);
	else
		scrollToChapter();
}

void Retsuden::arrive()
{
	// Without a leave before it there is nothing to bring back; clearing the flag keeps the next
	// call from repeating the move.
	if (!std::exchange(hasLeft_, false))
		return;
	if (Widget* const special = getButton(sideStories)) {
		// The leaving move is stopped and the start set from specialPlace_, so that moving back by
		// the same 320 ends exactly at the resting place, even if leaving was cut short.
		special->stopAllActions();
		special->setPosition(specialPlace_ + Point{specialWay, 0});
		special->runAction(easeOut(moveBy(slideSeconds, {-specialWay, 0}), easing));
	}
	float delay = 0;
	// The last chapter fades in first, the reverse of leaving. With the side stories the condition
	// fails at once and no chapter appears.
	for (int chapter = chapterCount_ - 1; chapter >= 1 && !isSide_; --chapter)
		if (Widget* const button = getButton(chapter); button && isChapter(chapter)) {
			button->stopAllActions();
			button->setOpacity(0);
			button->runAction(sequence(wait(std::exchange(delay, delay + stagger)), fadeIn(slideSeconds)));
		}
}

void Retsuden::endArriving()
{
	// Noted even when the method returns early, since the next leave compares against it. The side
	// stories then keep the balloon, the arrows and the chapter buttons off.
	wasSide_ = isSide_;
	if (isSide_)
		return;
	UIWidgetUtil::setVisible(layout_, "img_event", isDispGaidenBalloon());
	UIWidgetUtil::setLabel(layout_, "txt_event", QuestEventStatusData::getBalloonText());
	const Ref<ChapterListData> side = ChapterListData::createWithChapterID(sideStories);
	UIWidgetUtil::setVisible(getButton(sideStories), "img_icon", side && side->getNewFg() >= 1);
	setChaptersTouchable(true);
	// The same limit as in scrollToChapter: with 4 open chapters there is nothing to scroll and no
	// arrow, with 5 there is.
	showArrows(getOpenChapterNum() > chaptersInView);
}
