/*
 * A jouster who is beaten by making him run into the shield. StartFight lets fight close the
 * visor, and then act repeats rest, pawing and charge. A charge that meets the player ends in
 * CollisionPlayer, and if she took no harm, in fallDown. That opens helmetDown again, so once
 * DazedTimer has run out the visor closes anew before the next charge. Row is more than a picture:
 * Lies also makes his touch harmless.
 */
#include <algorithm>

#include "core/effects/Bursts.h"
#include "core/player/Player.h"
#include "enemies/tournament/Opponent.h"
#include "framework/CueNames.h"
#include "state/Game1.h"

namespace {

// Closes his visor, paws the ground and charges. Only her shield throws him down, and only there can he be
// hurt.
class Tourn_JoustGuy final : public Opponent {
 public:
  explicit Tourn_JoustGuy(Vector3 at) : Opponent("Tourn_JoustGuy", at) {
    Health = 10;
    Size = {14, WalksOut, 6};
    Position.Y = 20;
    puffOffset = 16;
    DamageOffset = 16;
    ViewOffset = 360;
  }

  void StartFight() override {
    helmetDown = false;
    Size.Y = 16;
    pose(VisorCloses, 2);
  }

  void DamageMe(Vector3 from, int damage, float) override {
    if (DazedTimer < 1) return;
    Velocity = {};
    Enemy::DamageMe(from, std::min(damage, 2), 4);
    // If a blow of 2 takes Health from 2 to 0 during the first or second fall, it goes back to 3.
    // From the third fall on it stays down.
    if (Health <= 1 && knockedDown <= 2) Health = 3;  // he gets up at least twice
  }

  void PlayerCollision(Axis axis, int) override {
    pushPlayerOut(axis);
    if (Row == Lies) return;
    strike(8);
    rest(-1);
  }

  void CollisionPlayer() override {
    if (Row == Lies) return;
    // Must come before fallDown, whose pose would otherwise be replaced by the resting one.
    rest(0);
    strike(8);
    clash(Game1::player->Position);
    // Asked after the strike: if her DamageTimer is not running now, the strike did not hurt her.
    if (Game1::player->DamageTimer < 1) fallDown();
  }

  void Draw(SpriteBatch& batch) override {
    // The hurt pictures of the three lying frames stand 3 * 40 further right.
    const int hurt = Row == Lies && DamageHeight > 0 ? 120 : 0;
    const int view = Row == Charges ? TextureOffset.X : 0;
    draw(batch, {{40 * Frame + hurt + view, 32 * Row}, {40, 32}, {20, 21}},
         {{320 + view, 32}, {40, 32}, {20, 21}}, 4);
  }

 private:
  enum class Animations { Idle, PreRun, Walk };
  enum Rows { VisorCloses, Walks, Charges, Lies };

  void pose(int row, int frame) {
    Row = row;
    Frame = frame;
    Timer = 0;
  }
  // Idle lasts until SecondTimer reaches 2, and a cycle is two frames of 250 ms. So rest(0) takes
  // about 1000 ms and rest(-1) about 1500.
  void rest(int idleCycles) {
    animation = Animations::Idle;
    SecondTimer = idleCycles;
    pose(VisorCloses, 0);
  }

  void wait(int) override { pose(Walks, 0); }

  void walk(int ms) override {
    Row = Walks;
    if (!frameIsOver(ms, 100)) return;
    if (Frame == 1 || Frame == 5) Game1::playSoundCue("footstep");
    Frame = (Frame + 1) % 8;
  }

  void fight(int ms) override {
    if (DazedTimer > 0) {
      if (Frame < 2 && frameIsOver(ms, 100)) ++Frame;
    } else if (!helmetDown) {
      closeVisor(ms);
    } else {
      act(ms);
      faceVelocity();
    }
    VelocityToZero(0.4f);
    PositionPlusVelocities(0.2f);
  }

  void closeVisor(int ms) {
    Row = VisorCloses;
    // Frames 0 and 1 belong to the idle pose, so the closing starts at 2, also after a fall, and
    // runs to 8.
    Frame = std::max(Frame, 2);
    if (!frameIsOver(ms, 100)) return;
    if (Frame == 2) Game1::playSoundCue("ding_4");
    if (Frame == 5) Game1::playSoundCue("slash_11");
    if (++Frame <= 8) return;
    helmetDown = true;
    rest(SecondTimer);
  }

  void act(int ms) {
    switch (animation) {
      case Animations::Idle:
        if (!frameIsOver(ms, 250)) return;
        Frame = !Frame;
        if (Frame != 0 || ++SecondTimer <= 1) return;
        facePlayer();
        return run(Animations::PreRun);
      case Animations::PreRun:
        makeRunDust(2);
        if (!frameIsOver(ms, 40)) return;
        if (Frame % 3 == 0) Game1::playSoundCue("land");
        if (++Frame <= 7) return;
        Frame = 0;
        // The eight frames of pawing are shown twice, about 640 ms, as a warning before the
        // charge.
        if (++SecondTimer > 1) run(Animations::Walk);
        return;
      case Animations::Walk:
        makeRunDust(2);
        if (GetDistanceToPlayer() <= 32) return rest(-1);
        Velocity = GetVelocityToPlayer(5);
        // Looks eight times the velocity ahead, which is 40 at speed 5, so the clash comes before
        // the bodies overlap.
        if (meetsPlayer(Velocity * 8)) {
          Velocity = {};
          return CollisionPlayer();
        }
        if (frameIsOver(ms, 80)) {
          if (Frame % 2 == 0) Game1::playSoundCue("slash_11");
          Frame = (Frame + 1) % 8;
        }
        if ((SecondTimer += ms) > 1500) rest(0);
        return;
    }
  }

  void run(Animations how) {
    animation = how;
    SecondTimer = 0;
    pose(Charges, 0);
  }

  void fallDown() {
    // Set before DamageMe below, which ignores him unless he is dazed. That call takes 0 damage
    // and is there for the push.
    DazedTimer = 3000;
    ++knockedDown;
    spawn<Shockwave>(Position, 0.f, 6, 0);
    for (const char* cue : {cue::HelmetRings, cue::HeavyImpact, cue::TimeSlows}) Game1::playSoundCue(cue);
    pose(Lies, 0);
    helmetDown = false;
    DamageMe(Game1::player->Position, 0, 4);
  }

  Animations animation = Animations::Idle;
  bool helmetDown = false;
  int knockedDown = 0;
};

ENEMY_KIND(Tourn_JoustGuy);

}  // namespace
