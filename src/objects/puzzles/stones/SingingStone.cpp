/*
 * A puzzle of listening and repeating: the controller has the stones play a tune, then checks her
 * strokes against it note by note. Stones report strokes through HitStone, and the controller
 * sounds them through PlayAnimation, which reports nothing, so its own playing isn't taken for
 * hers. StoneStage and StoneCurrent decide what Update does: the closing song, the demonstration,
 * or waiting for her. A note is the IDNumber of a stone, 0 to 3.
 */
#include <vector>

#include "core/player/Player.h"
#include "core/text/Dialoguer.h"
#include "core/things/Drops.h"
#include "core/things/Steps.h"
#include "core/ui/GUI.h"
#include "core/world/FadeController.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "objects/puzzles/Puzzles.h"
#include "state/Globaler.h"

namespace {

// It plays a tune on the stones and listens to how she repeats it: three, four and five notes. A wrong one,
// and it begins anew.
class SingingStoneController final : public LevelObject {
 public:
  explicit SingingStoneController(Vector3 at) : LevelObject("SingingStoneController", at, false) {
    Size = {47, 0, 6};
    TwoDimentional = true;
    IDNumber = 3;  // tunes, and the number of what they open
  }

  void Init() override {
    constexpr int First[][3] = {{1, 2, 3}, {3, 2, 0}, {1, 3, 0}, {0, 2, 1}, {2, 1, 3},
                                {3, 1, 0}, {1, 2, 3}, {0, 3, 1}, {3, 2, 1}};
    const auto& tune = First[Game1::Next(std::size(First))];
    StonePattern.assign(std::begin(tune), std::end(tune));
    // On the hill the chest is the reward, so once it is there the puzzle has nothing left to
    // give.
    if (Game1::CurrentLevel->Name == Hill && Game1::Globals->Ow23x18Chest > 0) Alive = false;
  }

  void Update(GameTime time) override {
    if (stoneHitTimer > 0) stoneHitTimer -= time.ms;
    if (StoneStage > 0)
      singLast(time.ms);
    else if (StoneCurrent <= length())
      demonstrate(time.ms);
    else if (loopingPattern && (loopintTimer += time.ms) > 1500)
      startTune();
  }

  // A stroke while her controls are taken away counts as a mistake, even if the note is right.
  // Otherwise it ends the demonstration, as StoneCurrent goes one past the range that Update
  // plays, and is compared with the next note.
  void HitStone(int note) {
    if (stoneHitTimer > 0) return;
    if (Game1::player->RemovePlayerControls) return fail();
    loopingPattern = false;
    StoneCurrent = length() + 1;
    if (StonePattern.empty() || StoneStage > 0) return;
    if (note != StonePattern[StoneAttemp]) return fail();
    if (++StoneAttemp < length()) return;
    // With IDNumber 3 the count goes to 1 and 2, which bring tunes of four and five notes, and at
    // 3 the closing song starts.
    if (++StonePatternNumber < IDNumber) return StartNewPattern2();
    StoneStage = 1;
    Timer = 0;
  }

 private:
  static constexpr std::string_view Hill = "overworld-23x18.tmx", Cave = "changingPuzzle.tmx";
  int length() const { return int(StonePattern.size()); }

  static void sing(int note) {
    for (LevelObject* stone : Game1::CurrentLevel->LevelObjects)
      if (stone->IDNumber == note) steps::SingingStone::PlayAnimation(*stone);
  }

  void startTune() { loopintTimer = StoneTimer = StoneCurrent = StoneAttemp = 0; }

  // A note a second, and a second of silence.
  void demonstrate(int ms) {
    // Three notes take four rounds: StoneCurrent 0, 1 and 2 sing, and at 3 nothing sounds before
    // it becomes 4 and she gets her turn.
    if ((StoneTimer += ms) <= 1000) return;
    StoneTimer = 0;
    if (StoneCurrent < length()) sing(StonePattern[StoneCurrent]);
    if (++StoneCurrent <= length()) return;
    StoneAttemp = 0;
    letHerGo();
  }

  // Only what it has taken itself does it give back: somebody else may be holding her.
  void holdHer() {
    if (Game1::player->RemovePlayerControls) return;
    holdsHer = Game1::player->RemovePlayerControls = Game1::Gui->HideHud = true;
    Game1::player->HoldDownSwordTimer = 0;
  }
  void letHerGo() {
    if (holdsHer) holdsHer = Game1::player->RemovePlayerControls = Game1::Gui->HideHud = false;
  }

  // StonePatternNumber has to be set before this, as it gives the length: 0 makes three notes, 2
  // makes five. Unlike the first tunes, these may repeat a note.
  void StartNewPattern2() {
    startTune();
    StonePattern.clear();
    for (int i = 0; i < StonePatternNumber + 3; ++i) StonePattern.push_back(Game1::Next(0, 4));
    holdHer();
  }

  void fail() {
    Game1::fadeController->flashScreen_Lights(Color::Red, {}, 1, 0, 1, false, 1);
    shake(4, 0.99f);
    StonePatternNumber = 0;
    StartNewPattern2();
    // Her controls are gone by now, so a second stone struck in the same moment would count as
    // another mistake if the controller weren't deaf for a while.
    stoneHitTimer = 700;
  }

