// The editor before a battle. The borrowed helper waits beside the grid; once he is placed, the battle can begin. It
// begins behind the loading door, with the request that suits the chosen kind of battle.
#pragma once

#include "Classes/WithFooterScene/Busyou/Formation/FormationLayerBase.h"

class ProgressLoadingLayer;
enum class ProgressLoadingEvent;

class FormationLayerHelper : public FormationLayerBase {
public:
	static Ref<FormationLayerHelper> create() { return createEditor<FormationLayerHelper>(SCENE::beforeBattle); }
	bool init() override;

	int getClassID() const override { return 1; }
	/// One of the battle cries.
	static void pushstartsoundplay();

	void onExit() override;
	bool touchBegan(Touch& touch) override;
	void keyBackClicked() override;

protected:
	void initLayer() override;
	void initBusyouAll() override;
	void updateLayer() override;
	int getExtraEffectType() const override;
	Ref<BusyouSelectLayer> createInstance_busyou_select() override;
	void shortPressedLP(Object* object) override;
	void touchBeganBusyou() override;
	void touchMoveEndBusyou() override;
	void finishSend() override;

	/// The helper waits; he has been placed.
	virtual void helperInit();
	virtual void helperOK();
	virtual void helperOKButton();
	virtual void onBattleStart();
	virtual void onBattleStartOK();
	virtual void callKassen(int attackType);

private:
	/// None when no helper was chosen, or the list of helpers lacks him.
	static std::optional<UnitData> getHelperCard();
	bool checkDeckCost() const;
	static void popupDeckCostOver();
	void onHelperSelect();
	void startTipsLoading();
	void onDoorLoadingEvent(ProgressLoadingLayer* door, ProgressLoadingEvent event);
	void callQuest();
	void callCastle();

	void callStartQuestSuccess() { enterBattle("クエストデータ取得成功"); }
	void callStartKassenSuccess() { enterBattle("合戦データ取得成功"); }
	void callStartCastleSuccess() { enterBattle("攻城戦データ取得成功"); }
	static void enterBattle(const char* logLine);

	// A failed start of a war or a siege leads back to its page, with its state fetched anew.
	void callStartQuestFailed();
	void callStartKassenFailedReset();
	void callStartKassenFailed();
	void callStartCastleFailed();
	void onKassenIndexHttpSuccess();
	void onKassenIndexHttpError();
	void onRaidIndexHttpSuccess();
	void onRaidIndexHttpError();
	/// Opens the loading door again: the player stays on this page.
	void closeDoorLoading();

	bool isStartRequested_ = false, isHelperDragged_ = false;
};
