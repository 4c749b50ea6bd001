#include <unistd.h>

#include <algorithm>
#include <functional>
#include <map>
#include <sstream>

#include "ContentTool.h"
#include "Room.h"
#include "Test.h"

// A missing sheet and an unknown key are only lines in the log.
TEST(EveryKindFindsItsSheetAndKnowsItsKeys) {
  Room room;
  std::FILE* log = std::tmpfile();
  const int before = dup(STDERR_FILENO);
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
  expect(textOf("/proc/self/fd/" + std::to_string(fileno(log))), std::string());
  std::fclose(log);
  expect(strangers, std::string("Firefly SceneryCloud PirateSlash2 Zombie_Bard "), "nobody asks for these");

  std::istringstream lines(textOf(programs() / "../../content/levels/keys.txt"));
  for (std::string line, kind, key; std::getline(lines, line);) {
    std::istringstream words(line);
    if (!(words >> kind) || !std::isupper(kind[0])) continue;  // the keys of a whole group
    expect(setters.contains(kind), true, kind);
    while (setters.contains(kind) && words >> key) {
      std::ranges::replace(key, '#', '1');
      expect(setters[kind](key, "1") || setters[kind](key, "true"), true, kind + " " + key);
    }
  }
}
