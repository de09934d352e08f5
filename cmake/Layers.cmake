# layer(): one static library a folder, with its tests. program(): one executable a folder.
include(GoogleTest)
enable_testing()

# The empty source lets a folder without .cpp files be a library.
set(empty_source ${CMAKE_BINARY_DIR}/empty.cpp)
file(CONFIGURE OUTPUT ${empty_source} CONTENT "")

# The checkout for file(GLOB), which takes a bracket in its path for a pattern.
string(REPLACE "[" "[[]" glob_root ${CMAKE_SOURCE_DIR})

# What every test is compiled with. Unoptimised, and with the test library's header precompiled, a test takes
# half the time to build.
add_library(test_settings INTERFACE)
target_link_libraries(test_settings INTERFACE GTest::gmock)
target_include_directories(test_settings INTERFACE ${CMAKE_SOURCE_DIR}/tests)
target_compile_options(test_settings INTERFACE -O0)

# One precompiled header serves all tests, another one everything else. Both hold what nearly every file reads.
set(common_headers
  <algorithm> <array> <atomic> <chrono> <cmath> <cstdint> <cstring> <functional> <map> <memory> <mutex>
  <optional> <span> <stdexcept> <string> <string_view> <thread> <tuple> <type_traits> <unordered_map>
  <unordered_set> <utility> <variant> <vector> <fmt/format.h> <base/Event.h> <base/Value.h>)
add_library(precompiled STATIC ${empty_source})
target_link_libraries(precompiled PRIVATE fmt::fmt glm::glm)
target_include_directories(precompiled PRIVATE ${CMAKE_BINARY_DIR}/include/base)
target_precompile_headers(precompiled PRIVATE ${common_headers})
add_library(precompiled_test STATIC ${empty_source})
target_link_libraries(precompiled_test PRIVATE fmt::fmt glm::glm test_settings)
target_include_directories(precompiled_test PRIVATE ${CMAKE_BINARY_DIR}/include/base)
target_precompile_headers(precompiled_test PRIVATE ${common_headers} <gmock/gmock.h>)

# When one of these headers is compiled anew, the compiler cache must look at all that it is made of. Else it
# would look only at the old result, and give that of another change.
if(CMAKE_CXX_COMPILER_LAUNCHER)
  set_target_properties(precompiled precompiled_test PROPERTIES
    CXX_COMPILER_LAUNCHER "env;CCACHE_DEPEND=1;${CMAKE_CXX_COMPILER_LAUNCHER}")
endif()

# Sets `result` to the files below `folder` that match `pattern`, leaving out the subfolders given after it.
function(find_sources result folder pattern)
  file(GLOB_RECURSE files CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR} ${glob_root}/${folder}/${pattern})
  foreach(subfolder IN LISTS ARGN)
    list(FILTER files EXCLUDE REGEX "^${folder}/${subfolder}/")
  endforeach()
  set(${result} ${files} PARENT_SCOPE)
endfunction()

# Links layers whole: classes register themselves in static initialisers, which a linker would drop.
function(use_layers target)
  foreach(layer IN LISTS ARGN)
    string(REPLACE / _ name ${layer})
    target_link_libraries(${target} PUBLIC $<LINK_LIBRARY:WHOLE_ARCHIVE,${name}>)
  endforeach()
endfunction()

# Puts the folder into an include folder that holds this layer alone, so that #include "core/Timer.h" works for
# its users only.
function(publish_headers target folder)
  set(root ${CMAKE_BINARY_DIR}/include/${target})
  if(ARGN)
    file(MAKE_DIRECTORY ${root}/${folder})
    file(GLOB entries CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR}/${folder} ${glob_root}/${folder}/*)
    list(REMOVE_ITEM entries ${ARGN})
    foreach(entry IN LISTS entries)
      file(CREATE_LINK ${CMAKE_SOURCE_DIR}/${folder}/${entry} ${root}/${folder}/${entry} SYMBOLIC)
    endforeach()
  else()
    cmake_path(GET folder PARENT_PATH parent)
    file(MAKE_DIRECTORY ${root}/${parent})
    file(CREATE_LINK ${CMAKE_SOURCE_DIR}/${folder} ${root}/${folder} SYMBOLIC)
  endif()
  target_include_directories(${target} PUBLIC ${root})
endfunction()

add_library(test_main OBJECT tests/support/Main.cpp)
target_link_libraries(test_main PRIVATE test_settings)

# A program that runs these test files on a layer.
function(test_program name layer)
  add_executable(${name}_test ${ARGN})
  target_precompile_headers(${name}_test REUSE_FROM precompiled_test)
  target_link_libraries(${name}_test PRIVATE test_settings test_main)
  use_layers(${name}_test ${layer})
endfunction()

function(layer folder)
  cmake_parse_arguments(arg "" "" "WITH;USES;WITHOUT;PACKAGES" ${ARGN})
  string(REPLACE / _ name ${folder})

  file(REMOVE_RECURSE ${CMAKE_BINARY_DIR}/include/${name})
  foreach(part IN LISTS folder arg_WITH)
    find_sources(found ${part} *.cpp ${arg_WITHOUT})
    list(APPEND sources ${found})
    find_sources(found tests/${part} *Test.cpp ${arg_WITHOUT})
    list(APPEND tests ${found})
  endforeach()
  add_library(${name} STATIC ${sources} ${empty_source})
  target_precompile_headers(${name} REUSE_FROM precompiled)
  target_link_libraries(${name} PUBLIC ${arg_PACKAGES})
  use_layers(${name} ${arg_USES})
  foreach(part IN LISTS folder arg_WITH)
    publish_headers(${name} ${part} ${arg_WITHOUT})
  endforeach()

  if(tests)
    test_program(${name} ${folder} ${tests})
    add_test(NAME ${name} COMMAND ${name}_test WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
  endif()
endfunction()

function(program name)
  cmake_parse_arguments(arg "" "FOLDER" "USES;PACKAGES" ${ARGN})
  find_sources(sources ${arg_FOLDER} *.cpp)
  if(sources)
    add_executable(${name} ${sources})
    target_precompile_headers(${name} REUSE_FROM precompiled)
    target_include_directories(${name} PRIVATE ${CMAKE_SOURCE_DIR}/${arg_FOLDER})
    target_link_libraries(${name} PRIVATE ${arg_PACKAGES})
    use_layers(${name} ${arg_USES})
  endif()
endfunction()
