/*
 * Runs the boss as a state machine over `animation`. Update() either glides him to the middle or
 * hands the time to play(), which spends it on the current attack, partly per update and partly in
 * steps of FrameTime. An attack ends by calling start(), and from Idle, once a pause has run out,
 * chooseAttack() takes the next one from a fixed ring. The attacks share Timer, SecondTimer, Frame
 * and Row and read them differently, so a change of state has to go through start(), which clears
 * both timers. Drawing, touching and taking damage follow the same state through isUnseen(). No
 * attack runs before StartFight() or once he is beaten.
 */
#include <algorithm>
#include <array>

#include "core/effects/Dust.h"
#include "core/effects/GroundMarks.h"
#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/projectiles/Beam.h"
#include "core/projectiles/Orb.h"
#include "core/projectiles/Shots.h"
#include "core/scenes/Steps.h"
#include "core/world/Level.h"
#include "enemies/bosses/Boss.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "objects/traps/Traps.h"
#include "state/Globaler.h"
#include "state/Motion.h"

namespace {

// Vlad floats about his crypt and has seven ways to drink her dry, always in the same order. Between them he
// vanishes; every hit, however hard, costs him the same.
class BossVampire final : public Boss {
 public:
  explicit BossVampire(Vector3 at) : Boss("BossVampire", at) {
    Position.Y = yOffset;
    Health = 65;
    Size = {16, 32, 14};
    FrameSize = {56, 40};
    Center = {28, 30};
    DamageOffset = 160;
    GrappleOutcome = 0;
    Row = Cape;
    Frame = Shut;
    // The tween writes to yOffset, swinging it between 8 and 16; Position.Y is only copied from
    // it, so his height has to be changed through yOffset.
    lasting.tween(this, 1).to(yOffset, 16).reflect().forever();
  }

  void StartFight() override {
    // The opening of the cape serves as a prelude here: it ends in Idle with 800 already on the
    // clock, so the first LaserEyes follows soon after.
    start(Animations::OpenCape);
    option = LaserEyes;
    fightTimer = 0;
  }

  bool CanAttack() override { return !isUnseen(); }
  // Found among his decoys he gives up.
  void DamageMe(Vector3 from, int, float) override {
    if (isUnseen()) return;
    // Before the places are taken there is nobody to find. Afterwards a hit moves SecondTimer to
    // 17, where shootsInTurn() finds turn 6 and holds its fire, and the end of the current swings
    // closes the attack. Raising Timer to 0 cuts short a wait that was set as a negative time.
    if (animation == Animations::Decoys && SecondTimer > PlacesTaken) {
      SecondTimer = AllShot;
      Timer = std::max(Timer, 0);
    }
    // The damage and force passed in are dropped: with 65 health and 1 per hit, stronger weapons
    // gain nothing, and he isn't pushed.
    Enemy::DamageMe(from, 1, 0);
  }
  void UnavoidableDamage(Vector3 from, int damage, float force) override { DamageMe(from, damage, force); }
  void PlayerCollision(Axis, int) override { CollisionPlayer(); }
  void CollisionPlayer() override {
    if (CanAttack()) Game1::player->DamageMe(Position, 1, 8, false);
  }
  void CollisionX() override {}  // nothing stops him
  void CollisionZ() override {}
  void Die() override {
    laserLength = 0;
    if (isUnseen()) start(Animations::Idle);  // he is not to end unseen
    Boss::Die();
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    fightTimer += slowed(time);
    // From here on play() is no longer reached, so whatever an attack left standing must be
    // cleared in falls().
    if (isBeaten()) return explode(time, {.leaves = Keepsake::Teeth, .across = 70, .before = 32});
    if (animation == Animations::PermaIdle) return hover(time);
    if (trapsRest()) return;
    Position.Y = yOffset;
    // While he glides the attack gets no time at all, so the laser steps begin only once he is in
    // the middle.
    if (MoveMe)
      glide();
    else
      play(time);
    CollWithEnemies = !isUnseen();
    DamageVelocity = {};
    VelocityToZero(0.4f);
    PositionPlusVelocities(0.4f);
    outlast(40000, 9, 10, 15);
    BaseUpdate(time.ms, -1);
  }

