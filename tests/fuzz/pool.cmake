add_fuzz(pool net)
