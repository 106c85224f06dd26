/*
 * Builds the page when its transition has ended: parameters and layout first, then a scroll area
 * whose full height is added up before notes, titles and row places are set from its top
 * downwards. readRows() has to fill and sort rows_ before that sum, and placeRows() has to give
 * the rows their y before showRowsInView() can compare them with the scroll position. Titles and
 * notes are widgets from the start; a row gets its widget when it scrolls into view and loses it
 * again later. isBox_ picks the source of the list and, together with the server's select_flag,
 * what a row tells beside its card.
 */
#include "Classes/WithFooterScene/Gatya/GachaCardListLayer.h"

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/Gatya/BoxGacha/BoxGachaStock.h"
#include "Classes/WithFooterScene/Gatya/GachaNotices.h"
#include "Classes/WithFooterScene/Gatya/GachaShow.h"
#include "Classes/WithFooterScene/Gatya/Parts/GachaCardRateParts.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "engine/base/Notices.h"
#include "engine/ui/Widget.h"
#include "model/CardDataZukan.h"
#include "model/Records.h"
#include "net/QVDataPool.h"
#include "sound/SoundID.h"
#include "sound/SoundManager.h"
#include "util/AppUtil.h"
#include "util/FileResource.h"
#include "util/comController.h"

#include <algorithm>
#include <utility>

static constexpr float rowHeight = 160;

std::string GachaCardListLayer::getRateText(const Object* rate)
{
	const bool isText = isExactly<Text>(rate);
	const double percent = isText || QVDataPool::hasNumber(rate) ? doubleOf(rate) : 0;
	if (percent == 0)
		return "-";
	if (percent == -1)
		return "0.00000 %";
	return (isText ? textOf(rate) : format("%.5f", percent)) + " %";
}

void GachaCardListLayer::onEnterTransitionDidFinish()
{
	static constexpr int sortButtons = 5;

	FooterSceneMainLayerBase::onEnterTransitionDidFinish();
	SoundManager::sharedInstance()->playBGM(bgm::title);
	gachaID_ = comController::getDictParamInt(getParam(), "gacha_id");
	isBox_ = comController::getDictParamInt(getParam(), "boxtype") != 0;
	notices::observe(GachaNotices::cardDetail, {this, &GachaCardListLayer::pushDetail});

	group_ = ui::addLayout(*this, "4_3_2_list_rare_gacha");
	UIWidgetUtil::setImage(group_, "img_background", FileResource::getBackGround());
	UIWidgetUtil::setLabel(group_, "txt_sort", "レア度の高い順");
	UIWidgetUtil::selected(UIWidgetUtil::getButtonWidget(group_, "btn_sort_a1"));
	for (int i = 2; i <= sortButtons; ++i)
		UIWidgetUtil::enable(UIWidgetUtil::getButtonWidget(group_, format("btn_sort_a%d", i)));
	initList();

	const bool isFromSpecialPage = comController::getDictParamInt(getParam(), "sppage_id") != 0;
	// The special page comes first: with both "sppage_id" and "boxtype" set, the header gets
	// specialPage and not boxGachaChoice.
	showHeader(HeaderPanel::gachaCardList, isFromSpecialPage ? FooterPageID::specialPage
	                                       : isBox_          ? FooterPageID::boxGachaChoice
	                                                         : FooterPageID::gachaTop);
}

void GachaCardListLayer::onExit()
{
	// Takes back the observer set on entering, so that no card notice reaches a page that has left
	// the scene.
	notices::ignoreAll(this);
	FooterSceneMainLayerBase::onExit();
}

