/*
 * Reads a folder of texts into a list of sounds that are worked out only when their `perform` is
 * called. Each sound gets a hash of its texts, the sources and its volume, so a change in them
 * shows. Mistakes gather in `slips`, and sounds that the game asks for but nobody wrote are named
 * at the end. The sounds point into `cues`, `text` and `effects`, so the Score must outlive them
 * and those must not grow or move afterwards.
 */
#include "compose/Score.h"

#include <filesystem>

#include "compose/Arranger.h"
#include "compose/Band.h"
#include "compose/Checks.h"

namespace {

std::vector<std::string> filesIn(const std::string& folder, std::string_view ending) {
  std::vector<std::string> paths;
  for (const auto& entry : std::filesystem::directory_iterator(folder))
    if (entry.path().extension() == ending) paths.push_back(entry.path());
  // A directory is listed in no fixed order; sorting keeps the hashes and the order of the sounds
  // the same.
  std::sort(paths.begin(), paths.end());
  return paths;
}

}  // namespace

Score::Score(const std::string& folder)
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
    add(tune.cue, tune.place, common + themes + tune.head + tune.text, &tune,
        [&tune](const Cue&, Slips&) { return perform(tune); });
  }
  for (const Effect& effect : effects)
    for (const Effect::File& file : effect.files) {
      std::string changes = std::to_string(file.shift) + " " + std::to_string(file.stretch) + " ";
      // The lambda's `doubts` hides the member, so its warnings go to whoever calls `perform`.
      add(file.cue, file.place, common + changes + effect.text, nullptr, [&](const Cue& cue, Slips& doubts) {
        Mix mix = perform(effect, file, cue.baseVolumeDB);
        if (double miss = shortfall(effect, mix, cue.baseVolumeDB); miss > 1.5)
          doubts.add(file.place, file.cue + " stays " + std::to_string(std::lround(miss)) +
                                     " dB below its loud, as its file is full: make it longer or denser");
        return mix;
      });
    }

  std::string missing;
  for (const auto& [name, cue] : cues)
    if (!written.contains(name)) missing += " " + std::string(name);
  if (!missing.empty()) slips.add({folder, 0}, "the game also asks for" + missing);
}

void Score::add(const std::string& name, const Place& place, const std::string& recipe, const Tune* tune,
                std::function<Mix(const Cue&, Slips&)> perform) {
  auto found = cues.find(name);
  if (found == cues.end()) return slips.add(place, "the game knows no sound called \"" + name + "\"");
  // The set keeps the view from `cues`, as `name` may not live long enough. A second writing is
  // reported but still added.
  if (!written.insert(found->first).second) slips.add(place, name + " is written twice");
  const Cue& cue = found->second;
  size_t hash = std::hash<std::string>()(recipe + std::to_string(cue.baseVolumeDB));
  sounds.push_back({&cue, tune, hash, tune ? tune->duration() : .5,
                    [perform, &cue](Slips& doubts) { return perform(cue, doubts); }});
}
