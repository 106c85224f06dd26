/*
 * Builds the profile popup and fills it with the player described under "other" in the data pool.
 * init() only loads the layout; the contents follow in onEnterTransitionDidFinish, which first
 * sets user_ and isOwn_, because nearly all the later steps depend on them. Visibility comes from
 * the kind of profile, the two players' guilds and their roles, and the layout is tightened last,
 * when texts and buttons are settled. The deeds behind the buttons live in
 * GuildUserDetailActions.cpp and come back here to hide or swap buttons. On leaving, onExit tells
 * the opener how the profile ended.
 */
#include "Classes/WithFooterScene/Common/Profile/GuildUserDetailLayer.h"

#include "Classes/WithFooterScene/Common/SocialWidgets.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/KiraIcon.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/kamostudioUtil/UiText.h"
#include "Classes/layer/DialogLayer.h"
#include "engine/ui/ScrollView.h"
#include "model/CardRules.h"
#include "model/GuildData.h"
#include "model/GuildOtherUserData.h"
#include "model/MyUserData.h"
#include "net/QVAPIHelper.h"
#include "util/FileResource.h"

#include <cmath>

using social::countText;

/// Moves the row of buttons that `member` stands in, so that those on show are in the middle of their panel.
static void centreRow(const Widget* panel, std::string_view member)
{
	if (!panel)
		return;
	// The row is found by height alone: widgets whose y equals that of `member` exactly belong to
	// it, and one that is slightly off stays where it is. Erasing works on a copy of the list, so
	// the panel keeps its children.
	const float y = ui::getPlace(panel->getByName(member)).y;
	std::vector<Ref<Widget>> row = panel->getWidgets();
	std::erase_if(row, [y](const Ref<Widget>& button) { return button->getPositionY() != y; });

	// Averages the x of the visible buttons and shifts the whole row by what is missing to the
	// panel's middle. In a panel 600 wide with visible buttons at 100 and 300 the average is 200,
	// so all move by 100. Hidden ones move along and keep their spacing, in case they are shown
	// later.
	float sum = 0, shown = 0;
	for (const Ref<Widget>& button : row)
		if (button->isVisible()) {
			sum += button->getPositionX();
			++shown;
		}
	// With nothing on show there is no average, and the division would be by zero.
	if (shown > 0)
		for (const Ref<Widget>& button : row)
			ui::moveBy(button.get(), {std::round(panel->getSize().width / 2 - sum / shown), 0});
}

/// A battle's result shows the helper's profile where there is no hub to open pages.
static bool canOpenPages()
{
	return WithFooterScene::getInstance() != nullptr;
}

GuildUserDetailLayer::GuildUserDetailLayer() = default;

GuildUserDetailLayer::~GuildUserDetailLayer()
{
	LOG_DEBUG("~GuildUserDetailLayer");
}

Ref<GuildUserDetailLayer> GuildUserDetailLayer::show(int kind, Listener listener)
{
	Ref<GuildUserDetailLayer> profile = create(kind);
	// Set before the profile enters the scene, so that the listener is in place for the first
	// event.
	profile->listener = listener;
	ui::addToScene(profile);
	return profile;
}

bool GuildUserDetailLayer::init(int kind)
{
	LOG_DEBUG("LIST_TYPE %d", kind);
	kind_ = kind;
	// Only the layout is ready after this. No player is known yet, so nothing here may touch
	// user_.
	group_ = ui::addPopup(*this, "5_4_2_user_info");
	group_->setTag(social::layoutTag);
	return true;
}

