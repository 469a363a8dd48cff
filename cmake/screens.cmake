# The screens are read from the folder screens/ beside the program: a change to one needs no build.
file(MAKE_DIRECTORY ${CMAKE_RUNTIME_OUTPUT_DIRECTORY})
file(CREATE_LINK ${CMAKE_SOURCE_DIR}/screens ${CMAKE_RUNTIME_OUTPUT_DIRECTORY}/screens SYMBOLIC)

# The picture under the menus: the staff map, and where its attacks run.
file(MAKE_DIRECTORY ${CONTENT_FOLDER}/pictures)
foreach(picture table.jpg attacks.png)
    add_content(OUTPUT pictures/${picture} TOOL vardenhold-art DEPENDS ${CMAKE_SOURCE_DIR}/tools/art/table.cpp
        COMMAND vardenhold-art table ${CONTENT_FOLDER}/pictures/${picture})
endforeach()
