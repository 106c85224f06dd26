/*
 * Builds the battle's overlay in init() and then keeps it in step with the controller that
 * getBattle() returns. Counters and buttons hang on parts_, so one switch hides them; the drops
 * hang on the layer itself, and panels, skill window and dialogs on the controller, where dialogs
 * are found again by tag. frameUpdate() and viewUpdate() drive panels, speed buttons and points,
 * while frameUpdateResorb() and viewUpdateResorb() drive the drops and their arrival effects. Some
 * counters come late or only in some battle types, and the update methods check for that.
 */
#include "Classes/battle/Hud/battleUI_Image.h"

#include "Classes/battle/BattleFiles.h"
#include "Classes/battle/CurrentBattle.h"
#include "Classes/battle/Hud/SkillWindow.h"
#include "Classes/battle/Hud/battleUI_CharaManager2.h"
#include "Classes/battle/Hud/battleUI_DropSPHealItemMotion.h"
#include "Classes/battle/Hud/battleUI_ScoreDialog.h"
#include "Classes/battle/Hud/battleUI_settingDialog.h"
#include "Classes/battle/Models/battleDataController.h"
#include "Classes/battle/Result/CastleResult.h"
#include "Classes/battle/Result/KassenResult.h"
#include "Classes/battle/Shows/BattleShow.h"
#include "Classes/battle/Shows/DigitRow.h"
#include "Classes/battle/Shows/MirroredCopies.h"
#include "engine/scene/Action.h"
#include "engine/ui/Menu.h"
#include "sound/SoundID.h"
#include "sound/SoundManager.h"
#include "util/comController.h"

namespace {

// In the layer, parts_ lies at partZ and the drops at buttonZ, so drops pass over the counters and
// buttons inside parts_, whatever z those have in there.
constexpr int plateZ = 3997, partZ = 3998, buttonZ = 3999;
constexpr int panelsZ = 4020, windowZ = 4500, dialogZ = 8000; // on the controller

constexpr Point menuPlace{567, 916}, speedPlace{567, 858};
constexpr Point leftMiddle{0, 0.5f};
constexpr float buttonMoveSeconds = 0.01f, windowSeconds = 0.1f;
constexpr int cooldownFrames = 5;

const DigitRow::Strip largeDigits{"battle_number_l.png", {42, 50}}, middleDigits{"battle_number_m.png", {40, 48}},
    smallDigits{"battle_number_s.png", {32, 38}},
    silverDigits{.file = "battle_number_silver.png", .cell = {38, 46}, .commaCell = 10};

// The places are x positions in the row, listed from right to left by the callers here. The parent
// holds the row, so a caller that never changes the number may let go of the result.
Ref<DigitRow> addDigits(Node& parent, const DigitRow::Strip& strip, std::initializer_list<float> places, float y)
{
	const Ref<DigitRow> digits = DigitRow::create(strip, places);
	digits->setPositionY(y);
	parent.addChild(digits, partZ);
	return digits;
}

Ref<MenuEntry> createButton(const std::string& name, Point place, Callback<Node*> pressed)
{
	const auto look = [&](const char* state) { return createBattleSprite(name + state, {}); };
	const Ref<MenuEntry> button = MenuEntry::create(look("_def.png"), look("_def.png"), look("_off.png"), pressed);
	button->setPosition(place);
	return button;
}

void showButton(MenuEntry& button, bool shown)
{
	button.setVisible(shown);
	button.setTouchable(shown);
}

// The controller keeps the dialog alive once the local Ref ends, and the tag is how closeDialog()
// and the isOpen methods find it again.
template <class Dialog>
void openDialog(int tag)
{
	const Ref<Dialog> dialog = make<Dialog>();
	dialog->setDialog();
	getBattle().addChild(dialog, dialogZ, tag);
}

} // namespace

Ref<battleUI_Image> battleUI_Image::create()
{
	return make<battleUI_Image>();
}

battleUI_Image::battleUI_Image() = default;
battleUI_Image::~battleUI_Image() = default;

