#pragma once

#include <functional>
#include <optional>

#include "Play.h"
#include "tale/Sight.h"

// The buttons and the passing of time: the only way by which the player acts on the game.
namespace tale {

// Thrown when what she was doing makes no sense any more: the level has changed, she has fallen, the errand
// is done. She looks round and begins anew, so no deed has to care about any of this.
struct Anew {};
// Thrown when there is no way on.
struct Stuck {
  std::string why;
};

void takeUp(Play&, std::function<void()> afterEachUpdate);
// From now on she reads each page of talk to its end, and tells of it before she turns it.
void readAll(std::function<void()> afterEachPage);
long now();                          // in updates
void note(const std::string& what);  // for the log, and for the last words if she gets stuck
const std::vector<std::string>& notes();
int dice(int sides);  // the player's own chance

void tick(int updates = 1);
bool waitUntil(const std::function<bool()>& isSo, int updates);
void lean(Pad::Button, bool on);
void hold(Pad::Button, int updates);
void press(Pad::Button);
void letGo();
Pad::Button buttonFor(int facing);

// These two only set the directions, for the next update.
void steer(Vector2 to, float slack = 3);
void steerToRest(Vector2 at);
void stop();
bool stepTo(Vector2 place, int updates = 90);  // straight there, whatever the ground says
void turn(int facing);
void face(Vector2 place);

bool isPlaying();  // not at the title
bool isFree();
// Reads, takes the first answers and looks on until she is free; from the title it starts the first save.
void watch();
void expectLesson(std::optional<Globaler::Songs>);  // a scene is going to wait for these notes
void playNotes(Globaler::Songs);

void equip(ItemList);  // on B, and waits for the energy to use it
bool openSettings();   // false if the menu doesn't open now
void leaveForTitle();  // from there

}  // namespace tale