  void Draw(SpriteBatch& batch) override {
    if (isUnseen()) return;
    // Only he gets DamageHeight; the decoys are drawn with 0, so a hit shows on the real one
    // alone. They borrow his height, which makes all three float in step.
    drawAt(batch, Position, DamageHeight);
    for (const Vector3& decoy : decoys)
      if (decoy != Vector3::Zero) drawAt(batch, {decoy.X, Position.Y, decoy.Z}, 0);
    if (!shinesLasers()) return;
    batch.Draw(Sprite, {.at = {Position.X, Position.Z - 52 - Position.Y},
                        .cell = {400, 128, 16, 16},
                        .colour = Color::White * 0.8f,
                        .origin = {8, 8},
                        .depth = Zdepth + Position.Z + 16,
                        .stretch = {1, 0.75f}});
    // Those that point up the screen go behind him.
    for (const Beam& beam : beams)
      beam.draw(batch, Zdepth + Position.Z + (Game1::AngleToVector(beam.rotation).Y < 0 ? -0.9f : 3.1f));
  }
  void Draw_Lights(SpriteBatch& batch) override {
    if (!shinesLasers()) return;
    for (const Beam& beam : beams) beam.drawLight(batch);
  }

 private:
  // drawAt() compares with `<= Idle`, so PermaIdle and Idle must stay the first two.
  enum class Animations {
    PermaIdle,  // until the scene starts the fight
    Idle,
    OpenCape,
    CloseCape,
    LaserEyes,
    ShootOrbs,
    Bats,
    Laser360,
    ChasePlayer,
    Disappear,
    Decoys,
    InvisibleWait
  };
  // These values index Order in chooseAttack(), so both lists have to be changed together.
  enum Attacks { LaserEyes, OpenCape, ShootOrbs, Bats, Laser360, ChasePlayer, Disappear };  // in this order
  enum Rows { Stirs, Casts, Eyes, Cape };
  enum CapeFrames { Dashes, Shut, Open = 4 };
  enum CastFrames { Gathers, Thrusts = 6, Sinks };
  // Six shots lie between the two: SecondTimer runs from 11 to 16 while they are fired, and 17
  // ends the attack.
  enum { PlacesTaken = 10, AllShot = 17 };  // how far the decoys' attack has come
  static constexpr float minX = 384, maxX = 1024, minZ = 385, maxZ = 608;
  static constexpr int FrameTime = 80;
  static constexpr int Pause = 1000;  // between two attacks

  static Vector2 middle2() {
    return {float(Game1::CurrentLevel->Width * 32), float(Game1::CurrentLevel->Height * 32)};
  }
  static Vector2 player() { return Game1::player->PositionV2(); }

  // The one test for his absence: it turns off drawing, contact damage, hits on him and collisions
  // with other enemies.
  bool isUnseen() const {
    return animation == Animations::InvisibleWait ||
           (animation == Animations::Decoys && SecondTimer < PlacesTaken);
  }
  // The bound matches the `< 10` in turnLasers(). The step that brings SecondTimer to 10 is
  // followed by turnLasers() in the same update, so the beams are laid out before they are first
  // drawn.
  bool shinesLasers() const { return animation == Animations::Laser360 && SecondTimer > 9 && !isBeaten(); }

  void show(Rows row, int frame) {
    Row = row;
    Frame = frame;
  }
  // Callers that want another frame or a head start on Timer must set them after this call, as
  // opensCape() does. States under `default` keep the picture they came with.
  void start(Animations what) {
    animation = what;
    Timer = SecondTimer = 0;
    switch (what) {
      case Animations::Idle:
      case Animations::OpenCape:
        return show(Cape, Shut);
      case Animations::CloseCape:
        return show(Cape, Open);
      case Animations::LaserEyes:
        return show(Eyes, 0);
      case Animations::ShootOrbs:
      case Animations::Bats:
        return show(Casts, 0);
      case Animations::Laser360:
        // Sends him gliding first; play() resumes when glide() clears the flag.
        MoveMe = true;
        return show(Eyes, 0);
      case Animations::ChasePlayer:
        Timer = -100;
        return show(Cape, Dashes);
      default:
        return;
    }
  }

