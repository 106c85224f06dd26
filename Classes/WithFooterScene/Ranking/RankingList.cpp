/*
 * Shows a ranking's rows in a scroll view and makes each widget only when its place comes near the
 * visible part. updateLayerListWindow takes the data and loads one model panel for each rank
 * layout; update then clones models as the player scrolls. The page borrows createParts for the
 * own row, so the list must have been filled before.
 */
#include "Classes/WithFooterScene/Ranking/RankingList.h"

#include "Classes/WithFooterScene/Ranking/RankingPartsBase.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "util/comController.h"

static constexpr float rowHeight = RankingPartsBase::getPartsHeight();

bool RankingList::init(WidgetTree layout)
{
	view_ = layout.find<ScrollView>("scroll_ranking");
	panel_ = layout.find("img_pnl_rank");
	first_ = ui::getPlace(layout.find("img_rank_dummy1"));
	// Ends at the first missing number, so the marks must be numbered without a gap: with 1, 2 and
	// 4, the last would stay visible.
	for (int mark = 1; Widget* const dummy = layout.find(format("img_rank_dummy%d", mark)); ++mark)
		dummy->setVisible(false);
	scheduleUpdate();
	return true;
}

void RankingList::updateLayerListWindow(RankingLayerBase::PARTS_TYPE kind, std::string suffix,
                                        std::vector<Ref<Array>> rows)
{
	static constexpr std::size_t fewestToScroll = 4;
	kind_ = kind;
	suffix_ = std::move(suffix);
	rows_ = std::move(rows);
	// The old widgets must leave the panel before made_ forgets them. Afterwards made_ has one
	// empty place for each row, under the same index.
	for (const Ref<Widget>& row : made_)
		ui::remove(row);
	made_.assign(rows_.size(), nullptr);

	// Needed only for the file names of its kind. A layout that fails to load leaves a null model,
	// for which createParts finds a substitute.
	const Ref<RankingPartsBase> sample = RankingPartsBase::createRankingPartsFactory(kind);
	for (int number = 0; Ref<Widget> & model : models_) {
		const Ref<Widget> root = ui::tryLoad(sample->getResourceFileName(++number));
		model = root && !root->getWidgets().empty() ? root->getWidgets().front() : nullptr;
	}

	// Three rows ask for a height of 0, four for five row heights, one of them to spare.
	ui::setScrollHeight(view_, panel_, rows_.size() < fewestToScroll ? 0 : rowHeight * float(rows_.size() + 1));
	if (view_)
		view_->jumpToTop();
	// Makes the first rows at once instead of leaving the list empty until the next frame.
	update(0);
}

Ref<Widget> RankingList::createParts(Array* row)
{
	const Ref<RankingPartsBase> parts = RankingPartsBase::createRankingPartsFactory(kind_);
	const int layout =
	    RankingPartsBase::getRankFileNameIndex(comController::getArrayParamInt(row, parts->getRankIndex()));
	// Layouts count from 1 and models from 0. A missing model gives way to the last one, and if
	// that is missing too, to an empty widget.
	const Widget* const own = models_[std::size_t(layout - 1)];
	const Widget* const model = own ? own : models_.back().get();
	const Ref<Widget> panel = model ? model->clone() : Widget::create();
	panel->setPosition(0, 0);
	panel->setTouchable(false);
	parts->setSuffix(suffix_);
	parts->setParam(panel, row);
	return parts;
}

void RankingList::update(float)
{
	static constexpr float near = 2 * rowHeight;
	if (!view_ || !panel_)
		return;
	// Turns a row's place in the panel into a height within the view, which changes as the inner
	// container scrolls.
	const float top = view_->getInner()->getPositionY() + panel_->getPositionY();
	for (std::size_t i = 0; i < rows_.size(); ++i) {
		const Point place = first_ - Point{0, rowHeight * float(i)};
		const bool isNear = top + place.y > -near && top + place.y < view_->getSize().height + near;
		// A row is made once and later only hidden or shown, so scrolling back costs no new clone.
		// The margin of two rows on either side has it ready before it comes into sight.
		if (isNear && !made_[i]) {
			made_[i] = createParts(rows_[i]);
			ui::add(panel_, made_[i], place);
		}
		if (made_[i])
			made_[i]->setVisible(isNear);
	}
}
