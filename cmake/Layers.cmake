# How the project's libraries, programs, tests and benchmarks are put together.
#   layer(NAME [WHOLE] DEPENDS LAYER... [LIBS LIBRARY...] [TEST_LIBS ...] [BENCH_LIBS ...] [DATA FOLDER])
#                                                   src/NAME, its tests and benchmarks
#     WHOLE: programs link all of its code, because its classes register themselves during static initialisation
#     OWN_TESTS: its test programs are defined elsewhere. HEADERS <a.h>...: precompiled for its sources
#     TOGETHER: small folders are compiled together
#   program(NAME DIR FOLDER DEPENDS LAYER...)       one executable from FOLDER
# Sources are found by folder: a new file needs no entry anywhere.
include_guard()

set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_RUNTIME_OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR}/bin)
set(CMAKE_LINK_DEPENDS_NO_SHARED ON)
option(FUZZ "Build the fuzz targets" OFF)
option(BATCHES "Compile in unity batches, with precompiled headers" ON)

find_program(CCACHE ccache)
if(CCACHE)
  set(CMAKE_C_COMPILER_LAUNCHER ${PROJECT_SOURCE_DIR}/tools/compile)
  set(CMAKE_CXX_COMPILER_LAUNCHER ${PROJECT_SOURCE_DIR}/tools/compile)
endif()

find_program(MOLD mold)
if(MOLD)
  add_link_options(-fuse-ld=mold)
  set(without_symbols S) # mold reads them from the objects
  set(CMAKE_CXX_ARCHIVE_FINISH "")
endif()

# Thin archives only list their objects. Copying those of the client took longer than linking it.
set(CMAKE_CXX_ARCHIVE_CREATE "<CMAKE_AR> qcT${without_symbols} <TARGET> <LINK_FLAGS> <OBJECTS>")
set(CMAKE_CXX_ARCHIVE_APPEND "<CMAKE_AR> qT${without_symbols} <TARGET> <LINK_FLAGS> <OBJECTS>")

# The battle core must give the same bits everywhere: no fused or reordered floating point, and integers that wrap.
add_compile_options(-Wall -Wextra -Werror -fwrapv -ffp-contract=off -fno-math-errno)
# Records may derive from Object: all compilers used here know the offsets of their fields.
add_compile_options($<$<COMPILE_LANGUAGE:CXX>:-Wno-invalid-offsetof>)
# Members that an initialiser like {.Id = 3} leaves out have their defaults.
add_compile_options($<$<COMPILE_LANGUAGE:CXX>:-Wno-missing-field-initializers>)
if(CMAKE_CXX_COMPILER_ID STREQUAL GNU)
  # The reference counts of a context's objects still change after their destructors ran (base/Context.h).
  # With optimisation, GCC 12 wrongly warns that members of an empty std::variant or std::optional are read.
  add_compile_options($<$<COMPILE_LANGUAGE:CXX>:-fno-lifetime-dse> -Wno-maybe-uninitialized)
  if(CMAKE_CXX_FLAGS MATCHES "-O[23]") # the same with std::string, and with counted references that aren't the last
    add_compile_options(-Wno-array-bounds -Wno-use-after-free -Wno-stringop-overflow -Wno-stringop-overread -Wno-restrict)
  endif()
else()
  # Debian 12's std::stable_sort calls a function that its own headers call deprecated.
  add_compile_options(-fpch-instantiate-templates -Wno-deprecated-declarations)
endif()

include_directories(${PROJECT_SOURCE_DIR}) # for the batches
if(BATCHES AND CMAKE_CXX_COMPILER_ID STREQUAL GNU)
  # In a batch, GCC wrongly warns about types in a file's anonymous namespace, as if they were in a header.
  add_compile_options($<$<COMPILE_LANGUAGE:CXX>:-Wno-subobject-linkage>)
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