void GuildUserDetailLayer::onEnterTransitionDidFinish()
{
	Layer::onEnterTransitionDidFinish();
	// getOtherUser also fills user_, which getRole and the show functions read. It must stay ahead
	// of them all.
	isOwn_ = getOtherUser().isEqual(*MyUserData::getMyData().get());
	LOG_DEBUG("myData=%d,role=%d,myrole=%d", isOwn_, getRole(), getMyRole());

	loadDeck(0);
	showPlayer();
	showRecords();
	bindButtons();
	showButtons();
	// Has to follow showButtons, because the middle is worked out from the buttons that are
	// visible.
	for (const char* const member : {"btn_thigh_skill", "btn_guild_control"})
		centreRow(group_->getByName("img_black"), member);

	// Takes out the message panel meant for the other case, before the message is written and the
	// layout closed up.
	ui::take(group_, isOwn_ ? "img_other_player_message" : "img_input_player_message");
	if (isOwn_) {
		static constexpr int longestMessage = 54;
		editBox_ = ui::addEditor(group_, "txt_input_player_message", longestMessage);
		// The editor may be missing. As its owner, the profile gets editBoxEditingDidEnd when
		// typing is over.
		if (editBox_)
			editBox_->setOwner(this);
		ui::setTap(group_, "img_input_player_message", {this, &Self::onTapEdit});
		ui::setTap(group_, "btn_complete", {this, &Self::onCommitMessage});
	}
	updatePlayerMessage(user_->freeMessage());
	// Comes last, since it measures the message just written and looks at which buttons are
	// hidden.
	closeUp();
}

void GuildUserDetailLayer::onExit()
{
	// Sent however the profile is removed, and besides any event that a deed has already sent.
	// isChanged_ is set only by leave().
	sendEvent(isChanged_ ? UserDetailLayerEvent::ledElsewhere : UserDetailLayerEvent::closed);
	Layer::onExit();
}

GuildUserData& GuildUserDetailLayer::getOtherUser()
{
	// Keeps the player in user_ as well as returning him. The rest of the class reads that member
	// and not the pool's "other" entry.
	user_ = GuildOtherUserData::create(dataPool().getDictionary("other"));
	return *user_;
}

int GuildUserDetailLayer::getRole() const
{
	const Ref<GuildData> guild = GuildData::getCurrent();
	// Without a current guild the answer is member, as it is in getMyRole. Both roles are then
	// equal, and no button that needs a higher role appears.
	return guild ? guild->userRole(user_->playerID()) : GuildUserData::member;
}

int GuildUserDetailLayer::getMyRole()
{
	const Ref<GuildData> guild = GuildData::getCurrent();
	return guild ? guild->userRole(MyUserData::getMyData()->playerID()) : GuildUserData::member;
}

// --- who it is, and what he has done ---------------------------------------------------------------------------------

void GuildUserDetailLayer::showPlayer()
{
	static constexpr float markWidth = 60;
	// rookie() is this value for a player who is no beginner. Any other is shown as days, so 3
	// gives "3日".
	static constexpr int noBeginner = -1;

	ui::setLine(group_, "txt_user_name", user_->playerName());
	UIWidgetUtil::setLabel(group_, "txt_user_level", format("Lv.%d", user_->playerLevel()));
	UIWidgetUtil::setVisible(group_, "img_icon_beginner", user_->rookie() != noBeginner);
	UIWidgetUtil::setLabel(group_, "txt_beginner_2", format("%d日", user_->rookie()));
	ui::setLine(group_, "txt_hometown", dataPool().getString("other.area_name.name").value_or(""));
	// For a player without a guild the line stays as the layout has it. The name becomes a link
	// only where pages can be opened.
	if (!user_->guildID().empty()) {
		ui::setLine(group_, "txt_user_guild", user_->guildName());
		if (canOpenPages())
			UIWidgetUtil::setLabelLinkButton(group_, "txt_user_guild", {this, &Self::onGuildInfo}, 0);
	}

	const bool isFriend = user_->isFriend();
	ui::setVisible(group_, {"img_relation", "img_relation_base"}, isFriend);
	// Without the friend mark the name moves left into its space. The shift is relative, so a
	// second call would move it again.
	if (!isFriend)
		ui::moveBy(group_, "txt_user_name", {-markWidth, 0});
}

// Fills one league's panel. The rank comes as finished text because the two leagues format it with
// different limits.
static void showSeason(Widget* panel, const std::string& rank, int points, int battles, int wins)
{
	UIWidgetUtil::setLabel(panel, "txt_personal_ranking", rank);
	UIWidgetUtil::setLabel(panel, "txt_points", countText(points, " P"));
	UIWidgetUtil::setLabel(panel, "txt_battles", countText(battles, " 戦"));
	UIWidgetUtil::setLabel(panel, "txt_wins", countText(wins, " 勝"));
}