  void hover(GameTime time) {
    lasting.Update(time.seconds * Game1::TimeDelta);
    Position.Y = yOffset;
    frameIsOver(slowed(time), Pause);
  }
  void play(GameTime time) {
    switch (animation) {
      case Animations::Idle:
        Timer += slowed(time);
        if (Timer > Pause) chooseAttack();
        return;
      case Animations::InvisibleWait:
        // Counts the plain time.ms, where the other states count slowed(time).
        Timer += time.ms;
        return teleport ? returns() : waitsForHeads();
      case Animations::Laser360:
        // The steps count how far the attack has come, while the beams grow, turn and hurt on each
        // update.
        if (frameIsOver(slowed(time), FrameTime)) openEyes();
        return turnLasers(slowed(time));
      case Animations::ChasePlayer:
        // Flips between 0 and 1, which are Dashes and Shut.
        if (frameIsOver(slowed(time), FrameTime)) Frame = !Frame;
        return dash(slowed(time));
      case Animations::Decoys:
        if (frameIsOver(slowed(time), FrameTime)) showDecoys();
        return touchDecoys();
      default:
        if (frameIsOver(slowed(time), FrameTime)) tick();
    }
  }
  void tick() {
    switch (animation) {
      case Animations::OpenCape:
        return opensCape();
      case Animations::CloseCape:
        return shutsCape();
      case Animations::LaserEyes:
        return glares();
      case Animations::ShootOrbs:
        return throwsFans();
      case Animations::Bats:
        return sendsHeads();
      case Animations::Disappear:
        if (++SecondTimer == 1) smoke(Position, 5);
        if (SecondTimer == 2) start(Animations::Decoys);
        return;
      default:
        return;
    }
  }

  void chooseAttack() {
    static constexpr Animations Order[] = {
        Animations::LaserEyes, Animations::OpenCape,    Animations::ShootOrbs, Animations::Bats,
        Animations::Laser360,  Animations::ChasePlayer, Animations::Disappear};
    // Volleys and swings are counted per attack, and start() doesn't clear them.
    batAmount = swings = 0;
    start(Order[option]);
    option = option == Disappear ? LaserEyes : Attacks(option + 1);
  }

  static void smoke(Vector3 at, float scale) {
    const Vector3 heart{at.X, 48, at.Z};
    spawn<BlackSmokeA>(heart, scale, true);
    spawn<SpinParticleControl>(heart, 0.f, 0.3f, 2.f, 10.f, 100, 25);
  }

  void glide() {
    const Vector2 way = middle2() - PositionV2();
    // At 5 per update he could overshoot an exact point and tremble about it, so anywhere within
    // 32 counts as arrived. This also keeps a zero vector from being normalized.
    if (way.Length() <= 32) {
      MoveMe = false;
      Timer = 0;
      return;
    }
    const Vector2 speed = way.Normalized() * 5;
    Velocity = {speed.X, 0, speed.Y};
  }

  // --- His cape

