# Every folder below src/<storey> is a room. Its files are found by themselves: a new file needs no entry here.

add_library(build_settings INTERFACE)
target_include_directories(build_settings INTERFACE ${PROJECT_SOURCE_DIR}/src)
target_compile_options(build_settings INTERFACE
  -Wall -Wextra -Wno-unused-parameter -Wno-missing-field-initializers
  -ffp-contract=off -fno-fast-math $<$<BOOL:${STRICT}>:-Werror>)
if(SANITIZE)
  target_compile_options(build_settings INTERFACE -fsanitize=address,undefined -fno-sanitize-recover=undefined
    -fno-omit-frame-pointer)
  target_link_options(build_settings INTERFACE -fsanitize=address,undefined)
endif()

# The standard library is parsed once for the whole program.
add_library(shared_headers OBJECT ${PROJECT_SOURCE_DIR}/cmake/shared_headers.cpp)
target_precompile_headers(shared_headers PRIVATE ${PROJECT_SOURCE_DIR}/cmake/shared_headers.h)
target_link_libraries(shared_headers PRIVATE build_settings)
target_compile_options(shared_headers PRIVATE -Xclang -fno-pch-timestamp)

function(use_shared_headers target)
  target_precompile_headers(${target} REUSE_FROM shared_headers)
  target_compile_options(${target} PRIVATE -Xclang -fno-pch-timestamp)
endfunction()

# So is what all tests need. Paths are compiled once, so that other checkouts can share the rest of the cache.
function(add_test_headers)
  add_library(test_headers STATIC ${PROJECT_SOURCE_DIR}/cmake/test_folders.cpp)
  target_precompile_headers(test_headers PRIVATE ${PROJECT_SOURCE_DIR}/cmake/test_headers.h)
  target_link_libraries(test_headers PUBLIC build_settings GTest::gmock GTest::gtest_main)
  target_compile_options(test_headers PRIVATE -Xclang -fno-pch-timestamp)
  set_source_files_properties(${PROJECT_SOURCE_DIR}/cmake/test_folders.cpp PROPERTIES COMPILE_DEFINITIONS
    "SOURCE_FOLDER_TEXT=\"${PROJECT_SOURCE_DIR}\";CONTENT_FOLDER_TEXT=\"${PROJECT_BINARY_DIR}/content\"")
endfunction()

function(add_storey name)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/src/${name}/*.cpp)
  add_library(${name} STATIC ${sources})
  target_link_libraries(${name} PUBLIC build_settings ${ARGN})
  use_shared_headers(${name})
endfunction()

# Content is built from the types of the whole game: only tests and benchmarks that open it wait for that.
function(wait_for_content target)
  foreach(source IN LISTS ARGN)
    file(STRINGS ${source} uses_content REGEX CONTENT_FOLDER LIMIT_COUNT 1)
    if(uses_content)
      add_dependencies(${target} content)
    endif()
  endforeach()
endfunction()

# tests/<storey>/<room>/*.cpp becomes the program test_<storey>_<room>.
function(add_room_tests folder)
  find_package(GTest REQUIRED)
  add_test_headers()
  # What a graphics driver keeps would count as leaked once the driver is unloaded.
  if(SANITIZE)
    set(driver_stays ";LD_PRELOAD=libEGL.so.1")
  endif()
  file(GLOB rooms CONFIGURE_DEPENDS LIST_DIRECTORIES true ${PROJECT_SOURCE_DIR}/${folder}/*/*)
  foreach(room IN LISTS rooms)
    if(IS_DIRECTORY ${room})
      file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${room}/*.cpp)
      if(sources)
        cmake_path(GET room FILENAME room_name)
        cmake_path(GET room PARENT_PATH parent)
        cmake_path(GET parent FILENAME storey)
        set(target test_${storey}_${room_name})
        add_executable(${target} ${sources})
        if(storey STREQUAL "tools")
          target_link_libraries(${target} PRIVATE game ${room_name}_parts test_headers)
        else()
          target_link_libraries(${target} PRIVATE ${storey} test_headers)
        endif()
        target_include_directories(${target} PRIVATE ${PROJECT_SOURCE_DIR})
        target_precompile_headers(${target} REUSE_FROM test_headers)
        target_compile_options(${target} PRIVATE -Xclang -fno-pch-timestamp)
        wait_for_content(${target} ${sources})
        add_test(NAME ${storey}/${room_name} COMMAND ${target} --gtest_brief=1)
        set_tests_properties(${storey}/${room_name} PROPERTIES TIMEOUT 600
          ENVIRONMENT "SDL_VIDEODRIVER=offscreen;SDL_AUDIODRIVER=dummy${driver_stays}")
      endif()
    endif()
  endforeach()
endfunction()

# bench/<storey>/<name>.cpp becomes the program bench_<name>.
function(add_benchmarks folder)
  find_package(benchmark REQUIRED)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/${folder}/*.cpp)
  foreach(source IN LISTS sources)
    cmake_path(GET source STEM name)
    cmake_path(GET source PARENT_PATH parent)
    cmake_path(GET parent FILENAME storey)
    add_executable(bench_${name} EXCLUDE_FROM_ALL ${source})
    target_link_libraries(bench_${name} PRIVATE ${storey} benchmark::benchmark benchmark::benchmark_main)
    target_include_directories(bench_${name} PRIVATE ${PROJECT_SOURCE_DIR})
    target_compile_definitions(bench_${name} PRIVATE CONTENT_FOLDER="${PROJECT_BINARY_DIR}/content")
    use_shared_headers(bench_${name})
    wait_for_content(bench_${name} ${source})
    list(APPEND benchmarks bench_${name})
  endforeach()
  add_custom_target(benchmarks DEPENDS ${benchmarks})
endfunction()
