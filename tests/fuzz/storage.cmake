add_fuzz(property_list engine_storage)
add_fuzz(archive engine_storage)
add_fuzz(json_tree engine_storage)
