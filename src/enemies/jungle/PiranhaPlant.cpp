/*
 * Lets a rooted plant strike with a head on a long neck. StartPosition is the fixed end and
 * Position is the head, so moving the enemy moves the head alone, and the neck is worked out anew
 * from the two whenever it is drawn or dies. Update either lurks, which brings the head home and
 * watches for her, or bites, then holds the head to its leash, moves it and bends the neck.
 * SecondTimer is a wait in ms while it lurks and the number of bites left while it bites. Death
 * leaves the beads as shrinking particles and a stump as scenery.
 */
#include <algorithm>
#include <cmath>
#include <vector>

#include "core/player/Player.h"
#include "core/things/Enemy.h"
#include "core/world/AnimatedTile.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// One of its neck, which shrivels when it is dead.
class P_NeckBead final : public Particle {
 public:
  P_NeckBead(Vector2 at, Texture* sheet, float delay, float depth) : Particle(depth), sheet(sheet) {
    Position = {at.X, 0, at.Y};
    tweener.tween(this, 0.2f, delay).to(Scale, 0).then(this, [this] { Alive = false; });
  }

  void Update(GameTime time) override { tweener.Update(time.seconds * Game1::TimeDelta); }
  void Draw(SpriteBatch& batch) override { draw(batch, sheet, 0, lying(Position), Scale, Zdepth); }

  static void draw(SpriteBatch& batch, Texture* sheet, int hurt, Vector2 at, float scale, float depth) {
    batch.Draw(sheet,
               {.at = at, .cell = {156, 28 + hurt, 8, 8}, .origin = {4, 4}, .scale = scale, .depth = depth});
  }

 private:
  Texture* sheet;
};

// Its root is fast in the ground, but its neck is long: the head shoots out, bites three times and withdraws.
class PiranhaPlant final : public Enemy {
 public:
  explicit PiranhaPlant(Vector3 at) : Enemy("PiranhaPlant", at) {
    Health = 5;
    Size = {12, 16, 10};
    FrameSize = {26, 24};
    Center = {13, 13};
    DamageOffset = 24;
    CollisionInts.clear();  // the head reaches over what would stop a walker
    stopsAtScenery = false;
    SecondTimer = Game1::Next(1500);
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    const int ms = slowed(time);
    if ((rootTimer += ms) > 1000) {
      rootTimer = 0;
      rootFrame = !rootFrame;
    }
    if (isBiting)
      bite(ms);
    else
      lurk(ms);
    const Vector2 home = lying(StartPosition);
    // The leash is a circle round StartPosition: a head 250 away is put back to 220 in the same
    // direction. The move comes after this, so the head may be one step beyond until the next
    // update.
    if (Vector2::Distance(lying(Position), home) > Leash) {
      const Vector2 end = home + home.DirectionTo(lying(Position)) * Leash;
      Position = {end.X, StartPosition.Y, end.Y};
    }
    PositionPlusVelocities(0.4f);
    // Here the side changes only while the neck is straight, since a change in mid-bend would flip
    // the arch across. The bend shifts by at most 0.1 an update, so from straight to full takes
    // ten.
    if (bend == 0) bendsRight = rootPoint().X > Position.X;
    bend += std::clamp(neededBend() - bend, -0.1f, 0.1f);
    BaseUpdate(time.ms, -1);
  }

  void CollisionPlayer() override {
    // bite then counts down to -1 and withdraws instead of lunging again. snap comes through here,
    // too, so a bite that meets her ends the series.
    if (isBiting) SecondTimer = 0;  // this was enough
    Enemy::CollisionPlayer();
  }
  void Die() override {
    if (!Alive) return;
    Enemy::Die();
    const std::vector<Vector2> beads = neck(standing(Position));
    // The delay grows from the head to the root: with ten beads the last starts to shrink after
    // 0.03 s and the first after 0.3 s.
    for (size_t i = 0; i < beads.size(); ++i)
      spawn<P_NeckBead>(beads[i], Sprite, 0.03f * float(beads.size() - i), neckDepth(i));
    const Vector2 corner = lying(StartPosition) - Vector2{44, 4};
    AnimTile& stump = Game1::CurrentLevel->placeScenery("jungles/piranhaPlant-22x14x1", corner, 4);
    stump.additionalZdepth = Game1::RandomFloat(1, 999, 1000);
  }

  void Draw(SpriteBatch& batch) override {
    const Vector2 root = lying(rootPoint());
    batch.Draw(Sprite,
               {.at = root, .cell = {156, rootFrame * 14, 22, 14}, .origin = {11, 7}, .depth = Zdepth + 10});
    // Whoever stands below its head it bites from above: the head is then held higher, and before her.
    const Vector3 her = Game1::player->Position;
    const float out = Vector2::Distance(lying(Position), lying(StartPosition));
    // The lift is capped by how far the head is out, so at home it isn't raised at all. With her
    // 50 below it, a head 20 out rises by 20, and one 100 out by 32.
    const float raised = std::clamp(her.Z - Position.Z, 0.f, std::min(out, 32.f));
    const Vector2 place = standing(Position) - Vector2{0, raised};
    const bool isOverHer = raised > 0 && GetDistanceToPlayer() < 150;
    const float depth = Zdepth + (isOverHer ? her.Z + 11 : Position.Z);
    const std::vector<Vector2> beads = neck(place);
    for (size_t i = 0; i < beads.size(); ++i)
      P_NeckBead::draw(batch, Sprite, DamageHeight, beads[i], 4, Zdepth + neckDepth(i));
    DrawCall head{.at = place,
                  .cell = {Frame * 26, DamageHeight, 26, 24},
                  .rotation = rotation,
                  .origin = Center,
                  .scale = Scale,
                  .depth = std::max(depth, Zdepth + neckDepth(beads.size()))};
    batch.Draw(Sprite, head);
    head.at = lying(Position) + Vector2{0, 8};
    head.colour = Color::Black * 0.3f;
    head.depth = Zdepth + 5;
    batch.Draw(Sprite, head);
  }

