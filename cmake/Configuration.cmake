# The sample configuration: data/config/ as the archives that the client loads, in the build's data/config/. They are
# there before the programs of the list are built.
function(sample_configuration)
  set(folder ${CMAKE_BINARY_DIR}/data/config)
  file(GLOB_RECURSE rows CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/data/config/*.json ${PROJECT_SOURCE_DIR}/data/schema/*.json)
  add_custom_command(OUTPUT ${folder}/manifest.json
    COMMAND python3 ${PROJECT_SOURCE_DIR}/tools/config_source.py data/schema data/config ${folder}/json
    COMMAND config_tool ${folder}
    WORKING_DIRECTORY ${PROJECT_SOURCE_DIR}
    DEPENDS ${rows} ${PROJECT_SOURCE_DIR}/tools/config_source.py config_tool
    COMMENT "Making the configuration from data/config")
  add_custom_target(data ALL DEPENDS ${folder}/manifest.json)
  foreach(program ${ARGN})
    if(TARGET ${program})
      add_dependencies(${program} data)
    endif()
  endforeach()
endfunction()
