/*
 * A solid thing drawn from the strip that Row picks, 32 high each, on which both touch and blows
 * are answered here without moving or removing it.
 */
#include "core/things/LevelObject.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

namespace {

// A thing that only stands there, and takes hits without end.
class InfoItem final : public LevelObject {
 public:
  explicit InfoItem(Vector3 at) : LevelObject("InfoItem", at) {
    Size = {16, 16, 8};
    Center = {16, 24};
    Collidable = Breakable = true;
    Health = 10;
  }

  // Empty on purpose of replacing the base's answer: touching it has no effect from this side.
  void onCollision(Axis, Player&) override {}
  // Health may fall below zero; nothing in this class acts on it.
  void WeaponCollision(int damage, WeaponTypes) override { Health -= damage; }

  void Draw(SpriteBatch& batch) override {
    batch.Draw(Sprite, {.at = standing(Position),
                        .cell = {0, 32 * Row, 32, 32},
                        .origin = Center,
                        .depth = Position.Z + 0.101f});
  }
};

OBJECT_KIND(InfoItem);

}  // namespace
