# Every folder of src/ is a room. All rooms but the program itself make one library, built room by room:
# `cmake --build build/dev --target room_battle` compiles just that folder.

add_precompiled(precompiled ${CMAKE_SOURCE_DIR}/src/precompiled.h)
target_link_libraries(precompiled PUBLIC project_options Qt6::Core Qt6::Gui Qt6::Network Qt6::WebSockets)

add_library(vardenhold_rooms SHARED)
set_target_properties(vardenhold_rooms PROPERTIES OUTPUT_NAME vardenhold)
target_link_libraries(vardenhold_rooms PUBLIC
    project_options Qt6::Core Qt6::Gui Qt6::Network Qt6::WebSockets
    PRIVATE ${DEFLATE_LIBRARY})

file(GLOB rooms RELATIVE ${CMAKE_SOURCE_DIR}/src CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/*)
foreach(room IN LISTS rooms)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${room}/*.cpp ${CMAKE_SOURCE_DIR}/src/${room}/*.h)
    if(room STREQUAL "app" OR NOT sources MATCHES "\\.cpp")
        continue()
    endif()
    add_library(room_${room} OBJECT ${sources})
    target_precompile_headers(room_${room} REUSE_FROM precompiled)
    target_link_libraries(room_${room} PUBLIC
        project_options Qt6::Core Qt6::Gui Qt6::Network Qt6::WebSockets)
    join_sources(room_${room})
    target_sources(vardenhold_rooms PRIVATE $<TARGET_OBJECTS:room_${room}>)
endforeach()

# The program: the window, the map renderer, sound and network back ends. The developers' tool shares them.
file(GLOB_RECURSE app_sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/app/*.cpp ${CMAKE_SOURCE_DIR}/src/app/*.h)
list(REMOVE_ITEM app_sources ${CMAKE_SOURCE_DIR}/src/app/main.cpp)
if(app_sources)
    add_library(app_parts OBJECT ${app_sources})
    set(app_scope PUBLIC)
else()
    add_library(app_parts INTERFACE)
    set(app_scope INTERFACE)
endif()
join_sources(app_parts)
target_precompile_headers(app_parts REUSE_FROM precompiled)
target_link_libraries(app_parts ${app_scope} vardenhold_rooms Qt6::Qml Qt6::Quick Qt6::Multimedia Qt6::Svg
    ${SNDFILE_LIBRARY} ${KEYCHAIN_LIBRARY})

# The preset `alone` also compiles each header that no .cpp of its own includes first.
file(GLOB_RECURSE headers CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/*.h)
file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/*.cpp)
list(TRANSFORM sources REPLACE "cpp$" "h")
list(REMOVE_ITEM headers ${sources})
add_library(headers INTERFACE)
target_sources(headers INTERFACE FILE_SET HEADERS BASE_DIRS ${CMAKE_SOURCE_DIR}/src FILES ${headers})
target_link_libraries(headers INTERFACE app_parts)

add_executable(vardenhold ${CMAKE_SOURCE_DIR}/src/app/main.cpp)
target_link_libraries(vardenhold PRIVATE app_parts Qt6::DBus)
target_compile_definitions(vardenhold PRIVATE PROGRAM_VERSION="${PROJECT_VERSION}")
