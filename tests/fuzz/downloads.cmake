add_fuzz(downloads net)
