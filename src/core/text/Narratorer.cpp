/*
 * Shows queued lines one after another in a bubble that swings open, types its text and shuts
 * again. AddLine translates a line and queues it; begin prepares the front line, Update drives it,
 * and finish runs its flag and fetches the next. CloseBox and isOpen hold the state of the bubble,
 * while boxScale only follows the tween. A line stays in DLines until its bubble has nearly shut
 * or an answer is chosen, so the drawing code can rely on DLines[0]. Behind it the fireside glows
 * while the screen is faded out.
 */
#include "core/text/Narratorer.h"

#include <algorithm>

#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/text/DialogLibrary.h"
#include "core/text/TextBox.h"
#include "core/ui/GUI.h"
#include "core/world/FadeController.h"
#include "framework/Content.h"
#include "framework/CueNames.h"
#include "framework/Font.h"
#include "framework/Input.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"
#include "state/Globaler.h"
#include "state/Translate.h"

namespace narratorer {

// The text begins 20 to the right of the corner, so a full row of 500 leaves 20 free on the other
// side too.
constexpr int RowWidth = 500, BoxWidth = 540;
constexpr int Above = 6;  // its words: as much room as below them
constexpr int LowerLeft = 7;
constexpr int FireRow = 16, FirePictures = 2 * FireRow, FirePace = 110;  // ms each

// Wants the English line, as the names are compared in English. For others -1 remains, which
// cornerOf takes as place 0.
int clockPositionOf(std::string_view line) {
  const auto has = [&](std::string_view name) { return line.find(name) != line.npos; };
  if (has("Raze:")) return 11;
  if (has("Zavud:")) return 1;
  if (has("Grandpa:")) return 12;
  return -1;
}

Color colourOf(std::string_view name) {
  if (name == "Raze" || name == "Raze / Zavud") return Globaler::ReturnColour("B");
  if (name == "Zavud") return Globaler::ReturnColour("D");
  if (name == "Grandpa") return Globaler::ReturnColour("N");
  return Globaler::ReturnColour("Y");
}

// In the first two rows of pictures Grandpa tells. Then Raze breaks in, Zavud, and both.
int fireRowOf(std::string_view name) {
  const bool raze = name.find("Raze") != name.npos, zavud = name.find("Zavud") != name.npos;
  return raze && zavud ? 4 : zavud ? 3 : raze ? 2 : 0;
}

void speak(std::string_view name) {
  if (name == "Grandpa")
    Game1::playSoundCue(cue::GrandfatherHums);
  else if (name == "Zavud")
    Game1::playSoundCue("hop_9");
  else if (name.find("Raze") != name.npos)
    Game1::playSoundCue("hop_8");
}

// All have their say at the top. If she lies there, they speak from below.
int placeByTheDead(int clockPosition) {
  constexpr int Lies = 64, Top = 220;  // how far she reaches up, and what a bubble there may cover
  const float head = (Game1::Camera->GetTransformation() * lying(Game1::player->Position)).Y - Lies;
  // Mirrors the place from top to bottom: 11 becomes 7, 1 becomes 5 and 12 becomes 6.
  return head > Top ? clockPosition : (18 - clockPosition) % 12;
}

// In a scene she stands in the middle, before what Grandpa tells of, or the camera shows it without her:
// there he speaks from below. So he does in an ambush, unless she looks down upon it.
int placeOf(int clockPosition) {
  constexpr int Top = 12, Below = 6;
  if (Game1::GameOver) return placeByTheDead(clockPosition);
  const Player& player = *Game1::player;
  const CutScene* scene = Game1::CutSceneController;
  const bool looksDown = player.Direction == facing::Down && !Game1::Gui->HideHud;
  const bool isScene = ((player.RemovePlayerControls && !looksDown) || (scene && scene->focusCam)) &&
                       !Game1::fadeController->hidesAll();
  // Only the two places in the middle column are moved to the lower left; Raze at 11 and Zavud at
  // 1 keep theirs.
  return isScene && (clockPosition == Top || clockPosition == Below) ? LowerLeft : clockPosition;
}

Vector2 cornerOf(int clockPosition) {
  constexpr int Left = 30, Centre = 370, Right = 710;
  constexpr Point At[] = {{Centre, 130}, {Right, 30},   {Right, 170}, {Right, 300}, {Right, 480},
                          {Right, 540},  {Centre, 540}, {Left, 540},  {Left, 480},  {Left, 300},
                          {Left, 170},   {Left, 30},    {Centre, 30}, {Centre, 300}};
  const Point at = At[clockPosition > 0 && clockPosition <= Narratorer::Middle ? clockPosition : 0];
  return {at.X, at.Y};
}

}  // namespace narratorer

