# Builds the packaged assets for the given programs, which find them as assets/ beside or above themselves. They consist of
# data/assets/, the models and sounds made from data/art/ and data/sounds/, the UI packages, and the configuration.
# "Assets/Res/FGUI/Hall/Hall.json" is a location in them.
function(packaged_assets)
  set(root ${PROJECT_SOURCE_DIR})
  set(folder ${CMAKE_BINARY_DIR}/assets)
  set(configuration ${CMAKE_BINARY_DIR}/data/config)
  set(battle ${CMAKE_BINARY_DIR}/data/battle)
  file(GLOB_RECURSE files CONFIGURE_DEPENDS ${root}/data/ui/* ${root}/data/assets/*)
  list_of(files_list assets ${files})
  set(art ${CMAKE_BINARY_DIR}/data/art)
  file(GLOB_RECURSE art_sources CONFIGURE_DEPENDS ${root}/data/art/*.py ${root}/tools/art/*.py ${root}/data/battletables/*.json)
  list_of(art_list art ${art_sources})
  add_custom_command(OUTPUT ${art}.made
    COMMAND ${CMAKE_COMMAND} -E rm -rf ${art}
    COMMAND python3 -B ${root}/tools/art ${root}/data/art ${art}
    COMMAND ${CMAKE_COMMAND} -E touch ${art}.made
    DEPENDS ${art_sources} ${art_list}
    COMMENT "Making models and effects"
    VERBATIM)
  set(sounds ${CMAKE_BINARY_DIR}/data/sounds)
  file(GLOB sound_sources CONFIGURE_DEPENDS ${root}/data/sounds/*.py)
  add_custom_command(OUTPUT ${sounds}.made
    COMMAND ${CMAKE_COMMAND} -E rm -rf ${sounds}
    COMMAND python3 -B ${root}/tools/art ${root}/data/sounds ${sounds}
    COMMAND ${CMAKE_COMMAND} -E touch ${sounds}.made
    DEPENDS ${sound_sources} ${root}/tools/art/synth.py ${root}/tools/art/assets.py
    COMMENT "Synthesising sounds and music"
    VERBATIM)
  set(clips ${CMAKE_BINARY_DIR}/data/clips)
  add_executable(clips ${root}/tools/clips/main.cpp)
  target_link_libraries(clips PRIVATE theoraenc theoradec vorbisenc vorbis ogg)
  add_custom_command(OUTPUT ${clips}.made
    COMMAND clips ${clips}
    COMMAND ${CMAKE_COMMAND} -E touch ${clips}.made
    DEPENDS clips
    COMMENT "Making the sample videos"
    VERBATIM)
  add_custom_command(OUTPUT ${folder}/made
    COMMAND ${CMAKE_COMMAND} -E rm -rf ${folder}
    COMMAND ${CMAKE_COMMAND} -E copy_directory ${art} ${folder}
    COMMAND ${CMAKE_COMMAND} -E copy_directory ${sounds} ${folder}
    COMMAND ${CMAKE_COMMAND} -E copy_directory ${root}/data/assets ${folder}
    COMMAND ${CMAKE_COMMAND} -E copy_directory ${root}/data/ui ${folder}/Res/FGUI
    COMMAND ${CMAKE_COMMAND} -E copy_directory ${clips} ${folder}/VideoClips
    COMMAND python3 ${root}/tools/package_configuration.py ${configuration} ${battle} ${folder}/Res/Configs
    COMMAND ${CMAKE_COMMAND} -E touch ${folder}/made
    DEPENDS ${files} ${files_list} ${art}.made ${sounds}.made ${clips}.made ${configuration}/manifest.json ${battle}/tables.json ${root}/tools/package_configuration.py
    COMMENT "Putting the assets together"
    VERBATIM)
  add_custom_target(assets ALL
    COMMAND python3 ${root}/tools/build_info.py ${folder}/BuildInfo/gitinfo.json
    COMMAND ${root}/tools/icons ${folder}/Res/FGUI/Theme/Icons.json
    DEPENDS ${folder}/made
    VERBATIM)
  add_test(NAME assets COMMAND python3 ${root}/tools/check_assets.py ${CMAKE_BINARY_DIR})
  foreach(program ${ARGN})
    add_dependencies(${program} assets)
  endforeach()
endfunction()
