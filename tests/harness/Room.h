#pragma once

#include <vector>

#include "core/effects/Particle.h"
#include "core/player/Player.h"
#include "core/projectiles/Projectile.h"
#include "core/text/Dialoguer.h"
#include "core/text/Narratorer.h"
#include "core/things/Enemy.h"
#include "core/things/LevelObject.h"
#include "core/ui/GUI.h"
#include "core/world/Camera.h"
#include "core/world/CameraController.h"
#include "core/world/ControllerShake.h"
#include "core/world/FadeController.h"
#include "core/world/Level.h"
#include "framework/List.h"
#include "platform/Pad.h"
#include "state/Achievements.h"
#include "state/Game1.h"
#include "state/Globaler.h"
#include "state/SoundControl.h"

// An empty level of 20 by 20 cells with the real heroine in its middle, played by pressing buttons. Nothing
// is drawn, and nobody speaks.
struct Room {
  explicit Room(const char* name = "room.tmx") {
    static ContentManager content;
    static Achievements_Steam achievements;
    Game1::content = &content;
    Game1::Achievementer = &achievements;
    renew(Game1::Gui);
    renew(Game1::Globals);
    Game1::Globals->MainQuestObjective = Globaler::jungles_talkToGruff;  // she can die from here on
    renew(Game1::Camera, 1280, 720);
    renew(Game1::CamController);
    renew(Game1::fadeController);
    renew(Game1::ControllerShaker);
    renew(Game1::Dialoger);
    renew(Game1::Narrator);
    renew(Game1::SControl);
    renew(Game1::SControl2);
    Game1::CurrentLevel = Lifetime::make<Level>(name, 20, 20);
    Game1::LevelName = name;
    Game1::FadeAlpha = 0;
    renew(Game1::player);
    raze().Position = {640, 0, 640};
    raze().ClearPlayer();
  }

  // What an earlier room has left goes as in a new game.
  template <class Thing, class... Args>
  static void renew(Thing*& slot, Args... args) {
    Lifetime::retire(slot);
    slot = new Thing(args...);
  }

  Player& raze() { return *Game1::player; }
  Level& level() { return *Game1::CurrentLevel; }

  // So many updates with these buttons held from the first one on; then they are let go.
  void play(int updates, const std::vector<Pad::Button>& held = {}) {
    for (Pad::Button button : held) Pad::press(button);
    for (int i = 0; i < updates; ++i) update();
    for (Pad::Button button : held) Pad::release(button);
  }

  void update() {
    GameTime time;
    raze().Update(time);
    Game1::Particles.walk([&](const Ref<Particle>& particle) {
      particle->Update(time);
      return particle->Alive;
    });
    Game1::Projectiles.walk([&](const Ref<Projectile>& shot) {
      shot->Update(time);
      return shot->Alive;
    });
    level().LevelObjects.walk([&](LevelObject* thing) {
      thing->Update(time);
      return thing->Alive;
    });
    level().Enemies.walk([&](Enemy* enemy) {
      enemy->Update(time);
      return enemy->Alive;
    });
    Pad::nextFrame();
  }

  void ground(int column, int row, int code) { level().Grid_Collision.set(row, column, code); }

  template <class Thing>
  Thing& place(Vector3 at) {
    Thing* thing = Lifetime::make<Thing>(at);
    if constexpr (std::is_base_of_v<Enemy, Thing>)
      level().Enemies.add(thing);
    else
      level().LevelObjects.add(thing);
    return *thing;
  }
};
