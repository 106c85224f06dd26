/*
 * Fills the news belt and keeps it running. The server's texts have precedence; without them,
 * texts are composed from the battle's type, data and remaining time. createKassenTelop reads the
 * texts once and starts the first, and from then on the label's end callback starts the next one,
 * so no outside step is needed. The list must not be empty, because showNext divides by its size.
 */
#include "Classes/battle/Shows/BattleTicker.h"

#include "Classes/battle/BattleFiles.h"
#include "Classes/battle/Models/battleDataController.h"
#include "Classes/battle/Result/CastleResult.h"
#include "Classes/battle/Result/KassenResult.h"
#include "Classes/battle/Shows/MirroredCopies.h"
#include "Classes/battle/Shows/clippingLabel.h"
#include "Classes/battle/screenBattle.h"
#include "net/ZKNetConnection.h"
#include "util/comController.h"

namespace {

// 3725 seconds give "終戦まで1時間2分". 200 seconds give "終戦まで3分" and the warning as well. Under a minute
// both parts are 0, so the warning stands alone.
void addTimeLeft(std::vector<std::string>& texts, const BattleTicker::Situation& situation)
{
	const std::int64_t seconds = situation.secondsLeft;
	const int hours = toInt(double(seconds / 3600)), minutes = int(seconds / 60 % 60);
	if (isGuildWar(situation.type))
		LOG_DEBUG("1: %d:%d:%d", hours, minutes, int(seconds % 60));
	else
		LOG_DEBUG("%d:%d:%d", hours, minutes, int(seconds % 60));
	std::string left = hours > 0 ? format("%d時間", hours) : "";
	if (minutes > 0)
		left += format("%d分", minutes);
	if (!left.empty())
		texts.push_back("終戦まで" + left);
	if (minutes < 5 && hours == 0)
		texts.emplace_back("残り時間わずか");
}

std::vector<std::string> readTexts()
{
	battleDataController* const data = battleDataController::sharedInstance();
	std::vector<std::string> texts;
	const Ref<Array> sent = data->getBattleTicker();
	for (const Ref<Object> text : *sent)
		texts.push_back(textOf(text));
	// A single text from the server replaces the composed ones; the two kinds aren't mixed.
	if (!texts.empty())
		return texts;

	const BattleType type = screenBattle::sharedInstance()->getBattleType();
	// Battles without points have nothing to compose. The empty list is made good by
	// createKassenTelop.
	if (!hasPoints(type))
		return {};
	const std::int64_t end = isGuildWar(type) ? KassenResult::endUnionBattle() : CastleResult::endCastleBattle();
	return BattleTicker::composeTexts({type, data->getBattleData(), data->getWinStreak(), data->getGuildCombo(),
	                                   toInt64(double(end) - double(ZKNetConnection::getCurrentTime()))});
}

} // namespace

// Works from the situation alone and asks no running battle. The order of the pushes is the order
// on the belt.
std::vector<std::string> BattleTicker::composeTexts(const Situation& situation)
{
	const auto getNumber = [&](const char* key) { return comController::getDictParamInt(situation.battle, key); };
	std::vector<std::string> texts;
	if (isGuildWar(situation.type)) {
		if (const auto enemy = comController::getDictParamString(situation.battle, "enemy_name"))
			texts.push_back(format("%s部隊と戦闘中！", enemy->c_str()));
		// A streak or guild combo of 1 is no news; 2 gives "現在2連勝中！". The castle's combo below is
		// announced from 1 on.
		if (situation.winStreak > 1)
			texts.push_back(format("現在%d連勝中！", situation.winStreak));
		if (situation.guildCombo > 1)
			texts.push_back(format("%d連ギルドコンボ発生中", situation.guildCombo));
		addTimeLeft(texts, situation);
		if (getNumber("attack_type") == 1)
			texts.emplace_back("全力攻撃中");
	} else if (situation.type == BattleType::castle) {
		if (const int besiegers = getNumber("number_of_participants"); besiegers > 0)
			texts.push_back(format("%d人参加中！", besiegers));
		// The percent sign is the full-width one, which the format takes as plain text, so it
		// needs no doubling. A combo of 3 at a rate of 15 reads "3コンボ発生中！攻撃力15％上昇！".
		if (const int combo = getNumber("combo_count"); combo > 0)
			texts.push_back(format("%dコンボ発生中！攻撃力%d％上昇！", combo, getNumber("combo_attack_rate")));
		addTimeLeft(texts, situation);
	}
	return texts;
}

Ref<BattleTicker> BattleTicker::createKassenTelop()
{
	constexpr Point place{320, 136};
	const Ref<BattleTicker> ticker = make<BattleTicker>();
	const Ref<Sprite> board = createBattleSprite("battle_ticker.png", place);
	addMirroredCopies(*board, {{-1, 0}, {1, 0}}); // for quakes
	ticker->addChild(board);

	const Ref<clippingLabel> label = clippingLabel::create({ticker, &BattleTicker::showNext});
	label->setClippingPosition(place);
	// The window is as large as the board, so a text appears and vanishes at the board's edges.
	label->setClippingSize(board->getContentSize());
	ticker->addChild(label);
	ticker->label_ = label;

	ticker->texts_ = readTexts();
	// One blank text keeps the cycle valid: index 0 exists, and the remainder in showNext isn't
	// taken by zero.
	if (ticker->texts_.empty())
		ticker->texts_.emplace_back();
	ticker->changeKassenTelop(0);
	return ticker;
}

// The index must be below the number of texts. showNext sees to that by wrapping: of three texts,
// 2 is followed by 0.
void BattleTicker::changeKassenTelop(std::size_t index)
{
	index_ = index;
	label_->setString(texts_[index]);
	label_->setLabelMoveStart();
}