# Turns the sources of a target into unity batches of up to SIZE files of one folder, or with TOGETHER also of neighbouring
# folders, if they fit in whole: a batch costs a second before its own code begins. A batch includes its files by paths relative
# to the project, so that the compiler cache serves every work tree; CMake's own unity files use absolute paths.
function(batched OUT TARGET SIZE)
  cmake_parse_arguments(ARG "TOGETHER" "" "" ${ARGN})
  set(result ${ARG_UNPARSED_ARGUMENTS})
  if(BATCHES)
    set(result)
    set(folders)
    foreach(file ${ARG_UNPARSED_ARGUMENTS})
      if(file IN_LIST UNBATCHED_SOURCES)
        list(APPEND result ${file})
        continue()
      endif()
      file(RELATIVE_PATH path ${PROJECT_SOURCE_DIR} ${file})
      get_filename_component(folder ${path} DIRECTORY)
      string(REPLACE "/" "_" folder ${folder})
      list(APPEND folders ${folder})
      list(APPEND files_${folder} ${path})
    endforeach()
    list(REMOVE_DUPLICATES folders)
    set(batches)
    set(room 0)
    foreach(folder ${folders})
      list(LENGTH files_${folder} count)
      if(NOT ARG_TOGETHER OR count GREATER room)
        set(room 0)
      endif()
      set(number 0)
      foreach(path ${files_${folder}})
        if(room EQUAL 0)
          set(batch ${folder}_${number})
          list(APPEND batches ${batch})
          math(EXPR number "${number} + 1")
          set(room ${SIZE})
        endif()
        string(APPEND text_${batch} "#include \"${path}\"\n")
        math(EXPR room "${room} - 1")
      endforeach()
    endforeach()
    foreach(batch ${batches})
      set(file ${CMAKE_BINARY_DIR}/batches/${TARGET}/${batch}.cpp)
      file(CONFIGURE OUTPUT ${file} CONTENT "${text_${batch}}" @ONLY)
      list(APPEND result ${file})
    endforeach()
  endif()
  set(${OUT} ${result} PARENT_SCOPE)
endfunction()

# Precompiles the standard headers that nearly every file needs, and the project's headers in the list.
function(use_common_headers TARGET)
  if(BATCHES)
    target_precompile_headers(${TARGET} PRIVATE <algorithm> <cmath> <cstdint> <functional> <map> <memory> <optional> <set>
      <span> <string> <string_view> <unordered_map> <utility> <variant> <vector> ${ARGN})
  endif()
endfunction()

# Compiles a target without optimisation, unless the preset is one for players and benchmarks: optimising the client's
# subsystems and the tests takes longer than it saves when they run.
function(unoptimised TARGET)
  if(NOT CMAKE_CXX_FLAGS MATCHES "-O[23]")
    target_compile_options(${TARGET} PRIVATE -O0)
  endif()
endfunction()

function(link_whole_layers TARGET)
  get_property(layers GLOBAL PROPERTY WHOLE_LAYERS)
  set_property(TARGET ${TARGET} PROPERTY LINK_LIBRARY_OVERRIDE "${layers}")
endfunction()

function(test_program NAME LABEL)
  cmake_parse_arguments(ARG "" "HEADERS_OF" "SOURCES;DEPENDS" ${ARGN})
  if(NOT ARG_SOURCES)
    return()
  endif()
  add_executable(${NAME} ${ARG_SOURCES})
  target_include_directories(${NAME} PRIVATE ${PROJECT_SOURCE_DIR}/tests)
  target_link_libraries(${NAME} PRIVATE ${ARG_DEPENDS} GTest::gmock GTest::gtest GTest::gtest_main)
  link_whole_layers(${NAME})
  if(NOT ARG_HEADERS_OF)
    use_common_headers(${NAME} <gtest/gtest.h>)
  elseif(BATCHES)
    target_precompile_headers(${NAME} REUSE_FROM ${ARG_HEADERS_OF})
  endif()
  add_test(NAME ${NAME} COMMAND ${NAME} --gtest_brief=1 WORKING_DIRECTORY ${PROJECT_SOURCE_DIR})
  set_tests_properties(${NAME} PROPERTIES LABELS "${LABEL}")
endfunction()

# Returns a file that lists the given ones. A command that depends on them also depends on it, so that it runs again after
# one was removed.
function(list_of OUT NAME)
  set(list ${CMAKE_BINARY_DIR}/inputs/${NAME}.txt)
  file(CONFIGURE OUTPUT ${list} CONTENT "${ARGN}" @ONLY) # keeps its time if nothing has changed
  set(${OUT} ${list} PARENT_SCOPE)
endfunction()