static void showSiege(Widget* panel)
{
	const QVDataPool& pool = dataPool();
	const bool isCurrent = pool.getInt("stats.player.is_current_raid") == 1;
	UIWidgetUtil::setLabel(panel, "txt_title", isCurrent ? "現在の攻城戦成績" : "前回の攻城戦成績");
	UIWidgetUtil::setLabel(panel, "txt_rank", countText(pool.getInt("stats.player.raid_ranking"), " 位", 1));
	// The total is read as a double and turned into 64 bits, so a score above 2,147,483,647 isn't
	// cut down to an int.
	UIWidgetUtil::setLabel(panel, "txt_total_point",
	                       countText(toInt64(pool.getDouble("stats.player.raid_total_score")), " P"));
	for (const auto& [label, path] : {std::pair("txt_highest_lv", "stats.player.normal_castle_level"),
	                                  std::pair("txt_highest_rare_lv", "stats.player.rare_castle_level"),
	                                  std::pair("txt_highest_raid_lv", "stats.player.rare_boss_level")}) {
		// A level below 1 means that there is none to show: 0 gives "−", while 12 gives "Lv.12".
		const int level = pool.getInt(path);
		UIWidgetUtil::setLabel(panel, label, level < 1 ? "−" : format("Lv.%d", level));
	}
}

void GuildUserDetailLayer::showRecords()
{
	const GuildUserData& user = *user_;
	// The two panels use the same names for their labels and buttons, so these must be looked up
	// inside a panel and not in the whole group.
	Widget* const league = group_->getByName("img_record_recently");
	Widget* const topLeague = group_->getByName("img_record_recently_tenka");
	showSeason(league, countText(user.prevRank(), " 位", 0), user.prevUnionPoint(), user.prevBattle(), user.prevWin());
	showSeason(topLeague, countText(user.prevTenkaRank(), " 位", 1), user.prevTenkaUnionPoint(), user.prevTenkaBattle(),
	           user.prevTenkaWin());
	showSiege(group_->getByName("img_record_castle"));
	UIWidgetUtil::setLabel(group_, "txt_battles_total", countText(user.prevTotalBattle(), " 戦"));
	UIWidgetUtil::setLabel(group_, "txt_wins_total", countText(user.prevTotalWin(), " 勝"));
	UIWidgetUtil::setLabel(group_, "txt_best_record", countText(user.bestRanking(), " 位", 0));
	UIWidgetUtil::setLabel(group_, "txt_best_defeat", countText(user.endlessMaxDefeat(), " 体"));
	UIWidgetUtil::setLabel(group_, "txt_current_record", countText(user.endlessMaxRank(), " 位", 1));

	for (Widget* const panel : {league, topLeague}) {
		// The comparison becomes the button's tag, 1 for the top league and 0 for the other, and
		// onRanking picks the ranking by it.
		ui::setTap(panel, "btn_ranking", {this, &Self::onRanking}, panel == topLeague);
		UIWidgetUtil::setVisible(panel, "btn_ranking", isOwn_);
	}
}

void GuildUserDetailLayer::closeUp()
{
	static constexpr float commitRow = 76; // under the player's own message
	static constexpr const char* leadersButton = "btn_guild_control";

	auto* const view = group_->getByName<ScrollView>("Scroll_layer");
	if (!view)
		return;
	// When the guild button is hidden, the scroll view takes over its row. The row's height is the
	// distance between two buttons: at y 150 and 60 it is 90, so the view moves down by 90 and
	// grows by 90.
	if (const Widget* const button = group_->getByName(leadersButton); button && !button->isVisible()) {
		const float row = ui::getPlace(button).y - ui::getPlace(group_, "btn_thigh_skill").y;
		ui::moveBy(view, {0, -row});
		ui::grow(view, row);
	}
	if (auto* const message = group_->getByName<TextWidget>("txt_other_player_message")) {
		// The height must be read before the box is released, because afterwards the text takes
		// only what it needs. With 120 before and 50 after, 70 are unused: the panel shrinks by
		// 70, and the deck and message panels move down by 70 + 76 = 146.
		const float room = ui::getHeight(message);
		message->setBoxKept(false);
		const float unused = room - ui::getHeight(message);
		ui::grow(group_, "img_other_player_message", -unused);
		for (const char* const panel : {"img_deck", "img_other_player_message"})
			ui::moveBy(group_, panel, {0, -unused - commitRow});
		// The scrolled area loses the same 146, or an empty strip would be left in it.
		const Size inner = view->getInnerSize();
		view->setInnerSize({inner.width, inner.height - unused - commitRow});
	}
	// Needed after the sizes have changed, so that the profile opens at its beginning.
	view->jumpToTop();
}

