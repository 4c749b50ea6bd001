// What goes on in play beside the things that live in it: clocks, music, slow motion, water, rain.

#include <algorithm>

#include "core/effects/Weather.h"
#include "core/player/Player.h"
#include "core/things/LevelObject.h"
#include "core/ui/PauseScreen.h"
#include "core/world/AnimatedTile.h"
#include "core/world/Camera.h"
#include "core/world/FadeController.h"
#include "core/world/Level.h"
#include "framework/Audio.h"
#include "game/PlayState.h"
#include "state/Game1.h"
#include "state/Globaler.h"

// OneSecondTimer wraps at 900 and keeps the rest: 890 and 16 more make 906, which becomes 6. The
// part below the return is for the saving sign and rests once its alpha is used up.
void GameState_Playing::runClocks(int ms) {
  Game1::OneSecondTimer += ms;
  if (Game1::OneSecondTimer >= 900) Game1::OneSecondTimer -= 900;
  if (Game1::HalfMusicCauseSecret > 0) Game1::HalfMusicCauseSecret -= ms;
  if (Game1::ShowSavingAlpha <= 0) return;
  // The division drops the remainder: updates of 16 ms add 5 each, so the seventeenth passes 80
  // and turns the picture. The four frames go round as 0, 1, 2, 3, 0.
  Game1::ShowSavingTimer += ms / 3;
  if (Game1::ShowSavingTimer > 80) {
    Game1::ShowSavingTimer = 0;
    Game1::ShowSavingFrame = (Game1::ShowSavingFrame + 1) % 4;
  }
  Game1::ShowSavingAlpha -= 0.02f;
}

// FadeMusicVol remembers the volume last set here. This method itself only lowers it, at once;
// when no case asks for quiet, the volume is left to fadeMusic.
void GameState_Playing::setMusicLevel() {
  if (!Game1::PLAY_SFX) return;
  const Player& player = *Game1::player;
  auto lowerTo = [](float level) {
    // Music that is already quieter stays so. Without this test a change from silence to a quarter
    // would make it jump up.
    if (Game1::FadeMusicVol <= level) return;
    Game1::FadeMusicVol = level;
    Game1::MusicCategory->SetVolume(level);
  };
  bool fanfare = player.CurrentAnimation == Animations::GetItem && player.Frame > 4;
  // LoadContent sets the full volume to a hundredth of MASTER_MusicVolume, so a four-hundredth is
  // a quarter of it.
  float quarter = Game1::MASTER_MusicVolume / 400;
  // The first case that holds wins. The pause menu therefore keeps a quarter of the music even if
  // she has her instrument out, which would silence it in play.
  if (Game1::Pauser->IsPaused)
    lowerTo(quarter);
  else if (player.hasInstrumentOut() && player.SongTimer == 0)
    lowerTo(0);
  else if ((fanfare || Game1::HalfMusicCauseSecret >= 1) && !Game1::insideHouse)
    lowerTo(quarter);
  else
    Game1::fadeMusic();
}

// Adds at most one second per update and keeps the rest: 990 and 16 more make 1006, which leaves 6
// for the next second.
void GameState_Playing::countPlayTime(int ms) {
  Globaler& globals = *Game1::Globals;
  globals.TotalTimePlayed_Timer += ms;
  if (globals.TotalTimePlayed_Timer <= 1000) return;
  globals.TotalTimePlayed_Timer -= 1000;
  auto carry = [](int& from, int full, int& to) {
    if (from < full) return;
    from -= full;
    ++to;
  };
  ++globals.TotalTimePlayed_Seconds;
  // The units must be carried from small to large. At 59 minutes and 59 seconds the new second
  // fills the minute, and that one then fills the hour in the same update.
  carry(globals.TotalTimePlayed_Seconds, 60, globals.TotalTimePlayed_Minutes);
  carry(globals.TotalTimePlayed_Minutes, 60, globals.TotalTimePlayed_Hours);
  carry(globals.TotalTimePlayed_Hours, 24, globals.TotalTimePlayed_Days);
}

