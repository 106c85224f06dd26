/*
 * Shows one player's skills in three tabs and lets him raise them if they are his own. init
 * decides whose they are, builds the trees from the data pool and opens the first tab; changeView
 * then rebuilds the whole list for a tab from those trees. A tap on a skill either sends the
 * level-up or explains in a dialog why it can't be had yet. After a success the trees are built
 * anew from the pool and the same tab is drawn again. isOther_ governs the points, buttons and
 * marks alike, so it has to be set before anything is drawn.
 */
#include "Classes/WithFooterScene/Common/Profile/UserDirectionPopupLayer.h"

#include "Classes/WithFooterScene/Common/Profile/UserDirectionTipsPopupLayer.h"
#include "Classes/WithFooterScene/Common/SocialWidgets.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/kamostudioUtil/UiText.h"
#include "Classes/layer/DialogLayer.h"
#include "engine/ui/ScrollView.h"
#include "model/GuildData.h"
#include "model/MyUserData.h"
#include "model/PlayerSkillData.h"
#include "net/KamoronExt.h"
#include "net/QVAPIHelper.h"
#include "net/ZKNetConnection.h"
#include "util/comController.h"

using Self = UserDirectionPopupLayer;

/// A tab's place is its skills' type less one.
static constexpr const char* tabs[] = {"btn_normal", "btn_sokko", "btn_kojo"};
// In the order of tabs, since tab_ is the index into both.
static constexpr const char* cellLayouts[] = {"pnl_quest", "pnl_sokko", "pnl_castle"};
static constexpr float cellHeight = 216;

/// By id, from 1.
static constexpr const char* icons[] = {"ico_quest_base.png",     "ico_quest_offense.png",  "ico_quest_soldiers.png",
                                        "ico_quest_defense.png",  "ico_quest_SP.png",       "ico_quest_EXP.png",
                                        "ico_quest_money.png",    "ico_sokko_base.png",     "ico_sokko_offense.png",
                                        "ico_sokko_soldiers.png", "ico_sokko_defense.png",  "ico_sokko_SP.png",
                                        "ico_castle_base.png",    "ico_castle_offense.png", "ico_castle_soldiers.png",
                                        "ico_castle_defense.png", "ico_castle_SP.png"};

UserDirectionPopupLayer::UserDirectionPopupLayer() = default;

UserDirectionPopupLayer::~UserDirectionPopupLayer()
{
	LOG_DEBUG("~UserDirectionPopupLayer()");
}

// --- opening ---------------------------------------------------------------------------------------------------------

Ref<UserDirectionPopupLayer> UserDirectionPopupLayer::createWithUserData(GuildUserData* user)
{
	return make<UserDirectionPopupLayer>(user);
}

void UserDirectionPopupLayer::show()
{
	ui::addToScene(this, sceneTag);
}

void UserDirectionPopupLayer::showOwn()
{
	// The introduction comes only with justUnlocked. Locked isn't treated apart here; isLocked and
	// showLockDialog serve callers for that.
	if (getStatus() == justUnlocked)
		UserDirectionTipsPopupLayer::create()->show();
	else
		create()->show();
}

bool UserDirectionPopupLayer::isLocked()
{
	return getStatus() == locked;
}

void UserDirectionPopupLayer::showLockDialog()
{
	DialogLayer::createOKMiddle("プレイヤー技能について",
	                            "プレイヤー技能は\nプレイヤーレベル12以上から\n習得可能となります。")
	    ->show();
}

bool UserDirectionPopupLayer::init(GuildUserData* user)
{
	const Ref<GuildUserData> me = MyUserData::getMyData();
	// The player's own record counts like null, so he can still learn when he is opened through a
	// list of users.
	isOther_ = user && !user->isEqual(*me);
	open("11_13_5_player_skill");
	ui::take(group_, "img_pnl_dummy1");
	ui::take(group_, "img_pnl_dummy2");
	ui::bindChoices(group_, tabs, {this, &Self::onTab});
	ui::setTap(group_, "btn_tutorial", {this, &Self::onTipsButton});
	UIWidgetUtil::setVisible(group_, "btn_tutorial", !isOther_);
	showOwner(isOther_ ? *user : *me);

	// changeView reads trees_, so they have to exist before the first tab is opened.
	trees_ = PlayerSkillData::createSkillListWithDataPool();
	changeView(0);
	return true;
}

