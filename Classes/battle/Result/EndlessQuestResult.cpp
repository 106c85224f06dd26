/*
 * Shows the result of an endless quest in a fixed chain: one count runs after the other, a
 * callback ends its own schedule and then starts the next step, and the reward dialog comes last.
 * The two totals come from the battle itself, while records, rank and reward are read from
 * "endless_result" in the data pool. stage_ and isTouchSkipAble together decide what a tap does,
 * and the buttons stay disabled until the closing animation has ended.
 */
#include "Classes/battle/Result/EndlessQuestResult.h"

#include "Classes/WithFooterScene/Common/Goods/Goods.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/battle/screenBattle.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/DialogLayer.h"
#include "Classes/layer/TouchOrder.h"
#include "net/QVDataPool.h"

static int getRecord(const std::string& key)
{
	return dataPool().getInt("endless_result." + key);
}

Ref<EndlessQuestResult> EndlessQuestResult::create()
{
	return make<EndlessQuestResult>();
}

// Only a strictly higher value is a record: with 30 before and 30 now, no mark appears.
bool EndlessQuestResult::isToppaRecord()
{
	return getRecord("prev_max_jin") < getRecord("max_jin");
}

bool EndlessQuestResult::isGekihaRecord()
{
	return getRecord("prev_max_defeat") < getRecord("max_defeat");
}

int EndlessQuestResult::getTempRank()
{
	return getRecord("temp_rank");
}

void EndlessQuestResult::settingResultView()
{
	loadLayout("7_2_1_endless_result/7_2_1_endless_result");
	setText("txt_quest_name", getBattleTitle());
	waves_.setTotal(screenBattle::sharedInstance()->getReachWaveNum());
	defeats_.setTotal(screenBattle::sharedInstance()->getDefeatEnemy());
	setText("txt_record_12", "0");
	setText("txt_record_22", "0");
	// A rank below 1 means there is none to show, so a dash takes its place.
	setText("txt_record_32", getTempRank() < 1 ? "-" : comController::addComma(getTempRank()));
	setShown({"txt_record_32", "img_icon_new1", "img_icon_new2", "img_icon_new3", "btn_mypage"}, false);

	setButton("btn_again", {this, &EndlessQuestResult::button_push_next});
	setButton("btn_ranking", {this, &EndlessQuestResult::button_push_ranking});
	setButton("btn_gacha", {this, &EndlessQuestResult::button_push_banner});
	setButton("btn_mypage", {this, &EndlessQuestResult::button_push_mypage});
	buttonsEnabled_ = false;
	// A tap may start the animation before this timer does; animationStart1 copes with being
	// called by both.
	scheduleOnce({this, &EndlessQuestResult::animationStart1}, 1 / 6.f);
	startListening(touchOrder::beforePopup);
}

// --- stages ----------------------------------------------------------------------------------------------------------

void EndlessQuestResult::animationStart1()
{
	// The second caller, timer or tap, ends here. Otherwise the animation would start over in the
	// middle of the counts.
	if (stage_ > Step::waiting)
		return;
	// Taps are ignored while the opening animation plays; update_ToppaSu_Start allows them again
	// once the counting begins.
	isTouchSkipAble = false;
	stage_ = Step::counting;
	playAction("anim1", {this, &EndlessQuestResult::update_ToppaSu_Start});
	playJingleAfter(jingle::panel, 1 / 6.f);
}

void EndlessQuestResult::update_ToppaSu_Start()
{
	isTouchSkipAble = true;
	schedule({this, &EndlessQuestResult::update_ToppaSu});
}

void EndlessQuestResult::update_ToppaSu()
{
	if (count(waves_, "txt_record_12"))
		update_ToppaSu_End();
}

void EndlessQuestResult::update_ToppaSu_End()
{
	// Ends the first count before the second is scheduled, so the mark and its sound come once.
	unschedule({this, &EndlessQuestResult::update_ToppaSu});
	if (isToppaRecord())
		markRecord("img_icon_new1");
	schedule({this, &EndlessQuestResult::update_GekihaSu});
}

