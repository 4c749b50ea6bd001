/*
 * Shows spoken lines one after another in a box that slides in from below or above. AddLine
 * translates a line and puts it in the queue DLines, whose front is the line on show; begin lays
 * that one out for the typer. Update slides the box by offsetY, then types, then takes a press or
 * an answer, and finish sets off the line's event and moves on. Draw only reads this state. While
 * the Narrator has lines the box withdraws and its own queue waits.
 */
#include "core/text/Dialoguer.h"

#include <algorithm>

#include "core/effects/Items.h"
#include "core/player/Player.h"
#include "core/text/DialogLibrary.h"
#include "core/text/Narratorer.h"
#include "core/text/TextBox.h"
#include "core/ui/Buttons.h"
#include "core/world/Camera.h"
#include "framework/CueNames.h"
#include "framework/Font.h"
#include "framework/Input.h"
#include "framework/List.h"
#include "framework/SpriteBatch.h"
#include "platform/Pad.h"
#include "state/Game1.h"
#include "state/Globaler.h"
#include "state/Translate.h"

namespace dialoguer {

constexpr int RowWidth = 840, RowHeight = 40;
constexpr int Width = 900, Height = 152, PlateHeight = 44;
// Draw reaches these from an offsetY of about 200: above, 200 * 1.1 - 156 = 64; below, the
// screen's height less 180. Change them together, since place() and faceUnder() count on them.
constexpr int Below = 540, Above = 64;  // where the box comes to rest

bool byTheCampFire() { return Game1::LevelName == "intro.tmx"; }

Color colourOf(std::string_view name) {
  // Part of a name is enough here, so two speakers named together get a colour too, and Raze goes
  // before Zavud. speak() wants the exact name and gives such a pair the general sound.
  if (name.find("Raze") != name.npos) return Globaler::ReturnColour("B");
  if (name.find("Zavud") != name.npos) return Globaler::ReturnColour("D");
  if (name == "Grandpa" || name == "Grandma") return Globaler::ReturnColour("N");
  if (name == "Goblin King" || name == "Minotaur King") return Globaler::ReturnColour("A");
  return Globaler::ReturnColour("Y");
}

void speak(std::string_view name) {
  if (name == "Raze") {
    Game1::playSoundCue("hop_8");
    if (!byTheCampFire()) Game1::player->bounce(4.2f, 0.2f, 0);
  } else if (name == "Zavud") {
    Game1::playSoundCue("hop_9");
  } else if (name == "Grandpa" || name == "Grandma") {
    Game1::playSoundCue(cue::GrandfatherHums);
  } else if (name == "Revaze") {
    Game1::playSoundCue(cue::Pop);
  } else {
    Game1::playSoundCue("hop_7");
  }
}

// On the box's paper a light colour is mixed darker, or it could hardly be read.
Color onPaper(Color colour) {
  // Weighs green most, as the eye does, and leaves a brightness up to 80 alone. White is 175 too
  // light and becomes 124, 80, 80: red loses only three quarters, which keeps the result warm.
  const int tooLight = std::max(0, (3 * colour.R + 6 * colour.G + colour.B) / 10 - 80);
  return {std::max(0, colour.R - tooLight * 3 / 4), std::max(0, colour.G - tooLight),
          std::max(0, colour.B - tooLight)};
}

// On the screen, once it has come to rest.
Vector2 feetOf(Vector3 somebody) {
  return lying(somebody) - Game1::Camera->Goal() + Vector2{Game1::ScreenWidth, Game1::ScreenHeight} / 2;
}

bool wouldCover(Vector3 somebody) { return !byTheCampFire() && feetOf(somebody).Y > 505; }

// How much of his face would be under the box, or under the name on it.
int faceUnder(int top, Vector3 somebody) {
  // The result is an area in pixels. The face is taken as 64 by 44, its chin 40 above the feet.
  // With feet at 600 and the box at 540 it spans 516 to 560, so 20 rows lie under the box: 20 * 64
  // = 1280, if it is within the box's width.
  constexpr int Plate = 350;
  const Vector2 feet = feetOf(somebody);
  const int chin = toInt(feet.Y) - 40, forehead = chin - 44, left = toInt(feet.X) - 32, right = left + 64;
  const int edge = (Game1::ScreenWidth - Width) / 2;
  const auto shared = [](int from, int to, int start, int end) {
    return std::max(0, std::min(to, end) - std::max(from, start));
  };
  return shared(left, right, edge, edge + Width) * shared(forehead, chin, top, top + Height) +
         shared(left, right, edge, edge + Plate) * shared(forehead, chin, top - PlateHeight, top);
}

// A present on its way from her to somebody: the talk waits for it.
bool somethingIsHandedOver() {
  for (const Ref<Particle>& particle : Game1::Particles)
    if (dynamic_cast<P_GiveNPCItem*>(particle.get())) return true;
  return false;
}

}  // namespace dialoguer

