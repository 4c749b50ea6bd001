// The mine carts of the temple, from one level to the next.

#include <algorithm>
#include <optional>
#include <string>
#include <vector>

#include "core/player/Player.h"
#include "core/things/Find.h"
#include "core/things/Steps.h"
#include "framework/Parse.h"
#include "game/LevelChange.h"
#include "state/PermaListItem.h"

namespace carts {

constexpr Point ways[] = {{0, -1}, {1, 0}, {0, 1}, {-1, 0}};

Point beside(Point cell, Point way) { return {cell.X + way.X, cell.Y + way.Y}; }
int codeAt(Point cell) { return Game1::CurrentLevel->Grid_Collision.at(cell.Y, cell.X); }
bool hasRails(Point cell) { return codeAt(cell) >= ground::Track; }

bool isWalkable(Point cell) {
  const int code = codeAt(cell);
  return !ground::isWall(code) && !ground::isPit(code) && code != ground::TrackOverPit;
}

bool isEnd(Point cell) {
  int goesOn = 0;
  for (Point way : ways) goesOn += hasRails(beside(cell, way));
  return hasRails(cell) && goesOn < 2;
}

// Where she can get in: where the cart stands, or else at the nearest end of the rails that she can walk to.
std::optional<Point> stopFor(const LevelObject& cart) {
  const auto reached = Game1::CurrentLevel->cellsFrom(Level::cellOf(Game1::player->Position), isWalkable);
  const Point waits = Level::cellOf(cart.Position);
  if (std::ranges::find(reached, waits) != reached.end()) return waits;
  const auto end = std::ranges::find_if(reached, isEnd);
  return end == reached.end() ? std::nullopt : std::optional(*end);
}

}  // namespace carts

void rememberCarts() {
  const std::string& level = Game1::CurrentLevel->Name;
  eachThing("MineCart", [&](const LevelObject& cart) {
    const PermaListItem left{level, std::to_string(cart.Frame), cart.Position, cart.IDNumber};
    bool known = false;
    for (PermaListItem& item : Game1::Perma_MineCarts) {
      if (item.State != cart.IDNumber) continue;
      item = left;
      known = true;
    }
    if (!known) Game1::Perma_MineCarts.push_back(left);
  });
}

// They stand where they were last left, in whichever room of the temple.
void placeCarts() {
  if (!contains(Game1::LevelName, "temple-")) return;
  Level& level = *Game1::CurrentLevel;
  Player& player = *Game1::player;
  for (const PermaListItem& item : Game1::Perma_MineCarts) {
    if (item.LevelName == level.Name) continue;
    level.LevelObjects.removeIf(
        [&](const LevelObject* thing) { return thing->is("MineCart") && thing->IDNumber == item.State; });
  }
  for (const PermaListItem& item : Game1::Perma_MineCarts) {
    if (item.LevelName != level.Name) continue;
    int frame = 0;
    parse(item.Name, frame);
    bool found = false;
    eachThing("MineCart", [&](LevelObject& cart) {
      if (cart.IDNumber != item.State) return;
      cart.Position = item.Position;
      cart.Frame = frame;
      found = true;
    });
    if (found) continue;
    LevelObject& cart = level.place("MineCart", item.Position);
    cart.IDNumber = item.State;
    cart.Frame = frame;
  }
  if (Game1::FadeNewDoorType == doorType::MineTrack) player.InMineCart = true;
  if (!player.InMineCart) return;
  bool taken = false;  // the one she sits in
  level.LevelObjects.removeIf([&](const LevelObject* thing) {
    if (taken || !thing->is("MineCart") || thing->IDNumber != player.MineCartID) return false;
    return taken = true;
  });
}

// Nobody is cut off by a cart that waits where only a cart can go.
void bringCart() {
  if (Game1::player->InMineCart) return;
  eachThing("MineCart", [](LevelObject& cart) {
    const auto stop = carts::stopFor(cart);
    if (!stop || *stop == Level::cellOf(cart.Position)) return;
    cart.Position = Level::middleOf(stop->Y, stop->X);
    cart.Frame = carts::hasRails({stop->X, stop->Y - 1}) || carts::hasRails({stop->X, stop->Y + 1});
    eachThing("TrackJunction", [](LevelObject& junction) { steps::TrackJunction::letCartIn(junction); });
  });
}
