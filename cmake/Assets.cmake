# What is packaged with a program: the build's assets/, which the program finds beside or above itself. Locations like
# "Assets/Res/FGUI/Hall/Hall.json" lie in it.
function(packaged_assets)
  set(folder ${CMAKE_BINARY_DIR}/assets/Res/FGUI)
  set(icons ${PROJECT_SOURCE_DIR}/build/art/node_modules/@iconify-json/game-icons/icons.json)
  file(GLOB_RECURSE files CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/data/ui/*)
  set(copy_icons)
  if(EXISTS ${icons}) # tools/setup installs them where it can
    set(copy_icons COMMAND ${CMAKE_COMMAND} -E copy ${icons} ${folder}/Theme/Icons.json)
  endif()
  add_custom_command(OUTPUT ${CMAKE_BINARY_DIR}/assets/made
    COMMAND ${CMAKE_COMMAND} -E rm -rf ${folder}
    COMMAND ${CMAKE_COMMAND} -E copy_directory ${PROJECT_SOURCE_DIR}/data/ui ${folder}
    ${copy_icons}
    COMMAND ${CMAKE_COMMAND} -E touch ${CMAKE_BINARY_DIR}/assets/made
    DEPENDS ${files}
    COMMENT "Putting the assets together")
  add_custom_target(assets ALL DEPENDS ${CMAKE_BINARY_DIR}/assets/made)
  foreach(program ${ARGN})
    add_dependencies(${program} assets)
  endforeach()
endfunction()