void UserDirectionPopupLayer::showOwner(const GuildUserData& user)
{
	static constexpr float markWidth = 76;

	const Ref<GuildData> guild = GuildData::getCurrent();
	// Without a current guild nobody is a mate. The player himself gets no mark, as both tests ask
	// for isOther_.
	const bool isMate = isOther_ && guild && guild->getUser(user.playerID());
	const bool hasMark = isMate || (isOther_ && user.isFriend());
	ui::setLine(group_, "txt_title", format("%s Lv.%d", user.playerName().c_str(), user.playerLevel()));
	UIWidgetUtil::setVisible(group_, "Image_39", hasMark);
	// A friend keeps the picture that the layout brings. Someone who is both mate and friend gets
	// the mate's.
	if (isMate)
		UIWidgetUtil::setImage(group_, "Image_39", "img_relation_0.png", PictureFrom::frame);
	// Closes the gap that the hidden mark would leave before the name.
	if (!hasMark)
		ui::moveBy(group_, "txt_title", {-markWidth, 0});
}

void UserDirectionPopupLayer::keyBackClicked()
{
	// A dialog or the introduction can lie over the tree. The tree then stays, so that one press
	// doesn't close two layers.
	if (DialogLayer::isShowedPopup())
		LOG_DEBUG("UserDirectionPopupLayer::keyBackClicked() dialoglayer open");
	else if (UserDirectionTipsPopupLayer::isShown())
		LOG_DEBUG("UserDirectionPopupLayer::keyBackClicked Tips open");
	else
		onClose();
}

void UserDirectionPopupLayer::onTipsButton()
{
	// Keeps a second tap from stacking another introduction on the first.
	if (UserDirectionTipsPopupLayer::isShown())
		LOG_DEBUG("UserDirectionPopupLayer::onTipsButton既に作成済み");
	else
		UserDirectionTipsPopupLayer::create()->show();
}

// --- the list --------------------------------------------------------------------------------------------------------

int UserDirectionPopupLayer::getFreePoints() const
{
	return dataPool().getInt(isOther_ ? "other.direct_point" : "pc.direct_point");
}

void UserDirectionPopupLayer::onTab(Widget* button)
{
	// The tag goes on unchecked as the tab's index, so it has to be the button's place in tabs.
	changeView(button->getTag());
}

Ref<Array> UserDirectionPopupLayer::getSkillList(int tab) const
{
	// The trees are keyed by the skill type as text, counted from 1: tab 0 reads "1", tab 2 reads
	// "3".
	return PlayerSkillData::openList(trees_->get<Array>(std::to_string(tab + 1)));
}

/// The distance from the top stays.
void UserDirectionPopupLayer::changeView(int tab)
{
	static constexpr float headHeight = 380, innerWidth = 580, left = 10;

	LOG_DEBUG("change %d -> %d", tab_, tab);
	// Both tab_ and skills_ have to be set before the list is built: the cells take their layout
	// from the one, and the list its rows from the other.
	tab_ = tab;
	if (listView_)
		listView_->removeFromParent();
	skills_ = getSkillList(tab);
	if (auto* const view = group_->getByName<ScrollView>("scroll_skilltree")) {
		const Ref<Widget> list = createSkillListView();
		// Heights count from the bottom, so the head and the list are placed down from the total
		// height. Three skills need 3 * 216 + 380 = 1028. In a view of 900 the total is 1028 and
		// the list stands at 0. In one of 1200 the total is 1200 and the list stands at 172, which
		// leaves the spare room below it.
		const float height = std::max(list->getSize().height + headHeight, view->getSize().height);
		if (Widget* const head = view->getByName("img_frame"))
			head->setPositionY(height);
		view->setInnerSize({innerWidth, height});
		list->setPosition(left, height - headHeight - list->getSize().height);
		view->addChild(list);
		// Remembered so that the next change of tab can take it out; otherwise the lists would
		// pile up in the view.
		listView_ = list;
	}
	UIWidgetUtil::setLabel(group_, "txt_player_point", social::countText(getFreePoints(), " P"));
	ui::showChoice(group_, tabs, tab);
	updateTabAttention();
}

