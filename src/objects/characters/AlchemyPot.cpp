/*
 * Stages a brewing scene round a simmering pot. ThrowIngredients copies what was chosen, takes the
 * player's controls away and starts two clocks side by side: swingArm counts milliseconds for her
 * poses, while the tweener carries the ingredients through fly. The tweener then calls
 * TryMakePotion, which picks the potion and sets potTimer; boil counts that down, and fillBottle
 * hands over the bottle and gives the controls back. Meanwhile simmer draws colour and bubble rate
 * towards the wanted values that these steps set.
 */
#include <algorithm>
#include <array>
#include <vector>

#include "core/effects/Items.h"
#include "core/effects/Lights.h"
#include "core/effects/Squares.h"
#include "core/player/Player.h"
#include "core/things/LevelObject.h"
#include "core/things/Steps.h"
#include "core/ui/AlchemyStation.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Globaler.h"
#include "state/Motion.h"

namespace {

// Simmers until she throws four ingredients in; then it boils, and a bottle of hers is full.
class AlchemyPot final : public LevelObject {
 public:
  explicit AlchemyPot(Vector3 at) : LevelObject("AlchemyPot", at) {
    Size = {36, 80, 32};
    Center = {16, 22};
    Collidable = true;
  }

  bool isPassedOver() const override { return true; }
  // The ground round it holds her off.
  void onCollision(Axis, Player& player) override {
    // This only offers the button, and only while she can act and is turned towards the pot; the
    // brewing itself begins in ThrowIngredients.
    if (player.canHandle() && player.IsFacing(Position, 0)) player.ShowBrewButton = true;
  }

  // Takes a copy, so the flight and the recipe check work from thrown alone, whatever becomes of
  // the station's list. With two chosen, the last two slots hold Empty and still go through the
  // flight.
  void ThrowIngredients() {
    Player& raze = *Game1::player;
    const auto& chosen = Game1::Alchemyer->ingredients;
    for (size_t i = 0; i < thrown.size(); ++i) {
      const IngredientList kind = i < chosen.size() ? chosen[i] : IngredientList::Empty;
      thrown[i] = {kind, {raze.Position.X, Hands, raze.Position.Z}, 4};
    }
    // Controls stay off until fillBottle, but puppet mode ends sooner, after the last pose in
    // swingArm. If the chain from fly to boil broke, she could not move again.
    raze.RemovePlayerControls = raze.PuppetMode = true;
    raze.Se = raze.Direction == facing::Left ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
    pose(false);
    // Starting below zero makes the first bend last a little over 500 ms instead of 250, in step
    // with the half second before fly.
    swingTimer = -250;
    swings = 1;
    tweener.after(0.5f).then(this, &AlchemyPot::fly);
  }

  void Update(GameTime time) override {
    const int ms = slowed(time);
    tweener.Update(time.seconds * Game1::TimeDelta);
    Timer += ms;
    if (Timer > FrameTime) {
      Timer = 0;
      Frame = (Frame + 1) % 9;
    }
    if (swings > 0) swingArm(ms);
    if (potTimer > 0) boil(ms);
    simmer(ms);
  }

  void Draw(SpriteBatch& batch) override {
    const Vector2 at = standing(Position);
    batch.Draw(Sprite, {.at = at, .cell = {0, 0, 32, 32}, .origin = Center, .depth = Zdepth + Position.Z});
    // The liquid's nine frames lie side by side from x = 32, each 16 wide, so frame 8 is cut at x
    // = 160.
    batch.Draw(Sprite, {.at = at - Vector2{0, 36},
                        .cell = {32 + 16 * Frame, 9, 16, 9},
                        .colour = colour,
                        .origin = {8, 5},
                        .depth = Zdepth + Position.Z + 1});
    const float nearer = Game1::player->Direction == facing::Up ? -2 : 24.4f;  // than she is
    // Each later ingredient gets 1.1 less depth, which keeps their order fixed: unless she faces
    // up, the first is offset by 24.4 and the fourth by 21.1.
    for (size_t i = 0; i < thrown.size(); ++i) {
      const Thrown& thing = thrown[i];
      if (thing.scale <= 1 || thing.at.Y <= Hands) continue;
      batch.Draw(Game1::masterTileset, {.at = standing(thing.at),
                                        .cell = {20 * int(thing.kind), 624, 20, 20},
                                        .origin = {10, 10},
                                        .scale = thing.scale,
                                        .depth = thing.at.Z + nearer - 1.1f * float(i)});
    }
  }

