/*
 * Plays out the heroine's death, one update at a time, as a small state machine over Frame, Timer,
 * DeathRegening and CanResurrectState. lieDead picks the stage: collapse counts Frame up to 5, and
 * then either an ending is told and GameOverReset follows it, or drinkDeathAway leads to
 * Ressurection. From there regenerate counts Frame down again to 0 and gives her back to the
 * player. Between stages everything waits until the narrator has no lines left.
 */
#include <algorithm>
#include <array>

#include "core/effects/Bursts.h"
#include "core/effects/Revival.h"
#include "core/player/Player.h"
#include "core/player/Traces.h"
#include "core/text/Narratorer.h"
#include "core/things/Enemy.h"
#include "core/ui/GUI.h"
#include "core/world/Camera.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "state/Game1.h"
#include "state/Globaler.h"

// She falls, and either grandfather thinks of a better ending, or a potion brings her back.
namespace dying {

constexpr int FallTime = 100, OnTheGround = 5;
constexpr int RevivalTime = 80;
constexpr int Grandpa = 12, Zavud = 1, Raze = 11;  // where they sit round the fire

// The last line is kept apart because it alone carries a speaker's seat and the action that
// follows the story. Slots of `before` that an entry leaves out are empty views, which collapse
// skips.
struct Ending {
  std::array<std::string_view, 2> before;
  std::string_view last;
  int speaker;
};

// The draw in collapse takes its range from std::size, so a new entry takes part without any other
// change.
constexpr Ending endings[] = {
    {{"Raze: Grandpa, wake up! The story can't end there!"},
     "Grandpa: Zzzzzz... *snort* Oh! Sorry, kids. Now, where was I?",
     Grandpa},
    {{"Grandpa: And that's where the story would end if this were a school night!"},
     "Zavud: Nooo, don't even say the s-word! What really happened next, Grandpa?",
     Zavud},
    {{"Zavud: And Zavud lived happily ever after as the coolest fighter in the land!",
      "Raze: What?! NO WAY!"},
     "Grandpa: Oh ho ho! Just playing a trick on you, kiddo.",
     Grandpa},
    {{}, "Grandpa: Oops! I forgot that Raze didn't have a <R>Rejuvenation <R>Potion in her belly.", Grandpa},
    {{"Grandpa: Now a ghost, Raze went to live in the dark woods with the other spirits! OoOoh!"},
     "Raze: Yeah right, Grandpa! Tell us what really happened next!",
     Raze},
    {{}, "Grandpa: OUCH! A fire ember landed on my nose. OK, where were we...", Grandpa},
    {{"Grandpa: Didn't expect a tragic twist ending like that, did ya? Oh ho ho!"},
     "Zavud: You're not fooling anyone, Grandpa. We've got all night to hear the real ending!",
     Zavud},
    {{"Grandpa: *grumble* Ooooh, one sec, kiddos. My bottom is numb from sitting on this log..."},
     "Zavud: Hurry, Grandpa! I wanna know what really happened next!",
     Zavud},
    {{"Grandpa: Eh? Oh, sorry, kids. The campfire flames brought me memories of the old country..."},
     "Grandpa: *wipes tear* OK, where was I...",
     Grandpa},
    {{"Raze: Nice try, Grandpa, but we're not going to bed until we get the real ending!"},
     "Grandpa: Oh ho ho! You can't blame an old man for trying!",
     Grandpa}};

constexpr std::string_view ofTheSword[] = {
    "Raze: What's the deal, Grandpa? That sword looks so cool!",
    "Zavud: Is <B>Raze too wimpy to have it or what?",
    "Grandpa: Oh ho ho, precisely! You see...",
    "Grandpa: Great swords are forged by masterly smiths. Others passed down as ancestral gifts.",
    "Grandpa: But there is a blade that commands its own fate. Will the <B>King's <B>Sword choose you...",
    "Grandpa: ...Or does bitter death await?",
    "Raze / Zavud: *gasp!*"};
constexpr std::string_view swordsMoral =
    "Grandpa: It takes great heart to resist the mighty weapon's test. <B>Raze isn't ready... yet!";

}  // namespace dying

// True means that death has taken this update; any animation but Die returns false before anything
// is touched.
bool Player::lieDead(GameTime time) {
  using namespace dying;
  if (CurrentAnimation != Animations::Die) return false;
  // Both tweeners run ahead of the narrator check, so that movements under way go on while the
  // text is read.
  tweener.Update(time.seconds);
  shieldTweener.Update(time.seconds);
  // Without this wait drinkDeathAway would run again on the next update and bring the flower while
  // its lines are still being told.
  if (!Game1::Narrator->DLines.empty()) return true;
  // This has to be asked before Frame: on the way back Frame drops below 5, and collapse would
  // make her fall again.
  if (DeathRegening)
    regenerate(time);
  else if (Frame < OnTheGround)
    collapse(time);
  else if (CanResurrectState > 0)
    drinkDeathAway();
  return true;
}

