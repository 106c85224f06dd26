// Card lists in which a finger points at the one tile that answers.
#pragma once

#include "Classes/Tutorial/Guide/TutorialArrowLayer.h"
#include "Classes/Tutorial/Guide/TutorialUtil.h"
#include "Classes/WithFooterScene/Busyou/Formation/BusyouSelectLayer.h"
#include "Classes/WithFooterScene/Busyou/Select/BusyouSelectCardsUIWidget.h"

template <class List>
class TutorialCardList : public List {
public:
	/// The tile's place; below 0 it is the first card that can be chosen.
	explicit TutorialCardList(int position = -1) : position_(position) {}
	void onEnter() override;

protected:
	void longPressedLP(Object*) override {}
	bool isRightTile() const { return tile_ && this->pressedTile_ == tile_.get(); }

	const Ref<TutorialArrowLayer> finger_ = TutorialArrowLayer::create();
	TutorialUtil::Buttons locked_;

private:
	int position_;
	Weak<CardWidget> tile_;
};

class TutorialBusyouSelectUIWidget : public TutorialCardList<BusyouSelectUIWidget> {
protected:
	void shortPressedLP(Object*) override;
};

/// For a fusion's base, which is chosen by way of its details.
class TutorialBusyouSelectUIWidgetGousei : public TutorialCardList<BusyouSelectUIWidget> {
public:
	using TutorialCardList::TutorialCardList;

protected:
	void shortPressedLP(Object*) override;
};

/// For its material; the finger goes on to the button that confirms it.
class TutorialBusyouSelectCardsUIWidget : public TutorialCardList<BusyouSelectCardsUIWidget> {
public:
	using TutorialCardList::TutorialCardList;
	void onExit() override;

protected:
	void shortPressedLP(Object*) override;
};

class TutorialBusyouSelectLayer : public BusyouSelectLayer {
protected:
	Ref<BusyouSelectUIWidget> createInstanceBusyouSelectUIWidget() override { return new TutorialBusyouSelectUIWidget; }
};
