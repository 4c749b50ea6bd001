#include "story/scenes/games/CupsGame.h"

#include <algorithm>
#include <utility>

#include "core/player/Player.h"
#include "core/text/DialogLibrary.h"
#include "core/things/Find.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

namespace cupsGame {

constexpr int CupRow = 7;             // among the things that she can lift
constexpr int OffTheMat = 100;        // from the cups down to where she hides neither them nor the coin
constexpr int WithACup = 160;         // the same, when she holds one over her head
constexpr float Beside = 40;          // so far below them she still stands at their side
constexpr float OnHerHands = 72;      // so high is a cup that she holds
constexpr float Depth = 10;           // of a cup, on the ground
constexpr float Raised = 3;           // so much higher than other things a cup stands on the table
constexpr float BackInPlace = 0.3f;   // seconds until a cup is
constexpr float OutOfSight = 100000;  // where the drawn cups go when she may lift real ones

bool isCup(const LevelObject* thing) { return thing->is("PickUpableGeneric") && thing->Row == CupRow; }

}  // namespace cupsGame

CupsGame::CupsGame(const Rules& rules, int& state) : rules(rules), state(state) {
  if (state == 1) state = rules.abandoned;  // she left in the middle of it
  for (int i = 0; i < 3; ++i) cups[i] = rules.middle + Vector3{Spacing * (i - 1), 0, 0};
}

void CupsGame::start() {
  state = 1;
  cupGameTimer = cupGameCounter = 0;
  cupsfps = 1000;
  goldCup = Game1::Next(3);
  Player& raze = *Game1::player;
  const bool walksBehind = raze.PickedUpObject && raze.Position.Z < rules.middle.Z + cupsGame::Beside;
  raze.RemovePlayerControls = true;
  for (const Vector3& cup : cups) raze.stepBackFrom(cup, cupsGame::OffTheMat);
  putBack();
  raze.lookAt(rules.middle);
  if (walksBehind) raze.MoveToPosition(rules.behind, facing::Down);
}

// Drawn cups take the place of the real ones, and come down to where they stood: also out of her hands.
void CupsGame::putBack() {
  Player& raze = *Game1::player;
  for (Vector3& cup : cups) cup.Y = 0;
  auto next = cups.begin();
  for (const LevelObject* real : Game1::CurrentLevel->LevelObjects) {
    if (!cupsGame::isCup(real) || next == cups.end()) continue;
    Vector3& cup = *next++;
    const Vector3 place = std::exchange(cup, real->Position);
    if (real == raze.PickedObject) cup.Y = cupsGame::OnHerHands;
    const float behind = std::max(0.f, place.Z - cup.Z);
    cup += Vector3{0, behind, behind};  // it looks the same, but comes down before the coin
    tweener.tween(this, cupsGame::BackInPlace).to(cup, place);
  }
  if (raze.PickedUpObject) raze.ClearPlayer();
  Game1::CurrentLevel->LevelObjects.removeIf(cupsGame::isCup);
}

void CupsGame::Update(GameTime time, bool somebodySpeaks) {
  tweener.Update(time.seconds);
  const bool isHidden = state == 1 && cupGameCounter > 0;
  if (isHidden) coin = {cups[goldCup].X, 0, cups[goldCup].Z};
  if (state != 1 || somebodySpeaks || (cupGameTimer += time.ms) <= cupsfps) return;
  cupGameTimer = 0;
  step();
}

void CupsGame::step() {
  const int number = cupGameCounter++;
  if (number == 0) return reveal();
  if (number > rules.swaps) {
    if (number == rules.swaps + 1) letHerChoose();
    return;
  }
  const int option = Game1::Next(6);
  cupsfps = option < 2 ? rules.wideWait : rules.closeWait;
  if (cupGameCounter == 7) cupsfps += 300;  // a moment to breathe
  Game1::playSoundCue(cue::CupLifted);
  swap(option);
}

void CupsGame::reveal() {
  cupsfps = 3000;
  showGold = true;
  Game1::playSoundCue(cue::CupLifted);
  tweener.tween(this, 0.5f).to(cups[goldCup].Y, 64).ease(Ease::SineInOut).then(this, &CupsGame::lowers);
}
void CupsGame::lowers() { tweener.tween(this, 0.5f, 1).to(cups[goldCup].Y, 0).ease(Ease::SineInOut); }

