/*
 * Shows the cards of one of two arrays in the data pool as panels, ten to a page, with a strip of
 * page buttons below. Entering the page builds the layout and the two templates, then chooses the
 * first tab. Choosing a tab rebuilds the page buttons and opens page 0, while a page button
 * redraws only the panels. The chosen tab is the state behind all of this: page count and panels
 * both come from the array that it selects.
 */
#include "Classes/WithFooterScene/Busyou/BusyouExtraListLayer.h"

#include "Classes/WithFooterScene/Common/Cards/BusyouInfoLayer.h"
#include "Classes/WithFooterScene/Common/Cards/CardWidgets.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/DialogLayer.h"
#include "engine/base/Clock.h"
#include "engine/storage/Files.h"
#include "engine/ui/ScrollView.h"
#include "model/CardDataZukan.h"
#include "net/KamoronExt.h"
#include "net/QVDataPool.h"
#include "net/ZKNetConnection.h"
#include "util/FileResource.h"
#include "util/comController.h"

#include <set>

using Self = BusyouExtraListLayer;

static constexpr int entriesOnPage = 10;
static constexpr char pageStrip[] = "ScrollView_3120_no";

void BusyouExtraListLayer::onEnter()
{
	FooterSceneMainLayerBase::onEnter();
	group_ = ui::addLayout(*this, "13_20_boon_list_bnr");
	panelTemplate_ = ui::loadPart("13_20_boon_list_bnr/13_20_panel_boon", "img_panel_boon");
	pageButtonTemplate_ = ui::take(group_, "btn_page");
	UIWidgetUtil::setButtonSelector(group_, "btn_sort_a1", {this, &Self::onTabBuun});
	UIWidgetUtil::setButtonSelector(group_, "btn_sort_a2", {this, &Self::onTabTiun});
	UIWidgetUtil::setButtonSelector(group_, "btn_help", {this, &Self::onTabHelp});
	UIWidgetUtil::setImage(group_, "1320_dummy_banner",
	                       FileResource::getBanner(dataPool().getInt("gacha_banner_gra_id")));
	ui::setTap(group_, "1320_dummy_banner", {this, &Self::onBanner});
	showHeader(HeaderPanel::boonWarlords);
	// Comes last, since it fills the strip and the list by means of the group and both templates
	// set above.
	setTabType(buun);
}

// --- tabs and pages --------------------------------------------------------------------------------------------------

void BusyouExtraListLayer::setTabType(Tab tab)
{
	// Set before the rest, because getExtraArray picks its array by this field.
	tab_ = tab;
	ui::setChosen(group_->getByName("btn_sort_a1"), tab == buun);
	ui::setChosen(group_->getByName("btn_sort_a2"), tab == chiun);
	// Has to run before setPanelPage, which marks the current page among the buttons made here.
	setPageButton();
	setPanelPage(0);
}

const Array* BusyouExtraListLayer::getExtraArray() const
{
	return dataPool().getArray(tab_ == buun ? "gvg_effect_cards" : "raid_effect_cards");
}

std::vector<const Dictionary*> BusyouExtraListLayer::getDispCards(int page) const
{
	// Pages count from 0. With 23 entries, page 2 runs from 20 to min(30, 23) and so holds three.
	// A null array or a page past the end gives an empty list. The pointers are plain ones and
	// keep no entry alive.
	std::vector<const Dictionary*> entries;
	if (const Array* const all = getExtraArray())
		for (int i = page * entriesOnPage; i < std::min((page + 1) * entriesOnPage, all->size()); ++i)
			entries.push_back(all->get<Dictionary>(i));
	return entries;
}

int BusyouExtraListLayer::getMaxPage() const
{
	const int entries = getExtraArray() ? getExtraArray()->size() : 0;
	LOG_DEBUG("pagemax %d %d", entries / entriesOnPage, entries % entriesOnPage);
	// Rounds up: 20 entries give 29 / 10 = 2 pages, 21 give 30 / 10 = 3, and none give 0.
	return (entries + entriesOnPage - 1) / entriesOnPage;
}

