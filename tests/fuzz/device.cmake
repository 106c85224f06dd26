add_fuzz(page device)
add_fuzz(cipher device)
