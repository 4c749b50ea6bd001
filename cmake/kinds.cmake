# Lists the kinds that the sources under SOURCES register, for KindName and the mapper. LIST is touched only
# when it changes, as the whole game is built anew then.
cmake_minimum_required(VERSION 3.25)

file(GLOB_RECURSE files ${SOURCES}/*.cpp)
foreach(file ${files})
  file(STRINGS ${file} lines REGEX "^(OBJECT|ENEMY)_KIND")
  foreach(line ${lines})
    string(REGEX MATCH "^([A-Z]+)_KIND\\((.+)\\)" found ${line})
    list(APPEND ${CMAKE_MATCH_1} "    \"${CMAKE_MATCH_2}\",\n")
  endforeach()
endforeach()
foreach(group OBJECT ENEMY)
  list(SORT ${group})
  list(JOIN ${group} "" ${group})
endforeach()
file(CONFIGURE OUTPUT ${LIST} CONTENT [[
#pragma once

#include <string_view>

inline constexpr std::string_view objectKinds[] = {
@OBJECT@};
inline constexpr std::string_view enemyKinds[] = {
@ENEMY@};
]])
