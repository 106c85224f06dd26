/*
 * Shows the player's deck against the next opponent's and starts the attack. onEnter collects the
 * cards, onEnterTransitionDidFinish builds the page from the data pool, and update keeps the
 * combo's countdown current. An attack runs from attack through askHelpers to onHelperListSuccess,
 * where the sortie show takes over; its callbacks move the gauge and the buttons and finally open
 * the helpers' page. isMugen_ and hasStreak decide the layout, the cost and where taps lead.
 */
#include "Classes/WithFooterScene/Kassen/KassenEnemySelectLayer.h"

#include "Classes/SceneController.h"
#include "Classes/WithFooterScene/Common/KassenUtil.h"
#include "Classes/WithFooterScene/Common/Profile/GuildUserDetailLayer.h"
#include "Classes/WithFooterScene/Common/Recovery/BPRecoveryLayer.h"
#include "Classes/WithFooterScene/Common/SortieShow.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/KiraIcon.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/RefusedRequest.h"
#include "engine/base/Clock.h"
#include "engine/scene/Action.h"
#include "engine/scene/Label.h"
#include "model/CardDataZukan.h"
#include "model/DeckData.h"
#include "model/MyUserData.h"
#include "net/QVAPIHelper.h"
#include "net/ZKNetConnection.h"
#include "sound/SoundID.h"
#include "sound/SoundManager.h"
#include "util/comController.h"

// The layout with a bar is for the player's own cards in mugen mode, where showOwnDeck fills in
// their remaining health.
static constexpr char plainCard[] = "8_2_1_enemy_select/card_pnl1", cardWithBar[] = "8_2_1_enemy_select/card_pnl2";

static const Dictionary* getEnemyCard(int slot)
{
	return comController::getArrayParamDict(dataPool().getArray("pc.next_battle_enemy.deck_cards"), slot);
}

static PowerTotals getEnemyPower(const char* key)
{
	// The five values are taken by place, so their order must be that of the fields in
	// PowerTotals.
	const Array* const values = comController::getDictParamArray(dataPool().getDictionary("pc.next_battle_enemy"), key);
	const auto at = [&](int index) { return comController::getArrayParamInt(values, index); };
	return {at(0), at(1), at(2), at(3), at(4)};
}

static void showDialog(const Ref<DialogLayer>& dialog)
{
	// A null dialog is passed over, so callers can hand on what createByDataID returns without a
	// check.
	if (dialog)
		dialog->show();
}

void KassenEnemySelectLayer::onEnter()
{
	ownCards_ = deckPanels::getOwnCards();
	// An empty place has no card number above 0 and stays null in enemyCards_. The index is kept,
	// so later cards don't move up.
	for (int slot = 0; slot < deckPanels::slots; ++slot)
		if (const Ref<CardData> card =
		        CardDataZukan::create(comController::getDictParamInt(getEnemyCard(slot), "card_id"));
		    card->getID() > 0)
			enemyCards_[std::size_t(slot)] = card;
	// Both pictures are fetched on entry, although the show gets them only in onHelperListSuccess.
	ownLeader_ = deckPanels::fetchLeaderPicture(ownCards_);
	enemyLeader_ = deckPanels::fetchLeaderPicture(enemyCards_);
	KassenPage::onEnter();
}

void KassenEnemySelectLayer::onEnterTransitionDidFinish()
{
	KassenPage::onEnterTransitionDidFinish();
	SoundManager::sharedInstance()->playBGM(bgm::camp);
	// isMugen_ and shownSecond_ have to be set before initLayer: the layout and the costs depend
	// on the first, and showCombo measures the remaining time from the second.
	isMugen_ = dataPool().isMugen();
	shownSecond_ = ZKNetConnection::getCurrentTime();
	initLayer();
	initAnime();
	setHeader(getWarPanel(), FooterPageID::guildWarTop, {this, &Self::onPushButtonBack});
	scheduleUpdate();
}

void KassenEnemySelectLayer::update(float)
{
	const std::int64_t now = ZKNetConnection::getCurrentTime();
	// Redraws at most once a second. When the combo runs out, showCombo sets combo_ to 0 after
	// this condition has let it through once more, so the closing text still appears and then the
	// work stops.
	if (now != std::exchange(shownSecond_, now) && combo_ > 0)
		showCombo();
}

