/*
 * Fills widgets with a player's leader card, formats counts, and draws the frame around message
 * lists. Card data is looked up by id in the static table, and an unknown id leads to empty names
 * and zeros instead of a stop. The widget names in showLeaderCard are fixed, so a layout has to
 * use the same ones.
 */
#include "Classes/WithFooterScene/Common/SocialWidgets.h"

#include "Classes/WithFooterScene/Common/Cards/CardWidgets.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/KiraIcon.h"
#include "Classes/kamostudioUtil/UiText.h"
#include "engine/scene/Sprite.h"
#include "model/StCardData.h"
#include "net/KamoronExt.h"
#include "util/FileResource.h"
#include "util/comController.h"

namespace social {

Ref<Node> createFrameLayer(float height)
{
	// Positions are middles, so a 24 point piece at the edge sits at 12 on the left and at 628 on
	// the right.
	static constexpr float width = 640, piece = 24, left = piece / 2, right = width - left;

	// Mirrored, not turned: a turned piece may lie a pixel beside the next one.
	Ref<Node> frame = Node::create();
	const auto add = [&frame](const char* picture, Point middle, float scaleX, float scaleY) {
		if (const Ref<Sprite> sprite = Sprite::create(downloadWritablePath() + "/systemscenes/2_2_chat/" + picture)) {
			sprite->setPosition(middle);
			sprite->setScale(scaleX, scaleY);
			frame->addChild(sprite);
		}
	};
	// Scales count pieces, less the two corners. A height of 480 gives 480 / 24 - 2 = 18, so the
	// upright line covers 432 points between the corners. Below 48 the scale would turn negative.
	const float top = height - left, across = width / piece - 2, upright = height / piece - 2;
	add("line_v.png", {left, height / 2}, 1, upright);
	add("line_v.png", {right, height / 2}, 1, upright);
	add("line_s.png", {width / 2, left}, across, 1);
	add("line_s.png", {width / 2, top}, across, 1);
	// The one corner picture is used unflipped at the bottom left; a scale of -1 mirrors it across
	// or upwards for the other three.
	add("line_c.png", {left, left}, 1, 1);
	add("line_c.png", {right, left}, -1, 1);
	add("line_c.png", {left, top}, 1, -1);
	add("line_c.png", {right, top}, -1, -1);
	return frame;
}

void openPage(int pageID)
{
	if (WithFooterScene* const hub = WithFooterScene::getInstance())
		hub->setPage(pageID);
}

void showFace(WidgetTree tree, std::string_view name, int cardID)
{
	const Ref<StCardData> card = StCardData::createWithID(cardID);
	const int face = card ? card->face_gra_id() : 0;
	// A card without a face id is treated like an unknown card: the image gets an empty file name.
	UIWidgetUtil::setImage(tree, name, face > 0 ? FileResource::getFace(face) : "");
	KiraIcon::addKiraIcon(card ? card->kira_card() : 0, KiraIcon::forFaces, tree.find(name));
}

void showLeaderCard(WidgetTree tree, int cardID, int level)
{
	const Ref<StCardData> card = StCardData::createWithID(cardID);
	showFace(tree, "img_card", cardID);
	ui::setLine(tree, "txt_busho_name", card ? card->name() : "");
	// The level comes from the caller and not from the card, so it is shown even when the id is
	// unknown.
	UIWidgetUtil::setLabel(tree, "txt_busho_lv", level);
	UIWidgetUtil::setImage(tree, "img_heika", card ? FileResource::getAttributeIcon(card->attribute()) : "");
	UIWidgetUtil::setImage(tree, "img_rarity", card ? FileResource::getRarity(card->rarity()) : "");
	UIWidgetUtil::setImage(tree, "img_unit", card ? FileResource::getUnitIcon(card->unit_id()) : "");
	CardWidgets::setRank(tree, card ? card->rank() : 0);
}

std::string countText(std::int64_t number, std::string_view unit, std::optional<int> least)
{
	// The bound itself still counts as a number: with a least of 1, 0 gives "−" and 1 gives "1"
	// with its unit. Without a bound 0 is written as a number too.
	return least && number < *least ? "−" : comController::addComma(number) + std::string(unit);
}

} // namespace social
