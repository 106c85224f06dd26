/*
 * Mission cells are filled in two stages: init() gives a cell its content, from a fixed layout or
 * from the widget in its parameters, and updateLayer() writes the data into it. The group and goal
 * panels hold only a tag or a "data_id" and read the pool again at each update, so they can be
 * refreshed after the pool has changed. Where a text wraps, the growth of its label is measured
 * and the pieces around it are stretched or moved to match.
 */
#include "Classes/WithFooterScene/Mission/BMissionCells.h"

#include "Classes/WithFooterScene/Mission/BMissionCellUtil.h"
#include "Classes/WithFooterScene/Mission/BMissionTopLayer.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/DialogLayer.h"
#include "model/Records.h"
#include "net/QVAPIHelper.h"
#include "util/comController.h"

bool BMissionCellBase::takeContent()
{
	return setContent(as<Widget>(comController::getDictParamObject(getParam(), "widget")));
}

// Compares the label's height before and after the text is set, both rounded. The answer is
// relative to the text shown until now, not to the layout: going from 24 to 72 gives 48, and
// setting the same text again gives 0. Callers rely on this, since they add the answer to sizes
// that have already grown. A missing label gives 0, so nothing around it moves.
float BMissionCellBase::setGrowingText(std::string_view label, std::string_view text)
{
	auto* const widget = getByName<TextWidget>(label);
	if (!widget)
		return 0;
	const float before = std::round(widget->getSize().height);
	widget->setText(text);
	return std::round(widget->getSize().height) - before;
}

void BMissionCellBase::setVariableHeight(std::string_view widget, float growth)
{
	if (Widget* const found = getByName(widget))
		found->setSize(found->getSize().width, found->getSize().height + growth);
}

void BMissionCellBase::setVariableY(std::string_view widget, float way)
{
	if (Widget* const found = getByName(widget))
		found->setPositionY(found->getPositionY() + way);
}

// --- the list of groups ----------------------------------------------------------------------------------------------

bool BMissionTopPanel::init()
{
	if (!takeContent())
		return false;
	// Taken before the rows are added, because reload() counts their place from the height of the
	// bare panel.
	contentHeight_ = getCellSize().height;
	// Made transparent and not invisible: setCellOrder() hangs the rows under this widget, and
	// hiding it would hide them too.
	UIWidgetUtil::setOpacity(this, "img_status", 0);
	if (Widget* const banner = getByName("img_banner")) {
		banner->setTouchable(true);
		banner->setTap({this, &BMissionTopPanel::onPressBanner});
	}
	// The rows must exist before reload(), which updates and places what setCellOrder() has
	// collected.
	setCellOrder();
	reload();
	return true;
}

void BMissionTopPanel::setCellOrder()
{
	static constexpr float margin = 2;
	Widget* const holder = getByName("img_status");
	const Dictionary* const selectData = BMissionCellUtil::getDataPoolMissionSelectData(getTag());
	if (!holder || !selectData)
		return;
	// Makes a title and value row, or none if the value is missing; a group without "limit_text"
	// thus shows its progress only. The row is both a child of the holder and an entry of rows_,
	// which reload() works on.
	const auto addRow = [&](const char* title, Object* value) {
		if (!value)
			return;
		const Ref<Dictionary> param = Dictionary::create();
		param->set("title", title);
		param->set("value", Ref(value));
		const Ref<PageCell> row = BMissionCellUtil::createCellFactory(BMissionCellUtil::topPanelSupplement, 0, param,
		                                                              getParentLayerBackkeyInterface());
		holder->addChild(row);
		rows_.push_back(UIWidgetCell::create(row, margin, margin));
	};
	// The group can't be null here, as selectData was found inside it.
	addRow("達成度", BMissionCellUtil::getDataPoolMission(getTag())->get("clear_progress_text"));
	addRow("開催期間", selectData->get("limit_text"));
}

void BMissionTopPanel::reload()
{
	static constexpr float roomForRows = 50; // in the layout
	updateLayerWithCellBase(rows_);
	// The rows start below the upper part of the panel: a content height of 210 hands over 160.
	UIWidgetCell::placeOrder(rows_, {-320, 0}, contentHeight_ - roomForRows, getContent());
	if (Widget* const frame = getByName("img_mission11"))
		frame->setSize(getCellSize());
}

void BMissionTopPanel::updateLayer()
{
	const Dictionary* const group = BMissionCellUtil::getDataPoolMission(getTag());
	UIWidgetUtil::setVisible(this, "img_new", comController::getDictParamInt(group, "new_status") != 0);
	UIWidgetUtil::setVisible(this, "img_btn_detail", comController::getDictParamInt(group, "open_status") != 0);
	UIWidgetUtil::setImage(
	    this, "img_banner",
	    BMissionCellUtil::getBannerResource(BMissionCellUtil::getDataPoolMissionSelectData(getTag())));
}

