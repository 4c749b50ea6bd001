/*
 * Plays the game through a list of errands and reports how far that went. playThrough clears the
 * run's folder, sets the environment before the game starts, copies in a kept save if one is named
 * and hands over to a Reader. That one flattens the chapters into lines, asks again and again
 * which line is due and does its deed, while a hook on the game's updates watches the progress.
 * The hook steers by exceptions: Anew drops the present try once its errand is done, Stuck ends
 * the run. Either way log.txt and quarters.txt are written.
 */
#include "tale/Tale.h"

#include <cstdio>

#include "Test.h"
#include "platform/Files.h"
#include "tale/Disturbance.h"

namespace tale {

std::string setting(const char* name) {
  // getenv gives null for what isn't set, and no std::string can be made from that. Unset and
  // empty come out alike.
  const char* value = std::getenv(name);
  return value ? value : "";
}

std::filesystem::path folder() {
  // Linux links /proc/self/exe to the running program, so the working directory doesn't matter.
  return std::filesystem::read_symlink("/proc/self/exe").parent_path() / "tale";
}

std::vector<Chapter> wholeTale() {
  return {festival(), tomb(),  jungle(),  shell(),     canyon(),
          temple(),   woods(), mansion(), labyrinth(), castle()};
}

namespace reading {

namespace fs = std::filesystem;

int number(const char* name, int otherwise) {
  return setting(name).empty() ? otherwise : std::atoi(setting(name).c_str());
}

std::string nameOf(Vector2 place) {
  return std::to_string(cellOf(place).X) + "," + std::to_string(cellOf(place).Y);
}

// Holds pointers and views into the chapters and a reference to the Playing, so both must outlive
// it.
class Reader {
 public:
  Reader(const std::vector<Chapter>& chapters, const Playing& playing, Play& game)
      : playing(playing), game(game), output(folder() / playing.name) {
    for (const Chapter& chapter : chapters)
      for (const Errand& errand : chapter.errands) lines.push_back({chapter.name, &errand});
    // One past the last line to play: with chapters of 3 and 4 errands and the second as the last,
    // end is 7. A name that fits no chapter leaves it 0, and then no errand is done.
    for (size_t i = 0; i < lines.size(); ++i)
      if (playing.last.empty() || lines[i].chapter == playing.last) end = i + 1;
    // A chapter's save is the last one that the game made before it, so she may have to catch up a little.
    const auto first = std::ranges::find(lines, playing.from, &Line::chapter);
    // A save that isn't named after a chapter, such as "afterwards", leaves furthest at 0.
    if (first != lines.end()) furthest = first - lines.begin();
    // If this walk gets stuck, later runs must find no end save rather than one from an earlier
    // walk.
    if (playing.onKept) fs::remove_all(folder() / "saves/afterwards");
    takeUp(game, [this] { afterUpdate(); });
    if (setting("TALE_READS") == "yes") readAll([this] { picture(here() + "-talk"); });
  }

  bool read() {
    bool hasArrived = true;
    try {
      while (!hasBegun || due() < end) tryOnce();
      // turnTo tells of a chapter only when a later one begins, so the last one is told of here.
      tellOfChapter();
      if (playing.onKept && end == lines.size()) keepSave("afterwards");
    } catch (const Stuck& stuck) {
      complain(stuck.why);
      hasArrived = false;
    }
    std::string log;
    for (const std::string& line : notes()) log += line + "\n";
    Files::replaceWhole(output / "log.txt", log);
    Files::replaceWhole(output / "quarters.txt", quarters);
    return hasArrived;
  }

 private:
  static constexpr int Patience = 40000;  // updates without news
  struct Line {
    std::string_view chapter;
    const Errand* errand;
  };

  static bool isDone(const Until& until) {
    return until.isSo ? until.isSo() : objective() >= until.objective;
  }