// In the scroll's content y grows upwards and the list hangs from y = height, so the whole height
// must be known before the first widget can be placed.
void GachaCardListLayer::initList()
{
	static constexpr float viewHeight = 682, footerHeight = 98, noteX = 22, noteMargin = 10, listMargin = 16,
	                       footMargin = 5;
	static constexpr Point noteInRates{14, -190};
	static constexpr int rowMarks = 7;

	scroll_ = group_->getByName<ScrollView>("Scroll_friend");
	Widget* const rates = group_->getByName("img_rate");
	// The samples leave the layout here and come back as clones. A missing note sample costs just
	// the notes, but without the scroll view, the rate panel or the title sample nothing is laid
	// out, and showRowsInView() isn't scheduled either, as it needs scroll_.
	const Ref<Widget> titleSample = ui::take(group_, "img_title"), noteSample = ui::take(group_, "img_attention");
	if (!scroll_ || !rates || !titleSample)
		return;
	rowSample_ = ui::loadPart("4_3_2_list_rare_gacha/4_3_2_list_rare_gacha_parts", "img_list_rare_gacha_0_0");
	// The places in the layout are taken one after the other, so the sample ends at the last one.
	// Of that place x is what counts, since createRow() sets y anew.
	for (int i = 0; i < rowMarks; ++i)
		rowSample_->setPosition(ui::takePlace(group_, format("img_list_rare_gacha_%d", i)));

	const Array* const notes = dataPool().getArray(isBox_ ? "box_gacha_catalog.help_text" : "pc.help_text");
	const Ref<Widget> upperNote = createNote(noteSample, comController::getArrayParamString(notes, 0).value_or(""));
	const Ref<Widget> lowerNote = createNote(noteSample, comController::getArrayParamString(notes, 1).value_or(""));
	// showRarityRates() reads notes->size() without a check for null, so it is called only when at
	// least one note could be made from the array.
	showsRates_ = (upperNote || lowerNote) && showRarityRates(notes);
	rates->setVisible(showsRates_);
	if (showsRates_ && upperNote) {
		upperNote->setPosition(noteInRates);
		rates->addChild(upperNote);
		// createNote() has already made the note taller for lines beyond the sample's, so the
		// panel grows by just that difference, and by nothing for a short note.
		ui::grow(rates, "img_rate", ui::getHeight(upperNote) - ui::getHeight(noteSample));
	}
	// The space above the first title: the panel with the upper note inside it, or the note alone
	// with 10 above and below, or nothing.
	const float head = showsRates_ ? ui::getHeight(rates) : upperNote ? ui::getHeight(upperNote) + 2 * noteMargin : 0;

	readRows();
	float height = head + listMargin + ui::getHeight(lowerNote);
	// Has to count just what placeRows() will lay down: a title before the first row and at each
	// change of rarity. Rarities 5, 5, 3 with titles 40 high add 3 * 160 + 2 * 40 = 560.
	for (std::size_t i = 0; i < rows_.size(); ++i)
		height += rowHeight + (i == 0 || rows_[i].rarity != rows_[i - 1].rarity ? ui::getHeight(titleSample) : 0);
	// A short list is stretched to the view's 682, so that it still starts at the top of the view
	// and not somewhere below.
	height = std::max(height, viewHeight);
	scroll_->setSize(scroll_->getSize().width, viewHeight);
	scroll_->setPositionY(footerHeight);
	scroll_->setInnerSize({scroll_->getSize().width, height});
	scroll_->jumpToTop();

	rates->setPositionY(height);
	// Notes are anchored at their upper left corner, so y is their top edge. The lower note, set
	// at its own height plus 5, therefore ends 5 above the bottom of the content.
	const auto addNote = [&](Widget* note, const char* name, float y) {
		note->setName(name);
		note->setPosition(noteX, y);
		scroll_->addChild(note);
	};
	if (upperNote && !showsRates_)
		addNote(upperNote, "img_attention_top", height - noteMargin);
	if (lowerNote)
		addNote(lowerNote, "img_attention_bottom", ui::getHeight(lowerNote) + footMargin);
	placeRows(*titleSample, height - head);
	// The first rows are built at once rather than at the first scheduled call, which then keeps
	// them in step with the scrolling.
	showRowsInView();
	scheduleLate({this, &GachaCardListLayer::showRowsInView});
}

