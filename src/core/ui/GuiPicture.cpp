// What the heads-up display looks like.

#include <algorithm>

#include "core/player/Player.h"
#include "core/text/Dialoguer.h"
#include "core/text/Post.h"
#include "core/text/TextBox.h"
#include "core/ui/Buttons.h"
#include "core/ui/GUI.h"
#include "framework/Font.h"
#include "framework/Input.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"
#include "state/Globaler.h"

namespace hud {

void drawCell(SpriteBatch& batch, Vector2 at, Rectangle cell, Color colour, Vector2 origin = {},
              float scale = 4) {
  batch.Draw(Game1::masterTileset,
             {.at = at, .cell = cell, .colour = colour, .origin = origin, .scale = scale});
}

// The item's number is its column in a row of cells 32 wide, so the order of ItemList has to match
// the picture.
void drawIcon(SpriteBatch& batch, Vector2 middle, ItemList item, Color colour) {
  drawCell(batch, middle, {32 * int(item), 592, 32, 32}, colour, {16, 16});
}

}  // namespace hud

// Update hands these rectangles to the panes, and the drawing takes some of its positions from
// them too. The parts at the left stack downwards: a second row of hearts moves the energy by 44,
// and the flower moves the keys by 88. With one row and no flower, energy is at 84 and the keys at
// 124; with the flower, the keys are at 212.
Rectangle GUI::place(Part part) const {
  const Player& player = *Game1::player;
  // An eleventh heart counts while it is still growing, since it is drawn in the second row before
  // MaxHealth rises.
  const bool hasTwoRows = player.MaxHealth > 20 || (NewHeartShow && player.MaxHealth == 20);
  const int energy = hasTwoRows ? 128 : 84, keys = energy + (player.CanResurrectState >= 1 ? 128 : 40);
  switch (part) {
    case Hearts:
      // Each half heart takes 22: MaxHealth 6 gives three hearts of 44. Above 20 only the height
      // grows.
      return {36, 36, 22 * std::min(player.MaxHealth, 20), energy - 40};
    case Energy:
      return {36, energy, 4 * (energyLength() + 5), 40};
    case Flower:
      if (player.CanResurrectState == 1) return {};  // it blooms before her eyes
      return {toInt(resFlowerX) - 32, toInt(resFlowerY) - 32, 64, 64};
    case Keys:
      // Without keys the height is 0, so the notices, which hang from the bottom of this
      // rectangle, move up into the room.
      return {40, keys, 64 * player.Keys_Gold, player.Keys_Gold > 0 ? 68 : 0};
    case Buttons:
      return {Game1::ScreenWidth - 272, 40, 224, 77};
    case Clock:
      return clockTag(184);
    case Sheet:
      return SongSheet;
    default:
      return {};
  }
}

// Six lengths, for 80 to 130.
int GUI::energyLength() const {
  // 100 gives 48 + 4 * 2 = 56. The clamp gives values outside the range the nearest length,
  // because drawEnergy picks its frame by it.
  return 48 + 4 * std::clamp(toInt((Game1::player->MaxEnergy - 80) / 10), 0, 5);
}

void GUI::Draw(SpriteBatch& batch) {
  if (Game1::isEditing() || Game1::SHOWCOLL != 0) return;
  const Player& player = *Game1::player;
  drawHearts(batch);
  if (NewHeartShow) drawNewHeart(batch);
  drawEnergy(batch);
  if (player.CanResurrectState >= 1)
    batch.Draw(Game1::masterTileset, {.at = {resFlowerX, resFlowerY},
                                      .cell = {1088, 592, 32, 32},
                                      .colour = colour(Flower) * resFlowerAlpha,
                                      .rotation = resFlowerRotation,
                                      .origin = {16, 16},
                                      .scale = resFlowerScale});
  const Rectangle keys = place(Keys);
  for (int key = 0; key < player.Keys_Gold; ++key)
    hud::drawIcon(batch, {keys.X + 32 + 64 * key, keys.Y + 34}, ItemList::Gold_Key, colour(Keys));
  for (const auto& ticker : gui_ticker) ticker->Draw(batch, keys.Bottom());
  drawButtons(batch);
  // Dialogue lines remove the sheet at once, even if sheetAlpha has not yet faded.
  if (sheetAlpha > 0 && Game1::Dialoger->DLines.empty()) drawSheet(batch);
  if (post::hasClock()) drawPostalTimer(batch);
}