int KassenEnemySelectLayer::getCost(bool isFull) const
{
	// In mugen mode the server names one cost, and isFull makes no difference.
	return isMugen_ ? dataPool().getInt("mugen_battle_bp") : isFull ? fullCost : normalCost;
}

bool KassenEnemySelectLayer::hasStreak() const
{
	// Outside mugen mode this is false even if a streak is stored.
	return isMugen_ && dataPool().getInt("union_win_streak") > 0;
}

// --- what it shows ---------------------------------------------------------------------------------------------------

void KassenEnemySelectLayer::initLayer()
{
	loadLayout(hasStreak() ? "8_2_1_enemy_select/8_2_1_enemy_select_2" : "8_2_1_enemy_select");
	const clock::Date end = clock::toDate(dataPool().getLongLong("union_battle.end_time"));
	UIWidgetUtil::setVisible(group_, "img_pnl_time", false);
	UIWidgetUtil::setLabel(group_, "txt_time", format("%d:%d:%d", end.hour, end.minute, end.second));
	initBalloon();

	UIWidgetUtil::setLabel(group_, "txt_rpbase1", format("%d消費", getCost(false)));
	UIWidgetUtil::setLabel(group_, "txt_rpbase2", format("%d消費", fullCost));
	UIWidgetUtil::setLabel(group_, "txt_ap1", format("%d消費", changeCost));
	// Mugen mode has a single attack and no change of opponent, so the full attack, its cost and
	// the panel for action points disappear.
	for (const char* part : {"txt_rpbase2", "btn_attack_full", "btn_enemy_cahnge_0", "img_pnl_ap"})
		UIWidgetUtil::setVisible(group_, part, !isMugen_);
	UIWidgetUtil::setVisible(group_, "btn_help", isMugen_);
	UIWidgetUtil::setVisible(group_, "img_enemy_tenka", dataPool().isTenka());
	// As the only attack button left, it moves to the place of the button animation.
	if (Widget* const only = find("btn_attack_normal"); only && isMugen_)
		only->setPosition(ui::getPlace(find("img_btn_anim")));

	// The last argument tells the two buttons apart: attack reads it back as the tag, 0 for normal
	// and 1 for full.
	UIWidgetUtil::setButtonSelector(group_, "btn_attack_normal", {this, &Self::attack}, false);
	UIWidgetUtil::setButtonSelector(group_, "btn_attack_full", {this, &Self::attack}, true);
	UIWidgetUtil::setButtonSelector(group_, "btn_enemy_cahnge_0", {this, &Self::changeEnemy});
	UIWidgetUtil::setButtonSelector(group_, "btn_deck_cahnge", {this, &Self::changeDeck});
	UIWidgetUtil::setButtonSelector(group_, "btn_help", {this, &Self::showHelp});
	UIWidgetUtil::setButtonSelector(group_, "btn_reset", {this, &Self::pushReset});
	for (const char* button :
	     {"btn_active_status", "btn_mission", "btn_chat", "btn_reward", "btn_how_play", "btn_schedule"})
		UIWidgetUtil::setButtonSelector(group_, button, {this, &Self::goHome});

	// The own deck comes first, because its total decides whether the enemy is marked as stronger.
	showEnemyDeck(showOwnDeck());
}

void KassenEnemySelectLayer::initAnime()
{
	// Must follow initLayer, which loads the widgets that hold these animations.
	addLoop("img_btn_anim", shows::anime, "6_2_1_button_anim", isMugen_ ? "anim8_2_1_mugen" : "anim8_2_1");
	addLoop("img_vs2", shows::systemScenes, "8_2_1_thunder_anim", "anim1");
	const Ref<Armature> versus = shows::create(shows::systemScenes, "8_2_1_vs_anim");
	if (Widget* const holder = find("img_vs1"))
		holder->addNode(versus);
	else
		addChild(versus); // it has to run, or a sortie would never end
	const Ref<SortieShow> sortie = SortieShow::create(versus);
	addChild(sortie);
	show_ = sortie;
}

