/*
 * Numbers the items, the ingredients and the heroine's animations, and sorts them into groups by
 * comparing those numbers. Most groups are ranges from a first to a last enumerator, so the order
 * within the enums is part of the logic: something put inside a range joins that group, and
 * something moved out leaves it. The names that belong to the numbers are looked up in tables of
 * the same order.
 */
#pragma once

#include <string_view>

// Saves store items and ingredients as these numbers, so new ones go to the end.
// clang-format off
enum class ItemList : int {
  Sword, Shield, Bow, Bombs, Boomerang, Tomahawk, Torch, FishingRod, Accordian, Guitar, RexTeleporter,
  Jar_Empty, Jar_Health, Jar_ReduceCost, Jar_DoubleDamage, Jar_SlowTime, Jar_BubbleShield, Jar_ArmorOrbs,
  Jar_Resurrection, Jar_Ghost, Jar_Fire, Jar_Speedster, Jar_Sludge, GrappleHook, Empty, Gold_Key, HeartQ_1,
  HeartQ_4, Crystal, Ingred_Gem, Letter, BeeMedallion, Honeycomb, CanyonBone, ResurrectionFlower,
  Crystal_4, TriBow, Five_Gems, Package, Shovel, KeyPiece1, KeyPiece2, KeyPiece3, HeartNecklace, TreeSeed,
  GoldCoin, WoodSword, WoodShield, GreenGem, BlueGem, Flippers, MirrorShield, KingSword, CombatScroll,
  MinotaurCoin, Falcon
};

enum class IngredientList : int {
  MinotaurCoin, GoldCoin, Mushroom, HoneycombOLD, Clover, Raze, RootWeed, MoonFlower, Apple, Tulip,
  Toadstool, Willow, Skyorrin, CanyonWisp, Orange, Spikeshell, Clam, Snailshell, Seaweed, Starfish, Melon,
  Chrysanthemum, Aster, Sunkiss, Jojoba, DesertPuff, WaterDrop, FlameTongue, CactusRose, PurpleMushroom,
  RedMushroom, GreenMushroom, Guts, Poinsettia, Bellflower, Daisy, Carambola, Bones, Gem, Crab, Fishbones,
  // Fish1 to Fish10 (41 to 50) must stay together, as IsFish tests the two ends. Necklace is the
  // last ingredient that a loaded save may hold.
  Fish1, Fish2, Fish3, Fish4, Fish5, Fish6, Fish7, Fish8, Fish9, Fish10, Necklace, Empty,
  // From here on only notices on the heads-up display.
  NewRecipe, FrogStatue, BunnyStatue, ChipmunkStatue, LizardStatue, NewFish, NewBalloon, NewSong,
  MapUpdated, BalloonAgain
};

// What the heroine is doing.
enum class Animations : int {
  // Shield, BowWalk, Run, Flip, Sword, Bow, PickUp and Swim stand in the order down, side, up,
  // which `towards` counts on. Push, Pull, Horse and the jumps do not, so they must not be passed
  // to it.
  Idle, IsBlank, Shield_Down, Shield_Side, Shield_Up, BowWalk_Down, BowWalk_Side, BowWalk_Up, Pull_Up,
  Push_Down, Pull_Side, Push_Side, Pull_Down, Push_Up, Stairs_Up, Stairs_Down, Run_Down, Run_Side, Run_Up,
  RoundHouse, Flip_Down, Flip_Side, Flip_Up, Sword_Down, Sword_Side, Sword_Up, Teleport, Bow_Down,
  Bow_Side, Bow_Up, GetItem, Die, PickUp_Down, PickUp_Side, PickUp_Up, Spin_Jump, FlipSwordUp, Fall,
  UseItem, KnockedBack, Electrocute, Shoveling, OverHeadSlash, Climbing, Jump_Up, Jump_Down, Jump_Side,
  Swim_Down, Swim_Side, Swim_Up, Guitar, Accordian, Fishing, Teleporting, DrinkPotion, PetDog, Rolling,
  Drowning, Ghost, Horse_Up, Horse_Side, Horse_Down, Horse_Idle, Jump2_Up, Jump2_Down, Jump2_Side, Dashing
};
// clang-format on

constexpr bool isShield(Animations a) { return a >= Animations::Shield_Down && a <= Animations::Shield_Up; }
constexpr bool isDrawnBow(Animations a) {
  return a >= Animations::BowWalk_Down && a <= Animations::BowWalk_Up;
}
// The two bow groups lie apart in the enum, with running, flips and sword strokes between them,
// hence two ranges.
constexpr bool isBow(Animations a) {
  return isDrawnBow(a) || (a >= Animations::Bow_Down && a <= Animations::Bow_Up);
}
constexpr bool isRun(Animations a) { return a >= Animations::Run_Down && a <= Animations::Run_Up; }
constexpr bool isUpright(Animations a) { return a == Animations::Idle || isRun(a); }
// FlipSwordUp stands elsewhere and does not count as a flip.
constexpr bool isFlip(Animations a) { return a >= Animations::Flip_Down && a <= Animations::Flip_Up; }
// Into a pit or into the water, away from all that is round her.
constexpr bool isSinking(Animations a) { return a == Animations::Fall || a == Animations::Drowning; }
constexpr bool isSwim(Animations a) { return a >= Animations::Swim_Down && a <= Animations::Swim_Up; }
constexpr bool isJump(Animations a) {
  return (a >= Animations::Jump_Up && a <= Animations::Jump_Side) ||
         (a >= Animations::Jump2_Up && a <= Animations::Jump2_Side);
}
// One of three that follow each other in the order down, side, up: towards(Animations::Run_Down, Direction).
constexpr Animations towards(Animations down, int direction) {
  // Direction 1 is up and 3 is down; any other takes the side, so left and right share one
  // animation. Run_Down is 16: direction 1 gives 18, Run_Up, and direction 2 gives 17, Run_Side.
  return Animations(int(down) + (direction == 1 ? 2 : direction == 3 ? 0 : 1));
}
// The jumps are ordered up, down, side, so the step of `towards` would pick the wrong one.
constexpr Animations jumpTowards(int direction) {
  return direction == 1   ? Animations::Jump_Up
         : direction == 3 ? Animations::Jump_Down
                          : Animations::Jump_Side;
}
// The empty jar counts, too: the range is 11 to 22.
constexpr bool isJar(ItemList i) { return i >= ItemList::Jar_Empty && i <= ItemList::Jar_Sludge; }

// What players read; "No name" for what never shows one.
std::string_view ReturnItemName(ItemList);
std::string_view ReturnIngredientName(IngredientList);
bool IsFish(IngredientList);
bool IsFood(IngredientList);
bool IsFlower(IngredientList);
