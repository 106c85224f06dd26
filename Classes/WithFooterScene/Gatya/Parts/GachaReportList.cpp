/*
 * Lists the recent rare draws and acts on the taps in their rows. addTo reads the places from the
 * frame's marks, clones a row for each report and fits the frame's height. The rows only post
 * notices; while on stage the list observes them and calls the server. The answers arrive in the
 * shared data pool, from which the success callbacks read them.
 */
#include "Classes/WithFooterScene/Gatya/Parts/GachaReportList.h"

#include "Classes/WithFooterScene/Common/Profile/GuildUserDetailLayer.h"
#include "Classes/WithFooterScene/Gatya/GachaNotices.h"
#include "Classes/WithFooterScene/Gatya/Parts/GachaReportParts.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/DialogLayer.h"
#include "engine/base/Notices.h"
#include "model/GuildOtherUserData.h"
#include "model/MyUserData.h"
#include "model/Records.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"

#include <vector>

Ref<GachaReportList> GachaReportList::addTo(Widget& frame, std::string_view rowLayout)
{
	static constexpr float headHeight = 60;

	Point place = ui::takePlace(&frame, "img_other_dummy1");
	// The distance between the first two marks serves for all rows, so the third and fourth are
	// only removed. It is negative when the list runs downwards.
	const float step = ui::takePlace(&frame, "img_other_dummy2").y - place.y;
	ui::take(&frame, "img_other_dummy3");
	ui::take(&frame, "img_other_dummy4");

	const Ref<GachaReportList> list = make<GachaReportList>();
	const Ref<Widget> sample = ui::loadPart(rowLayout, "others_pnl1");
	const std::vector<Ref<Dictionary>> reports = Records::at("pc.gacha_report");
	for (const Ref<Dictionary>& report : reports) {
		const Ref<Widget> row = sample->clone();
		// The row itself is placed, not the part that wraps it.
		row->setPosition(place);
		place.y += step;
		const Ref<GachaReportParts> parts = make<GachaReportParts>();
		parts->setParam(row, report);
		list->addChild(parts);
	}
	// Subtracting the negative step adds height: 5 rows at −80 give 60 + 400 = 460. Without
	// reports only the head's 60 remain.
	frame.setSize(frame.getSize().width, headHeight - float(reports.size()) * step);
	frame.addChild(list);
	return list;
}

void GachaReportList::onEnter()
{
	Widget::onEnter();
	notices::observe(GachaNotices::bless, {this, &GachaReportList::callBless});
	notices::observe(GachaNotices::playerName, {this, &GachaReportList::pushPlayerName});
}

void GachaReportList::onExit()
{
	// Undoes both registrations of onEnter, so that entering again starts from none.
	notices::ignoreAll(this);
	Widget::onExit();
}

void GachaReportList::callBless(Object* payload)
{
	// Kept in a member because the success callback gets no arguments and the thanks need the
	// name.
	blessedName_ = Records::getText(payload, "report_name");
	QVAPIHelper::callBlessing(intOf(GachaNotices::read(payload, "report_id")), "",
	                          {this, &GachaReportList::callBlessSuccess}, {}, -1);
}

void GachaReportList::callBlessSuccess()
{
	static constexpr int blessedMessage = 18;
	// Comes before the dialog is made, so the owner is told even if no dialog can be created.
	onBlessed();
	const QVDataPool& pool = dataPool();
	const Ref<Dictionary> replacements = Dictionary::create();
	// Both amounts come from the server's answer, so they can only be read here and not when the
	// request is sent.
	replacements->set("<FRIENDSHIPPOINT>", std::to_string(pool.getInt("bless.friendship_point_self")));
	replacements->set("<OTHERPOINT>", std::to_string(pool.getInt("bless.friendship_point_target")));
	replacements->set("<OTHERUSER>", blessedName_);
	if (const Ref<DialogLayer> dialog = DialogLayer::createByDataID(blessedMessage, {}, replacements))
		dialog->show();
}

void GachaReportList::pushPlayerName(Object* payload)
{
	QVAPIHelper::callfriendProfile(Records::getText(payload, "pc_id"),
	                               {this, &GachaReportList::callfriendProfileSuccess}, {}, -1);
}

void GachaReportList::callfriendProfileSuccess()
{
	// The loaded profile is compared with the player's own id, as the player's own draws can be
	// tapped too. The own profile opens as other, any other one as comrade.
	const bool isOwn = GuildOtherUserData::create(dataPool().getDictionary("other"))->playerID() ==
	                   MyUserData::getMyData()->playerID();
	GuildUserDetailLayer::show(isOwn ? GuildUserDetailLayer::other : GuildUserDetailLayer::comrade);
}