/// Labels in the place of a text widget, which show one after the other for ever.
static std::vector<Ref<Label>> takeTurns(WidgetTree panel, const char* name, float fontSize,
                                         std::initializer_list<std::pair<std::string, Color>> texts)
{
	// One text's turn is 0.1 + 1.5 + 0.1 = 1.7 seconds.
	static constexpr float shown = 1.5f, fade = 0.1f, turn = shown + 2 * fade;
	static constexpr int aboveAll = 99;
	std::vector<Ref<Label>> labels;
	Widget* const place = panel.find(name);
	auto* const parent = place ? as<Widget>(place->getParent()) : nullptr;
	if (!parent) {
		LOG_WARNING("%sがない", place ? "parent" : name);
		return labels;
	}
	for (const auto& [text, color] : texts) {
		// Each label waits for those before it and then for those after it. With three texts, the
		// second waits 1.7 before and 1.7 after, the third 3.4 and 0. All loops last 5.1 seconds,
		// so the labels stay in step.
		const float before = turn * float(labels.size()), after = turn * float(texts.size() - 1) - before;
		const Ref<Label> label = Label::create(text, {}, fontSize);
		label->setFillColor(color);
		label->setAnchorPoint(place->getAnchorPoint());
		label->setPosition(ui::hideMark(place));
		// The first text is visible from the start, so the place isn't empty while the first fade
		// runs.
		label->setOpacity(labels.empty() ? 255 : 0);
		label->runAction(
		    repeatForever(sequence(wait(before), fadeTo(fade, 255), wait(shown), fadeOut(fade), wait(after))));
		parent->addNode(label, aboveAll);
		labels.push_back(label);
	}
	return labels;
}

void KassenEnemySelectLayer::initBalloon()
{
	static constexpr Color black{0, 0, 0};
	static constexpr float fontSize = 22;
	combo_ = dataPool().getInt("union_battle.ally.combo");
	comboEnd_ = dataPool().getLongLong("union_battle.ally.combo_time");
	// The server's own wording is preferred. Otherwise the text names the win that comes next: a
	// streak of 3 gives 4連勝.
	const std::string streak =
	    dataPool()
	        .getString("actual_winstreak_text")
	        .value_or(format(" %d連勝ボーナス%dＰ", toInt(dataPool().getDouble("union_win_streak") + 1),
	                         dataPool().getInt("actual_winstreak_rate")));

	// With both a streak and a combo, two labels take turns: the streak, and an empty one that
	// becomes comboLabel_ for showCombo to fill. A streak alone is plain text. Mugen mode with
	// neither hides the balloon, and in all other cases it belongs to the combo.
	if (hasStreak() && combo_ > 0) {
		if (const auto labels = takeTurns(group_, "txt_balloon1", fontSize, {{streak, black}, {"", black}});
		    !labels.empty())
			comboLabel_ = labels.back();
		showCombo();
	} else if (hasStreak()) {
		UIWidgetUtil::setLabel(group_, "txt_balloon1", streak);
	} else if (isMugen_ && combo_ < 1) {
		UIWidgetUtil::setVisible(group_, "img_balloon1", false);
	} else {
		UIWidgetUtil::setFont(group_, "txt_balloon1", 1);
		showCombo();
	}
}

void KassenEnemySelectLayer::showCombo()
{
	// Once combo_ is 0, update doesn't call this method again. The combo has already ended in the
	// very second of comboEnd_.
	if (comboEnd_ <= shownSecond_)
		combo_ = 0;
	const std::string text = combo_ > 0 ? format(" %dコンボ! ボーナス残り時間%s", combo_,
	                                             KassenUtil::calcTimeLimit(comboEnd_ - shownSecond_, 0).c_str())
	                                    : "ギルド員でコンボをねらえ!";
	// Without comboLabel_ the text goes into the layout's widget, which is still visible in that
	// case.
	if (comboLabel_)
		comboLabel_->setText(text);
	else
		UIWidgetUtil::setLabel(group_, "txt_balloon1", text);
}

