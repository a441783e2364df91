# Shared build rules: the language, the warnings, and one function per kind of target.

set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
set(CMAKE_POSITION_INDEPENDENT_CODE ON)

option(KIVO_SANITIZE "Build with the address and undefined-behaviour sanitizers" OFF)

if(NOT CMAKE_BUILD_TYPE)
    set(CMAKE_BUILD_TYPE RelWithDebInfo)
endif()
set(CMAKE_CXX_FLAGS_RELWITHDEBINFO "-O2 -g1")
set(CMAKE_CXX_FLAGS_DEBUG "-O1 -g1")

add_compile_options(-Wall -Wextra -Werror -Wno-missing-field-initializers)
add_link_options(-fuse-ld=mold -Wl,--no-as-needed)
if(KIVO_SANITIZE)
    add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-omit-frame-pointer)
    add_link_options(-fsanitize=address,undefined)
    # GCC's sanitizers see uninitialised values where the optimiser lost track of them.
    add_compile_options(-Wno-maybe-uninitialized)
endif()

find_program(CCACHE ccache)
if(CCACHE)
    set(CMAKE_CXX_COMPILER_LAUNCHER
        ${CMAKE_COMMAND} -E env CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime
        CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 ${CCACHE})
endif()

find_package(PkgConfig REQUIRED)

# kivo_library(name SOURCES … USES … PACKAGES …): a library of this folder. Shared, so that
# components register themselves wherever the library is used, and linking stays quick. Without SOURCES it takes every .cpp at and below the folder.
function(kivo_library name)
    cmake_parse_arguments(LIB "" "" "SOURCES;USES;PACKAGES;EXCLUDE" ${ARGN})
    if(NOT LIB_SOURCES)
        file(GLOB_RECURSE LIB_SOURCES CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/*.cpp)
        foreach(pattern ${LIB_EXCLUDE})
            list(FILTER LIB_SOURCES EXCLUDE REGEX ${pattern})
        endforeach()
    endif()
    add_library(${name} SHARED ${LIB_SOURCES})
    target_include_directories(${name} PUBLIC ${CMAKE_SOURCE_DIR})
    target_link_libraries(${name} PUBLIC ${LIB_USES})
    foreach(package ${LIB_PACKAGES})
        string(MAKE_C_IDENTIFIER ${package} id)
        if(NOT TARGET PkgConfig::${id})
            pkg_check_modules(${id} REQUIRED IMPORTED_TARGET GLOBAL ${package})
        endif()
        target_link_libraries(${name} PUBLIC PkgConfig::${id})
    endforeach()
    target_precompile_headers(${name} PRIVATE ${CMAKE_SOURCE_DIR}/cmake/std.h)
endfunction()

# kivo_program(name SOURCES … USES …)
function(kivo_program name)
    cmake_parse_arguments(PRG "" "" "SOURCES;USES" ${ARGN})
    add_executable(${name} ${PRG_SOURCES})
    target_include_directories(${name} PRIVATE ${CMAKE_SOURCE_DIR})
    target_link_libraries(${name} PRIVATE ${PRG_USES})
    target_precompile_headers(${name} PRIVATE ${CMAKE_SOURCE_DIR}/cmake/std.h)
endfunction()

# kivo_tests(name USES …): one GoogleTest program of every .cpp in this folder,
# known to CTest by its single cases.
function(kivo_tests name)
    cmake_parse_arguments(TST "" "" "SOURCES;USES" ${ARGN})
    find_package(GTest REQUIRED)
    include(GoogleTest)
    if(NOT TST_SOURCES)
        file(GLOB TST_SOURCES CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/*.cpp)
    endif()
    add_executable(${name} ${TST_SOURCES})
    target_include_directories(${name} PRIVATE ${CMAKE_SOURCE_DIR})
    target_link_libraries(${name} PRIVATE ${TST_USES} GTest::gmock GTest::gtest_main)
    target_precompile_headers(${name} PRIVATE ${CMAKE_SOURCE_DIR}/cmake/std.h)
    gtest_discover_tests(${name} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} DISCOVERY_TIMEOUT 60
                         PROPERTIES TIMEOUT 300)
endfunction()
