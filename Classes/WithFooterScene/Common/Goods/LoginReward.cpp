/*
 * Shows login rewards on the widgets of a bonus layout. A reward is read from a record or from one
 * day of a bonus, then show or showDay adds texts to what showPicture sets. The static helpers
 * prepare the place around it: they choose the sample for a bonus, copy it, stamp a picture and
 * word the period.
 */
#include "Classes/WithFooterScene/Common/Goods/LoginReward.h"

#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "net/KamoronExt.h"
#include "util/FileResource.h"
#include "util/comController.h"

LoginReward::LoginReward(const Dictionary* record)
    : Goods(comController::getDictParamInt(record, "type"), comController::getDictParamInt(record, "id"),
            comController::getDictParamInt(record, "num"))
{}

// The bonus holds three parallel arrays, and the day is the index into each of them.
LoginReward::LoginReward(const LoginBonusData& bonus, int day)
    : Goods(comController::getArrayParamInt(bonus.item_type(), day),
            comController::getArrayParamInt(bonus.item_id(), day),
            comController::getArrayParamInt(bonus.item_num(), day))
{}

void LoginReward::showPicture(WidgetTree tree) const
{
	// Named with its base, because the showPicture of this struct hides the inherited one.
	Goods::showPicture(tree, "img_item");
	UIWidgetUtil::setImage(tree, "img_rarity", card ? FileResource::getRarity(card->getRarity()) : "");
	// A rank without a plus gives an empty optional, and then the same empty name is passed as for
	// an item.
	UIWidgetUtil::setImage(tree, "img_rarity_plus", card ? FileResource::getPlus(card->getRank()).value_or("") : "");
}

void LoginReward::show(WidgetTree tree) const
{
	showPicture(tree);
	UIWidgetUtil::setLabel(tree, "txt_item", getNameAndRarity());
	UIWidgetUtil::setLabel(tree, "txt_item_num", getAmount());
}

void LoginReward::showDay(WidgetTree field, int day) const
{
	showPicture(field);
	// Day 0 is shown as "1日目".
	UIWidgetUtil::setLabel(field, "txt_days", format("%d日目", day + 1));
	// Below 1 there is no amount to tell, so the label is emptied and "BL_number" is hidden with
	// it.
	UIWidgetUtil::setLabel(field, "txt_number", number < 1 ? "" : getAmount());
	UIWidgetUtil::setVisible(field, "BL_number", number >= 1);
}

const Widget* LoginReward::findSample(WidgetTree layout, const LoginBonusData& bonus)
{
	// Tested first, so a total bonus never gets a sheet by its number of days.
	if (bonus.is_total())
		return layout.find("img_item_total");
	// A bonus with num 7 looks for "img_item_list_7" and falls back on the sheet for 10 if the
	// layout has none.
	const Widget* const sheet = layout.find(format("img_item_list_%d", bonus.num()));
	return sheet ? sheet : layout.find("img_item_list_10");
}

Ref<Widget> LoginReward::copySample(const Widget& sample, const std::string& name)
{
	const Ref<Widget> copy = sample.clone();
	copy->setName(name);
	copy->setVisible(false);
	// The sample must have a parent, which takes the copy at the same depth. The copy stays hidden
	// until the caller shows it.
	sample.getParent()->addChild(copy, sample.getZOrder());
	return copy;
}

Ref<Sprite> LoginReward::addStamp(Widget* picture)
{
	const Ref<Sprite> stamp = Sprite::create(downloadWritablePath() + "/publicimg/ui/loginbonus/sumi.png");
	// Without a picture the stamp is still returned, but hangs nowhere; the result is null if the
	// sprite couldn't be created.
	if (picture && stamp)
		picture->addNode(stamp);
	return stamp;
}

std::string LoginReward::getPeriod(const LoginBonusData& bonus)
{
	// Either time may be 0 and is then left out beside the "~"; only when both are 0 is there no
	// text at all.
	if (!bonus.is_event() || bonus.is_total() || (bonus.begin() == 0 && bonus.end() == 0))
		return "";
	std::string text = "実施期間：";
	if (bonus.begin() != 0)
		text += UIWidgetUtil::convEpochToYmd(bonus.begin(), epochMonthDayWeekday);
	text += "~";
	if (bonus.end() != 0)
		text += UIWidgetUtil::convEpochToYmd(bonus.end(), epochMonthDayWeekTime) + "まで";
	return text;
}
