// Turns the tunes and effects that are written as text into the sounds that the game loads.
#include <atomic>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <functional>
#include <mutex>
#include <set>
#include <thread>

#include "compose/Arranger.h"
#include "compose/Band.h"
#include "compose/Checks.h"
#include "compose/Effects.h"
#include "compose/Ogg.h"
#include "compose/TuneText.h"
#include "framework/Cues.h"

namespace fs = std::filesystem;

namespace {

constexpr double Quality = .15;  // of OGG, -0.1 to 1: some 75 kbit a second

// One sound that the texts describe.
struct Sound {
  const Cue* cue;
  size_t recipe;   // changes with all that it is made of
  double seconds;  // about how much work it is
  std::function<Mix()> perform;
};

std::vector<std::string> filesIn(const std::string& folder, std::string_view ending) {
  std::vector<std::string> paths;
  for (const auto& entry : fs::directory_iterator(folder))
    if (entry.path().extension() == ending) paths.push_back(entry.path());
  std::sort(paths.begin(), paths.end());
  return paths;
}

// All that the texts in a folder say.
class Score {
 public:
  explicit Score(const std::string& folder)
      : cues(allCues()),
        instruments(readInstruments(folder + "/instruments.txt", slips)),
        text(instruments, slips) {
    text.readThemes(folder + "/themes.txt");
    for (const std::string& path : filesIn(folder + "/tunes", ".txt")) text.readTunes(path);
    for (const std::string& path : filesIn(folder + "/effects", ".txt"))
      for (Effect& effect : readEffects(path, instruments, slips)) effects.push_back(std::move(effect));

    std::string common = readFile(folder + "/instruments.txt");  // to all recipes
    for (const std::string& path : filesIn(SOURCES, ".cpp")) common += readFile(path);
    common = std::to_string(std::hash<std::string>()(common));
    std::string themes = readFile(folder + "/themes.txt");
    for (Tune& tune : text.tunes) {
      if (arrange(tune, slips)) check(tune, doubts);
      add(tune.cue, tune.place, common + themes + tune.head + tune.text, tune.duration(),
          [&tune](const Cue&) { return perform(tune); });
    }
    for (const Effect& effect : effects)
      for (const Effect::File& file : effect.files) {
        std::string changes = std::to_string(file.shift) + " " + std::to_string(file.stretch) + " ";
        add(file.cue, file.place, common + changes + effect.text, .5,
            [&](const Cue& cue) { return perform(effect, file, cue.baseVolumeDB); });
      }
    std::string missing;
    for (const auto& [name, cue] : cues)
      if (!written.contains(name)) missing += " " + std::string(name);
    if (!missing.empty()) slips.add({folder, 0}, "the game also asks for" + missing);
  }

  std::vector<Sound> sounds;
  Slips slips, doubts;

 private:
  void add(const std::string& name, const Place& place, const std::string& recipe, double seconds,
           std::function<Mix(const Cue&)> perform) {
    auto found = cues.find(name);
    if (found == cues.end()) return slips.add(place, "the game knows no sound called \"" + name + "\"");
    if (!written.insert(found->first).second) slips.add(place, name + " is written twice");
    const Cue& cue = found->second;
    size_t hash = std::hash<std::string>()(recipe + std::to_string(cue.baseVolumeDB));
    sounds.push_back({&cue, hash, seconds, [perform, &cue] { return perform(cue); }});
  }

  std::map<std::string_view, Cue> cues;
  Instruments instruments;
  TuneText text;
  std::vector<Effect> effects;
  std::set<std::string_view> written;
};

// What was made last time: one line a sound, with the recipe that it followed.
class Made {
 public:
  explicit Made(const fs::path& folder) : path(folder / ".composed") {
    std::ifstream file(path);
    std::string name;
    for (size_t recipe; file >> recipe >> name;) recipes[name] = recipe;
  }
  bool has(const Sound& sound) const {
    auto found = recipes.find(sound.cue->Name);
    return found != recipes.end() && found->second == sound.recipe;
  }
  void note(const Sound& sound) { recipes[std::string(sound.cue->Name)] = sound.recipe; }
  std::string save() const {
    std::string text;
    for (const auto& [name, recipe] : recipes) text += std::to_string(recipe) + " " + name + "\n";
    return writeFile(path, text);
  }

 private:
  fs::path path;
  std::map<std::string, size_t, std::less<>> recipes;
};

// What went wrong, one line each; empty if all is well.
std::string makeAll(const std::string& content, const fs::path& out) {
  Score score(content + "/sounds");
  std::fputs(score.doubts.text().c_str(), stderr);
  if (score.slips.any()) return score.slips.text();

  Made made(out);
  auto fileOf = [&](const Sound& sound) { return out.parent_path() / (sound.cue->path + ".ogg"); };
  std::vector<Sound> wanted;
  for (const Sound& sound : score.sounds)
    if (!made.has(sound) || !fs::exists(fileOf(sound))) wanted.push_back(sound);
  if (wanted.empty()) return "";
  for (const Sound& sound : wanted) fs::create_directories(fileOf(sound).parent_path());

  // The longest first, so that nobody waits for one at the end.
  std::stable_sort(wanted.begin(), wanted.end(),
                   [](const Sound& a, const Sound& b) { return a.seconds > b.seconds; });
  std::atomic<size_t> next = 0;
  std::mutex lock;
  std::string wrong;
  std::vector<std::jthread> threads;
  for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); i++)
    threads.emplace_back([&] {
      for (size_t at; (at = next++) < wanted.size();) {
        Mix mix = wanted[at].perform();
        std::string error = writeFile(fileOf(wanted[at]), ogg(mix.left, mix.right, Quality));
        std::lock_guard guard(lock);
        if (error.empty())
          made.note(wanted[at]);
        else
          wrong += error + "\n";
      }
    });
  threads.clear();
  wrong += made.save();
  std::printf("%zu sounds, %zu of them new\n", score.sounds.size(), wanted.size());
  return wrong;
}

}  // namespace

int main(int count, char** arguments) {
  if (count != 3) {
    std::fprintf(stderr, "compose CONTENT OUT: makes all sounds\n");
    return 2;
  }
  try {
    std::string wrong = makeAll(arguments[1], arguments[2]);
    std::fputs(wrong.c_str(), stderr);
    return wrong.empty() ? 0 : 1;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
