/*
 * Checks the lists of object and enemy kinds against the content and the sources. The first test
 * makes one of each kind, wants an empty log, and then offers each the keys that keys.txt lists
 * for it. The second gathers the kinds placed in levels, searches the sources for the rest, and
 * compares what is left with a fixed list.
 */
#include <unistd.h>

#include <algorithm>
#include <functional>
#include <map>
#include <set>
#include <span>
#include <sstream>

#include "AllLevels.h"
#include "ContentTool.h"
#include "Room.h"
#include "Test.h"

// A missing sheet and an unknown key are only lines in the log.
TEST(EveryKindFindsItsSheetAndKnowsItsKeys) {
  Room room;
  std::FILE* log = std::tmpfile();
  const int before = dup(STDERR_FILENO);
  // The room is made before this, so only what placing the kinds logs is counted.
  dup2(fileno(log), STDERR_FILENO);
  std::map<std::string, std::function<bool(std::string_view, std::string_view)>> setters;
  std::string strangers;  // whom is() does not know by the name of their kind
  const auto meet = [&](KindName kind, auto& thing) {
    setters[std::string(kind)] = [&thing](auto key, auto value) { return thing.setProperty(key, value); };
    if (!thing.is(kind)) strangers += std::string(kind) + " ";
  };
  for (std::string_view kind : objectKinds)
    meet(KindName(kind), room.level().place(KindName(kind), {640, 0, 320}));
  for (std::string_view kind : enemyKinds)
    meet(KindName(kind), room.level().placeEnemy(KindName(kind), {640, 0, 320}));
  dup2(before, STDERR_FILENO);
  // Opening the descriptor through /proc gives a new read position at the start, though the writes
  // left the old one at the end.
  expect(textOf("/proc/self/fd/" + std::to_string(fileno(log))), std::string());
  std::fclose(log);
  expect(strangers, std::string("Firefly SceneryCloud PirateSlash2 Zombie_Bard "), "nobody asks for these");

  std::istringstream lines(textOf(programs() / "../../content/levels/keys.txt"));
  for (std::string line, kind, key; std::getline(lines, line);) {
    std::istringstream words(line);
    if (!(words >> kind) || !std::isupper(kind[0])) continue;  // the keys of a whole group
    expect(setters.contains(kind), true, kind);
    // An unknown kind has failed above; without this check operator[] would add an empty function,
    // and calling it would throw.
    while (setters.contains(kind) && words >> key) {
      // A key written with # stands for numbered ones and is tried with 1.
      std::ranges::replace(key, '#', '1');
      expect(setters[kind](key, "1") || setters[kind](key, "true"), true, kind + " " + key);
    }
  }
}

// Each stands in a level or is made while the game runs, but for those that wait for a level of their own.
TEST(NoKindIsForgotten) {
  std::set<std::string, std::less<>> met;
  for (const std::string& level : allLevels()) {
    if (level == "yard.tmx") continue;
    const LevelFile file = readLevel(level);
    for (const auto* things : {&file.objects, &file.enemies})
      for (const Placement& thing : *things) met.emplace(thing.name);
  }
  std::string sources;
  for (const auto& file : std::filesystem::recursive_directory_iterator(programs() / "../../src"))
    if (file.path().extension() == ".cpp") sources += textOf(file.path());
  const auto isMade = [&](std::string_view kind) {
    // With its quotes, "Bat" is not found inside "FireBat".
    const std::string quoted = '"' + std::string(kind) + '"';
    for (size_t at = 0; (at = sources.find(quoted, at)) != sources.npos; ++at) {
      const std::string_view before(&sources[at - 40], 40);
      // Its own constructor names it, and others ask for it.
      const bool isItself = before.ends_with("(") && before.find(") : ") != before.npos;
      // A name after "is(" does not count and the search goes on; one in a list or a comparison
      // does.
      if (!isItself && !before.ends_with("is(")) return true;
    }
    return false;
  };
  std::string unmet;
  const auto check = [&](std::span<const std::string_view> kinds) {
    for (std::string_view kind : kinds)
      if (!met.contains(kind) && !isMade(kind)) unmet += std::string(kind) + ' ';
  };
  check(objectKinds), check(enemyKinds);
  // The comparison is exact and in the order of the two lists: a kind that gets a level or is made
  // in the sources must leave this text.
  expect(
      unmet,
      std::string("ElectrocuteBox Emitor_FakeSnow EnemySpawner EscortNPC FadeInOutPlatform FloorCZDepthRect "
                  "GrowPatch InfoItem LavaPlatform PetDog VultureEgg WastePad Bat Crow CrystalMage FireBat "
                  "FireSkeleton FireSkull FlameEnemy MiniBlob PirateSlash2 RockSnake Skeleton "));
}