void GUI::drawHearts(SpriteBatch& batch) const {
  const Player& player = *Game1::player;
  enum Cells { Full = 368, Half = 382, Container = 396, Flash = 410, LostLeft = 424, LostRight = 438 };
  const int hearts = player.MaxHealth / 2;
  const float visible = HudOpacity * panes[Hearts].visible();
  const auto draw = [&](int heart, int cell, Vector2 by = {}, Color colour = Color::White) {
    hud::drawCell(batch, Vector2{36 + 44 * (heart % 10), 36 + 44 * (heart / 10)} + by, {cell, 80, 10, 11},
                  colour * visible);
  };
  // Dark edges join them to a band, so that one can count them in front of a crowd. Four lie over each other.
  const Color edge = Color::Black * (visible * visible * visible);
  // All edges come before any heart: rows are 44 apart and a heart is 44 high, so an edge of the
  // second row reaches 4 into the first and would cover it. The cube makes up for the four layers
  // while the display fades: at 0.5 each has 0.125, together about 0.41, where 0.5 each would give
  // 0.94.
  for (int heart = 0; heart < hearts; ++heart)
    for (Vector2 by : {Vector2{-4, 0}, Vector2{4, 0}, Vector2{0, -4}, Vector2{0, 4}})
      draw(heart, Container, by, edge);
  for (int heart = 0; heart < hearts; ++heart) draw(heart, heart < player.Health / 2 ? Full : Container);
  // With Health 7 of 10, hearts 0 to 2 are full, 3 and 4 are empty, and the half is laid over 3.
  if (player.Health > 0 && player.Health % 2) draw(player.Health / 2, Half);
  for (size_t i = 0; i < whNumber.size(); ++i) {
    // Half heart 7 is the right side of heart 3. It shows in the first half of every 200 ms, until
    // flash drops it after 900.
    if (whFlashTime[i] % 200 > 0 && whFlashTime[i] % 200 < 100)
      draw(whNumber[i] / 2, whNumber[i] % 2 ? LostRight : LostLeft);
  }
  if (!heartsBlink()) return;
  // Counts in half hearts, two at a time: a start of 2 leaves the first heart out, 0 includes it.
  for (int half = FlashHeartsStart; half < player.MaxHealth - 1; half += 2) draw(half / 2, Flash);
}

// It grows where the next heart will be, out of one that bursts.
void GUI::drawNewHeart(SpriteBatch& batch) const {
  // MaxHealth rises only in finishNewHeart, so until then this is the index of the heart to come.
  int heart = Game1::player->MaxHealth / 2;
  // The origin {5, 6} at scale 4 is {20, 24}, so the grown heart lies on the same corner that
  // drawHearts uses and does not jump when that takes over.
  Vector2 middle{56 + 44 * (heart % 10), 60 + 44 * (heart / 10)};
  for (int cell : {368, 410}) {
    if (cell == 410 && !heartsBlink()) continue;
    batch.Draw(Game1::masterTileset, {.at = middle,
                                      .cell = {cell, 80, 10, 11},
                                      .colour = Color::White * (HudOpacity * heart1Opacity),
                                      .origin = {5, 6},
                                      .scale = heart1Size});
    hud::drawCell(batch, middle, {cell, 80, 10, 11}, Color::White * HudOpacity, {5, 6}, NewHeartSize);
  }
}

void GUI::drawEnergy(SpriteBatch& batch) const {
  const Player& player = *Game1::player;
  const int length = energyLength(), top = place(Energy).Y;
  const float full = float(4 * length), visible = HudOpacity * panes[Energy].visible();
  // Stretches a cell one pixel wide between two points. Both ends are made whole, not the length,
  // so bars that share an end meet without a gap.
  const auto bar = [&](Texture* texture, Rectangle cell, float from, float to, Color colour) {
    batch.Draw(texture, {.at = {40 + toInt(from), top + 4},
                         .cell = cell,
                         .colour = colour * visible,
                         .scale = 1,
                         .stretch = {float(toInt(to) - toInt(from)), 4}});
  };
  constexpr Rectangle energy{448, 128, 1, 9};
  const auto part = [&](float amount) { return full * amount / player.MaxEnergy; };
  const float filled = std::max(part(player.Energy), 0.f);
  bar(Game1::masterTileset, energy, filled, full, {50, 50, 50});
  // The white piece begins where the filled one ends. With MaxEnergy 100 the bar is 224 long:
  // Energy 50 fills 112, and an EnergySubtraction of 10 adds white up to 134.
  const float spent = part(player.Energy + float(player.EnergySubtraction));
  bar(Game1::square, {0, 0, 1, 7}, filled, std::max(filled, spent), Color::White);
  bar(Game1::masterTileset, energy, 0, filled, Color::White);
  if (FlashEnergyTimer % 200 > 100 && FlashEnergyTimer < 800)
    bar(Game1::square, {0, 0, 1, 7}, 0, full, Color::White);
  // The frame comes last, over the ends of the bars. Its pictures lie 10 apart, one for each
  // length: 56 is found at 914 + 20.
  hud::drawCell(batch, {36, top}, {0, 914 + 10 * (length - 48) / 4, length + 5, 10}, Color::White * visible);
}

