/*
 * Plays the scene in which three pieces are joined into one key, from the player's arrival before
 * the cauldron to the next objective. Update() starts it once, and then talk callbacks, walk
 * completions, tweens and timers carry control from method to method until goPlayer(). Puppets
 * stand in for the people of the map and, from breakoutKeys() on, for the player. Tweens change
 * two strengths, hum and magic, and Draw() reads them to light the circle and the rays. The
 * pointers to lily, the pieces and the key are null until their step has run, so the steps can't
 * be reordered freely.
 */
#include <algorithm>
#include <cmath>
#include <string>
#include <utility>
#include <vector>

#include "core/effects/Squares.h"
#include "core/player/Player.h"
#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/text/Say.h"
#include "core/things/Find.h"
#include "core/ui/GUI.h"
#include "core/world/AnimatedTile.h"
#include "core/world/Camera.h"
#include "core/world/Level.h"
#include "core/world/Light.h"
#include "framework/Content.h"
#include "framework/CueNames.h"
#include "framework/SpriteBatch.h"
#include "state/Globaler.h"

namespace {

// Five witches and a grandmother stand round a cauldron, and three pieces become one key.
class CS_KeyForge final : public CutScene {
 public:
  CS_KeyForge() {
    if (objective() == Globaler::lab_assembleTheWitches)
      keepHorseOff(centerPoint, {840, 0, 1620});  // but by the crossroads
    else
      eachThing("NPC_2", [](LevelObject& person) { person.Alive = false; });
    // If several lights sit at height 152, all of them are locked and put out, but the last one is
    // kept in light. With none it stays null, which is why the later tweens test it first.
    for (Light* glow : Game1::CurrentLevel->Lights) {
      if (glow->position.Y != 152) continue;
      light = glow;
      light->locked = true;
      light->opacity = 0;
    }
  }

  void Update(GameTime time) override {
    constexpr Rectangle BeforeTheCauldron{960, 1264, 200, 60};
    // inited is set before the scene starts, so standing in the rectangle for more than one frame
    // doesn't start it again.
    if (!inited && objective() == Globaler::lab_assembleTheWitches && isSheIn(BeforeTheCauldron)) {
      inited = true;
      startCutscene();
    }
    CutScene::Update(time);
    // The halos follow the pieces from here, so no tween has to move them. Both arrays are filled
    // in the same loop of breakoutKeys(), so a halo that isn't null means that its piece exists
    // too.
    for (int i = 0; i < 3; ++i)
      if (halos[i]) halos[i]->position = standing(pieces[i]->getPosition()) - Vector2{128, 128};
  }

  // While they work their magic, the lines of the circle shine, and a ray goes from each to the key.
  void Draw(SpriteBatch& batch) override {
    CutScene::Draw(batch);
    // The stronger of the two counts, not their sum: with hum at 0.5 and magic at 0.3 the lines
    // are drawn at 0.5, and a flash shows on them once magic passes 0.5.
    const float shining = std::max(hum, magic);
    // The picture is 148 by 104 pixels, and at four times that size its middle is at 760 + 296 =
    // 1056 and 644 + 208 = 852. The ellipse in sparks() has the same middle, so move the two
    // together.
    if (shining > 0)
      batch.Draw(lines, {.at = {760, 644}, .colour = Color::White * shining, .depth = OnTheStones});
    if (magic <= 0) return;
    // The rays start 84 above the point where the witch stands, not at her feet.
    for (const Witch& witch : witches) drawRay(batch, standing(witch.puppet->getPosition()) - Vector2{0, 84});
  }

