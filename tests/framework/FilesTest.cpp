/*
 * Tries reading, replacing and finding files on the real disk, in a new temporary folder for each
 * test. replaceWhole answers with an empty string when it worked and with the reason when it did
 * not, while read gives an optional and can put its reason into a string. Both tests remove their
 * folder on their last line.
 */
#include <sys/stat.h>

#include <cstdlib>
#include <filesystem>
#include <string>

#include "Test.h"
#include "platform/Files.h"

namespace {

std::string madeFolder() {
  std::string folder = std::filesystem::temp_directory_path() / "files-XXXXXX";
  return mkdtemp(folder.data());
}

TEST(FilesAreReplacedWholeOrNotAtAll) {
  std::string folder = madeFolder(), file = folder + "/save.txt", error;
  expect(Files::replaceWhole(file, "first"), std::string());
  // The length is given because a plain literal would end at the zero byte.
  expect(Files::replaceWhole(file, std::string_view("a\0b", 3)), std::string());
  expect(Files::read(file).value_or("?"), std::string("a\0b", 3));
  expect(Files::read(file, &error, 2).has_value(), false, "larger than expected");
  expect(error, std::string("it is too large"));

  std::filesystem::create_directory(folder + "/taken");
  // The file inside shows afterwards that the folder in the way kept its content.
  Files::replaceWhole(folder + "/taken/inside", "x");
  expect(Files::replaceWhole(folder + "/taken", "x").empty(), false, "a folder is in the way");
  expect(Files::read(folder + "/taken/inside").value_or("?"), std::string("x"));
  expect(Files::replaceWhole(folder + "/none/save.txt", "x"), std::string("No such file or directory"));
  expect(Files::read(folder + "/none", &error).has_value(), false);
  expect(error, std::string("No such file or directory"));
  // save.txt and taken make two. An abandoned temporary file would make it three.
  int left = 0;
  for (const auto& entry : std::filesystem::directory_iterator(folder)) left += entry.exists();
  expect(left, 2, "nothing unfinished is left behind");
  std::filesystem::remove_all(folder);
}

TEST(SavesLieWhereTheDesktopKeepsThem) {
  std::string folder = madeFolder();
  unsetenv("XDG_DATA_HOME");
  setenv("HOME", folder.c_str(), 1);
  expect(Files::dataFolder(), folder + "/.local/share/kestrelmoor2");
  expect(std::filesystem::is_directory(Files::dataFolder()), true);
  std::filesystem::remove_all(folder);
}

}  // namespace
