/*
 * Plays sounds without a sound card: the tests take the mixed samples themselves and measure them.
 * Making a Heard moves the sound on by that many seconds, so each one continues where the last one
 * stopped, and a bare Heard(0.15f) just lets time pass. peak tells the volume, and steepest finds
 * clicks, which are sudden jumps between neighbouring samples. The last two tests go through the
 * cues of SoundBank instead of playing a file directly.
 */
#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <vector>

#include "Logged.h"
#include "Test.h"
#include "framework/Audio.h"
#include "platform/Sound.h"

namespace {

// A quarter of a second, half as loud as can be, on the left only. It fits its own beginning.
const std::filesystem::path tone = std::filesystem::path(__FILE__).parent_path() / "tone.ogg";

// What the sound card would get, and how loud it is.
struct Heard {
  // Left and right samples alternate, hence two for each moment, and mix is told the number of
  // pairs.
  explicit Heard(float seconds) : samples(2 * std::size_t(seconds * Sound::Rate)) {
    Sound::mix(samples.data(), int(samples.size() / 2));
  }
  float peak(int side = 0) const {
    float most = 0;
    for (std::size_t i = std::size_t(side); i < samples.size(); i += 2)
      most = std::max(most, std::abs(samples[i]));
    return most;
  }
  // The largest step from one sample to the next, also from the part that was heard before.
  float steepest() const {
    // Kept between calls, so that a jump at the seam of two pieces is found. It moves on only when
    // steepest is called: a piece that was merely measured with peak leaves it behind.
    static float last = 0;
    float most = 0;
    for (std::size_t i = 0; i < samples.size(); i += 2) {
      most = std::max(most, std::abs(samples[i] - last));
      last = samples[i];
    }
    return most;
  }
  std::vector<float> samples;
};

}  // namespace

TEST(EffectsKeepTheirVolume) {
  expect(Sound::play(tone, 1), "");
  Heard first(0.02f);
  expectNear(first.peak(0), 0.5, "as recorded", 0.03);
  expectNear(first.peak(1), 0, "the other side", 0.03);
  Sound::play(tone, 0);
  expectNear(Heard(0.02f).peak(), 0.5, "a silent one does not change it", 0.03);
  // 0.5 times 4 is already 2, and the mix has to stop at 1.
  Sound::play(tone, 4);
  expectNear(Heard(0.15f).peak(), 1, "louder than can be: cut off", 0);
  // Together with the pieces before, this makes 0.34 s, more than the quarter second of any tone
  // started here.
  Heard(0.15f);
  expectNear(Heard(0.1f).peak(), 0, "over");
}

TEST(MusicGoesOnAndOn) {
  expect(Sound::playMusic(tone, 1), "");
  // Long enough for the tone to start again three times.
  Heard start(0.9f);
  expectNear(start.peak(), 0.5, "", 0.03);
  const float steep = 0.04f;  // of the tone itself: 0.031
  expect(start.steepest() < steep, true, "no click where it starts again");
  Sound::setMusicGain(0);
  expect(Heard(0.1f).steepest() < steep, true, "no click where the volume changes");
  expectNear(Heard(0.1f).peak(), 0, "faded out");
  Sound::setMusicGain(1);
  // Pausing has to come first, as nothing is left to pause after stopping. The same call to go on
  // then brings back paused music but not stopped music.
  for (bool stops : {false, true}) {
    // The result is dropped. The call brings the remembered last sample up to date for the check
    // that follows.
    Heard(0.108f).steepest();
    if (stops)
      Sound::stopMusic();
    else
      Sound::pauseMusic(true);
    expect(Heard(0.05f).steepest() < steep, true, "no click where it breaks off");
    expectNear(Heard(0.1f).peak(), 0, "silence");
    Sound::pauseMusic(false);
    expectNear(Heard(0.1f).peak(), stops ? 0 : 0.5, "again", 0.03);
  }
}

TEST(CuesHaveTheirVolumes) {
  const struct {
    const char* cue;
    float volume;
  } rows[] = {{"menu_select", 1.778f},     {"blank083", 1},       {"blank0900", 1.1379f},
              {"blank204", 0.3162f},       {"slash_13", 0.2512f}, {"foot_water_7", 0.1f},
              {"KM2_WizardsTune", 0.1259f}};
  // With the categories at 1, what remains is the volume of the cue itself.
  for (const char* category : {"Music", "Menu", "Default"}) AudioEngine::GetCategory(category)->SetVolume(1);
  for (const auto& row : rows) {
    Cue* cue = SoundBank::GetCue(row.cue);
    expect(cue != nullptr, true, row.cue);
    if (cue) expectNear(cue->getLinearVolume(), row.volume, row.cue);
  }
  expect(SoundBank::GetCue("blank099") == nullptr, true, "no such cue");
}

TEST(MissingSoundsAreSilent) {
  namespace fs = std::filesystem;
  // The process id keeps runs at the same time out of each other's folder.
  fs::path content = fs::temp_directory_path() / ("kestrelmoor-sounds-" + std::to_string(getpid()));
  fs::create_directories(content / "Audio/BGLornet");
  fs::copy_file(tone, content / "Audio/BGLornet/KM2_Title.ogg");
  // Three kinds of trouble: this file breaks off, menu_select is no Ogg file at all, and
  // menu_switch does not exist.
  fs::resize_file(content / "Audio/BGLornet/KM2_Title.ogg", 2000);
  std::ofstream(content / "Audio/menu_select.ogg") << "OggS or not";
  setenv("KESTRELMOOR_CONTENT", content.c_str(), 1);
  Logged log;
  for (int i = 0; i < 3; ++i)
    for (const char* cue : {"menu_select", "menu_switch", "KM2_Title"}) SoundBank::PlayCue(cue);
  std::string said = log.text();
  // Nine attempts, but one line for each of the three sounds.
  expect(std::count(said.begin(), said.end(), '\n'), 3, said);
  expect(said.find("menu_select.ogg is damaged") != said.npos, true, said);
  expect(SoundBank::GetCue("KM2_Title")->IsPlaying(), true, "the rules of the music go on");
  expectNear(Heard(0.1f).peak(), 0);
  fs::remove_all(content);
}
