/*
 * Turns a map file into the level being played, and later adds, finds, draws and removes what
 * stands in it. load reads the file and hands it to fill, which lays the ground first, then
 * scenery and lights, then objects and enemies checked against what is remembered of the level.
 * That order matters, because objects such as bridges and platforms rewrite cells of
 * Grid_Collision. Makers set the properties from the file before Init runs. The drawing methods
 * work from the same lists and grid, comparing depths to tell what stands in front.
 */
#include "core/world/Level.h"

#include <algorithm>
#include <stdexcept>

#include "core/things/Enemy.h"
#include "core/things/LevelObject.h"
#include "core/ui/GUI.h"
#include "core/world/AnimatedTile.h"
#include "core/world/Cover.h"
#include "core/world/Fields.h"
#include "core/world/Light.h"
#include "core/world/Remembered.h"
#include "framework/Kind.h"
#include "framework/Log.h"
#include "framework/Ref.h"
#include "framework/SpriteBatch.h"
#include "platform/Files.h"
#include "state/Game1.h"

namespace {

constexpr std::string_view extension = ".tmx";
constexpr int Low = 28;  // one is seen above what is smaller

// The file is a resource of the game: no name leads out of its folder.
std::string readMap(std::string_view name) {
  constexpr size_t largest = 16 << 20;
  // The name may come with or without the extension: "cave-1.tmx" and "cave-1" both lead to
  // Maps/cave-1.xml. Whatever is thrown here is caught in load, which logs it and returns null.
  std::string base(name.substr(0, name.find(extension)));
  if (base.empty() || base.find_first_of("/\\") != base.npos) throw std::runtime_error("no such level");
  std::string error;
  auto bytes = Files::read(Files::contentFolder() + "/Maps/" + base + ".xml", &error, largest);
  if (!bytes) throw std::runtime_error(error);
  return std::move(*bytes);
}

// These values are static and outlast a level, so without this the rain or darkness of the last
// one would go on in the next. It has to run before the file's settings are read, since those
// overwrite what is set here.
void resetFlags() {
  Game1::Show_Clouds = Game1::Show_Birds = Game1::Show_Rain = Game1::Show_Fog = Game1::Show_Beams =
      Game1::Show_Butterflies = Game1::Show_Overlay = 0;
  Game1::Show_HUD = true;
  Game1::Dark_Level = 0;
  Game1::Darkness_Alpha = 0.2f;
  Game1::Gui->HideHud = false;
  Game1::Gui->HudOpacity = 1;
}

// "0,2,4": the frames in their order. Counts as an animation from two on.
template <class Picture>
void readFrameOrder(Picture& picture, std::string_view list) {
  // The loop runs while start is at most the size, so the piece after the last comma counts as
  // well: "0,2,4" gives pieces at 0, 2 and 4 and ends with start at 6. The entry is added before
  // its text is parsed, so an unreadable piece still takes its place in the order. An empty list
  // leaves one entry, and totalFrames stays as it was.
  picture.frameOrder.clear();
  for (size_t start = 0, end; start <= list.size(); start = end + 1) {
    end = std::min(list.find(',', start), list.size());
    parse(list.substr(start, end - start), picture.frameOrder.emplace_back());
  }
  if (picture.frameOrder.size() > 1) picture.totalFrames = int(picture.frameOrder.size());
}

// A value that cannot be parsed counts as false.
bool isTrue(const Placement::Property& property) {
  bool answer = false;
  return parse(property.value, answer) && answer;
}

// What scenery and lights have in common.
template <class Picture>
bool setPicture(Picture& picture, const Placement::Property& property) {
  // True means that the key has been dealt with. The callers try their own keys only after a
  // false, so a key listed here never reaches their tables.
  if (property.key == "frameOrder") {
    readFrameOrder(picture, property.value);
    return true;
  }
  return setField(property, {{"width", &picture.width},
                             {"height", &picture.height},
                             {"totalFrames", &picture.totalFrames},
                             {"fps", &picture.fps},
                             {"startFrame", &picture.frame},
                             {"pingPong", &picture.pingPong},
                             {"flickerPercent", &picture.flickerPercent},
                             {"opacity", &picture.opacity},
                             {"scale", &picture.scale},
                             {"scaleY", &picture.scaleY},
                             {"rotation", &picture.rotation},
                             {"rotationSpeed", &picture.rotationSpeed},
                             {"doesRotate", &picture.doesRotate},
                             {"flipHorizontally", &picture.flipHorizontally},
                             {"flipVertically", &picture.flipVertically}});
}

AnimTile* makeScenery(const Placement& thing) {
  constexpr float DeepDown = 40;  // below slabs and falling people
  AnimTile& tile = *AnimationsTypes::ReturnTile(thing.name);
  tile.position = {thing.x, thing.z};
  for (const auto& property : thing.properties) {
    if (property.key == "startRandom") {
      // Properties work in the order of the file: the draw uses the totalFrames known by now,
      // whether from the type, from an earlier "totalFrames" or from an earlier "frameOrder". The
      // bound is kept at 1 or more even if there are no frames.
      if (isTrue(property)) tile.frame = Game1::Next(std::max(1, tile.totalFrames));
    } else if (!setPicture(tile, property)) {
      setField(property, {{"centerX", &tile.center.X},
                          {"centerY", &tile.center.Y},
                          {"offsetX", &tile.offset.X},
                          {"offsetY", &tile.offset.Y},
                          {"collWidth", &tile.collWidth},
                          {"collHeight", &tile.collHeight},
                          {"collidable", &tile.collidable},
                          {"addzdepth", &tile.additionalZdepth},
                          {"dim", &tile.dim}});
    }
  }
  // Worked out after the properties, since "centerY" moves it. The depth is where the thing
  // touches the ground, with four units of the world to a pixel of the picture: at Y 640 with a
  // centre of 20 it is 720. A greater depth is nearer to the viewer.
  tile.zDepth = tile.sunken ? DeepDown : tile.position.Y + tile.center.Y * 4;
  return &tile;
}

Light* makeLight(const Placement& thing) {
  Light& light = *LightTypes::ReturnTile(thing.name);
  light.position = {thing.x, thing.z};
  for (const auto& property : thing.properties) {
    if (property.key == "startRandom") {
      light.startRandom = isTrue(property);
      if (!light.startRandom) continue;
      light.frame = Game1::Next(std::max(1, light.totalFrames));
      light.lightTimer = Game1::Next(std::max(1, light.pauseOn));
    } else if (!setPicture(light, property)) {
      // "x" and "y" replace the position that the placement itself gave.
      setField(property, {{"x", &light.position.X},
                          {"y", &light.position.Y},
                          {"intensity", &light.intensity},
                          {"minOpacity", &light.minOpacity},
                          {"maxOpacity", &light.maxOpacity},
                          {"pauseOn", &light.pauseOn},
                          {"pauseOff", &light.pauseOff},
                          {"fadeInSpeed", &light.fadeInSpeed},
                          {"fadeOutSpeed", &light.fadeOutSpeed},
                          {"colorR", &light.colour.R},
                          {"colorG", &light.colour.G},
                          {"colorB", &light.colour.B}});
    }
  }
  // Must come last: both the "startFrame" property and the random start write to frame, and this
  // keeps whichever of them won.
  light.startFrame = light.frame;
  return &light;
}

// A name without a kind gives something that only stands there.
LevelObject* makeObject(std::string_view kind, Vector3 at) {
  // Never null, so place and placeFromFile use the result without asking.
  LevelObject* thing = makeKind<LevelObject>(kind, at);
  return thing ? thing : Lifetime::make<LevelObject>("", at, false);
}

// Parts that are turned or see-through count neither towards an enemy's height nor as something
// that hides the heroine.
bool isBody(const DrawCall& part) { return part.rotation == 0 && part.colour.A == 255; }

// In pixels of the art. Some are a pile of small parts.
float heightOf(const Enemy& enemy) {
  // Both begin at 0, the line of the enemy's Position.Z, so a gap below a floating body counts as
  // height and an enemy without parts has none. With a scale of 4, a part drawn at that line with
  // its origin 30 down a cell of 32 reaches from 120 above to 8 below: 128 units, or 32 pixels if
  // DRAW_SCALE is 4 too.
  float top = 0, bottom = 0;
  for (const DrawCall& part : enemy.seen) {
    if (!isBody(part)) continue;
    const float above = enemy.Position.Z - part.at.Y + part.origin.Y * part.scale;
    top = std::max(top, above);
    bottom = std::min(bottom, above - float(part.cell.Height) * part.scale);
  }
  return (top - bottom) / Game1::DRAW_SCALE;
}

}  // namespace

