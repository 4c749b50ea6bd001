#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "state/SaveFile.h"

// The files of one slot: the newest save and the two before it. Whatever happens while one is written, the
// last good one can still be read.
class SaveFiles {
 public:
  SaveFiles(const std::string& folder, int slot);

  std::string write(std::string_view bytes) const;  // empty if done, else the reason
  std::optional<SaveRecord> read() const;           // the newest that is whole; damaged ones are set aside
  Game1::SaveSlotInfo header() const;
  void remove() const;

 private:
  // By age. The first is a save that is whole, but has not taken its place yet.
  enum File { Fresh, Newest, Older, Oldest, Damaged };

  static constexpr std::size_t MaxSize = 4 << 20;  // a hundred times a long game

  std::string path(File) const;
  bool exists(File) const;
  bool isDamaged(File) const;
  std::string rename(File from, File to) const;
  std::string putInPlace() const;
  void closeGaps() const;

  std::string start;  // of the files' names
};