  void opensCape() {
    // Goes from Shut (1) to 5 in four steps. Starting Timer at 800 leaves about 200 of the usual
    // 1000 before the next attack.
    if (++Frame < 5) return;
    start(Animations::Idle);
    Frame = Open;
    Timer = 800;
  }
  void shutsCape() {
    --Frame;
    // The smoke comes one frame before the cape is shut, so it is already there when he vanishes.
    if (Frame == 2 && teleport) smoke(Position, 5);
    if (Frame != Shut) return;
    start(teleport ? Animations::InvisibleWait : Animations::Idle);
  }
  void appears(float x, float z) {
    // The height 0 lasts only until the next Update() copies yOffset into it.
    Position = {x, 0, z};
    start(Animations::Idle);
    smoke(Position, 5);
  }
  void returns() {
    if (Timer <= 1000) return;
    // Must be cleared here, or the wait after the heads would take this branch too and not wait
    // for them.
    teleport = false;
    // From the left half he always comes back on the right; from the right half the draw decides,
    // so he may return on the same side.
    const bool right = Game1::Next(10) > 4 || Position.X < middle2().X;
    appears(right ? maxX : minX, minZ);
  }
  void waitsForHeads() {
    // He counts as one of the enemies himself, so more than one means that others still live. The
    // clock is held at 0 until they are gone, and 500 later he returns in the corner across from
    // her: if she is at the upper left, at 1024, 608.
    if (Game1::CurrentLevel->Enemies.size() > 1) Timer = 0;
    if (Timer <= 500) return;
    appears(player().X < middle2().X ? maxX : minX, player().Y < middle2().Y ? maxZ : minZ);
  }

  // --- Three rows of eight glares

  void flashEyes() const {
    Game1::makeRadialLight({Position.X, 0, Position.Z - 35}, Color::Red, 10, 1, 0, 0.1f);
  }
  void glares() {
    const int before = Frame++;
    if (before == 0) {
      Game1::playSoundCue(cue::TurnsToStone);
      flashEyes();
    }
    // Throws Frame back from 7 to 5, so that 5 and 6 alternate while SecondTimer climbs to 9. Only
    // then does Frame get through to 8 and end the row.
    if (before >= 6 && SecondTimer <= 8) {
      Frame = 5;
      ++SecondTimer;
    }
    // Four values of SecondTimer with two frames each make the eight glares.
    if (SecondTimer >= 4 && SecondTimer <= 7 && (Frame == 5 || Frame == 6)) shootGlare();
    if (Frame < 8) return;
    Frame = SecondTimer = 0;
    if (++batAmount < 3) return;
    Game1::playSoundCue(cue::CapeCloses);
    teleport = true;
    start(Animations::CloseCape);
  }
  void shootGlare() {
    // Aims only at the first glare of a row. The other seven reuse trainVelocity, so the row keeps
    // its line when she moves aside.
    if (Frame == 5 && SecondTimer == 4) {
      const Vector2 way = (player() - Vector2{Position.X, Position.Z - 48}).Normalized() * 9;
      trainVelocity = {way.X, 0, way.Y};
      flashEyes();
    }
    // Gives 13 to 20 over a row, consecutive numbers, so that whirl() flips every other one.
    whirl(shots::B_OrbTrain({Position.X, 0, Position.Z - 35}, trainVelocity, Orb::Red, true),
          2 * SecondTimer + Frame);
  }
  // Neighbours turn against each other.
  static void whirl(Projectile& ball, int place) {
    ball.Frame = place % 3;
    if (place % 2 == 1) ball.Se = SpriteEffects::FlipHorizontally;
  }

  // --- Five fans, each of one orb more

  void throwsFans() {
    // Each fan takes six steps. After the fifth this test fails, Frame runs on to 8 and the attack
    // ends.
    if (++Frame == 6 && batAmount <= 4) {
      Frame = 0;
      ++batAmount;
      const float aim = Game1::VectorToAngle(player() - Vector2{Position.X, Position.Z + 40});
      for (int i = 0; i < batAmount; ++i) {
        // Centres the fan on her, 0.4 radians between neighbours: two orbs go at -0.2 and 0.2,
        // three at -0.4, 0 and 0.4. Only odd fans have an orb flying straight at her.
        const float aside = 0.4f * (float(i) - float(batAmount - 1) / 2);
        const Vector2 way = Game1::AngleToVector(aim + aside) * 8;
        whirl(shoot<Orb>(Position + Vector3{0, 40, 0}, Vector3{way.X, 0, way.Y}, Orb::Red, true, 0.2f),
              batAmount + i);
      }
    }
    if (Frame > 7) start(Animations::Idle);
  }

  // --- Six heads

