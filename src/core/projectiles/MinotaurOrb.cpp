#include <cmath>

#include "core/effects/Dust.h"
#include "core/player/Player.h"
#include "core/projectiles/EnemyShot.h"
#include "core/projectiles/Orb.h"
#include "core/projectiles/Shots.h"
#include "core/things/Enemy.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// The magic of the minotaur king: a sword that sweeps round a point, a spear, or a ball that he throws three
// times before it returns to him. Each takes shape first, and harms nobody until then.
class B_MKOrb final : public EnemyShot {
 public:
  // A spear without a velocity turns to her and flies at her; the fast one does so at nearly twice the speed.
  enum Kinds { Sword = 1, Spear, Ball, FastSpear = 9 };

  // `fists`: where he holds the sword in each eighth of its turn, from the middle of that, if it goes left.
  B_MKOrb(Vector3 at, int kind, Vector3 velocity, const Vector2* fists)
      : EnemyShot({at.X, 32, at.Z}, velocity, 16), speed(kind == FastSpear ? 14 : 8), fists(fists) {
    Size.Y = 14;
    Row = kind == FastSpear ? int(Spear) : kind;
    turnsToHer = Row == Spear && velocity == Vector3{};
    Rotation = Row == Spear && !turnsToHer ? Rotation + MathHelper::Pi : 0;  // it is drawn pointing down
    tweener.tween(this, 0.1f).to(Scale, 5).reflect().forever();
    Game1::playSoundCue(cue::BoltStrikes);
    Game1::makeParticleExplosion(Position, {228, 103, 255}, 10, 20, 0.5f);
    middle = lying(Position) + Vector2{0, Radius};
  }