// Grids take rows before columns, so the height comes first. The wall given to Grid_Collision is
// the answer for places beyond the edges, not the ground inside.
Level::Level(std::string name, int width, int height)
    : Name(std::move(name)),
      Width(width),
      Height(height),
      Grid_Collision(height, width, ground::Wall),
      Grid_1(height, width),
      Grid_2(height, width),
      Grid_3(height, width),
      Grid_4(height, width),
      Grid_5(height, width) {}

Level* Level::load(std::string_view name) try {
  // Reading and parsing come before Lifetime::turn, so a file that fails here leaves the present
  // level as it is. CurrentLevel and LevelName are set before fill, so whatever fill calls already
  // finds the new level there.
  LevelFile file(readMap(name));
  Lifetime::turn();
  std::string fullName(name);
  if (name.find(extension) == name.npos) fullName += extension;
  Level* level = Lifetime::make<Level>(fullName, file.collision.columns(), file.collision.rows());
  Game1::CurrentLevel = level;
  Game1::LevelName = fullName;
  level->fill(file);
  Game1::SaveLastLevelName();
  return level;
} catch (const std::exception& error) {
  Logger::LogError("level \"" + std::string(name) + "\" cannot be entered: " + error.what());
  return nullptr;
}

void Level::fill(const LevelFile& file) {
  resetFlags();
  Grid_1 = file.layers[0];
  Grid_2 = file.layers[1];
  Grid_3 = file.layers[2];
  Grid_4 = file.layers[3];
  Grid_5 = file.layers[4];
  readGround(file);
  for (const auto& thing : file.scenery) Animations.add(makeScenery(thing));
  for (const auto& thing : file.lights) {
    // This entry is no light but carries the darkness of the whole level, replacing the values
    // from resetFlags.
    if (thing.name != "DarkLevelController")
      Lights.add(makeLight(thing));
    else
      for (const auto& property : thing.properties)
        setField(property, {{"Dark_Level", &Game1::Dark_Level}, {"Darkness_Level", &Game1::Darkness_Alpha}});
  }
  Remembered remembered(*this);
  int draggables = 0;
  for (const auto& thing : file.objects) {
    if (thing.name == "LevelProperties")
      readSettings(thing);
    else
      placeFromFile(thing, remembered, draggables);
  }
  for (const auto& thing : file.enemies) placeEnemyFromFile(thing, remembered);
  populateUsingGrid();

  // The name has the last word over the ZONE of the settings: "canyon-3" ends up in the canyons
  // whatever its file says. While the things above are being placed, though, the zone from the
  // settings still holds.
  auto isOf = [this](std::string_view family) { return Name.find(family) != Name.npos; };
  if (isOf("jungles-") || isOf("revaze-") || isOf("anchor-"))
    Zone = Zones::jungles;
  else if (isOf("canyon-") || isOf("temple-"))
    Zone = Zones::canyons;
  else if (isOf("darklands-") || isOf("mansion-"))
    Zone = Zones::darklands;
}

