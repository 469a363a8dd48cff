# Authored content is packed into the stored formats at build time; the programs find it beside themselves, in
# the folder content/.
add_custom_target(content ALL)
