// The pause screen's two maps: the page that shows where she is, and the one on which she chooses where the
// balloon takes her.

#include <algorithm>
#include <cstdlib>

#include "core/player/Player.h"
#include "core/text/TextBox.h"
#include "core/things/LevelObject.h"
#include "core/things/Steps.h"
#include "core/ui/Map.h"
#include "core/ui/Parchment.h"
#include "core/ui/PauseScreen.h"
#include "core/world/Level.h"
#include "framework/Audio.h"
#include "framework/Font.h"
#include "framework/Input.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"
#include "state/Globaler.h"
#include "state/Translate.h"

namespace pauseMap {

// Besides the sheet under both maps it is the pale rim round each dot of drawFlight, so a new
// shade changes all of them together.
constexpr Color Paper{247, 236, 212};  // like the clouds on the map

// A cell of the land is 64 pixels of the map wide and high, counted from OW_StartX and OW_StartY;
// the 32 leads from its corner to its middle. A cell three columns right of the start has its
// middle at 3 * 64 + 32 = 224.
Point middleOf(Point cell) {
  const Map& map = *Game1::Mapper;
  return {(cell.X - map.OW_StartX) * 64 + 32, (cell.Y - map.OW_StartY) * 64 + 32};
}

Point heroine() { return middleOf({Game1::Globals->OW_Current_X, Game1::Globals->OW_Current_Y}); }

Point objective() {
  // A goal with no cell outdoors gives no value here. Her own place then stands in for it, so the
  // distance in prepareMap is 0, which picks the largest scale, and centre puts the view on her.
  auto cell = Game1::outdoorCell(Globaler::Return_ObjectiveMapNameOW(Game1::Globals->MainQuestObjective));
  return cell ? middleOf(*cell) : heroine();
}

// Half of what the window shows, in pixels of the map.
Point reach() { return {toInt(450 / Game1::Mapper->Map_Scale), toInt(250 / Game1::Mapper->Map_Scale)}; }

// Between her and where she has to go, or on her if the window can't hold both; in a dungeon on her room.
void centre() {
  Map& map = *Game1::Mapper;
  if (map.Map_CurrentNum == 0) {
    constexpr int Room = 34;  // for half a screen of the land
    // Room is taken off on each side, so whoever stands at the edge of the view still has 34
    // pixels round her. At scale 2 the window reaches 225 by 125 pixels from its middle, which
    // leaves 191 by 91.
    const Point from = heroine(), to = objective(), half{reach().X - Room, reach().Y - Room};
    const Point middle{(from.X + to.X) / 2, (from.Y + to.Y) / 2};
    // The middle is pulled back until she is inside the window. At scale 2 and with a goal 400
    // pixels east of her, the middle lies 200 away and is pulled back to 191.
    const Point near{std::clamp(middle.X, from.X - half.X, from.X + half.X),
                     std::clamp(middle.Y, from.Y - half.Y, from.Y + half.Y)};
    // Being pulled less than 8 pixels still counts as holding both, since Room has that much to
    // spare. In the example above it is 9, so the view goes to her alone and not to an empty
    // stretch between the two.
    const bool holdsBoth = std::abs(near.X - middle.X) < 8 && std::abs(near.Y - middle.Y) < 8;
    map.Map_DrawCenter = holdsBoth ? near : from;
    return;
  }
  // The room is found by the name of the level she is in. If no section bears that name, the
  // centre stays where it was.
  for (const MapSection& room : map.Map_Sections) {
    if (room.Name != Game1::CurrentLevel->Name) continue;
    map.Map_DrawCenter = {room.Start.X + room.Size.X / 2, room.Start.Y + room.Size.Y / 2};
    return;
  }
}

void keepInside() {
  Map& map = *Game1::Mapper;
  // The view may pass the edge of the map by 16 pixels. For a map smaller than the window the
  // lower bound exceeds the upper one, and the outer max lets the lower one win: a size of 400
  // with a half of 225 gives 191 and 209, so 209. std::clamp doesn't allow bounds in that order.
  auto limit = [](int& at, int size, int half) { at = std::max(std::min(at, size - half + 16), half - 16); };
  limit(map.Map_DrawCenter.X, map.Map_Size.X, reach().X);
  limit(map.Map_DrawCenter.Y, map.Map_Size.Y, reach().Y);
  const bool land = map.Map_CurrentNum == 0;
  // At the smallest scale the land has one fixed place, whatever was worked out before; updateMap
  // gives it a step of 0 to match.
  if (land && map.Map_Scale == 1) map.Map_DrawCenter = {map.Map_Size.X / 2 + 5, map.Map_Size.Y / 2 + 3};
  // A dungeon at its smallest scale is fixed only from side to side and can still be moved up and
  // down.
  if (!land && map.Map_Scale == 2) map.Map_DrawCenter.X = map.Map_Size.X / 2 + 5;
}

// Rows are looked up by level, which has to be spelt as in Teleporters_Found, so their order is
// free. The points count in units of two map pixels, and the names are keys that writePlace has
// translated.
constexpr struct {
  std::string_view level;
  Point at;
  std::string_view name;
} stands[] = {{"overworld-21x17.tmx", {202, 44}, "The Sky Wizard"},
              {"overworld-20x19.tmx", {174, 122}, "Hill Road"},
              {"overworld-23x18.tmx", {281, 77}, "Singing Stones"},
              {"jungles-24x21.tmx", {296, 182}, "Pirate Beach"},
              {"overworld-16x20.tmx", {39, 143}, "Canyon Temple"},
              {"overworld-17x22.tmx", {71, 208}, "Table Mountain"},
              {"overworld-18x18.tmx", {111, 78}, "Labyrinth Gates"},
              {"overworld-16x17.tmx", {42, 50}, "Blockburg"},
              {"overworld-25x16.tmx", {327, 26}, "Haunted Mansion"},
              {"overworld-18x21.tmx", {119, 173}, "River's End"},
              {"overworld-21x21.tmx", {201, 184}, "Old Orchard"},
              {"jungles-25x19.tmx", {345, 118}, "Burnt Clearing"}};

// Of the balloon's stand with that number, which she has found; null for one that is on no map.
auto standAt(int number) {
  const auto& found = Game1::Globals->Teleporters_Found;
  const auto isIt = [&](const auto& stand) { return stand.level == found[number]; };
  // The number is tested before isIt uses it as an index, so a number outside the list ends as
  // null, just like a level that has no row.
  const auto* stand = parchment::has(found, number) ? std::ranges::find_if(stands, isIt) : std::end(stands);
  return stand == std::end(stands) ? nullptr : stand;
}

// Who draws the plan of a dungeon does so on squared paper.
void drawSquares(SpriteBatch& batch, Rectangle paper) {
  constexpr Color Line{232, 216, 184};
  const Map& map = *Game1::Mapper;
  // One square is 16 pixels of the map, so the grid grows with the zoom: 64 pixels on the screen
  // at scale 4.
  const int size = toInt(16 * map.Map_Scale);
  const auto firstIn = [&](int length, int middle) {
    // This is where the first line falls when lines lie at multiples of 16 on the map. The 100
    // squares are added because % keeps the sign of a negative number. With scale 4, a length of
    // 896 and a middle of 200 it is (448 + 6400 - 800) % 64 = 32.
    return (length / 2 + 100 * size - toInt(float(middle) * map.Map_Scale)) % size;
  };
  for (int x = firstIn(paper.Width, map.Map_DrawCenter.X); x < paper.Width; x += size)
    batch.Draw(Game1::square, {paper.X + x, paper.Y, 2, paper.Height}, Line);
  for (int y = firstIn(paper.Height, map.Map_DrawCenter.Y); y < paper.Height; y += size)
    batch.Draw(Game1::square, {paper.X, paper.Y + y, paper.Width, 2}, Line);
}

void drawRaze(SpriteBatch& batch, Vector2 at, float scale) {
  // The order counts: the cell at 864 is laid over the one at 880.
  for (int x : {880, 864})
    batch.Draw(Game1::playersprite, {.at = at, .cell = {x, 0, 16, 16}, .origin = {8, 9}, .scale = scale});
}

// The way that the balloon would take: an arc of dots, which run on.
void drawFlight(SpriteBatch& batch, Vector2 from, Vector2 to, float phase) {
  constexpr float Step = 18;
  const float length = Vector2::Distance(from, to);
  // The phase shifts all dots by a part of one step. When it falls from nearly 1 back to 0, each
  // dot stands where its neighbour was, so the row seems to run on without a jump. The row begins
  // at least 36 pixels from her and ends 40 short of the goal; for a shorter way the loop doesn't
  // run, so a length of 0 is never divided by.
  for (float along = (2 + phase) * Step; along < length - 40; along += Step) {
    const float part = along / length;
    // The product part * (1 - part) is 0 at both ends and 0.25 halfway, so the arc rises to 0.225
    // of the length: 90 pixels for a way of 400.
    const Vector2 at = from + (to - from) * part - Vector2{0, length * 0.9f * part * (1 - part)};
    // A long arc is flattened at 160, so that it doesn't climb into the title.
    const int x = toInt(at.X), y = std::max(toInt(at.Y), 160);
    batch.Draw(Game1::square, {x - 5, y - 5, 10, 10}, Paper);
    batch.Draw(Game1::square, {x - 3, y - 3, 6, 6}, {178, 42, 48});
  }
}

// On a slip of paper below the place that it names; above it at the lower edge, and where it would hide Raze.
void writePlace(SpriteBatch& batch, std::string_view name, Vector2 at, Vector2 heroine) {
  const std::string words = TranslationLibrary::translate(name);
  const SpriteFont* font = parchment::bodyFont();
  const int width = toInt(font->MeasureString(words).X) + 32;
  // The slip is centred on the place but kept between 212 and 1076 on the screen. The bounds stay
  // in order as long as it is no wider than 864.
  const int x = std::clamp(toInt(at.X) - width / 2, 212, 1076 - width);
  // The upper edge is 66 below the place, or 82 above it if the slip has to change sides; with its
  // height of 40 it then ends 42 above.
  int y = toInt(at.Y) + 66;
  const bool hidesHer =
      Rectangle{x - 16, y - 16, width + 32, 72}.Contains(Point{toInt(heroine.X), toInt(heroine.Y)});
  // Near the upper edge, at 232 or less, the slip stays below even if it hides her, as there is no
  // room for it above.
  if (at.Y > 520 || (hidesHer && at.Y > 232)) y = toInt(at.Y) - 82;
  drawTextBox(batch, {224, 920}, 4, {x, y, width, 40});
  batch.DrawString(font, words,
                   {.at = {x + 16, y + (Game1::Language == Japanese ? 6 : 12)}, .colour = {84, 51, 23}});
}

}  // namespace pauseMap