bool battleUI_Image::init()
{
	// They reach beyond the screen, for quakes.
	const Ref<Sprite> top = createBattleSprite("img_ornament_top.png", {0, 960}, {0, 1});
	const Ref<Sprite> bar = createBattleSprite("img_bottom_base.png", {}, {});
	addMirroredCopies(*top, {{-1, 0}, {1, 0}});
	addMirroredCopies(*bar, {{-1, 0}, {1, 0}, {-1, -1}, {0, -1}, {1, -1}});
	addChild(top, plateZ);
	addChild(bar, plateZ);
	// Must exist before the create calls below, which add their nodes to it.
	parts_ = Node::create();
	addChild(parts_, partZ);

	createButtons();
	parts_->addChild(createBattleSprite("battle_heika.png", {567, 753}), buttonZ);
	// Chests are counted only in battles that neither score points nor run endlessly; elsewhere
	// chestDigits_ stays null and updateChestNum() does nothing.
	if (!hasPoints(getBattle().getBattleType()) && !getBattle().isEndless())
		createChestCounter();
	for (Ref<battleUI_DropSPHealItemMotion>& drop : drops_) {
		drop = make<battleUI_DropSPHealItemMotion>();
		addChild(drop, buttonZ);
	}
	if (hasPoints(getBattle().getBattleType()))
		createPointNum();

	// Updated from here but hung on the controller, so viewAll() does not hide the panels.
	panels_ = make<battleUI_CharaManager2>();
	getBattle().addChild(panels_, panelsZ, screenBattle::unitPanelsTag);
	return true;
}

void battleUI_Image::viewAll(bool shown)
{
	parts_->setVisible(shown);
	// In a tutorial the three buttons stay hidden even when the rest shows. Otherwise the present
	// speed picks which one of the two speed buttons appears.
	const bool showsButtons = shown && !getBattle().isTutorial();
	viewMenu(showsButtons);
	viewSpeedFast(showsButtons && !getBattle().isFast());
	viewSpeedSlow(showsButtons && getBattle().isFast());
}

void battleUI_Image::frameUpdate()
{
	panels_->frameUpdate();
	if (getBattle().isTutorial())
		return;
	// viewSpeed() brings a speed button back on every call, so it has to rest during a boss intro.
	if (!getBattle().isBossIntroPlaying())
		viewSpeed();
	if (getBattle().getBattleType() == BattleType::castle)
		updatePointNum(CastleResult::getPoint_Damage());
	else if (isGuildWar(getBattle().getBattleType()))
		updatePointNum(KassenResult::getPoint_DamageNoTokkouUpdate());
}

void battleUI_Image::viewUpdate()
{
	panels_->viewUpdate();
}

// --- buttons ---------------------------------------------------------------------------------------------------------

void battleUI_Image::createButtons()
{
	menu_ = createButton("btn_menu-stop", menuPlace, {&getBattle(), &screenBattle::openScoreDialog});
	fast_ = createButton("btn_speed_2x", speedPlace, {&getBattle(), &screenBattle::changeSpeed});
	slow_ = createButton("btn_speed_1x", speedPlace, {&getBattle(), &screenBattle::changeSpeed});
	// The menu sits at the origin, so menuPlace and speedPlace hold unchanged within parts_.
	const Ref<Menu> buttons = Menu::create({menu_, slow_, fast_});
	buttons->setPosition({});
	parts_->addChild(buttons, buttonZ);
}

void battleUI_Image::viewMenu(bool shown)
{
	showButton(*menu_, shown);
}

void battleUI_Image::viewSpeedFast(bool shown)
{
	showButton(*fast_, shown);
}

void battleUI_Image::viewSpeedSlow(bool shown)
{
	showButton(*slow_, shown);
}

void battleUI_Image::viewSpeed()
{
	viewSpeedFast(!getBattle().isFast());
	viewSpeedSlow(getBattle().isFast());
}

