/*
 * Ends a run of wins once the player has agreed. ask keeps the callback and the dialog size for
 * the steps that follow: a yes sends the request, and its success brings a notice of the same
 * size, whose answer runs the callback.
 */
#include "Classes/WithFooterScene/Common/Profile/StreakReset.h"

#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/RefusedRequest.h"
#include "model/DeckData.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"

static constexpr int questionMessage = 63, doneMessage = 64;

bool StreakReset::isResetMugenSokko()
{
	// Both must hold: the mode, and a streak of at least 1. A streak of 0 has nothing to lose.
	const QVDataPool& pool = dataPool();
	return pool.isMugen() && pool.getInt("union_win_streak") >= 1;
}

Ref<DialogLayer> StreakReset::createDialog(int message, DialogLayer::Answer onYes) const
{
	return size_ == Dialogs::large ? DialogLayer::createByDataID_Large(message, onYes, {}, nullptr)
	                               : DialogLayer::createByDataID(message, onYes, {}, nullptr);
}

void StreakReset::ask(Callback<> then, Dialogs size)
{
	then_ = then;
	size_ = size;
	if (const auto question = createDialog(questionMessage, {this, &StreakReset::onYes}))
		question->show();
}

void StreakReset::onYes()
{
	QVAPIHelper::callUnionBattleConfirm(false, DeckData::getUseDeckIndex(), true, {this, &StreakReset::onReset},
	                                    {this, &StreakReset::onError}, -1);
}

void StreakReset::onError()
{
	RefusedRequest::explain({this, &StreakReset::onYes}); // the request shows no dialog of its own
}

void StreakReset::onReset()
{
	// Without a notice nobody could answer it, so the callback then runs at once and the caller
	// still goes on.
	ui::playTap();
	if (const auto notice = createDialog(doneMessage, {this, &StreakReset::onDone}))
		notice->show();
	else
		onDone();
}
