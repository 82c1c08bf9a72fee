# What the program is made of, as lines of name=version. They are packaged with the content, and the analytics client
# tells them at every start.

set(generated_resources ${PROJECT_BINARY_DIR}/generated_resources)

set(version_header ${PROJECT_SOURCE_DIR}/src/engine/device/device.h)
set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${version_header})
file(STRINGS ${version_header} application_version REGEX "application_version = ")
string(REGEX MATCH "[0-9]+(\\.[0-9]+)+" application_version "${application_version}")

# Adds a line to `list` for everything that the pattern finds in a folder of src/. What is ours has the game's version.
function(add_own_versions list folder pattern prefix)
  set(root ${PROJECT_SOURCE_DIR}/src/${folder})
  file(GLOB names CONFIGURE_DEPENDS RELATIVE ${root} ${root}/${pattern})
  list(TRANSFORM names REPLACE "^([^.]+).*$" "${prefix}\\1=${application_version}")
  set(${list} ${${list}} ${names} PARENT_SCOPE)
endfunction()

function(write_version_list name)
  list(JOIN ARGN "\n" lines)
  file(CONFIGURE OUTPUT ${generated_resources}/RuntimeParameters/${name}.txt CONTENT "${lines}\n")
endfunction()

function(write_version_lists)
  set(libraries "[Libraries]")
  add_own_versions(libraries library * "")
  write_version_list(_SubmodulesInfo_ ${libraries})

  set(packages "[Packages]")
  foreach(package IN LISTS ARGN)
    list(APPEND packages "${package}=${PLATFORM_${package}_VERSION}")
  endforeach()
  list(APPEND packages "[Engine]")
  add_own_versions(packages engine * com.engine.modules.)
  write_version_list(_ExternalEnginePackagesInfo_ ${packages})

  set(ports "[Ports to other companies]")
  add_own_versions(ports engine/outside *.h "")
  write_version_list(_ExternalModulesInfo_ ${ports})
endfunction()
