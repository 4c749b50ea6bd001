/*
 * Runs a rhythm game in which notes move left towards a strike point and a direction key has to be
 * pressed as each gets there. The x of a note is its distance from that point, and Update, strike
 * and OverlayDraw all work from it. Update moves the notes, counts those that slipped past and
 * then hands a key press to strike; both report through judge, which sets the message and the
 * count of mistakes that OverlayDraw shows.
 */
#include <algorithm>
#include <cmath>
#include <string>
#include <vector>

#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "framework/Font.h"
#include "framework/Input.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

namespace {

// Notes run past, and she has to strike each in time. No level has this game yet.
class CS_Rockband final : public CutScene {
 public:
  CS_Rockband() {
    Player& raze = *Game1::player;
    raze.LockDirection = raze.LockPosition = true;
    raze.Frame = 0;
    raze.CurrentAnimation = raze.ChoseGuitar ? Animations::Guitar : Animations::Accordian;
  }

  void Update(GameTime time) override {
    for (RB_Note& note : SongNotes) {
      // A quarter of a pixel per millisecond: a note that starts at 200 is at the strike point
      // after 800 ms and, left alone, is missed once it is past -64, after 1056 ms.
      note.x -= 0.25f * float(time.ms);
      if (note.x >= -Reach || note.hit != Waits) continue;
      note.hit = Missed;
      judge("MISS!", true);
    }
    // At -200 the centre of a note is on the left edge of the board, 450 left of the middle.
    std::erase_if(SongNotes, [](const RB_Note& note) { return note.x < -200; });
    if (const int pressed = direction()) strike(pressed);
    // Fades by updates and not by time, about fifty of them from 1 down to nothing.
    if (messageAlpha > 0) messageAlpha -= 0.02f;
    CutScene::Update(time);
  }

  void OverlayDraw(SpriteBatch& batch) override {
    constexpr int Middle = Game1::ScreenWidth / 2, Bottom = Game1::ScreenHeight;
    constexpr Vector2 HitPoint{Middle - 250, Bottom - 328};
    batch.Draw(Game1::square, {Middle - 450, Bottom - 300, 900, 260}, {235, 233, 216});
    for (int lane = 0; lane < 5; ++lane)
      batch.Draw(Game1::square, {Middle - 450, Bottom - 300 + 64 * lane, 900, 8}, Color::Black);
    for (const int x : {Middle - 450, Middle + 442})
      batch.Draw(Game1::square, {x, Bottom - 300, 8, 256}, Color::Black);
    batch.Draw(Game1::square, {Middle - 282, Bottom - 300, 64, 256}, Color::Gray);
    batch.Draw(Game1::square, {Middle - 350, Bottom - 350, 200, 50}, Color::Gray);

    const auto width = [](const std::string& text) { return Game1::font0b->MeasureString(text).X; };
    // At scale 3, one and a half times the plain width is half of the drawn text, which centres
    // the message on the strike point.
    if (!accuracyMessage.empty())
      batch.DrawString(Game1::font0b, accuracyMessage,
                       {.at = HitPoint - Vector2{toInt(width(accuracyMessage) * 1.5f), 16},
                        .colour = Color::White * messageAlpha,
                        .scale = 3});
    const std::string count = "Mistakes: " + std::to_string(mistakes);
    batch.DrawString(Game1::font0b, count,
                     {.at = HitPoint + Vector2{600 - toInt(width(count)), -4}, .scale = 2});

    for (const RB_Note& note : SongNotes) {
      // The right edge of the board: the strike point is 250 left of the middle, and 700 on from
      // there is 450 right of it.
      if (note.x >= 700) continue;
      // Direction 1 lands at Bottom - 264, halfway between the lower side of the first line, at
      // Bottom - 292, and the second line, at Bottom - 236.
      const Vector2 at = HitPoint + Vector2{note.x, 64 * note.note};
      const Color colour = note.hit == Waits ? Color::Gray : note.hit == Hit ? Color::Green : Color::Red;
      batch.Draw(Game1::masterTileset,
                 {.at = at, .cell = {400, 320, 16, 16}, .colour = colour, .origin = {8, 8}, .scale = 3});
      batch.Draw(Game1::masterTileset, {.at = at,
                                        .cell = {416, 320, 16, 16},
                                        .rotation = float(note.note - 1) * MathHelper::PiOver2,
                                        .origin = {8, 8},
                                        .scale = 3});
    }
  }

 private:
  enum Results { Missed = -1, Waits, Hit };
  static constexpr float Reach = 64, Perfect = 16;  // from the place where a note is struck

  struct RB_Note {
    int note;  // the direction to press
    float x;   // how far it still has to go
    int hit = Waits;
  };

  // Of several at once the first of these.
  static int direction() {
    return Input::PressedLeft()    ? facing::Left
           : Input::PressedDown()  ? facing::Down
           : Input::PressedRight() ? facing::Right
           : Input::PressedUp()    ? facing::Up
                                   : 0;
  }
  void judge(std::string_view message, bool isMistake) {
    accuracyMessage = message;
    messageAlpha = 1;
    mistakes += isMistake;
  }
  void strike(int pressed) {
    // The notes are listed by rising x, so the first within reach is the one that has come
    // farthest.
    const auto near = std::find_if(SongNotes.begin(), SongNotes.end(),
                                   [](const RB_Note& note) { return note.x > -Reach && note.x < Reach; });
    // A press with no note in reach is a mistake, and so is a second press on a note already
    // judged.
    const bool isNew = near != SongNotes.end() && near->hit == Waits;
    const bool isRight = isNew && near->note == pressed;
    // A wrong key spends the note too, so Update does not count it again when it runs past.
    if (isNew) near->hit = isRight ? Hit : Missed;
    // There may be no note here, so its x is read just when isRight holds, which needs one to be
    // found.
    judge(!isRight ? "WRONG!" : std::abs(near->x) < Perfect ? "PERFECT!" : "GOOD!", !isRight);
  }

  std::vector<RB_Note> SongNotes{{1, 200},  {1, 400},  {2, 600},  {2, 800},  {3, 1100}, {3, 1300}, {4, 1400},
                                 {4, 1500}, {1, 1800}, {1, 2000}, {3, 2200}, {4, 2400}, {4, 2600}, {3, 2800},
                                 {1, 3100}, {2, 3300}, {1, 3400}, {4, 3500}, {2, 3800}, {3, 4000}};
  int mistakes = 0;
  std::string accuracyMessage;
  float messageAlpha = 2;
};

SCENE(CS_Rockband);

}  // namespace
