// Shows a level at any point of the story: the real game, without a window unless it is to be played on, with
// buttons pressed by whoever asks. See `usage`.

#include <charconv>
#include <chrono>
#include <cstdio>
#include <map>
#include <optional>
#include <sstream>
#include <string>
#include <string_view>
#include <vector>

#include "Play.h"
#include "core/effects/Particle.h"
#include "core/player/Player.h"
#include "core/projectiles/Projectile.h"
#include "core/scenes/CutScene.h"
#include "core/text/Dialoguer.h"
#include "core/text/Narratorer.h"
#include "core/things/Enemy.h"
#include "core/things/LevelObject.h"
#include "core/ui/BetaOverlay.h"
#include "core/ui/GUI.h"
#include "core/world/Camera.h"
#include "core/world/Level.h"
#include "framework/List.h"
#include "framework/SpriteBatch.h"

namespace {

constexpr const char* usage = R"(stage LEVEL [--door N] [--objective N] [--language en|fr|es|de|pt|ja]
      [--at X,Z] [--give ITEM] [--put "KIND X,Z KEY=VALUE ..."] [--press "Right 60, A, wait 30"]
      [--shot FILE.png [--every N]] [--whole FILE.png] [--state] [--rich] [--unharmed]
stage LEVEL --play [...]
stage --edit

LEVEL is a name such as overworld-20x20, or "title". A button is held for so many updates, of which 60 make a
second; without a number it is only pressed. Buttons: Up Right Down Left A B C D L R Start Select; Right+A are
two. "read" presses A for as long as somebody speaks, "read 600" whenever somebody does in so many updates.
--at puts her on that tile. --give, once or twice, puts an item such as E_Bow on the button B, then on C.
--put, as often as you like, places a thing so many tiles from her, with the parameters of a level's file.
--shot saves what is to be seen then, --state tells it. With --every there is a picture every N updates: FILE
must hold "%d", which their numbers replace. --whole saves the whole level at half the size, without the HUD.
--rich lets her own, know and have seen everything. --unharmed fills her hearts again in every update.
--play then opens a window and leaves the game to you. --edit opens a test game in the level where the last one
ended: she has everything, nothing is saved, and no scene plays.
)";

// Names have to be written exactly so. "read" and "wait" are taken by perform() and cannot name a
// button.
const std::map<std::string_view, Pad::Button> buttons{{"Up", Up},
                                                      {"Right", Right},
                                                      {"Down", Down},
                                                      {"Left", Left},
                                                      {"A", A},
                                                      {"B", B},
                                                      {"C", C},
                                                      {"D", D},
                                                      {"Start", Start},
                                                      {"Select", Select},
                                                      {"L", Pad::LeftBumper},
                                                      {"R", Pad::RightBumper}};
const std::map<std::string_view, Language> languages{{"en", English}, {"fr", French},     {"es", Spanish},
                                                     {"de", German},  {"pt", Portuguese}, {"ja", Japanese}};

// What the command line asks for. An empty text or list asks for nothing, every 0 means no series
// of pictures, and an empty level means the title once understood() has returned.
struct Wish {
  std::string level, press, shot, whole;
  std::vector<std::string> put, give;
  std::optional<Point> at;
  int every = 0;
  Play::Entry entry;
  Language language = English;
  bool state = false, rich = false, unharmed = false, play = false;
};

// Options without a value, each with the member that it sets. understood() looks here first, so a
// new one needs no branch there.
const std::map<std::string_view, bool Wish::*> switches{{"--state", &Wish::state},
                                                        {"--rich", &Wish::rich},
                                                        {"--unharmed", &Wish::unharmed},
                                                        {"--play", &Wish::play}};

// Returns the exit code of a wrong call, so that main can pass it on; understood() drops it and
// returns nothing instead. A string_view need not end in a zero, so its length is given to the
// format.
int refuse(std::string_view what) {
  std::fprintf(stderr, "stage: %.*s\n\n%s", int(what.size()), what.data(), usage);
  return 2;
}

// The whole text has to be a number that fits: "60x" and an empty text are refused, and so is
// "+5", since from_chars takes no plus sign.
bool number(std::string_view text, int& value) {
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  return error == std::errc() && end == text.data() + text.size();
}

bool tile(std::string_view text, std::optional<Point>& at) {
  // Without a comma the index falls on the last character, which leaves nothing for the second
  // number: "12" gives 1 and an empty text, and that is refused.
  std::size_t comma = std::min(text.find(','), text.size() - 1);
  at.emplace();
  return number(text.substr(0, comma), at->X) && number(text.substr(comma + 1), at->Y);
}

