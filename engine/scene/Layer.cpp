/*
 * Connects a layer's switches for touches and the back key with TouchRounds. A switch only
 * registers while the layer is on stage; otherwise it is remembered, and `onEnter` makes up for
 * it. Touches have two ways of registering, one through Node and one as a last listener, and
 * `touchOneByOne_` decides which is used.
 */
#include "engine/scene/Layer.h"

#include "engine/graphics/Canvas.h"
#include "engine/graphics/Screen.h"
#include "engine/scene/TouchRounds.h"

namespace engine {

Ref<Layer> Layer::create()
{
	return make<Layer>();
}

Layer::Layer()
{
	setAnchorIgnoredWhenPlaced(true);
	setAnchorPoint(0.5f, 0.5f);
	// Without a screen the default options give the size.
	setContentSize(Screen::get() ? Screen::get()->getDesignSize() : Screen::Options().designSize);
}

Layer::~Layer() = default;

void Layer::setTouchEnabled(bool on)
{
	if (on == touchEnabled_)
		return;
	touchEnabled_ = on;
	if (!on)
		stopListening();
	else if (isOnStage())
		startListening();
}

void Layer::setTouchOneByOne(bool oneByOne)
{
	if (oneByOne == touchOneByOne_)
		return;
	// Must come before the flag changes, since `stopListening` uses it to find the registration to
	// end.
	if (touchEnabled_)
		stopListening();
	touchOneByOne_ = oneByOne;
	if (touchEnabled_ && isOnStage())
		startListening();
}

void Layer::startListening()
{
	if (touchOneByOne_) {
		if (!isListeningToTouches())
			listenToTouches(getTouchHandlerPriority());
	} else {
		TouchRounds::get().listenLast(this);
	}
}

void Layer::stopListening()
{
	if (touchOneByOne_)
		stopListeningToTouches();
	else
		TouchRounds::get().ignoreLast(this);
}

void Layer::setBackKeyEnabled(bool on)
{
	backKeyEnabled_ = on;
	if (!on)
		TouchRounds::get().ignoreBackKey(this);
	else if (isOnStage())
		TouchRounds::get().listenToBackKey(this);
}

void Layer::onEnter()
{
	// Before the children, who are asked first then.
	if (touchEnabled_)
		startListening();
	if (backKeyEnabled_)
		TouchRounds::get().listenToBackKey(this);
	// Comes last for one-by-one touches too: `onStage_` is still false above, so `listenToTouches`
	// has only noted the wish, and the base form registers it.
	Node::onEnter();
}

TintLayer::TintLayer()
{
	setCascadeOpacity(true);
	setCascadeColor(true);
}

Ref<ColorLayer> ColorLayer::create(Color color, int opacity, Size size)
{
	return make<ColorLayer>(color, opacity, size);
}

bool ColorLayer::init(Color color, int opacity, Size size)
{
	setColor(color);
	setOpacity(opacity);
	// An empty size keeps the one from the Layer constructor.
	if (size != Size())
		setContentSize(size);
	return true;
}

void ColorLayer::draw(Canvas& canvas)
{
	const Color color = getShownColor();
	canvas.fillRect(getOwnRect(),
	                {float(color.r) / 255, float(color.g) / 255, float(color.b) / 255, float(getShownOpacity()) / 255});
}

} // namespace engine
