/*
 * Runs the composing tool on sound texts in a folder of their own and compares what it prints and
 * makes with what is expected. Composer fills that folder, write puts a text in, run starts the
 * tool and returns its words, and good tells whether that run succeeded. One test works on all
 * sounds of the game, the others on small texts with planted mistakes.
 */
#include "ContentTool.h"
#include "Test.h"
#include "platform/Sound.h"

namespace fs = std::filesystem;

namespace {

// The tool that plays tunes and effects, run on texts of our own with the themes and instruments of the game.
class Composer : public ContentTool {
 public:
  // Only the two lists are copied, so a test starts without the tunes and effects of the game.
  Composer() : ContentTool("compose", "sounds", "Audio") {
    for (const char* name : {"tunes", "effects"}) fs::create_directory(texts + "/" + name);
    fs::create_directory(made);
    for (const char* name : {"themes.txt", "instruments.txt"}) fs::copy(ours / name, texts);
  }

  // All of the game's sounds, as they were built last.
  void takeAll() {
    // The constructor has already copied the two lists; without skip_existing the copy would throw
    // at them.
    fs::copy(ours, texts, fs::copy_options::recursive | fs::copy_options::skip_existing);
    fs::path built = programs() / "../content/Audio";
    if (fs::exists(built)) fs::copy(built, made, fs::copy_options::recursive);
  }
  void write(const std::string& name, const std::string& text) {
    std::ofstream(texts + "/" + name + ".txt") << text;
  }
  std::string read(const std::string& name) const { return textOf(texts + "/" + name + ".txt"); }
  fs::path sound(const std::string& cue) const { return made + "/" + cue + ".ogg"; }

 private:
  const fs::path ours = programs() / "../../content/sounds";
};

}  // namespace

TEST(OnlyTheSoundThatChangedIsPlayedAgain) {
  Composer composer;
  composer.takeAll();
  // This run makes whatever the built sounds still lack; only then can the next one have nothing
  // to say.
  composer.run();
  expect(composer.good, true);
  expect(composer.run(), "", "nothing to do");
  std::string coin = textOf(composer.sound("Sfx/coin"));
  fs::remove(composer.sound("Sfx/coin"));
  expect(composer.run(), "369 sounds, 1 of them new\n");
  expect(textOf(composer.sound("Sfx/coin")) == coin, true, "the same text, the same bytes");

  std::string text = composer.read("effects/treasure");  // the coin gets a tone that drowns all else
  // The new line goes right below the effect's heading.
  text.insert(text.find('\n', text.find("effect coin")) + 1, "  sine pitch 441 hold 600 vol 40\n");
  composer.write("effects/treasure", text);
  expect(composer.run(), "369 sounds, 1 of them new\n");
  expect(Sound::play(composer.sound("Sfx/coin"), 1), "");
  // Two floats a frame, left and right in turn: half a second is Rate / 2 frames, so Rate floats.
  float samples[2 * Sound::Rate / 2];
  Sound::mix(samples, Sound::Rate / 2);
  int waves = 0;
  // Counts in one channel where the wave rises through zero, once a period: 441 a second make
  // about 220 in half a second.
  for (int i = 2; i < Sound::Rate; i += 2) waves += samples[i - 2] < 0 && samples[i] >= 0;
  expectNear(waves, 220, "in half a second", 2);

  // The search starts at the coin, so that no earlier effect is made louder.
  text.replace(text.find("loud -17", text.find("effect coin")), 8, "loud -3");
  text.replace(text.find("hold 600"), 8, "hold 6");  // too short to be that loud
  composer.write("effects/treasure", text);
  const std::string said = composer.run();
  expect(said.find("dB below its loud, as its file is full") != said.npos, true, said);
}

TEST(EverySlipInASoundIsTold) {
  Composer composer;
  composer.write("tunes/a", R"(tune a
  cue KM2_Nowhere
  key H major
  melody lead flute
  melody toy kazoo
  section A
    chords | I | V |
    lead | 1 - 3 - 5 - - . | 5 - 8 - |
  order A B
tune b
  tempo fast
  melody lead flute oct 5
  bass low bass
  section A
    chords | I | IX |
    lead @home.z
tune c
  melody lead flute
  bass low bass
  section A
    chords | I | V |
    lead | 1 - 9 - - - - - | 1 - - |
    low  : r - q - - - - -
)");
  composer.write("effects/a", R"(effect coin
  loud
  whistle pitch 3
  sine pitch X4
  sine up 2 sideways
also coin_9 pitch 1e9
effect heart
)");
  std::string said = composer.run();
  expect(composer.good, false);
  for (const char* slip :
       {"tunes/a.txt:1: the game knows no sound called \"KM2_Nowhere\"\n",
        "tunes/a.txt:3: H4 is no note such as F#3\n", "tunes/a.txt:5: there is no instrument kazoo\n",
        "tunes/a.txt:8: lead has 4 steps in bar 2, not 8\n", "tunes/a.txt:9: there is no section B above\n",
        "tunes/a.txt:11: fast is no number\n", "tunes/a.txt:15: there is no chord IX\n",
        "tunes/a.txt:16: there is no theme line home.z\n", "tunes/a.txt:22: there is no note 9\n",
        "tunes/a.txt:23: there is no bass note q\n", "effects/a.txt:2: a word is missing at the end\n",
        "effects/a.txt:3: nothing sounds like whistle\n", "effects/a.txt:5: nobody understands sideways\n",
        "effects/a.txt:6: 1e9 is beyond what makes sense here\n", "effects/a.txt:7: heart has no layers\n",
        "the game also asks for KM2_Boss_Main "}) {
    expect(said.find(slip) != said.npos, true, slip);
  }
}

TEST(TheComposerHearsWhatIsWrongInATune) {
  Composer composer;
  // An empty doubt means that the tune is sound. In C major with octave 5 the 4 is F5: before 7,
  // which is B5, it leaps by a tritone; against a held E5 it rubs.
  const struct {
    const char *lines, *doubt;
  } cases[] = {
      {"lead | 1 - 3 - 5 - 3 - | 2 - - - - - - . |", ""},
      {"lead | 1 - 4 - 1 - - - | 2 - - - - - - . |",
       "t bar 1 step 3, lead F5 is not in I and does not move on by step"},
      {"lead | 1 - 3 4 - 7 - - | 2 - - - - - - . |", "t bar 1 step 4, lead F5 leaps by a tritone to B5"},
      {"lead | 3 - - - - - - - | 2 - - - - - - . |\nother | . . . . 4 - - - | 5 - - - - - - . |",
       "t bar 1 step 5, other F5 rubs against lead E5 in I"},
      {"low : r - - - - - - -\ndeep : t - - - - - - -",
       "t bar 2 step 1, deep B2 makes mud with low G2, too close that low"},
  };
  for (const auto& it : cases) {
    composer.write("tunes/a", std::string("tune t\ncue KM2_Inn\nkey C major\nmelody lead flute oct 5\n"
                                          "melody other flute oct 5\nbass low bass\nbass deep bass\n"
                                          "section A\nchords | I | V |\n") +
                                  it.lines);
    std::string said = composer.run();
    // Drops the closing line about sounds still asked for. If it is the only line, rfind finds no
    // line break before it, npos + 1 is 0, and nothing remains.
    said.resize(said.rfind('\n', said.rfind("the game also asks for")) + 1);
    size_t at = said.find(": ");
    // What follows the path and line must be this one doubt and nothing more.
    expect(at == said.npos ? "" : said.substr(at + 2), *it.doubt ? it.doubt + std::string("\n") : "",
           it.lines);
  }
}