// For the speed buttons this lasts until the next viewSpeed(), which sets their touch state anew;
// the menu button keeps it until viewMenu().
void battleUI_Image::isTouchMenuAndSpeed(bool touchable)
{
	for (MenuEntry* const button : {menu_.get(), fast_.get(), slow_.get()})
		button->setTouchable(touchable);
}

void battleUI_Image::moveMenu(bool away)
{
	// Goes to an absolute place, x 667 when away and 567 when back, so repeated calls do not add
	// up.
	menu_->runAction(engine::moveTo(buttonMoveSeconds, menuPlace + Point{away ? 100.f : 0, 0}));
}

// The speed buttons have one place only.
void battleUI_Image::moveSpeedFast(bool)
{
	fast_->runAction(engine::moveTo(buttonMoveSeconds, speedPlace));
}

void battleUI_Image::moveSpeedSlow(bool)
{
	slow_->runAction(engine::moveTo(buttonMoveSeconds, speedPlace));
}

// --- counters --------------------------------------------------------------------------------------------------------

void battleUI_Image::addWaveCount()
{
	if (getBattle().getBattleType() == BattleType::castle)
		return;
	// The endless row has three places, hence the cap. Castle battles have returned above, so
	// their count stays 0.
	waveCount_ = std::min(waveCount_ + 1, 999);
	if (!waveDigits_)
		createWaveCounter();
	waveDigits_->setNumber(waveCount_);
}

void battleUI_Image::createWaveCounter()
{
	constexpr float y = 920;
	constexpr int separatorCell = 10;
	addWord("02_DAI", 0, 0);
	addWord("03_JIN", getBattle().isEndless() ? 20 : 0, 0);
	if (getBattle().isEndless()) {
		waveDigits_ = addDigits(*parts_, middleDigits, {135, 100, 65}, y);
	} else {
		// A limited battle has one place for the wave at 62, the separator at 92 and the total at
		// 110. The total's row is not kept, as its number is set just once.
		waveDigits_ = addDigits(*parts_, middleDigits, {62}, y);
		waveDigits_->setSign(middleDigits.getCell(separatorCell), 92);
		addDigits(*parts_, middleDigits, {110}, y)->setNumber(getBattle().getWaveMax());
	}
	scheduleOnce({this, &battleUI_Image::createEnemyCounter}, 0.5f);
}

void battleUI_Image::createEnemyCounter()
{
	constexpr float y = 860;
	constexpr int wait = 30;
	const bool isEndless = getBattle().isEndless();
	addWord(isEndless ? "07_GEKIHA" : "04_ZANSUU", 0, wait);
	addWord("05_TAI", isEndless ? 95 : 0, wait);
	enemyDigits_ = isEndless ? addDigits(*parts_, middleDigits, {240, 208, 176, 144, 112}, y)
	                         : addDigits(*parts_, middleDigits, {145, 115, 85}, y);
	// updateEnemyNum() ignores counts until enemyDigits_ exists, half a second after the wave
	// counter, so the present count is fetched from the controller here.
	updateEnemyNum(getBattle().getDefeatEnemy());
}

// x shifts the word from the place it has after create(); it is not a screen position. words_
// keeps the word so that waveAndEnemyStringAnimUpdate() can step it.
void battleUI_Image::addWord(const char* armature, float x, int wait)
{
	const Ref<BattleShow> word = BattleShow::create("battle_UI", armature, "Animation1", 30);
	word->setNotErase(true);
	word->setWait(wait);
	word->setVisible(false);
	word->setPositionX(word->getPositionX() + x);
	parts_->addChild(word, buttonZ);
	words_.push_back(word);
}

void battleUI_Image::waveAndEnemyStringAnimUpdate()
{
	for (BattleShow* const word : words_)
		if (!word->isChangedAnimation()) {
			// Two frame steps to one view update run the words at double speed. A word whose
			// animation has ended is no longer stepped.
			word->frameUpdate();
			word->frameUpdate();
			word->viewUpdate();
		}
}

void battleUI_Image::updateEnemyNum(int count)
{
	if (enemyDigits_)
		enemyDigits_->setNumber(count);
}