void Dialoguer::AddLine(std::string_view line, std::string_view flag, std::vector<std::string> questions,
                        std::string_view colour) {
  const std::string shown = TranslationLibrary::translate(line);
  Spoken spoken = splitSpeaker(shown, line, "Raze");
  // A name as long as the whole line leaves no room for words, so the line counts as Raze's own.
  if (spoken.englishName.size() == line.size()) spoken.englishName = "Raze";
  for (std::string& question : questions) question = TranslationLibrary::translate(question);

  Color nameColour = dialoguer::colourOf(spoken.englishName);
  // The second character of the argument is the colour's letter; next comes the letter in the line
  // itself, then the speaker's usual colour. Later lines get their voice from finish().
  if (colour.size() > 1)
    nameColour = Globaler::ReturnColour(colour.substr(1, 1));
  else if (spoken.colourLetter)
    nameColour = Globaler::ReturnColour({&spoken.colourLetter, 1});
  else if (DLines.empty())
    dialoguer::speak(spoken.englishName);

  Game1::Globals->LogSomething(spoken.name, spoken.text, nameColour);
  DLines.push_back(
      {spoken.name, spoken.englishName, spoken.text, std::string(flag), std::move(questions), nameColour});
  // Something is still on show, perhaps the very line whose event is adding this one; finish()
  // will begin it in its turn.
  if (DLines.size() > 1) return;
  patience = 3000;
  begin();
}

void Dialoguer::AddLine(std::string_view line, Action next) {
  // There is one slot, so a later call replaces a step that still waits.
  DialogLibrary::completion = next;
  AddLine(line, DialogLibrary::AwaitedLine);
}

void Dialoguer::begin() {
  typer.begin(formatLine(DLines[0].line, *Game1::fontPS18, dialoguer::RowWidth, true));
  if (dialoguer::byTheCampFire()) return;
  for (ColorWord& word : typer.line.colourWords) word.Colour = dialoguer::onPaper(word.Colour);
}

void Dialoguer::ClearStuff() {
  DLines.clear();
  // A fresh list is out at once, without sliding. offsetY stays, so that Update can let the box
  // slide away.
  answers = {};
}

// Needs a line in the queue. The flag is copied because its event may call ClearStuff, which
// destroys the line that holds it; hence also the check for an empty queue afterwards.
void Dialoguer::finish(int choice) {
  // The line stays in the queue meanwhile, so that what its event says comes after it.
  if (const std::string flag = DLines[0].flag; !flag.empty()) DialogLibrary::LineTrigger(flag, choice);
  if (DLines.empty()) return;
  DLines.erase(DLines.begin());
  if (DLines.empty()) return;
  if (choice == 0) dialoguer::speak(DLines[0].englishName);
  begin();
}

// In a scene others matter more.
bool Dialoguer::wouldCoverHer() const {
  const Player& raze = *Game1::player;
  return !raze.RemovePlayerControls && !raze.StopDrawing && dialoguer::wouldCover(raze.Position);
}

bool Dialoguer::belongsAbove() const {
  // During a scene wouldCoverHer() is false, so the box then goes below.
  if (!speaker || Game1::player->RemovePlayerControls) return wouldCoverHer();
  const auto faces = [&](int top) {  // his counts more: he speaks
    const Vector3 her = Game1::player->Position;
    return 2 * dialoguer::faceUnder(top, *speaker) + dialoguer::faceUnder(top, her);
  };
  // If the lower place hid his whole face and the upper one hers, it would be 2 * 2816 against
  // 2816, and the box goes above.
  const int above = faces(dialoguer::Above), below = faces(dialoguer::Below);
  return above == below ? wouldCoverHer() : above < below;
}

// A scene leads her out from under the box.
bool Dialoguer::isOnHerWay() const {
  const Player& raze = *Game1::player;
  return raze.RemovePlayerControls && raze.MoveToTarget && !raze.StopDrawing &&
         dialoguer::wouldCover(raze.Position) && !dialoguer::wouldCover(raze.TargetPosition);
}

bool Dialoguer::somebodySpeaks() {
  return !Game1::Dialoger->DLines.empty() || !Game1::Narrator->DLines.empty();
}

