/*
 * Handles small plants, eggs and webs that share one sheet, where Row decides nearly everything:
 * size, whether strokes count, and what is left behind. Strokes lower Health, and at zero cut()
 * leaves the debris and asks for a coin. Fire in a web lowers Health too, but then Update() ends
 * it without cut(). Thorny rows flash through Frame after a blow, while the others use Frame to
 * sway.
 */
#include "core/effects/Bursts.h"
#include "core/effects/Foliage.h"
#include "core/effects/Gibs.h"
#include "core/effects/Smoke.h"
#include "core/player/Player.h"
#include "core/projectiles/Projectile.h"
#include "core/things/Drops.h"
#include "core/things/LevelObject.h"
#include "core/world/AnimatedTile.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Motion.h"

namespace {

// A bush, a reed, a bramble or an egg, by its Row. Most are cut in one stroke, and stand again when she
// returns.
class CuttableGeneric final : public LevelObject {
 public:
  explicit CuttableGeneric(Vector3 at) : LevelObject("CuttableGeneric", at) {
    Size = {12, 16, 8};
    Center = {16, 26};
    Breakable = true;
    PlayerSlideOff = false;
    Health = 1;
  }

  void Init() override {
    // The thorny rows get more Health here; the others keep the 1 from the constructor and fall at
    // the first stroke that counts.
    if (isThorny()) Health = Game1::Next(3, 6);
    if (Row == Bush || Row == LastBush || Row == Stump) Collidable = true;
    if (Row == Stump) {
      Size = {12, 0, 8};
      Center = {16, 18};
    }
    if (Row != Web) return;
    Alpha = Game1::RandomFloat(60, 90, 100);
    const float dim = Game1::RandomFloat(30, 55, 100);
    shimmer.tween(this, float(Game1::Next(3, 5))).to(Alpha, dim).forever().reflect();
  }

  void onCollision(Axis axis, Player& player) override {
    if (isThorny()) {
      player.DamageMe(Position, 1, 5);
      bounce(4.2f, 0.1f, 1);
    }
    // A web that already burns does not throw her back. With TorchOut above 0, burnTimer starts at
    // 10, so a single millisecond more passes the limit in burn() and the flames show at once.
    if (Row == Web && burnTimer == 0) {
      if (player.TorchOut > 0)
        burnTimer = 10;
      else
        throwBack(player);
    }
    LevelObject::onCollision(axis, player);
  }

  // Whatever the weapon, each hit counts the same.
  void WeaponCollision(int, WeaponTypes) override {
    // Fixed rows ignore strokes, and a dead plant must not be cut twice, or it would leave its
    // debris and coin again.
    if (!Alive || isFixed()) return;
    --Health;
    if (isThorny()) {
      // Drives the flashing in flash() and nothing else; the next stroke takes its Health whether
      // or not this has run out.
      DamageTimer = 400;
      throwClippings(Position, {2130, 240, 200}, 4);  // more than red: it stays so while it fades
    }
    if (Health < 1) return cut();
    // A plant that outlives the stroke jolts her in return, though not while its Scale differs
    // from 4.
    if (Scale != 4) return;
    bounce(4.2f, 0.1f, 1);
    Game1::player->DamageMe(Position, 0, 4);
  }

  ShotHit hitBy(Projectile&) override { return ShotHit::Passes; }

  void Burn() override {
    // Fire takes hold of webs alone. A web that burns already is left as it is, so it keeps the
    // time it has gathered.
    if (Row == Web && burnTimer == 0) burnTimer = 1;
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    shimmer.Update(time.seconds);
    // This comes before the test of Health below, so a web that burns through is gone in the same
    // update.
    if (burnTimer > 0) burn(slowed(time));
    if (isThorny())
      flash(toInt(float(time.ms) * 0.8f * Game1::TimeDelta));
    else
      sway(time.ms);
    if (Health < 1) Alive = false;
  }

  void Draw(SpriteBatch& batch) override { batch.Draw(Sprite, body()); }

  std::vector<Cover> covers() const override {
    Cover plant = Cover::of(Sprite, body());
    plant.isLow = true;
    return {plant};
  }

 private:
  // Draw() and covers() both use this, so what counts as cover matches the picture. Row 19 in
  // Frame 1, for example, is taken from the sheet at 32, 608.
  DrawCall body() const {
    return {.at = lying(Position),
            .cell = {32 * Frame, 32 * Row, 32, 32},
            .colour = Color::White * Alpha,
            .origin = Center,
            .scale = Scale,
            .depth = Zdepth + Position.Z};
  }

  enum Rows {
    LeafyBush = 0,
    Reed = 1,
    Fern = 2,
    PaleEggs = 3,
    GreenEggs = 4,
    Agave = 5,
    Mushrooms = 8,
    Web = 10,
    Bush = 15,
    FirstThorns = 17,
    ThornySunkiss = 19,
    FlameTonguePlant = 20,
    LastThorns = 22,
    BerryBush = 24,
    DryBush = 25,
    Stump = 28,
    DryReeds = 29,
    LastBush = 30
  };

