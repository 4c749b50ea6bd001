#include <algorithm>
#include <cstdlib>
#include <vector>

#include "core/scenes/CutScene.h"
#include "core/scenes/Puppet.h"
#include "core/text/Narratorer.h"
#include "core/world/AnimatedTile.h"
#include "core/world/Camera.h"
#include "core/world/Level.h"
#include "framework/Content.h"
#include "framework/Font.h"
#include "framework/Input.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"
#include "state/Globaler.h"
#include "state/Translate.h"
#include "story/scenes/CloudRows.h"

namespace {

// The names rise over the clouds until it is morning, while in the tent somebody cannot sleep.
class CS_Credits final : public CutScene {
 public:
  CS_Credits() {
    for (Puppet* cloud : clouds.pieces) puppets.add(cloud);
    for (const Sight& sight : Sights) {
      Puppet* place = puppet("farSight", {sight.x, 0, sight.layer.z});
      place->play(sight.picture);
      place->ForceZdepth = sight.layer.depth;
      places.push_back(place);
    }
    for (const Passer& passer : Passers) sendOut(passer);
    carp->ForceZdepth = 8;
    geese->play("flock");
    geese->ForceZdepth = 1.68f;
    seat->play("idle");
    seat->ForceZdepth = 9;
    hidePlayer();
    owl->play("fly");
    owl->ForceZdepth = 1.67f;  // before the moon
    tweener.tween(owl, 7).to(owl->myX, -200).to(owl->myZ, 120);
  }

  void Update(GameTime time) override {
    CutScene::Update(time);
    clouds.drift();
    if (dialogWait > 0 && (dialogWait -= time.ms) < 1) bedtimeTalk();
    turnPage(time.ms);
    talk = std::clamp(talk + (linesLeft > 0 ? 0.02f : -0.02f), 0.f, 1.f);
    if (talk == 1) faded = -yOffset - TopOfBubbles;
    scroll(time.ms);
    for (const Figure& figure : figures) figure.follow(yOffset);
    for (std::size_t i = 0; i < places.size(); ++i) passBy(*places[i], Sights[i]);
    leap();
    flyBy();
    const auto yetToRise = float(lastWords() + Rest);
    seat->myZ = 446 + 0.011f * yetToRise * yetToRise;  // when Raze has been gone for a second
    for (AnimTile* star : Game1::CurrentLevel->Animations) star->opacity = 0.6f * (1 - daylight());
    if (yTimer >= 0) listenForSkip();
    if (skipAlpha > 0) skipAlpha -= 0.02f;
    if (yOffset < -(heightOf(std::size(Names)) + Rest + Pause)) endCutScene();
  }

  void Draw(SpriteBatch& batch) override {
    drawSky(batch);
    const bool japanese = Game1::Language == Japanese;
    if (skipAlpha > 0) drawPrompt(batch);
    write(batch, Game1::fontPS12, TranslationLibrary::translate("The End"), 0, 3, Color::White);
    const SpriteFont* headings = japanese ? Game1::fontPS12 : Game1::fontPS18;
    int y = 0;
    for (const Credit& credit : Names) {
      y += credit.gap;
      if (credit.isName)
        write(batch, Game1::fontPS12, credit.text, y, 2, Color::White);
      else
        write(batch, headings, credit.text, y, japanese ? 2 : 1, {200, 200, 200});
    }
    write(batch, Game1::fontPS12, TranslationLibrary::translate("Thanks for Playing!"), lastWords() - yOffset,
          2, Color::White);
    CutScene::Draw(batch);
  }

 private:
  struct Credit {
    int gap;  // below the line before it
    bool isName;
    const char* text;
  };
  enum Gaps { Tight = 48, Under = 56, Next = 60, Block = 180, Alone = 288, First = 432, BeforeThanks = 540 };
  static constexpr bool Heading = false, Name = true;
  static const Credit Names[45 + 30];
  static constexpr int Rest = 110;  // where the last words come to a stop, above the middle
  static constexpr int TopOfBubbles = 110;
  static constexpr int Pause = 240;  // four seconds in which they stand there

  static int heightOf(std::size_t lines) {
    int height = BeforeThanks;
    for (std::size_t i = 0; i < lines; ++i) height += Names[i].gap;
    return height;
  }

  int lastWords() const { return std::max(-Rest, heightOf(std::size(Names)) + yOffset); }  // from the middle