void BusyouExtraListLayer::setPageButton()
{
	static constexpr Point first{41, 33};
	static constexpr float step = 80;
	auto* const strip = group_->getByName<ScrollView>(pageStrip);
	if (!strip || !pageButtonTemplate_)
		return;
	const int pages = getMaxPage();
	// The old buttons belong to the tab shown before, whose page count may differ.
	strip->removeAllChildren();
	for (int page = 0; page < pages; ++page) {
		const Ref<Widget> button = pageButtonTemplate_->clone();
		button->setPosition(first + Point{step * float(page), 0});
		button->setTap({this, &Self::onPageButton});
		UIWidgetUtil::setLabel(button, "txt_btn_page", page + 1);
		// The tag is the page from 0, while the label counts from 1. onPageButton hands the tag to
		// setPanelPage, and setPageButtonEnable compares it.
		strip->addChild(button, 0, page);
	}
	// Each page takes 80 of width, so nine need 720. Both arrows show only when the inner width is
	// greater than the strip's own.
	strip->setInnerSize({step * float(pages), strip->getSize().height});
	for (const char* arrow : {"img_1320_l", "img_1320_r"})
		UIWidgetUtil::setVisible(group_, arrow, strip->getInnerSize().width > strip->getSize().width);
}

void BusyouExtraListLayer::setPageButtonEnable(int page)
{
	// Relies on the tags given in setPageButton. Buttons of other pages are reset in the same
	// pass, so the mark moves instead of adding up.
	if (const auto* const strip = group_->getByName<ScrollView>(pageStrip))
		for (const Ref<Node>& button : strip->getChildren())
			ui::setChosen(WidgetTree(as<Widget>(button)).find("btn_page"), button->getTag() == page);
}

void BusyouExtraListLayer::setPanelPage(int page)
{
	// Banner and tabs cover the view's upper end, the page buttons its lower one.
	static constexpr float panelHeight = 194, covered = 342, firstMiddle = 349;
	setPageButtonEnable(page);

	auto* const view = group_->getByName<ScrollView>("Scroll_friend");
	if (!view)
		return;
	const std::vector<const Dictionary*> entries = getDispCards(page);
	const int count = int(entries.size());
	view->removeAllChildren();
	// Ten entries need 10 * 194 + 342 = 2282. The first panel's middle then lies at 2282 - 349 =
	// 1933 and the tenth's at 1933 - 9 * 194 = 187, which leaves room for what covers both ends.
	view->setInnerSize({view->getSize().width, float(count) * panelHeight + covered});
	// Read back from the view, so that the panels hang from its real upper end even if it didn't
	// take the size asked for.
	const float height = view->getInnerSize().height, viewHeight = view->getSize().height;
	LOG_DEBUG("prepareheight %f,y %f,cnt %d,svheight %f", double(height), double(height - firstMiddle), count,
	          double(viewHeight));
	LOG_DEBUG("%s", height > viewHeight ? "スクロールする" : "スクロールしない");
	for (int i = 0; i < count; ++i) {
		const Ref<Widget> panel = createBusyouPanel(entries[std::size_t(i)]);
		panel->setPosition(320, height - firstMiddle - float(i) * panelHeight);
		view->addChild(panel);
	}
	// Otherwise a page opened after scrolling could start in the middle of its list.
	view->jumpToTop();
}

// --- one warlord -----------------------------------------------------------------------------------------------------

int BusyouExtraListLayer::getLastEvolution(int card)
{
	// Walks from card to card until there is no next one, that is an ID below 1. The set ends the
	// walk if the data run in a circle: 5, 8, 12, 0 gives 12, and 5, 8, 5 gives 8.
	std::set<int> met{card};
	for (int next; (next = CardDataZukan(card).getAfterID()) >= 1 && met.insert(next).second;)
		card = next;
	return card;
}

Ref<Widget> BusyouExtraListLayer::createBusyouPanel(const Dictionary* entry)
{
	// Face, marks, rarity and details are those of the last evolution; only the name, values and
	// period come from the entry itself.
	const int kind = getLastEvolution(comController::getDictParamInt(entry, "card_id"));
	const CardDataZukan card(kind);
	Ref<Widget> panel = panelTemplate_->clone();
	CardWidgets::setFace(panel, "img_card", card);
	CardWidgets::setMarks(panel, card);
	UIWidgetUtil::setLabel(panel, "txt_name", comController::getDictParamString(entry, "name"));
	// The kind travels as the button's tag, from which onCellDetail reads it.
	UIWidgetUtil::setButtonSelector(panel, "btn_detail", {this, &Self::onCellDetail}, kind);
	showValues(panel, entry, card.getRarity());
	showPeriod(panel, entry);
	return panel;
}

