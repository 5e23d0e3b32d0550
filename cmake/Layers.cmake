# How the project's libraries, programs, tests and benchmarks are put together.
#   layer(NAME [WHOLE] DEPENDS LAYER... [LIBS LIBRARY...] [TEST_LIBS ...] [BENCH_LIBS ...] [DATA FOLDER])
#                                                   src/NAME, its tests and benchmarks
#     WHOLE: programs get all of its code, also what nobody calls: classes that make themselves known when the program starts
#   program(NAME DIR FOLDER DEPENDS LAYER...)       one executable from FOLDER
# Sources are found by folder: a new file needs no entry anywhere.
include_guard()

set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_RUNTIME_OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR}/bin)
set(CMAKE_LINK_DEPENDS_NO_SHARED ON)
option(FUZZ "Build the fuzz targets" OFF)

find_program(CCACHE ccache)
if(CCACHE)
  set(CMAKE_C_COMPILER_LAUNCHER ${CCACHE})
  set(CMAKE_CXX_COMPILER_LAUNCHER ${CCACHE})
endif()

find_program(MOLD mold)
if(MOLD)
  add_link_options(-fuse-ld=mold)
endif()

# The battle core must give the same bits everywhere: no fused or reordered floating point, and integers that wrap.
add_compile_options(-Wall -Wextra -Werror -fwrapv -ffp-contract=off -fno-math-errno)
# Records may derive from Object: all compilers used here know the offsets of their fields.
add_compile_options($<$<COMPILE_LANGUAGE:CXX>:-Wno-invalid-offsetof>)
# Members that an initialiser like {.Id = 3} leaves out have their defaults.
add_compile_options($<$<COMPILE_LANGUAGE:CXX>:-Wno-missing-field-initializers>)
if(CMAKE_CXX_COMPILER_ID STREQUAL GNU)
  # Reference counts of a context's objects are still lowered after their destructors ran (base/Context.h).
  # With optimisation, GCC 12 takes members of an empty std::variant or std::optional for read.
  add_compile_options($<$<COMPILE_LANGUAGE:CXX>:-fno-lifetime-dse> -Wno-maybe-uninitialized)
  if(CMAKE_CXX_FLAGS MATCHES "-O[23]") # the same with std::string
    add_compile_options(-Wno-array-bounds -Wno-stringop-overflow -Wno-stringop-overread -Wno-restrict)
  endif()
else()
  add_compile_options(-fpch-instantiate-templates)
endif()

find_package(Threads REQUIRED)
find_package(GTest REQUIRED)
enable_testing()
add_custom_target(exactness)
add_custom_target(bench)
add_custom_target(fuzz)