// Bridges will lie over water and pits.
void Level::readGround(const LevelFile& file) {
  Grid_Collision = file.collision;
  // isHard keeps what the ground was in the file. Grid_Collision changes later, when a bridge
  // frees the cells below it, yet isSoil must go on answering for the original ground.
  isHard = jetties = Grid<bool>(Height, Width);
  for (int row = 0; row < Height; ++row)
    for (int column = 0; column < Width; ++column) {
      const int code = Grid_Collision.at(row, column);
      const bool isPaved = code == ground::Paving || code == ground::Jetty;
      isHard.set(row, column, isPaved || ground::isWater(code) || ground::isPit(code));
      jetties.set(row, column, code == ground::Jetty);
      // Walkers need no difference between paving and floor, so it is dropped here, after isHard
      // and jetties have noted it. A cell of code 34 becomes 0 but still is no soil.
      if (isPaved) Grid_Collision.set(row, column, ground::Floor);
    }
}

void Level::readSettings(const Placement& settings) {
  // Begins with the present zone, so settings without ZONE change nothing. Numbers outside the
  // list are clamped below: -1 becomes overworld and 9 becomes labyrinth.
  int zone = int(Zone);
  for (const auto& property : settings.properties)
    setField(property, {{"Show_Clouds", &Game1::Show_Clouds},
                        {"Show_Birds", &Game1::Show_Birds},
                        {"Show_Rain", &Game1::Show_Rain},
                        {"Show_Fog", &Game1::Show_Fog},
                        {"Show_Beams", &Game1::Show_Beams},
                        {"Show_Butterflies", &Game1::Show_Butterflies},
                        {"Show_Overlay", &Game1::Show_Overlay},
                        {"Show_HUD", &Game1::Show_HUD},
                        {"ZONE", &zone}});
  Zone = Zones(std::clamp(zone, int(Zones::overworld), int(Zones::labyrinth)));
}