void EndlessQuestResult::update_GekihaSu()
{
	if (count(defeats_, "txt_record_22"))
		update_GekihaSu_End();
}

void EndlessQuestResult::update_GekihaSu_End()
{
	unschedule({this, &EndlessQuestResult::update_GekihaSu});
	if (isGekihaRecord())
		markRecord("img_icon_new2");
	scheduleOnce({this, &EndlessQuestResult::update_TempRank}, 1 / 6.f);
}

void EndlessQuestResult::markRecord(std::string_view mark)
{
	setShown({mark});
	playJingle(jingle::record);
}

void EndlessQuestResult::update_TempRank()
{
	setShown({"txt_record_32"});
	playJingle(jingle::judgement);
	scheduleOnce({this, &EndlessQuestResult::animationStart2}, 1 / 60.f);
}

void EndlessQuestResult::animationStart2()
{
	stage_ = Step::closing;
	playAction("anim2", {this, &EndlessQuestResult::animationStart2_End});
	playJingle(jingle::lordsSeal);
}

void EndlessQuestResult::animationStart2_End()
{
	setShown({"btn_mypage"});
	rewardDialog();
	// isDone turns true only now, after the reward dialog or the helper dialog has been called
	// for.
	stage_ = Step::done;
	buttonsEnabled_ = true;
}

void EndlessQuestResult::skip()
{
	if (stage_ == Step::waiting) {
		animationStart1();
	} else if (isTouchSkipAble) {
		// Both counts are hurried even if the second has not begun; it then reaches its total in
		// its first step.
		waves_.hurry();
		defeats_.hurry();
	}
}

void EndlessQuestResult::goNextScene()
{
	screenBattle::sharedInstance()->releaseFinger();
	ui::playTap();
	openPage(FooterPageID::questTop);
}

// --- the milestone's reward ------------------------------------------------------------------------------------------

static Ref<Dictionary> makeRewardRow(const Dictionary* reward, int index)
{
	// The reward keeps its items as parallel lists: entry 2 of "item_type", "item" and "item_num"
	// together describe one item.
	const auto get = [&](const char* list) {
		return comController::getArrayParamInt(comController::getDictParamArray(reward, list), index);
	};
	const Goods goods(get("item_type"), get("item"), get("item_num"));
	const auto cardName = dataPool().getString(format("st.card_data.%d.present_name", get("item")));
	Ref<Dictionary> row = Dictionary::create();
	row->set("icontype", get("item_type"));
	// A card takes its name from the card data, or an empty text if there is none; other goods
	// supply their own.
	row->set("text", goods.card ? cardName.value_or("") : goods.getName());
	row->set("text2", goods.getAmount());
	row->set("filename", goods.getItemIcon());
	return row;
}

// Shows the milestone's reward if one is waiting, and otherwise goes straight on. Both ways end in
// rewardDialogFinish, so the helper dialog follows in either case.
void EndlessQuestResult::rewardDialog()
{
	Dictionary* const result = dataPool().getDictionary("endless_result");
	const Dictionary* const reward = comController::getDictParamDict(result, "reward");
	if (!reward || getRecord("is_rewarded") == 0)
		return rewardDialogFinish();
	// Cleared in the pool before the dialog opens, so the same result does not announce its reward
	// again.
	result->set("is_rewarded", 0);

	const Array* const items = comController::getDictParamArray(reward, "item");
	const Ref<Array> rows = Array::create();
	// Without an item list the loop does not run, and the dialog appears with its message and no
	// rows.
	for (int i = 0; items && i < items->size(); ++i)
		rows->append(makeRewardRow(reward, i));
	// The empty lines leave room for the rows.
	const std::string message = format("%s陣到達達成！\n達成報酬を獲得しました。\n\n\n\n\n\n\n\n\n\n\n\n\n\n\n\n\n"
	                                   "報酬一覧から報酬を受け取ってください。",
	                                   comController::addComma(getRecord("reward.rank")).c_str());
	DialogLayer::createOKItems("報酬獲得！", message, rows, {this, &EndlessQuestResult::rewardDialogFinish})->show();
}