function(sources_in OUT FOLDER)
  file(GLOB_RECURSE found CONFIGURE_DEPENDS ${FOLDER}/*.cpp)
  set(${OUT} ${found} PARENT_SCOPE)
endfunction()

# Standard headers that nearly every file needs, read once a layer.
function(use_common_headers TARGET)
  target_precompile_headers(${TARGET} PRIVATE
    <algorithm> <cstdint> <functional> <map> <memory> <optional> <string> <string_view> <utility> <vector>)
endfunction()

function(link_whole_layers TARGET)
  get_property(layers GLOBAL PROPERTY WHOLE_LAYERS)
  set_property(TARGET ${TARGET} PROPERTY LINK_LIBRARY_OVERRIDE "${layers}")
endfunction()

function(test_program NAME LABEL)
  cmake_parse_arguments(ARG "" "" "SOURCES;DEPENDS" ${ARGN})
  if(NOT ARG_SOURCES)
    return()
  endif()
  add_executable(${NAME} ${ARG_SOURCES})
  target_include_directories(${NAME} PRIVATE ${PROJECT_SOURCE_DIR}/tests)
  target_link_libraries(${NAME} PRIVATE ${ARG_DEPENDS} GTest::gmock GTest::gtest GTest::gtest_main)
  link_whole_layers(${NAME})
  target_precompile_headers(${NAME} PRIVATE <gtest/gtest.h> <memory> <string> <vector>)
  add_test(NAME ${NAME} COMMAND ${NAME} --gtest_brief=1 WORKING_DIRECTORY ${PROJECT_SOURCE_DIR})
  set_tests_properties(${NAME} PROPERTIES LABELS "${LABEL}")
endfunction()

# A layer's further sources, made by tools/generate/NAME.py out of data/NAME/, or the folder that the layer's DATA names.
# The script prints their names when asked with --list; otherwise it gets the folder to write to, and leaves a file alone
# whose text stays the same, so that nothing is compiled again for it.
function(generated_sources OUT NAME FOLDER)
  set(script ${PROJECT_SOURCE_DIR}/tools/generate/${NAME}.py)
  if(NOT EXISTS ${script})
    return()
  endif()
  execute_process(COMMAND python3 ${script} --list OUTPUT_VARIABLE names OUTPUT_STRIP_TRAILING_WHITESPACE
    COMMAND_ERROR_IS_FATAL ANY)
  string(REPLACE "\n" ";" names "${names}")
  list(TRANSFORM names PREPEND ${CMAKE_BINARY_DIR}/generated/${NAME}/ OUTPUT_VARIABLE files)
  file(GLOB_RECURSE inputs CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/${FOLDER}/*)
  add_custom_command(OUTPUT ${files}
    COMMAND python3 ${script} ${CMAKE_BINARY_DIR}/generated/${NAME}
    DEPENDS ${script} ${PROJECT_SOURCE_DIR}/tools/generate/tables.py ${inputs}
    COMMENT "Generating sources of ${NAME}")
  set_property(DIRECTORY ${PROJECT_SOURCE_DIR} APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${script} ${inputs})
  set(${OUT} ${files} PARENT_SCOPE)
endfunction()

function(layer NAME)
  cmake_parse_arguments(ARG "WHOLE" "" "DEPENDS;LIBS;TEST_LIBS;BENCH_LIBS;DATA" ${ARGN})
  sources_in(sources ${PROJECT_SOURCE_DIR}/src/${NAME})
  if(NOT ARG_DATA)
    set(ARG_DATA data/${NAME})
  endif()
  generated_sources(generated ${NAME} ${ARG_DATA})
  if(NOT sources AND NOT generated) # a layer that is still to come
    add_library(${NAME} INTERFACE)
    target_include_directories(${NAME} INTERFACE ${PROJECT_SOURCE_DIR}/src)
    target_link_libraries(${NAME} INTERFACE ${ARG_DEPENDS})
    return()
  endif()
  add_library(${NAME} STATIC ${sources} ${generated})
  target_include_directories(${NAME} PUBLIC ${PROJECT_SOURCE_DIR}/src ${CMAKE_BINARY_DIR}/generated)
  target_link_libraries(${NAME} PUBLIC ${ARG_DEPENDS} PRIVATE ${ARG_LIBS} Threads::Threads)
  use_common_headers(${NAME})
  if(ARG_WHOLE)
    set_property(GLOBAL APPEND PROPERTY WHOLE_LAYERS WHOLE_ARCHIVE,${NAME})
  endif()

  sources_in(tests ${PROJECT_SOURCE_DIR}/tests/${NAME})
  test_program(test_${NAME} test SOURCES ${tests} DEPENDS ${NAME} ${ARG_TEST_LIBS})

  # Exactness tests also run with other compilers and optimisation levels, so they are programs of their own.
  sources_in(exact ${PROJECT_SOURCE_DIR}/tests/exact/${NAME})
  if(exact)
    test_program(exact_${NAME} exactness SOURCES ${exact} DEPENDS ${NAME})
    add_dependencies(exactness exact_${NAME})
  endif()

  sources_in(benches ${PROJECT_SOURCE_DIR}/benchmarks/${NAME})
  if(benches)
    add_executable(bench_${NAME} EXCLUDE_FROM_ALL ${benches} ${PROJECT_SOURCE_DIR}/benchmarks/Main.cpp)
    target_include_directories(bench_${NAME} PRIVATE ${PROJECT_SOURCE_DIR} ${PROJECT_SOURCE_DIR}/tests)
    target_link_libraries(bench_${NAME} PRIVATE ${NAME} ${ARG_BENCH_LIBS})
    add_dependencies(bench bench_${NAME})
  endif()

  if(FUZZ)
    file(GLOB targets CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/tests/fuzz/${NAME}/*.cpp)
    foreach(file ${targets})
      get_filename_component(stem ${file} NAME_WE)
      add_executable(fuzz_${stem} EXCLUDE_FROM_ALL ${file})
      target_link_libraries(fuzz_${stem} PRIVATE ${NAME})
      target_link_options(fuzz_${stem} PRIVATE -fsanitize=fuzzer)
      add_dependencies(fuzz fuzz_${stem})
    endforeach()
  endif()
endfunction()

function(program NAME)
  cmake_parse_arguments(ARG "" "DIR" "DEPENDS;LIBS" ${ARGN})
  sources_in(sources ${PROJECT_SOURCE_DIR}/${ARG_DIR})
  add_executable(${NAME} ${sources})
  target_include_directories(${NAME} PRIVATE ${PROJECT_SOURCE_DIR})
  target_link_libraries(${NAME} PRIVATE ${ARG_DEPENDS} ${ARG_LIBS})
  use_common_headers(${NAME})
  link_whole_layers(${NAME})
endfunction()

# A header of a layer that this one may not know stops the build with the line that includes it.
function(check_includes)
  file(GLOB_RECURSE files CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/src/*.h ${PROJECT_SOURCE_DIR}/src/*.cpp)
  set(stamp ${CMAKE_BINARY_DIR}/includes.ok)
  add_custom_command(OUTPUT ${stamp}
    COMMAND python3 ${PROJECT_SOURCE_DIR}/tools/check_includes.py ${PROJECT_SOURCE_DIR}
    COMMAND ${CMAKE_COMMAND} -E touch ${stamp}
    DEPENDS ${files} ${PROJECT_SOURCE_DIR}/CMakeLists.txt ${PROJECT_SOURCE_DIR}/tools/check_includes.py
    COMMENT "Checking the layers' includes")
  add_custom_target(includes ALL DEPENDS ${stamp})
endfunction()