 private:
  static constexpr float Leash = 220;
  static constexpr int Reach = 200;
  static constexpr int Shut = 4;  // the first frame with closed jaws

  Vector3 rootPoint() const { return StartPosition + Vector3{0, 0, 24}; }

  // A head that looks towards its root must not swallow its own neck.
  float neededBend() const {
    constexpr float Jaws = 24;
    const Vector2 look = Game1::AngleToVector(rotation), way = lying(rootPoint()) - lying(Position);
    const float inFront = way.X * look.X + way.Y * look.Y;
    // With the root 24 or less in front of the head the neck stays straight, at 36 it bends by
    // half, and from 48 on fully. A root behind the head gives a negative number and so 0.
    return std::clamp((inFront - Jaws) / Jaws, 0.f, 1.f);
  }
  // From the root to its head, or around that to the back of it.
  std::vector<Vector2> neck(Vector2 head) const {
    constexpr float Bead = 16, Around = 88, Back = 36;
    const Vector2 root = lying(rootPoint()), look = Game1::AngleToVector(rotation);
    const bool looksAside = std::abs(look.X) > std::abs(look.Y);
    const Vector2 around = looksAside ? Vector2{0, -Around} : Vector2{bendsRight ? Around : -Around, 0};
    std::vector<Vector2> beads{root};
    for (float part = 0; part < 1; part += 1 / 64.f) {
      // A straight line plus half a sine wave, which is nothing at both ends and greatest in the
      // middle, 88 aside at full bend. The 64 samples merely trace the curve: a bead is added when
      // a sample is 16 or more from the last bead, and is set exactly 16 on.
      const Vector2 at = root + (head - look * (Back * bend) - root) * part +
                         around * (bend * std::sin(MathHelper::Pi * part));
      if (Vector2::Distance(beads.back(), at) >= Bead)
        beads.push_back(beads.back() + beads.back().DirectionTo(at) * Bead);
    }
    return beads;
  }
  // It arches over what stands between its ends, but never before her, as the head does.
  float neckDepth(size_t bead) const {
    return std::max(Position.Z, rootPoint().Z) + 0.016f * float(bead) - 10;
  }

  void lurk(int ms) {
    VelocityToZero(0.2f);
    if (!timeIsUp(ms)) return;
    const Vector2 home = lying(StartPosition);
    if (Vector2::Distance(lying(Game1::player->Position), lying(rootPoint())) < Reach) {
      isBiting = true;
      SecondTimer = 3;
      lunge();
    } else if (Vector2::Distance(lying(Position), home) <= 3) {
      Position = StartPosition;
      Velocity = {};
      rotation = 0;
    } else {
      const Vector2 way = lying(Position).DirectionTo(home) * 2;
      Velocity = {way.X, 0, way.Y};
    }
  }
  void lunge() {
    Frame = Timer = 0;
    Velocity = GetVelocityToPlayer(4.5f);
    rotation = nearestQuarter(GetRotationToPlayer());
    bendsRight = rootPoint().X > Position.X;
    bend = neededBend();
  }
  void bite(int ms) {
    VelocityToZero(0.1f);
    if (!frameIsOver(ms, 80)) return;
    if (Frame == 1) Game1::playSoundCue(cue::AnchorDrops, Position);
    if (++Frame == Shut) snap();
    // Holds the shut jaws half a second longer, except at the last bite or when she has been hit.
    if (Frame == 5 && SecondTimer > 1) Timer = -500;
    if (Frame <= 5) return;
    Frame = 0;
    // Starting from 3, this allows two more lunges after the first. Reach is measured from the
    // head here, but from the root in lurk.
    if (--SecondTimer > 0 && GetDistanceToPlayer() <= Reach) return lunge();
    isBiting = false;
    Velocity = {};
    SecondTimer = Game1::Next(500, 1000);
  }

  // Its jaws are longer than its head.
  void snap() {
    const Vector2 jaws = lying(Position).DirectionTo(lying(Game1::player->Position)) * 40;
    if (meetsPlayer({jaws.X, 0, jaws.Y})) CollisionPlayer();
  }

  bool isBiting = false;
  int rootFrame = 0, rootTimer = 0;
  float rotation = 0;
  float bend = 0;           // of its neck, from 0 to 1
  bool bendsRight = false;  // as long as it does
};

ENEMY_KIND(PiranhaPlant);

}  // namespace
