/*
 * Stages what both bedroom mornings share and leaves the talk and its timing to the scenes derived
 * from it. The constructor puts Raze to bed behind a black screen; a scene then calls openEyes,
 * hopsOffBed and landsOnFloor in that order, and end last of all. Puppets stand in for everybody
 * until end gives the room back to play.
 */
#include "story/scenes/intro/Bedroom.h"

#include "core/player/Player.h"
#include "core/scenes/Puppet.h"
#include "core/things/LevelObject.h"
#include "core/world/Camera.h"
#include "core/world/FadeController.h"
#include "core/world/Level.h"
#include "framework/CueNames.h"
#include "state/Game1.h"
#include "state/SoundControl.h"

Bedroom::Bedroom(Vector3 grandmaAt) : grandma(puppet("npc7", grandmaAt)) {
  hidePlayer();
  Game1::CurrentLevel->LevelObjects.removeIf([](LevelObject* object) { return object->is("NPC_2"); });
  grandma->play("runUp");
  sleeps(*lily, *bedSheetLily);
  Game1::fadeController->flashScreen(Color::Black, {}, 1, 1, 1);
}

void Bedroom::sleeps(Puppet& child, Puppet& sheet) {
  child.play("snore");
  child.showShadow = 0;
  child.Zdepth = 999;  // in front of the bed
  sheet.play("idle");
  // Hidden while the child sleeps; getOutOfBed in the derived scenes fades it back to 1.
  sheet.Alpha = 0;
  CutScene::sleeps(child.getPosition() + Vector3{44, 52, -8}, 4);
}

void Bedroom::openEyes(std::initializer_list<Puppet*> children) {
  wakes();
  for (Puppet* child : children) child->play("openEyes");
  Game1::SControl->playSounds({cue::EyelidBlinks, cue::EyelidBlinks}, {200, 200}, false);
}

void Bedroom::hopsOffBed(Puppet& child, Action lands) {
  Game1::playSoundCue(cue::BigHop);
  child.play("jump");
  child.bounce(4.6f, 0.2f, 1);
  // From the bed's Z of 164 this lands at 284, and lands runs only when the tween is over.
  tweener.tween(&child, 0.4f, 0.1f).to(child.myZ, child.myZ + 120).then(lands);
}

void Bedroom::landsOnFloor(Puppet& child, std::string_view look) {
  Game1::Camera->Shake(12, 0.98f);
  Game1::playSoundCue("land");
  child.play("kneel", look);
  child.bounce(4.5f, 0.1f, 1);
  Game1::dustPop(child.getPosition(), 6, 0);
}

LevelObject& Bedroom::end(std::initializer_list<Puppet*> sheets) {
  giveControlToPlayer(*lily, facing::Down);
  // Drops all the actors so that only the sheets go back in. The puppets have to outlive this
  // call, since the sheets and Grandma are still read below.
  Game1::LOPuppets.clear();
  for (Puppet* sheet : sheets) {
    sheet->Zdepth = -99.5f;
    Game1::LOPuppets.add(sheet);
  }
  LevelObject& stays = Game1::CurrentLevel->place("NPC", grandma->getPosition());
  stays.IDNumber = 6;
  stays.setProperty("talkP1", "199");
  Running = false;
  return stays;
}
