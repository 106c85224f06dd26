add_fuzz(layout engine_ui)
add_fuzz(layout_source engine_ui)
