/*
 * Flies the player's falcon, which hovers at a distance until AttackEnemies finds a target. From
 * then on it dives, chooses another target after a hit or turns back, and follows again once it is
 * home. While it attacks, each update steers, moves, strikes and sweeps up things in that order,
 * with stage as the shared state. Before all that, isAway fades it out during scenes and puts it
 * back at her side.
 */
#include <algorithm>

#include "core/effects/Gibs.h"
#include "core/player/Player.h"
#include "core/things/Enemy.h"
#include "core/things/LooseThing.h"
#include "core/things/Steps.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// Her falcon. It keeps near her until she sends it: then it strikes the nearest enemy and one more, and takes
// along what it can use.
class PlayerFalcon final : public LevelObject {
 public:
  explicit PlayerFalcon(Vector3 at) : LevelObject("PlayerFalcon", at) {
    Position.Y = High;
    Size = {12, 0, 6};
    Center = {16, 20};
    Row = 1;
    SaveToMap = false;
    if (Game1::player->StopDrawing) Alpha = 0;
  }

  // Returns false and leaves the stage alone when there is no enemy to go for. Diving is entered
  // only with a target set, here and in steer, so steer may use the pointer without a test.
  bool AttackEnemies() {
    targetEnemy = nearestEnemy(Game1::player->Position, -1, 500);
    if (!targetEnemy) return false;
    stage = Diving;
    strikes = 0;
    return true;
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds * Game1::TimeDelta);
    // While it is invisible it neither moves nor strikes.
    if (isAway()) return;
    if (frameIsOver(time.ms, stage == Following ? 80 : 60)) Frame = (Frame + 1) % 4;
    if (stage == Following)
      follow();
    else
      attack();
    if (Velocity.X != 0) Se = Velocity.X < 0 ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
  }

  void Draw(SpriteBatch& batch) override {
    DrawCall falcon{.at = standing(Position),
                    .cell = {32 * Frame, 32 * Row, 32, 32},
                    .colour = Color::White * Alpha,
                    .origin = Center,
                    .scale = Scale,
                    .effects = Se,
                    .depth = Zdepth + Position.Z};
    batch.Draw(Sprite, falcon);
    // Over open air there is no ground to take a shadow. Elsewhere the shadow stays on the ground
    // while the bird is drawn at its height.
    if (Game1::CurrentLevel->isOpenAir(Position)) return;
    falcon.at = lying(Position);
    falcon.cell = {128, 0, 32, 32};
    falcon.colour = Color::White * (0.3f * Alpha);
    falcon.depth = Zdepth + 5;
    batch.Draw(Sprite, falcon);
  }

 private:
  enum Stages { Following, Diving, Choosing, Returning };
  static constexpr float High = 50, Low = 32, Speed = 12;

  // It leaves the stage to whoever plays there while she must watch, and comes back at her side.
  bool isAway() {
    const Player& player = *Game1::player;
    // Repeated as long as it is invisible, so that it fades in beside her wherever the scene has
    // left her. An attack broken off this way is not taken up again.
    if (Alpha == 0) {
      stage = Following;
      Position = player.Position + Vector3{-100, High, 0};
    }
    constexpr int Patience = 60;  // longer than a chest takes to open
    // Starts again from 0 as soon as she has control, so short interruptions don't add up.
    watched = player.RemovePlayerControls ? watched + 1 : 0;
    const bool isInTheWay = player.StopDrawing || watched > Patience;
    // Fading takes about 20 updates. The clamp brings Alpha to exactly 0, which the comparisons
    // here rely on.
    Alpha = std::clamp(Alpha + (isInTheWay ? -0.05f : 0.05f), 0.f, 1.f);
    return Alpha == 0;
  }

  Vector3 towards(Vector2 there, float speed) const {
    const Vector2 way = (there - lying(Position)).Normalized() * speed;
    return {way.X, 0, way.Y};
  }
  void move() { Position += Vector3{Velocity.X, 0, Velocity.Z} * Game1::TimeDelta; }

  // Neither far from her nor before her face.
  void follow() {
    const Vector3 her = Game1::player->Position;
    // Below her, up to 60 is taken off the distance, so it keeps further away there. At 120 from
    // her and 40 lower it counts as 80 and backs off.
    const float below = std::clamp(Position.Z - her.Z, 0.f, 60.f);  // there its wings reach up to her
    const float distance = GetDistanceToPlayer() - below;
    // Between 90 and 130 it gets no new push and glides to a stop, which keeps it from jerking to
    // and fro at a single limit.
    if (distance > 130) Velocity = towards(lying(her), 3);
    if (distance < 90) Velocity = towards(lying(her), -2);
    move();
    damp(Velocity.X, 0.2f * Game1::TimeDelta, 0.2f);
    damp(Velocity.Z, 0.2f * Game1::TimeDelta, 0.2f);
  }

  void attack() {
    // Changes height by 1 per update, so it needs 18 updates between 50 and 32.
    Position.Y = stage == Returning ? std::min(Position.Y + 1, High) : std::max(Position.Y - 1, Low);
    steer();
    move();
    // Taken before strike, which can change the stage. A hit that first sends it home therefore
    // doesn't end the attack in the same update, even close to her.
    const bool arrives = stage == Returning && isHome();
    strike();
    sweep();
    if (arrives) stage = Following;
  }

  void steer() {
    if (stage == Choosing) {
      targetEnemy = nearestEnemy(Position, 64, 1000);
      stage = targetEnemy ? Diving : Returning;
      // Velocity is left alone, so it flies on in its old direction for this update.
      return;
    }
    // The target may have died by other means on the way; then it turns back without looking for
    // another.
    if (stage == Diving && (!targetEnemy->Alive || targetEnemy->Health < 1)) stage = Returning;
    Velocity = towards(lying(stage == Diving ? targetEnemy->Position : Game1::player->Position), Speed);
  }

  bool isHome() const {
    const Vector2 her = Game1::player->PositionV2();
    return GetRectangle().Intersects({toInt(her.X) - 64, toInt(her.Y) - 64, 128, 128});
  }

  void strike() {
    const Rectangle box = GetRectangle();
    for (Enemy* enemy : Game1::CurrentLevel->Enemies) {
      if (!enemy->isInReach() || !enemy->GetRectangle().Intersects(box)) continue;
      // With TomahawkUpgrade at 2, the first hit leads to Choosing and the second to Returning.
      // Each enemy touched counts, so two in one update use up both.
      stage = ++strikes >= Game1::player->TomahawkUpgrade ? Returning : Choosing;
      bounce(4.5f, 0.1f, 1);
      Game1::playSoundCue(cue::WoodBounces);
      if (enemy->is("CanyonSkeleton")) {
        enemy->Die();
        const Vector3 velocity = Game1::GetRandomVelocity(2, 7, 4, 6);
        spawn<Giblet>(Vector3{Position.X, 40, Position.Z}, velocity, 200);
      } else {
        // The blow is placed one step back along its flight, not at the falcon itself.
        enemy->DamageMe(Position - Velocity, 2, 8);
      }
    }
  }

  // Coins and hearts come along, other things stay for her; what can break is struck.
  void sweep() {
    // Reaches 36 to each side and 18 up and down, a box of 72 by 36 around it.
    const int across = 3 * toInt(Size.X), deep = 3 * toInt(Size.Z);
    const Rectangle claws{toInt(Position.X) - across, toInt(Position.Z) - deep, 2 * across, 2 * deep};
    for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
      if (!thing->GetRectangle().Intersects(claws)) continue;
      // Tested before Breakable, so a loose thing is never struck. One that still moves, or has an
      // IDNumber other than 0, is left lying.
      if (auto* loose = dynamic_cast<LooseThing*>(thing)) {
        if (loose->Stopped && loose->IDNumber == 0) loose->sweptUp(WeaponTypes::Sword);
      } else if (thing->Breakable) {
        thing->WeaponCollision(4, WeaponTypes::Boomerang);  // it pulls no lever that takes her sword
      }
    }
  }

  Stages stage = Following;
  int strikes = 0;  // since she sent it
  int watched = 0;  // updates in which she could not act
  Enemy* targetEnemy = nullptr;
};

OBJECT_KIND(PlayerFalcon);

}  // namespace

OBJECT_STEP(PlayerFalcon, AttackEnemies);
