/*
 * Builds a column of menu entries, each tied to a method by the table in init, and one status line
 * that the tests write to. A tap test only hands its type to the shared QVAutoTestManager, while
 * the endurance test does its work in update, once startEnduranceTest has scheduled it.
 */
#include "Classes/Debug/DebugSettingLayer.h"

#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/TouchOrder.h"
#include "engine/ui/Menu.h"
#include "net/QVDataPool.h"

bool DebugSettingLayer::init()
{
	static constexpr float fontSize = 36, usualFontSize = 32;
	static constexpr struct {
		const char* text;
		void (DebugSettingLayer::*run)();
	} entries[] = {{"閉じる", &DebugSettingLayer::onClose},
	               {"無限ガチャ", &DebugSettingLayer::setTest<AutoTestType::gacha>},
	               {"無限武将売却", &DebugSettingLayer::setTest<AutoTestType::sale>},
	               {"フッター武将画面", &DebugSettingLayer::setTest<AutoTestType::footerWarlords>},
	               {"DP耐久テスト", &DebugSettingLayer::startEnduranceTest}};

	addChild(ColorLayer::create({0, 0, 0}, 192));
	std::vector<Ref<MenuEntry>> lines;
	float y = 400;
	// The size applies to entries made after this call, so it is set before the loop and put back
	// to 32 behind it.
	MenuEntry::setFontSize(fontSize);
	for (const auto& [text, run] : entries) {
		lines.push_back(MenuEntry::create(text, {this, run}));
		lines.back()->setPosition(0, y);
		y -= 80;
	}
	MenuEntry::setFontSize(usualFontSize);
	addChild(Menu::create(lines));

	status_ = Label::create("test", "", fontSize);
	status_->setFillColor({255, 0, 0});
	status_->setPosition(320, 100);
	addChild(status_);
	return true;
}

void DebugSettingLayer::show()
{
	ui::addToScene(this);
}

// The type is a template argument because the table in init holds pointers to methods without
// parameters. Without a tester the status line stays as it was.
template <AutoTestType type>
void DebugSettingLayer::setTest()
{
	QVAutoTestManager* const tester = QVAutoTestManager::getInstance();
	if (!tester)
		return;
	status_->setText(type == AutoTestType::gacha  ? "ガチャテストON"
	                 : type == AutoTestType::sale ? "武将売却ON"
	                                              : "footer武将ON");
	tester->setTestType(type);
}

void DebugSettingLayer::startEnduranceTest()
{
	count_ = 0;
	scheduleUpdate();
}

void DebugSettingLayer::update(float)
{
	// The count goes up after it is shown, so the first frame reads 0.
	status_->setText(format("DP耐久テスト実行中 %d", count_++));
	dataPool().commitLocalDP();
}

void DebugSettingLayer::onEnter()
{
	listenToTouches(touchOrder::behindPopup);
	Layer::onEnter();
}