  // The first errand that isn't done.
  size_t due() const {
    // Going back from the end, this stops behind the last errand whose objective is reached; going
    // forward, it skips what is done already. Take objective 1, an item, objective 2, an item:
    // with objective 1 reached and the first item in hand, the way back stops at 1 and the way
    // forward at 2. Errands before a reached objective aren't asked again, even if their item is
    // gone.
    size_t next = lines.size();
    while (next > 0 && (lines[next - 1].errand->until.isSo || !isDone(lines[next - 1].errand->until))) --next;
    while (next < lines.size() && isDone(lines[next].errand->until)) ++next;
    return next;
  }

  // One attempt at the errand that is due. Anew ends it quietly and read() asks what is due next;
  // Stuck passes through to read().
  void tryOnce() try {
    // The last try may have been cut off in the middle of a deed, with buttons still held.
    letGo();
    // Before a save has been read, the game doesn't tell how far the story is.
    if (!hasBegun) {
      // turnTo keeps a save only when a later chapter begins, so the first one is kept here.
      if (now() == 0) keepChapter(lines[furthest].chapter);
      while (!isPlaying() || (here() == "intro" && !playing.from.empty())) press(A);
      hasBegun = true;
      return;  // the save may have nothing left to do
    }
    turnTo(due());
    const Errand& errand = *lines[*current].errand;
    if (errand.level.empty())
      finishDetour();
    else
      travelTo(errand.level);
    errand.deed();
    // Time has to pass even if the deed does nothing, or a fruitless errand would be tried forever
    // without its patience running out.
    tick();
  } catch (Anew) {
  }

  void turnTo(size_t line) {
    if (current == line) return;

    // Only progress beyond the furthest line ends a chapter. If she falls back to an earlier
    // errand and returns, nothing is told or kept twice. Both calls need the old furthest or the
    // new line, so furthest moves on after them.
    if (line > furthest && lines[line].chapter != lines[furthest].chapter) {
      tellOfChapter();
      keepChapter(lines[line].chapter);
    }
    furthest = std::max(furthest, line);
    current = line;
    expectLesson({});
    note("--- has to " + std::string(lines[line].errand->what));
    visited.clear();
    news = now();
  }

  void keepChapter(std::string_view chapter) const {
    if (!playing.onKept) return;
    // The copy must be complete before the listener hears of it, since it may start a run from
    // that save at once.
    keepSave(chapter);
    playing.onKept(chapter);
  }

  static void keepSave(std::string_view name) {
    const fs::path kept = folder() / "saves" / name;
    fs::remove_all(kept);
    fs::create_directories(kept);
    fs::copy(Game1::OSDir(), kept, fs::copy_options::recursive);
  }

  void afterUpdate() {
    Player& her = raze();
    // Counted, so that the report shows how often she would have been in danger. While a
    // disturbance is meant to be deadly she gets no help.
    if (her.Health <= 2 && her.Health < her.MaxHealth && !Game1::GameOver && !disturbance.isDeadly()) {
      her.Health = her.MaxHealth;
      ++refills;
    }
    noteQuarters();
    if (pictureEvery > 0 && now() % pictureEvery == 0) picture(here());
    // Only the first visit to a level on an errand is news. Going to and fro between two levels
    // therefore uses up the patience.
    if (Game1::CurrentLevel != std::exchange(lastLevel, Game1::CurrentLevel) && visited.insert(here()).second)
      news = now();
    if (now() - news > Patience) throw Stuck{"it leads to nothing"};
    if (!hasBegun || !current) return;
    if (playing.isDisturbed) disturbance.update();
    // Waits until she is free, so that a scene isn't cut short. Before the first turnTo there is
    // no current line to look at.
    if (isFree() && isDone(lines[*current].errand->until) && due() != *current) throw Anew{};
  }

  // The game describes what she finds or is given, but not what an errand hands her.
  void noteQuarters() {
    const Player& her = raze();
    // The counts are taken over on every update, even when nothing is written. Otherwise a quarter
    // from an errand, or those of a loaded save, would be put down to the next find.
    const bool ofHeart = her.QuarterHearts != std::exchange(hearts, her.QuarterHearts);
    const bool ofCrystal = her.QuarterCrystals != std::exchange(crystals, her.QuarterCrystals);
    if ((ofHeart || ofCrystal) && her.giveNewItemDescription != 0)
      quarters += (ofHeart ? "heart " : "crystal ") + here() + " " + std::to_string(cellOf(feet()).X) + " " +
                  std::to_string(cellOf(feet()).Y) + "\n";
  }

