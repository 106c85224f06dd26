// The one way from other threads into the game.
#pragma once

#include <functional>

namespace engine::mainThread {

/// Runs the work on the main thread in the next frame, also when the scene has changed meanwhile. While the loop is
/// stopped it waits. Safe from any thread; work posted during a frame comes in the next one.
/// The work must not own objects (their counts belong to the main thread): let it carry plain values.
void post(std::function<void()> work);

/// Called once a frame by the loop.
void run();

/// Is this the thread that first called `run`, or, before that, started the program?
bool isHere();

} // namespace engine::mainThread