Ref<Widget> UserDirectionPopupLayer::createSkillListView()
{
	static constexpr float width = 560;

	Ref<Widget> list = Widget::create();
	list->setAnchorPoint(0, 0);
	list->setSize(width, float(skills_->size()) * cellHeight);
	// The cells hang from their top edge and are filled in downwards: with three skills their tops
	// are at 648, 432 and 216. An empty tab gives a list of height 0.
	float top = list->getSize().height;
	for (const Ref<Object>& skill : *skills_) {
		const Ref<Widget> cell = createSkillListCell(*as<PlayerSkillData>(skill));
		cell->setAnchorPoint(0.5f, 1);
		cell->setPosition(width / 2, top);
		list->addChild(cell);
		top -= cellHeight;
	}
	return list;
}

Ref<Widget> UserDirectionPopupLayer::createSkillListCell(PlayerSkillData& skill)
{
	static constexpr int deepest = 7;

	LOG_DEBUG("createcell name=%s", skill.name().c_str());
	Ref<Widget> cell = ui::loadPart(format("11_13_5_player_skill/%s", cellLayouts[tab_]), "img_frame");
	// Starts with every state mark hidden; showOpenSkill turns on those that apply. A closed skill
	// keeps them all hidden.
	ui::setVisible(cell, {"img_skill_possible", "img_skill_lv_max", "img_skill_lv", "img_attention", "img_sumi"},
	               false);
	if (auto* const button = cell->getByName<Button>("btn_get")) {
		// onSkillCell gets only the button, and reads from it which skill was meant.
		button->setUserObject(&skill);
		button->setTap({this, &Self::onSkillCell});
		// A closed skill of the player's own can be tapped though its button is dim, because the
		// tap tells him what is missing. Only a finished skill, or one of another player, doesn't
		// react.
		button->setTouchable(!isOther_ && !(skill.isOpen() && skill.isMaxLevel()));
		button->setBright(button->isTouchable() && skill.isOpen());
	}

	if (skill.isOpen()) {
		showOpenSkill(cell, skill);
	} else {
		UIWidgetUtil::setLabel(cell, "txt_name", "???");
		ui::setVisible(cell, {"txt_effect", "txt_lv", "img_index_point", "img_index_next"}, false);
	}
	UIWidgetUtil::setVisible(cell, "img_icon_lock", !skill.isOpen());

	// There are rank pictures for depths up to 7; a deeper skill takes number 0.
	const int depth = skill.getDepth() <= deepest ? skill.getDepth() : 0, id = skill.getID();
	UIWidgetUtil::setImage(cell, "img_icon_rank", format("11135_img_skill_rank_%d.png", depth), PictureFrom::frame);
	// IDs count from 1 and the array from 0, so ID 17 takes the last of the 17 icons. A closed
	// skill, or an ID beyond the table, shows the unknown icon.
	const bool hasIcon = skill.isOpen() && id >= 1 && id <= int(std::size(icons));
	UIWidgetUtil::setImage(cell, "img_icon",
	                       downloadWritablePath() + "/publicimg/player_skill/" +
	                           (hasIcon ? icons[id - 1] : "ico_unknown.png"));
	return cell;
}

