# The online service. Tests and the developers' tool link all of it but main.cpp.
find_package(Qt6 6.4 REQUIRED COMPONENTS Sql)
find_library(HTTP_PARSER_LIBRARY http_parser REQUIRED)  # its successor, llhttp, is missing in Debian 12
find_library(CRYPT_LIBRARY crypt REQUIRED)
file(GLOB_RECURSE service_sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/service/*.cpp ${CMAKE_SOURCE_DIR}/service/*.h)
list(REMOVE_ITEM service_sources ${CMAKE_SOURCE_DIR}/service/main.cpp)
add_library(service_parts STATIC ${service_sources})
join_sources(service_parts)
target_precompile_headers(service_parts REUSE_FROM precompiled)
target_include_directories(service_parts PUBLIC ${CMAKE_SOURCE_DIR})
target_link_libraries(service_parts PUBLIC vardenhold_rooms Qt6::Sql ${HTTP_PARSER_LIBRARY} ${CRYPT_LIBRARY})

add_executable(vardenhold-service ${CMAKE_SOURCE_DIR}/service/main.cpp)
target_link_libraries(vardenhold-service PRIVATE service_parts)
