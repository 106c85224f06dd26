#include "Classes/WithFooterScene/Gatya/Pack/CardPackInfoLayer.h"

#include "Classes/WithFooterScene/Gatya/Pack/CardPackDetailCellLayer.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Widgets.h"
#include "model/Records.h"
#include "net/QVDataPool.h"
#include "util/FileResource.h"

#include <utility>

static constexpr struct {
	const char *button, *cards;
} tabs[] = {{"btn_OK_01", "card_pack_info.le_cards"}, {"btn_OK_02", "card_pack_info.ssr_cards"}};

static std::string getText(const std::string& key)
{
	return dataPool().getString("card_pack_info." + key).value_or("");
}

void CardPackInfoLayer::onEnterTransitionDidFinish()
{
	static constexpr int groupTag = 12345;

	FooterSceneMainLayerBase::onEnterTransitionDidFinish();
	group_ = ui::addLayout(*this, "4_2_1_newcard_info_auto/4_2_1_newcard_auto_top", 0, groupTag);
	UIWidgetUtil::setLabel(group_, "txt_pack_name", getText("name"));
	UIWidgetUtil::setLabel(group_, "txt_pack_date", getText("sale_text"));
	for (int tab = 0; tab < int(std::size(tabs)); ++tab)
		UIWidgetUtil::setButtonSelector(group_, tabs[tab].button, {this, &CardPackInfoLayer::onTab}, tab);
	UIWidgetUtil::setButtonSelector(group_, "btn_OK_03", {this, &CardPackInfoLayer::onGachaTop});
	UIWidgetUtil::setVisible(group_, "img_card_dummy1", false);
	UIWidgetUtil::setVisible(group_, "img_card_dummy2", false);
	showTab(0);

	if (Button* const banner = UIWidgetUtil::getButtonWidget(group_, "btn_OK_20")) {
		const std::string picture = FileResource::getRotateBanner(getText("banner_file"));
		banner->setNormalPicture(picture);
		banner->setPressedPicture(picture);
		banner->setTap({this, &CardPackInfoLayer::onBanner});
	}
	showHeader(HeaderPanel::cardPack);
}

void CardPackInfoLayer::showTab(int tab)
{
	static constexpr float panelHeight = 1240, headAndFoot = 490;

	for (const auto& each : tabs)
		ui::setChosen(group_->getByName(each.button), &each == &tabs[tab]);
	for (const Ref<Widget>& panel : std::exchange(panels_, {}))
		panel->removeFromParent();

	auto* const scroll = group_->getByName<ScrollView>("scroll_SP_page");
	Widget* const content = group_->getByName("img_all");
	const Widget* const first = group_->getByName("img_card_dummy1");
	if (!scroll || !content || !first)
		return;
	for (const Ref<Dictionary>& card : Records::at(tabs[tab].cards)) {
		const auto get = [&](const char* key) { return intOf(card->get(key)); };
		const Ref<Widget> panel = CardPackDetailCellLayer::create(
		    get("card_id"),
		    {get("first_evolution_card_id"), get("second_evolution_card_id"), get("third_evolution_card_id")});
		panel->setPosition(first->getPosition() - Point{0, panelHeight * float(panels_.size())});
		content->addChild(panel);
		panels_.push_back(panel);
	}
	scroll->setInnerSize(
	    {scroll->getSize().width, panels_.empty() ? 0 : panelHeight * float(panels_.size()) + headAndFoot});
	content->setPositionY(scroll->getInnerSize().height);
}

void CardPackInfoLayer::onBanner()
{
	behavior_->onAction(getText("banner_action"), 0, "");
}
