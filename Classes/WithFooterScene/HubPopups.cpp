/*
 * Makes the hub's popups through a table of functions, so that callers needn't know the features
 * behind them. create looks up the row, show also hangs the result into the running scene under
 * the row's tag, and replace swaps a row's function for all later calls.
 */
#include "Classes/WithFooterScene/HubPopups.h"

#include "Classes/layer/DialogLayer.h"
#include "engine/scene/Stage.h"

#include <array>

namespace {

struct Row {
	const char* name;
	int tag; // in the running scene
	HubPopups::Make make;
};

/// In the order of HubPopups::Kind.
std::array rows{
    Row{"own profile", -1, nullptr},  Row{"profile", -1, nullptr},     Row{"skill tree", 7514, nullptr},
    Row{"skill tips", 7564, nullptr}, Row{"AP recovery", -1, nullptr}, Row{"BP recovery", -1, nullptr},
    Row{"deck list", -1, nullptr},
};

} // namespace

Ref<Node> HubPopups::create(Kind kind, FooterSceneHeader* header)
{
	// Kind is used as the index, so a new kind needs its row at the same place. at() throws for a
	// number beyond the table.
	const Row& row = rows.at(kind);
	if (!row.make) {
		LOG_WARNING("The popup \"%s\" doesn't exist yet", row.name);
		return nullptr;
	}
	return row.make(header);
}

Ref<Node> HubPopups::show(Kind kind, FooterSceneHeader* header)
{
	const Ref<Node> popup = create(kind, header);
	if (popup)
		Stage::get().getRunningScene()->addChild(popup, 0, rows.at(kind).tag);
	return popup;
}

void HubPopups::showSkillLock()
{
	DialogLayer::createOKMiddle("プレイヤー技能について",
	                            "プレイヤー技能は\nプレイヤーレベル12以上から\n習得可能となります。")
	    ->show();
}

void HubPopups::replace(Kind kind, Make make)
{
	rows.at(kind).make = make;
}