void battleUI_Image::createChestCounter()
{
	parts_->addChild(createBattleSprite("battle_item_base.png", {63, 715}), partZ);
	chestDigits_ = addDigits(*parts_, smallDigits, {99}, 715);
	updateChestNum(0);
}

void battleUI_Image::updateChestNum(int count)
{
	if (chestDigits_)
		chestDigits_->setNumber(count);
}

void battleUI_Image::createSkillGauge(int points)
{
	parts_->addChild(createBattleSprite("img_hissatu_base02.png", {700, 168}, {1, 0}), plateZ);
	skillDigits_ = addDigits(*parts_, largeDigits, {619, 587, 555}, 250);
	updateSkillNum(points);

	// The places start at 0 so that the row can be moved and scaled as one: at 0.8 the spacing of
	// 29.5 becomes 23.6.
	mostSkillDigits_ = addDigits(*parts_, largeDigits, {0, -29.5f, -59}, 190);
	mostSkillDigits_->setPositionX(630);
	mostSkillDigits_->setScale(0.8f);
	updateSkillNumMax();
}

void battleUI_Image::updateSkillNum(int points)
{
	if (skillDigits_)
		skillDigits_->setNumber(points);
}

void battleUI_Image::updateSkillNumMax()
{
	// The controller's maximum is in finer units and is divided down to whole points;
	// updateSkillNum() is given whole points already.
	if (mostSkillDigits_)
		mostSkillDigits_->setNumber(getBattle().getSkillNumMax() / screenBattle::skillPointUnit, 3);
}

void battleUI_Image::createPointNum()
{
	const bool isCastle = getBattle().getBattleType() == BattleType::castle;
	pointLabel_ = createBattleSprite(isCastle ? "battle_castle_pt.png" : "battle_basic_pt.png", {4, 802}, leftMiddle);
	// Stays hidden until updatePointNum() brings the first value.
	pointLabel_->setVisible(false);
	parts_->addChild(pointLabel_);
	// Eleven places: nine digits in groups of three, 20 apart, and between the groups the fourth
	// and eighth place, only 15 from their neighbours, for the commas.
	pointDigits_ = addDigits(*parts_, silverDigits, {186, 166, 146, 131, 116, 96, 76, 61, 46, 26, 6}, 764);
}

void battleUI_Image::updatePointNum(int points)
{
	if (!pointDigits_)
		return;
	pointLabel_->setVisible(true);
	pointDigits_->setNumber(points);
}

void battleUI_Image::setVisiblePoint(bool shown)
{
	// Switches the digits only; pointLabel_ stays as updatePointNum() left it.
	if (pointDigits_)
		pointDigits_->setVisible(shown);
}

void battleUI_Image::createExtraPointNum()
{
	struct Look {
		const char* picture;
		float y, digitShift;
	};
	/// By `getBattleTypeForExtra`, from 1 on.
	static constexpr Look looks[] = {{"battle_buun.png", 716, 0},
	                                 {"battle_chiun.png", 716, 0},
	                                 {"battle_buten.png", 716, 25},
	                                 {"battle_saiun.png", 776, 0}};
	// Given as a rectangle because it starts off the grid of 38 wide cells: cell 10 starts at 380,
	// the sign at 404.
	constexpr Rect percentSign{404, 0, 38, 46};

	const Dictionary* const battle = battleDataController::sharedInstance()->getBattleData();
	const Array* const cards = comController::getDictParamArray(battle, "my");
	bool hasBoon = false;
	// One card with an active boon is enough. A missing card list leaves hasBoon false, and
	// nothing is drawn.
	for (int place = 0; cards && place < cards->size(); ++place)
		hasBoon |= getBattle().isBoonActive(
		    comController::getDictParamInt(cards->get<Dictionary>(place), "extra_effect_type"));
	const int extra = comController::getDictParamInt(battle, "total_extra_effect_value");
	if (!hasBoon || extra <= 0)
		return;

	// The type must lie between 1 and 4. Type 3, for example, takes the third look, whose digits
	// stand 25 further right.
	const Look& look = looks[getBattle().getBattleTypeForExtra() - 1];
	parts_->addChild(createBattleSprite(look.picture, {4, look.y}, leftMiddle));
	const Ref<DigitRow> digits = addDigits(*parts_, silverDigits, {186, 166, 146, 126, 106}, look.y - 2);
	digits->setPositionX(look.digitShift);
	// An extra of 20 shows as 120 %. The sum is made in 64 bits so that it cannot overflow an int.
	digits->setNumber(std::int64_t(extra) + 100);
	digits->setSign(percentSign, 211);
}

