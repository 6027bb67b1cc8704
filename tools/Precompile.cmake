# precompile(NAME HEADER...): headers of libraries that nearly every file of a target includes, compiled once for all who
# link NAME. It halves the time of a small file. None of the game's own headers: they change too often.
#
# CMake can do this too, but writes the path of the work tree into the result, and then no tree can take from the cache
# what another one compiled. Here nothing tells them apart: hence the borrowed main file, which is nearly empty.
function(precompile name)
  string(TOUPPER "${CMAKE_BUILD_TYPE}" type)
  separate_arguments(flags UNIX_COMMAND "${CMAKE_CXX_FLAGS} ${CMAKE_CXX_FLAGS_${type}}")
  get_directory_property(options COMPILE_OPTIONS)
  list(FILTER options EXCLUDE REGEX "^-ffile-prefix-map")
  list(TRANSFORM ARGN PREPEND "-include;" OUTPUT_VARIABLE headers)

  add_custom_command(OUTPUT ${CMAKE_BINARY_DIR}/${name}.pch
                     COMMAND ${CMAKE_CXX_COMPILER} ${flags} ${options} -std=c++20 -Xclang -fno-pch-timestamp
                             ${headers} -x c++-header /usr/include/stdc-predef.h -o ${name}.pch
                             -MD -MF ${name}.pch.d
                     DEPFILE ${CMAKE_BINARY_DIR}/${name}.pch.d
                     WORKING_DIRECTORY ${CMAKE_BINARY_DIR}
                     COMMENT "Precompiling ${name}.pch" VERBATIM)
  add_custom_target(precompile_${name} DEPENDS ${CMAKE_BINARY_DIR}/${name}.pch)
  add_library(${name} INTERFACE)
  add_dependencies(${name} precompile_${name})
  target_compile_options(${name} INTERFACE "SHELL:-include-pch ${name}.pch")
endfunction()
