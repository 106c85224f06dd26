/*
 * Shows the ranking of a completed map as rows that appear one by one from the bottom of a scroll
 * view upwards. The members must be set before the rows start. From then on onNextCell and
 * endScrollDelay call each other through a timer until each member has a row, and finishAll hands
 * control to the player. Until then the scroll view can't be touched and the button and arrows are
 * hidden.
 */
#include "Classes/WithFooterScene/RegionMap/RegionMapRankingLayer.h"

#include "Classes/kamostudioUtil/LayoutFile.h"
#include "Classes/kamostudioUtil/Shows.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "model/Records.h"
#include "util/FileResource.h"
#include "util/comController.h"

static constexpr char armatureName[] = "9_tenka_ranking_anim";
static constexpr float width = 640, viewHeight = 760, rowStep = 138;

/// The first three have movements of their own.
static bool isOnPodium(int rank)
{
	return rank >= 1 && rank <= 3;
}

bool RegionMapRankingLayer::init(Callback<> onFinish)
{
	onFinish_ = std::move(onFinish);
	if (const Ref<Widget> layout = UIWidgetUtil::widgetFromJsonFile(getAnimeFile("9_tenka_ranking_ui")))
		addChild(layout);
	UIWidgetUtil::setButtonSelector(this, "btn_ok", {this, &Self::onOK});
	UIWidgetUtil::setVisible(this, "btn_ok", false);
	scroll_ = getByName<ScrollView>("scroll_9_ranking");
	// A stand-alone scroll view takes the place of a missing one, so the other methods can use
	// scroll_ without a check.
	if (!scroll_)
		scroll_ = ScrollView::create();
	scroll_->setTouchable(false);

	const auto addArrow = [&](const char* movement, float y) {
		const Ref<Armature> arrow = shows::create(shows::anime, armatureName);
		arrow->play(movement);
		arrow->setPositionY(y);
		arrow->setVisible(false);
		addNode(arrow, 1);
		return arrow;
	};
	moreBelow_ = addArrow("anim_arrow1", 0);
	moreAbove_ = addArrow("anim_arrow2", -200);
	return true;
}

void RegionMapRankingLayer::setCompleteMembers(const Array* members)
{
	// Reversed, so that the last member of the list gets the lowest row and appears first, and the
	// first member comes at the end on top.
	members_ = members->reversed();
	// Few rows shrink the view and are moved up to keep its top edge: 3 rows give a height of 414
	// at y 346. With 10 rows the content is 1380 high and the view stays 760 at y 0.
	const float height = rowStep * float(members_->size()), shown = std::min(height, viewHeight);
	scroll_->setSize(width, shown);
	scroll_->setInnerSize({width, height});
	scroll_->setPosition(0, viewHeight - shown);
	scroll_->jumpToBottom();
}

void RegionMapRankingLayer::endScrollDelay()
{
	LOG_INFO("endScrollDelay");
	// The number of rows made so far is also the index of the next member. An empty list goes
	// straight to the end.
	if (int(rows_.size()) < members_->size())
		onNextCell();
	else
		finishAll();
}

void RegionMapRankingLayer::onNextCell()
{
	static constexpr float rowMiddle = 65, scrollSeconds = 0.3f, podiumPause = 0.7f, usualPause = 0.3f;
	const Dictionary* const member = members_->get<Dictionary>(int(rows_.size()));
	const int rank = comController::getDictParamInt(member, "rank");
	const Ref<Armature> row = createPlayerAnime(member, rank);
	row->setPosition(width / 2, rowStep * float(rows_.size()) + rowMiddle);
	// Rank 2 plays "anim21"; ranks off the podium share "anim41".
	row->play(format("anim%d1", isOnPodium(rank) ? rank : 4));
	scroll_->addChild(row);
	rows_.push_back(row);

	// The part of the rows so far that doesn't fit in the view. With 6 of 10 rows it is 828 - 760
	// = 68, and the view scrolls to 100 - 68 / 620 * 100, about 89 percent, where 100 is the
	// bottom. A positive value implies that the content is higher than the view, so the division
	// is sound.
	const float view = scroll_->getSize().height, beyond = rowStep * float(rows_.size()) - view;
	if (beyond > 0) {
		const float inner = scroll_->getInnerSize().height, percent = 100 - beyond / (inner - view) * 100;
		LOG_INFO("p %f,maxy %f,sch %f,sy %f", percent, inner, view, beyond);
		scroll_->scrollToPercent(percent, scrollSeconds);
	}
	scheduleOnce({this, &Self::endScrollDelay}, rank <= 3 ? podiumPause : usualPause);
}

Ref<Armature> RegionMapRankingLayer::createPlayerAnime(const Dictionary* member, int rank)
{
	const Ref<Armature> row = shows::create(shows::anime, armatureName);
	// The tag keeps the rank, by which finishAll finds the podium rows again.
	row->setTag(rank);
	row->setMovementEvent({this, &Self::onAnimationEvent});
	if (rank > 3)
		shows::setText(row, "txt_dummy1", format("%d位", rank), 32);
	shows::setText(row, "txt_dummy2", Records::getText(member, "player_name"), 36, shows::fromLeft);
	shows::setPicture(row, "face_dummy1", FileResource::getFace(comController::getDictParamInt(member, "card_id")));
	shows::setText(row, "txt_dummy3",
	               comController::addComma(comController::getDictParamLongLongInt(member, "map_used_point")) + "P", 36,
	               shows::fromLeft);
	return row;
}

void RegionMapRankingLayer::onAnimationEvent(Armature* row, MovementEvent event, const std::string& movement)
{
	// Rows off the podium pass to their second movement by themselves; those on it wait for
	// finishAll, which starts them together.
	if (event == MovementEvent::complete && movement == "anim41")
		row->play("anim42");
}

void RegionMapRankingLayer::finishAll()
{
	for (const Ref<Armature>& row : rows_)
		if (isOnPodium(row->getTag()))
			row->play(format("anim%d2", row->getTag()));
	if (!getByName("btn_ok"))
		onOK(); // nobody could
	UIWidgetUtil::setVisible(this, "btn_ok", true);
	scroll_->setTouchable(true);
	scroll_->setEvent({this, &Self::onScrollEvent});
	// Called once by hand, as no scrolling has happened yet that would set the arrows.
	onScrollEvent();
}

void RegionMapRankingLayer::onScrollEvent()
{
	static constexpr float nearTheEnd = 25;
	// The hidden length of the content, and how much of it lies below the view. With 10 rows the
	// way is 620: at the bottom only the upper arrow shows, at the top only the lower one. If all
	// rows fit, the way is 0 and neither shows.
	const float way = scroll_->getInnerSize().height - scroll_->getSize().height,
	            below = -scroll_->getInner()->getPositionY();
	moreAbove_->setVisible(way > 0 && below < way - nearTheEnd);
	moreBelow_->setVisible(way > 0 && below > nearTheEnd);
}