void Level::set(LevelObject& thing, std::string_view key, std::string_view value) {
  const Placement::Property property{key, value};
  bool known = setField(property, {{"PositionY", &thing.Position.Y},
                                   {"SizeX", &thing.Size.X},
                                   {"SizeY", &thing.Size.Y},
                                   {"SizeZ", &thing.Size.Z},
                                   {"VelocityX", &thing.Velocity.X},
                                   {"VelocityY", &thing.Velocity.Y},
                                   {"VelocityZ", &thing.Velocity.Z},
                                   {"CenterX", &thing.Center.X},
                                   {"CenterY", &thing.Center.Y},
                                   {"IDNumber", &thing.IDNumber},
                                   {"SecondID", &thing.SecondID},
                                   {"Frame", &thing.Frame},
                                   {"Row", &thing.Row},
                                   {"Timer", &thing.Timer},
                                   {"Health", &thing.Health},
                                   {"InitNum", &thing.InitCheckNum},
                                   {"Collidable", &thing.Collidable},
                                   {"Breakable", &thing.Breakable},
                                   {"PlayerSlideOff", &thing.PlayerSlideOff}});
  // The kind is asked only about keys that the table lacks, so it cannot give a meaning of its own
  // to "Timer" or "Row". A thing without a name ignores unknown keys silently.
  if (!known && !thing.setProperty(key, value) && !thing.Name.empty())
    Logger::LogWarn(thing.Name + " does not know \"" + std::string(key) + "\"");
}