  // Who crosses the picture while the name rises through it: some wade through the clouds, the others fly up
  // above the name.
  enum Gaits { Wades, Flies };
  enum Ways { ToRight = -1, ToLeft = 1 };
  struct Passer {
    std::string_view name;
    const char *actor, *moves;
    Gaits gait;
    Ways way;
  };
  static constexpr Passer Passers[] = {
      {"Grandma", "npc7", "runRight", Wades, ToRight},
      {"The Old King", "orchid", "idle", Wades, ToRight},
      {"The Mayor", "mayor", "runRight", Wades, ToRight},
      {"One-Hook Willy", "pirateBoss", "run", Wades, ToRight},
      {"Gruff", "bridgeTroll", "runRight", Wades, ToRight},
      {"Postmaster Zerazo", "npc25", "runLeft", Wades, ToLeft},
      {"Postmaster Zerazo", "falcon", "flyLeft", Flies, ToLeft},
      {"The Golem", "golemHead", "speak", Wades, ToLeft},
      {"The Wandering Bard", "bard", "playHarpForever", Wades, ToLeft},
      {"The Sky Wizard", "balloon", "idle", Flies, ToLeft},
      {"The Great Owl", "owl", "glide", Flies, ToLeft},
      {"Stew", "fisherman", "idle", Wades, ToLeft},
      {"Vlad", "vlad", "flaps", Wades, ToRight},
      {"The Queen Bee", "queenBee", "idle", Flies, ToLeft},
      {"The Minotaur King", "goblinKing", "laugh", Wades, ToRight},
      {"A Horse, Slightly Muddy", "horseMud", "gallop", Wades, ToRight},
      {"Eaten by Zavud", "zavud", "runLeft", Wades, ToLeft},
      {"You", "lily", "runLeft", Wades, ToLeft},
  };

  // What lies on the long way home, each place once: they stick out of the clouds far behind the names, and
  // the land shines through gaps.
  struct Layer {
    float z, drift, depth;
  };
  static constexpr Layer Behind{482, 0.25f, 1.74f}, Afar{482, 0.25f, 1.75f}, Below{660, 0.3f, 1.95f};
  struct Sight {
    const char* picture;
    float x;
    Layer layer;
  };
  static constexpr Sight Sights[] = {
      {"heads", 690, Behind},  {"lighthouse", 825, Afar}, {"mansion", 1310, Afar}, {"temple", 1780, Afar},
      {"heads", 2150, Behind}, {"tree", 2190, Afar},      {"tower", 2790, Afar},   {"mill", 3275, Afar},
      {"gap", 340, Below},     {"gap", 1620, Below},      {"valley", 2900, Below},
  };

  // What is afar stands beside the names: it sinks into the clouds before it reaches them, hurries past
  // below, and comes out on the other side.
  void passBy(Puppet& place, const Sight& sight) const {
    constexpr float Hidden = 60, Out = 180, Aside = 290;
    const float x = sight.x + sight.layer.drift * float(yOffset);
    place.myX = x;
    if (sight.layer.depth != Afar.depth) return;
    const float fromMiddle = x - Game1::ScreenWidth / 2;
    place.myX += Aside * std::clamp(fromMiddle / Hidden, -1.f, 1.f);
    const float sunk = std::clamp((Out - std::abs(fromMiddle)) / (Out - Hidden), 0.f, 1.f);
    place.myZ = sight.layer.z + 350 * sunk * sunk * (3 - 2 * sunk);
  }

  // Where nobody passes for a while, a carp leaps out of the clouds, now on the left, now on the right.
  void leap() {
    constexpr int Leaps[] = {420, 2600, 3390, 5790, 6010, 8120};
    constexpr const char* Poses[] = {"rises", "levels", "tips", "dives"};
    constexpr float Half = 64;
    carp->myZ = 2 * Game1::ScreenHeight;
    float side = 400;
    for (int at : Leaps) {
      const float way = float(-yOffset - at) / Half;
      side = -side;
      if (std::abs(way) >= 1) continue;
      carp->play(Poses[int(2 * (way + 1))]);
      carp->myX = Game1::ScreenWidth / 2 + side - 130 * way;
      carp->myZ = 470 + 270 * way * way;
    }
  }

  // Geese cross the sky above, too.
  void flyBy() {
    constexpr int Flights[] = {580, 2660, 5900, 8180};
    geese->myX = -Game1::ScreenWidth;
    for (int at : Flights) {
      const int ahead = at + yOffset;
      if (std::abs(ahead) < 400) geese->myX = Game1::ScreenWidth / 2 + 2 * float(ahead);
    }
  }

  struct Figure {
    Puppet *puppet, *wake;
    const Passer* passer;
    int y;  // of the name

