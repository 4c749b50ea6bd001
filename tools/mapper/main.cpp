// mapper CONTENT MAPS             makes the maps and the two tile sheets from the levels' texts
// mapper --picture NAME FILE.png  draws one level, to look at while it is written
// mapper --ground NAME FILE.png   the same, and where the heroine can walk

#include <malloc.h>

#include <atomic>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <thread>

#include "mapper/checks/Checks.h"
#include "mapper/checks/Unseen.h"
#include "mapper/checks/Ways.h"
#include "mapper/draft/View.h"

namespace fs = std::filesystem;

namespace {

template <class Work>
void inParallel(size_t count, Work work) {
  std::atomic<size_t> next = 0;
  std::vector<std::jthread> threads;
  for (unsigned i = 0; i < std::min<size_t>(count, std::max(1u, std::thread::hardware_concurrency())); i++)
    threads.emplace_back([&] {
      for (size_t at; (at = next++) < count;) work(at);
    });
}

// The game knows a level by its name alone, whichever folder holds it.
std::vector<fs::path> levelFiles(const std::string& folder) {
  std::vector<fs::path> files;
  for (const auto& entry : fs::recursive_directory_iterator(folder))
    if (entry.path().extension() == ".level") files.push_back(entry);
  std::ranges::sort(files, {}, [](const fs::path& file) { return std::pair(file.stem().string(), file); });
  return files;
}

std::vector<std::string> namesOf(const std::vector<fs::path>& files, Slips& slips) {
  std::vector<std::string> names;
  for (const fs::path& file : files) {
    if (!names.empty() && names.back() == file.stem())
      slips.add({file, 1}, "another folder has a level of this name");
    names.push_back(file.stem());
  }
  return names;
}

// All levels together, as they share their tiles.
struct Atlas {
  explicit Atlas(const std::string& content)
      : tables((art.load(content + "/sprites"), art.finish(), content + "/levels"), slips),
        files(levelFiles(content + "/levels")),
        names(namesOf(files, slips)),
        world(names),
        drafts(names.size()) {
    wrong = art.slips.text() + slips.text();
    if (!wrong.empty()) return;
    Shapes shapes(art);
    std::vector<std::string> sheetNames = art.sheets();
    inParallel(names.size(), [&](size_t i) {
      drafts[i] = std::make_unique<Draft>(files[i], tables);
      drafts[i]->make(art, shapes, tables, world);
      if (drafts[i]->slips.any()) return;
      checkSheets(*drafts[i], sheetNames);
    });
    if (!anySlip()) check();
    sheets = std::make_unique<Sheets>(art);
    for (const auto& draft : drafts) draft->takePlaces(*sheets);
    anySlip();
  }

  Art art;
  Slips slips;
  Tables tables;
  std::vector<fs::path> files;
  std::vector<std::string> names;
  World world;
  std::vector<std::unique_ptr<Draft>> drafts;
  std::unique_ptr<Sheets> sheets;
  std::string wrong;  // one line a slip

 private:
  void check() {
    for (const auto& draft : drafts) checkPlaces(*draft, art, tables);
    inParallel(drafts.size(), [&](size_t i) { checkUnseen(*drafts[i]); });
    checkJoins(drafts);
    checkWays(drafts, art, tables);
    for (const auto& draft : drafts) draft->tellStaleMarks();
  }

  bool anySlip() {
    wrong.clear();
    for (const auto& draft : drafts) wrong += draft->slips.text();
    return !wrong.empty();
  }
};

// True if nothing that the maps are made of is newer than they are, this program included.
bool upToDate(const std::string& content, const fs::path& stamp) {
  std::error_code error;
  fs::file_time_type made = fs::last_write_time(stamp, error);
  if (error) return false;
  auto older = [&](const fs::path& path) { return fs::last_write_time(path, error) < made && !error; };
  if (!older("/proc/self/exe")) return false;
  for (const char* folder : {"/levels", "/sprites"}) {
    if (!older(content + folder)) return false;
    for (const auto& entry : fs::recursive_directory_iterator(content + folder))
      if (!older(entry.path())) return false;
  }
  return true;
}

// What went wrong, one line each; empty if all is well.
std::string makeAll(const std::string& content, const fs::path& maps) {
  fs::path stamp = maps / ".made", sprites = maps / "../Sprites/Tilesets";
  fs::create_directories(maps);
  fs::create_directories(sprites);
  if (upToDate(content, stamp)) return "";
  std::ofstream(stamp.string() + ".new")
      << "The maps are as new as this file.\n";  // dated before all is read

  Atlas atlas(content);
  if (!atlas.wrong.empty()) return atlas.wrong;
  std::vector<std::string> errors(atlas.drafts.size() + 2);
  inParallel(errors.size(), [&](size_t i) {
    if (i < 2)
      errors[i] =
          writePng(atlas.sheets->sheet(int(i)), sprites / ("tileset" + std::to_string(i + 1) + ".png"));
    else
      errors[i] = writeFile(maps / (atlas.names[i - 2] + ".xml"), atlas.drafts[i - 2]->map.xml());
  });
  errors.push_back(writeFile(maps / "presets.txt", readFile(content + "/levels/presets.txt")));
  errors.push_back(writePng(atlas.sheets->colours(), sprites / "colours.png"));
  std::string wrong;
  for (const std::string& error : errors) wrong += error.empty() ? "" : error + "\n";
  if (!wrong.empty()) return wrong;

  for (const auto& entry : fs::directory_iterator(maps))  // of levels that are gone
    if (entry.path().extension() == ".xml" && !atlas.world.names.contains(entry.path().stem()))
      fs::remove(entry.path());
  std::printf("%zu levels; tiles: %s\n", atlas.names.size(), atlas.sheets->use().c_str());
  fs::rename(stamp.string() + ".new", stamp);
  return "";
}

std::string drawPicture(const Atlas& atlas, const std::string& name, const std::string& file, bool ground) {
  for (const auto& draft : atlas.drafts) {
    if (!draft || draft->text.name != name || draft->map.layers[0].values.empty()) continue;
    Image view = viewOf(*draft, *atlas.sheets, atlas.art, atlas.tables);
    if (ground) tintParts(view, *draft->footing);
    return writePng(view, file);
  }
  return "there is no picture of " + name + "\n";
}

// Names and files take turns.
std::string drawPictures(const std::vector<std::string>& wanted, bool ground) {
  Atlas atlas("content");
  std::string wrong = atlas.wrong;
  for (size_t i = 0; i + 1 < wanted.size(); i += 2)
    wrong += drawPicture(atlas, wanted[i], wanted[i + 1], ground);
  return wrong;
}

}  // namespace

int main(int count, char** arguments) {
  // Masks of half a megabyte come and go all the time: their memory is kept instead of being given back.
  mallopt(M_MMAP_THRESHOLD, 32 << 20);
  mallopt(M_TRIM_THRESHOLD, 256 << 20);
  mallopt(M_TOP_PAD, 16 << 20);
  std::vector<std::string> words(arguments + 1, arguments + count);
  try {
    std::string wrong;
    if (words.size() >= 3 && (words[0] == "--picture" || words[0] == "--ground"))
      wrong = drawPictures({words.begin() + 1, words.end()}, words[0] == "--ground");
    else if (words.size() == 2)
      wrong = makeAll(words[0], words[1]);
    else
      wrong = "mapper CONTENT MAPS\nmapper --picture NAME FILE.png ...\nmapper --ground NAME FILE.png ...\n";
    std::fputs(wrong.c_str(), stderr);
    return wrong.empty() ? 0 : 1;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