void Level::placeFromFile(const Placement& file, Remembered& remembered, int& draggables) {
  LevelObject& thing = *makeObject(file.name, {});
  thing.Position.X = file.x;
  thing.Position.Z = file.z;
  for (const auto& [key, value] : file.properties) set(thing, key, value);

  // Numbered from 1 in the order of the file, after the properties, so an IDNumber in the file is
  // overruled. Moving such things about in the file changes their numbers.
  if (thing.is("DragableGeneric")) thing.IDNumber = ++draggables;
  if (thing.is("SwitchBasic") && Name.find("revaze") != Name.npos) thing.Row = 1;
  if (thing.is("BreakAwayPlatform")) setCodeAt(thing.Position, ground::Platform);
  // The zone is known here only if LevelProperties stands earlier in the file's list of objects.
  if (thing.is("SittingBird") && Zone == Zones::labyrinth) thing.setProperty("startY", "66");

  // What is remembered is restored before Init, so Init starts from that state. Init and the
  // clearing below a bridge happen even if the thing does not stay; only its entry in LevelObjects
  // depends on the answer.
  bool stays = remembered.restore(thing);
  thing.Init();
  if (thing.is("ExtendABridge")) clearBelowBridge(thing);
  if (stays) LevelObjects.add(&thing);
}

// The ground under a bridge is free as far as it reaches: its length counts in half tiles.
void Level::clearBelowBridge(const LevelObject& bridge) {
  constexpr Point steps[] = {{0, -1}, {1, 0}, {0, 1}, {-1, 0}};  // up, right, down, left
  // A bridge keeps its direction, 1 to 4, in Velocity.X and its length in Velocity.Z. With any
  // other direction only its own cell is freed.
  int direction = toInt(bridge.Velocity.X), length = toInt(bridge.Velocity.Z);
  Point cell = cellOf(bridge.Position);
  Grid_Collision.set(cell.Y, cell.X, ground::Floor);
  if (direction < 1 || direction > 4) return;
  Point step = steps[direction - 1];
  // The first cell already covers two half tiles, so counting begins at 2. A length of 6 frees two
  // more cells, three in all, and so does 5, as an odd half takes a whole cell. It stops once the
  // last cell lies outside the map.
  for (int covered = 2; covered < length && Grid_Collision.has(cell.Y, cell.X); covered += 2) {
    cell.X += step.X;
    cell.Y += step.Y;
    Grid_Collision.set(cell.Y, cell.X, ground::Floor);
  }
}

void Level::set(Enemy& enemy, std::string_view key, std::string_view value) {
  const Placement::Property property{key, value};
  bool known = setField(property, {{"PositionY", &enemy.Position.Y},
                                   {"SizeX", &enemy.Size.X},
                                   {"SizeY", &enemy.Size.Y},
                                   {"SizeZ", &enemy.Size.Z},
                                   {"VelocityX", &enemy.Velocity.X},
                                   {"VelocityY", &enemy.Velocity.Y},
                                   {"VelocityZ", &enemy.Velocity.Z},
                                   {"AttackRadiusX", &enemy.AttackRadius.X},
                                   {"AttackRadiusY", &enemy.AttackRadius.Y},
                                   {"ChanceToSpawn", &enemy.ChanceToSpawn},
                                   {"DieOnce", &enemy.DieOnce}});
  // Unlike with objects, a key that the enemy does not know either passes without a warning.
  if (!known) enemy.setProperty(key, value);
}

void Level::placeEnemyFromFile(const Placement& file, const Remembered& remembered) {
  Enemy* made = makeKind<Enemy>(file.name, Vector3());
  if (!made) return;  // one that does nothing would keep an ambush room shut for ever
  Enemy& enemy = *made;
  enemy.Position.X = file.x;
  enemy.Position.Z = file.z;
  // Taken before the properties, so a PositionY in the file lifts the enemy but leaves its
  // StartPosition alone. That position, with the names of level and enemy, is what Perma_Enemies
  // records below.
  enemy.StartPosition = enemy.Position;
  for (const auto& [key, value] : file.properties) set(enemy, key, value);
  // While editing, memory is neither asked here nor written below, so those remembered as dead are
  // still considered for placing.
  if (!Game1::EDITING_MODE && !remembered.isAlive(enemy)) return;
  // At a chance of 100 or more no number is drawn and the enemy is sure to come.
  if (enemy.ChanceToSpawn < 100 && Game1::Next(100) > enemy.ChanceToSpawn) {
    // It stays away today, and for ever if it could die only once.
    if (enemy.DieOnce && !Game1::EDITING_MODE)
      Game1::Perma_Enemies.push_back({Name, enemy.Name, enemy.StartPosition, 0});
    return;
  }
  enemy.Init();
  Enemies.add(&enemy);
}

