/*
 * Keeps fire pots that burning things light and that pass their fire on to shots. Frame is the
 * state, 0 for dark and 1 to 6 for the flames, and Row other than 0 makes a pot timed. Burn, a
 * burning shot or the player's DragonheartTimer lead to TurnOn, which calls complete when the last
 * pot of its IDNumber is lit. What complete does depends on the room. While the tide covers a pot
 * it stays lit, but shows embers, a glow and bubbles instead of flames.
 */
#include <algorithm>

#include "core/effects/Smoke.h"
#include "core/effects/Squares.h"
#include "core/player/Player.h"
#include "core/projectiles/Projectile.h"
#include "core/scenes/Steps.h"
#include "core/things/Enemy.h"
#include "core/things/Steps.h"
#include "core/world/AnimatedTile.h"
#include "core/world/FadeController.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "objects/puzzles/Puzzles.h"
#include "state/Globaler.h"
#include "state/Motion.h"

namespace {

// Lit by whatever burns. When all pots of a group are alight, something happens in the room.
class FirePot final : public LevelObject {
 public:
  explicit FirePot(Vector3 at) : LevelObject("FirePot", at) {
    Size = {16, 0, 10};
    Center = {8, 13};
    Collidable = Enemy_Collidable = true;
  }

  // A room once done stays lit.
  void Init() override {
    // Rooms are listed by name alone, so one entry lights every untimed pot in the room, whatever
    // its IDNumber. Timed pots always start without this.
    if (isTimed() || !std::ranges::count(Game1::Globals->FirePotsCompleted, Game1::LevelName)) return;
    Frame = Lit;
    liftDark();
  }

  void Burn() override { TurnOn(); }

  void TurnOn() {
    if (isLit()) return;
    onTimer = 0;
    Frame = Lit;
    Game1::playSoundCue(cue::FireCatches);
    Game1::makeLightOrb(Position, 10, 0.3f, 0, 4);
    Game1::makeParticleExplosion_Circle(Position + Vector3{0, 16, 0}, Color::Yellow, 8, 5, 0.1f);
    liftDark();
    // This pot is already lit here, so it doesn't hold up its own group. A timed pot never
    // completes a group, but while dark it keeps the others of its number from doing so.
    const auto isDark = [this](FirePot& pot) { return pot.IDNumber == IDNumber && !pot.isLit(); };
    if (!isTimed() && !anyOf<FirePot>(isDark)) complete();
  }

  // Fire goes either way: a burning shot lights a dark pot, and a lit pot sets fire to a shot that
  // doesn't burn. If both or neither burn, nothing happens. The shot flies on in each case.
  ShotHit hitBy(Projectile& shot) override {
    if (!isLit() && shot.OnFire) {
      TurnOn();
    } else if (isLit() && !shot.OnFire) {
      shot.OnFire = true;
      Game1::playSoundCue(cue::FireCatches);
      Game1::fadeController->flashScreen_Lights(Color::Red, {}, 0, 0.5f, 0.1f, true, 1);
      Game1::makeLightOrb(Position, 6, 0.4f, 0, 4);
    }
    return ShotHit::Passes;
  }

  void Update(GameTime time) override {
    if (!isLit()) {
      if (Game1::player->DragonheartTimer > 0 && GetDistanceToPlayer() < 64) TurnOn();
      return;
    }
    if (frameIsOver(slowed(time), 40)) {
      // The flames go round from 6 to 1, never to 0, because that would put the pot out.
      if (++Frame > 6) Frame = Lit;
      isDrowned() ? bubble() : throwFlame();
    }
    for (Enemy* enemy : Game1::CurrentLevel->Enemies)
      if (enemy->is("Ghost") && Vector2::Distance(enemy->PositionV2(), PositionV2()) < 80)
        steps::Ghost::Illuminate(*enemy);
    // Only timed pots count here. After more than 5000 ms they go dark, and TurnOn sets the count
    // back to 0 when they are lit again.
    if (isTimed() && (onTimer += slowed(time)) > 5000) Frame = 0;
  }

  void Draw(SpriteBatch& batch) override {
    batch.Draw(Sprite, {.at = lying(Position),
                        .cell = {16 * (isLit() && isDrowned() ? Embers : Frame), 18 * Row, 16, 18},
                        .origin = Center,
                        .scale = Scale,
                        .depth = depthOnGround(8)});
    // High flames show where it burns while she stands before the pot. Behind it they don't cover her.
    if (isLit() && !isDrowned())
      batch.Draw(Sprite, {.at = lying(Position),
                          .cell = {16 * (Frame - Lit), 36, 16, 18},
                          .origin = {8, 22},
                          .scale = Scale,
                          .depth = depthOnGround(48)});
    // The glow belongs to Draw here because Draw_Lights leaves drowned pots out. It needs this
    // depth to show above the water. Frame makes it flicker between 0.74 and 0.94.
    if (isLit() && isDrowned())
      drawGlow(batch, {.at = standing(Position) - Vector2{0, 14},
                       .colour = Color{255, 120, 20, 200} * (0.7f + 0.04f * float(Frame)),
                       .scale = 0.6f,
                       .depth = OverTheTide});
  }

