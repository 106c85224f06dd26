/*
 * Shows an exchange's offers as table rows and takes one purchase at a time through question,
 * request and result. A touch on a row copies its prize into chosen_ and sets isExchanging_, and
 * the dialogs and the request then work from that copy. Every way out of the purchase passes
 * through exchangeDialogNO, which lifts the lock and gives the back key back. The virtual methods
 * supply the entries, price, balance and request, so another currency can replace these and keep
 * the same course of dialogs.
 */
#include "Classes/WithFooterScene/Exchange/ExchangePrizeLayer.h"

#include "Classes/WithFooterScene/Common/Goods/Goods.h"
#include "Classes/WithFooterScene/Common/KeptPlace.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/DialogLayer.h"
#include "Classes/layer/RefusedRequest.h"
#include "model/ExchangeMedalData.h"
#include "model/MyUserData.h"
#include "model/Records.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "sound/SoundID.h"
#include "sound/SoundManager.h"
#include "util/comController.h"

#include <algorithm>

using Self = ExchangePrizeLayer;

/// The id of the entry that is no prize, but tells the medals and the period.
static constexpr int statusID = 66666666;

bool ExchangePrizeLayer::Prize::isCard() const
{
	return data->itemType() == Goods::cardType;
}

// The base class goes first. updateExchangedItem reads group_ and currency_, so both must be set
// by the time it runs, and initPage comes after the frame for the same reason: it works on group_.
void ExchangePrizeLayer::onEnterTransitionDidFinish()
{
	ExchangeLayer::onEnterTransitionDidFinish();
	initFrame();
	updateExchangedItem();
	initPage();
	SoundManager::sharedInstance()->playBGM(bgm::title);
}

void ExchangePrizeLayer::initPage()
{
	ui::take(group_, "scroll_exchange_list");
	initTable({0, 170, 640, 596});
	showHeader(dataPool().isTenka() ? HeaderPanel::exchangeTenka : HeaderPanel::exchange, FooterPageID::menu);
}

std::vector<Ref<Dictionary>> ExchangePrizeLayer::getEntries() const
{
	return Records::at("exchange_medal.list");
}

// Price and limit text are read here, while the data still has its medal type. Prize keeps the
// data under the common offer type, so the rows and dialogs need to know nothing of medals.
ExchangePrizeLayer::Prize ExchangePrizeLayer::getPrize(Dictionary* entry) const
{
	const Ref<ExchangeMedalData> data = ExchangeMedalData::create(entry);
	return {data, data->medalNum(), data->medal_limit_dummy()};
}

// Writes what the goods tell about themselves into the entry itself. The status entry stands for
// no goods and is left as it is. The amount of 1 plays no part in the values stored here. The last
// four keys are set for cards alone, so an item's entry may lack them.
void ExchangePrizeLayer::completeEntry(Dictionary& entry) const
{
	if (intOf(entry.get("ID")) == statusID)
		return;
	const Goods goods(intOf(entry.get("item_type")), intOf(entry.get("item_id")), 1);
	entry.set("gra_id", goods.getPictureID());
	if (const CardData* const card = goods.card) {
		entry.set("heika", card->getAttribute());
		entry.set("rarity", card->getRarity());
		entry.set("rank", card->getRank());
		entry.set("unit", card->getUnitID());
	}
}

int ExchangePrizeLayer::getOwned() const
{
	return MyUserData::getMyData()->haveItemNum(currency_.itemID, currency_.item->type());
}

std::string ExchangePrizeLayer::write(int amount) const
{
	return comController::addComma(amount) + currency_.item->count_name();
}

// Runs on entry and again after each reload, which keeps the amount in the frame in step with what
// was just spent.
void ExchangePrizeLayer::updateExchangedItem()
{
	UIWidgetUtil::setVisible(group_, "img_pnl_status", false);
	UIWidgetUtil::setVisible(group_, "img_pnl_status2", true);
	UIWidgetUtil::setLabel(group_->getByName("img_pnl_status2"), "txt_item1",
	                       "所持数:" + currency_.item->name() + " " + write(getOwned()));
}

// The amount in the frame and the page header both show what the player owns, but the base class's
// reload is followed by separate calls for them. Leaving one out would risk an old number there
// after a purchase.
void ExchangePrizeLayer::reload()
{
	ExchangeLayer::reload();
	updateExchangedItem();
	getWithFooterScene()->getHeader()->updateLayer();
}

// --- rows ------------------------------------------------------------------------------------------------------------