void Narratorer::AddLine(std::string_view line, int clockPos, std::string_view flag,
                         std::vector<std::string> questions) {
  if (Game1::player->HoldDownSwordTimer >= 0) Game1::player->HoldDownSwordTimer = -1;
  const std::string shown = TranslationLibrary::translate(line);
  const Spoken spoken = splitSpeaker(shown, line, "");
  for (std::string& question : questions) question = TranslationLibrary::translate(question);
  // A tag on the name decides the colour before the speaker does.
  const Color colour = spoken.colourLetter ? Globaler::ReturnColour({&spoken.colourLetter, 1})
                                           : narratorer::colourOf(spoken.englishName);
  Game1::Globals->LogSomething(spoken.name, spoken.text, colour);
  DLines.push_back({spoken.name, spoken.englishName, spoken.text, std::string(flag), std::move(questions),
                    colour, clockPos == -1 ? narratorer::clockPositionOf(line) : clockPos});
  // Only a line that finds the queue empty begins here; the others wait until finish reaches them.
  if (DLines.size() == 1) begin();
}

void Narratorer::AddLine(std::string_view line, int clockPos, Action next) {
  // Set when the line is queued, not when it is shown. finish later passes the flag AwaitedLine to
  // LineTrigger.
  DialogLibrary::completion = next;
  AddLine(line, clockPos, DialogLibrary::AwaitedLine);
}

void Narratorer::begin() {
  fireRow = narratorer::fireRowOf(DLines[0].englishName);
  font = Game1::Language == Japanese ? Game1::fontPS18 : Game1::fontPS12;
  typer.begin(formatLine(DLines[0].line, *font, narratorer::RowWidth, false));
  // Chosen when the line comes on show, as she may have moved since it was queued. It overwrites
  // the place, so it must happen once per line: after her death a second call would turn 7 back
  // into 11.
  DLines[0].clockPosition = narratorer::placeOf(DLines[0].clockPosition);
}

void Narratorer::ClearStuff() {
  DLines.clear();
  answers = {};
  tweener.cancel();
  boxScale = 0;
  CloseBox = isOpen = false;
}

void Narratorer::close() {
  CloseBox = true;
  tweener.tween(this, 0.3f).to(boxScale, 0).ease(Ease::BackIn);
}

void Narratorer::advance() {
  if (DLines.empty() || CloseBox) return;
  if (typer.hasMorePages())
    typer.turnPage();
  else
    close();
}

void Narratorer::finish(int choice) {
  // The flag is copied because the trigger may change DLines. The line is still in the queue
  // meanwhile, so one added by the trigger does not begin at once but in the last step here. If
  // the trigger has cleared the queue, nothing is left to erase.
  if (const std::string flag = DLines[0].flag; !flag.empty()) DialogLibrary::LineTrigger(flag, choice);
  if (DLines.empty()) return;
  DLines.erase(DLines.begin());
  if (!DLines.empty()) begin();
}

