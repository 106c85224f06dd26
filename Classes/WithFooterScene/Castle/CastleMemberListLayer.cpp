/*
 * Builds the page from the stored "raid.raid_detail" record: the castle's panel first, then one
 * row for each entry of its "battle_list". The layout must be loaded before that, since every
 * place is read from a marker picture in it, which is hidden once read. A choice on the castle's
 * panel comes back as a notice, and the next page opens only with the reply to the request it
 * starts.
 */
#include "Classes/WithFooterScene/Castle/CastleMemberListLayer.h"

#include "Classes/WithFooterScene/Castle/CastleBossParts_Member_End.h"
#include "Classes/WithFooterScene/Castle/CastleMemberListParts.h"
#include "Classes/WithFooterScene/Castle/CastleUtil.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "engine/base/Notices.h"
#include "model/Records.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "util/comController.h"

using Self = CastleMemberListLayer;

void Self::onEnterTransitionDidFinish()
{
	ContestPage::onEnterTransitionDidFinish();
	loadLayout("10_1_1_castle_siege/10_1_1_5_member_list");
	setHeader(HeaderPanel::castleMembers, FooterPageID::castleTop);
	Dictionary* const raid = dataPool().getDictionary("raid.raid_detail");
	addBoss(raid);
	addMembers(comController::getDictParamArray(raid, "battle_list"));
	notices::observe(CastleBossParts::chooseNotice, {this, &Self::choose_button_push});
}

void Self::addBoss(Dictionary* raid)
{
	const bool rare = CastleParts::isRare(raid);
	// Any status other than running, whether slain, fled or withstood, gets the end panel. The
	// explicit Ref gives both branches one type.
	const Ref<CastleBossParts> boss = comController::getDictParamInt(raid, "slay_status") == castle::running
	                                      ? CastleBossParts::create(raid, rare)
	                                      : Ref<CastleBossParts>(CastleBossParts_Member_End::create(raid, rare));
	boss->setMemberButtonValid(false);
	ui::add(find("img_log"), boss, ui::hideMark(find("img_pnl_dummy1")));
}

void Self::addMembers(const Array* members)
{
	static constexpr float margin = 30;
	Widget* const first = find("img_pnl_dummy22");
	if (!first)
		return;
	Point place = ui::hideMark(first);
	// The second marker serves only to give the row pitch. With the markers at y -100 and -250 the
	// step is -150, and the third row lands at -400.
	const Point step = ui::hideMark(find("img_pnl_dummy21")) - place;
	for (Dictionary* const member : Records::of(members)) {
		const Ref<CastleMemberListParts> row = make<CastleMemberListParts>();
		row->setParam(member);
		ui::add(as<Widget>(first->getParent()), row, place);
		place = place + step;
	}
	// After the loop, place is one step below the last row: in the example above three rows leave
	// it at -550, which makes a height of 580.
	ui::setScrollHeight(find("scroll_member_list"), find("img_log"), margin - place.y);
}

void Self::choose_button_push(Object* notice)
{
	ui::playTap();
	QVAPIHelper::callCreateRaidDetail(Records::getText(notice, "ID"), {this, &Self::open<FooterPageID::castleEnemy>},
	                                  {}, -1);
}
