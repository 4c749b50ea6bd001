#include "core/text/AnswerList.h"

#include <algorithm>

#include "core/player/Player.h"
#include "core/world/Camera.h"
#include "framework/CueNames.h"
#include "framework/Font.h"
#include "framework/Input.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"
#include "state/MenuText.h"

namespace {

// A long answer that has no rows yet gets two, or the list would cover whoever stands in the middle.
std::string inRows(const std::string& answer) {
  constexpr float Longest = 440;
  const float width = Game1::fontPS18->MeasureString(answer).X;
  if (width <= Longest || answer.find('\n') != answer.npos) return answer;
  // A long word in the middle asks for more than half.
  for (float share = 0.6f;; share += 0.05f) {
    std::string rows = menuText::wrapped(Game1::fontPS18, answer, width * share);
    if (std::ranges::count(rows, '\n') < 2) return rows;
  }
}

int sharedRows(Rectangle one, Rectangle other) {
  return one.Intersects(other) ? std::min(one.Bottom(), other.Bottom()) - std::max(one.Y, other.Y) : 0;
}

// The question matters more than she does, and she more than the wares before her. Where the land ends the
// picture no longer scrolls, and she may stand far to the right.
int harm(Rectangle list, Rectangle question) {
  const Vector2 feet = Game1::Camera->GetTransformation() * Game1::player->PositionV2();
  const Rectangle her{toInt(feet.X) - 32, toInt(feet.Y) - 104, 64, 114}, wares{her.X, her.Y - 46, 64, 46};
  return 100 * sharedRows(list, question) + 4 * sharedRows(list, her) + sharedRows(list, wares);
}

}  // namespace

void AnswerList::offer(std::vector<std::string> names, Rectangle question) {
  choiceMode = true;
  choices_Selected = 0;
  choices_Names = std::move(names);
  int widest = 0;
  for (std::string& name : choices_Names) {
    name = inRows(name);
    widest = std::max(widest, toInt(Game1::fontPS18->MeasureString(name).X));
  }
  choiceXMAX = std::max(300, (widest + 64) / 40 * 40 + 40);
  const int left = Game1::ScreenWidth - choiceXMAX - 48, height = 100 * int(choices_Names.size()) - 12;
  place = {left, 0, Game1::ScreenWidth - left, height};
  const int lowest = Game1::ScreenHeight - height - 8, below = std::min(question.Bottom() + 8, lowest);
  place.Y = std::ranges::min({lowest - 200, 32, below, lowest}, {}, [&](int top) {
    return harm({left, top, place.Width, height}, question);
  });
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
  if (choiceMode) choiceX = std::min(choiceX + 40, choiceXMAX);
  if (!choiceMode && choiceX > 0) choiceX = std::max(0, choiceX - 40);
}

void AnswerList::Draw(SpriteBatch& batch) {
  if (isOut()) return;
  const int count = int(choices_Names.size());
  for (int i = 0; i < count; ++i) {
    const bool selected = i == choices_Selected;
    const int x = Game1::ScreenWidth - choiceX - (selected ? 48 : 0);
    const int y = place.Y + 100 * i;
    const int end = Game1::ScreenWidth - 32 + std::max(0, choiceXMAX - choiceX);  // of the frame, 16 wide
    const int sheetX = selected ? 384 : 368;
    const auto piece = [&](int part, int at, float stretch) {
      batch.Draw(Game1::masterTileset,
                 {.at = {at, y}, .cell = {sheetX + 4 * part, 96, 4, 22}, .stretch = {stretch, 1}});
    };
    piece(0, x, 1);
    piece(1, x + 16, float(end - x - 16) / 16);
    piece(2, end, 1);
    // The mark that also turns the pages points at it.
    if (selected)
      batch.Draw(Game1::masterTileset, {.at = {x + 2, y + 44},
                                        .cell = {336, 96, 13, 14},
                                        .rotation = -MathHelper::PiOver2,
                                        .origin = {6.5f, 7}});
    const float half = Game1::fontPS18->MeasureString(choices_Names[i]).Y / 2;
    batch.DrawString(Game1::fontPS18, choices_Names[i],
                     {.at = {x + 32, y + 44}, .colour = Color::Black, .origin = {0, half}});
  }
}
