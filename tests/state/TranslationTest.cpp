/*
 * Checks how texts are looked up in a translation file, how the language is chosen, and how
 * translated lines are split and wrapped. The lookups use a small file written to a temporary
 * folder, and most tests switch Game1::Language to change the result. The last tests run dialogue
 * through the same path as the game, from the speaker's name to the coloured words in their rows.
 */
#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "Play.h"
#include "Test.h"
#include "core/player/Player.h"
#include "core/text/DialogLibrary.h"
#include "core/text/Dialoguer.h"
#include "core/text/LineFormat.h"
#include "state/Game1.h"
#include "state/Translate.h"

TEST(TextsAreTranslated) {
  std::string folder = "/tmp/textsXXXXXX";
  // mkdtemp fills in the X's in folder itself, so the later uses of folder name the real
  // directory. The variable must be set before the first lookup.
  setenv("KESTRELMOOR_CONTENT", mkdtemp(folder.data()), 1);
  std::filesystem::create_directory(folder + "/translations");
  // Holds a text over several lines, one marked fuzzy, one struck out, one left empty, and a last
  // one that ends without a line break.
  std::ofstream(folder + "/translations/fr.po") << R"(
msgid ""
msgstr ""
"Language: fr\n"

#: Signs.cpp:41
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
  // The pieces of a msgstr are joined with nothing between them; the line break comes from its own
  // \n.
  expect(translate("Sign: \"East\" "), "Panneau : \"Est\"\nici ");
  // Fuzzy, struck out, empty and unknown entries fall back to the original text.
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
  // The wide colon alone does not make a text Japanese, so an English line in a Japanese game
  // still breaks between words.
  expect(breaksAnywhere("Raze：not translated yet"), false);
}

TEST(TheGameStartsInTheLanguageOfTheSystem) {
  // fry begins like fr but is another language, so the whole part before the underscore counts.
  // German stands last on purpose: LANG keeps that value when the game starts below.
  const std::pair<const char*, Language> rows[] = {{"ja_JP.UTF-8", Japanese},
                                                   {"pt_PT", Portuguese},
                                                   {"fry_NL", English},
                                                   {"C", English},
                                                   {"de_AT@euro", German}};
  for (const auto& [name, language] : rows) {
    setenv("LANG", name, 1);
    expect(Game1::GetOSLang(), language, name);
  }
  Play game;
  expect(Game1::Language, German);
}

TEST(TheMayorCountsCoinsInEveryLanguage) {
  Play game("overworld-20x20.tmx");
  Game1::player->Count_MinotaurCoins = 2;
  for (Language language : {English, French, Spanish, German, Portuguese, Japanese}) {
    Game1::Language = language;
    for (int state : {0, 1}) {
      Game1::Globals->Festival_Mayor = state;
      // Lines of the round before would otherwise be searched too and hide a missing number.
      Game1::Dialoger->ClearStuff();
      DialogLibrary::NPC_RunLine(-1, 60, {});
      std::string said;
      for (const DialogueLine& line : Game1::Dialoger->DLines) said += line.line;
      // With 2 coins counted the line must say 3, and a translation has to keep the tag right
      // before the number.
      expect(said.find("<E>3") != said.npos, true, said);
    }
  }
}

TEST(ANameShowsNoneOfItsTags) {
  const Spoken sign =
      splitSpeaker("<F>EL <F>BOSQUE <F>OLVIDADO: Mira.", "<F>THE FORGOTTEN FOREST: Look.", "");
  expect(sign.name, "EL BOSQUE OLVIDADO");
  expect(sign.englishName, "THE FORGOTTEN FOREST");
  expect(sign.colourLetter, 'F');
}

// Whatever a translator does with the marks, the line is shown somehow.
TEST(NoLineIsTooBrokenToShow) {
  Play game;
  // \xE3 is the first byte of a three-byte UTF-8 character without the other two.
  const char* parts[] = {"<", ">", "<B>", "@", ":", "：", " ", "-", "あ", "word", "\xE3", "\n"};
  Game1::Language = Japanese;
  for (int i = 0; i < 3000; ++i) {
    std::string text;
    for (int length = Game1::Next(12); length > 0; --length)
      text += parts[Game1::Next(int(std::size(parts)))];
    const FormattedLine line =
        formatLine(splitSpeaker(text, "Raze: ...", "").text, *Game1::fontPS12, 8 + Game1::Next(120), i % 2);
    // A coloured word must begin inside its row. at() throws if the row itself does not exist, and
    // an empty row can hold no word.
    for (const auto& word : line.colourWords)
      expect(word.StartInt < int(line.rows.at(word.Line).size()), true, text);
  }
}
