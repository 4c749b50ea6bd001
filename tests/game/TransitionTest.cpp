/*
 * Checks, update by update, how one level gives way to another behind a fade, and how long a cue
 * stays in the list of recent ones. Crossing asks for the change but runs no update, so a test can
 * still alter the transition first.
 */
#include "Journey.h"
#include "Test.h"
#include "framework/CueNames.h"

namespace {

// From one level towards another, as a door asks for it.
struct Crossing : Journey {
  Crossing() {
    build("a.tmx");
    build("b.tmx");
    go("a.tmx");
    Game1::FadeNewLevelName = "b.tmx";
    Game1::FadeOut = true;
  }
  int updatesUntilClear() {
    int updates = 0;
    // Gives 500 if the screen doesn't clear by then.
    for (; Game1::FadeAlpha != 0 && updates < 500; ++updates) wait(1);
    return updates;
  }
};

}  // namespace

TEST(LevelsChangeBehindACoveredScreen) {
  Crossing crossing;
  crossing.wait(51);
  expect(Game1::FadeAlpha, 255);
  expect(Game1::LevelName, "a.tmx", "until it is covered");
  crossing.wait(1);
  expect(Game1::LevelName, "b.tmx");
  // 255 in 51 updates is 5 for each, the same pace as on the way in.
  expect(crossing.updatesUntilClear(), 51);
}

TEST(ARectangleClosesAndOpens) {
  Crossing crossing;
  Game1::TransitionType = Game1::Transitions::Rectangle;
  Game1::TransRectDistance = 100;
  Game1::FadeAlpha = 1;
  // Grows by 20 from 1; the last step would make 101 and is held at the distance of 100.
  for (int expected : {21, 41, 61, 81, 100}) {
    crossing.wait(1);
    expect(Game1::FadeAlpha, expected);
    expect(Game1::LevelName, "a.tmx");
  }
  crossing.wait(1);
  expect(Game1::LevelName, "b.tmx");
  expect(Game1::FadeAlpha, Game1::TransRectDistance - 20, "it opens around her, however far that is");
  crossing.updatesUntilClear();
  expect(Game1::TransitionType == Game1::Transitions::FadeBlack, true);
}

TEST(ACueIsNotHeardAgainAtOnce) {
  Journey journey;
  Game1::RecentlyPlayedSFXs.clear();
  Game1::playSoundCue(cue::SecretFound);
  expect(Game1::HalfMusicCauseSecret, 1500);
  int updates = 0;
  for (; !Game1::RecentlyPlayedSFXs.empty(); ++updates) journey.wait(1);
  expect(updates, 6);
}
