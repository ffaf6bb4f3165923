# With TOGETHER the sources of a folder are compiled a dozen at a time: all of them take half as long, a single one longer. So do the
# build folders that ./play and ./test make; see tools/setup.sh. Names must not clash within a folder.
option(TOGETHER "Compile sources together" OFF)

function(tarvex_together target)
  if(NOT TOGETHER)
    return()
  endif()
  get_target_property(sources ${target} SOURCES)
  foreach(source ${sources})
    if(source MATCHES "_lessons?.cpp$") # each has short names of its own for the places of its screens
      set_source_files_properties(${source} PROPERTIES SKIP_UNITY_BUILD_INCLUSION ON)
      continue()
    endif()
    get_filename_component(folder ${source} DIRECTORY)
    file(RELATIVE_PATH folder ${CMAKE_SOURCE_DIR} ${folder})
    string(MAKE_C_IDENTIFIER ${folder} folder)
    math(EXPR place "${${folder}} + 0")
    math(EXPR ${folder} "${place} + 1")
    math(EXPR dozen "${place} / 12")
    set_source_files_properties(${source} PROPERTIES UNITY_GROUP ${folder}_${dozen})
  endforeach()
  set_target_properties(${target} PROPERTIES UNITY_BUILD ON UNITY_BUILD_MODE GROUP)
  target_compile_options(${target} PRIVATE -Wno-subobject-linkage) # every source seems to be a header
endfunction()
