/*
 * Runs a boulder through a cycle of five stages: Armed, Falls, Lies, Rises, Waits, and back to
 * Armed. Update() does the work of the present stage and picks the next one, while land() handles
 * the moment of impact. Velocity.Y is shared by the fall and the rise, so it has to be zero
 * whenever either begins.
 */
#include <algorithm>

#include "core/effects/Bursts.h"
#include "core/player/Player.h"
#include "core/things/Drops.h"
#include "core/things/PickUpableGeneric.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "objects/traps/Traps.h"
#include "state/Motion.h"

namespace {

// A boulder on a chain that comes down on her, lies there for a moment, and is hauled up again. Its row is
// its look.
class FallingRock final : public LevelObject {
 public:
  explicit FallingRock(Vector3 at) : LevelObject("FallingRock", at) {
    Position.Y = Ceiling;
    Size = {22, 16, 18};
  }

  void Update(GameTime time) override {
    // It would come down on her while nothing can hurt her.
    const bool isComing = stage == Stages::Armed || stage == Stages::Falls;
    // Just the stages that threaten her are held up, and a boulder in mid-fall hangs in the air
    // meanwhile. One that lies, rises or waits carries on.
    if (isComing && (Game1::player->RemovePlayerControls || trapsRest())) return;
    const float slow = Game1::TimeDelta;
    switch (stage) {
      case Stages::Armed:
        if (GetDistanceToPlayer() >= 150 || Game1::player->InWater) return;
        // No enter() is needed, as the speed was cleared on the way back to Armed.
        stage = Stages::Falls;
        Game1::playSoundCue(cue::StoneBreaksOff);
        return;
      case Stages::Falls:
        if (Velocity.Y > -14) Velocity.Y -= 0.2f * slow;
        Position.Y += Velocity.Y * slow;
        if (Position.Y <= 0) land();
        return;
      case Stages::Lies:
        if (frameIsOver(slowed(time), 1000)) enter(Stages::Rises);
        // It hurts for as long as it lies there, not just on impact, so walking into it counts
        // too.
        return hurt();
      case Stages::Rises:
        if (Velocity.Y < 8) Velocity.Y += 0.1f * slow;
        // min() makes it stop at exactly Ceiling, and the comparison in the next line relies on
        // that.
        Position.Y = std::min(Position.Y + Velocity.Y * slow, Ceiling);
        if (Position.Y == Ceiling) stage = Stages::Waits;
        return;
      case Stages::Waits:
        if (frameIsOver(slowed(time), 1000)) enter(Stages::Armed);
    }
  }

  void Draw(SpriteBatch& batch) override {
    if (Position.Y >= Ceiling) return;
    const Vector2 rock = standing(Position);
    // Whoever is under it is not before it.
    const Player& raze = *Game1::player;
    // While it comes down or lies on her it is drawn at least 8 in front of her. With the boulder
    // at a Z of 300 and her at 310, the depth is taken from 318. On its way up the usual order
    // holds again.
    const bool isOnHer = stage != Stages::Rises && GetRectangle().Intersects(raze.GetRectangle());
    // It fades over the highest 100: at 750 it is half visible, from 700 down fully.
    const float shows = std::min((Ceiling - Position.Y) / 100, 1.f);  // high rooms lose it in the dark
    const float depth = Zdepth + (isOnHer ? std::max(Position.Z, raze.Position.Z + 8) : Position.Z);
    // The links are 52 apart, 13 pixels at four times their size. The lowest starts 144 above the
    // boulder's place and ends at 92, where the boulder's picture begins (23 * 4).
    for (int link = -12; link < 12; ++link)  // up and out of any picture that shows the boulder
      batch.Draw(Sprite, {.at = rock + Vector2{0, 52 * link - 716},
                          .cell = {0, 0, 10, 13},
                          .colour = Color::White * shows,
                          .origin = {5, 0},
                          .depth = depth - float(link)});
    batch.Draw(Sprite, {.at = rock,
                        .cell = {26 * Row, 13, 26, 30},
                        .colour = Color::White * shows,
                        .origin = {13, 23},
                        .depth = depth});
    const bool fades = stage == Stages::Rises || stage == Stages::Waits;
    // The shadow warns early and leaves soon: in the fall it appears just below 700, in the rise
    // it is gone by 350.
    const float alpha = 0.4f - Position.Y / (fades ? 1000 : 2000);
    if (alpha <= 0.05f) return;
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {0, 43, 26, 13},
                        .colour = Color::White * alpha,
                        .origin = {13, 5},
                        .scale = Position.Y / 150 + 4,
                        .depth = Zdepth + 5});
  }

 private:
  enum class Stages { Armed, Falls, Lies, Rises, Waits };
  static constexpr float Ceiling = 800;

  void enter(Stages next) {
    stage = next;
    // Without this the boulder would start its rise with the speed of its fall, and its next fall
    // with that of its rise.
    Velocity.Y = 0;
  }

  void land() {
    Position.Y = 0;
    enter(Stages::Lies);
    shake(10, 0.97f);
    spawn<T_Shockwave>(Position, 40.f, 30.f, 6, 0.f, 0);
    Game1::playSoundCue(cue::HeavyImpact);
    breakPots(GetRectangle());
    hurt();
  }

  void hurt() const {
    Player& raze = *Game1::player;
    if (GetRectangle().Intersects(raze.GetRectangle())) raze.DamageMe(Position, 1, 8, true);
  }

  Stages stage = Stages::Armed;
};

OBJECT_KIND(FallingRock);

}  // namespace
