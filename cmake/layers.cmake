# The folders of the game and of the mapper stand in an order: each includes only from itself and from those
# before it. src/README.md tells why. Run from the top: cmake -P cmake/layers.cmake
cmake_minimum_required(VERSION 3.25)

# `start` is what the paths of includes begin with, before the layer's name.
function(check_layers folder start)
  file(GLOB present RELATIVE ${CMAKE_SOURCE_DIR}/${folder} ${folder}/*)
  list(REMOVE_ITEM present ${ARGN} main.cpp README.md)
  if(present)
    message(SEND_ERROR "${folder}/${present} is in no layer")
  endif()
  set(above ${ARGN})
  foreach(layer ${ARGN})
    list(POP_FRONT above)
    list(JOIN above "|" any)
    file(GLOB_RECURSE files ${folder}/${layer}/*.h ${folder}/${layer}/*.cpp)
    foreach(file ${files})
      file(STRINGS ${file} lines REGEX "^#include \"(${start}(${any})|\\.\\.)/")
      foreach(line ${lines})
        message(SEND_ERROR "${file}: ${line} reaches up from ${layer}")
      endforeach()
    endforeach()
  endforeach()
endfunction()

check_layers(src "" platform framework state services core objects enemies story game)
check_layers(tools/mapper mapper/ masks text map painting draft checks)