 private:
  static constexpr int FrameTime = 80, BoilingTime = 2000;
  static constexpr float Simmering = 650, Boiling = 10;  // ms between bubbles
  static constexpr Color Green{66, 240, 19};
  static constexpr float Hands = 64;  // how high she holds what she throws

  struct Thrown {
    IngredientList kind{};
    Vector3 at;       // not to be seen in her hands
    float scale = 0;  // not to be seen up to 1: it has sunk in
  };

  // Where ingredients fit several, the last one counts.
  static constexpr struct {
    ItemList kind;
    Color colour;
  } potions[] = {{ItemList::Jar_Health, {255, 80, 80}},      {ItemList::Jar_ArmorOrbs, {0, 225, 207}},
                 {ItemList::Jar_BubbleShield, {0, 38, 225}}, {ItemList::Jar_DoubleDamage, {225, 200, 0}},
                 {ItemList::Jar_Fire, {240, 75, 41}},        {ItemList::Jar_Ghost, {132, 127, 110}},
                 {ItemList::Jar_ReduceCost, Green},          {ItemList::Jar_Resurrection, {232, 136, 200}},
                 {ItemList::Jar_SlowTime, {150, 0, 225}},    {ItemList::Jar_Speedster, {248, 184, 72}}};
  static constexpr Color Sludge{209, 138, 38};

  // One after the other, each in an arc.
  void fly() {
    // They set off at 0, 0.5, 1 and 1.5 seconds, each as the one before lands.
    float delay = 0;
    for (Thrown& thing : thrown) {
      tweener.tween(this, 0.5f, delay)
          .to(thing.at.X, Position.X)
          .to(thing.at.Z, Position.Z + 30)
          .ease(Ease::SineInOut);
      // Up to 120 in a quarter second and back down in another, which makes the arc while X and Z
      // glide for the whole half second.
      tweener.tween(this, 0.25f, delay).to(thing.at.Y, 120).ease(Ease::SineInOut).repeat(1).reflect();
      // It shrinks only on the way down, from 4 to 1, the size at which Draw leaves it out, so the
      // splash comes as it lands.
      tweener.tween(this, 0.25f, delay + 0.25f)
          .to(thing.scale, 1)
          .ease(Ease::SineInOut)
          .then(this, &AlchemyPot::splash);
      delay += 0.5f;
    }
    // At 1.75 seconds the fourth has only begun to sink. TryMakePotion can run then because it
    // looks at the kinds alone, not at where things are.
    tweener.after(1.75f).then(this, &AlchemyPot::TryMakePotion);
  }

  void splash() { Game1::playSoundCue(cue::WoodGives); }

  // She bends, then throws.
  static void pose(bool throws) {
    Player& raze = *Game1::player;
    // Row 5 serves both sides; the flip set in ThrowIngredients tells left from right.
    const int bent = raze.Direction == facing::Up ? 6 : raze.Direction == facing::Down ? 4 : 5;
    raze.PuppetFrame = throws ? 16 + raze.Direction : 5;
    raze.PuppetRow = throws ? 14 : bent;
  }

  // The pose changes whenever more than 250 ms have gathered. Odd swings throw and even ones bend,
  // so counts 1 to 8 give four throws, one for each slot of thrown, and reaching 9 ends the show.
  void swingArm(int ms) {
    swingTimer += ms;
    if (swingTimer <= 250) return;
    swingTimer = 0;
    const bool throws = swings % 2 == 1;
    pose(throws);
    if (throws) Game1::playSoundCue(cue::BonesRattle);
    if (++swings < 9) return;
    swings = 0;
    Game1::player->PuppetMode = false;
    tweener.after(0.5f).repeat(3).begins(this, &AlchemyPot::flash);
  }

  void flash() {
    Game1::playSoundCue(cue::BigWhoosh);
    Game1::makeRadialLight(Position - Vector3{0, 0, 15}, Color::White, 8, 0.5f, 0, 0.1f);
  }