LevelObject& Level::place(KindName kind, Vector3 at) {
  LevelObject* thing = makeObject(kind, at);
  // Init is not called here nor in placeEnemy, whereas things from the file get it once their
  // properties are set.
  thing->SaveToMap = false;
  LevelObjects.add(thing);
  return *thing;
}

Enemy& Level::placeEnemy(KindName kind, Vector3 at) {
  Enemy* enemy = makeKind<Enemy>(kind, at);
  // The caller is promised an enemy, so an unknown kind gives a plain one here, where
  // placeEnemyFromFile leaves it out.
  if (!enemy) enemy = Lifetime::make<Enemy>("", at);
  enemy->SaveToMap = false;
  Enemies.add(enemy);
  return *enemy;
}

const LevelObject* Level::slabAt(Vector3 at, int beside) const {
  // A square with the place in its middle: 0 beside gives a single point, 8 gives 17 units each
  // way. Height is not looked at, and of several slabs the first in the list is returned.
  const Rectangle feet{toInt(at.X) - beside, toInt(at.Z) - beside, 2 * beside + 1, 2 * beside + 1};
  for (const LevelObject* thing : LevelObjects)
    if ((thing->is("MovingPlatform") || thing->is("SpinBridge")) && thing->GetRectangle().Intersects(feet))
      return thing;
  return nullptr;
}

// Many a cliff begins only half a cell below its ledge.
bool Level::isLedge(Vector3 at) const {
  // One unit wide, from half a cell north of the place down to the place itself: for Z 500 it
  // covers 468 to 500.
  const Rectangle rim{toInt(at.X), toInt(at.Z) - 32, 1, 33};
  for (const LevelObject* thing : LevelObjects)
    if (thing->is("FlipRect") && thing->IDNumber == facing::Down && thing->GetRectangle().Intersects(rim))
      return true;
  return false;
}

bool Level::hasScenery(Rectangle at) const {
  for (Rectangle scenery : Coll_Anims)
    if (scenery.Intersects(at)) return true;
  return false;
}

bool Level::isBehindScenery(Vector2 feet) const {
  constexpr float Deep = 200;  // what stands further off only hangs or towers over them
  for (const AnimTile* tile : Animations) {
    // Positive if the tile is drawn in front of the feet. With feet at 600, a depth of 700 may
    // hide them, while 800 is already too far off.
    const float before = tile->zDepth + tile->additionalZdepth - feet.Y;
    if (before > 0 && before < Deep && tile->height >= Low && tile->cover().hides(feet)) return true;
  }
  return false;
}

AnimTile& Level::placeScenery(std::string_view sheet, Vector2 at, float zDepth) {
  AnimTile* tile = AnimationsTypes::ReturnTile(sheet);
  tile->position = at;
  // The caller chooses the depth, where makeScenery works it out from the position and centre.
  tile->zDepth = zDepth;
  tile->saveToMap = false;
  Animations.add(tile);
  return *tile;
}

Light& Level::placeLight(std::string_view sheet, Vector2 at) {
  Light* light = LightTypes::ReturnTile(sheet);
  light->position = at;
  light->saveToMap = false;
  Lights.add(light);
  return *light;
}

