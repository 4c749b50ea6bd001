/*
 * Goes through a ring of five moves, which idles() starts one after the other: chasing arms,
 * sucking, a swim, a flood and a dive. While the body swims to a target, MoveMe stops Timer and
 * play(), so an attack begins only on arrival. The arms are enemies of their own; the boss sets
 * them on a ring around itself and tells them when to sink, chase, roam or rise. Once under water
 * it stays there until LowerRise() is called. Health can't run out before the second dive; after
 * that reels(), falls() and leavesReward() belong to its end.
 */
#include <cmath>
#include <vector>

#include "core/effects/Dust.h"
#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/projectiles/Shots.h"
#include "core/things/Find.h"
#include "core/things/Steps.h"
#include "core/world/Camera.h"
#include "core/world/FadeController.h"
#include "enemies/bosses/Boss.h"
#include "enemies/bosses/OctopusArm.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Globaler.h"
#include "state/Motion.h"

namespace {

// The pirates' pet. It sends its arms after her, sucks in whatever is near (a bomb does it no good), floods
// the room and dives, until all pipes are shut.
class BossOctopus final : public Boss {
 public:
  explicit BossOctopus(Vector3 at) : Boss("BossOctopus", at) {
    Health = 70;
    Size = {32, 30, 28};
    FrameSize = {64, 48};
    Center = {32, 29};
    Zdepth += 28;
    DamageOffset = 144;
    Row = Dives;
    Frame = 3;
    // Seven arms stand 360 / 7, about 51 degrees, apart. Each goes into arms for its orders and
    // into the level's Enemies as well. onRing() needs Position and armDistAway, which are both
    // set before this body runs.
    for (int i = 0; i < 7; ++i) {
      const float angle = float(i) * Apart;
      arms.push_back(Lifetime::make<OctopusArm>(onRing(angle), angle));
      Game1::CurrentLevel->Enemies.add(arms.back());
    }
  }

  void StartFight() override { start(Animations::Idle, Rests); }

  void LowerRise() {
    // Only a boss that is diving or has dived can come up; at other times the call does nothing. A
    // dive that isn't finished is turned round from frame 4.
    if (animation != Animations::GoDown && animation != Animations::UnderWater) return;
    start(Animations::ComeUp, Dives, 4);
    // From -500 to the limit of 100 the head waits about 600 ms, while the splash is already to be
    // seen.
    Timer = -500;
    breaksSurface();
    for (OctopusArm* arm : arms) arm->Animation = Arm::LowerArm;
  }

  bool CanAttack() override {
    return animation != Animations::ComeUp && animation != Animations::GoDown &&
           animation != Animations::UnderWater;
  }
  // Takes 1 to 5 from Health and ignores where the blow came from and its force. The 399 or 400
  // set here lies under the limit of 559, so this method alone doesn't bar the next blow. Whether
  // it dies is decided in Update.
  void DamageMe(Vector3, int damage, float) override {
    if (damage < 1 || DamageTimer > 559) return;
    DamageTimer = damage == 1 ? 399 : 400;
    Health -= std::min(damage, 5);
    showBlow();
  }
  void PlayerCollision(Axis axis, int damage) override {
    if (CanAttack()) Boss::PlayerCollision(axis, damage);
  }
  void CollisionPlayer() override { Game1::player->DamageMe(Position, 1, 8, false); }
  void Die() override {
    // She has to be let out first, or she would stay undrawn and without updates after its end.
    if (hasSwallowed) spitsOut();
    Boss::Die();
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    sway += 0.03f * Game1::TimeDelta;
    if (isBeaten()) {
      reels();
      return explode(time, {.leaves = Keepsake::EyePatch,
                            .across = 70,
                            .lowest = 0,
                            .highest = 75,
                            .before = 32,
                            .updates = 130,
                            .clears = 30});
    }
    if (MoveMe) {
      glide();
    } else {
      Timer += slowed(time);
      play();
    }
    turnRing();
    // Until the second dive Health is lifted again: at 10 a blow of 5 leaves 5, and this makes it
    // 13. It must come before the test for death, because it also catches a Health that is already
    // below 1.
    if (Health <= 9 && dropCount <= 1) Health = 13;
    blink(time.ms);
    if (Health < 1) Die();
  }

