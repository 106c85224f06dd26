// The hub's page on which one warlord, the base, is strengthened, evolved or taught a skill at the cost of other cards.
// It computes no result itself: whenever the materials change it asks the server for a plan, and shows that.
#pragma once

#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"
#include "Classes/kamostudioUtil/LongPressHelper.h"
#include "model/CardData.h"

class BusyouSelectCardsUIWidget;
class BusyouSelectUIWidget;
class GouseiHidenReleaseLayer;
class MixLayerBase;

class BusyouGouseiLayer : public FooterSceneMainLayerBase, public LongPressHelper {
public:
	enum class MODE { kyouka = 0, sinka = 1, keishou = 2 };

	/// Both before `init`. Without a start card the page opens on the choice of a base.
	virtual void setGouseiMode(MODE mode) { mode_ = mode; }
	void setStartBaseCardID(int cardIndex) { startBaseCard_ = cardIndex; }
	bool isStartBaseCardID() const { return startBaseCard_ > 0; }

	BusyouGouseiLayer();
	~BusyouGouseiLayer() override;
	bool init() override;
	void onEnter() override;
	void onEnterTransitionDidFinish() override;
	void onExit() override;
	void update(float seconds) override { updateLP(seconds); }

protected:
	using Cards = std::vector<int>;

	// --- choosing (BusyouGouseiLayer.cpp) ---

	/// Neither is initialised yet.
	virtual Ref<BusyouSelectUIWidget> createInstanceBusyouSelectUIWidget();
	virtual Ref<BusyouSelectCardsUIWidget> createInstanceBusyouSelectCardsUIWidget();
	virtual void popup_busyou_base();
	/// A base was picked.
	virtual void shortPressedCallback();
	virtual void popup_busyou_material(int slot);
	virtual void callPlan();
	virtual void onCallPlanHttpSuccess();
	void setBaseCardData(int cardIndex);
	void clearSelectCards();
	/// The materials, for a request.
	Ref<Array> createSelectCards() const;

	void shortPressedLP(Object*) override { popup_busyou_base(); }
	void longPressedLP(Object*) override;
	virtual void popup_busyou_info();

	// --- fusing ---

	virtual void onKyoukaStart() { start(); }
	virtual void onSinkaStart() { start(); }
	/// Asks the player, then `exec`.
	virtual void checkAndExec();
	void exec();
	/// Keeps the cards as they are now, for the show: the reply changes the pool.
	void moveDataPoolCardTemp();
	/// The request, the show after its reply, and the page after the show.
	virtual void callKyouka();
	void beginKyouka();
	virtual void endKyouka() { endFusion(); }
	virtual void callSinka();
	void beginSinka();
	virtual void endSinka() { endFusion(); }

	// --- the three panels (BusyouGouseiLayerPanels.cpp) ---

	void updateLayer();
	/// Of the present mode.
	Widget* getPanel() const;
	int calcNeedCoin() const;
	int calcGetExp(const Cards& materials) const;
	int calcOobanMix() const;

	MODE mode_ = MODE::kyouka;
	Ref<LayoutGroup> group_;

private:
	void initLayer();
	void initPanel(MODE mode, const Widget* tileTemplate);
	void onTab(Widget* tab);
	void setMode(MODE mode);
	void onHeaderBack();
	void onBaseTouch(Widget* card, TouchPhase phase, Touch* touch) { followTouchLP(card, phase, touch); }
	void onDetailClose();
	void onCancel();
	void onToggleDisplay();

	void openPicker(BusyouSelectUIWidget* picker);
	void closePicker();
	void onAddMateBusyou(Widget* slot);
	void selectCardsCallback();
	void selectCardsOKCallback();

	void start();
	void onHidenStart() { start(); }
	void callHiden();
	void beginHiden();
	void endHiden() { endFusion(); }
	void endFusion();
	void beginShow(const Ref<MixLayerBase>& show, Callback<Node*> end);
	void onHidenRelease();
	void popup_release();
	void button_release_yes();
	void button_release_no();

	Widget* getPanel(MODE mode) const;
	void showTabs();
	/// The base as it would be: the plan, or without one the base itself.
	Ref<CardData> getAfter() const;
	void setKyoukaStatusParam(const CardData& after);
	void showGrowth();
	void showExperience(const CardData& after);
	void showMaterials();
	void updateLayerHiden();

	int startBaseCard_ = 0;
	Ref<CardData> base_;
	Cards materials_;
	bool hasPlan_ = false; // for this base and these materials
	bool showsGrowth_ = false;
	Ref<Dictionary> baseBefore_;
	Ref<Array> materialsBefore_;

	Weak<BusyouSelectUIWidget> basePicker_;
	Weak<BusyouSelectCardsUIWidget> materialPicker_;
	Weak<LayoutGroup> pickerGroup_;
	Weak<GouseiHidenReleaseLayer> releasePopup_;
};
