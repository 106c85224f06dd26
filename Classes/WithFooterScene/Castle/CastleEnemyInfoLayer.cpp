/*
 * Shows one siege in full and leads from it into a sortie. showRaid reads the raid from the data
 * pool and fills the castle and the list of participants, on entry and again after the range has
 * changed. Names are links that share pushPlayer and differ by their tag. A wider range goes from
 * the button, or from a notice, through confirmRange and askRange to the server and ends in
 * onRangeSuccess. A sortie asks for the helper list first; when it arrives, show_ plays and the
 * page of helpers follows.
 */
#include "Classes/WithFooterScene/Castle/CastleEnemyInfoLayer.h"

#include "Classes/SceneController.h"
#include "Classes/WithFooterScene/Castle/CastleParts.h"
#include "Classes/WithFooterScene/Castle/CastleUtil.h"
#include "Classes/WithFooterScene/Common/Cards/CardWidgets.h"
#include "Classes/WithFooterScene/Common/SortieShow.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/kamostudioUtil/KiraIcon.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/kamostudioUtil/UiText.h"
#include "Classes/layer/CastleRangeDialogLayer.h"
#include "Classes/layer/DialogLayer.h"
#include "engine/base/Notices.h"
#include "engine/ui/ScrollView.h"
#include "model/CardDataZukan.h"
#include "model/MyUserData.h"
#include "model/RaidDetailData.h"
#include "model/RaidLogData.h"
#include "model/Records.h"
#include "net/QVAPIHelper.h"
#include "net/ZKNetConnection.h"
#include "sound/SoundID.h"
#include "sound/SoundManager.h"
#include "util/FileResource.h"
#include "util/comController.h"

/// The tags of names that are links; participants have their places, from 1.
static constexpr int ownLink = -2, finderLink = 0;

CastleEnemyInfoLayer::CastleEnemyInfoLayer() = default;
CastleEnemyInfoLayer::~CastleEnemyInfoLayer() = default;

void CastleEnemyInfoLayer::onEnterTransitionDidFinish()
{
	ContestPage::onEnterTransitionDidFinish();
	// Order matters here: the cards come before initLayer, which lays them out, and the layout
	// comes before initAnime, which looks for its holder. updateLimitTime needs the raid_ that
	// initLayer has read, and update() needs the show_ that initAnime has made.
	cards_ = deckPanels::getOwnCards();
	leaderPicture_ = deckPanels::fetchLeaderPicture(cards_);
	SoundManager::sharedInstance()->playBGM(bgm::camp);
	initLayer();
	initAnime();
	setHeader(HeaderPanel::castleEnemy, FooterPageID::castleTop);

	updateLimitTime();
	schedule({this, &Self::updateLimitTime}, 0.2f);
	scheduleUpdate();
	notices::observe("EVENT_CASTLE_DISCLOSURE_RANGE", {this, &Self::onRangeChosen});
}

void CastleEnemyInfoLayer::update(float)
{
	static constexpr int gaugeEvery = 10;
	// On every tenth frame the gauge is brought up to date, but not during the show, when
	// showGauge moves it and this would interfere.
	if (++frames_ % gaugeEvery == 0 && !show_->isRunning())
		getHeader()->updateLayer_forAP(-1, HeaderPanel::castleEnemy);
}

// --- what it shows ---------------------------------------------------------------------------------------------------

void CastleEnemyInfoLayer::initLayer()
{
	loadLayout("10_3_1_castle_boss");
	// The height is taken before rows are added. setParticipantLayer starts from it each time, so
	// the list doesn't grow taller with each showRaid.
	if (const auto* const view = as<ScrollView>(find("scroll_10_3_1")))
		loadedHeight_ = view->getInnerSize().height;
	UIWidgetUtil::setButtonSelector(group_, "btn_sortie", {this, &Self::sortie_button_push});
	UIWidgetUtil::setButtonSelector(group_, "btn_list", {this, &Self::open<FooterPageID::castleTop>});
	UIWidgetUtil::setButtonSelector(group_, "btn_change", {this, &Self::changeDeck});
	UIWidgetUtil::setButtonSelector(group_, "btn_open", {this, &Self::range_change_button_push});
	setDeckLayer();
	showRaid();
	addLoop("btn_sortie", shows::anime, "6_2_1_button_anim", "anim8_1_2", 1);
	addLoop("img_thunder", shows::anime, "8_2_1_thunder_anim", "anim1");
}

