#include "core/player/Songs.h"

#include <algorithm>
#include <utility>

#include "core/effects/Celebration.h"
#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Steps.h"
#include "core/text/Narratorer.h"
#include "core/things/Enemy.h"
#include "core/things/LevelObject.h"
#include "core/things/Steps.h"
#include "core/ui/PauseScreen.h"
#include "core/world/Level.h"
#include "framework/Audio.h"
#include "state/Game1.h"

// Songs that do something, and what keeps them from it.
namespace songs {

constexpr int NoteTime = 25, AfterFailure = 100;
constexpr int Pause = 800, PauseBeforeExcuse = 600;
constexpr int StartWait = 500, LastNote = 1500, PlayedNoteTime = 120;
constexpr int Grandpa = 12;
constexpr float ToStand = 170;  // from further off a balloon beside her doesn't touch it

enum Excuses { BalloonIndoors = -1, HorseIndoors = -2, BalloonBusy = -3, HorseBusy = -4, NoRoom = -5 };

void raiseNote(Vector3 from) { spawn<P_MusicNote>(Game1::player->Position + from); }

// Nobody comes while the giant fights.
bool giantFights() {
  if (Game1::LevelName != "overworld-15x18.tmx") return false;
  for (Enemy* enemy : Game1::CurrentLevel->Enemies) {
    if (enemy->is("BossCyclops") && !steps::BossCyclops::IsPermaIdle(*enemy)) return true;
  }
  return false;
}

// The balloon comes down on its stand if she is near one, unless the Sky Wizard still sits there.
bool isAtBalloonStand(const Player& raze) {
  if (Game1::Globals->Engineer_State == 0) return false;
  for (const LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
    if (thing->is("BalloonStand") && Vector2::Distance(thing->PositionV2(), raze.PositionV2()) < ToStand)
      return true;
  }
  return false;
}

int recognised(const std::vector<int>& notes) {
  const auto& learned = Game1::Globals->Learned_Songs;
  for (int i = 0; i < int(std::size(all)); ++i) {
    if (std::equal(notes.begin(), notes.end(), std::begin(all[i].notes), std::end(all[i].notes)) &&
        std::find(learned.begin(), learned.end(), all[i].song) != learned.end())
      return i + 1;
  }
  return Nothing;
}

// Horse and balloon keep away from a giant who fights, and from the castle, even where its roofs lie under
// the open sky.
bool keepAway() { return giantFights() || Game1::LevelName.starts_with("castle-"); }

// The song, or why it can't do anything here.
int outcome(const Player& raze, int song) {
  bool outdoors = Game1::isOutdoors(Game1::LevelName);
  if (song == SummonBalloon) {
    if (keepAway()) return BalloonBusy;
    if (!outdoors) return BalloonIndoors;
    if (!isAtBalloonStand(raze) &&
        !raze.PositionClear({toInt(raze.Position.X) - 64, toInt(raze.Position.Z) - 100, 128, 80}, true))
      return NoRoom;
  } else if (song == CallHorse) {
    if (keepAway()) return HorseBusy;
    if (!outdoors) return HorseIndoors;
  }
  return song;
}

std::string_view tellExcuse(int excuse, bool pig) {
  switch (excuse) {
    case NoRoom:
      return "Grandpa: There wasn't enough room for the hot-air balloon to land.";
    case HorseBusy:
      return pig ? "Grandpa: The pig was currently unavailable."
                 : "Grandpa: The horse was currently unavailable.";
    case BalloonBusy:
      return "Grandpa: The magic hot-air balloon was currently unavailable.";
    case HorseIndoors:
      return pig ? "Grandpa: <B>Raze had to be outside to call the pig."
                 : "Grandpa: <B>Raze had to be outside to call the horse.";
    default:
      return "Grandpa: <B>Raze had to be outside to call the balloon.";
  }
}

// --- What a song does when it ends

void openDoors() {
  // At a lesson the scene does so, once they are in view.
  if (Game1::CutSceneController && Game1::CutSceneController->focusCam) return;
  for (LevelObject* thing : Game1::CurrentLevel->LevelObjects) {
    if (thing->is("SongDoor") && Game1::CamRect.Contains(toInt(thing->Position.X), toInt(thing->Position.Z)))
      steps::SongDoor::Unlock(*thing);
  }
  if (Game1::LevelName == "overworld-16x20.tmx" && Game1::CamRect.Contains(1216, 640))
    steps::CS_CanyonEntrance::openDoor();
}

void openBalloonMap() {
  // To a bard in need it was played for its own sake.
  if (steps::CS_BardProtect::isForBard()) return;
  Game1::Pauser->openTravelMap(!isAtBalloonStand(*Game1::player));
}

void wakeSomebody() {
  const Globaler& story = *Game1::Globals;
  const std::string& level = Game1::LevelName;
  if (level == "owlMap.tmx")
    steps::CS_Owl::wakeOwl();
  else if (level == "orrin-tavern.tmx" && story.sleepyManState == 0)
    steps::CS_SleepyTavern::wakeUp();
  else if (level == "overworld-20x22.tmx" && story.sleepyMermaidState == 0)
    steps::CS_SleepyMermaid::wakeUp();
}

}  // namespace songs

