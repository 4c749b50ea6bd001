/*
 * Runs what the tournament fighters have in common: the walk to the mark, the wait there, the
 * report of their fall, and the drawing of body and shadow. Size.Y is the switch. Update reads it
 * anew each time, changes it from WalksOut to Waits on arrival, and starts fighting once other
 * code has given it another height.
 */
#include "enemies/tournament/Opponent.h"

#include <algorithm>

#include "core/player/Player.h"
#include "core/scenes/Steps.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

Opponent::Opponent(std::string name, Vector3 at) : Enemy(std::move(name), at) {
  drops = None;
  Se = SpriteEffects::FlipHorizontally;
}

void Opponent::Update(GameTime time) {
  constexpr Vector3 Mark{880, 0, 512};
  tweener.Update(time.seconds * Game1::TimeDelta);
  const int ms = slowed(time);
  const int task = toInt(Size.Y);
  if (task == Waits) {
    wait(ms);
  } else if (task == WalksOut) {
    walk(ms);
    // Only the direction is taken from the mark; the step is 3 long in each update, whatever the
    // time passed. Arrival within 7 is wider than a step, so he cannot keep stepping over the
    // mark.
    const Vector2 way = Game1::AngleToVector(Game1::VectorToAngle(lying(Mark) - lying(Position))) * 3;
    Position += Vector3{way.X, 0, way.Y};
    turnTo({way.X, 0, way.Y});
    if (DistanceTo(Mark) <= 7) {
      Size.Y = Waits;
      Frame = 0;
      TextureOffset = {};
    }
  } else {
    fight(ms);
  }
  BaseUpdate(time.ms, -1);
}

void Opponent::Die() {
  // Keeps a second call from reporting the same fall to the scene again.
  if (!Alive) return;
  Enemy::Die();
  steps::CS_Tournament::opponentFalls();
}

void Opponent::wait(int) { Frame = 0; }

void Opponent::strike(float force) const { Game1::player->DamageMe(Position, 1, force, false); }

void Opponent::hopBack(float force) {
  Velocity = GetVelocityToPlayer(-force);
  // Set after the line above, which replaces the whole vector.
  Velocity.Y = 5;
  Game1::makeLandDust(Position, 1);
  facePlayer();
}

void Opponent::draw(SpriteBatch& batch, const Look& body, const Look& shadow, float shadowDepth,
                    bool grows) const {
  // He comes out of the depth of the tent: at first he is small, and in its shade.
  const float out = toInt(Size.Y) == WalksOut ? std::clamp((Position.Z - Doorway.Z) / 60, 0.f, 1.f) : 1;
  // At Z 314, halfway through the 60 behind the doorway, out is 0.5: he is drawn at 0.725 of his
  // size and with a light of about 153.
  const float near = 0.45f + 0.55f * out;
  const std::uint8_t light = toInt(255 * (0.2f + 0.8f * out));
  batch.Draw(Sprite, {.at = standing({Position.X, Position.Y * near, Position.Z}),
                      .cell = {body.cell.X, body.cell.Y, body.frame.X, body.frame.Y},
                      .colour = {light, light, light},
                      .origin = body.origin,
                      .scale = Scale * near,
                      .effects = Se,
                      .depth = Zdepth + Position.Z});
  batch.Draw(Sprite, {.at = lying(Position),
                      .cell = {shadow.cell.X, shadow.cell.Y, shadow.frame.X, shadow.frame.Y},
                      .colour = Color::White * 0.3f,
                      .origin = shadow.origin,
                      .scale = Scale * near + (grows ? Position.Y / 50 : 0),
                      .effects = Se,
                      .depth = Zdepth + shadowDepth});
}
