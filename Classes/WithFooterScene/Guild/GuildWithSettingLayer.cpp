/*
 * Lets the player edit the guild he wishes for: mood, two times and how the conditions combine.
 * The page is filled from his own data, and the popup changes condition_ through
 * onSelectConditions. Both a footer tap and onLeave go through setWithSetting, which sends
 * everything in one request and calls leave only on success.
 */
#include "Classes/WithFooterScene/Guild/GuildWithSettingLayer.h"

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/Guild/GuildSelectConditionsPopupLayer.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "model/MyUserData.h"
#include "net/QVAPIHelper.h"

using Self = GuildWithSettingLayer;

void GuildWithSettingLayer::onEnterTransitionDidFinish()
{
	GuildHabitsPage::onEnterTransitionDidFinish();
	addLayout("11_15_1_wish_setting");
	showHeader(HeaderPanel::guildWishes, FooterPageID::menu);
	const Ref<MyUserData> me = MyUserData::getMyData();
	showHabits({me->requestGuildMood(), {me->requestGuildTime1(), me->requestGuildTime2()}});
	// The popup's callback serves here too, so condition_ and its label always change together. It
	// has to run before the first save, since condition_ is 0 until then.
	onSelectConditions(me->requestGuildConditions());
	LOG_DEBUG("withsetting time1=%d,time2=%d,mood=%d,cond=%d", habits_.times[0], habits_.times[1], habits_.mood,
	          condition_);
	ui::setTap(group_, "btn_time_1_0", {this, &Self::onButtonType});

	if (dataPool().getInt("guild_cond.is_watched") == 0)
		QVAPIHelper::callFinishWatchingGuildCond({}, {}, 0);
}

void GuildWithSettingLayer::onButtonType()
{
	GuildSelectConditionsPopupLayer::create({this, &Self::onSelectConditions})->show();
}

void GuildWithSettingLayer::onSelectConditions(int condition)
{
	condition_ = condition;
	UIWidgetUtil::setLabel(group_, "txt_btn_terms",
	                       condition == GuildSelectConditionsPopupLayer::both ? "両方" : "いずれか");
}

bool GuildWithSettingLayer::touchesFooterButton(int pageID, Dictionary*)
{
	// The wish is sent first and leave waits for the reply, so false is returned before any page
	// has turned.
	nextPage_ = pageID;
	setWithSetting();
	return false;
}

void GuildWithSettingLayer::setWithSetting()
{
	QVAPIHelper::callSetGuildCond(habits_.mood, habits_.times[0], habits_.times[1], condition_, {this, &Self::leave},
	                              {}, 0);
}