bool Player::playInstrument(GameTime time) {
  using namespace songs;
  if (!hasInstrumentOut()) {
    breakOffSong();
    return false;
  }
  HasMoved = false;
  Velocity = {};
  if (MusicWait > 0) {
    if ((MusicWait -= time.ms) <= 0) endTune();
    return true;
  }
  if (!holdsButtonOf("E_Guitar") && !holdsButtonOf("E_Accordian")) {
    ClearPlayer();
    turn(facing::Down);
    return true;
  }
  if (Timer > 0)
    Timer -= time.ms;
  else if (int note = pluck())
    addNote(note);
  pressItems(time);
  return true;
}

// The note that counts: of several at once the last.
int Player::pluck() {
  using namespace songs;
  int played = 0;
  for (const auto& string : strings) {
    if (!string.pressed()) continue;
    played = string.note;
    Frame = (Frame + 1) % 4;
    Timer = NoteTime;
    raiseNote(string.from);
    Game1::playSoundCue(ChoseGuitar ? string.guitar : string.accordion);
  }
  return played;
}

void Player::addNote(int note) {
  using namespace songs;
  if (MusicSong.size() >= 4) MusicSong.clear();
  MusicSong.push_back(note);
  if (MusicSong.size() < 4) return;
  MusicSuccessful = outcome(*this, recognised(MusicSong));
  if (MusicSuccessful == Nothing) return;
  MusicWait = MusicSuccessful > 0 ? Pause : PauseBeforeExcuse;
  if (MusicSuccessful <= 0) return;
  const Cue* music = Game1::CurrentMusic;
  const bool isHeard = music && music->IsPlaying() && !Game1::FadeMusicOut;
  const bool isFight = isHeard && music->Name.find("_Boss_") != music->Name.npos;
  fightMusic = isFight ? music->Name : "";
  Game1::SwitchBGMusic("stop", 1, 1);
}

void Player::breakOffSong() {
  if (MusicWait <= 0) return;
  MusicWait = 0;
  MusicSong.clear();
  if (MusicSuccessful <= 0) return;
  Game1::FadeMusicOut = false;  // else it would still fade, and begin anew
  bringMusicBack();
}

// That of the fight, or the level's own.
void Player::bringMusicBack() {
  if (fightMusic.empty())
    Game1::SwitchBGMusic();
  else
    Game1::SwitchBGMusic(std::exchange(fightMusic, {}), 2, 1);
}

void Player::endTune() {
  using namespace songs;
  MusicWait = 0;
  MusicSong.clear();
  if (MusicSuccessful > 0) {
    LockPosition = false;
    SongTimer = all[MusicSuccessful - 1].length;
    SongStartWait = StartWait;
    return;
  }
  Game1::Narrator->AddLine(tellExcuse(MusicSuccessful, ChosePig), Grandpa);
  ClearPlayer();
  turn(facing::Down);
  Game1::playSoundCue("menu_deselect");
  Timer = AfterFailure;
}

// The song is heard to its end before it does anything. Scenes make her play, too.
bool Player::playSong(GameTime time) {
  using namespace songs;
  if (SongTimer <= 0) return false;
  CurrentAnimation = ChoseGuitar ? Animations::Guitar : Animations::Accordian;
  bool known = MusicSuccessful >= 1 && MusicSuccessful <= int(std::size(all));
  if (SongStartWait > 0 && (SongStartWait -= time.ms) <= 0) {
    SongStartWait = 0;
    if (known) {
      const auto& song = all[MusicSuccessful - 1];
      Game1::SwitchBGMusic(ChoseGuitar ? song.guitar : song.accordion, ChoseGuitar ? 1 : 0.02f, 1);
    }
  }
  if (SongTimer > LastNote && SongStartWait == 0 && frameIsOver(time.ms, PlayedNoteTime)) {
    Timer = Game1::Next(-15, 15);
    if (Frame == 0 || (Frame == 3 && !ChoseGuitar)) {
      int string = Game1::Next(6);
      if (string < int(std::size(strings))) raiseNote(strings[string].from);
    }
    Frame = (Frame + 1) % (ChoseGuitar ? 4 : 6);
  }
  if ((SongTimer -= time.ms) > 0) return true;
  SongTimer = 0;
  ClearPlayer();
  bringMusicBack();
  switch (MusicSuccessful) {
    case OpenSesame:
      openDoors();
      break;
    case SummonBalloon:
      openBalloonMap();
      break;
    case WakeUp:
      wakeSomebody();
      break;
    case CallHorse:
      callHorse();
      break;
    case GrandpaHint:
      Game1::Globals->GrandpaSongHint();
      break;
    default:
      break;
  }
  return true;
}