  // Its name, or why there is none.
  std::string picture(const std::string& what) const {
    // Nothing is drawn between pictures, and she shows through what hides her only after a few.
    if (Game1::player) Game1::player->hiddenFor = Level::Long;
    // Seven digits with leading zeros let the pictures sort by time.
    char update[16];
    std::snprintf(update, sizeof update, "%07d-", int(now()));
    const std::string name = output / (update + what + ".png"), problem = game.shot(name);
    return problem.empty() ? name : problem;
  }

  void tellOfChapter() {
    // Each exchange also resets its counter, so the next chapter starts from zero.
    std::string text = std::string(lines[furthest].chapter) + (playing.isDisturbed ? ", disturbed: " : ": ") +
                       std::to_string(now() - std::exchange(chapterBegan, now())) + " updates, " +
                       std::to_string(std::exchange(refills, 0)) + " refills";
    if (playing.isDisturbed)
      text += ", " + std::to_string(std::exchange(disturbance.quits, 0)) + " times quit, " +
              std::to_string(std::exchange(disturbance.deaths, 0)) + " deaths";
    tell(text);
  }

  void complain(const std::string& why) {
    std::string text = playing.name + ": stuck in " + here() + " at cell " + nameOf(feet()) + ", objective " +
                       std::to_string(objective());
    if (current)
      text += ", trying to " + std::string(lines[*current].errand->what) + " (" +
              std::string(lines[*current].chapter) + ")";
    text += ": " + why + "\n    " + picture("stuck") + "\n    " + (output / "log.txt").string();
    for (const Enemy* enemy : level().Enemies)
      text += "\n    " + enemy->Name + " at " + nameOf(enemy->PositionV2()) + " has health " +
              std::to_string(enemy->Health);
    // The last eight notes. The min keeps the unsigned difference from wrapping: 20 notes start at
    // 12, 5 at 0.
    for (size_t i = notes().size() - std::min<size_t>(notes().size(), 8); i < notes().size(); ++i)
      text += "\n    " + notes()[i];
    std::printf("  %s\n", text.c_str());
    std::fflush(stdout);
  }

  const Playing& playing;
  Play& game;
  const fs::path output;
  const int pictureEvery = number("TALE_PICTURES", 0);
  std::vector<Line> lines;
  size_t end = 0, furthest = 0;
  std::optional<size_t> current;
  bool hasBegun = false;
  Disturbance disturbance;
  const Level* lastLevel = nullptr;
  std::set<std::string> visited;  // on this errand
  long news = 0, chapterBegan = 0;
  int refills = 0;
  int hearts = 0, crystals = 0;  // quarters that she has
  std::string quarters;          // kind and place of each that she got
};

}  // namespace reading

bool playThrough(const std::vector<Chapter>& chapters, const Playing& playing) {
  namespace fs = std::filesystem;
  // Routes are found by copies of the process, and a copy would find the sound card's thread gone.
  setenv("SDL_AUDIODRIVER", "none", 1);
  const fs::path output = folder() / playing.name;
  fs::remove_all(output);
  fs::create_directories(output);
  // The game's own log goes there, too. Whatever else may break still shows.
  setenv("KESTRELMOOR_LOG", "1", 1);
  // The folder has to exist by now. Reports of the run go to stdout and so stay out of this file,
  // which is searched for achievements later.
  stderr = std::fopen((output / "game.txt").c_str(), "w");
  Play game;
  if (!playing.from.empty()) {
    std::error_code error;
    fs::copy(folder() / "saves" / playing.from, Game1::OSDir(),
             fs::copy_options::recursive | fs::copy_options::overwrite_existing, error);
    // The comma gives false as the result, whatever printf returns.
    if (error) return std::printf("  No save of %s has been kept yet.\n", playing.from.c_str()), false;
  }
  return reading::Reader(chapters, playing, game).read();
}

}  // namespace tale
