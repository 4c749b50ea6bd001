// Turns the tunes and effects that are written as text into the sounds that the game loads.
#include <atomic>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <mutex>
#include <thread>

#include "compose/Ogg.h"
#include "compose/Score.h"
#include "compose/View.h"

namespace fs = std::filesystem;

namespace {

// Of OGG, -0.1 to 1. Tunes take some 75 kbit a second; noise that fills its file needs more, or it is
// clipped.
constexpr double TuneQuality = .15, EffectQuality = .6;

// What was made last time: one line a sound, with the recipe that it followed.
class Made {
 public:
  // A missing file leaves the list empty, so that all sounds are made. A name is read up to the
  // first blank.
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
  // Doubts are only printed, but a slip ends the run before any sound is made.
  if (score.slips.any()) return score.slips.text();

  Made made(out);
  // The path of a cue starts at the folder above OUT: with OUT build/sounds, sounds/hit becomes
  // build/sounds/hit.ogg.
  auto fileOf = [&](const Sound& sound) { return out.parent_path() / (sound.cue->path + ".ogg"); };
  std::vector<Sound> wanted;
  for (const Sound& sound : score.sounds)
    if (!made.has(sound) || !fs::exists(fileOf(sound))) wanted.push_back(sound);
  if (wanted.empty()) return "";
  for (const Sound& sound : wanted) fs::create_directories(fileOf(sound).parent_path());

  // The longest first, so that nobody waits for one at the end.
  std::stable_sort(wanted.begin(), wanted.end(),
                   [](const Sound& a, const Sound& b) { return a.seconds > b.seconds; });
  // The threads share this index. Each takes the next one in a single step, so none is handed out
  // twice, and a thread stops when it draws one past the end.
  std::atomic<size_t> next = 0;
  std::mutex lock;
  std::string wrong;
  std::vector<std::jthread> threads;
  // hardware_concurrency may return 0 if the number is unknown.
  for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); i++)
    threads.emplace_back([&] {
      for (size_t at; (at = next++) < wanted.size();) {
        Slips doubts;
        Mix mix = wanted[at].perform(doubts);
        std::string error = writeFile(
            fileOf(wanted[at]), ogg(mix.left, mix.right, wanted[at].tune ? TuneQuality : EffectQuality));
        // Performing, encoding and writing run side by side. The lock guards what the threads
        // share afterwards: the printing, made and wrong.
        std::lock_guard guard(lock);
        std::fputs(doubts.text().c_str(), stderr);
        if (error.empty())
          made.note(wanted[at]);
        else
          wrong += error + "\n";
      }
    });
  // Destroying a jthread joins it. Only after that may made and wrong be used without the lock.
  threads.clear();
  // Saved even if some sounds failed, so that those which were written need not be made again.
  wrong += made.save();
  std::printf("%zu sounds, %zu of them new\n", score.sounds.size(), wanted.size());
  return wrong;
}

std::string picture(const std::string& name, const std::string& path) {
  // Looked up from the working folder, unlike in makeAll(). Doubts end the run here as well.
  Score score("content/sounds");
  std::string wrong = score.doubts.text() + score.slips.text();
  if (!wrong.empty()) return wrong;
  for (const Sound& sound : score.sounds) {
    if (sound.cue->Name != name && !(sound.tune && sound.tune->name == name)) continue;
    // The doubts were empty until here, so those printed below come from this sound alone.
    Mix mix = sound.perform(score.doubts);
    std::printf("%s%s: %s\n", score.doubts.text().c_str(), name.c_str(), figuresOf(mix).c_str());
    std::string error = writePng(sound.tune ? notesOf(*sound.tune) : spectrumOf(mix), path);
    return error.empty() ? "" : error + "\n";
  }
  return "no tune or sound is called " + name + "\n";
}

}  // namespace

int main(int count, char** arguments) {
  // The count is tested first, so that arguments[1] exists. std::string makes this a comparison of
  // texts and not of pointers.
  bool isPicture = count == 4 && arguments[1] == std::string("--picture");
  if (count != 3 && !isPicture) {
    std::fprintf(stderr,
                 "compose CONTENT OUT: makes all sounds\n"
                 "compose --picture NAME FILE: measures a tune or sound and draws it\n");
    return 2;
  }
  try {
    std::string wrong = isPicture ? picture(arguments[2], arguments[3]) : makeAll(arguments[1], arguments[2]);
    std::fputs(wrong.c_str(), stderr);
    return wrong.empty() ? 0 : 1;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
