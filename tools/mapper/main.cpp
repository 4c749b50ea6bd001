// Turns the levels that are drawn as text into the maps and the two tile sheets that the game loads.
#include <atomic>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <thread>

#include "mapper/Checks.h"

namespace fs = std::filesystem;

namespace {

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

template <class Work>
void inParallel(size_t count, Work work) {
  std::atomic<size_t> next = 0;
  std::vector<std::jthread> threads;
  for (unsigned i = 0; i < std::min<size_t>(count, std::max(1u, std::thread::hardware_concurrency())); i++)
    threads.emplace_back([&] {
      for (size_t at; (at = next++) < count;) work(at);
    });
}

std::vector<std::string> levelNames(const std::string& folder) {
  std::vector<std::string> names;
  for (const auto& entry : fs::directory_iterator(folder))
    if (entry.path().extension() == ".level") names.push_back(entry.path().stem());
  std::sort(names.begin(), names.end());
  return names;
}

// What went wrong, one line each; empty if all is well.
std::string makeAll(const std::string& content, const fs::path& maps) {
  fs::path stamp = maps / ".made", sprites = maps / "../Sprites/Tilesets";
  fs::create_directories(maps);
  fs::create_directories(sprites);
  if (upToDate(content, stamp)) return "";
  std::ofstream(stamp.string() + ".new")
      << "The maps are as new as this file.\n";  // dated before all is read

  std::string levels = content + "/levels";
  Slips slips;
  Art art;
  art.load(content + "/sprites");
  art.finish();
  Tables tables(levels, slips);
  if (art.slips.any() || slips.any()) return art.slips.text() + slips.text();

  std::vector<std::string> names = levelNames(levels);
  World world(names);
  Shapes shapes(art);
  std::vector<std::unique_ptr<Draft>> drafts(names.size());
  inParallel(names.size(), [&](size_t i) {
    drafts[i] = std::make_unique<Draft>(levels + "/" + names[i] + ".level", tables);
    drafts[i]->make(art, shapes, tables, world);
    if (!drafts[i]->slips.any()) checkReach(*drafts[i], tables);
  });
  std::string wrong;
  auto collect = [&] {
    for (const auto& draft : drafts) wrong += draft->slips.text();
    return !wrong.empty();
  };
  if (collect()) return wrong;
  checkJoins(drafts);
  if (collect()) return wrong;

  Sheets sheets(art);
  for (const auto& draft : drafts) draft->takePlaces(sheets);
  std::vector<std::string> errors(drafts.size() + 2);
  inParallel(errors.size(), [&](size_t i) {
    if (i < 2)
      errors[i] = writePng(sheets.sheet(int(i)), sprites / ("tileset" + std::to_string(i + 1) + ".png"));
    else
      errors[i] = writeFile(maps / (drafts[i - 2]->map.name + ".xml"), drafts[i - 2]->map.xml());
  });
  errors.push_back(writeFile(maps / "presets.txt", readFile(levels + "/presets.txt")));
  for (const std::string& error : errors) wrong += error.empty() ? "" : error + "\n";
  if (!wrong.empty()) return wrong;

  for (const auto& entry : fs::directory_iterator(maps))  // of levels that are gone
    if (entry.path().extension() == ".xml" && !world.names.contains(entry.path().stem()))
      fs::remove(entry.path());
  for (const auto& draft : drafts)
    for (const std::string& note : draft->notes) std::printf("%s\n", note.c_str());
  std::printf("%zu levels; tiles: %s\n", drafts.size(), sheets.use().c_str());
  fs::rename(stamp.string() + ".new", stamp);
  return "";
}

}  // namespace

int main(int count, char** arguments) {
  if (count != 3) {
    std::fprintf(stderr, "mapper CONTENT MAPS: makes the maps and the tile sheets\n");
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