void Player::collapse(GameTime time) {
  using namespace dying;
  bool comesBack = CanResurrectState > 0;
  if (!frameIsOver(time.ms, FallTime)) return;
  // Five steps of 100 ms make the fall, about half a second; the sound belongs to the first, when
  // Frame goes from 0 to 1.
  if (Frame++ == 0) {
    Game1::playSoundCue("death_3");
    if (!comesBack) Game1::SwitchBGMusic("KM2_GameOver", 0.02f, 1);
  }
  if (Frame == 3) {
    const bool floats = ground::isWater(groundBelow());
    Game1::playSoundCue(floats ? cue::Plip : "land");
    if (floats)
      traces::splash(Position, {});
    else
      Game1::makeLandDust(Position + Vector3{Direction == facing::Left ? -24 : 24, 0, 0}, facing::Up);
  }
  // Reached with Frame at 5 just once, since lieDead then stops calling collapse. If she comes
  // back, nothing is told here and the next update goes to drinkDeathAway.
  if (Frame < OnTheGround || comesBack) return;
  Action goesOn(this, &Player::GameOverReset);
  // Whichever story is told, its last line carries goesOn, and so GameOverReset.
  if (pullingSwordDeath && tellOfKingsSword(goesOn)) return;
  const Ending& ending = endings[Game1::Next(std::size(endings))];
  for (std::string_view line : ending.before) {
    if (!line.empty()) Game1::Narrator->AddLine(line);
  }
  Game1::Narrator->AddLine(ending.last, ending.speaker, goesOn);
}

// Once in a game: after that the sword needs no introduction.
bool Player::tellOfKingsSword(Action then) {
  // A reference, so that clearing it below changes the global state and not a copy.
  bool& first = Game1::Globals->First_SwordPull;
  if (!first) return false;
  first = false;
  for (std::string_view line : dying::ofTheSword) Game1::Narrator->AddLine(line);
  Game1::Narrator->AddLine(dying::swordsMoral, dying::Grandpa, then);
  return true;
}

// The first time somebody has to say what happens.
void Player::drinkDeathAway() {
  using namespace dying;
  bool& first = Game1::Globals->First_Ressurection;
  // Each return after a story leaves the state as it was, so lieDead calls again when the lines
  // are gone. With both flags set she hears of the sword, then of the potion, and the third call
  // revives her. The empty action is enough, because lieDead carries on by itself.
  if (pullingSwordDeath && tellOfKingsSword({})) return;
  if (!first) return Ressurection();
  first = false;
  Game1::Narrator->AddLine(
      "Grandpa: It seemed like <B>Raze's adventure was over until the <R>Rejuvenation <R>Potion activated!",
      Grandpa);
}

// Spends the revival and hands the following updates to regenerate. The flower is kept in Game1 so
// that regenerate can end it.
void Player::Ressurection() {
  Ref<GameOverFlower> flower =
      new GameOverFlower(Position + Vector3{Direction == facing::Left ? -16 : 16, 0, 0});
  Game1::rflower = flower;
  flower->RunAnimation();
  DeathRegening = true;
  Timer = -3000;  // the flower wakes her sooner
  CanResurrectState = 0;
}

void Player::regenerate(GameTime time) {
  // Timer counts up from -3000: at 16 ms an update that is 188 updates, unless something raises it
  // earlier.
  if (Timer < 0) {
    Timer += time.ms;
    return;
  }
  if (!frameIsOver(time.ms, dying::RevivalTime)) return;
  // The cap is 12 for a MaxHealth of 24, but 6 for one of 20. These small gains only show during
  // the rise, as both values are filled up at its end.
  if (Health < (MaxHealth > 20 ? 12 : 6)) ++Health;
  Energy = std::min(Energy + 5, MaxEnergy);
  // From 5 this takes five steps of 80 ms; the rest runs once, on the step that reaches 0.
  if (--Frame > 0) return;

  Game1::GameOver = false;
  Game1::GameOver_Alpha = 0;
  Game1::rflower->Alive = false;  // or its last sparks would rise as she falls again
  RemovePlayerControls = DeathRegening = false;
  ClearPlayer();
  DamageTimer = 800;
  Health = MaxHealth;
  Energy = MaxEnergy;
  // The rectangle's Y stands for Z on the ground. With her at X 1000, Z 1000 it covers X from 700
  // to 1400 and Z from 700 to 1300.
  Rectangle around{toInt(Position.X) - 300, toInt(Position.Z) - 300, 700, 600};
  for (Enemy* enemy : Game1::CurrentLevel->Enemies) {
    if (around.Contains(toInt(enemy->Position.X), toInt(enemy->Position.Z)))
      enemy->UnavoidableDamage(Position, 1, 10);
  }
  for (float delay : {0.f, 0.1f, 0.2f}) spawn<Shockwave>(Position, delay, 25, 0);
  Game1::Camera->Shake(4, 0.99f);
}

// The story goes on where the level began.
void Player::GameOverReset() {
  if (Game1::LevelName == "colosseum.tmx") {
    Game1::setDestination("colosseum-interior.tmx", 2);
    EnteringDoorDirection = facing::Down;
    int& tournament = Game1::Globals->Colosseum_State;
    // A state of 7 goes to 4, and so does a 2, while 10 and above are kept.
    if (tournament < 10) tournament = 4;  // a champion stays one
  }
  Game1::FadeOut = true;
  Game1::FadeAlpha = 0;
  Game1::Gui->HideHud = true;
  Died = true;
  Energy = MaxEnergy;
}
