#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "core/ui/Shelf.h"
#include "framework/Values.h"

class MenuSettings;
class SpriteBatch;

// The pages that Start opens.
class PauseScreen : public Shelf {
 public:
  enum Pages { Equipment, Items, Notes, Settings, Log, Map };

  PauseScreen();
  ~PauseScreen();
  void PressedPause(bool onlySettings);
  void Update(GameTime);
  void Draw(SpriteBatch&);
  void ClosePauseMenu();
  void openTravelMap(bool isCalled);  // by a song, from anywhere
  void AssignInventoryToButton(int button);
  Point BallonPosition(int stand) const;

  std::unique_ptr<MenuSettings> menuSettings;
  bool IsPaused = false;
  bool BlockSaving = false;  // in the middle of something that must not be torn apart
  Point Left_Corner;
  bool ShowTeleportMap = false;  // the balloon's map instead of the pages
  int Teleport_Selection = 0;
  int MenuOptionInt = 0;  // the page
  int InventorySelection = 0, InventoryNE_Selection = 0;
  int logInt = 0, logIntLast = 0;  // how far the log is scrolled, and how tall it is
  bool OnlySettings = false, SongCall = false;
  bool neSelecting = false;
  int neStartInt = 0;
  int NewPotionState = 0;  // 1: a recipe nobody has looked at yet, 2: seen since

 private:
  bool holdsSong = false;  // one that she was playing

  void updatePage();
  void updateEquipment();
  void updateItems();
  void updateNotes();
  void updateLog();
  void turnPage(int by);

  // PauseMap.cpp
  void prepareMap();
  void updateMap();
  void updateTravel();
  void travelTo(const std::string& level);
  void drawMap(SpriteBatch&) const;
  void drawTravel(SpriteBatch&) const;

  // PausePages.cpp
  void drawEquipment(SpriteBatch&) const;
  void drawInventory(SpriteBatch&) const;
  void drawKeyItems(SpriteBatch&) const;
  void drawProgress(SpriteBatch&) const;
  void drawItems(SpriteBatch&) const;
  void drawNotes(SpriteBatch&) const;
  void drawSongs(SpriteBatch&, float left, float width) const;
  void drawLog(SpriteBatch&) const;
  void drawTabs(SpriteBatch&) const;
  void drawHints(SpriteBatch&) const;
  void drawTitle(SpriteBatch&, std::string_view title) const;
};