void CastleEnemyInfoLayer::initAnime()
{
	const Ref<Armature> start = shows::create(shows::anime, "10_3_1_start_anim");
	if (Widget* const holder = find("img_start1"))
		holder->addNode(start);
	else
		addChild(start); // it has to run, or a sortie would never end
	const Ref<SortieShow> sortie = SortieShow::create(start);
	addChild(sortie);
	show_ = sortie;
}

void CastleEnemyInfoLayer::showRaid()
{
	const QVDataPool& pool = dataPool();
	raid_ = RaidDetailData::create(pool.getDictionary("raid.raid_detail"));
	raidID_ = pool.getString("raid.raidbattle_id").value_or("");
	setParticipantLayer();
	setCastleLayer();
}

void CastleEnemyInfoLayer::setCastleLayer()
{
	const Dictionary *const boss = raid_->raid_boss_data(), *const unit = raid_->raid_boss_unit();
	ui::setLine(group_, "txt_castle1", Records::getText(boss, "name"));
	UIWidgetUtil::setImage(group_, "img_castle_dummy",
	                       FileResource::getCastleImage(comController::getDictParamInt(boss, "gra_id")));
	UIWidgetUtil::setLabel(group_, "txt_castle2", format("Lv.%d", comController::getDictParamInt(boss, "level")));
	UIWidgetUtil::setLabelWithComma(group_, "txt_castle3", raid_->hp(), true);
	UIWidgetUtil::setLabelWithComma(group_, "txt_castle4", castle::getMostHp(*raid_), true);
	UIWidgetUtil::setBar(group_, "bar_enemy", float(castle::getHpPercent(*raid_)) / 100);
	showPlayer(group_, "txt_castle5", raid_->pc_name(), finderLink);
	UIWidgetUtil::setImage(group_, "img_heika",
	                       FileResource::getAttributeIcon(comController::getDictParamInt(unit, "attribute")));
	UIWidgetUtil::setLabel(group_, "txt_castle6", castle::getStrRaidDisclosureRange(raid_->relief_fg(), true));
	UIWidgetUtil::setLabelWithComma(group_, "txt_castle7", comController::getDictParamInt(unit, "defense_power"), true);

	// The finder alone sees btn_open. While first_attack_flag is 1, img_base_close shows as well
	// and the button is off; after that it works until the range is everyone.
	const bool isFinder = raid_->pc_id() == MyUserData::getMyData()->playerID(),
	           isUntried = raid_->first_attack_flag() == 1;
	UIWidgetUtil::setVisible(group_, "btn_open", isFinder);
	UIWidgetUtil::setVisible(group_, "img_base_close", isFinder && isUntried);
	UIWidgetUtil::enable(UIWidgetUtil::getButtonWidget(group_, "btn_open"),
	                     isFinder && !isUntried && raid_->relief_fg() != castle::everyone);

	UIWidgetUtil::setLabel(group_, "txt_balloon1",
	                       raid_->combo_count() != 0 ? format("%dコンボ発生中！攻撃力%d％上昇！", raid_->combo_count(),
	                                                          raid_->combo_attack_rate())
	                                                 : "城を攻め落とし、報酬を獲得せよ！");
	UIWidgetUtil::setLabel(group_, "txt_bp1", format("%d消費", castle::getCost(*raid_)));
}

void CastleEnemyInfoLayer::setDeckLayer()
{
	const Ref<MyUserData> player = MyUserData::getMyData();
	showPlayer(group_, "txt_player1", player->playerName(), ownLink);
	UIWidgetUtil::setLabel(group_, "txt_player2", format("Lv.%d", player->playerLevel()));
	UIWidgetUtil::setLabel(group_, "txt_player3", "");
	UIWidgetUtil::setLabel(group_, "txt_player4",
	                       player->best_ranking() > 0 ? format("%d位", player->best_ranking()) : "-位");

	Widget* const deck = find("img_deck_info");
	for (int slot = 0; const Ref<CardData>& card : cards_) {
		// slot goes up before the card is tested, so an empty slot keeps its place: with cards in
		// 1 and 3 only, the second card still goes to slot 3. The dummy is hidden either way.
		UIWidgetUtil::setVisible(deck, format("img_card_dummy%d", ++slot), false);
		if (card)
			CastleParts::showBoon(deckPanels::addCard(deck, slot, "10_3_1_castle_boss/card_pnl1", *card, card->getLvl(),
			                                          KiraIcon::forFaces),
			                      *card);
	}
	deckPanels::showPower(group_, deckPanels::getPower(cards_));
}

