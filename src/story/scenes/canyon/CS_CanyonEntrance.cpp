/*
 * Plays three scenes before the temple: the owl's riddle in goOwl, the rising of the stone door in
 * openDoor, and the owl's praise in talkToOwlAgain when the player comes out again. The
 * constructor reads the objective to decide whether the door stands and who is there, and starts
 * the last scene itself; the other two are scene steps that turn back when the story is past them.
 * Both owl scenes share the arrival, the departure and the return of the camera to her. The song
 * and the dust at the door repeat themselves until it stops colliding.
 */
#include <optional>

#include "core/effects/Celebration.h"
#include "core/effects/Dust.h"
#include "core/effects/Gibs.h"
#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/scenes/Steps.h"
#include "core/text/Say.h"
#include "core/things/Enemy.h"
#include "core/things/Find.h"
#include "core/ui/GUI.h"
#include "core/world/AnimatedTile.h"
#include "core/world/Camera.h"
#include "core/world/FadeController.h"
#include "framework/CueNames.h"
#include "state/Globaler.h"
#include "story/scenes/MessengerOwl.h"

namespace {

// The forecourt of the temple. An owl gives advice that nobody understands, a song opens the door, and when
// she comes out again the owl has more.
class CS_CanyonEntrance final : public CutScene {
 public:
  CS_CanyonEntrance() {
    const bool isShut = objective() <= Globaler::canyons_enterDungeon;
    if (isShut) placeDoorDown();
    // Nobody flies into her face while the owl speaks or she plays to the door.
    if (isShut || objective() == Globaler::canyons_talkToOwlAgain)
      Game1::CurrentLevel->Enemies.removeIf([](const Enemy* enemy) { return enemy->is("CanyonSwords"); });
    if (objective() == Globaler::canyons_talkToOwlAgain) talkToOwlAgain();
    // The person is wanted at this one objective, when the song is to be played at the door. At
    // others he is switched off, along with his collision.
    if (objective() != Globaler::canyons_enterDungeon)
      eachThing("NPC_2", [](LevelObject& person) { person.Alive = person.Collidable = false; });
  }

  // --- She comes up to the temple for the first time
  void goOwl() {
    // She may come by here again later, and the owl's first visit must not start over.
    if (objective() > Globaler::canyons_talkWithOwl) return;
    Player& player = *Game1::player;
    Game1::Gui->HideHud = player.RemovePlayerControls = true;
    player.turn(facing::Left);
    focusCameraOnTarget(Forecourt, 2);
    // Both delays count from here, so the story is already being told when she walks up.
    after(1, &CS_CanyonEntrance::tellOfTemple);
    after(2.5f, &CS_CanyonEntrance::walksUp);
  }

  void talkResponce() {
    says("Owl: Good! Whoever is confused has begun to think. Look back, and see how far you have come.",
         &CS_CanyonEntrance::flyAway);
  }

  // --- The song has been heard before the door
  void openDoor() {
    // Past this objective the constructor places no door, and the steps below use it without
    // asking.
    if (objective() > Globaler::canyons_enterDungeon || !door) return;
    Game1::Gui->HideHud = Game1::player->RemovePlayerControls = true;
    Game1::player->Direction = facing::Up;
    eachThing("NPC_2", [this](LevelObject& bard) { turnPerson(bard, door->getPosition()); });
    focusCameraOnTarget(Forecourt, 1);
    Game1::playSoundCue(cue::StatueHums);
    note = puppet("noteLight", door->getPosition());
    // A hair more than the 2.5 of the door, so that its light lies on the stone and not behind it.
    note->ForceZdepth = 2.51f;
    after(0.8f, &CS_CanyonEntrance::templeAnswers);
    after(1, &CS_CanyonEntrance::doorTrembles);
    // These times also count from the start: the temple sings, then the door trembles, and half a
    // second later it rises.
    after(1.5f, &CS_CanyonEntrance::doorRises);
  }

 private:
  static constexpr Vector2 Forecourt{1216, 716};
  static constexpr Vector3 Sky{1708, 564, 880}, Perch{920, 176, 880};  // away from the answers