  // All four once more, half a second apart.
  void singLast(int ms) {
    if (!frameIsOver(ms, 500)) return;
    ++StoneStage;
    // Stages 2 to 5 sing notes 0 to 3, and 6 ends the song.
    if (StoneStage < 6)
      sing(StoneStage - 2);
    else
      reward();
  }

  void reward() {
    const std::string& level = Game1::CurrentLevel->Name;
    Alive = false;
    if (level != Cave) remember(*this);
    // The chest takes the place of driveGroup here, so this has to return before it.
    if (level == Hill && Game1::Globals->Ow23x18Chest < 1) return dropChest();
    Game1::playSoundCue(cue::HealthFlows);
    driveGroup(*this, {});
    if (level == "wizardTower.tmx")
      Game1::Dialoger->AddLine(
          "<B>Sage the Mage: As far as I'm concerned, thou art a wizard! Of course, everyone shall still "
          "call "
          "thee a knight... except me! Now, be off, young knight- No wait, be off, young wizard!",
          "wizardPuzzleFinished");
  }

  void dropChest() {
    for (LevelObject* sign : Game1::CurrentLevel->LevelObjects)
      if (sign->is("Sign")) sign->Position.Z += 2000;
    Game1::CurrentLevel->place("Chest_Small", {932, 500, 752}).IDNumber = 3;
    Game1::playSoundCue("chestFall");
    Game1::Globals->Ow23x18Chest = 1;
  }

  std::vector<int> StonePattern;            // the notes
  int StoneTimer = 0, StoneCurrent = 0;     // of the demonstration: ms since the last note, and the next one
  int StoneAttemp = 0;                      // her next note
  int StonePatternNumber = 0;               // tunes that she has played
  int StoneStage = 0;                       // of the last song
  bool loopingPattern = true;               // the first tune repeats until she strikes a stone
  int loopintTimer = 0, stoneHitTimer = 0;  // ms until it repeats, and in which it is deaf
  bool holdsHer = false;
};

OBJECT_KIND(SingingStoneController);

// One of four stones that float in the air and have a note each.
class SingingStone final : public LevelObject {
 public:
  explicit SingingStone(Vector3 at) : LevelObject("SingingStone", at) {
    Size = {16, 0, 16};
    Collidable = Enemy_Collidable = Breakable = true;
  }

  // Also called at the end of PlayAnimation to take up the floating again, from the height the
  // stone has by then.
  void Init() override {
    if (floats()) tweener.tween(this, 2).to(Position.Y, 10).forever().reflect();
  }

  void PlayAnimation() {
    Frame = 1;
    playNote();
    tweener.cancel();
    // A cancelled tween leaves Scale wherever it was, say 4.2, and the new one would swing back to
    // that, so it starts from 4 again.
    Scale = 4;
    tweener.tween(this, 0.3f).to(Scale, 4.4f).repeat(1).reflect();
    if (floats())
      tweener.tween(this, 0.3f).to(Position.Y, 15).repeat(1).reflect().then(this, &SingingStone::Init);
  }

  void WeaponCollision(int, WeaponTypes) override {
    // A stone still playing ignores her, for about 350 ms: frames 1 to 5 at 70 ms each.
    if (Frame != 0 || !strokes.isNew()) return;
    eachOf<SingingStoneController>([this](SingingStoneController& tune) { tune.HitStone(IDNumber); });
    PlayAnimation();
  }

  void Update(GameTime time) override {
    tweener.Update(time.seconds);
    if (Frame > 0 && frameIsOver(time.ms, 70)) Frame = (Frame + 1) % 6;
  }

  void Draw(SpriteBatch& batch) override { draw(batch, 1, Zdepth + Position.Z + 8); }
  void Draw_Lights(SpriteBatch& batch) override { draw(batch, 0.25f, 1); }

 private:
  bool floats() const { return Row <= 3; }

  void playNote() const {
    constexpr std::string_view inCaves[] = {cue::CaveStone1, cue::CaveStone2, cue::CaveStone3,
                                            cue::CaveStone4},
                               onTheHill[] = {cue::HillStone1, cue::HillStone2, cue::HillStone3,
                                              cue::HillStone4};
    // A number outside the four has no cue and would index past the arrays.
    if (IDNumber < 0 || IDNumber > 3) return;
    if (Game1::CurrentLevel->Name == "overworld-23x18.tmx")
      Game1::playSoundCue(onTheHill[IDNumber]);
    else
      Game1::playSoundCue(inCaves[IDNumber], Position);
  }

  void draw(SpriteBatch& batch, float alpha, float depth) {
    batch.Draw(Sprite, {.at = standing(Position),
                        .cell = {32 * Frame, 32 * Row, 32, 32},
                        .colour = Color::White * alpha,
                        .origin = {16, 24},
                        .scale = Scale,
                        .depth = depth});
  }

  Strokes strokes;
};

OBJECT_KIND(SingingStone);

}  // namespace

OBJECT_STEP(SingingStone, PlayAnimation);