void PauseScreen::prepareMap() {
  // Inside PauseScreen the bare name Map means the page, so the word class is needed to reach the
  // type.
  class Map& map = *Game1::Mapper;
  Point from = pauseMap::heroine(), to = pauseMap::objective();
  float distance = Vector2::Distance({from.X, from.Y}, {to.X, to.Y});
  // Neighbouring cells, even corner to corner at about 91 pixels, get scale 3. Two to four cells
  // in a straight line, 128 to 256 pixels, get 2, and from 320 on the whole land is shown. The
  // scale has to be set first, since centre and keepInside measure the window by it.
  map.Map_Scale = map.Map_CurrentNum != 0 ? 4 : distance < 120 ? 3 : distance < 320 ? 2 : 1;
  pauseMap::centre();
  pauseMap::keepInside();
}

void PauseScreen::updateMap() {
  class Map& map = *Game1::Mapper;
  bool land = map.Map_CurrentNum == 0;
  // The step is in pixels of the map, so it is smaller where the zoom is greatest, to keep the
  // paper from rushing past.
  int step = land ? (map.Map_Scale == 1 ? 0 : 3) : map.Map_Scale > 4 ? 2 : 4;
  map.Map_DrawCenter.X += step * (Input::PressingRight() - Input::PressingLeft());
  map.Map_DrawCenter.Y += step * (Input::PressingDown() - Input::PressingUp());
  // On the land the scale goes 1, 2, 3 and back to 1; in a dungeon 4, 2, 6 and back to 4. A new
  // scale changes what fits in the window, so the view is centred afresh and any scrolling is
  // lost.
  if (Input::A_Button_Pressed()) {
    if (land)
      map.Map_Scale = map.Map_Scale == 3 ? 1 : map.Map_Scale + 1;
    else
      map.Map_Scale = map.Map_Scale == 2 ? 6 : map.Map_Scale - 2;
    pauseMap::centre();
  }
  if (Input::B_Button_Pressed()) {
    Game1::playSoundCue("menu_switch");
    // On the land this goes to her alone, whereas centre may choose the middle between her and her
    // goal.
    if (land)
      map.Map_DrawCenter = pauseMap::heroine();
    else
      pauseMap::centre();
  }
  if (Input::C_Button_Pressed()) ClosePauseMenu();
  // This comes after all moves, so the stored centre can't run on beyond the edge while a key is
  // held, to be scrolled back later.
  pauseMap::keepInside();
}