// --- drops -----------------------------------------------------------------------------------------------------------

void battleUI_Image::setSPHealDropItem(int kind, int value, Point from, int delay)
{
	constexpr Point gauge{596, 240}, chestCounter{44, 690};
	// The pool is used as a ring: after slot 19 comes slot 0 again, and if that drop is still
	// under way, its start() settles it first. A call with kind 0 uses up a slot too.
	const int slot = std::exchange(nextDrop_, (nextDrop_ + 1) % int(drops_.size()));
	// Even slots land on the left and odd ones on the right, at five heights from 458 to 634. Slot
	// 7 lands at 596, 546. Ten drops in a row get ten different places.
	const Point landing{slot % 2 == 0 ? 44.f : 596.f, float(458 + 44 * (slot % 5))};
	// The drops are children of this layer, so its own position is taken off the starting point;
	// otherwise a displaced layer would shift the start.
	drops_[std::size_t(slot)]->start(kind, value, from - getPosition(), landing,
	                                 kind == skillOrb ? gauge : chestCounter, delay);
}

void battleUI_Image::startSkillResorb()
{
	playAbsorb(skillAbsorb_, "ougi_effects", {590, 345}, 17);
}

void battleUI_Image::startChestResorb()
{
	playAbsorb(chestAbsorb_, "takarabako_effects", {38, 714}, 16);
}

void battleUI_Image::playAbsorb(Ref<BattleShow>& effect, const char* armature, Point place, int lastFrame)
{
	// The effect is made on first use and played again later, so setNotErase() has to keep it
	// beyond its end.
	if (effect)
		return effect->playFrames("Animation1", 0, lastFrame);
	effect = BattleShow::create(armature, "Animation1", lastFrame);
	effect->setNotErase(true);
	effect->setPosition(place);
	parts_->addChild(effect, partZ);
}

void battleUI_Image::frameUpdateResorb(float seconds)
{
	// Drops go first: one that arrives may create or restart an effect through startSkillResorb()
	// or startChestResorb(), and the list below, built afterwards, already includes it.
	for (battleUI_DropSPHealItemMotion* const drop : drops_)
		drop->update(seconds);
	for (BattleShow* const effect : {skillAbsorb_.get(), chestAbsorb_.get()})
		if (effect && effect->isVisible())
			effect->frameUpdate();
}

void battleUI_Image::viewUpdateResorb()
{
	for (BattleShow* const effect : {skillAbsorb_.get(), chestAbsorb_.get()})
		if (effect && effect->isVisible()) {
			effect->viewUpdate();
			// Hides an effect whose animation has ended, and both resorb updates then pass over
			// it.
			effect->setVisible(!effect->isChangedAnimation());
		}
}

// --- the skill window ------------------------------------------------------------------------------------------------

void battleUI_Image::createOugiWindow()
{
	// Takes away an earlier window at once, even one that is still shrinking, so window_ can stand
	// for the only one. The range marks go with it.
	releaseOugiWindowNoAnim();
	const Ref<SkillWindow> window =
	    SkillWindow::create({this, &battleUI_Image::push_btn_ougi}, {this, &battleUI_Image::push_btn_skip});
	window->updateInfoOugi(getBattle().getSkillUseUnit());
	window->setScale(0.05f);
	window->runAction(scaleTo(windowSeconds, 1));
	getBattle().addChild(window, windowZ, screenBattle::skillWindowTag);
	window_ = window;
	isWindowOpen_ = true;
}