Ref<TableCell> ExchangePrizeLayer::tableCellAtIndex(TableView* table, int index)
{
	const Prize prize = getPrize(rows_[std::size_t(index)]);
	// The status entry sits in the same list as the prizes and takes a row of its own, so an index
	// counts rows, not prizes. It must be caught before Goods is made from its data.
	if (prize.data->ID() == statusID) {
		const Row row = createRow(*table, "status_pnl");
		showStatus(row.view);
		return row.cell;
	}

	const Goods goods(prize.data->itemType(), prize.data->itemId(), prize.data->itemVol());
	// Cards and items have separate layouts with separate label names, so each name below has to
	// be chosen by the same test as the layout.
	const auto [cell, view] = createRow(*table, goods.card ? "card_pnl1" : "item_pnl1");
	UIWidgetUtil::setLabel(view, goods.card ? "txt_card1" : "txt_item1", prize.data->name());
	UIWidgetUtil::setLabelWithComma(view, goods.card ? "txt_card4" : "txt_item4", prize.price, true);
	if (goods.card) {
		showCard(view, *goods.card);
		showCardLimit(view, prize.limitText);
	} else {
		UIWidgetUtil::setImage(view, "img_item", goods.getPicture());
		UIWidgetUtil::setLabel(view, "txt_item5", prize.limitText);
	}
	// A closed shop and a used-up limit both disable the button, but the finished mark is for the
	// limit alone. With a limit of 3 the third purchase sells the prize out; a limit of 0 never
	// does.
	UIWidgetUtil::enable(UIWidgetUtil::getButtonWidget(view, "btn_select"), !prize.isSoldOut() && isOpen());
	UIWidgetUtil::setVisible(view, "img_finished", prize.isSoldOut());
	return cell;
}

void ExchangePrizeLayer::showStatus(const Widget* view) const
{
	UIWidgetUtil::setLabel(view, "txt_item1", "所持" + currency_.item->name() + "数:" + write(getOwned()));
	UIWidgetUtil::setLabel(view, "txt_item3",
	                       "交換可能期間:" + UIWidgetUtil::convEpochToYmd(currency_.begin, epochMonthDayWeekday) + "~" +
	                           UIWidgetUtil::convEpochToYmd(currency_.end, epochMonthDayWeekTime));
}

void ExchangePrizeLayer::showCardLimit(const Widget* view, const std::string& text) const
{
	// Splits at the first blank: "3 / 5" becomes "3" and " / 5". Without a blank, find gives npos,
	// the first label takes the whole text and the second is hidden. The min is needed then,
	// because substr throws for a start beyond the end, while a start at the size gives an empty
	// text.
	const std::size_t blank = text.find(' ');
	UIWidgetUtil::setLabel(view, "txt_card5", text.substr(0, blank));
	UIWidgetUtil::setLabel(view, "txt_card6", text.substr(std::min(blank, text.size())));
	UIWidgetUtil::setVisible(view, "txt_card6", blank != std::string::npos);
}

void ExchangePrizeLayer::tableCellTouched(TableView*, TableCell* cell, const RowTouch& touch)
{
	// Both areas are in the row's own coordinates, within its 620 by 150. The button covers x from
	// 460 to 610, the picture x from 20 to 118, so they don't overlap.
	static constexpr Rect button{460, 14, 150, 94}, picture{20, 14, 98, 94};

	const Prize prize = getPrize(rows_[std::size_t(cell->getIndex())]);
	if (isExchanging_ || prize.data->ID() == statusID)
		return;
	// The touch is tested against an area and not against the button widget, so the button's
	// disabled state doesn't stop it. The conditions of tableCellAtIndex have to be repeated here.
	if (button.contains(touch.inRow) && isOpen() && !prize.isSoldOut()) {
		// The lock must be set before makeDialogConfirm, which calls exchangeDialogNO at once when
		// its dialog can't be made. Set afterwards, it would stay on and block every further
		// touch.
		isExchanging_ = true;
		allowBackKey(false);
		chosen_ = prize;
		makeDialogConfirm();
	} else if (picture.contains(touch.inRow) && prize.isCard()) {
		detail_.openZukan(prize.data->itemId());
	}
}

// --- an exchange -----------------------------------------------------------------------------------------------------

static Ref<Array> makeLines(std::initializer_list<std::string> texts)
{
	const Ref<Array> lines = Array::create();
	for (const std::string& text : texts)
		lines->append(DialogLayer::makeMessageListLineWhite(text));
	return lines;
}

