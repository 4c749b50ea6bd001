#pragma once

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <string>

// Where the tests lie, and beside them all other programs.
inline std::filesystem::path programs() {
  return std::filesystem::read_symlink("/proc/self/exe").parent_path();
}

inline std::string textOf(const std::filesystem::path& path) {
  std::ifstream file(path, std::ios::binary);
  return {std::istreambuf_iterator<char>(file), {}};
}

// One of the tools that turn what people write into what the game loads, in a folder of its own.
class ContentTool {
 public:
  ~ContentTool() { std::filesystem::remove_all(folder); }

  // What it says; nothing of the folder's name.
  std::string run() {
    const std::string command = tool + " " + folder + " " + made + " > " + folder + "/said 2>&1";
    good = std::system(command.c_str()) == 0;
    std::string said = textOf(folder + "/said");
    for (size_t at; (at = said.find(texts + "/")) != said.npos;) said.erase(at, texts.size() + 1);
    return said;
  }

  bool good = false;  // how the last run ended

 protected:
  ContentTool(const std::string& name, const std::string& readsFrom, const std::string& writesTo)
      : tool(programs() / "tools" / name) {
    mkdtemp(folder.data());
    texts = folder + "/" + readsFrom;
    made = folder + "/" + writesTo;
    std::filesystem::create_directory(texts);
  }

  std::string folder = std::filesystem::temp_directory_path() / "kestrelmoor-content-XXXXXX";
  std::string texts, made;

 private:
  const std::string tool;
};