  void placeDoorDown() {
    door = puppet("noteDoor", {1216, 0, 696});
    // With the door at 696 this comes to -693.5, so that place and offset add up to 2.5.
    door->Zdepth = 2.5f - door->myZ;  // part of the wall
  }

  // --- The owl
  void owlComes(void (CS_CanyonEntrance::*then)()) {
    // This has to run before anything else that uses the owl, for the other steps reach into the
    // optional without a test. Its pieces are made by the owl itself and are handed to the scene's
    // puppets here. The step given is the landing, which differs between the two visits.
    owl.emplace(Sky, Perch);
    for (Puppet* piece : owl->pieces) puppets.add(piece);
    owl->comes().then(this, then);
  }
  void owlSits() {
    Game1::player->turn(facing::Left);
    owl->lands();
  }

  void tellOfTemple() {
    narrates(12, "Grandpa: And so <B>Raze came to a stone gate that was older than any map.");
    narrates(6, "Grandpa: Great statues guarded it. They hadn't blinked for a thousand years.");
    narrates(11, "Raze: It sounds amazing!");
    narrates(1, "Zavud: I bet it's even cooler inside. Traps and skeletons and stuff.");
    narrates(12, "Grandpa: You may well be right, <D>Zavud. However...", &CS_CanyonEntrance::goWingFlap);
  }
  // Who is not in the picture comes up the road.
  void walksUp() {
    Player& player = *Game1::player;
    // If she is out of view she is put on the road first, so that she walks into the picture from
    // there; otherwise she starts where she stands.
    if (!Game1::Camera->ViewArea().Intersects(player.GetRectangle())) player.Position = {1552, 0, 1150};
    sendPlayer({1216, 0, 860}, facing::Up);
  }
  void goWingFlap() {
    for (float moment : {0.f, 1.25f})
      tweener.after(moment).then(this, [] { Game1::playSoundCue(cue::BigWingBeat); });
    owlComes(&CS_CanyonEntrance::owlLands);
  }
  void owlLands() {
    owlSits();
    after(0.5f, &CS_CanyonEntrance::owlSpeaks);
  }
  void owlSpeaks() {
    owl->hops();
    says("Owl: Hoo! So the rumors are true. Rumors seldom are.");
    says("Owl: You are the girl who set the <A>Minotaur <A>King free. And now you'd like to unset him.");
    says("Raze: Yes! Can you help me get in?");
    says("Owl: This temple is older than the land around it. The land came later, and was surprised.");
    says("Owl: Its doors have no keyhole. They yield to music, and to nothing else.");
    ask("Owl: Is a song still a song, if you have not yet heard what you already know?", "owlFirst",
        "Yes! I mean, no?", "*confused stare*");
  }

  void flyAway() { owl->leavesFor(Sky).then(this, &CS_CanyonEntrance::owlIsGone); }
  void owlIsGone() {
    // On the second visit owlPraises has already moved the story past this point, so the
    // children's remarks are left out.
    if (objective() > Globaler::canyons_headToBard) return preGoPlayer();
    narrates(11, "Raze: I like the owl. It's nice. It's a bit weird, though.");
    narrates(12, "Grandpa: Hoo hoo! Hoo- *cough* Oh ho ho! I can't think what you mean.",
             &CS_CanyonEntrance::preGoPlayer);
  }
  void preGoPlayer() { returnCamToLily(1, 0, {this, &CS_CanyonEntrance::goPlayer}); }
  void goPlayer() {
    Game1::player->Direction = facing::Down;
    Game1::Gui->HideHud = false;
    updateMap();
    // Runs after the second visit too, when the story is further on, and counts on reach not going
    // back.
    Game1::Globals->reach(Globaler::canyons_headToTown);
  }

