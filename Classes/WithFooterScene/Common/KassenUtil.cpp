/*
 * Helpers without state of their own: some turn numbers and times into text for labels, others
 * read the guild name, a period or the beginner's notice from the data pool. Only the beginner's
 * dialog writes back to the pool, where it marks the notice as used.
 */
#include "Classes/WithFooterScene/Common/KassenUtil.h"

#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "engine/base/Clock.h"
#include "model/CardDataZukan.h"
#include "model/ItemData.h"
#include "net/QVDataPool.h"
#include "util/AppUtil.h"
#include "util/comController.h"

std::string KassenUtil::calcTimeLimit(std::int64_t end, std::int64_t base)
{
	const std::int64_t left = end - (base == -1 ? clock::getUnixSeconds() : base);
	// Only the part below an hour is kept: 3661 seconds left leave 61, which reads "01:01", and
	// exactly one hour reads "00:00", as does an end that has passed.
	const int seconds = left > 0 ? int(left % 3600) : 0;
	return format("%02d:%02d", seconds / 60, seconds % 60);
}

std::string KassenUtil::getSokksenRankStr(int rank)
{
	return rank < 1 ? "-" : std::to_string(rank);
}

bool KassenUtil::isSokkoNotJoin(int status)
{
	return status == leagueNotJoined || (status >= 11 && status <= 13);
}

std::string KassenUtil::getPeriodText(const std::string& period)
{
	const QVDataPool& pool = dataPool();
	const std::int64_t begin = pool.getLongLong(period + "_begin"), end = pool.getLongLong(period + "_end");
	// Zero counts as missing here, so one absent end is enough to drop the whole text.
	if (begin == 0 || end == 0)
		return {};
	return UIWidgetUtil::convEpochToYmd(begin, epochMonthDayWeekday) + " 〜 " +
	       UIWidgetUtil::convEpochToYmd(end, epochMonthDayWeekday);
}

float KassenUtil::getGuildNameSize(float usual)
{
	static constexpr float room = 560;
	const int characters = AppUtil::getStringLength(dataPool().getString("guild.name").value_or(""));
	// A name of 20 characters gives 560 / 20 = 28, so a usual size of 30 shrinks to 28 and one of
	// 24 stays. At least one character is assumed, which keeps a missing name from dividing by
	// zero.
	return std::min(usual, std::floor(room / float(std::max(characters, 1))));
}

int KassenUtil::getOwnShare(std::int64_t own, std::int64_t rival)
{
	// Without points of the rival the answer needs no division; this also covers the case where
	// both sides are at zero.
	if (rival == 0)
		return own > 0 ? 100 : 50;
	// Reckoned in double, so that neither the sum nor the product by 100 can overflow 64 bits. Own
	// 1 against 3 gives 25.
	return toInt(double(own) * 100 / (double(own) + double(rival)));
}

/// The list doesn't tell items from cards: what is no item may be a card.
static std::string describeGift(const Dictionary* gift)
{
	const int id = comController::getDictParamInt(gift, "item_id");
	if (id < 1)
		return {};
	const std::string amount = comController::addComma(comController::getDictParamInt(gift, "item_num"));
	// Type 0 means that no item has this ID; then the same ID is tried as a card, and if that
	// fails too the gift gets no line.
	if (const Ref<ItemData> item = ItemData::createHaveItemData(id); item->type() != 0)
		return item->name() + "　" + amount + item->count_name() + "\n";
	if (const CardDataZukan card(id); card.getID() != 0)
		return card.getName() + "　" + amount + "枚\n";
	return {};
}

Ref<DialogLayer> KassenUtil::createBeginnerDialog(DialogLayer::Answer onOK)
{
	static constexpr int beginnerMessage = 67;
	Dictionary* const cheer = dataPool().getDictionary("rookie_cheer");
	if (comController::getDictParamInt(cheer, "cheer_flg") == 0)
		return nullptr;

	std::string gifts;
	if (const Array* const list = cheer->get<Array>("item_list"))
		for (const auto gift : *list)
			gifts += describeGift(as<Dictionary>(gift));
	const Ref<Dictionary> replacements = Dictionary::create();
	replacements->set("<BP>", std::to_string(getBeginnerBp()));
	replacements->set("<ITEMINFO>", gifts);
	// Clears the flag in the pool's own dictionary, so that the next call returns null until the
	// flag is set again. The points stay there, and getBeginnerBp can still be asked afterwards.
	cheer->set("cheer_flg", 0.0);
	return DialogLayer::createByDataID_Large(beginnerMessage, onOK, replacements);
}

int KassenUtil::getBeginnerBp()
{
	return dataPool().getInt("rookie_cheer.bp");
}
