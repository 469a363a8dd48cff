# Authored content is packed into the stored formats at build time; the programs find it beside themselves, in
# the folder content/. A file here adds to the target `content` with add_content().
add_custom_target(content ALL)
set(CONTENT_FOLDER ${CMAKE_RUNTIME_OUTPUT_DIRECTORY}/content)
file(MAKE_DIRECTORY ${CONTENT_FOLDER}/atlas)

# add_content(OUTPUT file COMMAND … DEPENDS …): one packed file, made anew when what it depends on changed.
function(add_content)
    cmake_parse_arguments(content "" "OUTPUT" "COMMAND;DEPENDS" ${ARGN})
    add_custom_command(OUTPUT ${CONTENT_FOLDER}/${content_OUTPUT} COMMAND ${content_COMMAND}
        DEPENDS ${content_DEPENDS} VERBATIM)
    string(MAKE_C_IDENTIFIER "content_${content_OUTPUT}" name)
    add_custom_target(${name} DEPENDS ${CONTENT_FOLDER}/${content_OUTPUT})
    add_dependencies(content ${name})
endfunction()

foreach(season Summer Winter Desert)
    add_content(OUTPUT atlas/${season}.atlas DEPENDS vardenhold-art
        COMMAND vardenhold-art terrain ${season} ${CONTENT_FOLDER}/atlas/${season}.atlas)
endforeach()

add_content(OUTPUT atlas/Flags.atlas DEPENDS vardenhold-art
    COMMAND vardenhold-art flags ${CONTENT_FOLDER}/atlas/Flags.atlas)

find_program(QSB qsb HINTS /usr/lib/qt6/bin REQUIRED)
file(GLOB shaders ${CMAKE_SOURCE_DIR}/src/app/map/shaders/*)
file(MAKE_DIRECTORY ${CONTENT_FOLDER}/shaders)
foreach(shader IN LISTS shaders)
    get_filename_component(name ${shader} NAME)
    add_content(OUTPUT shaders/${name}.qsb DEPENDS ${shader}
        COMMAND ${QSB} --glsl "100 es,120,150" -o ${CONTENT_FOLDER}/shaders/${name}.qsb ${shader})
endforeach()
