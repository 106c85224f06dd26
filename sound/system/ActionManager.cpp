/*
 * Passes requests from callers to the thread that calls `Update`, through one queue under a mutex.
 * `AddAction` copies a request in; `Update` takes them out one at a time and hands each to the
 * sound manager, the layout manager or the sound that its target names. `Initialize` must come
 * first: until then the queue has no places and `AddAction` answers -1.
 */
#include "sound/system/ActionManager.h"

#include "sound/config/LayoutManager.h"
#include "sound/runtime/FixedQueue.h"
#include "sound/runtime/Log.h"
#include "sound/runtime/Mutex.h"
#include "sound/system/SoundManager.h"

#include <optional>

namespace ZORV {

namespace {

Mutex mutex; // guards the queue; not held while an action is carried out
FixedQueue<ACTION> queue;

// Copies the action out, so that the lock is free again before it is carried out and callers can
// go on adding.
std::optional<ACTION> takeOldest()
{
	const Lock lock(mutex);
	return queue.pop();
}

void carryOut(const ACTION& action, SoundImpl& sound)
{
	// The order of the parameters must match the one in which the caller built the action; numbers
	// with a fraction travel as their bits.
	const auto& p = action.p;
	switch (action.code) {
	case ACTION::play:
		sound.Play(p[0], p[1]);
		break;
	case ACTION::stop:
		sound.Stop(p[0]);
		break;
	case ACTION::pauseOn:
		sound.PauseOn(p[0]);
		break;
	case ACTION::pauseOff:
		sound.PauseOff(p[0]);
		break;
	case ACTION::setVolume:
		sound.SetVolume(action.getFloat(0), p[1]);
		break;
	case ACTION::setPitch:
		sound.SetPitch(action.getFloat(0), p[1]);
		break;
	case ACTION::setPan:
		sound.SetPan(action.getFloat(0), p[1]);
		break;
	case ACTION::setRandomVolume:
		sound.SetRandomVolume(action.getFloat(0), action.getFloat(1), p[2]);
		break;
	case ACTION::setRandomPitch:
		sound.SetRandomPitch(action.getFloat(0), action.getFloat(1), p[2]);
		break;
	case ACTION::setCategoryVolume:
		sound.SetCategoryVolume(action.getFloat(0));
		break;
	case ACTION::setPosition:
		sound.SetPosition(action.getFloat(0), action.getFloat(1), action.getFloat(2));
		break;
	}
}

void carryOut(const ACTION& action)
{
	// Listener actions name no sound, so the target holds the bits of the first coordinate and `p`
	// starts with the second.
	const auto first = std::bit_cast<float>(action.target);
	const auto f = [&action](std::size_t index) { return action.getFloat(index); };
	switch (action.code) {
	case ACTION::suspendAll:
		SoundManager::SuspendAll(action.target);
		break;
	case ACTION::resumeAll:
		SoundManager::ResumeAll(action.target);
		break;
	case ACTION::stopAll:
		SoundManager::StopAll(action.target);
		break;
	case ACTION::setListener:
		LayoutManager::SetListener({first, f(0), f(1)}, {f(2), f(3), f(4)}, {f(5), f(6), f(7)});
		break;
	case ACTION::setListenerRotation:
		LayoutManager::SetListener({first, f(0), f(1)}, {f(2), f(3), f(4)});
		break;
	default:
		// Only codes outside the known range are logged. A sound that has gone since the request
		// was made is passed over silently.
		if (action.code < ACTION::play || action.code > ACTION::setListenerRotation)
			SD_WARNING("ActionManager::Update execute unkown action %d !!", action.code);
		else if (SoundImpl* sound = SoundManager::GetSound(action.target))
			carryOut(action, *sound);
	}
}

} // namespace

int ActionManager::Initialize()
{
	const Lock lock(mutex);
	if (queue.initialize(mostActions))
		return 0;
	SD_WARNING("Queue:NODEs create failed!! heap memory insufficient");
	return -1;
}

void ActionManager::Release()
{
	const Lock lock(mutex);
	// The empty queue has no places, so later requests are refused.
	queue = {};
}

int ActionManager::AddAction(const ACTION& action)
{
	const Lock lock(mutex);
	return queue.push(action) ? 0 : -1;
}

void ActionManager::ClearAction()
{
	const Lock lock(mutex);
	queue.clear();
}

void ActionManager::Update(int)
{
	// Goes on until the queue is empty, so actions added meanwhile are carried out in this same
	// update.
	while (const auto action = takeOldest())
		carryOut(*action);
}

} // namespace ZORV
