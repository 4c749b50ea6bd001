/*
 * Writes, damages and reads back saved games, first as strings of bytes and then as files in a
 * temporary folder. The string tests fix the layout and what the parser refuses or puts right; the
 * file tests follow the three saves of a slot through damage, power cuts, a full disk and a second
 * process. Steps that may die run in a forked child, while the parent looks at what is left on the
 * disk. The rename defined here takes the place of the system's for the whole program, so a save
 * can be cut between two of its steps.
 */
#include <sys/resource.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>
#include <random>

#include "Test.h"
#include "fuzz/SaveFileFuzz.h"
#include "platform/Files.h"
#include "state/SaveFiles.h"

namespace savesTest {

// Set in a forked child only, so the parent's copy stays at -1 and its own saves run through.
int renamesLeft = -1;  // until the power fails; -1: never

// The same game a little later: told apart by its gold.
std::string withGold(int gold) {
  SaveRecord save = longGame();
  save.player.Gold = gold;
  return writeSave(save);
}

struct Folder {
  // mkdtemp replaces the X's inside name itself, which is already filled because members are
  // initialised before the constructor's body runs.
  Folder() { name = std::string(mkdtemp(name.data())) + "/"; }
  ~Folder() { std::filesystem::remove_all(name); }
  std::string name = "/tmp/savesXXXXXX";
};

// Reading is more than a look: after damage it also sets the bad file aside and brings an older
// save forward, so the order of calls matters to the tests below.
int goldIn(const SaveFiles& files) {
  auto save = files.read();
  return save ? save->player.Gold : -1;
}

// Runs a step in a process of its own, which may end in the middle of it.
template <class Step>
void inChild(Step step) {
  // The child has its own copy of the memory but shares the disk. It must leave by _exit, as a
  // normal return would run the destructor of Folder and delete the files that the parent is about
  // to check.
  pid_t child = fork();
  if (child == 0) {
    step();
    _exit(0);
  }
  // The disk is at rest only once the child has ended. How it ended is ignored, because being cut
  // off or killed is part of the plan.
  waitpid(child, nullptr, 0);
}

}  // namespace savesTest

// Stands before the system's own, to cut the power between two steps of a save.
extern "C" int rename(const char* from, const char* to) {
  // With 2 left, two renames go through and the process ends before the third.
  if (savesTest::renamesLeft == 0) _exit(0);
  if (savesTest::renamesLeft > 0) --savesTest::renamesLeft;
  // Goes straight to the kernel, since a call of rename would come back to this function.
  return int(syscall(SYS_rename, from, to));
}

using namespace savesTest;

TEST(SavesKeepTheirForm) {
  SaveRecord empty;
  // Texts and lists vary in length and would shift the fields behind them, so these two are
  // emptied before places are counted.
  empty.globals.LastDoorName.clear();
  empty.globals.ShopItems.clear();
  const std::string nothing = writeSave(empty);
  expect(nothing.size(), 870u);
  // Fields from all over the file, each at its place.
  const struct {
    const char* name;
    // A reference into the record above, so a change made through a row is what writeSave sees.
    int& field;
    std::size_t at;
  } rows[] = {{"objective", empty.globals.MainQuestObjective, 34},
              {"sword", empty.player.SwordLevel, 63},
              {"apples", empty.player.Items_Count[8], 115},
              {"gold", empty.player.Gold, 367},
              {"post", empty.globals.Postal_State, 484},
              {"oranges", empty.globals.DonatedOranges, 568},
              {"race", empty.globals.OWRace_State, 675},
              {"castle portal", empty.globals.Portal_Castle, 723},
              {"rose", empty.globals.Rose_State, 862}};
  for (const auto& row : rows) {
    const int before = row.field;
    // Four different bytes show the order as well as the place: the lowest comes first, as 4 3 2
    // 1. The old value is put back afterwards, so that the next search cannot find this field
    // instead.
    row.field = 0x01020304;
    expect(writeSave(empty).find("\4\3\2\1"), row.at, row.name);
    row.field = before;
  }
}

TEST(SavesReadBackWhole) {
  const std::string bytes = writeSave(longGame());
  auto save = parseSave(bytes);
  expect(save.has_value(), true);
  expect(writeSave(*save) == bytes, true, "written again");
  expect(save->globals.MainQuestObjective, int(Globaler::dark_enterTown));
  expect(save->Perma_MineCarts.at(0).State, 2);
  // A save that stops short at any length, even by one byte, must be refused rather than half
  // read.
  for (std::size_t length = 0; length < bytes.size(); ++length)
    expect(parseSave(bytes.substr(0, length)).has_value(), false, "cut at " + std::to_string(length));
}

