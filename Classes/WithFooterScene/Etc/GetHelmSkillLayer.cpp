/*
 * Lists command skills as panels and unlocks them after a confirmation. init clones a panel for
 * each record and then marks which are cleared or can be had. A panel's button posts a notice,
 * getSkill_button_push opens the popup, and the popup's notices lead to one of two handlers, both
 * of which end in closeConfirmation. parts_ is what updateStatusView walks through, at the start
 * and again after an unlock.
 */
#include "Classes/WithFooterScene/Etc/GetHelmSkillLayer.h"

#include "Classes/Debug/Data/DataPoolTest.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/PopupNotices.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/kamostudioUtil/kamostudioBasePopup.h"
#include "Classes/layer/TouchOrder.h"
#include "engine/base/Notices.h"
#include "engine/ui/ScrollView.h"
#include "model/Records.h"
#include "net/ZKNetConnection.h"
#include "sound/SoundManager.h"
#include "util/comController.h"

// Must be the same string as the one that GetHelmSkillLayerParts::onGet posts, or the panels'
// buttons do nothing.
static constexpr char getNotice[] = "EVENT_GETHELMSKILL_GETBUTTON";
static const std::string okNotice = getButtonNotice(1);
static const std::string cancelNotice = getButtonNotice(2);

bool GetHelmSkillLayer::init()
{
	if (!FooterSceneMainLayerBase::init())
		return false;
	const Ref<LayoutGroup> group = LayoutGroup::create();
	group->setTouchPriority(touchOrder::behindPage);
	group->addWidget(ui::tryLoad("11_13_5_get_reward"));
	addChild(group);
	group_ = group.get();
	// The panels must exist before updateStatusView, which sets their buttons.
	buildList();
	updateStatusView();
	notices::observe(getNotice, {this, &GetHelmSkillLayer::getSkill_button_push});
	return true;
}

void GetHelmSkillLayer::buildList()
{
	static constexpr float lowest = 108; // of the list's panels
	auto* const list = group_->getByName<ScrollView>("Scroll_layer");
	// Held by a Ref because removeAllChildren takes the template out of the list while it is still
	// to be cloned. The second panel only gives the distance, which is read before the removal.
	const Ref<Widget> first = list ? list->getByName("img_panel_0") : nullptr;
	const Widget* const second = list ? list->getByName("img_panel_1") : nullptr;
	if (!first || !second)
		return;
	const Point start = first->getPosition(), step = second->getPosition() - start;
	list->removeAllChildren();

	const Ref<Array> skills = DataPoolTest::getHelmSkillFixDataALL();
	// For panels that run downwards step.y is negative. With start.y 500, step.y -100 and 6
	// skills, -(-600 + 500 - 108) = 208 more points are needed; with 3 skills the sum is -92 and
	// the height stays. The first place moves up by the same amount, and the others follow from
	// it.
	const float extra = std::max(-(float(skills->size()) * step.y + start.y - lowest), 0.0f);
	const Size inner = list->getInnerSize();
	list->setInnerSize({inner.width, inner.height + extra});
	Point place = start + Point{0, extra};
	for (const Ref<Object>& skill : *skills) {
		const Ref<Widget> panel = first->clone();
		panel->setPosition(place);
		place = place + step;
		if (const auto* const record = as<Dictionary>(skill.get())) {
			parts_.push_back(GetHelmSkillLayerParts::create(panel, record));
			list->addChild(parts_.back());
		}
	}
	list->jumpToTop();
}

void GetHelmSkillLayer::onEnterTransitionDidFinish()
{
	FooterSceneMainLayerBase::onEnterTransitionDidFinish();
	showHeader(HeaderPanel::commandSkills, FooterPageID::testPlayerInfo);
}

