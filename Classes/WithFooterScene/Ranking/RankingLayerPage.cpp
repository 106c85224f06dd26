// RankingLayerBase as a page: what it shows, its pickers, and the taps on its rows.
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/Ranking/RankingLayerBase.h"

#include "Classes/WithFooterScene/Common/Profile/GuildUserDetailLayer.h"
#include "Classes/WithFooterScene/Ranking/RankingList.h"
#include "Classes/WithFooterScene/Ranking/RankingPartsBase.h"
#include "Classes/WithFooterScene/Ranking/RankingSelectDialog.h"
#include "Classes/WithFooterScene/Ranking/RankingSelectDialogRegionLite.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "engine/base/Notices.h"
#include "model/Records.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "sound/SoundID.h"
#include "sound/SoundManager.h"
#include "util/comController.h"

using Base = RankingLayerBase;

bool Base::init()
{
	if (!ContestPage::init())
		return false;
	// Called after construction, so an override such as the event ranking's takes effect.
	initLayer();
	return true;
}

void Base::initLayer()
{
	loadLayout("11_13_2_2_personal_ranking");
	UIWidgetUtil::setButtonSelector(group_, "btn_sort1", {this, &Base::onAreaButton});
	UIWidgetUtil::setButtonSelector(group_, "btn_sort2", {this, &Base::onRangeButton});
	UIWidgetUtil::setButtonSelector(group_, "btn_sort3", {this, &Base::onClassButton});
	for (const char* unused : {"img_page", "txt_area", "txt_class"})
		UIWidgetUtil::setVisible(group_, unused, false);
	const Ref<RankingList> list = make<RankingList>(group_);
	addChild(list);
	// The page owns the list through addChild, which is why a plain pointer is enough after the
	// local reference ends. Overrides of initLayer must call this one, since updateLayer uses
	// list_ unchecked.
	list_ = list.get();
}

void Base::onEnter()
{
	ContestPage::onEnter();
	updateLayer();
}

void Base::onEnterTransitionDidFinish()
{
	ContestPage::onEnterTransitionDidFinish();
	// Observed only after the transition, so a tap or a choice made while the page is still moving
	// in does not reach these handlers.
	notices::observe(RankingPartsBase::playerNotice, {this, &Base::pushColumnPlayer});
	notices::observe(RankingPartsBase::guildNotice, {this, &Base::pushColumnGuild});
	notices::observe("EVENT_RANKING_OPEN_SELECT_DIALOG", {this, &Base::onOpenSelectDialog});
	notices::observe(RankingSelectDialog::notice, {this, &Base::dialogselected});
	notices::observe(RankingSelectDialogRegionLite::notice, {this, &Base::dialogselectedArea});
	SoundManager::sharedInstance()->playBGM(bgm::title);
}

// --- what it shows ---------------------------------------------------------------------------------------------------

void Base::updateLayer()
{
	// Runs on entry and after each successful request of the page. The rows come from the reply in
	// the pool, the filters' texts from the settings that were sent for it.
	const Look look = getLook();
	updateLayerResult(look);
	setHeader(look.headerPanel, FooterPageID::rankingTop);
	UIWidgetUtil::setLabel(find("img_pnl_title"), "txt_title1", getTitleName());

	ownClass_ = readOwnClass();
	const bool isRangeOffered = checkRangeButtonState();
	const int area = settings_.area;
	// Any area besides the two special values is shown by its number with four digits: 7 becomes
	// 0007.
	showFilter(1, areaButton_,
	           area == allAreas  ? "地域：全体"
	           : area == ownArea ? "地域：自地域"
	                             : format("地域：%04d", area));
	showFilter(2, isRangeOffered ? DISP_TYPE::enabled : DISP_TYPE::disabled,
	           settings_.range == OUTPUT_RANGE::top ? "範囲：TOP100" : "範囲：自分基準");
	showFilter(3, classButton_, std::string("階級:") + getNameFilterClass(settings_.filterClass));
	// Recorded last, when the page matches the settings. The first entry records them too, so a
	// failed first choice has something to go back to.
	shownSettings_ = settings_;
	shownParts_ = partsType_;
}

void Base::showFilter(int number, DISP_TYPE state, const std::string& text)
{
	const std::string button = format("btn_sort%d", number);
	// A hidden button is disabled as well; a disabled one stays in sight with its text but takes
	// no press.
	UIWidgetUtil::setVisible(group_, button, state != DISP_TYPE::hidden);
	UIWidgetUtil::enable(UIWidgetUtil::getButtonWidget(group_, button), state == DISP_TYPE::enabled);
	UIWidgetUtil::setLabel(group_, format("txt_sort%d", number), text);
}

/// Null when the player has no row.
static Array* getOwnerData()
{
	// An empty array counts as no row, so callers need to test for null only.
	Array* const own = dataPool().getArray("my_ranking");
	return own && !own->isEmpty() ? own : nullptr;
}

