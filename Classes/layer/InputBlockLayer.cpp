/*
 * Keeps the priority from creation on, because the layer listens for touches only once it enters.
 */
#include "Classes/layer/InputBlockLayer.h"

Ref<InputBlockLayer> InputBlockLayer::create(int priority)
{
	return make<InputBlockLayer>(priority);
}

bool InputBlockLayer::init(int priority)
{
	priority_ = priority;
	return true;
}

void InputBlockLayer::onEnter()
{
	listenToTouches(priority_);
	Layer::onEnter();
}