void ExchangePrizeLayer::makeDialogConfirm()
{
	static constexpr int question = 30, questionWithLimit = 61;

	const DialogLayer::Answer onYes{this, &Self::exchangeDialogYES}, onNo{this, &Self::exchangeDialogNO};
	const std::string name = chosen_->data->name(), medal = currency_.item->name();
	const int owned = getOwned(), price = chosen_->price;
	const std::optional<int> times = getTimesLeft(*chosen_);
	// Too few medals still bring a question, with the shortage written out. Yes sends the request
	// here too, and error 906 then leads to makeDialogError. With 3 times left the added line
	// reads 3→2.
	if (owned < price) {
		const Ref<Array> lines = makeLines({name + "を", medal + write(price) + "と", "交換しますか？", ""});
		addShortage(*lines);
		if (times) {
			const Ref<Array> limit = makeLines({"", format("今月の残り交換可能数　%d→%d", *times, *times - 1)});
			lines->append(*limit);
		}
		return DialogLayer::createYesNoMessageList("アイテム交換", lines, onYes, onNo)->show();
	}

	// Here owned is at least price, so the result can't be negative: 500 owned and a price of 120
	// leave 380. The placeholders for the times are filled only for the question that has a limit.
	const Ref<Dictionary> replacements = Dictionary::create();
	replacements->set("<EXCHANGEITEM>", name);
	replacements->set("<USEITEM>", medal);
	replacements->set("<USENUM>", write(price));
	replacements->set("<HAVENUM>", write(owned));
	replacements->set("<RESULT>", write(owned - price));
	if (times) {
		replacements->set("<NOW>", std::to_string(*times));
		replacements->set("<AFTER>", std::to_string(*times - 1));
	}
	// Without a dialog nobody could answer, so this counts as a no; otherwise the lock and the
	// blocked back key would remain.
	if (const Ref<DialogLayer> dialog =
	        DialogLayer::createByDataID(times ? questionWithLimit : question, onYes, onNo, replacements))
		dialog->show();
	else
		exchangeDialogNO();
}

// Needs chosen_ to be set. The amount owned is read anew on each call, so the error dialog shows
// the balance of that moment. With 50 owned and a price of 80, the red line says 30.
void ExchangePrizeLayer::addShortage(Array& lines) const
{
	lines.append(DialogLayer::makeMessageListLineWhite("所持　" + write(getOwned())));
	lines.append(DialogLayer::makeMessageListLineWhite("消費　" + write(chosen_->price)));
	lines.append(DialogLayer::makeMessageListLineRed("不足　" + write(chosen_->price - getOwned())));
}

// Started by the yes and handed on by doExchangeHttpError as the action to repeat, so it takes
// everything from chosen_ and not from the touched row.
void ExchangePrizeLayer::doExchange()
{
	LOG_INFO("doExchange ID:%d", chosen_->data->ID());
	send(chosen_->data->ID(), {this, &Self::doExchangeHttpSuccess}, {this, &Self::doExchangeHttpError});
}

void ExchangePrizeLayer::send(int prizeID, Callback<> onSuccess, Callback<> onError)
{
	QVAPIHelper::callDoExchangePrize(prizeID, onSuccess, onError, -1);
}

// The lock stays on while the thanks are shown. Closing them, or failing to make them, leads to
// the same end, so the list is reloaded either way.
void ExchangePrizeLayer::doExchangeHttpSuccess()
{
	static constexpr int thanks = 29;

	const Ref<Dictionary> replacements = Dictionary::create();
	replacements->set("<EXCHANGEITEM>", chosen_->data->name());
	if (const Ref<DialogLayer> dialog =
	        DialogLayer::createByDataID(thanks, {this, &Self::exchangeEndDialogClose}, replacements))
		dialog->show();
	else
		exchangeEndDialogClose();
}

void ExchangePrizeLayer::doExchangeHttpError()
{
	static constexpr int tooFewMedals = 906;

	// Ends the exchange before any message appears. chosen_ stays set, which both addShortage and
	// a repeated doExchange depend on.
	exchangeDialogNO();
	if (dataPool().getErrorCode() == tooFewMedals)
		makeDialogError();
	else
		RefusedRequest::explain({this, &Self::doExchange});
}

void ExchangePrizeLayer::makeDialogError()
{
	const Ref<Array> lines = makeLines({currency_.item->name() + "が不足しています。", ""});
	addShortage(*lines);
	DialogLayer::createOKMessageList("交換できません", lines, {this, &Self::exchangeEndDialogClose})->show();
}

// Only sets two states, so a second call does no harm. That happens after error 906: once when the
// error arrives and once when its dialog closes.
void ExchangePrizeLayer::exchangeDialogNO()
{
	isExchanging_ = false;
	allowBackKey(true);
}

void ExchangePrizeLayer::exchangeEndDialogClose()
{
	exchangeDialogNO();
	// Must be made before reload and live until it has returned, since it is to keep the table's
	// place across the refill.
	const KeptPlace place(table_.get());
	reload();
}