void KassenEnemySelectLayer::showPlayer(Widget* panel, const std::string& name, int level, int rank,
                                        Callback<Widget*> onName)
{
	UIWidgetUtil::setLabel(panel, "txt_player1", name);
	// During a streak both names lead to the question about resetting it, and onName isn't used at
	// all.
	UIWidgetUtil::setLabelLinkButton(panel, "txt_player1",
	                                 hasStreak() ? Callback<Widget*>{this, &Self::pushReset} : onName, 0);
	UIWidgetUtil::setLabel(panel, "txt_player2", format("Lv.%d", level));
	UIWidgetUtil::setLabel(panel, "txt_player4", KassenUtil::getSokksenRankStr(rank) + "位");
}

void KassenEnemySelectLayer::showPowerInTurns(Widget* panel, int power, int corrected, int difference)
{
	static constexpr Color orange{255, 127, 0}, yellow{255, 255, 0}, cyan{0, 255, 255};
	static constexpr float fontSize = 26;
	// The corrected power shows first, then the plain one, then what the correction adds, such as
	// +1,200.
	takeTurns(panel, "txt_power0", fontSize,
	          {{comController::addComma(corrected), orange},
	           {comController::addComma(power), yellow},
	           {"+" + comController::addComma(difference), cyan}});
}

int KassenEnemySelectLayer::showOwnDeck()
{
	Widget* const panel = find("img_pnl_own");
	const Ref<MyUserData> player = MyUserData::getMyData();
	showPlayer(panel, player->playerName(), player->playerLevel(), player->best_ranking(), {this, &Self::pushOwnName});

	int slot = 0;
	for (const Ref<CardData>& card : ownCards_) {
		// Counted before the check for null, so gaps stay gaps: cards at index 0 and 2 appear in
		// places 1 and 3.
		++slot;
		if (!card)
			continue;
		Widget* const shown = deckPanels::addCard(panel, slot, isMugen_ ? cardWithBar : plainCard, *card,
		                                          card->getLvl(), KiraIcon::forThumbnails);
		const Dictionary* const health =
		    comController::getDictParamDict(dataPool().getDictionary("deck_hp_remain"), std::to_string(card->getID()));
		const std::int64_t left = comController::getDictParamInt(health, "hp_remain");
		// The test of health matters: a card without a record isn't taken for fallen, even though
		// nothing is left to read for it.
		UIWidgetUtil::setVisible(shown, "img_mask1", isMugen_ && health && left == 0);
		// A share in percent, so 50 of 200 gives 25. left has 64 bits, which keeps the
		// multiplication from overflowing, and the maximum keeps a missing hp from dividing by
		// zero.
		if (auto* const bar = WidgetTree(shown).find<LoadingBar>("bar_hei"); bar && health)
			bar->setPercent(float(left * 100 / std::max(comController::getDictParamInt(health, "hp"), 1)));
	}

	enum { plain, corrected, difference };
	const auto ofLiving = CardRules::calculateTotalPowerOnlyLiving;
	// In mugen mode the fallen don't count, so the total that showEnemyDeck compares falls with
	// every lost card.
	const PowerTotals power = isMugen_ ? ofLiving(plain) : deckPanels::getPower(ownCards_);
	deckPanels::showPower(panel, power);
	if (isMugen_)
		showPowerInTurns(panel, power.total, ofLiving(corrected).total, ofLiving(difference).total);
	return power.total;
}

