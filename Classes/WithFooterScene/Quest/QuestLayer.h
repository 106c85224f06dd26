// The quest page: the sections of a chapter, or the quests of a section, as rows that ride on an arc. Choosing a quest
// fetches the helpers and leads on to them; an endless section opens a window of its own.
//
// Whenever the list changes, the old rows leave, the page waits for the server if it must, and the new rows arrive.
#pragma once

#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"
#include "Classes/WithFooterScene/Quest/QuestLayerParts.h"
#include "Classes/WithFooterScene/Quest/Retsuden.h"

#include <array>

class FooterSceneHeader;
class kamostudioBasePopup;

class QuestLayer : public FooterSceneMainLayerBase {
public:
	/// It opens with the side stories; before `init`.
	void setIsStartGaiden(bool start) { isStartGaiden_ = start; }
	bool isStartGaiden() const { return isStartGaiden_; }

	bool init() override;
	void onEnter() override;
	void onEnterTransitionDidFinish() override;
	void onExit() override;
	void update(float seconds) override;
	void keyBackClicked() override;

	/// Rows stand still and can be pressed.
	bool isAtRest() const { return circle_ == Circle::idle; }

	/// The points that have grown back by now, and the seconds to the next one (-1 when they are full).
	static int getNowAP();
	static int getNowAPTimeSec();
	static bool checkAP(int cost) { return getNowAP() >= cost; }
	/// The warlords fit into their box.
	static bool checkCardNum();
	static std::string getHeaderChapterTextureName(int chapter);

	/// Opens the advice for beginners. No button of the page is bound to it.
	void button_push_beginner();

protected:
	static constexpr int sectionList = -1;

	virtual void initLayer();
	/// Chooses the first list, by the page from which the player comes.
	virtual void setInitScenario();
	/// Makes the widgets of the rows.
	virtual void setScrollLayer();
	/// The new rows have just begun to arrive.
	virtual void actionCircleInOneFrame() {}
	/// The button's tag is the row.
	virtual void onButtonCircleButton(Widget* button);
	/// When the gauge has run down.
	virtual void nextScene();

	/// Shows the quests of that section, or the chapter's `sectionList`.
	void setScenario(int chapter, int section);
	int getCurrentChapter() const { return chapter_; }
	/// Null outside the list.
	QuestLayerPartsBase* getParts(int row) const;
	Widget* getRowWidget(int row) const;

	void setApCost(int points) { apCost_ = points; }
	/// Lets the cost run out of the header's gauge.
	void useGauge();
	/// Off while the page is on its way to another one.
	void setTransitionTouch(bool on);

private:
	enum class MODE_SELECT { sections = 1, quests = 2 };
	enum class Circle { idle, leaving, waiting, arriving };
	enum class Gauge { idle, running, done };

	FooterSceneHeader& getHeader() const;
	void updateLayer();
	void updateParts();
	void dimRows();
	void applySelectMode();
	void updateGauge();
	void setCircleTouch(bool on);
	void enableTouch(bool enable);

	// --- changing the list ---
	void onButtonHen(Widget* button);
	void onBack();
	void callGetQuestList(int chapter);
	void onQuestListSuccess();
	void onQuestListError();
	/// Those on the screen, from the top.
	std::vector<Widget*> getShownRows() const;
	void placeOnArc(float offset);
	/// Answers how long they take.
	float slideRows(bool out);
	void actionCircleOut();
	void actionCircleWait();
	void actionCircleInBegin();
	void actionCircleIn();
	void actionCircleInEnd();

	// --- setting out (QuestLayerSortie.cpp) ---
	void selectCircleButton(int row);
	void keepChoice(int section, int quest, bool isEndless);
	/// False when a popup about the warlords' box or the points stands in the way.
	bool canSetOut();
	void getHelperList(Callback<> onSuccess, Callback<> onError);
	void onHelperListSuccess();
	void onEndlessHelperListSuccess();
	void onHelperListError();
	void onEndlessHelperListError();
	void onRequestError() { setTransitionTouch(true); }
	void openEndlessQuestDialog(bool isOpen);
	void onEndlessButton(int button);
	void onEndlessRanking();
	void onEndlessRewards();

	// --- windows over the page (QuestLayerWindows.cpp) ---
	/// Its buttons count from 1. False when it is open already.
	bool openWindow(int tag, const char* layout, std::initializer_list<const char*> buttons, Callback<int> onButton);
	void onWindowButton(Object* button);
	void closeWindow();
	void openBeginnerPopUp();
	void onAdvice(int button);
	void followAdvice();
	void openAdvisedPage();

	Ref<LayoutGroup> layout_;
	Ref<ScrollView> list_;
	std::array<Ref<Widget>, QuestLayerPartsBase::kindCount> templates_;
	int rowStep_ = 0;
	float arcCenterY_ = 0;
	Retsuden retsuden_;

	QuestLayerPartsBase::List parts_;
	std::vector<Ref<Widget>> rows_;
	MODE_SELECT mode_ = MODE_SELECT::sections;
	int chapter_ = -1;     // that is shown, or has been asked for
	int heldChapter_ = -1; // whose lists the pool holds
	int requestedSection_ = sectionList;
	Circle circle_ = Circle::idle;
	bool isStartGaiden_ = false;

	int apCost_ = 0;
	Gauge gauge_ = Gauge::idle;
	int gaugeStart_ = 0, gaugeFrame_ = 0;

	Weak<kamostudioBasePopup> window_;
	Callback<int> onWindowButton_;
	int advisedPage_ = 0;
	bool transitionTouch_ = true, circleTouch_ = true;
	Ref<Node> inputBlock_;
};
