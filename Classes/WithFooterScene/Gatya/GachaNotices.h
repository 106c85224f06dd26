// What panels and rows of the draw pages tell their page. Each notice carries a dictionary with the keys named here.
#pragma once

#include "engine/base/Notices.h"
#include "util/Game.h"

namespace GachaNotices {

// "gacha_id"
constexpr char execute[] = "EVENT_GACHA_EXECUTE_BUTTON";
constexpr char cardList[] = "EVENT_GACHA_CHARALIST_BUTTON";
constexpr char bonusSheet[] = "EVENT_GACHA_BONUS_SHEET_BUTTON";
constexpr char bonusItems[] = "EVENT_GACHA_OMAKE_BUTTON";
constexpr char boxPage[] = "EVENT_GACHA_BOXPAGE_BUTTON";
// "sp_page_id"
constexpr char luckyBag[] = "EVENT_GACHA_HUKUBUKURO_BUTTON";
constexpr char paidOffer[] = "EVENT_GACHA_PAID_BUTTON";
// "report_id", "report_name", "card_name"
constexpr char bless[] = "EVENT_GACHA_BLESS_BUTTON";
// "pc_id"
constexpr char playerName[] = "EVENT_GACHA_BLESS_NAME";
// "card_id"
constexpr char cardDetail[] = "EVENT_GACHA_CARD_DETAIL_BUTTON";

template <class Value>
void post(std::string_view notice, std::string_view key, const Value& value)
{
	const Ref<Dictionary> payload = Dictionary::create();
	payload->set(key, value);
	notices::post(notice, payload);
}

/// A value of a notice's dictionary, or null.
inline const Object* read(const Object* payload, std::string_view key)
{
	const auto* const values = as<const Dictionary>(payload);
	return values ? values->get(key) : nullptr;
}

} // namespace GachaNotices
