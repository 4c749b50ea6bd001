/*
 * Watches nine stones until they form a square of three by three, then plays the reward. Update
 * asks isFormed, which also notes in puzzle where each stone lies; solve, hopsOut and close work
 * from those notes. The camera's arrival starts archtalk, which locks the stones, and she is then
 * led to the archeologist for the shovel. ArchJungle_State only moves forward here: Formed ends
 * the watching, and Given makes the constructor lay out the finished face.
 */
#include <algorithm>
#include <cstdlib>

#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Steps.h"
#include "core/text/Say.h"
#include "core/things/DragableGeneric.h"
#include "core/things/Find.h"
#include "framework/CueNames.h"
#include "state/Globaler.h"

namespace {

// Nine stones that fit together, and an archeologist who has pulled a muscle.
class CS_JungleJigsaw final : public CutScene {
 public:
  CS_JungleJigsaw() {
    if (Game1::Globals->ArchJungle_State < Given) return;
    // On a later visit the face lies at Dig, wherever she put it together.
    place(Dig);
    fillGaps(lying(Dig));
    emptyHisHands();
    keepHorseOff(lying(Dig), {1120, 0, 1990}, 240);
  }

  void givesShovel() {
    Game1::Globals->ArchJungle_State = Given;
    emptyHisHands();
    give(ItemList::Shovel);
  }

  void Update(GameTime time) override {
    // About ten checks a second are enough. solve raises the state to Formed, so the watching
    // stops by itself and the reward starts once.
    if (Game1::Globals->ArchJungle_State <= Asked && (puzzleTimer += time.ms) > 100) {
      puzzleTimer = 0;
      if (isFormed()) solve();
    }
    CutScene::Update(time);
  }

 private:
  // The order counts, as the states are compared by size. A state of 0 is below Asked, so stones
  // put together before that are noticed too.
  enum States { Asked = 1, Formed, Given };
  static constexpr int FirstRow = 5;  // of a stone: they count from the top left one
  static constexpr float Apart = 92;
  static constexpr Vector3 Dig{856, 0, 1968};
  static constexpr int WithoutShovel = 106;  // how he looks from then on

  static void emptyHisHands() {
    eachThing("NPC_2", [](LevelObject& person) { person.IDNumber = WithoutShovel; });
  }

  template <class Change>
  static void eachStone(Change change) {
    eachThing("DragableGeneric", [&](LevelObject& thing) {
      // Row 9 gives number 4, thus column 1 and row 1, the middle stone. Rows outside 5 to 13 are
      // other things and are passed over.
      const int number = thing.Row - FirstRow;
      if (number >= 0 && number < 9) change(static_cast<DragableGeneric&>(thing), number % 3, number / 3);
    });
  }

  // Three straight columns and three straight rows, close together. Nobody minds their order.
  bool isFormed() {
    int stones = 0;
    eachStone([&](const DragableGeneric& stone, int column, int row) {
      puzzle[column][row] = stone.PositionV2();
      ++stones;
    });
    // With a stone missing, its place in puzzle would hold an old position or none, so nothing is
    // compared.
    if (stones < 9) return false;
    // Up to 16 whole units of difference pass. Only neighbours are compared: puzzle[line] is a
    // column, whose stones share X, and puzzle[i][line] runs along a row, whose stones share Y.
    const auto near = [](float a, float b) { return std::abs(toInt(a - b)) < 17; };
    for (int line = 0; line < 3; ++line)
      for (int i = 0; i < 2; ++i)
        if (!near(puzzle[line][i].X, puzzle[line][i + 1].X) ||
            !near(puzzle[i][line].Y, puzzle[i + 1][line].Y))
          return false;
    // Stones that lie Apart from each other span 2 * 92 = 184, which leaves a little under 10
    // units of slack.
    return puzzle[2][0].X - puzzle[0][0].X < 194 && puzzle[0][2].Y - puzzle[0][0].Y < 194;
  }