  void sendsHeads() {
    ++Frame;
    if (Frame == 6) smoke(Position, 6);
    if (Frame == 7)
      for (float x : {32.f, -32.f})
        for (float z : {-64.f, -32.f, 0.f})
          Game1::CurrentLevel->placeEnemy("VampireHead", Position + Vector3{x, 0, z});
    // `teleport` is false here, so he stays away until the heads are dead.
    if (Frame > 7) start(Animations::InvisibleWait);
  }

  // --- Five beams that turn

  void openEyes() {
    // Row doubles as a mark that the glare is over: the last line switches to the cape, and from
    // then on SecondTimer stands still at 91 while the beams draw in.
    if (Row == Cape) {
      if (Frame >= 2) Frame = Shut;
      return;
    }
    if (Frame++ == 0) Game1::playSoundCue(cue::FireSpat);
    if (Frame == 7) Frame = 5;
    if (++SecondTimer > 90) show(Cape, Open);
  }
  void turnLasers(int ms) {
    if (SecondTimer < 10) return;
    // Grows by 32 per update up to 800 and later shrinks by the same, so it meets 0 exactly and
    // the next use starts from nothing. The angle isn't reset and carries over.
    if (SecondTimer < 20 && laserLength < 800) laserLength += 32;
    if (SecondTimer >= 14) laser360Rotation += 0.01f;
    if (SecondTimer > 90) laserLength -= 32;
    sparkle(ms);
    const Vector2 eyes{Position.X, Position.Z - 64};
    for (std::size_t i = 0; i < beams.size(); ++i)
      shine(beams[i], eyes, float(i) * (MathHelper::TwoPi / 5) + laser360Rotation);
    if (SecondTimer > 90 && laserLength < 1) start(Animations::Idle);
  }
  void sparkle(int ms) {
    if ((laserSfxTimer += ms) <= 225) return;
    laserSfxTimer = 0;
    Game1::playSoundCue(cue::Shock);
    const Vector3 at{Position.X, 0, Position.Z - 35};
    Game1::makeRadialLight(at, Color::Red, 15, 1, 0, 0.1f);
    Game1::makeParticleExplosion(at, Color::Red, 25, 10, 0.5f);
    Game1::makeLightOrb({Position.X, 44, Position.Z}, 4, 0.5f, 0, 1);
  }
  void shine(Beam& beam, Vector2 eyes, float angle) const {
    const Vector2 way = Game1::AngleToVector(angle);
    const auto whole = [](Vector2 at) { return Point{toInt(at.X), toInt(at.Y)}; };
    if (Player::LineIntersectsRect(whole(eyes), whole(eyes + way * 800), Game1::player->GetRectangle()))
      Game1::player->DamageMe(Position - Velocity, 1, 3, false);
    int reach = 8;
    // Feels its way outward 4 at a time until it meets a wall or the full range. The shorter of
    // this and laserLength is drawn: with a wall at 200 and laserLength at 320, length is 200 and
    // the beam ends 224 from the eyes.
    while (reach < 804) {
      const Vector2 at = eyes + way * float(reach);
      if (Game1::CurrentLevel->codeAt({at.X, 0, at.Y}) == ground::Wall) break;
      reach += 4;
    }
    const float length = float(std::min(laserLength, reach));
    beam.from = {Position.X, Position.Z - 68};
    beam.rotation = angle;
    beam.length = length + 28;
    beam.to = eyes + way * (length + 24);
    beam.hasArrived = true;
    const Vector3 end{beam.to.X + float(Game1::Next(-12, 13)), 0, beam.to.Y + float(Game1::Next(-12, 13))};
    const Vector3 drift{Game1::RandomFloat(-200, 200, 100), Game1::RandomFloat(20, 200, 100),
                        Game1::RandomFloat(-100, 100, 100)};
    spawn<P_Dust>(end, drift, Vector3{2, 0, 2}, Color::White, P_Dust::Square);
  }

  // --- Seven dashes