int Level::drawHidden(SpriteBatch& batch, const Texture* sheet, const DrawCall& somebody, Color colour,
                      int hiddenFor, bool isHeroine, Rectangle top) const {
  constexpr float Surroundings = 7000;  // the depth beyond which things lie around a small level
  constexpr int Least = 16;             // what is smaller hides nobody, not even in rows or under leaves
  constexpr int Tall = 38, Broad = 18;  // more than hair is seen above and beside what is smaller
  // The wider side of the origin is taken for both, so the reach holds however the picture is
  // flipped. With the origin at 10 in a cell of 32 and a scale of 4 it is 88 to either side.
  const float aside =
      std::max(somebody.origin.X, float(somebody.cell.Width) - somebody.origin.X) * somebody.scale;
  const float above = (somebody.origin.Y + float(top.Height)) * somebody.scale;
  const bool isSmall = somebody.cell.Height < 16;
  std::vector<Cover> covers;
  // Keeps only covers that overlap the box of the figure, from its top down to the line of its
  // origin, so that drawCovered has little to go through.
  const auto add = [&](const Cover& cover) {
    const Vector2 end =
        cover.corner + Vector2{float(cover.cell.Width), float(cover.cell.Height)} * cover.scale;
    if (cover.corner.X < somebody.at.X + aside && end.X > somebody.at.X - aside &&
        cover.corner.Y < somebody.at.Y && end.Y > somebody.at.Y - above)
      covers.push_back(cover);
  };
  for (const AnimTile* tile : Animations) {
    const float depth = tile->zDepth + tile->additionalZdepth;
    if (depth > somebody.depth && depth <= Surroundings && tile->height >= Least && tile->opacity >= 1 &&
        !tile->hides && tile->rotationSpeed == 0) {
      Cover cover = tile->cover();
      cover.isLow = tile->height < Tall;
      add(cover);
    }
  }
  for (const LevelObject* object : LevelObjects) {
    for (const Cover& cover : isSmall ? object->coversBombs() : object->covers())
      if (cover.depth > somebody.depth) add(cover);
  }
  for (const Enemy* enemy : Enemies) {
    // Only the heroine is shown through enemies. A broad enemy counts at once; a narrow one has
    // its parts measured and must be tall enough.
    if (!isHeroine || !enemy->isShown() || !enemy->hidesHer ||
        (enemy->Size.X < Broad && heightOf(*enemy) < Tall))
      continue;
    for (const DrawCall& part : enemy->seen) {
      if (part.depth <= somebody.depth || !isBody(part)) continue;
      Cover cover = Cover::of(enemy->Sprite, part);
      cover.breathes = enemy->Size.X >= Broad;
      add(cover);
    }
  }
  constexpr int Unnoticed = 8, Fading = 8;
  // Nothing shows up to 8 pictures, half at 12 and all from 16 on. As the count goes on to Long,
  // which is 24, somebody who steps out and is soon hidden again stays clear for 8 pictures before
  // fading.
  const float clearness = std::clamp(float(hiddenFor - Unnoticed) / Fading, 0.f, 1.f);
  // drawCovered is called even while the clearness is 0, because its answer moves the count. The
  // caller has to keep the returned number and pass it in with the next picture.
  const bool isHidden =
      !covers.empty() && drawCovered(batch, sheet, somebody, covers, colour, clearness, isHeroine, top);
  return std::clamp(hiddenFor + (isHidden ? 1 : -1), 0, Long);
}