// Entries without a master record are dropped, so that a Row always has a card to show. Sorting by
// the pair (rarity, cardID) downwards turns (4, 120), (5, 7), (4, 300) into (5, 7), (4, 300), (4,
// 120). This keeps equal rarities together, which placeRows() needs to give each rarity a single
// title.
void GachaCardListLayer::readRows()
{
	const Dictionary* const cards = CardDataZukan::getZukanDataAll();
	for (const Ref<Dictionary>& entry : Records::at(isBox_ ? "box_gacha_catalog.list" : "pc.gacha_catalog_list")) {
		const int cardID = intOf(entry->get("card_id"));
		if (Dictionary* const card = comController::getDictParamDict(cards, std::to_string(cardID)))
			rows_.push_back({card, entry, intOf(card->get("rarity")), cardID});
	}
	std::ranges::stable_sort(rows_, std::greater(), [](const Row& row) { return std::pair(row.rarity, row.cardID); });
}

bool GachaCardListLayer::showRarityRates(const Array* notes)
{
	// The offer's own record is preferred; if there is none, the first of the table stands in for
	// it.
	const Dictionary* offer = dataPool().getDictionary(format("pc.gacha_stats_rarity.%d", gachaID_));
	if (const std::vector<Ref<Dictionary>> all = Records::at("pc.gacha_stats_rarity"); !offer && !all.empty())
		offer = all.front();
	const Array* const rates = comController::getDictParamArray(offer, "rarity_str");
	// Leaves before a label is written, so on false the panel is untouched and initList() hides
	// it.
	if (!rates || notes->size() < 2)
		return false;
	// The array is read from index 1, the rarity itself: "txt_n" takes element 1 and "txt_le"
	// element 5. Element 0 is passed over.
	int rarity = 1;
	for (const char* const label : {"txt_n", "txt_r", "txt_sr", "txt_ssr", "txt_le"})
		UIWidgetUtil::setLabel(group_, label, getRateText(rates->get(rarity++)));
	return true;
}

// The sample's first line serves as the pattern for the others, and the distance to its second
// line as their pitch. With these at 90 and 70 the pitch is 20, and a third line goes to 90 - 2 *
// 20 = 50.
Ref<Widget> GachaCardListLayer::createNote(const Widget* sample, const std::string& text)
{
	static constexpr int sampleLines = 4;

	if (!sample || text.empty())
		return nullptr;
	const Ref<Widget> note = sample->clone();
	note->setAnchorPoint(0, 1);
	const Ref<Widget> firstLine = ui::take(note, "txt_attention_1");
	if (!firstLine)
		return note;
	const float pitch = firstLine->getPositionY() - ui::takePlace(note, "txt_attention_2").y;
	// The sample's other lines have to go as well, or they would show through the new ones.
	ui::take(note, "txt_attention_3");
	ui::take(note, "txt_attention_4");

	int count = 0;
	for (const std::string& words : AppUtil::stringSplit(text, "\n")) {
		const Ref<Widget> line = firstLine->clone();
		UIWidgetUtil::setLabel(line, line->getName(), words);
		line->setPositionY(firstLine->getPositionY() - pitch * float(count++));
		note->addChild(line);
	}
	// The sample has room for four lines. Six lines with a pitch of 20 add 2 * 20 = 40 to the
	// height; four or fewer add nothing.
	ui::grow(note, note->getName(), pitch * float(std::max(count - sampleLines, 0)));
	return note;
}

