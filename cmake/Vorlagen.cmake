# A database that comes with the program, in the folder "Vorlagen" beside it: made by a tool, from the tables
# that follow.
function(add_delivered_database name tool)
    set(file ${CMAKE_BINARY_DIR}/Vorlagen/${name}.sdb)
    add_custom_command(OUTPUT ${file}
        COMMAND ${tool} ${file} ${ARGN}
        DEPENDS ${tool} ${ARGN} VERBATIM)
    add_custom_target(database_${name} ALL DEPENDS ${file})
    foreach(user tollwick zephon test_forms test_business_conversion test_business_exchange
                 test_business_masterdata test_business_firm test_views_exchange test_views_journeys
                 test_views_masterdata test_views_trips test_app)
        if(TARGET ${user})
            add_dependencies(${user} database_${name})
        endif()
    endforeach()
    install(FILES ${file} DESTINATION ${PLACE}/Vorlagen)
endfunction()