# The sources of a layer that tools/generate/NAME.py generates from data/NAME/, or from the layer's DATA folder. With --list
# the script prints their names. Otherwise it writes them to the given folder, except for unchanged files, so that these
# aren't compiled again.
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
  list(FILTER inputs EXCLUDE REGEX "_layout\\.json$") # layouts are only read at run time
  list_of(inputs_list generated-${NAME} ${inputs})
  add_custom_command(OUTPUT ${files}
    COMMAND python3 ${script} ${CMAKE_BINARY_DIR}/generated/${NAME}
    DEPENDS ${script} ${PROJECT_SOURCE_DIR}/tools/generate/tables.py ${inputs} ${inputs_list}
    COMMENT "Generating sources of ${NAME}"
    VERBATIM)
  add_custom_target(generated_${NAME} DEPENDS ${files}) # at once: a layer's own commands wait for the layers below it
  set_property(DIRECTORY ${PROJECT_SOURCE_DIR} APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${script} ${inputs})
  set(${OUT} ${files} PARENT_SCOPE)
endfunction()

function(layer NAME)
  cmake_parse_arguments(ARG "WHOLE;OWN_TESTS;TOGETHER" "" "DEPENDS;LIBS;TEST_LIBS;BENCH_LIBS;DATA;HEADERS" ${ARGN})
  sources_in(sources ${PROJECT_SOURCE_DIR}/src/${NAME})
  if(NOT ARG_DATA)
    set(ARG_DATA data/${NAME})
  endif()
  generated_sources(generated ${NAME} ${ARG_DATA})
  if(ARG_TOGETHER)
    batched(sources ${NAME} 16 ${sources} TOGETHER)
  else()
    batched(sources ${NAME} 12 ${sources})
  endif()
  add_library(${NAME} STATIC ${sources} ${generated})
  target_include_directories(${NAME} PUBLIC ${PROJECT_SOURCE_DIR}/src ${CMAKE_BINARY_DIR}/generated)
  target_link_libraries(${NAME} PUBLIC ${ARG_DEPENDS} PRIVATE ${ARG_LIBS} Threads::Threads)
  use_common_headers(${NAME} ${ARG_HEADERS})
  if(ARG_WHOLE)
    set_property(GLOBAL APPEND PROPERTY WHOLE_LAYERS WHOLE_ARCHIVE,${NAME})
  endif()

  if(NOT ARG_OWN_TESTS)
    sources_in(tests ${PROJECT_SOURCE_DIR}/tests/${NAME})
    test_program(test_${NAME} test SOURCES ${tests} DEPENDS ${NAME} ${ARG_TEST_LIBS})
  endif()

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
    link_whole_layers(bench_${NAME})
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
  batched(sources ${NAME} 12 ${sources})
  add_executable(${NAME} ${sources})
  target_link_libraries(${NAME} PRIVATE ${ARG_DEPENDS} ${ARG_LIBS})
  use_common_headers(${NAME})
  link_whole_layers(${NAME})
endfunction()

# Stops the build if a layer includes a header that it may not use, or if a view, model, controller or step is listed but
# has no class or definition.
function(check_includes)
  file(GLOB_RECURSE files CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/src/*.h ${PROJECT_SOURCE_DIR}/src/*.cpp)
  file(GLOB tables CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/data/framework/*.tsv)
  set(stamp ${CMAKE_BINARY_DIR}/includes.ok)
  add_custom_command(OUTPUT ${stamp}
    COMMAND python3 ${PROJECT_SOURCE_DIR}/tools/check_includes.py
    COMMAND python3 ${PROJECT_SOURCE_DIR}/tools/check_connections.py ${PROJECT_SOURCE_DIR}
    COMMAND ${CMAKE_COMMAND} -E touch ${stamp}
    DEPENDS ${files} ${tables} ${PROJECT_SOURCE_DIR}/CMakeLists.txt
      ${PROJECT_SOURCE_DIR}/tools/check_includes.py ${PROJECT_SOURCE_DIR}/tools/upward_includes.txt
      ${PROJECT_SOURCE_DIR}/tools/check_connections.py
    COMMENT "Checking the layers' includes"
    VERBATIM)
  add_custom_target(includes ALL DEPENDS ${stamp})
endfunction()
