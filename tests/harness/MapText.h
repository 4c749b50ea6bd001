/*
 * Puts together the XML of a level: text() writes the tile layer five times, then the collision
 * layer, then four object groups, empty ones included.
 */
#pragma once

#include <string>

// A level of 2 x 2 tiles, and the places where a test puts something else.
struct MapText {
  std::string layer = R"(<layer name="x" width="2" height="2"><data><tile gid="61"/><tile gid="2147483710"/>)"
                      R"(<tile/><tile gid="3601"/></data></layer>)";
  // Copied when the struct is made, so a later change to layer does not reach it.
  std::string collision = layer;
  std::string scenery, lights, objects, enemies;

  std::string text() const {
    std::string all = "<?xml version=\"1.0\"?><map><a/><a/><!-- a note --><a/><a/>";
    for (int i = 0; i < 5; ++i) all += layer;
    all += collision;
    // The groups carry no names, so only their order tells them apart.
    for (const std::string* group : {&scenery, &lights, &objects, &enemies})
      all += "<objectgroup>" + *group + "</objectgroup>";
    return all + "</map>";
  }
};

inline std::string thing(const char* name, const char* place, const char* key, const char* value) {
  return std::string("<object name=\"") + name + "\" " + place + "><properties><property name=\"" + key +
         "\" value=\"" + value + "\"/></properties></object>";
}
