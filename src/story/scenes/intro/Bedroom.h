#pragma once

#include <initializer_list>
#include <string_view>

#include "core/scenes/CutScene.h"
#include "core/text/Narratorer.h"

class LevelObject;

// Raze's bedroom, in which two mornings of the story begin.
class Bedroom : public CutScene {
 protected:
  enum { Middle = Narratorer::Middle, Left = 9, Right = 3 };  // where the narrators' bubbles hang

  // Black, and nobody about but who the scene brings in.
  explicit Bedroom(Vector3 grandmaAt);

  void sleeps(Puppet& child, Puppet& sheet);  // and the sheet lies under whoever sleeps
  void openEyes(std::initializer_list<Puppet*> children);
  void hopsOffBed(Puppet& child, Action lands);
  void landsOnFloor(Puppet&, std::string_view look);  // the animation that follows
  // Raze is free to go; the beds stay as they are, and so does Grandma, who is returned.
  LevelObject& end(std::initializer_list<Puppet*> sheets);

  Puppet* lily = puppet("lily", {192, 0, 164});
  Puppet* bedSheetLily = puppet("bedSheet", {192, 0, 256});
  Puppet* grandma;
};
