/*
 * Plays the level-up show in parts, with part_ telling which one is on. Nothing moves until
 * start() has filled in the levels. The end of the first movement or a tap then leads to the
 * plates, which timed calls bring in one after the other. A tap closes the show only once the last
 * plate has had its turn, and the end of the closing movement removes the layer. The new level
 * decides whether a message is added, and with it which animation each part plays.
 */
#include "Classes/battle/Result/PlayerLevelUpEffect.h"

#include "Classes/battle/Models/battleDataController.h"
#include "Classes/battle/Result/PlayerLevels.h"
#include "Classes/battle/Result/ResultArmature.h"
#include "Classes/battle/screenBattle.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "engine/scene/Action.h"
#include "engine/scene/Label.h"
#include "net/QVDataPool.h"
#include "util/comController.h"

namespace {

constexpr int siegeLevel = 10, guildWarLevel = 13;
constexpr Color black{0, 0, 0}, white{255, 255, 255}, yellow{255, 255, 0};

struct Letters {
	float size;
	Color color;
	float anchorX;
	const char* font = "微软雅黑";
};

// Makes the label the bone's display, so that the text moves with the animation. A bone that the
// armature lacks is passed over.
void write(const Armature& armature, const char* boneName, const std::string& text, const Letters& letters)
{
	Bone* const bone = armature.getBone(boneName);
	if (!bone)
		return;
	const Ref<Label> label = Label::create(text, letters.font, letters.size);
	label->setFillColor(letters.color);
	label->setAnchorPoint(letters.anchorX, 0.5f);
	bone->setDisplay(0, label);
	bone->setCascadeOpacity(true);
}

void writeRaise(const Armature& plate, const char* oldBone, const char* newBone, int before, const char* afterPath)
{
	static constexpr char font[] = "copy/fonts/FOT-TelopMinPro-E.ttf";
	const QVDataPool& pool = dataPool();
	// When the pool holds no new value, the old one is written in both places.
	const int after = pool.get(afterPath) ? pool.getInt(afterPath) : before;
	write(plate, oldBone, comController::addComma(before), {26, white, 1, font});
	write(plate, newBone, comController::addComma(after), {32, yellow, 1, font});
}

} // namespace

bool PlayerLevelUpEffect::init(int before, int after)
{
	m_before = before;
	m_after = after;
	show_ = createResultArmature("7_2_2_player_lvup");
	addChild(show_);
	return true;
}

bool PlayerLevelUpEffect::isAddMessageAnime() const
{
	return !screenBattle::sharedInstance()->isTutorial() && m_after < guildWarLevel && m_after != siegeLevel;
}

void PlayerLevelUpEffect::start()
{
	if (isAddMessageAnime())
		showMessage();
	write(*show_, "txt_dummy1", format("Lv.%d", m_before), {48, white, 1});
	write(*show_, "txt_dummy2", format("%d", m_after), {56, yellow, 0});
	show_->setFrameEvent({this, &PlayerLevelUpEffect::FrameEvent});
	show_->setMovementEvent({this, &PlayerLevelUpEffect::onMovement});
	show_->play(isAddMessageAnime() ? "anim21" : "anim1");
	part_ = Part::intro;
}

// Runs only when isAddMessageAnime() holds, so the number is at least 1: level 8 gives 10 - 8 = 2
// for the sieges, level 11 gives 13 - 11 = 2 for the guild wars.
void PlayerLevelUpEffect::showMessage()
{
	const bool hasSieges = m_after >= siegeLevel;
	write(*show_, "lv_left_txt1", hasSieges ? "颯鼓戦参戦まで" : "攻城戦参戦まで", {26, black, 0});
	write(*show_, "lv_left_txt2", format("残り%dレベルです！", (hasSieges ? guildWarLevel : siegeLevel) - m_after),
	      {26, black, 0});
}

void PlayerLevelUpEffect::FrameEvent(Bone*, const std::string& event)
{
	UIWidgetUtil::playSoundAnimeEditerFrameEventForBattleResult(event);
}

// Movements that end while the plates come in, or after that, change nothing.
void PlayerLevelUpEffect::onMovement(Armature*, MovementEvent event)
{
	if (event == MovementEvent::start)
		return;
	if (part_ == Part::intro)
		endIntro();
	else if (part_ == Part::closing)
		removeFromParent();
}

void PlayerLevelUpEffect::touchFunc()
{
	if (part_ == Part::intro)
		endIntro();
	else if (part_ == Part::allShown)
		setDisAppear();
}

void PlayerLevelUpEffect::endIntro()
{
	// The intro is left first: a tap and the end of the movement both lead here, and the second to
	// come must not add the plates again.
	part_ = Part::plates;
	show_->play(isAddMessageAnime() ? "anim22" : "anim2");
	addPlates();
	const Callback<Node*> next{this, &PlayerLevelUpEffect::showNextPlate};
	// One call for each of the five plates: the first after 1 s, the last after 1 + 4 * 0.14 =
	// 1.56 s.
	runAction(sequence(wait(1), call(next), repeat(sequence(wait(0.14f), call(next)), int(statusPlates_.size()) - 1)));
}

void PlayerLevelUpEffect::addPlates()
{
	enum Plate { actionPoints = 1, deckCost = 2, prompt = 3 };
	static constexpr int promptPlace = 4, rows[] = {1, 2, 3, 5}; // a row that is left out leaves no gap
	const bool isShown[] = {true, PlayerLevels::getPlayerLevelUpAddAP(m_before, m_after) > 0,
	                        PlayerLevels::getPlayerLevelUpAddDeckCost(m_before, m_after) > 0, true,
	                        PlayerLevels::getPlayerLevelUpAddItemCount(m_before, m_after) > 0};
	std::size_t row = 0;
	for (std::size_t i = 0; i < statusPlates_.size(); ++i) {
		if (!isShown[i])
			continue;
		// The prompt keeps place 4 and the others take the rows in turn. Without a raise in action
		// points, the deck cost moves up to place 2 and the item plate to 3.
		Bone* const place = show_->getBone(format("lvup_dummy%d", i == prompt ? promptPlace : rows[row++]));
		if (!place)
			continue;
		const Ref<Armature> plate = statusPlates_[i] = createResultArmature("7_2_2_lvup_status");
		plate->setFrameEvent({this, &PlayerLevelUpEffect::FrameEvent});
		place->setDisplay(0, plate);
		if (i == actionPoints)
			writeRaise(*plate, "txt_dummy1", "txt_dummy2", battleDataController::getBattleStartParam_APMax(),
			           "level_up.after_ap_max");
		else if (i == deckCost)
			writeRaise(*plate, "txt_dummy3", "txt_dummy4", battleDataController::getBattleStartParam_Cost(),
			           "level_up.after_deck_cost_max");
	}
}

void PlayerLevelUpEffect::showNextPlate()
{
	// The counter rises before the animation is named, so the first plate plays anim1 and the
	// fifth anim5. A plate that was left out still uses up its turn.
	if (const Ref<Armature>& plate = statusPlates_.at(shownPlates_++))
		plate->play(format("anim%zu", shownPlates_));
	if (shownPlates_ == statusPlates_.size())
		part_ = Part::allShown;
}

void PlayerLevelUpEffect::setDisAppear()
{
	part_ = Part::closing;
	show_->play(isAddMessageAnime() ? "anim23" : "anim3");
}