  // --- The door
  void templeAnswers() {
    lights = puppet("templeLights", {1216, 0, 748});
    lights->Zdepth = 150;  // before the guardians
    lights->play("answer");
    sings();
  }
  // Out of the beaks of its guardians, until it is open.
  void sings() {
    // The step calls itself every 0.4 seconds. From 0.8 seconds to the end of the rise at about
    // 3.5 that makes some seven pairs of notes.
    if (!door->collide) return;
    for (float beak : {920.f, 1512.f}) spawn<P_MusicNote>(Vector3{beak, 132, 880});
    after(0.4f, &CS_CanyonEntrance::sings);
  }
  void doorTrembles() {
    Game1::playSoundCue("chestOpen");
    for (Puppet* part : {door, note})
      tweener.tween(part, 0.05f).to(part->myX, part->myX + 4).reflect().repeat(9);
    shedsDust();
  }
  void doorRises() {
    Game1::playSoundCue(cue::DoorGivesWay);
    Game1::Camera->Shake(8, 0.96f);
    // Door and light share one tween, so the light stays on the stone as it goes up.
    tweener.tween(door, 2).to(door->myY, 120).to(note->myY, 120).then(this, &CS_CanyonEntrance::doorIsUp);
  }
  // As long as it moves, crumbs fall from the lintel, and dust comes out over the step.
  void shedsDust() {
    if (!door->collide) return;
    const float x = float(Game1::Next(1180, 1252));
    // One call in three drops a crumb, while dust comes each time.
    if (Game1::Next(3) == 0)
      spawn<Giblet>(Vector3{x, 136, 764}, Vector3{0, 0, 1}, Game1::Next(2) ? 308 : 310, false);
    // The dust fans out from the middle of the door: at 1180 it drifts left with -1.2, at 1246
    // right with 1.
    spawn<P_DustWalk>(Vector3{x, 0, 764}, Vector3{(x - 1216) / 30, 0.2f, 1}, Vector3::One);
    after(0.08f, &CS_CanyonEntrance::shedsDust);
  }
  void doorIsUp() {
    Game1::playSoundCue(cue::DoorArrives);
    Game1::Camera->Shake(8, 0.96f);
    // Opens the way, and at the same time ends sings and shedsDust, which look at this flag before
    // they go on.
    door->collide = false;
    for (Puppet* light : {note, lights})
      tweener.tween(light, 0.7f).to(light->Alpha, 0).to(light->lightingAlpha, 0);
    after(0.75f, &CS_CanyonEntrance::looksBack);
  }
  void looksBack() { returnCamToLily(1, 0, {this, &CS_CanyonEntrance::enterDungeon}); }
  void enterDungeon() {
    Game1::player->Direction = facing::Down;
    Game1::Gui->HideHud = false;
    // Recorded at the very end. Whoever leaves sooner finds the door shut again.
    Game1::Globals->reach(Globaler::canyons_headToVulture);
  }

  // --- She has the key piece of the temple
  void talkToOwlAgain() {
    Game1::fadeController->flashScreen(Color::Black, {}, 1, 0, 0.5f);
    // No time for the camera move, so it jumps, and the black flash hides the jump as well as her
    // being set down in the doorway.
    focusCameraOnTarget(Forecourt, 0);
    Game1::player->Position = {1220, 0, 700};
    sendPlayer({1220, 0, 860}, facing::Left);
    after(1, &CS_CanyonEntrance::owlReturns);
  }
  void owlReturns() {
    Game1::playSoundCue(cue::BigWingBeat);
    owlComes(&CS_CanyonEntrance::owlPraises);
  }
  void owlPraises() {
    owlSits();
    says("Owl: Hoo! You went in with nothing, and came out with a <R>Key <R>Piece. That is the right order.");
    says(
        "Owl: The last one lies to the <R>Northeast, in the <P>Periwinkle <P>Woods. It's dark there at "
        "noon.");
    says(
        "Owl: The <P>Great <P>Owl expects you. He knows all about your broken key. He knows all about mine, "
        "too.");
    says("Owl: Farewell! Or well met. I always mix those up.", &CS_CanyonEntrance::flyAway);
    // This doesn't wait for the lines above to be read. It must be done before the owl has flown,
    // because owlIsGone tells the visits apart by it.
    Game1::Globals->reach(Globaler::dark_headToConstruction);
  }

  Puppet* door = nullptr;
  Puppet *note = nullptr, *lights = nullptr;  // how the one on the door shines, and the front round it
  std::optional<MessengerOwl> owl;
};

SCENE(CS_CanyonEntrance);

}  // namespace

SCENE_STEP(CS_CanyonEntrance, goOwl);
SCENE_STEP(CS_CanyonEntrance, talkResponce);
SCENE_STEP(CS_CanyonEntrance, openDoor);