 private:
  static constexpr Vector2 centerPoint{1056, 820}, fire{1056, 864};
  static constexpr Vector3 moon{1056, 208, 724};  // where the key is joined, high above her
  static constexpr Color MoonLight{150, 170, 255}, FireLight{255, 190, 110};
  // Where they burn, in pixels of the stones.
  static constexpr std::pair<std::string_view, Vector2> Candles[] = {
      {"Overworld/moonAltar-140x84x1", {39, 68}},
      {"Overworld/moonAltar-140x84x1", {91, 69}},
      {"Overworld/runeStone-28x46x1", {22, 37}},
      {"Overworld/runeStoneLow-34x30x1", {9, 3}}};
  static constexpr float OnTheStones = 640, BehindHer = 700;  // depths
  enum Looks { Grandma = 74 };
  enum Talks { GrandmasPride = 132, Witches = 131 };
  // Where each goes, and how.
  struct Place {
    int looks;
    std::string_view walk;
    float x, z;
  };
  // looks is compared with the IDNumber of the people on the map, and goPlayer() uses it again to
  // put them back. The witches keep pointers into this table, which is sound because it is static.
  static constexpr Place Circle[] = {{Grandma, "runRight", 1200, 800}, {25, "runDown", 1232, 884},
                                     {41, "runDown", 1176, 944},       {42, "runLeft", 936, 944},
                                     {54, "runUp", 880, 884},          {62, "runUp", 912, 792}};

  // --- A light in the woods
  void startCutscene() {
    Game1::TimeDeltaTimer = 0;
    Game1::SwitchBGMusic("KM2_OW_Overworld", 0.005f, 0.5f);
    focusCameraOnTarget({centerPoint.X, 1036}, 2, {this, &CS_KeyForge::goNarr});
    Game1::player->Position.Y = 0;
    sendPlayer({centerPoint.X, 0, 1132}, facing::Up);
    // The people of the map are switched off and puppets take their places, named by the ID plus
    // one: Grandma, 74, becomes "npc75". Someone whose ID isn't in Circle still gets a puppet, but
    // no entry in witches, and so neither walks to a place nor sends a ray.
    eachThing("NPC_2", [this](LevelObject& person) {
      person.Alive = false;
      Puppet* witch = puppet("npc" + std::to_string(person.IDNumber + 1), person.Position);
      witch->showShadow = 1;
      witch->play("idleDown");
      for (const Place& place : Circle)
        if (place.looks == person.IDNumber) witches.push_back({witch, &place});
    });
  }
  void goNarr() {
    narrates(-1, "Grandpa: <B>Raze could not believe her eyes. Round a great cauldron stood... witches!");
    narrates(-1, "Grandpa: And among them, in her second-best hat, stood her own grandma.");
    narrates(5, "Zavud: So <B>Raze's grandma is a...?");
    narrates(-1, "Raze: A witch!");
    narrates(-1, "Grandpa: There is more to a granny than pinched cheeks and baking, you know.");
    narrates(-1,
             "Grandpa: Although her cookies... the ones with the crunchy bits, still warm, and the smell...");
    narrates(12, "Raze / Zavud: GRANDPA!");
    narrates(12, "Grandpa: Hm? Oh. Yes. Witches.", &CS_KeyForge::talkGrandma);
  }
  void talkGrandma() {
    says("Grandma: Step into the circle, dear, there's room for you between Broomhilda and the cauldron.",
         &CS_KeyForge::formCircle);
  }
  // Each looks across the circle from her side of it.
  static void facesPot(Puppet& who, std::string how = "idle") {
    // Depth is tested first, and the side only for those who aren't in front. The one at (1176,
    // 944) is past 914 and looks up; at (1232, 884) she looks left, and at (912, 792) right. The
    // result is joined to how, so a puppet needs an animation for each pair used, such as "idleUp"
    // and "swayUp".
    const bool isBefore = who.myZ > fire.Y + 50;
    const std::string way = isBefore ? "Up" : who.myX < fire.X ? "Right" : "Left";
    who.play(how + way);
  }
  void walkTo(Puppet& who, const Place& place) {
    who.play(place.walk);
    // All of them take 2.5 seconds, however far they go, so they arrive together. The lambda holds
    // a reference to the puppet itself, not to the loop variable of the caller, and may therefore
    // run long after the loop has ended.
    tweener.tween(&who, 2.5f).to(who.myX, place.x).to(who.myZ, place.z).then(this, [&who] { facesPot(who); });
  }
  void walks(Vector3 to, void (CS_KeyForge::*arrives)()) {
    Game1::player->MoveToPosition(to, facing::Up);
    Game1::player->completion = Action(this, arrives);
  }
  void formCircle() {
    focusCameraOnTarget({centerPoint.X, 772}, 2.5f);  // with the whole moon
    for (const Witch& witch : witches) walkTo(*witch.puppet, *witch.place);
    after(1.2f, &CS_KeyForge::lilyWalkToPot);  // past them, not through them
  }
  // Four legs lead her round the right side of the cauldron, which stands at (1056, 864): up to Z
  // 952, aside to X 1140, past it to Z 801, and back to the middle at Z 728. A straight walk would
  // go through the fire.
  void lilyWalkToPot() { walks({centerPoint.X, 0, 952}, &CS_KeyForge::lilyWalkPastPot); }
  void lilyWalkPastPot() { walks({1140, 0, 896}, &CS_KeyForge::lilyWalkToTopPot); }
  void lilyWalkToTopPot() { walks({1140, 0, 801}, &CS_KeyForge::walkToTop); }
  void walkToTop() { walks({centerPoint.X, 0, 728}, &CS_KeyForge::talkGrandma1); }
  void talkGrandma1() {
    Game1::player->turn(facing::Right);  // to Grandma
    says(
        "Grandma: Welcome to the Meeting of Witches, dear. We meet, we stir, and everybody washes her own "
        "cup.");
    says("Grandma: I'm sorry that I never told you. We have to be careful whom we tell.");
    says(
        "Grandma: Long ago a wizard turned on his own kin, and since then people lock up their broomsticks.");
    says(
        "Grandma: But we only use our spells to help, dear: a fever here, a dry field there, and today it's "
        "you.");
    says("Raze: Can you help me, too? The key is in three pieces. Could you put it together again?");
    says("Grandma: Great magic tore it apart, dear, but great magic never learned to sew, and I did.",
         &CS_KeyForge::callMoon);
  }

