/*
 * Looks up quest texts and maps by number, then fills a log of spoken lines and checks what it
 * keeps. The log test sets the shared fonts and language in Game1 first, since the width of a
 * wrapped line is measured with them.
 */
#include "Test.h"
#include "framework/Font.h"
#include "state/Game1.h"
#include "state/Globaler.h"

TEST(ObjectivesAreMarkedOnTheMap) {
  // -1 and 57 lie outside the quests and give empty strings; 16 shows that the two map lookups can
  // differ.
  const struct {
    int number;
    std::string_view text, land, anywhere;
  } rows[] = {{-1, "", "", ""},
              {1, "Wake up.", "overworld-20x20.tmx", "overworld-20x20.tmx"},
              {16, "Find the Labyrinth Key.", "jungles-24x20.tmx", "revaze-pirateBoss.tmx"},
              {56, "Adventure is out there!!", "overworld-20x20.tmx", "overworld-20x20.tmx"},
              {57, "", "", ""}};
  for (const auto& row : rows) {
    expect(Globaler::Return_QuestDescription(row.number), row.text);
    expect(Globaler::Return_ObjectiveMapNameOW(row.number), row.land);
    expect(Globaler::Return_ObjectiveMapNameAnywhere(row.number), row.anywhere);
  }
}

TEST(WhatIsSaidIsLogged) {
  SpriteFont small("fontPS_12"), large("fontPS_18");
  Game1::fontPS12 = &small;
  Game1::fontPS18 = &large;
  Globaler globals;
  globals.LogSomething("Raze", "Hello <B>there", Color::White);
  expect(globals.log_text.at(0), "Raze: Hello there");
  expect(globals.log_names.at(0), "Raze: ");
  // Tags are gone before lines are compared, so the first repeats the one above. Bye counts once
  // and the last Hello there is no neighbour of its twin: 1 + 0 + 1 + 0 + 1 = 3.
  for (const char* line : {"Hello there", "Bye", "Bye", "Hello there"})
    globals.LogSomething("Raze", line, Color::White);
  expect(globals.log_text.size(), 3u, "nothing twice in a row");

  for (Language language : {English, Japanese})
    for (std::string word : {"word ", "endless", "ながい"}) {
      Game1::Language = language;
      std::string text;
      for (int i = 0; i < 60; ++i) text += word;
      globals.LogSomething("Raze", text + "<3", Color::White);
      // The newest line stands at the front.
      const std::string& logged = globals.log_text.front();
      expect(logged.find('\n') != logged.npos, true, word);
      expect((language == Japanese ? large : small).MeasureString(logged).X <= 750, true, word);
    }
  // All 200 differ, so only the limit of 100 can shorten the lists.
  for (int i = 0; i < 200; ++i) globals.LogSomething("Raze", std::to_string(i), Color::White);
  expect(globals.log_text.size(), 100u);
  expect(globals.log_colour.size(), 100u);
}