// Nothing if the command line is not understood, which has been said then.
std::optional<Wish> understood(int count, char** words) {
  Wish wish;
  for (int i = 1; i < count; ++i) {
    std::string_view word = words[i];
    if (!word.starts_with("--")) {
      wish.level = word;
      continue;
    }
    if (switches.contains(word)) {
      wish.*switches.at(word) = true;
      continue;
    }
    if (++i == count) return refuse(std::string(word) + " needs a value"), std::nullopt;
    std::string_view value = words[i];
    bool good = true;
    if (word == "--door")
      good = number(value, wish.entry.door);
    else if (word == "--objective")
      good = number(value, wish.entry.objective);
    else if (word == "--press")
      wish.press = value;
    else if (word == "--shot")
      wish.shot = value;
    else if (word == "--whole")
      wish.whole = value;
    else if (word == "--put")
      wish.put.emplace_back(value);
    else if (word == "--give")
      wish.give.emplace_back(value);
    else if (word == "--at")
      good = tile(value, wish.at);
    else if (word == "--every")
      good = number(value, wish.every);
    else if (word == "--language" && languages.contains(value))
      wish.language = languages.at(value);
    else
      good = false;
    if (!good) return refuse("this is not understood: " + std::string(word) + " " + words[i]), std::nullopt;
  }
  if (wish.play && !(wish.shot + wish.whole).empty()) return refuse("--play takes no pictures"), std::nullopt;
  if (wish.level.empty()) return refuse("which level?"), std::nullopt;
  if (wish.level == "title" && !wish.whole.empty()) return refuse("the title is no level"), std::nullopt;
  // Up to here an empty level meant that none was given, from here on it means the title. The
  // tests above therefore have to come first.
  if (wish.level == "title")
    wish.level.clear();
  else if (!wish.level.ends_with(".tmx"))
    wish.level += ".tmx";
  return wish;
}

template <class Thing>
void prepare(Thing& thing, std::istringstream& parameters) {
  std::string parameter;
  while (parameters >> parameter) {
    // "DieOnce=true" is cut into DieOnce and true. Without an equals sign the whole word is the
    // name and the value is empty; the limits keep substr from starting beyond the end.
    std::size_t equals = std::min(parameter.find('='), parameter.size());
    Level::set(thing, parameter.substr(0, equals), parameter.substr(std::min(equals + 1, parameter.size())));
  }
  // Called after the parameters are set, so that it finds them in place.
  thing.Init();
}

// Places what a text like "Snake 3,-1 DieOnce=true" asks for; false if it has no place in it.
bool put(const std::string& text) {
  std::istringstream words(text);
  std::string kind;
  float across = 0, down = 0;
  char comma = 0;
  // Reading stops behind the second number, so the parameters are still in the stream for
  // prepare().
  if (!(words >> kind >> across >> comma >> down) || comma != ',') return false;
  // A tile measures 64: "Snake 3,-1" is placed at her X + 192 and her Z - 64.
  const Vector3 at = Game1::player->Position + Vector3{across * 64, 0, down * 64};
  if (Named<Enemy*(Vector3)>::all.has(kind))
    prepare(Game1::CurrentLevel->placeEnemy(KindName(kind), at), words);
  else
    prepare(Game1::CurrentLevel->place(KindName(kind), at), words);
  return true;
}

// Lets the game run, and saves a picture every so many updates if that is asked for.
struct Film {
  Play& game;
  const Wish& wish;
  // Counted over the whole run, including the update after each release. With --every 30, picture
  // 0 is taken after update 30 and picture 1 after update 60.
  int updates = 0, pictures = 0;

  void roll(int length) {
    while (length-- > 0) {
      // Filled before each update, so that harm does not add up from one to the next.
      if (wish.unharmed) Game1::player->Health = Game1::player->MaxHealth;
      game.wait(1);
      if (++updates; wish.every > 0 && updates % wish.every == 0) game.shot(name(pictures++));
    }
  }
  // At least so long, and on until nobody speaks. A question that comes back for ever ends it, too.
  void read(int length) {
    constexpr int Longest = 20000;
    auto speaks = [] { return !Game1::Dialoger->DLines.empty() || !Game1::Narrator->DLines.empty(); };
    // The limit is worked out anew in each round: while somebody speaks it lies 20000 updates
    // further off, in silence it falls back to length. A round takes 10 updates, so a plain "read"
    // lasts at least 10.
    for (const int start = updates; updates - start < length + (speaks() ? Longest : 0);) {
      // A is down for one update and up for nine, which makes each round a press of its own and
      // not one long hold.
      if (speaks()) Pad::press(A);
      roll(1);
      Pad::release(A);
      roll(9);
    }
  }
  // Of one length, so that the files sort as they were taken.
  std::string name(int number) const {
    std::string file = wish.shot, digits = std::to_string(number);
    // 7 becomes 0007. From 10000 on nothing is put in front.
    digits.insert(0, 4 - std::min<std::size_t>(4, digits.size()), '0');
    if (std::size_t place = file.find("%d"); place != file.npos) file.replace(place, 2, digits);
    return file;
  }
};

