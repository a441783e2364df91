# kivo_schema(out PART part ROOT folder PREFIX name FILES …): C++ from schema files, one command each, so that a
# changed schema rebuilds only what uses it. PART and PREFIX are told by protocol/generator/generate.py; `out` becomes
# the list of sources. Their headers are found below ${KIVO_GENERATED}.
set(KIVO_GENERATED ${CMAKE_BINARY_DIR}/generated)
set(KIVO_GENERATOR ${CMAKE_SOURCE_DIR}/protocol/generator/generate.py)
find_program(KIVO_PYTHON python3 HINTS /usr/bin REQUIRED)

function(kivo_schema out)
    cmake_parse_arguments(SCH "" "PART;ROOT;PREFIX" "FILES" ${ARGN})
    set(sources) # the caller may have one of that name
    foreach(file ${SCH_FILES})
        file(RELATIVE_PATH path ${SCH_ROOT} ${file})
        string(REGEX REPLACE "\\.thrift$" "" path ${path})
        set(stem ${KIVO_GENERATED}/${SCH_PREFIX}/${SCH_PART}/${path})
        add_custom_command(
            OUTPUT ${stem}.h ${stem}.cpp
            COMMAND ${KIVO_PYTHON} ${KIVO_GENERATOR} ${SCH_PART} ${file} --root ${SCH_ROOT}
                    --prefix ${SCH_PREFIX} --out ${KIVO_GENERATED} --depfile ${stem}.d
            DEPENDS ${file} ${KIVO_GENERATOR}
            DEPFILE ${stem}.d
            COMMENT "Schema ${path}: ${SCH_PART}"
            VERBATIM)
        list(APPEND sources ${stem}.cpp ${stem}.h)
    endforeach()
    set(${out} ${sources} PARENT_SCOPE)
endfunction()
