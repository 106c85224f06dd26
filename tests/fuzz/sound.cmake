add_fuzz(bank sound)
add_fuzz(soundtext sound)
