# `cmake --install build --prefix FOLDER` puts the built game into the folder, where it needs neither the checkout nor
# the build. The desktop finds it, and opens its links with it, when the folder is one of its own: ~/.local, /usr/local.

install(TARGETS number_grove RUNTIME DESTINATION bin)
install(DIRECTORY ${PROJECT_BINARY_DIR}/content DESTINATION share/number_grove)
install(FILES NOTICES.txt DESTINATION share/doc/number_grove)
install(FILES content/resources/WindowIcon.svg DESTINATION share/icons/hicolor/scalable/apps RENAME number_grove.svg)

# The entry names the program with its whole path, which is known only now: not every desktop looks where it lies.
install(CODE "set(source \"${PROJECT_SOURCE_DIR}\")\nset(build \"${PROJECT_BINARY_DIR}\")")
install(CODE [=[
  get_filename_component(program "${CMAKE_INSTALL_PREFIX}/bin/number_grove" ABSOLUTE)
  if(NOT program MATCHES "^[A-Za-z0-9/._+-]+$")
    string(REGEX REPLACE "([\"`$\\])" "\\\\\\\\\\1" program "${program}")
    set(program "\"${program}\"")
  endif()
  if(program MATCHES "%")
    # A percent sign is written twice. Some desktops then fail to find the program, unless another one starts it.
    string(REPLACE "%" "%%" program "env ${program}")
  endif()
  configure_file("${source}/cmake/number_grove.desktop.in" "${build}/number_grove.desktop" @ONLY)
]=])
install(FILES ${PROJECT_BINARY_DIR}/number_grove.desktop DESTINATION share/applications)
install(CODE [=[
  if(NOT DEFINED ENV{DESTDIR})
    execute_process(COMMAND update-desktop-database -q "${CMAKE_INSTALL_PREFIX}/share/applications" ERROR_QUIET)
  endif()
]=])
