// Holds the names that the game's code has in quotes against what there is: levels, scenes, cues, sheets,
// actors, animations and the keys of properties. A name is known by its form, or by being passed for a
// parameter that is called `cue`, `actor`, `animation` or the like. What is put together while the game runs
// cannot be seen here.

#include <algorithm>
#include <cctype>
#include <cstdio>
#include <filesystem>
#include <map>
#include <set>

#include "art/Text.h"
#include "core/scenes/Actors.h"
#include "framework/Cues.h"
#include "proofread/Source.h"

namespace fs = std::filesystem;

namespace {

// Levels that have no file and are meant, by the one source that may name them.
const std::map<std::string, std::string> levelsWithoutFile = {
    {"LevelChange.cpp",  // the second names of the screens between overworld and jungle
     "overworld-23x20 overworld-23x19 overworld-22x21 overworld-21x22 overworld-24x19 overworld-25x19 "
     "jungles-22x20 jungles-22x19 jungles-21x21 jungles-20x22 jungles-23x18 jungles-24x18 jungles-25x18"},
    // Rules for places that nobody has built.
    {"Dropped.cpp", "mines-f3"},
    {"Footsteps.cpp", "s-23x26 s-23x27"},
    {"PlayState.cpp", "end"},
    {"Developer.cpp", "objectPalette"}};

enum class Role { None, Cue, Actor, Animation, Sheet, Key };

const std::map<std::string, Role> rolesOfParameters = {{"cue", Role::Cue},
                                                       {"cues", Role::Cue},
                                                       {"actor", Role::Actor},
                                                       {"animation", Role::Animation},
                                                       {"sheet", Role::Sheet}};

class Proofreader {
 public:
  Proofreader(const fs::path& code, const fs::path& content, const fs::path& sprites) : sprites(sprites) {
    for (const fs::path& file : fs::recursive_directory_iterator(content / "levels"))
      if (file.extension() == ".level") levels.insert(file.stem());
    for (const fs::path& file : fs::recursive_directory_iterator(code))
      if (file.extension() == ".cpp" || file.extension() == ".h") learn(sources.emplace_back(file));
    std::ranges::sort(sources, {}, &Source::path);
  }

  std::string slipsOfAll() const {
    Slips slips;
    for (const Source& source : sources)
      for (const Literal& literal : source.literals)
        if (const char* what = literal.isWhole ? missing(literal) : nullptr)
          slips.add(literal.place, "there is no " + std::string(what) + " \"" + literal.text + "\"");
    return slips.text();
  }

 private:
  void learn(const Source& source) {
    for (const auto& [name, argument] : source.parameters)
      if (rolesOfParameters.contains(name)) roles[argument] = rolesOfParameters.at(name);
    const bool answersKeys = source.text.find("setProperty(std::string_view") != source.text.npos;
    for (const Literal& literal : source.literals) {
      if (answersKeys && roleOf(literal) != Role::Key) keys.insert(literal.text);
      if (const Actor* actor = findActor(literal.text))
        for (const Puppet_Animation& animation : actor->animations) animations.emplace(animation.Name);
    }
  }

  Role roleOf(const Literal& literal) const {
    if (literal.comparedTo == "CurrentAnimation") return Role::Animation;
    if (literal.text.starts_with("KM2_") || literal.place.file.ends_with("/CueNames.h")) return Role::Cue;
    if (looksLikeSheet(literal.text)) return Role::Sheet;
    const auto role = roles.find(literal.argument);
    return role == roles.end() || !literal.comparedTo.empty() ? Role::None : role->second;
  }

  // What the text should be the name of and is not; null if all is well.
  const char* missing(const Literal& literal) const {
    const std::string& name = literal.text;
    if (name.empty() || name.find(' ') != name.npos) return nullptr;
    if (name.size() > 4 && name.ends_with(".tmx")) return isLevel(literal) ? nullptr : "level";
    if (name.starts_with("CS_")) return isScene(name) ? nullptr : "scene";
    if (name.starts_with("Sprites/")) return isSheet(name.substr(name.find('/') + 1)) ? nullptr : "sheet";
    if (const Actor* actor = findActor(name); actor && !hasSheet(*actor)) return "sheet for the actor";
    switch (roleOf(literal)) {
      case Role::Cue:
        return cues.contains(name) || name == "stop" ? nullptr : "cue";
      case Role::Actor:
        return findActor(name) ? nullptr : "actor";
      case Role::Animation:
        return animations.contains(name) ? nullptr : "animation";
      case Role::Sheet:
        return isSheet("Animations/" + name) || isSheet("Lights/" + name) || isSheet("CutScenes/" + name)
                   ? nullptr
                   : "sheet";
      case Role::Key:
        return isKey(name) ? nullptr : "property";
      case Role::None:
        break;
    }
    return nullptr;
  }

  bool isLevel(const Literal& literal) const {
    const std::string name = fs::path(literal.text).stem();
    const auto meant = levelsWithoutFile.find(fs::path(literal.place.file).filename());
    return levels.contains(name) ||
           (meant != levelsWithoutFile.end() && std::ranges::count(words(meant->second), name));
  }

  bool isScene(const std::string& name) const {
    return std::ranges::any_of(sources, [&](const Source& source) {
      return source.text.find("\nSCENE(" + name + ")") != source.text.npos;
    });
  }

  // "Overworld/flag-14x7x4"
  static bool looksLikeSheet(const std::string& name) {
    if (name.find('/') == name.npos) return false;
    const std::string end = name.substr(name.rfind('-') + 1);
    int any;
    return numbers(end, "xx", {&any, &any, &any}) || numbers(end, "x", {&any, &any});
  }
  bool isSheet(const std::string& name) const {
    return fs::exists((sprites / name).replace_extension(".png"));
  }
  bool hasSheet(const Actor& actor) const {
    return actor.sheet.empty() || isSheet("CutScenes/" + std::string(actor.sheet));
  }

  // Numbered keys, such as "wayPointAction1", are known by their beginning, those of a family
  // of kinds, such as "SH_hasTimer", by their end.
  bool isKey(const std::string& name) const {
    for (size_t i = 0; i < name.size(); ++i)
      if (std::isdigit(static_cast<unsigned char>(name[i])) && keys.contains(name.substr(0, i))) return true;
    return keys.contains(name) || keys.contains(name.substr(name.find('_') + 1));
  }

  const fs::path sprites;
  const std::map<std::string_view, Cue> cues = allCues();
  std::vector<Source> sources;
  std::set<std::string> levels, keys;
  std::set<std::string> animations{"hide", "kill", "none"};  // that every puppet knows
  // Those that their parameters' names do not tell.
  std::map<Argument, Role> roles{{{"puppet", 0}, Role::Actor},   {{"Puppet", 0}, Role::Actor},
                                 {{"play", 1}, Role::Animation}, {{"play", 2}, Role::Animation},
                                 {{"set", 1}, Role::Key},        {{"setProperty", 0}, Role::Key}};
};

}  // namespace

int main(int count, char** arguments) {
  if (count != 4) {
    std::fputs("proofread SRC CONTENT SPRITES: tells the names in the code that name nothing\n", stderr);
    return 2;
  }
  try {
    const std::string wrong = Proofreader(arguments[1], arguments[2], arguments[3]).slipsOfAll();
    std::fputs(wrong.c_str(), stderr);
    return wrong.empty() ? 0 : 1;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
