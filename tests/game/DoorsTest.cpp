#include <sstream>

#include "AllLevels.h"
#include "ContentTool.h"
#include "Play.h"
#include "Test.h"
#include "core/player/Player.h"
#include "core/things/Enemy.h"
#include "core/world/Level.h"
#include "game/TitleState.h"

namespace doorsTest {

struct Door {
  std::string level, to;
  int number = 0, type = 0;
};

std::vector<Door> allDoors() {
  std::vector<Door> doors;
  for (const std::filesystem::path level : allLevels()) {
    const LevelFile file = readLevel(level.string());
    for (const Placement& thing : file.objects) {
      if (thing.name != "Door") continue;
      Door& door = doors.emplace_back(level.stem());
      for (const auto& [key, value] : thing.properties) {
        if (key == "IDNumber") door.number = std::stoi(std::string(value));
        if (key == "VelocityY") door.type = std::stoi(std::string(value));
        if (key == "nextLevelName") door.to = value.substr(0, value.rfind('.'));
      }
    }
  }
  return doors;
}

// As the maker of the maps would name it.
std::string placeOf(const Door& door) {
  std::string file;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(programs() / "../../content/levels"))
    if (entry.path().filename() == door.level + ".level") file = std::filesystem::canonical(entry);
  std::istringstream text(textOf(file));
  int number = 1;
  for (std::string line; std::getline(text, line); ++number)
    if ((line + " ").find(" " + std::to_string(door.number) + " to=" + door.to + " ") != line.npos)
      return file + ":" + std::to_string(number);
  return file;
}

// A new heroine comes in and presses nothing.
void waitAt(Play& game, const Door& door) {
  GameState_Menu::NewGameReset();
  Game1::RandomNumber = Random(Play::Entry().seed);
  Game1::Globals->MainQuestObjective = Play::Entry().objective;
  Game1::FadeOut = Game1::GameOver = false;
  Game1::FadeAlpha = 0;
  Player& raze = *Game1::player;
  raze.HasFlippers = true;
  Game1::FadeNewDoorType = door.type;
  Game1::ChangeLevel(Game1::FadeNewDoorNumber = door.number, Game1::FadeNewLevelName = door.level + ".tmx");
  for (int updates = 0; updates < 180 && raze.Health == raze.MaxHealth; ++updates) game.wait(1);
  if (raze.Health == raze.MaxHealth) return;
  std::string reason = placeOf(door) + ": she is hurt within 3 seconds at door " + shown(door.number);
  if (const Enemy* foe = nearestEnemy(raze.Position, -1, 2000))
    reason += ", perhaps by the " + foe->Name + " from " + shown(Level::cellOf(foe->StartPosition));
  failed(reason, __FILE__, __LINE__);
}

void waitAtAll(bool outdoors) {
  std::vector<Door> doors = allDoors();
  std::erase_if(doors, [&](const Door& door) { return Game1::isOutdoors(door.level + ".tmx") != outdoors; });
  expect(doors.size() > 40, true);
  Play game("yard.tmx");
  for (const Door& door : doors) waitAt(game, door);
}

}  // namespace doorsTest

TEST(WhoStandsStillAtADoorIsNotHurtIndoors) { doorsTest::waitAtAll(false); }
TEST(WhoStandsStillAtADoorIsNotHurtOutdoors) { doorsTest::waitAtAll(true); }