void Narratorer::Update(GameTime time) {
  tweener.Update(time.seconds);
  answers.Update();
  // It is gone when the last bubble has closed, as the picture may come back then.
  const bool burns = Game1::fadeController->hidesAll() && DLines.size() > (CloseBox ? 1 : 0);
  // Brightens in two thirds of a second and goes dark in a quarter.
  firelight = std::clamp(firelight + time.seconds * (burns ? 1.5f : -4), 0.f, 1.f);
  fireTime = (fireTime + time.ms) % (narratorer::FirePictures * narratorer::FirePace);
  if (DLines.empty()) return;
  if (CloseBox) {
    // The last tenth of the closing is cut off; the tween is then cancelled so that it cannot work
    // on the next bubble.
    if (boxScale > 0.1f) return;
    CloseBox = isOpen = false;
    boxScale = 0;
    tweener.cancel();
    finish(0);
    return;
  }
  // The next bubble opens in the Update after the last one closed, and its typing starts one
  // Update later still.
  if (!isOpen) {
    isOpen = true;
    boxScale = 0;
    narratorer::speak(DLines[0].englishName);
    tweener.tween(this, 0.3f).to(boxScale, 1).ease(Ease::BackOut);
    return;
  }
  typer.type(time.ms);
  if (answers.choiceMode) {
    // After an answer the bubble stays open for the next line.
    if (const int choice = answers.choose()) finish(choice);
  } else if (Input::A_Menu_Pressed() && boxScale > 0.8f && typer.press()) {
    close();
  }
  // finish may have emptied the queue just above. The answers are offered once, when the whole
  // text is out, and not over a closing bubble.
  if (!DLines.empty() && !DLines[0].questions.empty() && typer.isAtEnd() && !answers.choiceMode && !CloseBox)
    answers.offer(DLines[0].questions, place());
}

int Narratorer::heightInCorner() const {
  using namespace narratorer;
  if (DLines.empty() || DLines[0].clockPosition != LowerLeft) return 0;
  // Grows with the bubble, but not with its swing beyond full size.
  return toInt((Game1::ScreenHeight - cornerOf(LowerLeft).Y + Above) * std::min(boxScale, 1.f));
}

void Narratorer::Draw(SpriteBatch& batch) {
  if (firelight > 0) drawFireside(batch);
  if (!DLines.empty()) drawBubble(batch);
  answers.Draw(batch);
}

void Narratorer::drawFireside(SpriteBatch& batch) const {
  constexpr int Width = 128, Height = 64;
  const int picture = fireTime / narratorer::FirePace;
  // Row 0 means that nobody breaks in, and the pictures run through two rows: at 2000 ms it is
  // picture 18, the third of the second row, cut out at 256, 64.
  const int row = fireRow ? fireRow : picture / narratorer::FireRow;
  const Color colour = Color::White * firelight;
  batch.Draw(Game1::content->Load<Texture>("Sprites/CutScenes/clearing-320x180"), {.colour = colour});
  batch.Draw(Game1::content->Load<Texture>("Sprites/CutScenes/fireside-128x64"),
             {.at = {388, 388},
              .cell = {picture % narratorer::FireRow * Width, row * Height, Width, Height},
              .colour = colour});
}

Rectangle Narratorer::place() const {
  using namespace narratorer;
  const Vector2 corner = cornerOf(DLines[0].clockPosition);
  const int rows = std::min(3, int(typer.line.rows.size()));
  // One row gives a height of 92, three give 156. A longer text keeps the height of three on its
  // last page too.
  return {toInt(corner.X), toInt(corner.Y) - Above, BoxWidth, 54 + Above + 32 * rows};
}

void Narratorer::drawBubble(SpriteBatch& batch) const {
  Game1::player->noDialogBuffer = 600;
  constexpr float Widest = 1.1f;  // where its swing reaches the edge of the screen
  drawTextBox(batch, {400, 96}, 6, place(), {270, 75 + narratorer::Above}, std::min(boxScale, Widest));
  if (boxScale <= 0.97f) return;  // the words would stand over its rim
  const Vector2 text =
      narratorer::cornerOf(DLines[0].clockPosition) + Vector2{20, font == Game1::fontPS18 ? 10 : 16};
  batch.DrawString(font, DLines[0].name, text, DLines[0].colour);
  typer.draw(batch, *font, text + Vector2{0, 32}, 32, Color::White);
}