  // A potion fits when each ingredient of its recipe is among those thrown. Order, number and
  // extras do not count, and an empty recipe would fit as well. If nothing fits, it stays sludge.
  void TryMakePotion() {
    potion = ItemList::Jar_Sludge;
    wantedColour = Sludge;
    for (const auto& candidate : potions) {
      const auto recipe = Globaler::ReturnRecipe(candidate.kind);
      const bool fits = std::all_of(recipe.begin(), recipe.end(), [this](IngredientList needed) {
        return std::any_of(thrown.begin(), thrown.end(),
                           [needed](const Thrown& thing) { return thing.kind == needed; });
      });
      if (!fits) continue;
      potion = candidate.kind;
      wantedColour = candidate.colour;
    }
    potTimer = BoilingTime;
    // The gap between bubbles jumps to 500 ms, then simmer closes it step by step, so the boil
    // builds up gradually.
    particleEvery = 500;
    wantedEvery = Boiling;
  }

  void boil(int ms) {
    potTimer -= ms;
    // The bubbles are told to calm down just before the end, while the colour holds until the
    // bottle is full.
    if (potTimer < 100) wantedEvery = Simmering;
    if (potTimer > 0) return;
    // Zero keeps Update from calling boil again, so one brew fills one bottle.
    potTimer = 0;
    wantedColour = Green;
    fillBottle();
  }

  // Relies on the potion left by TryMakePotion: the item shown, its description and the jar that
  // replaces an empty one are taken from it.
  void fillBottle() {
    Player& raze = *Game1::player;
    Game1::playSoundCue(cue::GoodFind);
    raze.ClearPlayer();
    raze.RemovePlayerControls = false;
    raze.CurrentAnimation = Animations::GetItem;
    raze.giveNewItemDescription = int(potion);
    spawn<P_GetItem>(raze.Position + Vector3{0, 100, 0}, int(potion), 0);
    spawn<GetItemLight>(raze.Position);
    raze.swapJar(ItemList::Jar_Empty, potion);
  }

  // Runs on every update, brewing or not. Each colour channel moves by one at a time, so from
  // Green to Sludge red needs 143 updates, green 102 and blue 19.
  void simmer(int ms) {
    for (int Color::*channel : {&Color::R, &Color::G, &Color::B})
      colour.*channel +=
          (wantedColour.*channel > colour.*channel) - (wantedColour.*channel < colour.*channel);
    // Rising stops exactly at the wanted gap, but falling can pass it: 500 goes down by fours to
    // 12 and 8, and the next update lifts it to 10.
    if (particleEvery < wantedEvery) particleEvery = std::min(particleEvery + 4, wantedEvery);
    if (particleEvery > wantedEvery) particleEvery -= 4;
    // Dead bubbles leave first, so the list does not keep growing and only live ones are coloured.
    std::erase_if(bubbles, [](const Ref<P_VekParticle>& bubble) { return !bubble->Alive; });
    for (const Ref<P_VekParticle>& bubble : bubbles) bubble->Colour = colour;
    particleTimer += ms;
    if (float(particleTimer) <= particleEvery) return;
    particleTimer = 0;
    rise();
  }

  void rise() {
    const Vector3 at{Position.X + float(Game1::Next(-24, 24)), 44, Position.Z + float(Game1::Next(2, 20))};
    const float size = float(Game1::Next(1, 4));
    const float scale = Game1::RandomFloat(40, 60, 10);
    const float glowScale = Game1::RandomFloat(70, 80, 10);
    const float glowAlpha = Game1::RandomFloat(10, 40, 100);
    auto& bubble = spawn<P_VekParticle>(at, Vector3{size, size, size}, colour, scale, glowScale, glowAlpha);
    bubble.sineX();
    bubble.speck = Particle::Speck::Drop;
    bubble.glow = true;
    bubble.scaleWobble();
    bubble.fadeOut(2, 0);
    bubble.Velocity.Y = Game1::RandomFloat(10, 30, 10);
    // Kept so that simmer can recolour it as the liquid changes.
    bubbles.push_back(&bubble);
  }

  std::array<Thrown, 4> thrown;
  int swingTimer = 0, swings = 0;  // of her arm; 0: she has thrown all
  ItemList potion = ItemList::Empty;
  int potTimer = 0;
  Color colour = Green, wantedColour = Green;  // of the liquid and its bubbles
  float particleEvery = Simmering, wantedEvery = Simmering;
  int particleTimer = 0;
  std::vector<Ref<P_VekParticle>> bubbles;
};

OBJECT_KIND(AlchemyPot);

}  // namespace

OBJECT_STEP(AlchemyPot, ThrowIngredients);
