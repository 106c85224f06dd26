/*
 * Runs a door through fixed states, moved on by the events of its animation. One made by create()
 * plays "close1", holds "close2" and tells the owner after a short delay; one made by
 * createWithClose() stands closed already and tells the owner when "close2" starts in the new
 * scene. From then on it waits in State::working for finishLoading(), which plays "open", and the
 * end of that removes the layer. The static closedWith_ carries the number of a picture tip from
 * one door to the next.
 */
#include "Classes/layer/ProgressLoadingLayer.h"

#include "Classes/kamostudioUtil/LayoutFile.h"
#include "Classes/kamostudioUtil/Shows.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "Classes/layer/TouchOrder.h"
#include "engine/base/Random.h"
#include "engine/scene/Stage.h"
#include "engine/ui/Layouts.h"
#include "net/KamoronExt.h"
#include "net/QVDataPool.h"
#include "util/FileResource.h"
#include "util/comController.h"

#include <ctime>

static constexpr int pictureTips = 14; // ids above are rankings

Ref<ProgressLoadingLayer> ProgressLoadingLayer::create()
{
	return make<ProgressLoadingLayer>(false);
}

Ref<ProgressLoadingLayer> ProgressLoadingLayer::createWithClose()
{
	return make<ProgressLoadingLayer>(true);
}

bool ProgressLoadingLayer::init(bool isClosed)
{
	setTag(layerTag);
	const Ref<Armature> door = shows::createPlain("loading_door");
	door->setPosition(320, 480);
	if (isClosed) {
		startsClosed_ = true;
		state_ = State::startsClosed;
		door->play("close2"); // closed from the first picture on; nobody hears of it yet
	}
	// Connected only after the play above: a start heard now would tell `closed` before the caller
	// could set an owner.
	door->setMovementEvent({this, &ProgressLoadingLayer::onMovement});
	addChild(door, 0, doorTag);
	if (isClosed)
		showTips();
	return true;
}

ProgressLoadingLayer::~ProgressLoadingLayer()
{
	LOG_DEBUG("~ProgressLoadingLayer");
}

// --- the door --------------------------------------------------------------------------------------------------------

void ProgressLoadingLayer::onEnter()
{
	// A count and not a flag: when scenes change, the new door may enter before the old one exits,
	// and the old one would then clear the flag of the new.
	++shown_;
	listenToTouches(touchOrder::popup);
	Layer::onEnter();
}

void ProgressLoadingLayer::onEnterTransitionDidFinish()
{
	Layer::onEnterTransitionDidFinish();
	scheduleOnce({this, &ProgressLoadingLayer::startDoor}, 1.f / 30);
}

void ProgressLoadingLayer::onExit()
{
	Layer::onExit();
	--shown_;
}

void ProgressLoadingLayer::startDoor()
{
	// For a door that starts closed, this second "close2" changes nothing to see, but its start
	// event is what sends the owner to work.
	getDoor()->play(startsClosed_ ? "close2" : "close1");
}

void ProgressLoadingLayer::onMovement(Armature* door, MovementEvent event)
{
	static constexpr float tipSeconds = 0.1f;

	const bool isStart = event == MovementEvent::start;
	// The first event that isn't a start ends "close1". The state leaves `closing` before the next
	// play, and as `closed` matches no branch here, the events of "close2" pass unheeded until
	// delayTipsShowEnd.
	if (state_ == State::closing && !isStart) {
		state_ = State::closed;
		showLoading();
		door->play("close2");
		showTips();
		scheduleOnce({this, &ProgressLoadingLayer::delayTipsShowEnd}, tipSeconds);
	} else if (state_ == State::startsClosed && isStart) {
		showLoading();
		// Set before the owner hears of it: finishLoading() called from inside the callback would
		// be ignored in any other state.
		state_ = State::working;
		tell(ProgressLoadingEvent::closed);
	} else if (state_ == State::opening && event == MovementEvent::complete) {
		state_ = State::gone;
		tell(ProgressLoadingEvent::opened);
		removeFromParent();
	}
}

void ProgressLoadingLayer::delayTipsShowEnd()
{
	LOG_INFO("delayTipsShowEnd");
	state_ = State::working; // first, since the owner may finish at once
	tell(ProgressLoadingEvent::closed);
}

void ProgressLoadingLayer::finishLoading()
{
	// A call that comes too early, or a second one, is dropped and not remembered, so the owner
	// has to wait for `closed`.
	if (state_ != State::working)
		return;
	state_ = State::opening;
	// Once the door opens, the carried tip is used up. If the scene changes without this call, the
	// number stays for createWithClose().
	closedWith_ = 0;
	removeChildByTag(loadingTag);
	removeTips();
	getDoor()->play("open");
}

void ProgressLoadingLayer::showLoading()
{
	const Ref<Armature> loading = shows::createPlain("loading_anime");
	loading->play("01_loop");
	addChild(loading, 0, loadingTag);
}

void ProgressLoadingLayer::tell(ProgressLoadingEvent event)
{
	owner_(this, event);
}

ProgressLoadingLayer* ProgressLoadingLayer::getCurrentProgressLoading(const Node* node)
{
	if (auto* const door = node ? node->getChildByTag<ProgressLoadingLayer>(layerTag) : nullptr)
		return door;
	const Scene* const scene = Stage::isOpen() ? Stage::get().getRunningScene() : nullptr;
	return scene ? scene->getChildByTag<ProgressLoadingLayer>(layerTag) : nullptr;
}

// --- tips ------------------------------------------------------------------------------------------------------------

void ProgressLoadingLayer::removeTips()
{
	if (tips_)
		tips_->removeFromParent();
	tips_ = nullptr;
}