void PauseScreen::drawMap(SpriteBatch& batch) const {
  const class Map& map = *Game1::Mapper;
  const bool isLand = map.Map_CurrentNum == 0;
  Point half = pauseMap::reach(), from = {map.Map_DrawCenter.X - half.X, map.Map_DrawCenter.Y - half.Y};
  Point to = {from.X + 2 * half.X, from.Y + 2 * half.Y + 4};
  // Beyond the country, and round a dungeon's rooms, there is only paper.
  const Rectangle paper{Left_Corner.X + 32, Left_Corner.Y + 100, 896, 512};
  batch.Draw(Game1::square, paper, pauseMap::Paper);
  if (!isLand) pauseMap::drawSquares(batch, paper);
  if (isLand) {
    // The cell is cut to what the target holds of the land, within its rim of 4 pixels. The origin
    // is taken from the cut cell, so the centre keeps its place on the screen: with a centre of
    // 209 and a half of 225, from.X goes from -16 to 4 and the origin becomes 205.
    from = {std::max(from.X, 4), std::max(from.Y, 4)};
    to = {std::min(to.X, map.Map_Size.X + 4), std::min(to.Y, map.Map_Size.Y + 4)};
  }
  batch.Draw(Game1::mapTarget, {.at = {Left_Corner.X + 482, Left_Corner.Y + 350},
                                .cell = {from.X, from.Y, to.X - from.X, to.Y - from.Y},
                                .origin = {map.Map_DrawCenter.X - from.X, map.Map_DrawCenter.Y - from.Y},
                                .scale = map.Map_Scale});
  if (isLand && map.Map_Scale == 1) {
    // The whole land leaves room beside it.
    parchment::draw(batch, {.cell = {88, 920, 39, 39}, .scale = 2}, 45, 418);
    parchment::draw(batch, {.cell = {136, 920, 40, 38}, .scale = 2}, 842, 516);
  }
  parchment::draw(batch, {.cell = {72, 650, 222, 125}, .colour = Color::White * 0.5f}, 40, 108);
}