  void dash(int ms) {
    if (!standsStill() && (smokeTimer += ms) > 10) {
      const Vector3 offset{Game1::Next(-48, 48), 8 + Game1::Next(16), Game1::Next(-16, 16)};
      spawn<P_WhiteSmoke>(Position + offset, Vector3{}, int(P_WhiteSmoke::Black), true);
    }
    // A dash is aimed once, when AttackTimer passes 1200, and then flies straight. From 1100 on he
    // stands still, which warns her of the next one.
    AttackTimer += ms;
    Velocity = velocity2;
    if (AttackTimer > 1200) {
      AttackTimer = 0;
      Velocity = velocity2 = GetVelocityToPlayer(8);
      Game1::playSoundCue(cue::PowerLetGo);
      ++SecondTimer;
    } else if (AttackTimer > 1100) {
      Velocity = {};
    }
    // At a wall a dash ends, and soon the next one comes.
    if (Game1::CurrentLevel->codeAt(Position + 4 * velocity2) == ground::Wall) {
      Velocity = {};
      if (AttackTimer > 500) AttackTimer = std::max(AttackTimer, 1001);
    }
    // The seventh dash is cut off after 400.
    if (SecondTimer < 7 || AttackTimer <= 400) return;
    Velocity = {};
    start(Animations::Idle);
  }

  // --- Which of the three is he?

  void showDecoys() {
    // Steps 1 to 9 pass unseen and the tenth sets the three down. On the next step SecondTimer
    // becomes 11, and the swings begin.
    if (SecondTimer <= PlacesTaken && ++SecondTimer == PlacesTaken) return takePlaces();
    if (SecondTimer <= PlacesTaken) return;
    if (++Frame == 6) {
      // Frames 4 and 5 repeat three times before the shot, so each shot comes on the twelfth step
      // of its turn.
      if (swings < 3) {
        ++swings;
        Frame = 4;
      } else {
        shootsInTurn();
      }
    }
    if (Frame <= 7) return;
    Frame = swings = 0;
    ++SecondTimer;
    // The wait is longer at 14, when all three have fired once and the second round is about to
    // begin.
    Timer = SecondTimer == 14 ? -2000 : -500;
    if (SecondTimer < AllShot) return;
    dismissDecoys();
    teleport = true;
    start(Animations::CloseCape);
  }
  void dismissDecoys() {
    for (Vector3& decoy : decoys) {
      if (decoy != Vector3::Zero) spawn<BlackSmokeA>(decoy, 4.f, false);
      decoy = {};
    }
  }
  void takePlaces() {
    const bool low = Game1::Next(10) > 4;
    // Two stand at the sides and the third in the middle of the opposite edge. None of these is
    // the zero vector, which would mean no decoy.
    const Vector3 places[] = {
        {minX, 0, low ? maxZ : minZ}, {maxX, 0, low ? maxZ : minZ}, {middle2().X, 0, low ? minZ : maxZ}};
    for (const Vector3& place : places) spawn<BlackSmokeA>(place + Vector3{0, 48, 0}, 5.f, true);
    const int mine = Game1::Next(3);
    Position = places[mine];
    // Counting on from his own place modulo 3 fills each place once: if he takes 2, the decoys get
    // 0 and 1.
    decoys[0] = places[(mine + 1) % 3];
    decoys[1] = places[(mine + 2) % 3];
    show(Casts, 0);
    Timer = -600;
  }
  void shootsInTurn() {
    const int turn = SecondTimer - PlacesTaken - 1;
    if (turn > 5) return;
    // The decoys fire first and he last, so the third and sixth shots are his own.
    const Vector3 from = turn % 3 < 2 ? decoys[turn % 3] : Position;
    const Vector2 way = (player() - lying(from)).Normalized() * 8;
    shoot<Orb>(Vector3{from.X, 64, from.Z}, Vector3{way.X, 0, way.Y}, int(Orb::Red), true);
  }
  void touchDecoys() {
    Player& raze = *Game1::player;
    // True only in the update where the swipe number changes, so one stroke leaves one puff per
    // decoy. The number is followed during the unseen steps as well, so an old stroke isn't taken
    // for a new one when the decoys appear.
    const bool isStroke = raze.SwordSwipeNumber != stroke;
    stroke = raze.SwordSwipeNumber;
    const int across = toInt(Size.X), deep = toInt(Size.Z);
    for (const Vector3& decoy : decoys) {
      if (decoy == Vector3::Zero) continue;
      // With his Size of 16 by 14 this is a box of 64 by 56 centred on the decoy.
      const Rectangle box{toInt(decoy.X) - 2 * across, toInt(decoy.Z) - 2 * deep, 4 * across, 4 * deep};
      if (box.Intersects(raze.GetRectangle())) raze.DamageMe(decoy, 1, 8, false);
      // A blade goes through them, and leaves smoke.
      const bool isNear = Vector2::Distance(lying(decoy), raze.PositionV2()) < 130;
      if (isStroke && isNear && raze.IsFacing(decoy, 0.3f))
        spawn<BlackSmokeA>(decoy + Vector3{0, 48, 0}, 3.f, false);
    }
  }