void battleUI_Image::createOugiWindowForSkillAppear(PassiveUnitOne* passive)
{
	createOugiWindow();
	// createOugiWindow() has just set window_, so it needs no check; passive must not be null.
	window_->showPassive(*passive);
}

void battleUI_Image::updateInfoOugiButton()
{
	if (const ZKUnitBase* const unit = getBattle().getSkillUseUnit(); unit && window_)
		window_->updateInfoOugiButton(*unit);
}

void battleUI_Image::setTouchOugiButton(bool touchable)
{
	if (window_)
		window_->setTouchOugiButton(touchable);
}

void battleUI_Image::releasaeOugiWindow()
{
	// Clearing the flag along with the test lets only the first call start the shrinking; repeated
	// calls do not start it over.
	if (std::exchange(isWindowOpen_, false))
		closeWindow();
}

void battleUI_Image::releasaeOugiBalloonAndWindow()
{
	closeWindow();
}

void battleUI_Image::closeWindow()
{
	// The window stays in window_ while it shrinks, and the range marks stay on the field until
	// the closing call removes both.
	if (window_)
		window_->runAction(
		    sequence(scaleTo(windowSeconds, 0.05f, 1), call({this, &battleUI_Image::releaseOugiWindowNoAnim})));
}

void battleUI_Image::releaseOugiWindowNoAnim()
{
	// window_ is emptied before the window leaves its parent. The range marks below are cleared
	// even when there was no window. isWindowOpen_ is not touched, so a later releasaeOugiWindow()
	// may still reach closeWindow(), which then finds nothing to shrink.
	if (window_)
		std::exchange(window_, nullptr)->removeFromParent();
	getBattle().unviewAttackRange();
	getBattle().unviewSkillRange();
}

void battleUI_Image::push_btn_ougi()
{
	releaseOugiWindowNoAnim();
	SoundManager::sharedInstance()->playJINGLEforSE(jingle::secretTechnique);
	// Without a selected unit the window still closes and the jingle plays, but no skill starts.
	if (getBattle().getSkillUseUnit())
		getBattle().actionStartSkillInstruct();
}

void battleUI_Image::push_btn_skip()
{
	getBattle().setPassiveSkipFlag(true);
	getBattle().skipNowPassiveSkip();
}

// --- dialogs ---------------------------------------------------------------------------------------------------------

void battleUI_Image::openScoreDialog()
{
	// The tag is taken for as long as a pause menu hangs on the controller, so a second one cannot
	// open over it, nor does the cooldown start again.
	if (getBattle().getChildByTag(screenBattle::pauseMenuTag))
		return;
	dialogCooldown_ = cooldownFrames;
	openDialog<battleUI_ScoreDialog>(screenBattle::pauseMenuTag);
}

void battleUI_Image::openSettingDialog()
{
	dialogCooldown_ = cooldownFrames;
	openDialog<battleUI_settingDialog>(screenBattle::optionDialogTag);
}

void battleUI_Image::closeScoreDialog()
{
	closeDialog(screenBattle::pauseMenuTag);
}

void battleUI_Image::closeSettingDialog()
{
	closeDialog(screenBattle::optionDialogTag);
}

void battleUI_Image::closeDialog(int tag)
{
	if (auto* const dialog = getBattle().getChildByTag<battleUI_DialogBase>(tag)) {
		dialogCooldown_ = cooldownFrames;
		// The call is virtual: the pause menu locks its buttons first and then closes like the
		// base.
		dialog->close_button_push();
	}
}

bool battleUI_Image::isOpenScoreDialog() const
{
	return !isDialogCoolingDown() && getBattle().getChildByTag(screenBattle::pauseMenuTag);
}

bool battleUI_Image::isOpenSettingDialog() const
{
	return !isDialogCoolingDown() && getBattle().getChildByTag(screenBattle::optionDialogTag);
}

void battleUI_Image::decOpenScoreDialogDulation()
{
	// Counts one step a call, from 5 to 0 in five calls, and stays at 0 after that.
	dialogCooldown_ = std::max(0, dialogCooldown_ - 1);
}