    void follow(int scrolled) const {
      const int fromMiddle = y + scrolled;
      // Who is so tall that the name would cross his head hurries.
      const float pace = passer->gait == Wades && puppet->FrameSize.Y > 50 ? 2.8f : 1.7f;
      puppet->myX = Game1::ScreenWidth / 2 + pace * float(passer->way * fromMiddle);
      wake->myX = puppet->myX;
      if (passer->gait == Wades) return;
      // Halfway between the last name and the heading of this one.
      const float below = 4 * (float(puppet->FrameSize.Y) / 2 - puppet->Center.Y);
      puppet->myZ = Game1::ScreenHeight / 2 + float(fromMiddle) - 146 - below;
    }
  };

  void sendOut(const Passer& passer) {
    int y = 0;
    for (const Credit& credit : Names) {
      y += credit.gap;
      if (credit.text != passer.name) continue;
      Puppet* figure = puppet(passer.actor, {});
      figure->play(passer.moves);
      // Up to the ankles in cloud, and behind the names.
      figure->myZ = 648 - 4 * (float(figure->FrameSize.Y) - figure->Center.Y);
      figure->ForceZdepth = 9;
      figure->isLily = false;  // one walks softly on clouds
      figure->showShadow = 0;
      Puppet* wake = puppet("cloudWake", {0, 0, 646});
      wake->play(passer.gait == Flies ? "hide" : figure->FrameSize.X > 32 ? "wide" : "narrow");
      wake->ForceZdepth = figure->ForceZdepth + 0.1f;
      figures.push_back({figure, wake, &passer, y});
    }
  }

  // Night turns into morning while the names rise.
  float daylight() const { return std::min(1.f, float(-yOffset) / float(heightOf(std::size(Names)))); }

  void drawSky(SpriteBatch& batch) const {
    static constexpr Vector3 Colours[] = {{10, 14, 44},   {22, 24, 74},    {46, 38, 106},  {96, 56, 126},
                                          {160, 76, 126}, {218, 112, 112}, {250, 170, 118}};
    constexpr int Row = 8, Horizon = 400, Shown = 3;  // colours at a time
    const float day = daylight();
    const Vector2 corner =
        Game1::Camera->finalPosition - Vector2{Game1::ScreenWidth / 2, Game1::ScreenHeight / 2};
    for (int y = 0; y < Game1::ScreenHeight; y += Row) {
      const float at = Shown * (day + float(y) / Horizon);
      const int above = std::min(toInt(at), int(std::size(Colours)) - 2);
      const Vector3 colour = Colours[above].Lerp(Colours[above + 1], at - float(above));
      batch.Draw(Game1::square, {toInt(corner.X), toInt(corner.Y) + y, Game1::ScreenWidth, Row},
                 {toInt(colour.X), toInt(colour.Y), toInt(colour.Z)}, 1.5f);
    }
    for (int star = 0; star < 70; ++star) {
      const int x = star * 397 % 1280, y = star * star * 131 % 1200 + yOffset / 12;
      batch.Draw(Game1::square, {toInt(corner.X) + x / 4 * 4, toInt(corner.Y) + y, 4, 4},
                 Color::White * ((1 - day) * (star % 3 ? 0.5f : 0.9f)), 1.6f);
    }
    batch.Draw(Game1::content->Load<Texture>("Sprites/CutScenes/moon-112x112"),
               {.at = corner + Vector2{260, 190 + 900 * day}, .origin = {56, 56}, .depth = 1.65f});
    batch.Draw(Game1::content->Load<Texture>("Sprites/CutScenes/sun-96x96"),
               {.at = corner + Vector2{1060, 700 - 440 * day}, .origin = {48, 48}, .depth = 1.65f});
    // The clouds behind the names are lit, too.
    batch.Draw(Game1::square, {toInt(corner.X), toInt(corner.Y), Game1::ScreenWidth, Game1::ScreenHeight},
               Color{255, 108, 112} * (0.27f * day), 4);
  }

  void bedtimeTalk() {
    dialogWait = 0;
    for (const char* line : {
             "Zavud: <B>Raze? Are you still awake?",
             "Raze: No.",
             "Zavud: Do you think that there really are Minotaurs?",
             "Raze: Grandpa's got a horn over the fireplace. He says it's a coat hook.",
             "Zavud: And Grandma's cauldron?",
             "Raze: Soup. She says that it's soup.",
             "Zavud: It was green. And it was humming.",
             "Raze: Then tomorrow we'll find out. I'll bring the lantern.",
             "Zavud: And I'll bring half a sword. Good night, <B>Raze.",
             "Raze: Good night, <D>Zavud.",
         })
      narrates(-1, line);
  }

