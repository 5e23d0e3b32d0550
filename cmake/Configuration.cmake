# Builds the sample world for the given programs. data/config/ becomes the archives that the client loads, in the build's
# data/config/. data/battletables/ becomes the battle's own tables, maps and behaviour trees, in its data/battle/.
function(sample_configuration)
  set(folder ${CMAKE_BINARY_DIR}/data)
  set(root ${PROJECT_SOURCE_DIR})
  file(GLOB_RECURSE rows CONFIGURE_DEPENDS ${root}/data/config/*.json ${root}/data/schema/*.json)
  list_of(rows_list configuration ${rows})
  add_custom_command(OUTPUT ${folder}/config/manifest.json
    COMMAND python3 ${root}/tools/config_source.py data/schema data/config ${folder}/config/json
    COMMAND config_tool ${folder}/config
    WORKING_DIRECTORY ${root}
    DEPENDS ${rows} ${rows_list} ${root}/tools/config_source.py ${root}/tools/config_rules.py
            ${root}/tools/config_trades.py ${root}/tools/config_worth.py ${root}/tools/source_errors.py config_tool
    COMMENT "Making the configuration from data/config"
    VERBATIM)
  # The records are declared in C++.
  file(GLOB_RECURSE tables CONFIGURE_DEPENDS ${root}/data/battletables/* ${root}/src/battle/config/*.h)
  list_of(tables_list battletables ${tables})
  add_custom_command(OUTPUT ${folder}/battle/tables.json
    COMMAND python3 ${root}/tools/battle_source.py data/schema ${folder}/config/json ${folder}/battle
    WORKING_DIRECTORY ${root}
    DEPENDS ${tables} ${tables_list} ${root}/tools/battle_source.py ${root}/tools/source_errors.py ${root}/src/battle/sparks/TriggerParam.h
            ${root}/src/battle/creatures/CreatureTypes.h ${folder}/config/manifest.json
    COMMENT "Making the battle's tables from data/battletables"
    VERBATIM)
  add_custom_target(data ALL DEPENDS ${folder}/battle/tables.json)
  foreach(program ${ARGN})
    add_dependencies(${program} data)
  endforeach()
endfunction()