static std::vector<Ref<Array>> getListData(const char* key)
{
	// A missing list gives no rows, the same as an empty one. The references keep the rows alive
	// while the list makes its widgets from them later, during scrolling.
	std::vector<Ref<Array>> rows;
	if (const Array* const list = dataPool().getArray(key))
		for (const auto row : *list)
			rows.push_back(as<Array>(row));
	return rows;
}

void Base::updateLayerResult(const Look& look)
{
	Array* own = getOwnerData();
	std::vector<Ref<Array>> rows = getListData(look.list);

	// Without a list the player's own row takes its place.
	const bool isEmpty = rows.empty();
	// The exchange leaves own null, so the separate window is hidden below and the row does not
	// appear twice.
	if (isEmpty && own)
		rows.push_back(std::exchange(own, nullptr));
	UIWidgetUtil::setFont(group_, "txt_no_data", 1);
	UIWidgetUtil::setLabel(group_, "txt_no_data", "ランキングデータがありません。");
	// isEmpty was taken before the own row was added, so the message appears even when that row
	// stands in the list.
	UIWidgetUtil::setVisible(group_, "txt_no_data", isEmpty);
	// The list goes first: it takes the kind, the suffix and the models that createParts needs for
	// the own row.
	list_->updateLayerListWindow(partsType_, look.suffix, std::move(rows));
	updateLayerOwnerWindow(own);
}

void Base::updateLayerOwnerWindow(Array* row)
{
	// The old row is removed before the test for null, or it would linger when the new reply has
	// no own row.
	ui::remove(ownRow_);
	UIWidgetUtil::setVisible(group_, "img_rank_own", row != nullptr);
	if (!row)
		return;
	// Made by the list, so that it looks like the rows there, but added to a window outside the
	// scroll view.
	const Ref<Widget> parts = list_->createParts(row);
	ui::add(find("img_rank_own"), parts, ui::hideMark(find("img_rank_dummy_own")));
	ownRow_ = parts.get();
}

// --- the pickers -----------------------------------------------------------------------------------------------------

void Base::onRangeButton()
{
	openSelectDialog(RankingSelectDialog::ranges);
}

void Base::onClassButton()
{
	openSelectDialog(RankingSelectDialog::classes);
}

void Base::onAreaButton()
{
	openPicker(RankingSelectDialogRegionLite::create());
}

void Base::onOpenSelectDialog()
{
	// The castle and the event have types of their own; every other kind shares the general
	// picker.
	openSelectDialog(layerType_ == RANKING_LAYER_TYPE::castle       ? RankingSelectDialog::castleTypes
	                 : layerType_ == RANKING_LAYER_TYPE::eventQuest ? RankingSelectDialog::eventTypes
	                                                                : RankingSelectDialog::types);
}

void Base::openSelectDialog(int type)
{
	const Ref<RankingSelectDialog> picker = RankingSelectDialog::create();
	picker->setType(type);
	openPicker(picker);
}

void Base::openPicker(RankingPicker* picker)
{
	// The popup container belongs to the scene, not to this page, so the picker's answer comes
	// back as a notice.
	getWithFooterScene()->getPopupContainer()->addChild(picker);
}

void Base::dialogselected(Object* notice)
{
	const int tag = comController::getDictParamInt(as<Dictionary>(notice), "select");
	// Choosing what is already set sends no request.
	if (!choose(tag))
		return;
	LOG_INFO("dialogselected %d", tag);
	callRanking();
}

void Base::dialogselectedArea(Object* notice)
{
	if (chooseArea(comController::getDictParamInt(as<Dictionary>(notice), "select")))
		callRanking();
}

// --- a row's player or guild -----------------------------------------------------------------------------------------

void Base::pushColumnPlayer(Object* notice)
{
	// One flag guards both the player's and the guild's request, so a second tap is ignored while
	// the first is under way. It is cleared when the request fails, or by the detail layer's
	// callback.
	if (!std::exchange(isDetailBusy_, true))
		QVAPIHelper::callfriendProfile(Records::getText(notice, "pc_id"), {this, &Base::callfriendProfileSuccess},
		                               {this, &Base::resetDetailFlag}, -1);
}

void Base::callfriendProfileSuccess()
{
	// The reply has put the profile under "other" in the pool, and comparing its id with the
	// player's own decides the layer's form. The busy flag stays set until that layer calls back.
	const QVDataPool& pool = dataPool();
	const bool isOwn = pool.getString("other.player_user_id") == pool.getString("pc.id");
	GuildUserDetailLayer::show(isOwn ? GuildUserDetailLayer::other : GuildUserDetailLayer::comrade,
	                           {this, &Base::resetDetailFlag});
}

void Base::pushColumnGuild(Object* notice)
{
	// Only a failure clears the flag here, since success leads on to the other guild's page.
	if (!std::exchange(isDetailBusy_, true))
		QVAPIHelper::callShowGuild(Records::getText(notice, "id"), {this, &Base::open<FooterPageID::otherGuildTop>},
		                           {this, &Base::resetDetailFlag}, -1);
}
