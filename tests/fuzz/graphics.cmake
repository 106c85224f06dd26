add_fuzz(picture engine_graphics)
add_fuzz(sheet engine_graphics)