  // --- By moon and by flame
  void callMoon() {
    duskFalls(centerPoint, 1.2f).opacity = 44;
    shine("bigOrbLight-228x228", standing(moon), 50, MoonLight);
    shine("genericSoftLightOrb-64x64", standing(moon), 120, MoonLight);
    shine("wasteTorch-158x158", fire, 150, FireLight);
    shine("wasteTorchLight-64x64", fire, 160, FireLight);
    // A tile may match more than one entry: moonAltar is listed twice and so gets two flames. The
    // offsets are in picture pixels and are multiplied by 4 for the world, so {39, 68} becomes
    // {156, 272} from the tile's position.
    for (const AnimTile* tile : Game1::CurrentLevel->Animations)
      for (const auto& [stone, flame] : Candles)
        if (tile->name == stone)
          shine("wasteTorchLight-64x64", tile->position + flame * 4, 170, {255, 150, 80}, 2.5f);
    tweener.after(1.2f).to(hum, 0.5f);
    // hum must be above 0 by the first call of sparks(), as that method ends its own chain at 0
    // and nothing else starts it again.
    after(0.3f, &CS_KeyForge::sparks);
    after(1.6f, &CS_KeyForge::castSpell);
  }
  // They rise from the outer line of the circle.
  void sparks() {
    // This is how the sparks stop: the method calls itself every 0.07 seconds until hasKey() has
    // brought hum down to 0.
    if (hum <= 0) return;
    const float turn = Game1::RandomFloat(0, 628, 100);
    // The point lies on an ellipse that reaches 224 to either side and 148 in depth. A turn of 0
    // gives (1056, 1000), the edge nearest to the viewer.
    const Vector3 at{centerPoint.X + 224 * std::sin(turn), 0, 852 + 148 * std::cos(turn)};
    risingMote(at, {226, 160, 255}).fadeOut(1.2f, 0);
    after(0.07f, &CS_KeyForge::sparks);
  }
  void castSpell() {
    says("Grandma: Bubble and hum, by moon and by flame: the <R>Labyrinth <R>Key shall be whole again!");
    says("Grandma: Then the way to <D>Zavud will open.");
    says("Grandma: Hold up the three pieces, <B>Raze, feet apart, chin up, and think of nothing but the key.",
         &CS_KeyForge::breakoutKeys);
  }