void GUI::drawButtons(SpriteBatch& batch) const {
  const Player& player = *Game1::player;
  constexpr int left = Game1::ScreenWidth - 272;
  const Color colour = this->colour(Buttons);
  for (int button = 0; button < 3; ++button)
    hud::drawCell(batch, {left + 76 * button, 40}, {400, 128, 18, 18}, colour);
  drawAction(batch, {left + 36, 68}, colour);
  for (int i = 0; i < 2; ++i) {
    if (player.Ability[i])
      hud::drawIcon(batch, {left + 112 + 76 * i, 68}, player.Ability[i]->ListType, colour);
  }
  // Drawn after the icons, so that these do not cover the buttons.
  for (int button = 0; button < 3; ++button) drawButton(batch, button, {left + 42 + 76 * button, 81}, colour);
}

// What A would do now: the sword, unless there is something to take, to open, to ride ...
void GUI::drawAction(SpriteBatch& batch, Vector2 middle, Color colour) const {
  const Player& player = *Game1::player;
  // The order is that of the cells in the picture, which 32 * icon picks. Sword has no cell there
  // and is drawn as an item.
  enum Icons { Sword = -1, Hand, PutDown, DragUpDown, DragAcross, Throw, Talk };
  bool upright = player.Direction == facing::Up || player.Direction == facing::Down;
  // The first case that applies wins, so what she carries outranks whatever is near her. The
  // checks after the chain then overrule it.
  int icon = Sword;
  if (player.PickedUpObject)
    icon = Throw;
  else if (player.ShowDragButton)
    icon = upright ? DragUpDown : DragAcross;
  else if (player.ShowPickUpButton)
    icon = Hand;
  else if (player.ShowBrewButton)
    icon = Hand;
  else if (player.ShowDialogButton || player.ShowReadButton)
    icon = Talk;
  else if (player.ShowOpenButton || player.ShowTeleportButton)
    icon = Hand;
  else if (player.ShowMountButton || player.ShowCartJump || player.ShowPortalButton)
    icon = Hand;
  if (player.RidingHorse) icon = PutDown;
  if (icon == Throw) {
    // Throw remains only while she moves or a direction is pressed; when she stands still it
    // becomes PutDown.
    bool moves = Input::PressingDown() || Input::PressingLeft() || Input::PressingRight() ||
                 Input::PressingUp() || player.Velocity.X != 0 || player.Velocity.Z != 0;
    if (!moves) icon = PutDown;
  }
  // This check has to follow the others, since it overrules their PutDown and Throw, also the one
  // from riding.
  if ((icon == PutDown || icon == Throw) && player.HoldingBomb) icon = Sword;

  if (icon != Sword) {
    if (player.pullingSwordTimerTimer <= 300)
      hud::drawCell(batch, middle, {32 * icon, 560, 32, 32}, colour, {16, 16});
  } else if (player.SwordLevel == 3) {
    hud::drawIcon(batch, middle, ItemList::KingSword, colour);
  } else {
    hud::drawIcon(batch, middle, player.SwordLevel == 2 ? ItemList::Sword : ItemList::WoodSword, colour);
  }
}

void GUI::drawSheet(SpriteBatch& batch) const {
  constexpr int middle = Game1::ScreenWidth / 2, bottom = Game1::ScreenHeight;
  Color colour = Color::White * sheetAlpha;
  // The paper pales with its pane, but the notes below follow sheetAlpha alone and stay readable
  // on it.
  batch.Draw(Game1::masterTileset, {.at = {middle, bottom - 150},
                                    .cell = {304, 656, 90, 39},
                                    .colour = colour * panes[Sheet].visible(),
                                    .origin = {45, 20}});
  for (size_t i = 0; i < Game1::player->MusicSong.size(); ++i) {
    // The note picks both height and cell: note 2 as the third of a song lies at {middle - 10,
    // bottom - 170}, from the cell at 411.
    int note = Game1::player->MusicSong[i];
    batch.Draw(Game1::masterTileset, {.at = {middle - 130 + 60 * int(i), bottom - 234 + 32 * note},
                                      .cell = {389 + 11 * note, 656, 11, 11},
                                      .colour = colour,
                                      .origin = {5, 5}});
  }
}

void GUI::drawPostalTimer(SpriteBatch& batch) const {
  constexpr int middle = Game1::ScreenWidth / 2;
  const Color colour = this->colour(Clock);
  drawTag(batch, place(Clock), colour);
  hud::drawIcon(batch, {middle - 50, 80}, ItemList::Package, colour);
  // Milliseconds become whole seconds, rounded down and not below 0: 65000 shows 1:05, and the
  // last 999 show 0:00.
  int seconds = std::max(Game1::Globals->Postal_DeliveryTimer, 0) / 1000;
  std::string text =
      std::to_string(seconds / 60) + (seconds % 60 < 10 ? ":0" : ":") + std::to_string(seconds % 60);
  batch.DrawString(Game1::font0b, text, {.at = {middle, 67}, .colour = colour, .scale = 2});
}