// --- buttons ---------------------------------------------------------------------------------------------------------

void GuildUserDetailLayer::setButtonEnabled(std::string_view name, bool on)
{
	// Being enabled means being visible here: a button that is off is hidden, not greyed.
	UIWidgetUtil::setVisible(group_, name, on);
}

void GuildUserDetailLayer::setCloseButtonOnly()
{
	// Goes through the panel's own widgets and hides just the buttons, so pictures and labels in
	// it stay.
	if (const Widget* const buttons = group_->getByName("img_black"))
		for (const Ref<Widget>& button : buttons->getWidgets())
			if (is<Button>(button))
				setButtonEnabled(button->getName(), false);
}

void GuildUserDetailLayer::showButtons()
{
	const Ref<GuildData> guild = GuildData::getCurrent();
	// Needs a current guild, so two players without one don't count as being in the same guild
	// through equal IDs.
	const bool isSameGuild = guild && guild->guildID() == user_->guildID();
	const int role = getRole(), myRole = getMyRole();
	const auto show = [this](const char* name, bool on = true) { setButtonEnabled(name, on); };

	LOG_DEBUG("%s", isSameGuild ? "同じギルド" : "他人ギルド");
	// Starts from nothing, so the lines below need only name what may appear, and each early
	// return leaves the rest hidden.
	setCloseButtonOnly();
	show("btn_thigh_skill");
	show("btn_present", isSameGuild && !isOwn_ && canOpenPages());
	ui::setBlinking(group_, "img_badge_mini", isOwn_ && dataPool().getInt("direct_skill.can_levelup") == 1);
	// An applicant's profile ends here, with neither friend nor scouting buttons.
	if (kind_ == applicant)
		return ui::setVisible(group_, {"btn_reject", "btn_approve"}, guild && !guild->isNormal());
	if (isOwn_)
		return show("btn_guild_list");

	// Just one of each pair is shown, matching the swap that finish() makes after a deed. Outside
	// the guild the choice is between scouting and calling it off, and only for a viewer above
	// plain member.
	show(user_->isFriend() ? "btn_friend_cancel" : "btn_friend_add");
	if (!isSameGuild)
		return show(user_->isScouting() ? "btn_542_btn_invite_off" : "btn_solicit", myRole > GuildUserData::member);
	show("btn_guild_control", role < myRole);
	if (myRole == GuildUserData::leader) {
		show("btn_transfer_lesder");
		show("btn_entrust_subleader", role == GuildUserData::member);
		show("btn_expulsion_sub", role == GuildUserData::subLeader);
	}
}

// --- the deck --------------------------------------------------------------------------------------------------------

void GuildUserDetailLayer::loadDeck(int index)
{
	// cards_ has to be set first: reloadDeck draws from it, and onTouchCard later finds the tapped
	// card in it.
	cards_ = user_->deckAtIndex(index);
	reloadDeck();
}

static void showCard(Widget* slot, Widget* values, const CardData* card)
{
	static constexpr KiraIcon::IconType forUprightCards = 3;

	// Done before the slot is tested, so the figures of an empty place are hidden even where the
	// layout lacks the slot.
	ui::setVisible(values, {"txt_parameter_1", "txt_parameter_index_1"}, card != nullptr);
	if (!slot)
		return;
	slot->setVisible(card != nullptr);
	if (!card)
		return;
	UIWidgetUtil::setImage(slot, slot->getName(), FileResource::getCardRectangle(card->getGraID()));
	KiraIcon::addKiraIcon(card->getKiraCard(), forUprightCards, slot);
	UIWidgetUtil::setLabelWithComma(values, "txt_parameter_1", CardRules::calculatePower(*card), true);

	const std::optional<CardData::ExtraEffect> boon = card->getExtraEffect();
	// Set both ways, so a card without an extra effect doesn't keep an icon that is already
	// showing.
	UIWidgetUtil::setVisible(slot, "img_boon", boon.has_value());
	if (boon)
		UIWidgetUtil::setImage(slot, "img_boon",
		                       FileResource::getExtraEffectIcon(boon->type, card->getNewFlag() != 0, true,
		                                                        card->getRarity(), card->getRank(), boon->value));
}