void BMissionTopPanel::onPressBanner()
{
	auto* const page = dynamic_cast<BMissionTopLayer*>(getParentLayerBackkeyInterface());
	// The banner stays touchable for a closed group, where only the detail button is hidden, so
	// the state is checked again at the tap. A page of another class makes the cast null, and the
	// tap does nothing.
	if (!page || comController::getDictParamInt(BMissionCellUtil::getDataPoolMission(getTag()), "open_status") == 0)
		return;
	ui::playTap();
	page->setDecidePanel(getTag());
}

void BMissionTopPanelSupplement::updateLayer()
{
	// Both keys are needed; with one missing, the layout's own texts stay.
	if (!getParam() || !getParam()->has("title") || !getParam()->has("value"))
		return;
	UIWidgetUtil::setLabel(this, "txt_status0", BMissionCellUtil::getDialogText(getParam(), "title"));
	UIWidgetUtil::setLabel(this, "txt_status1", BMissionCellUtil::getDialogText(getParam(), "value"));
}

// --- one group -------------------------------------------------------------------------------------------------------

void BMissionDetailBanner::updateLayer()
{
	UIWidgetUtil::setImage(this, "img_banner", Records::getText(getParam(), "filename"));
}

void BMissionDetailDesc::updateLayer()
{
	const float growth = setGrowingText("txt_custom_top", BMissionCellUtil::getDialogText(getParam(), "text"));
	// Both pieces grow by as much as the label, so the text stays inside its frame.
	setVariableHeight("img_size", growth);
	setVariableHeight("img_custom_top", growth);
}

bool BMissionDetailPanel::init()
{
	if (!takeContent())
		return false;
	UIWidgetUtil::setButtonSelector(this, "btn_recieve", {this, &BMissionDetailPanel::onRecieveButton});
	return true;
}

int BMissionDetailPanel::getGoalID() const
{
	return comController::getDictParamInt(getParam(), "data_id");
}

void BMissionDetailPanel::updateLayer()
{
	const Dictionary* const goal = BMissionCellUtil::getDataPoolAchievementData(getGoalID());
	if (!goal)
		return;
	const bool isReceived = comController::getDictParamInt(goal, "received") != 0;
	UIWidgetUtil::setLabel(this, "txt_num0", BMissionCellUtil::getDialogText(goal, "progress_text"));
	UIWidgetUtil::setLabel(this, "txt_reward", BMissionCellUtil::getDialogText(goal, "reward_text"));
	// The reward can be taken once: a non-zero status with "received" at 0 enables the button, and
	// "received" at 1 disables it whatever the status.
	UIWidgetUtil::enable(UIWidgetUtil::getButtonWidget(this, "btn_recieve"),
	                     comController::getDictParamInt(goal, "status") != 0 && !isReceived);
	UIWidgetUtil::setVisible(this, "img_sumi", isReceived);
	if (Widget* const cover = getByName("img_cover")) {
		cover->setVisible(isReceived);
		// Touchable only while it is shown, so an unseen cover can't catch a tap meant for the
		// button.
		cover->setTouchable(isReceived);
	}

	const float growth = setGrowingText(
	    "txt_detail", BMissionCellUtil::getDialogText(goal->get<Dictionary>("achievement_data"), "text"));
	for (const char* widget : {"img_size", "img_mission_list", "img_detail_base", "img_cover"})
		setVariableHeight(widget, growth);
	// A growth of 40 moves the group down by 40 and the other two by 20, half the growth, which
	// keeps them at the middle of the higher panel. On a refresh with the same text the growth is
	// 0, so the moves don't add up.
	setVariableY("img_group", -growth);
	setVariableY("img_detail_base", -growth / 2);
	setVariableY("img_sumi", -growth / 2);
}

void BMissionDetailPanel::onRecieveButton()
{
	if (!BMissionCellUtil::getDataPoolAchievementData(getGoalID()))
		return;
	ui::playTap();
	QVAPIHelper::callAchievementReceiveReward(getGoalID(), {this, &BMissionDetailPanel::onReceived}, {}, -1);
}

void BMissionDetailPanel::onReceived()
{
	static constexpr int receivedMessage = 69;
	// The cell is refreshed through the dialog's callback and not right here; updateLayer() then
	// reads the goal's new state from the pool.
	if (const auto dialog = DialogLayer::createByDataID(receivedMessage, {this, &BMissionDetailPanel::updateLayer}))
		dialog->show();
}
