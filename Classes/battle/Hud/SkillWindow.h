// The window over the unit panels: the selected warlord's special skill with the button that fires it, or a passive
// skill that is firing, with the button that skips it.
#pragma once

#include "engine/ui/LayoutGroup.h"
#include "util/Game.h"

class PassiveUnitOne;
class ZKUnitBase;

class SkillWindow final : public LayoutGroup {
public:
	static constexpr const char* layout = "7_1_4_1_ohgi_skill_window";

	static Ref<SkillWindow> create(Callback<Widget*> onFire, Callback<Widget*> onSkip);

	/// Shows a unit and its special skill; null for nobody.
	void updateInfoOugi(const ZKUnitBase* unit);
	/// Lights the button, or lets it tell why the skill can't be fired.
	void updateInfoOugiButton(const ZKUnitBase& unit);
	void setTouchOugiButton(bool touchable);

	void showPassive(const PassiveUnitOne& passive);

private:
	void showWarlord(const ZKUnitBase& unit);
	void showSkill(const std::string& name, const std::string& level, const std::string& caption);
};