void CastleEnemyInfoLayer::setParticipantLayer()
{
	// The exchange empties participants_ at once, so that the count for the new rows starts from
	// 0.
	for (const Ref<Widget>& old : std::exchange(participants_, {}))
		old->removeFromParent();
	// Two marks in the layout give the first place and the step to the next. With a step of -120
	// in y, the third row stands 240 below the first.
	const Point first = ui::hideMark(find("img_rank_dummy")), step = ui::hideMark(find("img_rank_dummy2")) - first;
	for (Dictionary* const record : Records::of(raid_->battle_list())) {
		const int before = int(participants_.size());
		const Ref<RaidLogData> player = RaidLogData::create(record);
		participants_.push_back(createParticipant(*player, before + 1));
		ui::add(find("img_ranking"), participants_.back(), first + step * float(before));
	}
	UIWidgetUtil::setVisible(group_, "txt_no_attack", participants_.empty());
	// step.y is negative for a list that runs down, so the subtraction adds height: three rows at
	// -120 make 360 more.
	ui::setScrollHeight(find("scroll_10_3_1"), find("img_all"), loadedHeight_ - step.y * float(participants_.size()));
}

Ref<Widget> CastleEnemyInfoLayer::createParticipant(const RaidLogData& player, int place)
{
	static constexpr int withoutMedal = 4;
	// Places 1 to 3 have layouts of their own; 4 and later share the fourth, so place 7 loads
	// pnl_personal4.
	const std::string layout = format("pnl_personal%d", std::min(place, withoutMedal));
	const Ref<Widget> row = ui::loadPanel("10_3_1_castle_boss/" + layout, layout);
	UIWidgetUtil::setAtlasLabel(row, "dgtxt_num40", comController::addComma(place));
	// The place is also the link's tag, by which pushPlayer finds the entry in battle_list again.
	showPlayer(row, "txt_name1", player.name(), place);
	if (player.level() != 0)
		UIWidgetUtil::setLabel(row, "txt_lv1", format("Lv.%d", player.level()));
	UIWidgetUtil::setLabelWithComma(row, "txt_status1", player.deck_combat(), true);
	UIWidgetUtil::setLabelWithComma(row, "txt_status2", player.damage(), true);
	ui::setLine(row, "txt_status3", player.guild_name());

	const CardDataZukan card(player.card_id());
	// For an invalid card the pictures are left out, while the labels below are still written.
	// Rank and level come from the player's record, as the card here stands only for its kind.
	if (card.isValid()) {
		deckPanels::fillCard(row, card, player.rank(), KiraIcon::forFaces);
		UIWidgetUtil::setImage(row, "img_heika", FileResource::getAttributeIconS(card.getAttribute()));
	}
	UIWidgetUtil::setLabel(row, "txt_name2", card.getNameClose());
	UIWidgetUtil::setLabel(row, "txt_lv2", format("Lv.%d", player.card_level()));
	CastleParts::showBoon(row, card);
	return row;
}

void CastleEnemyInfoLayer::updateLimitTime()
{
	// left isn't clamped: at 0 the time still shows, and from -1 on txt_base8 takes its place.
	const std::int64_t left = raid_->limit_time() - ZKNetConnection::getCurrentTime();
	if (left == std::exchange(shownSeconds_, left))
		return;
	ui::setVisible(group_, {"txt_base7", "txt_castle8"}, left >= 0);
	UIWidgetUtil::setVisible(group_, "txt_base8", left < 0);
	UIWidgetUtil::setLabel(group_, "txt_castle8", castle::getTimeText(left));
}

// --- buttons ---------------------------------------------------------------------------------------------------------

void CastleEnemyInfoLayer::showPlayer(WidgetTree tree, std::string_view label, const std::string& name, int tag)
{
	ui::setLine(tree, label, name);
	UIWidgetUtil::setLabelLinkButton(tree, label, {this, &Self::pushPlayer}, tag);
}

void CastleEnemyInfoLayer::pushPlayer(Widget* link)
{
	// Tag -2 is the player himself, 0 the finder, and a participant's place counts from 1: place 3
	// is entry 2 of battle_list. The id is looked up at the tap, so the rows must belong to the
	// present raid_.
	const int tag = link->getTag();
	const std::string id =
	    tag == ownLink ? MyUserData::getMyData()->playerID()
	    : tag == finderLink
	        ? raid_->pc_id()
	        : RaidLogData::create(comController::getArrayParamDict(raid_->battle_list(), tag - 1))->id();
	if (!id.empty())
		showProfile(id, CastleParts::getProfileKind(id));
}

void CastleEnemyInfoLayer::changeDeck()
{
	const Ref<Dictionary> param = Dictionary::create();
	param->set("BACK", "Castle");
	setFooterPage(FooterPageID::formation, param);
}