void KassenEnemySelectLayer::showEnemyDeck(int ownPower)
{
	Widget* const panel = find("img_pnl_enemy");
	showPlayer(panel, dataPool().getString("union_battle_enemy.name").value_or(""),
	           dataPool().getInt("union_battle_enemy.level"), dataPool().getInt("union_battle_enemy.rank"),
	           {this, &Self::pushEnemyName});
	// The index starts at 0, the panel's places at 1. The level is read from the reply, as
	// enemyCards_ was made from card numbers alone.
	for (int slot = 0; slot < deckPanels::slots; ++slot)
		if (const CardData* const card = enemyCards_[std::size_t(slot)])
			deckPanels::addCard(panel, slot + 1, plainCard, *card,
			                    comController::getDictParamInt(getEnemyCard(slot), "lvl"), KiraIcon::forThumbnails);

	const PowerTotals power = getEnemyPower("power");
	deckPanels::showPower(panel, power);
	if (isMugen_)
		showPowerInTurns(panel, power.total, getEnemyPower("power_corr").total, getEnemyPower("power_diff").total);

	// Either the server's flag or its threshold is enough. With a threshold of 10000, an own power
	// of 9000 or exactly 10000 shows the icon, and 10001 doesn't.
	const bool isStronger = dataPool().getInt("pc.next_battle_enemy.is_overmatch") != 0 ||
	                        dataPool().getInt("pc.next_battle_enemy.overmatch_condition_my_power") >= ownPower;
	LOG_INFO("overmatch:%d", isStronger);
	UIWidgetUtil::setVisible(panel, "img_icon_powerful", isStronger);
}

// --- the attack ------------------------------------------------------------------------------------------------------

void KassenEnemySelectLayer::attack(Widget* button)
{
	static constexpr int lastMinutesMessage = 7, timeOverMessage = 24, lastSeconds = 179;
	// Set only in askHelpers, so a tap that ends at a dialog or at the recovery popup leaves the
	// buttons usable.
	if (isAttacking_)
		return;
	ui::playTap();
	// Stored before the checks, since the cost here, the gauge in onHelperListSuccess and the
	// battle mode in onSortieEnd all depend on it.
	isFullAttack_ = button->getTag() != 0;
	if (MyUserData::getMyData()->bpNow() < getCost(isFullAttack_)) {
		// The attack isn't resumed after a recovery. onRecoveryClosed only refreshes the header,
		// and the player has to tap again.
		const Ref<BPRecoveryLayer> recovery = BPRecoveryLayer::create({this, &Self::onRecoveryClosed});
		getWithFooterScene()->getPopupContainer()->addChild(recovery);
		recovery->updateLayer();
		return;
	}

	const std::int64_t end = dataPool().getLongLong("union_battle.end_time"), now = ZKNetConnection::getCurrentTime();
	LOG_INFO("endbattletime:%d,%d,%d", int(end), int(now), int(end - now));
	// Three cases: after the end there is only a message. With 179 seconds or fewer left, the
	// player may first have to confirm, and the dialog then calls askHelpers. At 180 seconds the
	// attack goes ahead at once.
	if (now > end)
		showDialog(DialogLayer::createByDataID(timeOverMessage));
	else if (end - now <= lastSeconds && dataPool().checkSokkoBattleConfirm(end))
		showDialog(DialogLayer::createByDataID(lastMinutesMessage, {this, &Self::askHelpers}));
	else
		askHelpers();
}

void KassenEnemySelectLayer::onRecoveryClosed()
{
	getHeader()->updateLayer();
}

void KassenEnemySelectLayer::askHelpers()
{
	// Further attacks and the back key stay blocked from here on. Only onHelperListError lifts
	// this, since after a success the sortie ends on another page.
	isAttacking_ = true;
	allowBackKey(false);
	QVAPIHelper::callHelperList(0, 0, 0, std::nullopt, 0, {this, &Self::onHelperListSuccess},
	                            {this, &Self::onHelperListError}, -1);
}

void KassenEnemySelectLayer::onHelperListError()
{
	LOG_INFO("onHelperListError");
	// Undoes both locks of askHelpers, so that the player can try again or go back.
	isAttacking_ = false;
	allowBackKey(true);
}

void KassenEnemySelectLayer::onHelperListSuccess()
{
	const Ref<MyUserData> player = MyUserData::getMyData();
	// Only for the display: with 5 points and a cost of 3 the gauge runs from 5 to 2, while the
	// player's data isn't changed here.
	const int from = player->bpNow(), to = from - getCost(isFullAttack_);
	getHeader()->updateLayerKassen_ForGaugeDown_Start(from, player->bpMax(), to, getWarPanel());
	UIWidgetUtil::setVisible(group_, "img_balloon1", false);
	UIWidgetUtil::setVisible(group_, "img_btn_anim", false);
	// The faces have to be set before the show starts. The own leader is busho1, the enemy's
	// busho2.
	show_->setFace("busho1", ownLeader_);
	show_->setFace("busho2", enemyLeader_);
	// The show reports back in three ways: the points to display, the moment of the strike and the
	// end.
	show_->start(from, to, {{this, &Self::showGauge}, {this, &Self::onStrike}, {this, &Self::onSortieEnd}});
}