void Level::drawShadow(SpriteBatch& batch, const Texture* sheet, DrawCall shadow) const {
  // Trims one axis of the picture. It walks from the origin outwards, a pixel at a time, until the
  // ground under a pixel's middle is wall or open air. With 16 pixels, the origin at 8, a scale of
  // 4 and a wall 12 units to the left, pixels 5 to 7 remain on that side: start moves by 5, the
  // length is 11 and the origin becomes 3. Moving the origin keeps the rest of the shadow where it
  // was.
  const auto cut = [&](Vector3 way, int& start, int& length, float& origin) {
    const auto isFloor = [&](int pixel) {
      const float away = (float(pixel) + 0.5f - origin) * shadow.scale;
      return !ground::isWall(codeAt(Vector3{shadow.at.X, 0, shadow.at.Y} + way * away));
    };
    int first = toInt(origin), last = first;
    while (first > 0 && isFloor(first - 1)) --first;
    while (last < length && isFloor(last)) ++last;
    start += first;
    length = last - first;
    origin -= float(first);
  };
  // In a flipped picture, pixels right of the origin lie to the left in the world, so the ground
  // is tested the other way. Each axis is tested only along the line through the shadow's own
  // place, so the result stays a rectangle.
  cut({shadow.effects == SpriteEffects::None ? 1 : -1, 0, 0}, shadow.cell.X, shadow.cell.Width,
      shadow.origin.X);
  cut({0, 0, 1}, shadow.cell.Y, shadow.cell.Height, shadow.origin.Y);
  batch.Draw(sheet, shadow);
}

void Level::makeSolid(const AnimTile& tile) { Coll_Anims.add(tile.solidBox()); }

// Its box and its shadow go, too. What shares its place keeps those of its own. A light is scenery as well.
void Level::removeScenery(std::string_view sheet) {
  Lights.removeIf([&](const Light* light) { return light->name == sheet; });
  std::vector<Vector2> feet;
  Animations.removeIf([&](AnimTile* tile) {
    if (tile->name != sheet) return false;
    bool isGone = false;
    // Boxes carry no owner and are found by being equal. Only the first match goes, so another
    // tile with the same box stays solid.
    Coll_Anims.removeIf([&](const Rectangle& box) { return !isGone && (isGone = box == tile->solidBox()); });
    // A solid tile has its foot below the middle of its box, any other below its centre. The feet
    // are gathered first and the shadows removed afterwards, since Animations must not change
    // while removeIf is walking through it.
    const float middle = tile->collidable ? tile->offset.X + tile->collWidth / 2.f : tile->center.X;
    feet.push_back(tile->position + Vector2(middle, tile->center.Y) * 4);
    return true;
  });
  for (const Vector2 foot : feet) {
    bool isGone = false;
    Animations.removeIf([&](const AnimTile* tile) {
      if (isGone || !tile->name.starts_with("effects/shadow-")) return false;
      // From the shadow's middle to the foot: half the picture at four units a pixel is twice its
      // width and height. Each foot takes at most one shadow, and only one less than 12 units off
      // on both axes.
      const Vector2 off = tile->position + Vector2(tile->width * 2.f, tile->height * 2.f) - foot;
      return isGone = std::abs(off.X) < 12 && std::abs(off.Y) < 12;
    });
  }
}

void Level::sortCrowd() {
  // The bounds are in units of the world, 64 to a cell. Once isSorted is set, meetNear relies on
  // this order instead of going through the whole lists.
  enemiesByPlace.sort(Enemies, Width * 64, Height * 64);
  objectsByPlace.sort(LevelObjects, Width * 64, Height * 64);
  isSorted = true;
}

// The parts stand in the order of the codes from 2 to 9, so the two must change together. Code 8
// in row 1, column 2 takes the seventh part, the bottom right quarter, and gives x 160, y 96 and
// 32 each way. Any other code, even floor, gives the whole cell, so callers must first make sure
// that it blocks.
Rectangle Level::wallOf(int code, int row, int column) {
  constexpr struct {
    int x, y, width, height;
  } parts[] = {{0, 0, 64, 32}, {32, 0, 32, 64}, {0, 32, 64, 32},  {0, 0, 32, 64},
               {0, 0, 32, 32}, {32, 0, 32, 32}, {32, 32, 32, 32}, {0, 32, 32, 32}};
  int x = column * 64, y = row * 64;
  if (code < ground::TopHalf || code > ground::BottomLeftQuarter) return {x, y, 64, 64};
  auto part = parts[code - ground::TopHalf];
  return {x + part.x, y + part.y, part.width, part.height};
}