void BusyouExtraListLayer::showValues(Widget* panel, const Dictionary* entry, int rarity)
{
	static constexpr int ranks = 3, ssr = 4, legend = 5;
	const bool hasChanged = comController::getDictParamInt(entry, "new_flag") == 1;
	UIWidgetUtil::setVisible(panel, "img_1320_new", hasChanged);
	for (int row = 0; row < ranks; ++row) {
		// The highest rank comes first: rows 0, 1 and 2 show ranks 3, 2 and 1.
		const int rank = ranks - row;
		const auto percent = [&](const char* age) {
			return format("%d%%",
			              comController::getDictParamInt(entry, "extra_effect_values", std::to_string(rank), age));
		};
		// With a change, the first column holds the old value, struck out, and the second the new
		// one. Without it, the new value moves to the first column and the second is emptied.
		UIWidgetUtil::setLabel(panel, format("txt_parameter_%d", row), percent(hasChanged ? "old" : "new"));
		UIWidgetUtil::setLabel(panel, format("txt_parameter_%d", row + 4), hasChanged ? percent("new") : "");
		UIWidgetUtil::setVisible(panel, format("img_strikeout_%d", row + 1), hasChanged);
		// Rank 1 has no plus: rarity 4 gives "SSR++", "SSR+", "SSR" from top to bottom, rarity 5
		// the same with "LE". For other rarities the labels keep the layout's text.
		if (rarity == ssr || rarity == legend)
			UIWidgetUtil::setLabel(panel, format("txt_reality_%d", row + 1),
			                       (rarity == ssr ? "SSR" : "LE") + std::string(std::size_t(rank - 1), '+'));
	}
}

void BusyouExtraListLayer::showPeriod(Widget* panel, const Dictionary* entry)
{
	const std::int64_t begin = comController::getDictParamLongLongInt(entry, "extra_effect_begin"),
	                   end = comController::getDictParamLongLongInt(entry, "extra_effect_end"),
	                   now = ZKNetConnection::getCurrentTime();
	const clock::Date from = clock::toDate(begin), to = clock::toDate(end);
	UIWidgetUtil::setLabel(panel, "txt_date",
	                       format("有効期間:%d/%d %02d:%02d 〜 %d/%d %02d:%02d", from.month, from.day, from.hour,
	                              from.minute, to.month, to.day, to.hour, to.minute));

	const bool isInForce = comController::getDictParamInt(entry, "is_extra_effective") == 1;
	// The entry's flag outranks the dates. Without it, but within the period, both ends included,
	// the balloons stay as the template has them.
	if (!isInForce && now >= begin && now <= end)
		return;
	if (!isInForce)
		LOG_DEBUG("%s", now < begin ? "発動前" : "期限切れ");
	UIWidgetUtil::setVisible(panel, "img_1320_balloon_now", isInForce);
	UIWidgetUtil::setVisible(panel, "img_1320_balloon_pre", !isInForce && now < begin);
	for (const char* line : {"txt_1320_balloon_1a", "txt_1320_balloon_1b"})
		UIWidgetUtil::setVisible(panel, line, true);
	UIWidgetUtil::setLabel(panel, "txt_1320_balloon_1a", format("%d/%dから", from.month, from.day));
}

// --- buttons ---------------------------------------------------------------------------------------------------------

void BusyouExtraListLayer::onCellDetail(Widget* button)
{
	BusyouInfoLayer::createZukan(button->getTag())->show();
}

void BusyouExtraListLayer::onTabHelp()
{
	// The text is a downloaded file; when it can't be read, the tap opens no dialog.
	const auto help = files::read(downloadWritablePath() + "/systemscenes/13_20_boon_list_bnr/extra_help.txt");
	if (!help)
		return;
	const Ref<DialogLayer> dialog = DialogLayer::createOK("武運倍率・知運倍率について", "");
	dialog->setScrollText(*help);
	dialog->show();
}