void UserDirectionPopupLayer::showOpenSkill(Widget* cell, const PlayerSkillData& skill) const
{
	ui::setLine(cell, "txt_name", skill.name());
	ui::setParagraph(cell, "txt_effect", comController::replaceKaiGyouString(skill.detailText()));
	UIWidgetUtil::setLabel(cell, "txt_lv", format("Lv.%d", skill.getLevel()));

	// Exactly one of three states is shown: finished, ready to learn, or the next level. Another
	// player's skill never counts as ready, even when canLevelUp says so; at level 3 it shows
	// "Lv.4" as the next.
	const bool isMax = skill.isMaxLevel();
	if (isMax) {
		ui::setVisible(cell, {"img_skill_lv_max", "img_sumi"}, true);
	} else if (skill.canLevelUp() && !isOther_) {
		UIWidgetUtil::setVisible(cell, "img_skill_possible", true);
		ui::setBlinking(cell, "img_attention", true);
	} else {
		UIWidgetUtil::setVisible(cell, "img_skill_lv", true);
		UIWidgetUtil::setLabel(cell->getByName("img_skill_lv"), "txt_lv",
		                       format("Lv.%d", toInt(skill.getLevel() + 1.0)));
	}

	// What is still missing, and never below 0: a need of 30 with 12 points gives 18, with 40
	// points it gives 0. The subtraction is done in 64 bits so that it can't overflow an int.
	const std::int64_t lacking = std::max<std::int64_t>(std::int64_t(skill.getNeedPoint()) - getFreePoints(), 0);
	// Both parts have a label named txt_point, so each is looked up inside its own part.
	UIWidgetUtil::setLabel(cell->getByName("img_index_point"), "txt_point",
	                       isMax ? "技能Lv最大" : social::countText(skill.getNeedPoint(), " Pで習得可"));
	UIWidgetUtil::setLabel(cell->getByName("img_index_next"), "txt_point",
	                       isMax ? "- P" : social::countText(lacking, " P"));
}

void UserDirectionPopupLayer::updateTabAttention()
{
	// Reads the pool's records rather than skills_, which hold only the open tab, as the marks
	// concern all three. For another player there are no records to go through, and every mark is
	// switched off.
	const Dictionary* const records = isOther_ ? nullptr : dataPool().getDictionary("direct_skill.list");
	for (int type = 1; type <= int(std::size(tabs)); ++type) {
		bool canLearn = false;
		if (records)
			for (const auto entry : *records) {
				const Ref<PlayerSkillData> skill = PlayerSkillData::create(as<Dictionary>(entry.value));
				// One skill that is open and can be raised is enough to mark the tab of its type.
				canLearn = canLearn || (skill->type() == type && skill->isOpen() && skill->canLevelUp());
			}
		ui::setBlinking(group_, format("img_attention%d", type), canLearn);
	}
}

// --- learning --------------------------------------------------------------------------------------------------------

void UserDirectionPopupLayer::onSkillCell(Widget* button)
{
	static constexpr int tooFewPointsDialog = 42, closedDialog = 43, pointsALevel = 10;

	const auto* const skill = as<PlayerSkillData>(button->getUserObject());
	// The ID is given twice: it names the skill to the server, and as the request's tag it tells
	// onHttpSuccess which skill was learned.
	if (skill->isOpen() && skill->canLevelUp())
		return QVAPIHelper::callDirectLevelup(skill->getID(), {this, &Self::onHttpSuccess}, {}, skill->getID());

	// Turns the missing points into player levels at 10 points each, rounded up: a need of 45 with
	// 12 points lacks 33, which takes 4 levels. It is a double so that the division keeps its
	// fraction. A closed skill whose price is already covered would come out below 0, hence the
	// lower bound.
	const double lacking = double(skill->getNeedPoint()) - getFreePoints();
	const Ref<Dictionary> words = Dictionary::create();
	words->set("<PLAYERLEVEL>", std::to_string(std::max(toInt(std::ceil(lacking / pointsALevel)), 0)));
	if (const auto dialog = DialogLayer::createByDataID(skill->isOpen() ? tooFewPointsDialog : closedDialog, {}, words))
		dialog->show();
}

void UserDirectionPopupLayer::onHttpSuccess()
{
	// The order matters: new trees first, then changeView, which refills skills_ from them. Only
	// then does the loop find the skill with its new level for the message.
	trees_ = PlayerSkillData::createSkillListWithDataPool();
	changeView(tab_);
	for (const Ref<Object>& entry : *skills_)
		if (const auto* const skill = as<PlayerSkillData>(entry);
		    skill->getID() == ZKNetConnection::getInstance().requestTag)
			DialogLayer::createOKMiddle("プレイヤー技能習得完了",
			                            format("%sLv.%dを習得しました。", skill->name().c_str(), skill->getLevel()))
			    ->show();

	// The scene around the popup is refreshed too, if there is one.
	if (WithFooterScene* const hub = WithFooterScene::getInstance()) {
		hub->updateMainLayerBaseView();
		hub->getHeader()->updateLayer();
	}
}
