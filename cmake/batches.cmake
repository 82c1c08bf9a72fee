# Most of what a source costs is the headers that it reads, and neighbours read the same ones. So the sources of a
# folder are compiled as one batch, and file-local names must differ among them.
#
# A batch is kept small enough for an edit to stay quick. Which batch a file is in depends on its own folder only, so a
# new file leaves all other folders in the compiler's cache.

set(most_in_a_batch 7)
# Windows are full of bindings, which cost the compiler most.
set(most_in_a_batch_of_windows 3)

# Adds a file that includes `ARGN` to the list `batches`. Its text is the same in every checkout.
function(write_batch name)
  list(TRANSFORM ARGN REPLACE "^(.+)$" "#include \"\\1\"\n" OUTPUT_VARIABLE lines)
  string(JOIN "" text ${lines})
  set(batch ${PROJECT_BINARY_DIR}/batches/${name}.cpp)
  file(CONFIGURE OUTPUT ${batch} CONTENT "${text}")
  set(batches ${batches} ${batch} PARENT_SCOPE)
endfunction()

# Sets `result` to what is compiled in place of all sources below src/<storey>.
function(batches_of storey result)
  set(root ${PROJECT_SOURCE_DIR}/src)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS RELATIVE ${root} ${root}/${storey}/*.cpp)
  if(NOT BATCHES)
    list(TRANSFORM sources PREPEND ${root}/ OUTPUT_VARIABLE ${result})
    return(PROPAGATE ${result})
  endif()

  list(TRANSFORM sources REPLACE "/[^/]*$" "" OUTPUT_VARIABLE folders)
  list(REMOVE_DUPLICATES folders)
  set(batches "")
  foreach(folder IN LISTS folders)
    set(own ${sources})
    list(FILTER own INCLUDE REGEX "^${folder}/[^/]*$")
    set(most ${most_in_a_batch})
    if(folder MATCHES "^game/(screens|feature_windows)")
      set(most ${most_in_a_batch_of_windows})
    endif()
    # As few batches as will do, of equal size.
    list(LENGTH own count)
    math(EXPR parts "(${count} + ${most} - 1) / ${most}")
    foreach(part RANGE 1 ${parts})
      math(EXPR first "${count} * (${part} - 1) / ${parts}")
      math(EXPR length "${count} * ${part} / ${parts} - ${first}")
      list(SUBLIST own ${first} ${length} members)
      write_batch(${folder}.${part} ${members})
    endforeach()
  endforeach()
  set(${result} ${batches} PARENT_SCOPE)
endfunction()
