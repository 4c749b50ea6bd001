#include "state/SaveFiles.h"

#include <cstdio>
#include <filesystem>

#include "framework/Log.h"
#include "platform/Files.h"

SaveFiles::SaveFiles(const std::string& folder, int slot)
    : start(folder + "save_file_" + std::to_string(slot == 1 || slot == 2 ? slot + 1 : 1)) {}

std::string SaveFiles::path(File file) const {
  constexpr const char* endings[] = {"_new.txt", ".txt", "_b.txt", "_c.txt", "_bad.txt"};
  return start + endings[file];
}

bool SaveFiles::exists(File file) const {
  std::error_code error;
  return std::filesystem::exists(path(file), error);
}

// One that cannot be opened may be whole.
bool SaveFiles::isDamaged(File file) const {
  auto bytes = Files::read(path(file), nullptr, MaxSize);
  return bytes && !parseSave(*bytes);
}

// Nothing to rename is no failure.
std::string SaveFiles::rename(File from, File to) const {
  std::error_code error;
  if (exists(from)) std::filesystem::rename(path(from), path(to), error);
  return error ? error.message() : "";
}

std::string SaveFiles::write(std::string_view bytes) const {
  const Files::Lock lock(start);
  putInPlace();
  std::string problem = Files::replaceWhole(path(Fresh), bytes);
  return problem.empty() ? putInPlace() : problem;
}

// Each step leaves the saves readable. Should the game end between two of them, the next use of the slot does
// the rest.
std::string SaveFiles::putInPlace() const {
  if (!exists(Fresh)) return "";
  if (isDamaged(Fresh)) {
    rename(Fresh, Damaged);
    return "what was written cannot be read again";
  }
  for (File file : {Older, Newest})
    if (isDamaged(file)) rename(file, Damaged);  // it must not push out a good one
  if (exists(Newest)) {
    rename(Older, Oldest);
    rename(Newest, Older);
  }
  return rename(Fresh, Newest);
}

void SaveFiles::closeGaps() const {
  int free = Newest;
  for (File file : {Newest, Older, Oldest}) {
    if (!exists(file)) continue;
    if (file != free) rename(file, File(free));
    ++free;
  }
}

std::optional<SaveRecord> SaveFiles::read() const {
  const Files::Lock lock(start);
  putInPlace();
  std::optional<SaveRecord> save;
  std::vector<File> damaged;  // the newest last
  for (File file : {Newest, Older, Oldest}) {
    if (!exists(file)) continue;
    std::string problem;
    // One that cannot be opened may be whole, so it stays where it is.
    if (auto bytes = Files::read(path(file), &problem, MaxSize)) {
      save = parseSave(*bytes);
      if (save) break;
      problem = "it is damaged";
      damaged.insert(damaged.begin(), file);
    }
    Logger::LogWarn("Couldn't load " + path(file) + ", trying an older one: " + problem);
  }
  for (File file : damaged) rename(file, Damaged);
  closeGaps();
  return save;
}

Game1::SaveSlotInfo SaveFiles::header() const {
  const Files::Lock lock(start);
  putInPlace();
  for (File file : {Newest, Older, Oldest})
    if (auto bytes = Files::read(path(file), nullptr, MaxSize))
      if (auto slot = parseSaveHeader(*bytes)) return *slot;
  return {};
}

void SaveFiles::remove() const {
  const Files::Lock lock(start);
  for (File file : {Fresh, Newest, Older, Oldest, Damaged}) std::remove(path(file).c_str());
}