  // --- It is a face
  void solve() {
    Game1::Globals->ArchJungle_State = Formed;
    Game1::playSoundCue(cue::SecretFound);
    Game1::player->RemovePlayerControls = true;
    // If she hops, close waits for her landing, so that the stones don't slide together under her
    // feet.
    if (!hopsOut()) close();
    const Vector2 face = puzzle[1][1];
    eachThing("NPC_2", [&](LevelObject& person) {
      archeologist = person.Position;
      turnPerson(person, {face.X, 0, face.Y});
    });
    // Him and the face, above what he says.
    const Vector2 way = face - lying(archeologist);
    Vector2 sight = lying(archeologist) - Vector2{64, 64};
    // If the face is near enough, the camera goes halfway to it: with him at X 1000 and the face
    // at 600, to 800. Otherwise it stays with him.
    if (std::abs(way.X) < 900 && std::abs(way.Y) < 300)
      sight = {archeologist.X + way.X / 2, std::max(archeologist.Z, face.Y) + 24};
    focusCameraOnTarget(sight, 1, {this, &CS_JungleJigsaw::archtalk});
  }
  // Whoever has pulled the last one in after her stands in the face.
  bool hopsOut() {
    constexpr float Edge = 138, Outside = 176, Seconds = 0.4f, Height = 48;
    Player& raze = *Game1::player;
    const Vector2 face = puzzle[1][1], her = raze.PositionV2() - face;
    // The larger of the two distances makes this a square, not a circle. 138 is one and a half
    // times Apart, the half width of three stones side by side.
    if (std::max(std::abs(her.X), std::abs(her.Y)) > Edge) return false;
    letGo();
    raze.ClearPlayer();
    // Below, right, left and above are tried in this order, each straight out from where she
    // stands. If she has no footing on any side she stays, and solve closes the stones at once.
    for (const Vector2 way :
         {Vector2{her.X, Outside}, {Outside, her.Y}, {-Outside, her.Y}, {her.X, -Outside}}) {
      const Vector2 to = face + way;
      if (!raze.hasFooting({toInt(to.X) - 24, toInt(to.Y) - 16, 48, 32})) continue;
      // Set while the tweens move her. The callback at the landing has to clear it again, and it
      // also calls the close that solve left out.
      raze.StopUpdating = true;
      Game1::playSoundCue("hop_11");
      tweener.tween(&raze, Seconds)
          .to(raze.Position.X, to.X)
          .to(raze.Position.Z, to.Y)
          .then(this, [this, &raze] {
            raze.StopUpdating = false;
            close();
          });
      // Up in the first half and down in the second, so that she touches the ground just as the
      // sideways move ends.
      tweener.tween(&raze, Seconds / 2)
          .to(raze.Position.Y, Height)
          .ease(Ease::SineOut)
          .then(this, [this, &raze] {
            tweener.tween(&raze, Seconds / 2).to(raze.Position.Y, 0).ease(Ease::SineIn);
          });
      return true;
    }
    return false;
  }
  // The stones slide together round the middle one, from wherever she has left them.
  void close() {
    eachStone([&](DragableGeneric& stone, int column, int row) {
      stone.Draggable = false;
      // The stone in column 0, row 2 goes to 92 left of the middle one and 92 below it.
      stone.MoveToPosition = puzzle[1][1] + Vector2{column - 1, row - 1} * Apart;
    });
  }
  void archtalk() {
    snapPuzzle();
    Game1::player->lookAt(archeologist);
    says(
        "Archeologist: It's a face! This will make me famous all over the world! And at my brother's house!");
    says("Archeologist: I won't be needing my <R>Shovel anymore. Famous people don't dig. You take it!",
         &CS_JungleJigsaw::comesForIt);
  }
  // She comes for it, round her stones.
  void comesForIt() {
    fillGaps(puzzle[1][1]);
    constexpr float Aside = 70, Pace = 180;  // units a second
    const Vector3 her = Game1::player->Position;
    const bool fromLeft = her.X < archeologist.X;
    const Vector3 beside = archeologist + Vector3{fromLeft ? -Aside : Aside, 0, 4};
    leadPlayer(beside, fromLeft ? facing::Right : facing::Left);
    // The camera takes as long as her walk, but at least a second: 540 units at 180 a second make
    // 3 seconds.
    focusCameraOnTarget(lying(beside) - Vector2{0, 32}, std::max(1.f, beside.DistanceTo(her) / Pace),
                        {this, &CS_JungleJigsaw::takesIt});
  }
  void takesIt() {
    // The step hands itself over and stops as long as awaitsHer returns true, so she gets nothing
    // before she is there.
    if (awaitsHer(&CS_JungleJigsaw::takesIt)) return;
    releasePlayer();
    givesShovel();
  }

  static void place(Vector3 centre) {
    eachStone([&](DragableGeneric& stone, int column, int row) {
      stone.Locked = true;
      stone.Position = centre + Vector3{Apart * float(column - 1), 0, Apart * float(row - 1)};
    });
  }
  // Between the rows she could wade through the face.
  static void fillGaps(Vector2 centre) {
    constexpr Vector3 Half{124, 0, 124};
    // The rectangle is placed by its corner, 124 to the left of the centre and 124 above it.
    Game1::CurrentLevel->place("CollisionRect", Vector3{centre.X, 0, centre.Y} - Half).Size = Half / 2;
  }
  static void letGo() {
    eachStone([](DragableGeneric& stone, int, int) { stone.Dragging = false; });
    Game1::player->DraggingObject = false;
    Game1::player->DraggedObject = nullptr;
  }
  void snapPuzzle() {
    // Dig is only a start value; the middle stone replaces it, so the face stays where she built
    // it.
    Vector3 centre = Dig;
    const DragableGeneric* held = nullptr;
    Point cell;
    eachStone([&](DragableGeneric& stone, int column, int row) {
      if (column == 1 && row == 1) centre = stone.Position;
      if (!stone.Dragging) return;
      held = &stone;
      cell = {column - 1, row - 1};
    });
    // The order matters: letGo wipes the Dragging marks, so the held stone had to be noted before.
    // stepOut comes last because it measures from where place has put that stone.
    letGo();
    place(centre);
    if (held) stepOut(*held, cell);
  }
  // She was holding a stone, and stands beside it now: outside, on the side on which she held it.
  static void stepOut(const DragableGeneric& stone, Point cell) {
    Player& raze = *Game1::player;
    const Vector3 reach = (stone.Size + raze.Size) * 2;
    const bool upright = raze.Direction == facing::Up || raze.Direction == facing::Down;
    const bool isCorner = cell.X != 0 && cell.Y != 0;
    // A corner stone has two outer sides, and her direction picks one: facing up or down she moves
    // only in Z, otherwise only in X. Beside an edge stone there is just one way out, and the
    // middle stone, cell (0, 0), doesn't move her.
    if (cell.X != 0 && !(isCorner && upright)) raze.Position.X = stone.Position.X + float(cell.X) * reach.X;
    if (cell.Y != 0 && !(isCorner && !upright)) raze.Position.Z = stone.Position.Z + float(cell.Y) * reach.Z;
  }

  Vector3 archeologist;
  Vector2 puzzle[3][3];  // where the stones were seen last, by column and row
  int puzzleTimer = 0;
};

SCENE(CS_JungleJigsaw);

}  // namespace

SCENE_STEP(CS_JungleJigsaw, givesShovel);
