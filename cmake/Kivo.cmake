# Shared build rules: the language, the warnings, and one function per kind of target.

set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
set(CMAKE_POSITION_INDEPENDENT_CODE ON)

set(KIVO_SANITIZE "" CACHE STRING "Build with sanitizers: address (undefined behaviour, too) or thread")

if(NOT CMAKE_BUILD_TYPE)
    set(CMAKE_BUILD_TYPE RelWithDebInfo)
endif()
set(CMAKE_CXX_FLAGS_RELWITHDEBINFO "-g1")
set(CMAKE_CXX_FLAGS_DEBUG "-g1")
set(CMAKE_LINK_DEPENDS_NO_SHARED ON)
set(CMAKE_BUILD_RPATH_USE_ORIGIN ON) # programs find their libraries whichever path leads to them

# A frame's time is spent in the engine, the build's time in the game.
set(KIVO_ENGINE_OPTIMISATION -O2 CACHE STRING "How the engine and the rules of the cards are optimised")
set(KIVO_GAME_OPTIMISATION -O1 CACHE STRING "How everything else is optimised")

add_compile_options(-Wall -Wextra -Wno-missing-field-initializers -Wno-subobject-linkage)
if(CMAKE_CXX_COMPILER_ID STREQUAL GNU AND CMAKE_CXX_COMPILER_VERSION VERSION_LESS 13)
    add_compile_options(-Werror) # a later compiler's new warnings, some of them mistaken, must keep nobody from playing
endif()
add_compile_options(-pipe -pthread)
add_link_options(-fuse-ld=mold -Wl,--no-as-needed -Wl,--no-undefined)
if(KIVO_SANITIZE STREQUAL thread)
    add_compile_options(-fsanitize=thread)
    add_link_options(-fsanitize=thread)
    add_compile_definitions(BOOST_ASIO_DISABLE_FENCED_BLOCK) # the detector doesn't know fences
elseif(KIVO_SANITIZE)
    # A trap in place of a message: for each access that it checks, the sanitizer would else keep a record that every
    # program has to relocate when it starts. The address sanitizer prints where the trap is (handle_sigill in ./test).
    add_compile_options(-fsanitize=address,undefined -fsanitize-undefined-trap-on-error -fno-omit-frame-pointer)
    add_link_options(-fsanitize=address)
    # GCC's sanitizers see uninitialised values where the optimiser lost track of them.
    add_compile_options(-Wno-maybe-uninitialized)
endif()

find_program(CCACHE ccache)
if(CCACHE)
    set(CMAKE_CXX_COMPILER_LAUNCHER
        env CCACHE_INODECACHE=1 CCACHE_DEPEND=1 CCACHE_SLOPPINESS=pch_defines,time_macros
        CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 ${CCACHE})
endif()

find_package(PkgConfig REQUIRED)

find_package(GTest REQUIRED)
include(GoogleTest)

# Two things keep the build quick. All targets of a kind share one precompiled header, cmake/headers/<kind>.h; and
# sixteen sources of a library are compiled as one unit, across its folders, so their private names must differ.
set(KIVO_KINDS engine wire game engine_tests game_tests)

function(kivo_compile_as target kind)
    target_include_directories(${target} PUBLIC ${CMAKE_SOURCE_DIR})
    if(kind STREQUAL engine)
        target_compile_options(${target} PRIVATE ${KIVO_ENGINE_OPTIMISATION})
    else()
        target_compile_options(${target} PRIVATE ${KIVO_GAME_OPTIMISATION})
        if(KIVO_SANITIZE STREQUAL address) # the address sanitizer sees nothing at 0, too, and nothing here is read from raw bytes
            target_compile_options(${target} PRIVATE -fno-sanitize=null,alignment)
        endif()
    endif()
    set_target_properties(${target} PROPERTIES DEFINE_SYMBOL "" POSITION_INDEPENDENT_CODE OFF)
    target_compile_options(${target} PRIVATE -fPIC -fno-semantic-interposition)
    if(kind MATCHES tests)
        target_link_libraries(${target} PRIVATE GTest::gmock)
    endif()
    if(NOT target STREQUAL header_${kind})
        target_precompile_headers(${target} REUSE_FROM header_${kind})
    endif()
endfunction()

file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/empty.cpp CONTENT "")
foreach(kind ${KIVO_KINDS})
    add_library(header_${kind} OBJECT EXCLUDE_FROM_ALL ${CMAKE_BINARY_DIR}/empty.cpp)
    kivo_compile_as(header_${kind} ${kind})
    target_precompile_headers(header_${kind} PRIVATE <cmake/headers/${kind}.h>)
endforeach()