// Presses what stands in a text like "Right 60, A, wait 30"; false if it names no button.
bool perform(Film& film, std::string_view text) {
  while (!text.empty()) {
    // Takes the step before the next comma off the text and splits it at the blank: "Right 60"
    // gives the name Right and the length 60. The last step has no comma; the limit then empties
    // the text, which ends the loop.
    std::string_view step = text.substr(0, text.find(','));
    text.remove_prefix(std::min(step.size() + 1, text.size()));
    step.remove_prefix(std::min(step.find_first_not_of(' '), step.size()));
    std::string_view name = step.substr(0, step.find(' '));
    step.remove_prefix(std::min(name.size() + 1, step.size()));
    step = step.substr(0, step.find(' '));
    if (name.empty()) continue;
    int length = 1;
    if (!step.empty() && !number(step, length)) return false;
    if (name == "read") {
      film.read(length);
      continue;
    }
    std::vector<Pad::Button> held;
    // "Right+A" gives two buttons that are held together. "wait" gives none, so only time passes.
    while (!name.empty() && name != "wait") {
      std::string_view button = name.substr(0, name.find('+'));
      name.remove_prefix(std::min(button.size() + 1, name.size()));
      if (!buttons.contains(button)) return false;
      held.push_back(buttons.at(button));
    }
    for (Pad::Button button : held) Pad::press(button);
    film.roll(length);
    for (Pad::Button button : held) Pad::release(button);
    // One update with the buttons up parts this press from the next, so that "A, A" is two
    // presses. "Right 60" therefore takes 61 updates, while "wait 30" takes 30.
    if (!held.empty()) film.roll(1);
  }
  return true;
}

// One view after the other, while the game stands still. It cannot go on afterwards.
Picture wholeLevel(Play& game) {
  constexpr int Shrink = 2, W = Game1::ScreenWidth, H = Game1::ScreenHeight;
  const int width = Game1::CurrentLevel->Width * 64, height = Game1::CurrentLevel->Height * 64;
  // The HUD and the texts would be repeated in each view, so they are taken away before the first
  // one.
  Game1::Gui->HudOpacity = Game1::ShowSavingAlpha = Game1::Dialoger->offsetY = Game1::FadeAlpha = 0;
  Game1::Narrator->DLines.clear();
  // The bounds reach one screen past the level on each side. They so contain the centre of the
  // last view, too, which can lie up to half a screen beyond the edge.
  Game1::CamRect = {-W, -H, width + 2 * W, height + 2 * H};
  Camera2D& camera = *Game1::Camera = Camera2D(W, H);
  Picture whole(width / Shrink, height / Shrink);
  for (int top = 0; top < height; top += H) {
    for (int left = 0; left < width; left += W) {
      camera.finalPosition = {left + W / 2, top + H / 2};
      Picture view = game.picture();
      // An empty view is handed back at once, in place of a picture with holes.
      if (view.pixels.empty()) return view;
      // Takes every second pixel, and stops where the level ends. The view may be larger than the
      // screen size: if it is twice as wide, x 10 is read from its column 20.
      for (int y = 0; y < std::min(H, height - top); y += Shrink)
        for (int x = 0; x < std::min(W, width - left); x += Shrink)
          std::copy_n(view.at(x * view.width / W, y * view.height / H), 4,
                      whole.at((left + x) / Shrink, (top + y) / Shrink));
    }
  }
  return whole;
}

bool save(const Picture& picture, const std::string& file) {
  std::string error;
  if (picture.save(file, error)) return true;
  std::fprintf(stderr, "%s cannot be written: %s\n", file.c_str(), error.c_str());
  return false;
}