  void Draw_Lights(SpriteBatch& batch) override {
    if (isLit() && !isDrowned()) drawGlow(batch, {.at = standing(Position), .colour = Color::White * 0.3f});
  }

 private:
  static void liftDark() {
    // Each pot that is lit takes 0.05 off the darkness, so four pots bring 0.9 down to 0.7. Below
    // about 0.2 it stays as it is.
    if (Game1::Dark_Level > 0 && Game1::LevelName != "temple-19.tmx" && Game1::Darkness_Alpha > 0.2f)
      Game1::Darkness_Alpha -= 0.05f;
  }

  static constexpr int Lit = 1;     // and above: its flames
  static constexpr int Embers = 7;  // all that the tide leaves of them, until it goes out again
  static constexpr float OverTheTide = 4.5f;
  bool isLit() const { return Frame > 0; }
  bool isTimed() const { return Row != 0; }
  bool isDrowned() const { return Game1::CurrentLevel->isCovered(Position); }

  void drawGlow(SpriteBatch& batch, DrawCall glow) const {
    glow.cell = {928, 656, 80, 80};
    glow.origin = {40, 40};
    glow.effects = Se;
    batch.Draw(Game1::masterTileset, glow);
  }

  void throwFlame() const {
    const Vector3 offset{Game1::Next(-16, 16), 16, Game1::Next(-4, 4)};
    const Vector3 speed{Game1::RandomFloat(-100, 100, 100), Game1::RandomFloat(10, 200, 100),
                        Game1::RandomFloat(-100, 100, 100)};
    spawn<P_Fire>(Position + offset, speed);
  }

  void bubble() const {
    // Called at each change of picture, so most calls have to end here to keep the bubbles sparse.
    if (Game1::Next(12) > 0) return;
    const Vector3 at = Position + Vector3{Game1::Next(-16, 17), 0, Game1::Next(-16, 9)};
    const float size = float(Game1::Next(1, 3));
    auto& air = spawn<P_VekParticle>(at, Vector3{size}, Color::LightBlue, 4.f, 0.f, 0.f, Vector3{0, 0.6f, 0});
    air.sineX();
    air.fadeOut(0.8f, 0);
  }

  void complete() {
    const std::string& level = Game1::LevelName;
    // Leaves before the room is listed, so Init doesn't light these pots on a later visit.
    if (level == "orchid-tomb-4.tmx") return weakenGhosts();
    Globaler& story = *Game1::Globals;
    // Must come before the returns and branches below: it is what Init looks for.
    story.FirePotsCompleted.push_back(level);
    if (level == "temple-19.tmx") {
      // The key opens the same door, and the pots can be lit much later.
      if (story.MainQuestObjective <= 28) steps::CS_CanyonBossDoor::openDoor();
      return;
    }
    if (level == "revaze-8.tmx") dropChest(story.Revaze8Chest, 1);
    if (level == "orrin-house4.tmx") {
      dropChest(story.OrrinHouse4Chest, 0);
      for (AnimTile* tile : Game1::CurrentLevel->Animations)
        if (tile->name == "HouseDecor/fireplace-50x44x4") tile->opacity = 1;
    }
    driveGroup(*this, {.turnsBridges = true});
  }

  // Their king can be hurt now; the others don't bear the light.
  static void weakenGhosts() {
    for (Enemy* enemy : Game1::CurrentLevel->Enemies) {
      steps::BossOrchidGhost::MakeVulnerable(*enemy);
      if (enemy->is("Ghost")) enemy->Die();
    }
  }

  static void dropChest(int& chest, int content) {
    // The number lives in the story's state, so the chest is placed once only, even if the pots
    // are completed again.
    if (chest != 0) return;
    chest = 1;
    const Vector3 below = Globaler::FirePotPosition();
    // Placed 700 above the ground over the spot, with the content given as its IDNumber.
    Game1::CurrentLevel->place("Chest_Small", {below.X, 700, below.Z}).IDNumber = content;
  }

  int onTimer = 0;  // ms since it was lit
};

OBJECT_KIND(FirePot);

}  // namespace

OBJECT_STEP(FirePot, TurnOn);
