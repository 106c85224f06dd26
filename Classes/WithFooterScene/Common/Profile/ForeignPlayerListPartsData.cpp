/*
 * Binds one helper's record to a row of a list. setDictionary builds the helper and his card from
 * the record; updateLayer then writes everything into the row it is given, and that row's taps
 * come back to this object. The row itself is not stored, so after a change of the data the owner
 * has to call updateLayer again. A tap on the name may pass through the question about the run of
 * wins before the profile is requested and shown.
 */
#include "Classes/WithFooterScene/Common/Profile/ForeignPlayerListPartsData.h"

#include "Classes/WithFooterScene/Common/Cards/BusyouInfoLayer.h"
#include "Classes/WithFooterScene/Common/Profile/GuildUserDetailLayer.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "model/CardRules.h"
#include "model/ElapsedTime.h"
#include "net/QVAPIHelper.h"
#include "util/FileResource.h"

/// What the helper is to the player ("social_status"). Nobody stands behind a borrowed soldier.
enum Relation { comrade = 1, guildMember = 2, soldier = 4 };

Ref<ForeignPlayerListPartsData> ForeignPlayerListPartsData::create(Dictionary* helper, Select select)
{
	return make<ForeignPlayerListPartsData>(helper, select);
}

bool ForeignPlayerListPartsData::init(Dictionary* helper, Select select)
{
	// Stored only; it is called with this object when the select button is tapped.
	select_ = select;
	setDictionary(helper);
	return true;
}

void ForeignPlayerListPartsData::setDictionary(Dictionary* helper)
{
	// The helper comes first, since the card is read from his record under "card". Both are
	// replaced together, so that they always belong to the same person.
	helper_ = HelperData::create(helper);
	card_ = CardData::create(helper_->getDictionary("card"));
}

bool ForeignPlayerListPartsData::isNameTappable() const
{
	// Used for the touch and for the underline alike, so that a name looks like a link exactly
	// when it can be tapped.
	return helper_->socialStatus() != soldier;
}

// --- the row ---------------------------------------------------------------------------------------------------------

void ForeignPlayerListPartsData::updateLayer(Widget* row, int index, std::int64_t now)
{
	// Each step is virtual, so a subclass can replace one part of the row and keep the rest. The
	// row must not be null.
	updateLayerControl(row, index);
	updateLayerBusyou(row);
	updateLayerName(row);
	updateLayerLevel(row);
	updateLayerStatus(row);
	updateLayerLogin(row, now);
	updateLayerMessage(row);
}

void ForeignPlayerListPartsData::updateLayerControl(Widget* row, int index)
{
	// Tag, tap and touch state are all set anew on each fill, because the row may have shown
	// another helper before; a name left untouchable by a soldier would otherwise stay so. Widgets
	// the row lacks are skipped.
	const auto bind = [&](const char* name, Callback<Widget*> tap, bool isTouchable) {
		if (Widget* const widget = row->getByName(name)) {
			widget->setTag(index);
			widget->setTap(tap);
			widget->setTouchable(isTouchable);
		}
	};
	bind("btn_select", {this, &ForeignPlayerListPartsData::onSelect}, true);
	bind("txt_name", {this, &ForeignPlayerListPartsData::onPlayerName}, isNameTappable());
	bind("img_card", {this, &ForeignPlayerListPartsData::onBusyou}, true);
}

void ForeignPlayerListPartsData::updateLayerBusyou(Widget* row)
{
	// The icon function takes a dictionary, so the two values are packed into a temporary one.
	const Ref<Dictionary> icon = Dictionary::create();
	icon->set("card_id", card_->getCardID());
	icon->set("card_level", card_->getLvl());
	UIWidgetUtil::settingBusyouInfoIcon(row, icon);
	UIWidgetUtil::setVisible(row, "img_plus", FileResource::getPlus(card_->getRank()).has_value());

	std::string boonIcon;
	// The icon stays empty when the card has no extra effect or its type is not allowed; the
	// widget is then hidden below. Whether the helper is a guild member also goes into the choice
	// of the icon.
	if (const auto boon = card_->getExtraEffect(); boon && CardRules::canExtraType(boon->type))
		boonIcon = FileResource::getExtraEffectIcon(boon->type, card_->getNewFlag() != 0,
		                                            helper_->socialStatus() == guildMember, card_->getRarity(),
		                                            card_->getRank(), card_->getStExtraEffectValue());
	UIWidgetUtil::setImage(row, "img_boon", boonIcon);
	UIWidgetUtil::setVisible(row, "img_boon", !boonIcon.empty());
}