// The game in its window, under the developer's read-out.
class Watched final : public SpriteGame {
 public:
  Watched() { overlay.showDebugOverlay = true; }
  void Update(GameTime time) override { game.Update(time); }
  void Draw(GameTime time) override {
    game.Draw(time);
    // Drawn after the game, so that it lies on top.
    Game1::spriteBatch->Begin();
    overlay.Draw(*Game1::spriteBatch);
    Game1::spriteBatch->End();
  }

 private:
  Game1 game;  // shares everything with the one that has been prepared
  BetaOverlay overlay;
};

int playOn() {
  if (!Window::open("Kestrelmoor 2", Window::OnScreen)) return 1;
  {
    // Built once the window is open, and destroyed at the end of this block, before the window is
    // closed.
    Watched game;
    GameHost(game).run();
  }
  Window::close();
  return 0;
}

int playTestGame() {
  // Set before any game is built. The game and the host below are never run themselves; playOn()
  // runs a game of its own, and these two stay alive until it ends.
  Game1::EDITING_MODE = true;
  Game1 game;
  GameHost prepares(game);
  return playOn();
}

void tellState() {
  const Player& raze = *Game1::player;
  const Level& level = *Game1::CurrentLevel;
  std::printf("level      %s (%d x %d)\n", level.Name.c_str(), level.Width, level.Height);
  std::printf("position   %.0f, %.0f, height %.0f\n", raze.Position.X, raze.Position.Z, raze.Position.Y);
  std::printf("health     %d of %d\n", raze.Health, raze.MaxHealth);
  std::printf("gold       %d\n", raze.Gold);
  std::printf("objective  %d\n", Game1::Globals->MainQuestObjective);
  std::printf("scene      %s\n", Game1::CutSceneController ? "playing" : "none");
  std::printf("things     %d objects, %d enemies, %d shots, %d particles\n", level.LevelObjects.size(),
              level.Enemies.size(), Game1::Projectiles.size(), Game1::Particles.size());
}

double milliseconds(std::chrono::steady_clock::time_point since) {
  return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - since).count();
}

void tellTimes(Play& game, double update) {
  constexpr int Draws = 10;
  game.picture();  // the first one loads what it shows
  const auto start = std::chrono::steady_clock::now();
  for (int i = 0; i < Draws; ++i) game.draw();
  // The clock is read after this call, so the time it takes is part of the average.
  Gpu::finish();
  std::printf("time       %.2f ms an update, %.1f ms a draw\n", update, milliseconds(start) / Draws);
}

}  // namespace

int main(int count, char** words) {
  if (count == 2 && words[1] == std::string_view("--edit")) return playTestGame();
  std::optional<Wish> wish = understood(count, words);
  if (!wish) return 2;
  Play game(wish->level, wish->entry);
  Game1::Language = wish->language;
  // Another name means that the level asked for is not the one that was loaded. The title has no
  // name to compare.
  if (!wish->level.empty() && Game1::CurrentLevel->Name != wish->level) return 1;

  if (wish->rich) Game1::giveTestKit();
  // She is moved before things are put down, because --put counts from where she stands. The row
  // goes to middleOf first and the column second.
  if (wish->at) Game1::player->Position = Level::middleOf(wish->at->Y, wish->at->X);
  // Two slots are filled, the first for B and the second for C; further items are ignored. This
  // follows the test kit, so that the items asked for come last.
  for (std::size_t i = 0; i < std::min<std::size_t>(wish->give.size(), 2); ++i) {
    auto item = makeItem(wish->give[i]);
    if (!item) return refuse("there is no item " + wish->give[i]);
    Game1::player->Ability[i] = item;
  }
  for (const std::string& thing : wish->put)
    if (!put(thing)) return refuse("--put is not understood: " + thing);
  Film film{game, *wish};
  auto start = std::chrono::steady_clock::now();
  // Lets what was placed run for one update before the first press. It also keeps film.updates
  // above 0 for the division below.
  film.roll(1);
  if (!perform(film, wish->press)) return refuse("--press is not understood: " + wish->press);
  if (wish->play) return playOn();
  double update = milliseconds(start) / film.updates;

  // With --every the film has saved its pictures already.
  if (!wish->shot.empty() && wish->every == 0 && !save(game.picture(), wish->shot)) return 1;
  if (wish->state) {
    tellState();
    tellTimes(game, update);
  }
  // Comes last, because wholeLevel() hides the HUD and replaces the camera. The state and the
  // times above are still those of the game as it was played.
  return wish->whole.empty() || save(wholeLevel(game), wish->whole) ? 0 : 1;
}