// --- Travelling by balloon

Point PauseScreen::BallonPosition(int number) const {
  const auto* stand = pauseMap::standAt(number);
  // A stand that is on no map still gets a point, so drawTravel can mark each level in the list
  // without asking.
  return stand ? stand->at : Point{212, 48};
}

void PauseScreen::openTravelMap(bool isCalled) {
  Game1::playSoundCue("menu_select");
  // Draw and Update look at OnlySettings before the travel map, so it would hide the map if it
  // were left set.
  OnlySettings = false;
  SongCall = isCalled;
  IsPaused = ShowTeleportMap = true;
  Teleport_Selection = 0;
}

void PauseScreen::updateTravel() {
  const std::vector<std::string>& found = Game1::Globals->Teleporters_Found;
  int count = int(found.size());
  // Both flags fall together, and the volume of the sounds is set again from the player's setting.
  auto close = [this](std::string_view cue) {
    IsPaused = ShowTeleportMap = false;
    Game1::playSoundCue(cue);
    Game1::SfxCategory->SetVolume(Game1::MASTER_SFXVolume / 100);
  };
  // An empty list closes the map here, before anything is divided by count or read from the list.
  if (count == 0 || Input::P_Button_Pressed() || Input::MapButton_Pressed() || Input::B_Button_Pressed() ||
      Input::C_Button_Pressed())
    return close("menu_deselect");
  int by = (Input::PressedDown() || Input::PressedLeft()) - (Input::PressedUp() || Input::PressedRight());
  if (by != 0) {
    // drawTravel shows the marks at the chosen stand while the timer is below 600, so starting at
    // 0 makes a new choice visible at once.
    oneSecondTimer = 0;
    Game1::playSoundCue("menu_switch");
    // Adding count keeps the sum from going negative: one step back from 0 in a list of 12 gives
    // 11.
    Teleport_Selection = (Teleport_Selection + by + count) % count;
  }
  if (!Input::A_Menu_Pressed()) return;
  const std::string& goal = found[std::clamp(Teleport_Selection, 0, count - 1)];
  // Choosing the level she is in only closes the map.
  bool isHere = goal == Game1::LevelName;
  close(isHere ? "menu_deselect" : "menu_select");
  if (!isHere) travelTo(goal);
  // travelTo reads SongCall, so it is cleared only afterwards.
  SongCall = false;
}

