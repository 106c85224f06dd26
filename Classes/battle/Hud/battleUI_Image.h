// What lies over the battlefield: counters, the skill gauge, the menu and speed buttons, the drops on their way, and
// the window of a selected unit's skill. It holds no rules: it shows the controller's state and hands it the presses.
//
// The unit panels, the skill window and the two dialogs are built here, but hang on the controller.
#pragma once

#include "engine/scene/Layer.h"
#include "util/Game.h"

#include <array>
#include <vector>

namespace engine {
class MenuEntry;
}
class BattleShow;
class DigitRow;
class PassiveUnitOne;
class SkillWindow;
class battleUI_CharaManager2;
class battleUI_DropSPHealItemMotion;

class battleUI_Image final : public Layer {
public:
	using DropPool = std::array<Ref<battleUI_DropSPHealItemMotion>, 20>;

	static Ref<battleUI_Image> create();
	battleUI_Image();
	~battleUI_Image() override;
	bool init() override;

	void viewAll(bool shown);
	void frameUpdate();
	void viewUpdate();

	// --- buttons; what shows can be pressed --------------------------------------------------------------------------

	void viewMenu(bool shown);
	/// The button that switches to fast speed, and the one that switches back.
	void viewSpeedFast(bool shown);
	void viewSpeedSlow(bool shown);
	/// The one of the two that leads away from the present speed.
	void viewSpeed();
	void isTouchMenuAndSpeed(bool touchable);
	void moveMenu(bool away);
	void moveSpeedFast(bool away);
	void moveSpeedSlow(bool away);

	// --- counters ----------------------------------------------------------------------------------------------------

	void addWaveCount();
	int getWaveCount() const { return waveCount_; }
	void updateEnemyNum(int count);
	void updateChestNum(int count);
	void waveAndEnemyStringAnimUpdate();

	/// In whole points.
	void createSkillGauge(int points);
	void updateSkillNum(int points);
	void updateSkillNumMax();

	/// The points of guild wars and castle battles.
	void updatePointNum(int points);
	void setVisiblePoint(bool shown);
	/// What the cards' boons add.
	void createExtraPointNum();

	// --- drops -------------------------------------------------------------------------------------------------------

	/// The kind of a skill orb; any other but 0 is a chest.
	static constexpr int skillOrb = 8;

	/// Lets something fall from a point of the field, after `delay` logic frames. An orb is worth `value` hundredths.
	void setSPHealDropItem(int kind, int value, Point from, int delay);
	const DropPool& getDropItems() const { return drops_; }
	void startSkillResorb();
	void startChestResorb();
	void frameUpdateResorb(float seconds);
	void viewUpdateResorb();

	// --- the skill window --------------------------------------------------------------------------------------------

	/// For the selected unit's special skill.
	void createOugiWindow();
	/// For a passive skill that fires.
	void createOugiWindowForSkillAppear(PassiveUnitOne* passive);
	void updateInfoOugiButton();
	void setTouchOugiButton(bool touchable);
	/// Lets an open window shrink away.
	void releasaeOugiWindow();
	/// The same, also for one that is closing already.
	void releasaeOugiBalloonAndWindow();
	void releaseOugiWindowNoAnim();

	// --- dialogs; for five logic frames after one has come or gone they count as closed ------------------------------

	void openScoreDialog();
	void closeScoreDialog();
	bool isOpenScoreDialog() const;
	void openSettingDialog();
	void closeSettingDialog();
	bool isOpenSettingDialog() const;
	bool isDialogCoolingDown() const { return dialogCooldown_ > 0; }
	void decOpenScoreDialogDulation();

private:
	void createButtons();
	void createChestCounter();
	void createPointNum();
	void createWaveCounter();
	void createEnemyCounter();
	void addWord(const char* armature, float x, int wait);
	void playAbsorb(Ref<BattleShow>& effect, const char* armature, Point place, int lastFrame);

	void closeWindow();
	void closeDialog(int tag);
	void push_btn_ougi();
	void push_btn_skip();

	/// All that `viewAll` shows and hides.
	Ref<Node> parts_;
	Ref<MenuEntry> menu_, fast_, slow_;
	Ref<DigitRow> waveDigits_, enemyDigits_, chestDigits_, skillDigits_, mostSkillDigits_, pointDigits_;
	Ref<Node> pointLabel_;
	std::vector<Ref<BattleShow>> words_;
	Ref<BattleShow> skillAbsorb_, chestAbsorb_;
	Ref<battleUI_CharaManager2> panels_;
	Weak<SkillWindow> window_;
	bool isWindowOpen_ = false;

	DropPool drops_;
	int nextDrop_ = 0;
	int waveCount_ = 0, dialogCooldown_ = 0;
};
