/*
 * Sixty rounds of random button pairs, with random items in her ability slots, each followed by a
 * check that at least one direction still moves her. The whole run shares one game, so where she
 * stands and what she has set off carry over from round to round. The first round that leaves her
 * stuck ends the test.
 */
#include "Play.h"
#include "Test.h"
#include "core/player/Player.h"
#include "core/text/Dialoguer.h"
#include "core/text/Narratorer.h"

// Whatever is pressed, in whatever order, and with whatever in her hands: she can always walk on.
TEST(NothingHoldsHerForEver) {
  Play game("overworld-19x20.tmx");
  Player& raze = *Game1::player;
  raze.HasFlippers = raze.CombatMove_Roll = raze.CombatMove_Pound = raze.CombatMove_Spin = true;
  for (int song = 0; song < 5; ++song) Game1::Globals->Learned_Songs.push_back(Globaler::Songs(song));
  constexpr const char* items[] = {
      "E_Bow",         "E_Boomerang", "E_Tomahawk",  "E_GrappleHook", "E_Shovel",     "E_FishingRod",
      "E_RexTeleport", "E_Accordian", "E_Torch",     "E_Shield",      "E_Jar_Ghost",  "E_Jar_Speedster",
      "E_Jar_Sludge",  "E_BeeSwarm",  "E_Lightning", "E_FireCircle",  "E_Jar_Shield", "E_Bombs"};
  constexpr Pad::Button buttons[] = {Up, Right, Down, Left, A, B, C, D};
  Random chance(7);
  for (int round = 0; round < 60; ++round) {
    // Refilled each round, so the harm and the spent energy of earlier rounds don't add up.
    raze.Health = raze.MaxHealth;
    raze.Energy = 80;
    for (auto& item : raze.Ability) item = makeItem(items[chance.Next(int(std::size(items)))]);
    for (int press = 0; press < 12; ++press) {
      Pad::Button one = buttons[chance.Next(8)], other = buttons[chance.Next(8)];
      Pad::press(one);
      Pad::press(other);
      game.wait(chance.Next(1, 20));
      Pad::release(one);
      Pad::release(other);
      game.wait(chance.Next(1, 4));
    }
    for (auto& item : raze.Ability) item = makeItem(ItemList::Empty);
    bool walks = false;
    for (int tries = 0; tries < 60 && !walks; ++tries) {
      // An open text holds her until it is read on, which is no failure, so A is pressed before
      // the directions are tried.
      if (!Game1::Dialoger->DLines.empty() || !Game1::Narrator->DLines.empty()) game.press(A);
      for (Pad::Button way : {Up, Right, Down, Left}) {
        Vector3 before = raze.Position;
        game.hold(way, 10);
        walks |= raze.Position.DistanceTo(before) > 8;
      }
    }
    // Comparing with -1 makes the report show the animation in which she is stuck.
    if (!walks) return expect(int(raze.CurrentAnimation), -1, "stuck in round " + std::to_string(round));
  }
}