  // --- The end

  void falls() override {
    // He may be beaten in the middle of the decoys' attack, and then showDecoys() never gets to
    // remove them.
    dismissDecoys();
    dismissOthers();
  }
  void leavesReward() override {
    spawn<SpinParticleControl>(Vector3{Position.X, Position.Y + 48, Position.Z}, 0.f, 0.3f, 2.f, 10.f, 100,
                               25);
    dropChest({middle2().X, 700, 448}, 13, true);
    steps::CS_VampireBoss::freeExit();
    Game1::Globals->reach(Globaler::dark_openBossDoor);
  }

  // With each fan he thrusts out his fire. After the last one he gathers no more.
  int picture() const {
    if (animation != Animations::ShootOrbs || batAmount == 0) return Frame;
    return Frame == Gathers ? Thrusts : batAmount > 4 ? Sinks : Frame;
  }

  void drawAt(SpriteBatch& batch, Vector3 at, int hurt) const {
    // An open cape, as opensCape() leaves it in Idle, isn't a wait and keeps its own picture.
    const bool waits = animation <= Animations::Idle && Frame == Shut;  // and his cape stirs
    const Point shown = isBeaten() ? Point{8 + lastPose(4), Stirs}
                        : waits    ? Point{6 * Timer / (Pause + 1), Stirs}
                                   : Point{picture(), Row};
    DrawCall body{.at = standing(at),
                  .cell = {56 * shown.X, 40 * shown.Y + hurt, 56, 40},
                  .origin = Center,
                  .scale = Scale,
                  .effects = Se,
                  .depth = Zdepth + at.Z};
    batch.Draw(Sprite, body);
    body.at = lying(at);
    body.cell = {7 * 56, 0, 56, 40};
    body.colour = Color::White * 0.3f;
    // Leaves out at.Z, so the faint second picture on the ground sorts beneath the bodies.
    body.depth = Zdepth + 5;
    batch.Draw(Sprite, body);
  }

  Animations animation = Animations::PermaIdle;
  float yOffset = 8;           // how high he floats
  Attacks option = LaserEyes;  // the next one
  int batAmount = 0;           // volleys of this attack so far
  bool MoveMe = false;         // he glides to the middle
  // Also decides who ends the wait in InvisibleWait: the clock alone if true, the death of the
  // heads if false.
  bool teleport = false;       // he is about to vanish, and comes back by himself
  Vector3 trainVelocity;
  std::array<Beam, 5> beams;
  float laser360Rotation = 0;
  int laserLength = 0, laserSfxTimer = 0;
  // Kept apart from Velocity, which is set to zero at walls and between dashes while the direction
  // is still needed.
  Vector3 velocity2;  // of the dash
  int smokeTimer = 0;
  Vector3 decoys[2];  // zero: not there
  int swings = 0;     // before a shot
  int stroke = 0;     // hers, the last one seen
};

ENEMY_KIND(BossVampire);

}  // namespace
