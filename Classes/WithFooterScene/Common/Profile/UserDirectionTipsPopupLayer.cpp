/*
 * Shows the introduction to the skills as a scrolling page and decides on closing whether the tree
 * follows. opensTree_ carries that decision: it is set when the skills have just been unlocked, or
 * by one of the learn buttons, and onClose acts on it.
 */
#include "Classes/WithFooterScene/Common/Profile/UserDirectionTipsPopupLayer.h"

#include "Classes/WithFooterScene/Common/Profile/UserDirectionPopupLayer.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "engine/scene/Stage.h"
#include "engine/ui/ScrollView.h"
#include "net/QVAPIHelper.h"

bool UserDirectionTipsPopupLayer::init()
{
	using Self = UserDirectionTipsPopupLayer;

	open("11_13_5_2_player_skill");
	auto* const view = group_->getByName<ScrollView>("scroll_111352");
	if (Widget* const content = WidgetTree(view).find("img_parent")) {
		// The page is as high as its sections together. The content moves up by what exceeds the
		// view: with 1500 in a view of 900, by 600.
		float height = 0;
		for (const Ref<Widget>& section : content->getWidgets())
			height += section->getSize().height;
		view->setInnerSize({view->getSize().width, height});
		content->setPosition(0, height - view->getSize().height);
	}
	UIWidgetUtil::selected(group_->getByName<Button>("btn_111352_tab"));
	ui::setTap(group_, "btn_close_x", {this, &Self::onClose});
	for (const char* const name : {"btn_111352_learn_1", "btn_111352_learn_2", "btn_111352_learn_3"})
		ui::setTap(group_, name, {this, &Self::onDirection});

	if (getStatus() == justUnlocked) {
		// From the first showing the player goes on to the tree however he closes this, and the
		// server is told that the introduction is done.
		opensTree_ = true;
		QVAPIHelper::callFinishDirectTutorial({}, {}, -1);
	}
	return true;
}

bool UserDirectionTipsPopupLayer::isShown()
{
	return Stage::get().getRunningScene()->getChildByTag(sceneTag) != nullptr;
}

void UserDirectionTipsPopupLayer::show()
{
	ui::addToScene(this, sceneTag);
}

void UserDirectionTipsPopupLayer::onClose()
{
	removeFromParent();
	// When the introduction was opened from the tree, that tree is still in the scene and simply
	// reappears; a second one isn't created.
	if (opensTree_ && !UIWidgetUtil::isExistNode<UserDirectionPopupLayer>(Stage::get().getRunningScene()))
		UserDirectionPopupLayer::create()->show();
}

void UserDirectionTipsPopupLayer::onDirection()
{
	opensTree_ = true;
	onClose();
}