  // --- Three pieces
  void breakoutKeys() {
    // The hands get the depth of the moon, not of the player. The pieces can then rise and join by
    // changes in X and Y alone, since their Z is already that of the finished key.
    const Vector3 at = Game1::player->Position, hands = {at.X, 128, moon.Z};
    for (const Witch& witch : witches) facesPot(*witch.puppet, "sway");
    lily = puppet("lily", at);
    lily->showShadow = 1;
    lily->play("getItem");
    // The pieces get depths 2002, 2001 and 2000, so that they overlap in a fixed order. The whole
    // key later gets 2003 and covers them all.
    float depth = 2002;
    for (int i = 0; i < 3; ++i) {
      pieces[i] = puppet("key" + std::to_string(i + 1), hands);
      pieces[i]->ForceZdepth = depth--;
      pieces[i]->play("idle");
      pieces[i]->Scale = 0;
      halos[i] = &shine("genericSoftLightOrb-64x64", standing(hands), 0, Color::White, 2.5f);
    }
    hidePlayer();
    if (light) tweener.tween(light, 0.75f).to(light->opacity, 140);
    constexpr Vector2 InTheAir[] = {{1056, 224}, {1268, 214}, {848, 214}};
    for (int i = 0; i < 3; ++i) {
      Puppet* piece = pieces[i];
      // The third argument is the delay, so the pieces start at 0, 1.25 and 2.5 seconds. The last
      // arrives at 3.5, and focusTogether() follows at 4; a longer rise or a wider gap needs a
      // longer wait there.
      Tween& rises = tweener.tween(piece, 1, 1.25f * float(i));
      rises.to(piece->myX, InTheAir[i].X)
          .to(piece->myY, InTheAir[i].Y)
          .to(piece->Scale, 4)
          .to(halos[i]->opacity, 130)
          .ease(Ease::SineOut);
      rises.begins(this, [this, piece] { addKeyPiece(*piece); });
      rises.then(this, [this, piece] { keyPieceInPosition(*piece); });
    }
    after(4, &CS_KeyForge::focusTogether);
  }
  void focusTogether() {
    says("Grandma: Now, sisters! All together! Think of the key!", &CS_KeyForge::moveKeysToPosition);
  }
  void bounceWitches() {
    for (const Witch& witch : witches) witch.puppet->bounce();
  }
  void flashLight(float strength = 0.8f) {
    // The tween runs up to strength and reflects back to the value it began with. Without the
    // reset, a flash begun at 0.3 would end at 0.3, and the rays would stay on. One flash takes
    // 0.8 seconds, less than the 1.25 between two pieces.
    magic = 0;
    tweener.tween(this, 0.4f).to(magic, strength).repeat(1).reflect();
  }
  // Pixel by pixel, as a line that is turned would be finer than all else. Its glow runs along it.
  void drawRay(SpriteBatch& batch, Vector2 from) const {
    constexpr int Pixel = 4;
    constexpr Color Glow{142, 68, 204, 90}, Core{255, 246, 194};
    const auto dot = [&](Vector2 at, int size, Color colour, float depth) {
      batch.Draw(Game1::square, {.at = at - Vector2(float(size / 2)),
                                 .colour = colour * magic,
                                 .scale = 1,
                                 .depth = depth,
                                 .size = {size, size}});
    };
    // The rays aim at the piece being lifted, and at the place of the finished key when there is
    // none.
    const Vector2 way = standing(rising ? rising->getPosition() : moon) - from;
    // A ray shorter than 4 pixels has no steps, so the loop doesn't run and the division by steps
    // below can't be by zero.
    const int steps = toInt(way.Length()) / Pixel;
    for (int i = 0; i < steps; ++i) {
      const Vector2 at = from + way * (float(i) / float(steps));
      // Each dot is moved to the middle of its cell in a grid of 4 pixels: an X of 1058.7 becomes
      // 1056 + 2 = 1058.
      const Vector2 middle{toInt(at.X) / Pixel * Pixel + Pixel / 2, toInt(at.Y) / Pixel * Pixel + Pixel / 2};
      // Three dots in nine are wide, and magic shifts which ones. At 0.5 the shift is 20, so dots
      // 7 to 9 are wide. The pattern runs towards the witch as magic grows, and back towards the
      // key as it fades.
      const bool isWide = (i + toInt(magic * 40)) % 9 < 3;
      dot(middle, (isWide ? 5 : 3) * Pixel, Glow, BehindHer);
      dot(middle, Pixel, Core, BehindHer + 1);
    }
  }
  void addKeyPiece(const Puppet& piece) {
    // This stays set after the piece has arrived, until the next one rises or moveKeysToPosition()
    // clears it.
    rising = &piece;
    lily->bounce();
    Game1::playSoundCue(cue::WoodBounces);
    bounceWitches();
    flashLight();
    lily->jump(32, 0.3f, true, true);
  }
  static void glows(Vector3 at, int orb, int rays, float turning) {
    Game1::makeLightOrb(at, orb, 1, 0, 2);
    Game1::makeRadialLight(at, Color::White, rays, 1, 0, turning);
  }
  static void keyPieceInPosition(const Puppet& piece) {
    glows(piece.getPosition(), 8, 8, 0.1f);
    Game1::playSoundCue(cue::KeyWhole);
    Game1::makeParticleExplosion_PerfectCircle(piece.getPosition(), Color::White, 25, 10, 0.5f, 1);
  }

