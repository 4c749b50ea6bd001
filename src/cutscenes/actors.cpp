/*
 * Describes the puppets of the cutscenes, with their sheets, cell sizes and animations, and finds
 * them by name. findActor sends each name that contains "npc" to townsperson, which works out the
 * entry from the number in the name and keeps it; other names are looked up in a fixed table. Both
 * ways lead to pointers into static storage, so the caller owns nothing and may hold on to them
 * while the program runs.
 */
#include "cutscenes/actors.h"

#include <algorithm>

#include "framework/Parse.h"

namespace actors {

// All columns from one to another.
std::vector<int> from(int first, int last) {
  // Both ends are included: from(5, 12) gives the eight columns 5 to 12. If last is smaller than
  // first the list is empty.
  std::vector<int> frames;
  for (int frame = first; frame <= last; ++frame) frames.push_back(frame);
  return frames;
}

const std::vector<Actor>& all() {
  // Built at the first call and const from then on, so the entries never move and pointers to them
  // stay good. The fields are given by position: a new entry must keep their order, and one that
  // needs flags but has nothing to say in the field before them writes {} there, as the lights do.
  static const std::vector<Actor> table{
      {"lily",
       "",
       {32, 32},
       {16, 22},
       {{"idleUp", 0, {0}, true, 0},
        {"idleRight", 0, {1}, true, 0},
        {"idleLeft", 0, {1}, true, 0},
        {"idleDown", 0, {2}, true, 0},
        {"runUp", 2, from(5, 12), true, 20},
        {"runRight", 1, from(5, 12), true, 20},
        {"runLeft", 1, from(5, 12), true, 20},
        {"footStomp", 0, {2, 5, 2, 9}, true, 11},
        {"sit", 1, {0}, false, 0},
        {"sitLeft", 1, {0}, false, 0},
        {"snore", 1, {1, 2}, true, 1},
        {"openEyes", 1, {3, 1, 3, 1, 3}, false, 15},
        {"jump", 4, {5, 9, 10}, false, 15},
        {"kneel", 0, {5, 6, 5}, false, 15},
        {"getItem", 14, from(5, 10), false, 15},
        {"dead", 15, from(5, 8), false, 15},
        {"faceRight", 15, {0}, false, 15},
        {"faceNotRight", 15, {4}, false, 15},
        {"deadGround", 15, {8}, false, 15},
        {"rollDown", 4, {5, 6, 7, 8, 11, 12}, false, 10},
        {"deadGetUp", 15, {8, 7, 6, 5}, false, 15},
        {"cryWakeUp", 14, {11, 12, 11}, false, 15},
        {"cryHandOut", 14, {13, 14, 15, 14}, true, 2},
        {"hug", 13, {16}, false, 2},
        {"shock", 9, {29, 25, 30, 25, 31, 26, 30, 25, 30}, true, 20},
        {"owlClawPose", 14, {11}, false, 15},
        {"raise", 10, {5, 6, 7}, false, 3},
        {"marshMallowRoast", 7, {4}, false, 3},
        {"pushUp", 12, from(0, 3), true, 15}},
       {16, 4},
       Actor::Shadow | Actor::Lily},
      {"zavud",
       "zavud-puppet",
       {32, 32},
       {16, 23},
       {{"idleDown", 3, {0}, true, 3},
        {"idleUp", 3, {5}, true, 3},
        {"runDown", 0, from(0, 7), true, 20},
        {"runRight", 1, from(0, 7), true, 20},
        {"idleLeft", 1, {0}, false, 1},
        {"runLeft", 1, from(0, 7), true, 20},
        {"runUp", 2, from(0, 7), true, 20},
        {"jump", 3, from(0, 4), false, 30},
        {"jumpAndLand", 3, {0, 1, 2, 3, 4, 3, 2, 1, 0}, false, 30},
        {"stickOut", 4, from(0, 3), true, 10},
        {"stickIdle", 4, {0}, false, 0},
        {"sit", 5, {0}, false, 1},
        {"snore", 4, {4, 5}, true, 1},
        {"openEyes", 4, {6, 4, 6, 4, 6}, false, 15},
        {"dead", 4, {7}, false, 0},
        {"lift", 5, {1}, false, 0},
        {"liftWalk", 5, {1, 2}, true, 7},
        {"faceNotRight", 5, {3}, false, 7},
        {"kneel", 0, {2}, false, 3},
        {"hug", 5, {4}, false, 7},
        {"lookUpDead", 5, {5}, false, 7},
        {"idleRight", 5, {6}, false, 7},
        {"hugRight", 5, {7}, false, 7},
        {"marshMallowRoast", 3, {6}, false, 3}},
       {16, 4}},
      {"grandpa",
       "grandpa-puppet-50x32",
       {50, 32},
       {25, 26},
       {{"sleeping", 0, from(0, 10), true, 6},
        {"sleepingNoStick", 3, from(0, 10), true, 6},
        {"wakeUp", 1, from(0, 3), false, 8},
        {"idle3", 1, {8, 8, 8}, false, 1},
        {"stickAway", 1, from(4, 8), false, 15},
        {"eyebrowRaise", 1, {9, 10}, false, 6},
        {"point", 2, {0, 1, 2}, false, 6},
        {"pointLower", 2, {2, 1, 0}, false, 6},
        {"laugh", 2, {3, 4}, true, 6},
        {"twitchMustache", 2, from(5, 8), true, 3},
        {"blink", 2, {9, 10, 9, 10}, false, 15},
        {"marshMallowRoast", 4, {0}, false, 3}}},
      {"mayor",
       "mayor-puppet",
       {32, 32},
       {16, 23},
       {{"idleDown", 0, {0}, false, 1},
        {"idleUp", 0, {1}, false, 1},
        {"idleLeft", 2, {0}, false, 1},
        {"idleRight", 0, {0}, false, 1},
        {"staffPound", 1, {0, 1}, true, 3},
        {"runUp", 3, {0, 1}, true, 8},
        {"runDown", 1, {0, 1}, true, 8},
        {"runLeft", 2, {0, 1}, true, 8},
        {"runRight", 2, {0, 1}, true, 8}},
       {16, 4}},
      {"marshmallow", "puppetSheet-32x32", {16, 16}, {8, 8}, {{"idle", 0, {1}, false, 0}}},
      {"bedSheet", "bedSheet", {32, 24}, {16, 14}, {{"idle", 0, {0}, false, 1}}},
      {"Z", "owlTree/sleepZ-10x14x1", {10, 14}, {5, 7}, {{"idle", 0, {0}, false, 1}}},
      {"blackbar", "blackBar-320x39x1", {320, 39}, {13, 28}, {{"idle", 0, {0}, false, 1}}},
      {"clouds1", "owlTree/clouds-363x92x1", {363, 92}, {0, 0}, {{"idle", 0, {0}, false, 0}}},
      {"clouds2", "owlTree/clouds2-479x127x1", {479, 127}, {0, 0}, {{"idle", 0, {0}, false, 0}}},
      {"clouds3", "owlTree/clouds3-401x66x1", {401, 66}, {0, 0}, {{"idle", 0, {0}, false, 0}}},
      {"clouds4", "owlTree/clouds4-596x103x1", {596, 103}, {0, 0}, {{"idle", 0, {0}, false, 0}}},
      {"clouds5", "owlTree/clouds5-363x85x1", {363, 85}, {0, 0}, {{"idle", 0, {0}, false, 0}}},
      {"clouds6", "owlTree/clouds6-363x85x1", {363, 85}, {0, 0}, {{"idle", 0, {0}, false, 0}}},
      {"owl",
       "owl-58x48",
       {58, 48},
       {29, 28},
       {{"fly", 0, from(0, 3), true, 10}, {"idle", 0, {4, 5}, true, 1}},
       {58, 48}},
      {"textLight",
       "textLight-86x165x1",
       {86, 165},
       {40, 80},
       {{"idle", 0, {0}, false, 1}},
       {},
       Actor::Light},
      {"radialLight", "radial-45x45", {45, 45}, {22, 22}, {{"idle", 0, {0}, false, 1}}, {}, Actor::Light},
      {"subtextLight",
       "subtextLight-732x44x1",
       {732, 44},
       {22, 22},
       {{"idle", 0, {0}, false, 1}},
       {},
       Actor::Light},
      {"titleLetterLight",
       "titleLetterLight-812x152x1",
       {812, 152},
       {22, 22},
       {{"idle", 0, {0}, false, 1}},
       {},
       Actor::Light},
  };
  return table;
}

// The townsfolk share one sheet: two columns and four rows each, and below them the crafts.
const Actor* townsperson(std::string_view name) {
  int number = 0;
  // The name must contain "npc", which findActor has checked. Whatever stands before it is passed
  // over, so "npc12" and "oldnpc12" both give 12.
  parse(name.substr(name.find("npc") + 3), number);
  // Numbers outside 2 to 80 fall back to the first of the townsfolk, so a name with "npc" in it
  // always finds somebody.
  if (number < 2 || number > 80) number = 1;
  // One slot more than the highest number, so that the number itself is the index; slot 0 stays
  // unused. The vector must not grow later, because pointers to its elements are handed out.
  static std::vector<Actor> known(81);
  Actor& actor = known[number];
  // An entry without animations has not been made yet. Each one is filled in when first asked for
  // and returned as it is afterwards.
  if (actor.animations.empty()) {
    // Sixteen people stand side by side, then the next sixteen begin four rows further down.
    // Number 18 gives row 4 and column 2; number 80 gives row 16 and column 30, so the last of
    // them use rows 16 to 19.
    const int row = 4 * ((number - 1) / 16), column = 2 * ((number - 1) % 16);
    // Within a person's four rows the first holds both idle pictures, the second the run down, the
    // third both sides and the fourth the run up. For number 18 these are rows 4 to 7. Left and
    // right name the same pictures. The crafts are in row 24 whatever the number, so a person who
    // works or roasts looks the same as any other. The name is "npc" for everybody and does not
    // tell which one it is.
    actor = {"npc",
             "",
             {32, 32},
             {16, number == 7 ? 22 : 23},
             {{"idleDown", row, {column}, false, 1},
              {"idleUp", row, {column + 1}, false, 1},
              {"idleRight", row + 2, {column}, false, 1},
              {"idleLeft", row + 2, {column}, false, 1},
              {"runUp", row + 3, {column, column + 1}, true, 9},
              {"runRight", row + 2, {column, column + 1}, true, 9},
              {"runLeft", row + 2, {column, column + 1}, true, 9},
              {"runDown", row + 1, {column, column + 1}, true, 9},
              {"runDownSlow", row + 1, {column, column + 1}, true, 2},
              {"blacksmithWork", 24, {0, 1, 2, 3, 4, 5, 5, 5}, true, 9},
              {"trollRoast", 24, {6, 7}, true, 1},
              {"hunterRoast", 24, {8, 8, 9, 9}, true, 1}},
             {},
             Actor::Shadow};
  }
  return &actor;
}

}  // namespace actors

const Actor* findActor(std::string_view name) {
  // This test comes first, so an entry of the table with "npc" in its name would never be found.
  if (name.find("npc") != name.npos) return actors::townsperson(name);
  // This has to be a reference: with a copy, the pointer returned below would point into a vector
  // that is gone after the return.
  const auto& all = actors::all();
  const auto found =
      std::find_if(all.begin(), all.end(), [&](const Actor& actor) { return actor.name == name; });
  // The name must match exactly, including upper and lower case: "Z" is found, "z" is not. For an
  // unknown name the result is null, which the caller has to check.
  return found == all.end() ? nullptr : &*found;
}