int ProgressLoadingLayer::choosePictureTip() const
{
	// A door that closes on the screen draws anew from 1 to 14. One that starts closed takes over
	// the number left behind, say 7, so the picture stays the same across the change of scenes; it
	// draws only if there is none.
	if (!startsClosed_ || closedWith_ == 0)
		closedWith_ = 1 + Random::get().nextBelow(pictureTips);
	return closedWith_;
}

void ProgressLoadingLayer::showTips()
{
	removeTips();
	if (!hasTips_)
		return;

	const QVDataPool& pool = dataPool();
	int tip = pool.getInt("tips_id");
	const Array* rows = nullptr;
	// Ids from 1 to 14 fall through both branches: they name their picture themselves and leave
	// closedWith_ alone.
	if (tip <= 0) {
		tip = choosePictureTip();
		LOG_INFO("tipsidなし");
	} else if (tip > pictureTips) {
		rows = pool.getArray(format("tips.%d.datas", tip));
		// An id such as 15 whose rows haven't come falls back to a picture; null rows are what
		// selects it below.
		if (!rows || rows->isEmpty()) {
			rows = nullptr;
			tip = choosePictureTip();
			LOG_INFO("代替TIPS %d", tip);
		}
	}

	// The group has to exist before either kind of tip is shown, since loadTips puts the layout
	// into it.
	tips_ = LayoutGroup::create();
	addChild(tips_);
	if (rows)
		showRanking(tip, rows);
	else
		showPictureTip(tip);
}

bool ProgressLoadingLayer::loadTips(const std::string& layout)
{
	const std::string path = getLayoutFile(layout);
	const Ref<Widget> root = layouts::load(path);
	if (root)
		tips_->addWidget(root);
	else
		LOG_WARNING("%s 読めない", path.c_str());
	return bool(root);
}

void ProgressLoadingLayer::showPictureTip(int tip)
{
	if (loadTips("tips_dialog"))
		UIWidgetUtil::setImage(tips_, "tips_graphic",
		                       downloadWritablePath() + format("/systemscenes/tips_dialog/Tips_%02d.png", tip));
}

void ProgressLoadingLayer::showRanking(int tip, const Array* rows)
{
	LOG_INFO("ランキング表示");
	if (!loadTips("tips_ranking"))
		return;
	const QVDataPool& pool = dataPool();
	UIWidgetUtil::setLabel(tips_, "txt_title", pool.getString(format("tips.%d.title", tip)));

	const std::time_t updated = pool.getLongLong(format("tips.%d.last_updated", tip));
	std::tm date{};
	// Gives the phone's local time, with years counted from 1900 and months from 0, hence the sums
	// below.
	localtime_r(&updated, &date);
	UIWidgetUtil::setLabel(tips_, "txt_date",
	                       format("集計：%d/%d/%d %d：%d：%d", date.tm_year + 1900, date.tm_mon + 1, date.tm_mday,
	                              date.tm_hour, date.tm_min, date.tm_sec));

	// Places are numbered from 1, so row 0 goes to img_rank_dummy1. Rows for which the layout has
	// no place are left out.
	for (int row = 0; row < rows->size(); ++row)
		if (Widget* const place = tips_->getByName(format("img_rank_dummy%d", row + 1)))
			if (const Ref<Widget> panel = createRankPanel(tip, row, rows->get<Array>(row)))
				place->addChild(panel);
}

/// Where a ranking's rows keep what is shown; missing elements read as "" or 0.
struct RankingRow {
	// These are positions in a row's array, not values. The name needs none, as it is read from
	// position 0 in every ranking.
	int rank, points, details;
	static RankingRow of(int tip)
	{
		static constexpr int players = 23, spentPoints = 20;
		if (tip == players)
			return {2, 3, 9};
		return {5, tip == spentPoints ? 2 : 6, 4};
	}
};

Ref<Widget> ProgressLoadingLayer::createRankPanel(int tip, int row, const Array* values)
{
	static constexpr int topRows = 3, lastRankPicture = 10;

	const RankingRow places = RankingRow::of(tip);
	const int rank = comController::getArrayParamInt(values, places.rank);
	// The place in the list decides the kind of panel, the rank only its number: if two players
	// share rank 1, the second row gets pnl_top_1 as well. A rank outside 1 to 3 in a top row also
	// ends there.
	const bool isTop = row < topRows;
	const Ref<Widget> panel =
	    layouts::load(getLayoutFile(isTop ? format("tips_ranking/pnl_top_%d", rank >= 1 && rank <= topRows ? rank : 1)
	                                      : "tips_ranking/pnl_under_4"));
	if (!panel)
		return nullptr;

	std::string points;
	UIWidgetUtil::longlongToStringComma(comController::getArrayParamLongLongInt(values, places.points), points);
	UIWidgetUtil::setLabel(panel, "txt_name", comController::getArrayParamString(values, 0).value_or(""));
	UIWidgetUtil::setLabel(panel, "txt_points", points);
	if (isTop) {
		const Dictionary* const details = comController::getArrayParamDict(values, places.details);
		const int face = comController::getDictParamInt(details, "face_gra_id");
		UIWidgetUtil::setImage(panel, "img_face", FileResource::getFace(face));
	} else {
		static constexpr const char* endings[] = {"1st", "2nd", "3rd"};
		// Below the top rows a tie can still bring a rank of 1 to 3. Other ranks stop at 10: 7
		// gives tips_rank_7th.png, 12 gives tips_rank_10th.png.
		const std::string name =
		    rank >= 1 && rank <= topRows ? endings[rank - 1] : std::to_string(std::min(rank, lastRankPicture)) + "th";
		UIWidgetUtil::setImage(panel, "img_pnl_rank", "tips_rank_" + name + ".png", PictureFrom::frame);
	}
	return panel;
}
