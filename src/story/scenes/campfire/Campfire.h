#pragma once

#include "core/scenes/CutScene.h"

// The scenes by the fire, where grandfather tells and the children interrupt him.
class Campfire : public CutScene {
 protected:
  Campfire();

  void clouds();
  void patter();  // small feet, until the scene's tweens are finished
  void landsOn(Puppet&);
  static void leaveFor(std::string_view level);

  Puppet *grandpa, *lily, *zavud;
};