  bool fliesDuringTalk() const override { return true; }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    if (Stopped) return Die();
    if (Frame < Shaped) {
      if (frameIsOver(time, 80) && ++Frame == Shaped) begin();
      return;
    }
    shed();
    if (Row == Sword)
      swing();
    else if (Row == Spear)
      flyStraight();
    else
      whirl(slowed(time));
    if (!Alive || hasStruck || !meetsPlayer(MissesRolling)) return;
    // On foot he stops laughing when his ball has hit; with wings he throws the second all the same.
    if (Row == Ball && king() && king()->is("BossMinoKing")) tellKing();
    if (Row != Sword) return hitPlayer(behind(), 2);
    hasStruck = true;  // and it swings on
    Game1::player->DamageMe(behind(), 2, 8, false);
  }

  void Die() override {
    if (!Alive) return;
    Alive = false;
    flashOut(Position);
    orbSparks(Position, Violet, 8);
  }

  void Draw(SpriteBatch& batch) override {
    constexpr int Top[] = {822, 876, 768};
    // A spear from afar stays behind whoever stands before its farther end, or it would lie over his face.
    const bool fromHisHand = Row != Spear || turnsToHer;
    const float before = fromHisHand ? 300 : -27 * Scale * std::abs(std::cos(Rotation));
    const DrawCall shape{.at = standing(Position) + fromPath(),
                         .cell = {696 + 26 * Frame, Top[Row - 1], 26, 54},
                         .colour = Color::White * Alpha,
                         .rotation = Rotation,
                         .origin = {13, 27},
                         .scale = Scale,
                         .effects = Se,
                         .depth = Zdepth + Position.Z + before};
    batch.Draw(Game1::masterTileset, shape);
    if (!fists || Frame < 2) return;  // at first it is a ball in his hand
    DrawCall grip = shape;
    grip.at = fist();
    grip.cell = {674, 774, 12, 12};
    grip.origin = {6, 6};
    grip.scale = 4;
    grip.depth += 1;
    batch.Draw(Game1::masterTileset, grip);
  }
  void Draw_Lights(SpriteBatch& batch) override { drawBoltLight(batch, *this, fromPath()); }

 private:
  static constexpr int Shaped = 5;
  static constexpr Color Violet{176, 72, 199};
  static constexpr int Throws = 3;

  void begin() {
    aim = GetRotationToPlayer();
    if (turnsToHer) Velocity = GetVelocityToPlayer(speed);
    if (Row == Ball) speed = 12;
  }
  Vector2 fist() const {
    const Vector2 held = fists[Direction];
    return middle + Vector2{Velocity.X > 0 ? -held.X : held.X, held.Y};
  }
  // How far off its path it is seen: its hilt stays in his fist.
  Vector2 fromPath() const {
    constexpr float Hilt[] = {5, 5, 11, 19, 19, 19};  // from the middle of each picture
    if (!fists) return {};
    return fist() + Game1::AngleToVector(Rotation) * (Hilt[Frame] * Scale) - standing(Position);
  }
  void shed() const {
    const Vector2 off = fromPath();
    for (int i = 0; i < 2; ++i) {
      const Vector3 offset{Game1::Next(-28, 28), 0, Game1::Next(-28, 28)};
      const Vector3 drift{Game1::RandomFloat(-200, 200, 100), Game1::RandomFloat(20, 200, 100),
                          Game1::RandomFloat(-100, 100, 100)};
      spawn<P_Dust>(Position + offset + Vector3{off.X, 0, off.Y}, drift, Vector3{2, 0, 2}, Violet,
                    P_Dust::Square);
    }
  }
  void moveTo(Vector2 place) {
    Position.X = place.X;
    Position.Z = place.Y;
  }

  // Most of the way round, ever slower.
  void swing() {
    constexpr float End = 5 * MathHelper::PiOver4;
    Rotation = MathHelper::Lerp(Rotation, Velocity.X * End, 0.05f * Game1::TimeDelta);
    Direction = toInt(std::round(std::abs(Rotation) / MathHelper::PiOver4));
    moveTo(middle + Game1::AngleToVector(Rotation) * Radius);
    if (std::abs(Rotation) > End - 0.07f) Die();
  }

  void flyStraight() {
    const float wanted = aim + MathHelper::Pi;
    if (turnsToHer && Rotation != wanted) {
      Rotation = MathHelper::Lerp(Rotation, wanted, 0.3f);
      if (std::abs(Rotation - wanted) < 0.12f) Rotation = wanted;
      return;
    }
    Position.X += Velocity.X * Game1::TimeDelta;
    Position.Z += Velocity.Z * Game1::TimeDelta;
  }

  void whirl(int ms) {
    if ((spinTimer += ms) > 40) {
      spinTimer = 0;
      Rotation += MathHelper::PiOver4;
    }
    if ((whooshTimer += ms) > 250) {
      whooshTimer = 0;
      Game1::playSoundCue("slash_5");
    }
    const Enemy* thrower = king();
    if (thrown == Throws)
      aim = Game1::VectorToAngle(thrower ? lying(thrower->Position - Position) : Vector2{});
    const Vector2 way = Game1::AngleToVector(aim) * speed;
    Velocity = {way.X, 0, way.Y};
    Position += Velocity * Game1::TimeDelta;
    if (thrown == Throws) {
      if (!thrower || Vector2::Distance(lying(Position), lying(thrower->Position)) < 48) return comeHome();
    } else if (speed > 2) {
      speed -= 0.15f;
    } else {
      ++thrown;
      speed = 12;
      aim = GetRotationToPlayer();
    }
    Player& raze = *Game1::player;
    if (Vector2::Distance(lying(Position), lying(raze.Position)) < 48)
      raze.DamageMe({Position.X, 0, Position.Z}, 2, 8, false);
  }
  void comeHome() {
    Alive = false;
    Game1::playSoundCue(cue::WoodGives);
    tellKing();
  }

  static Enemy* king() {
    for (Enemy* enemy : Game1::CurrentLevel->Enemies)
      if (enemy->Name.starts_with("BossMinoKing")) return enemy;
    return nullptr;
  }
  // He waits for his ball.
  static void tellKing() {
    if (Enemy* thrower = king()) thrower->SecondTimer = 99;
  }

  static constexpr float Radius = 130;  // of the sword's sweep

  float speed;
  const Vector2* fists;
  bool turnsToHer;
  float aim = 0;
  Vector2 middle;  // of the sweep
  bool hasStruck = false;
  int thrown = 0;  // times that the ball has turned round
  int spinTimer = 0, whooshTimer = 0;
};

}  // namespace

Projectile& shots::B_MKOrb(Vector3 at, int kind, Vector3 velocity, const Vector2* fists) {
  return shoot<::B_MKOrb>(at, kind, velocity, fists);
}
