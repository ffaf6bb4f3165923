# With TOGETHER the sources of an area, which is a folder with those in it, are compiled in a few groups: all of them take half as
# long, a single one longer. So do the build folders that ./play and ./test make; see tools/setup.sh. Names must not clash within an
# area.
option(TOGETHER "Compile sources together" OFF)

# `most` tells how many sources a group may have. Fewer are quicker done by many cores, more by a few.
function(tarvex_together target most)
  if(NOT TOGETHER)
    return()
  endif()
  get_target_property(sources ${target} SOURCES)
  foreach(source ${sources})
    if(source MATCHES "_lessons?.cpp$") # each has short names of its own for the places of its screens
      set_source_files_properties(${source} PROPERTIES SKIP_UNITY_BUILD_INCLUSION ON)
      continue()
    endif()
    file(RELATIVE_PATH area ${CMAKE_SOURCE_DIR} ${source})
    string(REGEX MATCH "^(src/game/battle|[a-z]+/[a-z]+)/([a-z_]+/)?" area ${area})
    string(MAKE_C_IDENTIFIER ${area} area)
    list(APPEND areas ${area})
    list(APPEND ${area} ${source})
  endforeach()
  list(REMOVE_DUPLICATES areas)
  foreach(area ${areas})
    list(LENGTH ${area} count)
    math(EXPR groups "(${count} + ${most} - 1) / ${most}")
    set(place 0)
    foreach(source ${${area}})
      math(EXPR group "${place} * ${groups} / ${count}")
      math(EXPR place "${place} + 1")
      set_source_files_properties(${source} PROPERTIES UNITY_GROUP ${area}${group})
    endforeach()
  endforeach()
  set_target_properties(${target} PROPERTIES UNITY_BUILD ON UNITY_BUILD_MODE GROUP)
  target_compile_options(${target} PRIVATE -Wno-subobject-linkage) # every source seems to be a header
endfunction()