  void Draw(SpriteBatch& batch) override {
    drawBelow(batch);
    if (animation == Animations::UnderWater) return;
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {64 * Frame, DamageHeight + 48 * Row, 64, 48},
                        .origin = Center,
                        .scale = Scale,
                        .effects = Se,
                        .depth = Zdepth + Position.Z});
  }

 private:
  using Arm = OctopusArm::Animations;
  enum class Animations {
    ComeUp,
    LongIdle,  // until the scene starts the fight
    Idle,
    LowerArms,
    ArmChase,
    SuckingIn,
    SpittingPlayer,
    Shoot,
    GoDown,
    UnderWater
  };
  enum Rows { Rests, Gapes, Dives };
  enum Moves { Chase, Suck, Glide, Flood, Dive };  // in this order
  static constexpr float Apart = MathHelper::TwoPi / 7;

  void start(Animations what, Rows row, int frame = 0) {
    animation = what;
    Row = row;
    Frame = frame;
    SecondTimer = 0;
  }
  // Only compares, as Update has added the time before it calls play(). A yes sets Timer back to
  // 0, so a state should ask just once per update.
  bool frameIsOver(int limit) {
    if (Timer <= limit) return false;
    Timer = 0;
    return true;
  }

  // --- Its arms

  Vector3 onRing(float angle) const {
    const Vector2 way = Game1::AngleToVector(angle) * armDistAway;
    return {Position.X + way.X, 0, Position.Z + way.Y};
  }
  void turnRing() {
    // The ring rests while the arms chase and, without a swim, while the boss is under water or
    // comes up. Otherwise the loop below would put them back in their places at each update.
    const bool isAway = animation == Animations::UnderWater || animation == Animations::ComeUp;
    if (animation == Animations::ArmChase || (isAway && !MoveMe)) return;
    for (OctopusArm* arm : arms) {
      arm->rotation += 0.01f * Game1::TimeDelta;
      arm->Position = onRing(arm->rotation);
      arm->Se = arm->Position.X < Position.X ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
    }
  }
  void tellArms(Arm what) {
    for (OctopusArm* arm : arms) arm->InitAnimation(what);
  }

  // --- What is seen of it under the water

  void drawBelow(SpriteBatch& batch) const {
    for (const OctopusArm* arm : arms)
      if (arm->Alive) drawLimb(batch, *arm);
    const int blink = Timer % 3000 / 80;
    // Under water nothing resets Timer, so the eye blinks once in 3000 ms: lid 1 for 80 ms, 2 for
    // 80, 1 for 80, then 0. The first 600 ms there show lid 2, and so do the other animations,
    // whose frames end long before Timer gets that far.
    const int lid = Timer < 600 || blink == 1 ? 2 : blink == 0 || blink == 2 ? 1 : 0;
    const float seen = sunk();
    // At frame 2 sunk() gives 4 / 16, so the body shows at a quarter of its strength and 36 too
    // low; at frame 4 it is full and in its place.
    const Vector2 depth{0, 48 * (1 - seen)};
    drawSunk(batch, PositionV2() + depth, {320 + 64 * lid, 96, 64, 48}, 4.021f, seen);
  }
  // It shows the more of itself, the further its head has gone down.
  float sunk() const {
    if (animation == Animations::UnderWater) return 1;
    const bool moves = animation == Animations::GoDown || animation == Animations::ComeUp;
    return moves ? float(Frame * Frame) / 16 : 0;
  }

  // It winds from the body to where the arm comes out, or gets thinner until the sand hides the rest. Each
  // coat covers all of it before the next, so that the light runs along it without a seam.
  void drawLimb(SpriteBatch& batch, const OctopusArm& arm) const {
    constexpr float Bead = 8, Tip = 96;
    constexpr int Sizes = 8, Thick = 5;  // the others are for the tip
    struct Coat {
      int x, y, sizes;
      float apart;
    };
    constexpr Coat edge{384, 48, Sizes, Bead}, flesh{384, 64, Sizes, Bead}, light{384, 80, 4, Bead},
        suckers{448, 80, 4, 20};
    const Vector2 root = PositionV2() + Vector2{0, 32}, way = arm.PositionV2() - root;
    const float length = way.Length();
    // The turned vector is as long as the limb, so the factor limits the swing to an eighth of the
    // length, and to 36 for limbs longer than 288.
    const Vector2 aside = Vector2{-way.Y, way.X} * std::min(1 / 8.f, 36 / std::max(length, 1.f));
    const auto at = [&](float done) {
      const float part = done / length;
      // The second sine is 0 at both ends, so the limb stays joined to body and arm while sway
      // moves the wave along between them.
      const float bend = std::sin(part * MathHelper::TwoPi - sway) * std::sin(part * MathHelper::Pi);
      return root + way * part + aside * bend;
    };
    // The limb grows bead by bead until the arm's reach, or until the next bead would lie on dry
    // ground. If the arm sits right on the root, length is 0: the loop doesn't start, at() never
    // divides by it and nothing is drawn.
    float end = 0;
    while (end < length * arm.reach() && OctopusArm::drynessAt(at(end + Bead)) <= 0.5f) end += Bead;
    const bool isFree = end < length || arm.Animation == Arm::ChasePlayer;
    for (const Coat& coat : {edge, flesh, light, suckers}) {
      for (float done = 0; done < end; done += coat.apart) {
        // A free end tapers over its last 96: a bead 8 from the end gets 8 - 8 * 3 / 96 = 7.75,
        // one 96 from it gets 5. Farther back done / length * 5 takes over once it is larger. A
        // limb that is joined to its arm has just that part and stays below 5.
        const float tip = isFree ? Sizes - (end - done) * (Sizes - Thick) / Tip : 0;
        const float size = std::max(done / length * Thick, tip) / Sizes;
        drawSunk(batch, at(done), {coat.x + 16 * toInt(size * float(coat.sizes)), coat.y, 16, 16}, 4.02f);
      }
    }
  }

  // Over the tide, and on whole pixels.
  void drawSunk(SpriteBatch& batch, Vector2 at, Rectangle cell, float depth, float alpha = 1) const {
    batch.Draw(Sprite, {.at = {std::round(at.X / 4) * 4, std::round(at.Y / 4) * 4},
                        .cell = cell,
                        .colour = Color::White * alpha,
                        .origin = {float(cell.Width / 2), float(cell.Height / 2)},
                        .depth = depth});
  }

  // --- Where it swims

  static Vector3 inMiddle(float z) { return {float(Game1::CurrentLevel->Width * 32), 0, z}; }
  static Vector3 home() { return inMiddle(float(Game1::CurrentLevel->Height * 32)); }
  void swimTo(Vector3 target) {
    DesiredPosition = target;
    MoveMe = true;
  }
  void glide() {
    const Vector3 way = DesiredPosition - Position;
    // It stops within 16 of the target on both axes and not right on it. A step of about 2 is far
    // smaller than that square, so it doesn't swim to and fro across it.
    if (std::abs(way.X) <= 16 && std::abs(way.Z) <= 16) {
      MoveMe = false;
      Timer = 0;
      return;
    }
    const Vector2 step = lying(way).Normalized() * (2 * Game1::TimeDelta);
    Position += Vector3{step.X, 0, step.Y};
  }

  void play() {
    switch (animation) {
      case Animations::ComeUp:
        return rises();
      case Animations::LongIdle:
        // Starts again at frame 0 or 1 by chance, since the comparison gives false or true.
        if (frameIsOver(80) && ++Frame > 7) Frame = Game1::Next(10) >= 5;
        return;
      case Animations::Idle:
        return idles();
      case Animations::LowerArms:
        return lowersArms();
      case Animations::ArmChase:
        return sendsArms();
      case Animations::SuckingIn:
        return sucks();
      case Animations::SpittingPlayer:
        return chews();
      case Animations::Shoot:
        return shoots();
      case Animations::GoDown:
        // Row and Frame may stay as they are, because the head isn't drawn under water; so this
        // does without start().
        if (frameIsOver(100) && ++Frame == 4) animation = Animations::UnderWater;
        return;
      case Animations::UnderWater:
        return;
    }
  }

  void idles() {
    if (!frameIsOver(80) || ++Frame < 2) return;
    Frame = 0;
    if (++SecondTimer < 3) return;
    // Glide and Flood stay in Idle without a call of start(). Without this line the next move
    // would follow them after one round instead of three.
    SecondTimer = 0;
    // Whoever has shut the pipes already must have something to shut.
    if (AttackInt == Dive && !Game1::WaterLevelUp) AttackInt = Flood;
    // The count moves on before the chosen move runs, so dives() can still set it back to Chase.
    // If the water is gone when Dive is due, Flood runs instead and Dive is due again the next
    // time.
    switch (AttackInt++) {
      case Chase:
        start(Animations::LowerArms, Rests);
        return swimTo(inMiddle(640));
      case Suck:
        start(Animations::SuckingIn, Gapes);
        tweener.after(0.75f).repeat(6).begins(this, [] {
          Game1::playSoundCue(cue::LakeRises);
          Game1::Camera->Shake(8, 0.95f);
        });
        return;
      case Glide:
        return swimTo(inMiddle(640));
      case Flood:
        return floods();
      default:
        return dives();
    }
  }

  // --- One arm after the other

  void lowersArms() {
    if (!frameIsOver(100)) return;
    // The arms are told to sink at frame 2 and have until frame 8 before the first is sent out.
    if (++Frame == 2) tellArms(Arm::LowerArm);
    if (Frame < 8) return;
    start(Animations::ArmChase, Rests);
    armIndex = 0;
  }
  void sendsArms() {
    if (!frameIsOver(100)) return;
    // Frame jumps from 8 back to 1, so an arm sets out once in seven frames, about 0.7 seconds.
    // The first comes from the body, each later one from where the arm before it is now.
    if (Frame == 1) {
      const int count = int(arms.size());
      if (armIndex < count)
        arms[armIndex]->chaseFrom(armIndex == 0 ? Position : arms[armIndex - 1]->Position);
      ++armIndex;
    }
    if (++Frame < 8) return;
    Frame = 1;
    // armIndex counts on past the seven arms, so three rounds pass without a new one before it
    // swims off. One more round after its arrival leads to Idle.
    if (armIndex == 10) swimTo(inMiddle(448));
    if (armIndex > 10) start(Animations::Idle, Rests);
  }

  // --- It breathes in

  void sucks() {
    // Frames 4 and 5 alternate 23 times, about 3.7 seconds. If nothing has been swallowed by then,
    // it shoots instead.
    if (frameIsOver(80) && ++Frame == 6) {
      Frame = 4;
      if (++SecondTimer == 23) return start(Animations::Shoot, Gapes);
    }
    if (Frame < 4) return;
    const Vector3 mote = Position + Vector3{Game1::Next(-600, 600), 0, Game1::Next(-50, 500)};
    const Vector2 in = (lying(Position) - lying(mote)).Normalized() * 12;
    spawn<P_Dust>(mote, Vector3{in.X, 0, in.Y}, Vector3{1, 1, 1}, Color::White, P_Dust::Square);
    pullPlayer();
    for (LevelObject* thing : Game1::CurrentLevel->LevelObjects)
      if (thing->is("Bomb") && thing->Alive) pullBomb(*thing);
  }
  void pullPlayer() {
    Player& player = *Game1::player;
    const float distance = Vector2::Distance(PositionV2(), player.PositionV2());
    if (distance < 80) {
      // Has to be read before layDownLoad() takes her load from her.
      const bool withBomb = player.HoldingBomb;
      player.layDownLoad();
      player.StopDrawing = player.StopUpdating = hasSwallowed = true;
      start(Animations::SpittingPlayer, Gapes);
      // This must follow the start of SpittingPlayer, as swallowsBomb() replaces that with Idle.
      // hasSwallowed is already set, so she is spat out at once.
      if (withBomb) swallowsBomb();
    } else if (distance < 800 && player.DamageTimer < 200) {
      // The pull grows as she comes nearer: 2 at a distance of 500, and the full 3 from 350
      // inwards. The velocity points from the boss to her, so the minus below turns it round.
      const Vector3 pull = GetVelocityToPlayer(std::min((800 - distance) / 150, 3.f));
      player.DamageVelocity = {pull.X * -1.2f, 0, -pull.Z};
    }
  }
  void pullBomb(LevelObject& bomb) {
    const Vector2 way = lying(Position) - lying(bomb.Position);
    // From 72 outwards the bomb is drawn in. Closer than that it is swallowed only if it lies more
    // than 32 in front, at greater Z; at the sides or behind it just goes off.
    if (way.Length() >= 72) {
      const Vector2 step = way.Normalized() * (4 * Game1::TimeDelta);
      bomb.Position += Vector3{1.2f * step.X, 0, step.Y};
    } else if (bomb.Position.Z > Position.Z + 32) {
      bomb.Alive = false;
      swallowsBomb();
    } else {
      steps::Bomb::Blow(bomb);
    }
  }
  void swallowsBomb() {
    Game1::Camera->Shake(12, 0.93f);
    Game1::fadeController->flashScreen_Lights(Color::White, {}, 0, 0.8f, 0.4f, true, 1);
    Game1::playSoundCue(cue::BombBlast);
    // 5 is the most that DamageMe() takes, so no single blow costs it more than a swallowed bomb.
    DamageMe(Position, 5, 0);
    if (hasSwallowed) spitsOut();
    start(Animations::Idle, Rests);
    tellArms(Arm::RaiseArm);
    for (int i = 0; i < 50; ++i) {
      const bool up = Game1::Next(10) >= 5;
      const Vector3 from = up ? Vector3{Game1::Next(-130, 130), Game1::Next(64), Game1::Next(-32, 100)}
                              : Vector3{Game1::Next(-16, 16), 0, Game1::Next(64, 70)};
      const Vector3 speed =
          up ? Vector3{0, Game1::RandomFloat(15, 25, 10), 0} : Vector3{0, 0, Game1::RandomFloat(20, 65, 10)};
      spawn<P_WhiteSmoke>(Position + from, speed, int(P_WhiteSmoke::White), false);
    }
  }

  // --- She doesn't taste good

  void chews() {
    if (!frameIsOver(80)) return;
    if (++Frame == 4) spitsOut();
    if (Frame == 6) isDone();
  }
  void spitsOut() {
    hasSwallowed = false;
    Player& player = *Game1::player;
    player.StopDrawing = player.StopUpdating = false;
    // The blow comes first and without force; the lines below then set her place and speed, so
    // nothing that it did to them remains.
    player.DamageMe(Position, 2, 0, false);
    // pullPlayer() swallows at less than 80, so she comes out just beyond its reach.
    player.Position = {Position.X, player.Position.Y, Position.Z + 80};
    player.Velocity = {};
    player.DamageVelocity = {0, 0, 16};
    player.Direction = facing::Down;
    // The leading :: is needed, because the Animations of this class hides the one that she uses.
    player.CurrentAnimation = ::Animations::KnockedBack;
    player.Frame = 4;
  }
  void shoots() {
    if (!frameIsOver(100)) return;
    if (++Frame == 4) shots::OctopusOrb(Position, {0, 0, 8}, 0, true);
    if (Frame == 6) isDone();
  }
  void isDone() {
    start(Animations::Idle, Rests);
    tellArms(Arm::RaiseArm);
    swimTo(home());
  }

  // --- High water

  static void pour(bool on) {
    // The flag and the pipes change together here, since idles() goes by the flag when it decides
    // between Dive and Flood.
    Game1::WaterLevelUp = on;
    eachThing("WaterPipe", on ? steps::WaterPipe::TurnOn : steps::WaterPipe::TurnOff);
  }
  static void floods() {
    Game1::playSoundCue(cue::LakeRises);
    pour(true);
    eachThing("SwitchPipe", steps::SwitchPipe::Reset);
  }
  void breaksSurface() const {
    Game1::makeParticleExplosion(Position, {175, 224, 255}, 50, 10, 0.5f);
    Game1::makeParticleExplosion(Position, Color::White, 50, 10, 0.5f);
    Game1::Camera->Shake(12, 0.96f);
    Game1::playSoundCue(cue::HugeThingRises);
  }
  void dives() {
    start(Animations::GoDown, Dives);
    breaksSurface();
    ++dropCount;
    AttackInt = Chase;
    for (OctopusArm* arm : arms) arm->roam(3);
  }
  void rises() {
    // Frame runs backwards here: five steps from frame 4 after a dive, four from frame 3 the first
    // time.
    if (!frameIsOver(100) || --Frame >= 0) return;
    // The first time it goes to LongIdle and waits for StartFight(). After a dive the arms have
    // roamed, so they are spread evenly again, on a ring of 128 instead of 148, and only then told
    // to rise.
    if (longIdle) {
      longIdle = false;
      return start(Animations::LongIdle, Rests, 1);
    }
    start(Animations::Idle, Rests, 1);
    armDistAway = 128;
    for (std::size_t i = 0; i < arms.size(); ++i) {
      arms[i]->rotation = float(i) * Apart;
      arms[i]->Position = onRing(arms[i]->rotation);
    }
    tellArms(Arm::RaiseArm);
  }

  // It sways with its tongue out, goes down, and leaves a ring of foam.
  void reels() {
    constexpr int Struck = 8, Sinks = 70;
    if (ExplodingTimer == Sinks) breaksSurface();
    Row = ExplodingTimer < Sinks ? Rests : Dives;
    // Frame 8 is kept for the first 20, then 10 and 9 change about every 12. From 70 on the diving
    // frames 1 to 4 follow, 10 for each, and 4 stays to the end.
    if (ExplodingTimer < Sinks)
      Frame = ExplodingTimer < 20 ? Struck : Struck + 1 + ExplodingTimer / 12 % 2;
    else
      Frame = std::min(1 + (ExplodingTimer - Sinks) / 10, 4);
  }
  void falls() override {
    for (OctopusArm* arm : arms) arm->Die();
    // She can't swim through it while it bursts.
    remains = &Game1::CurrentLevel->place("CollisionRect", Position);
    remains->TwoDimentional = false;
    remains->Size = Size;
  }
  // On dry ground, where she can take it.
  void leavesReward() override {
    // remains is null until falls() has run, so that must come before this.
    remains->Alive = false;
    pour(false);
    dropChest({Position.X, 700, Position.Z}, 21, false);
    Game1::player->GiveItem(ItemList::HeartQ_4, true);
    Game1::Globals->Def_BossOctopus = true;
  }

  Animations animation = Animations::ComeUp;
  // An arm that is no longer Alive stays in this list and is merely left undrawn, so the pointers
  // must hold for as long as the boss uses them.
  std::vector<OctopusArm*> arms;
  float armDistAway = 148;
  float sway = 0;  // of its limbs
  int armIndex = 0;
  int AttackInt = Chase;
  Vector3 DesiredPosition;
  bool MoveMe = false;
  bool longIdle = true;  // the first time that it comes up
  bool hasSwallowed = false;
  int dropCount = 0;  // its dives
  LevelObject* remains = nullptr;
};

ENEMY_KIND(BossOctopus);

}  // namespace

// UnderWater has no end of its own, so without a call of this step the boss would never come up
// again.
ENEMY_STEP(BossOctopus, LowerRise);
