#pragma once

#include <string_view>
#include <vector>

#include "core/world/Lighting.h"
#include "framework/Values.h"
#include "game/GameState.h"

class LevelObject;
class SpriteFont;
struct RenderTarget2D;

// The running game. Every update it decides who may move: while somebody speaks, sings or looks elsewhere, a
// part of the world holds its breath.
class GameState_Playing final : public GameState {
 public:
  static GameState_Playing& GetInstance();
  void Reset() override;
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
  TouchController::Shown touchControls() const override;
  static void DrawStringCentered(SpriteBatch&, const SpriteFont*, std::string_view text, Vector2 at, Color);

 private:
  static bool cameraIsAway();
  static bool sceneLeadsHer();
  static bool isOutside(Vector3 at, float margin);  // so far beyond the level's edge that it is lost

  void updateGameOver(GameTime);
  void updateWorld(GameTime);
  void openPause();
  void updateScene(GameTime);
  void updatePlayer(GameTime);
  void updateThings(GameTime);
  void updateParticles(GameTime);
  void updateProjectiles(GameTime);
  void updateEnemies(GameTime);
  void updateCamera();

  // PlayUpkeep.cpp
  void runClocks(int ms);
  void setMusicLevel();
  void countPlayTime(int ms);
  void rampSlowMotion(int ms);
  void turnTiles(int ms);
  void restockFish(int ms);
  void moveWater();
  void flood();
  void openBridge(const LevelObject& bridge);
  void drain();
  void rain();

  // PlayPicture.cpp
  void drawPausePage(SpriteBatch&);
  void drawWorld(SpriteBatch&);
  void drawEnemiesAndShots(SpriteBatch&);
  void drawBorders(SpriteBatch&);
  void drawDarkness(SpriteBatch&);
  void light(SpriteBatch&, RenderTarget2D* into);
  void drawGrey(SpriteBatch&);
  void drawInterface(SpriteBatch&);
  void drawGameOver(SpriteBatch&);
  void drawTransition(SpriteBatch&);
  void drawSaving(SpriteBatch&);

  Lighting lighting;
  int fishingSpotTimer = 0;
  bool worldStood = false;  // already when it was last drawn
};
