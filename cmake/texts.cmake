# Where tests and tools find authored and built files. The paths are in a header and not among the compiler's
# flags, so that its cache serves other clones for all files that don't include the header.
file(CONFIGURE OUTPUT folders/folders.h CONTENT [[#pragma once
#define SOURCE_FOLDER "@CMAKE_SOURCE_DIR@"
#define TEXTS_FOLDER SOURCE_FOLDER "/content/texts"
#define CONTENT_FOLDER "@CMAKE_BINARY_DIR@/bin/content"
]] @ONLY)

# The texts of the interface: content/texts/ has a file a language, each becomes the table class of that language.
add_library(texts_tools STATIC ${CMAKE_SOURCE_DIR}/tools/texts/text_file.cpp ${CMAKE_SOURCE_DIR}/tools/texts/text_checker.cpp)
target_include_directories(texts_tools PUBLIC ${CMAKE_SOURCE_DIR}/tools/texts ${CMAKE_BINARY_DIR}/folders)
target_link_libraries(texts_tools PUBLIC project_options Qt6::Core)
add_executable(vardenhold-texts ${CMAKE_SOURCE_DIR}/tools/texts/main.cpp)
target_link_libraries(vardenhold-texts PRIVATE texts_tools)

file(GLOB languages RELATIVE ${CMAKE_SOURCE_DIR}/content/texts CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/content/texts/*.txt)
file(STRINGS ${CMAKE_SOURCE_DIR}/src/i18n/locales.h codes REGEX "^LOCALE\\(")
set(tables ${CMAKE_BINARY_DIR}/texts)
file(MAKE_DIRECTORY ${tables})
tool_command(make_table vardenhold-texts)
foreach(code IN LISTS codes)
    string(REGEX REPLACE "LOCALE\\((.*)\\)" "\\1" code ${code})
    set(texts ${CMAKE_SOURCE_DIR}/content/texts/${code}.txt)
    set(written)
    if(${code}.txt IN_LIST languages)
        set(written ${texts})
    endif()
    add_custom_command(OUTPUT ${tables}/${code}.cpp DEPENDS vardenhold-texts ${written}
        COMMAND ${make_table} ${code} ${texts} ${tables}/${code}.cpp VERBATIM)
    set_source_files_properties(${tables}/${code}.cpp PROPERTIES SKIP_AUTOMOC ON SKIP_UNITY_BUILD_INCLUSION ON)
    target_sources(room_i18n PRIVATE ${tables}/${code}.cpp)
endforeach()
