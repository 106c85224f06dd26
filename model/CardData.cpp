/*
 * Answers questions about one card of the player from records in the data pool. `cardIndex_` leads
 * to the card's own record in `pc.cards`, whose card ID leads to the record of its kind in
 * `st.card_data`; both are looked up on first use and then remembered. Skill records are looked up
 * anew at each call. On these rest the texts, the timed extra effect, the rules for selling,
 * giving or spending a card, and the sums for experience and price.
 */
#include "model/CardData.h"

#include "model/DeckData.h"
#include "net/QVDataPool.h"
#include "net/ZKNetConnection.h"
#include "util/AppUtil.h"
#include "util/comController.h"

#include <limits>
#include <span>

namespace {

constexpr char activeSkills[] = "st.active_skill_data", passiveSkills[] = "st.passive_skill_data";
constexpr int openSlot = 1; // in place of a skill's id

// An index outside the list gives an empty text, so unknown numbers from the data do no harm to
// the display.
std::string pick(std::span<const char* const> texts, int index)
{
	return index >= 0 && std::size_t(index) < texts.size() ? texts[std::size_t(index)] : "";
}

/// A number of a skill's description. The arrays are counted from level 1, element 0 is unused.
std::string getDispParam(const Dictionary* skill, int number, int level)
{
	// Number 2 at level 3 reads element 3 of `disp_param2`. Without the skill or the array the
	// text is empty, and the placeholder simply vanishes from the description.
	const auto* levels = skill ? skill->get<Array>(format("disp_param%d", number)) : nullptr;
	return levels ? std::to_string(ModelDataBase::getInt(levels, level)) : "";
}

std::string describe(const Dictionary* skill, std::string_view key, int level)
{
	std::string text = ModelDataBase::getString(skill, key);
	text = replaceString(std::move(text), "<param1>", getDispParam(skill, 1, level));
	text = replaceString(std::move(text), "<param2>", getDispParam(skill, 2, level));
	return replaceString(std::move(text), "<param3>", getDispParam(skill, 3, level));
}

} // namespace

CardData::CardData(Dictionary* record) : pcCard_(record)
{
	// Remembered so that the record can be found again once the cache is cleared.
	cardIndex_ = own("id");
}

void CardData::setID(int cardIndex, bool clear)
{
	// Without `clear`, records already found stay in use under the new index. Clearing comes first
	// because it may still write `cardIndex_` from the old record.
	if (clear)
		clearCache();
	cardIndex_ = cardIndex;
}

void CardData::clearCache()
{
	// The index has to be read before the record is let go, or nothing would lead back to it.
	if (cardIndex_ == 0)
		cardIndex_ = getID();
	pcCard_ = stCardData_ = nullptr;
}

void CardData::log() const
{
	LOG_INFO("CardData::log() CardIndex:%d", cardIndex_);
	AppUtil::logoutObject(getPcCard());
	LOG_INFO("                CardID:%d", getCardID());
	AppUtil::logoutObject(getStCardData());
}

// --- the records -----------------------------------------------------------------------------------------------------

Dictionary* CardData::getPcCard() const
{
	// Only a record that was found is remembered; a failed search is repeated at the next call.
	if (!pcCard_)
		pcCard_ = findRecord("pc.cards", cardIndex_);
	return pcCard_;
}

Dictionary* CardData::getStCardData() const
{
	if (!stCardData_)
		if (const int card = getCardID(); card > 0)
			stCardData_ = findRecord("st.card_data", card);
	return stCardData_;
}

Dictionary* CardData::findRecord(const char* table, int id)
{
	const Dictionary* records = dataPool().getDictionary(table);
	return records ? records->get<Dictionary>(std::to_string(id)) : nullptr;
}

int CardData::firstOf(std::string_view key) const
{
	// The field may be a list or a plain number; of a list, element 0 counts.
	const Array* values = getArray(getPcCard(), key);
	return values ? getInt(values, 0) : own(key);
}

// --- names for numbers -----------------------------------------------------------------------------------------------

std::string CardData::getAttributeString() const
{
	static constexpr const char* names[] = {"無属性", "歩兵", "騎兵", "弓兵", "特殊兵"};
	return pick(names, getAttribute());
}

std::string CardData::getSeekRangeTypeName() const
{
	static constexpr const char* names[] = {"近", "中", "遠", "超遠"};
	return pick(names, getSeekRangeType());
}

std::string CardData::getAttackSpeedTypeName() const
{
	static constexpr const char* names[] = {"遅", "普通", "速", "超速"};
	return pick(names, getAttackSpeedType());
}

// --- skills ----------------------------------------------------------------------------------------------------------

Dictionary* CardData::getActiveSkillData() const
{
	return findRecord(activeSkills, getActiveID());
}

Dictionary* CardData::getPassiveSkillData(int slot) const
{
	return findRecord(passiveSkills, getPassiveID(slot));
}