void PauseScreen::travelTo(const std::string& level) {
  if (SongCall) {
    // The balloon comes down beside her, where no stand is to be seen.
    LevelObject& stand =
        Game1::CurrentLevel->place("BalloonStand", Game1::player->Position + Vector3{0, 0, -16});
    stand.setProperty("hideStand", "true");
    steps::BalloonStand::CallBalloon(stand);
  } else {
    // No kind is asked for here: each object of the level is handed over, and CallBalloon has to
    // cope with them all.
    for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) steps::BalloonStand::CallBalloon(*thing);
  }
  Game1::setDestination(level, doorNumber::Balloon, doorType::Travel);
}

void PauseScreen::drawTravel(SpriteBatch& batch) const {
  Vector2 corner{Left_Corner.X, Left_Corner.Y};
  auto place = [&](int stand) {
    Point at = BallonPosition(stand);
    // One unit of a stand's point is two pixels of the map, which is drawn at 1.1, hence 2.2. A
    // stand at 202 comes to 88 + 444.4 from the corner.
    return corner + Vector2{88 + 2.2f * float(at.X), 90 + 2.2f * float(at.Y)};
  };
  batch.Draw(Game1::square, {Left_Corner.X + 44, Left_Corner.Y + 98, 880, 530}, pauseMap::Paper);
  // Without the rim of the target.
  batch.Draw(Game1::mapTarget, {.at = corner + Vector2{92, 104}, .cell = {4, 4, 704, 448}, .scale = 1.1f});
  int count = int(Game1::Globals->Teleporters_Found.size());
  for (int stand = 0; stand < count; ++stand) {
    batch.Draw(Game1::masterTileset,
               {.at = place(stand), .cell = {1240, 624, 20, 20}, .origin = {10, 10}, .scale = 2});
  }
  // The picture starts at pixel 4 of the target, so the same 4 is taken from her place before it
  // is scaled like the picture.
  const Vector2 here = corner + Vector2{92, 104} + (Game1::Mapper->whereSheIs() - Vector2{4, 4}) * 1.1f;
  pauseMap::drawRaze(batch, here, 2);
  // A choice without a row in stands gets no flight, no marks and no name, though it can still be
  // travelled to.
  if (const auto* chosen = pauseMap::standAt(Teleport_Selection)) {
    const Vector2 there = place(Teleport_Selection);
    // The timer runs round at 900, which is two whole phases, so the dots don't jump when it
    // starts again.
    pauseMap::drawFlight(batch, here, there, float(oneSecondTimer % 450) / 450);
    if (oneSecondTimer < 600) {
      batch.Draw(Game1::masterTileset, {.at = there, .cell = {240, 920, 14, 10}, .origin = {7, -5}});
      pauseMap::drawRaze(batch, there, 4);
    }
    // The slip comes after the flight and both figures, as it has to lie on top of them to be
    // read.
    pauseMap::writePlace(batch, chosen->name, there, here);
  }
  drawTitle(batch, "Travel");
  batch.Draw(Game1::masterTileset, {.at = corner + Vector2{12, 52}, .cell = {1091, 656, 236, 145}});
  drawHints(batch);
}
