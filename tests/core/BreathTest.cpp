/*
 * Steps a Breath through updates of 16 and examines the draw calls into which it cuts a figure's
 * cell. The first test checks where the parts lie while he stands still, and that nothing is cut
 * while he moves. The second catches a blink of an actor with lids(), then lets hasInk() compare
 * the sheet's pixels under the lid with those the lid is made of.
 */
#include <algorithm>
#include <utility>

#include "Test.h"
#include "core/scenes/Actors.h"
#include "core/things/Breath.h"
#include "platform/Files.h"
#include "platform/Picture.h"

TEST(WhoBreathesKeepsHisFeetOnTheGround) {
  Breath breath(0.5f);
  const DrawCall whole{.cell = {256, 0, 32, 32}, .origin = {16, 22}};
  // An origin counts down from a part's own top edge, so the top lies at minus the origin: whole
  // reaches from -22 to -22 + 32 = 10.
  const auto top = [](const DrawCall& part) { return -part.origin.Y; };
  const auto foot = [&](const DrawCall& part) { return top(part) + float(part.cell.Height); };
  int sunk = 0, upright = 0;
  for (int update = 0; update < 360; ++update) {
    breath.Update(16, {});
    const std::vector<DrawCall> parts = breath.parts(whole);
    const bool isSunk = top(parts[0]) > top(whole);
    ++(isSunk ? sunk : upright);
    // isSunk doubles as an index: upright, he stands on parts[0]; sunk, his legs are parts[1].
    expect(foot(parts[isSunk]), foot(whole), "feet");
    if (isSunk) expect(foot(parts[0]), top(parts[1]), "no gap at the hips");
  }
  expect(sunk > 60 && upright > sunk, true, "now and then");
  for (int update = 0; update < 360; ++update) {
    breath.Update(16, {float(update), 0, 0});
    expect(breath.parts(whole).size(), size_t(1), "not while he walks");
  }
}

namespace {

// What of a cell is drawn over his eyes as he blinks, and where. Nothing if he doesn't.
std::pair<Rectangle, Rectangle> lids(const std::string& who, Rectangle cell) {
  Breath breath(0, who);
  for (int update = 0; update < 90; ++update) {
    breath.Update(16, {});
    const std::vector<DrawCall> parts = breath.parts({.cell = cell});
    if (parts.size() < 2 || parts[1].cell.Height != 1) continue;
    Rectangle eyes = parts[1].cell;
    // The lid lies -origin.Y below the top of the cell: with cell.Y 64 and origin.Y -12 it covers
    // row 76 of the sheet.
    eyes.Y = cell.Y - toInt(parts[1].origin.Y);
    return {parts[1].cell, eyes};
  }
  return {};
}

// Reads the top line of the rectangle. A pixel is ink if even its brightest channel is below 64:
// (60, 60, 60) is, (60, 60, 90) is not.
bool hasInk(Picture& sheet, Rectangle row) {
  bool found = false;
  for (int x = row.X; x < row.Right(); ++x)
    found |= *std::max_element(sheet.at(x, row.Y), sheet.at(x, row.Y) + 3) < 64;
  return found;
}

}  // namespace

// Whoever is drawn anew may have his eyes elsewhere.
TEST(LidsCloseOverTheEyes) {
  std::vector<std::string> names{"lily", "zavud", "zavudSword", "grandpa", "mayor", "bard"};
  for (int person = 2; person <= 80; ++person) names.push_back("npc" + std::to_string(person));
  int blinks = 0;
  for (const std::string& name : names) {
    const Actor& actor = *findActor(name);
    const bool isTownsperson = actor.name == "npc";
    const std::string path = isTownsperson         ? "NPC"
                             : actor.sheet.empty() ? "player"
                                                   : "CutScenes/" + std::string(actor.sheet);
    std::string error;
    Picture sheet =
        Picture::decode(Files::read(Files::contentFolder() + "/Sprites/" + path + ".png").value(), error);
    for (const Puppet_Animation& pose : actor.animations) {
      const Point size = actor.FrameSize;
      const auto [skin, eyes] =
          lids(name, {pose.FrameOrder.back() * size.X, pose.Row * size.Y, size.X, size.Y});
      // An empty rectangle means that no blink came within the 90 updates.
      if (skin.Width == 0 || (isTownsperson && pose.Name != "idleDown")) continue;
      expect(hasInk(sheet, eyes), true, name + " has eyes, " + std::string(pose.Name));
      expect(hasInk(sheet, skin), false, name + " has lids, " + std::string(pose.Name));
      ++blinks;
    }
  }
  // Poses are counted, not people. Without this the test would also pass if nobody ever blinked.
  expect(blinks > 80, true, "most do");
}