TEST(OldSavesHaveFewerFields) {
  SaveRecord game = longGame();
  game.Perma_MineCarts.clear();
  std::string bytes = writeSave(game);
  // Without carts, 45 bytes remain from the count on: 4 for the count itself and 41 behind it. An
  // old save is made by lowering the count to 9 and keeping the 24 bytes of the first nine fields,
  // which cuts off the last 17. Fields that are cut off must read as false or 0.
  const std::size_t count = bytes.size() - 45;  // 14 fields follow it
  expect(int(bytes[count]), 14);
  bytes[count] = 9;
  bytes.resize(count + 4 + 24);
  auto save = parseSave(bytes);
  expect(save.has_value(), true);
  expect(save->player.InMineCart, false);
  expect(save->globals.Rose_State, 0);
  bytes[count] = 0;
  bytes.resize(count + 4);
  expect(parseSave(bytes).has_value(), true, "none at all");
}

TEST(ZeroedSavesAreKnown) {
  const std::string bytes = writeSave(longGame());
  // Only the last numbers, a cart's place and state, can be zeroed unseen.
  for (std::size_t from = 0; from < bytes.size() - 16; ++from) {
    std::string zeroed = bytes.substr(0, from);
    // Growing the string again fills it with zeros, so the length is right and only the content
    // tells that something was lost.
    zeroed.resize(bytes.size());
    expect(parseSave(zeroed).has_value(), false, "from " + std::to_string(from));
  }
  expect(parseSave(std::string(825, 0)).has_value(), false, "as long as a save with nothing in it");
  expect(parseSaveHeader(std::string(bytes.size(), 0)).has_value(), false);

  Folder folder;
  SaveFiles files(folder.name, 0);
  // The slot now holds 3, 2 and 1. Zeroing the newest leaves 2 and 1 as good ones, and writing 4
  // must not move the zeroed file into their row, or 1 would fall out. The loop then zeroes the
  // newest after each reading to bring up the next.
  for (int gold : {1, 2, 3}) files.write(withGold(gold));
  const std::string newest = folder.name + "save_file_1.txt";
  Files::replaceWhole(newest, std::string(bytes.size(), 0));
  files.write(withGold(4));
  for (int gold : {4, 2, 1}) {
    expect(goldIn(files), gold, "no good one was pushed out");
    Files::replaceWhole(newest, std::string(bytes.size(), 0));
  }
}

TEST(TwoGamesShareAFolder) {
  Folder folder;
  SaveFiles files(folder.name, 0);
  // Both processes run the same loop on the same folder from here on.
  const bool isOther = fork() == 0;
  int troubles = 0;
  for (int i = 0; i < 25; ++i) {
    troubles += !files.write(withGold(i)).empty();
    // The gold may be the other game's, so any readable save will do.
    troubles += goldIn(files) < 0;
  }
  // At most 50 troubles can be counted, which fits into the eight bits of an exit status. The
  // child must not reach the end of the test, where the folder is removed.
  if (isOther) _exit(troubles);
  int status = 0;
  wait(&status);
  expect(troubles + status, 0);
}

TEST(DamagedSavesDoNoHarm) {
  const std::string bytes = writeSave(longGame());
  // A fixed seed gives the same damage in each run, so a failure can be repeated.
  std::minstd_rand chance(1);
  for (int i = 0; i < 3000; ++i) {
    std::string damaged = bytes;
    for (int changes = 1 + i % 3; changes--;) {
      std::size_t at = chance() % damaged.size();
      if (chance() % 2)
        damaged[at] = char(chance());
      else
        damaged.replace(at, 4, "\xff\xff\xff\x7f");  // as a count it would fill the memory
    }
    survive(damaged);
  }
}