  // The names shall be seen even if nobody presses a button.
  void turnPage(int ms) {
    const std::size_t left = Game1::Narrator->DLines.size();
    lineTime = left == linesLeft ? lineTime + ms : 0;
    linesLeft = left;
    if (left == 0 || lineTime < 5000) return;
    lineTime = 0;
    advanceText();
  }

  // One pixel an update. She may hurry it, or read again what has passed.
  void scroll(int ms) {
    yTimer += ms;
    if (yTimer <= 5) return;
    yTimer -= 5;  // never below 0 again: she may skip from now on
    --yOffset;
    if (Input::PressingDown())
      yOffset -= 3;
    else if (Input::PressingUp())
      yOffset += 5;
    yOffset = std::min(yOffset, 0);
  }

  // Start counts in every update of a frame, here it is one press.
  void listenForSkip() {
    const bool start = Input::PressedStart();
    const bool pressed = Input::B_Button_Pressed() || (start && !startWasDown);
    startWasDown = start;
    if (!pressed) return;
    if (skipAlpha > 0.5f) {
      endCutScene();
      Game1::playSoundCue("menu_select");
    } else {
      skipAlpha = 3;
      Game1::playSoundCue("menu_switch");
    }
  }

  void endCutScene() {
    if (!over) return;
    over = false;
    Globaler& globals = *Game1::Globals;
    globals.reach(Globaler::over);
    globals.LastDoorName = "overworld-20x20.tmx";
    globals.LastDoorNumber = 1;
    globals.LastDoorType = doorType::Plain;
    Game1::BackToMainMenu = true;
    Game1::SaveStuff();
  }

  void write(SpriteBatch& batch, const SpriteFont* font, std::string_view text, int y, float scale,
             Color colour) const {
    const int fromMiddle = y + yOffset;
    if (std::abs(fromMiddle) > Game1::ScreenHeight) return;
    // It comes up out of the clouds above whoever wades by, and gives way to the bubbles of the tent.
    const float below = std::clamp(float(fromMiddle + TopOfBubbles) / 60 + 1, 0.f, 1.f);
    const float clear = std::clamp(float(110 - fromMiddle) / 50, 0.f, 1.f) *
                        MathHelper::Lerp(y < faded ? below : 1, below, talk);
    TextCall call{.colour = Color{20, 16, 48} * clear,
                  .origin = font->MeasureString(text) * 0.5f,
                  .scale = scale,
                  .depth = 9.9f};
    // Its dark rim keeps it apart from whoever is behind it.
    const Vector2 at = Game1::Camera->finalPosition + Vector2(0, float(fromMiddle));
    for (Vector2 by : {Vector2{4, 0}, Vector2{-4, 0}, Vector2{0, -4}, Vector2{0, 4}}) {
      call.at = at + by;
      batch.DrawString(font, text, call);
    }
    call.at = at;
    call.colour = colour * clear;
    call.depth = 10;
    batch.DrawString(font, text, call);
  }

  void drawPrompt(SpriteBatch& batch) const {
    struct Prompt {
      const char *first, *second;
      float left;
    };
    static constexpr Prompt Prompts[] = {
        {"Press Again", "To Skip", 170},
        {"Appuyer à nouveau", "pour passer", 190},
        {"Pulsa de nuevo", "para omitir", 170},
        {"Zum Überspringen", "erneut drücken", 170},
        {"Pressione novamente", "para pular", 190},
        {"もう一度押してスキップ", "", 300},
    };
    const Prompt& prompt = Prompts[Game1::Language];
    const bool japanese = Game1::Language == Japanese;
    const SpriteFont* font = japanese ? Game1::fontPS18 : Game1::fontPS12;
    float y = Game1::ScreenHeight / 2 - 80;
    for (std::string_view line : {prompt.first, prompt.second}) {
      batch.DrawString(font, line,
                       {.at = Game1::Camera->finalPosition + Vector2(Game1::ScreenWidth / 2 - prompt.left, y),
                        .colour = Color::White * std::min(skipAlpha, 1.f),
                        .origin = japanese ? Vector2() : font->MeasureString(line) * 0.5f,
                        .depth = 2100});
      y += 30;
    }
  }

