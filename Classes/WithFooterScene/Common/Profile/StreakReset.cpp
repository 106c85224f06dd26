#include "Classes/WithFooterScene/Common/Profile/StreakReset.h"

#include "Classes/layer/DialogLayer.h"
#include "model/DeckData.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"

static constexpr int questionMessage = 63, doneMessage = 64;

bool StreakReset::isResetMugenSokko()
{
	const QVDataPool& pool = QVDataPool::getInstance();
	return pool.isMugen() && pool.getInt("union_win_streak") >= 1;
}

void StreakReset::ask(Callback<> then)
{
	then_ = then;
	if (const auto dialog = DialogLayer::createByDataID(questionMessage, {this, &StreakReset::onYes}, {}, nullptr))
		dialog->show();
}

void StreakReset::onYes()
{
	QVAPIHelper::callUnionBattleConfirm(false, DeckData::getUseDeckIndex(), true, {this, &StreakReset::onReset}, {},
	                                    -1);
}

void StreakReset::onReset()
{
	if (const auto dialog = DialogLayer::createByDataID(doneMessage, {this, &StreakReset::onDone}))
		dialog->show();
}