void GetHelmSkillLayer::updateStatusView()
{
	const Dictionary* const player = ZKNetConnection::getInstance().workingRoot;
	points_ = comController::getDictParamInt(player, "helmskill", "helm_point");
	UIWidgetUtil::setLabel(group_, "txt_total_point", points_);

	// Without this list no skill counts as cleared.
	const Array* const clearedList = comController::getDictParamArray(player, "helmskill", "clearIDList");
	const auto isCleared = [&](int id) {
		for (int i = 0; clearedList && i < clearedList->size(); ++i)
			if (comController::getArrayParamInt(clearedList, i) == id)
				return true;
		return false;
	};
	for (const Ref<GetHelmSkillLayerParts>& skill : parts_) {
		const int before = skill->getInt("need_id");
		const bool cleared = isCleared(skill->getInt("ID"));
		// A need_id of 0 means that no earlier skill is needed. A skill with need_id 3 and
		// need_point 20 can be had with 20 points once 3 is cleared, but not when it is cleared
		// itself.
		skill->showState(cleared,
		                 !cleared && (before == 0 || isCleared(before)) && points_ >= skill->getInt("need_point"));
	}
}

// --- the confirmation ------------------------------------------------------------------------------------------------

void GetHelmSkillLayer::getSkill_button_push(Object* request)
{
	const int id = comController::getDictParamInt(as<Dictionary>(request), "ID");
	// One popup at a time: a second would share popupTag and register the handlers again.
	if (isDialogOpen_ || id <= 0)
		return;
	LOG_INFO("ID　= %d の解放", id);
	isDialogOpen_ = true;
	SoundManager::sharedInstance()->playSE(se::window);

	const Ref<Dictionary> skill = DataPoolTest::getHelmSkillFixDataOne(id);
	const auto get = [&](const char* key) { return Records::getText(skill, key); };
	const std::string text = get("name") + " Lv." + get("level") + "\n" + get("description") +
	                         "\nこの技能を獲得しますか？\n\n  所持采配技能ポイント:" + std::to_string(points_) + "pt";

	// The OK button's tag is the skill's ID itself, which its handler reads back; the offset keeps
	// the cancel button's tag apart, as with 7 and 10007.
	static constexpr int cancelTags = 10000;
	const Ref<PopupViewSpec> spec = PopupViewSpec::create();
	kamostudioBasePopup::setButton("button1", "btn_ok", id, spec);
	kamostudioBasePopup::setButton("button2", "btn_cancel", id + cancelTags, spec);
	kamostudioBasePopup::setText("txt_title", "采配技能の獲得", spec);
	kamostudioBasePopup::setText("txt_dialog2", text, spec);
	for (const char* empty : {"txt_dialog0", "txt_dialog1", "txt_dialog3"})
		kamostudioBasePopup::setText(empty, "", spec);
	const Ref<kamostudioBasePopup> popup = kamostudioBasePopup::create();
	popup->setDialogWithViewName(getLayoutFile("12_1_2_dialog2"), spec);
	getWithFooterScene()->getPopupContainer()->addChild(popup, 1, popupTag);

	// Observed only while the popup is open; closeConfirmation ends it.
	notices::observe(okNotice, {this, &GetHelmSkillLayer::skillget_confirm_ok_button_push});
	notices::observe(cancelNotice, {this, &GetHelmSkillLayer::skillget_confirm_cancel_button_push});
}

void GetHelmSkillLayer::skillget_confirm_ok_button_push(Object* button)
{
	SoundManager::sharedInstance()->playSE(se::skillLearned);
	const auto* const pressed = as<Node>(button);
	const int id = pressed ? pressed->getTag() : 0;
	LOG_INFO("skillget_confirm_ok_button_push%d", id);
	if (id > 0) {
		DataPoolTest::sharedInstance().addOpenHelmSKillDataID(id);
		// Reads the player's data afresh, so it must follow the unlock.
		updateStatusView();
	}
	closeConfirmation();
}

void GetHelmSkillLayer::skillget_confirm_cancel_button_push()
{
	SoundManager::sharedInstance()->playSE(se::cancel);
	closeConfirmation();
}

void GetHelmSkillLayer::closeConfirmation()
{
	getWithFooterScene()->getPopupContainer()->removeChildByTag(popupTag);
	notices::ignore(this, okNotice);
	notices::ignore(this, cancelNotice);
	isDialogOpen_ = false;
}
