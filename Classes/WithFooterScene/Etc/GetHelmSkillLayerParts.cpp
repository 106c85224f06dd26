/*
 * Joins one skill record with its panel in the list. create fills the labels and binds the button;
 * showState is told from outside whether the skill is cleared or can be had, and onGet only posts
 * the skill's ID, leaving the unlocking to whoever observes the notice.
 */
#include "Classes/WithFooterScene/Etc/GetHelmSkillLayerParts.h"

#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "engine/base/Notices.h"
#include "model/Records.h"
#include "util/comController.h"

Ref<GetHelmSkillLayerParts> GetHelmSkillLayerParts::create(Ref<Widget> panel, const Dictionary* skill)
{
	Ref<GetHelmSkillLayerParts> parts(new GetHelmSkillLayerParts);
	parts->panel_ = panel;
	// A copy of its own, so that later reads don't depend on the caller's record.
	parts->skill_ = skill->copy();
	parts->addChild(panel);
	UIWidgetUtil::setLabel(panel, "txt_name", parts->getText("name"));
	UIWidgetUtil::setLabel(panel, "txt_point", parts->getText("need_point"));
	UIWidgetUtil::setLabel(panel, "txt_pt_0", parts->getText("level"));
	UIWidgetUtil::setButtonSelector(panel, "btn_get", {parts.get(), &GetHelmSkillLayerParts::onGet});
	return parts;
}

int GetHelmSkillLayerParts::getInt(const char* key) const
{
	return comController::getDictParamInt(skill_, key);
}

std::string GetHelmSkillLayerParts::getText(const char* key) const
{
	return Records::getText(skill_, key);
}

// Gives three looks: a cleared skill has no button, one that can be had a live one, and any other
// a disabled one.
void GetHelmSkillLayerParts::showState(bool isCleared, bool isGetable)
{
	UIWidgetUtil::setVisible(panel_, "btn_get", !isCleared);
	UIWidgetUtil::enable(UIWidgetUtil::getButtonWidget(panel_, "btn_get"), isGetable);
}

void GetHelmSkillLayerParts::onGet()
{
	const Ref<Dictionary> which = Dictionary::create();
	which->set("ID", getInt("ID"));
	notices::post("EVENT_GETHELMSKILL_GETBUTTON", which);
}
