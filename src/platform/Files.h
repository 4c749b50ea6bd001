#pragma once

#include <optional>
#include <string>
#include <string_view>

// The files the game comes with and those it keeps for the player.
struct Files {
  // Where saves and settings lie, without a slash at the end: $XDG_DATA_HOME/kestrelmoor2. Made when missing.
  static const std::string& dataFolder();
  // The folder of the built content: $KESTRELMOOR_CONTENT, or "content" beside the program, one above, or
  // where it is installed.
  static const std::string& contentFolder();

  // The whole file; nothing, and the reason in `error`, if it cannot be read or is larger than `most` bytes.
  static std::optional<std::string> read(const std::string& path, std::string* error = nullptr,
                                         std::size_t most = 256 << 20);
  // Replaces the file at once or not at all, whatever happens meanwhile: empty if done, else the reason.
  static std::string replaceWhole(const std::string& path, std::string_view bytes);

  // While one lives, other games wait with their changes of that folder.
  class Lock {
   public:
    explicit Lock(const std::string& fileInIt);
    ~Lock();
    Lock(const Lock&) = delete;

   private:
    int folder = -1;
  };
};
