#include "objects/traps/lasers/Beam.h"

#include <algorithm>

#include "effects/Dust.h"
#include "effects/GroundMarks.h"
#include "framework/SpriteBatch.h"
#include "game/Game1.h"

namespace beam {

constexpr float Longest = 500;
int growth() { return toInt(32 * Game1::TimeDelta); }

}  // namespace beam

Beam::Beam() { tweener.tween(this, 0.05f).to(pulse, 0.4f).ease(Ease::SineInOut).forever().reflect(); }

bool Beam::follow(Vector2 from, Vector2 to, int ms) {
  end = to;
  if (!isOut()) return false;
  rotation = Game1::VectorToAngle(end - from);
  if (Vector2::Distance(from, end) > beam::Longest)
    end = from + Game1::AngleToVector(rotation) * beam::Longest;
  wanted = toInt(Vector2::Distance(from, end));
  // It may also have to become shorter, when whoever it follows comes near.
  length = std::min(length + beam::growth(), wanted);
  if (length == wanted) touchGround();
  if ((buzzTimer += ms) <= 225) return false;
  buzzTimer = 0;
  Game1::playSoundCue("blank123");
  return true;
}

bool Beam::drawIn() {
  length -= beam::growth();
  if (length > 0) return false;
  goOut();
  return true;
}

void Beam::touchGround() {
  for (int i = 0; i < 2; ++i) {
    const Vector3 at{end.X + Game1::Next(-12, 12), 0, end.Y + Game1::Next(-12, 12)};
    const Vector3 drift{Game1::RandomFloat(-200, 200, 100), Game1::RandomFloat(20, 200, 100),
                        Game1::RandomFloat(-100, 100, 100)};
    spawn<P_Dust>(at, drift, Vector3{2, 0, 2}, Color::White, P_Dust::Square);
  }
  scorches = !scorches;
  if (!scorches && age > 1250) spawn<ScorchMark>(Vector3{end.X, 0, end.Y});
}

void Beam::Draw(SpriteBatch& batch, Vector2 from, float width, float depth) const {
  if (isOut()) draw(batch, from, width, depth, false);
}

void Beam::Draw_Lights(SpriteBatch& batch, Vector2 from, float width) const {
  if (isOut()) draw(batch, from, width, 1, true);
}

void Beam::draw(SpriteBatch& batch, Vector2 from, float width, float depth, bool light) const {
  const Color colour = light ? Color::White * 0.4f : Color::White;
  batch.Draw(Game1::masterTileset, {.at = from,
                                    .cell = light ? Rectangle{886, 270, 18, 1} : Rectangle{874, 266, 12, 1},
                                    .colour = colour,
                                    .rotation = rotation,
                                    .origin = {light ? 9 : 6, 1},
                                    .scale = 1,
                                    .depth = depth,
                                    .stretch = {pulse + width, length}});
  const float over = light ? depth : depth + 1;
  batch.Draw(Game1::masterTileset, {.at = from,
                                    .cell = light ? Rectangle{886, 262, 18, 8} : Rectangle{874, 262, 12, 4},
                                    .colour = colour,
                                    .rotation = rotation + MathHelper::Pi,
                                    .origin = light ? Vector2{9, 8} : Vector2{6, 4},
                                    .scale = 1,
                                    .depth = over,
                                    .stretch = {pulse + width, 4}});
  if (length < wanted) return;
  batch.Draw(Game1::masterTileset, {.at = end,
                                    .cell = {858, 262, 16, 16},
                                    .colour = light ? Color::White * 0.3f : Color::White,
                                    .origin = {8, 8},
                                    .scale = pulse * 2 + width,
                                    .depth = over});
}