std::string CardData::getActiveSkillDescription() const
{
	return describe(getActiveSkillData(), "description", getActiveIDLvl());
}

std::string CardData::getPassiveSkillDescription(int slot) const
{
	return describe(getPassiveSkillData(slot), "description", getPassiveIDLvl(slot));
}

std::string CardData::getPassiveSkillDescription2(int slot) const
{
	// Uses level 1 whatever level the slot has, unlike the first description.
	return describe(getPassiveSkillData(slot), "description2", 1);
}

std::string CardData::getActiveSkillDispParam(int skill, int number, int level)
{
	return getDispParam(findRecord(activeSkills, skill), number, level);
}

std::string CardData::getPassiveSkillDispParam(int skill, int number, int level)
{
	return getDispParam(findRecord(passiveSkills, skill), number, level);
}

bool CardData::isPassiveKiwami(int slot) const
{
	constexpr int masteredLevel = 20;
	const Dictionary* skill = getPassiveSkillData(slot);
	return getInt(skill, "mortal_lvl") >= masteredLevel || getInt(skill, "super_passive_id") > 0;
}

int CardData::getPassiveEmptySlotIndex() const
{
	// Open slots are read from the record of the card's kind. Only the value 1 marks one; a slot
	// holding 0 is not open.
	const Array* skills = getArray(getStCardData(), "passive_id");
	for (int slot = 0; slot < passiveSlots; ++slot)
		if (getInt(skills, slot) == openSlot)
			return slot;
	return -1;
}

int CardData::getHidenMaterialIndex() const
{
	for (int slot = 0; slot < passiveSlots; ++slot)
		if (getPassiveMixFlag(slot) > 0)
			return slot;
	return -1;
}

// --- the boon --------------------------------------------------------------------------------------------------------

std::optional<CardData::ExtraEffect> CardData::getExtraEffect(std::int64_t time) const
{
	constexpr int forEver = std::numeric_limits<int>::max(); // the end of those that have none, also after 2038
	const int type = getStExtraEffectType(), end = getStExtraEffectEnd();
	// `tenun` holds at any time. The others need begin <= time <= end: from 100 to 200, both 100
	// and 200 count, but 201 doesn't. An end of `forEver` leaves only the begin to check.
	if (type <= noBoon || (type != tenun && (time < getStExtraEffectBegin() || (time > end && end != forEver))))
		return std::nullopt;
	return ExtraEffect{type, getStExtraEffectValue(), getStExtraEffectText()};
}

std::optional<CardData::ExtraEffect> CardData::getExtraEffect() const
{
	return getExtraEffect(ZKNetConnection::getCurrentTime());
}

int CardData::getStExtraEffectType() const
{
	return comController::getDictParamInt(getStCardData(), "extra_effect_type");
}

int CardData::getStExtraEffectValue() const
{
	return comController::getDictParamInt(getStCardData(), "extra_effect_value");
}

int CardData::getStExtraEffectBegin() const
{
	return comController::getDictParamInt(getStCardData(), "extra_effect_begin");
}

int CardData::getStExtraEffectEnd() const
{
	return comController::getDictParamInt(getStCardData(), "extra_effect_end");
}

std::string CardData::getStExtraEffectText() const
{
	return masterText("extra_effect_text");
}

std::string CardData::getStExtraEffectName(int type)
{
	static constexpr const char* names[] = {"", "武運", "知運", "天運", "祭運"};
	return pick(names, type);
}

int CardData::getStExtraEffectColor(int type)
{
	// The colours are too large for a positive `int`; the cast keeps their 32 bits and makes them
	// negative. The -1 for other types has all 32 bits set.
	switch (type) {
	case buun:
		return int(0xFF7CFF79);
	case chiun:
		return int(0xFF00E6FF);
	case tenun:
		return int(0xFFFFDCFF);
	case saiun:
		return int(0xFFA6FD88);
	default:
		return -1;
	}
}

// --- what may be done with it ----------------------------------------------------------------------------------------

bool CardData::canSell() const
{
	return getFavorite() == 0 && !DeckData::isUseCard(cardIndex_, true);
}

bool CardData::canPresent() const
{
	const Dictionary* kind = getStCardData();
	// The flag must be present as well as different from 1: a record without it forbids the
	// present.
	return kind && kind->has("present_ng_flag") && getInt(kind, "present_ng_flag") != 1 && canSell();
}

bool CardData::canSpendFor(const CardData* base) const
{
	// Compares the cards themselves, not their kinds, so a second card of the same kind may be
	// spent.
	return base && getID() != base->getID() && canSell();
}

bool CardData::canKyoukaMaterial(const CardData* base) const
{
	const int type = getCardType();
	return type != shinkaItem && type != rareShinkaItem && type >= warlord && type <= lastCardType && canSpendFor(base);
}