  // The lowest row passes before the names, the others behind them.
  CloudRows clouds{{"clouds1", 580, 0.5f, 900},
                   {"clouds2", 480, 0.3f, 1.9f},
                   {"clouds3", 398, 0.1f, 1.8f},
                   {"clouds4", 312, 0.05f, 1.7f}};
  std::vector<Figure> figures;
  std::vector<Puppet*> places;  // one for each of the sights
  Puppet* owl = puppet("owlAfar", {1400, 0, 100});
  Puppet* carp = puppet("skyLife", {});
  Puppet* geese = puppet("skyLife", {0, 0, 120});
  // Both children, when all is read.
  Puppet* seat = puppet("cloudSeat", {Game1::ScreenWidth / 2, 0, 0});
  int yOffset = 0;     // of all the text
  int yTimer = -2000;  // ms; it waits before it rises
  int dialogWait = 9000;
  std::size_t linesLeft = 0;  // of the talk in the tent
  float talk = 0;             // how far the names make room for its bubbles
  int faded = 0;              // the names above it have gone, and don't come back when it ends
  int lineTime = 0;           // ms
  float skipAlpha = 0;
  bool startWasDown = false;
  bool over = true;
};

const CS_Credits::Credit CS_Credits::Names[] = {
    {First, Heading, "A Tale by the Fire"},
    {Under, Name, "Grandpa"},
    {Block, Heading, "Interrupted by"},
    {Under, Name, "Raze and Zavud"},
    {Block, Heading, "Corrected by"},
    {Under, Name, "Grandma"},
    {Block, Heading, "Who Never Interrupts"},
    {Under, Name, "Revaze"},
    {Block, Heading, "Swordplay"},
    {Under, Name, "The Old King"},
    {Next, Name, "Dojo Vodu"},
    {Block, Heading, "Festival"},
    {Under, Name, "The Mayor"},
    {Alone, Name, "Town of Zezovuduz"},
    {Block, Heading, "Pirates"},
    {Under, Name, "One-Hook Willy"},
    {Alone, Name, "The Crew of Anchortown"},
    {Block, Heading, "Bridges"},
    {Under, Name, "Betty and Barb"},
    {Block, Heading, "Bridge Tolls"},
    {Under, Name, "Gruff"},
    {Block, Heading, "Potions"},
    {Under, Name, "Broomhilda"},
    {Block, Heading, "Potion Tasting"},
    {Under, Name, "A Sick Zombie"},
    {Block, Heading, "Letters and Parcels"},
    {Under, Name, "Postmaster Zerazo"},
    {Block, Heading, "Hammer and Anvil"},
    {Under, Name, "The Golem"},
    {Block, Heading, "Music"},
    {Under, Name, "The Wandering Bard"},
    {Alone, Name, "The Bullfrog Choir"},
    {Block, Heading, "Balloons"},
    {Under, Name, "The Sky Wizard"},
    {Block, Heading, "Night Flights"},
    {Under, Name, "The Great Owl"},
    {Block, Heading, "Flowers"},
    {Under, Name, "Flo"},
    {Block, Heading, "Fish"},
    {Under, Name, "Stew"},
    {Alone, Heading, "Thunder and Lightning"},
    {Under, Name, "Dr. Hekyll"},
    {Block, Heading, "Doors, Levers, Rolling Stones"},
    {Tight, Heading, "and Other Surprises"},
    {Under, Name, "The Labyrinth"},
    {Block, Heading, "Wishes"},
    {Under, Name, "The Ancient Djinn"},
    {Block, Heading, "Wigs and Capes"},
    {Under, Name, "Vlad"},
    {Block, Heading, "Honey"},
    {Under, Name, "The Queen Bee"},
    {Block, Heading, "Fortunes"},
    {Under, Name, "Theresa"},
    {Block, Heading, "Villains"},
    {Under, Name, "The Minotaur King"},
    {Next, Name, "The Mayor of the Canyons"},
    {Next, Name, "A Cyclops of Few Words"},
    {Block, Heading, "Animals"},
    {Under, Name, "Every Chicken"},
    {Next, Name, "The Chipmunk King"},
    {Next, Name, "A Horse, Slightly Muddy"},
    {Next, Name, "Furcoons, Uninvited"},
    {Block, Heading, "Stunts"},
    {Under, Name, "Clay Pots"},
    {Next, Name, "Tall Grass"},
    {Next, Name, "Fence Posts"},
    {Next, Name, "Straw Dummies"},
    {Next, Name, "One Very Old Bridge"},
    {Block, Heading, "Marshmallows"},
    {Under, Name, "Burnt by Grandpa"},
    {Next, Name, "Eaten by Zavud"},
    {Block, Heading, "With Thanks to"},
    {Under, Name, "Everybody Who Listened"},
    {Next, Name, "The Moon"},
    {Next, Name, "You"},
};

SCENE(CS_Credits);

}  // namespace
