// The result of a quest: money and experience count up, cards and items slide in, new cards are presented. At the end
// the player may swipe between cards and items.
#pragma once

#include "Classes/battle/Result/BattleResult.h"

#include <deque>

class ResultPanelParts;

class QuestResult : public BattleResult {
public:
	static Ref<QuestResult> create();

	bool touchBegan(Touch& touch) override;
	void touchMoved(Touch& touch) override;
	void touchEnded(Touch& touch) override;
	void touchCancelled(Touch& touch) override { touchEnded(touch); }

private:
	enum class Step { building, counting, cards, items, newCards, done };
	enum class DropMode { sliding, cards, items };

	void settingResultView() override;
	void goNextScene() override;
	void skip() override;
	bool isDone() const override { return stage_ == Step::done; }

	static int getRewardMoney();
	static int getClearGetMoney();
	void settingMoney();
	void settingCardPanel();
	void settingItemPanel();
	/// False when the layout has no more places.
	bool place(const char* places, ResultPanelParts* panel, std::vector<Weak<ResultPanelParts>>& placed);
	void settingButtons();

	void animationStart0();
	void animationStart1();
	void updateAnime1();
	bool updateGetMoney();
	void animationStart2();
	void viewCardFunc();
	void viewCardFunc2();
	void animationStart3();
	void viewItemFunc();
	void animationStart4();
	void viewNewCardDetail();
	void viewNewCardDetailClose(Node* popup);
	void viewBtnFunc2();

	void button_push_dropmode_left() { slideByButton(DropMode::cards); }
	void button_push_dropmode_right() { slideByButton(DropMode::items); }
	void slideByButton(DropMode from);
	/// To their places in a view, and so far beside them.
	void movePanels(DropMode view, float offset, float seconds);
	void dropItemModeChangedToBusyou() { setDropMode(DropMode::cards); }
	void dropItemModeChangedToItem() { setDropMode(DropMode::items); }
	void setDropMode(DropMode mode);

	Step stage_ = Step::building;
	bool isTouchable_ = true;

	CountUp money_{se::coinCount, 20};
	bool isMoneyCounted_ = false;

	std::vector<Weak<ResultPanelParts>> cardPanels_, itemPanels_;
	std::deque<int> newCards_;

	DropMode dropMode_ = DropMode::sliding;
	std::optional<float> dragStart_;
	float dragOffset_ = 0;
};