// --- who may join ----------------------------------------------------------------------------------------------------

void CastleEnemyInfoLayer::range_change_button_push()
{
	static constexpr int widenMessage = 57;
	LOG_INFO("range_change_button_push");
	// Only the first case needs a dialog to choose from; from finderGuild the next step is fixed
	// to everyone and needs just a confirmation. For everyone itself nothing happens.
	if (raid_->relief_fg() == castle::onlyFinder)
		CastleRangeDialogLayer::create(castle::onlyFinder)->show();
	else if (raid_->relief_fg() == castle::finderGuild)
		confirmRange(castle::everyone, widenMessage);
}

void CastleEnemyInfoLayer::onRangeChosen(Object* notice)
{
	static constexpr int toGuildMessage = 58, toEveryoneMessage = 59;
	// Here the range comes with the notice; message 58 goes with the finder's guild, 59 with every
	// other value.
	const int range = comController::getDictParamInt(as<Dictionary>(notice), "range");
	confirmRange(range, range == castle::finderGuild ? toGuildMessage : toEveryoneMessage);
}

void CastleEnemyInfoLayer::confirmRange(int range, int message)
{
	// Kept in a member because askRange gets no argument; onRangeSuccess needs it too. The request
	// waits for the dialog to call askRange, so without a dialog nothing is sent.
	wantedRange_ = range;
	if (const Ref<DialogLayer> dialog = DialogLayer::createByDataID(message, {this, &Self::askRange}, {}, nullptr))
		dialog->show();
}

void CastleEnemyInfoLayer::askRange()
{
	QVAPIHelper::callRaidSetDisclosureRange(raidID_, wantedRange_, {this, &Self::onRangeSuccess}, {}, 0);
}

void CastleEnemyInfoLayer::onRangeSuccess()
{
	static constexpr int doneMessage = 55;
	if (const Ref<DialogLayer> dialog = DialogLayer::createByDataID(doneMessage))
		dialog->show();
	// Reads raid.raid_detail from the pool again, so the range text, the button and the
	// participants follow it.
	showRaid();
	// The way back leads to the siege's top page, which shows its list without asking the server again.
	for (Dictionary* const listed : Records::at("raid.pc_raid_list"))
		if (Records::getText(listed, "id") == raidID_)
			listed->set("relief_fg", double(wantedRange_));
}

// --- the sortie ------------------------------------------------------------------------------------------------------

void CastleEnemyInfoLayer::sortie_button_push()
{
	// Blocks a second tap while the helper list is on its way. onHelperListError lifts it; after a
	// success it stays, since the show leads to another page.
	if (isSortieAsked_)
		return;
	ui::playTap();
	// The cost is held against calcApNow, not the stored apNow. At a cost of 30 with 25 points the
	// recovery dialog comes and isSortieAsked_ stays false, so the player can tap again.
	if (castle::getCost(*raid_) > MyUserData::getMyData()->calcApNow())
		return getHeader()->recover_popup_dialog();
	LOG_INFO("helper raid_battle_id %s , raid_type %d", raidID_.c_str(), raid_->raid_type());
	isSortieAsked_ = true;
	QVAPIHelper::callHelperList(0, 0, 0, raidID_, raid_->raid_type(), {this, &Self::onHelperListSuccess},
	                            {this, &Self::onHelperListError}, -1);
}

void CastleEnemyInfoLayer::onHelperListError()
{
	LOG_INFO("CastleEnemyInfoLayer::onHelperListError()");
	// Without this a failed request would leave the sortie button dead.
	isSortieAsked_ = false;
}

void CastleEnemyInfoLayer::onHelperListSuccess()
{
	const Ref<MyUserData> player = MyUserData::getMyData();
	const int from = player->apNow(), to = player->calcApNow() - castle::getCost(*raid_);
	SceneController::sharedController().setBattleMode(BattleModeCode::castle);
	getHeader()->updateLayerCastle_ForGaugeDown_Start(from, player->apMax(), to, HeaderPanel::castleEnemy);
	// From here the show leads on to the helpers, so the back key is shut off before it starts.
	allowBackKey(false);
	show_->setFace("busho1", leaderPicture_);
	show_->start(from, to, {{this, &Self::showGauge}, {}, {this, &Self::open<FooterPageID::questHelpers>}});
}

void CastleEnemyInfoLayer::showGauge(int points)
{
	const Ref<MyUserData> player = MyUserData::getMyData();
	getHeader()->updateLayerCastle_ForGaugeDown_Update(points + player->calcApNow() - player->apNow(), player->apMax(),
	                                                   HeaderPanel::castleEnemy);
}