// While TimeDeltaTimer runs, TimeDelta sinks by 0.01 an update to about 0.3 and BandWfloat climbs
// to 0.75. Afterwards both go back, to 1 and to 0.
void GameState_Playing::rampSlowMotion(int ms) {
  if (Game1::TimeDeltaTimer < 1) {
    Game1::TimeDelta = Game1::TimeDelta < 1 ? Game1::TimeDelta + 0.01f : 1;
  } else {
    Game1::BandWfloat = Game1::BandWfloat < 0.75f ? Game1::BandWfloat + Game1::TimeDelta * 0.01f : 0.75f;
    Game1::TimeDeltaTimer -= ms;
    // The flash comes in the update that uses up the timer. The next one takes the upper branch,
    // so it is not repeated.
    if (Game1::TimeDeltaTimer <= 0)
      Game1::fadeController->flashScreen_Lights(Color::Yellow, {}, 0, 0.5f, 0.2f, true, 1);
    if (Game1::TimeDelta > 0.3f) Game1::TimeDelta -= 0.01f;
  }
  // Asked again because the timer may just have run out above; BandWfloat then begins to fall in
  // this same update.
  if (Game1::TimeDeltaTimer < 1)
    Game1::BandWfloat = Game1::BandWfloat > 0 ? Game1::BandWfloat - Game1::TimeDelta * 0.01f : 0;
}

void GameState_Playing::turnTiles(int ms) {
  // Tiles slow down with the world: at a TimeDelta of 0.5, an update of 16 ms counts as 8.
  Game1::TileTimer += toInt(Game1::TimeDelta * float(ms));
  if (Game1::TileTimer <= 200) return;
  Game1::TileTimer = 0;
  Game1::CurrentLevel->ChangeAnimTile();
}

// Where many fish, one comes back every five seconds, as long as there are fewer than five places.
void GameState_Playing::restockFish(int ms) {
  Level& level = *Game1::CurrentLevel;
  int places = int(level.FishingSpots_Positions.size());
  if (places < 4) return;
  fishingSpotTimer += ms;
  if (fishingSpotTimer <= 5000) return;
  // Reset before the count below, so a level that is full is looked at again only after another
  // five seconds.
  fishingSpotTimer = 0;
  std::vector<Vector3> taken;
  for (const LevelObject* thing : level.LevelObjects) {
    // Whole coordinates and a height of 0 make these comparable with the listed places, as
    // std::find looks for an exact match.
    if (thing->is("FishingSpot") && thing->Frame >= -9)
      taken.push_back({toInt(thing->Position.X), 0, toInt(thing->Position.Z)});
  }
  if (taken.size() >= 5) return;
  // The limit ends the search when chance keeps hitting taken places or none is free. With four of
  // five taken, a try succeeds one time in five, so thirty rarely fail.
  for (int tries = 0; tries < 30; ++tries) {
    int i = Game1::Next(places);
    Vector3 at = level.FishingSpots_Positions[i];
    if (std::find(taken.begin(), taken.end(), at) != taken.end()) continue;
    level.place("FishingSpot", at).IDNumber = level.FishingSpots_IDs[i];
    return;
  }
}

// --- The water of the sunken temple, which rises over the low ground and falls again

void GameState_Playing::moveWater() {
  if (!Game1::IsWaterLevel) return;
  if (Game1::WaterLevelUp) {
    // hasSwitchedWater lets flood and drain run once per change. The ground changes at once, while
    // WaterLevelAlpha needs some 67 updates of 0.015 to follow.
    if (!Game1::hasSwitchedWater) flood();
    if (Game1::WaterLevelAlpha < 1) Game1::WaterLevelAlpha += 0.015f;
  } else {
    if (Game1::hasSwitchedWater) drain();
    if (Game1::WaterLevelAlpha > 0) Game1::WaterLevelAlpha -= 0.015f;
  }
}