// `top` is the upper edge of the space still free, while titles and rows are placed by their
// middle. From 1000, a title 40 high goes to 980, the first row to 960 - 80 = 880 and the next to
// 720.
void GachaCardListLayer::placeRows(const Widget& titleSample, float top)
{
	static constexpr const char* titles[] = {"", "N武将", "R武将", "SR武将", "SSR武将", "LE武将"};

	std::optional<int> rarity;
	for (Row& row : rows_) {
		// The optional is empty before the first row, so that row gets a title too. The exchange
		// stores the new rarity and compares the old one in a single step.
		if (std::exchange(rarity, row.rarity) != row.rarity) {
			const Ref<Widget> title = titleSample.clone();
			const std::optional<int> remaining = getRemaining(row.rarity);
			// The cast turns a negative rarity into a huge number, so it falls back to the empty
			// title just as 6 and above do, and the array is never read outside its range.
			UIWidgetUtil::setLabel(title, "tex_title",
			                       titles[std::size_t(row.rarity) < std::size(titles) ? row.rarity : 0]);
			UIWidgetUtil::setLabel(title, "tex_remaining",
			                       "残り" + comController::addComma(remaining.value_or(0)) + "枚");
			UIWidgetUtil::setVisible(title, "tex_remaining", remaining.has_value());
			title->setPosition(GachaShow::screenCenter.x, top - ui::getHeight(title) / 2);
			scroll_->addChild(title);
			top -= ui::getHeight(title);
		}
		row.y = top - rowHeight / 2;
		top -= rowHeight;
	}
}

// Empty outside a box, and in a box unless select_flag is 1; placeRows() then hides the label
// instead of showing 0.
std::optional<int> GachaCardListLayer::getRemaining(int rarity) const
{
	if (!isBox_ || dataPool().getInt("select_flag") != 1)
		return {};
	return BoxGachaStock::getCardsLeft(rarity);
}

// Row places are middles, so the window is half a row wider than the view at both ends, and a row
// that just touches the edge counts. With the inner container at -1000 the view covers 1000 to
// 1682: rows are built from 920 to 1762 and taken away below 760 or above 1922.
void GachaCardListLayer::showRowsInView()
{
	const float bottom = -scroll_->getInner()->getPositionY() - rowHeight / 2;
	const float top = bottom + scroll_->getSize().height + rowHeight;
	for (Row& row : rows_) {
		// A row stays a little longer, so that a finger that trembles at the edge doesn't build it again and again.
		if (row.shown && (row.y < bottom - rowHeight || row.y > top + rowHeight)) {
			// The exchange empties row.shown, so that the row can be built again, while the
			// returned reference keeps the widget alive until it has left its parent.
			std::exchange(row.shown, nullptr)->removeFromParent();
		} else if (!row.shown && row.y >= bottom && row.y <= top) {
			row.shown = createRow(row);
			scroll_->addChild(row.shown);
		}
	}
}

Ref<Widget> GachaCardListLayer::createRow(const Row& row) const
{
	const Ref<Widget> view = rowSample_->clone();
	view->setPositionY(row.y);
	const Ref<GachaCardRateParts> parts = make<GachaCardRateParts>();
	parts->setParam(view, row.card);
	parts->setVisibleAdvent(false);

	const QVDataPool& pool = dataPool();
	// With select_flag 0 a box row shows the card alone, with neither a remaining number nor a
	// rate.
	if (isBox_ && pool.getInt("select_flag") == 0)
		return parts;
	// The remaining number goes before the rate, and a box entry without "card_remain" may still
	// get a rate. The number in "rate" only decides whether one is shown; what is written is
	// "rate_str", and only while the offer's rate_show is 0.
	if (isBox_ && row.entry->has("card_remain"))
		parts->setRemaining(intOf(row.entry->get("card_remain")));
	else if (showsRates_ && doubleOf(row.entry->get("rate")) > 0 && row.entry->has("rate_str") &&
	         pool.getInt(format("st.gacha_data.%d.rate_show", gachaID_)) == 0)
		parts->setGachaRate(Records::getText(row.entry, "rate_str"));
	return parts;
}

void GachaCardListLayer::pushDetail(Object* payload)
{
	detail_.openZukan(intOf(GachaNotices::read(payload, "card_id")));
}