TEST(ImpossibleValuesArePutRight) {
  SaveRecord game = longGame();
  game.player.MaxHealth = 2'000'000'000;
  game.player.Inventory.push_back(ItemList(99));
  game.player.AbilityIndex[1] = 7;
  // Names from a save must not lead out of the game's folder. The door falls back to a known level
  // and its door 1, the horse's level becomes empty, and a bad entry in a list is dropped while
  // its neighbours stay.
  game.globals.LastDoorName = "../../secret.tmx";
  game.globals.HorseLevelName = "/etc/passwd";
  game.globals.FoundLevels.push_back("..\\x.tmx");
  game.globals.MainQuestObjective = -5;
  game.Perma_Objects.push_back({"temple-8.tmx", "../Chest", {}, 0});
  game.Perma_MineCarts[0].Name = "three";
  SaveRecord save = parseSave(writeSave(game)).value();
  expect(save.player.MaxHealth, 40);
  expect(save.player.Inventory.size(), 2u);
  expect(save.player.AbilityIndex[1], 1);
  expect(save.player.Ability[1], "");
  expect(save.globals.LastDoorName, "overworld-20x20.tmx");
  expect(save.globals.LastDoorNumber, 1);
  expect(save.globals.HorseLevelName, "");
  expect(save.globals.FoundLevels.size(), 2u);
  expect(save.globals.MainQuestObjective, 0);
  expect(save.Perma_Objects.size(), 1u);
  expect(save.Perma_MineCarts[0].Name, "0");
}

TEST(ASlotKeepsThreeSaves) {
  Folder folder;
  SaveFiles files(folder.name, 2);
  expect(files.header().exists, false);
  for (int gold : {1, 2, 3, 4}) expect(files.write(withGold(gold)), "");
  auto damage = [&](const char* name) {
    std::string path = folder.name + name;
    // 300 bytes keep the header but not the whole game, so the slot can still be shown although it
    // cannot be loaded.
    expect(truncate(path.c_str(), 300), 0, name);
  };
  expect(goldIn(files), 4);
  damage("save_file_3.txt");
  // withGold changes the player's gold alone; the header has its own text, which is 512 in each of
  // these saves.
  expect(files.header().gold, "512", "still shown");
  expect(goldIn(files), 3, "the one before");
  expect(std::filesystem::exists(folder.name + "save_file_3_bad.txt"), true, "set aside");
  // Four writes left 4, 3 and 2. Reading has moved 3 into the place of the damaged 4, so removing
  // this file loses 3 and leaves 2.
  std::filesystem::remove(folder.name + "save_file_3.txt");
  expect(files.header().exists, true, "a missing file is no empty slot");
  expect(goldIn(files), 2, "the oldest");
  damage("save_file_3.txt");
  expect(goldIn(files), -1, "none left");

  expect(files.write(withGold(5)), "");
  std::filesystem::remove(folder.name + "save_file_3.txt");
  // A folder under the file's name stands for a save that is there but cannot be opened. It is not
  // proved bad, so it must not be set aside.
  std::filesystem::create_directory(folder.name + "save_file_3.txt");
  expect(goldIn(files), -1);
  expect(std::filesystem::exists(folder.name + "save_file_3.txt"), true, "what cannot be opened stays");
  files.remove();
  expect(std::filesystem::is_empty(folder.name), true, "all removed");
}

TEST(NothingLosesASave) {
  Folder folder;
  SaveFiles files(folder.name, 0);
  for (int gold : {1, 2}) files.write(withGold(gold));
  // The power fails at each step of a save; what was saved before or the new one is there.
  for (int step = 0, gold = 2; step < 6; ++step) {
    inChild([&] {
      // The child may do this many renames. At 0 the new save cannot have arrived yet; later
      // either one is right, and the one found becomes the base for the next round.
      renamesLeft = step;
      files.write(withGold(gold + 1));
    });
    expect(files.header().exists, true, "cut at step " + std::to_string(step));
    const int now = goldIn(files);
    expect(now == gold || (now == gold + 1 && step > 0), true, "cut at step " + std::to_string(step));
    gold = now;
  }
  // The disk is full, or the game is killed, after so many bytes.
  const int gold = goldIn(files);
  // Ignored, the signal lets the write fail with an error that the game can report; by default it
  // kills the process at the limit.
  for (auto signal : {SIG_IGN, SIG_DFL})
    for (rlim_t bytes : {0, 1, 500, 1000}) {
      inChild([&] {
        std::signal(SIGXFSZ, signal);
        rlimit limit{bytes, bytes};
        setrlimit(RLIMIT_FSIZE, &limit);
        // A write that claims success here would be a lie, so the saves are removed to make the
        // parent's check fail. This needs a save longer than 1000 bytes, or the last limit would
        // not be reached.
        if (files.write(withGold(99)).empty()) files.remove();  // it must tell
      });
      expect(goldIn(files), gold, "full after " + std::to_string(bytes));
    }
  expect(files.write(withGold(99)), "", "and goes on");
  expect(goldIn(files), 99);
}