void ForeignPlayerListPartsData::updateLayerName(Widget* row)
{
	UIWidgetUtil::setLabel(row, "txt_name", helper_->playerName());
	UIWidgetUtil::setLabelLinkUnderBar(row, "txt_name");
	UIWidgetUtil::setVisible(row, "link_under_bar", isNameTappable());
	// At most one of the two marks shows; a helper with any other status gets neither.
	UIWidgetUtil::setVisible(row, "img_relation_0", helper_->socialStatus() == guildMember);
	UIWidgetUtil::setVisible(row, "img_relation_1", helper_->socialStatus() == comrade);
}

void ForeignPlayerListPartsData::updateLayerLevel(Widget* row)
{
	UIWidgetUtil::setLabel(row, "txt_level", format("Lv.%d", helper_->playerLevel()));
}

void ForeignPlayerListPartsData::updateLayerMessage(Widget* row)
{
	// The plain row has no message, so the balloon is hidden; a subclass may override this to show
	// one.
	UIWidgetUtil::setVisible(row, "img_balloon_pr", false);
}

void ForeignPlayerListPartsData::updateLayerStatus(Widget* row)
{
	UIWidgetUtil::setLabelWithComma(row, "txt_parameter_0", card_->getAtk(), true);
	UIWidgetUtil::setLabelWithComma(row, "txt_parameter_1", card_->getDef(), true);
	UIWidgetUtil::setLabelWithComma(row, "txt_parameter_2", card_->getHp(), true);
}

void ForeignPlayerListPartsData::updateLayerLogin(Widget* row, std::int64_t now)
{
	const std::int64_t last = helper_->lastUpdateTime();
	// Three cases: no recorded time gives "-"; a time ahead of the server's, such as 100 when now
	// is 90, gives an empty text instead of a negative duration; otherwise 100 at 160 is shown as
	// a duration of 60.
	UIWidgetUtil::setLabel(row, "txt_last_playtime",
	                       last <= 0    ? "-"
	                       : now < last ? ""
	                                    : getDurationAgoText(now - last));
}

// --- taps ------------------------------------------------------------------------------------------------------------

void ForeignPlayerListPartsData::onSelect()
{
	ui::playTap();
	select_(this);
}

void ForeignPlayerListPartsData::onBusyou()
{
	ui::playTap();
	// While the details are open another tap only makes the sound. The reference is weak, so it
	// turns null by itself once they are gone, and the card can be opened again.
	if (details_)
		return;
	const Ref<BusyouInfoLayer> details = BusyouInfoLayer::create_back(card_.get());
	details->setFavoriteButton(false);
	details->show();
	details_ = details.get();
}

void ForeignPlayerListPartsData::onPlayerName()
{
	ui::playTap();
	// The question comes only if the owner has asked for it and StreakReset says that it applies.
	// The request is then handed over as the callback and not made here.
	if (resetsFirst_ && StreakReset::isResetMugenSokko())
		streakReset_->ask({this, &ForeignPlayerListPartsData::askForProfile});
	else
		askForProfile();
}

void ForeignPlayerListPartsData::askForProfile()
{
	// The profile opens from the callback, not right after the request; the empty callback leaves
	// a failure without handling here.
	QVAPIHelper::callfriendProfile(getPlayerID(), {this, &ForeignPlayerListPartsData::onProfile}, {}, 0);
}

void ForeignPlayerListPartsData::onProfile()
{
	GuildUserDetailLayer::show(GuildUserDetailLayer::other);
}