void Dialoguer::Update(GameTime time) {
  answers.Update();
  if (DLines.empty()) speaker.reset();
  if (DLines.empty() || !Game1::Narrator->DLines.empty()) {
    if (offsetY > 0) offsetY = MathHelper::Lerp(offsetY, 0, 0.3f);
    // Lerp alone would only creep towards 0, and exactly 0 is what lets the next talk choose its
    // side and Draw leave off.
    if (offsetY < 0.5f) offsetY = 0;
    return;
  }
  if (dialoguer::somethingIsHandedOver()) return;
  Game1::player->noDialogBuffer = 600;

  // The side is chosen only while the box is away, so it cannot jump between two lines of one
  // talk.
  if (offsetY == 0) {
    // Patience runs down only while she is on her way, 3000 ms at most, so a walk that never ends
    // cannot hold up the talk.
    if (isOnHerWay() && (patience -= time.ms) > 0) return;
    isAbove = belongsAbove();
  }
  const float target = dialoguer::byTheCampFire() ? 240 : 200;
  // Each update covers 30 percent of what is left: 60, 102, 131 and so on, about 15 updates to
  // 200. Until then nothing is typed and no press counts.
  if (offsetY < target - 1) {
    offsetY = MathHelper::Lerp(offsetY, target, 0.3f);
    return;
  }
  typer.type(time.ms);
  if (answers.choiceMode) {
    if (const int choice = answers.choose()) finish(choice);
  } else if (Input::A_Menu_Pressed() && typer.press()) {
    finish(0);
  }
  // finish() may just have emptied the queue, so it is looked at again.
  if (!DLines.empty() && !DLines[0].questions.empty() && typer.isAtEnd() && !answers.choiceMode)
    answers.offer(DLines[0].questions, place());
}

Rectangle Dialoguer::place() const {
  using namespace dialoguer;
  // Where the box rests, not where it is while sliding.
  return {(Game1::ScreenWidth - Width) / 2, isAbove ? Above : Below, Width, Height};
}

void Dialoguer::drawBox(SpriteBatch& batch, Vector2 corner) const {
  drawTextBox(batch, {320, 96}, 4, {toInt(corner.X), toInt(corner.Y), dialoguer::Width, dialoguer::Height});
  if (DLines.empty() || offsetY <= 190) return;
  std::string_view name = DLines[0].name;
  // In UTF-8 this space takes two bytes.
  if (name.ends_with("\u00A0")) name.remove_suffix(2);  // the French one before a colon
  const int width = toInt(Game1::fontPS18->MeasureString(name).X);
  const auto plate = [&](int x, int sheetX, int cellWidth, float stretch) {
    batch.Draw(Game1::masterTileset, {.at = corner + Vector2{x, -dialoguer::PlateHeight},
                                      .cell = {sheetX, 112, cellWidth, 14},
                                      .stretch = {stretch, 1}});
  };
  plate(16, 320, 5, 1);
  // The sheet is drawn four times as large, so the left end covers 16 to 36. For a name 100 wide
  // the middle stretches over 102, up to 138, where the right end starts.
  plate(36, 328, 1, float(width + 2) / 4);
  plate(width + 38, 331, 5, 1);
}

// Pictures of the pad's buttons lie over the signs that stand for them.
void Dialoguer::drawButtons(SpriteBatch& batch, Vector2 corner) const {
  // The place of a sign in this string is the number of its button, so the order matters. All are
  // ASCII and cannot turn up inside a longer UTF-8 character.
  constexpr std::string_view Signs = "#${^";
  for (int row = 0; row < 3; ++row) {
    const std::string text = typer.shownRow(row);
    for (std::size_t i = 0; i < text.size(); ++i) {
      const std::size_t button = Signs.find(text[i]);
      if (button == Signs.npos) continue;
      const int x = toInt(Game1::fontPS18->MeasureString(text.substr(0, i)).X);
      drawButton(batch, int(button), corner + Vector2{x + 20, dialoguer::RowHeight * row + 19});
    }
  }
}

int Dialoguer::heightBelow() const { return isAbove ? 0 : toInt(offsetY * 1.1f); }

void Dialoguer::Draw(SpriteBatch& batch) {
  const bool inStory = dialoguer::byTheCampFire();
  answers.Draw(batch);
  if (offsetY == 0) return;
  Vector2 corner{Game1::ScreenWidth / 2 - 450, Game1::ScreenHeight - toInt(offsetY) + 20};
  if (isAbove) corner.Y = toInt(offsetY * 1.1f) - 156;
  if (!inStory) drawBox(batch, corner);
  // The words wait until the box is within 10 of its goal, 200 or 240 by the fire.
  if (DLines.empty() || offsetY <= (inStory ? 230 : 190)) return;

  // Taken before the Japanese text is raised, so that the mark keeps its place on the box.
  const Vector2 pageMark = corner + Vector2{888, 128};
  if (Game1::Language == Japanese) corner.Y -= 6;
  // Its colour, a third lighter: the plate is dark.
  for (const Color colour : {DLines[0].colour, Color::White * 0.33f})
    batch.DrawString(Game1::fontPS18, DLines[0].name, corner + Vector2{38, -26}, colour);
  typer.draw(batch, *Game1::fontPS18, corner + Vector2{30, 28}, dialoguer::RowHeight,
             inStory ? Color::White : Color{31, 27, 14});
  drawButtons(batch, corner);
  // The mark would lie about if the row were still being typed, or if an answer were wanted
  // instead of a page turn.
  if (inStory || !typer.hasTypedRow() || !answers.isOut()) return;
  batch.Draw(Game1::masterTileset,
             {.at = pageMark, .cell = {typer.hasMorePages() ? 336 : 349, 96, 13, 14}, .origin = {4, 4}});
}