void KassenEnemySelectLayer::showGauge(int points)
{
	getHeader()->updateLayerKassen_ForGaugeDown_Update(points, MyUserData::getMyData()->bpMax(), getWarPanel());
}

void KassenEnemySelectLayer::onStrike()
{
	static constexpr float seconds = 8.f / 30;
	// Each button rushes to a marker in the layout, starting slowly and getting faster. A button
	// that the layout lacks is left out.
	for (const auto& [name, goal] :
	     {std::pair{"btn_attack_normal", "img_normal_move"}, {"btn_attack_full", "img_full_move"}})
		if (Widget* const button = find(name))
			button->runAction(easeIn(engine::moveTo(seconds, ui::getPlace(find(goal))), 2));
}

void KassenEnemySelectLayer::onSortieEnd()
{
	// The mode is set before the page turns, so it is already in place when the helpers' page
	// opens.
	SceneController::sharedController().setBattleMode(isFullAttack_ ? BattleModeCode::guildWarFullAttack
	                                                                : BattleModeCode::guildWar);
	setFooterPage(FooterPageID::questHelpers);
}

// --- the other buttons -----------------------------------------------------------------------------------------------

void KassenEnemySelectLayer::changeEnemy()
{
	// On success the same page is opened anew, so that onEnter reads the new opponent's cards.
	QVAPIHelper::callUnionBattleConfirm(true, DeckData::getUseDeckIndex(), false,
	                                    {this, &Self::open<FooterPageID::guildWarOpponent>},
	                                    {this, &Self::onOpponentError}, -1);
}

void KassenEnemySelectLayer::onOpponentError()
{
	static constexpr int tooFewActionPoints = 6;
	LOG_INFO("error:%d", dataPool().getErrorCode());
	// Too few action points lead to the header's recovery popup. Any other refusal is explained,
	// with changeEnemy handed over as the callback.
	if (dataPool().getErrorCode() == tooFewActionPoints)
		getHeader()->recover_popup_dialog();
	else
		RefusedRequest::explain({this, &Self::changeEnemy});
}

void KassenEnemySelectLayer::changeDeck()
{
	const Ref<Dictionary> param = Dictionary::create();
	// Tells the formation page where the player came from.
	param->set("BACK", "Kassen");
	setFooterPage(FooterPageID::formation, param);
}

void KassenEnemySelectLayer::showHelp()
{
	static constexpr int helpMessage = 65;
	ui::playTap();
	showDialog(DialogLayer::createByDataID_Large(helpMessage));
}

void KassenEnemySelectLayer::pushOwnName()
{
	showProfile(MyUserData::getMyData()->playerID(), GuildUserDetailLayer::other);
}

void KassenEnemySelectLayer::pushEnemyName()
{
	// Reached only without a streak, because showPlayer otherwise gives the name to pushReset.
	showProfile(textOf(dataPool().get("union_battle_enemy.id")), GuildUserDetailLayer::other);
}

void KassenEnemySelectLayer::goHome()
{
	ui::playTap();
	setFooterPage(FooterPageID::home);
}

void KassenEnemySelectLayer::onPushButtonBack()
{
	// Without a streak nothing is at stake and the page is left at once. Otherwise backToTop is
	// handed to the question and doesn't run here.
	if (!hasStreak())
		return backToTop();
	ui::playTap();
	streakReset_->ask({this, &Self::backToTop}, StreakReset::Dialogs::large);
}

void KassenEnemySelectLayer::pushReset()
{
	ui::playTap();
	// Asks the same question as the way back, but leads to an opponent's page and not to the top.
	streakReset_->ask({this, &Self::open<FooterPageID::guildWarOpponent>}, StreakReset::Dialogs::large);
}
