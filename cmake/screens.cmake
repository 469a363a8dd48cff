# The screens are read from the folder screens/ beside the program: a change to one needs no build.
file(MAKE_DIRECTORY ${CMAKE_RUNTIME_OUTPUT_DIRECTORY})
file(CREATE_LINK ${CMAKE_SOURCE_DIR}/screens ${CMAKE_RUNTIME_OUTPUT_DIRECTORY}/screens SYMBOLIC)

# What lies under the menus.
file(MAKE_DIRECTORY ${CONTENT_FOLDER}/pictures)
add_content(OUTPUT pictures/table.jpg TOOL vardenhold-art DEPENDS ${CMAKE_SOURCE_DIR}/tools/art/table.cpp
    COMMAND vardenhold-art table ${CONTENT_FOLDER}/pictures/table.jpg)
# The map of the main menu, which `./dev wallpaper` draws.
foreach(picture "dusk map" "dusk lights")
    set(source "${CMAKE_SOURCE_DIR}/content/pictures/${picture}.jpg")
    add_content(OUTPUT "pictures/${picture}.jpg" DEPENDS "${source}"
        COMMAND ${CMAKE_COMMAND} -E copy "${source}" "${CONTENT_FOLDER}/pictures/${picture}.jpg")
endforeach()
