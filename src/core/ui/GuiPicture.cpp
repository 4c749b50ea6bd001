// What the heads-up display looks like.

#include <algorithm>

#include "core/player/Player.h"
#include "core/text/Dialoguer.h"
#include "core/text/TextBox.h"
#include "core/ui/Buttons.h"
#include "core/ui/GUI.h"
#include "framework/Font.h"
#include "framework/Input.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"
#include "state/Globaler.h"

void GUI::Draw(SpriteBatch& batch) {
  if (Game1::isEditing() || Game1::SHOWCOLL != 0) return;
  const Player& player = *Game1::player;
  drawHearts(batch);
  if (NewHeartShow) drawNewHeart(batch);
  // The column below the hearts.
  int top = player.MaxHealth > 20 || (NewHeartShow && player.MaxHealth == 20) ? 128 : 84;
  drawEnergy(batch, top);
  if (player.CanResurrectState >= 1) {
    batch.Draw(Game1::masterTileset, {.at = {resFlowerX, resFlowerY},
                                      .cell = {1088, 592, 32, 32},
                                      .colour = Color::White * (resFlowerAlpha * HudOpacity),
                                      .rotation = resFlowerRotation,
                                      .origin = {16, 16},
                                      .scale = resFlowerScale});
    top += 116;
  } else {
    top += 40;
  }
  for (int key = 0; key < player.Keys_Gold; ++key)
    drawIcon(batch, {72 + 64 * key, top + 24}, ItemList::Gold_Key);
  if (player.Keys_Gold >= 1) top += 48;
  for (const auto& ticker : gui_ticker) ticker->Draw(batch, top);
  drawButtons(batch);
  if (sheetAlpha > 0 && Game1::Dialoger->DLines.empty()) drawSheet(batch);
  if (Game1::Globals->Postal_DeliveryTimer >= -2999) drawPostalTimer(batch);
}

void GUI::drawCell(SpriteBatch& batch, Vector2 at, Rectangle cell, Vector2 origin, float scale) const {
  batch.Draw(Game1::masterTileset,
             {.at = at, .cell = cell, .colour = Color::White * HudOpacity, .origin = origin, .scale = scale});
}

void GUI::drawIcon(SpriteBatch& batch, Vector2 middle, ItemList item) const {
  drawCell(batch, middle, {32 * int(item), 592, 32, 32}, {16, 16});
}

void GUI::drawHearts(SpriteBatch& batch) const {
  const Player& player = *Game1::player;
  enum Cells { Full = 368, Half = 382, Container = 396, Flash = 410, LostLeft = 424, LostRight = 438 };
  const auto place = [](int heart) { return Vector2{36 + 44 * (heart % 10), 36 + 44 * (heart / 10)}; };
  auto draw = [&](int heart, int cell) { drawCell(batch, place(heart), {cell, 80, 10, 11}); };
  // Dark edges join them to a band, so that one can count them in front of a crowd.
  for (int heart = 0; heart < player.MaxHealth / 2; ++heart)
    for (Vector2 by : {Vector2{-4, 0}, Vector2{4, 0}, Vector2{0, -4}, Vector2{0, 4}})
      batch.Draw(
          Game1::masterTileset,
          {.at = place(heart) + by, .cell = {Container, 80, 10, 11}, .colour = Color::Black * HudOpacity});
  for (int heart = 0; heart < player.MaxHealth / 2; ++heart) draw(heart, Container);
  for (int heart = 0; heart < player.Health / 2; ++heart) draw(heart, Full);
  if (player.Health > 0 && player.Health % 2) draw(player.Health / 2, Half);
  for (size_t i = 0; i < whNumber.size(); ++i) {
    if (whFlashTime[i] % 200 > 0 && whFlashTime[i] % 200 < 100)
      draw(whNumber[i] / 2, whNumber[i] % 2 ? LostRight : LostLeft);
  }
  if (!heartsBlink()) return;
  for (int half = FlashHeartsStart; half < player.MaxHealth - 1; half += 2) draw(half / 2, Flash);
}

// It grows where the next heart will be, out of one that bursts.
void GUI::drawNewHeart(SpriteBatch& batch) const {
  int heart = Game1::player->MaxHealth / 2;
  Vector2 middle{56 + 44 * (heart % 10), 60 + 44 * (heart / 10)};
  for (int cell : {368, 410}) {
    if (cell == 410 && !heartsBlink()) continue;
    batch.Draw(Game1::masterTileset, {.at = middle,
                                      .cell = {cell, 80, 10, 11},
                                      .colour = Color::White * (HudOpacity * heart1Opacity),
                                      .origin = {5, 6},
                                      .scale = heart1Size});
    drawCell(batch, middle, {cell, 80, 10, 11}, {5, 6}, NewHeartSize);
  }
}

