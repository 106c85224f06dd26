/*
 * Names the ranking after its quest's section, or by a general title if the pool lacks it.
 */
#include "Classes/WithFooterScene/Ranking/RankingLayerEndless.h"

#include "net/QVDataPool.h"

std::string RankingLayerEndless::getShortTitleName() const
{
	return dataPool().getString(format("st.scenario_data.%d.section_name", getQuestID())).value_or("ほろ記クエスト");
}