// One passes behind, the other in front.
void CupsGame::swap(int option) {
  struct Move {
    int left, right;  // places
    float arc;        // of the cup that moves to the right
  };
  constexpr Move Moves[] = {{0, 2, -52}, {0, 2, 52}, {1, 2, -32}, {1, 2, 32}, {0, 1, -32}, {0, 1, 32}};
  const Move move = Moves[option];
  const int places = move.right - move.left;
  const float seconds = (places == 2 ? 0.875f : 0.7f) * rules.pace;
  const float arcSeconds = (places == 2 ? 0.5f : 0.35f) * rules.pace;
  const auto moves = [&](Vector3& cup, int way) {
    tweener.tween(this, seconds).to(cup.X, cup.X + float(way * places * Spacing)).ease(Ease::SineInOut);
    tweener.tween(this, arcSeconds)
        .to(cup.Z, cup.Z + float(way) * move.arc)
        .ease(Ease::SineInOut)
        .repeat(1)
        .reflect();
  };
  moves(cups[cupOrder[move.left]], 1);
  moves(cups[cupOrder[move.right]], -1);
  std::swap(cupOrder[move.left], cupOrder[move.right]);
}

void CupsGame::letHerChoose() {
  makeLiftable();
  Game1::player->RemovePlayerControls = false;
}

void CupsGame::makeLiftable() {
  for (Vector3& cup : cups) {
    LevelObject& real = Game1::CurrentLevel->place("PickUpableGeneric", cup);
    cup.Y = cupsGame::OutOfSight;
    real.Row = cupsGame::CupRow;
    real.Center.Y += cupsGame::Raised;
    real.Init();
    if (rules.tableEnds > 0) real.Size.Z = float(rules.tableEnds) / 2;
  }
}

void CupsGame::pickedUp(int x) {
  LevelObject& hers = *Game1::player->PickedObject;
  hers.Center.Y -= cupsGame::Raised;  // it rests on her head
  hers.Size.Z = cupsGame::Depth;
  if (state != 1) return;
  state = 2;
  const Vector3& right = cups[goldCup];
  const bool won = x == toInt(right.X);
  walkOff({x, 0, right.Z});
  if (!won) lift(right);
  DialogLibrary::RunLine(won ? rules.won : rules.lost);
}

// It is too far to go backwards.
void CupsGame::walkOff(const Vector3& cup) {
  Player& raze = *Game1::player;
  if (!raze.stepBackFrom(cup, cupsGame::WithACup)) return;
  const int looks = raze.Direction;
  raze.turn(facing::Down);
  tweener.after(0.45f).then(this, [looks] { Game1::player->turn(looks); });
}

// She shall see where it was.
void CupsGame::lift(const Vector3& place) {
  for (LevelObject* cup : Game1::CurrentLevel->LevelObjects) {
    if (!cupsGame::isCup(cup) || toInt(cup->Position.X) != toInt(place.X)) continue;
    cup->tweener.tween(cup, 0.5f).to(cup->Position.Y, 64).ease(Ease::SineInOut).then(cup, [cup] {
      cup->tweener.tween(cup, 0.5f, 3).to(cup->Position.Y, 0).ease(Ease::SineInOut);
    });
  }
}

void CupsGame::takeCoin() {
  constexpr float Flight = 0.15f, ToHerHands = 55;
  const Vector3 hands = Game1::player->Position + Vector3{0, ToHerHands, 0};
  tweener.tween(this, Flight).to(coin, hands).then(this, [this] { showGold = false; });
  tidyUp();
}

void CupsGame::tidyUp() {
  putBack();
  tweener.after(cupsGame::BackInPlace).then(this, [this] {
    showGold = false;
    makeLiftable();
  });
}

void CupsGame::Draw(SpriteBatch& batch) {
  const bool onTheTable = cups[0].Y < 200;
  for (const Vector3& cup : cups) {
    batch.Draw(Game1::masterTileset,
               {.at = standing(cup), .cell = {592, 320, 16, 16}, .origin = {8, 12}, .depth = cup.Z + 0.431f});
    if (!onTheTable) continue;
    batch.Draw(Game1::masterTileset, {.at = lying(cup),
                                      .cell = {608, 320, 16, 16},
                                      .colour = Color::White * (0.3f - cup.Y / 400),
                                      .origin = {8, 7},
                                      .depth = 4.431f});
  }
  if (!showGold) return;
  batch.Draw(Game1::masterTileset,
             {.at = standing(coin), .cell = {320, 148, 9, 9}, .origin = {5, 7}, .depth = coin.Z - 0.431f});
}
