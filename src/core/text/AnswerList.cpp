#include "core/text/AnswerList.h"

#include <algorithm>

#include "framework/CueNames.h"
#include "framework/Font.h"
#include "framework/Input.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

void AnswerList::offer(std::vector<std::string> names) {
  choiceMode = true;
  choices_Selected = 0;
  choices_Names = std::move(names);
  int widest = 0;
  for (const std::string& name : choices_Names)
    widest = std::max(widest, toInt(Game1::fontPS18->MeasureString(name).X));
  choiceXMAX = std::max(300, (widest + 64) / 40 * 40 + 40);
}

// Counts only once the list is in, so that a hasty press answers nothing.
int AnswerList::choose() {
  if (choiceX <= choiceXMAX - 10) return 0;
  const int count = int(choices_Names.size());
  if (Input::PressedDown()) choices_Selected = (choices_Selected + 1) % count;
  if (Input::PressedUp()) choices_Selected = (choices_Selected + count - 1) % count;
  if (Input::PressedDown() || Input::PressedUp()) Game1::playSoundCue(cue::NextAnswer);
  if (!Input::A_Menu_Pressed()) return 0;
  Game1::playSoundCue(cue::AnswerChosen);
  choiceMode = false;
  return choices_Selected + 1;
}

void AnswerList::Update() {
  if (choiceMode && choiceX < choiceXMAX) choiceX += 40;
  if (!choiceMode && choiceX > 0) choiceX = std::max(0, choiceX - 40);
}

void AnswerList::Draw(SpriteBatch& batch) {
  if (isOut()) return;
  const int count = int(choices_Names.size());
  for (int i = 0; i < count; ++i) {
    const bool selected = i == choices_Selected;
    const int x = Game1::ScreenWidth - choiceX - (selected ? 48 : 0);
    const int y = Game1::ScreenHeight - 100 * (count - i) - 196;
    const int width = Game1::ScreenWidth - 32 - x;  // up to the right end, which is 16 wide
    const Color tint = selected ? Color{255, 255, 100} : Color::White;
    const auto piece = [&](int sheetX, int at, float stretch) {
      batch.Draw(Game1::masterTileset,
                 {.at = {at, y}, .cell = {sheetX, 96, 4, 22}, .colour = tint, .stretch = {stretch, 1}});
    };
    piece(368, x, 1);
    piece(372, x + 16, float(width - 16) / 16);
    piece(376, Game1::ScreenWidth - 32, 1);
    const float half = Game1::fontPS18->MeasureString(choices_Names[i]).Y / 2;
    batch.DrawString(Game1::fontPS18, choices_Names[i],
                     {.at = {x + 32, y + 48}, .colour = Color::Black, .origin = {0, half}});
  }
}
