# Authored content is packed into the stored formats at build time; the programs find it beside themselves, in
# the folder content/. A file here adds to the target `content` with add_content().
add_custom_target(content ALL)
set(CONTENT_FOLDER ${CMAKE_RUNTIME_OUTPUT_DIRECTORY}/content)
file(MAKE_DIRECTORY ${CONTENT_FOLDER}/atlas)

# Removes files that were made from a source that is gone: the menus list all files in their folders. Players
# may have put files of their own beside them, which stay.
function(remove_dead_content)
    get_property(made GLOBAL PROPERTY made_content)
    set(memory ${CMAKE_BINARY_DIR}/made_content.txt)
    file(GLOB dead RELATIVE ${CONTENT_FOLDER} ${CMAKE_BINARY_DIR}/scenarios/*.txt)
    if(EXISTS ${memory})
        file(STRINGS ${memory} before ENCODING UTF-8)
        list(APPEND dead ${before})
    endif()
    list(REMOVE_DUPLICATES dead)
    list(REMOVE_ITEM dead ${made})
    set(listed)
    foreach(file IN LISTS dead)
        if(file MATCHES "/scenarios/.*\\.txt$" AND EXISTS ${CONTENT_FOLDER}/${file})
            file(STRINGS ${CONTENT_FOLDER}/${file} files ENCODING UTF-8)
            list(APPEND listed ${files})
        endif()
    endforeach()
    foreach(file IN LISTS dead listed)
        file(REMOVE "${CONTENT_FOLDER}/${file}")
    endforeach()
    list(JOIN made "\n" made)
    file(WRITE ${memory} "${made}\n")
endfunction()
cmake_language(DEFER CALL remove_dead_content)

# add_content(OUTPUT file COMMAND … DEPENDS … [TOOL target]): one packed file, made anew when one of its
# dependencies has changed. The tool is built first, but a new build of it alone packs nothing again.
function(add_content)
    cmake_parse_arguments(content "" "OUTPUT;TOOL" "COMMAND;DEPENDS" ${ARGN})
    if(content_TOOL)
        list(POP_FRONT content_COMMAND)
        tool_command(tool ${content_TOOL})
        list(PREPEND content_COMMAND ${tool})
    endif()
    add_custom_command(OUTPUT ${CONTENT_FOLDER}/${content_OUTPUT} COMMAND ${content_COMMAND}
        DEPENDS ${content_DEPENDS} VERBATIM)
    set_property(GLOBAL APPEND PROPERTY made_content "${content_OUTPUT}")
    string(MAKE_C_IDENTIFIER "content_${content_OUTPUT}" name)
    add_custom_target(${name} DEPENDS ${CONTENT_FOLDER}/${content_OUTPUT})
    add_dependencies(content ${name})
    if(content_TOOL)
        add_dependencies(${name} ${content_TOOL})
    endif()
endfunction()

# The tools that draw and pack link all rules of the game. Only the tools' own sources count as dependencies,
# or each change of a rule would make all content again.
set(authored ${CMAKE_SOURCE_DIR}/content)
file(GLOB packer CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tools/pack/*)
file(GLOB terrain_art LIST_DIRECTORIES false CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tools/art/*)
list(FILTER terrain_art EXCLUDE REGEX "/(flags|drawing_file|explosion|ground|marks|table|class_signs|policy_signs)\.")
file(GLOB unit_art CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tools/art/units/* ${CMAKE_SOURCE_DIR}/tools/art/main.cpp)
file(GLOB unit_sources CONFIGURE_DEPENDS ${authored}/units/*.csv)
foreach(season Summer Winter Desert)
    add_content(OUTPUT atlas/${season}.atlas TOOL vardenhold-art DEPENDS ${terrain_art}
        COMMAND vardenhold-art terrain ${season} ${CONTENT_FOLDER}/atlas/${season}.atlas)
endforeach()
file(MAKE_DIRECTORY ${CONTENT_FOLDER}/ground)
foreach(sheet Heights Woodland Fields)
    add_content(OUTPUT ground/${sheet}.atlas TOOL vardenhold-art
        DEPENDS ${CMAKE_SOURCE_DIR}/tools/art/ground.cpp ${CMAKE_SOURCE_DIR}/tools/art/main.cpp
        COMMAND vardenhold-art ground ${sheet} ${CONTENT_FOLDER}/ground/${sheet}.atlas)
endforeach()
file(GLOB_RECURSE flags CONFIGURE_DEPENDS ${authored}/flags/*.svg)
list(APPEND flags ${CMAKE_SOURCE_DIR}/tools/art/flags.cpp)
add_content(OUTPUT atlas/Flags.atlas TOOL vardenhold-art DEPENDS ${flags}
    COMMAND vardenhold-art flags ${authored} ${CONTENT_FOLDER}/atlas/Flags.atlas)
file(MAKE_DIRECTORY ${CONTENT_FOLDER}/atlas/Units)
add_content(OUTPUT ../../units.txt TOOL vardenhold-art DEPENDS ${unit_art} ${unit_sources}
    COMMAND vardenhold-art units ${authored} ${CONTENT_FOLDER}/atlas/Units ${CMAKE_BINARY_DIR}/units.txt)
file(GLOB_RECURSE signs CONFIGURE_DEPENDS ${authored}/signs/*.svg)
add_content(OUTPUT atlas/UI.atlas TOOL vardenhold-art
    DEPENDS ${unit_art} ${signs} ${CMAKE_SOURCE_DIR}/tools/art/explosion.cpp
    COMMAND vardenhold-art badges ${authored} ${CONTENT_FOLDER}/atlas/UI.atlas)
# Only menus show these flags. They have a sheet of their own, since the map loads its sheets whole.
file(MAKE_DIRECTORY ${CONTENT_FOLDER}/atlas/UI)
add_content(OUTPUT atlas/UI/Localization.atlas TOOL vardenhold-art DEPENDS ${flags}
    COMMAND vardenhold-art languages ${authored} ${CONTENT_FOLDER}/atlas/UI/Localization.atlas)
set(icons ${CMAKE_SOURCE_DIR}/screens/style/icons)
file(GLOB icon_files CONFIGURE_DEPENDS ${icons}/*.svg)
add_content(OUTPUT atlas/UI/Policies.atlas TOOL vardenhold-art
    DEPENDS ${icon_files} ${CMAKE_SOURCE_DIR}/tools/art/policy_signs.cpp
    COMMAND vardenhold-art policies ${icons} ${CONTENT_FOLDER}/atlas/UI/Policies.atlas)
add_content(OUTPUT "atlas/Filter types.atlas" TOOL vardenhold-art
    DEPENDS ${CMAKE_SOURCE_DIR}/tools/art/class_signs.cpp
    COMMAND vardenhold-art classes "${CONTENT_FOLDER}/atlas/Filter types.atlas")

foreach(mark "Flags/Major VP" "Flags/Secondary VP" "Flags/Normal VP" "Destruction/Smoke" "Prefabs/RADAR spot plane"
        "Prefabs/Sonar spot ship" "Prefabs/Highlight ring" "Prefabs/Highlight ring 2" "Tile no graphics" "Units/Null")
    get_filename_component(folder "${CONTENT_FOLDER}/${mark}" DIRECTORY)
    file(MAKE_DIRECTORY "${folder}")
    add_content(OUTPUT "${mark}.png" TOOL vardenhold-art DEPENDS ${CMAKE_SOURCE_DIR}/tools/art/marks.cpp
        COMMAND vardenhold-art mark ${mark} "${CONTENT_FOLDER}/${mark}.png")
endforeach()

find_program(QSB qsb HINTS /usr/lib/qt6/bin REQUIRED)
file(GLOB shaders ${CMAKE_SOURCE_DIR}/src/app/map/shaders/*)
file(MAKE_DIRECTORY ${CONTENT_FOLDER}/shaders)
foreach(shader IN LISTS shaders)
    get_filename_component(name ${shader} NAME)
    add_content(OUTPUT shaders/${name}.qsb DEPENDS ${shader}
        COMMAND ${QSB} --glsl "100 es,120,150" -o ${CONTENT_FOLDER}/shaders/${name}.qsb ${shader})
endforeach()

# Catalogues and scenarios.
file(MAKE_DIRECTORY "${CONTENT_FOLDER}/catalogues" "${CONTENT_FOLDER}/Standalone Scenarios")
add_content(OUTPUT "catalogues/Official tiles.txt" TOOL vardenhold-pack DEPENDS ${packer} ${authored}/terrain/tiles.csv
    COMMAND vardenhold-pack tiles ${authored} "${CONTENT_FOLDER}/catalogues/Official tiles.txt")
add_content(OUTPUT "catalogues/Official units.txt" TOOL vardenhold-pack DEPENDS ${packer} ${unit_sources}
    COMMAND vardenhold-pack units ${authored} "${CONTENT_FOLDER}/catalogues/Official units.txt")
file(GLOB scenarios CONFIGURE_DEPENDS ${authored}/scenarios/*.scenario)
file(MAKE_DIRECTORY ${CMAKE_BINARY_DIR}/scenarios)
foreach(scenario IN LISTS scenarios)
    get_filename_component(name "${scenario}" NAME_WE)
    file(STRINGS "${scenario}" map REGEX "^map " LIMIT_COUNT 1)
    string(REPLACE "map " "" map "${map}")
    # One source makes several files, whose list stands for all of them.
    add_content(OUTPUT "../../scenarios/${name}.txt" TOOL vardenhold-pack
        DEPENDS ${packer} "${scenario}" "${authored}/maps/${map}.map" ${authored}/terrain/tiles.csv ${unit_sources}
        COMMAND vardenhold-pack scenario ${authored} "${scenario}" ${CONTENT_FOLDER}
            "${CMAKE_BINARY_DIR}/scenarios/${name}.txt")
endforeach()

# Sounds are made from their descriptions; music is finished, beside its scores.
file(GLOB clip_sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tools/sound/*.* ${CMAKE_SOURCE_DIR}/tools/sound/clips/*)
foreach(group UI Moving Attacking Weather)
    add_content(OUTPUT ../../sounds/${group}.txt TOOL vardenhold-sound DEPENDS ${clip_sources}
        COMMAND vardenhold-sound clips ${group} ${CONTENT_FOLDER} ${CMAKE_BINARY_DIR}/sounds/${group}.txt)
endforeach()
file(GLOB_RECURSE music RELATIVE ${authored}/music CONFIGURE_DEPENDS ${authored}/music/*.ogg)
file(MAKE_DIRECTORY ${CONTENT_FOLDER}/Music/Battle ${CONTENT_FOLDER}/Music/Menu)
foreach(track IN LISTS music)
    add_content(OUTPUT "Music/${track}" DEPENDS "${authored}/music/${track}"
        COMMAND ${CMAKE_COMMAND} -E copy "${authored}/music/${track}" "${CONTENT_FOLDER}/Music/${track}")
endforeach()

# The files of which a new mod is made.
file(GLOB modding RELATIVE ${authored}/modding CONFIGURE_DEPENDS ${authored}/modding/*)
file(MAKE_DIRECTORY ${CONTENT_FOLDER}/Modding)
foreach(file IN LISTS modding)
    add_content(OUTPUT "Modding/${file}" DEPENDS "${authored}/modding/${file}"
        COMMAND ${CMAKE_COMMAND} -E copy "${authored}/modding/${file}" "${CONTENT_FOLDER}/Modding/${file}")
endforeach()

# The address of the online service.
add_content(OUTPUT online.json DEPENDS ${authored}/online.json
    COMMAND ${CMAKE_COMMAND} -E copy ${authored}/online.json ${CONTENT_FOLDER}/online.json)
