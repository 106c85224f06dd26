// The two lessons in the deck editor: a finger points at the one cell that answers, and the list that opens has one
// card to choose. Nothing is saved; the server makes the same change when it hears of the progress.
#pragma once

#include "Classes/Tutorial/Guide/TutorialArrowLayer.h"
#include "Classes/WithFooterScene/Busyou/Formation/BusyouFormationLayer.h"

class TutorialFormationLayer : public FormationLayerBase {
public:
	void onEnter() override;
	bool touchBegan(Touch& touch) override;
	void popup_busyou_info_withAreaIndex(int) override {}

protected:
	/// The screen is locked; the card stands in its cell.
	virtual void onLessonBegins() = 0;
	virtual void onPlaced() = 0;
	void pointAt(int cell);

	void initLayerDeckName() override {}
	void updateLayer() override;
	void shortPressedLP(Object* object) override;
	void longPressedLP(Object*) override {}
	Ref<BusyouSelectLayer> createInstance_busyou_select() override;
	void onBusyouSelectDecide(BusyouSelectLayer* picker) override;

private:
	const Ref<TutorialArrowLayer> finger_ = TutorialArrowLayer::create();
	int lessonCell_ = FormationAreaIndex::none;
};

/// The second drawn warlord goes into the middle.
class Tutorial404FormationLayer : public TutorialFormationLayer {
	void onLessonBegins() override;
	void onPlaced() override;
	void onFinishMessage();
};

/// The third one is looked at, goes to the front, and shows a skill at work.
class Tutorial502FormationLayer : public TutorialFormationLayer {
	/// The newest card that is in no deck, or 0.
	static int getAddBusyouCardID();

	void onLessonBegins() override;
	void onFinishMessage1();
	void onBusyouDetailEnd();
	void onPlaced() override;
	void onTutoSkillButton();
	void onFinishMessage2();
};

/// The hub's page around a lesson.
template <class Lesson>
class TutorialBusyouFormationLayer : public BusyouFormationLayer {
	Ref<FormationLayerBase> createFormationLayer() override
	{
		return FormationLayerBase::createEditor<Lesson>(FormationLayerBase::SCENE::deckEditor);
	}
};
using Tutorial404BusyouFormationLayer = TutorialBusyouFormationLayer<Tutorial404FormationLayer>;
using Tutorial502BusyouFormationLayer = TutorialBusyouFormationLayer<Tutorial502FormationLayer>;
