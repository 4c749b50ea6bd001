#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "Test.h"
#include "game/Game1.h"
#include "text/translate.h"

TEST(TextsAreTranslated) {
  std::string folder = "/tmp/textsXXXXXX";
  setenv("KESTRELMOOR_CONTENT", mkdtemp(folder.data()), 1);
  std::filesystem::create_directory(folder + "/translations");
  std::ofstream(folder + "/translations/fr.po") << R"(
msgid ""
msgstr ""
"Language: fr\n"

#: signs.cpp:41
msgid "Sign: \"East\" "
msgstr "Panneau : "
"\"Est\"\n"
"ici "

#, fuzzy
msgid "Old"
msgstr "Vieux"

#~ msgid "Gone"
#~ msgstr "Parti"

msgid "Missing"
msgstr ""

msgid "Last"
msgstr "Fin")";
  using TranslationLibrary::translate;
  expect(translate("Last"), "Last", "English");
  Game1::Language = French;
  expect(translate("Sign: \"East\" "), "Panneau : \"Est\"\nici ");
  for (const char* text : {"Old", "Gone", "Missing", "never heard of", ""}) expect(translate(text), text);
  expect(translate("Last"), "Fin");
  Game1::Language = German;
  expect(translate("Last"), "Last", "a language without its file");
  std::filesystem::remove_all(folder);
}

TEST(OnlyJapaneseBreaksAnywhere) {
  using TranslationLibrary::breaksAnywhere;
  expect(breaksAnywhere("ながい"), false, "in an English game");
  Game1::Language = Japanese;
  expect(breaksAnywhere("ながい"), true);
  expect(breaksAnywhere("Raze：not translated yet"), false);
}