void GuildUserDetailLayer::reloadDeck()
{
	static constexpr int slots = 5;

	int cost = 0;
	// The layout counts its places from 1 and the deck from 0, so card 0 goes to
	// "img_card_dummy_1". The tag keeps the deck's index for onTouchCard. An empty place adds
	// nothing to the cost.
	for (int i = 0; i < slots; ++i) {
		const auto* const card = cards_->get<CardData>(i);
		const std::string slot = format("img_card_dummy_%d", i + 1);
		showCard(group_->getByName(slot), group_->getByName(format("img_param_base_%d", i + 1)), card);
		ui::setTap(group_, slot, {this, &Self::onTouchCard}, i);
		cost += card ? card->getCost() : 0;
	}
	UIWidgetUtil::setLabel(group_, "txt_cost", format("%d/%d", cost, user_->maxCost()));

	const PowerTotals power = CardRules::calculateTotalPower(cards_);
	UIWidgetUtil::setLabelWithComma(group_, "txt_user_atk", power.total, true);
	UIWidgetUtil::setLabelWithComma(group_, "txt_atozonae", user_->atozonaePoint(), true);
	// The list must follow the order of the icons, which count from 0: infantry goes to
	// "img_icon_heika_0" and special to "img_icon_heika_3".
	for (int i = 0; const int part : {power.infantry, power.cavalry, power.archers, power.special})
		UIWidgetUtil::setLabelWithComma(group_->getByName(format("img_icon_heika_%d", i++)), "txt_heika", part, true);
}

// --- the free message ------------------------------------------------------------------------------------------------

void GuildUserDetailLayer::updatePlayerMessage(const std::string& message)
{
	// Kept because the editor opens with this text and onCommitMessage sends it.
	freeMessage_ = message;
	ui::setParagraph(group_, isOwn_ ? "txt_own_player_message" : "txt_other_player_message", message);
	UIWidgetUtil::setVisible(group_, "txt_placeholder", message.empty());
}

void GuildUserDetailLayer::onTapEdit()
{
	static constexpr float lowestForTyping = -605;
	if (auto* const view = group_->getByName<ScrollView>("Scroll_layer")) {
		// Stops a scroll still under way, which could carry the view off again after it is placed.
		view->stopMotion();
		// The inner area's y when scrolled to the top. A view of 700 over an area of 1200 gives
		// -500, which is above -605, so the area is put at -500. With an area of 1500 it would be
		// -800, and -605 wins. The field is thus raised for typing without scrolling past the top.
		const float top = view->getSize().height - view->getInnerSize().height;
		if (view->getInner()->getPositionY() > lowestForTyping) {
			LOG_DEBUG("補正スクロール top");
			view->getInner()->setPositionY(std::max(lowestForTyping, top));
		}
	}
	// The label and the placeholder would otherwise show together with the editor.
	// editBoxEditingDidEnd brings them back.
	ui::setVisible(group_, {"txt_own_player_message", "txt_placeholder"}, false);
	ui::openEditor(editBox_, freeMessage_);
}

void GuildUserDetailLayer::editBoxEditingDidEnd(EditBox* box)
{
	box->setVisible(false);
	UIWidgetUtil::setVisible(group_, "txt_own_player_message", true);
	// Only the screen and freeMessage_ change here, and the placeholder returns if the text is
	// empty. Nothing is sent until the player taps "btn_complete".
	updatePlayerMessage(box->getText());
}

void GuildUserDetailLayer::onCommitMessage()
{
	// The tag is a plain 0, since this reply has a handler of its own that doesn't look at it.
	QVAPIHelper::callSetFreeMessage(freeMessage_, {this, &Self::onHttpSuccessMessage}, {}, 0);
}

void GuildUserDetailLayer::onHttpSuccessMessage()
{
	DialogLayer::createOKMiddle("設定変更完了", "設定を変更しました。")->show();
}
