/*
 * Builds a speech balloon once, from a shortened text, and leaves it unchanged afterwards. The
 * label's width sets the balloon's width, the room given by the caller sets how far the body moves
 * aside, and the pieces and the label are then laid out around that shift. The tail alone stays at
 * the origin, over the speaker.
 */
#include "Classes/WithFooterScene/Common/Camp/UnitAvatarMessageLayer.h"

#include "engine/base/Utf8.h"
#include "engine/scene/Action.h"
#include "engine/scene/Label.h"
#include "engine/scene/Sprite.h"
#include "net/KamoronExt.h"

Ref<UnitAvatarMessageLayer> UnitAvatarMessageLayer::create(std::string_view text, float width, float centerOffset,
                                                           bool jumps, int colorType)
{
	return make<UnitAvatarMessageLayer>(text, width, centerOffset, jumps, colorType);
}

bool UnitAvatarMessageLayer::init(std::string_view text, float width, float centerOffset, bool jumps, int colorType)
{
	static constexpr const char* colors[] = {"", "blue_", "green_", "pink_"};
	static constexpr int mostCharacters = 15;
	static constexpr float fontSize = 22, margin = 10, narrowest = 30, height = 46, capWidth = 10;
	static constexpr float tailY = -15, textY = 4, jumpSeconds = 0.6f, jumpHeight = 30;
	static constexpr Rect capInner{0, 10, 10, 2}, middleInner{0, 2, 20, 22};
	enum Piece { leftCap = 1, middle, rightCap, tail };

	const std::string shown = replaceAll(utf8::cut(text, 0, mostCharacters), "\n", " ");
	// The dots depend on the whole text: 15 characters stay as they are, 16 become 15 and three
	// dots.
	const Ref<Label> label = Label::create(utf8::count(text) > mostCharacters ? shown + "..." : shown, "", fontSize);
	const float whole = std::max(std::floor(label->getContentSize().width) + margin, narrowest);
	const float center = centerOffset + width / 2, half = std::floor(whole / 2);
	// Moves the body just far enough. In a room of 424 with an offset of 150, a balloon 200 wide
	// has its centre at 362 and lacks 38 on the right, so shift is -38; at an offset of -150 it is
	// 38.
	const float shift = std::trunc(center < half ? half - center : std::min(width - center - half, 0.f));
	area_ = {shift - half, -height / 2, whole, height};

	// The piece's value is the number in the file name, so the order of the enum counts. Colours
	// outside 0 to 3 take the nearest one.
	const auto getFile = [color = colors[std::clamp(colorType, 0, int(std::size(colors)) - 1)]](Piece piece) {
		return downloadWritablePath() + format("/publicimg/ui/common/6_img_fukidashi_%s%d.png", color, int(piece));
	};
	const auto addPiece = [&](Piece piece, const Rect& inner, float x, float pieceWidth) {
		if (const Ref<NineSlice> picture = NineSlice::create(getFile(piece), {}, inner)) {
			picture->setContentSize(pieceWidth, height);
			picture->setAnchorPoint(0.5f, 0.5f);
			picture->setPosition(shift + x, 0);
			addChild(picture);
		}
	};
	// The three pieces join without a gap: for a width of 200 the middle takes 180, and the caps,
	// 10 wide, sit at -95 and 95.
	addPiece(middle, middleInner, 0, whole - 2 * capWidth);
	addPiece(leftCap, capInner, (capWidth - whole) / 2, capWidth);
	addPiece(rightCap, capInner, (whole - capWidth) / 2, capWidth);
	if (const Ref<Sprite> picture = Sprite::create(getFile(tail))) {
		// Without the shift, so that it points at the figure even when the body has moved aside.
		picture->setPosition(0, tailY);
		addChild(picture);
	}
	label->setPosition(shift, textY);
	addChild(label);

	// Jumps by no distance, so it lands where it started. area_ does not follow the jump.
	if (jumps)
		runAction(jumpBy(jumpSeconds, {}, jumpHeight, 1));
	return true;
}