bool CardData::canShinkaBase() const
{
	// Serves this one question. To ask about many cards, pass one `KiraCards` to the other
	// overload, so that the player's cards are walked only once.
	KiraCards kiraCards;
	return canShinkaBase(kiraCards);
}

bool CardData::canShinkaBase(KiraCards& kiraCards) const
{
	if (getCardType() != warlord)
		return false;
	if (getRank() <= 2)
		return true;
	// `hasOther` comes last because its first call walks all the cards.
	return getKiraCard() <= 0 && kiraCards.hasOther(getEvolutionID(), getID());
}

bool CardData::KiraCards::hasOther(int evolutionID, int cardIndex)
{
	// Filled at the first question and not renewed, so a `KiraCards` must not be kept across
	// changes to the player's cards.
	if (!indices_) {
		indices_.emplace();
		if (const Dictionary* cards = getCardDataAll())
			for (auto entry : *cards)
				if (auto* record = as<Dictionary>(entry.value))
					if (const CardData card(record); card.getKiraCard() > 0)
						indices_->emplace(card.getEvolutionID(), card.getID());
	}
	const auto [first, last] = indices_->equal_range(evolutionID);
	// The asking card doesn't count. With cards 31 and 40 under evolution ID 7, card 31 gets true
	// because of 40; if 31 is alone there, it gets false.
	return std::any_of(first, last, [&](const auto& card) { return card.second != cardIndex; });
}

bool CardData::canShinkaMaterial(const CardData* base) const
{
	// Also turns away a null `base`, which the lines below rely on.
	if (!canSpendFor(base))
		return false;
	const bool isRelated = getEvolutionID() == base->getEvolutionID();
	// Above rank 2 only a kira card of the same line will do, and only for a base that is none
	// itself; items never reach the rules below.
	if (base->getRank() > 2)
		return base->getKiraCard() <= 0 && isRelated && getKiraCard() > 0;
	if (isRelated || getCardID() == base->getCardID())
		return true;

	// What is no warlord of the same line may still serve, if the base takes it.
	enum { takesNone = 1, takesSpecialOnly = 2 };
	const int type = getCardType(), taken = base->getIgnoreEvolution();
	// Here the item's subtype decides and its rarity is not compared. In the last case either item
	// serves if it is at least as rare as the base: for a base of rarity 3, an item of 3 passes
	// and one of 2 doesn't.
	if (taken == takesSpecialOnly)
		return type == shinkaItem && getCardTypeSub() == 1;
	return (type == shinkaItem || type == rareShinkaItem) && taken != takesNone && getRarity() >= base->getRarity();
}

bool CardData::canHidenBase() const
{
	return getCardType() == warlord && getPassiveEmptySlotIndex() >= 0;
}

bool CardData::canHidenMaterial(const CardData* base) const
{
	return getHidenMaterialIndex() >= 0 && canSpendFor(base);
}

bool CardData::isDispZukan() const
{
	return getCardType() == warlord && master("flag_id") > 0;
}

bool CardData::isDispZukanWithFace() const
{
	// `flag_id` is the position in the player's list of flags; an entry above 0 there is needed
	// too.
	return isDispZukan() && getInt(dataPool().getArray("pc.flag"), master("flag_id")) > 0;
}

// --- what it is worth ------------------------------------------------------------------------------------------------

int CardData::calcExp(const CardData* base) const
{
	// Whole numbers throughout, so fractions are dropped at each step. Card experience 100 and a
	// total of 1050 give 100 + 10 = 110, and 165 when the base has the same attribute.
	std::int64_t exp = std::int64_t(getCardExp()) + getTotalExp() / 100;
	if (base && base->getAttribute() == getAttribute())
		exp = exp * 150 / 100;
	return toInt(double(exp));
}

int CardData::calcSellPrice() const
{
	const int skillLevel = std::max(getActiveIDLvl(), 1);
	// Skill level 1 and card level 1 give 20 + 5 + 75 = 100 percent, the plain price. Skill level
	// 3 and card level 10 give 185 percent, so a price of 200 becomes 370.
	const std::int64_t percent = toInt(20. * skillLevel + 5. * getLvl() + 75);
	return toInt(double(getSellPrice() * percent / 100));
}

// --- all cards of the player -----------------------------------------------------------------------------------------

Dictionary* CardData::getCardDataAll()
{
	return dataPool().getDictionary("pc.cards");
}

int CardData::getCardDataCount()
{
	// Counts warlords only; the items among the player's cards are left out.
	int count = 0;
	if (const Dictionary* cards = getCardDataAll())
		for (auto entry : *cards)
			if (const auto* record = as<Dictionary>(entry.value))
				count += getInt(record, "card_type") == warlord;
	return count;
}

int CardData::getCardDataCountMax()
{
	return dataPool().getInt("pc.card_num_max");
}
