# Compiler settings that hold for every target.
set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)

if(NOT CMAKE_BUILD_TYPE)
  set(CMAKE_BUILD_TYPE Release)
endif()

# Layers and tests are compiled in groups of files, which halves the time of a whole build. Whoever changes
# single files again and again turns it off.
option(CMAKE_UNITY_BUILD "Compile several files at once" ON)

add_compile_options(
  -Wall -Wextra -Wnon-virtual-dtor -Woverloaded-virtual -Wsuggest-override
  -Wno-missing-field-initializers
  # Battles must replay bit for bit on every machine.
  -ffp-contract=off -fwrapv)
if(CMAKE_CXX_COMPILER_ID STREQUAL GNU)
  add_compile_options(
    -Wno-restrict # reports std::string's own code
    -Wno-subobject-linkage) # takes the .cpp files of a group for headers
endif()

add_link_options(-rdynamic) # function names for the stacks in the log

set(ORVAN_SANITIZE "" CACHE STRING "Sanitizers to build with, as for -fsanitize=")
if(ORVAN_SANITIZE)
  add_compile_options(-fsanitize=${ORVAN_SANITIZE} -fno-sanitize-recover=all -fno-omit-frame-pointer)
  # Checks that the address sanitizer and the run-time types make needless; they double the build's time.
  add_compile_options(-fno-sanitize=vptr,null,alignment)
  add_link_options(-fsanitize=${ORVAN_SANITIZE})
  add_compile_definitions(_GLIBCXX_ASSERTIONS)
  if(CMAKE_CXX_COMPILER_ID STREQUAL GNU)
    add_compile_options(-Wno-maybe-uninitialized) # unreliable in instrumented code
  endif()
endif()

# The compiler cache has to be able to write. In a path with a space it would mix up the sources of checkouts.
find_program(CCACHE ccache)
if(CCACHE AND NOT CMAKE_SOURCE_DIR MATCHES " ")
  file(WRITE ${CMAKE_BINARY_DIR}/try.cpp "")
  execute_process(COMMAND env CCACHE_RECACHE=1 ${CCACHE} ${CMAKE_CXX_COMPILER} -c try.cpp
    WORKING_DIRECTORY ${CMAKE_BINARY_DIR} RESULT_VARIABLE cache_failure ERROR_QUIET)
endif()
if(cache_failure STREQUAL 0)
  # Paths relative to the build folder let several build folders share the cache.
  set(CMAKE_CXX_COMPILER_LAUNCHER
    env CCACHE_SLOPPINESS=pch_defines,time_macros CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1
    CCACHE_INODECACHE=1 ${CCACHE})
  if(CMAKE_CXX_COMPILER_ID STREQUAL GNU)
    add_compile_options(-fpch-preprocess)
  endif()
endif()
