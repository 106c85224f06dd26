/*
 * Fills the pause menu from a layout file, adds a row for each unit on the field, and turns its
 * buttons into ways out of the pause. Closing and going to the options take the same path through
 * close_button_push() and part only in fadeoutend(), where isForOption_ chooses the event to post.
 * A retreat first passes through one or two questions and ends in retire_button_yes(), whichever
 * way it came.
 */
#include "Classes/battle/Hud/battleUI_ScoreDialog.h"

#include "Classes/battle/CurrentBattle.h"
#include "Classes/battle/Hud/battleUI_Image.h"
#include "Classes/battle/Hud/battleUI_ScoreDialogParts.h"
#include "Classes/battle/Unit/ZKUnit.h"
#include "Classes/battle/fieldImage.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/DialogLayer.h"
#include "engine/base/Notices.h"
#include "model/DataController.h"
#include "net/QVDataPool.h"
#include "util/comController.h"

namespace {

constexpr int questionZ = 100, questionTag = 2;
constexpr int streakWillEndMessage = 63, streakEndsMessage = 64;

// An empty entry counts as no message, and the retreat then goes on without that dialog.
bool hasMessage(int id)
{
	return !DataController::getDialogMessageFromID(id)->isEmpty();
}

} // namespace

bool battleUI_ScoreDialog::init()
{
	const bool isQuest = getBattle().getBattleType() == BattleType::quest;
	LayoutGroup* const layout = loadLayout(isQuest ? "7_1_5_quest_menu" : "7_1_5_quest_menu/7_1_5_2_sokko_menu");
	addRows();
	UIWidgetUtil::setButtonSelector(layout, "btn_option", {this, &battleUI_ScoreDialog::setting_button_push});
	UIWidgetUtil::setButtonSelector(layout, "btn_evacuation", {this, &battleUI_ScoreDialog::retire_button_push});
	UIWidgetUtil::setButtonSelector(layout, "btn_close2", {this, &battleUI_ScoreDialog::close_button_push});
	for (const char* name : {"btn_option", "btn_evacuation"})
		UIWidgetUtil::enable(layout->getByName<Button>(name), !getBattle().isTutorial());
	return true;
}

void battleUI_ScoreDialog::addRows()
{
	constexpr float gap = 10;
	Widget* const list = getLayout()->getByName("img_skill");
	const Widget* const first = getLayout()->getByName("img_skill_dummy1");
	const Ref<Widget> file = ui::tryLoad("7_1_5_quest_menu/skill_pnl1");
	const Widget* const pattern = file ? file->getByName("img_skill_pnl1") : nullptr;
	// If the list, the placeholder or the row pattern is missing, the menu still opens, but
	// without rows.
	if (!list || !first || !pattern)
		return;

	for (float index = 0; const ZKUnit* const unit : getBattle().getFieldImage()->getUnits()) {
		const Ref<Widget> view = pattern->clone();
		// Rows go down from the placeholder: with a height of 90 they lie 0, 100 and 200 below it,
		// cut to whole numbers. The cloned view carries the position; the row node around it is
		// not moved.
		view->setPosition(first->getPositionX(),
		                  std::trunc(first->getPositionY() - index++ * (first->getSize().height + gap)));
		const Ref<battleUI_ScoreDialogParts> row = make<battleUI_ScoreDialogParts>();
		row->setParam(view, *unit);
		list->addChild(row);
	}
}

bool battleUI_ScoreDialog::isCovered() const
{
	// The streak messages are opened with show() and do not get questionTag, so the tag alone
	// would not cover them.
	return getChildByTag(questionTag) || DialogLayer::isShowedPopup() ||
	       getBattle().getChildByTag(screenBattle::unitDetailTag);
}

void battleUI_ScoreDialog::menuEnabled(bool touchable)
{
	for (const char* name : {"btn_option", "btn_close2"})
		if (Widget* const button = getLayout()->getByName(name))
			button->setTouchable(touchable);
}

void battleUI_ScoreDialog::close_button_push()
{
	menuEnabled(false);
	battleUI_DialogBase::close_button_push();
}

void battleUI_ScoreDialog::setting_button_push()
{
	// Must be set before closing, since fadeoutend() reads it.
	isForOption_ = true;
	close_button_push();
}

void battleUI_ScoreDialog::fadeoutend()
{
	battleUI_DialogBase::fadeoutend();
	// On the way to the options the menu and speed buttons are not released here, as the battle
	// does not go on yet; in a tutorial they are left alone too.
	if (!isForOption_ && !getBattle().isTutorial())
		getBattle().getUIImage()->isTouchMenuAndSpeed(true);
	notices::post(isForOption_ ? closeForOptionsEvent : closeEvent);
}

void battleUI_ScoreDialog::retire_button_push()
{
	if (getChildByTag(questionTag)) {
		LOG_INFO("battleUI_ScoreDialog::retire_button_push 既に開いている");
		return;
	}
	// A running win streak gets its own question in place of the usual one. With no streak, or no
	// text for it, the usual question below follows.
	if (getBattle().isEndlessGuildWar()) {
		ui::playTap();
		const Dictionary* const pool = dataPool().getPoolDictionary();
		if (comController::getDictParamInt(pool, "union_win_streak") > 0 && hasMessage(streakWillEndMessage))
			return DialogLayer::createByDataID(streakWillEndMessage,
			                                   {this, &battleUI_ScoreDialog::retire_button_mugensokko_yes})
			    ->show();
	}
	// Battles with points warn that the points fall to 0. The others, endless guild wars among
	// them, warn of lost items, coins and experience.
	const bool losesPoints = hasPoints(getBattle().getBattleType()) && !getBattle().isEndlessGuildWar();
	const char* const warning =
	    losesPoints ? "入手した得点は「0」になります。\n本当に退却しますか？"
	                : "入手したアイテム・銅銭・経験値など\n全て入手できなくなります。\n本当に退却しますか？";
	addChild(DialogLayer::createYesNo("本当に退却しますか？", warning, {this, &battleUI_ScoreDialog::retire_button_yes},
	                                  {this, &battleUI_ScoreDialog::retire_button_no}),
	         questionZ, questionTag);
}

void battleUI_ScoreDialog::retire_button_mugensokko_yes()
{
	if (hasMessage(streakEndsMessage))
		DialogLayer::createByDataID(streakEndsMessage, {this, &battleUI_ScoreDialog::retire_button_mugensokko_ok})
		    ->show();
	else
		retire_button_mugensokko_ok();
}

void battleUI_ScoreDialog::retire_button_no()
{
	ui::playTap();
}

void battleUI_ScoreDialog::retire_button_yes()
{
	// The fade starts before the retreat, so the menu takes no more touches while the battle ends.
	setFadeOut();
	getBattle().retreat();
}
