// The list of helpers in the server's order. Only the first one can be chosen, and the list stands still.
#pragma once

#include "Classes/Tutorial/Guide/TutorialArrowLayer.h"
#include "Classes/WithFooterScene/Quest/QuestSukettoSelectLayer.h"

class TutorialForeignPlayerList : public ForeignPlayerList {
public:
	void onEnter() override;
};

class TutorialForeignPlayerListPartsData : public ForeignPlayerListPartsData {
protected:
	void updateLayerControl(Widget* row, int index) override;
	void onPlayerName() override {}
	void onBusyou() override {}
};

class TutorialQuestSukettoSelectLayer : public QuestSukettoSelectLayer {
public:
	void onEnter() override;
	/// Keeps the finger on the first row.
	void update(float seconds) override;

protected:
	Ref<ForeignPlayerList> createInstanceForeignPlayerList(Size size, Point position, Widget* controls) override;
	Ref<ForeignPlayerListPartsData>
	createInstanceForeignPlayerListPartsData(Dictionary* helper, ForeignPlayerListPartsData::Select select) override;
	void onSelectSuketto(ForeignPlayerListPartsData* helper) override;

private:
	void beginPointing();

	const Ref<TutorialArrowLayer> finger_ = TutorialArrowLayer::create();
};
