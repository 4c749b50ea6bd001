/*
 * A pad that opens and glows while she stands on it, and shuts after she leaves. onCollision
 * refills the countdown in active, and Update spends it: above zero it runs open, which offers her
 * the button, moves the frames on and brightens the light; at zero it runs close. Apart from this,
 * coming near records in Globals how deep a portal of the dungeon she has found.
 */
#include <algorithm>

#include "core/effects/Squares.h"
#include "core/player/Player.h"
#include "core/text/Narratorer.h"
#include "core/things/LevelObject.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"
#include "state/Globaler.h"

namespace {

// A pad that takes her to its partner deeper in a dungeon, or back to the entrance.
class Portal final : public LevelObject {
 public:
  explicit Portal(Vector3 at) : LevelObject("Portal", at) {
    Size = {20, 0, 20};
    Center = {16, 13};
    Collidable = true;
  }

  bool isPassedOver() const override { return true; }
  void onCollision(Axis, Player& player) override {
    if (Player::portalFrom(Game1::LevelName).empty() ||
        !GetRectangle().Contains(toInt(player.Position.X), toInt(player.Position.Z)))
      return;
    // Zero means that the pad was at rest, so the orb, the sound and the note of this level come
    // once for each stay, not on every contact.
    if (active == 0) {
      Game1::Globals->LastPortalLevel = Game1::LevelName;
      Game1::makeLightOrb(Position + Vector3{0, 0, 20}, 10, 0.5f, 0, 4);
      Game1::playSoundCue(cue::PortalOpens);
    }
    active = 3;
    // She is raised to 4 at least; if she is higher already, her height and speed are left alone.
    if (player.Position.Y >= 4) return;
    player.Position.Y = 4;
    player.Velocity.Y = 0;
  }

  void Update(GameTime time) override {
    if (!hasBeenFound && GetDistanceToPlayer() < 150) beFound();
    // Holds the pad open for as long as she is teleporting.
    if (Game1::player->CurrentAnimation == Animations::Teleport) active = 3;
    if (active > 0)
      open(time.ms);
    else
      close(time.ms);
  }

  void Draw(SpriteBatch& batch) override {
    batch.Draw(
        Sprite,
        {.at = lying(Position), .cell = {32 * Frame, 0, 32, 27}, .origin = Center, .depth = Zdepth + 6});
  }

  void Draw_Lights(SpriteBatch& batch) override {
    batch.Draw(Game1::masterTileset, {.at = lying(Position),
                                      .cell = {985, 304, 39, 158},
                                      .colour = Color::White * std::max(0.f, lightAlpha - 0.05f),
                                      .origin = {19, 144}});
    batch.Draw(Game1::masterTileset, {.at = lying(Position),
                                      .cell = {928, 304, 57, 107},
                                      .colour = Color::White * lightAlpha,
                                      .origin = {28, 90}});
  }

 private:
  static constexpr int Open = 5;

  void beFound() {
    static constexpr struct {
      std::string_view level;
      int Globaler::*dungeon;
      int found;
    } Deeper[] = {{"temple-8.tmx", &Globaler::Portal_Temple, 2},
                  {"temple-19.tmx", &Globaler::Portal_Temple, 3},
                  {"mansion-9.tmx", &Globaler::Portal_Mansion, 2},
                  {"mansion-24.tmx", &Globaler::Portal_Mansion, 3},
                  {"castle-16.tmx", &Globaler::Portal_Castle, 2}};
    // Set even if no row fits, so the table is searched only once.
    hasBeenFound = true;
    for (const auto& portal : Deeper) {
      int& found = Game1::Globals->*portal.dungeon;
      // A portal nearer the entrance can't lower the count: with 3 from temple-19, coming near the
      // one in temple-8 leaves it at 3.
      if (portal.level == Game1::LevelName) found = std::max(found, portal.found);
    }
  }

  void open(int ms) {
    // Narration stops the countdown, so the pad stays open as long as lines remain.
    if (Game1::Narrator->DLines.empty()) --active;
    if (Game1::player->canHandle()) Game1::player->ShowPortalButton = true;
    Timer += ms;
    if (Timer < 81) return;
    Timer = 0;
    Frame = std::min(Frame + 1, Open);
    const int across = 2 * toInt(Size.X), deep = 2 * toInt(Size.Z);
    risingMote(Position + Vector3{Game1::Next(-across, across), 0, Game1::Next(-deep, deep)}, Color::White);
    // Grows by 0.002 with each step of 81 ms or more, so it takes about 100 steps to reach 0.2;
    // close lowers it on every update instead.
    if (lightAlpha < 0.2f) lightAlpha += 0.002f;
  }

  void close(int ms) {
    if (Frame > 0 && (Timer += ms) > 80) {
      Timer = 0;
      --Frame;
    }
    if (lightAlpha > 0) lightAlpha -= 0.001f;
  }

  int active = 0;  // updates for which it still counts as stepped on
  float lightAlpha = 0;
  bool hasBeenFound = false;
};

OBJECT_KIND(Portal);

}  // namespace