  // --- One key
  void moveKeysToPosition() {
    // Offsets from the middle of the key. The first piece goes to (1056, 244), the second to
    // (1058, 208) and the third to (1070, 172), so they meet one above the other.
    constexpr Vector2 Joined[] = {{0, 36}, {2, 0}, {14, -36}};
    rising = nullptr;
    // The whole key is there from now on, but at Alpha 0, and combinePieces() fades it in as the
    // pieces fade out.
    key = puppet("forgeKey", moon);
    key->Alpha = 0;
    key->ForceZdepth = 2003;
    for (int i = 0; i < 3; ++i) {
      Puppet* piece = pieces[i];
      tweener.tween(piece, 1)
          .to(piece->myX, moon.X + Joined[i].X)
          .to(piece->myY, moon.Y + Joined[i].Y)
          .ease(Ease::BackIn)
          .then(this, [this, piece] { clicks(*piece); });
    }
  }
  void clicks(const Puppet& piece) {
    glows(piece.getPosition(), 8, 12, 1);
    Game1::playSoundCue(cue::KeyWhole);
    bounceWitches();
    // This runs once for each piece, and all three tweens last a second. The test lets the story
    // go on once and not three times.
    if (&piece != pieces[2]) return;
    Game1::playSoundCue("unlock_2");
    after(1, &CS_KeyForge::combinePieces);
  }
  void combinePieces() {
    for (Puppet* piece : pieces) {
      piece->play("fadeWhite", "hide");
      tweener.tween(piece, 0.5f).to(piece->myX, moon.X).to(piece->myY, moon.Y).to(piece->Scale, 2);
    }
    for (Light* halo : halos) tweener.after(0.4f).to(halo->opacity, 60);
    flashLight();
    Game1::playSoundCue(cue::MagicBubbles);
    tweener.tween(key, 0.5f).to(key->Alpha, 1);
    Game1::makeLightOrb(key->getPosition(), 8, 1, 0, 2);
    after(1, &CS_KeyForge::bursts);
  }
  void ring() { Game1::makeParticleExplosion_PerfectCircle(key->getPosition(), Color::White, 100, 12, 2, 1); }
  // Three rings spread from the key, at 0, 0.6 and 0.8 seconds. The flash of thirdRing() comes at
  // 0.8, just when the one begun here has run its course.
  void bursts() {
    const Vector3 at = key->getPosition();
    Game1::playSoundCue(cue::HealthFlows);
    Game1::playSoundCue(cue::Transformation);
    Game1::Camera->Shake(20, 0.98f);
    glows(at, 8, 16, 1);
    flashLight(1);
    after(0.8f, &CS_KeyForge::itIsComplete);
    key->bounce();
    key->play("forge", "rotate");
    ring();
    Game1::makeParticleExplosion(at, Color::White, 100, 50, 0.5f);
    after(0.6f, &CS_KeyForge::secondRing);
    after(0.8f, &CS_KeyForge::thirdRing);
  }
  void secondRing() {
    Game1::makeRadialLight(key->getPosition(), Color::White, 16, 1, 0, 1);
    ring();
  }
  void thirdRing() {
    flashLight(1);
    glows(key->getPosition(), 12, 22, 1);
    ring();
  }
  void itIsComplete() {
    says("Grandma: There! Good as new, and not a crumb on the floor. Splendid, sisters!",
         &CS_KeyForge::takeKey);
  }
  void takeKey() {
    for (const Witch& witch : witches) facesPot(*witch.puppet);
    constexpr Vector2 Hands{8, 84};  // with the key across them
    key->play("idle");
    // lily's place is read when the tween is made, so she has to stay where she is while the key
    // comes down.
    tweener.tween(key, 1)
        .to(key->myX, lily->myX + Hands.X)
        .to(key->myY, Hands.Y)
        .to(key->rotation, -MathHelper::PiOver2)
        .ease(Ease::SineInOut)
        .then(this, &CS_KeyForge::holdKey);
  }
  void holdKey() {
    lily->bounce();
    glows(key->getPosition(), 6, 12, 0.2f);
    Game1::playSoundCue(cue::KeyWhole);
    after(1.2f, &CS_KeyForge::pocketKey);
  }
  void pocketKey() {
    tweener.tween(key, 0.2f).to(key->myY, 48).to(key->Scale, 0).then(this, &CS_KeyForge::hasKey);
  }
  void hasKey() {
    lily->bounce();
    lily->play("idleRight");
    // From here the magic is undone: the light goes back to the 0 it had at the start, and the
    // fall of hum puts out the lines and ends the sparks.
    if (light) tweener.tween(light, 0.75f).to(light->opacity, 0);
    dayReturns();
    tweener.after(1).to(hum, 0);
    says("Raze: Thank you, Grandma! Thank you, witches!");
    says("Grandma: This key opens a gate that has been shut for a very long time. Be ready, dear.");
    says("Grandma: You'll find the entrance to the <R>Labyrinth in the <R>West.");
    says("Grandma: Now hurry! Your brother has missed enough suppers.", &CS_KeyForge::goPlayer);
  }
  void goPlayer() {
    Game1::Globals->reach(Globaler::lab_openDoor);
    updateMap();
    Game1::SwitchBGMusic("KM2_OW_Overworld", 0.005f, 1);
    releasePlayer();
    // lily goes and the player is drawn again within the same step, so that neither both nor none
    // of them can be seen.
    lily->play("hide");
    Game1::player->StopDrawing = Game1::player->StopUpdating = false;
    // The puppets make way for people whom she can talk to, at the very spots where the puppets
    // stood, turned to the fire. Grandma gets a talk of her own, and the others share one.
    for (const Witch& witch : witches) {
      witch.puppet->play("hide");
      const int looks = witch.place->looks;
      turnPerson(placePerson(looks, looks == Grandma ? GrandmasPride : Witches, witch.puppet->getPosition()),
                 {fire.X, 0, fire.Y});
    }
  }

  struct Witch {
    Puppet* puppet;
    const Place* place;
  };
  // Filled in startCutscene(). Until then it is empty, and the loops over it do nothing.
  std::vector<Witch> witches;
  Puppet* lily = nullptr;
  Puppet* pieces[3] = {};
  Light* halos[3] = {};
  Puppet* key = nullptr;
  const Puppet* rising = nullptr;  // the piece that they lift
  Light* light = nullptr;
  Texture* lines = Game1::content->Load<Texture>("Sprites/CutScenes/witchRing-148x104x1");
  float hum = 0, magic = 0;  // how strong it is all the time, and at this moment
  bool inited = false;
};

SCENE(CS_KeyForge);

}  // namespace