void GUI::drawEnergy(SpriteBatch& batch, int top) const {
  const Player& player = *Game1::player;
  int size = std::clamp(toInt((player.MaxEnergy - 80) / 10), 0, 5);  // six frames lie below each other
  int length = 48 + 4 * size;
  float full = float(4 * length);
  auto bar = [&](Texture* texture, Rectangle cell, float width, Color colour) {
    batch.Draw(texture, {.at = {40, top + 4},
                         .cell = cell,
                         .colour = colour * HudOpacity,
                         .scale = 1,
                         .stretch = {float(toInt(width)), 4}});
  };
  constexpr Rectangle energy{448, 128, 1, 9};
  auto part = [&](float amount) { return full * amount / player.MaxEnergy; };
  bar(Game1::masterTileset, energy, full, {50, 50, 50});
  bar(Game1::square, {0, 0, 1, 7}, part(player.Energy + float(player.EnergySubtraction)), Color::White);
  bar(Game1::masterTileset, energy, part(player.Energy), Color::White);
  if (FlashEnergyTimer % 200 > 100 && FlashEnergyTimer < 800)
    bar(Game1::square, {0, 0, 1, 7}, full, Color::White);
  drawCell(batch, {36, top}, {0, 914 + 10 * size, length + 5, 10});
}

void GUI::drawButtons(SpriteBatch& batch) const {
  const Player& player = *Game1::player;
  constexpr int left = Game1::ScreenWidth - 272;
  for (int button = 0; button < 3; ++button) drawCell(batch, {left + 76 * button, 40}, {400, 128, 18, 18});
  drawAction(batch, {left + 36, 68});
  for (int i = 0; i < 2; ++i) {
    if (player.Ability[i]) drawIcon(batch, {left + 112 + 76 * i, 68}, player.Ability[i]->ListType);
  }
  for (int button = 0; button < 3; ++button)
    drawButton(batch, button, {left + 42 + 76 * button, 81}, Color::White * HudOpacity);
}

// What A would do now: the sword, unless there is something to take, to open, to ride ...
void GUI::drawAction(SpriteBatch& batch, Vector2 middle) const {
  const Player& player = *Game1::player;
  enum Icons { Sword = -1, Hand, PutDown, DragUpDown, DragAcross, Throw, Talk };
  bool upright = player.Direction == facing::Up || player.Direction == facing::Down;
  int icon = Sword;
  if (player.ShowDragButton)
    icon = upright ? DragUpDown : DragAcross;
  else if (player.ShowPickUpButton)
    icon = player.HoldingBomb || player.PickedUpObject ? Sword : Hand;
  else if (player.ShowBrewButton)
    icon = Hand;
  else if (player.ShowDialogButton)
    icon = Talk;
  else if (player.ShowOpenButton || player.ShowTeleportButton)
    icon = Hand;
  else if (player.PickedUpObject)
    icon = Throw;
  else if (player.ShowMountButton || player.ShowCartJump || player.ShowPortalButton)
    icon = Hand;
  if (player.RidingHorse) icon = PutDown;
  if (icon == Throw) {
    bool moves = Input::PressingDown() || Input::PressingLeft() || Input::PressingRight() ||
                 Input::PressingUp() || player.Velocity.X != 0 || player.Velocity.Z != 0;
    if (!moves) icon = PutDown;
  }
  if ((icon == PutDown || icon == Throw) && player.HoldingBomb) icon = Sword;

  if (icon != Sword) {
    if (player.pullingSwordTimerTimer <= 300) drawCell(batch, middle, {32 * icon, 560, 32, 32}, {16, 16});
  } else if (player.SwordLevel == 3) {
    drawIcon(batch, middle, ItemList::KingSword);
  } else {
    drawIcon(batch, middle, player.SwordLevel == 2 ? ItemList::Sword : ItemList::WoodSword);
  }
}

void GUI::drawSheet(SpriteBatch& batch) const {
  constexpr int middle = Game1::ScreenWidth / 2, bottom = Game1::ScreenHeight;
  Color colour = Color::White * sheetAlpha;
  batch.Draw(
      Game1::masterTileset,
      {.at = {middle, bottom - 150}, .cell = {304, 656, 90, 39}, .colour = colour, .origin = {45, 20}});
  for (size_t i = 0; i < Game1::player->MusicSong.size(); ++i) {
    int note = Game1::player->MusicSong[i];
    batch.Draw(Game1::masterTileset, {.at = {middle - 130 + 60 * int(i), bottom - 234 + 32 * note},
                                      .cell = {389 + 11 * note, 656, 11, 11},
                                      .colour = colour,
                                      .origin = {5, 5}});
  }
}

void GUI::drawPostalTimer(SpriteBatch& batch) const {
  constexpr int middle = Game1::ScreenWidth / 2;
  drawClockPlate(batch, 184, Color::White * HudOpacity);
  drawIcon(batch, {middle - 50, 80}, ItemList::Package);
  int seconds = std::max(Game1::Globals->Postal_DeliveryTimer, 0) / 1000;
  std::string text =
      std::to_string(seconds / 60) + (seconds % 60 < 10 ? ":0" : ":") + std::to_string(seconds % 60);
  batch.DrawString(Game1::font0b, text,
                   {.at = {middle, 67}, .colour = Color::White * HudOpacity, .scale = 2});
}
