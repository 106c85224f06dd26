/*
 * Gives each option row a pair of buttons and paints the pair from the state that the sound
 * manager and the battle screen hold. The dialog keeps no copy of a setting: a tap writes to the
 * owner, then repaints from there through `confirmSwitch`. The same repaint runs on a timer until
 * the fade-out has ended, when the close event goes out.
 */
#include "Classes/battle/Hud/battleUI_settingDialog.h"

#include "Classes/battle/fieldImage.h"
#include "Classes/battle/screenBattle.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "engine/base/Notices.h"
#include "sound/SoundID.h"
#include "sound/SoundManager.h"
#include "sound/Volumes.h"

namespace {

// A volume below this is painted as off though it isn't 0: 0.05 shows off, 0.1 shows on.
constexpr float leastAudibleVolume = 0.1f;

// Lights one button of the pair and dims the other. A null row or a button that the layout lacks
// is skipped.
void showState(const Widget* row, bool isOn)
{
	if (!row)
		return;
	if (Button* const on = row->getByName<Button>("btn_on_8"))
		on->setNormalPicture(isOn ? "11121_btn_on_on.png" : "11121_btn_on_def.png", PictureFrom::frame);
	if (Button* const off = row->getByName<Button>("btn_off_8"))
		off->setNormalPicture(isOn ? "11121_btn_off_def.png" : "11121_btn_off_on.png", PictureFrom::frame);
}

} // namespace

bool battleUI_settingDialog::init()
{
	using Dialog = battleUI_settingDialog;
	static constexpr struct {
		const char* name;
		void (Dialog::*on)(), (Dialog::*off)();
	} rows[] = {{"img_SE", &Dialog::seon_button_push, &Dialog::seoff_button_push},
	            {"img_BGM", &Dialog::bgmon_button_push, &Dialog::bgmoff_button_push},
	            {"img_type", &Dialog::typeon_button_push, &Dialog::typeoff_button_push},
	            {"img_grid", &Dialog::gridon_button_push, &Dialog::gridoff_button_push}};

	LayoutGroup* const layout = loadLayout("7_1_6_option");
	for (const auto& row : rows) {
		UIWidgetUtil::setButtonSelector(layout->getByName(row.name), "btn_on_8", {this, row.on});
		UIWidgetUtil::setButtonSelector(layout->getByName(row.name), "btn_off_8", {this, row.off});
	}
	UIWidgetUtil::setButtonSelector(layout, "btn_OK", {this, &Dialog::close_button_push});
	// Painted once by hand, so that the buttons are right before the timer first fires.
	updateStatus();
	schedule({this, &Dialog::updateStatus}, screenBattle::frameSeconds);
	return true;
}

void battleUI_settingDialog::updateStatus()
{
	const SoundManager* const sound = SoundManager::sharedInstance();
	const screenBattle* const battle = screenBattle::sharedInstance();
	showState(getLayout()->getByName("img_SE"), sound->getSeVolume() >= leastAudibleVolume);
	showState(getLayout()->getByName("img_BGM"), sound->getBgmVolume() >= leastAudibleVolume);
	showState(getLayout()->getByName("img_type"), battle->isViewAttributeIcon());
	showState(getLayout()->getByName("img_grid"), battle->getFieldImage()->getIsGridView());
}

void battleUI_settingDialog::fadeoutend()
{
	battleUI_DialogBase::fadeoutend();
	// Stops the repaint, which reads the battle screen, before listeners hear of the closing.
	unscheduleAll();
	notices::post(closeEvent);
}

void battleUI_settingDialog::switchEffects(bool on)
{
	// Writes full volume or silence, so a level in between is lost.
	SoundManager::sharedInstance()->setSeVolume(on ? 1 : 0);
	volumes::save();
	confirmSwitch();
}

void battleUI_settingDialog::switchMusic(bool on)
{
	SoundManager::sharedInstance()->setBgmVolume(on ? 1 : 0);
	volumes::save();
	confirmSwitch();
}

void battleUI_settingDialog::switchIcons(bool on)
{
	screenBattle::sharedInstance()->setViewAttributeIcon(on);
	confirmSwitch();
}

void battleUI_settingDialog::switchGrid(bool on)
{
	screenBattle::sharedInstance()->getFieldImage()->setGridVisible(on);
	confirmSwitch();
}

void battleUI_settingDialog::confirmSwitch()
{
	updateStatus();
	ui::playTap();
}
