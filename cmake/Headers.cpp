// Empty: a precompiled header needs a source beside it (Layers.cmake).