# kivo_units(out target SOURCES…): one source for every sixteen, in their order, that includes them: what several of them
# instantiate is compiled once.
function(kivo_units out target)
    set(sources ${ARGN})
    list(FILTER sources INCLUDE REGEX "\\.cpp$")
    set(units)
    while(sources)
        list(SUBLIST sources 0 16 together)
        list(REMOVE_ITEM sources ${together})
        list(LENGTH units number)
        set(text)
        foreach(source ${together})
            get_filename_component(source ${source} ABSOLUTE)
            file(RELATIVE_PATH source ${CMAKE_SOURCE_DIR} ${source})
            string(APPEND text "#include \"${source}\"\n")
        endforeach()
        set(unit ${CMAKE_CURRENT_BINARY_DIR}/units/${target}_${number}.cpp)
        file(CONFIGURE OUTPUT ${unit} CONTENT "${text}")
        list(APPEND units ${unit})
    endwhile()
    # The sources stay the target's own: generated ones are made before it is compiled.
    set_source_files_properties(${ARGN} PROPERTIES HEADER_FILE_ONLY ON)
    set(${out} ${units} ${ARGN} PARENT_SCOPE)
endfunction()

# kivo_library(name [KIND kind] [APART] [STATIC] [FOLDER folder] SOURCES … USES … PACKAGES …): a library. Shared unless it is
# STATIC, so that components register themselves wherever it is used, and linking stays quick. Without SOURCES it takes every .cpp at
# and below the folder. APART compiles each source by itself. The kind is KIVO_KIND unless it is given.
function(kivo_library name)
    cmake_parse_arguments(LIB "APART;STATIC" "KIND;FOLDER" "SOURCES;USES;PACKAGES;EXCLUDE" ${ARGN})
    if(NOT LIB_SOURCES)
        # Relative, since the checkout's own path may hold what a pattern excludes.
        file(GLOB_RECURSE LIB_SOURCES CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR}
             ${CMAKE_CURRENT_SOURCE_DIR}/${LIB_FOLDER}/*.cpp)
        foreach(pattern ${LIB_EXCLUDE})
            list(FILTER LIB_SOURCES EXCLUDE REGEX ${pattern})
        endforeach()
        list(TRANSFORM LIB_SOURCES PREPEND ${CMAKE_SOURCE_DIR}/)
    endif()
    if(NOT LIB_KIND)
        set(LIB_KIND ${KIVO_KIND})
    endif()
    if(NOT LIB_APART)
        kivo_units(LIB_SOURCES ${name} ${LIB_SOURCES})
    endif()
    set(type SHARED)
    if(LIB_STATIC)
        set(type STATIC)
    endif()
    add_library(${name} ${type} ${LIB_SOURCES})
    kivo_compile_as(${name} ${LIB_KIND})
    target_link_libraries(${name} PUBLIC ${LIB_USES})
    foreach(package ${LIB_PACKAGES})
        string(MAKE_C_IDENTIFIER ${package} id)
        if(NOT TARGET PkgConfig::${id})
            pkg_check_modules(${id} REQUIRED IMPORTED_TARGET GLOBAL ${package})
        endif()
        target_link_libraries(${name} PUBLIC PkgConfig::${id})
    endforeach()
endfunction()

# kivo_program(name [KIND kind] SOURCES … USES …)
function(kivo_program name)
    cmake_parse_arguments(PRG "" "KIND" "SOURCES;USES" ${ARGN})
    if(NOT PRG_KIND)
        set(PRG_KIND ${KIVO_KIND})
    endif()
    add_executable(${name} ${PRG_SOURCES})
    kivo_compile_as(${name} ${PRG_KIND})
    target_link_libraries(${name} PRIVATE ${PRG_USES})
endfunction()

# kivo_tests(name [JOINED] [FOLDER folder] [SOURCES …] USES …): one GoogleTest program of every .cpp in the folder, known
# to CTest by its single cases. JOINED takes the subfolders too. The kind is KIVO_TEST_KIND.
function(kivo_tests name)
    cmake_parse_arguments(TST "JOINED" "FOLDER" "SOURCES;USES" ${ARGN})
    if(TST_JOINED)
        file(GLOB_RECURSE TST_SOURCES CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/${TST_FOLDER}/*.cpp)
    elseif(NOT TST_SOURCES)
        file(GLOB TST_SOURCES CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/*.cpp)
    endif()
    kivo_units(units ${name} ${TST_SOURCES})
    kivo_program(${name} KIND ${KIVO_TEST_KIND} SOURCES ${units} USES ${TST_USES} GTest::gmock GTest::gtest_main)
    gtest_discover_tests(${name} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} DISCOVERY_TIMEOUT 300 DISCOVERY_MODE PRE_TEST
                         PROPERTIES TIMEOUT 1800)
endfunction()