void GameState_Playing::flood() {
  Level& level = *Game1::CurrentLevel;
  Game1::hasSwitchedWater = true;
  // drain leaves its list behind, so the cells of the last flood have to go before new ones are
  // noted.
  level.underWater.clear();
  for (int row = 0; row < level.Height; ++row) {
    for (int column = 0; column < level.Width; ++column) {
      const bool floats = level.Grid_Collision.at(row, column) == ground::Platform;
      if (!level.isTidal(Level::middleOf(row, column)) || floats) continue;
      // The old code must be noted before the cell is overwritten, or drain could not bring it
      // back.
      level.underWater.push_back({row, column, level.Grid_Collision.at(row, column)});
      level.Grid_Collision.set(row, column, ground::DeepWater);
      // Next(100) gives 0 to 99, so 19 cells in 100 get a wave. Each wave starts at a random
      // frame, so that they do not move in step.
      if (Game1::Next(100) <= 80) continue;
      AnimTile& wave = level.placeScenery("Overworld/waterWave-5x3x13", {}, 4);
      wave.frame = Game1::Next(wave.totalFrames);
      wave.position = {column * 64 + Game1::Next(12, 52), row * 64 + Game1::Next(12, 52)};
      wave.zDepth += Game1::RandomFloat(1, 999, 1000);
    }
  }
  // Bridges come after the cells, or the loop above could turn their floor into deep water again.
  for (const LevelObject* thing : level.LevelObjects) {
    if (thing->is("BarrierBridge")) openBridge(*thing);
  }
  for (Enemy* enemy : level.Enemies) enemy->isInFlood = enemy->isStoppedBy(ground::DeepWater);
  if (level.Name == "revaze-pirateBoss.tmx" || level.Name == "revaze-octopus.tmx") return;
  for (int row = 3; row < level.Height - 6; ++row) {
    for (int column = 3; column < level.Width - 6; ++column) {
      // Each cell of deep water away from the edges has 3 chances in 100, and the first hit ends
      // the search. A flood thus adds one fishing spot or none.
      if (level.Grid_Collision.at(row, column) != ground::DeepWater || Game1::Next(100) < 97) continue;
      level.place("FishingSpot", {column * 64 + 32, 0, row * 64 + 32});
      return;
    }
  }
}

// While the water is up, the bridge and two cells at either end of it can be walked on.
void GameState_Playing::openBridge(const LevelObject& bridge) {
  Level& level = *Game1::CurrentLevel;
  bool across = toInt(bridge.Velocity.Z) != 0;
  int length = toInt(bridge.Size.Y) + 4;
  // It grows alike at both ends, so its middle tells where it was placed.
  float grown = (across ? bridge.Size.X : bridge.Size.Z) * 4 - float(toInt(bridge.Size.Y)) * 64;
  Point start{toInt(bridge.Position.X + (across ? grown / 2 : 0)),
              toInt(bridge.Position.Z + (across ? 0 : grown / 2))};
  // The 4 keeps a start just short of a cell's edge in the right cell: 639 gives 643 / 64 = 10,
  // not 9. A bridge across from there with a Size.Y of 3 covers columns 8 to 14, two of them
  // before it and two behind.
  int row = (start.Y + 4) / 64 - (across ? 0 : 2), column = (start.X + 4) / 64 - (across ? 2 : 0);
  int down = across ? 0 : 1, right = across ? 1 : 0;
  for (int i = 0; i < length; ++i, row += down, column += right) {
    // The grid may say DeepWater by now, so the dry code is asked of codeBelowTide. A cell can be
    // in the list twice; drain goes through it in order, and this later entry decides.
    level.underWater.push_back({row, column, level.codeBelowTide(row, column)});
    level.Grid_Collision.set(row, column, ground::Floor);
  }
}

void GameState_Playing::drain() {
  Level& level = *Game1::CurrentLevel;
  Game1::hasSwitchedWater = false;
  for (const Level::DryCell& cell : level.underWater)
    level.Grid_Collision.set(cell.row, cell.column, cell.code);
  level.removeScenery("Overworld/waterWave-5x3x13");
  for (LevelObject* thing : level.LevelObjects) {
    if (thing->is("FishingSpot")) thing->Alive = false;
  }
}

void GameState_Playing::rain() {
  // At 1, a drop falls in 7 of 10 updates; at 2 or 3, that many fall in each update. Higher values
  // bring no rain, and 0 skips the loop.
  int drops = Game1::Show_Rain == 1 ? Game1::Next(10) <= 6 : Game1::Show_Rain;
  if (drops > 3) return;
  for (int i = 0; i < drops; ++i) {
    Vector2 view = Game1::Camera->finalPosition;
    spawn<P_Rain>(Vector3{view.X + Game1::Next(-500, 2000), 600, view.Y + Game1::Next(-600, 600)});
  }
}