  // Row 20 lies among the thorns but is left out: it sways and falls in one stroke.
  bool isThorny() const { return Row >= FirstThorns && Row <= LastThorns && Row != FlameTonguePlant; }
  bool isFixed() const { return Row == Reed || Row == Fern || (Row >= Agave && Row <= Mushrooms); }

  void throwBack(Player& player) {
    bounce(4.4f, 0.2f, 1);
    Game1::playSoundCue(cue::Pop);
    // The push has length 8 whatever the distance: an offset of 3, 4 on the ground becomes 4.8,
    // 6.4, which goes to X and Z.
    const Vector2 away = (player.PositionV2() - PositionV2()).Normalized() * 8;
    player.DamageVelocity = {away.X, 0, away.Y};
  }

  void cut() {
    Game1::playSoundCue("poof");
    Alive = false;
    leave();
    Game1::dropItem(Position, 1, 5, "coin");
  }

  void leave() {
    // Cases that break also get the puff at the end; those that return have made their own smoke
    // or go without. Pale eggs puff twice, once in their case and once at the end.
    switch (Row) {
      case LeafyBush:
        loseLeaves();
        spawn<Giblet>(Position, Game1::GetRandomVelocity(1, 4, 4, 8), 7, true, false);
        return;
      case PaleEggs:
        puff();
        breakOpen("darklands/brokeEgg1-30x20x1", {-68, -48});
        break;
      case GreenEggs:
        breakOpen("darklands/brokeEgg2-28x22x1", {-56, -56});
        break;
      case Web:
        spawn<Shockwave>(Vector3{Position.X, 0, Position.Z}, 0.f, 6, 0);
        break;
      case ThornySunkiss:
        return puffWithPickUp(IngredientList::Sunkiss);
      case FlameTonguePlant:
        return puffWithPickUp(IngredientList::FlameTongue);
      case DryBush:
        loseLeaves();
        chunks(485, 490);
        break;
      case Stump:
        return chunks(675, 679);
      case DryReeds:
        return chunks(465, 470);
      default:
        loseLeaves();
        break;
    }
    puff();
  }

  Plant plant() const {
    if (isThorny()) return Plant::Brambles;
    return Row == BerryBush ? Plant::BerryBush : Row == DryBush ? Plant::DryBush : Plant::Bush;
  }

  void loseLeaves() {
    throwLeaves(Position + Vector3{0, 16, 0}, plant(), 8);
    leaveStump(Position - Vector3{0, 0, 8}, plant());
  }

  // So thin that what flies off shows through it.
  void puff(float height = 0) { spawn<SmokePuff>(Position + Vector3{0, height, 0}).Alpha = 0.3f; }

  void puffWithPickUp(IngredientList fruit) {
    puff(16);
    // A draw below 4 gives the fruit; otherwise the smoke is all that comes.
    if (Game1::Next(10) < 4) dropPickUp(Position + Vector3{0, 32, 0}, int(fruit), {});
  }

  void chunks(int first, int last) { scatter(Position, 6, first, last, 3, 8, 5, 7); }

  // The shell stays, and bars the way until she leaves.
  void breakOpen(std::string_view shell, Vector2 offset) {
    Level& level = *Game1::CurrentLevel;
    level.makeSolid(level.placeScenery(shell, lying(Position) + offset, Position.Z + 0.246f));
  }

  void burn(int ms) {
    // burnTimer falls back to 1, as 0 would mean that the fire is out. Each time it passes 10
    // there is a blaze, and the eleventh blaze takes one Health, which is all a web has.
    burnTimer += ms;
    if (burnTimer <= 10) return;
    burnTimer = 1;
    blaze(Position + Vector3{-32, 0, 0}, Position + Vector3{32, 48, 24});
    if (++burnCount <= 10) return;
    burnCount = 0;
    --Health;
  }

  void flash(int ms) {
    Frame = 0;
    if (DamageTimer < 1) return;
    // Of the 400 that a blow sets, Frame is 1 while 399 to 321, 239 to 161 and 79 to 1 are left,
    // which makes three flashes. At 320 the remainder is 0, so the plain picture shows.
    DamageTimer -= ms;
    const int left = DamageTimer % 160;
    Frame = left > 0 && left < 80;
  }

  void sway(int ms) {
    Timer += ms;
    if (Timer <= (Row == Reed ? 400 : 200)) return;
    Timer = 0;
    Frame = 1 - Frame;
  }

  Tweener shimmer;  // lasts, whatever bumps into it
  int DamageTimer = 0;
  int burnTimer = 0;  // above 0: it burns
  int burnCount = 0;
};

OBJECT_KIND(CuttableGeneric);

}  // namespace
