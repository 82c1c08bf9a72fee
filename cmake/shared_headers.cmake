# Precompiled headers that all checkouts share.
#
# A precompiled header holds the path of its source, and the compiler cache looks at its bytes: made inside a checkout,
# it would keep every other checkout from using the cache. So it is made outside, once, in a folder that is named by a
# digest of all that goes into it.

if(DEFINED ENV{XDG_CACHE_HOME})
  set(shared_headers_folder $ENV{XDG_CACHE_HOME}/number_grove/headers)
elseif(DEFINED ENV{HOME})
  set(shared_headers_folder $ENV{HOME}/.cache/number_grove/headers)
else()
  set(shared_headers_folder ${PROJECT_BINARY_DIR}/headers)
endif()

# Whoever links with `target` is compiled with these flags, and with these headers parsed already.
function(add_shared_headers target)
  cmake_parse_arguments(PARSE_ARGV 1 shared "" "" "HEADERS;FLAGS")
  set(text "")
  foreach(header IN LISTS shared_HEADERS)
    file(READ ${header} part)
    string(APPEND text "${part}")
  endforeach()
  set(compile ${CMAKE_CXX_COMPILER} -std=c++20 ${shared_FLAGS} -x c++-header)
  file(WRITE ${PROJECT_BINARY_DIR}/${target}.h "${text}")
  # With the text of the system's headers, so that an update of those is noticed.
  execute_process(COMMAND ${compile} -E -P ${PROJECT_BINARY_DIR}/${target}.h OUTPUT_VARIABLE expanded
    COMMAND_ERROR_IS_FATAL ANY)
  string(SHA1 digest "${compile}${CMAKE_CXX_COMPILER_VERSION}${expanded}")

  set(folder ${shared_headers_folder}/${digest})
  file(LOCK ${folder} DIRECTORY GUARD FUNCTION)
  if(NOT EXISTS ${folder}/headers.pch)
    file(WRITE ${folder}/headers.h "${text}")
    execute_process(COMMAND ${compile} -fpch-instantiate-templates -Xclang -fno-pch-timestamp headers.h -o headers.pch
      WORKING_DIRECTORY ${folder} COMMAND_ERROR_IS_FATAL ANY)
  endif()
  set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${shared_HEADERS} ${folder}/headers.pch)

  add_library(${target} INTERFACE)
  target_compile_options(${target} INTERFACE ${shared_FLAGS} "SHELL:-Xclang -include-pch -Xclang ${folder}/headers.pch"
    "SHELL:-Xclang -fno-pch-timestamp")
endfunction()
