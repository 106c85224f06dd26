#include "Classes/WithFooterScene/Common/SocialWidgets.h"

#include "Classes/WithFooterScene/Common/PageSetup.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/KiraIcon.h"
#include "Classes/kamostudioUtil/LayoutFile.h"
#include "Classes/kamostudioUtil/kamostudioBasePopup.h"
#include "engine/base/Utf8.h"
#include "engine/scene/Action.h"
#include "engine/scene/Label.h"
#include "engine/scene/Stage.h"
#include "engine/ui/EditBox.h"
#include "engine/ui/TableView.h"
#include "model/StCardData.h"
#include "sound/SoundManager.h"
#include "util/FileResource.h"
#include "util/comController.h"

namespace social {

static constexpr int cellGroupTag = 100, rowTag = 900;
static constexpr char ellipsis[] = "…";

// --- layouts ---------------------------------------------------------------------------------------------------------

Ref<LayoutGroup> addPopup(Node& owner, std::string_view layout, int tag)
{
	const Ref<kamostudioBasePopup> popup = kamostudioBasePopup::create();
	popup->setDialogWithViewName(getLayoutFile(layout));
	owner.addChild(popup, 0, tag);
	return popup->getLayoutGroup();
}

void moveBy(WidgetTree tree, std::string_view name, Point way)
{
	if (Widget* const widget = tree.find(name))
		widget->setPosition(widget->getPosition() + way);
}

Ref<TableCell> takeCell(TableView& table, const Widget& row, Point place)
{
	if (Ref<TableCell> spare = table.takeSpareCell())
		return spare;
	const Ref<Widget> copy = row.clone();
	copy->setPosition(place);
	copy->setTag(rowTag);
	const Ref<LayoutGroup> group = LayoutGroup::create();
	group->addWidget(copy);
	Ref<TableCell> cell = TableCell::create();
	cell->addChild(group, 0, cellGroupTag);
	return cell;
}

Widget* getRow(const TableCell& cell)
{
	return cell.getChildByTag<LayoutGroup>(cellGroupTag)->getRoot()->getChildByTag<Widget>(rowTag);
}

Ref<Node> createFrameLayer(float height)
{
	static constexpr float width = 640, piece = 24, left = piece / 2, right = width - left;

	Ref<Node> frame = Node::create();
	const auto add = [&frame](const char* picture, Point middle, float turn, Size size = {24, 24}) {
		if (const Ref<Sprite> sprite = Sprite::create(downloadWritablePath() + "/systemscenes/2_2_chat/" + picture)) {
			sprite->setPosition(middle);
			sprite->setRotation(turn);
			sprite->setScale(size.width / piece, size.height / piece);
			frame->addChild(sprite);
		}
	};
	const float top = height - left;
	add("line_v.png", {left, height / 2}, 0, {piece, height - 2 * piece});
	add("line_v.png", {right, height / 2}, 180, {piece, height - 2 * piece});
	add("line_s.png", {width / 2, left}, 0, {width - 2 * piece, piece});
	add("line_s.png", {width / 2, top}, 180, {width - 2 * piece, piece});
	add("line_c.png", {left, left}, 0);
	add("line_c.png", {right, left}, 270);
	add("line_c.png", {left, top}, 90);
	add("line_c.png", {right, top}, 180);
	return frame;
}

// --- the hub ---------------------------------------------------------------------------------------------------------

void openPage(int pageID)
{
	if (WithFooterScene* const hub = WithFooterScene::getInstance())
		hub->setPage(pageID);
}

void addToScene(Node* popup, int tag)
{
	if (Scene* const scene = Stage::get().getRunningScene())
		scene->addChild(popup, 0, tag);
}

void playTap()
{
	SoundManager::sharedInstance()->playSE(se::button);
}

// --- buttons ---------------------------------------------------------------------------------------------------------

void bind(WidgetTree tree, std::string_view name, Callback<Widget*> tap, std::optional<int> tag)
{
	PageSetup::setTap(tree, name, std::move(tap));
	if (Widget* const widget = tag ? tree.find(name) : nullptr)
		widget->setTag(*tag);
}

void bindChoices(WidgetTree tree, Names buttons, const Callback<Widget*>& tap)
{
	for (int place = 0; const char* const name : buttons)
		bind(tree, name, tap, place++);
}

void showChoice(WidgetTree tree, Names buttons, int chosen)
{
	for (int place = 0; const char* const name : buttons) {
		Button* const button = tree.find<Button>(name);
		if (place++ == chosen)
			UIWidgetUtil::selected(button);
		else
			UIWidgetUtil::enable(button);
	}
}

void setVisible(WidgetTree tree, std::initializer_list<const char*> names, bool visible)
{
	for (const char* const name : names)
		UIWidgetUtil::setVisible(tree, name, visible);
}

void setBlinking(WidgetTree tree, std::string_view name, bool on)
{
	Widget* const sign = tree.find(name);
	if (!sign)
		return;
	sign->stopAllActions();
	sign->setVisible(on);
	if (on)
		sign->runAction(UIWidgetUtil::createBlinkAction());
}

// --- texts -----------------------------------------------------------------------------------------------------------

void setLine(WidgetTree tree, std::string_view name, std::string_view text)
{
	static constexpr float smallest = 0.7f;
	static constexpr int mostCharacters = 80;

	auto* const label = tree.find<TextWidget>(name);
	if (!label)
		return;
	if (label->isBoxKept()) {
		label->setUserInt(int(label->getSize().width)); // for the next text too
		label->setBoxKept(false);
	}
	const std::string line = replaceAll(utf8::cut(text, 0, mostCharacters), "\n", " ");
	label->setText(line);
	const auto room = float(label->getUserInt());
	if (room <= 0)
		return;
	for (int kept = utf8::count(line); label->getSize().width * smallest > room && kept > 0;) {
		kept = std::min(kept - 1, int(float(kept) * room / (label->getSize().width * smallest)));
		label->setText(utf8::cut(line, 0, kept) + ellipsis);
	}
	label->setScale(label->getSize().width > room ? room / label->getSize().width : 1);
}

std::string wrap(std::string_view text, float width, float fontSize, int mostLines)
{
	static constexpr FONTTYPE usualFont = 1;
	static constexpr int mostInALine = 200; // what lies beyond needn't be measured

	const auto lines = UIWidgetUtil::createMultilineLabelList(utf8::cut(text, 0, mostLines * mostInALine), width,
	                                                          fontSize, usualFont, {});
	const int count = std::min(int(lines.size()), mostLines);
	std::string wrapped;
	for (int i = 0; i < count; ++i) {
		const std::string& line = lines[std::size_t(i)]->getText();
		if (i + 1 < count)
			wrapped += line + "\n";
		else if (count < int(lines.size()))
			wrapped += utf8::cut(line, 0, std::max(utf8::count(line) - 2, 0)) + ellipsis;
		else
			wrapped += line;
	}
	return wrapped;
}

void setParagraph(WidgetTree tree, std::string_view name, std::string_view text)
{
	auto* const label = tree.find<TextWidget>(name);
	if (!label)
		return;
	const Size box = label->getSize();
	const float lineHeight = Typeset::create(ellipsis, {.size = label->getFontSize()})->getSize().height;
	label->setText(wrap(text, box.width, label->getFontSize(), std::max(int(box.height / lineHeight), 1)));
}

static Ref<EditBox> addBox(WidgetTree tree, std::string_view name, float heightFactor)
{
	const auto* const field = tree.find<TextField>(name);
	Ref<EditBox> box = UIWidgetUtil::createEditBox(field, heightFactor);
	if (box) {
		box->setText("");
		static_cast<Widget*>(field->getParent())->addNode(box, 1);
	}
	return box;
}

Ref<EditBox> replaceField(WidgetTree tree, std::string_view field, std::string_view placeholder, std::string_view panel)
{
	static constexpr float heightFactor = 1.5f;
	Ref<EditBox> box = addBox(tree, field, heightFactor);
	if (!box)
		return nullptr;
	PageSetup::take(tree, field);
	box->setPlaceholder(placeholder);
	box->setInput(EditBox::Input::oneLine);
	box->setTouchEnabled(false); // the panel's tap gives way to a drag, and ends where the panel is hidden
	bind(tree, panel, {box, &EditBox::open});
	return box;
}

Ref<EditBox> addEditor(WidgetTree tree, std::string_view field, int longest)
{
	Ref<EditBox> box = addBox(tree, field, 1);
	if (box) {
		box->setLongest(longest);
		box->setTouchEnabled(false);
		box->setVisible(false);
	}
	return box;
}

void openEditor(EditBox* box, std::string_view text)
{
	if (!box)
		return;
	box->setText(text);
	box->setVisible(true);
	box->open();
}

// --- warlords --------------------------------------------------------------------------------------------------------

void showFace(WidgetTree tree, std::string_view name, int cardID)
{
	static constexpr KiraIcon::IconType forFaces = 4;
	const Ref<StCardData> card = StCardData::createWithID(cardID);
	const int face = card ? card->face_gra_id() : 0;
	UIWidgetUtil::setImage(tree, name, face > 0 ? FileResource::getFace(face) : "");
	KiraIcon::addKiraIcon(card ? card->kira_card() : 0, forFaces, tree.find(name));
}

void showLeaderCard(WidgetTree tree, int cardID, int level)
{
	const Ref<StCardData> card = StCardData::createWithID(cardID);
	showFace(tree, "img_card", cardID);
	setLine(tree, "txt_busho_name", card ? card->name() : "");
	UIWidgetUtil::setLabel(tree, "txt_busho_lv", level);
	UIWidgetUtil::setImage(tree, "img_heika", card ? FileResource::getAttributeIcon(card->attribute()) : "");
	UIWidgetUtil::setImage(tree, "img_rarity", card ? FileResource::getRarity(card->rarity()) : "");
	UIWidgetUtil::setImage(tree, "img_unit", card ? FileResource::getUnitIcon(card->unit_id()) : "");
	const int rank = card ? card->rank() : 0;
	UIWidgetUtil::setImage(tree, "img_plus", FileResource::getPlus(rank).value_or(""));
	for (int stars = 0; const char* const star : {"img_evo_0", "img_evo_1", "img_evo_2"})
		UIWidgetUtil::setVisible(tree, star, stars++ < rank);
}

std::string countText(std::int64_t number, std::string_view unit, std::optional<int> least)
{
	return least && number < *least ? "−" : comController::addComma(number) + std::string(unit);
}

} // namespace social
